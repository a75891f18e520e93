/** Bird bosses: they rush down a marked strip, fire eggs that hatch, and shoot lasers that bounce off the sides. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, blood, common, gold, item, list, servant } from './parts';

const [left, right] = [0, 1];

/** The bird rushes down and flies back. `warn`: seconds that a red strip shows before. */
const rush = (wait: number, warn: number) => attack(wait, warn + 2.4, 1, item(warn, warn, 580, 0.45, 0.9));
/** Seconds that both muzzles glow before they fire together. */
const GLOW = 0.7;
/** Two eggs land `far` below the muzzles, each with `hp` blood. `count` enemies hatch from each egg. */
const eggs = (wait: number, far: number, hp: number, monster: number, count: number) =>
  attack(
    wait,
    GLOW + 0.6,
    2,
    ...[left, right].map((gun) => `${item(gun, GLOW, 0, -far, hp, 4)}:${item(monster, count)}`),
  );
/** Laser beams out of the eyes, after `warn` seconds of warning. The next attack may begin while they still shine. */
const beams = (wait: number, warn: number, ...all: readonly (readonly [eye: number, x: number, y: number])[]) =>
  attack(wait, warn + 1.2, 3, ...all.map(([eye, x, y]) => item(eye, warn, 1.4, x, y)));

/** Beams into the upper corners, where the hero would otherwise be safe. */
const corners = [
  [left, -1, 0.15],
  [right, 1, 0.15],
] as const;

const bird = { tpe: BossType.Bird, ...common, tp: '0*340', ip: '0*900', it: 1.6, mt: 4 };

const [first, second, third] = [
  { shell: blood(200, 0.0732), young: servant(200, 'runner') },
  { shell: blood(220, 0.0858), young: servant(220, 'runner') },
  { shell: blood(240, 0.0644), young: servant(240, 'bouncer') },
] as const;

export const boss_bird = [
  // Its first lasers are two beams, the next ones six.
  row({
    id: 1,
    ...bird,
    hp: blood(200),
    gold: gold(200),
    sh: 1,
    sm: 180,
    floatX: 130,
    attack: list(
      rush(0.8, 0.7),
      eggs(0.4, 300, first.shell, first.young, 5),
      eggs(0, 560, first.shell, servant(200, 'thorn'), 4),
      beams(0.3, 0.7, [left, -0.5, -1], [right, 0.5, -1]),
      rush(0.8, 0.7),
      eggs(0.4, 300, first.shell, first.young, 5),
      eggs(0, 560, first.shell, servant(200, 'thorn'), 4),
      beams(0.3, 0.8, [left, -0.7, -1], [left, -0.1, -1], [right, 0.1, -1], [right, 0.7, -1], ...corners),
    ),
  }),
  // It rushes down while eggs lie on the ground. Its first beams cross, the next ones leave free lanes.
  row({
    id: 2,
    ...bird,
    hp: blood(220),
    gold: gold(220),
    sh: 2,
    sm: 220,
    floatX: 130,
    attack: list(
      eggs(0.6, 340, second.shell, second.young, 7),
      eggs(0, 520, second.shell, servant(220, 'thorn'), 3),
      rush(0.2, 0.6),
      beams(0.3, 0.7, [left, 0.4, -1], [left, -0.5, -1], [right, -0.4, -1], [right, 0.5, -1]),
      rush(0.2, 0.7),
      beams(0.3, 0.7, [left, -0.5, -1], [left, -0.1, -1], [right, 0.1, -1], [right, 0.5, -1]),
    ),
  }),
  // Its beams leave free lanes. Then it rushes down twice while eggs lie on the ground.
  row({
    id: 3,
    ...bird,
    hp: blood(240),
    gold: gold(240),
    sh: 3,
    sm: 200,
    floatX: 150,
    attack: list(
      beams(0.5, 0.7, [left, -0.7, -1], [left, -0.1, -1], [right, 0.1, -1], [right, 0.7, -1], ...corners),
      eggs(0.4, 340, third.shell, third.young, 6),
      eggs(0, 500, third.shell, servant(240, 'sprinter'), 4),
      rush(0.2, 0.6),
      rush(0.1, 0.6),
    ),
  }),
];
