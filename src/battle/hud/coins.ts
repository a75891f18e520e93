/** Coins fly to the gold counter, which receives a coin's gold when the coin arrives. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode, setLook } from '../../common/widgets/parts';
import { OUT_OF_PLAY } from '../../config/collision';
import { type Action, act, type Node, type Vec2 } from '../../engine';
import type { GameUI } from './GameUI';
import { splitGold } from './gold';
import { hudImages } from './pictures';

const { random_int } = KVTools;
const addOffset = (a: Vec2, [x, y]: readonly [number, number]): Vec2 => ({ x: a.x + x, y: a.y + y });

type Move = readonly [x: number, y: number, frames: number];
/** Three paths of coins, relative to their start. After that, the coins fly straight to the counter. */
// biome-ignore format: one path on each line
const burstPaths: readonly { from: readonly [number, number]; moves: readonly Move[] }[] = [
  { from: [-3, 5], moves: [[-63, -40, 3], [-116, -73, 5]] },
  { from: [4, -5], moves: [[53, -34, 2], [71, -62, 6]] },
  { from: [6, 53], moves: [[-40, 128, 3], [-51, 150, 6]] },
];
/** Animation frames in which the coins of `flyFromPoint` fly to the counter, after their jump. */
const FLIGHT_FRAMES = { fromUpperHalf: 7, fromLowerHalf: 14 };
/** How many animation frames a purse's coins fall on average. From the upper half they fall farther, but faster. */
const FALL_FRAMES = { fromUpperHalf: 9, fromLowerHalf: 18 };

type ScaledMove = readonly [x: number, y: number, scale: number, frames: number, turnTo?: number];
/** Paths of the ten coins in `flyFromBoss`, relative to their start. */
// biome-ignore format: one path on each line
const bossPaths: readonly { from: readonly [number, number]; turn?: number; moves: readonly ScaledMove[] }[] = [
  { from: [-7, 13], turn: 162, moves: [[0, 24, 1, 3], [2, 42, 0.8, 6]] },
  { from: [-6, -3], turn: 162, moves: [[-31, -15, 0.95, 2], [-89, -33, 0.8, 9]] },
  { from: [-11, 25], moves: [[-40, 51, 1.02, 2], [-105, 75, 0.8, 2]] },
  { from: [5, -5], turn: 49, moves: [[39, 7, 0.98, 2], [77, 19, 0.91, 3], [129, 35, 0.8, 3, -94]] },
  { from: [14, 14], turn: 162, moves: [[31, 43, 1, 2], [46, 66, 0.9, 4], [54, 82, 0.8, 5]] },
  { from: [-2, 7], turn: 162, moves: [[-44, 24, 0.92, 2], [-75, 60, 0.86, 3], [-82, 76, 0.8, 8]] },
  { from: [22, -7], turn: 86, moves: [[29, -14, 0.9, 2], [61, -17, 0.86, 4], [90, -20, 0.8, 8]] },
  { from: [-1, -34], turn: 0, moves: [[1, -40, 0.98, 2], [22, -76, 0.9, 5], [34, -99, 0.8, 5]] },
  { from: [-3, -16], turn: 30, moves: [[-30, -20, 0.92, 2], [-53, -44, 0.87, 4], [-70, -62, 0.8, 5]] },
  { from: [17, -3], turn: 0, moves: [[34, 28, 1.03, 3], [48, 42, 0.95, 3], [68, 61, 0.8, 9]] },
];

/** A coin flips over: its image becomes narrow and wide again. The coin's own node can be scaled at the same time. */
const flip = act.sequence(...[0.68, 0.38, 0.15, 0.58, 1].map((x) => act.scaleTo(frameTime, x, 1)));

const isInUpperHalf = (world: Vec2) => world.y > GValue.ViewCenter.y;

export class Coins {
  goldInAir = 0;
  private readonly pool: Node[] = [];

  constructor(private readonly hud: GameUI) {}

  /** Coins jump out of `world`, a point of the view, and fly to the counter. Together they bring `totalGold`. */
  flyFromPoint(coinCount: number, totalGold: number, world: Vec2, scale: number): void {
    const start = this.hud.node.toLocal(world);
    const counter = this.counterPosition();
    const flightFrames = isInUpperHalf(world) ? FLIGHT_FRAMES.fromUpperHalf : FLIGHT_FRAMES.fromLowerHalf;

    for (const [i, gold] of splitGold(coinCount, totalGold).entries()) {
      const pathIndex = coinCount === 1 ? random_int(0, burstPaths.length - 1) : i % burstPaths.length;
      const { from, moves } = burstPaths[pathIndex]!;
      const coin = this.placeFlippingCoin({ start, scale, flips: 3 });
      Object.assign(coin, addOffset(start, from));

      const jump = moves.map(([x, y, frames]) => act.moveTo(frames * frameTime, start.x + x, start.y + y));
      const flight = act.moveTo(flightFrames * frameTime, counter.x, counter.y);
      this.fly(coin, [...jump, flight], gold);
    }
  }

