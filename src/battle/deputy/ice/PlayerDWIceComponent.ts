/** The second weapon Ice: every few seconds four ice columns ("glands") burst out around the hero and hurt enemies. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { Node } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { pointAtRotation } from '../../motion/headings';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import type { TouchListener } from '../IceGlandColEnemyListener';
import { NORMAL_DAMAGE_FACTOR } from '../PlayerDeputyWeaponBase';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';
import { IceGland } from './IceGland';

const GLAND_COUNT = 4;
/** Distance from the hero to the base of each column. */
const BASE_DISTANCE = 60;
/** Least number of seconds between two hits on an enemy that stays on the ice. The first hit comes at once. */
const HIT_PAUSE = 0.2;
const NO_HIT_YET = Number.POSITIVE_INFINITY;

export class PlayerDWIceComponent extends PlayerDWNormalBase implements TouchListener {
  /** The ice columns. They stay where they came out, because their layer scrolls with the map. */
  private glandArr: IceGland[] = [];

  // --- Numbers from the upgrade table. Enemies read two more there: how long and how much ice slows them
  private hideDuration = 0;
  private showDuration = 0;
  /** Basic damage per second. */
  private atkHurt = 0;

  private curShowDuration = 0;

  private readonly cycle = new Cycle(this, this.steps);
  /** Enemies that touch a gland, and seconds counted since their last hit. Leaving any gland deletes the entry. */
  private readonly touched = new Map<Node, number>();

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    if (holder.player) this.initUI();
  }

  override resetData(): void {
    const row = this.upgradeRowNumbers(5);
    if (row) [, , this.hideDuration, this.showDuration, this.atkHurt] = row;
    this.curShowDuration = this.showDuration;
  }
  private get curAtkHurt(): number {
    return this.atkHurt * this._dwStrongAtkRatio;
  }

  private initUI(): void {
    const { itemNode } = GValue.EntityWorld.addEntitySys;
    this.glandArr = Array.from({ length: GLAND_COUNT }, () => IceGland.create(itemNode, this));
    for (const { node } of this.glandArr) this.takeOwnership(node);
  }

  enemyCollision(node: Node): void {
    if (!this.touched.has(node)) this.touched.set(node, NO_HIT_YET);
  }
  enemyLeave(node: Node): void {
    this.touched.delete(node);
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (this.mayAttack) this.cycle.update(dt);
  }

  private *steps(): Steps {
    yield* wait(this.hideDuration);
    GAudio.playSound(Enum_Audio.iceGlandShow);
    yield this.charge; // until the hero has charged up
    this.showGlands();
    yield* wait(
      () => this.curShowDuration, // a booster can change it
      (dt) => this.hurtTouchedEnemies(dt),
    );
    this.hideGlands();
  }

  private showGlands(): void {
    const { itemNode } = GValue.EntityWorld.addEntitySys;
    const centre = itemNode.toLocal(this.followEntity.node.toWorld());
    const degreesBetween = 360 / GLAND_COUNT;
    const firstRotation = KVTools.random_int(0, degreesBetween);
    for (const [i, gland] of this.glandArr.entries()) {
      const rotation = firstRotation + degreesBetween * i;
      const { x, y } = pointAtRotation(rotation, BASE_DISTANCE);
      Object.assign(gland.node, { x: centre.x + x, y: centre.y + y, rotation });
      gland.show();
    }
  }

  private hideGlands(): void {
    for (const gland of this.glandArr) gland.hide();
    GAudio.playSound(Enum_Audio.iceGlandHide);
  }

  private hurtTouchedEnemies(dt: number): void {
    for (const [node, sinceHitBefore] of this.touched) {
      const sinceHit = sinceHitBefore + dt; // seconds
      const isHitDue = sinceHit > HIT_PAUSE;
      this.touched.set(node, isHitDue ? 0 : sinceHit);
      if (!isHitDue) continue;

      const damageSeconds = sinceHit === NO_HIT_YET ? HIT_PAUSE : sinceHit;
      this.hurt(node, this.curAtkHurt * damageSeconds);
    }
  }

  /** Stops a charge. Glands that are shown remain, and go on when the hero is revived. */
  override die(): void {
    super.die();
    this.cycle.cancel(this.charge);
  }
  override gameOver(): void {
    this.cycle.cancel(this.charge);
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.showBoostImage(on, 'dws5_0', 'behind');
    [this.curShowDuration, this._dwStrongAtkRatio] = this.applyBooster(on, this.showDuration, NORMAL_DAMAGE_FACTOR);
    this.logEffect(this.atkHurt, this._dwStrongAtkRatio, this.curAtkHurt, this.curShowDuration);
  }
}
