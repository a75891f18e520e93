/** Animation of coins, or other icons, that fly along bent paths to a counter. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode } from '../../common/widgets/parts';
import { act, engine, type Frame, type Node, Sprite, type Vec2 } from '../../engine';

/** Paths of the coins. Each of the `legs` is `[x, y, scale, frames]`: where it ends, relative to the coin's start, the
 *  coin's scale there, and the duration. Then the coin flies to the target. Every second coin takes a mirrored path. */
const paths = [
  {
    scale: 1.4,
    legs: [
      [-94, 70, 1.4, 2],
      [-165, 71, 1.3, 4],
    ],
    lastFrames: 7,
  },
  {
    scale: 1.5,
    legs: [
      [-94, -100, 1.7, 3],
      [-98, -115, 1.3, 4],
      [-95, -64, 1.3, 6],
    ],
    lastFrames: 5,
  },
  {
    scale: 1.3,
    legs: [
      [-44, 90, 1.5, 3],
      [-55, 110, 1.2, 3],
      [-60, 140, 1.2, 6],
    ],
    lastFrames: 5,
  },
] as const;

type Done = (() => void) | null | undefined;

/** `start` and `target` are positions in `parent`. All coins arrive within 21 animation frames. Each arrival calls
 *  `each`. `last` is called when the coin that was created last arrives, though others may still be flying. */
export function flyGold(
  parent: Node,
  frame: Frame | null,
  start: Vec2,
  target: Vec2,
  count: number,
  each?: Done,
  last?: Done,
  squeeze = true,
): void {
  const flight = { parent, frame, target, squeeze, each };
  const randomOffset = () => engine.random() * 100 - 50;
  for (let i = 0; i < count; i++) {
    const shift = 30 * Math.floor(i / 6);
    const from = { x: start.x + randomOffset() + shift, y: start.y + randomOffset() - shift };
    const delay = KVTools.random_int(0, 3);
    flyCoin(flight, from, i, delay, i === count - 1 ? last : null);
  }
}

/** Like `flyGold`, but the coins start all over a wide area. All of them arrive within 25 animation frames. */
export function flyMostGold(
  parent: Node,
  frame: Frame | null,
  start: Vec2,
  target: Vec2,
  count: number,
  each?: Done,
  last?: Done,
): void {
  const flight = { parent, frame, target, squeeze: true, each };
  const maxX = GValue.MapScale < 0.95 ? 150 : 220;
  for (let i = 0; i < count; i++) {
    const offset = KVTools.getRandomVec2({ x: -maxX, y: maxX }, { x: -300, y: 50 });
    const from = { x: start.x + offset.x, y: start.y + offset.y };
    const delay = KVTools.random_int(0, 7);
    flyCoin(flight, from, i, delay, i === count - 1 ? last : null);
  }
}

interface Flight {
  parent: Node;
  frame: Frame | null;
  target: Vec2;
  squeeze: boolean;
  each: Done;
}

function flyCoin(
  { parent, frame, target, squeeze, each }: Flight,
  from: Vec2,
  index: number,
  delayFrames: number,
  last: Done,
) {
  const path = paths[Math.floor(index / 2) % 3]!;
  const mirror = index % 2 === 0 ? 1 : -1;
  const holder = addNode(parent, 'coin', { ...from, scale: path.scale, opacity: 0 });
  const coin = addNode(holder, 'picture');
  coin.getOrAdd(Sprite).frame = frame;
  if (squeeze) {
    const squeezeTo = (scaleX: number) => act.scaleTo(2 * frameTime, scaleX, 1);
    coin.run(act.forever(squeezeTo(0.45), squeezeTo(1), squeezeTo(0.42), act.wait(frameTime), squeezeTo(1)));
  }

  const flyTo = (x: number, y: number, scale: number, frames: number) =>
    act.together(act.moveTo(frames * frameTime, x, y), act.scaleTo(frames * frameTime, scale));
  holder.run(
    act.wait(delayFrames * frameTime),
    act.set({ opacity: 255 }),
    ...path.legs.map(([x, y, scale, frames]) => flyTo(from.x + mirror * x, from.y + y, scale, frames)),
    flyTo(target.x, target.y, 1, path.lastFrames),
    () => {
      each?.();
      last?.();
    },
    act.destroySelf,
  );
}
