/** The finger with which the automatic player taps, and the player's clock. */
import type { Engine, Node, Vec2 } from '../../src/engine';

const TAP_SECONDS = 0.07;
const SWIPE_SECONDS = 0.3;
/** Touch id of the finger that taps; the thumb that drags has another one. */
const TOUCH_ID = 2;

export class Finger {
  readonly engine: Engine;
  /** Seconds that have passed for the automatic player. */
  seconds = 0;
  /** Like `seconds`, but slower while the game is in slow motion. */
  gameSeconds = 0;
  /** Where the finger touches the screen, its speed in units per second, and when it will be lifted. */
  private touching: { at: Vec2; upwardSpeed: number; until: number } | null = null;

  constructor(engine: Engine) {
    this.engine = engine;
  }

  /** Called with texts about what happens, such as "presses btn_start (home screen)". */
  tell(_what: string): void {}

  /** Advances the clock by `dt` seconds, moves the finger during a swipe, and lifts it at the end of a tap or swipe. */
  advance(dt: number): void {
    this.seconds += dt;
    this.gameSeconds += dt * this.engine.timeScale;

    if (!this.touching) return;
    const { at, upwardSpeed, until } = this.touching;
    at.y += upwardSpeed * dt;
    const isOver = this.seconds >= until;
    if (isOver) this.touching = null;
    if (isOver || upwardSpeed !== 0) this.engine.touch(isOver ? 'end' : 'move', TOUCH_ID, at.x, at.y);
  }

  get isTapping(): boolean {
    return this.touching !== null;
  }
  tap(at: Vec2): void {
    this.touch(at, 0, TAP_SECONDS);
  }
  /** Moves the finger up by `distance`, or down if `distance` is negative. */
  swipeUp(from: Vec2, distance: number): void {
    this.touch(from, distance / SWIPE_SECONDS, SWIPE_SECONDS);
  }
  private touch({ x, y }: Vec2, upwardSpeed: number, seconds: number): void {
    this.engine.touch('start', TOUCH_ID, x, y);
    this.touching = { at: { x, y }, upwardSpeed, until: this.seconds + seconds };
  }
  press(node: Node): void {
    const { x, y, width, height } = node.worldBox();
    this.tap({ x: x + width / 2, y: y + height / 2 });
  }
}
