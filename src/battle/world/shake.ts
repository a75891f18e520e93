/** Shakes the battle layer. A shake is a list of moves: offset from the normal position, and duration in frames. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { act, type Node, type Vec2 } from '../../engine';

type Move = readonly [x: number, y: number, frames: number];

const BOSS: readonly Move[] = [
  [0, 2, 1],
  [0, 0, 2],
];
const ATTACK: readonly Move[] = [
  [0, 10, 1],
  [0, 0, 2],
];
const SLIGHT: readonly Move[] = [
  [0, -2, 2],
  [0, 0, 1],
];
const SLIGHT_TIMES = 10;
export const SLIGHT_SECONDS = SLIGHT_TIMES * 3 * frameTime;
const END_STONE: readonly Move[] = [
  [0, -10, 1],
  [0, 7, 2],
  [-8, -9, 1],
  [5, 5, 1],
  [-4, -7, 1],
  [0, 4, 2],
  [0, 0, 2],
];

export class Shaker {
  private readonly rest: Vec2;
  private hits = false;

  constructor(private readonly layer: Node) {
    this.rest = { x: layer.x, y: layer.y };
  }

  private at(x: number, y: number): Vec2 {
    return { x: this.rest.x + x, y: this.rest.y + y };
  }

  /** Starts a shake. If the layer is shaking already, that shake ends. */
  private move(moves: readonly Move[], times = 1): void {
    this.hits = false;
    this.layer.stop();
    Object.assign(this.layer, this.rest);
    const steps = moves.map(([x, y, frames]) => {
      const to = this.at(x, y);
      return act.moveTo(frames * frameTime, to.x, to.y);
    });
    this.layer.run(act.repeat(times, ...steps));
  }

  /** A short jolt when an enemy dies. There is none in slow motion, or while the last jolt still runs. */
  hit(): void {
    if (!GValue.PlayerTouching || this.hits) return;
    this.hits = true;
    this.layer.stop();
    Object.assign(this.layer, this.at(1, 3));
    this.layer.run(act.wait(2 * frameTime), act.set(this.at(0, -2)), act.wait(frameTime), act.set(this.rest), () => {
      this.hits = false;
    });
  }

  bossComes(): void {
    this.move(BOSS);
  }
  bossAttacks(times: number): void {
    this.move(ATTACK, times);
  }
  endStoneBursts(): void {
    this.move(END_STONE);
  }
  slight(): void {
    this.move(SLIGHT, SLIGHT_TIMES);
  }
}
