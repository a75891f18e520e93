/** The scene "Game": the home screen's ground and the battle's layers, in the order in which they are drawn. */
import { GValue } from '../../common/GValue';
import { addPicture, addShield, group } from '../../common/widgets/parts';
import { type AssetRef, defineScene, engine, Node, Skeleton, Sprite } from '../../engine';
import { CPoolMgr } from '../../services/CPoolMgr';
import { MapManager } from '../map/MapManager';
import { EntityAddSys } from '../spawn/EntityAddSys';
import { CEntityWorld } from './CEntityWorld';

const ATLAS_GAME = 'images/game/package_game';
const ATLAS_ENEMY = 'images/game/package_enemy';
const ATLAS_SHADOW = 'images/game/package_shadow';
/** Comes with the battle's other pictures. */
const ATLAS_OVER = 'images/gameUI/package_over';
const SHIELD = 'images/bg/shield';
const NUMBER = 'prefab/common/PfNum';
const ANIMATION = 'prefab/common/PfFrameAnim';

/** In the order of `PoolType`. */
const pooled = [
  'prefab/battle/hero/Hero',
  'prefab/battle/hero/heroMainFollow',
  'prefab/battle/hero/heroDeputyFollow',
  'prefab/battle/knife/knife',
  'prefab/battle/enemy/Enemy',
  'prefab/battle/prop/prop',
  'prefab/battle/enemy/EnemyFollow',
  'prefab/battle/effect/KnifeRivalEffect',
  'prefab/battle/deputyWeapon/dwKnife',
  'prefab/battle/cage/Cage',
];
const screens = ['prefab/ui/GuideUI', 'prefab/ui/HomeUI', 'prefab/ui/GameUI'];

const needs: AssetRef[] = [
  ...[ATLAS_GAME, ATLAS_ENEMY, ATLAS_SHADOW, ATLAS_OVER].map((path): AssetRef => ({ kind: 'atlas', path })),
  { kind: 'frame', path: SHIELD },
  ...[NUMBER, ANIMATION, ...pooled, ...screens].map((path): AssetRef => ({ kind: 'prefab', path })),
];

export function defineGame(): void {
  defineScene('Game', needs, build);
}

/** Anchored at the lower left corner; the world gives it its size. */
function addCover(parent: Node, name: string, margin: number, frame: Sprite['frame'], active = true): Node {
  const node = group(parent, name, { x: -margin, y: -margin, anchorX: 0, anchorY: 0, active });
  Object.assign(node.getOrAdd(Sprite), { sizeMode: 'fixed', frame });
  return node;
}

function build(): Node {
  const { assets, view } = engine;
  GValue.Atlas_Game = assets.loaded('atlas', ATLAS_GAME)!;
  GValue.Atlas_Enemy = assets.loaded('atlas', ATLAS_ENEMY)!;
  GValue.Atlas_Shadow = assets.loaded('atlas', ATLAS_SHADOW)!;
  GValue.pf_num = assets.loaded('prefab', NUMBER)!;
  GValue.pf_anim = assets.loaded('prefab', ANIMATION)!;

  const scene = new Node('Game');
  const full = { width: view.width, height: view.height };
  const canvas = group(scene, 'Canvas', { x: view.width / 2, y: view.height / 2, ...full });
  const root = group(canvas, 'root', full);

  const game = group(root, 'GameNode');
  const mapBottom = group(game, 'MapBot');
  const ground = group(mapBottom, 'MapBg', { anchorX: 0, anchorY: 0 });
  const bgShield = addCover(game, 'MapShield', 10, GValue.Atlas_Game.frame('MapShield'));
  const mapTop = group(game, 'MapUp');
  const [shadows, items, enemies, walls] = ['MapShadow', 'ItemNode', 'EnemyNode', 'MapWall'].map((name) =>
    group(mapTop, name),
  ) as [Node, Node, Node, Node];
  const stone = group(mapTop, 'pass', { active: false });
  const weapons = group(game, 'Weapon');
  const props = group(game, 'PropNode');
  const heroes = group(game, 'Player');
  group(game, 'BlockNode');
  const effects = group(game, 'EffectNode');
  const touchShield = addCover(game, 'TouchShield', 2, assets.loaded('frame', SHIELD), false);
  addPicture(touchShield, 'font');

  const loading = group(root, 'loading', { active: false });
  const effect = group(root, 'Effect');
  const [gameUI, homeUI, guideUI] = ['GameUI', 'HomeUI', 'GuideUI'].map((name) => group(root, name, full)) as [
    Node,
    Node,
    Node,
  ];
  const shield = addShield(root, 'shield', { active: false });
  const games = group(root, 'quilloNode');
  const panels = group(root, 'panel1', full);
  const banner = group(root, 'quilloBanner');

  const worldNode = group(scene, 'World');
  const spawner = group(worldNode, 'AddEntityNode');
  const pools = group(worldNode, 'PoolMgr');
  const map = group(worldNode, 'MapMgr');
  Object.assign(spawner.getOrAdd(EntityAddSys), {
    mapBg: ground,
    mapWall: walls,
    shadowNode: shadows,
    itemNode: items,
    propNode: props,
    enemyNode: enemies,
    effectNode: effects,
    playerNode: heroes,
    weaponNode: weapons,
  });
  pools.getOrAdd(CPoolMgr).prefabArray = pooled.map((path) => assets.loaded('prefab', path));
  Object.assign(map.getOrAdd(MapManager), {
    mapBottom,
    mapTop,
    bgShield,
    effectNode: effects,
    skel_stone: stone.getOrAdd(Skeleton),
  });
  Object.assign(worldNode.getOrAdd(CEntityWorld), {
    canvas,
    gameNode: game,
    touchShield,
    effectUINode: effect,
    gameUINode: gameUI,
    homeUINode: homeUI,
    guideUINode: guideUI,
    loadingNode: loading,
    addEntityNode: spawner,
    poolMgr: pools,
    mapMgrNode: map,
    shieldNode: shield,
    panel1: panels,
    quilloNode: games,
    bannerNode: banner,
  });
  return scene;
}
