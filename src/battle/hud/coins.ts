/** Coins fly from dead enemies to the gold counter, which rises when a coin arrives. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode, setLook } from '../../common/widgets/parts';
import { OUT_OF_PLAY } from '../../config/collision';
import { type Action, act, type Node, type Vec2 } from '../../engine';
import type { GameUI } from './GameUI';
import { shares } from './gold';
import { gameUI } from './pictures';

const { random_int } = KVTools;
const plus = (a: Vec2, [x, y]: readonly [number, number]): Vec2 => ({ x: a.x + x, y: a.y + y });

type Leg = readonly [x: number, y: number, frames: number];
/** Three paths of coins out of a dead enemy, relative to it. After that, the coins fly straight to the counter. */
// biome-ignore format: one path on each line
const bursts: readonly { from: readonly [number, number]; legs: readonly Leg[] }[] = [
  { from: [-3, 5], legs: [[-63, -40, 3], [-116, -73, 5]] },
  { from: [4, -5], legs: [[53, -34, 2], [71, -62, 6]] },
  { from: [6, 53], legs: [[-40, 128, 3], [-51, 150, 6]] },
];
/** Frames of a coin's flight to the counter, from the upper (near) and from the lower half of the screen (far). */
const LAST = { near: 7, far: 14 };
/** Frames in which a gold enemy's coin falls, if the enemy died in the upper or in the lower half of the screen. */
const FALL = { near: 9, far: 18 };

type ScaledLeg = readonly [x: number, y: number, scale: number, frames: number, turnTo?: number];
/** Paths of the ten coins out of a dying boss, relative to it. */
// biome-ignore format: one path on each line
const deathBurst: readonly { from: readonly [number, number]; turn?: number; legs: readonly ScaledLeg[] }[] = [
  { from: [-7, 13], turn: 162, legs: [[0, 24, 1, 3], [2, 42, 0.8, 6]] },
  { from: [-6, -3], turn: 162, legs: [[-31, -15, 0.95, 2], [-89, -33, 0.8, 9]] },
  { from: [-11, 25], legs: [[-40, 51, 1.02, 2], [-105, 75, 0.8, 2]] },
  { from: [5, -5], turn: 49, legs: [[39, 7, 0.98, 2], [77, 19, 0.91, 3], [129, 35, 0.8, 3, -94]] },
  { from: [14, 14], turn: 162, legs: [[31, 43, 1, 2], [46, 66, 0.9, 4], [54, 82, 0.8, 5]] },
  { from: [-2, 7], turn: 162, legs: [[-44, 24, 0.92, 2], [-75, 60, 0.86, 3], [-82, 76, 0.8, 8]] },
  { from: [22, -7], turn: 86, legs: [[29, -14, 0.9, 2], [61, -17, 0.86, 4], [90, -20, 0.8, 8]] },
  { from: [-1, -34], turn: 0, legs: [[1, -40, 0.98, 2], [22, -76, 0.9, 5], [34, -99, 0.8, 5]] },
  { from: [-3, -16], turn: 30, legs: [[-30, -20, 0.92, 2], [-53, -44, 0.87, 4], [-70, -62, 0.8, 5]] },
  { from: [17, -3], turn: 0, legs: [[34, 28, 1.03, 3], [48, 42, 0.95, 3], [68, 61, 0.8, 9]] },
];

/** A coin flips over: its image becomes narrow and wide again. The coin's own node can be scaled at the same time. */
const flips = act.sequence(...[0.68, 0.38, 0.15, 0.58, 1].map((x) => act.scaleTo(frameTime, x, 1)));

const isHigh = (world: Vec2) => world.y > GValue.ViewCenter.y;

export class Coins {
  /** Gold that is on its way to the counter. */
  inAir = 0;
  private readonly pool: Node[] = [];

  constructor(private readonly hud: GameUI) {}

  /** A few coins jump out of the point `world` and fly to the counter. */
  burst(count: number, total: number, world: Vec2, scale: number): void {
    const start = this.hud.node.toLocal(world);
    const target = this.target();
    const last = isHigh(world) ? LAST.near : LAST.far;
    for (const [i, gold] of shares(count, total).entries()) {
      const { from, legs } = bursts[count === 1 ? random_int(0, bursts.length - 1) : i % bursts.length]!;
      const coin = this.take(start, scale, 3);
      Object.assign(coin, plus(start, from));
      const way = legs.map(([x, y, frames]) => act.moveTo(frames * frameTime, start.x + x, start.y + y));
      this.fly(coin, [...way, act.moveTo(last * frameTime, target.x, target.y)], gold);
    }
  }

