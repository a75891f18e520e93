/** Makes its node clickable. A finger doesn't click if it has scrolled, or is lifted outside the node. Here the node
 *  counts as large as before it was pressed.
 *  If `enabled` is false, touches go through to what lies behind the node. */
import { type TouchPhase, TouchTaker } from '../input/TouchTaker';
import { Listeners } from '../node/events';

export class Button extends TouchTaker {
  pressedScale = 1;
  isPressed = false;
  private readonly clicks = new Listeners<[]>('a click');
  private usualScale: { x: number; y: number } | null = null;

  onClick(fn: () => void, owner: object): void {
    this.clicks.add(fn, owner);
  }

  override onTouch(phase: TouchPhase): void {
    if (phase === 'move') return;
    this.isPressed = phase === 'start';
    if (phase === 'start') this.applyPressedScale();
    else this.restoreScale();
    if (phase === 'end') this.clicks.emit();
  }

  override onDisable(): void {
    this.restoreScale();
  }

  private applyPressedScale(): void {
    const { node, pressedScale } = this;
    if (pressedScale === 1) return;
    this.usualScale ??= { x: node.scaleX, y: node.scaleY };
    node.scaleX = this.usualScale.x * pressedScale;
    node.scaleY = this.usualScale.y * pressedScale;
  }

  private restoreScale(): void {
    if (!this.usualScale) return;
    this.node.scaleX = this.usualScale.x;
    this.node.scaleY = this.usualScale.y;
    this.usualScale = null;
  }
}
