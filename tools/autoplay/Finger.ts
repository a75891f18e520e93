/** The finger that taps, with the watch of the one whose it is. */
import type { Engine, Node, Vec2 } from '../../src/engine';

/** Seconds for which a tap stays down. */
const TAP = 0.07;
/** Its number; the thumb that drags has another one. */
const TAPPING = 2;

export class Finger {
  readonly engine: Engine;
  /** Seconds since the game was opened. */
  seconds = 0;
  /** The same for what happens in the game: it all but stands while the finger is up. */
  gameSeconds = 0;
  private tapped: { at: Vec2; until: number } | null = null;

  constructor(engine: Engine) {
    this.engine = engine;
  }

  /** Hears of what the player does. */
  tell(_what: string): void {}

  /** After a tick of so many seconds. */
  advance(dt: number): void {
    this.seconds += dt;
    this.gameSeconds += dt * this.engine.timeScale;
    if (!this.tapped || this.seconds < this.tapped.until) return;
    this.engine.touch('end', TAPPING, this.tapped.at.x, this.tapped.at.y);
    this.tapped = null;
  }

  get isTapping(): boolean {
    return this.tapped !== null;
  }
  tap(at: Vec2): void {
    this.engine.touch('start', TAPPING, at.x, at.y);
    this.tapped = { at, until: this.seconds + TAP };
  }
  press(node: Node): void {
    const { x, y, width, height } = node.worldBox();
    this.tap({ x: x + width / 2, y: y + height / 2 });
  }
}
