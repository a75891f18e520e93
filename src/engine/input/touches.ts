/** Brings each finger to the node under it, and keeps it there until it lifts. */
import { Listeners } from '../node/events';
import { lifecycle } from '../node/life';
import type { Node } from '../node/Node';
import type { Touch, Vec2 } from '../types';
import { Button } from '../view/Button';
import { Mask } from '../view/Mask';
import { ScrollView } from '../view/ScrollView';
import { TouchBlocker } from '../view/TouchBlocker';
import { type TouchPhase, TouchTaker } from './TouchTaker';

/** A finger that belongs to nobody looks for somebody each time it has moved so far. */
const STRAY = 15;
/** So many ticks and units lie at most between the two taps of a double one. */
const DOUBLE = { ticks: 30, way: 60 };

interface Finger {
  id: number;
  /** Where it went down, or belonged to nobody any more. */
  start: Vec2;
  at: Vec2;
  /** Who hears it; null once its node has gone or nobody wanted it. */
  target: Node | null;
  /** The target's scale when it was touched: it may shrink under the finger. */
  scale: Vec2;
  /** The windows in which it went down, the innermost first. */
  views: readonly ScrollView[];
  /** The button on which it went down in this tick; null once it scrolls. */
  button: Node | null;
  tick: number;
}

const EVENTS = { start: 'touchStart', move: 'touchMove', end: 'touchEnd', cancel: 'touchCancel' } as const;

export class Touches {
  private queue: { phase: TouchPhase; id: number; at: Vec2 }[] = [];
  private readonly fingers = new Map<number, Finger>();
  /** Those that went down on a button a moment ago, lifted or not. */
  private recent: Finger[] = [];
  readonly presses = new Listeners('a press');

  constructor(private readonly view: { readonly width: number; readonly height: number }) {}

  /** In view units; it arrives with the next tick. */
  add(phase: TouchPhase, id: number, x: number, y: number): void {
    this.queue.push({ phase, id, at: { x, y } });
  }

  /** The page went away: nothing more will be heard of the fingers that are down. */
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
    const finger = { id, start: at, at, target, scale, views: viewsAround(found), button, tick: lifecycle.tick };
    this.fingers.set(id, finger);
    if (button) {
      this.recent.push(finger);
      this.presses.emit();
    }
    this.tell(finger, 'start', at);
  }

  /** Whoever taps twice means what lay there first, and no button that the first tap has uncovered or brought. */
  private isUnmeant(found: Node, at: Vec2): boolean {
    this.recent = this.recent.filter(({ tick }) => lifecycle.tick - tick < DOUBLE.ticks);
    return this.recent.some(
      ({ button, start }) =>
        button &&
        button !== found &&
        button.get(TouchBlocker)?.coveredButton !== found &&
        Math.hypot(at.x - start.x, at.y - start.y) <= DOUBLE.way &&
        this.under(start) !== button,
    );
  }

  /** Who gets a finger there. Beside the picture it touches what is at its edge: what covers the view covers that, too. */
  private under({ x, y }: Vec2): Node | null {
    const { width, height } = this.view;
    const at = { x: Math.min(Math.max(x, 0), width), y: Math.min(Math.max(y, 0), height) };
    return lifecycle.root && find(lifecycle.root, at);
  }

  private move(id: number, at: Vec2): void {
    const finger = this.fingers.get(id);
    if (!finger) return;
    if (!finger.target && finger.views.length === 0) this.enter(finger, at);
    const way = { x: at.x - finger.start.x, y: at.y - finger.start.y };
    const view = finger.views.find((v) => v.startsScrolling(way));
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

  /** Only a node that listens for it takes a finger that comes from elsewhere: nobody presses a button so. */
  private enter(finger: Finger, at: Vec2): void {
    if (Math.hypot(at.x - finger.start.x, at.y - finger.start.y) < STRAY) return;
    finger.start = at;
    const target = this.under(at);
    if (!target?.hasListener('touchEnter')) return;
    finger.target = target;
    finger.scale = { x: target.scaleX, y: target.scaleY };
    target.emitUntyped('touchEnter', { id: finger.id, at: { ...at }, moved: { x: 0, y: 0 } });
  }

  private lift(id: number, at: Vec2, phase: 'end' | 'cancel'): void {
    const finger = this.fingers.get(id);
    if (!finger) return;
    this.fingers.delete(id);
    this.checkTarget(finger);
    const inside = !finger.target || holds(finger.target, at, finger.scale);
    // Browsers don't say where a lost finger was.
    this.tell(finger, phase === 'end' && inside ? 'end' : 'cancel', phase === 'end' ? at : finger.at);
  }

  /** A node that became inactive under the finger gets no more of it. */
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
    target.emitUntyped(EVENTS[phase], touch);
  }
}

const takersOf = (node: Node): TouchTaker[] =>
  node.components.filter((c): c is TouchTaker => c instanceof TouchTaker && c.enabled);

const listens = (node: Node): boolean =>
  node.hasListener('touchStart') ||
  node.hasListener('touchMove') ||
  node.hasListener('touchEnd') ||
  node.hasListener('touchCancel') ||
  takersOf(node).some((taker) => taker.takesTouch());

/** It begins something once it is pressed. Whoever hears the finger's way, too, is dragged. */
const isButton = (node: Node): boolean =>
  !node.hasListener('touchMove') &&
  (node.hasListener('touchStart') ||
    node.hasListener('touchEnd') ||
    takersOf(node).some((taker) => taker instanceof Button));

/** The topmost node at a point that listens. Children lie over their parent, later siblings over earlier ones. */
function find(node: Node, at: Vec2): Node | null {
  if (!node.isActive || (node.get(Mask)?.enabled && !holds(node, at))) return null;
  for (let i = node.children.length - 1; i >= 0; i--) {
    const found = find(node.children[i]!, at);
    if (found) return found;
  }
  return listens(node) && holds(node, at) ? node : null;
}

/** Whether the point lies in the node's box; `scale` stands in for the node's own when it has one of its own. */
function holds(node: Node, at: Vec2, scale?: Vec2): boolean {
  const m = node.worldMatrix();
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
