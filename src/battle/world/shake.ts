/** Shakes the battle layer. `Move`: offset from the normal position, and duration in animation frames. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { act, type Node, type Vec2 } from '../../engine';

/**
 * Each shake is a list of offsets from a rest position that the constructor notes once. `play`
 * runs such a list and cuts off whatever is running, while `jolt` jumps between fixed points and
 * does nothing if another jolt is under way. Both use the layer's actions and `isJolting`. Each
 * list closes with a zero offset, so a finished shake leaves the layer at rest.
 */
type Move = readonly [x: number, y: number, frames: number];

const NEW_BOSS: readonly Move[] = [
  [0, 2, 1],
  [0, 0, 2],
];
const BOSS_EVENT: readonly Move[] = [
  [0, 10, 1],
  [0, 0, 2],
];
const SLIGHT: readonly Move[] = [
  [0, -2, 2],
  [0, 0, 1],
];
const SLIGHT_TIMES = 10;
/**
 * One round takes 2 + 1 = 3 frames, so ten rounds last 30 frames.
 */
export const SLIGHT_SECONDS = SLIGHT_TIMES * SLIGHT.reduce((sum, [, , frames]) => sum + frames, 0) * frameTime;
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
  private readonly normalPosition: Vec2;
  private isJolting = false;

  constructor(private readonly layer: Node) {
    // Read only here, so the layer must already be where `fitScreen` puts it.
    this.normalPosition = { x: layer.x, y: layer.y };
  }

  private withOffset(x: number, y: number): Vec2 {
    return { x: this.normalPosition.x + x, y: this.normalPosition.y + y };
  }

  private play(moves: readonly Move[], times = 1): void {
    // A jolt that is stopped here doesn't reach its last step, which clears the flag. Without this
    // line, later jolts would be refused.
    this.isJolting = false;
    this.layer.stop();
    Object.assign(this.layer, this.normalPosition);
    // Offsets don't add up: from -10 to 7, the layer travels 17 units.
    const steps = moves.map(([x, y, frames]) => {
      const to = this.withOffset(x, y);
      return act.moveTo(frames * frameTime, to.x, to.y);
    });
    this.layer.run(act.repeat(times, ...steps));
  }

  /** A short jolt when an enemy dies, except in slow motion or during another jolt. Ends any other shake. */
  jolt(): void {
    const isSlowMotion = !GValue.PlayerTouching;
    if (isSlowMotion || this.isJolting) return;
    this.isJolting = true;

    this.layer.stop();
    Object.assign(this.layer, this.withOffset(1, 3));
    this.layer.run(
      act.wait(2 * frameTime),
      act.set(this.withOffset(0, -2)),
      act.wait(frameTime),
      act.set(this.normalPosition),
      () => {
        this.isJolting = false;
      },
    );
  }

  shakeForNewBoss(): void {
    this.play(NEW_BOSS);
  }
  shakeForBossEvent(times: number): void {
    this.play(BOSS_EVENT, times);
  }
  shakeForEndStone(): void {
    this.play(END_STONE);
  }
  shakeSlightly(): void {
    this.play(SLIGHT, SLIGHT_TIMES);
  }
}
