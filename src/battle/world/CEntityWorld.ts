/** The heart of the battle scene: it holds every live thing and steps them all in one fixed order. */
import type { PropType, StageType } from '../../common/Types';
import type { ConfigMapBossData } from '../../config/records/bosses';
import type { ConfigLevelData } from '../../config/records/stages';
import { type Color, Component, type Node, type Vec2 } from '../../engine';
import type { CEntityFriend } from '../ally/CEntityFriend';
import type { Boss, BossRow, Target } from '../boss/kinds';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { GameUI } from '../hud/GameUI';
import type { CEntityKnife } from '../knife/CEntityKnife';
import type { EntityProp } from '../map/EntityProp';
import type { MapManager } from '../map/MapManager';
import type { PropManager } from '../map/PropManager';
import type { EntityAddSys } from '../spawn/EntityAddSys';
import type { WorldEffectSystem } from './WorldEffectSystem';

/** What the world's node listens to. */
export interface WorldEvents {
  /** Two knives clash. */
  knifeCol: [knives: readonly [Node, Node]];
}

/** A boss of the running encounter. Bosses add their own parts. */
export type EncounterBoss = [node: Node, row: BossRow, boss: Boss | EntityEnemy | null];

export class CEntityWorld extends Component {
  static override order = -1000;

  // nodes of the scene
  canvas!: Node;
  gameNode!: Node;
  mapShield!: Node;
  touchShield!: Node;
  effectUINode!: Node;
  gameUINode!: Node;
  homeUINode!: Node;
  guideUINode!: Node;
  loadingNode!: Node;
  /** Takes all touches while a boss is introduced. */
  shieldNode!: Node;
  panel1!: Node;
  quilloNode!: Node;
  bannerNode!: Node;

  inBack = false;
  /** A tutorial card or the offer of an ally holds the whole battle. */
  inGuide = false;
  /** A stage was launched from this home screen. */
  m_gameClick = false;
  m_gameStart = false;
  m_gameOver = false;
  /** Gate of `setTouching`: closed while a boss is introduced or dies. */
  touchAvaliable = true;
  /** Holds the map and its triggers while allies merge. */
  mapStop = false;
  /** Bosses still to come count their seconds down. */
  bossTimeAble = true;

  addEntitySys!: EntityAddSys;
  mapMgr!: MapManager;
  propMgr!: PropManager;
  effectSys!: WorldEffectSystem;
  gameUI!: GameUI;
  player!: CEntityPlayer;

  // One array each for the whole stage, never replaced.
  readonly Enemys: EntityEnemy[] = [];
  readonly knifes: CEntityKnife[] = [];
  /** Knives on the ground; the hidden twins for the edge and the side ring stand at the same index. */
  readonly landKnifes: CEntityKnife[] = [];
  readonly landEdgeKnives: CEntityKnife[] = [];
  readonly landSideKnives: CEntityKnife[] = [];
  readonly Props: EntityProp[] = [];
  /** Allies by the id of their row. An ally that leaves takes its own entry out. */
  readonly Friends = new Map<number, CEntityFriend>();
  readonly Friend2s = new Map<number, CEntityFriend>();
  readonly Friend3s = new Map<number, CEntityFriend>();
  readonly Friend4s = new Map<number, CEntityFriend>();

  curLevel = 0;
  levelData!: ConfigLevelData;
  levelType: StageType = 0;
  isGoldLevel = false;
  /** Knives and props that enemies have dropped, deaths and revives of the hero, all in this stage. */
  enemyDropNumber = 0;
  enemyDropPropNumber = 0;
  dieCount = 0;
  reviveCount = 0;
  /** On the hero's drag. */
  playerSpeedFactor = 1;

  readonly _bossArr: EncounterBoss[] = [];
  _bossConfigData: ConfigMapBossData | null = null;

  gameStart(_level: number): void {}

  /** Finger down: full speed at once. Finger up: the battle and every timer run at 1/50. */
  setTouching(_on: boolean): void {}

  addEnemy(enemy: EntityEnemy): void {
    if (!this.Enemys.includes(enemy)) this.Enemys.push(enemy);
  }
  addEnemys(enemies: readonly EntityEnemy[]): void {
    for (const enemy of enemies) this.addEnemy(enemy);
  }
  /** An enemy died or was taken away. */
  removeEnemy(_enemy: EntityEnemy, _isBoss = false): void {}

  addKnife(knife: CEntityKnife): void {
    if (!this.knifes.includes(knife)) this.knifes.push(knife);
  }
  removeKnife(_knife: CEntityKnife): void {}

  addProp(kind: PropType): EntityProp {
    const prop = this.addEntitySys.addProp(kind);
    this.Props.push(prop);
    return prop;
  }
  removeProp(_prop: EntityProp): void {}

  isStageType(type: StageType): boolean {
    return this.levelType === type;
  }

  /** A boss of the encounter died. */
  bossDie(_boss: Node): void {}
  /** The last boss is gone: the second weapon that the stage unlocks appears from that place of the screen. */
  bossDropDW(_world: Vec2): void {}

  isReviveAble(): boolean {
    return false;
  }
  addPanelRevive(_onGiveUp: () => void, _onRevive?: () => void): void {}
  /** Ends the stage with its result. */
  addPanelOver(_win: boolean): void {}
  /** What happens on the map while the result of a won stage shows. */
  gamePass(_done: () => void): void {}

  /** All targets in the square of that half side around a point of the screen. */
  getRangeEnemys(_world: Vec2, _half: number): Target[] {
    return [];
  }
  /** Up to `count` targets on the screen, the one with the most blood first, bosses last. */
  getScreenHpMaxEnemys(_count: number): Target[] {
    return [];
  }
  /** The `count` nearest of the list, nearest first. */
  getNeareastEnemys<T extends Target>(_targets: readonly T[], _world: Vec2, _count: number): T[] {
    return [];
  }
  getFarthestEnemys(_world: Vec2): Target | null {
    return null;
  }
  getRangeEnemysForMap(_at: Vec2, _half: number): EntityEnemy[] {
    return [];
  }
  /** The nearest wounded ones. */
  getNeareastEnemysForMap<T extends Target>(_targets: readonly T[], _at: Vec2, _count: number): T[] {
    return [];
  }

  /** A hit was felt. */
  shake(): void {}
  bossShake(): void {}
  shakeTimes(_times: number): void {}
  /** Tint of an enemy by its blood. */
  getSkinColor(_blood: number): Color {
    return { r: 255, g: 255, b: 255 };
  }

  playGoldFlyEffect(coins: number, gold: number, world: Vec2, scale = 0.9): void {
    this.gameUI.playGoldFlyEffect(coins, gold, world, scale);
  }
  playGoldEnemyGoldFlyAct(coins: number, gold: number, world: Vec2): void {
    this.gameUI.playGoldEnemyGoldFlyAct(coins, gold, world);
  }
  addKillCount(): void {
    this.gameUI.addKillCount();
  }
}
