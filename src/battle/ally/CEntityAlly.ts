/** What all allies have in common: they come in, roam the view, grow strong with the hero, and leave with it or to become
 *  one with others. Nothing hurts them. Each ally adds its look, its entry and what it does besides. */
import { E_CTag } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { addImage, addNode } from '../../common/widgets/parts';
import { act, type Color, Node, type Skeleton, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { addCollider, circle } from '../contact/addCollider';
import { pointAlong, rotationFromUp, subtract } from '../motion/headings';
import { Roaming } from '../motion/Roaming';
import { CEntityBase } from '../world/CEntityBase';
import type { Ally, AllyRow } from './allies';
import { arrival, wayIn } from './entry';
import { KnifeRing, type KnifeRingRow } from './KnifeRing';

/** Of the body that walls and the edges of the view hold back. */
const RADIUS = 30;
const SHADOW: Vec2 = { x: 10, y: -10 };
/** How far behind its place an ally appears. */
const RUN_UP = 300;
/** Units per second past the edge of the view. */
const LEAVE = 3000;
/** How far the glow of an ally without knives reaches. */
const GLOW = 40;

export interface AllyLook {
  /** Frames of the game's atlas: the body, its shadow, and what it becomes when it merges. */
  body: string;
  shadow: string;
  white?: string;
  /** Of its trail. */
  color?: Color;
  /** The knives of its ring. */
  knives?: string;
  /** Shows that it is about to throw: "hide" and "show". */
  charge?: string;
  /** Where its shots fly. */
  air?: { layer: 'mapWall' | 'playerNode'; z: number };
  /** Frames until it follows the hero out of the stage, and until its trail shows then. */
  leaves: number;
  trails: number;
  /** Range of the factor that bends its way when it bounces. */
  stretch?: readonly [least: number, most: number];
}

export abstract class CEntityAlly<Row extends AllyRow & { speedMove: number } = AllyRow & { speedMove: number }>
  extends CEntityBase
  implements Ally
{
  data!: Row;
  protected abstract readonly look: AllyLook;

  stateStrong = 0;
  /** It neither roams nor attacks: it still comes in, or others move it. */
  stopMove = true;
  /** All that is seen of it. */
  protected readonly node_parent = addNode(this.node, 'parent');
  protected readonly node_shadow = addNode(this.node_parent, 'shadow', SHADOW);
  protected node_tail!: Node;
  protected node_body!: Node;
  private node_strong!: Node;
  protected ring: KnifeRing | null = null;
  protected charge!: Skeleton;
  protected roaming!: Roaming;
  /** Holds what it has in the air, which goes with it. */
  protected readonly air = new Node('air');

  init(row: AllyRow, merge: boolean, at: Vec2): void {
    this.data = row as Row;
    this.create();
    this.comeIn(merge, at);
  }
  protected abstract comeIn(merge: boolean, at: Vec2): void;

  /** From back to front. */
  private create(): void {
    const { body, shadow, color, knives, charge, air, stretch } = this.look;
    if (knives) {
      this.ring = new KnifeRing(this.data as AllyRow as KnifeRingRow, knives);
      this.node_shadow.add(this.ring.shadow);
      this.node_parent.add(this.ring.node);
    }
    addImage(this.node_shadow, shadow);
    this.node_strong = addImage(this.node_parent, 'strongDW', { name: 'strong', opacity: 0 });
    const reach = this.data.knifeRadius ?? GLOW;
    this.node_strong.scaleX = this.node_strong.scaleY = (2 * reach) / (0.7 * this.node_strong.width + 0.1);
    this.node_tail = addImage(this.node_parent, 'ft1', { anchorY: 1 });
    if (color) this.node_tail.color = color;
    this.node_body = addImage(this.node_parent, body);
    if (charge) this.charge = GFunc.create_skel(addNode(this.node_parent, 'charge'), charge, 'hide');
    if (air) GValue.EntityWorld.addEntitySys[air.layer].add(this.air, air.z);

    // among the enemies for the sake of walls and blocks; what cuts it there has no effect
    const collider = addCollider(this.node, 'enemy', circle(RADIUS), E_CTag.Friend);
    this.roaming = new Roaming(this.node, collider.node, { x: 0, y: 1 }, stretch);
  }

  /** Flies in over an edge of the view, see entry.ts, and begins to roam. `turns`: frames until it stands upright. */
  protected flyIn(side: number, depth: number, aside = 0, turns = 5): void {
    const { node, node_tail: tail, ring } = this;
    const heading = wayIn(side);
    const to = arrival(node.parent!, side, depth, aside);
    this.roaming.heading = heading;
    Object.assign(node, pointAlong(to, heading, -RUN_UP), { rotation: rotationFromUp(heading) });
    ring?.fold();
    const arrive = () => {
      tail.run(act.scaleTo(5 * frameTime, 0), act.set({ opacity: 0 }));
      ring?.open();
    };
    node.run(act.moveTo(20 * frameTime, to.x, to.y), arrive, act.rotateTo(turns * frameTime, 0), () =>
      this.setStopMove(false),
    );
  }

  /** The stage still runs, and the hero lives. */
  get fighting(): boolean {
    const { m_gameOver, player } = GValue.EntityWorld;
    return !m_gameOver && !player.isDead;
  }

  override updateGameLogic(dt: number): void {
    this.ring?.spin(dt * (this.stateStrong ? GValue.StrongRT : 1));
    this.moveShots(dt);
    if (!this.stopMove && this.fighting) this.act(dt);
  }
  /** What is in the air flies on, whatever becomes of the ally. */
  protected moveShots(_dt: number): void {}
  /** While nothing holds it. */
  protected act(dt: number): void {
    this.roaming.step(dt, this.data.speedMove);
  }

  setStopMove(stop: boolean): void {
    this.stopMove = stop;
  }

  enterStrong(level: number): void {
    this.stateStrong = level;
    this.node_strong.opacity = level ? 255 : 0;
  }

  // --- The two ways out

  moveToPos(at: Vec2): void {
    const { node, node_tail: tail, look } = this;
    // what is left of its entry, too
    node.stop();
    this.setStopMove(true);
    this.ring?.close();
    if (look.white) {
      const white = addImage(this.node_parent, look.white, { opacity: 0 });
      white.run(act.fadeTo(8 * frameTime, 255));
    }
    tail.stop();
    tail.opacity = 255;
    tail.run(act.scaleTo(6 * frameTime, 1));
    node.run(
      act.rotateTo(3 * frameTime, rotationFromUp(subtract(at, node))),
      act.moveTo(5 * frameTime, at.x, at.y),
      act.fadeTo(3 * frameTime, 0),
      () => this.removeSelf(),
    );
  }

  private removeSelf(): void {
    for (const kind of GValue.EntityWorld.allies)
      for (const [id, ally] of kind) if ((ally as Ally) === this) kind.delete(id);
    this.node.destroy();
  }

  override onDestroy(): void {
    this.air.destroy();
  }

  moveOut(from: Vec2, to: Vec2, aside: Vec2, angle: number): void {
    const { leaves, trails } = this.look;
    const start = { x: from.x + aside.x, y: from.y + aside.y };
    const way = Math.hypot(to.x - start.x, to.y - start.y);
    this.ring?.close();
    this.node.run(
      act.wait(leaves * frameTime),
      act.together(act.moveTo(5 * frameTime, start.x, start.y), act.rotateTo(5 * frameTime, angle)),
      act.moveTo(way / LEAVE, to.x, to.y),
    );
    this.node_tail.run(
      act.wait(trails * frameTime),
      act.set({ opacity: 255 }),
      act.scaleTo(4 * frameTime, 1, 4.2),
      act.scaleTo(2 * frameTime, 1, 0.7),
      act.fadeTo(frameTime, 0),
    );
  }
}
