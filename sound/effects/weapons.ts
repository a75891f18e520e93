/** Sounds of the second weapons: their attacks, and one for each weapon that the hero picks up. */
import { DWType } from '../../src/common/Types';
import { bell, drone, type Effects, glass, hiss, rolled, steel, struck, tone, tune, wood } from '../kit/strokes';
import { filter, glide, mix, noise, pluck, rate, room, type Samples, voice } from '../kit/synth';

/** Crackling: short sparks at uneven times. */
const sparks = (seconds: number, count: number, seed: number): Samples =>
  mix(
    ...Array.from({ length: count }, (_, i) => {
      const at = (seconds * (i + 0.45 * ((i * 7 + seed) % 3))) / count;
      return [hiss(2400 + 900 * ((i * 5 + seed) % 4), 6800, 0.02, 0.008, { seed: seed + i }), at] as const;
    }),
  );
/** Something that turns or flaps: noise and a tone whose volume swells `perSecond` times a second. */
const beats = (seconds: number, perSecond: number, corner: number, pitch: number): Samples =>
  mix(
    [
      filter(
        noise(
          seconds,
          (t) => Math.max(0, Math.sin(2 * Math.PI * perSecond * t)) ** 2 * Math.min(1, (seconds - t) / 0.12),
          31,
        ),
        'band',
        corner,
        1.6,
      ),
      0,
      1.2,
    ],
    [drone(seconds, pitch, 'saw', { shake: perSecond, depth: 0.8, fall: 0.15 }), 0, 0.3],
  );
const gulp = (from: number, to: number) =>
  filter(
    voice(
      0.3,
      (t) => from + (to - from) * Math.sin(Math.PI * Math.min(1, t / 0.2)),
      'saw',
      (t) => pluck(t, 0.05, 0.02, 0.12),
    ),
    'low',
    glide(500, 1800, 0.18),
    2,
  );
const servo = (from: number, to: number, seconds: number) =>
  filter(drone(seconds, glide(from, to, seconds), 'pulse', { shake: 45, depth: 0.3, fall: 0.05 }), 'low', 2600);
const clank = (pitch: number) => mix(struck(pitch, steel, 0.06), [tone(200, 80, 0.05, 0.03), 0, 0.7]);

/** The sound of each weapon when the hero picks it up; the same two notes follow all of them. */
const voices: Readonly<Record<DWType, () => Samples>> = {
  [DWType.Knife]: () =>
    mix([hiss(2600, 7400, 0.16, 0.03, { rise: 0.1, hold: 0.12 }), 0, 0.6], [struck(1900, steel, 0.11), 0.14]),
  [DWType.Laser]: () =>
    filter(drone(0.34, glide(160, 620, 0.3), 'saw', { shake: 55, depth: 0.25 }), 'low', glide(700, 4500, 0.3)),
  [DWType.Fire]: () =>
    mix(hiss(400, 2600, 0.25, 0.07, { rise: 0.12, hold: 0.16, seed: 4 }), [tone(90, 190, 0.2, 0.05, 'saw'), 0, 0.3]),
  [DWType.Electricity]: () => mix(sparks(0.28, 11, 3), [drone(0.3, 118, 'pulse', { shake: 60, depth: 0.9 }), 0, 0.3]),
  [DWType.Ice]: () =>
    mix(...[0, 0.06, 0.1, 0.17].map((at, i) => [struck(1568 * 1.19 ** i, glass, 0.09), at, 0.8] as const)),
  [DWType.Saw]: () => beats(0.34, 24, 3600, 190),
  [DWType.Wing]: () => beats(0.34, 11, 1500, 260),
  [DWType.Tentacles]: () => mix(gulp(130, 330), [gulp(170, 420), 0.14]),
  [DWType.Holy]: () => tune('G5 D6 G6', 0.09, (note) => bell(note, 0.2)),
  [DWType.Mecha]: () => mix([servo(130, 420, 0.26), 0, 0.6], [clank(700), 0.24]),
};
const answer = () => tune('G5 C6', 0.06, (note) => bell(note, 0.05));

/** A hum that loops without a seam: all its frequencies fit a whole number of times into 0.5 s. */
function beam(): Samples {
  const seconds = 0.5;
  const count = Math.round(seconds * rate);
  const hum = mix(
    voice(seconds, 180, 'saw', () => 0.5),
    voice(seconds, 182, 'saw', () => 0.5),
    [voice(seconds, 724, 'pulse', (t) => 0.6 + 0.4 * Math.sin(2 * Math.PI * 24 * t)), 0, 0.35],
  );
  // The filter runs over the loop twice, and only the second time is kept: so the loop's start fits its end.
  const twice = Float32Array.from({ length: count * 2 }, (_, i) => hum[i % count]!);
  return filter(twice, 'low', 3800).slice(count);
}

export const weapons: Effects = {
  ...Object.fromEntries(
    Object.entries(voices).map(([weapon, make]) => [
      `change_sub_${weapon}`,
      { level: 0.19, make: () => room(mix(make(), [answer(), 0.3, 0.5]), 0.12, 0.12).slice(0, 0.6 * rate) },
    ]),
  ),
  laserAtk: { level: 0.07, loop: 0.06, make: () => rolled(beam(), 0.06) },
  ele: { level: 0.17, make: () => mix(sparks(0.26, 9, 8), [tone(1400, 180, 0.12, 0.04, 'pulse'), 0, 0.4]) },
  iceGlandShow: {
    level: 0.17,
    make: () =>
      mix(...[0, 0.05, 0.09, 0.15, 0.2].map((at, i) => [struck(980 * 1.26 ** i, glass, 0.06), at] as const), [
        hiss(2000, 7000, 0.25, 0.03, { rise: 0.2 }),
        0,
        0.3,
      ]),
  },
  iceGlandHide: {
    level: 0.18,
    make: () =>
      mix(...[0, 0.02, 0.05, 0.09, 0.14].map((at, i) => [struck(2600 / 1.17 ** i, glass, 0.045), at] as const), [
        hiss(7000, 1800, 0.15, 0.04),
        0,
        0.7,
      ]),
  },
  SawWheel: { level: 0.15, make: () => mix(beats(0.7, 30, 4200, 240), [struck(2100, steel, 0.05), 0, 0.4]) },
  WingOpen: {
    level: 0.17,
    make: () => mix(beats(0.4, 9, 1700, 220), [hiss(800, 3600, 0.3, 0.05, { rise: 0.15, hold: 0.15 }), 0, 0.5]),
  },
  TentaclesAtk: {
    level: 0.17,
    make: () => mix(gulp(220, 480), [struck(260, wood, 0.04), 0.13], [hiss(2400, 500, 0.09, 0.03), 0.13, 0.8]),
  },
  holy: {
    level: 0.2,
    make: () =>
      room(
        mix(
          tune('C5 E5 G5 C6', 0.03, (note) => bell(note, 0.26)),
          [drone(0.7, 262, 'triangle', { rise: 0.2, fall: 0.3 }), 0, 0.4],
        ),
        0.25,
        0.3,
        1.4,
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
