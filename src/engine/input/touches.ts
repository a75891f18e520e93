/** Decides which nodes get the events of a finger. */
import { Listeners } from '../node/events';
import { lifecycle } from '../node/life';
import type { Node } from '../node/Node';
import type { Touch, Vec2 } from '../types';
import { Button } from '../view/Button';
import { Mask } from '../view/Mask';
import { ScrollView } from '../view/ScrollView';
import { TouchBlocker } from '../view/TouchBlocker';
import { type TouchPhase, TouchTaker } from './TouchTaker';

/** View units that a finger without a node must move before the engine looks for a node under it again. */
const SEARCH_DISTANCE = 15;
/** A second tap fewer than `ticks` ticks later, and at most `distance` view units away, makes a double tap. */
const DOUBLE_TAP = { ticks: 30, distance: 60 };

interface Finger {
  id: number;
  /** The distance from here decides whether the finger begins to scroll, or the node under it is looked up again. */
  start: Vec2;
  at: Vec2;
  /** The node whose listeners get the finger's events, if any. */
  target: Node | null;
  /** Scale of the touched node when the finger reached it, as many buttons shrink while they are pressed. */
  scale: Vec2;
  /** Scroll views that get the finger's events, the innermost first. */
  scrollViews: readonly ScrollView[];
  /** The button that the finger pressed in tick `tick`; null if it pressed none, or has begun to scroll. */
  button: Node | null;
  tick: number;
}

const EVENTS = { start: 'touchStart', move: 'touchMove', end: 'touchEnd', cancel: 'touchCancel' } as const;

export class Touches {
  private queue: { phase: TouchPhase; id: number; at: Vec2 }[] = [];
  private readonly fingers = new Map<number, Finger>();
  /** Fingers that have pressed a button, even if lifted already. The next press of a button removes old ones. */
  private recentPresses: Finger[] = [];
  readonly presses = new Listeners('a press');

  constructor(private readonly view: { readonly width: number; readonly height: number }) {}

  /** `x` and `y` are in view units. The nodes get the event when `processQueue` is called. */
  queueEvent(phase: TouchPhase, id: number, x: number, y: number): void {
    this.queue.push({ phase, id, at: { x, y } });
  }

  /** Called when the game is hidden, because the browser may not report then that a finger is lifted. */
  cancelAll(): void {
    this.processQueue();
    for (const { id, at } of [...this.fingers.values()]) this.endTouch(id, at, 'cancel');
  }

  processQueue(): void {
    for (const finger of this.fingers.values()) this.dropInactiveTarget(finger);
    const queue = this.queue;
    this.queue = [];
    for (const { phase, id, at } of queue) {
      if (phase === 'start') this.press(id, at);
      else if (phase === 'move') this.move(id, at);
      else this.endTouch(id, at, phase);
    }
  }

  private press(id: number, at: Vec2): void {
    if (this.fingers.has(id)) this.endTouch(id, at, 'cancel');

    const found = this.nodeUnder(at);
    const isAccidental = found && isButton(found) && this.isAccidentalSecondTap(found, at);
    const target = isAccidental ? null : found;
    const scale = { x: target?.scaleX ?? 1, y: target?.scaleY ?? 1 };
    const button = target && isButton(target) ? target : null;
    // `found`, not `target`: even a second tap that is ignored can scroll if the finger moves
    const scrollViews = scrollViewsAround(found);
    const finger = { id, start: at, at, target, scale, scrollViews, button, tick: lifecycle.tick };
    this.fingers.set(id, finger);

    if (button) {
      this.recentPresses.push(finger); // for `isAccidentalSecondTap`
      this.presses.emit();
    }
    this.send(finger, 'start', at);
  }

  /** Whether a quick second tap hits `found` by accident, as the first button is gone, moved, covered or disabled. */
  private isAccidentalSecondTap(found: Node, at: Vec2): boolean {
    this.recentPresses = this.recentPresses.filter(({ tick }) => lifecycle.tick - tick < DOUBLE_TAP.ticks);
    return this.recentPresses.some(
      ({ button, start }) =>
        button &&
        button !== found &&
        button.get(TouchBlocker)?.coveredButton !== found &&
        Math.hypot(at.x - start.x, at.y - start.y) <= DOUBLE_TAP.distance &&
        this.nodeUnder(start) !== button,
    );
  }

  /** Finds the node that takes touches at this position. A position outside the view is moved to its edge, so that an
   *  overlay takes these touches, too. */
  private nodeUnder({ x, y }: Vec2): Node | null {
    const { width, height } = this.view;
    const at = { x: Math.min(Math.max(x, 0), width), y: Math.min(Math.max(y, 0), height) };
    return lifecycle.root && topmostTouchableNode(lifecycle.root, at);
  }

  private move(id: number, at: Vec2): void {
    const finger = this.fingers.get(id);
    if (!finger) return;
    if (!finger.target && finger.scrollViews.length === 0) this.tryToEnterNode(finger, at);

    const movement = { x: at.x - finger.start.x, y: at.y - finger.start.y };
    const scrolledView = finger.scrollViews.find((view) => view.startsScrolling(movement));
    if (scrolledView) this.giveToScrollView(finger, scrolledView, at);

    this.send(finger, 'move', at);
  }

