/** Plays a tune into a ring: notes, echo and the room that the kick makes wrap round the end, so that there is no seam. */
import { band, drums, type Instrument } from './band';
import { power, soft } from './level';
import { rate, type Samples } from './synth';

export interface Part {
  instrument: Instrument;
  /** One word a sixteenth, in whole bars: a note, notes joined by commas, "x" for drums, "." for a rest. A part that is
   *  shorter than the tune is played again. */
  notes: string;
  gain: number;
  /** -1 left to 1 right. */
  side?: number;
  /** How late every second sixteenth comes, as a share of one. */
  swing?: number;
}
export interface Tune {
  /** Beats a minute, four in a bar. */
  tempo: number;
  bars: number;
  parts: readonly Part[];
}

export const loopSeconds = ({ tempo, bars }: Tune): number => Math.round(((bars * 240) / tempo) * rate) / rate;

/** Level of the whole: about -17 LUFS, so that effects stay in front. */
const LEVEL = 0.125;
/** Seconds in which everything melodic rises again after a kick. */
const DUCK = 0.16;

/** Left and right. */
export function play(tune: Tune): [Samples, Samples] {
  const count = Math.round(loopSeconds(tune) * rate);
  const step = 15 / tune.tempo;
  const [left, right] = [new Float32Array(count), new Float32Array(count)];
  const room = new Float32Array(count).fill(1);
  const sounds = new Map<string, Samples>();
  const soundOf = (instrument: Instrument, note: string) => {
    const key = `${instrument} ${note}`;
    const sound = sounds.get(key) ?? (band[instrument] as (note: string) => Samples)(note);
    sounds.set(key, sound);
    return sound;
  };

  // Kicks first: the others give way to them.
  for (const { instrument, notes, gain, side = 0, swing = 0 } of [...tune.parts].sort(
    (a, b) => Number(b.instrument === 'kick') - Number(a.instrument === 'kick'),
  )) {
    const steps = notes.trim().split(/\s+/);
    if (steps.length % 16) throw new Error(`${instrument}: ${steps.length} steps do not fill whole bars`);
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
          const value = sound[j]! * gain * accent * (drums.has(instrument) ? 1 : room[at]!);
          left[at]! += value * (1 - side * 0.5);
          right[at]! += value * (1 + side * 0.5);
        }
      });
      if (instrument === 'kick')
        for (let j = 0; j < DUCK * rate; j++)
          room[(Math.round(i * step * rate) + j) % count] = 0.55 + (0.45 * j) / (DUCK * rate);
    }
  }
  return echo(left, right, step * 3);
}

/** From side to side; run round the ring twice, so that the tail of the end already sounds at the beginning. */
function echo(left: Samples, right: Samples, delay: number): [Samples, Samples] {
  const count = left.length;
  const length = Math.round(delay * rate);
  const [a, b] = [new Float32Array(length), new Float32Array(length)];
  const [outLeft, outRight] = [new Float32Array(count), new Float32Array(count)];
  let [dampA, dampB] = [0, 0];
  for (let i = 0; i < 2 * count; i++) {
    const [at, k] = [i % count, i % length];
    const [fromA, fromB] = [a[k]!, b[k]!];
    dampA += (fromB - dampA) * 0.35;
    dampB += (fromA - dampB) * 0.35;
    a[k] = left[at]! * 0.5 + dampA * 0.42;
    b[k] = right[at]! * 0.3 + dampB * 0.42;
    outLeft[at] = left[at]! + fromA * 0.22;
    outRight[at] = right[at]! + fromB * 0.22;
  }
  const gain = LEVEL / Math.sqrt((power(outLeft) + power(outRight)) / 2);
  return [outLeft.map((value) => soft(value * gain)), outRight.map((value) => soft(value * gain))];
}
