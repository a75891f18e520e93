/*
 * Tests the upgrade pages of the home screen: opening and closing them, buying levels, changing
 * and trying second weapons, and the tree in which these unlock. Most tests build a record, open a
 * page through openPage and then let a certain number of frames pass, because many rules concern
 * what is allowed while an animation still runs. The node node_shield tells whether touches are
 * blocked. What counts as saved is read back from the storage, and the state of trials and offers
 * is kept in GValue.
 */
import { expect, test, vi } from 'vitest';
import { weaponRow } from '../../src/battle/deputy/weaponRow';
import { settleStage } from '../../src/battle/world/outcome';
import { Enum_AdShareType, Enum_GuideStep, Enum_PropertyId, Enum_PropertySys } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import { getNumString } from '../../src/common/texts';
import { GConfig } from '../../src/config/GConfig';
import { ConfigPropertyGoldKillData, ConfigPropertyGoldOfflineData } from '../../src/config/records/upgrades';
import { engine, Node, ScrollView, Skeleton, Sprite } from '../../src/engine';
import type { HomeUI } from '../../src/home/HomeUI';
import { ItemProperty } from '../../src/home/ItemProperty';
import { getMainProgress } from '../../src/home/LookStrip';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import { TData } from '../../src/save/TData';
import { stepUntil } from '../support/engine';
import { type Home, openHome, textOf } from './fixture';

const { ArmsMain } = Enum_PropertyId;
const { Knife, Laser, Fire, Electricity, Ice, Mecha } = DWType;
/**
 * The first weapon listed is also the equipped one, so the order of the arguments matters.
 */
const recordWith = (...list: number[]) => ({ list_sub: list, cur_sub: list[0]!, stage: 31, passStage: 2 });

function openPage(page: 'main' | 'deputy', record: object): Home {
  // The given record comes last and can override the collected login reward.
  const all = openHome({ record: { isLoginRewardCollected: 1, ...record } });
  if (page === 'main') all.home.onClickBtnSysArmsMain();
  else all.home.onClickBtnSysArmsSub();
  // 40 frames are about 1.3 seconds, longer than the second in which a page button ignores another
  // tap.
  all.frames(40);
  return all;
}
/**
 * Looks the nodes up on each call, so a test gets the current ones after the page has changed.
 */
const treeParts = (home: HomeUI) => {
  const window = home.com_property.node_subTree.child('ArmSubUI/ui/list')!;
  return { window, content: window.get(ScrollView)!.content, scroll: window.get(ScrollView)! };
};

test.each([
  ['opens when they have loaded', false, Enum_PropertySys.ArmsMain],
  ['stays closed if a stage has started', true, Enum_PropertySys.None],
])('an upgrade page whose images are still loading %s', (_what, starts, open) => {
  const { home, frames } = openHome({ record: recordWith(Knife) });
  // Makes the page believe that its images are missing, so the click has to wait for a load
  // instead of opening the page at once.
  const isWhole = vi.spyOn(engine.assets, 'hasAllImages').mockReturnValue(false);
  home.onClickBtnSysArmsMain();
  expect(home.cur_sysBtn).toBe(Enum_PropertySys.None);
  // A stage that starts during the load must cancel the pending opening, or the page would appear
  // over the battle.
  if (starts) home.startGame(31);
  frames(2);
  expect(home.cur_sysBtn).toBe(open);
  // Left in place, the spy could make the pages of later tests wait too.
  isWhole.mockRestore();
});

