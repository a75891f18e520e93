/** `?hero=1&knives=13&edge=1&side=1`: the hero alone. Drag it; the buttons do what a battle does to it.
 *  `weapon=6` is its second weapon's look, `scale=0.8` that of the battle layer. */
import type { CEntityPlayer } from '../src/battle/hero/CEntityPlayer';
import { registerHero } from '../src/battle/hero/register';
import { CEntityKnife } from '../src/battle/knife/CEntityKnife';
import { CKnifeInit } from '../src/battle/knife/CKnifeInit';
import type { KnifeEvents } from '../src/battle/knife/events';
import { registerKnives } from '../src/battle/knife/register';
import { RingType, ringKinds } from '../src/battle/knife/rings';
import { PropManager } from '../src/battle/map/PropManager';
import { EntityAddSys } from '../src/battle/spawn/EntityAddSys';
import { GValue } from '../src/common/GValue';
import { PoolType, PropType } from '../src/common/Types';
import { groups, pairs } from '../src/config/collision';
import { GConfig } from '../src/config/GConfig';
import { ConfigPropertyArmsMainData } from '../src/config/records/upgrades';
import { type Atlas, Component, engine, Node } from '../src/engine';
import { TData } from '../src/save/TData';
import { CPoolMgr } from '../src/services/CPoolMgr';
import { openPage } from './shared/page';

/** The part of the battle world that hero and knives use. */
class Ground extends Component {
  static override order = -1000;
  readonly mapMgr = { mapTop: new Node('mapTop'), mapBottom: new Node('mapBottom'), curDirTag: 1, blockArr: [] };
  readonly addEntitySys = this.node.getOrAdd(EntityAddSys);
  readonly Enemys = [];
  readonly knifes: CEntityKnife[] = [];
  readonly landKnifes: CEntityKnife[] = [];
  readonly landEdgeKnives: CEntityKnife[] = [];
  readonly landSideKnives: CEntityKnife[] = [];
  readonly Friends = new Map();
  readonly Friend2s = this.Friends;
  readonly Friend3s = this.Friends;
  readonly Friend4s = this.Friends;
  readonly allies = [this.Friends];
  readonly playerSpeedFactor = 1;
  readonly m_gameOver = false;
  readonly isGoldLevel = false;
  dieCount = 0;
  reviveCount = 0;
  player!: CEntityPlayer;

  setTouching(on: boolean): void {
    GValue.PauseSlowRatio = on ? 1 : 0.02;
    engine.timeScale = GValue.PauseSlowRatio;
  }
  isReviveAble = () => false;
  addPanelOver(): void {}
  addKnife(knife: CEntityKnife): void {
    if (!this.knifes.includes(knife)) this.knifes.push(knife);
  }
  removeKnife(knife: CEntityKnife): void {
    this.knifes.splice(this.knifes.indexOf(knife), 1);
  }

  readonly gameUI = { refreshPropProgress(): void {} };

  override update(dt: number): void {
    const time = dt * GValue.PauseSlowRatio;
    this.player.updateGameLogic(time);
    for (const knife of [...this.knifes]) knife.updateGameLogic(time);
    if (!this.player.isDead) GValue.PropMgr.updateGameLogic(time);
  }
}

