/** How the popups at the end of a stage and the ally offer are put together. Places count from each parent's middle. */
import { gameUI, guideUI } from '../battle/hud/pictures';
import { GValue } from '../common/GValue';
import { addLabel, addShield, group, INK, type Place, place } from '../common/widgets/parts';
import { type AssetRef, type Builder, definePrefab, Layout, type Node, Skeleton, Sprite } from '../engine';
import { addVeil, press } from '../panel/parts';
import type { ResultPopups } from '../services/popupTypes';
import { type BonusLine, PanelFriend, type Slot } from './PanelFriend';
import { PanelLevelGuide } from './PanelLevelGuide';
import { PanelNew } from './PanelNew';
import { PanelOver } from './PanelOver';
import { PanelRevive } from './PanelRevive';
import { friendUI, newUI, overUI } from './pictures';

const hidden = { active: false };
const skeletonAt = (parent: Node, name: string, look: Place = {}) => group(parent, name, look).getOrAdd(Skeleton);

function makeRow(node: Node, gap: number): Node {
  node.getOrAdd(Layout).gap.x = gap;
  return node;
}

/** A picture of the battle's own atlas, which popups above the battle share. */
function addFromGame(parent: Node, name: string, frame: string, look: Place = {}): Sprite {
  const sprite = group(parent, name, look).getOrAdd(Sprite);
  sprite.frame = GValue.Atlas_Game.frame(frame);
  return sprite;
}

// --- Result

function buildOver(root: Node): void {
  const panel = root.getOrAdd(PanelOver);
  panel.layerNode = place(addVeil(root, 255), { z: -1 });
  const ui = group(root, 'ui', { z: 10 });
  panel.uiNode = ui;

  panel.levelNode = makeRow(group(ui, 'level', { ...hidden, y: 390 }), 10);
  gameUI.add(panel.levelNode, 'fd');
  panel.levelNum = group(panel.levelNode, 'num');
  gameUI.add(panel.levelNode, 'fg');

  panel.passNode = group(ui, 'pass', { ...hidden, y: 390 });
  overUI.add(panel.passNode, 'f4');
  const slot = (x: number, i: number) =>
    overUI.add(panel.passNode, 'lvBg', { ...hidden, x, y: -95, scale: i === 1 ? 1.5 : 1 }, `lv${i}`);
  panel.lvList = [-128.5, -1.5, 128.5, 168.5].map(slot);
  const marks = [
    ['pass', -72.5],
    ['arrow', 71],
    ['arrow', 120],
  ] as const;
  panel.lvIconList = marks.map(([frame, x]) => gameUI.add(panel.passNode, frame, { ...hidden, x, y: -95 }));

  panel.successNode = group(ui, 'success', { ...hidden, y: 285 });
  panel.sucFontNode = overUI.add(panel.successNode, 'gg2');
  panel.sucRewardNode = makeRow(group(panel.successNode, 'reward', { y: -160 }), 15);
  overUI.add(panel.sucRewardNode, 'power');
  panel.sucPowerNum = group(panel.sucRewardNode, 'num');
  panel.faildNode = overUI.add(ui, 'fail', { ...hidden, y: 350 });

  buildReward(panel, ui);
  buildButtons(panel, ui);
  panel.colorBarSkel = skeletonAt(root, 'skel_colorbar', { ...hidden, y: -175 });
  panel.shieldNode = addShield(root, 'shield', { ...hidden, z: 100 });
}

function buildReward(panel: PanelOver, ui: Node): void {
  const reward = group(ui, 'reward', { y: 180 });
  panel.rewardNode = reward;
  panel.rewardBgNode = overUI.stretch(reward, 'bg1', { anchorY: 1, width: 1200, height: 580 });
  panel.rewardLine = overUI.stretch(reward, 'bg2', { width: 1200 });
  const gold = group(reward, 'gold');
  panel.goldGroup = gold;
  overUI.add(gold, 'f1', { y: -57 });
  panel.goldLight = overUI.add(gold, 'goldlight2', { ...hidden, y: -145 });
  panel.goldRow = makeRow(group(gold, 'row', { y: -145 }), 15);
  panel.goldIcon = overUI.add(panel.goldRow, 'gold1');
  panel.goldNum = group(panel.goldRow, 'num');
  panel.addNode = group(reward, 'add', { ...hidden, x: 160, y: -140 });
  panel.addNum = group(panel.addNode, 'num', { y: 18 });
  overUI.add(panel.addNode, 'f2', { y: -18 });
}

