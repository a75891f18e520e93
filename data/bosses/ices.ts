/** Ice: a giant that stamps ice out of the ground and breathes cold, which slows the hero. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, blood, common, gold, item, list, servant } from './parts';

type Place = readonly [x: number, y: number];
interface Stabs {
  warn?: number;
  stay?: number;
  scale?: number;
  /** A monster that each of them leaves behind. */
  leaves?: number;
}
/** Stabs at fractions of the view, all of them at once or each a little after the one before. */
const stabs = (places: readonly Place[], { warn = 1, stay = 1, scale = 1, leaves }: Stabs = {}, each = 0) =>
  places.map(([x, y], i) => {
    const numbers = [x, y, scale, Math.round(100 * (warn + each * i)) / 100, stay];
    return leaves ? item(...numbers, leaves, 0, -1) : item(...numbers);
  });
const stamp = (wait: number, ...items: string[]) => attack(wait, 1.6, 1, ...items);
const breathe = (wait: number, seconds: number, factor: number) => attack(wait, 2, 2, item(seconds, factor));

/** Players stand in the middle of the view, below the giant or, when it has come down, above it: shares of the view's
 *  height. */
const [low, below, above] = [0.2, 0.38, 0.73];
const across = (y: number, ...xs: number[]): Place[] => xs.map((x) => [x, y]);
/** Ice over the whole width where one stands, but for one lane out of five. */
const wall = (free: number): Place[] =>
  [0.27, below, above].flatMap((y) => across(y, ...[0.1, 0.3, 0.5, 0.7, 0.9].filter((_x, lane) => lane !== free)));
/** Nobody waits behind it, at the upper edge: one of these, and later the other. */
const behind = stabs(across(0.93, 0.06, 0.5, 0.94), { scale: 1.2 });
const between = stabs(across(0.92, 0.28, 0.72), { scale: 1.2 });
/** Round the middle, and in it; the ways out lead to the sides. */
const ring: readonly Place[] = [
  [0.5, low],
  [0.27, 0.29],
  [0.73, 0.29],
  [0.5, below],
  [0.27, 0.47],
  [0.73, 0.47],
  [0.5, above],
];

const ice = { tpe: BossType.Ice, ...common, tp: '0*260', ip: '0*0', it: 1 };
/** It comes to whoever stays away. */
const roam = (speed: number) => ({ mt: 2, sm: speed, md: '0.7*-1' });

export const boss_ice = [
  // Rows below and above it, and a wall for a slow hero.
  row({
    id: 1,
    ...ice,
    hp: blood(90),
    gold: gold(90),
    sh: 1,
    ...roam(130),
    attack: list(
      stamp(0.8, ...stabs(across(below, 0.2, 0.5, 0.8), { warn: 1.1, scale: 1.4 })),
      stamp(0.3, ...stabs([...across(low, 0.35, 0.65), ...across(above, 0.35, 0.65)], { scale: 1.3 }), ...behind),
      breathe(0.4, 3.4, 0.5),
      stamp(0.2, ...stabs(wall(1)), ...between),
      stamp(0.3, ...stabs(across(below, 0.35, 0.65), { scale: 1.2, leaves: servant(90, 'runner') })),
    ),
  }),
  // Ice runs over the field in a line, and back.
  row({
    id: 2,
    ...ice,
    hp: blood(100),
    gold: gold(100),
    sh: 2,
    ...roam(130),
    attack: list(
      stamp(0.6, ...stabs(across(below, 0.1, 0.36, 0.63, 0.9), { scale: 1.2 }, 0.25), ...between),
      stamp(
        0.3,
        ...stabs(across(low, 0.9, 0.63, 0.36, 0.1), { scale: 1.2 }, 0.25),
        ...stabs(across(above, 0.9, 0.63, 0.36, 0.1), { scale: 1.2 }, 0.25),
        ...behind,
      ),
      breathe(0.4, 3.6, 0.35),
      stamp(0.2, ...stabs(wall(3)), ...between),
      stamp(
        0.3,
        ...stabs(across(below, 0.35, 0.65), { scale: 1.2, leaves: servant(100, 'thorn') }),
        ...stabs(across(low, 0.5), { leaves: servant(100, 'runner') }),
      ),
    ),
  }),
  // A ring that stays a while.
  row({
    id: 3,
    ...ice,
    hp: blood(110),
    gold: gold(110),
    sh: 3,
    ...roam(130),
    attack: list(
      stamp(0.3, ...stabs(ring, { warn: 1.1, stay: 2 })),
      stamp(0.2, ...stabs(across(below, 0.5), { scale: 1.4, leaves: servant(110, 'sprinter') }), ...behind),
      breathe(0.3, 3.4, 0.35),
      stamp(0.2, ...stabs(wall(1)), ...between),
      stamp(0.2, ...stabs(across(below, 0.25, 0.5, 0.75), { leaves: servant(110, 'bouncer') }, 0.3)),
    ),
  }),
  // Cold first, then ice.
  row({
    id: 4,
    ...ice,
    hp: blood(180),
    gold: gold(180),
    sh: 4,
    ...roam(130),
    attack: list(
      breathe(1.5, 4.4, 0.45),
      stamp(0.2, ...stabs(wall(3)), ...behind),
      stamp(1.2, ...stabs(ring, { warn: 1.2, stay: 2 }), ...between),
      stamp(1.5, ...stabs(across(below, 0.35, 0.65), { leaves: servant(180, 'sprinter') })),
      stamp(
        1,
        ...stabs([...across(above, 0.5), ...across(below, 0.5), ...across(low, 0.5)], {
          leaves: servant(180, 'bouncer'),
        }),
      ),
    ),
  }),
  // A companion of the snakes around it. Its cold would leave nobody a way out between them.
  row({
    id: 5,
    ...ice,
    hp: blood(410, 0.0153),
    gold: gold(410, 0.5),
    sh: 1,
    kil: 0,
    attack: list(
      stamp(5, ...stabs(across(below, 0.3, 0.7))),
      stamp(5, ...stabs(across(below, 0.5), { leaves: servant(410, 'runner') })),
    ),
  }),
  // With three scorpions.
  row({
    id: 6,
    ...ice,
    hp: blood(430, 0.593),
    gold: gold(430, 0.4),
    sh: 4,
    kil: 0,
    attack: list(
      breathe(2.5, 3.2, 0.7),
      stamp(0.4, ...stabs(across(below, 0.5))),
      stamp(2, ...stabs(across(below, 0.2, 0.5, 0.8), {}, 0.4)),
      stamp(1.6, ...stabs(across(low, 0.35, 0.65), { leaves: servant(430, 'bouncer') })),
    ),
  }),
];