test('an upgrade page opens on a tap, and ignores another tap within one second', () => {
  const { home, tap, frames } = openHome({ record: recordWith(Knife) });
  const [main] = home.pageButtons;
  tap(main!.button);
  expect(home.cur_sysBtn).toBe(Enum_PropertySys.ArmsMain);

  // Only a third of a second after the opening, so the next tap falls into the lock. Another 25
  // frames bring the total to about 1.2 seconds, and then the same tap closes the page.
  frames(10);
  tap(main!.button);
  expect(home.cur_sysBtn).toBe(Enum_PropertySys.ArmsMain);
  expect(main!.body.y).toBe(0);

  frames(25);
  tap(main!.button);
  frames(10);
  expect(home.cur_sysBtn).toBe(Enum_PropertySys.None);
  expect(home.node_gray.active).toBe(false);
  expect(home.btn_start.active).toBe(true);
});

test('the hero is in front of the dark overlay as soon as the overlay appears', () => {
  const { home, tap, world, engine } = openHome({ record: recordWith(Knife) });
  // Lists a node before its children and siblings in order, which is the drawing order; a higher
  // index therefore means further in front.
  const fromBackToFront = (node: Node): Node[] => [node, ...node.children.flatMap(fromBackToFront)];
  tap(home.pageButtons[0]!.button);
  // No further frame runs after the tap, so a hero that moved to the front one frame late would
  // fail here.
  const nodes = fromBackToFront(engine.scenes.root);
  expect(home.node_gray.active).toBe(true);
  expect(nodes.indexOf(world.player.node)).toBeGreaterThan(nodes.indexOf(home.node_gray));
});

test('two quick taps beside an upgrade page only close the page; a later tap starts a stage', () => {
  const { home, tap, frames } = openHome({ record: { stage: 3 } });
  tap(home.pageButtons[0]!.button);
  frames(35);
  // The first tap closes the page, the second comes 0.4 seconds later and must do nothing, and the
  // third, another 0.67 seconds later, starts the stage. Each entry is read after its pause.
  const begun = [12, 20, 0].map((pause) => {
    tap(home.btn_start_layer);
    frames(pause);
    return GValue.IsInGame;
  });
  expect([home.cur_sysBtn, ...begun]).toEqual([Enum_PropertySys.None, false, false, true]);
});

test.each<['main' | 'deputy', (home: HomeUI) => Node[]]>([
  ['main', ({ com_property: page }) => [page.card1, page.arrow, page.node_arm1_arrowdown]],
  ['deputy', ({ com_property: page }) => [page.card2]],
])('a tap on the paper of the page "%s" does not close the page, but a tap above it does', (page, papersOf) => {
  const { home, tap, frames, engine } = openPage(page, { ...recordWith(Knife), propertys: { [ArmsMain]: 60 } });
  const openPageKind = home.cur_sysBtn;
  for (const paper of papersOf(home)) {
    // A tap on a hidden paper would prove nothing.
    expect(paper.isActive).toBe(true);
    tap(paper);
    // Long enough for a wrongly started closing to show, and for the lock on quick taps to run out
    // before the next paper.
    frames(35);
    expect([paper.name, home.cur_sysBtn]).toEqual([paper.name, openPageKind]);
  }
  // y counts from the bottom, so this is 20 units below the top edge, above the page.
  engine.touch('start', 1, engine.view.width / 2, engine.view.height - 20);
  frames(1);
  expect(home.cur_sysBtn).toBe(Enum_PropertySys.None);
});

test('START reacts to the first press after an upgrade page was closed', () => {
  const { home, tap, frames } = openHome({ record: { stage: 3 } });
  // The first tap opens the page and gets time to finish; the second closes it and gets only 7
  // frames. The overlay is then still there, yet START must already react. Here the page button
  // closes the page, so the pause after a tap beside it does not apply.
  for (const pause of [35, 7]) {
    tap(home.pageButtons[0]!.button);
    frames(pause);
  }
  expect(home.node_gray.active).toBe(true);
  tap(home.btn_start_layer);
  expect(GValue.IsInGame).toBe(true);
});

