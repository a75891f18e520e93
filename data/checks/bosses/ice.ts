/** Checks the rows of ice giants: whether players can escape from the ice. */
import { DEADLY_SHARE } from '../../../src/battle/boss/hazards/strikes';
import { CHILL_DELAY, E_BossIceAttack } from '../../../src/battle/boss/ice/CEntityBossIce';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { readNumbers } from '../references';
import {
  type AttackForms,
  attacksOfTwoRounds,
  canEscape,
  itemListCheck,
  LEAST_WARNING,
  oneItemCheck,
  type PointCheck,
  readAttacksWithItems,
  SAFE_DISTANCE,
} from './common';

export const iceAttacks: AttackForms = {
  1: { check: itemListCheck(5, 8), warningSeconds: (stab) => readNumbers(stab)[3]! },
  2: { check: oneItemCheck(2) },
};

const { Enemy: STAMP, Speed: BREATHE } = E_BossIceAttack;
/** Seconds until the event "hanqi" in the animation `bellow_1` of `skel_boss_ice`. */
const SECONDS_UNTIL_BREATH = 0.7;
/** Width of the image `enemy_warning`, which announces ice. */
const WARNING_WIDTH = 200;

/** Ice that comes out of the ground at `from` and is gone at `until`, in seconds of the fight. */
interface Ice {
  x: number;
  y: number;
  radius: number;
  from: number;
  until: number;
}

function readIce(stab: string, attackTime: number): Ice {
  const [x = 0, y = 0, scale = 0, warning = 0, stays = 0] = readNumbers(stab);
  const from = attackTime + warning;
  return { x: 720 * x, y: 1280 * y, radius: DEADLY_SHARE * WARNING_WIDTH * scale, from, until: from + stays };
}

const isInsideIce = (ice: readonly Ice[], x: number, y: number, distance = 0) =>
  ice.some((one) => Math.hypot(one.x - x, one.y - y) <= one.radius + distance);

/** `earlierIce`: ice of the attacks before this one. Some of it may still stand, or come later than the new ice. */
function* faultsOfIce(newIce: readonly Ice[], earlierIce: readonly Ice[], attackTime: number): Generator<string> {
  const hitsUsualPosition = newIce.some(({ x, y }) => Math.abs(x - 360) <= 144 && y >= 256 && y <= 576);
  if (!hitsUsualPosition) yield 'one stab must come where players stand (x from 0.3 to 0.7, y from 0.2 to 0.45)';

  // the hero can wait until then to flee, so earlier ice that is gone by then doesn't matter
  const latestEscape = Math.min(...newIce.map(({ from }) => from)) - LEAST_WARNING;
  const remainingIce = earlierIce.filter(({ until }) => until > latestEscape);
  const ice = [...newIce, ...remainingIce];
  const standing = remainingIce.filter(({ from }) => from <= attackTime);
  const isSafe: PointCheck = (x, y) => !isInsideIce(ice, x, y, SAFE_DISTANCE);
  const isBlocked: PointCheck = (x, y) => isInsideIce(standing, x, y);
  for (let x = 40; x < 720; x += 40)
    for (let y = 40; y < 1280; y += 40)
      if (!isBlocked(x, y) && !canEscape(x, y, isSafe, isBlocked))
        yield `the hero can't escape from ${x}, ${y}; use fewer or smaller stabs, or let earlier ice stay for less long`;
}

export const iceRules: Rules = {
  *'ice comes where players stand and lets them escape; after cold air it comes while the hero is still slow'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossIceDict)) {
      const earlierIce: Ice[] = [];
      for (const { attackNumber, startsAt, type, items } of attacksOfTwoRounds(attack)) {
        if (type !== STAMP) continue;
        const ice = items.map((stab) => readIce(stab, startsAt));
        for (const fault of faultsOfIce(ice, earlierIce, startsAt))
          yield `boss_ice ${id}, attack ${attackNumber}: ${fault}`;
        earlierIce.push(...ice);
      }

      const attacks = readAttacksWithItems(attack);
      for (const [i, { type, lasts, items }] of attacks.entries()) {
        if (type !== BREATHE) continue;

        const [slowSeconds = 0] = readNumbers(items[0]!);
        const slowUntil = SECONDS_UNTIL_BREATH + CHILL_DELAY + slowSeconds;
        const next = attacks[(i + 1) % attacks.length]!;
        const strikeTimes = next.items.map((stab) => lasts + next.wait + (readNumbers(stab)[3] ?? 0));
        if (next.type !== STAMP || strikeTimes.some((time) => time > slowUntil))
          yield `boss_ice ${id}, attack ${i + 1}: the next attack must be ice that comes while the hero is still slow`;
      }
    }
  },
};
