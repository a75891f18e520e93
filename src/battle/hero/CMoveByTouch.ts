/** Lets one finger drag the hero, even from far away. Can start slow motion after the finger is lifted. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { Component, engine, type Rect, type Touch, type TouchEvents, type Vec2 } from '../../engine';
import { shellAds } from '../../platform/shellAds';
import { positionOnLayerOf } from '../contact/limits';
import { distance } from '../motion/headings';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

/** If the player drags the hero farther than this in one tick, an enemy on the way counts as touched, too. */
const SWEEP_FROM = 25;
/** Real seconds from lifting the finger until slow motion can begin. */
const SLOW_AFTER = 0.5;
/** If the battle layer's scale is below this, the finger's movement is converted into units of the layer. */
const RESCALE_BELOW = 0.95;
/** Values of `firstTouchId` if no finger drags the hero. `ANY_FINGER`: a finger that is already down may start to. */
const NO_FINGER = -1;
const ANY_FINGER = -2;

export class CMoveByTouch extends Component {
  /** Updated before the world (`CEntityWorld`). */
  static override order = -1001;

  /** If false, slow motion can begin as soon as `touchFalseTime` exceeds `SLOW_AFTER`. */
  touching = true;
  /** Seconds counted since `touching` became false. They may begin at `SLOW_AFTER`: see `onAppHidden`. */
  touchFalseTime = 0;

  private player!: CEntityPlayer;
  private firstTouchId = NO_FINGER;
  private isEnabled = false;
  /** How far to move the hero in the next `update`. The finger may move several times before that. */
  private pendingMove: Vec2 = { x: 0, y: 0 };
  private touchCall: (() => void) | null = null;

  override onLoad(): void {
    const events = this.node.events<TouchEvents>();
    events.on('touchStart', this.touchStartEvent, this);
    events.on('touchEnter', this.beginDrag, this);
    events.on('touchMove', this.touchMoveEvent, this);
    events.on('touchEnd', this.touchEndEvent, this);
    events.on('touchCancel', this.touchEndEvent, this);
    engine.app.onHide(this.onAppHidden, this);
  }

  /** Shows a banner ad, if there is a shell. The touch listeners are added in `onLoad`. */
  override onEnable(): void {
    shellAds()?.showBanner();
  }

  override onDisable(): void {
    shellAds()?.hideBanner();
  }

  /** If `onFirstTouch` is given, the next finger that goes down calls it; until then the hero can't be dragged. */
  init(player: CEntityPlayer, onFirstTouch: (() => void) | null = null): void {
    this.player = player;
    this.touchCall = onFirstTouch;
    this.touchAble = true;
    this.touching = true;
    GValue.EntityWorld.setTouching(true);
  }

  get touchAble(): boolean {
    return this.isEnabled;
  }
  set touchAble(able: boolean) {
    this.isEnabled = able;
    this.resume();
  }

  private get canDrag(): boolean {
    return this.isEnabled && !this.touchCall;
  }

  /** Lets a finger that is already down drag the hero, if dragging is allowed and no other finger does it. */
  resume(): void {
    if (this.canDrag && this.firstTouchId === NO_FINGER) this.firstTouchId = ANY_FINGER;
  }

  private touchStartEvent(touch: Touch): void {
    if (!this.isEnabled) return;
    const onFirstTouch = this.touchCall;
    // `beginDrag` does nothing while `touchCall` is set
    this.touchCall = null;
    this.beginDrag(touch);
    onFirstTouch?.();
  }

  private beginDrag({ id }: Touch): void {
    const isOtherFingerDragging = this.firstTouchId !== NO_FINGER && this.firstTouchId !== ANY_FINGER;
    if (!this.canDrag || isOtherFingerDragging) return;

    this.firstTouchId = id;
    this.player.node.events<HeroEvents>().emit('heroMoveStart');
    GValue.EntityWorld.setTouching(true);
    this.touching = true;
  }

  private touchMoveEvent(touch: Touch): void {
    if (this.firstTouchId === ANY_FINGER) this.beginDrag(touch);
    const { id, moved } = touch;
    if (id !== this.firstTouchId || !this.isEnabled) return;

    const world = GValue.EntityWorld;
    world.setTouching(true);
    const unitsPerPixel = GValue.MapScale < RESCALE_BELOW ? 1 / GValue.MapScale : 1;
    const factor = unitsPerPixel * world.playerSpeedFactor;
    this.pendingMove = { x: this.pendingMove.x + moved.x * factor, y: this.pendingMove.y + moved.y * factor };
  }

  private applyPendingMove(): void {
    const { pendingMove } = this;
    if (pendingMove.x === 0 && pendingMove.y === 0) return;
    this.pendingMove = { x: 0, y: 0 };

    const { node } = this.player;
    const from = { x: node.x, y: node.y };
    const to = { x: from.x + pendingMove.x, y: from.y + pendingMove.y };
    if (distance(from, to) > SWEEP_FROM) this.touchEnemyOnPath(from, to);
    const end = this.reachablePoint(from, to);
    node.x = end.x;
    node.y = end.y;
  }

