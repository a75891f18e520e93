/** Birds: they rush down a marked strip, lay eggs that hatch, and shoot lasers that bounce off the sides. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, blood, common, gold, item, list, servant } from './parts';

const [left, right] = [0, 1];

/** Seconds of the red strip; then down and back again. */
const rush = (wait: number, warn: number) => attack(wait, warn + 2.4, 1, item(warn, warn, 580, 0.45, 0.9));
/** Seconds for which the muzzles glow before they fire, always both at once. */
const GLOW = 0.7;
/** So far below the muzzles two eggs land; their blood, and who hatches from each. */
const eggs = (wait: number, far: number, hp: number, monster: number, count: number) =>
  attack(
    wait,
    GLOW + 0.6,
    2,
    ...[left, right].map((gun) => `${item(gun, GLOW, 0, -far, hp, 4)}:${item(monster, count)}`),
  );
/** Beams by eye and direction; warned for so many seconds. The next attack may begin while they burn. */
const beams = (wait: number, warn: number, ...all: readonly (readonly [eye: number, x: number, y: number])[]) =>
  attack(wait, warn + 1.2, 3, ...all.map(([eye, x, y]) => item(eye, warn, 1.4, x, y)));

/** Into the upper corners, where nothing else would strike. */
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
  // First two beams, then four.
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
  // Beams cross, and it rushes while eggs lie there; then they leave lanes.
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
  // Four beams leave lanes; then it drops twice while eggs lie there.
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
