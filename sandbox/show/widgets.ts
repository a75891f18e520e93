/** Numbers, frame animations, tips, coins, rewards, the pay shield, the previews and the level picker, on one page. */
import { registerKnives } from '../../src/battle/knife/register';
import { EntityAddSys } from '../../src/battle/spawn/EntityAddSys';
import { Enum_Num, Enum_Reward } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { PoolType } from '../../src/common/Types';
import { PfFrameAnim } from '../../src/common/widgets/PfFrameAnim';
import { PfNum } from '../../src/common/widgets/PfNum';
import { registerWidgets } from '../../src/common/widgets/register';
import { groups, pairs } from '../../src/config/collision';
import { ConfigFriend4Data, ConfigFriendData, ConfigPropertyArmsMainData } from '../../src/config/records/upgrades';
import { type Color, createEngine, EditBox, engine, Label, Node, type Vec2 } from '../../src/engine';
import { CPoolMgr } from '../../src/services/CPoolMgr';
import { GFunc } from '../../src/services/GFunc';
import { registerServices } from '../../src/services/register';
import { Test } from '../../src/services/Test';

const GAME = 'images/game/package_game';
const ENEMIES = 'images/game/package_enemy';
const HOME = 'images/homeUI/package_homeui';
const SHOP = 'images/shop/package_shop';
const UPGRADES = 'images/propertyUI/package_propertyui';
const NUMBER = 'prefab/common/PfNum';
const KNIFE = 'prefab/battle/knife/knife';

/** Style, atlas, text, scale. */
const numbers = [
  [Enum_Num.Blood, HOME, '-12.5k+3m', 0.6],
  [Enum_Num.Level, 'images/MainMapUI/package_mainmapui', '0123456789', 2],
  [Enum_Num.PassStage, HOME, '0123456789', 0.4],
  [Enum_Num.Property, UPGRADES, '0123456789', 1.6],
  [Enum_Num.SubLv, UPGRADES, 'l12m', 1.6],
  [Enum_Num.ShopPrice, SHOP, 'd4.99', 1],
  [Enum_Num.ShopReward, SHOP, '+1.5k', 1],
] as const;

/** Atlas, frames, their number, seconds a frame. */
const animations = [
  [HOME, 'ol', 4, 0.1],
  [ENEMIES, 'aei_', 8, 0.05],
  [ENEMIES, 'aef_', 7, 0.06],
  [ENEMIES, 'aeh_', 2, 0.06],
  [ENEMIES, 'aep_', 5, 0.06],
  [ENEMIES, 'aedoc_', 8, 0.067],
] as const;

const cream: Color = { r: 255, g: 246, b: 228 };
let page: Node;

function put(name: string, { x, y }: Vec2): Node {
  const node = new Node(name);
  node.x = x;
  node.y = y;
  page.add(node);
  return node;
}

function write(text: string, at: Vec2, fontSize = 24): Node {
  const node = put(text, at);
  const label = node.getOrAdd(Label);
  label.fontSize = fontSize;
  label.text = text;
  node.color = cream;
  return node;
}

function button(text: string, at: Vec2, press: () => void): Node {
  const node = write(text, at, 34);
  GFunc.set_click(node, press, node, true);
  return node;
}

function showNumbers(): void {
  for (const [i, [style, path, text, scale]] of numbers.entries()) {
    const y = 560 - 62 * i;
    write(`${style}`, { x: -330, y });
    GFunc.load_atlas(path, (atlas) => {
      const node = put('number', { x: -290, y });
      node.scaleX = scale;
      node.scaleY = scale;
      const num = node.getOrAdd(PfNum);
      num.setParam(style, { x: 0, y: 0.5 }, 2, atlas);
      num.setString(text);
    });
  }
}

function showAnimations(): void {
  for (const [i, [path, prefix, count, duration]] of animations.entries())
    GFunc.load_atlas(path, (atlas) => {
      const node = put(prefix, { x: 90 + 110 * (i % 3), y: 500 - 150 * Math.floor(i / 3) });
      const anim = node.getOrAdd(PfFrameAnim);
      anim.init(atlas, prefix, count, duration);
      anim.reset();
    });
}