  /** Called when a finger is lifted. Without `touch`, ends the drag although the finger may still be down. */
  touchEndEvent(touch?: Touch): void {
    if (!touch) {
      this.firstTouchId = NO_FINGER;
      GValue.EntityWorld.setTouching(false); // begins slow motion at once
      return;
    }

    const wasDragging = touch.id === this.firstTouchId;
    const wasDragPossible = this.firstTouchId === ANY_FINGER; // and still is, for another finger that is down
    if (!wasDragging && !wasDragPossible) return;
    if (wasDragging) this.firstTouchId = NO_FINGER;
    this.player.node.events<HeroEvents>().emit('onStopMoving');

    // `update` begins slow motion after `SLOW_AFTER` seconds
    this.touching = false;
    this.touchFalseTime = 0;
  }

  /** If the hero can be dragged, slow motion can begin at once when the player returns to the app. */
  private onAppHidden(): void {
    if (!this.canDrag) return;
    this.touching = false;
    this.touchFalseTime = SLOW_AFTER;
  }

  override update(dt: number): void {
    this.applyPendingMove();
    if (this.touching || this.player.isDead) return;
    this.touchFalseTime += dt;
    if (this.touchFalseTime > SLOW_AFTER) GValue.EntityWorld.setTouching(false);
  }

  /** Checks only one enemy on the path of a fast swipe, even if that enemy sleeps and others are awake. */
  private touchEnemyOnPath(from: Vec2, to: Vec2): void {
    const { Enemys, mapMgr } = GValue.EntityWorld;
    const { x, y } = mapMgr.mapTop;
    const hit = Enemys.find(({ isJustThrown, node, radius }) => {
      const centre = { x: node.x + x, y: node.y + y };
      return !isJustThrown && radius > 0 && distance(centre, nearestPointOnPath(centre, from, to)) <= radius;
    });
    if (hit) this.player.dieByEnemy(hit);
  }

  /** Returns `to`, or the last point before a block that is in the way. */
  private reachablePoint(from: Vec2, to: Vec2): Vec2 {
    let end = to;
    for (const { width, height, colCollider: collider } of GValue.EntityWorld.mapMgr.blockArr) {
      const isNearView = KVTools.isInSreen(collider.node.toWorld(), -width);
      if (!isNearView) continue;

      const centre = positionOnLayerOf(this.player.node, collider.node);
      const block = { x: centre.x - width / 2, y: centre.y - height / 2, width, height };
      // the scrolling map may have moved the block over the hero since the last tick
      const start = isInside(from, block) ? nearestPointOutside(block, from) : from;
      if (crossesOutline(start, end, block)) end = lastPointBefore(block, start, end);
    }
    return end;
  }
}

function nearestPointOnPath(point: Vec2, from: Vec2, to: Vec2): Vec2 {
  const path = { x: to.x - from.x, y: to.y - from.y };
  const dot = (point.x - from.x) * path.x + (point.y - from.y) * path.y;
  const share = dot / (path.x * path.x + path.y * path.y);
  const clampedShare = Math.min(Math.max(share, 0), 1);
  return { x: from.x + path.x * clampedShare, y: from.y + path.y * clampedShare };
}

const isInside = ({ x, y }: Vec2, box: Rect) =>
  x >= box.x && x <= box.x + box.width && y >= box.y && y <= box.y + box.height;

function nearestPointOutside({ x, y, width, height }: Rect, point: Vec2): Vec2 {
  const exits = [
    { x: x - 1, y: point.y },
    { x: x + width + 1, y: point.y },
    { x: point.x, y: y - 1 },
    { x: point.x, y: y + height + 1 },
  ];
  return exits.reduce((best, exit) => (distance(exit, point) < distance(best, point) ? exit : best));
}

/** Whether the path from `from` to `to` crosses an edge of the box; a path that stays inside does not. */
function crossesOutline(from: Vec2, to: Vec2, box: Rect): boolean {
  if (isInside(from, box) && isInside(to, box)) return false;

  // the path enters the box at `enter` and leaves it at `leave`: 0 is the start of the path, 1 its end
  let enter = 0;
  let leave = 1;
  const axes = [
    { start: from.x, end: to.x, low: box.x, high: box.x + box.width },
    { start: from.y, end: to.y, low: box.y, high: box.y + box.height },
  ];
  for (const { start, end, low, high } of axes) {
    const length = end - start;
    if (length === 0) {
      const isBesideBox = start < low || start > high;
      if (isBesideBox) return false;
      continue;
    }

    const atLow = (low - start) / length;
    const atHigh = (high - start) / length;
    enter = Math.max(enter, Math.min(atLow, atHigh));
    leave = Math.min(leave, Math.max(atLow, atHigh));
  }
  return enter <= leave;
}

/** Goes from `from` towards `to` in steps of one unit, and returns the last point before the box. */
function lastPointBefore(box: Rect, from: Vec2, to: Vec2): Vec2 {
  const length = distance(from, to);
  let last = from;
  for (let step = 1; step < length; step++) {
    const next = { x: from.x + ((to.x - from.x) * step) / length, y: from.y + ((to.y - from.y) * step) / length };
    if (isInside(next, box)) break;
    last = next;
  }
  return last;
}
