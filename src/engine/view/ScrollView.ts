/** Shows a part of a larger node, the `content`, and scrolls it with the finger. */
import { type TouchPhase, TouchTaker } from '../input/TouchTaker';
import { type Arranger, attend, leave } from '../node/arrange';
import { Listeners } from '../node/events';
import { Node } from '../node/Node';
import type { ScrollEvent, Touch, Vec2 } from '../types';
import { Mask } from './Mask';

/** A finger that has moved farther than this (in units) scrolls; until then it may still be a tap. */
const SLOP = 7;
/** The finger's speed is measured over this many seconds before it is lifted. */
const MEMORY = 0.1;
/** Units per second. Content that glides more slowly stops. */
const SLOWEST = 15;
/** Content that is pulled beyond its edge moves only by this share of the finger's movement. */
const RUBBER = 0.4;

interface Motion {
  from: number;
  to: number;
  seconds: number;
  time: number;
  /** Whether the movement slows down towards its end; otherwise its speed is steady. */
  soft: boolean;
}

export class ScrollView extends TouchTaker implements Arranger {
  axis: 'x' | 'y' = 'y';
  scrollable = true;
  /** Whether the content glides on after the finger is lifted. */
  inertia = true;
  /** How quickly gliding content slows down, from 0 (never) to 1 (stops at once). */
  brake = 0.5;
  /** Seconds in which content pulled beyond its edge springs back; 0: it can't be pulled beyond its edge. */
  bounceSeconds = 0;
  private ownContent: Node | null = null;
  private readonly at: Vec2 = { x: 0, y: 0 };
  private finger: number | null = null;
  private drags = false;
  private speed = 0;
  private trail: { moved: number; age: number }[] = [];
  private motion: Motion | null = null;
  private readonly listeners = new Listeners<[ScrollEvent]>('scrolling');

  constructor() {
    super();
    attend(this.node, this);
  }

  /** The node that scrolls. Its parent is the visible area; unless set, that is the component's own node. */
  get content(): Node {
    if (!this.ownContent) this.content = new Node('content');
    return this.ownContent!;
  }
  set content(content: Node) {
    if (this.ownContent) leave(this.ownContent, this);
    this.ownContent = content;
    if (!content.parent) this.node.add(content);
    this.window.getOrAdd(Mask);
    attend(content, this);
  }

  scrolls(node: Node): boolean {
    return this.ownContent === node;
  }

  /** How far the content is scrolled from its upper left corner. */
  get offset(): Vec2 {
    this.arrange();
    return { ...this.at };
  }

  get maxOffset(): Vec2 {
    const content = this.ownContent;
    if (!content) return { x: 0, y: 0 };
    const { window } = this;
    return {
      x: Math.max(0, content.width * Math.abs(content.scaleX) - window.width),
      y: Math.max(0, content.height * Math.abs(content.scaleY) - window.height),
    };
  }

  /** Whether a finger is down on the view or its content. */
  get held(): boolean {
    return this.finger !== null;
  }

  /** Scrolls at a steady speed, or at once if `seconds` is 0. */
  scrollTo(offset: Vec2, seconds = 0): void {
    const max = this.maxOffset[this.axis];
    const to = Math.min(max, Math.max(0, offset[this.axis]));
    this.speed = 0;
    this.motion = seconds > 0 ? { from: this.at[this.axis], to, seconds, time: 0, soft: false } : null;
    if (!this.motion) this.move(to);
  }

  onScroll(fn: (event: ScrollEvent) => void, owner: object): void {
    this.listeners.add(fn, owner);
  }

  override takesTouch(): boolean {
    return this.scrollable;
  }

  /** Whether a finger on the view starts to scroll it, having moved by `way` since it went down. */
  claims(way: Vec2): boolean {
    return this.scrollable && !this.drags && Math.abs(way[this.axis]) > SLOP;
  }

  /** Called for each finger that goes down inside the view, also on buttons of the content. */
  override onTouch(phase: TouchPhase, touch: Touch): void {
    if (phase === 'start') {
      if (this.finger !== null) return;
      this.finger = touch.id;
      this.motion = null;
      this.speed = 0;
      this.trail = [];
      return;
    }
    if (touch.id !== this.finger) return;
    if (phase === 'move') {
      if (this.drags) this.drag(touch);
      return;
    }
    this.finger = null;
    if (this.drags) this.letGo();
    this.drags = false;
    this.listeners.emit('touchUp');
  }