test('unlocking the first second weapon adds its button, and the button of the knives moves aside', () => {
  const result = { GameOverGold: 0, FirstGetSub: true };
  const { home, frames } = openHome({ record: { list_sub: [Knife], cur_sub: Knife, stage: 3 }, result });
  const [main, deputy] = home.pageButtons;
  // Until the animation begins, the new button waits far below the screen.
  expect(deputy!.button.y).toBe(-1000);
  // After 7 frames the buttons are still moving and touches are blocked; after 20 they stand 130
  // to either side of the middle.
  frames(7);
  expect(home.node_shield.active).toBe(true);
  frames(13);
  expect([main!.button.x, deputy!.button.x, deputy!.button.y]).toEqual([-130, 130, 0]);
  expect(home.node_shield.active).toBe(false);
});

test('tapping an owned second weapon equips it at once, and hides the hero for a moment', () => {
  const { home, frames, world, engine } = openPage('deputy', recordWith(Knife, Laser));
  home.com_property.changeArmsSubBegin(Laser);
  // Read before any frame has run: the choice must be saved even if the game is closed during the
  // animation.
  expect(JSON.parse(engine.storage.get('LastData')!).cur_sub).toBe(Laser);

  const { node: hero } = world.player;
  // Samples the opacity at frames 5, 7, 9 and 11, so the hero may be hidden only between the first
  // and the last of these.
  frames(5);
  expect(hero.opacity).toBe(255);
  frames(2);
  expect(hero.opacity).toBe(0);
  frames(2);
  expect(hero.opacity).toBe(0);
  frames(2);
  expect(hero.opacity).toBe(255);

  expect(home.node_shield.active).toBe(true);
  frames(30);
  expect(home.node_shield.active).toBe(false);
});

test('the hero keeps its size after many changes of the second weapon, some of them interrupted', () => {
  const { home, frames, world } = openPage('deputy', recordWith(Knife, Laser, Fire));
  for (let i = 0; i < 10; i++) {
    home.com_property.changeArmsSubBegin([Laser, Fire, Knife][i % 3]!);
    // The pauses grow from 5 to 41 frames. The early changes interrupt the one before, the late
    // ones do not. If a change took a half-shrunk hero as its starting size, the error would add
    // up over the ten rounds.
    frames(5 + 4 * i);
  }
  frames(60);
  expect(world.player.node.scaleX).toBe(GValue.playerScale);
  expect(world.player.node.opacity).toBe(255);
  expect(home.node_shield.active).toBe(false);
});

test.each(['Saw', 'Holy', 'Tentacles', 'Wing'] as const)(
  'after a change to the second weapon %s touches work again, even if its animations are missing',
  (name) => {
    const weapon = DWType[name];
    const { home, frames, world } = openPage('deputy', recordWith(Knife, weapon));
    const holder = world.player.followPlayerIn!;
    const blades = [0, 60].map((rotation) => Object.assign(new Node('blade'), { rotation }));
    for (const blade of blades) holder.node.add(blade);
    // The same two nodes are returned on each call, so the test can see what the animation leaves
    // behind on them.
    vi.spyOn(holder, 'getKnives').mockReturnValue(blades);

    home.com_property.changeArmsSubBegin(weapon);
    frames(16);
    expect(home.node_shield.active).toBe(true);
    frames(44);
    expect(home.node_shield.active).toBe(false);

    expect(blades.map(({ opacity, scaleX }) => [opacity, scaleX])).toEqual([
      [255, 1],
      [255, 1],
    ]);
    // The holder must also be back at full size and opacity and turning again, or the weapon would
    // stay frozen after the change.
    expect([holder.node.scaleX, holder.node.opacity, holder.rotateAble]).toEqual([1, 255, true]);
  },
);

test('the home screen shows the mecha suit, even if loading it delays a frame', () => {
  const { home, frames, step } = openPage('deputy', recordWith(Knife, Mecha));
  home.changeSubEffect(Mecha);
  frames(7);
  // One step that lasts half a second. The animation jumps over several of its moments at once and
  // must still end with all six blades visible.
  step(1, 0.5);
  frames(50);
  const blades = GValue.EntityWorld.player.followPlayerIn!.getKnives();
  expect(blades.map((blade) => blade.child('skill')!.opacity)).toEqual(Array(6).fill(255));
});