async function setUp(options: URLSearchParams): Promise<Ground> {
  await openPage({ groups, pairs });
  registerHero();
  registerKnives();
  const { view, scenes, assets } = engine;
  const load = (path: string) =>
    new Promise<Atlas>((done) =>
      assets.load('atlas', `images/game/${path}`, (_error, atlas) =>
        done(atlas ?? { smooth: true, frame: () => null }),
      ),
    );
  const scale = Number(options.get('scale') ?? 1);
  Object.assign(GValue, {
    Atlas_Game: await load('package_game'),
    Atlas_Shadow: await load('package_shadow'),
    Size_View: view,
    ViewCenter: { x: view.width / 2, y: view.height / 2 },
    MapScale: scale,
    PlayerPosV: { x: view.width / 2 / scale, y: (0.3 * view.height) / scale },
    StrongRT: 2,
    StrongTime: 5,
  });
  Object.assign(TData.LastData, {
    edgeKnife: options.get('edge') === '1' ? 1 : 0,
    sideKnife: options.get('side') === '1' ? 1 : 0,
    cur_sub: Number(options.get('weapon') ?? 0),
  });
  GConfig.addPropertyArmsMainData(Object.assign(new ConfigPropertyArmsMainData(), { lv: 1, atk: 1 }));
  GConfig.addGbData(9, '1.5');

  const game = new Node('game');
  game.scaleX = scale;
  game.scaleY = scale;
  scenes.root.add(game);
  const world = game.getOrAdd(Ground);
  world.enabled = false;
  GValue.EntityWorld = world as unknown as typeof GValue.EntityWorld;
  GValue.PropMgr = game.getOrAdd(PropManager);
  GValue.PropMgr.init();
  const { addEntitySys: spawner } = world;
  const { mapTop, mapBottom } = world.mapMgr;
  const layer = (name: string, parent = game) => {
    const node = new Node(name);
    parent.add(node);
    return node;
  };
  game.add(mapBottom);
  game.add(mapTop);
  spawner.shadowNode = layer('shadows', mapTop);
  spawner.itemNode = layer('items', mapTop);
  spawner.enemyNode = layer('enemies', mapTop);
  spawner.weaponNode = layer('weapons');
  spawner.playerNode = layer('heroes');

  const pools = game.getOrAdd(CPoolMgr);
  const prefabs = { [PoolType.PLAYER]: 'hero/Hero', [PoolType.PLAYER_MAIN_FOLLOW]: 'hero/heroMainFollow' };
  for (const [type, path] of Object.entries({ ...prefabs, [PoolType.KNIFE]: 'knife/knife' }))
    await new Promise<void>((done) =>
      assets.load('prefab', `prefab/battle/${path}`, (_error, prefab) => {
        pools.prefabArray[Number(type)] = prefab;
        done();
      }),
    );
  pools.init();
  spawner.init(pools);
  world.player = spawner.addPlayer();
  Object.assign(world.player.node, { x: view.width / 2 / scale, y: view.height / 2 / scale });
  if (TData.hasEdgeKnife()) spawner.addPlayerFollowEdge();
  if (TData.hasSideKnife()) spawner.addPlayerFollowSide();
  world.enabled = true;
  return world;
}

function panel(world: Ground): void {
  const { player: hero, addEntitySys: spawner } = world;
  const last = () => hero.followPlayerOut.knivesCmp.knives.at(-1);
  const more = () => {
    for (const { kind, holder } of hero.rings)
      if (holder)
        for (const knife of spawner.AddKnife(1, kind.tag, kind.type)) {
          world.addKnife(knife);
          knife.node.getOrAdd(CKnifeInit).init(hero, kind.type);
        }
  };
  const less = () => {
    for (const { holder } of hero.rings) {
      const knife = holder?.knivesCmp.knives.at(-1);
      if (!knife) continue;
      holder?.knivesCmp.reduceKnife(knife);
      knife.get(CEntityKnife)?.removeSelf();
    }
  };
  const drop = () => {
    const at = { x: hero.node.x, y: hero.node.y + 200 };
    for (const knife of spawner.addDropKnife(1, at, { x: Math.random() - 0.5, y: 1 })) {
      knife.changeSkin(hero.knifeImage);
      world.addKnife(knife);
    }
  };
  const buttons: Record<string, () => void> = {
    'a knife more': more,
    'a knife less': less,
    strong: () => hero.stateCom.onProp(PropType.Strong),
    'drop a knife': drop,
    'throw one out': () => last()?.events<KnifeEvents>().emit('throwKnife', -ringKinds[0]!.tag),
    kill: () => hero.die(),
    revive: () => {
      if (!hero.node.active) hero.revive();
    },
    'fly in': () => hero.playerEnterGameAct(),
    'fly out': () => hero.playOutMapAct(),
  };
  const box = document.createElement('div');
  box.style.cssText = 'position:fixed;left:0;top:0;width:130px;display:grid;gap:3px;padding:6px;font:13px sans-serif';
  document.body.append(box);
  for (const [name, run] of Object.entries(buttons)) {
    const button = document.createElement('button');
    button.textContent = name;
    button.onclick = run;
    box.append(button);
  }
}

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await setUp(options);
  const { player: hero, addEntitySys: spawner } = world;
  for (const knife of spawner.AddKnife(Number(options.get('knives') ?? 6))) {
    world.addKnife(knife);
    knife.node.getOrAdd(CKnifeInit).init(hero, RingType.main);
  }
  hero.startGame();
  panel(world);
}
