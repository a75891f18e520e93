/** Scrolls a node, the `content`, with the finger, and shows only what lies in the visible area. */
import { type TouchPhase, TouchTaker } from '../input/TouchTaker';
import { type Arranger, addArranger, removeArranger } from '../node/arrange';
import { Listeners } from '../node/events';
import { Node } from '../node/Node';
import type { ScrollEvent, Touch, Vec2 } from '../types';
import { Mask } from './Mask';

/** Units that a finger may move along the axis without scrolling, as it may still be a tap. */
const TAP_TOLERANCE = 7;
/** The finger's speed is measured over at most this many seconds before it is lifted. */
const SPEED_SECONDS = 0.1;
/** Units per second. Content that glides more slowly stops. */
const MIN_SPEED = 15;
/** Content that is already beyond its edge moves only by this share of the finger's movement. */
const PULL_SHARE = 0.4;

interface Motion {
  from: number;
  to: number;
  seconds: number;
  time: number;
  /** Whether the movement slows down towards its end; otherwise its speed is steady. */
  slowsDown: boolean;
}

export class ScrollView extends TouchTaker implements Arranger {
  axis: 'x' | 'y' = 'y';
  scrollable = true;
  /** If false, the content doesn't glide on with the finger's speed after the finger is lifted. */
  inertia = true;
  /** How quickly gliding content slows down, from 0 (never) to 1 (stops at once). */
  brake = 0.5;
  /** Seconds in which content pulled beyond its edge springs back; 0: it can't be pulled beyond its edge. */
  bounceSeconds = 0;
  private ownContent: Node | null = null;
  private readonly ownOffset: Vec2 = { x: 0, y: 0 };
  private fingerId: number | null = null;
  private isDragging = false;
  private speed = 0;
  private recentMoves: { distance: number; age: number }[] = [];
  private motion: Motion | null = null;
  private readonly listeners = new Listeners<[ScrollEvent]>('scrolling');

  constructor() {
    super();
    addArranger(this.node, this);
  }

  /** The node that scrolls. Its parent is the visible area: by default the component's own node. */
  get content(): Node {
    if (!this.ownContent) this.content = new Node('content');
    return this.ownContent!;
  }
  set content(content: Node) {
    if (this.ownContent) removeArranger(this.ownContent, this);
    this.ownContent = content;
    if (!content.parent) this.node.add(content);
    this.visibleArea.getOrAdd(Mask);
    addArranger(content, this);
  }

  isContent(node: Node): boolean {
    return this.ownContent === node;
  }

  /** How far the content is scrolled from its upper left corner. */
  get offset(): Vec2 {
    this.arrange();
    return { ...this.ownOffset };
  }

  get maxOffset(): Vec2 {
    const content = this.ownContent;
    if (!content) return { x: 0, y: 0 };
    const { visibleArea } = this;
    return {
      x: Math.max(0, content.width * Math.abs(content.scaleX) - visibleArea.width),
      y: Math.max(0, content.height * Math.abs(content.scaleY) - visibleArea.height),
    };
  }

  /** Whether the view follows a finger, even if the finger hasn't moved yet. */
  get isHeld(): boolean {
    return this.fingerId !== null;
  }

  /** Scrolls at a steady speed, or at once if `seconds` is 0. */
  scrollTo(offset: Vec2, seconds = 0): void {
    const max = this.maxOffset[this.axis];
    const to = Math.min(max, Math.max(0, offset[this.axis]));
    this.speed = 0;
    this.motion = seconds > 0 ? { from: this.ownOffset[this.axis], to, seconds, time: 0, slowsDown: false } : null;
    if (!this.motion) this.setOffset(to);
  }

  onScroll(fn: (event: ScrollEvent) => void, owner: object): void {
    this.listeners.add(fn, owner);
  }

  override takesTouch(): boolean {
    return this.scrollable;
  }

  /** Whether a finger on the view starts to scroll it, having moved by `distance` since it went down. */
  startsScrolling(distance: Vec2): boolean {
    return this.scrollable && !this.isDragging && Math.abs(distance[this.axis]) > TAP_TOLERANCE;
  }

  /** Gets the events of a finger that went down inside the view, also on a button. `beginDrag` starts the scrolling. */
  override onTouch(phase: TouchPhase, touch: Touch): void {
    if (phase === 'start') {
      if (this.fingerId !== null) return;
      this.fingerId = touch.id;
      this.motion = null;
      this.speed = 0;
      this.recentMoves = [];
      return;
    }

    if (touch.id !== this.fingerId) return;
    if (phase === 'move') {
      if (this.isDragging) this.drag(touch);
      return;
    }

    this.fingerId = null;
    if (this.isDragging) this.releaseAtDragSpeed();
    this.isDragging = false;
    this.listeners.emit('touchUp');
  }

  /** Called when a finger starts to scroll, after all other nodes have lost that finger. */
  beginDrag(fingerId: number): void {
    this.fingerId = fingerId;
    this.isDragging = true;
    this.listeners.emit('began');
  }

