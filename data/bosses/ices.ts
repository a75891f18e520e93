/** Ice giants: they stamp stabs of ice out of the ground, and breathe cold air, which slows the hero. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, blood, common, gold, item, list, servant } from './parts';

type Place = readonly [x: number, y: number];
interface Stabs {
  warn?: number;
  stay?: number;
  scale?: number;
  /** Id of a monster that comes out of each stab. */
  leaves?: number;
}
/** Stabs of ice at `places`, in fractions of the view. `each`: seconds from one stab to the next; 0: all at once. */
const stabs = (places: readonly Place[], { warn = 1, stay = 1, scale = 1, leaves }: Stabs = {}, each = 0) =>
  places.map(([x, y], i) => {
    const numbers = [x, y, scale, Math.round(100 * (warn + each * i)) / 100, stay];
    return leaves ? item(...numbers, leaves, 0, -1) : item(...numbers);
  });
const stamp = (wait: number, ...items: string[]) => attack(wait, 1.6, 1, ...items);
const breathe = (wait: number, seconds: number, factor: number) => attack(wait, 2, 2, item(seconds, factor));

/** Heights where players stand, as fractions of the view: far below the giant, just below it, and above it when it has
 *  come down. */
const [low, below, above] = [0.2, 0.38, 0.73];
const across = (y: number, ...xs: number[]): Place[] => xs.map((x) => [x, y]);
/** Ice over the whole width of the view, except for the lane `free` (0 to 4). */
const wall = (free: number): Place[] =>
  [0.27, below, above].flatMap((y) => across(y, ...[0.1, 0.3, 0.5, 0.7, 0.9].filter((_x, lane) => lane !== free)));
/** Two rows of ice at the upper edge, so that the hero can't hide behind the giant. The second one, in another attack,
 *  covers the gaps of the first. */
const behind = stabs(across(0.93, 0.06, 0.5, 0.94), { scale: 1.2 });
const between = stabs(across(0.92, 0.28, 0.72), { scale: 1.2 });
/** A ring of ice with one stab in its middle; the hero can escape to the sides. */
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
/** The giant bounces about the view, so players can't simply stay away from it. */
const roam = (speed: number) => ({ mt: 2, sm: speed, md: '0.7*-1' });

export const boss_ice = [
  // Rows of ice below and above the giant, and a wall of ice while the hero is slow.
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
  // Stab after stab, ice runs over the view from left to right, and then back.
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
  // A ring of ice stays for two seconds.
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
  // It fights beside snakes. It never breathes cold air: a slow hero could not escape from between the snakes.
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
  // It fights beside three scorpions.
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
