/** Sounds of the bosses: each combines a material, such as ice, with an event, such as a blow. */
import { boom, drone, type Effect, type Effects, glass, noiseSweep, steel, strike, tone, wood } from '../kit/strokes';
import { filter, glide, mix, reverb, type Samples, type Waveform } from '../kit/synth';

/**
 * All that the functions in `events` know about a boss. A new boss therefore needs one constant of
 * this type and its rows in `bosses`, but no new synthesis.
 */
interface Material {
  /** The boss's cry: its pitch in Hz, its waveform, and how often a second it flutters. */
  cry: number;
  /**
   * Used for the cry and for the tone of a shot. `burns` and the second voice of `bellows` are
   * always a saw.
   */
  wave: Waveform;
  /**
   * `burns` ignores this rate and flutters 48 times a second for every material.
   */
  flutter: number;
  /** The sound of a blow on the body: pitch in Hz, partials, and seconds of decay. */
  body: readonly [pitch: number, partials: readonly number[], decay: number];
  /** The higher this frequency in Hz, the higher is the noise in most of the boss's sounds. */
  grain: number;
}

/**
 * An example of how the numbers are used: when this boss enters, its cry glides from 150 * 0.8 =
 * 120 Hz to 187.5 Hz, and the blows of the crash are at 473, 404 and 335 Hz.
 */
const shell: Material = { cry: 150, wave: 'saw', flutter: 31, body: [430, wood, 0.035], grain: 2300 };
const armour: Material = { cry: 118, wave: 'pulse', flutter: 38, body: [640, steel, 0.06], grain: 3000 };
const fire: Material = { cry: 96, wave: 'saw', flutter: 19, body: [180, [1, 1.5, 2.1], 0.06], grain: 900 };
const volt: Material = { cry: 172, wave: 'pulse', flutter: 57, body: [900, [1, 2.01, 3.9], 0.04], grain: 4300 };
/**
 * The highest body and the longest decay of all the materials, so its blows ring where others
 * knock.
 */
const ice: Material = { cry: 205, wave: 'triangle', flutter: 9, body: [1250, glass, 0.11], grain: 5200 };
/**
 * The highest cry by far: a shot starts at seven times this pitch, 3640 Hz, and drops to 832 Hz.
 */
const feather: Material = { cry: 520, wave: 'saw', flutter: 23, body: [560, wood, 0.03], grain: 3400 };
/**
 * The lowest cry, the slowest flutter and the lowest grain, which make this the dullest material:
 * the noise of its blasts ends at 620 * 0.25 = 155 Hz.
 */
const jelly: Material = { cry: 84, wave: 'triangle', flutter: 7, body: [240, [1, 1.3, 1.9], 0.05], grain: 620 };
const slime: Material = { cry: 132, wave: 'triangle', flutter: 13, body: [330, [1, 1.42, 2.2], 0.045], grain: 1200 };
const plant: Material = { cry: 112, wave: 'saw', flutter: 15, body: [380, wood, 0.04], grain: 1700 };
const scales: Material = { cry: 190, wave: 'saw', flutter: 44, body: [520, wood, 0.03], grain: 5600 };

/**
 * `tuning` changes the pitch alone; the partials and the decay stay those of the material, so a
 * row of tuned blows still sounds like one body.
 */
const bodyBlow = ({ body: [pitch, partials, decay] }: Material, tuning = 1) => strike(pitch * tuning, partials, decay);
/** The boss's cry; its pitch glides between the factors `from` and `to`. */
const crySound = (
  { cry: pitch, wave, flutter, grain }: Material,
  from: number,
  to: number,
  seconds: number,
): Samples => {
  // `detune` acts on the start of the glide only. Two voices with 1 and 1.02 begin 2 % apart, such
  // as 120 and 122.4 Hz, and meet at the same final pitch, so the roughness between them fades
  // during the cry.
  const voice = (detune: number) =>
    drone(seconds, glide(pitch * from * detune, pitch * to, seconds), wave, {
      flutter,
      depth: 0.65,
      release: seconds * 0.5,
    });
  // The filter closes during the cry. The fixed 700 and 500 Hz keep materials with a low grain
  // audible: jelly goes from 1072 to 748 Hz, ice from 3820 to 2580 Hz.
  const throat = filter(
    mix(voice(1), [voice(1.02), 0, 0.8]),
    'low',
    glide(grain * 0.6 + 700, grain * 0.4 + 500, seconds),
    1.6,
  );
  // The breath joins after the filter, so the closing throat doesn't dull it. It lasts for the
  // first half of the cry. In such a triple, the second value is the start in seconds and the
  // third the strength.
  return mix(throat, [
    noiseSweep(grain, grain * 0.7, seconds * 0.5, seconds * 0.12, { attack: 0.05, seed: 41 }),
    0,
    0.25,
  ]);
};
/**
 * `size` stretches the times as well as the boom: at 1.2 the noise lasts 0.36 seconds and the
 * three blows come at 0.06, 0.144 and 0.24 seconds. Each blow is lower than the one before, as if
 * pieces of the body were falling.
 */
