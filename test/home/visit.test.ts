/*
 * Plays visits to the home screen in a simulated engine and checks what the player would notice:
 * gold counter, popups, gifts, stamina and the start of a stage. openHome builds a visit from a
 * saved record and the result of the last stage, and returns the screen with helpers to tap and to
 * let time pass. Flights, fades and popups need that time, so tests act, advance with frames or
 * step, and then look. Much of the state is shared through GValue, TData and GConfig rather than
 * held by the screen, so direct changes to it come after openHome and before the time in which
 * they should take effect.
 */
import { expect, test, vi } from 'vitest';
import { Enum_AdShareType, Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { addNode } from '../../src/common/widgets/parts';
import { GConfig } from '../../src/config/GConfig';
import { Node } from '../../src/engine';
import { hideBehind } from '../../src/home/motions';
import { PanelBase } from '../../src/panel/PanelBase';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { stepUntil } from '../support/engine';
import { type Home, NOW, openHome, textOf } from './fixture';

const tipCount = () => GValue.Root_Canvas.children.filter((node) => node.name === 'PfTip').length;

test('the home screen can be used at once after the start of the game', () => {
  const { home, openedPopups } = openHome({ record: { stage: 2 } });
  expect(home.node_shield.active).toBe(false);
  expect(home.node_logo.active).toBe(true);
  expect(openedPopups).toEqual([]);
});

test('a quick second tap on the result screen does not start a stage on the home screen', () => {
  const { home, engine, step } = openHome({ record: { stage: 2 } });
  GValue.GameOverGold = 100;
  engine.scenes.load('Game');
  // HomeUI may be empty or still hold the old screen while the scene loads, so both are ruled out
  // before the touches are sent. Otherwise they could land on the screen that is going away.
  stepUntil(() => GValue.HomeUI !== null && GValue.HomeUI !== home);
  engine.touch('start', 1, 360, 540);
  engine.touch('end', 1, 360, 540);
  step(3);
  // Unspent stamina is checked as well as the flag, because a start that was accepted but still on
  // its way would already have taken its price.
  expect([GValue.IsInGame, TData.getPower()]).toEqual([false, 60]);
});

// The last two columns are the number of coins launched and the frame around which the shield lets
// go. Multiplying changes the number of coins but not the wait; a new stage adds one frame.
test.each([
  ['plain', {}, 18, 27],
  ['multiplied for a video', { GameOverTimes: true }, 40, 27],
  ['ten times', { GameOverTimes: true, GameOverTenTimes: true }, 100, 27],
  ['with a new stage', { ChangeStage: true }, 18, 28],
])('after a stage the earned gold flies into its counter: %s', (_how, result, coins, free) => {
  const record = { gold: 1000, stage: 2 };
  const { home, frames } = openHome({ record, result: { GameOverGold: 250, ...result } });
  expect(home.node.children.filter((node) => node.name === 'coin')).toHaveLength(coins);
  // The record already contains the earned gold, so the counter starts at 1000 - 250 = 750 and
  // reaches the full 1000 when the coins have landed.
  expect(textOf(home.node_gold_num)).toBe('750');
  expect(home.node_logo.active).toBe(false);
  // the visit is one tick old already, and the time may be one tick off
  frames(free - 2);
  expect(home.node_shield.active).toBe(true);
  // Together with the frames before, this brackets the release: for 27, the shield must still be
  // there after 25 frames and gone after 28.
  frames(3);
  expect(home.node_shield.active).toBe(false);
  expect(textOf(home.node_gold_num)).toBe('1.00k');
  expect(home.node_logo.active).toBe(true);
  // otherwise the coins after the next stage would be multiplied, too
  expect([GValue.GameOverTimes, GValue.GameOverTenTimes]).toEqual([false, false]);
});

test('the gold counter rises with each coin that lands, also if the player gets or spends gold meanwhile', () => {
  const { home, step } = openHome({ record: { gold: 900 } });
  const coinsInAir = () => home.node.children.filter((node) => node.name === 'coin').length;
  const goldPerCoin = 10;
  // These 400 are part of the 900 already owned, so the counter falls to 500 at launch and climbs
  // by 10 with a landing coin.
  home.playMostGoldEffect(40 * goldPerCoin);
  for (let tick = 0; tick < 60; tick++) {
    if (tick === 30) {
      // The gold is added before its coins fly, since the effect shows gold that the player
      // already has. Tick 30 is meant to fall into the first flight, so that two flights share one
      // counter.
      TData.setGold(TData.getGold() + 18 * goldPerCoin);
      home.playGoldEffect(18 * goldPerCoin);
    }
    if (tick === 35) TData.setGold(TData.getGold() - 300, false, true);
    // Checked before the step in every tick: the counter equals the real gold minus what is still
    // in the air, even right after the gain at tick 30 and the spending at tick 35.
    expect(textOf(home.node_gold_num)).toBe(`${TData.getGold() - goldPerCoin * coinsInAir()}`);
    step();
  }
  step(30);
  // 900 + 180 - 300 = 780. The 400 of the first flight do not count again.
  expect(textOf(home.node_gold_num)).toBe('780');
});

// First row: 250 - 230 leaves 20, less 200 in the air would be -180, so 0 is shown. Second row:
// 100 flying exceeds the 40 owned from the start, so nothing is held back and 40 is shown.
test.each([
  ['0 if the player has already spent the flying gold', 250, 200, 230, '0'],
  ['all gold if more is flying than the player has', 40, 100, 0, '40'],
])('while coins fly, the gold counter shows %s', (_what, gold, flying, spent, shown) => {
  const { home, frames } = openHome({ record: { gold } });
  home.playGoldEffect(flying);
  TData.setGold(gold - spent, false, true);
  expect(textOf(home.node_gold_num)).toBe(shown);
  frames(22);
  expect(textOf(home.node_gold_num)).toBe(`${gold - spent}`);
});

test('waiting popups open one after the other, but not during the tutorial', () => {
  const record = { stage: 11, passStage: 10, offlineGold: 50 };
  const result = { IsInGame: true, GameOverGold: 0, popupPassStage: true };
  const { openedPopups, frames } = openHome({ record, result });
  frames(10);
  expect(openedPopups.map(({ name }) => name)).toEqual(['PanelLoginReward']);
  // The visit uses up the result: the 0 passed in becomes -1, the value that stands for a first
  // visit in the tests below.
  expect(GValue.GameOverGold).toBe(-1);

  TData.setIsLoginRewardCollected(1);
  openedPopups[0]!.close();
  frames(2);
  expect(openedPopups.map(({ name }) => name)).toEqual(['PanelLoginReward', 'PanelPassStage']);

  openedPopups[1]!.close();
  frames(2);
  // No third popup follows, although offline gold is waiting. This record sets no
  // time_offlineGoldGet; the next test does, and there PanelOffline comes third.
  expect(openedPopups).toHaveLength(2);

  const guided = openHome({ record, result });
  // Must be replaced before the first frames run, as the login calendar would open within 10 of
  // them. Waiting 30 shows that it is held back, not just late.
  GValue.GuideUI.checkGuide = () => true;
  guided.frames(30);
  expect(guided.openedPopups).toEqual([]);
});

// Parent and cover are given as functions because Root_Canvas and PanelParent belong to a running
// visit, and because a destroyed cover cannot serve again.
test.each([
  ['the stage map', () => GValue.Root_Canvas, () => new Node('MainMapUI')],
  ['a popup', () => GValue.PanelParent, () => new Node().getOrAdd(PanelBase).node],
])('waiting popups open neither while %s is open nor after a stage has started', (_what, parent, make) => {
  const record = { stage: 11, passStage: 10, offlineGold: 50, time_offlineGoldGet: NOW - 3600 };
  const visit = () => openHome({ record, result: { popupPassStage: true } });
  /** Covers the home screen for a while. Returns the last popup just before the cover is removed, and shortly after. */
  const cover = ({ openedPopups, frames }: Home, meanwhile?: () => void) => {
    const node = make();
    parent().add(node);
    frames(30);
    meanwhile?.();
    // openedPopups keeps closed popups too, so seeing the same last name as before the cover means
    // that nothing new has opened under it.
    const before = openedPopups.at(-1)?.name;
    node.destroy();
    frames(12);
    return [before, openedPopups.at(-1)?.name];
  };
  const left = visit();
  // The stage starts while the cover is still up. Removing the cover must then not release the
  // waiting popups into the running stage.
  expect(cover(left, () => left.home.startGame(11))).toEqual([undefined, undefined]);

  const stays = visit();
  expect(cover(stays)).toEqual([undefined, 'PanelLoginReward']);
  TData.setIsLoginRewardCollected(1);
  for (const [closes, next] of [
    ['PanelLoginReward', 'PanelPassStage'],
    ['PanelPassStage', 'PanelOffline'],
  ]) {
    // the next popup must be loaded first
    vi.spyOn(stays.engine.assets, 'getLoaded').mockReturnValueOnce(null);
    // Since getLoaded answers null once, the next popup is not at hand when this one closes. The
    // cover is therefore in place by the time it has loaded, and it must still wait.
    stays.openedPopups.at(-1)!.close();
    expect(cover(stays)).toEqual([closes, next]);
  }
});

test.each([
  ['is skipped', false, ['PanelPassStage']],
  ['does not bring another popup over the stage map', true, []],
])('a popup that fails to open %s', (_what, hasMap, names) => {
  // Reports failure through the callback with null instead of creating a node. The queue has to go
  // on from that callback, or it would wait for the closing of a popup that never existed.
  const open = vi.spyOn(GFunc, 'createPrefabByName').mockImplementation((_name, _parent, created) => created?.(null));
  const record = { stage: 11, passStage: 10 };
  const { frames, openedPopups } = openHome({ record, result: { GameOverGold: 0, popupPassStage: true } });
  if (hasMap) GValue.Root_Canvas.add(new Node('MainMapUI'));
  frames(10);
  expect(open).toHaveBeenCalledTimes(1);
  open.mockRestore();
  // The flag falls when PanelPassStage opens. Behind the stage map it stays true, so that popup is
  // still due later.
  expect([openedPopups.map(({ name }) => name), GValue.popupPassStage]).toEqual([names, hasMap]);
});

test('START stays hidden if one popup closes while another one is open', () => {
  const { home, frames } = openHome();
  const popups = [addNode(home.node, 'first'), addNode(home.node, 'second')];
  for (const popup of popups) hideBehind(popup);
  // The callbacks run in order on the same screen: the first value is taken with the second popup
  // still open, the other with both gone.
  const opacities = popups.map((popup) => {
    frames(10);
    popup.destroy();
    frames(10);
    return home.btn_start.opacity;
  });
  expect(opacities).toEqual([0, 255]);
});

test('logo and START are hidden while the login calendar is open, however the calendar closes', () => {
  const { home, openedPopups, tap, frames } = openHome({ record: { stage: 11, passStage: 10 } });
  // Three ways to end the popup: its own close, destroying its node directly, and leaving for a
  // stage. The last must stay last, because the home screen is being left and logo and START
  // remain at 0.
  const closings = [
    () => openedPopups.at(-1)!.close(),
    () => home.node.child('PanelLoginReward')!.destroy(),
    () => home.startGame(11),
  ];
  frames(10);
  const opacities = closings.map((close) => {
    const whileOpen = [home.node_logo.opacity, home.btn_start.opacity];
    close();
    frames(8);
    const afterwards = [home.node_logo.opacity, home.btn_start.opacity];
    // Brings the calendar back through its button, so that the next way of closing starts from an
    // open popup.
    home.setBtnLoginReward();
    tap(home.node_loginReward);
    frames(10);
    return [...whileOpen, ...afterwards];
  });
  expect(opacities).toEqual([
    [0, 0, 255, 255],
    [0, 0, 255, 255],
    [0, 0, 0, 0],
  ]);
});

test.each([
  [2, []],
  [3, ['PanelLoginReward']],
])('the login calendar starts after stage 3: last passed stage %i', (passStage, names) => {
  const { home, openedPopups, frames } = openHome({
    record: { stage: passStage + 1, passStage },
    result: { GameOverGold: 0 },
  });
  frames(10);
  expect(openedPopups.map(({ name }) => name)).toEqual(names);
  // the calendar's button appears only after the popup has closed
  expect(home.node_loginReward.active).toBe(false);
});

test.each([
  ['first', -1],
  ['next', 0],
])(
  'on the %s visit only the login calendar opens, and later popups may ask for a subscription again',
  (_which, GameOverGold) => {
    const { openedPopups, frames } = openHome({ record: { stage: 4, passStage: 3 }, result: { GameOverGold } });
    frames(10);
    // as after collecting the present
    GValue.isSubscribePoped = true;
    TData.setIsLoginRewardCollected(1);
    openedPopups[0]!.close();
    frames(2);
    // Closing the calendar resets the flag that collecting the present had set. If it stayed true,
    // later popups could not ask for a subscription.
    expect([openedPopups.length, GValue.isSubscribePoped]).toEqual([1, false]);
  },
);

test('a countdown to the next point of stamina shows until the stamina is full', () => {
  const { home } = openHome({ record: { power: 59 } });
  GValue.PowerTime = 119;
  // PowerTime was assigned directly, so the label needs an explicit refresh. 119 seconds are 1
  // minute and 59 seconds, hence 01:59.
  home.refreshPower();
  expect(home.node_power_recover.active).toBe(true);
  expect(home.label_powerTime.text).toBe('01:59 +1');
  TData.setPower(60, false, true);
  expect(home.node_power_recover.active).toBe(false);
  home.refreshGold(12345);
  expect(textOf(home.node_gold_num)).toBe('12.3k');
});

test.each([
  ['the server', NOW * 1000],
  ['the phone', 0],
])('while the home screen stays open, stamina and offline gold grow by the clock of %s', (_whose, timeStamp) => {
  const { step } = openHome({ record: { power: 10, stage: 7 } });
  GValue.PowerTime = 120;
  TData.timeStamp = timeStamp;
  // 1500 steps of 0.2 s make 300 s. With 120 s per point, stamina gains two points, from 10 to 12;
  // offline gold is granted once per 60 s, which makes five grants.
  step(5 * 300, 0.2);
  const grants = TData.getOfflineGold() / GConfig.getLevelData(7)!.offlineGoldPre;
  // Dividing by 10 before rounding lets the clock be a few seconds off: about 300 s give 30.
  expect([Math.round((GFunc.getCurTime() - NOW) / 10), TData.getPower(), grants]).toEqual([30, 12, 5]);
});

// The rows sit on the borders: 719 s pays at once, 720 s offers double, 3600 s triple. Without a
// video to offer, even a long absence is paid plainly.
test.each([
  [719, Enum_AdShareType.Ad, null],
  [720, Enum_AdShareType.Ad, 2],
  [3600, Enum_AdShareType.Ad, 3],
  [3600, Enum_AdShareType.None, null],
])('a tap on the offline gold after %i s pays it, or offers to multiply it for a video', (seconds, offer, factor) => {
  const record = { stage: 2, offlineGold: 40, time_offlineGoldGet: NOW - seconds };
  // the first visit would open the offer by itself
  const { home, openedPopups, tap, frames, engine, step } = openHome({ record, result: { GameOverGold: 0 }, offer });
  frames(10);
  // Emptied in place, because the fixture goes on adding to this same array.
  openedPopups.length = 0;
  // no offline gold has been added for these seconds
  TData.setTimeOfflineGold(NOW - seconds);
  tap(home.node_offline);
  frames(1);
  expect(openedPopups.map(({ name, args }) => [name, ...args])).toEqual(
    factor ? [['PanelOffline', 40, factor, Enum_AdShareType.Ad]] : [],
  );
  expect(TData.getGold()).toBe(factor ? 0 : 40);
  if (factor) return;

  expect(TData.getOfflineGold()).toBe(0);
  expect(home.node_offline.scaleX).toBe(1);
  expect(GValue.OfflineGoldTime).toBeGreaterThan(59);
  // the time of this absence does not pay twice
  engine.app.setHidden(true);
  // Hiding and showing the app is a return after an absence. Payment must have moved the start of
  // that absence to now, or the old seconds would bring gold again.
  engine.app.setHidden(false);
  step();
  expect(TData.getOfflineGold()).toBe(0);
  expect(GFunc.getGoldOfflineCurTime()).toBeLessThan(2);
});

test('low stamina brings a gift that stays until it is collected', () => {
  const { home, step } = openHome({ record: { power: 16 } });
  expect(home.gift_power.active).toBe(false);
  // 15 is the highest stamina that brings the gift; at 16 it was not there yet.
  TData.setPower(15);
  step(2);
  expect(home.gift_power.active).toBe(true);

  TData.setPower(40);
  step(2);
  expect(home.gift_power.active).toBe(true);

  // Clears the stored flag, which is what kept the gift alive at 40. With stamina now above the
  // limit, it is not offered anew.
  TData.setHasGiftPower(false);
  home.refresh_gift_power();
  step(2);
  expect(home.gift_power.active).toBe(false);
});

test('a game that stayed open overnight offers gold for a video again', () => {
  const { home, engine, step } = openHome({ record: { stage: 6, propertys: { 1: 5 } }, offer: Enum_AdShareType.None });
  expect(home.gift_gold.active).toBe(false);
  // The date itself does not move here. The changed answer takes the place of a new day's
  // allowance of videos, and coming back to the app makes the screen ask again.
  vi.mocked(ADShareMgr.getActualAdShare).mockReturnValue(Enum_AdShareType.Ad);
  engine.app.setHidden(true);
  engine.app.setHidden(false);
  step(2);
  expect(home.gift_gold.active).toBe(true);
});

test('gold for a video is offered if no upgrade is affordable, but not right after the last video of the day', () => {
  const { home, step } = openHome({ record: { stage: 6, gold: 1e6, propertys: { 1: 5 } } });
  expect(home.gift_gold.active).toBe(false);
  TData.setGold(0);
  step(2);
  expect(home.gift_gold.active).toBe(true);

  // what the popup does after a video; only then does the day's number of videos rise
  TData.setHasGiftGold(false);
  home.refresh_gift_gold();
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(Enum_AdShareType.None);
  step(2);
  expect(home.gift_gold.active).toBe(false);
  // The stored flag is checked too, since a gift saved as pending would reappear later although no
  // video is left.
  expect(TData.getHasGiftGold()).toBe(false);
});

test('the stamina for a stage is saved before the stage starts, and quick taps start it only once', () => {
  const { home, tap, frames, world, engine } = openHome({ record: { stage: 7, power: 4 } });
  const start = vi.spyOn(world, 'gameStart').mockImplementation(() => {});

  tap(home.btn_start_layer);
  // Reads the raw storage right after the tap, before any frame runs, so that quitting during the
  // start animation cannot give the 4 points back.
  expect(JSON.parse(engine.storage.get('LastData')!).power).toBe(0);
  for (let i = 0; i < 4; i++) tap(home.btn_start_layer);

  frames(6);
  expect(start).not.toHaveBeenCalled();
  frames(3);
  // One call despite five taps, between the 7th and the 9th frame. gameStart is replaced, so the
  // stage itself does not run.
  expect(start.mock.calls).toEqual([[7]]);
  expect(home.node.active).toBe(false);
  // the spent stamina is still shown
  expect(GValue.Root_Canvas.child('power')).not.toBeNull();
});

test('a stage can be started if the tables lack its price in stamina, and the stamina stays a number', () => {
  const { home, tap, frames, world } = openHome({ record: { stage: 7, power: 4 } });
  GConfig.GbData[Enum_Gb.PowerUse] = '';
  tap(home.btn_start_layer);
  frames(10);
  // Nothing is deducted, so 4 stays 4; a NaN from calculating with the missing price would fail
  // this comparison.
  expect([world.m_gameClick, TData.getPower()]).toEqual([true, 4]);
});

test('with too little stamina START shows a tip, or the gift of stamina if there is one', () => {
  const none = openHome({ record: { stage: 7, power: 3 }, offer: Enum_AdShareType.None });
  none.tap(none.home.btn_start_layer);
  none.frames(2);
  expect(tipCount()).toBe(1);

  const { home, tap, openedPopups, frames, world } = openHome({ record: { stage: 7, power: 3 } });
  tap(home.btn_start_layer);
  frames(12);
  // One point short of the price of 4, the tap leads to the gift of 30 instead of a tip, and the 3
  // points stay untouched.
  expect(openedPopups.map(({ name, args }) => [name, ...args])).toEqual([['PanelPower', 30, Enum_AdShareType.Ad]]);
  expect(world.m_gameClick).toBe(false);
  expect(TData.getPower()).toBe(3);
});

test('starting an old stage does not change the stage that the player has reached', () => {
  const { home, frames, world } = openHome({ record: { stage: 22 } });
  home.startGame(7);
  frames(10);
  expect(world.curLevel).toBe(7);
  expect(TData.getStage()).toBe(22);
});

test('the hero and its allies keep their size when a stage starts', () => {
  const { home, frames, world } = openHome({ record: { stage: 22, friend: 1 }, css: { x: 390, y: 844 } });
  // Measures the box after all parent scaling, so a change of parent or zoom that is not
  // compensated shows up even if the node's own width stays 100.
  const widthOnScreen = (node: Node) => node.worldBox().width;
  const ally = home.node_friend2!;
  const hero = world.player.node;
  ally.width = 100;
  hero.width = 100;
  const allyWidth = widthOnScreen(ally);
  const heroWidth = widthOnScreen(hero);

  home.onClickBtnSysArmsMain();
  frames(20);
  expect(widthOnScreen(hero)).toBeCloseTo(heroWidth);

  home.startGame(22);
  expect(widthOnScreen(ally)).toBeCloseTo(allyWidth);
  expect(widthOnScreen(hero)).toBeCloseTo(heroWidth);
  expect(ally.opacity).toBe(255);
  expect(home.node_friend3!.opacity).toBe(0);
});

test('a popup that has loaded only after the start of a stage does not open', () => {
  const { home, frames } = openHome({ record: { stage: 7 } });
  home.btn_setting.emitUntyped('touchStart');
  // Called with no frame after the touch, so the settings popup is still loading when the stage
  // starts and has to be dropped on arrival.
  home.startGame(7);
  frames(3);
  expect(GValue.PanelParent.children).toHaveLength(0);
});

// Days are written year*month*day, with # between first and last day. Both ends count, as the
// one-day range shows; a single date without an end shows nothing.
test.each([
  ['2023*12*20#2024*1*5', true],
  ['2024*1*1#2024*1*1', true],
  ['2024*1*2#2024*2*1', false],
  ['2021*1*20', false],
  ['', false],
])('on 1 January 2024 the seasonal gift shows only if the days "%s" include that day', (days, shown) => {
  // Taken before the spy is set, because calling GConfig.getGbData inside the replacement would
  // call the replacement again without end.
  const read = GConfig.getGbData;
  const spy = vi.spyOn(GConfig, 'getGbData').mockImplementation((id) => (id === Enum_Gb.YearGift ? days : read(id)));
  const { home } = openHome({ record: { stage: 2 } });
  spy.mockRestore();
  expect(home.yearGiftNode.active).toBe(shown);
});
