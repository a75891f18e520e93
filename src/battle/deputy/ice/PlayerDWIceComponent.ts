/** The second weapon Ice: every few seconds four ice columns ("glands") burst out around the hero and hurt enemies. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { Node } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { pointAtRotation } from '../../motion/headings';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import type { LastingHurter } from '../IceGlandColEnemyListener';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';
import { IceGland } from './IceGland';

const GLANDS = 4;
/** Distance from the hero to the base of each column. */
const START = 60;
/** Seconds between two hits. The first hit comes at once, with the damage for this time. */
const TICK = 0.2;
const NOT_YET = Number.POSITIVE_INFINITY;

const State = { Hidden: 0, Charging: 1, Shown: 2 } as const;

export class PlayerDWIceComponent extends PlayerDWNormalBase implements LastingHurter {
  /** The columns. Their layer scrolls with the map, so they stay where they came out. */
  private glandArr: IceGland[] = [];

  // --- Numbers of the upgrade row. Enemies read the first two: how long and how much ice slows them
  private hideDuration = 0;
  private showDuration = 0;
  /** Damage per second to an enemy that touches a gland. */
  private atkHurt = 0;

  private curShowDuration = 0;
  private curAtkHurt = 0;

  private glandState: number = State.Hidden;
  /** Seconds since the glands were shown, and since they were hidden. */
  private glandTime = 0;
  private freeTime = 0;
  /** Enemies that touch a gland, with the seconds since their last hit. Leaving one of two glands removes them, too. */
  private readonly touched = new Map<Node, number>();

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    if (holder.player) this.initUI();
  }

  override resetData(): void {
    const row = this.rowNumbers(5);
    if (row) [, , this.hideDuration, this.showDuration, this.atkHurt] = row;
    this.curShowDuration = this.showDuration;
    this.refreshAttack();
  }
  protected override refreshAttack(): void {
    this.curAtkHurt = this.atkHurt * this._dwStrongAtkRatio;
  }

  private initUI(): void {
    const { itemNode } = GValue.EntityWorld.addEntitySys;
    this.glandArr = Array.from({ length: GLANDS }, () => IceGland.create(itemNode, this));
    for (const { node } of this.glandArr) this.keep(node);
  }

  enemyCollision(node: Node): void {
    if (!this.touched.has(node)) this.touched.set(node, NOT_YET);
  }
  enemyLeave(node: Node): void {
    this.touched.delete(node);
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAct) return;
    if (this.glandState === State.Hidden) {
      this.freeTime += dt;
      if (this.freeTime > this.hideDuration) this.charge();
    } else if (this.glandState === State.Shown) {
      this.glandTime += dt;
      if (this.glandTime > this.curShowDuration) this.hideGlands();
      this.freeze(dt);
    }
  }

  private charge(): void {
    this.freeTime = 0;
    this.glandTime = 0;
    this.glandState = State.Charging;
    GAudio.playSound(Enum_Audio.iceGlandShow);
    this.followEntity.player!.playDwXuliAnim(() => {
      if (this.glandState === State.Charging) this.showGlands();
    });
  }

  private showGlands(): void {
    this.glandState = State.Shown;
    const { itemNode } = GValue.EntityWorld.addEntitySys;
    const centre = itemNode.toLocal(this.followEntity.node.toWorld());
    const first = KVTools.random_int(0, 90);
    for (const [i, gland] of this.glandArr.entries()) {
      const rotation = 90 * i + first;
      const { x, y } = pointAtRotation(rotation, START);
      Object.assign(gland.node, { x: centre.x + x, y: centre.y + y, rotation });
      gland.show();
    }
  }

  private hideGlands(): void {
    this.glandState = State.Hidden;
    this.freeTime = 0;
    for (const gland of this.glandArr) gland.hide();
    GAudio.playSound(Enum_Audio.iceGlandHide);
  }

  private freeze(dt: number): void {
    for (const [node, before] of this.touched) {
      const time = before + dt;
      const hits = time > TICK;
      this.touched.set(node, hits ? 0 : time);
      if (hits) this.hurt(node, this.curAtkHurt * (time === NOT_YET ? TICK : time));
    }
  }

  /** Only a charge is stopped. Glands that are shown remain, and go on when the hero is revived. */
  override die(): void {
    super.die();
    this.stopCharge();
  }
  override gameOver(): void {
    this.stopCharge();
  }
  private stopCharge(): void {
    if (this.glandState === State.Charging) this.glandState = State.Hidden;
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.showBoost(on, 'dws5_0', 'behind');
    [, this.curShowDuration, this._dwStrongAtkRatio] = this.boost(on, [1, this.showDuration, 1]);
    this.refreshAttack();
    this.logEffect(this.atkHurt, this._dwStrongAtkRatio, this.curAtkHurt, this.curShowDuration);
  }
}
