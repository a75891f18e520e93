/** Creates the hero, allies, enemies, bosses, knives, cages and props of the battle. */
import { GValue } from '../../common/GValue';
import { type BossType, type PropType, StageType } from '../../common/Types';
import type { ConfigCageData, ConfigEnemyData, EnemyData } from '../../config/records/stages';
import { Component, type Node, type Rect, type Vec2 } from '../../engine';
import type { CPoolMgr } from '../../services/CPoolMgr';
import type { Ally } from '../ally/allies';
import { addFireLine } from '../boss/hazards/fireLine';
import { addGroundflaw } from '../boss/hazards/groundflaw';
import { addBounceLaster, addCommonLaster } from '../boss/hazards/lasers';
import { addIceStab, addMissile } from '../boss/hazards/strikes';
import type { Boss, BossCallback } from '../boss/kinds';
import type { EntityDWKnife } from '../deputy/EntityDWKnife';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { CEntityKnife } from '../knife/CEntityKnife';
import { RingType } from '../knife/rings';
import { EntityCage } from '../map/EntityCage';
import { EntityProp } from '../map/EntityProp';
import { ShadowMode } from '../world/ShadowOwnerComponent';
import { addAlly } from './allies';
import { addBoss } from './bosses';
import { addShadow, EnemySpawner } from './enemies';
import { addExtraRing, addHero } from './hero';
import { KnifeSpawner } from './knives';

/** How many enemies or knives one tick creates at most for the stock. */
const MOST_PER_TICK = { atHome: 4, loading: 10 };
/** How many enemies and knives must be ready before a stage begins, by its type. */
export const stocks: Readonly<Record<StageType, readonly [enemies: number, knives: number]>> = {
  [StageType.Normal]: [90, 30],
  [StageType.Boss]: [10, 0],
  [StageType.Gold]: [60, 0],
  [StageType.Rescue]: [60, 30],
};

const ORIGIN: Vec2 = { x: 0, y: 0 };

export class EntityAddSys extends Component {
  // Layers. The ground, shadows, items, enemies and walls scroll with the map; the others don't.
  mapBg!: Node;
  mapWall!: Node;
  shadowNode!: Node;
  itemNode!: Node;
  propNode!: Node;
  enemyNode!: Node;
  effectNode!: Node;
  playerNode!: Node;
  weaponNode!: Node;

  poolMgr!: CPoolMgr;
  player: CEntityPlayer | null = null;

  private readonly enemies = new EnemySpawner(this);
  private readonly knives = new KnifeSpawner(this);
  /** Stock that `update` fills: without `done`, until `preLoadStart` is called; with it, until the stock is full. */
  private filling: { kind: StageType; mostPerTick: number; done?: () => void } | null = null;

  init(poolMgr: CPoolMgr): void {
    this.poolMgr = poolMgr;
  }

  /** Called when the home screen has opened: begins to fill the stock for the next stage, a few nodes per tick. */
  startFillingStock(kind: StageType): void {
    this.filling = { kind, mostPerTick: MOST_PER_TICK.atHome };
  }

  /** Fills the stock for the stage, a few nodes per tick, and then calls `done`. */
  preLoadStart(done: () => void): void {
    this.filling = { kind: GValue.EntityWorld.levelType, mostPerTick: MOST_PER_TICK.loading, done };
  }

  override update(): void {
    if (!this.filling) return;
    const { kind, mostPerTick, done } = this.filling;
    const [enemyCount, knifeCount] = stocks[kind];
    const hasAddedNodes =
      this.enemies.addMissingToStock(enemyCount, mostPerTick) || this.knives.addMissingToStock(knifeCount, mostPerTick);
    if (hasAddedNodes || !done) return;

    this.filling = null;
    done();
  }

  // --- Adding the hero, allies and knives

  addPlayer(): CEntityPlayer {
    const { width, height } = GValue.Size_View;
    this.player = addHero(this, { x: 0.5 * width, y: 0.33 * height });
    return this.player;
  }
  addPlayerFollowEdge(): void {
    if (this.player) addExtraRing(this, this.player, RingType.edge);
  }
  addPlayerFollowSide(): void {
    if (this.player) addExtraRing(this, this.player, RingType.side);
  }

  /** `comesToMerge`: whether the ally comes only to merge with allies 2 and 3. */
  addFriend(id: number, comesToMerge = false): Ally | null {
    return addAlly(this, 1, id, { comesToMerge });
  }
  addFriend2(id: number): Ally | null {
    return addAlly(this, 2, id);
  }
  addFriend3(id: number): Ally | null {
    return addAlly(this, 3, id);
  }
  addFriend4(id: number, at: Vec2): Ally | null {
    return addAlly(this, 4, id, { at });
  }

