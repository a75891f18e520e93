/** Builds the scene "Game": home screen and battle. Of a node's children with equal `z`, later ones are in front. */
import { GValue } from '../../common/GValue';
import { addImage, addNode, addTouchBlocker } from '../../common/widgets/parts';
import { type AssetRef, defineScene, engine, Node, Skeleton, Sprite } from '../../engine';
import { CPoolMgr } from '../../services/CPoolMgr';
import { MapManager } from '../map/MapManager';
import { EntityAddSys } from '../spawn/EntityAddSys';
import { CEntityWorld } from './CEntityWorld';
import { MAP_SHIELD_MARGIN, TOUCH_SHIELD_MARGIN } from './setUp';

/**
 * The asset list and the builder go to the engine together, and the builder relies on the listed
 * assets being loaded. It first publishes shared atlases and prefabs in `GValue`, then builds two
 * branches: "Canvas" with what is seen, and "World" with the managers. Finally it writes the nodes
 * into the managers' fields. Sizes that depend on the scale, the systems' `init` calls and the
 * contents of the screens come later, from the steps in `setUp.ts`.
 */
const ATLAS_GAME = 'images/game/package_game';
const ATLAS_ENEMY = 'images/game/package_enemy';
const ATLAS_SHADOW = 'images/game/package_shadow';
/** Atlas of the result screen. At the game's start, the scene doesn't wait for this atlas's images. */
const ATLAS_OVER = 'images/gameUI/package_over';
const SHIELD = 'images/bg/shield';
const NUMBER = 'prefab/common/PfNum';
const ANIMATION = 'prefab/common/PfFrameAnim';

/** Prefabs of the node pools, in the order of `PoolType`. */
const pooledPrefabs = [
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
/**
 * Nothing here creates these screens: `createScreens` later puts each into the node of the same
 * name, which `buildScene` leaves empty.
 */
const screens = ['prefab/ui/GuideUI', 'prefab/ui/HomeUI', 'prefab/ui/GameUI'];

/**
 * Each path that `buildScene` reads with `getLoaded` has to be in this list, because the results
 * are used without a check for missing assets.
 */
const needs: AssetRef[] = [
  ...[ATLAS_GAME, ATLAS_ENEMY, ATLAS_SHADOW, ATLAS_OVER].map((path): AssetRef => ({ kind: 'atlas', path })),
  { kind: 'frame', path: SHIELD },
  ...[NUMBER, ANIMATION, ...pooledPrefabs, ...screens].map((path): AssetRef => ({ kind: 'prefab', path })),
];

export function defineGameScene(): void {
  defineScene('Game', needs, buildScene);
}

/** Adds an overlay that begins `margin` outside the view's lower left corner. `fitScreen` sets its size. */
function addViewOverlay(parent: Node, name: string, margin: number, frame: Sprite['frame'], active = true): Node {
  // With the anchor at the lower left, the overlay grows right and up. For a margin of 10 and a
  // layer 720 wide, `fitScreen` sets a width of 740, so it spans -10 to 730 and sticks out equally
  // on both sides.
  const node = addNode(parent, name, { x: -margin, y: -margin, anchorX: 0, anchorY: 0, active });
  Object.assign(node.getOrAdd(Sprite), { sizeMode: 'fixed', frame });
  return node;
}

function buildScene(): Node {
  const { assets, view } = engine;
  // Has to come before the nodes are built, since "MapShield" takes its frame from
  // `GValue.Atlas_Game`.
  GValue.Atlas_Game = assets.getLoaded('atlas', ATLAS_GAME)!;
  GValue.Atlas_Enemy = assets.getLoaded('atlas', ATLAS_ENEMY)!;
  GValue.Atlas_Shadow = assets.getLoaded('atlas', ATLAS_SHADOW)!;
  GValue.pf_num = assets.getLoaded('prefab', NUMBER)!;
  GValue.pf_anim = assets.getLoaded('prefab', ANIMATION)!;

  const scene = new Node('Game');
  const full = { width: view.width, height: view.height };
  // The canvas sits in the middle of the view, so positions below it count from there. That is why
  // `fitScreen` moves the battle layer back by half the view.
  const canvas = addNode(scene, 'Canvas', { x: view.width / 2, y: view.height / 2, ...full });
  const root = addNode(canvas, 'root', full);

  // The order of the `addNode` calls below decides what covers what: enemies are in front of
  // "MapShield", and weapons, props and heroes are in front of enemies and walls.
  const game = addNode(root, 'GameNode');
  const mapBottom = addNode(game, 'MapBot');
  const ground = addNode(mapBottom, 'MapBg', { anchorX: 0, anchorY: 0 });
  const bgShield = addViewOverlay(game, 'MapShield', MAP_SHIELD_MARGIN, GValue.Atlas_Game.frame('MapShield'));
  const mapTop = addNode(game, 'MapUp');
  // The names and the variables on the left are matched by position only, and the cast hides a
  // mismatch, so change both together.
  const [shadows, items, enemies, walls] = ['MapShadow', 'ItemNode', 'EnemyNode', 'MapWall'].map((name) =>
    addNode(mapTop, name),
  ) as [Node, Node, Node, Node];
  const stone = addNode(mapTop, 'pass', { active: false });
  const weapons = addNode(game, 'Weapon');
  const props = addNode(game, 'PropNode');
  const heroes = addNode(game, 'Player');
  addNode(game, 'BlockNode');
  const effects = addNode(game, 'EffectNode');
  // As the last child of the battle layer it covers the whole battle, but not the HUD, which
  // belongs to a later child of `root`.
  const touchShield = addViewOverlay(
    game,
    'TouchShield',
    TOUCH_SHIELD_MARGIN,
    assets.getLoaded('frame', SHIELD),
    false,
  );
  // `fitScreen` finds this child by the name "font" and would fail without it.
  addImage(touchShield, 'font');

  const loading = addNode(root, 'loading', { active: false });
  const effect = addNode(root, 'Effect');
  const [gameUI, homeUI, guideUI] = ['GameUI', 'HomeUI', 'GuideUI'].map((name) => addNode(root, name, full)) as [
    Node,
    Node,
    Node,
  ];
  // Being added after the three screens, it lies in front of them, while the panels added below
  // stay in front of it.
  const shield = addTouchBlocker(root, 'shield', { active: false });
  const games = addNode(root, 'quilloNode');
  const panels = addNode(root, 'panel1', full);
  const banner = addNode(root, 'quilloBanner');

  const worldNode = addNode(scene, 'World');
  const spawner = addNode(worldNode, 'AddEntityNode');
  const pools = addNode(worldNode, 'PoolMgr');
  const map = addNode(worldNode, 'MapMgr');
  // `createSystems` calls `getOrAdd` on the same nodes, so it gets these prepared components and
  // not new ones.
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
  // `init` of the pools runs later, in `createSystems`, so the prefabs are already in place by
  // then.
  pools.getOrAdd(CPoolMgr).prefabArray = pooledPrefabs.map((path) => assets.getLoaded('prefab', path));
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
