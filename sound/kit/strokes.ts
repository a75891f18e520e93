/** Layers that are mixed into effects: gliding tones, bursts of noise, blows on objects, bells and horns. */
import {
  envelope,
  filter,
  glide,
  mix,
  noise,
  oscillator,
  pitchOf,
  type Samples,
  sampleRate,
  type ValueOverTime,
  type Waveform,
} from './synth';

export interface Effect {
  /** Level of the loudest 60 ms: about 0.1 for sounds heard all the time, up to 0.3 for rare ones. */
  level: number;
  make(): Samples;
  /** Only for an effect that loops: its file starts this many seconds before the loop, and ends this many after it. */
  loop?: number;
  /** Only for an effect whose notes may repeat within a second: it is never played faster or slower than usual. */
  staysInTune?: true;
}
export type Effects = Readonly<Record<string, Effect>>;

/** A tone that glides from one frequency to another and fades. */
export const tone = (from: number, to: number, seconds: number, decay: number, wave: Waveform = 'triangle'): Samples =>
  oscillator(seconds + decay * 4, glide(from, to, seconds), wave, (t) => envelope(t, decay, 0.003, seconds * 0.3));

/** A deep blow. Phones hardly play what lies below 200 Hz, so the blow also has overtones that they play well. */
export const boom = (size: number): Samples =>
  mix(tone(200, 50, 0.2 * size, 0.08 * size), [
    filter(tone(310, 75, 0.22 * size, 0.07 * size, 'saw'), 'low', glide(2600, 500, 0.3 * size)),
    0,
    0.8,
  ]);

interface NoiseOptions {
  kind?: 'low' | 'high' | 'band';
  /** Seconds until the noise has its full level. */
  attack?: number;
  hold?: number;
  resonance?: number;
  seed?: number;
}
/** Noise through a filter whose frequency glides from one value to another. */
export function noiseSweep(from: number, to: number, seconds: number, decay: number, more: NoiseOptions = {}): Samples {
  const { kind = 'band', attack = 0.002, hold = 0, resonance = 1.3, seed = 1 } = more;
  const burst = noise(Math.max(seconds, attack + hold) + decay * 4, (t) => envelope(t, decay, attack, hold), seed);
  return filter(burst, kind, glide(from, to, seconds), resonance);
}

/** A blow on an object, which sounds at `pitch` times each of the `partials`; later ones are quieter and shorter. */
export const strike = (pitch: number, partials: readonly number[], decay: number): Samples =>
  mix(
    ...partials.map((factor, i) => {
      const partialDecay = decay / (1 + i * 0.55);
      return [
        oscillator(partialDecay * 5, pitch * factor, 'sine', (t) => envelope(t, partialDecay, 0.001)),
        0,
        0.7 / (1 + i * 0.8),
      ] as const;
    }),
  );
export const steel = [1, 1.51, 2.26, 2.91, 4.07];
export const glass = [1, 2.76, 5.4, 8.93];
export const wood = [1, 2.4, 4.6];

export const bell = (note: string, decay = 0.16): Samples => strike(pitchOf(note), [1, 2, 4.02], decay);
export function horn(note: string, seconds: number, decay = 0.2): Samples {
  const pitch = pitchOf(note);
  const level = (t: number) => envelope(t, decay, 0.02, seconds * 0.5);
  const pair = mix(oscillator(seconds + decay * 3, pitch, 'pulse', level), [
    oscillator(seconds + decay * 3, pitch * 1.006, 'pulse', level),
    0,
    0.7,
  ]);
  return filter(pair, 'low', (t) => 900 + 2600 * Math.exp(-t * 5));
}
/** Several notes, such as "E5 B5": each starts `step` seconds after the one before. */
export const noteSequence = (notes: string, step: number, soundOf: (note: string) => Samples = bell): Samples =>
  mix(...notes.split(' ').map((note, i) => [soundOf(note), i * step] as const));

/** A tone that fades in and out. Its level can flutter (tremolo): `flutter` times a second, by the share `depth`. */
export function drone(
  seconds: number,
  pitch: ValueOverTime,
  wave: Waveform,
  { flutter = 0, depth = 0, attack = 0.05, release = 0.1 } = {},
): Samples {
  return oscillator(seconds, pitch, wave, (t) => {
    const fadeIn = Math.min(1, t / attack);
    const fadeOut = Math.min(1, (seconds - t) / release);
    const tremolo = 1 - depth * (0.5 + 0.5 * Math.sin(2 * Math.PI * flutter * t));
    return fadeIn * fadeOut * tremolo;
  });
}

/** Adds `spare` seconds to both ends, in which the loop goes on, so that playback need not jump at the exact sample. */
export const withSpareEnds = (samples: Samples, spare: number): Samples => {
  const extra = Math.round(spare * sampleRate);
  const count = samples.length;
  return Float32Array.from({ length: count + 2 * extra }, (_, i) => samples[(i - extra + count) % count]!);
};