  /** Called when a finger starts to scroll: from now on no other node gets that finger. */
  beginDrag(finger: number): void {
    this.finger = finger;
    this.drags = true;
    this.listeners.emit('began');
  }

  override update(dt: number): void {
    for (const step of this.trail) step.age += dt;
    while (this.trail.length > 0 && this.trail[0]!.age > MEMORY) this.trail.shift();
    const { motion, axis } = this;
    if (motion) {
      motion.time += dt;
      const t = Math.min(1, motion.time / motion.seconds + 1e-6);
      if (t === 1) this.motion = null;
      this.move(motion.from + (motion.to - motion.from) * (motion.soft ? 1 - (1 - t) ** 3 : t));
    } else if (this.speed !== 0) {
      const max = this.maxOffset[axis];
      const outside = this.at[axis] < 0 || this.at[axis] > max;
      this.speed *= (1 - this.brake) ** (dt * (outside ? 30 : 3));
      if (Math.abs(this.speed) < SLOWEST || this.brake >= 1) this.speed = 0;
      this.move(this.at[axis] + this.speed * dt);
      if (this.speed === 0) this.settle();
    }
  }

  override onDisable(): void {
    this.finger = null;
    this.drags = false;
  }

  /** Moves the content to `offset`. Called again when the content or the component's node changes its size. */
  arrange(): void {
    const content = this.ownContent;
    if (!this.isValid || !content?.isValid) return;
    const { axis, at, window } = this;
    const max = this.maxOffset[axis];
    if (!this.drags && !this.motion && this.speed === 0) at[axis] = Math.min(max, Math.max(0, at[axis]));
    if (axis === 'x')
      content.x = -window.anchorX * window.width + content.anchorX * content.width * content.scaleX - at.x;
    else
      content.y = (1 - window.anchorY) * window.height - (1 - content.anchorY) * content.height * content.scaleY + at.y;
  }

  /** Springs back if the content was pulled beyond its edge. */
  protected settle(): void {
    const at = this.at[this.axis];
    const to = Math.min(this.maxOffset[this.axis], Math.max(0, at));
    if (to !== at) this.glide(to, this.bounceSeconds);
  }

  protected glide(to: number, seconds: number): void {
    this.speed = 0;
    this.motion = { from: this.at[this.axis], to, seconds: Math.max(seconds, 1e-3), time: 0, soft: true };
  }

  /** Called when a finger that has scrolled is lifted. `speed`: its last speed, in units per second. */
  protected released(speed: number): void {
    if (this.inertia && this.brake < 1) this.speed = speed;
    if (Math.abs(this.speed) < SLOWEST) this.speed = 0;
    if (this.speed === 0) this.settle();
  }

  private get window(): Node {
    return this.ownContent?.parent ?? this.node;
  }

  private drag({ at, moved }: Touch): void {
    const { axis, window } = this;
    const to = window.toLocal(at)[axis];
    const from = window.toLocal({ x: at.x - moved.x, y: at.y - moved.y })[axis];
    const way = axis === 'x' ? from - to : to - from;
    const outside = this.at[axis] < 0 || this.at[axis] > this.maxOffset[axis];
    this.trail.push({ moved: way, age: 0 });
    this.move(this.at[axis] + way * (outside ? RUBBER : 1));
  }

  private letGo(): void {
    const time = Math.max(1 / 60, ...this.trail.map((step) => step.age));
    this.released(this.trail.reduce((sum, step) => sum + step.moved, 0) / time);
  }

  private move(to: number): void {
    const { axis, at } = this;
    const max = this.maxOffset[axis];
    const before = at[axis];
    const next = this.bounceSeconds > 0 ? to : Math.min(max, Math.max(0, to));
    if (next !== to) this.speed = 0;
    if (next === before) return;
    at[axis] = next;
    this.arrange();
    this.listeners.emit('scrolling');
    if (before > 0 && next <= 0) this.listeners.emit(axis === 'x' ? 'left' : 'top');
    if (before < max && next >= max) this.listeners.emit(axis === 'x' ? 'right' : 'bottom');
  }
}
