/** Clicks when the finger that pressed its node lifts inside. */
import { type TouchPhase, TouchTaker } from '../input/TouchTaker';
import { Listeners } from '../node/events';

export class Button extends TouchTaker {
  /** A button that is switched off lets touches through. */
  interactable = true;
  /** The node's scale while pressed, times its usual one. */
  pressedScale = 1;
  /** A finger that went down on it has not lifted yet. */
  isPressed = false;
  private readonly clicks = new Listeners<[]>('a click');
  private rest: { x: number; y: number } | null = null;

  onClick(fn: () => void, owner: object): void {
    this.clicks.add(fn, owner);
  }

  override takesTouch(): boolean {
    return this.interactable;
  }

  override onTouch(phase: TouchPhase): void {
    if (phase === 'move') return;
    this.isPressed = phase === 'start';
    if (!this.interactable) return;
    if (phase === 'start') this.press();
    else this.release();
    if (phase === 'end') this.clicks.emit();
  }

  override onDisable(): void {
    this.release();
  }

  private press(): void {
    const { node, pressedScale } = this;
    if (pressedScale === 1) return;
    this.rest ??= { x: node.scaleX, y: node.scaleY };
    node.scaleX = this.rest.x * pressedScale;
    node.scaleY = this.rest.y * pressedScale;
  }

  private release(): void {
    if (!this.rest) return;
    this.node.scaleX = this.rest.x;
    this.node.scaleY = this.rest.y;
    this.rest = null;
  }
}
