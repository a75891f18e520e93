/** Sounds of the second weapons: for what they do in battles, and for the moment when the hero changes to one. */
import { DWType } from '../../src/common/Types';
import {
  bell,
  drone,
  type Effects,
  glass,
  noiseSweep,
  noteSequence,
  steel,
  strike,
  tone,
  withSpareEnds,
  wood,
} from '../kit/strokes';
import { envelope, filter, glide, mix, noise, oscillator, reverb, type Samples, sampleRate } from '../kit/synth';

/** Crackling: short sparks at uneven times. */
const sparks = (seconds: number, count: number, seed: number): Samples =>
  mix(
    ...Array.from({ length: count }, (_, i) => {
      const at = (seconds * (i + 0.45 * ((i * 7 + seed) % 3))) / count;
      return [noiseSweep(2400 + 900 * ((i * 5 + seed) % 4), 6800, 0.02, 0.008, { seed: seed + i }), at] as const;
    }),
  );
/** Sound of something that turns or flaps: noise and a tone, which get loud and quiet `perSecond` times a second. */
function beats(seconds: number, perSecond: number, noiseFrequency: number, pitch: number): Samples {
  const beat = (t: number) => Math.max(0, Math.sin(2 * Math.PI * perSecond * t)) ** 2;
  const fadeOut = (t: number) => Math.min(1, (seconds - t) / 0.12);
  const beatingNoise = noise(seconds, (t) => beat(t) * fadeOut(t), 31);
  const beatingTone = drone(seconds, pitch, 'saw', { flutter: perSecond, depth: 0.8, release: 0.15 });

  return mix([filter(beatingNoise, 'band', noiseFrequency, 1.6), 0, 1.2], [beatingTone, 0, 0.3]);
}
/** A tone that rises from one frequency to another and falls back. */
function gulp(from: number, to: number): Samples {
  const pitch = (t: number) => from + (to - from) * Math.sin(Math.PI * Math.min(1, t / 0.2));
  const tone = oscillator(0.3, pitch, 'saw', (t) => envelope(t, 0.05, 0.02, 0.12));
  return filter(tone, 'low', glide(500, 1800, 0.18), 2);
}
const servo = (from: number, to: number, seconds: number) =>
  filter(drone(seconds, glide(from, to, seconds), 'pulse', { flutter: 45, depth: 0.3, release: 0.05 }), 'low', 2600);
const clank = (pitch: number) => mix(strike(pitch, steel, 0.06), [tone(200, 80, 0.05, 0.03), 0, 0.7]);

/** The sound of each weapon when the hero changes to it. After 0.3 s, the same two notes join each of these sounds. */
const changeSounds: Readonly<Record<DWType, () => Samples>> = {
  [DWType.Knife]: () =>
    mix([noiseSweep(2600, 7400, 0.16, 0.03, { attack: 0.1, hold: 0.12 }), 0, 0.6], [strike(1900, steel, 0.11), 0.14]),
  [DWType.Laser]: () =>
    filter(drone(0.34, glide(160, 620, 0.3), 'saw', { flutter: 55, depth: 0.25 }), 'low', glide(700, 4500, 0.3)),
  [DWType.Fire]: () =>
    mix(noiseSweep(400, 2600, 0.25, 0.07, { attack: 0.12, hold: 0.16, seed: 4 }), [
      tone(90, 190, 0.2, 0.05, 'saw'),
      0,
      0.3,
    ]),
  [DWType.Electricity]: () => mix(sparks(0.28, 11, 3), [drone(0.3, 118, 'pulse', { flutter: 60, depth: 0.9 }), 0, 0.3]),
  [DWType.Ice]: () =>
    mix(...[0, 0.06, 0.1, 0.17].map((at, i) => [strike(1568 * 1.19 ** i, glass, 0.09), at, 0.8] as const)),
  [DWType.Saw]: () => beats(0.34, 24, 3600, 190),
  [DWType.Wing]: () => beats(0.34, 11, 1500, 260),
  [DWType.Tentacles]: () => mix(gulp(130, 330), [gulp(170, 420), 0.14]),
  [DWType.Holy]: () => noteSequence('G5 D6 G6', 0.09, (note) => bell(note, 0.2)),
  [DWType.Mecha]: () => mix([servo(130, 420, 0.26), 0, 0.6], [clank(700), 0.24]),
};
const closingNotes = () => noteSequence('G5 C6', 0.06, (note) => bell(note, 0.05));

