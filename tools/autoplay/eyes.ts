/** What somebody sees who looks at the screen: bodies with their outlines, and the cards that lie over the game. */
import { CEntityDWLaserTarget } from '../../src/battle/boss/CEntityDWLaserTarget';
import { bossOfCollider, lastingDamageTarget } from '../../src/battle/contact/hits';
import { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { E_CTag } from '../../src/common/CommonEnum';
import { Collider, type Node, Sprite, type Vec2 } from '../../src/engine';
import { Body } from '../../src/engine/collision/body';
import { construct } from '../../src/engine/node/Component';
import type { Finger } from './Finger';
import { Motion } from './Motion';
import { marks } from './marks';

/** What the player needs of the phone while it only looks and drags. */
export type Watch = Pick<Finger, 'engine' | 'seconds' | 'gameSeconds'>;

/** A mark announces a strike, and an unarmed hazard does no harm yet, or no more; all else is as it says. */
export type Kind = 'enemy' | 'boss' | 'hazard' | 'unarmed' | 'mark' | 'wall' | 'loot' | 'cage';
export interface Thing {
  kind: Kind;
  body: Body;
  motion: Motion;
  /** It can be cut, and that takes something from it. */
  isPrey: boolean;
}
export interface Sight {
  things: Thing[];
  /** Cards that want an answer, the topmost last. */
  cards: Node[];
  /** Number of nodes, seen or not; the parts of what is switched off are left out. */
  nodes: number;
}

const isCard = ({ name }: Node) => name.startsWith('Panel') || name === 'bossTips' || name === 'GuideUI';

/** Bodies that only feel walls, allies, and what has broken off a snake: nobody minds them. */
const harmless: readonly number[] = [E_CTag.Boss_Parent, E_CTag.Boss_Circle, E_CTag.Friend, E_CTag.Boss_SnakeDie];

/** What a collider stands for; null for what is neither hunted nor feared nor in the way. */
function kindOf({ node, tag, enabled }: Collider): Kind | null {
  if (node.group === 'otherKnife') return enabled && tag !== 0 ? 'hazard' : 'unarmed';
  if (!enabled) return null;
  switch (node.group) {
    case 'enemy': {
      const enemy = node.parent?.get(EntityEnemy);
      // whoever belongs to a ring is a part of a boss
      if (enemy) return enemy.isItem ? 'boss' : 'enemy';
      return tag === 0 || harmless.includes(tag) ? null : 'boss';
    }
    case 'default':
      // the young of a splitter, which fly where no knife can touch them
      return node.parent?.get(EntityEnemy) ? 'enemy' : null;
    case 'landKnife':
      // above 0 it belongs to somebody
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

/** Whether a cut takes something from that part of a boss: armour and dead parts only ring. */
function isWounded(part: Collider): boolean {
  if (part.node.parent?.get(EntityEnemy)) return true;
  const boss = bossOfCollider(part);
  if (!boss || boss.isDead || lastingDamageTarget(part) === null) return false;
  const target = part.node.get(CEntityDWLaserTarget);
  return !target || boss.getListDWLasterTarget(part.node.toWorld(), 1).includes(target);
}

/** Seconds for which a mark is remembered: some go before the strike comes. */
const MEMORY = 0.5;
/** What a boss lifts faster than this, in units a second, comes down again within so many seconds. */
const LIFTED = 350;
const FALLS = 2.5;
/** It strikes so much deeper than it hung. */
const DEEPER = 50;
/** Share of its light from which on a thing is noticed. */
const SEEN = 0.15;

export class Eyes {
  private last = new Map<Node, Motion>();
  /** Where fists and heads of bosses were before they went up. */
  private readonly lifted = new Map<Collider, { from: Motion; since: number }>();
  private lastLook = 0;
  /** Marks, and when they were last seen. */
  private readonly remembered = new Map<Node, { mark: Thing; seen: number }>();

  constructor(private readonly phone: Watch) {}

  look(): Sight {
    const { engine, gameSeconds: seconds } = this.phone;
    const sight: Sight = { things: [], cards: [], nodes: 0 };
    const motions = new Map<Node, Motion>();
    const passed = seconds - this.lastLook;
    const notice = (kind: Kind, collider: Collider) => {
      const body = new Body(collider);
      if (!body.updateShape() || !this.isOnScreen(body)) return;
      const motion = new Motion(body, this.last.get(collider.node), passed);
      motions.set(collider.node, motion);
      const isPrey = collider.node.group === 'enemy' && (kind === 'enemy' || isWounded(collider));
      const thing: Thing = { kind, body, motion, isPrey };
      sight.things.push(thing);
      if (kind === 'mark') this.remembered.set(collider.node, { mark: thing, seen: seconds });
      if (kind !== 'boss') return;
      const below = this.placeBelow(collider, this.last.get(collider.node), motion, passed);
      if (below) sight.things.push({ kind: 'mark', ...below, isPrey: false });
    };
    const see = (node: Node, light: number) => {
      sight.nodes++;
      if (!node.active) return;
      if (isCard(node)) sight.cards.push(node);
      const shown = (light * node.opacity) / 255;
      const collider = node.get(Collider);
      const kind = collider && kindOf(collider);
      // walls have no picture of their own
      if (kind && (shown > SEEN || kind === 'wall')) notice(kind, collider);
      const strike = shown > SEEN && (marks[node.get(Sprite)?.frame?.name ?? ''] ?? marks[node.name]);
      const shape = strike ? strike(node) : null;
      if (shape) notice('mark', Object.assign(construct(Collider, node) as Collider, { shape }));
      for (const child of node.children) see(child, shown);
    };
    see(engine.scenes.root, 1);
    for (const [node, { mark, seen }] of this.remembered) {
      if (seconds > seen + MEMORY) this.remembered.delete(node);
      else if (seen < seconds) sight.things.push(mark);
    }
    this.last = motions;
    this.lastLook = seconds;
    return sight;
  }

  /** Where a part of a boss will strike when it comes down again; null while it is not up. */
  private placeBelow(part: Collider, before: Motion | undefined, { at }: Motion, passed: number) {
    const { gameSeconds: seconds } = this.phone;
    const rises = before && before.velocity.y < LIFTED && at.y - before.at.y > LIFTED * passed;
    if (rises && !this.lifted.has(part)) this.lifted.set(part, { from: before, since: this.lastLook });
    const up = this.lifted.get(part);
    if (!up) return null;
    const { from, since } = up;
    // it has gone on with its boss meanwhile
    const x = from.at.x + from.velocity.x * (seconds - since);
    if (seconds > since + FALLS || at.y < from.at.y + LIFTED * passed) {
      this.lifted.delete(part);
      return null;
    }
    const body = new Body(part);
    body.updateShape();
    Object.assign(body, { x, y: from.at.y, radius: body.radius && body.radius + DEEPER });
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

/** How far a point will be from the thing's outline after so many seconds; negative inside. */
export function outlineDistance({ body, motion }: Thing, point: Vec2, seconds = 0): number {
  const { x, y } = motion.seenFrom(point, seconds);
  if (body.radius > 0) return Math.hypot(x, y) - body.radius;
  const { ux, uy, vx, vy } = body;
  const area = ux * vy - uy * vx;
  // in units of the half edges
  const s = (x * vy - y * vx) / area;
  const t = (ux * y - uy * x) / area;
  if (Math.abs(s) < 1 && Math.abs(t) < 1) {
    const size = Math.abs(area);
    return -Math.min(((1 - Math.abs(s)) * size) / Math.hypot(vx, vy), ((1 - Math.abs(t)) * size) / Math.hypot(ux, uy));
  }
  const hold = (share: number) => Math.max(-1, Math.min(1, share));
  return Math.hypot(x - hold(s) * ux - hold(t) * vx, y - hold(s) * uy - hold(t) * vy);
}

/** Whether somebody who looks finds the node: it and all it lies in are there and hardly let anything through. */
export function isVisible(node: Node | null | undefined): node is Node {
  let opacity = 1;
  for (let one: Node | null | undefined = node; one; one = one.parent) {
    if (!one.active) return false;
    opacity *= one.opacity / 255;
  }
  return node?.inScene === true && opacity > 0.9;
}

/** The first node below with one of the names, in the order of the names, that can be seen. */
export function find(root: Node, ...names: string[]): Node | null {
  for (const name of names) {
    const found = below(root, name);
    if (found) return found;
  }
  return null;
}
function below(root: Node, name: string): Node | null {
  for (const child of root.children) {
    if (!child.active) continue;
    const found = child.name === name && isVisible(child) ? child : below(child, name);
    if (found) return found;
  }
  return null;
}
