/** The hero: the one whom the player drags and around whom the knives turn. */
import type { HeroState } from '../../common/Types';
import type { Node, Skeleton, Sprite, Vec2 } from '../../engine';
import type { EntityPlayerDeputyFollow } from '../deputy/EntityPlayerDeputyFollow';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityFollowPlayer } from '../knife/CEntityFollowPlayer';
import { CEntityBase } from '../world/CEntityBase';
import type { PlayerAnimComponent } from './PlayerAnimComponent';
import type { PlayerStateComponent } from './PlayerStateComponent';

export class CEntityPlayer extends CEntityBase {
  uiNode!: Node;
  skinSpr!: Sprite;
  colliderNode!: Node;
  touchNode!: Node;
  skel_die!: Skeleton;
  skel_revive!: Skeleton;

  /** Picture number of the main weapon. */
  mainWeaponSkinId = 1;
  /** Current radii of the main, edge and side ring. */
  radius = 0;
  radiusEdge = 0;
  radiusSide = 0;
  isDead = false;
  initAttack = 1;
  curAttack = 1;
  /** Base spin of the deputy ring, degrees per second. */
  initDWSpeed = 0;
  /** Numbers of the equipped second weapon's upgrade row. */
  dwParam: number[] = [];
  /** Frame of every knife on the hero's rings. */
  knifeImage = '';
  invincible = false;
  invincibleTime = 0;
  mechaInvicible = false;
  shadow: Node | null = null;
  /** Direction tag of the map segment on which the hero entered. */
  inDirTag = 1;

  followPlayerOut!: CEntityFollowPlayer;
  followPlayerIn: EntityPlayerDeputyFollow | null = null;
  followPlayerEdge: CEntityFollowPlayer | null = null;
  followPlayerSide: CEntityFollowPlayer | null = null;
  animCom!: PlayerAnimComponent;
  stateCom!: PlayerStateComponent;

  init(_main: CEntityFollowPlayer, _deputy: EntityPlayerDeputyFollow | null, _weapon: number, _shadow: Node): void {}
  resetAttr(): void {}
  gameWillStart(): void {}
  getIsReady(): boolean {
    return this.animCom.isReady;
  }
  startGame(_onFirstTouch?: () => void): void {}
  override updateGameLogic(_dt: number): void {}
  gameOver(): void {}

  addKnifeIn(_blade: Node): void {}
  addKnife(_knife: Node): void {}
  addKnifeEdge(_knife: Node): void {}
  addKnifeSide(_knife: Node): void {}
  addEdgeKnives(_holder: CEntityFollowPlayer): void {}
  addSideKnives(_holder: CEntityFollowPlayer): void {}
  radiusChange(_radius: number): void {}
  edgeRadiusChange(_radius: number): void {}
  sideRadiusChange(_radius: number): void {}
  /** Knives on the main ring. */
  getKnivesCount(): number {
    return this.followPlayerOut.knivesCmp.knives.length;
  }
  pickupAllKnives(): void {}
  changeMainWeaponSkin(_force = false): void {}

  updateState(_state: HeroState): void {}
  enterDWStrong(_on: boolean): void {}

  get touchAble(): boolean {
    return false;
  }
  set touchAble(_on: boolean) {}
  set touching(_on: boolean) {}
  /** Ends the current drag. */
  stopMove(): void {}

  get dWAtk(): number {
    return 0;
  }
  get dwEffectAtk(): number {
    return 0;
  }
  getDWAtkRatio(): number {
    return 1;
  }
  getDWState(): number {
    return 1;
  }
  setDWRotateAble(_on: boolean): void {}
  playDwXuliAnim(_callback?: () => void): void {}
  playDWOverAnim(_callback?: () => void): void {}
  playWingShowAnim(): void {}
  showSawBackLight(): void {}
  playerEleAttack(): void {}

  initRescue(): void {}
  addRescue(_captive: Node): void {}

  /** The hero's place among enemies, walls and blocks. */
  getPositionForMap(): Vec2 {
    return { x: 0, y: 0 };
  }

  die(): void {}
  dieByEnemy(_enemy: EntityEnemy): void {}
  dieBySnake(): void {}
  dieByKnife(): void {}
  revive(): void {}
  /** Pushes the enemies around the hero away; gives all that stood in reach. */
  fickEnemys(): EntityEnemy[] {
    return [];
  }
  setInviceAble(_on: boolean): void {}

  playerOutUI(_done?: () => void): void {}
  playerEnterGameAct(_arrived?: () => void, _ringsShown?: () => void): void {}
  playOutMapAct(_done?: () => void): void {}
  playMoveAct(_from: Vec2, _to: Vec2, _done?: () => void): void {}
}
