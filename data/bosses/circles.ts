/** Circle, the last boss of the game: a ring of enemies that the player already knows, linked by lanterns. */
import { BossType } from '../../src/common/Types';
import { skinOf } from '../../src/config/skins';
import type { Cells } from '../rows';
import { row } from '../rows';
import { type EnemyName, monsterRow } from '../stages/enemies';
import { bloodFor, goldFor, item, list } from './parts';

const LEVEL = 449;
/** The enemies in their order on the ring. `share`: part of the boss's blood. Every second enemy is weak and drops a
 *  prop; where it dies, a gap opens in the ring. */
const members: readonly (readonly [name: EnemyName, skin: number, radius: number, share: number])[] = [
  ['hulk', 135, 70, 0.21],
  ['slowness', 125, 52, 0.02],
  ['jelly', 200, 70, 0.21],
  ['boost', 123, 52, 0.05],
  ['brute', 106, 70, 0.21],
  ['frenzy', 107, 52, 0.06],
  ['zapper', 102, 70, 0.21],
  ['fortune', 124, 52, 0.03],
];
const memberId = (i: number) => 10_041 + 100 * LEVEL + i;
const degreesApart = 360 / members.length;

export const ringRows: readonly Cells[] = members.map(([name, img, radius, share], i) => {
  const size = Math.round((100 * radius) / skinOf(img).body);
  const stage = { level: LEVEL, attack: 1, hits: 3, speed: 1, resistance: 0, knives: 25, gold: 0 };
  const own = { img, sz: item(size, size), bld: item(bloodFor(LEVEL, share), bloodFor(LEVEL, share)), fun: 100 };
  return monsterRow(memberId(i), name, stage, own);
});

export const boss_circle = [
  // the cells are explained in `ConfigMapBossCircleData` (src/config/records/bosses.ts)
  row({
    id: 1,
    tpe: BossType.Circle,
    ms: 195,
    rs: 65,
    sr: 155,
    sp: '0*860',
    sd: '0.6*-0.8',
    tt: 1.8,
    tp: '0*-560',
    tr: list(item(2, 155), item(3, 255), item(1, 255), item(3, 155)),
    // each enemy stands between two lanterns, which disappear when it dies
    en: list(...members.map((_member, i) => item(memberId(i), degreesApart * i, `${i + 1}-${((i + 7) % 8) + 1}`))),
    dl: list(...members.map((_member, i) => item(i + 1, degreesApart * (i + 0.5)))),
    li: 1,
    isIn: 1,
    // after a bounce the boss flies nearly along the wall and to the corners, where the hero may hide
    rv: '-0.4*-0.2',
    as: list(item(5, 10), item(5, -10)),
    // the ring turns one way at full speed for seven seconds, and the other way for three; a change takes two seconds
    ar: list(item(7, 0), item(2, -65), item(3, 0), item(2, 65)),
    gold: goldFor(LEVEL),
    kil: 1,
  }),
];