  override update(dt: number): void {
    for (const move of this.recentMoves) move.age += dt;
    while (this.recentMoves.length > 0 && this.recentMoves[0]!.age > SPEED_SECONDS) this.recentMoves.shift();

    if (this.motion) this.continueMotion(this.motion, dt);
    else if (this.speed !== 0) this.continueGliding(dt);
  }

  private continueMotion(motion: Motion, dt: number): void {
    motion.time += dt;
    const roundingError = 1e-6;
    const timeShare = Math.min(1, motion.time / motion.seconds + roundingError);
    if (timeShare === 1) this.motion = null;
    const share = motion.slowsDown ? 1 - (1 - timeShare) ** 3 : timeShare;
    this.setOffset(motion.from + (motion.to - motion.from) * share);
  }

  private continueGliding(dt: number): void {
    const { axis } = this;
    const brakesPerSecond = this.isBeyondEdge() ? 30 : 3;
    this.speed *= (1 - this.brake) ** (dt * brakesPerSecond);
    if (Math.abs(this.speed) < MIN_SPEED || this.brake >= 1) this.speed = 0;
    this.setOffset(this.ownOffset[axis] + this.speed * dt);
    if (this.speed === 0) this.springBackIfBeyondEdge();
  }

  private isBeyondEdge(): boolean {
    // `maxOffset` lays out changed content, which moves resting content back to its edge at once, but not moving content
    const max = this.maxOffset[this.axis];
    const offset = this.ownOffset[this.axis];
    return offset < 0 || offset > max;
  }

  override onDisable(): void {
    this.fingerId = null;
    this.isDragging = false;
  }

  /** Moves the content to `offset`. Also called when the content or the component's node changes its size. */
  arrange(): void {
    const content = this.ownContent;
    if (!this.isValid || !content?.isValid) return;
    const { axis, ownOffset, visibleArea } = this;
    const max = this.maxOffset[axis];
    const isMoving = this.isDragging || this.motion !== null || this.speed !== 0;
    // only content that is dragged or moves by itself may be beyond its edge
    if (!isMoving) ownOffset[axis] = Math.min(max, Math.max(0, ownOffset[axis]));

    if (axis === 'x') {
      const areaLeft = -visibleArea.anchorX * visibleArea.width;
      const leftToAnchor = content.anchorX * content.width * content.scaleX;
      content.x = areaLeft + leftToAnchor - ownOffset.x;
    } else {
      const areaTop = (1 - visibleArea.anchorY) * visibleArea.height;
      const topToAnchor = (1 - content.anchorY) * content.height * content.scaleY;
      content.y = areaTop - topToAnchor + ownOffset.y;
    }
  }

  protected springBackIfBeyondEdge(): void {
    const offset = this.ownOffset[this.axis];
    const nearestEdge = Math.min(this.maxOffset[this.axis], Math.max(0, offset));
    if (nearestEdge !== offset) this.easeTo(nearestEdge, this.bounceSeconds);
  }

  protected easeTo(to: number, seconds: number): void {
    this.speed = 0;
    this.motion = { from: this.ownOffset[this.axis], to, seconds: Math.max(seconds, 1e-3), time: 0, slowsDown: true };
  }

  /** Called when a scrolling finger is lifted. `speed`: units per second, negative towards the start. */
  protected onRelease(speed: number): void {
    if (this.inertia && this.brake < 1) this.speed = speed;
    if (Math.abs(this.speed) < MIN_SPEED) this.speed = 0;
    if (this.speed === 0) this.springBackIfBeyondEdge();
  }

  private get visibleArea(): Node {
    return this.ownContent?.parent ?? this.node;
  }

  private drag({ at, moved }: Touch): void {
    const { axis, visibleArea } = this;
    const to = visibleArea.toLocal(at)[axis];
    const from = visibleArea.toLocal({ x: at.x - moved.x, y: at.y - moved.y })[axis];
    const distance = axis === 'x' ? from - to : to - from;
    this.recentMoves.push({ distance, age: 0 });
    this.setOffset(this.ownOffset[axis] + distance * (this.isBeyondEdge() ? PULL_SHARE : 1));
  }

  private releaseAtDragSpeed(): void {
    const seconds = Math.max(1 / 60, ...this.recentMoves.map((move) => move.age));
    const distance = this.recentMoves.reduce((sum, move) => sum + move.distance, 0);
    this.onRelease(distance / seconds);
  }

  private setOffset(to: number): void {
    const { axis, ownOffset } = this;
    const max = this.maxOffset[axis];
    const before = ownOffset[axis];
    const mayPassEdge = this.bounceSeconds > 0;
    const next = mayPassEdge ? to : Math.min(max, Math.max(0, to));
    const wouldPassEdge = next !== to;
    if (wouldPassEdge) this.speed = 0;
    if (next === before) return;

    ownOffset[axis] = next;
    this.arrange();
    this.listeners.emit('scrolling');
    if (before > 0 && next <= 0) this.listeners.emit(axis === 'x' ? 'left' : 'top');
    if (before < max && next >= max) this.listeners.emit(axis === 'x' ? 'right' : 'bottom');
  }
}
