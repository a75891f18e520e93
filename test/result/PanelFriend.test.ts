/*
 * Checks the popup that offers an ally during a battle: its texts, its price, the limit of the
 * day, the merge, and how it treats fingers. The tests open the offer with openOffer, which starts
 * a stage, puts a finger on the hero and then calls offerAllyIfDue. They press buttons or call the
 * panel's methods, then read the calls of the replaced addFriend and the counters in TData. The
 * flag world.inGuide is true while the offer holds the battle, and it must be false again however
 * the offer ends.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { offerAllyIfDue } from '../../src/battle/world/allyOffer';
import { Enum_AdShareType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigFriend4Data, ConfigFriendData, ConfigPropertyArmsSubData } from '../../src/config/records/upgrades';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import type { PanelFriend } from '../../src/result/PanelFriend';
import type { LastData } from '../../src/save/record';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { POPUP_TAP_DELAY } from '../support/run';
import { openStage, press, waitForPopup } from './stage';

/**
 * The bonuses are fractions that the panel shows as percentages: 0.07 in buffOut becomes "Weapon 1
 * + 7%".
 */
const row = Object.assign(new ConfigFriendData(), { id: 1, buffOut: 0.07, buffIn: 0.2, buffReward: 0.2 });

/** Number of the finger that drags the hero when the offer opens. */
const THUMB = 5;

beforeEach(() => {
  GConfig.addFriendData(1, row);
  GConfig.addPropertyArmsSubData(Object.assign(new ConfigPropertyArmsSubData(), { fun: 1, lv: 1 }));
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(Enum_AdShareType.Ad);
});
// GConfig outlives a test, so the row of the fourth ally has to go. The merge test first expects
// an offer without that row.
afterEach(() => {
  vi.restoreAllMocks();
  delete GConfig.Friend4Dict[1];
});

/**
 * Fields of `record` override the defaults, as they are spread last. Because addFriend is
 * replaced, no ally enters the battle, and a test counts the calls of `join` instead. The finger
 * goes down before the offer, so the popup opens in the middle of a drag.
 */
function openOffer(record: Partial<LastData> = {}) {
  const battle = openStage({ level: { level: 7 }, record: { cur_sub: 1, loginDay: 2, ...record } });
  const { world } = battle;
  world.levelData.friend = 1;
  const join = vi.spyOn(world.addEntitySys, 'addFriend').mockReturnValue(null);
  battle.engine.touch('start', THUMB, 360, 640);
  battle.step();
  offerAllyIfDue(world);
  return { battle, world, join };
}

test('the bonuses of the offered ally are listed in three lines', () => {
  const panel = waitForPopup<PanelFriend>(openOffer().battle, 'PanelFriend');
  const lines = [panel.main, panel.sub, panel.reward].map(({ label }) => label.text);
  expect(lines).toEqual(['Weapon 1 + 7%', 'Weapon 2 + 20%', 'Income + 20%']);
});

test('the first ally is free, the next one costs a video, and both count towards the limit of the day', () => {
  // This spy spans both rounds and lets the real call through. Its count is therefore 0 after the
  // free ally and 1 after the second, which equals `taken`.
  const video = vi.spyOn(ADShareMgr, 'adShare');
  for (const taken of [0, 1]) {
    const { battle, world, join } = openOffer({ friendHelpCount: taken, todayFriendCount: taken });
    const panel = waitForPopup<PanelFriend>(battle, 'PanelFriend');
    expect([world.inGuide, panel.sp_icon_ad.active]).toEqual([true, taken > 0]);
    panel.get_normal();
    // Neither the second acceptance nor the decline after it may count: `join` stays at one call
    // and each counter rises by one.
    panel.get_normal();
    panel.decline();
    expect([video.mock.calls.length, join.mock.calls.length, world.inGuide]).toEqual([taken, 1, false]);
    expect([TData.getFriendHelpCount(), TData.getTodayFriendCount()]).toEqual([taken + 1, taken + 1]);
  }
});

