/** Fire giants: heads that spit small enemies or lines of fire, and slam their hands after each attack. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { blood, gold, item, list, servant } from './parts';

/** The head spits enemies, `time` seconds after its last attack began. The hands slam when its mouth has closed. */
const spit = (time: number, ...enemies: string[]) => [time, 0.4, 1, enemies.join('&')].join('=');
/** Lines of fire (angle 0: straight down, 90: to the left), which then burn on the ground for `burn` seconds. Two more
 *  always run into the upper corners, where the hero could otherwise hit the head in safety. */
const blaze = (time: number, burn: number, ...angles: number[]) =>
  [time, 0.6, 2, [...angles, -134, 134].map((angle) => item(angle, burn)).join('&')].join('=');
/** Small enemies that fly out in a fan, one by one. They appear where the hero stands to hit the head, so the first one
 *  comes 0.6 seconds after the jet of fire that warns of them. */
const fan = (id: number, count: number, width = 1.6) =>
  Array.from({ length: count }, (_enemy, i) => {
    const x = count === 1 ? 0 : -width / 2 + (width * i) / (count - 1);
    return item(id, Math.round(100 * x) / 100, -1, Math.round(10 * (0.6 + i * 0.2)) / 10);
  });
/** Strikes of one hand, `delay` seconds after the mouth has closed: it draws back as a warning, and then reaches out so
 *  slowly that the hero can get away. */
const slams = (delay: number, x: number, y: number) =>
  list(item(delay, 0.35, 0.1, 0.15, -0.3 * x, 50), item(delay + 0.6, 0.9, 0.4, 0.5, x, y));

const fire = { tpe: BossType.Fire, il: 0, ir: 0.4, ih: 1, ep: '0*430', kil: 1 };

export const boss_fire = [
  // Its attacks don't overlap: lines of fire burn out before the next attack begins.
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
  // The last lines of fire run through the gaps that the lines before them left, so the hero has to move.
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
  // Its lines of fire burn for longer.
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