  /** Coins jump out of a purse, land near the lower edge of the screen, and then fly to the counter. */
  flyFromGoldEnemy(coinCount: number, totalGold: number, world: Vec2): void {
    const start = this.hud.node.toLocal(world);
    const counter = this.counterPosition();
    const fallFrames = isInUpperHalf(world) ? FALL_FRAMES.fromUpperHalf : FALL_FRAMES.fromLowerHalf;
    const screenBottom = -this.hud.topNode.y;
    const moveInRandomTime = (leastFrames: number, mostFrames: number, x: number, y: number) =>
      act.moveTo(random_int(leastFrames, mostFrames) * frameTime, x, y);

    for (const gold of splitGold(coinCount, totalGold)) {
      const jumpX = random_int(-60, 60);
      const bounceDirection = jumpX > 0 ? -1 : 1;
      const jumpHeight = random_int(140, 200);
      const restX = start.x + 1.2 * jumpX;
      const restY = random_int(screenBottom + 50, screenBottom + 200);
      const jumpSeconds = random_int(3, 5) * frameTime;

      const jump = act.together(
        act.moveTo(jumpSeconds, start.x + jumpX, start.y + jumpHeight),
        act.scaleTo(jumpSeconds, 1),
      );
      const fall = moveInRandomTime(fallFrames - 2, fallFrames + 2, restX + 5 * bounceDirection, restY);
      const bounceUp = moveInRandomTime(3, 5, restX + 2 * bounceDirection, restY + 18);
      const bounceDown = moveInRandomTime(3, 5, restX, restY);
      const rest = act.wait(random_int(3, 8) * frameTime);
      const flight = moveInRandomTime(20, 30, counter.x, counter.y);

      const coin = this.placeFlippingCoin({ start, scale: 0.8, flips: 10 });
      this.fly(coin, [jump, fall, bounceUp, bounceDown, rest, flight], gold);
    }
  }

  /** Ten coins jump out of a dying boss, or a part of it, and fly to the counter. */
  flyFromBoss(world: Vec2, totalGold: number): void {
    const start = this.hud.node.toLocal(world);
    for (const [pathIndex, gold] of splitGold(bossPaths.length, totalGold).entries()) {
      const coin = this.pool.pop() ?? this.createCoin();
      coin.active = true;
      this.goldInAir += gold;
      this.flyOneFromBoss(coin, start, pathIndex, () => {
        this.countArrivedGold(gold);
        coin.active = false;
        this.pool.push(coin);
      });
    }
  }

  /** Lets a coin fly from `start` along `bossPaths[pathIndex]`, and then to the counter. */
  private flyOneFromBoss(coin: Node, start: Vec2, pathIndex: number, arrived: () => void): void {
    const { from, turn, moves } = bossPaths[pathIndex]!;
    setLook(coin, { opacity: 255, scale: 0.8, ...addOffset(start, from), rotation: turn ?? coin.rotation });

    const jump = moves.map(([x, y, scale, frames, turnTo]) => {
      const seconds = frames * frameTime;
      const parts = [act.moveTo(seconds, start.x + x, start.y + y), act.scaleTo(seconds, scale)];
      if (turnTo !== undefined) parts.push(act.rotateTo(seconds, turnTo));
      return act.together(...parts);
    });

    const counter = this.counterPosition();
    const flightSeconds = 7 * frameTime;
    const flight = act.together(act.moveTo(flightSeconds, counter.x, counter.y), act.scaleTo(flightSeconds, 0.7));
    coin.run(...jump, act.wait(frameTime), flight, arrived);
  }

  private fly(coin: Node, steps: readonly Action[], gold: number): void {
    this.goldInAir += gold;
    const arrive = () => {
      this.countArrivedGold(gold);
      Object.assign(coin, OUT_OF_PLAY);
      this.pool.push(coin);
    };
    coin.run(...steps, arrive);
  }

  private countArrivedGold(gold: number): void {
    this.goldInAir -= gold;
    this.hud.addGoldCount(gold);
  }

  private counterPosition(): Vec2 {
    return this.hud.node.toLocal(this.hud.goldIcon.toWorld());
  }

  /** Puts a coin at `start` and lets it flip over a few times. A coin that has flown before keeps its rotation. */
  private placeFlippingCoin({ start, scale, flips }: { start: Vec2; scale: number; flips: number }): Node {
    const coin = this.pool.pop() ?? this.createCoin();
    const image = coin.children[0]!;
    coin.stop();
    image.stop();
    setLook(image, { scale: 1 });
    setLook(coin, { active: true, scale, ...start });
    image.run(act.repeat(flips, flip));
    return coin;
  }
  private createCoin(): Node {
    const coin = addNode(this.hud.node, 'coin');
    hudImages.add(coin, 'gold');
    return coin;
  }
}