const blast = (m: Material, size: number) =>
  mix(
    boom(size),
    [noiseSweep(m.grain * 1.6, m.grain * 0.25, 0.3 * size, 0.1 * size, { kind: 'low', seed: 42 }), 0, 1],
    ...[0.05, 0.12, 0.2].map((at, i) => [bodyBlow(m, 1.1 - 0.16 * i), at * size, 0.5] as const),
  );

/**
 * Every function takes the material first. Some take a second number, whose meaning differs:
 * seconds for `strikes` and `dies`, but a pitch factor for `steps`.
 */
const events = {
  /** A crash, then the boss's cry. */
  enters: (m: Material) =>
    reverb(mix(blast(m, 0.8), [crySound(m, 0.8, 1.25, 0.6), 0.16, 0.8]), { amount: 0.15, tail: 0.15, size: 1.3 }),
  // Both parts rise: the cry to about three times its first pitch, and the noise from half the
  // grain to 1.8 times the grain. The noise swells for 0.5 of its 0.55 seconds, so the sound is
  // fullest just before it stops.
  charges: (m: Material) =>
    mix(
      [crySound(m, 0.7, 2.2, 0.6), 0, 0.8],
      [noiseSweep(m.grain * 0.5, m.grain * 1.8, 0.55, 0.03, { attack: 0.5, hold: 0.54 }), 0, 0.7],
    ),
  /** A swish for `swing` seconds, then a blow. */
  strikes: (m: Material, swing = 0.14) =>
    mix(
      [noiseSweep(m.grain * 0.5, m.grain * 1.5, swing, 0.03, { attack: 0.1, hold: swing - 0.04 }), 0, 0.9],
      [bodyBlow(m), swing],
      [tone(240, 90, 0.07, 0.04), swing, 0.9],
    ),
  // The tone drops within 0.12 seconds from 7 to 1.6 times the cry, for volt from 1204 to 275 Hz.
  // The blow is raised by 1.3 and kept quiet, so it colours the start without sounding like a hit.
  shoots: (m: Material) =>
    mix(
      tone(m.cry * 7, m.cry * 1.6, 0.12, 0.04, m.wave),
      [noiseSweep(m.grain * 1.5, m.grain * 0.6, 0.1, 0.035), 0, 0.9],
      [bodyBlow(m, 1.3), 0, 0.4],
    ),
  // Only `cry` and `grain` make a difference here; wave, flutter and filter are the same for all
  // materials. The filter at 5200 Hz takes the edge off the saw, whose pitch is four to five times
  // that of the cry.
  burns: (m: Material) =>
    filter(
      mix(
        drone(0.7, glide(m.cry * 5, m.cry * 4, 0.7), 'saw', { flutter: 48, depth: 0.3, attack: 0.02, release: 0.3 }),
        [noiseSweep(m.grain * 1.4, m.grain, 0.6, 0.08, { hold: 0.35 }), 0, 0.7],
      ),
      'low',
      5200,
    ),
  // The plain blast at size 1, between the 0.8 of an entrance and the 1.2 of a death.
  bursts: (m: Material) => reverb(blast(m, 1), { amount: 0.18, tail: 0.18, size: 1.4 }),
  // The pitch falls by a quarter. `bellows` starts from this same cry, so a change to one should
  // be compared with the other.
  cries: (m: Material) => reverb(crySound(m, 1, 0.75, 0.7), { amount: 0.15, tail: 0.12, size: 1.2 }),
  /** A cry out of a wide mouth, while the body rings. */
  bellows: (m: Material) =>
    reverb(
      mix(
        crySound(m, 1, 0.75, 0.7),
        [
          filter(
            drone(0.7, glide(m.cry * 1.01, m.cry * 0.75, 0.7), 'saw', {
              flutter: m.flutter,
              depth: 0.5,
              release: 0.35,
            }),
            'band',
            glide(1300, 2300, 0.5),
            1.8,
          ),
          0,
          2,
        ],
        ...[0, 0.16, 0.3].map((at, i) => [bodyBlow(m, 1 + 0.19 * i), at, 0.35] as const),
      ),
      { amount: 0.15, tail: 0.12, size: 1.2 },
    ),
  /** A thud on the ground, from which gravel jumps up. */
  steps: (m: Material, tuning = 0.9) =>
    mix(
      tone(150, 60, 0.06, 0.035),
      [bodyBlow(m, tuning), 0, 0.6],
      [noiseSweep(2800, 1100, 0.12, 0.035), 0.02, 1],
      ...[0.03, 0.08, 0.12].map((at, i) => [strike(1250 - 170 * i, [1, 1.7, 2.9], 0.02), at, 0.6 - 0.1 * i] as const),
    ),
  // Cry and blows rise together, the blows by a fifth of the body's pitch each time: for ice 1250,
  // 1500 and 1750 Hz.
  turns: (m: Material) =>
    mix(crySound(m, 0.9, 1.5, 0.4), ...[0.06, 0.17, 0.27].map((at, i) => [bodyBlow(m, 1 + 0.2 * i), at, 0.6] as const)),
  // Four blows within a tenth of a second, close enough to be heard as one crack. Their pitch
  // falls from 1.5 to 0.9 times the body's, for slime from 495 to 297 Hz, and there is no cry.
  breaks: (m: Material) =>
    mix(...[0, 0.03, 0.07, 0.1].map((at, i) => [bodyBlow(m, 1.5 - 0.2 * i), at] as const), [
      noiseSweep(m.grain * 1.5, m.grain * 0.5, 0.1, 0.04),
      0,
      0.8,
    ]),
  /** A cry and quick blows for `wait` seconds, then a blast. */
  dies: (m: Material, wait = 0.5) =>
    reverb(
      mix(
        [crySound(m, 1.3, 0.55, wait + 0.1), 0, 0.7],
        ...Array.from(
          { length: Math.round(wait * 9) },
          (_, i) => [bodyBlow(m, 0.8 + 0.07 * (i % 4)), i / 9, 0.3] as const,
        ),
        [blast(m, 1.2), wait, 1.3],
      ),
      { amount: 0.16, tail: 0.2, size: 1.4 },
    ),
};
/**
 * Events without an entry, such as `charges` and `strikes`, get the 0.19 in `bossEffect`.
 */
