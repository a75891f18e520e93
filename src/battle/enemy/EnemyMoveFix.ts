/** Keeps a round body inside the view and out of walls and blocks, and tells which parts of its heading must be
 *  reversed. Turns enemies by itself; bosses and allies call the `fix…` methods and then turn on their own. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAttr, EnemyMoveType, WorldEffect } from '../../common/Types';
import { Collider, Component, type Node, type Vec2 } from '../../engine';
import { BLOCK_TAG, blockSize, holdAtWall, placeFor, pushOut, sideOfBlock, turnAtBlock } from '../contact/limits';
import { Touched } from '../contact/Touched';
import { DOWN, rotateVector, subtract, unitVector } from '../motion/headings';
import type { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import type { EntityEnemy } from './EntityEnemy';
import type { EnemyEvents } from './events';
import { viewPlace } from './places';

/** An enemy that chases the hero may overlap a block by this much. */
const BLOCK_OVERLAP = 6;
/** Enemies that are farther than this from the holy light turn towards it at once. */
const ARRIVED = 3;
/** After these seconds outside the view, a bouncing enemy flies back towards the hero, through all walls. */
const LEFT_BEHIND = 2;

export class EnemyMoveFix extends Component {
  private entity: EntityEnemy | null = null;
  private mover: EnemyMoveBaseComponent | null = null;
  private moveType: EnemyMoveType | 0 = 0;
  private collider: Collider | null = null;
  private radius = 0;
  private readonly walls = new Touched();
  private readonly blocks = new Touched();

  /** The body's heading, on which the two flags below depend. For bosses and allies, their own code sets it. */
  curDir: Vec2 = { x: 0, y: 0 };
  /** Whether the x or y part of the heading must be reversed. The code that turns the body clears these flags. */
  _dxDirty = false;
  _dyDirty = false;

  /** False while the enemy may pass through walls, to get into the view. */
  private wallsCount = true;
  private hasBounced = false;
  private bounces = 0;
  /** After this many bounces, an enemy with the skill `bulScreen` may leave the view. */
  private bouncesToLeave = 0;
  /** Whether the holy light attracted the enemy on the last tick. */
  private wasDrawn = false;
  /** Seconds that the enemy has been outside the view. */
  private outside = 0;

  init(entity: EntityEnemy): void {
    this.entity = entity;
    this.mover = entity.moveCom;
    this.moveType = entity.data.cData!.moveType as EnemyMoveType | 0;
    this.collider = entity.colliderNode.get(Collider);
    this.initProperty();
  }

  /** For bosses and allies, which have no `EntityEnemy`. */
  initByMoveType(moveType: EnemyMoveType, colliderNode: Node): void {
    this.moveType = moveType;
    this.collider = colliderNode.get(Collider);
    this.initProperty();
  }

  initProperty(): void {
    this._dxDirty = false;
    this._dyDirty = false;
    this.wallsCount = true;
    this.hasBounced = false;
    this.bounces = 0;
    this.outside = 0;
    this.walls.clear();
    this.blocks.clear();
    this.resetRadius();
    const leaves = this.entity?.getAttrParam(EnemyAttr.bulScreen);
    if (leaves) this.bouncesToLeave = Number.parseInt(leaves.param, 10);
    const events = this.node.events<EnemyEvents>();
    events.on('wallCollision', this.collisionWall, this);
    events.on('wallLeave', this.leaveWall, this);
    events.on('blockCollision', this.collisionBlock, this);
    events.on('blockLeave', this.leaveBlock, this);
  }

  private collisionWall(wall: Collider): void {
    this.walls.enter(wall);
  }
  private leaveWall(wall: Collider): void {
    this.walls.leave(wall);
  }
  private collisionBlock(block: Collider): void {
    this.blocks.enter(block);
  }
  private leaveBlock(block: Collider): void {
    this.blocks.leave(block);
  }

  /** Must be called again when the node's scale or the collider's radius has changed. */
  resetRadius(): void {
    const shape = this.collider?.shape;
    this.radius = shape?.kind === 'circle' ? shape.radius * this.node.scaleX : 0;
  }

