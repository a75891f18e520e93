/** Frames of each scenery, such as its ground and walls. The atlas of scenery 5 has other settings, in `wall5.ts`. */
import { place } from '../kit/draw';
import { croppedFrame, type Frames, frame } from '../kit/frames';
import { block } from './blocks';
import { GROUND_SIZE, groundTile } from './ground';
import { corner, decoration, gateStone, gateWall, halfRock, quarterPost, sceneries, wall } from './places';

export const density = 1.5;
export const quality = 77;
/** A wide margin around each frame: with less, colours of other frames would show where the quarters of a post meet. */
export const edge = 4;
/** The home screen shows the ground, so the ground loads first. */
export const first = /^bg/;
export const second = /^(w1_(1|101|201)|b1_1)$/;
/** Each atlas has the number of its scenery at the end of its path. */
export const frames = (path: string) => sceneryFrames(Number(path.at(-1)));

/** Width and height of the six blocks' frames, which have room for front side and shadow. */
const blockFrames: readonly (readonly [number, number])[] = [
  [400, 120],
  [270, 120],
  [140, 120],
  [80, 456],
  [80, 322],
  [80, 192],
];

export function sceneryFrames(n: number): Frames {
  const scenery = sceneries[n]!;
  const isGoldScenery = n === 5;
  const fromCorner = { corner: true };
  const common: Frames = {
    // The ground has few sharp edges, so less resolution is enough; the squares of the gold stages need more.
    [`bg${n}`]: croppedFrame(GROUND_SIZE, GROUND_SIZE, groundTile(scenery), {
      ...fromCorner,
      detail: isGoldScenery ? 3 / 4 : 2 / 3,
    }),
    [`w${n}_1`]: croppedFrame(119, 500, wall(scenery), fromCorner),
    [`w${n}_101`]: croppedFrame(709, 323, gateWall(scenery), fromCorner),
    [`w${n}_201`]: croppedFrame(398, 289, gateStone(scenery), fromCorner),
  };

  // Gold stages have only straight walls. Most gold stages also show the decoration, twice as large as drawn here.
  if (isGoldScenery) return { ...common, '1': frame(140, 140, place(0, 0, decoration(scenery), { scale: 0.5 })) };

  return {
    ...common,
    [`w${n}_4`]: croppedFrame(275, 272, quarterPost(scenery), fromCorner),
    [`w${n}_5`]: croppedFrame(369, 444, halfRock(scenery), fromCorner),
    [`w${n}_6`]: frame(500, 500, corner(scenery), fromCorner),
    ...Object.fromEntries(
      blockFrames.map(([width, height], i) => [
        `b${n}_${i + 1}`,
        frame(width, height, block(scenery, i + 1), { ...fromCorner, detail: 7 / 8 }),
      ]),
    ),
  };
}
