/** The second weapon Holy: a giant sword drops ahead of the hero. Enemies run to it and are hurt by its light. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { WorldEffect } from '../../../common/Types';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Node, type Skeleton, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { directionSigns } from '../../map/path';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** A z above nearly everything else in the layer. */
const TOP_Z = 9999;
/** Half the side of the square around the sword in which enemies are hurt. */
const HURT_REACH = 240;
/** Height above the view at which the sword begins to fall, and the sword's scale there. */
const START_HEIGHT = 50;
const START_SCALE = 4.3;
/** Vertical scale of the light on the ground, which is seen at an angle. */
const LIGHT_SCALE_Y = 0.56;
const LIGHT_SCALE = 2;

const State = { Waiting: 0, Charging: 1, Falling: 2, Standing: 3, Fading: 4 } as const;

export class PlayerDWHolyComponent extends PlayerDWNormalBase {
  // --- Numbers of the upgrade row
  /** Distance from the view's edge ahead to the middle of the landing area; half as much from a left or right edge. */
  private _dis = 200;
  /** Size of the landing area: the sword comes down at a random point in it. */
  private width = 400;
  private height = 100;
  /** Damage per second. */
  private _attack = 0;
  private _hideDuration = 5;
  private _showDuration = 10;

  private _time = 0;
  private _state: number = State.Waiting;

  // --- Nodes in layers that scroll with the map
  private _holyNode!: Node;
  private _areaNode!: Node;
  private _crackSkel!: Skeleton;
  private _stoneSkel!: Skeleton;

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    if (holder.player) this.initUI();
  }

  override resetData(): void {
    const row = this.rowNumbers(6, '圣剑 数据错误');
    if (row) [this._dis, this.width, this.height, this._attack, this._hideDuration, this._showDuration] = row;
  }

  private initUI(): void {
    const { mapWall, enemyNode } = GValue.EntityWorld.addEntitySys;
    const sword = { name: 'holySword', z: TOP_Z - 10, anchorY: 0, opacity: 0 };
    this._holyNode = this.takeOwnership(addImage(mapWall, 'dw9_0', sword));

    const ground = this.takeOwnership(addNode(mapWall, 'holyArea', { z: TOP_Z - 8, scaleY: LIGHT_SCALE_Y }));
    this._areaNode = addImage(ground, 'dw9_2', { opacity: 0 });

    this._crackSkel = this.addSkeleton(enemyNode, 'skel_holy_crack', -11);
    this._crackSkel.onComplete((animation) => {
      if (animation === 'play') this._crackSkel.play('idle', true);
    }, this);
    this._stoneSkel = this.addSkeleton(enemyNode, 'skel_holy_stone', -9);
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (this.mayAttack) this.checkSkill(dt);
  }

  private checkSkill(dt: number): void {
    if (this._state === State.Waiting) {
      this._time += dt;
      if (this._time > this._hideDuration) this.charge();
    } else if (this._state === State.Standing) {
      this._time += dt;
      this.checkAttack(dt);
      if (this._time > this._showDuration) this.holyOver();
    } else if (this._state === State.Fading) this.checkAttack(dt);
  }

  /** Lets the hero charge, then drops the sword, even if the hero has died meanwhile. */
  private charge(): void {
    this._time = 0;
    this._state = State.Charging;
    this.followEntity.player!.playDwXuliAnim(() => {
      if (this._state === State.Charging) this.drawSward();
    });
  }

  /** Picks a random position for the sword, in coordinates of its layer. */
  private randomLandingPoint(): Vec2 {
    const { mapMgr, addEntitySys } = GValue.EntityWorld;
    const { x, y } = GValue.ViewCenter;
    const ahead = directionSigns[mapMgr.curDirTag] ?? { x: 0, y: 0 };
    const middle = addEntitySys.mapWall.toLocal({
      x: x + ahead.x * (x - this._dis / 2),
      y: y + ahead.y * (y - this._dis),
    });

    const { width, height } = this;
    const rangeX = { x: -width / 2, y: width / 2 };
    const rangeY = { x: -height / 2, y: height / 2 };
    const offset = KVTools.getRandomVec2(rangeX, rangeY);
    return { x: middle.x + offset.x, y: middle.y + offset.y };
  }

  /** Drops the sword from above the view to a random point. */
  private drawSward(): void {
    this._state = State.Falling;
    const target = this.randomLandingPoint();
    const sword = this._holyNode;
    const { x, y } = GValue.ViewCenter;
    const start = sword.parent!.toLocal({ x, y: 2 * y + START_HEIGHT });

    this.showSword('dw9_0');
    sword.stop();
    Object.assign(sword, { x: target.x, y: start.y, scaleX: START_SCALE, scaleY: START_SCALE, opacity: 255 });
    sword.run(
      act.together(act.moveTo(4 * frameTime, target.x, target.y), act.scaleTo(4 * frameTime, 1)),
      () => this.land(target),
      act.moveTo(2 * frameTime, target.x, target.y + 5),
      act.moveTo(2 * frameTime, target.x, target.y),
    );
  }
  private showSword(frame: string): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this._holyNode.getOrAdd(Sprite), frame);
  }

  private land({ x, y }: Vec2): void {
    this._state = State.Standing;
    this._time = 0;
    this.showSword('dw9_1');

    const { _areaNode: light, _crackSkel: crack, _stoneSkel: stone } = this;
    for (const { node } of [crack, stone]) {
      node.stop();
      Object.assign(node, { x, y, opacity: 255 });
    }
    stone.play('idle');
    crack.play('play');

    Object.assign(light.parent!, { x, y });
    light.stop();
    Object.assign(light, { opacity: 255, scaleX: LIGHT_SCALE, scaleY: LIGHT_SCALE });
    light.run(act.forever(act.rotateBy(20 * frameTime, 180)));

    GValue.EntityWorld.effectSys.addEffect(WorldEffect.Attract, this._holyNode);
    GAudio.playSound(Enum_Audio.Holy);
  }

  private checkAttack(dt: number): void {
    for (const target of GValue.EntityWorld.getRangeEnemys(this._holyNode.toWorld(), HURT_REACH))
      if (!target.isDead) this.hurt(target.node, this._attack * dt);
  }

  /** Removes the sword. Its light shrinks, and hurts enemies until it is gone. */
  private holyOver(): void {
    this._state = State.Fading;
    this._time = 0;
    GValue.EntityWorld.effectSys.removeEffect(WorldEffect.Attract);
    this._holyNode.opacity = 0;
    this._crackSkel.node.run(act.fadeTo(6 * frameTime, 0));

    const end = () => {
      this._areaNode.opacity = 0;
      this._state = State.Waiting;
    };
    this._areaNode.run(act.scaleTo(8 * frameTime, 0.34), act.wait(frameTime), end);
  }

  /** The stage is won: a sword that is being charged will not fall. A sword that stands remains. */
  override gameOver(): void {
    if (this._state === State.Charging) this._state = State.Waiting;
  }

  override removeSelf(): void {
    if (this._state === State.Standing) GValue.EntityWorld.effectSys.removeEffect(WorldEffect.Attract);
    super.removeSelf();
  }
}