  AddKnife(count: number, team = -1, ring: RingType = RingType.main): CEntityKnife[] {
    return this.knives.createKnives(count, team, ring);
  }
  addDropKnife(count: number, at: Vec2, direction: Vec2): CEntityKnife[] {
    return this.knives.createFlyingKnives(count, at, direction);
  }
  createMainKnifeShadow(knife: Node, skin: number): Node {
    return addShadow(this.shadowNode, knife, `sw_${skin}`, ShadowMode.Knife);
  }
  /** Creates blades of a second weapon with their shadows. The caller adds them to a node and sets their positions. */
  addDWKnife(count: number, weapon: number): EntityDWKnife[] {
    return this.knives.createBlades(count, weapon);
  }
  createDWShadow(blade: Node, weapon: number): Node {
    return addShadow(this.shadowNode, blade, `sdw_${weapon}`, ShadowMode.Blade);
  }

  // --- Adding cages, props and sparks

  addEntityCage(cage: ConfigCageData, { x, y }: Vec2): Node {
    const node = this.poolMgr.getCage()!;
    this.enemyNode.add(node);
    node.get(EntityCage)!.init(cage);
    return Object.assign(node, { x, y });
  }
  addProp(kind: PropType): EntityProp {
    const node = this.poolMgr.getProp()!;
    this.propNode.add(node);
    const prop = node.get(EntityProp)!;
    prop.create(kind);
    return prop;
  }
  removeProp(node: Node): void {
    this.poolMgr.putProp(node);
  }
  /** Adds the spark of a knife that clashes. The spark returns to its pool by itself. */
  addCollisionEffect(world: Vec2): void {
    const node = this.poolMgr.getCollEffect();
    if (!node) return;
    this.effectNode.add(node);
    Object.assign(node, this.effectNode.toLocal(world));
  }

  // --- Adding enemies. `at` is a position on the enemy layer

  /** Null if this enemy must not appear in this stage. */
  _addEntityEnemy(data: EnemyData, at: Vec2 = ORIGIN, mode: ShadowMode = ShadowMode.Enemy): EntityEnemy | null {
    return this.enemies.createEnemy(data, at, mode);
  }
  /** Creates enemies. The caller starts them and adds them to the world's list. */
  AddEnemy(row: ConfigEnemyData, count: number, area?: Rect): EntityEnemy[] {
    return this.enemies.createInArea(row, count, area);
  }
  /** Starts a group of a stream, "enemy,count*enemy,count…". The caller adds the enemies to the world's list. */
  addContinueEnemys(group: string, area: Rect): EntityEnemy[] {
    return this.enemies.addStreamGroup(group, area);
  }
  /** Starts enemies of a wave, see `addWaveGroup`. The caller adds them to the world's list. */
  addPauseEnemy(id: number, count: number, edge: number, size: readonly Vec2[]): EntityEnemy[] {
    return this.enemies.addWaveGroup(id, count, edge, size);
  }
  addSleepEnemys(id: number, at: Vec2, rotation = 0): EntityEnemy | null {
    return this.enemies.addSleeping(id, at, rotation);
  }
  /** Creates and starts an enemy that a boss throws out, and adds it to the world's list. */
  addBossFireEnemys(id: number, direction: Vec2, at: Vec2): EntityEnemy | null {
    return this.enemies.addThrown(id, direction, at);
  }
  /** Keeps the enemy's node for the next enemy. */
  removeEnemy(node: Node): void {
    this.enemies.park(node);
  }
  createEnemyShadow(enemy: Node, imageId: number, mode: ShadowMode = ShadowMode.Enemy): Node {
    return this.enemies.createShadow(enemy, imageId, mode);
  }

  // --- Adding bosses and their attacks. `world`: a position in the view, as `toWorld` returns it. Times are in seconds

  /** `rotation` and `at` are used only if `moveIn` is false, for a boss that comes out of another one. */
  addBoss(
    type: BossType,
    id: number,
    onReady: BossCallback = () => {},
    onCreated: BossCallback = () => {},
    moveIn = true,
    rotation = 0,
    at: Vec2 = ORIGIN,
  ): Boss | null {
    return addBoss(this, type, id, onReady, onCreated, moveIn ? null : { rotation, at });
  }
  addFireLine(
    parent: Node,
    at: Vec2,
    rotation: number,
    warn: number,
    show: number,
    last: number,
    variant: number,
  ): Node {
    return addFireLine(parent, this.enemyNode, { at, rotation, warn, show, last, variant });
  }
  addGroundflaw(world: Vec2, rotation: number, hold: number): void {
    addGroundflaw(this.enemyNode, world, rotation, hold);
  }
  addIceStab(skin: string, world: Vec2, scale: number, warn: number, active: number): void {
    addIceStab(this.enemyNode, skin, world, scale, warn, active);
  }
  addScorpionMissile(_skin: string, world: Vec2, scale: number, warn: number, active: number): void {
    addMissile(this.enemyNode, world, scale, warn, active);
  }
  addCommonLaster(parent: Node, start: Vec2, warn: number, active: number, angle: number, length = 0): void {
    addCommonLaster(parent, this.enemyNode, start, warn, active, angle, length);
  }
  addBounceLaster(
    live: Node[],
    start: Vec2,
    warn: number,
    active: number,
    direction: Vec2,
    min: Vec2,
    max: Vec2,
  ): void {
    const { enemyNode: ground, mapWall: walls } = this;
    addBounceLaster({ ground, walls, live, warn, active, min, max }, start, direction);
  }
}