  /** Only for enemies: bosses and allies call the `fix…` methods instead. */
  updateGameLogic(dt: number): void {
    if (!this.mover || !this.collider) return;
    this.curDir = this.mover.curDir;
    if (this.moveType === EnemyMoveType.Follow) this.fixPositionByBlock();
    else if (this.moveType === EnemyMoveType.Elastic) this.updateElastic(this.mover, this.entity!, dt);
  }

  private updateElastic(mover: EnemyMoveBaseComponent, enemy: EntityEnemy, dt: number): void {
    if (!mover.firstInScreen) {
      if (this.walls.size > 0) this.wallsCount = false;
      return;
    }
    if (this.walls.size === 0) this.wallsCount = true;
    if (enemy.stateCom.state !== EnemyAction.Action) return;
    if (enemy.hasAttribution(EnemyAttr.bulScreen) && this.isCollideWallTimesEnd()) {
      if (!KVTools.isInSreen(viewPlace(this.node), -this.radius)) enemy.removeSelf();
      return;
    }
    const light = GValue.EntityWorld.effectSys.getEffectParam(WorldEffect.Attract);
    if (light) {
      this.wasDrawn = true;
      mover.setCurDir(unitVector(subtract(light, this.node)), !KVTools.isVec2DiffRange(light, this.node, ARRIVED));
      this.fixPositionByBlock();
      return;
    }
    if (this.wasDrawn) this.blocks.forgetHandled();
    this.wasDrawn = false;
    if (this.isLeftBehind(dt)) {
      if (enemy.player) mover.setCurDir(unitVector(subtract(enemy.player.getPositionForMap(), this.node)));
      this.wallsCount = false;
      return;
    }
    this._dxDirty = false;
    this._dyDirty = false;
    if (!this.wallsCount || !this.fixPositionByWall()) this.fixPositionByScreen();
    if (this._dxDirty || this._dyDirty) this.bounce(mover);
  }

  /** The edges of the view don't push an enemy that touches a wall. Between two walls it could stay outside the view
   *  forever, and the stage would not end. */
  private isLeftBehind(dt: number): boolean {
    this.outside = KVTools.isInSreen(viewPlace(this.node), 0) ? 0 : this.outside + dt;
    return this.outside > LEFT_BEHIND;
  }

  private bounce(mover: EnemyMoveBaseComponent): void {
    this.bounces++;
    if (!this.hasBounced) {
      this.hasBounced = true;
      this.curDir = this.firstBounce();
      this.node.events<EnemyEvents>().emit('changeDir', this.curDir);
    } else {
      if (this._dxDirty) {
        this.curDir = { x: -this.curDir.x, y: this.curDir.y };
        mover.setCurDir(this.curDir);
      }
      if (this._dyDirty) {
        this.curDir = { x: this.curDir.x, y: -this.curDir.y };
        mover.setCurDir(this.curDir);
      }
    }
    this._dxDirty = false;
    this._dyDirty = false;
  }

  /** Picks a random heading, 30 to 60 degrees from the vertical, away from the wall, block or edge that was hit. */
  private firstBounce(): Vec2 {
    const { x, y } = rotateVector(DOWN, (KVTools.random_int(52, 105) / 100) * (180 / Math.PI));
    const sign = (old: number, mirrored: boolean) => (old < 0 === mirrored ? 1 : -1);
    return {
      x: Math.abs(x) * sign(this.curDir.x, this._dxDirty),
      y: Math.abs(y) * sign(this.curDir.y, this._dyDirty),
    };
  }

  isCollideWallTimesEnd(): boolean {
    return this.bounces >= this.bouncesToLeave;
  }

  /** Moves the body back into the view. Sets a flag only if the heading points out of the view. */
  fixPositionByScreen(): void {
    this.holdInView(viewPlace(this.node));
  }
  /** Like `fixPositionByScreen`, but the body may be on any layer. */
  fixPositionByScreenTest(): void {
    this.holdInView(this.node.toWorld());
  }

