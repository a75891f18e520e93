/** Can keep a round body inside the view and out of walls and blocks, and tell which parts of its heading must be
 *  reversed. Bouncing enemies are also turned here. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAttr, EnemyMoveType, WorldEffect } from '../../common/Types';
import { Collider, Component, type Node, type Vec2 } from '../../engine';
import {
  blockSize,
  positionAtWall,
  positionOnLayerOf,
  pushOut,
  sideOfBlock,
  type Turn,
  turnAtBlock,
} from '../contact/limits';
import { Touched } from '../contact/Touched';
import { DOWN, rotateVector, subtract, unitVector } from '../motion/headings';
import type { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import type { EntityEnemy } from './EntityEnemy';
import type { EnemyEvents } from './events';
import { positionInView } from './places';

/** An enemy that was pushed out of a block may still overlap it by this much, and more at its corners. */
const BLOCK_OVERLAP = 6;
/** A bouncing enemy counts as being at the holy light if it is no farther away than this, in x and in y. */
const AT_LIGHT = 3;
/** A bouncing enemy that got out of the view by mistake flies back after these seconds, through all walls. Else
 *  walls could keep it outside forever, and the stage would not end. */
const MOST_SECONDS_OUTSIDE = 2;

export class EnemyMoveFix extends Component {
  private entity: EntityEnemy | null = null;
  private collider: Collider | null = null;
  private radius = 0;
  private readonly walls = new Touched();
  private readonly blocks = new Touched();

  /** The body's heading. Bodies that are no `EntityEnemy`, such as allies, may get theirs from the class `Roaming`. */
  curDir: Vec2 = { x: 0, y: 0 };
  /** Whether the x or y part of the heading must be reversed. The code that turns the body clears these flags. */
  _dxDirty = false;
  _dyDirty = false;

  /** True while the enemy passes through walls to get into the view. Ends well inside, when it touches no wall. */
  private isPassingWalls = false;
  private bounces = 0;
  /** Whether a holy light attracted the enemy when `updateBouncingEnemy` last looked for one. */
  private wasAttracted = false;
  private secondsOutside = 0;

  init(entity: EntityEnemy): void {
    this.entity = entity;
    this.collider = entity.colliderNode.get(Collider);
    this.initProperty();
  }

  /** For allies, and for bosses that are no `EntityEnemy`. They move themselves, so `_moveType` has no effect. */
  initByMoveType(_moveType: EnemyMoveType, colliderNode: Node): void {
    this.collider = colliderNode.get(Collider);
    this.initProperty();
  }

  /** Called for each new enemy, ally or boss on this node. Listens for its contacts with walls and blocks. */
  initProperty(): void {
    this.resetRadius();
    this.isPassingWalls = false;
    this.bounces = 0;
    this.secondsOutside = 0;

    this.walls.clear();
    this.blocks.clear();
    this._dxDirty = false; // nothing is touched, so no part of the heading must be reversed
    this._dyDirty = false;

    // the node may still have these listeners, from the last body on it: `on` never adds a listener twice
    const events = this.node.events<EnemyEvents>();
    events.on('wallCollision', this.walls.enter, this.walls);
    events.on('wallLeave', this.walls.leave, this.walls);
    events.on('blockCollision', this.blocks.enter, this.blocks);
    events.on('blockLeave', this.blocks.leave, this.blocks);
  }

  resetRadius(): void {
    const shape = this.collider?.shape;
    this.radius = shape?.kind === 'circle' ? shape.radius * this.node.scaleX : 0;
  }

  updateGameLogic(dt: number): void {
    if (!this.entity) return;
    const { data, moveCom } = this.entity;
    const { moveType } = data.cData!;
    this.curDir = moveCom.curDir;
    if (moveType === EnemyMoveType.Follow) this.fixPositionByBlock();
    else if (moveType === EnemyMoveType.Elastic) this.updateBouncingEnemy(moveCom, this.entity, dt);
  }