test('closing the page of second weapons brings the equipped one back; a stage that starts meanwhile shows the whole hero', () => {
  const { home, frames, world } = openPage('deputy', recordWith(Knife));
  // The mecha suit is not owned, so this only previews it; the equipped weapon remains the knife.
  home.com_property.changeArmsSubBegin(Mecha);
  frames(60);
  expect(TData.getCurSubFun()).toBe(Knife);
  expect(home.com_property.com_arms2.label_tip.text).toBe('Sign in and claim');

  home.onClickBtnSysArmsSub();
  // The selection falls back at once, while the picture of the hero follows over the next frames.
  expect(home.com_property.selectsub_fun).toBe(Knife);
  frames(8);
  // the button has come to rest, but the hero is still changing back: touches already work
  expect([home.node_shield.active, home.btn_start.active]).toEqual([false, true]);
  expect(world.player.node.opacity).toBe(0);

  // The stage starts in the middle of the change, so the hero has to be restored right here and
  // not by the end of the animation.
  home.startGame(31);
  expect(world.player.node.opacity).toBe(255);
  expect(world.player.node.scaleX).toBe(1);
});

test('changing to the page of the knives brings the equipped second weapon back, but keeps it hidden', () => {
  const { home, frames, world } = openPage('deputy', recordWith(Knife));
  home.com_property.changeArmsSubBegin(Fire);
  frames(60);
  home.onClickBtnSysArmsMain();
  // Collects the different opacities of the weapon over 60 frames. A single visible frame would
  // add a value, for example [0, 255, 100]. The 100 at the end belongs to the hero.
  const seen = new Set<number>();
  for (let i = 0; i < 60; i++) {
    frames(1);
    seen.add(world.player.followPlayerIn!.node.opacity);
    if (i === 8) expect(home.node_shield.active).toBe(false);
  }
  expect([...seen, world.player.node.opacity]).toEqual([0, 100]);
});

test('the row of knife looks shows past, current and future looks differently', () => {
  // This runs before openHome loads the tables, so a row may not exist yet. Only the levels are
  // used further on.
  const rows = [1, 10, 30, 50, 70].map((lv) => GConfig.getPropertyArmsMainData(lv) ?? { lv, imageId: lv });
  const { home, runSeconds } = openHome({ record: { propertys: { [ArmsMain]: 35 } } });
  GValue.List_Main_Change = rows.map(({ lv }) => GConfig.getPropertyArmsMainData(lv)!);
  home.refreshListMain();

  const { content } = home.com_property.node_listmain.child('view')!.get(ScrollView)!;
  // At level 35 the third of five looks is reached, the one from level 30: two of the four steps
  // between them, so 2 / 4 = 0.5.
  expect(getMainProgress()).toBe(0.5);
  expect(content.width).toBe(750);
  expect(-content.x).toBe(145);

  const icons = content.children.filter(({ name }) => name.startsWith('look_')).map((look) => look.child('icon')!);
  // Looks of the past are darkened, the current one is plain, and future ones are plain but half
  // transparent.
  expect(icons.map(({ color, opacity }) => [color.r < 255, opacity])).toEqual([
    [true, 255],
    [true, 255],
    [false, 255],
    [false, 150],
    [false, 150],
  ]);
  expect(content.child('line')!.get(Sprite)!.fill.range).toBe(0.5);
  expect(home.com_property.node_showlistmain.active).toBe(true);

  // Level 5 lies before the second look, and the row is hidden again.
  TData.setPropertyLv(ArmsMain, 5);
  home.refreshListMain();
  expect(home.com_property.node_showlistmain.active).toBe(false);
  runSeconds(1);
});

