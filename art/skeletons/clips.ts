/** Animations of images without bones: the burst of a dying enemy, the slashes of a hit, and the flash where a knife
 *  hits a boss's knife or certain hazards. Times are in samples, 30 per second. */
import type { ClipFile, NodeKeys } from '../../src/engine/view/clip';

type Steps = readonly (readonly [at: number, to: number])[];
const toKeys = (steps: Steps) => steps.map(([at, to]) => ({ at, to }));
const constantKey = (value: number) => [{ at: 0, to: value }];

/** A streak of light that flies away from the middle, from the time `start` to 10, in samples (30 per second). */
function streakKeys(angle: number, start: number, reach: number, size: number): NodeKeys {
  const turn = (-angle * Math.PI) / 180;
  const [x, y] = [Math.cos(turn), Math.sin(turn)];
  const path: Steps = [
    [start, 0.45],
    [start + 3, 0.85],
    [10, 1],
  ];
  const along = (direction: number) => toKeys(path.map(([at, share]) => [at, Math.round(share * reach * direction)]));

  return {
    rotation: constantKey(angle),
    x: along(x),
    y: along(y),
    scaleX: toKeys([
      [start, size * 0.6],
      [start + 2, size],
      [10, size * 0.3],
    ]),
    scaleY: toKeys([
      [start, size],
      [10, size * 0.3],
    ]),
    opacity: toKeys([
      [0, 0],
      [start - 0.01, 0],
      [start, 255],
      [7, 255],
      [10, 0],
    ]),
  };
}

/** A slash that flies across the middle. It gets `stretch` times as long as at first, then shrinks. */
const slashKeys = (path: Steps, stretch: number, length = 1, width = 1): NodeKeys => ({
  x: toKeys(path),
  scaleX: toKeys([
    [0, length],
    [2, length * stretch],
    [4, length * 0.89],
  ]),
  scaleY: toKeys([
    [0, width],
    [2, width * 1.3],
    [4, width * 0.18],
  ]),
});

const scaleKeys = (scales: Steps): NodeKeys => ({ scaleX: toKeys(scales), scaleY: toKeys(scales) });

export const clips: Readonly<Record<string, ClipFile>> = {
  die: {
    atlas: 'images/game/package_enemy',
    samples: 16,
    nodes: {
      '1': {
        ...scaleKeys([
          [0, 0.55],
          [2, 1.67],
          [4, 2.7],
          [5, 3.2],
          [16, 3.4],
        ]),
        opacity: toKeys([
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
      s1: streakKeys(-78, 1, 250, 1),
      s2: streakKeys(-22, 1, 290, 1.2),
      s3: streakKeys(31, 1, 240, 0.9),
      s4: streakKeys(64, 3, 270, 0.8),
      s5: streakKeys(118, 1, 280, 1.1),
      s6: streakKeys(165, 3, 230, 0.8),
      s7: streakKeys(214, 1, 270, 1),
    },
  },

  cross: {
    samples: 5,
    nodes: {
      n1: { rotation: constantKey(-25) },
      'n1/s1': {
        ...slashKeys(
          [
            [0, 110],
            [2, 0],
            [4, -116],
          ],
          1.5,
        ),
        opacity: toKeys([
          [0, 255],
          [4, 255],
          [5, 0],
        ]),
      },
      n2: { rotation: constantKey(30) },
      // This slash starts a quarter as long as the first slash, `s1`.
      'n2/s2': {
        ...slashKeys(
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
        ...scaleKeys([
          [0, 0.35],
          [2, 1.1],
          [8, 0.8],
        ]),
        rotation: toKeys([
          [0, -20],
          [8, 15],
        ]),
        opacity: toKeys([
          [0, 255],
          [3, 255],
          [8, 0],
        ]),
      },
    },
  },
};