  /** Turns a bouncing enemy. The first rule that applies decides: the enemy flies into the view through all walls, leaves
   *  it after its last bounce, flies to the holy light, returns from outside the view, or bounces. */
  private updateBouncingEnemy(mover: EnemyMoveBaseComponent, enemy: EntityEnemy, dt: number): void {
    const isTouchingWalls = this.walls.size > 0;
    const hasBeenInView = mover.firstInScreen;
    if (!hasBeenInView) {
      if (isTouchingWalls) this.isPassingWalls = true;
      return;
    }
    if (!isTouchingWalls) this.isPassingWalls = false; // from now on, it bounces off walls
    if (enemy.stateCom.state !== EnemyAction.Action) return;

    const leavingSkill = enemy.getAttrParam(EnemyAttr.bulScreen);
    const hadLastBounce = leavingSkill !== undefined && this.bounces >= Number.parseInt(leavingSkill.param, 10);
    if (hadLastBounce) {
      const isWhollyOutside = !KVTools.isInSreen(positionInView(this.node), -this.radius);
      if (isWhollyOutside) enemy.removeSelf();
      return;
    }

    const holyLight = GValue.EntityWorld.effectSys.getEffectParam(WorldEffect.Attract);
    const hasLightEnded = this.wasAttracted && !holyLight;
    this.wasAttracted = Boolean(holyLight);
    if (hasLightEnded) this.blocks.forgetHandled(); // so that it bounces off blocks that it still touches
    if (holyLight) {
      this.turnToLight(mover, holyLight);
      return;
    }

    const isOutsideTooLong = this.countSecondsOutside(dt) > MOST_SECONDS_OUTSIDE;
    if (isOutsideTooLong) {
      const hero = enemy.player;
      if (hero) mover.setCurDir(unitVector(subtract(hero.getPositionForMap(), this.node)));
      this.isPassingWalls = true;
      return;
    }

    this.bounceOffObstacles(mover);
  }

  private turnToLight(mover: EnemyMoveBaseComponent, light: Vec2): void {
    const isAtLight = KVTools.isVec2DiffRange(light, this.node, AT_LIGHT);
    mover.setCurDir(unitVector(subtract(light, this.node)), { atOnce: !isAtLight });
    this.fixPositionByBlock();
  }

  private bounceOffObstacles(mover: EnemyMoveBaseComponent): void {
    this._dxDirty = false;
    this._dyDirty = false;
    const isTouchingObstacle = !this.isPassingWalls && this.fixPositionByWall();
    if (!isTouchingObstacle) this.fixPositionByScreen();
    if (this._dxDirty || this._dyDirty) this.bounce(mover);
  }

  private countSecondsOutside(dt: number): number {
    const isInView = KVTools.isInSreen(positionInView(this.node), 0);
    this.secondsOutside = isInView ? 0 : this.secondsOutside + dt;
    return this.secondsOutside;
  }

  private bounce(mover: EnemyMoveBaseComponent): void {
    const { _dxDirty: mustReverseX, _dyDirty: mustReverseY } = this;
    const isFirstBounce = this.bounces === 0;
    this.bounces++;

    if (isFirstBounce) {
      this.curDir = this.randomBounceHeading();
      this.node.events<EnemyEvents>().emit('changeDir', this.curDir); // only calls `mover.setCurDir`
    } else {
      if (mustReverseX) {
        this.curDir = { x: -this.curDir.x, y: this.curDir.y };
        mover.setCurDir(this.curDir);
      }
      if (mustReverseY) {
        this.curDir = { x: this.curDir.x, y: -this.curDir.y };
        mover.setCurDir(this.curDir);
      }
    }

    this._dxDirty = false;
    this._dyDirty = false;
  }

  /** Picks a random heading, about 30 to 60 degrees from the vertical, into the quadrant of an ordinary bounce. */
  private randomBounceHeading(): Vec2 {
    const radians = KVTools.random_int(52, 105) / 100;
    const { x, y } = rotateVector(DOWN, radians * (180 / Math.PI));
    const signAfterBounce = (before: number, isReversed: boolean) => {
      const signBefore = before < 0 ? -1 : 1;
      return isReversed ? -signBefore : signBefore;
    };
    return {
      x: Math.abs(x) * signAfterBounce(this.curDir.x, this._dxDirty),
      y: Math.abs(y) * signAfterBounce(this.curDir.y, this._dyDirty),
    };
  }

  fixPositionByScreen(): void {
    this.moveIntoView(positionInView(this.node));
  }
  /** Like `fixPositionByScreen`, but the body may be on any layer. */
  fixPositionByScreenTest(): void {
    this.moveIntoView(this.node.toWorld());
  }

  /** Moves the body back into the view. Sets `_dxDirty` or `_dyDirty` if the x or y of the heading must be reversed. */
  private moveIntoView(bodyInView: Vec2): void {
    const { x, y } = bodyInView;
    const { width, height } = GValue.Size_View;
    const inside = {
      x: Math.max(this.radius, Math.min(width - this.radius, x)),
      y: Math.max(this.radius, Math.min(height - this.radius, y)),
    };
    if (inside.x === x && inside.y === y) return;

    const insideOnLayer = this.node.parent!.toLocal(inside);
    if (inside.x !== x) {
      const isLeaving = this.curDir.x * (x - inside.x) > 0;
      this.node.x = insideOnLayer.x;
      if (isLeaving) this._dxDirty = true;
    }
    if (inside.y !== y) {
      const isLeaving = this.curDir.y * (y - inside.y) > 0;
      this.node.y = insideOnLayer.y;
      if (isLeaving) this._dyDirty = true;
    }
  }