// Columns: gold beyond the price, levels bought, and gold left. In the second row nothing is
// bought, so the last value is again relative to the price.
test.each([
  [0, 1, 0],
  [-1, 0, -1],
])('with %i gold more than the price of an upgrade, the player can buy %i levels', (more, levels, left) => {
  // with a smaller `guideStep` the tutorial would save the record at the first purchase
  const record = { stage: 7, gold: 1e6, propertys: { [ArmsMain]: 4 }, guideStep: Enum_GuideStep.MainUp };
  const { home, tap, openedPopups, step, engine } = openPage('main', record);
  const row = home.com_property.com_arms1;
  const price = row.cost;
  // Set after the page has opened, because the price is read from its row.
  TData.setGold(price + more, true, true);
  tap(row.btn_lvup);
  step(2);
  const { propertys, gold } = JSON.parse(engine.storage.get('LastData')!);
  expect([propertys[ArmsMain], gold]).toEqual([4 + levels, levels ? left : price + left]);
  expect(textOf(home.node_gold_num)).toBe(getNumString(gold));
  // Missing gold leads to the popup that offers some, and a successful purchase must not open it.
  expect(openedPopups.map(({ name }) => name)).toEqual(levels ? [] : ['PanelGold']);
});

test('the buy button shows the price of every level of the knives', () => {
  const { home } = openPage('main', { stage: 7 });
  const row = home.com_property.com_arms1;
  // Stops below the highest level, which has no price for a next one.
  for (let level = 1; level < GConfig.MaxMainLevel; level++) {
    TData.setPropertyLv(ArmsMain, level);
    row.refresh();
    // textOf writes "?" for a glyph without an image, so this also finds prices that the images
    // cannot show.
    expect(textOf(row.node_costNum)).toBe(getNumString(GConfig.getPropertyArmsMainData(level)!.gd));
  }
});

test('a held button buys levels until the finger lifts, gold is missing or the highest level is reached', () => {
  const record = { stage: 7, gold: 1e12, propertys: { [ArmsMain]: 100 } };
  const { home, tap, runSeconds, step, engine } = openPage('main', record);
  const row = home.com_property.com_arms1;
  tap(row.btn_lvup, { held: true });
  expect(TData.getPropertyLv(ArmsMain)).toBe(101);
  // The press itself buys one level. The repetition has not begun after 0.9 seconds, but by 2
  // seconds it has added five or six more.
  runSeconds(0.9);
  expect(TData.getPropertyLv(ArmsMain)).toBe(101);
  runSeconds(1.1);
  expect([106, 107]).toContain(TData.getPropertyLv(ArmsMain));
  // the effects of several levels replace each other
  expect(home.effect_player.children).toHaveLength(1);

  // Hiding the app must end the hold, although no end of the touch was sent; the level then stays
  // the same for a second.
  engine.app.setHidden(true);
  engine.app.setHidden(false);
  const level = TData.getPropertyLv(ArmsMain);
  runSeconds(1);
  expect(TData.getPropertyLv(ArmsMain)).toBe(level);

  // One level below the top, a long hold may buy just one more and must then stop.
  TData.setPropertyLv(ArmsMain, GConfig.MaxMainLevel - 1);
  row.refresh();
  tap(row.btn_lvup, { held: true });
  step(120);
  expect(TData.getPropertyLv(ArmsMain)).toBe(GConfig.MaxMainLevel);
  expect(row.node_btn_max.active).toBe(true);

  TData.setPropertyLv(ArmsMain, level);
  TData.setGold(0, true);
  row.refresh();
  // The mock answers in place of the popup and counts the calls: the hold has to stop at the first
  // refusal instead of asking again at each repetition.
  const offerGold = vi.spyOn(home, 'goldLessPopupPanelGold').mockReturnValue(true);
  tap(row.btn_lvup, { held: true });
  runSeconds(2);
  expect(offerGold).toHaveBeenCalledTimes(1);
});

