/** Ice giants: they stamp stabs of ice out of the ground, and most breathe cold air, which slows the hero.
 *
 *  Long fights have acts. In the first act players learn the giant's attacks. The next acts combine these attacks in new
 *  ways, with shorter pauses, and begin with a longer pause. After the last act the first one comes again. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, bloodFor, bounce, defaultCells, goldFor, item, list, servantId, skin } from './parts';

type Position = readonly [x: number, y: number];
interface Stabs {
  warn?: number;
  stay?: number;
  scale?: number;
  /** Id of a monster that comes out of each stab. */
  enemy?: number;
}
/** Stabs of ice out of the ground, at positions in fractions of the view. `secondsBetween`: from one to the next. */
const stabs = (
  positions: readonly Position[],
  { warn = 1, stay = 1, scale = 1, enemy }: Stabs = {},
  secondsBetween = 0,
) =>
  positions.map(([x, y], i) => {
    const warnSeconds = Math.round(100 * (warn + secondsBetween * i)) / 100;
    const stab = item(x, y, scale, warnSeconds, stay);
    return enemy ? item(stab, enemy, 0, -1) : stab;
  });

const [STAMP, BREATHE] = [1, 2];
const stampIce = (wait: number, ...items: string[]) => attack(wait, 1.6, STAMP, ...items);
const breatheCold = (wait: number, seconds: number, speedFactor: number) =>
  attack(wait, 2, BREATHE, item(seconds, speedFactor));

/** Usual heights at which ice comes out of the ground: 0 is the lower edge of the view, 1 the upper edge. */
const [farBelow, below, above] = [0.2, 0.38, 0.73];
const positionsInRow = (y: number, ...xs: number[]): Position[] => xs.map((x) => [x, y]);
/** Rows of ice across the view, which leave one of five lanes (0 to 4) free. */
const wallWithGap = (freeLane: number): Position[] => {
  const lanes = [0.1, 0.3, 0.5, 0.7, 0.9].filter((_x, lane) => lane !== freeLane);
  return [0.27, below, above].flatMap((y) => positionsInRow(y, ...lanes));
};
/** Ice at the upper edge, for a hero who hides behind the giant. `upperRowGaps` fills the gaps of `upperRow`. */
const upperRow = stabs(positionsInRow(0.93, 0.06, 0.5, 0.94), { scale: 1.2 });
const upperRowGaps = stabs(positionsInRow(0.92, 0.28, 0.72), { scale: 1.2 });
/** A ring of ice, open at the top, with one stab in its middle and one above it; the hero can escape to the sides. */
const ring: readonly Position[] = [
  [0.5, farBelow],
  [0.27, 0.29],
  [0.73, 0.29],
  [0.5, below],
  [0.27, 0.47],
  [0.73, 0.47],
  [0.5, above],
];

/** Ice from the lower left to the upper right, with gaps through which the hero can slip. */
const diagonal: readonly Position[] = [
  [0.1, 0.2],
  [0.37, 0.33],
  [0.63, 0.46],
  [0.9, 0.59],
];
const mirrored = (positions: readonly Position[]) => positions.map(([x, y]): Position => [1 - x, y]);
/** Pillars of ice to the left and right, which can stand for long: the hero gets past them on every side. */
const pillars: readonly Position[] = [
  [0.2, 0.26],
  [0.8, 0.26],
  [0.2, 0.52],
  [0.8, 0.52],
];
/** Ice in the gaps between `pillars`. */
const betweenPillars: readonly Position[] = [
  [0.5, 0.24],
  [0.18, 0.39],
  [0.82, 0.39],
  [0.5, 0.54],
];
/** Ice where the hero is safe from `ring`. It leaves the places free where `ring` has struck. */
const aroundRing: readonly Position[] = [
  ...positionsInRow(0.13, 0.1, 0.32, 0.68, 0.9),
  ...positionsInRow(0.38, 0.08, 0.5, 0.92),
  ...positionsInRow(0.57, 0.1, 0.35, 0.65, 0.9),
];

const ice = { tpe: BossType.Ice, ...defaultCells, tp: '0*260', ip: '0*0', it: 1 };
/** The giant bounces about the view, so that players have to move. */
const bounceAbout = (speed: number) => bounce(speed, '0.7*-1');
const enemiesSurviveIt = { kil: 0 };

