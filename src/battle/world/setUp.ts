/** Steps that `CEntityWorld.onLoad` takes when the scene "Game" opens. */
import { GValue } from '../../common/GValue';
import { addScreenPart, setLook } from '../../common/widgets/parts';
import { TData } from '../../save/TData';
import { CPoolMgr } from '../../services/CPoolMgr';
import { GFunc } from '../../services/GFunc';
import type { GameUI } from '../hud/GameUI';
import { RingType } from '../knife/rings';
import { MapManager } from '../map/MapManager';
import { PropManager } from '../map/PropManager';
import { EntityAddSys } from '../spawn/EntityAddSys';
import { fillRing } from '../spawn/hero';
import type { CEntityWorld } from './CEntityWorld';
import { WorldEffectSystem } from './WorldEffectSystem';

export const MAP_SHIELD_MARGIN = 10;
export const TOUCH_SHIELD_MARGIN = 2;

/** Fits the scene to the view. The battle layer is at least 720 units wide: in a narrower view it is scaled down. */
export function fitScreen({ gameNode, touchShield }: CEntityWorld): void {
  const { Size_View: view, ViewCenter: centre } = GValue;
  GFunc.adjustScreen(gameNode);
  const scale = gameNode.scaleX;

  GValue.MapScale = scale;
  // positions of the hero: on the home screen, at the start of a map that leads up, and of one that leads right
  GValue.PlayerMainPos = { x: centre.x / scale, y: (centre.y - 0.02 * view.height) / scale };
  GValue.PlayerPosV = { x: centre.x / scale, y: (0.6 * centre.y) / scale };
  GValue.PlayerPosH = { x: (0.8 * centre.x) / scale, y: centre.y / scale };

  Object.assign(gameNode, { x: -view.width / 2, y: -view.height / 2 }); // from the middle of the view
  const width = view.width / scale;
  const height = view.height / scale;
  const sizeWithMargin = (margin: number) => ({ width: width + 2 * margin, height: height + 2 * margin });
  Object.assign(gameNode.child('MapShield')!, sizeWithMargin(MAP_SHIELD_MARGIN));
  Object.assign(touchShield, sizeWithMargin(TOUCH_SHIELD_MARGIN));

  const slowMotionText = touchShield.child('font')!;
  Object.assign(slowMotionText, { x: width / 2, y: height / 4 }); // from the overlay's lower left corner
}

export function createSystems(world: CEntityWorld): void {
  const pools = world.poolMgr.getOrAdd(CPoolMgr);
  pools.init();

  world.addEntitySys = world.addEntityNode.getOrAdd(EntityAddSys);
  world.addEntitySys.init(pools);

  world.mapMgr = world.mapMgrNode.getOrAdd(MapManager); // its `init` is called when a stage starts

  world.propMgr = world.node.getOrAdd(PropManager);
  world.propMgr.init();
  GValue.PropMgr = world.propMgr;

  world.effectSys = world.node.getOrAdd(WorldEffectSystem);
  world.effectSys.init();
}

/** Adds the hero. `addPlayer` also adds the main ring, still without knives, and the second weapon. */
export function loadPlayer(world: CEntityWorld): void {
  const { addEntitySys: spawner } = world;
  const hero = spawner.addPlayer();
  // `changePlayerSkin` below reads the hero from `world.player`
  world.player = hero;
  Object.assign(hero.node, GValue.PlayerMainPos);

  fillRing(spawner, hero, RingType.main);
  if (TData.hasEdgeKnife()) spawner.addPlayerFollowEdge();
  if (TData.hasSideKnife()) spawner.addPlayerFollowSide();
  const weaponId = TData.getCurSubFun();
  GFunc.changePlayerSkin(weaponId);

  for (const { node } of [hero, ...hero.ringHolders()]) setLook(node, { scale: GValue.playerScale });
}

export function createScreens(world: CEntityWorld): void {
  GValue.GuideUI = addScreenPart(world.guideUINode, 'GuideUI') as typeof GValue.GuideUI;
  GValue.GuideUI.init();

  // the home screen shows stamina and offline gold, so both are brought up to date first
  GFunc.initPowerRecover();
  GFunc.initOfflineGoldRecover();
  GValue.HomeUI = addScreenPart(world.homeUINode, 'HomeUI') as NonNullable<typeof GValue.HomeUI>;
  GValue.HomeUI.init();

  // GameUI needs no `init`, and EffectUI has no prefab that `addScreenPart` could use
  world.gameUI = addScreenPart(world.gameUINode, 'GameUI') as GameUI;
  GValue.GameUI = world.gameUI;
  world.gameUINode.active = false;

  GValue.EffectUI = world.effectUINode.getOrAdd('EffectUI') as typeof GValue.EffectUI;
  GValue.EffectUI.init();
}
