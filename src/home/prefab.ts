/** Builds most nodes of the home screen, and sets the fields of `HomeUI` that hold them. */
import { hudImages } from '../battle/hud/pictures';
import { Enum_PropertySys } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { addNode, addTouchBlocker, INK, type NodeLook } from '../common/widgets/parts';
import { Label, Layout, type Node, Skeleton, Sprite, TouchBlocker } from '../engine';
import { GFunc } from '../services/GFunc';
import { HomeUI } from './HomeUI';
import type { PageButton } from './Pages';
import { homeUI } from './pictures';

const TOP_Y = 588;
const SETTING_MARGIN = 28;
const SIDE_MARGIN = 20;
const SIDE_BOTTOM_Y = -400;
const SIDE_SIZE = 96;
const SIDE_GAP = 15;

export function buildHomeUI(root: Node): void {
  const { width, height } = GValue.Size_View;
  Object.assign(root, { width, height });
  const margin = 100;
  const cover = { width: width + 2 * margin, height: height + 2 * margin, active: false };

  const home = root.getOrAdd(HomeUI);
  home.atlas_gameui = hudImages.atlas;
  home.atlas_homeui = homeUI.atlas;

  // From back to front: logo, stages, START and side buttons; an open page with the hero in front; page buttons and
  // counters; two touch blockers, the second one dark. `StageUI` and `PropertyUI` are fitted to the screen later
  home.node_logo = shrinkOnNarrowScreen(homeUI.add(root, 'node_logo', { y: 455 }));
  home.node_stage = addNode(root, 'node_stage', { y: 262 });
  home.btn_start = shrinkOnNarrowScreen(homeUI.add(root, 'btn_start', { y: -290 }));
  home.btn_start_layer = addNode(root, 'btn_start_layer', { y: -100, width: 480, height: 500 });
  addSideButtons(home, width);
  home.node_gray = homeUI.addStretched(root, 'node_gray', cover);

  home.node_property = addNode(root, 'node_property');
  home.node_player = shrinkOnNarrowScreen(addNode(root, 'node_player'));
  home.effect_player = addNode(home.node_player, 'effect_player');
  home.skel_gold_up = addNode(home.node_player, 'gold_up').getOrAdd(Skeleton);
  home.show_player = addNode(home.node_player, 'show_player');

  home.node_bottom = shrinkOnNarrowScreen(addNode(root, 'node_bottom', { y: -height / 2 }));
  addPageButtons(home);
  addTopRow(home, width);
  home.node_cheat = homeUI.add(root, 'node_cheat', { x: -width / 2 + 80, y: 480 });

  home.node_shield = addTouchBlocker(root, 'node_shield', cover);
  home.node_grayShield = homeUI.addStretched(root, 'node_gray', { ...cover, opacity: 150 }, 'node_grayShield');
  home.node_grayShield.getOrAdd(TouchBlocker);
}

function shrinkOnNarrowScreen(node: Node): Node {
  GFunc.adjustScreen(node);
  return node;
}

function addSideButtons(home: HomeUI, width: number): void {
  const addColumn = (name: string, side: -1 | 1) => {
    const node = shrinkOnNarrowScreen(addNode(home.node, name, { y: SIDE_BOTTOM_Y, width: SIDE_SIZE, anchorY: 0 }));
    node.x = side * (width / 2 - SIDE_MARGIN - (SIDE_SIZE / 2) * node.scaleX);
    const layout = node.getOrAdd(Layout);
    Object.assign(layout, { kind: 'column', reverse: true, gap: { x: 0, y: SIDE_GAP } });
    return node;
  };
  home.node_left = addColumn('node_left', -1);
  home.yearGiftNode = homeUI.add(home.node_left, 'yearGiftNode', { active: false });
  home.node_rank = homeUI.add(home.node_left, 'node_rank', { active: false });
  home.rankRP = homeUI.add(home.node_rank, 'rankRP', { x: 38, y: 38, active: false });

  home.node_right = addColumn('node_right', 1);
  addOfflineGoldButton(home);
  home.node_loginReward = homeUI.add(home.node_right, 'node_loginReward', { active: false });
  home.gift_power = homeUI.add(home.node_right, 'gift_power', { active: false });
  home.gift_gold = homeUI.add(home.node_right, 'gift_gold', { active: false });
  home.node_addprogram = homeUI.add(home.node, 'node_addprogram', { anchorY: 1, active: false }); // not placed yet
}

