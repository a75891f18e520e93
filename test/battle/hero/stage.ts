/** An empty stage with a hero in it, in place of the battle world: it steps hero, knives and what the test adds. */
import { vi } from 'vitest';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import type { CEntityPlayer } from '../../../src/battle/hero/CEntityPlayer';
import { registerHero } from '../../../src/battle/hero/register';
import type { CEntityKnife } from '../../../src/battle/knife/CEntityKnife';
import { registerKnives } from '../../../src/battle/knife/register';
import { EntityAddSys } from '../../../src/battle/spawn/EntityAddSys';
import { fillRing } from '../../../src/battle/spawn/hero';
import type { CEntityWorld } from '../../../src/battle/world/CEntityWorld';
import { GValue } from '../../../src/common/GValue';
import { EnemyAction, PoolType, type PropType } from '../../../src/common/Types';
import { groups, pairs } from '../../../src/config/collision';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigPropertyArmsMainData } from '../../../src/config/records/upgrades';
import { Component, engine, Node, type Prefab, type Vec2 } from '../../../src/engine';
import { LastData } from '../../../src/save/record';
import { TData } from '../../../src/save/TData';
import { CPoolMgr } from '../../../src/services/CPoolMgr';
import { GAudio } from '../../../src/services/GAudio';
import { headless } from '../../support/engine';

export const TICK = 1 / 60;
/** An animation frame, in seconds. */
export const f = GConfig.actionFrameTime;

/** The part of the battle world that hero and knives use. */
class World extends Component {
  static override order = -1000;
  player!: CEntityPlayer;
  addEntitySys!: EntityAddSys;
  readonly mapMgr = {
    mapTop: new Node('mapTop'),
    mapBottom: new Node('mapBottom'),
    curDirTag: 1,
    blockArr: [] as object[],
  };
  readonly Enemys: EntityEnemy[] = [];
  readonly knifes: CEntityKnife[] = [];
  readonly landKnifes: CEntityKnife[] = [];
  readonly landEdgeKnives: CEntityKnife[] = [];
  readonly landSideKnives: CEntityKnife[] = [];
  readonly Friends = new Map();
  readonly Friend2s = new Map();
  readonly Friend3s = new Map();
  readonly Friend4s = new Map();
  readonly allies = [this.Friends, this.Friend2s, this.Friend3s, this.Friend4s];
  m_gameOver = false;
  isGoldLevel = false;
  playerSpeedFactor = 1;
  dieCount = 0;
  reviveCount = 0;
  setTouching = vi.fn();
  isReviveAble = vi.fn(() => false);
  addPanelRevive = vi.fn();
  addPanelOver = vi.fn();
  removeProp = vi.fn();

  override update(dt: number): void {
    const slowed = dt * GValue.PauseSlowRatio;
    this.player.updateGameLogic(slowed);
    for (const knife of [...this.knifes]) if (this.knifes.includes(knife)) knife.updateGameLogic(slowed);
  }
  addKnife(knife: CEntityKnife): void {
    if (!this.knifes.includes(knife)) this.knifes.push(knife);
  }
  removeKnife(knife: CEntityKnife): void {
    const at = this.knifes.indexOf(knife);
    if (at >= 0) this.knifes.splice(at, 1);
  }
}

/** Prop timers that the test sets. */
export const props = { running: new Map<PropType, number>() };

export interface Options {
  edge?: boolean;
  side?: boolean;
  /** Equipped second weapon. */
  weapon?: number;
  scale?: number;
  /** Files by path; all others are missing. */
  read?: (path: string) => Uint8Array | null;
}

export interface Stage {
  world: World;
  hero: CEntityPlayer;
  step(ticks?: number): void;
  seconds(time: number): void;
}

