/** Turns a tune into a loop without a seam: notes and echoes that last beyond its end continue at its start. */
import { drums, type Instrument, instruments } from './band';
import { power, softClip } from './level';
import { type Samples, sampleRate } from './synth';

export interface Part {
  instrument: Instrument;
  /** One word for each sixteenth, in whole bars: a note, notes joined by commas, "x" for drums, or "." for a rest. A
   *  part that is shorter than the tune is repeated. */
  notes: string;
  gain: number;
  /** Delay of every second sixteenth, as a share of a sixteenth. */
  swing?: number;
}
export interface Tune {
  /** Beats per minute; a bar has four beats. */
  tempo: number;
  bars: number;
  /** Number of equally long sections, if the tune may begin with any of them. `SoundDetails` says which comes first. */
  sections?: number;
  parts: readonly Part[];
}

export const loopSeconds = ({ tempo, bars }: Tune): number =>
  Math.round(((bars * 240) / tempo) * sampleRate) / sampleRate;

/** Level (RMS) of a whole tune: about -16 LUFS, so that effects are heard over the music. */
const LEVEL = 0.125;
/** A kick makes all melodic instruments quieter (ducking): seconds until they are back at full level. */
const DUCKING_SECONDS = 0.16;

export function renderLoop(tune: Tune): Samples {
  const count = Math.round(loopSeconds(tune) * sampleRate);
  const sixteenths = tune.bars * 16;
  const stepSeconds = 15 / tune.tempo;
  const mixed = new Float32Array(count);
  const volume = new Float32Array(count).fill(1);

  const sounds = new Map<string, Samples>();
  const soundOf = (instrument: Instrument, note: string, seconds: number) => {
    const key = `${instrument} ${note} ${seconds}`;
    const sound = sounds.get(key) ?? instruments[instrument](note, seconds);
    sounds.set(key, sound);
    return sound;
  };

  // Kicks come first, because they set how loud the melodic instruments are.
  const kickPriority = (part: Part) => Number(part.instrument === 'kick');
  const parts = [...tune.parts].sort((a, b) => kickPriority(b) - kickPriority(a));

  for (const { instrument, notes, gain, swing = 0 } of parts) {
    const steps = notes.trim().split(/\s+/);
    if (sixteenths % steps.length)
      throw new Error(`${instrument}: its ${steps.length / 16} bars do not fit a whole number of times into the tune`);

    for (let i = 0; i < sixteenths; i++) {
      const word = steps[i % steps.length]!;
      if (word === '.') continue;

      const accent = i % 4 === 0 ? 1 : i % 2 ? 0.72 : 0.86;
      const delay = i % 2 ? swing * stepSeconds : 0;
      const seconds = sixteenthsUntilNextNote(steps, i) * stepSeconds;
      word.split(',').forEach((note, index) => {
        const sound = soundOf(instrument, note, seconds);
        const from = Math.round((i * stepSeconds + delay + index * 0.004) * sampleRate);
        for (let j = 0; j < sound.length; j++) {
          const at = (from + j) % count;
          mixed[at]! += sound[j]! * gain * accent * (drums.has(instrument) ? 1 : volume[at]!);
        }
      });

      if (instrument !== 'kick') continue;
      const kickStart = Math.round(i * stepSeconds * sampleRate);
      const duckedSamples = DUCKING_SECONDS * sampleRate;
      for (let j = 0; j < duckedSamples; j++) volume[(kickStart + j) % count] = 0.55 + (0.45 * j) / duckedSamples;
    }
  }
  return addEchoAndNormalise(mixed, stepSeconds * 3);
}

/** Counts the sixteenths until the part's next note, but at most 16: a whole bar. */
function sixteenthsUntilNextNote(steps: readonly string[], from: number): number {
  let count = 1;
  while (count < 16 && steps[(from + count) % steps.length] === '.') count++;
  return count;
}

/** Adds an echo and sets the level. The echo runs through the loop twice, so the tune's end echoes at its start. */
function addEchoAndNormalise(dry: Samples, delay: number): Samples {
  const [inputGain, feedback, echoGain, damping] = [0.4, 0.42, 0.22, 0.35];
  const count = dry.length;
  const tail = new Float32Array(Math.round(delay * sampleRate));
  const wet = new Float32Array(count);

  let damped = 0;
  for (let i = 0; i < 2 * count; i++) {
    const [at, tailIndex] = [i % count, i % tail.length];
    const echo = tail[tailIndex]!;
    damped += (echo - damped) * damping;
    tail[tailIndex] = dry[at]! * inputGain + damped * feedback;
    wet[at] = dry[at]! + echo * echoGain;
  }

  const gain = LEVEL / Math.sqrt(power(wet));
  return wet.map((value) => softClip(value * gain));
}