function showButtons(): void {
  const start = { x: -200, y: -200 };
  const target = { x: 250, y: 180 };
  const coin = () => engine.assets.loaded('atlas', HOME)?.frame('icon_gold') ?? null;
  const rewards = [
    { type: Enum_Reward.Gold, count: 1500 },
    { type: Enum_Reward.Power, count: 5 },
  ];
  const counter = write('0', target, 40);
  const count = () => {
    const label = counter.getOrAdd(Label);
    label.text = `${Number(label.text) + 1}`;
  };
  button('Tip', { x: -280, y: 90 }, () => GFunc.showFloatTips('A short message'));
  button('Picture tip', { x: -130, y: 90 }, () =>
    GFunc.showFloatTips('', engine.assets.loaded('atlas', HOME), 'tip_font_gold'),
  );
  button('Rewards', { x: 50, y: 90 }, () => GFunc.showRewardsTip(rewards, []));
  button('Pay (30 s)', { x: 230, y: 90 }, () => GFunc.pay('nothing'));
  button('18 coins', { x: -260, y: 20 }, () => GFunc.flyGold(page, coin(), start, target, 18, count));
  button('100 coins', { x: -80, y: 20 }, () => GFunc.flyMostGold(page, coin(), start, target, 100, count));
  GFunc.set_action_btn(button('Come on!', { x: 130, y: 20 }, () => {}));
}

/** Just enough of a battle world to hand out knives; the picker leaves for the stage's own page. */
function openWorld(): void {
  const world = put('world', { x: 0, y: 0 });
  const sys = world.getOrAdd(EntityAddSys);
  sys.itemNode = put('items', { x: 0, y: 0 });
  sys.shadowNode = put('shadows', { x: 0, y: 0 });
  sys.shadowNode.opacity = 0;
  sys.poolMgr = world.getOrAdd(CPoolMgr);
  sys.poolMgr.prefabArray[PoolType.KNIFE] = engine.assets.loaded('prefab', KNIFE);
  sys.poolMgr.init();
  const gameStart = (level: number) => location.assign(`?stage=${level}`);
  GValue.EntityWorld = { addEntitySys: sys, gameStart } as unknown as typeof GValue.EntityWorld;
}

function showPreviews(): void {
  const main = Object.assign(new ConfigPropertyArmsMainData(), { imageId: 7 });
  const ally = { knifeCount: 6, speedRotate: 300 };
  const shows = [
    GFunc.createPlayerShow(main, null),
    GFunc.createFriendShow(Object.assign(new ConfigFriendData(), ally, { knifeRadius: 50 }), true),
    GFunc.createFriend4Show(Object.assign(new ConfigFriend4Data(), ally, { knifeRadius: 70 }), true),
  ];
  for (const [i, show] of shows.entries()) {
    show.x = [-200, 50, 240][i]!;
    show.y = -230;
    page.add(show);
  }
}

function showPicker(): void {
  const picker = put('picker', { x: 0, y: -520 });
  const theme = new Node('theme');
  theme.width = 200;
  theme.height = 60;
  theme.x = -80;
  picker.add(theme);
  const test = picker.getOrAdd(Test);
  test.theme = theme.getOrAdd(EditBox);
  const start = write('Start level', { x: 0, y: 0 }, 34);
  picker.add(start);
  start.x = 130;
  GFunc.set_click(start, () => test.onBtnClicked(), start, true);
}

export default function open(): void {
  const { view, scenes, assets } = createEngine({ groups, pairs });
  registerWidgets();
  registerServices();
  registerKnives();
  Object.assign(GValue, { Size_View: view, ViewCenter: { x: view.width / 2, y: view.height / 2 }, MapScale: 1 });

  page = new Node('page');
  page.x = view.width / 2;
  page.y = view.height / 2;
  scenes.root.add(page);
  GFunc.adjustScreen(page);
  GValue.Root_Canvas = page;

  const needs = [
    ['atlas', GAME],
    ['atlas', ENEMIES],
    ['atlas', HOME],
    ['prefab', NUMBER],
    ['prefab', KNIFE],
  ] as const;
  let left = needs.length;
  for (const [kind, path] of needs)
    assets.load(kind, path, () => {
      if (--left > 0) return;
      GValue.Atlas_Game = assets.loaded('atlas', GAME)!;
      GValue.Atlas_Enemy = assets.loaded('atlas', ENEMIES)!;
      GValue.Atlas_HomeUI = assets.loaded('atlas', HOME);
      GValue.pf_num = assets.loaded('prefab', NUMBER)!;
      showNumbers();
      showAnimations();
      showButtons();
      openWorld();
      showPreviews();
      showPicker();
    });
}
