/** A small battle with the real spawner and layers, a simple hero, and a world that only updates enemies. */
import { vi } from 'vitest';
import { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { EntityAddSys } from '../../../src/battle/spawn/EntityAddSys';
import type { CEntityWorld } from '../../../src/battle/world/CEntityWorld';
import { WorldEffectSystem } from '../../../src/battle/world/WorldEffectSystem';
import { GValue } from '../../../src/common/GValue';
import { PoolType, type PropType } from '../../../src/common/Types';
import { collidingPairs, collisionGroups } from '../../../src/config/collision';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigAttrData, ConfigEnemyData } from '../../../src/config/records/stages';
import { ConfigPropertyArmsSubData } from '../../../src/config/records/upgrades';
import { Component, definePrefab, engine, Node, type Prefab, type Rect, type Vec2 } from '../../../src/engine';
import { TData } from '../../../src/save/TData';
import { CPoolMgr } from '../../../src/services/CPoolMgr';
import { createHeadlessEngine } from '../../support/engine';

export const TICK = 1 / 60;
/** An animation frame, in seconds. */
export const frameTime = GConfig.actionFrameTime;

class World extends Component {
  static override order = -1000;
  addEntitySys!: EntityAddSys;
  effectSys!: WorldEffectSystem;
  readonly mapMgr = { mapTop: new Node('mapTop'), curDirTag: 1, mapStop: false, blockRectArr: [] as Rect[] };
  readonly Enemys: EntityEnemy[] = [];
  readonly levelData = { dropKCount: 100 };
  enemyDropNumber = 0;
  enemyDropPropNumber = 0;
  player = {
    node: new Node('hero'),
    isDead: false,
    radius: 140,
    dwParam: [] as number[],
    dwEffectAtk: 10,
    knifeImage: 'k1',
    getDWState: () => 1,
    getPositionForMap: (): Vec2 => ({
      x: this.player.node.x - this.mapMgr.mapTop.x,
      y: this.player.node.y - this.mapMgr.mapTop.y,
    }),
  };
  addKillCount = vi.fn();
  shake = vi.fn();
  bossDropDW = vi.fn();
  addKnife = vi.fn();
  addProp = vi.fn(() => ({ node: new Node('prop') }));
  playGoldFlyEffect = vi.fn<(coins: number, gold: number, at: Vec2) => void>();
  playGoldEnemyGoldFlyAct = vi.fn<(coins: number, gold: number, at: Vec2) => void>();
  getSkinColor = vi.fn((blood: number) => ({ r: Math.min(255, blood), g: 0, b: 0 }));
  removeEnemy = vi.fn((enemy: EntityEnemy) => {
    const at = this.Enemys.indexOf(enemy);
    if (at >= 0) this.Enemys.splice(at, 1);
  });
  addEnemys(enemies: readonly EntityEnemy[]): void {
    for (const enemy of enemies) if (!this.Enemys.includes(enemy)) this.Enemys.push(enemy);
  }
  getRangeEnemysForMap = (at: Vec2, half: number) =>
    this.Enemys.filter(({ node }) => Math.abs(node.x - at.x) <= half && Math.abs(node.y - at.y) <= half);
  getNeareastEnemysForMap = (list: readonly EntityEnemy[], at: Vec2, count: number) =>
    list
      .filter((enemy) => !enemy.isFullBlood())
      .sort((a, b) => Math.hypot(a.node.x - at.x, a.node.y - at.y) - Math.hypot(b.node.x - at.x, b.node.y - at.y))
      .slice(0, count);

  override update(dt: number): void {
    for (const enemy of [...this.Enemys]) enemy.updateGameLogic(dt * GValue.PauseSlowRatio);
  }
}

export interface Stage {
  world: World;
  /** The props whose effects are on. */
  props: Set<PropType>;
  /** Runs ticks of 1/60 s. */
  step(ticks?: number): void;
  /** Adds an enemy with the given values at a position on the map, and starts it unless `start` is false. */
  add(
    row: Partial<ConfigEnemyData> & { skills?: [kind: number, param: string][] },
    at: Vec2,
    options?: { start: boolean },
  ): EntityEnemy;
}

export function openStage({ weapon = 0, weaponRow = '' } = {}): Stage {
  createHeadlessEngine({ groups: collisionGroups, pairs: collidingPairs, windowSize: { x: 720, y: 1280 } });
  definePrefab('prefab/battle/enemy/Enemy', [], (root) => void root.getOrAdd(EntityEnemy));
  const props = new Set<PropType>();
  const none = { frame: () => null, smooth: true };
  TData.LastData.cur_sub = weapon;
  if (weapon)
    GConfig.addPropertyArmsSubData(
      Object.assign(new ConfigPropertyArmsSubData(), { fun: weapon, lv: 1, var: weaponRow }),
    );
  Object.assign(GValue, {
    Atlas_Enemy: none,
    Atlas_Shadow: none,
    Size_View: { ...engine.view },
    ViewCenter: { x: engine.view.width / 2, y: engine.view.height / 2 },
    MapScale: 1,
    PauseSlowRatio: 1,
    PlayerTouching: true,
    EdgeEnemyHurtRadius: 0,
    EdgeKnifeEnemyBloodFactor: 1,
    StageFailFinish: false,
    PropMgr: { hasProp: (kind: PropType) => props.has(kind) },
  });

  const game = new Node('game');
  engine.scenes.root.add(game);
  const world = game.getOrAdd(World);
  GValue.EntityWorld = world as unknown as CEntityWorld;
  const sys = game.getOrAdd(EntityAddSys);
  world.addEntitySys = sys;
  world.effectSys = game.getOrAdd(WorldEffectSystem);
  const { mapTop } = world.mapMgr;
  for (const child of [mapTop, world.player.node]) game.add(child);
  sys.shadowNode = new Node('shadows');
  sys.enemyNode = new Node('enemies');
  mapTop.add(sys.shadowNode);
  mapTop.add(sys.enemyNode);
  sys.player = world.player as never;
  Object.assign(world.player.node, { x: 360, y: 400 });

  const pools = game.getOrAdd(CPoolMgr);
  engine.assets.load('prefab', 'prefab/battle/enemy/Enemy', (_error, prefab: Prefab | null) => {
    pools.prefabArray[PoolType.ENEMY] = prefab;
  });
  engine.step(TICK);
  pools.init();
  sys.init(pools);

  const step = (ticks = 1) => {
    for (let i = 0; i < ticks; i++) engine.step(TICK);
  };
  return {
    world,
    props,
    step,
    add({ skills = [], ...row }, { x, y }, { start } = { start: true }) {
      const attr = skills.map(([kind, param], i) => {
        GConfig.addAttrData(Object.assign(new ConfigAttrData(), { id: 9000 + i, attr: kind, param }));
        return 9000 + i;
      });
      const usual = {
        size: { x: 100, y: 100 },
        blood: { x: 100, y: 100 },
        speed: { x: 60, y: 60 },
        hurtSpeed: 0.5,
        playerInSpeed: 1,
        imageId: 101,
      };
      const data = Object.assign(new ConfigEnemyData(), usual, { attr }, row);
      const [enemy] = sys.AddEnemy(data, 1, { x, y, width: 0, height: 0 });
      if (start) {
        world.addEnemys([enemy!]);
        enemy!.startGame();
      }
      return enemy!;
    },
  };
}