test.each([
  ['joins nevertheless', false, [1, 1, 0]],
  ['does not join after the end of the stage', true, [0, 0, 1]],
])('an ally that was declined before its video ended %s', (_what, isOver, [joined, today, skipped]) => {
  // Keeps the callback for a watched video, so that the test can end the video after the popup has
  // been closed.
  let watched = () => {};
  vi.spyOn(ADShareMgr, 'adShare').mockImplementation((_kind, _point, _shared, seen) => {
    watched = seen!;
  });
  const { battle, world, join } = openOffer({ friendHelpCount: 1 });
  const panel = waitForPopup<PanelFriend>(battle, 'PanelFriend');

  panel.get_normal();
  battle.runSeconds(POPUP_TAP_DELAY);
  press(battle, panel.btn_close);
  // Has to be set before the video ends, as the outcome depends on whether the stage is over at
  // that moment. If it is, no ally joins and friendAdSkipTime rises to 1 instead.
  world.m_gameOver = isOver;
  watched();

  const seen = [join.mock.calls.length, TData.getTodayFriendCount(), TData.friendAdSkipTime];
  expect([...seen, world.inGuide, GValue.PanelCount]).toEqual([joined, today, skipped, false, 0]);
});

test('two owned allies and the offered one merge into the fourth, and merges are counted separately', () => {
  const both = { friend: 1, friend3: 1, friendHelpCount: 3 };
  // Without a row for the fourth ally, the same record still brings the ordinary offer. The row
  // added next is what turns it into a merge.
  expect(waitForPopup<PanelFriend>(openOffer(both).battle, 'PanelFriend').node_role1.active).toBe(true);
  GConfig.addFriend4Data(1, Object.assign(new ConfigFriend4Data(), { id: 1 }));
  vi.spyOn(GFunc, 'createFriend4Show').mockImplementation(() => GFunc.createFriendShow(row, { pulse: false }));
  const panel = waitForPopup<PanelFriend>(openOffer(both).battle, 'PanelFriend');
  expect([panel.node_role1.active, panel.node_role2.active, panel.sp_icon_ad.active]).toEqual([false, true, false]);
  panel.get_normal();
  // The merge has its own counter: it goes to 1, while the count of helping allies stays at 3. No
  // video icon is shown either, although three allies have helped before.
  expect([TData.getFriendMergeCount(), TData.getFriendHelpCount()]).toEqual([1, 3]);
});

test('a touch just as the ally offer opens neither accepts nor declines the ally', () => {
  const { battle, join } = openOffer();
  const panel = waitForPopup<PanelFriend>(battle, 'PanelFriend');
  // Both buttons are pressed without any wait. The same press on btn_get counts 0.3 seconds later.
  for (const button of [panel.btn_get, panel.btn_close]) press(battle, button);
  expect([panel.isOpen, join.mock.calls.length]).toEqual([true, 0]);
  battle.runSeconds(0.3);
  press(battle, panel.btn_get);
  expect(join).toHaveBeenCalledOnce();
});

test('a finger that stays down drags the hero again after another finger has declined the ally', () => {
  const { battle, world } = openOffer();
  const { engine, step, runSeconds } = battle;
  const panel = waitForPopup<PanelFriend>(battle, 'PanelFriend');
  const { node: hero } = world.player;
  const { x } = hero;

  // The finger went down at 360 and moves to 390 while the offer is open, which must not move the
  // hero. After the offer only the way from 390 to 420 counts, so the hero moves by 30 and doesn't
  // jump by 60.
  engine.touch('move', THUMB, 390, 640);
  runSeconds(POPUP_TAP_DELAY);
  press(battle, panel.btn_close);
  expect([world.inGuide, hero.x]).toEqual([false, x]);

  engine.touch('move', THUMB, 420, 640);
  step();
  expect(hero.x).toBeCloseTo(x + 30);
});

test('no further ally is offered after ten allies in one day', () => {
  const { battle, world } = openOffer({ todayFriendCount: 10 });
  expect(world.inGuide).toBe(false);
  battle.runSeconds(1);
  expect(GValue.PanelParent.children).toEqual([]);
});

test('the battle goes on if the ally offer cannot open', () => {
  // Reports null in place of the popup. The battle must not stay paused then, because there would
  // be no button to end the pause.
  vi.spyOn(GFunc, 'createPrefabByName').mockImplementation((_name, _parent, created) => created?.(null));
  expect(openOffer().world.inGuide).toBe(false);
});
