/** `?enemy=102&attr=500`: one enemy of any skin with any skill rows ("*" between them), and everything that can happen to
 *  it. `mov` is how it moves, `size` its percent, `boxes=1` draws its body. The circle is the hero: drag it. */
import type { EntityEnemy } from '../src/battle/enemy/EntityEnemy';
import { HitKind } from '../src/battle/enemy/events';
import { registerEnemy } from '../src/battle/enemy/register';
import { PropManager } from '../src/battle/map/PropManager';
import { EntityAddSys } from '../src/battle/spawn/EntityAddSys';
import { makeTints, tintOf } from '../src/battle/world/tint';
import { WorldEffectSystem } from '../src/battle/world/WorldEffectSystem';
import { GValue } from '../src/common/GValue';
import { DWType, EnemyBuff, PoolType, PropType, StageType } from '../src/common/Types';
import { groups, pairs } from '../src/config/collision';
import { loadJson } from '../src/config/files';
import { GConfig } from '../src/config/GConfig';
import { ConfigAttrData, ConfigEnemyData } from '../src/config/records/stages';
import { skins, tints } from '../src/config/skins';
import { fillSkills, fillSub } from '../src/config/tables';
import { Component, createEngine, engine, Node, Stroke, type Touch, type TouchEvents, type Vec2 } from '../src/engine';
import { TData } from '../src/save/TData';
import { CPoolMgr } from '../src/services/CPoolMgr';

const cream = { r: 255, g: 246, b: 228 };
const damage = 7;
const ringRadius = 140;

const circle = (radius: number): Vec2[] =>
  Array.from({ length: 49 }, (_, i) => ({
    x: radius * Math.cos((i * Math.PI) / 24),
    y: radius * Math.sin((i * Math.PI) / 24),
  }));

function ring(parent: Node, radius: number): Node {
  const node = new Node('ring');
  Object.assign(node.getOrAdd(Stroke), { points: circle(radius), width: 3, color: cream });
  parent.add(node);
  return node;
}

/** The part of the battle world that enemies use; coins, shakes and drops go nowhere. */
class Ground extends Component {
  static override order = -1000;
  readonly mapMgr = { mapTop: new Node('mapTop'), curDirTag: 1, mapStop: true, blockRectArr: [] };
  readonly Enemys: EntityEnemy[] = [];
  readonly levelData = { dropKCount: 0 };
  readonly levelType = StageType.Boss;
  readonly addEntitySys = this.node.getOrAdd(EntityAddSys);
  readonly effectSys = this.node.getOrAdd(WorldEffectSystem);
  private readonly tints = makeTints([0, 20, 40, 60, 80, 100], 0.3, tints);
  readonly player = {
    node: new Node('hero'),
    isDead: false,
    radius: ringRadius,
    dwParam: [1, 0.3],
    dwEffectAtk: 1,
    getDWState: () => 1,
    getPositionForMap: (): Vec2 => this.player.node,
  };
  addKillCount(): void {}
  shake(): void {}
  bossDropDW(): void {}
  playGoldFlyEffect(): void {}
  playGoldEnemyGoldFlyAct(): void {}
  addProp = () => ({ node: new Node() });
  getSkinColor = (blood: number) => tintOf(this.tints, blood);
  addEnemys(enemies: EntityEnemy[]): void {
    this.Enemys.push(...enemies);
  }
  removeEnemy(enemy: EntityEnemy): void {
    this.Enemys.splice(this.Enemys.indexOf(enemy), 1);
  }
  getRangeEnemysForMap = () => this.Enemys;
  getNeareastEnemysForMap = (all: EntityEnemy[]) => all.filter((enemy) => !enemy.isFullBlood());

  override update(dt: number): void {
    for (const enemy of [...this.Enemys]) enemy.updateGameLogic(dt);
    GValue.PropMgr.updateGameLogic(dt);
  }
}