export function openStage(options: Options = {}): Stage {
  headless({ groups, pairs, css: { x: 720, y: 1280 }, ...(options.read && { read: options.read }) });
  registerHero();
  registerKnives();
  vi.spyOn(GAudio, 'playSound')
    .mockClear()
    .mockImplementation(() => {});

  TData.LastData = Object.assign(new LastData(), {
    edgeKnife: options.edge ? 1 : 0,
    sideKnife: options.side ? 1 : 0,
    cur_sub: options.weapon ?? 0,
  });
  GConfig.addPropertyArmsMainData(Object.assign(new ConfigPropertyArmsMainData(), { lv: 1, atk: 10, imageId: 3 }));
  for (const [id, text] of [
    [9, '1.5'],
    [10, '5'],
  ] as const)
    GConfig.addGbData(id, text);
  const scale = options.scale ?? 1;
  const noPictures = { frame: () => null, smooth: true };
  Object.assign(GValue, {
    Atlas_Game: noPictures,
    Atlas_Shadow: noPictures,
    Size_View: { ...engine.view },
    ViewCenter: { x: engine.view.width / 2, y: engine.view.height / 2 },
    MapScale: scale,
    PauseSlowRatio: 1,
    StrongRT: 2,
    PlayerPosV: { x: 360 / scale, y: 384 / scale },
    PlayerPosH: { x: 288 / scale, y: 640 / scale },
    DicBossEnemy: new Map(),
  });
  props.running.clear();
  GValue.PropMgr = {
    addProp: (kind: PropType, seconds: number) => props.running.set(kind, seconds),
    hasProp: (kind: PropType) => props.running.has(kind),
    clear: () => props.running.clear(),
  } as never;

  const game = new Node('game');
  game.scaleX = scale;
  game.scaleY = scale;
  engine.scenes.root.add(game);
  const world = game.getOrAdd(World);
  GValue.EntityWorld = world as unknown as CEntityWorld;
  const sys = game.getOrAdd(EntityAddSys);
  world.addEntitySys = sys;
  const layer = (parent: Node, name: string) => {
    const node = new Node(name);
    parent.add(node);
    return node;
  };
  const { mapTop, mapBottom } = world.mapMgr;
  game.add(mapBottom);
  Object.assign(sys, { shadowNode: layer(mapBottom, 'shadows'), itemNode: layer(mapBottom, 'items') });
  game.add(mapTop);
  Object.assign(sys, {
    enemyNode: layer(mapTop, 'enemies'),
    mapWall: layer(mapTop, 'walls'),
    weaponNode: layer(game, 'weapons'),
    playerNode: layer(game, 'players'),
    effectNode: layer(game, 'effects'),
  });

  const pools = game.getOrAdd(CPoolMgr);
  for (const [type, path] of [
    [PoolType.PLAYER, 'prefab/battle/hero/Hero'],
    [PoolType.PLAYER_MAIN_FOLLOW, 'prefab/battle/hero/heroMainFollow'],
    [PoolType.KNIFE, 'prefab/battle/knife/knife'],
    [PoolType.EFFECT, 'prefab/battle/effect/KnifeRivalEffect'],
  ] as const)
    engine.assets.load('prefab', path, (_error, prefab: Prefab | null) => {
      pools.prefabArray[type] = prefab;
    });
  world.enabled = false;
  for (let i = 0; i < 30 && !pools.prefabArray[PoolType.KNIFE]; i++) engine.step(TICK);
  pools.init();
  sys.init(pools);
  const hero = sys.addPlayer();
  world.player = hero;
  Object.assign(hero.node, { x: 360, y: 640 });
  fillRing(sys, hero, 1);
  if (options.edge) sys.addPlayerFollowEdge();
  if (options.side) sys.addPlayerFollowSide();
  world.enabled = true;

  const step = (ticks = 1) => {
    for (let i = 0; i < ticks; i++) engine.step(TICK);
  };
  return { world, hero, step, seconds: (time) => step(Math.ceil(time / TICK - 1e-6)) };
}

/** An awake enemy that stands still. */
export function addEnemy(world: World, at: Vec2, radius: number, more: object = {}): EntityEnemy {
  const node = new Node('enemy');
  Object.assign(node, at);
  world.addEntitySys.enemyNode.add(node);
  const enemy = {
    node,
    radius,
    isDead: false,
    isBoss: false,
    stateCom: { state: EnemyAction.Action },
    hasAttribution: () => false,
    getMoveType: () => 1,
    hurtByPlayerRevive: vi.fn(),
    ...more,
  } as unknown as EntityEnemy;
  world.Enemys.push(enemy);
  return enemy;
}

export const round = ({ x, y }: Vec2) => ({ x: Math.round(x * 100) / 100, y: Math.round(y * 100) / 100 });
