/** Base class of allies: they roam the view, become strong when the hero does, and can't be hurt. Each ally
 *  adds its look and its entry, and some add shots. */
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
import { entryGoal, entryHeading } from './entry';
import { KnifeRing, type KnifeRingRow } from './KnifeRing';

/** Radius of the body. While the ally roams, its body bounces off walls, blocks and the edges of the view. */
const RADIUS = 30;
const SHADOW_OFFSET: Vec2 = { x: 10, y: -10 };
const ENTRY_DISTANCE = 300;
/** Speed at which an ally flies out of the view after a won stage, in units per second. */
const LEAVE_SPEED = 3000;
/** Radius of the glow in the strong state, for allies without a knife ring. */
const GLOW_RADIUS = 40;

export interface AllyLook {
  /** Images of the game's atlas: the body, its shadow, and a white body for when three allies merge. */
  body: string;
  shadow: string;
  white?: string;
  trailColor?: Color;
  /** Image of the knives, for allies with a knife ring. */
  knives?: string;
  /** Skeleton that announces a throw. Its animations are "hide" and "show". */
  charge?: string;
  shotLayer?: { layer: 'mapWall' | 'playerNode'; z: number };
  /** Animation frames from the call of `moveOut` until the ally begins to move, and until its trail appears. */
  framesUntilLeaving: number;
  framesUntilTrail: number;
  /** Range of a random factor that decides at which angle the ally bounces: see `Roaming`. */
  stretchAtBounce?: readonly [least: number, most: number];
}