function buildButtons(panel: PanelOver, ui: Node): void {
  panel.btnGetNode = press(overUI.add(ui, 'b_get', { y: -100 }), panel.onBtnGetClicked, panel);

  const triple = press(overUI.add(ui, 'b_get3', { y: -250 }), panel.onBtnGet3Clicked, panel);
  panel.btnGet3Node = triple;
  panel.type3Spr = gameUI.add(triple, 'video', { x: -128, y: 6, scale: 0.7 });
  panel.skel3Light = skeletonAt(triple, 'light', hidden);
  panel.times3Node = overUI.add(triple, 'times3', { x: 135, y: 14 });

  const ten = press(overUI.add(ui, 'b_get10', { ...hidden, y: -250 }), panel.onBtnGet10Clicked, panel);
  panel.btnGet10Node = ten;
  panel.times10Icon = group(ten, 'icon', { x: -130, y: 6 });
  panel.times10Light = gameUI.add(ten, 'light1', { x: 130, y: 12, scale: 2 });
  panel.times10Node = overUI.add(ten, 'times10', { x: 130, y: 12 });
}

// --- Revive offer

function buildRevive(root: Node): void {
  const panel = root.getOrAdd(PanelRevive);
  addVeil(root, 170);
  const ui = group(root, 'ui');
  panel.uiNode = ui;

  panel.node_time = group(ui, 'time', { y: 80 });
  gameUI.add(panel.node_time, 'p0');
  panel.s_time = gameUI.add(panel.node_time, 'p1').get(Sprite)!;
  panel.s_time.draw = 'filled';
  panel.s_time.fill = { kind: 'radial', start: 0.25, range: 1, centre: { x: 0.5, y: 0.5 } };
  panel.num_time = group(panel.node_time, 'num');

  panel.node_btn = gameUI.add(ui, 'b_revive', { x: 13, y: -210 }, 'revive');
  press(panel.node_btn, panel.onBtnRecoverClicked, panel);
  const words = makeRow(group(panel.node_btn, 'row', { y: 8 }), 10);
  panel.spr_type = gameUI.add(words, 'video', { scale: 0.7 });
  gameUI.add(words, 'f_revive');
  panel.skel_light = skeletonAt(panel.node_btn, 'light');

  panel.node_tips = group(ui, 'tips');
  gameUI.stretch(panel.node_tips, 'revive_bg1', { width: 1120 });
  addFromGame(panel.node_tips, 'hero', 'h0', { y: 34 });
  const advice = "Stay away from monsters\n don't forget to upgrade your weapons!";
  addLabel(panel.node_tips, 'text', advice, 26, { y: -48, color: INK }).lineHeight = 30;

  panel.node_shield = addShield(root, 'shield', hidden);
}

// --- New weapon

function buildNew(root: Node): void {
  const panel = root.getOrAdd(PanelNew);
  addVeil(root, 220);
  const ui = group(root, 'ui');
  panel.uiNode = ui;
  newUI.add(ui, 't2');
  const show = group(ui, 'new', { y: 68, scale: 1.3 });
  panel.weaponNode = group(show, 'deputyWeapon');
  for (let i = 0; i < 6; i++) {
    const angle = (i * Math.PI) / 3;
    const at = { x: 100 * Math.sin(angle), y: 100 * Math.cos(angle), rotation: 60 * i - 70 };
    addFromGame(panel.weaponNode, `${i}`, 'dw1', at);
  }
  panel.playerSpr = addFromGame(show, 'player', 'h0');
  press(gameUI.add(ui, 'gb', { x: 206, y: 358 }, 'btn_close'), panel.onBtnCloseClicked, panel);
  panel.shieldNode = addShield(root, 'shield', hidden);
}

// --- The card of stage 1

