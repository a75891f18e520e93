/** The finger with which the automatic player taps, and the player's clock. */
import type { Engine, Node, Vec2 } from '../../src/engine';

const TAP_SECONDS = 0.07;
/** Touch id of the finger that taps; the thumb that drags has another one. */
const TOUCH_ID = 2;

export class Finger {
  readonly engine: Engine;
  /** Seconds that have passed for the automatic player. */
  seconds = 0;
  /** Like `seconds`, but slower while the game is in slow motion. */
  gameSeconds = 0;
  private tapped: { at: Vec2; until: number } | null = null;

  constructor(engine: Engine) {
    this.engine = engine;
  }

  /** Called with texts about what happens, such as "presses btn_start (home screen)". */
  tell(_what: string): void {}

  /** Advances the clock by `dt` seconds, and lifts the finger at the end of a tap. */
  advance(dt: number): void {
    this.seconds += dt;
    this.gameSeconds += dt * this.engine.timeScale;

    if (!this.tapped || this.seconds < this.tapped.until) return;
    this.engine.touch('end', TOUCH_ID, this.tapped.at.x, this.tapped.at.y);
    this.tapped = null;
  }

  get isTapping(): boolean {
    return this.tapped !== null;
  }
  tap(at: Vec2): void {
    this.engine.touch('start', TOUCH_ID, at.x, at.y);
    this.tapped = { at, until: this.seconds + TAP_SECONDS };
  }
  press(node: Node): void {
    const { x, y, width, height } = node.worldBox();
    this.tap({ x: x + width / 2, y: y + height / 2 });
  }
}
