/** Attack, price and other values of the knives and of the second weapons at every upgrade level. Only a few values are
 *  given; the others are calculated. */
import { DWType } from '../src/common/Types';
import { pointsAround } from './points';
import { keepDigits, row } from './rows';

type Points = readonly (readonly [level: number, value: number])[];

/** Rounds a number. The last digits of powers can differ between machines, so they are rounded away first. */
const roundSafely = (value: number) => Math.round(Number(value.toPrecision(12)));

/** Returns the value at a level: between two points it grows by about the same percentage at each level. */
export function interpolateExponentially(points: Points, level: number, file = 'data/upgrades.ts'): number {
  const [[from, low], [to, high]] = pointsAround(points, level, file);
  return roundSafely(low * (high / low) ** ((level - from) / (to - from)));
}

/** Calculates the value of every level from the first of `points` to the last. From level to level the value grows by
 *  nearly the same amount, for about `levelsPerBand` levels or until the next point. */
function valuesOfAllLevels(points: Points, levelsPerBand: number): number[] {
  const values: number[] = [];
  let lastStep = 0;
  points.slice(1).forEach(([to, high], i) => {
    const [from, low] = points[i]!;
    const levels = to - from;
    const meanStep = (high - low) / levels;
    const firstStep = i === 0 ? meanStep : Math.min(lastStep, meanStep);
    lastStep = 2 * meanStep - firstStep;

    // a curve's value `t` levels after `from`; its growth per level changes evenly from `firstStep` to `lastStep`
    const curve = (t: number) => low + firstStep * t + ((lastStep - firstStep) * t * t) / (2 * levels);
    const bandCount = Math.max(1, Math.round(levels / levelsPerBand));

    // within a band the values lie on a straight line, before they are rounded
    for (let t = 0; t < levels; t++) {
      const bandStart = (Math.floor((t * bandCount) / levels) * levels) / bandCount;
      const bandEnd = bandStart + levels / bandCount;
      const growth = curve(bandEnd) - curve(bandStart);
      values.push(roundSafely(curve(bandStart) + (growth * (t - bandStart)) / (bandEnd - bandStart)));
    }
  });
  const lastValue = points.at(-1)![1];
  return [...values, lastValue];
}

const prices: Points = [
  [1, 60],
  [2, 65],
  [3, 70],
  [4, 122],
  [5, 175],
  [9, 375],
  [10, 412],
  [20, 1001],
  [29, 2250],
  [30, 2457],
  [50, 8346],
  [100, 34_750],
  [150, 229_250],
  [200, 635_000],
  [250, 1_709_400],
  [300, 4_600_900],
  [350, 13_003_000],
  [400, 34_999_000],
  [450, 93_280_000],
  [500, 156_494_000],
  [550, 257_375_000],
  [589, 379_403_000],
  [590, 383_197_000],
  [600, 423_287_000],
];
/** Gold for the next level, which is the same for the knives and for every second weapon. */
export const upgradePrice = (level: number) => interpolateExponentially(prices, level);

/** [first level, attack that each level adds until the next entry], for the levels after 198. */
const attackSteps = [
  [199, 20],
  [203, 50],
  [211, 80],
  [231, 100],
  [251, 140],
  [262, 200],
  [271, 300],
  [291, 500],
  [301, 600],
  [321, 800],
  [341, 1200],
  [361, 1800],
  [381, 2400],
  [501, 3000],
  [601, 0],
] as const;

/** Attack of the knives at each level, from level 1 on. */
const attacks = valuesOfAllLevels(
  [
    [1, 1],
    [12, 12],
    [29, 46],
    [30, 48],
    [100, 307],
    [196, 2200],
    [197, 2240],
    [198, 2280],
  ],
  1,
);
attackSteps.slice(0, -1).forEach(([from, step], i) => {
  for (let level = from; level < attackSteps[i + 1]![0]; level++) attacks.push(attacks.at(-1)! + step);
});
export const knifeAttack = (level: number) => attacks[level - 1]!;

export const mainRows = attacks.map((atk, i) => {
  const id = i + 1;
  return row({ id, atk, gd: upgradePrice(id), ima: id < 10 ? 1 : 2 + Math.floor((id - 10) / 20) });
});