function buildLevelGuide(root: Node): void {
  const card = root.getOrAdd(PanelLevelGuide);
  card.node_gray = gameUI.stretch(root, 'black', { width: 2000, height: 2000, opacity: 100 }, 'gray', 'sliced');
  const ui = group(root, 'ui');
  card.skel_levelguide = skeletonAt(ui, 'skel');
  card.node_close = guideUI.add(ui, 'guide_btn_ok', { ...hidden, y: -450 }, 'close');
}

// --- Ally offer

function buildFriend(root: Node): void {
  const panel = root.getOrAdd(PanelFriend);
  panel.node_gray = addVeil(root, 200);
  friendUI.stretch(root, 'bg', { width: 660, height: 1010 }, 'bg', 'sliced');
  const content = group(root, 'normal');
  panel.node_title = friendUI.add(content, 'friend_title', { y: 505 });
  panel.node_font = friendUI.add(content, 'friend_font', { y: 430 });

  panel.node_role1 = group(content, 'role1', hidden);
  panel.node_player = group(panel.node_role1, 'player', { x: -150, y: 265 });
  friendUI.add(panel.node_role1, 'add', { x: 40, y: 265 });
  panel.node_friend = group(panel.node_role1, 'friend', { x: 180, y: 265 });

  panel.node_role2 = group(content, 'role2');
  panel.node_friend4 = group(panel.node_role2, 'friend4', { y: 265 });
  panel.node_arrowP = group(panel.node_role2, 'arrows', { x: 0, y: 188 });
  [2, 3, 1].forEach((ally, i) => {
    friendUI.add(panel.node_role2, `big${ally}`, { x: 206 * (i - 1), y: 20 });
  });
  for (const x of [-103, 103]) friendUI.add(panel.node_role2, 'add', { x, y: 20 });

  panel.node_buff = group(content, 'buff', { y: 25 });
  const line = (name: string, y: number): BonusLine => {
    const node = group(panel.node_buff, name, { y });
    const icon = group(node, 'icon', { x: -105 }).getOrAdd(Sprite);
    const label = addLabel(node, 'label', '', 28, { x: -70, anchorX: 0, color: INK });
    return { node, icon, label };
  };
  panel.main = line('main', 46);
  panel.sub = line('sub', 0);
  panel.reward = line('reward', -46);

  panel.node_get = group(content, 'get', { y: -190 });
  panel.btn_get = friendUI.add(panel.node_get, 'friend_btn');
  panel.sp_icon_ad = friendUI.add(panel.btn_get, 'icon_ad', { x: -112, y: 6, scale: 0.8 });
  panel.skel_btn_shine = skeletonAt(panel.node_get, 'shine');

  const slot = (ally: number, i: number): Slot => {
    const node = group(content, `friend${ally}`, { x: -228 + 152 * i, y: -378 });
    const edge = friendUI.add(node, 'edge2', {}, 'edge');
    const friend = friendUI.add(node, `friend${ally}`, {}, 'friend');
    const label = addLabel(node, 'label', '', 26, { ...hidden, y: -68 });
    label.outline = { width: 5, color: INK };
    return { edge, friend, label };
  };
  panel.slots = [slot(2, 0), slot(3, 1), slot(1, 2), slot(4, 3)];
  ['add', 'add', 'equal'].forEach((sign, i) => {
    friendUI.add(content, sign as 'add' | 'equal', { x: -152 + 152 * i, y: -378, scale: 0.8 });
  });
  panel.btn_close = gameUI.add(content, 'gb', { x: 290, y: 480 }, 'close');
}

/** How each is built, and what it shows beside the HUD's pictures. */
const prefabs: Readonly<Record<keyof ResultPopups, readonly [build: Builder, ...needs: AssetRef[]]>> = {
  PanelOver: [buildOver, overUI.need],
  PanelRevive: [buildRevive],
  PanelNew: [buildNew, newUI.need],
  PanelLevelGuide: [buildLevelGuide, guideUI.need],
  PanelFriend: [buildFriend, friendUI.need],
};

export function defineResultPrefabs(): void {
  for (const [name, [build, ...needs]] of Object.entries(prefabs))
    definePrefab(`prefab/ui/${name}`, [gameUI.need, ...needs], build);
}