function setUp(): Ground {
  const { view, scenes } = engine;
  const game = new Node('game');
  scenes.root.add(game);
  Object.assign(GValue, { Size_View: view, ViewCenter: { x: view.width / 2, y: view.height / 2 }, MapScale: 1 });
  Object.assign(GValue, { StrongTime: 5, SlowTime: 5, GoldTime: 5, DWStrongTime: 5, SlowRatio: 0.4, GoldCount: 2 });
  Object.assign(GValue, { EffectUI: { showPropSlowAnim() {} } });
  GValue.PropMgr = game.getOrAdd(PropManager);
  GValue.PropMgr.init();
  const world = game.getOrAdd(Ground);
  GValue.EntityWorld = world as unknown as typeof GValue.EntityWorld;

  const { mapTop } = world.mapMgr;
  const { addEntitySys: spawner, player } = world;
  game.add(mapTop);
  spawner.shadowNode = new Node('shadows');
  spawner.enemyNode = new Node('enemies');
  mapTop.add(spawner.shadowNode);
  mapTop.add(spawner.enemyNode);
  spawner.player = player as unknown as typeof spawner.player;
  const pools = game.getOrAdd(CPoolMgr);
  pools.prefabArray[PoolType.ENEMY] = engine.assets.loaded('prefab', 'prefab/battle/enemy/Enemy');
  pools.init();
  spawner.init(pools);

  const hero = player.node;
  game.add(Object.assign(hero, { x: view.width / 2, y: 300, width: 280, height: 280 }));
  ring(hero, ringRadius);
  ring(hero, 10);
  const drag = ({ moved }: Touch) => Object.assign(hero, { x: hero.x + moved.x, y: hero.y + moved.y });
  hero.events<TouchEvents>().on('touchMove', drag, hero);
  return world;
}

function panel(add: () => EntityEnemy): void {
  let enemy = add();
  const box = document.createElement('div');
  box.style.cssText = 'position:fixed;left:0;top:0;width:130px;display:grid;gap:3px;padding:6px;font:13px sans-serif';
  document.body.append(box);
  const button = (name: string, run: () => void) => {
    const made = document.createElement('button');
    made.textContent = name;
    made.onclick = run;
    box.append(made);
  };
  const weapon = document.createElement('select');
  weapon.append(...['no weapon', ...Object.keys(DWType)].map((name, i) => new Option(name, String(i))));
  weapon.onchange = () => {
    TData.LastData.cur_sub = Number(weapon.value);
    enemy.buffCom.init(enemy);
  };
  box.append(weapon);
  for (const [name, kind] of Object.entries(HitKind))
    button(`hit: ${name}`, () => enemy.hurt(kind, [damage, kind === HitKind.effect ? enemy.player!.node : null]));
  for (const [name, buff] of Object.entries(EnemyBuff)) button(`buff: ${name}`, () => enemy.addBuff(buff));
  for (const [name, prop] of Object.entries(PropType)) button(`prop: ${name}`, () => GValue.PropMgr.addProp(prop));
  button('wake', () => enemy.awake());
  button('kill', () => enemy.die());
  button('remove', () => enemy.removeSelf());
  button('another', () => {
    enemy = add();
  });
}

export default function open(options: URLSearchParams): void {
  createEngine({ groups, pairs });
  registerEnemy();
  const row = Object.assign(new ConfigEnemyData(), {
    imageId: Number(options.get('enemy')) || Number(Object.keys(skins)[0]),
    attr: (options.get('attr') ?? '').split('*').filter(Boolean).map(Number),
    moveType: Number(options.get('mov') ?? 1),
    blood: { x: 100, y: 100 },
    speed: { x: 60, y: 60 },
    hurtSpeed: 0.5,
    playerInSpeed: 0.5,
  });
  const size = Number(options.get('size') ?? 100);
  row.size = { x: size, y: size };

  const start = () => {
    for (const id of [0, 100])
      if (!GConfig.getAttrData(id)) GConfig.addAttrData(Object.assign(new ConfigAttrData(), { id, attr: 1 }));
    const world = setUp();
    const add = () => {
      const { x, y } = GValue.ViewCenter;
      const enemies = world.addEntitySys.AddEnemy(row, 1, { x, y: y * 1.4, width: 0, height: 0 });
      world.addEnemys(enemies);
      const [enemy] = enemies as [EntityEnemy];
      enemy.startGame();
      if (options.get('boxes') === '1' && !enemy.colliderNode.child('ring'))
        ring(enemy.colliderNode, enemy.radius / enemy.node.scaleX);
      return enemy;
    };
    world.addEntitySys.preLoadStart(() => panel(add));
  };

  // pictures and tables may be missing
  const atlases = { Atlas_Enemy: 'package_enemy', Atlas_Shadow: 'package_shadow', Atlas_Game: 'package_game' };
  let left = 3 + Object.keys(atlases).length;
  const one = () => {
    if (--left === 0) start();
  };
  for (const [place, name] of Object.entries(atlases))
    engine.assets.load('atlas', `images/game/${name}`, (_error, atlas) => {
      Object.assign(GValue, { [place]: atlas ?? { frame: () => null, smooth: true } });
      one();
    });
  engine.assets.load('prefab', 'prefab/battle/enemy/Enemy', one);
  const tables = { 'config/skill': fillSkills, 'config/sub': fillSub };
  for (const [path, fill] of Object.entries(tables)) loadJson(path, GConfig.ConfigEnCode, fill, one);
}
