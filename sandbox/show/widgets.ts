/** Small parts of the game's screens: numbers, frame animations, short messages, flying coins, previews of hero and
 *  allies, and the field that starts a stage by its number. */
import { Enum_Num, Enum_Reward } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { PfFrameAnim } from '../../src/common/widgets/PfFrameAnim';
import { addLabel, addNode, addNumber, CREAM, setLook } from '../../src/common/widgets/parts';
import { GConfig } from '../../src/config/GConfig';
import { engine, Label, type Node, type Vec2 } from '../../src/engine';
import { GFunc } from '../../src/services/GFunc';
import { Test } from '../../src/services/Test';
import { openGame } from '../shared/game';

const ENEMIES = 'images/game/package_enemy';
/**
 * `open` loads this atlas before it builds the page, because the buttons fetch it with
 * `getLoaded`, which is given no callback to wait with.
 */
const HOME = 'images/homeUI/package_homeui';
const SHOP = 'images/shop/package_shop';
const UPGRADES = 'images/propertyUI/package_propertyui';

/** Each row: style of the digits, atlas, text, scale. */
const numbers = [
  [Enum_Num.Blood, ENEMIES, '-12.5k+3m', 0.8],
  [Enum_Num.Level, 'images/MainMapUI/package_mainmapui', '0123456789', 2],
  [Enum_Num.PassStage, HOME, '0123456789', 0.4],
  [Enum_Num.Property, UPGRADES, '0123456789', 1.6],
  [Enum_Num.SubLv, UPGRADES, 'l12m', 1.6],
  [Enum_Num.ShopPrice, SHOP, 'd4.99', 1],
  [Enum_Num.ShopReward, SHOP, '+1.5k', 1],
] as const;

/** Each row: atlas, first part of the images' names, number of images, seconds for each. */
const animations = [
  [HOME, 'ol', 4, 0.1],
  [ENEMIES, 'aei_', 8, 0.05],
  [ENEMIES, 'aef_', 7, 0.06],
  [ENEMIES, 'aeh_', 2, 0.06],
  [ENEMIES, 'aep_', 5, 0.06],
  [ENEMIES, 'aedoc_', 8, 0.067],
] as const;

/**
 * The parent of nearly everything here. `open` must set it before it calls the functions below,
 * since they add their nodes to it without a check.
 */
let page: Node;

function put(name: string, { x, y }: Vec2): Node {
  return addNode(page, name, { x, y });
}

/**
 * The text also serves as the node's name. Callers get the node, so those that change the text
 * later fetch its `Label` again.
 */
function addText(text: string, at: Vec2, fontSize = 24): Node {
  return addLabel(page, text, text, fontSize, { ...at, color: CREAM }).node;
}

function addButton(text: string, at: Vec2, press: () => void): Node {
  const node = addText(text, at, 34);
  GFunc.set_click(node, press, node, { pressAnimation: true });
  return node;
}

function showNumbers(): void {
  for (const [i, [style, path, text, scale]] of numbers.entries()) {
    // The seven rows go down from 560 to 188 and so end above the first row of buttons at 90.
    const y = 560 - 62 * i;
    addText(`${style}`, { x: -330, y });
    // The callback may run after the loop has moved on. That does no harm, as `y` and the row's
    // values belong to this round alone.
    GFunc.load_atlas(path, (atlas) => {
      // With `anchorX` 0 the number starts at x = -290 however long it is, so all rows line up on
      // the left.
      addNumber(put('number', { x: -290, y }), style, { atlas, spacing: 2, scale, anchorX: 0 }).setString(text);
    });
  }
}

function showAnimations(): void {
  for (const [i, [path, prefix, count, duration]] of animations.entries())
    GFunc.load_atlas(path, (atlas) => {
      // Three animations in a row: index 4 is in column 1 and row 1, at x = 200 and y = 350.
      const node = put(prefix, { x: 90 + 110 * (i % 3), y: 500 - 150 * Math.floor(i / 3) });
      const anim = node.getOrAdd(PfFrameAnim);
      // The time is for one image, so the eight images of 'aei_' at 0.05 take 0.4 seconds a round.
      anim.init(atlas, prefix, count, duration);
      anim.reset();
    });
}

