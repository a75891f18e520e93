/** Flower bosses: up to three heads shoot leaves, spit seeds or bring enemies, and vines whip the ground. */
import { BossType } from '../../src/common/Types';
import type { BossStage } from '../balance';
import { row } from '../rows';
import { attack, bloodFor, defaultCells, goldFor, item, list, servantId, skin } from './parts';

const [WHIP, LEAVES, SEEDS, BITE, ENEMIES] = [1, 2, 3, 4, 5];
const [left, right] = [1, 2];

/** Vines whip the ground, one after the other. `turn`: degrees; `gap`: seconds until the next vine begins. */
const whipVines = (
  wait: number,
  ...vines: readonly (readonly [vine: number, turn: number, gap: number, speed: number])[]
) => attack(wait, 3, WHIP, ...vines.map((vine) => item(...vine)));
/** Heads shoot fans of leaves in turn. `spread`: degrees between two leaves; `gap`: seconds until the next head. */
const shootLeaves = (
  wait: number,
  ...heads: readonly (readonly [head: number, speed: number, spread: number, count: number, gap: number])[]
) => attack(wait, 2.4, LEAVES, ...heads.map((head) => item(...head)));
/** Heads spit seeds. `x`, `y`: where a seed lands; 0 is the middle of the view, -1 and 1 are its edges. */
const spitSeeds = (wait: number, ...seeds: readonly (readonly [head: number, x: number, y: number])[]) =>
  attack(wait, 2.4, SEEDS, ...seeds.map((seed) => item(...seed)));
const bite = (wait: number) => attack(wait, 1.6, BITE, '1');
const bringEnemies = (wait: number, monster: number, count: number) => attack(wait, 1.6, ENEMIES, item(monster, count));

/** A vine on each side, which whips the ground under the heads; the right one is mirrored. */
const vines = list(item(left, 35, -1, 0.25, 0.6), item(right, -35, 1, 0.25, -0.6));
const vineTurns = { left: [left, -35], right: [right, 35] } as const;
const heads = (...positions: readonly (readonly [x: number, scale: number])[]) =>
  list(...positions.map(([x, scale], i) => item(i, x, scale)));
/** Values of small flowers, which grow from seeds: speed of the seeds, seconds from one volley of leaves to the next,
 *  speed of the leaves, seconds between two leaves, blood. */
const smallFlowers = (level: BossStage, rest: number, share: number) =>
  item(500, rest, 380, 0.3, bloodFor(level, share));

const flower = { tpe: BossType.Flower, ...defaultCells, tp: '0*420', ip: '0*0', it: 1.6, vine: vines };

export const boss_flower = [
  // bite() does no damage: here it warns of the leaves that follow.
  row({
    id: 1,
    ...flower,
    hp: bloodFor(350),
    gold: goldFor(350),
    ...skin(1),
    head: heads([0, 1]),
    lf: smallFlowers(350, 3.5, 0.0514),
    attack: list(
      bite(2),
      shootLeaves(0, [0, 420, 15, 7, 0]),
      whipVines(1.4, [...vineTurns.left, 0, 1]),
      spitSeeds(1.8, [0, 0.5, -0.2]),
      bringEnemies(1.6, servantId(350, 'runner'), 5),
      bite(2),
      shootLeaves(0, [0, 420, 15, 7, 0]),
      whipVines(1.4, [...vineTurns.right, 0, 1]),
      spitSeeds(1.8, [0, -0.5, -0.45]),
      bringEnemies(1.6, servantId(350, 'ricochet'), 5),
    ),
  }),
  row({
    id: 2,
    ...flower,
    hp: bloodFor(370, 1 / 2),
    gold: goldFor(370),
    ...skin(2),
    head: heads([-0.45, 0.8], [0.45, 0.8]),
    lf: smallFlowers(370, 3.5, 0.0834),
    attack: list(
      shootLeaves(1.5, [0, 380, 18, 4, 0.8], [1, 380, 18, 4, 0]),
      spitSeeds(1.5, [0, -0.5, -0.1], [1, 0.5, -0.35]),
      whipVines(1.4, [...vineTurns.left, 1.4, 1], [...vineTurns.right, 0, 1]),
      bringEnemies(1.4, servantId(370, 'ricochet'), 4),
      bite(1.5),
      shootLeaves(0, [1, 380, 18, 4, 0.8], [0, 380, 18, 4, 0]),
      spitSeeds(1.5, [0, -0.55, -0.5], [1, 0.55, 0.05]),
      bringEnemies(1, servantId(370, 'thorn'), 2),
    ),
  }),
  row({
    id: 3,
    ...flower,
    hp: bloodFor(390, 1 / 3),
    gold: goldFor(390),
    ...skin(3),
    head: heads([-0.62, 0.62], [0, 0.7], [0.62, 0.62]),
    lf: smallFlowers(390, 3, 0.0784),
    attack: list(
      shootLeaves(1.8, [0, 420, 20, 4, 0.6], [1, 420, 20, 5, 0.6], [2, 420, 20, 4, 0]),
      whipVines(1.4, [...vineTurns.left, 1.2, 1.2], [...vineTurns.right, 0, 1.2]),
      spitSeeds(1.6, [0, -0.5, 0], [2, 0.5, -0.4]),
      bringEnemies(1.6, servantId(390, 'ricochet'), 4),
      bite(1.2),
      shootLeaves(0, [1, 500, 12, 7, 0]),
      spitSeeds(1.6, [0, -0.55, -0.5], [2, 0.55, 0.05]),
      bringEnemies(1.6, servantId(390, 'runner'), 4),
    ),
  }),
];