test('the knives change their image only at a level that has a new look', () => {
  const { home, world } = openPage('main', { stage: 7, gold: 1e9, propertys: { [ArmsMain]: 9 }, edgeKnife: 1 });
  const skins = vi.spyOn(world.player, 'changeMainWeaponSkin');
  const row = home.com_property.com_arms1;
  // From level 9 to 10 the look changes; from 10 to 11 it does not, so the count stays at 1.
  row.onClickBtnLvup();
  expect(skins).toHaveBeenCalledTimes(1);
  expect(world.player.knifeImage).toBe(`kd${GConfig.getPropertyArmsMainData(10)!.imageId}`);
  row.onClickBtnLvup();
  expect(skins).toHaveBeenCalledTimes(1);
});

test('a video grants the trial of a second weapon, whose levels cannot be bought meanwhile', () => {
  // Acts as a video that is watched to the end at once.
  vi.spyOn(ADShareMgr, 'adShare').mockImplementation((_offer, _point, _shared, watched) => watched?.());
  const all = openHome({ record: recordWith(Knife, Laser), result: { ArmsSub_TryWill: Laser } });
  const { home, frames } = all;
  expect(home.pageButtons[1]!.body.child('try')!.active).toBe(true);
  home.onClickBtnSysArmsSub();
  frames(40);
  home.com_property.changeArmsSubBegin(Laser);
  frames(2);
  // The offer turns into a granted trial: the weapon moves from ArmsSub_TryWill to
  // ArmsSub_TryFinish, and the trial counts for today.
  expect([GValue.ArmsSub_TryWill, GValue.ArmsSub_TryFinish]).toEqual([0, Laser]);
  expect(TData.getTodayArmsSubTryCount()).toBe(1);
  // During the trial the row looks as at the highest level, which takes away the button for
  // buying.
  expect(home.com_property.com_arms2.node_max.active).toBe(true);
  expect(home.com_property.com_arms2.node_btn.active).toBe(false);
});

test('if the video for a trial was closed early, another tap on the offered weapon plays a video again', () => {
  const play = vi.spyOn(ADShareMgr, 'adShare');
  // The first video is closed early and the second is watched, so the two calls of tryOut below
  // have to run in this order.
  play.mockImplementationOnce((_offer, _point, _shared, _watched, missed) => missed?.());
  play.mockImplementationOnce((_offer, _point, _shared, watched) => watched?.());
  const { home, frames, tap } = openHome({ record: recordWith(Knife, Laser), result: { ArmsSub_TryWill: Laser } });
  home.onClickBtnSysArmsSub();
  frames(40);
  const tryOut = () => {
    tap(treeParts(home).content.child(`head_${Laser}`)!);
    frames(60);
    return GValue.ArmsSub_TryFinish;
  };
  expect([tryOut(), tryOut()]).toEqual([0, Laser]);
});

// The expected list holds the trial of the stage, the open offer and the granted trial after the
// stage. A late video leaves the trial for the next stage; one that ended before the start is used
// up by it.
test.each([
  ['ends during a stage counts for the next stage', false, [0, 0, Laser]],
  ['had ended unreported before a stage counts for that stage', true, [Laser, expect.any(Number), 0]],
])('the trial of a second weapon whose video %s', (_how, isOver, trial) => {
  // Drops the mocks of adShare from the tests above, so that the video goes through adManager
  // here.
  vi.restoreAllMocks();
  let watched = () => {};
  vi.stubGlobal('adManager', {
    isRewardedAdReady: () => true,
    showRewardedAd: (done: (earned: boolean) => void) => {
      // The callback is only stored. The test decides whether it runs when hearPress is called or
      // in the middle of the stage.
      watched = () => done(true);
    },
    hearPress: () => isOver && watched(),
    showBanner() {},
    hideBanner() {},
  });

  const { home, frames, world, tap } = openHome({
    record: recordWith(Knife, Laser),
    result: { ArmsSub_TryWill: Laser },
  });
  home.onClickBtnSysArmsSub();
  frames(40);
  home.com_property.changeArmsSubBegin(Laser);
  home.onClickBtnSysArmsSub();
  frames(40);

  tap(home.btn_start_layer);
  frames(90);
  // Remembers the values of the weapon after the start. A trial that is granted later must not
  // change them during the battle.
  const rowAtStart = weaponRow(Laser);
  if (!isOver) watched();
  frames(1);
  expect([world.m_gameClick, weaponRow(Laser)]).toEqual([true, rowAtStart]);

  settleStage(false, 0);
  expect([world.trial, GValue.ArmsSub_TryWill, GValue.ArmsSub_TryFinish]).toEqual(trial);
  // The stubbed adManager is global and would reach the following tests.
  vi.unstubAllGlobals();
});