const eventLevels: Partial<Record<keyof typeof events, number>> = {
  enters: 0.25,
  bursts: 0.24,
  dies: 0.27,
  steps: 0.15,
  burns: 0.16,
  shoots: 0.17,
};

/** `option`: the second argument for the event's function in `events`, if that function takes one. */
const bossEffect = (event: keyof typeof events, material: Material, option?: number): Effect => ({
  level: eventLevels[event] ?? 0.19,
  // Without an option, `undefined` is passed on, which makes the function's own default apply:
  // 0.14 for `strikes`, 0.9 for `steps`, 0.5 for `dies`. The sound is computed only when `make` is
  // called, so building the table costs nearly nothing.
  make: () => events[event](material, option),
});

/**
 * A third argument is read by the event. For the spider's death, 1.3 is a wait in seconds:
 * Math.round(1.3 * 9) = 12 blows come before the blast, where the default of 0.5 gives 5. For the
 * octopus's clap, 2.2 is a pitch factor, which lifts the body from 240 to 528 Hz.
 */
export const bosses: Effects = {
  bossSpiderIn: bossEffect('enters', shell),
  bossSpiderDie: bossEffect('dies', shell, 1.3),

  bossScorpionIn: bossEffect('enters', armour),
  bossScorpionChange: bossEffect('turns', armour),
  bossScorpionCharge: bossEffect('charges', armour),
  bossScorpionBomb: bossEffect('bursts', armour),
  bossScorpionDie: bossEffect('dies', armour),
  bossScorpionSpurtReady: bossEffect('cries', armour),
  bossScorpionSpurting: bossEffect('strikes', armour),

  bossBirdIn: bossEffect('enters', feather),
  bossBirdSpurt: bossEffect('strikes', feather, 0.45),
  bossBirdLaser: bossEffect('burns', feather),
  bossBirdGun: bossEffect('shoots', feather),

  bossIceIn: bossEffect('enters', ice),
  bossIceShake: bossEffect('turns', ice),
  bossIceBellow: bossEffect('bellows', ice),
  bossIceDie: bossEffect('dies', ice),

  bossElectrIn: bossEffect('enters', volt),
  bossElectrLaunch: bossEffect('charges', volt),
  bossElectrGun: bossEffect('shoots', volt),
  bossElectrDie: bossEffect('dies', volt),

  bossOctopusIn: bossEffect('enters', jelly),
  bossOctopusLaser: bossEffect('burns', jelly),
  bossOctopusClap: bossEffect('steps', jelly, 2.2),

  bossFireIn: bossEffect('enters', fire),
  bossFireCharge: bossEffect('charges', fire),
  bossFireAttack: bossEffect('shoots', fire),
  bossFireStep: bossEffect('steps', fire),
  bossFireFoot: bossEffect('steps', fire, 2.6),
  bossFireBomb: bossEffect('bursts', fire),
  bossFireDie: bossEffect('dies', fire),

  bossSiameseSplit: bossEffect('breaks', slime),
  bossSiameseMerge: bossEffect('charges', slime),
  bossSiameseRotate: bossEffect('turns', slime),
  bossSiameseLine: bossEffect('burns', slime),
  bossSiameseEgg: bossEffect('bursts', slime),
  bossSiameseClaw: bossEffect('strikes', slime),
  bossSiameseDie: bossEffect('dies', slime),

  bossFlowerIn: bossEffect('enters', plant),
  bossFlowerWield: bossEffect('strikes', plant, 0.45),
  bossFlowerSeed: bossEffect('shoots', plant),
  bossFlowerLeaf: bossEffect('charges', plant),
  bossFlowerBite: bossEffect('breaks', plant),
  bossFlowerMonster: bossEffect('cries', plant),
  bossFlowerDie: bossEffect('dies', plant),

  snake_1: bossEffect('cries', scales),
  snake_2: bossEffect('strikes', scales),
};