/** A hum that loops without a seam: all its frequencies fit a whole number of times into 0.5 s. */
function laserHum(): Samples {
  const seconds = 0.5;
  const count = Math.round(seconds * sampleRate);

  const hum = mix(
    oscillator(seconds, 180, 'saw', () => 0.5),
    oscillator(seconds, 182, 'saw', () => 0.5),
    [oscillator(seconds, 724, 'pulse', (t) => 0.6 + 0.4 * Math.sin(2 * Math.PI * 24 * t)), 0, 0.35],
  );

  // The filter runs over the loop twice, and only the second result is kept: its start fits its end.
  const twoLoops = Float32Array.from({ length: count * 2 }, (_, i) => hum[i % count]!);
  return filter(twoLoops, 'low', 3800).slice(count);
}

export const weapons: Effects = {
  ...Object.fromEntries(
    Object.entries(changeSounds).map(([weapon, make]) => [
      `change_sub_${weapon}`,
      {
        level: 0.19,
        make: () =>
          reverb(mix(make(), [closingNotes(), 0.3, 0.5]), { amount: 0.12, tail: 0.12 }).slice(0, 0.6 * sampleRate),
      },
    ]),
  ),
  laserAtk: { level: 0.07, loop: 0.06, make: () => withSpareEnds(laserHum(), 0.06) },
  ele: { level: 0.17, make: () => mix(sparks(0.26, 9, 8), [tone(1400, 180, 0.12, 0.04, 'pulse'), 0, 0.4]) },
  iceGlandShow: {
    level: 0.17,
    make: () =>
      mix(...[0, 0.05, 0.09, 0.15, 0.2].map((at, i) => [strike(980 * 1.26 ** i, glass, 0.06), at] as const), [
        noiseSweep(2000, 7000, 0.25, 0.03, { attack: 0.2 }),
        0,
        0.3,
      ]),
  },
  iceGlandHide: {
    level: 0.18,
    make: () =>
      mix(...[0, 0.02, 0.05, 0.09, 0.14].map((at, i) => [strike(2600 / 1.17 ** i, glass, 0.045), at] as const), [
        noiseSweep(7000, 1800, 0.15, 0.04),
        0,
        0.7,
      ]),
  },
  SawWheel: { level: 0.15, make: () => mix(beats(0.7, 30, 4200, 240), [strike(2100, steel, 0.05), 0, 0.4]) },
  WingOpen: {
    level: 0.17,
    make: () => mix(beats(0.4, 9, 1700, 220), [noiseSweep(800, 3600, 0.3, 0.05, { attack: 0.15, hold: 0.15 }), 0, 0.5]),
  },
  TentaclesAtk: {
    level: 0.17,
    make: () => mix(gulp(220, 480), [strike(260, wood, 0.04), 0.13], [noiseSweep(2400, 500, 0.09, 0.03), 0.13, 0.8]),
  },
  holy: {
    level: 0.2,
    make: () =>
      reverb(
        mix(
          noteSequence('C5 E5 G5 C6', 0.03, (note) => bell(note, 0.26)),
          [drone(0.7, 262, 'triangle', { attack: 0.2, release: 0.3 }), 0, 0.4],
        ),
        { amount: 0.25, tail: 0.3, size: 1.4 },
      ),
  },
  dwMechaOn: {
    level: 0.21,
    make: () =>
      mix(
        [servo(90, 360, 0.45), 0, 0.6],
        [clank(520), 0.2],
        [clank(640), 0.42],
        [clank(820), 0.6],
        [servo(360, 380, 0.12), 0.62, 0.4],
      ),
  },
  dwMechaOff: { level: 0.19, make: () => mix(clank(760), [servo(380, 80, 0.4), 0.05, 0.6], [clank(480), 0.4, 0.8]) },
};