test.each([
  ['Knife', [Knife], false],
  ['Knife, Laser and Fire', [Knife, Laser, Fire], false],
  ['all up to Ice', [Knife, Laser, Fire, Electricity, Ice], true],
])('the tree of second weapons shows only the tiers that the owned weapons reveal: %s', (_what, owned, scrolls) => {
  const { home } = openPage('deputy', recordWith(...owned));
  const { window, content, scroll } = treeParts(home);
  const { dic_star, dic_show_star } = GConfig.UnlockSub!;
  for (const [tier, weapons] of Object.entries(dic_star))
    for (const weapon of weapons) {
      const { opacity, y } = content.child(`head_${weapon}`)!;
      // The weapon owned last decides how many tiers are visible. The heads of higher tiers are
      // transparent and lie outside the height of the content, so they cannot be scrolled to.
      const isKnown = Number(tier) <= dic_show_star[owned.at(-1)!]!;
      expect([opacity > 0, y < content.height], `weapon ${weapon}`).toEqual([isKnown, isKnown]);
    }
  // The window grows with the tree up to 530 units, and only a taller tree can be scrolled.
  expect([window.height, scroll.scrollable]).toEqual([Math.min(content.height, 530), scrolls]);
  expect(content.child('head_2/Level')!.active).toBe(!owned.includes(Laser));
});

/**
 * The knife is equipped, so a purchase raises it from level 9. The argument decides whether Laser
 * meets its own requirement: 25 is enough and 24 is not.
 */
const recordBeforeUnlock = (laser: number) => ({
  ...recordWith(Knife, Laser, Fire),
  gold: 1e9,
  propertys_sub: { [Knife]: 9, [Laser]: laser, [Fire]: 50 },
});

test('a second weapon unlocks after its last required weapon has reached the level and the line between them is lit', () => {
  const { home, frames } = openPage('deputy', recordBeforeUnlock(25));
  const row = home.com_property.com_arms2;
  row.onClickBtnLvup();
  // Two frames in, the line is still lighting up: the weapon is not owned yet and the tree takes
  // no touches.
  frames(2);
  expect(TData.hasListSub(Electricity)).toBe(false);
  const touchBlocker = home.com_property.node_subTree.child('ArmSubUI/shield')!;
  expect(touchBlocker.active).toBe(true);

  // The blocker must go within 0.4 seconds, which is 24 steps.
  expect(stepUntil(() => !touchBlocker.active)).toBeLessThanOrEqual(0.4 * 60);
  expect(TData.hasListSub(Electricity)).toBe(true);

  frames(40);
  const unlockedHead = treeParts(home).content.child(`head_${Electricity}`)!;
  expect(unlockedHead.child('LV')!.active).toBe(true);
  expect(unlockedHead.scaleX).toBe(1);

  // The requirement is still met after the next purchase, but the unlocking must not be played a
  // second time.
  const animations = vi.spyOn(treeParts(home).content.child(`head_${Knife}`)!, 'run');
  row.onClickBtnLvup();
  expect(animations).not.toHaveBeenCalled();
});

