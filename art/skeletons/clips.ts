/** Animations of sprites in a prefab: the burst of a dying enemy, the slashes of a hit, the flash of two knives that
 *  collide. Times are in samples, 30 per second. */
import type { ClipFile, NodeKeys } from '../../src/engine/view/clip';

type Steps = readonly (readonly [at: number, to: number])[];
const keys = (steps: Steps) => steps.map(([at, to]) => ({ at, to }));
const still = (value: number) => [{ at: 0, to: value }];

/** A streak of light that flies away from the middle, shrinks and fades. */
function streak(angle: number, from: number, reach: number, size: number): NodeKeys {
  const turn = (-angle * Math.PI) / 180;
  const [x, y] = [Math.cos(turn), Math.sin(turn)];
  const path: Steps = [
    [from, 0.45],
    [from + 3, 0.85],
    [10, 1],
  ];
  const along = (share: number) => keys(path.map(([at, way]) => [at, Math.round(way * reach * share)]));
  return {
    rotation: still(angle),
    x: along(x),
    y: along(y),
    scaleX: keys([
      [from, size * 0.6],
      [from + 2, size],
      [10, size * 0.3],
    ]),
    scaleY: keys([
      [from, size],
      [10, size * 0.3],
    ]),
    opacity: keys([
      [0, 0],
      [from - 0.01, 0],
      [from, 255],
      [7, 255],
      [10, 0],
    ]),
  };
}

/** A slash that flies across the point of the hit. `long`, `wide`: its scale at first; `middle`: how much longer it gets. */
const slash = (path: Steps, middle: number, long = 1, wide = 1): NodeKeys => ({
  x: keys(path),
  scaleX: keys([
    [0, long],
    [2, long * middle],
    [4, long * 0.89],
  ]),
  scaleY: keys([
    [0, wide],
    [2, wide * 1.3],
    [4, wide * 0.18],
  ]),
});

const flash = (scales: Steps): NodeKeys => ({ scaleX: keys(scales), scaleY: keys(scales) });

export const clips: Readonly<Record<string, ClipFile>> = {
  die: {
    atlas: 'images/game/package_enemy',
    samples: 16,
    nodes: {
      '1': {
        ...flash([
          [0, 0.55],
          [2, 1.67],
          [4, 2.7],
          [5, 3.2],
          [16, 3.4],
        ]),
        opacity: keys([
          [0, 255],
          [2, 255],
          [4, 153],
          [5, 102],
          [16, 0],
        ]),
        frame: [
          { at: 0, to: 'die1' },
          { at: 3, to: 'die2' },
        ],
      },
      s1: streak(-78, 1, 250, 1),
      s2: streak(-22, 1, 290, 1.2),
      s3: streak(31, 1, 240, 0.9),
      s4: streak(64, 3, 270, 0.8),
      s5: streak(118, 1, 280, 1.1),
      s6: streak(165, 3, 230, 0.8),
      s7: streak(214, 1, 270, 1),
    },
  },

  cross: {
    samples: 5,
    nodes: {
      n1: { rotation: still(-25) },
      'n1/s1': {
        ...slash(
          [
            [0, 110],
            [2, 0],
            [4, -116],
          ],
          1.5,
        ),
        opacity: keys([
          [0, 255],
          [4, 255],
          [5, 0],
        ]),
      },
      n2: { rotation: still(30) },
      // The same image as `s1`, at first a quarter as long.
      'n2/s2': {
        ...slash(
          [
            [0, -128],
            [2, 0],
            [4, 8],
          ],
          2,
          0.25,
          0.3,
        ),
        active: [
          { at: 0, to: true },
          { at: 5, to: false },
        ],
      },
    },
  },

  kfEffect: {
    samples: 8,
    nodes: {
      '': {
        ...flash([
          [0, 0.35],
          [2, 1.1],
          [8, 0.8],
        ]),
        rotation: keys([
          [0, -20],
          [8, 15],
        ]),
        opacity: keys([
          [0, 255],
          [3, 255],
          [8, 0],
        ]),
      },
    },
  },
};
