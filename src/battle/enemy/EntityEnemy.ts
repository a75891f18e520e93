import type { EnemyAnim, EnemyAttr, EnemyBuff, EnemyMoveType } from '../../common/Types';
import type { ConfigAttrData, EnemyData } from '../../config/records/enemy';
import type { Color, Node, Sprite, Vec2 } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { EnemyActionMoveComponent } from './EnemyActionMoveComponent';
import type { EnemyAnimComponent } from './EnemyAnimComponent';
import type { EnemyAttrComponent } from './EnemyAttrComponent';
import { EnemyBase } from './EnemyBase';
import type { EnemyBuffComponent } from './EnemyBuffComponent';
import type { EnemyDropComponent } from './EnemyDropComponent';
import type { EnemyMoveFix } from './EnemyMoveFix';
import type { EnemySpeedUpMoveComponent } from './EnemySpeedUpMoveComponent';
import type { EnemyStateComponent } from './EnemyStateComponent';
import type { EnemyUIComponent } from './EnemyUIComponent';
import type { Hit } from './events';
import type { Life } from './Life';

/** What the knife boss carries besides; its classes are looked up by name. */
export interface KnifeRing {
  readonly node: Node;
  updateGameLogic(dt: number): void;
}
export interface KnifeRingLogic {
  updateLogic(dt: number): void;
}
export interface KnifeRingDrops {
  bloodChange(blood: number): void;
}

/** Every pooled enemy of a stage: it comes, chases or bounces, is cut down, pays, and its node serves the next one. */
export class EntityEnemy extends EnemyBase {
  // nodes of the prefab
  uiNode!: Node;
  animNode!: Node;
  colliderNode!: Node;
  roleSpr!: Sprite;
  bloodNum!: Node;
  hurtLightNode!: Node;
  knifeLightNode!: Node;
  dieSprArr: Sprite[] = [];

  player: CEntityPlayer | null = null;
  shadow!: Node;
  /** Hit radius in map units. */
  radius = 0;
  data!: EnemyData;
  isDead = false;
  /** False from death until its show has ended. */
  isDieOver = true;
  skinColor: Color = { r: 255, g: 255, b: 255 };
  _curBlood = 0;

  uiCom!: EnemyUIComponent;
  moveCom!: EnemyActionMoveComponent | EnemySpeedUpMoveComponent;
  stateCom!: EnemyStateComponent;
  attrCom!: EnemyAttrComponent;
  moveFixCom!: EnemyMoveFix;
  _animCom!: EnemyAnimComponent;
  _dropCom!: EnemyDropComponent;
  buffCom!: EnemyBuffComponent;

  followWeapon: KnifeRing | null = null;
  followCtrl: object | null = null;
  logicEnemy: KnifeRingLogic | null = null;
  knifeDropCtrl: KnifeRingDrops | null = null;

  /** False: neither moves nor animates nor runs buffs. */
  actionAble = true;
  /** False while it charges and spits: entry and track rest. */
  moveAble = true;
  isBoss = false;
  callback_bossDie: (() => void) | null = null;
  /** A member of the ring boss. */
  isItem = false;
  dieCallBoss: (() => void) | null = null;

  /** From `init` to death or removal: whatever changes a rule. Whoever keeps an enemy compares this, not only `isDead`. */
  alive!: Life;
  /** From `init` until the node is parked: whatever is only seen. */
  shown!: Life;

  preLoad(): void {}
  init(_data: EnemyData, _player: CEntityPlayer | null, _shadow: Node): void {}
  resetAttr(): void {}
  startGame(): void {}
  awake(_player: CEntityPlayer | null = null): void {}
  setFollow(_ring: KnifeRing): void {}
  override updateGameLogic(_dt: number): void {}

  getHp(): number {
    return this._curBlood;
  }
  override isFullBlood(): boolean {
    return this._curBlood >= this.data.blood;
  }
  hasAttribution(_attr: EnemyAttr): boolean {
    return false;
  }
  getAttrParam(_attr: EnemyAttr): ConfigAttrData | undefined {
    return undefined;
  }
  getMoveType(): EnemyMoveType | 0 {
    return 0;
  }
  setCurDir(_dir: Vec2): void {}
  setRadius(_radius: number): void {}
  changeGroup(_group: string): void {}
  refreshSkinColor(): void {}
  hasBuff(_buff: EnemyBuff): boolean {
    return false;
  }
  addBuff(_buff: EnemyBuff): void {}
  removeBuff(_buff: EnemyBuff): void {}
  removeAnim(_anim: EnemyAnim): void {}
  getColRadiusForImage(_imageId: number): number {
    return 66;
  }

  hurt(_kind: number, _hit: Hit): void {}
  hurtByPlayerRevive(_damage: number): void {}
  buffHurt(_damage: number): void {}
  checkHurtAffect(_damage: number): void {}
  bloodChange(_delta: number): void {}
  die(_drop = true): void {}
  dieAffect(): void {}
  removeSelf(): void {}
}