  /** Coins jump out of a gold enemy, fall to the lower edge of the screen, wait there and fly to the counter. */
  rain(count: number, total: number, world: Vec2): void {
    const start = this.hud.node.toLocal(world);
    const target = this.target();
    const fall = isHigh(world) ? FALL.near : FALL.far;
    const bottom = -this.hud.topNode.y;
    const move = (from: number, to: number, x: number, y: number) => act.moveTo(random_int(from, to) * frameTime, x, y);
    for (const gold of shares(count, total)) {
      const aside = random_int(-60, 60);
      const side = aside > 0 ? -1 : 1;
      const rise = random_int(140, 200);
      const x = start.x + 1.2 * aside;
      const y = random_int(bottom + 50, bottom + 200);
      const up = random_int(3, 5) * frameTime;
      const way = [
        act.together(act.moveTo(up, start.x + aside, start.y + rise), act.scaleTo(up, 1)),
        move(fall - 2, fall + 2, x + 5 * side, y),
        move(3, 5, x + 2 * side, y + 18),
        move(3, 5, x, y),
        act.wait(random_int(3, 8) * frameTime),
        move(20, 30, target.x, target.y),
      ];
      this.fly(this.take(start, 0.8, 10), way, gold);
    }
  }

  /** Ten coins jump out of a dying boss and fly to the counter. */
  bossDies(world: Vec2, total: number): void {
    const start = this.hud.node.toLocal(world);
    const target = this.target();
    for (const [i, gold] of shares(deathBurst.length, total).entries()) {
      const coin = this.pool.pop() ?? this.make();
      setLook(coin, { active: true, opacity: 1, scale: 1, ...start });
      this.inAir += gold;
      this.single(coin, i, target, () => {
        this.arrive(gold);
        coin.active = false;
        this.pool.push(coin);
      });
    }
  }

  /** Lets one of a boss's ten coins fly from its current position. `index`: which of the ten paths it takes. */
  private single(coin: Node, index: number, target: Vec2, arrived: () => void): void {
    const start = { x: coin.x, y: coin.y };
    const { from, turn, legs } = deathBurst[index]!;
    setLook(coin, { opacity: 255, scale: 0.8, ...plus(start, from), rotation: turn ?? coin.rotation });
    const way = legs.map(([x, y, scale, frames, turnTo]) => {
      const parts = [act.moveTo(frames * frameTime, start.x + x, start.y + y), act.scaleTo(frames * frameTime, scale)];
      if (turnTo !== undefined) parts.push(act.rotateTo(frames * frameTime, turnTo));
      return act.together(...parts);
    });
    const home = act.together(act.moveTo(7 * frameTime, target.x, target.y), act.scaleTo(7 * frameTime, 0.7));
    coin.run(...way, act.wait(frameTime), home, arrived);
  }

  private fly(coin: Node, way: readonly Action[], gold: number): void {
    this.inAir += gold;
    const arrive = () => {
      this.arrive(gold);
      // the coin stays active, but far outside the view
      Object.assign(coin, OUT_OF_PLAY);
      this.pool.push(coin);
    };
    coin.run(...way, arrive);
  }

  private arrive(gold: number): void {
    this.inAir -= gold;
    this.hud.addGoldCount(gold);
  }

  private target(): Vec2 {
    return this.hud.node.toLocal(this.hud.goldIcon.toWorld());
  }

  /** Puts a coin at `start` and lets it flip over `turns` times. It keeps the rotation of its last flight. */
  private take(start: Vec2, scale: number, turns: number): Node {
    const coin = this.pool.pop() ?? this.make();
    const picture = coin.children[0]!;
    coin.stop();
    picture.stop();
    setLook(picture, { scale: 1 });
    setLook(coin, { active: true, scale, ...start });
    picture.run(act.repeat(turns, flips));
    return coin;
  }
  private make(): Node {
    const coin = addNode(this.hud.node, 'coin');
    gameUI.add(coin, 'gold');
    return coin;
  }
}