export const boss_ice = [
  row({
    id: 1,
    ...ice,
    hp: bloodFor(90),
    gold: goldFor(90),
    ...skin(1),
    ...bounceAbout(150),
    attack: list(
      stampIce(0.8, ...stabs(positionsInRow(below, 0.2, 0.5, 0.8), { warn: 1.1, scale: 1.4 })),
      stampIce(
        0.3,
        ...stabs([...positionsInRow(farBelow, 0.35, 0.65), ...positionsInRow(above, 0.35, 0.65)], { scale: 1.3 }),
        ...upperRow,
      ),
      breatheCold(0.4, 3.4, 0.5),
      stampIce(0.2, ...stabs(wallWithGap(1)), ...upperRowGaps),
      stampIce(0.3, ...stabs(positionsInRow(below, 0.35, 0.65), { scale: 1.2, enemy: servantId(90, 'runner') })),

      // second act: ice on the five points of a die, and then between them
      stampIce(0.8, ...stabs([...pillars, [0.5, below]]), ...upperRow),
      stampIce(0.3, ...stabs(betweenPillars), ...upperRowGaps),
      breatheCold(0.4, 3.4, 0.5),
      stampIce(0.1, ...stabs(wallWithGap(3)), ...upperRowGaps),
      stampIce(0.3, ...stabs(positionsInRow(below, 0.35, 0.65), { scale: 1.2, enemy: servantId(90, 'runner') })),

      // third act: pillars of ice stay for a while, and more ice comes between them
      stampIce(0.8, ...stabs(pillars, { stay: 2.5 }), ...stabs(positionsInRow(below, 0.5))),
      stampIce(0.5, ...stabs([...positionsInRow(farBelow, 0.5), ...positionsInRow(above, 0.35, 0.65)], { scale: 1.2 })),
      stampIce(0.6, ...stabs(positionsInRow(below, 0.5), { scale: 1.2, enemy: servantId(90, 'runner') }), ...upperRow),
    ),
  }),
  // Stab after stab, ice runs over the view from left to right, and then back.
  row({
    id: 2,
    ...ice,
    hp: bloodFor(100),
    gold: goldFor(100),
    ...skin(2),
    ...bounceAbout(150),
    attack: list(
      stampIce(0.6, ...stabs(positionsInRow(below, 0.1, 0.36, 0.63, 0.9), { scale: 1.2 }, 0.25), ...upperRowGaps),
      stampIce(
        0.3,
        ...stabs(positionsInRow(farBelow, 0.9, 0.63, 0.36, 0.1), { scale: 1.2 }, 0.25),
        ...stabs(positionsInRow(above, 0.9, 0.63, 0.36, 0.1), { scale: 1.2 }, 0.25),
        ...upperRow,
      ),
      breatheCold(0.4, 3.6, 0.35),
      stampIce(0.2, ...stabs(wallWithGap(3)), ...upperRowGaps),
      stampIce(
        0.3,
        ...stabs(positionsInRow(below, 0.35, 0.65), { scale: 1.2, enemy: servantId(100, 'thorn') }),
        ...stabs(positionsInRow(farBelow, 0.5), { enemy: servantId(100, 'runner') }),
      ),

      // second act: ice runs from both edges to the middle, and then across the view at a slant
      stampIce(
        0.8,
        ...stabs(positionsInRow(below, 0.1, 0.36), { scale: 1.2 }, 0.4),
        ...stabs(positionsInRow(below, 0.9, 0.63), { scale: 1.2 }, 0.4),
        ...upperRow,
      ),
      stampIce(0.3, ...stabs(diagonal, { scale: 1.2 }, 0.25), ...upperRowGaps),
      breatheCold(0.3, 3.6, 0.35),
      stampIce(0.1, ...stabs(wallWithGap(1)), ...upperRowGaps),
      stampIce(0.1, ...stabs(positionsInRow(below, 0.2, 0.5, 0.8), { enemy: servantId(100, 'runner') }, 0.25)),

      // third act: ice runs across the view again and again, each time in another direction
      stampIce(0.8, ...stabs(diagonal, { scale: 1.2 }, 0.2), ...upperRow),
      stampIce(0.2, ...stabs(mirrored(diagonal), { scale: 1.2 }, 0.2)),
      stampIce(
        0.2,
        ...stabs(positionsInRow(0.26, 0.15, 0.5, 0.85), {}, 0.3),
        ...stabs(positionsInRow(0.5, 0.85, 0.5, 0.15), {}, 0.3),
        ...upperRowGaps,
      ),
      stampIce(0.2, ...stabs(positionsInRow(below, 0.35, 0.65), { scale: 1.2, enemy: servantId(100, 'thorn') })),
      breatheCold(0.2, 3.6, 0.35),
      stampIce(0.1, ...stabs(wallWithGap(3)), ...upperRowGaps),
      stampIce(0.2, ...stabs(positionsInRow(farBelow, 0.3, 0.7), { enemy: servantId(100, 'runner') })),
    ),
  }),
  row({
    id: 3,
    ...ice,
    hp: bloodFor(110),
    gold: goldFor(110),
    ...skin(3),
    ...bounceAbout(130),
    attack: list(
      stampIce(0.3, ...stabs(ring, { warn: 1.1, stay: 2 })),
      stampIce(
        0.2,
        ...stabs(positionsInRow(below, 0.5), { scale: 1.4, enemy: servantId(110, 'sprinter') }),
        ...upperRow,
      ),
      breatheCold(0.3, 3.4, 0.35),
      stampIce(0.2, ...stabs(wallWithGap(1)), ...upperRowGaps),
      stampIce(0.2, ...stabs(positionsInRow(below, 0.25, 0.5, 0.75), { enemy: servantId(110, 'bouncer') }, 0.3)),

      // second act: ice comes in the ring, and then around it
      stampIce(0.8, ...stabs(ring)),
      stampIce(0.4, ...stabs(aroundRing), ...upperRowGaps),
      stampIce(
        0.2,
        ...stabs(positionsInRow(below, 0.5), { scale: 1.4, enemy: servantId(110, 'sprinter') }),
        ...upperRow,
      ),
      breatheCold(0.2, 3.4, 0.35),
      stampIce(0.1, ...stabs(wallWithGap(3)), ...upperRowGaps),
      stampIce(0.1, ...stabs(positionsInRow(farBelow, 0.35, 0.65), { enemy: servantId(110, 'bouncer') })),

      // third act: pillars of ice stay for a while; then ice comes around the ring, in the ring, and around it again
      stampIce(1, ...stabs(pillars, { stay: 3 }), ...stabs(positionsInRow(below, 0.5))),
      stampIce(
        0.1,
        ...stabs([...positionsInRow(farBelow, 0.5), ...positionsInRow(0.52, 0.5)], { scale: 1.2 }),
        ...upperRow,
      ),
      stampIce(0.1, ...stabs(positionsInRow(below, 0.5), { scale: 1.4, enemy: servantId(110, 'sprinter') })),
      stampIce(0.6, ...stabs(aroundRing), ...upperRowGaps),
      stampIce(0.4, ...stabs(ring)),
      stampIce(0.4, ...stabs(aroundRing), ...upperRow),
      stampIce(0.1, ...stabs(positionsInRow(below, 0.25, 0.5, 0.75), { enemy: servantId(110, 'bouncer') }, 0.3)),
    ),
  }),
  row({
    id: 4,
    ...ice,
    hp: bloodFor(180),
    gold: goldFor(180),
    ...skin(4),
    ...bounceAbout(130),
    attack: list(
      breatheCold(1, 4.4, 0.45),
      stampIce(0.2, ...stabs(wallWithGap(3)), ...upperRow),
      stampIce(0.6, ...stabs(ring, { warn: 1.2, stay: 2 }), ...upperRowGaps),
      stampIce(0.7, ...stabs(positionsInRow(below, 0.35, 0.65), { enemy: servantId(180, 'sprinter') })),
      stampIce(
        0.5,
        ...stabs([...positionsInRow(above, 0.5), ...positionsInRow(below, 0.5), ...positionsInRow(farBelow, 0.5)], {
          enemy: servantId(180, 'bouncer'),
        }),
      ),
    ),
  }),
  // This giant fights beside snakes, so it never breathes cold air: a slow hero could hardly escape from the snakes.
  row({
    id: 5,
    ...ice,
    hp: bloodFor(410, 0.0153),
    gold: goldFor(410, 0.66),
    ...skin(1),
    ...enemiesSurviveIt,
    attack: list(
      stampIce(5, ...stabs(positionsInRow(below, 0.3, 0.7))),
      stampIce(5, ...stabs(positionsInRow(below, 0.5), { enemy: servantId(410, 'runner') })),
    ),
  }),
  // This giant fights beside three scorpions.
  row({
    id: 6,
    ...ice,
    hp: bloodFor(430, 0.664),
    gold: goldFor(430, 0.4),
    ...skin(4),
    ...enemiesSurviveIt,
    attack: list(
      breatheCold(2.5, 3.2, 0.7),
      stampIce(0.4, ...stabs(positionsInRow(below, 0.5))),
      stampIce(2, ...stabs(positionsInRow(below, 0.2, 0.5, 0.8), {}, 0.4)),
      stampIce(1.6, ...stabs(positionsInRow(farBelow, 0.35, 0.65), { enemy: servantId(430, 'bouncer') })),

      // second act: ice comes at a slant, first from one side and then from the other
      stampIce(2.5, ...stabs(diagonal, {}, 0.3)),
      stampIce(2, ...stabs(mirrored(diagonal), {}, 0.3)),
      stampIce(1.6, ...stabs(positionsInRow(below, 0.35, 0.65), { enemy: servantId(430, 'bouncer') })),
    ),
  }),
];
