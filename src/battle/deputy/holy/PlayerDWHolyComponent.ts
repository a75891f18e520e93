/** The second weapon Holy: a giant sword drops from above the view. It attracts enemies, and its light hurts them. */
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
import { Cycle, type Steps, wait } from '../../world/Cycle';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

const SWORD_Z = 9989;
const LIGHT_Z = 9991;
const CRACKS_Z = -11;
const STONES_Z = -9;
const FALLING_SWORD = 'dw9_0';
const STANDING_SWORD = 'dw9_1';
/** Half the side of the square around the sword in which enemies are hurt. */
const HURT_REACH = 240;
/** Height above the view at which the sword begins to fall, and the sword's scale there. */
const START_HEIGHT = 50;
const START_SCALE = 4.3;
/** Vertical scale of the light on the ground, which is seen at an angle. */
const LIGHT_SCALE_Y = 0.56;
const LIGHT_SCALE = 2;

export class PlayerDWHolyComponent extends PlayerDWNormalBase {
  // --- Numbers from the upgrade table
  /** How far the landing area's middle is from the view's edge ahead. For a left or right edge, half of this counts. */
  private _dis = 200;
  /** Size of the landing area: the sword comes down at a random point in it. */
  private areaWidth = 400;
  private areaHeight = 100;
  /** The sword's damage per second, its pause before each charge in seconds, and the seconds for which it stands. */
  private _attack = 0;
  private _hideDuration = 5;
  private _showDuration = 10;

  private readonly cycle = new Cycle(this, this.steps);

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
    const row = this.upgradeRowNumbers(6, '圣剑 数据错误');
    if (row) [this._dis, this.areaWidth, this.areaHeight, this._attack, this._hideDuration, this._showDuration] = row;
  }

  /** Adds the sword, its light, cracks and stones, all still hidden. They are removed together with the weapon. */
  private initUI(): void {
    const { mapWall, enemyNode } = GValue.EntityWorld.addEntitySys;
    const swordLook = { name: 'holySword', z: SWORD_Z, anchorY: 0, opacity: 0 };
    this._holyNode = this.takeOwnership(addImage(mapWall, FALLING_SWORD, swordLook));

    const ground = this.takeOwnership(addNode(mapWall, 'holyArea', { z: LIGHT_Z, scaleY: LIGHT_SCALE_Y }));
    this._areaNode = addImage(ground, 'dw9_2', { opacity: 0 });

    this._crackSkel = this.addHiddenSkeleton(enemyNode, 'skel_holy_crack', { z: CRACKS_Z });
    this._crackSkel.onComplete((animation) => {
      const haveCracksOpened = animation === 'play';
      if (haveCracksOpened) this._crackSkel.loop('idle');
    }, this);
    this._stoneSkel = this.addHiddenSkeleton(enemyNode, 'skel_holy_stone', { z: STONES_Z });
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAttack) return;
    const isLightOn = this._areaNode.opacity > 0;
    if (isLightOn) this.checkAttack(dt);
    this.cycle.update(dt);
  }

  private *steps(): Steps {
    yield* wait(this._hideDuration);
    yield this.charge; // until the hero has charged up
    yield this.drawSward; // until the sword has landed
    this.land();
    yield* wait(this._showDuration);
    yield this.holyOver; // until the light is gone
  }

  /** Picks a random point near the edge or corner of the view that lies ahead, in coordinates of the sword's layer. */
  private randomLandingPoint(): Vec2 {
    const { mapMgr, addEntitySys } = GValue.EntityWorld;
    const ahead = directionSigns[mapMgr.curDirTag] ?? { x: 0, y: 0 };
    const { x: halfWidth, y: halfHeight } = GValue.ViewCenter;
    const distanceFromEdge = { x: this._dis / 2, y: this._dis }; // half as far from a left or right edge
    const middleOfArea = addEntitySys.mapWall.toLocal({
      x: halfWidth + ahead.x * (halfWidth - distanceFromEdge.x),
      y: halfHeight + ahead.y * (halfHeight - distanceFromEdge.y),
    });

    const { areaWidth, areaHeight } = this;
    const offsetX = KVTools.random_int(-areaWidth / 2, areaWidth / 2);
    const offsetY = KVTools.random_int(-areaHeight / 2, areaHeight / 2);
    return { x: middleOfArea.x + offsetX, y: middleOfArea.y + offsetY };
  }

  /** Drops the sword from above the view to a random point. */
  private drawSward(done: () => void): void {
    const target = this.randomLandingPoint();
    const sword = this._holyNode;
    const { ViewCenter } = GValue;
    const viewHeight = 2 * ViewCenter.y;
    const { y: startY } = sword.parent!.toLocal({ x: ViewCenter.x, y: viewHeight + START_HEIGHT });

    this.setSwordImage(FALLING_SWORD);
    sword.stop();
    Object.assign(sword, { x: target.x, y: startY, scaleX: START_SCALE, scaleY: START_SCALE, opacity: 255 });

    const fall = act.together(act.moveTo(4 * frameTime, target.x, target.y), act.scaleTo(4 * frameTime, 1));
    const bounceUp = act.moveTo(2 * frameTime, target.x, target.y + 5);
    const bounceDown = act.moveTo(2 * frameTime, target.x, target.y);
    sword.run(fall, done, bounceUp, bounceDown); // the sword already hurts enemies while it bounces
  }
  private setSwordImage(frame: string): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this._holyNode.getOrAdd(Sprite), frame);
  }

  private land(): void {
    this.setSwordImage(STANDING_SWORD);

    const { _holyNode: landedSword, _areaNode: light, _crackSkel: crack, _stoneSkel: stone } = this;
    const { x, y } = landedSword;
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

    GValue.EntityWorld.effectSys.addEffect(WorldEffect.Attract, landedSword);
    GAudio.playSound(Enum_Audio.Holy);
  }

  private checkAttack(dt: number): void {
    for (const target of GValue.EntityWorld.getRangeEnemys(this._holyNode.toWorld(), HURT_REACH))
      if (!target.isDead) this.hurt(target.node, this._attack * dt);
  }

  /** Hides the sword, but not the stones around it. Its light shrinks, and hurts enemies until it is gone. */
  private holyOver(done: () => void): void {
    GValue.EntityWorld.effectSys.removeEffect(WorldEffect.Attract);
    this._holyNode.opacity = 0;
    this._crackSkel.node.run(act.fadeTo(6 * frameTime, 0));

    this._areaNode.run(act.scaleTo(8 * frameTime, 0.34), act.wait(frameTime), act.set({ opacity: 0 }), done);
  }

  /** The stage is won: this cancels a charge, but a standing sword remains. The hero's death cancels neither. */
  override gameOver(): void {
    this.cycle.cancel(this.charge);
  }

  override removeSelf(): void {
    GValue.EntityWorld.effectSys.removeEffect(WorldEffect.Attract);
    super.removeSelf();
  }
}
