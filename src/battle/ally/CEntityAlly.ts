/** What all allies have in common: they fly in, roam the view, grow strong with the hero, and leave with it or to become
 *  one with others. Nothing hurts them. */
import { E_CTag } from '../../common/CommonEnum';
import { actionFrameTime as f } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { act, Node, type Vec2 } from '../../engine';
import { addCollider } from '../contact/addCollider';
import { along, minus } from '../enemy/headings';
import { Roaming } from '../enemy/Roaming';
import { CEntityBase } from '../world/CEntityBase';
import { addPicture } from '../world/picture';
import { rotationUpward } from '../world/upward';
import type { Ally, AllyRow } from './allies';
import type { KnifeRing } from './KnifeRing';

/** Of the body that walls and the edges of the view hold back. */
const RADIUS = 30;
const SHADOW: Vec2 = { x: 10, y: -10 };
/** How far behind its place an ally appears. */
const RUN_UP = 300;
/** Units per second past the edge of the view. */
const LEAVE = 3000;

export interface AllyLook {
  /** Frames of the game's atlas: the body, its shadow, its trail, and what it becomes when it merges. */
  body: string;
  shadow: string;
  tail: string;
  white: string;
  /** Frames until it follows the hero out of the stage, and until its trail shows then. */
  leaves: number;
  trails: number;
  /** Range of the factor that bends its way when it bounces. */
  stretch?: readonly [least: number, most: number];
}

export abstract class CEntityAlly extends CEntityBase implements Ally {
  abstract data: AllyRow & { readonly speedMove: number };
  protected abstract readonly look: AllyLook;

  stateStrong = 0;
  /** It does not roam: it still comes in, or others move it. */
  stopMove = true;
  /** All that is seen of it. */
  protected node_parent!: Node;
  protected node_tail!: Node;
  private node_strong!: Node;
  private ring: KnifeRing | null = null;
  private roaming!: Roaming;
  /** What it has put on other layers: it goes with the ally. */
  protected readonly outside: Node[] = [];

  abstract init(row: AllyRow, merge: boolean, at: Vec2): void;

  /** From back to front. */
  protected create(heading: Vec2, ring: KnifeRing | null): void {
    const { body, shadow, tail, stretch } = this.look;
    this.ring = ring;
    this.node_parent = new Node('parent');
    this.node.add(this.node_parent);
    const ground = Object.assign(new Node('shadow'), SHADOW);
    this.node_parent.add(ground);
    if (ring) {
      ground.add(ring.shadow);
      this.node_parent.add(ring.node);
    }
    addPicture(ground, shadow);
    this.node_strong = addPicture(this.node_parent, 'strongDW', 0, 'strong');
    this.node_strong.opacity = 0;
    if (ring) this.node_strong.scaleX = this.node_strong.scaleY = ring.glow(this.node_strong.width);
    this.node_tail = addPicture(this.node_parent, tail);
    this.node_tail.anchorY = 1;
    addPicture(this.node_parent, body);

    // among the enemies for the sake of walls and blocks; what cuts it there has no effect
    const shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: RADIUS } as const;
    const collider = addCollider(this.node, 'enemy', shape, E_CTag.Friend);
    this.roaming = new Roaming(this.node, collider.node, heading, stretch);
  }

  /** Arrives at a place of its layer and begins to roam. */
  protected flyIn(to: Vec2, heading: Vec2): void {
    const { node, node_tail: tail, ring } = this;
    Object.assign(node, along(to, heading, -RUN_UP), { rotation: rotationUpward(heading) });
    ring?.fold();
    const arrive = () => {
      tail.run(act.sequence(act.scaleTo(5 * f, 0), act.set({ opacity: 0 })));
      ring?.open();
    };
    const roam = () => this.setStopMove(false);
    node.run(act.sequence(act.moveTo(20 * f, to.x, to.y), act.call(arrive), act.rotateTo(5 * f, 0), act.call(roam)));
  }

  override updateGameLogic(dt: number): void {
    this.ring?.spin(dt * (this.stateStrong ? GValue.StrongRT : 1));
    const world = GValue.EntityWorld;
    if (!this.stopMove && !world.m_gameOver && !world.player.isDead) this.roaming.step(dt, this.data.speedMove);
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
    const { node, node_tail: tail } = this;
    // what is left of its entry, too
    node.stop();
    this.setStopMove(true);
    this.ring?.close();
    const white = addPicture(this.node_parent, this.look.white);
    white.opacity = 0;
    white.run(act.fadeTo(8 * f, 255));
    tail.stop();
    tail.opacity = 255;
    tail.run(act.scaleTo(6 * f, 1));
    node.run(
      act.sequence(
        act.rotateTo(3 * f, rotationUpward(minus(at, node))),
        act.moveTo(5 * f, at.x, at.y),
        act.fadeTo(3 * f, 0),
        act.call(() => this.removeSelf()),
      ),
    );
  }

  private removeSelf(): void {
    for (const kind of GValue.EntityWorld.allies)
      for (const [id, ally] of kind) if ((ally as Ally) === this) kind.delete(id);
    this.node.destroy();
  }

  override onDestroy(): void {
    for (const node of this.outside) node.destroy();
  }

  moveOut(from: Vec2, to: Vec2, aside: Vec2, angle: number): void {
    const { leaves, trails } = this.look;
    const start = { x: from.x + aside.x, y: from.y + aside.y };
    const way = Math.hypot(to.x - start.x, to.y - start.y);
    this.ring?.close();
    this.node.run(
      act.sequence(
        act.wait(leaves * f),
        act.together(act.moveTo(5 * f, start.x, start.y), act.rotateTo(5 * f, angle)),
        act.moveTo(way / LEAVE, to.x, to.y),
      ),
    );
    this.node_tail.run(
      act.sequence(
        act.wait(trails * f),
        act.set({ opacity: 255 }),
        act.scaleTo(4 * f, 1, 4.2),
        act.scaleTo(2 * f, 1, 0.7),
        act.fadeTo(f, 0),
      ),
    );
  }
}