export abstract class CEntityAlly<Row extends AllyRow & { speedMove: number } = AllyRow & { speedMove: number }>
  extends CEntityBase
  implements Ally
{
  data!: Row;
  protected abstract readonly look: AllyLook;

  stateStrong = 0;
  /** If true, the ally neither roams nor begins to charge a throw, for example while it is still coming in. */
  stopMove = true;
  /** Parent of all visible parts of the ally, except its shots. */
  protected readonly node_parent = addNode(this.node, 'parent');
  protected readonly node_shadow = addNode(this.node_parent, 'shadow', SHADOW_OFFSET);
  protected node_tail!: Node;
  protected node_body!: Node;
  private node_strong!: Node;
  protected ring: KnifeRing | null = null;
  protected charge!: Skeleton;
  protected roaming!: Roaming;
  /** Parent of the ally's shots, so that they are removed together with the ally. */
  protected readonly shotsNode = new Node('air');

  init(row: AllyRow, merge: boolean, at: Vec2): void {
    this.data = row as Row;
    this.addParts();
    this.comeIn(merge, at);
  }
  protected abstract comeIn(merge: boolean, at: Vec2): void;

  /** Adds the ally's parts. The order matters: of two children with the same `z`, the later one is in front. */
  private addParts(): void {
    const { body, shadow, trailColor, knives, charge: chargeSkeleton, shotLayer, stretchAtBounce } = this.look;
    if (knives) {
      const ringRow = this.data as AllyRow as KnifeRingRow; // the rows of allies with knives have its fields
      this.ring = new KnifeRing(ringRow, knives);
      this.node_shadow.add(this.ring.shadow);
      this.node_parent.add(this.ring.node);
    }

    addImage(this.node_shadow, shadow);
    const glow = addImage(this.node_parent, 'strongDW', { name: 'strong', opacity: 0 }); // `enterStrong` shows it
    const glowRadius = this.data.knifeRadius ?? GLOW_RADIUS;
    const ringWidth = 0.7 * glow.width + 0.1; // the image is larger than its ring; the 0.1 makes no visible difference
    glow.scaleX = glow.scaleY = (2 * glowRadius) / ringWidth;
    this.node_strong = glow;

    this.node_tail = addImage(this.node_parent, 'ft1', { anchorY: 1 });
    if (trailColor) this.node_tail.color = trailColor;
    this.node_body = addImage(this.node_parent, body);
    if (chargeSkeleton) this.charge = GFunc.create_skel(addNode(this.node_parent, 'charge'), chargeSkeleton, 'hide');
    if (shotLayer) GValue.EntityWorld.addEntitySys[shotLayer.layer].add(this.shotsNode, { z: shotLayer.z });

    // in the group `enemy`, which touches walls and blocks; hits on this collider have no effect
    const collider = addCollider(this.node, 'enemy', circle(RADIUS), E_CTag.Friend);
    const firstHeading = { x: 0, y: 1 }; // `comeIn` replaces it
    this.roaming = new Roaming(this.node, collider.node, firstHeading, stretchAtBounce);
  }

  /** Brings the ally in along the path, or to the right if the path is diagonal. The flight ends `depth` inside the
   *  view, `aside` from its middle. The ally then turns upright in `turnFrames` animation frames, and roams. */
  protected flyIn(pathDirection: number, depth: number, aside = 0, turnFrames = 5): void {
    const { node, node_tail: trail, ring } = this;
    const heading = entryHeading(pathDirection);
    const goal = entryGoal(node.parent!, pathDirection, depth, aside);
    const start = pointAlong(goal, heading, -ENTRY_DISTANCE);
    this.roaming.heading = heading; // for later, when it roams
    Object.assign(node, start, { rotation: rotationFromUp(heading) });
    ring?.shrink();

    const hideTrailAndOpenRing = () => {
      trail.run(act.scaleTo(5 * frameTime, 0), act.set({ opacity: 0 }));
      ring?.open();
    };
    const turnUpright = act.rotateTo(turnFrames * frameTime, 0);
    const roam = () => this.setStopMove(false); // `stopMove` is true at first
    node.run(act.moveTo(20 * frameTime, goal.x, goal.y), hideTrailAndOpenRing, turnUpright, roam);
  }

  get mayFight(): boolean {
    const { m_gameOver, player } = GValue.EntityWorld;
    return !m_gameOver && !player.isDead;
  }

  override updateGameLogic(dt: number): void {
    this.ring?.spin(dt * (this.stateStrong ? GValue.StrongRT : 1));
    this.moveShots(dt);
    if (!this.stopMove && this.mayFight) this.roamAndAttack(dt);
  }
  /** Moves the ally's shots. Also called while the ally is stopped, the hero is dead or the stage is over. */
  protected moveShots(_dt: number): void {}
  /** Moves the ally about the view. Allies that throw something add their attack. */
  protected roamAndAttack(dt: number): void {
    this.roaming.step(dt, this.data.speedMove);
  }

  setStopMove(stop: boolean): void {
    this.stopMove = stop;
  }

  enterStrong(level: number): void {
    this.stateStrong = level;
    this.node_strong.opacity = level ? 255 : 0;
  }

  /** When three allies merge: flies to `at`, a position on the ally's own layer, fades out and is removed. */
  moveToPos(at: Vec2): void {
    const { node, node_parent: partsOfNode, node_tail: trail, look } = this;
    node.stop(); // also ends the entry, if the ally is still coming in
    this.setStopMove(true);
    this.ring?.close();

    if (look.white) {
      const whiteBody = addImage(partsOfNode, look.white, { opacity: 0 });
      whiteBody.run(act.fadeTo(8 * frameTime, 255));
    }

    trail.stop();
    trail.opacity = 255;
    trail.run(act.scaleTo(6 * frameTime, 1));

    node.run(
      act.rotateTo(3 * frameTime, rotationFromUp(subtract(at, node))),
      act.moveTo(5 * frameTime, at.x, at.y),
      act.fadeTo(3 * frameTime, 0),
      () => this.removeSelf(),
    );
  }

  private removeSelf(): void {
    for (const alliesById of GValue.EntityWorld.allies)
      for (const [id, ally] of alliesById) if ((ally as Ally) === this) alliesById.delete(id);
    this.node.destroy();
  }

  override onDestroy(): void {
    this.shotsNode.destroy();
  }

  /** Leaves a won stage like the hero: flies to the point that is `stepBack` away from `from`, turning to `angle`, and
   *  then out of the view to `to`. `from` and `to` are positions on the ally's own layer. */
  moveOut(from: Vec2, to: Vec2, stepBack: Vec2, angle: number): void {
    const { framesUntilLeaving, framesUntilTrail } = this.look;
    const turningPoint = { x: from.x + stepBack.x, y: from.y + stepBack.y };
    const distance = Math.hypot(to.x - turningPoint.x, to.y - turningPoint.y);

    this.ring?.close();
    this.node.run(
      act.wait(framesUntilLeaving * frameTime),
      act.together(act.moveTo(5 * frameTime, turningPoint.x, turningPoint.y), act.rotateTo(5 * frameTime, angle)),
      act.moveTo(distance / LEAVE_SPEED, to.x, to.y),
    );
    this.node_tail.run(
      act.wait(framesUntilTrail * frameTime),
      act.set({ opacity: 255 }),
      act.scaleTo(4 * frameTime, 1, 4.2),
      act.scaleTo(2 * frameTime, 1, 0.7),
      act.fadeTo(frameTime, 0),
    );
  }
}
