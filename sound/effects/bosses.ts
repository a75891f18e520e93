/** Sounds of the bosses: each combines what the boss is made of with what the boss does. */
import { boom, drone, type Effect, type Effects, glass, hiss, steel, struck, tone, wood } from '../kit/strokes';
import { filter, glide, mix, room, type Samples, type Wave } from '../kit/synth';

interface Material {
  /** The boss's cry: its pitch in Hz, its waveform, and how often a second it flutters. */
  cry: number;
  wave: Wave;
  flutter: number;
  /** The sound of a blow on the body: pitch in Hz, partials, and seconds of decay. */
  body: readonly [pitch: number, partials: readonly number[], fall: number];
  /** Middle frequency of the noise in the boss's sounds, in Hz. */
  grain: number;
}

const shell: Material = { cry: 150, wave: 'saw', flutter: 31, body: [430, wood, 0.035], grain: 2300 };
const armour: Material = { cry: 118, wave: 'pulse', flutter: 38, body: [640, steel, 0.06], grain: 3000 };
const fire: Material = { cry: 96, wave: 'saw', flutter: 19, body: [180, [1, 1.5, 2.1], 0.06], grain: 900 };
const volt: Material = { cry: 172, wave: 'pulse', flutter: 57, body: [900, [1, 2.01, 3.9], 0.04], grain: 4300 };
const ice: Material = { cry: 205, wave: 'triangle', flutter: 9, body: [1250, glass, 0.11], grain: 5200 };
const feather: Material = { cry: 520, wave: 'saw', flutter: 23, body: [560, wood, 0.03], grain: 3400 };
const jelly: Material = { cry: 84, wave: 'triangle', flutter: 7, body: [240, [1, 1.3, 1.9], 0.05], grain: 620 };
const slime: Material = { cry: 132, wave: 'triangle', flutter: 13, body: [330, [1, 1.42, 2.2], 0.045], grain: 1200 };
const plant: Material = { cry: 112, wave: 'saw', flutter: 15, body: [380, wood, 0.04], grain: 1700 };
const scales: Material = { cry: 190, wave: 'saw', flutter: 44, body: [520, wood, 0.03], grain: 5600 };

const ring = ({ body: [pitch, partials, fall] }: Material, tuning = 1) => struck(pitch * tuning, partials, fall);
/** The boss's cry; its pitch glides between the factors `from` and `to`. */
const cry = ({ cry: pitch, wave, flutter, grain }: Material, from: number, to: number, seconds: number): Samples => {
  const call = (detune: number) =>
    drone(seconds, glide(pitch * from * detune, pitch * to, seconds), wave, {
      shake: flutter,
      depth: 0.65,
      fall: seconds * 0.5,
    });
  const throat = filter(
    mix(call(1), [call(1.02), 0, 0.8]),
    'low',
    glide(grain * 0.6 + 700, grain * 0.4 + 500, seconds),
    1.6,
  );
  return mix(throat, [hiss(grain, grain * 0.7, seconds * 0.5, seconds * 0.12, { rise: 0.05, seed: 41 }), 0, 0.25]);
};
const blast = (m: Material, size: number) =>
  mix(
    boom(size),
    [hiss(m.grain * 1.6, m.grain * 0.25, 0.3 * size, 0.1 * size, { kind: 'low', seed: 42 }), 0, 1],
    ...[0.05, 0.12, 0.2].map((at, i) => [ring(m, 1.1 - 0.16 * i), at * size, 0.5] as const),
  );