function showButtons(): void {
  const start = { x: -200, y: -200 };
  const target = { x: 250, y: 180 };
  // A function, so the picture is looked up at each press; it gives null if the atlas or the image
  // isn't there.
  const coin = () => engine.assets.getLoaded('atlas', HOME)?.frame('icon_gold') ?? null;
  const rewards = [
    { type: Enum_Reward.Gold, count: 1500 },
    { type: Enum_Reward.Power, count: 5 },
  ];
  const counter = addText('0', target, 40);
  // The label's text is the only store of the count: it is read as a number and written back one
  // higher. Each call adds one, so the label, which stands at the coins' target, shows how often
  // the flights have called back.
  const count = () => {
    const label = counter.getOrAdd(Label);
    label.text = `${Number(label.text) + 1}`;
  };
  addButton('Tip', { x: -280, y: 90 }, () => GFunc.showFloatTips('A short message'));
  addButton('Picture tip', { x: -130, y: 90 }, () =>
    GFunc.showFloatTips('', engine.assets.getLoaded('atlas', HOME), 'tip_font_gold'),
  );
  addButton('Rewards', { x: 50, y: 90 }, () => GFunc.showRewardsTip(rewards, []));
  addButton('Pay (30 s)', { x: 230, y: 90 }, () => GFunc.pay('nothing'));
  addButton('18 coins', { x: -260, y: 20 }, () => GFunc.flyGold(page, coin(), start, target, 18, count));
  addButton('100 coins', { x: -80, y: 20 }, () => GFunc.flyMostGold(page, coin(), start, target, 100, count));
  // The press does nothing, since this button is only there to show the effect of
  // `set_action_btn`.
  GFunc.set_action_btn(addButton('Come on!', { x: 130, y: 20 }, () => {}));
}

function showPreviews(): void {
  const main = GConfig.getPropertyData_Main()!;
  const shows = [
    GFunc.createPlayerShow(main),
    GFunc.createFriendShow(GConfig.getFriendData(1)!, { pulse: true }),
    GFunc.createFriend4Show(GConfig.getFriend4Data(1)!, { pulse: true }),
  ];
  // The positions belong to the shows by index. A fourth show needs a fourth x here, and because
  // of the `!` the compiler won't point that out.
  for (const [i, show] of shows.entries()) page.add(setLook(show, { x: [-200, 50, 240][i]!, y: -230 }));
}

function showStagePicker(): void {
  const picker = addNode(page, 'picker', { y: -520 });
  const test = picker.getOrAdd(Test);
  // Both buttons are children of the page and not of `picker`, which only carries the `Test`
  // component and tells by its `active` whether a stage has started.
  const shown = addButton(test.theme.text, { x: -80, y: -520 }, () => {
    // Cancelling the prompt gives null, which keeps the old number; an empty answer is not null
    // and is taken over.
    test.theme.text = prompt('Stage', test.theme.text) ?? test.theme.text;
    shown.getOrAdd(Label).text = test.theme.text;
  });
  addButton('Start stage', { x: 130, y: -520 }, () => {
    test.onBtnClicked();
    const hasStarted = !picker.active;
    // If the click started nothing, the picker is still active and the page stays open for another
    // number.
    if (!hasStarted) return;
    // Undoes the hiding in `open`, which would otherwise outlast the page.
    GFunc.setPlayerVisible(true);
    page.destroy();
  });
}

/** Opens the page over the home screen. When the button "Start stage" has started a stage, the page closes. */
export default async function open(options: URLSearchParams): Promise<void> {
  await openGame(options);
  page = addNode(GValue.Root_Canvas, 'page');
  GFunc.adjustScreen(page);
  GFunc.setPlayerVisible(false);
  // The parts are built only when the atlas has arrived. By then `page` is set, and the hero is
  // already hidden.
  engine.assets.load('atlas', HOME, () => {
    GValue.Atlas_HomeUI = engine.assets.getLoaded('atlas', HOME);
    showNumbers();
    showAnimations();
    showButtons();
    showPreviews();
    showStagePicker();
  });
}
