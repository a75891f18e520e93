/** Fire: a giant head that spits small enemies and lines of fire, and slams its hands after each attack. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { blood, gold, item, list, servant } from './parts';

/** An attack so many seconds after the one before. The mouth stays open a little; only then the hands slam. */
const spit = (time: number, ...enemies: string[]) => [time, 0.4, 1, enemies.join('&')].join('=');
/** Lines of fire by angle: 0 runs straight down, 90 to the left. They burn on for a while. Two always run into the upper
 *  corners: there it could be cut and nothing else would strike. */
const blaze = (time: number, burn: number, ...angles: number[]) =>
  [time, 0.6, 2, [...angles, -134, 134].map((angle) => item(angle, burn)).join('&')].join('=');
/** Small enemies that fly out in a fan, one after the other. They appear where one stands to cut the head: first the jet
 *  that ends there is seen. */
const fan = (id: number, count: number, width = 1.6) =>
  Array.from({ length: count }, (_enemy, i) => {
    const x = count === 1 ? 0 : -width / 2 + (width * i) / (count - 1);
    return item(id, Math.round(100 * x) / 100, -1, Math.round(10 * (0.6 + i * 0.2)) / 10);
  });
/** One hand after the other: delay, out, hold, back, and how far. Each draws back first, and then comes so slowly that
 *  one can get out of its way. */
const slams = (delay: number, x: number, y: number) =>
  list(item(delay, 0.35, 0.1, 0.15, -0.3 * x, 50), item(delay + 0.6, 0.9, 0.4, 0.5, x, y));

const fire = { tpe: BossType.Fire, il: 0, ir: 0.4, ih: 1, ep: '0*430', kil: 1 };

export const boss_fire = [
  // Each attack alone: enemies, and lines that burn out before the next ones come.
  row({
    id: 1,
    ...fire,
    hp: blood(30),
    enemys: list(
      spit(3.7, ...fan(servant(30, 'runner'), 7, 1.3)),
      blaze(3.6, 0.6, -27, 0, 27),
      spit(3.8, ...fan(servant(30, 'bouncer'), 7, 1.3)),
      blaze(3.6, 0.6, -40, -13, 13, 40),
    ),
    lh: slams(0.1, 235, -180),
    rh: slams(1.1, -235, -180),
    gold: gold(30),
    sh: 1,
    fid: 1,
  }),
  // Fire at the sides, then a comb, then one moved by half a tooth: walk between the lines.
  row({
    id: 2,
    ...fire,
    hp: blood(40),
    enemys: list(
      blaze(3.7, 0.5, -36, 36),
      blaze(3.55, 0.6, -40, -13, 13, 40),
      spit(3.8, ...fan(servant(40, 'runner'), 4, 1)),
      blaze(3.55, 0.6, -27, 0, 27),
      spit(3.8, ...fan(servant(40, 'bouncer'), 4, 1)),
    ),
    lh: slams(0.1, 235, -180),
    rh: slams(1.1, -235, -180),
    gold: gold(40),
    sh: 2,
    fid: 1,
  }),
  // The lines burn on while the next enemies come.
  row({
    id: 3,
    ...fire,
    hp: blood(50),
    enemys: list(
      blaze(4, 1.5, -40, -13, 13, 40),
      spit(4.2, ...fan(servant(50, 'runner'), 5, 1)),
      blaze(4.2, 1.5, -27, 0, 27),
      spit(4.2, ...fan(servant(50, 'sprinter'), 2, 0.6)),
      blaze(3.8, 1.5, -40, -13, 13, 40),
    ),
    lh: slams(0.1, 230, -180),
    rh: slams(1.1, -230, -180),
    gold: gold(50),
    sh: 3,
    fid: 2,
  }),
  // The same without a pause for breath.
  row({
    id: 4,
    ...fire,
    hp: blood(140),
    enemys: list(
      blaze(4.15, 0.8, -40, -13, 13, 40),
      blaze(4.15, 0.8, -27, 0, 27),
      spit(4.4, ...fan(servant(140, 'runner'), 4), ...fan(servant(140, 'sprinter'), 2, 0.5)),
      blaze(4.4, 1, -27, 27),
      spit(4.2, ...fan(servant(140, 'sprinter'), 2, 1)),
    ),
    lh: slams(0.1, 212, -175),
    rh: slams(1.1, -212, -175),
    gold: gold(140),
    sh: 4,
    fid: 2,
  }),
];