const moments = {
  /** The boss lands and cries out. */
  enters: (m: Material) => room(mix(blast(m, 0.8), [cry(m, 0.8, 1.25, 0.6), 0.16, 0.8]), 0.15, 0.15, 1.3),
  charges: (m: Material) =>
    mix(
      [cry(m, 0.7, 2.2, 0.6), 0, 0.8],
      [hiss(m.grain * 0.5, m.grain * 1.8, 0.55, 0.03, { rise: 0.5, hold: 0.54 }), 0, 0.7],
    ),
  /** The boss swings for `swing` seconds, then comes the blow. */
  strikes: (m: Material, swing = 0.14) =>
    mix(
      [hiss(m.grain * 0.5, m.grain * 1.5, swing, 0.03, { rise: 0.1, hold: swing - 0.04 }), 0, 0.9],
      [ring(m), swing],
      [tone(240, 90, 0.07, 0.04), swing, 0.9],
    ),
  shoots: (m: Material) =>
    mix(
      tone(m.cry * 7, m.cry * 1.6, 0.12, 0.04, m.wave),
      [hiss(m.grain * 1.5, m.grain * 0.6, 0.1, 0.035), 0, 0.9],
      [ring(m, 1.3), 0, 0.4],
    ),
  burns: (m: Material) =>
    filter(
      mix(drone(0.7, glide(m.cry * 5, m.cry * 4, 0.7), 'saw', { shake: 48, depth: 0.3, rise: 0.02, fall: 0.3 }), [
        hiss(m.grain * 1.4, m.grain, 0.6, 0.08, { hold: 0.35 }),
        0,
        0.7,
      ]),
      'low',
      5200,
    ),
  bursts: (m: Material) => room(blast(m, 1), 0.18, 0.18, 1.4),
  cries: (m: Material) => room(cry(m, 1, 0.75, 0.7), 0.15, 0.12, 1.2),
  /** A cry out of a wide mouth, while the body rings. */
  bellows: (m: Material) =>
    room(
      mix(
        cry(m, 1, 0.75, 0.7),
        [
          filter(
            drone(0.7, glide(m.cry * 1.01, m.cry * 0.75, 0.7), 'saw', { shake: m.flutter, depth: 0.5, fall: 0.35 }),
            'band',
            glide(1300, 2300, 0.5),
            1.8,
          ),
          0,
          2,
        ],
        ...[0, 0.16, 0.3].map((at, i) => [ring(m, 1 + 0.19 * i), at, 0.35] as const),
      ),
      0.15,
      0.12,
      1.2,
    ),
  /** A foot hits the ground, and gravel jumps up. */
  steps: (m: Material, tuning = 0.9) =>
    mix(
      tone(150, 60, 0.06, 0.035),
      [ring(m, tuning), 0, 0.6],
      [hiss(2800, 1100, 0.12, 0.035), 0.02, 1],
      ...[0.03, 0.08, 0.12].map((at, i) => [struck(1250 - 170 * i, [1, 1.7, 2.9], 0.02), at, 0.6 - 0.1 * i] as const),
    ),
  turns: (m: Material) =>
    mix(cry(m, 0.9, 1.5, 0.4), ...[0.06, 0.17, 0.27].map((at, i) => [ring(m, 1 + 0.2 * i), at, 0.6] as const)),
  breaks: (m: Material) =>
    mix(...[0, 0.03, 0.07, 0.1].map((at, i) => [ring(m, 1.5 - 0.2 * i), at] as const), [
      hiss(m.grain * 1.5, m.grain * 0.5, 0.1, 0.04),
      0,
      0.8,
    ]),
  /** The boss trembles for `wait` seconds, then bursts. */
  dies: (m: Material, wait = 0.5) =>
    room(
      mix(
        [cry(m, 1.3, 0.55, wait + 0.1), 0, 0.7],
        ...Array.from({ length: Math.round(wait * 9) }, (_, i) => [ring(m, 0.8 + 0.07 * (i % 4)), i / 9, 0.3] as const),
        [blast(m, 1.2), wait, 1.3],
      ),
      0.16,
      0.2,
      1.4,
    ),
};
const levels: Partial<Record<keyof typeof moments, number>> = {
  enters: 0.25,
  bursts: 0.24,
  dies: 0.27,
  steps: 0.15,
  burns: 0.16,
  shoots: 0.17,
};

const row = (moment: keyof typeof moments, material: Material, more?: number): Effect => ({
  level: levels[moment] ?? 0.19,
  make: () => moments[moment](material, more),
});

export const bosses: Effects = {
  bossSpiderIn: row('enters', shell),
  bossSpiderDie: row('dies', shell, 1.3),

  bossScorpionIn: row('enters', armour),
  bossScorpionChange: row('turns', armour),
  bossScorpionCharge: row('charges', armour),
  bossScorpionBomb: row('bursts', armour),
  bossScorpionDie: row('dies', armour),
  bossScorpionSpurtReady: row('cries', armour),
  bossScorpionSpurting: row('strikes', armour),

  bossBirdIn: row('enters', feather),
  bossBirdSpurt: row('strikes', feather, 0.45),
  bossBirdLaser: row('burns', feather),
  bossBirdGun: row('shoots', feather),

  bossIceIn: row('enters', ice),
  bossIceShake: row('turns', ice),
  bossIceBellow: row('bellows', ice),
  bossIceDie: row('dies', ice),

  bossElectrIn: row('enters', volt),
  bossElectrLaunch: row('charges', volt),
  bossElectrGun: row('shoots', volt),
  bossElectrDie: row('dies', volt),

  bossOctopusIn: row('enters', jelly),
  bossOctopusLaser: row('burns', jelly),
  bossOctopusClap: row('steps', jelly, 2.2),

  bossFireIn: row('enters', fire),
  bossFireCharge: row('charges', fire),
  bossFireAttack: row('shoots', fire),
  bossFireStep: row('steps', fire),
  bossFireFoot: row('steps', fire, 2.6),
  bossFireBomb: row('bursts', fire),
  bossFireDie: row('dies', fire),

  bossSiameseSplit: row('breaks', slime),
  bossSiameseMerge: row('charges', slime),
  bossSiameseRotate: row('turns', slime),
  bossSiameseLine: row('burns', slime),
  bossSiameseEgg: row('bursts', slime),
  bossSiameseClaw: row('strikes', slime),
  bossSiameseDie: row('dies', slime),

  bossFlowerIn: row('enters', plant),
  bossFlowerWield: row('strikes', plant, 0.45),
  bossFlowerSeed: row('shoots', plant),
  bossFlowerLeaf: row('charges', plant),
  bossFlowerBite: row('breaks', plant),
  bossFlowerMonster: row('cries', plant),
  bossFlowerDie: row('dies', plant),

  snake_1: row('cries', scales),
  snake_2: row('strikes', scales),
};
