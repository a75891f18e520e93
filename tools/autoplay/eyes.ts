/** Finds what the automatic player notices: enemies, dangers and other things with their outlines, and popups. */
import { CEntityDWLaserTarget } from '../../src/battle/boss/CEntityDWLaserTarget';
import { bossOfCollider, lastingDamageTarget } from '../../src/battle/contact/hits';
import { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { E_CTag } from '../../src/common/CommonEnum';
import { Collider, type Node, Sprite, type Vec2 } from '../../src/engine';
import { Body } from '../../src/engine/collision/body';
import { createComponent } from '../../src/engine/node/Component';
import type { Finger } from './Finger';
import { type Course, Motion, shortestTurn } from './Motion';
import { type Fan, fans, marks } from './marks';

/** What is needed to look at the screen and to drag the hero: the engine and the clocks. */
export type Viewer = Pick<Finger, 'engine' | 'seconds' | 'gameSeconds'>;

/** Kinds of things in the view. A `mark` is where an attack may hit; an `unarmed` hazard does no harm now. */
export type Kind = 'enemy' | 'boss' | 'hazard' | 'unarmed' | 'mark' | 'wall' | 'loot' | 'cage';
export interface Thing {
  kind: Kind;
  body: Body;
  motion: Motion;
  /** Whether this is an enemy that knives can touch, or a part of a boss that the hero should attack. */
  isAttackable: boolean;
  /** The whole area of a mark that announces a turning beam. */
  fan?: Fan | undefined;
}
export interface Sight {
  things: Thing[];
  /** Active nodes that may show a popup (see `isPopup`), the topmost last. */
  popups: Node[];
  /** Number of nodes in the scene, visible or not, but without the children of inactive nodes. */
  nodes: number;
}

const isPopup = ({ name }: Node) => name.startsWith('Panel') || name === 'bossTips' || name === 'GuideUI';

/** Tags of harmless colliders: allies, dead segments of a snake, and the circles with which bosses bounce off walls. */
const harmlessTags: readonly number[] = [E_CTag.Boss_Parent, E_CTag.Boss_Circle, E_CTag.Friend, E_CTag.Boss_SnakeDie];

/** The kind of thing that a collider belongs to; null if the player can ignore it. */
function kindOf({ node, tag, enabled }: Collider): Kind | null {
  // a collider of this group can kill the hero by touch, but with tag 0 it is harmless for now
  if (node.group === 'otherKnife') return enabled && tag !== 0 ? 'hazard' : 'unarmed';
  if (!enabled) return null;
  switch (node.group) {
    case 'enemy': {
      const enemy = node.parent?.get(EntityEnemy);
      // the members of the boss Circle count as its parts
      if (enemy) return enemy.isItem ? 'boss' : 'enemy';
      return tag === 0 || harmlessTags.includes(tag) ? null : 'boss';
    }
    case 'default':
      // 'enemy': a small one that flies out of an enemy that has split, and that knives can't touch yet
      return node.parent?.get(EntityEnemy) ? 'enemy' : null;
    case 'landKnife':
      // a knife with a tag above 0 belongs to somebody
      return tag > 0 ? null : 'loot';
    case 'prop':
      return 'loot';
    case 'cage':
      return 'cage';
    case 'wall':
    case 'block':
      return 'wall';
    default:
      return null;
  }
}

/** Whether to attack this part of a boss: armour and dead parts lose no blood. */
function canBeHurt(part: Collider): boolean {
  if (part.node.parent?.get(EntityEnemy)) return true;
  const boss = bossOfCollider(part);
  if (!boss || boss.isDead || lastingDamageTarget(part) === null) return false;
  const target = part.node.get(CEntityDWLaserTarget);
  return !target || boss.getListDWLasterTarget(part.node.toWorld(), 1).includes(target);
}

/** Seconds of game time for which a warning sign is remembered, since some disappear before the attack comes. A fan
 *  disappears when its beam begins to turn, and that takes up to a second. */
const MARK_SECONDS = 0.5;
const FAN_SECONDS = 1;
/** A part of a boss that rises faster than this, in units per second, is expected to come down within FALL_SECONDS. */
const RISE_SPEED = 350;
const FALL_SECONDS = 2.5;
/** Added to the radius of the area where a round part of a boss is expected to come down. */
const EXTRA_RADIUS = 50;
/** A thing must be more opaque than this (from 0 to 1) to be noticed, unless it is a wall. */
const LEAST_OPACITY = 0.15;

export class Eyes {
  private last = new Map<Node, Motion>();
  /** Parts of bosses that are expected to come down again: how they moved before they rose, and when they rose. */
  private readonly risen = new Map<Collider, { from: Motion; since: number }>();
  private lastLook = 0;
  /** Signs that announce an attack, and when they were last seen. */
  private readonly remembered = new Map<Node, { mark: Thing; seen: number }>();

  private readonly knowsFans: boolean;

  /** `knowsFans`: whether it notices the whole area where a beam will turn, instead of where the beam begins. */
  constructor(
    private readonly phone: Viewer,
    { knowsFans = false } = {},
  ) {
    this.knowsFans = knowsFans;
  }

  look(): Sight {
    const { engine, gameSeconds: seconds } = this.phone;
    const sight: Sight = { things: [], popups: [], nodes: 0 };
    const motions = new Map<Node, Motion>();
    const passed = seconds - this.lastLook;

    const notice = (kind: Kind, collider: Collider) => {
      const body = new Body(collider);
      if (!body.updateShape() || !this.isOnScreen(body)) return;
      const motion = new Motion(body, this.last.get(collider.node), passed);
      motions.set(collider.node, motion);
      const isAttackable = collider.node.group === 'enemy' && (kind === 'enemy' || canBeHurt(collider));
      const fan = this.knowsFans && kind === 'mark' ? fans[collider.node.name]?.(collider.node) : undefined;
      const thing: Thing = { kind, body, motion, isAttackable, fan };
      sight.things.push(thing);
      if (kind === 'mark') this.remembered.set(collider.node, { mark: thing, seen: seconds });

      if (kind !== 'boss') return;
      const landingArea = this.trackLandingArea(collider, this.last.get(collider.node), motion, passed);
      if (landingArea) sight.things.push({ kind: 'mark', ...landingArea, isAttackable: false });
    };
    const search = (node: Node, parentOpacity: number) => {
      sight.nodes++;
      if (!node.active) return;
      if (isPopup(node)) sight.popups.push(node);

      const opacity = (parentOpacity * node.opacity) / 255;
      const collider = node.get(Collider);
      const kind = collider && kindOf(collider);
      // a wall stops the hero even while it is invisible
      if (kind && (opacity > LEAST_OPACITY || kind === 'wall')) notice(kind, collider);

      const hitAreaOf = opacity > LEAST_OPACITY && (marks[node.get(Sprite)?.frame?.name ?? ''] ?? marks[node.name]);
      const shape = hitAreaOf ? hitAreaOf(node) : null;
      if (shape) notice('mark', Object.assign(createComponent(Collider, node) as Collider, { shape }));

      for (const child of node.children) search(child, opacity);
    };
    search(engine.scenes.root, 1);

    for (const [node, { mark, seen }] of this.remembered) {
      if (seconds > seen + (mark.fan ? FAN_SECONDS : MARK_SECONDS)) this.remembered.delete(node);
      else if (seen < seconds) sight.things.push(mark);
    }
    this.last = motions;
    this.lastLook = seconds;
    return sight;
  }

  /** Remembers when this part of a boss rises. Returns the area where it may soon come down; null if there is none. */
  private trackLandingArea(part: Collider, before: Motion | undefined, { at }: Motion, passed: number) {
    const { gameSeconds: seconds } = this.phone;
    const beginsToRise = before && before.velocity.y < RISE_SPEED && at.y - before.at.y > RISE_SPEED * passed;
    if (beginsToRise && !this.risen.has(part)) this.risen.set(part, { from: before, since: this.lastLook });
    const rise = this.risen.get(part);
    if (!rise) return null;

    const { from, since } = rise;
    // the part is expected to move on sideways as it did before it rose
    const x = from.at.x + from.velocity.x * (seconds - since);
    const isDown = at.y < from.at.y + RISE_SPEED * passed;
    if (isDown || seconds > since + FALL_SECONDS) {
      this.risen.delete(part);
      return null;
    }

    const body = new Body(part);
    body.updateShape();
    Object.assign(body, { x, y: from.at.y, radius: body.radius && body.radius + EXTRA_RADIUS });
    return { body, motion: new Motion(body) };
  }

  private isOnScreen({ x, y, boundsHalfWidth, boundsHalfHeight }: Body): boolean {
    const { width, height } = this.phone.engine.view;
    return (
      x + boundsHalfWidth > 0 &&
      x - boundsHalfWidth < width &&
      y + boundsHalfHeight > 0 &&
      y - boundsHalfHeight < height
    );
  }
}

/** Distance between a point and the outline of a thing as it will be after `seconds`; negative inside. */
export function outlineDistance({ body, motion }: Thing, point: Vec2, seconds = 0, course?: Course): number {
  const { x, y } = motion.relativePositionOf(point, seconds, course);
  if (body.radius > 0) return Math.hypot(x, y) - body.radius;

  const { ux, uy, vx, vy } = body;
  const area = ux * vy - uy * vx;
  // the point in units of half the width (s) and half the height (t): inside, both are between -1 and 1
  const s = (x * vy - y * vx) / area;
  const t = (ux * y - uy * x) / area;
  if (Math.abs(s) < 1 && Math.abs(t) < 1) {
    const size = Math.abs(area);
    return -Math.min(((1 - Math.abs(s)) * size) / Math.hypot(vx, vy), ((1 - Math.abs(t)) * size) / Math.hypot(ux, uy));
  }
  const clamp = (share: number) => Math.max(-1, Math.min(1, share));
  return Math.hypot(x - clamp(s) * ux - clamp(t) * vx, y - clamp(s) * uy - clamp(t) * vy);
}

/** Distance between a point and the nearer side of a fan, measured along a circle round its tip; negative inside. */
export function fanDistance({ tip, direction, halfAngle }: Fan, point: Vec2): number {
  const [x, y] = [point.x - tip.x, point.y - tip.y];
  return Math.hypot(x, y) * (Math.abs(shortestTurn(Math.atan2(y, x) - direction)) - halfAngle);
}

/** Whether the node is in the scene, active and nearly opaque, together with all its parents. */
export function isVisible(node: Node | null | undefined): node is Node {
  let opacity = 1;
  for (let one: Node | null | undefined = node; one; one = one.parent) {
    if (!one.active) return false;
    opacity *= one.opacity / 255;
  }
  return node?.inScene === true && opacity > 0.9;
}

/** The first visible node below `root` that has the first name; if there is none, the second name, and so on. */
export function findVisible(root: Node, ...names: string[]): Node | null {
  for (const name of names) {
    const found = findVisibleBelow(root, name);
    if (found) return found;
  }
  return null;
}
function findVisibleBelow(root: Node, name: string): Node | null {
  for (const child of root.children) {
    if (!child.active) continue;
    const found = child.name === name && isVisible(child) ? child : findVisibleBelow(child, name);
    if (found) return found;
  }
  return null;
}