  private giveToScrollView(finger: Finger, view: ScrollView, at: Vec2): void {
    const { id } = finger;
    if (finger.target !== view.node) this.sendToTarget(finger, 'cancel', { id, at, moved: { x: 0, y: 0 } });
    finger.target = view.node;
    for (const other of finger.scrollViews)
      if (other !== view) other.onTouch('cancel', { id, at, moved: { x: 0, y: 0 } });
    finger.scrollViews = [view];
    finger.button = null;
    view.beginDrag(id);
  }

  /** A finger that belongs to no node can slide onto one that listens to `touchEnter`, which then gets its events. */
  private tryToEnterNode(finger: Finger, at: Vec2): void {
    if (Math.hypot(at.x - finger.start.x, at.y - finger.start.y) < SEARCH_DISTANCE) return;
    finger.start = at;
    const target = this.nodeUnder(at);
    if (!target?.hasListener('touchEnter')) return;
    finger.target = target;
    finger.scale = { x: target.scaleX, y: target.scaleY };
    target.emitUntyped('touchEnter', { id: finger.id, at: { ...at }, moved: { x: 0, y: 0 } });
  }

  private endTouch(id: number, at: Vec2, phase: 'end' | 'cancel'): void {
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    this.dropInactiveTarget(finger);

    const isInside = !finger.target || containsPoint(finger.target, at, finger.scale);
    // Some cancelled touches come without a position, so the last known one is used.
    if (phase === 'cancel') this.send(finger, 'cancel', finger.at);
    else this.send(finger, isInside ? 'end' : 'cancel', at);
  }

  /** If the finger's node has become inactive, cancels the touch: the finger then belongs to no node. */
  private dropInactiveTarget(finger: Finger): void {
    if (!finger.target || finger.target.isActive) return;
    this.send(finger, 'cancel', finger.at);
    finger.target = null;
    finger.start = finger.at;
    finger.scrollViews = [];
  }

  private send(finger: Finger, phase: TouchPhase, at: Vec2): void {
    const touch = { id: finger.id, at: { ...at }, moved: { x: at.x - finger.at.x, y: at.y - finger.at.y } };
    finger.at = at;
    for (const view of finger.scrollViews) if (view.node !== finger.target) view.onTouch(phase, touch);
    this.sendToTarget(finger, phase, touch);
  }

  private sendToTarget({ target }: Finger, phase: TouchPhase, touch: Touch): void {
    if (!target) return;
    for (const taker of touchTakersOf(target)) taker.onTouch?.(phase, touch);
    target.emitUntyped(EVENTS[phase], touch);
  }
}

const touchTakersOf = (node: Node): TouchTaker[] =>
  node.components.filter((c): c is TouchTaker => c instanceof TouchTaker && c.enabled);

const listensToTouches = (node: Node): boolean =>
  node.hasListener('touchStart') ||
  node.hasListener('touchMove') ||
  node.hasListener('touchEnd') ||
  node.hasListener('touchCancel') ||
  touchTakersOf(node).some((taker) => taker.takesTouch());

/** Nodes that listen to `touchMove` are dragged: they are no buttons. */
const isButton = (node: Node): boolean =>
  !node.hasListener('touchMove') &&
  (node.hasListener('touchStart') ||
    node.hasListener('touchEnd') ||
    touchTakersOf(node).some((taker) => taker instanceof Button));

/** Finds the topmost node that listens to touches at a point. Children lie above their parent and earlier siblings. */
function topmostTouchableNode(node: Node, point: Vec2): Node | null {
  if (!node.isActive || (node.get(Mask)?.enabled && !containsPoint(node, point))) return null;
  for (let i = node.children.length - 1; i >= 0; i--) {
    const found = topmostTouchableNode(node.children[i]!, point);
    if (found) return found;
  }
  return listensToTouches(node) && containsPoint(node, point) ? node : null;
}

/** Whether the point lies in the node's box. `scale` is used instead of the node's current scale. */
function containsPoint(node: Node, point: Vec2, scale?: Vec2): boolean {
  const [a, b, c, d] = node.worldMatrix();
  const hasNoArea = a! * d! - b! * c! === 0;
  if (hasNoArea) return false;

  const local = node.toLocal(point);
  const x = scale?.x ? (local.x * node.scaleX) / scale.x : local.x;
  const y = scale?.y ? (local.y * node.scaleY) / scale.y : local.y;
  const left = -node.anchorX * node.width;
  const bottom = -node.anchorY * node.height;
  return x >= left && x <= left + node.width && y >= bottom && y <= bottom + node.height;
}

function scrollViewsAround(target: Node | null): ScrollView[] {
  const views: ScrollView[] = [];
  for (let node = target; node; node = node.parent)
    for (const component of node.components)
      if (component instanceof ScrollView && component.enabled) views.push(component);
  return views;
}
