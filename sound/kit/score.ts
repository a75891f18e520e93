/** Turns a tune into a loop without a seam: notes and echoes that last beyond its end continue at its start. */
import { band, drums, type Instrument } from './band';
import { power, soft } from './level';
import { rate, type Samples } from './synth';

export interface Part {
  instrument: Instrument;
  /** One word for each sixteenth, in whole bars: a note, notes joined by commas, "x" for drums, or "." for a rest. A part
   *  that is shorter than the tune is repeated. */
  notes: string;
  gain: number;
  /** Delay of every second sixteenth, as a share of a sixteenth. */
  swing?: number;
}
export interface Tune {
  /** Beats per minute; a bar has four beats. */
  tempo: number;
  bars: number;
  parts: readonly Part[];
}

export const loopSeconds = ({ tempo, bars }: Tune): number => Math.round(((bars * 240) / tempo) * rate) / rate;

/** Level (RMS) of a whole tune: about -17 LUFS, so that effects are heard over the music. */
const LEVEL = 0.125;
/** A kick makes all melodic instruments quieter (ducking): seconds until they are back at full level. */
const DUCK = 0.16;

export function play(tune: Tune): Samples {
  const count = Math.round(loopSeconds(tune) * rate);
  const step = 15 / tune.tempo;
  const all = new Float32Array(count);
  const room = new Float32Array(count).fill(1);
  const sounds = new Map<string, Samples>();
  const soundOf = (instrument: Instrument, note: string) => {
    const key = `${instrument} ${note}`;
    const sound = sounds.get(key) ?? (band[instrument] as (note: string) => Samples)(note);
    sounds.set(key, sound);
    return sound;
  };

  // Kicks come first, because they set how loud the other instruments are.
  for (const { instrument, notes, gain, swing = 0 } of [...tune.parts].sort(
    (a, b) => Number(b.instrument === 'kick') - Number(a.instrument === 'kick'),
  )) {
    const steps = notes.trim().split(/\s+/);
    if ((tune.bars * 16) % steps.length)
      throw new Error(`${instrument}: ${steps.length / 16} bars do not fill the tune`);
    for (let i = 0; i < tune.bars * 16; i++) {
      const word = steps[i % steps.length]!;
      if (word === '.') continue;
      const accent = i % 4 === 0 ? 1 : i % 2 ? 0.72 : 0.86;
      const late = i % 2 ? swing * step : 0;
      word.split(',').forEach((note, k) => {
        const sound = soundOf(instrument, note);
        const from = Math.round((i * step + late + k * 0.004) * rate);
        for (let j = 0; j < sound.length; j++) {
          const at = (from + j) % count;
          all[at]! += sound[j]! * gain * accent * (drums.has(instrument) ? 1 : room[at]!);
        }
      });
      if (instrument === 'kick')
        for (let j = 0; j < DUCK * rate; j++)
          room[(Math.round(i * step * rate) + j) % count] = 0.55 + (0.45 * j) / (DUCK * rate);
    }
  }
  return echo(all, step * 3);
}

/** Adds an echo and sets the level. The echo runs through the loop twice, so the end of the tune echoes at its start. */
function echo(dry: Samples, delay: number): Samples {
  const count = dry.length;
  const tail = new Float32Array(Math.round(delay * rate));
  const wet = new Float32Array(count);
  let damp = 0;
  for (let i = 0; i < 2 * count; i++) {
    const [at, k] = [i % count, i % tail.length];
    const late = tail[k]!;
    damp += (late - damp) * 0.35;
    tail[k] = dry[at]! * 0.4 + damp * 0.42;
    wet[at] = dry[at]! + late * 0.22;
  }
  const gain = LEVEL / Math.sqrt(power(wet));
  return wet.map((value) => soft(value * gain));
}