test('a second weapon stays locked while one of its required weapons is below the level', () => {
  const { home, frames } = openPage('deputy', recordBeforeUnlock(24));
  home.com_property.com_arms2.onClickBtnLvup();
  frames(30);
  expect(TData.hasListSub(Electricity)).toBe(false);
});

test('closing the page while a line lights up still unlocks the second weapon, and the next opening shows it', () => {
  const { home, frames } = openPage('deputy', recordBeforeUnlock(25));
  home.com_property.com_arms2.onClickBtnLvup();
  frames(2);
  home.onClickBtnSysArmsSub();
  // No frame has run since the closing, so the unlock must be recorded at once and not by the
  // interrupted animation.
  expect(TData.getListNewSub()).toEqual([Electricity]);
  frames(40);
  expect(home.pageButtons[1]!.body.child('newsub')!.active).toBe(true);

  home.onClickBtnSysArmsSub();
  // Waits until the page has built its tree, but not so long that the lock has already opened
  // before the spy is in place.
  frames(8);
  const lock = treeParts(home).content.child('head_4/Lock')!.get(Skeleton)!;
  const play = vi.spyOn(lock, 'play');
  frames(20);
  expect(play).toHaveBeenCalledWith('unlock');
  // Once shown, the weapon leaves the list of new ones.
  expect(TData.getListNewSub()).toEqual([]);
});

// The current stage is in the third of five slots. Slots before stage 1 and after 449 are empty,
// and null skips the check of the marks. The map button appears from stage 20.
test.each([
  [1, ['', '', '1', '2', '3'], false],
  [9, ['7', '8', '9', 'boss', '11'], false],
  [19, null, false],
  [20, null, true],
  [449, ['447', '448', 'boss', '', ''], true],
])(
  'at stage %i the stage strip shows the neighbouring stages, and the map button if the map is unlocked',
  (stage, marks, map) => {
    const { home } = openHome({ record: { stage }, offer: Enum_AdShareType.None });
    expect(home.com_stage.node_mainmap.active).toBe(map);
    if (!marks) return;
    const seen = home.com_stage.nodes_stage.map((slot) => {
      if (!slot.active) return '';
      const mark = slot.child('mark')!;
      // A slot without a number is taken for a boss.
      return mark.child('PfNum') ? textOf(mark) : 'boss';
    });
    expect(seen).toEqual(marks);
  },
);

test('the gold page has two rows, each with its own table and price', () => {
  for (const id of [1, 2]) {
    const [kill, offline] = [new ConfigPropertyGoldKillData(), new ConfigPropertyGoldOfflineData()];
    kill.loadData({ id, val: 3 * id, gd: 100 * id });
    offline.loadData({ id, out: 40 * id, gd: 70 * id });
    GConfig.addPropertyGoldKillData(kill);
    GConfig.addPropertyGoldOfflineData(offline);
  }

  const { home, runSeconds } = openPage('main', { stage: 7, gold: 250 });
  runSeconds(1.1);
  home.onClickBtnSysGold();
  runSeconds(1.1);
  // The rows come in the order of the tree, so the one for kills must stand before the one for
  // offline gold.
  const [kill, offline] = home.com_property.node_gold.getAllInSubtree(ItemProperty) as [ItemProperty, ItemProperty];
  expect([kill.value, kill.cost, offline.value, offline.cost]).toEqual([3, 100, 40, 70]);

  kill.onClickBtnLvup();
  offline.onClickBtnLvup();
  // The second purchase finds the row at its last level and costs nothing: 250 - 100 - 70 = 80.
  offline.onClickBtnLvup();
  expect([TData.getGold(), kill.value, offline.value, offline.node_btn_max.active]).toEqual([80, 6, 80, true]);

  home.onClickBtnSysGold();
  runSeconds(0.5);
  expect(home.com_property.node_gold.active).toBe(false);
});