  /** Moves the body out of walls. Sets `_dxDirty` or `_dyDirty` if it must bounce. False if nothing is touched. */
  fixPositionByWall(): boolean {
    return this.moveOutOfWalls((wall) => wall);
  }
  /** Like `fixPositionByWall`, for bodies that don't react to blocks. They may be on any layer. */
  fixPositionByWallTest(): boolean {
    return this.moveOutOfWalls((wall) => positionOnLayerOf(this.node, wall));
  }

  /** Sets `_dxDirty` and `_dyDirty` if the x or y part of the heading must be reversed. False if nothing is touched. */
  private moveOutOfWalls(positionOnBodysLayer: (wall: Node) => Vec2): boolean {
    if (this.walls.size + this.blocks.size === 0) return false;

    const reach = { straight: this.radius, round: this.radius, box: this.radius }; // from each kind of wall
    for (const collider of this.walls) {
      const wall = collider.node.parent!;
      const wallPosition = positionOnBodysLayer(wall);
      const correction = positionAtWall(collider, this.node, wallPosition, reach);
      if (!correction) continue; // the body is not too close
      const { at, x: reversesX, y: reversesY } = correction;
      this.node.x = at.x;
      this.node.y = at.y;
      this._dxDirty ||= reversesX;
      this._dyDirty ||= reversesY;
    }

    // blocks only reverse the heading, and not on each tick of a contact
    for (const block of this.blocks) {
      const isNewContact = this.blocks.markHandled(block);
      if (!isNewContact) continue;
      const turn = this.neededTurn(block);
      this._dxDirty ||= turn.x;
      this._dyDirty ||= turn.y;
    }
    return true;
  }

  /** At a side of a block, a heading that leads away from the block is kept. */
  private neededTurn(block: Collider): Turn {
    const { side, x, y } = sideOfBlock(this.node, centreOfBlock(block), blockSize(block));
    if (side === 'x') return { x: leadsIntoBlock(this.curDir.x, x), y: false };
    if (side === 'y') return { x: false, y: leadsIntoBlock(this.curDir.y, y) };
    return turnAtBlock({ side, x, y }, this.curDir);
  }

  /** Pushes the body out of blocks. False if it touches none. */
  fixPositionByBlock(): boolean {
    if (this.blocks.size === 0) return false;
    const reach = this.radius - BLOCK_OVERLAP;
    for (const block of this.blocks) {
      const isNewContact = this.blocks.markHandled(block);
      // an enemy that still touches the block, although it was pushed out, must search a path around it
      if (!isNewContact) this.entity?.moveCom.adjustDir();

      const outside = positionOutsideBlock(this.node, centreOfBlock(block), blockSize(block), reach);
      this.node.x = outside.x;
      this.node.y = outside.y;
    }
    return true;
  }
}

function centreOfBlock(block: Collider): Vec2 {
  const { x, y } = block.node.parent!;
  return { x: x + block.node.x, y: y + block.node.y };
}

/** `heading`: x or y part of the heading; 0 counts as negative. `side`: sign of the body's offset from the block. */
const leadsIntoBlock = (heading: number, side: number) => (heading > 0 ? side < 0 : side > 0);

/** Returns where the centre of a body must be to keep the distance `reach` from a block. The block counts as a capsule:
 *  straight along its long side, round at both ends. A square block counts as a circle. */
export function positionOutsideBlock(
  { x, y }: Vec2,
  centre: Vec2,
  { width, height }: { width: number; height: number },
  reach: number,
): Vec2 {
  const dx = x - centre.x;
  const dy = y - centre.y;
  const straightHalf = (width - height) / 2; // negative for an upright block
  /** Returns an offset from the block's centre, lengthened to `half + reach` if it is shorter. */
  const lengthen = (offset: number, half: number) =>
    Math.abs(offset) >= half + reach ? offset : (offset < 0 ? -1 : 1) * (half + reach);

  const isBesideLevelBlock = Math.abs(dx) <= straightHalf;
  if (isBesideLevelBlock) {
    if (Math.abs(dy) > height / 2) return { x, y: centre.y + lengthen(dy, height / 2) };
    return { x: centre.x + lengthen(dx, width / 2), y };
  }

  const isBesideUprightBlock = straightHalf <= 0 && Math.abs(dy) <= -straightHalf;
  if (isBesideUprightBlock) {
    if (Math.abs(dx) > width / 2) return { x: centre.x + lengthen(dx, width / 2), y };
    return { x, y: centre.y + lengthen(dy, height / 2) };
  }

  const centreOfEnd = {
    x: centre.x + (straightHalf > 0 ? Math.sign(dx) * straightHalf : 0),
    y: centre.y + (straightHalf < 0 ? Math.sign(dy) * -straightHalf : 0),
  };
  return pushOut({ x, y }, centreOfEnd, Math.min(width, height) / 2 + reach) ?? { x, y };
}
