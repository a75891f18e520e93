/** A second weapon as its holder sees it. What a weapon does not do stays as it is here. */
import { Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { GConfig } from '../../config/GConfig';
import { Component, type Node } from '../../engine';
import type { EntityDWKnife } from './EntityDWKnife';
import type { EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';

export abstract class PlayerDeputyWeaponBase extends Component {
  followEntity!: EntityPlayerDeputyFollow;
  /** Degrees per second. */
  rtSpeed = 0;
  /** On the weapon's own effect, while it is boosted and while the hero is strong. */
  protected _dwStrongAtkRatio = 1;
  protected _strongAtkRatio = 1;

  /** Builds all that the weapon shows at first. `weapon`: its `DWType`. */
  abstract init(holder: EntityPlayerDeputyFollow, weapon: number): void;

  /** Before each stage. */
  resetData(): void {}
  updateGameLogic(_dt: number): void {}
  die(): void {}
  revive(): void {}

  enterStrong(level: number): void {
    const { spin } = this.followEntity;
    this.setRotateSpeed(level === 0 ? spin : spin * GValue.StrongRT);
    this.setHurtRatio(level === 0 ? 1 : Number(GConfig.getGbData(Enum_Gb.StrongAtk)));
  }
  /** The booster has been picked up, or has run out. */
  enterDWStrong(_on: boolean): void {}
  setRotateSpeed(speed: number): void {
    this.rtSpeed = speed;
  }
  setHurtRatio(ratio: number): void {
    this._strongAtkRatio = ratio;
  }
  gameOver(): void {}

  /** The blades of its ring. */
  getKnives(): Node[] {
    return [];
  }
  /** Takes one that has landed. Only a ring of knives has room for it. */
  addKnife(blade: EntityDWKnife): void {
    blade.fadeOut();
  }

  /** Takes everything away that the weapon has made, and the weapon. */
  removeSelf(): void {
    this.node.remove(this);
  }
  setShadowOpacity(_opacity: number): void {}
  getCurState(): number {
    return -1;
  }
  /** What burns or poisons. */
  getEffectAtk(): number {
    return 0;
  }
}
