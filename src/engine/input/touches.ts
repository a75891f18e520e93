/** Finds the node that a finger touches, and sends it all events of this finger until the finger is lifted. */
import { Listeners } from '../node/events';
import { life } from '../node/life';
import type { Node } from '../node/Node';
import type { Touch, Vec2 } from '../types';
import { Button } from '../view/Button';
import { Mask } from '../view/Mask';
import { ScrollView } from '../view/ScrollView';
import { TouchBlocker } from '../view/TouchBlocker';
import { type TouchPhase, TouchTaker } from './TouchTaker';

/** View units that a finger without a node must move before the engine looks for a node under it again. */
const STRAY = 15;
/** Two taps count as a double tap if fewer ticks than this, and at most this many view units, lie between them. */
const DOUBLE = { ticks: 30, way: 60 };

interface Finger {
  id: number;
  /** Where the finger went down, lost its node, or last looked for a new one. */
  start: Vec2;
  at: Vec2;
  /** The node that gets the finger's events; null if no node takes them, or if that node has become inactive. */
  target: Node | null;
  /** The target's scale when it was touched, because buttons shrink while they are pressed. */
  scale: Vec2;
  /** Scroll views in which the finger went down, the innermost first. */
  views: readonly ScrollView[];
  /** The button that the finger pressed in tick `tick`; null if it pressed none, or has begun to scroll. */
  button: Node | null;
  tick: number;
}

const EVENTS = { start: 'touchStart', move: 'touchMove', end: 'touchEnd', cancel: 'touchCancel' } as const;

export class Touches {
  private queue: { phase: TouchPhase; id: number; at: Vec2 }[] = [];
  private readonly fingers = new Map<number, Finger>();
  /** Fingers that pressed a button a moment ago, even if they are lifted already. */
  private recent: Finger[] = [];
  readonly presses = new Listeners('a press');

  constructor(private readonly view: { readonly width: number; readonly height: number }) {}

  /** `x` and `y` are in view units. The nodes get the event in the next tick. */
  add(phase: TouchPhase, id: number, x: number, y: number): void {
    this.queue.push({ phase, id, at: { x, y } });
  }

  /** Called when the game is hidden, because then no more events come for fingers that are down. */
  cancelAll(): void {
    this.run();
    for (const { id, at } of [...this.fingers.values()]) this.lift(id, at, 'cancel');
  }

  run(): void {
    for (const finger of this.fingers.values()) this.checkTarget(finger);
    const queue = this.queue;
    this.queue = [];
    for (const { phase, id, at } of queue) {
      if (phase === 'start') this.press(id, at);
      else if (phase === 'move') this.move(id, at);
      else this.lift(id, at, phase);
    }
  }

  private press(id: number, at: Vec2): void {
    if (this.fingers.has(id)) this.lift(id, at, 'cancel');
    const found = this.under(at);
    const target = found && isButton(found) && this.isUnmeant(found, at) ? null : found;
    const scale = { x: target?.scaleX ?? 1, y: target?.scaleY ?? 1 };
    const button = target && isButton(target) ? target : null;
    const finger = { id, start: at, at, target, scale, views: viewsAround(found), button, tick: life.tick };
    this.fingers.set(id, finger);
    if (button) {
      this.recent.push(finger);
      this.presses.emit();
    }
    this.tell(finger, 'start', at);
  }

  /** Whether this is the second tap of a double tap, and hits a button that the first tap has uncovered or opened. */
  private isUnmeant(found: Node, at: Vec2): boolean {
    this.recent = this.recent.filter(({ tick }) => life.tick - tick < DOUBLE.ticks);
    return this.recent.some(
      ({ button, start }) =>
        button &&
        button !== found &&
        button.get(TouchBlocker)?.standsFor !== found &&
        Math.hypot(at.x - start.x, at.y - start.y) <= DOUBLE.way &&
        this.under(start) !== button,
    );
  }

  /** Finds the node that gets a finger at this position. A position outside the view is moved to its edge, so that an
   *  overlay takes these touches, too. */
  private under({ x, y }: Vec2): Node | null {
    const { width, height } = this.view;
    const at = { x: Math.min(Math.max(x, 0), width), y: Math.min(Math.max(y, 0), height) };
    return life.root && find(life.root, at);
  }