const bladePoints: Record<number, Points> = {
  [DWType.Knife]: [
    [1, 12],
    [15, 26],
    [20, 36],
    [50, 96],
    [70, 156],
    [100, 282],
    [150, 780],
    [200, 2200],
    [250, 5900],
    [299, 16_100],
    [300, 16_500],
  ],
  [DWType.Laser]: [
    [1, 21],
    [10, 30],
    [20, 50],
    [50, 130],
    [100, 372],
    [150, 1034],
    [200, 2800],
    [250, 7375],
    [300, 21_800],
  ],
  [DWType.Fire]: [
    [1, 33],
    [10, 51],
    [20, 77],
    [50, 171],
    [100, 471],
    [150, 1314],
    [200, 3700],
    [250, 10_700],
    [300, 26_700],
  ],
};
const [knife, laser, fire] = [1, 2, 3].map((weapon) => valuesOfAllLevels(bladePoints[weapon]!, 20));
/** Blade attack of the Electricity weapon at each level: above that of Fire, and above the attack of the knives. */
const electricity = attacks.map((atk, i) => {
  if (i === 0) return 40;
  if (i < 15) return 39 + 3 * i;
  const fireFactor = Math.max(1.05, 1.25 - (i - 15) / 220);
  return roundSafely(Math.max(fireFactor * (fire![i] ?? 0), 1.48 * atk));
});
/** Blade attack of a weapon after Electricity, at each level: about 2 % above that of the weapon before it, rounded. */
const attacksOfLaterWeapon = (weapon: number) =>
  electricity.map((atk) => roundSafely(atk * 1.02 ** (weapon - DWType.Electricity)));

/** Blade attack of the Electricity weapon at level 16. */
const EARLY_ATTACK = 84;
/** Damage of a skill: `factor * atk + base`. The blade attack `atk` counts as at most EARLY_ATTACK, but each level
 *  above that adds 1 (`late`: number of these levels), until 40 % of the damage with the full `atk` is more. */
const skillDamage = (atk: number, late: number, factor: number, base: number) =>
  roundSafely(Math.max(factor * Math.min(atk, EARLY_ATTACK) + base + late, 0.4 * (factor * atk + base)));

/** For each second weapon: blade attack by level, and numbers of its effect (times in seconds, without the booster). */
const weapons: readonly [atk: number[], numbers: (atk: number, late: number) => number[]][] = [
  [knife!, () => []],
  // how far away targets may be on each axis, usual number of beams, longest time of a beam, damage in about a second
  [laser!, (atk) => [360, 2, 1.5, atk + 50]],
  // seconds of burning, damage in about a second
  [fire!, (atk) => [3.5, 2 * atk + 100]],
  // pause, reach of each jump, limit of victims without the booster, damage to each
  [electricity, (atk, late) => [1.5, 400, 6, skillDamage(atk, late, 2.4, 160)]],
  // how long ice slows enemies, factor for their speed, pause, how long ice columns stand, damage a second
  [attacksOfLaterWeapon(DWType.Ice), (atk, late) => [2, 0.3, 2.5, 0.8, skillDamage(atk, late, 5, 300)]],
  // number of saws, pause, time until they turn back, cruising speed, speed on the way back, damage a second
  [attacksOfLaterWeapon(DWType.Saw), (atk, late) => [3, 1, 5, 250, 900, skillDamage(atk, late, 36, 2250)]],
  // pause, time from opening to closing the wings, factor for the damage by open wings
  [attacksOfLaterWeapon(DWType.Wing), () => [6, 3.5, 1.5]],
  // damage of a bomb, least pause between two bombs, damage of the poison a second, time that the poison works
  [
    attacksOfLaterWeapon(DWType.Tentacles),
    (atk, late) => [skillDamage(atk, late, 6, 400), 1, skillDamage(atk, late, 2, 150), 3],
  ],
  // area where the sword lands (position, width, height), damage a second, pause, time that the sword stands
  [attacksOfLaterWeapon(DWType.Holy), (atk, late) => [420, 400, 300, skillDamage(atk, late, 3, 250), 5, 6]],
  // pause, time that the suit stays on
  [attacksOfLaterWeapon(DWType.Mecha), () => [8, 6]],
];

/** Keeps four digits: with three, some levels would be no better than the level before them. */
const shorten = (value: number) => keepDigits(value, 4);

export const subRows = weapons.flatMap(([attacks, numbers], weapon) => {
  const earlyLevels = attacks.filter((atk) => atk <= EARLY_ATTACK).length;
  return attacks.map((atk, i) => {
    const lv = i + 1;
    const late = Math.max(0, lv - earlyLevels);
    // this order of cells makes the gzipped file smaller
    return row({
      fun: weapon + 1,
      var: numbers(atk, late).map(shorten).join('*'),
      gd: upgradePrice(lv),
      '': '',
      lv,
      atk: shorten(atk),
    });
  });
});
