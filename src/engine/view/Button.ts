/** Makes its node clickable: a click is a finger that goes down on the node and is lifted inside it. */
import { type TouchPhase, TouchTaker } from '../input/TouchTaker';
import { Listeners } from '../node/events';

export class Button extends TouchTaker {
  /** If false, touches go through to what lies behind the button. */
  interactable = true;
  /** Factor on the node's scale while the button is pressed. */
  pressedScale = 1;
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