  private move(id: number, at: Vec2): void {
    const finger = this.fingers.get(id);
    if (!finger) return;
    if (!finger.target && finger.views.length === 0) this.enter(finger, at);
    const way = { x: at.x - finger.start.x, y: at.y - finger.start.y };
    const view = finger.views.find((v) => v.claims(way));
    if (view) {
      if (finger.target !== view.node) this.tellTarget(finger, 'cancel', { id, at, moved: { x: 0, y: 0 } });
      finger.target = view.node;
      for (const other of finger.views) if (other !== view) other.onTouch('cancel', { id, at, moved: { x: 0, y: 0 } });
      finger.views = [view];
      finger.button = null;
      view.beginDrag(id);
    }
    this.tell(finger, 'move', at);
  }

  /** Gives a finger without a node to the node under it, if that listens to `touchEnter`. Buttons don't. */
  private enter(finger: Finger, at: Vec2): void {
    if (Math.hypot(at.x - finger.start.x, at.y - finger.start.y) < STRAY) return;
    finger.start = at;
    const target = this.under(at);
    if (!target?.hears('touchEnter')) return;
    finger.target = target;
    finger.scale = { x: target.scaleX, y: target.scaleY };
    target.relay('touchEnter', { id: finger.id, at: { ...at }, moved: { x: 0, y: 0 } });
  }

  private lift(id: number, at: Vec2, phase: 'end' | 'cancel'): void {
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    this.checkTarget(finger);
    const inside = !finger.target || holds(finger.target, at, finger.scale);
    // Browsers don't report the position of a cancelled touch, so the last known one is used.
    this.tell(finger, phase === 'end' && inside ? 'end' : 'cancel', phase === 'end' ? at : finger.at);
  }

  /** If the finger's node has become inactive, cancels the touch: the node gets no further events. */
  private checkTarget(finger: Finger): void {
    if (!finger.target || finger.target.isActive) return;
    this.tell(finger, 'cancel', finger.at);
    finger.target = null;
    finger.start = finger.at;
    finger.views = [];
  }

  private tell(finger: Finger, phase: TouchPhase, at: Vec2): void {
    const touch = { id: finger.id, at: { ...at }, moved: { x: at.x - finger.at.x, y: at.y - finger.at.y } };
    finger.at = at;
    for (const view of finger.views) if (view.node !== finger.target) view.onTouch(phase, touch);
    this.tellTarget(finger, phase, touch);
  }

  private tellTarget({ target }: Finger, phase: TouchPhase, touch: Touch): void {
    if (!target) return;
    for (const taker of takersOf(target)) taker.onTouch?.(phase, touch);
    target.relay(EVENTS[phase], touch);
  }
}

const takersOf = (node: Node): TouchTaker[] =>
  node.components.filter((c): c is TouchTaker => c instanceof TouchTaker && c.enabled);

const listens = (node: Node): boolean =>
  node.hears('touchStart') ||
  node.hears('touchMove') ||
  node.hears('touchEnd') ||
  node.hears('touchCancel') ||
  takersOf(node).some((taker) => taker.takesTouch());

/** Whether pressing the node triggers something. Nodes that listen to `touchMove` are dragged, so they are no buttons. */
const isButton = (node: Node): boolean =>
  !node.hears('touchMove') &&
  (node.hears('touchStart') || node.hears('touchEnd') || takersOf(node).some((taker) => taker instanceof Button));

/** Finds the topmost node that listens to touches at a point. Children lie above their parent and earlier siblings. */
function find(node: Node, at: Vec2): Node | null {
  if (!node.isActive || (node.get(Mask)?.enabled && !holds(node, at))) return null;
  for (let i = node.children.length - 1; i >= 0; i--) {
    const found = find(node.children[i]!, at);
    if (found) return found;
  }
  return listens(node) && holds(node, at) ? node : null;
}

/** Whether the point lies in the node's box. `scale`: an earlier scale of the node, used instead of its current one. */
function holds(node: Node, at: Vec2, scale?: Vec2): boolean {
  const m = node.matrix();
  if (m[0]! * m[3]! - m[1]! * m[2]! === 0) return false;
  const local = node.toLocal(at);
  const x = scale?.x ? (local.x * node.scaleX) / scale.x : local.x;
  const y = scale?.y ? (local.y * node.scaleY) / scale.y : local.y;
  const left = -node.anchorX * node.width;
  const bottom = -node.anchorY * node.height;
  return x >= left && x <= left + node.width && y >= bottom && y <= bottom + node.height;
}

function viewsAround(target: Node | null): ScrollView[] {
  const views: ScrollView[] = [];
  for (let node = target; node; node = node.parent)
    for (const component of node.components)
      if (component instanceof ScrollView && component.enabled) views.push(component);
  return views;
}