  private holdInView({ x, y }: Vec2): void {
    const { width, height } = GValue.Size_View;
    const held = {
      x: Math.max(this.radius, Math.min(width - this.radius, x)),
      y: Math.max(this.radius, Math.min(height - this.radius, y)),
    };
    if (held.x === x && held.y === y) return;
    const at = this.node.parent!.toLocal(held);
    if (held.x !== x) {
      this.node.x = at.x;
      if (this.curDir.x * (x - held.x) > 0) this._dxDirty = true;
    }
    if (held.y !== y) {
      this.node.y = at.y;
      if (this.curDir.y * (y - held.y) > 0) this._dyDirty = true;
    }
  }

  /** Moves the body out of walls and sets the flags for walls and blocks. False if the body touches none of them. */
  fixPositionByWall(): boolean {
    return this.holdAtWalls((wall) => wall);
  }
  /** Like `fixPositionByWall`, but the body may be on any layer. */
  fixPositionByWallTest(): boolean {
    return this.holdAtWalls((wall) => placeFor(this.node, wall));
  }

  private holdAtWalls(placeOf: (wall: Node) => Vec2): boolean {
    if (this.walls.size + this.blocks.size === 0) return false;
    const reach = { straight: this.radius, round: this.radius, box: this.radius };
    for (const wall of this.walls) {
      const held = holdAtWall(wall, this.node, placeOf(wall.node.parent!), reach);
      if (!held) continue;
      this.node.x = held.at.x;
      this.node.y = held.at.y;
      this._dxDirty ||= held.x;
      this._dyDirty ||= held.y;
    }
    for (const block of this.blocks) {
      if (block.tag !== BLOCK_TAG || !this.blocks.handle(block)) continue;
      const off = sideOfBlock(this.node, centreOf(block), blockSize(block));
      const corner = turnAtBlock(off, this.curDir);
      this._dxDirty ||= off.side === 'x' ? headsIn(this.curDir.x, off.x) : corner.x;
      this._dyDirty ||= off.side === 'y' ? headsIn(this.curDir.y, off.y) : corner.y;
    }
    return true;
  }

  /** Pushes the body out of the blocks that it touches. False if the body touches none. */
  fixPositionByBlock(): boolean {
    if (this.blocks.size === 0) return false;
    for (const block of this.blocks) {
      if (block.tag !== BLOCK_TAG) continue;
      if (!this.blocks.handle(block)) this.mover?.adjustDir();
      const at = outOfBlock(this.node, centreOf(block), blockSize(block), this.radius - BLOCK_OVERLAP);
      this.node.x = at.x;
      this.node.y = at.y;
    }
    return true;
  }
}

/** The centre of a block, in map units. */
function centreOf(block: Collider): Vec2 {
  const { x, y } = block.node.parent!;
  return { x: x + block.node.x, y: y + block.node.y };
}

/** Whether one part (x or y) of a heading leads into a block. `side`: on which side of the block the body is, 1 or -1.
 *  */
const headsIn = (heading: number, side: number) => (heading > 0 ? side < 0 : side > 0);

/** Moves the centre of a body out until it is `reach` away from a block. The block counts as a capsule: straight along
 *  its long side, round at both ends. A square block counts as a circle. */
export function outOfBlock(
  { x, y }: Vec2,
  centre: Vec2,
  { width, height }: { width: number; height: number },
  reach: number,
): Vec2 {
  const dx = x - centre.x;
  const dy = y - centre.y;
  const flat = (width - height) / 2;
  /** Makes an offset from the block's centre at least `half + reach` long, in the same direction. */
  const besides = (offset: number, half: number) =>
    Math.abs(offset) >= half + reach ? offset : (offset < 0 ? -1 : 1) * (half + reach);
  if (Math.abs(dx) <= flat) {
    if (Math.abs(dy) > height / 2) return { x, y: centre.y + besides(dy, height / 2) };
    return { x: centre.x + besides(dx, width / 2), y };
  }
  if (flat <= 0 && Math.abs(dy) <= -flat) {
    if (Math.abs(dx) > width / 2) return { x: centre.x + besides(dx, width / 2), y };
    return { x, y: centre.y + besides(dy, height / 2) };
  }
  const end = {
    x: centre.x + (flat > 0 ? Math.sign(dx) * flat : 0),
    y: centre.y + (flat < 0 ? Math.sign(dy) * -flat : 0),
  };
  return pushOut({ x, y }, end, Math.min(width, height) / 2 + reach) ?? { x, y };
}