/** Adds the button of the offline gold. The gold in its chest rises; its ring fills until more gold comes. */
function addOfflineGoldButton(home: HomeUI): void {
  const offlineGold = homeUI.add(home.node_right, 'node_offline');
  home.node_offline = offlineGold;

  const addFill = (name: 'sp_offline_full' | 'sp_offline_recover_full', kind: 'vertical' | 'radial') => {
    const sprite = homeUI.add(offlineGold, name).get(Sprite)!;
    sprite.drawMode = 'filled';
    // a radial fill begins at the top and goes counter-clockwise
    sprite.fill = { kind, start: kind === 'radial' ? 0.25 : 0, range: 0, centre: { x: 0.5, y: 0.5 } };
    return sprite;
  };
  home.sp_offline_recover_full = addFill('sp_offline_recover_full', 'radial');
  home.sp_offline_full = addFill('sp_offline_full', 'vertical');
  home.sp_offline_full.node.y = 25; // in the chest's opening

  home.node_offline_font_full = homeUI.add(offlineGold, 'node_offline_font_full', { y: 49, opacity: 0 });
  home.node_offline_font_get = homeUI.add(offlineGold, 'node_offline_font_get', { y: -46, opacity: 0 });
  home.node_offline_num = addNode(offlineGold, 'node_offline_num', { y: -17 });
}

function addPageButtons(home: HomeUI): void {
  const addButton = (page: PageButton['page'], name: string): PageButton => {
    const area = addNode(home.node_bottom, `btn_${name}`, { width: 256, height: 250, anchorY: 0 });
    const body = addNode(area, `show_${name}`);
    // the background reaches below the screen, so that no gap shows when the button moves up a little
    return {
      page,
      button: area,
      body,
      background: homeUI.add(body, 'btn_sys_c', { y: 250, anchorY: 1 }, `btn_${name}_bg`),
    };
  };

  const main = addButton(Enum_PropertySys.ArmsMain, 'sys_arms1');
  const deputy = addButton(Enum_PropertySys.ArmsSub, 'sys_arms2');
  home.pageButtons = [main, deputy];

  // without an image: `Pages` sets it later, and finds the sprite 'arms2' by its name
  const addSprite = (parent: Node, name: string, look: NodeLook) => {
    const node = addNode(parent, name, look);
    node.getOrAdd(Sprite);
    return node;
  };

  home.show_sys_arms1_shadow = addSprite(main.body, 'show_sys_arms1_shadow', { x: 10, y: 137, scale: 1.8 });
  home.icon_sys_arms1 = addSprite(main.body, 'icon_sys_arms1', { y: 160, scale: 1.8 });
  home.icon_sys_arms2 = addNode(deputy.body, 'icon_sys_arms2', { y: 160 });
  addSprite(home.icon_sys_arms2, 'arms2', { scale: 1.2 });
}

function addTopRow(home: HomeUI, width: number): void {
  const addCounter = (name: 'gold' | 'power', x: number) => {
    const node = addNode(home.node, `node_${name}`, { x, y: TOP_Y });
    homeUI.add(node, 'bg_counter', { x: -34, anchorX: 0 });
    const icon = homeUI.add(node, `icon_${name}`);
    return { node, icon, number: addNode(node, `node_${name}_num`, { x: 36 }) };
  };

  const leftEdge = -width / 2;
  const gold = addCounter('gold', leftEdge + 46);
  home.node_gold = gold.node;
  home.node_gold_icon = gold.icon;
  home.node_gold_num = gold.number;

  const power = addCounter('power', leftEdge + 220);
  home.node_power = power.node;
  home.node_power_icon = power.icon;
  home.node_power_num = power.number;

  home.node_power_recover = addNode(power.node, 'node_power_recover', { x: 16, y: -40, active: false });
  home.label_powerTime = home.node_power_recover.getOrAdd(Label);
  Object.assign(home.label_powerTime, { font: 'Lilita One', fontSize: 20, outline: { width: 4, color: INK } });

  home.node_setting = shrinkOnNarrowScreen(addNode(home.node, 'node_setting', { y: TOP_Y }));
  home.btn_setting = homeUI.add(home.node_setting, 'btn_setting');
  home.node_setting.x = width / 2 - SETTING_MARGIN - (home.btn_setting.width / 2) * home.node_setting.scaleX;
}
