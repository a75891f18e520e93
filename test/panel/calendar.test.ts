/*
 * Opens the home screen with a saved record and checks the login calendar: how it shares the
 * screen with other popups, what its days give, and what is saved. `openCalendar` adds to the
 * helpers of `openHome` some functions that look up the cards and the claim button anew on each
 * call, so they also fit after a tap. `stored()` then shows what was saved, and `startAgain` moves
 * the saved game to a later day.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { type Node, Skeleton } from '../../src/engine';
import { onClickBtnSetting } from '../../src/home/buttons';
import { popup_loginReward } from '../../src/home/popupChain';
import { LoginDay } from '../../src/panel/LoginDay';
import { PanelLoginReward } from '../../src/panel/PanelLoginReward';
import { PanelPassStage } from '../../src/panel/PanelPassStage';
import { PanelSetting } from '../../src/panel/PanelSetting';
import { LastData } from '../../src/save/record';
import { TData } from '../../src/save/TData';
import { POPUP_TAP_DELAY } from '../support/run';
import { isShown, openHome, popup, stored } from './home';

afterEach(() => {
  GValue.PanelCount = 0;
  TData.timeStamp = 0;
});

const player = { stage: 12, passStage: 11, gold: 0, power: 10 };
const playerAt = (loginRewardWeek: number, loginRewardDay: number, more: Partial<LastData> = {}) => ({
  ...player,
  loginRewardWeek,
  loginRewardDay,
  ...more,
});

/** Opens the home screen. If the calendar doesn't open there by itself, it is opened as if by its button. */
function openCalendar(record: Partial<LastData>, result = {}) {
  const opened = openHome({ record, result });
  opened.runSeconds(0.5);
  if (!popup(PanelLoginReward)) popup_loginReward(opened.home);
  opened.step(3);
  const panel = popup(PanelLoginReward)!;
  const claimButtonOf = (card: LoginDay): Node | null => card.node_content.child('btn_get');
  return {
    ...opened,
    panel,
    cards: () => panel.days.map((day) => day.getAllInSubtree(LoginDay)[0]!),
    // The result is `null` if none of the seven cards has a `btn_get`, which means that nothing
    // can be claimed in the week on display.
    claimButton: () =>
      panel.days
        .flatMap((day) => day.getAllInSubtree(LoginDay))
        .map(claimButtonOf)
        .find(Boolean) ?? null,
  };
}
/** Reads the saved record as if the game were started again `days` days after January 1. */
function startAgain(days: number): void {
  // Fields that the saved record lacks keep the defaults of `LastData`. The clock is set before
  // `newDayRefresh` runs, so that the refresh sees the new day: 3 days lead to noon on January 4.
  TData.LastData = Object.assign(new LastData(), stored());
  TData.timeStamp = new Date(2024, 0, 1 + days, 12).getTime();
  TData.newDayRefresh();
}

test('starting a stage closes the open login calendar', () => {
  const { home, step } = openCalendar({ ...player, stage: 22, passStage: 21 });
  expect(GValue.PanelCount).toBe(1);
  home.startGame(7);
  step(3);
  expect([popup(PanelLoginReward), GValue.PanelCount]).toEqual([undefined, 0]);
});

test('settings and login calendar never open on top of each other, even if requested in the same tick', () => {
  const { home, step } = openHome({ record: { ...player, stage: 22, passStage: 21, isLoginRewardCollected: 1 } });
  // Each pass requests both popups and then one of them again, without a frame in between.
  // Whichever has opened is closed at the end, so that the next pass starts with none.
  for (const open of [onClickBtnSetting, () => popup_loginReward(home)]) {
    onClickBtnSetting();
    popup_loginReward(home);
    open();
    step(5);
    expect(GValue.PanelCount).toBe(1);
    (popup(PanelSetting) ?? popup(PanelLoginReward))!.close();
    step(5);
  }
});

test('claiming the first day of the login calendar saves its gift at once, and then the next popup opens', () => {
  const { claimButton, tap, step, runSeconds, home } = openCalendar(
    { ...player, stage: 11, passStage: 10 },
    { GameOverGold: 0, popupPassStage: true, PowerTime: 1 },
  );
  // The calendar is already open, so this request must not lead to a second one, which would still
  // be there after the claim.
  popup_loginReward(home);
  runSeconds(POPUP_TAP_DELAY);
  // The record is read without a further `step`, so the tap itself must save the gift. The stamina
  // is made up of 10 from the record, 20 from the gift and the point named below.
  tap(claimButton()!);
  // 31 includes one point of stamina that has recovered by itself
  expect(stored()).toMatchObject({ gold: 200, power: 31, isLoginRewardCollected: 1, loginRewardDay: 1 });

  step(3);
  expect([popup(PanelLoginReward), popup(PanelPassStage)?.isValid]).toEqual([undefined, true]);

  // the second tap of a double tap must not press a button of the new popup
  tap(popup(PanelPassStage)!.btn_next);
  expect([home.node_loginReward.active, GValue.PanelCount]).toEqual([true, 1]);
});

// In the rows for day 7 of weeks 1 to 3, the record moves on to day 0 of the next week. In the row
// with stamina, the saved 10 and the gift of 20 make 30.
test.each([
  ['the second ring', 1, 3, { edgeKnife: 1, gold: 0 }],
  ['ally 2', 1, 7, { friend: 1, loginRewardWeek: 2, loginRewardDay: 0 }],
  ['gold and stamina', 2, 3, { gold: 120_000, power: 30, edgeKnife: 0 }],
  ['the third ring', 2, 7, { sideKnife: 1, loginRewardWeek: 3, loginRewardDay: 0 }],
  ['ally 3', 3, 7, { friend3: 1, loginRewardWeek: 4, loginRewardDay: 0 }],
  ['the suit', 4, 7, { list_sub: [10], loginRewardWeek: 5 }],
])('the login calendar gives %s in week %i on day %i', (_gift, week, day, result) => {
  // The row for the third ring begins with `edgeKnife` 1, the value with which the row for the
  // second ring ends.
  const { claimButton, tap, home } = openCalendar(playerAt(week, day, { edgeKnife: week === 2 && day === 7 ? 1 : 0 }));
  tap(claimButton()!);
  expect(stored()).toMatchObject({ ...result, isLoginRewardCollected: 1 });
  // after the fourth week the calendar's button disappears
  expect(home.node_loginReward.active).toBe(week < 4 || day < 7);
});

test('week 2 of the login calendar begins on the next day with play after week 1 was completed, not at once', () => {
  const { claimButton, tap } = openCalendar(playerAt(1, 7));
  tap(claimButton()!);
  // On the same day, the calendar already shows the new week: no card is covered, but none can be
  // claimed either, and the home screen keeps its button.
  const waiting = openCalendar(stored());
  expect(waiting.home.node_friend2?.opacity).toBe(255);
  expect(waiting.cards().map((card) => card.node_gray.active)).toEqual(Array(7).fill(false));
  expect([waiting.claimButton(), waiting.home.node_loginReward.active]).toEqual([null, true]);

  // Only the new day makes the first gift of week 2 claimable, here 80,000 gold.
  startAgain(3);
  const next = openCalendar(TData.LastData);
  next.tap(next.claimButton()!);
  expect(TData.getGold()).toBe(80_000);
});

test('the login calendar covers past days, lets the player claim only today, and can show other weeks', () => {
  const { cards, claimButton, panel, tap, step } = openCalendar(playerAt(3, 2));
  step(5);
  const covers = () => cards().map((card) => card.node_gray.active);
  // Today is day 2, so only day 1 is covered.
  expect(covers()).toEqual([true, false, false, false, false, false, false]);

  const seventh = () => panel.days[6]!.getAllInSubtree(LoginDay)[0]!;
  // in week 3 the seventh card is on the left, and has no image `lastforever`
  expect([seventh().node.x, seventh().node_content.child('lastforever')]).toEqual([-112, null]);
  expect(seventh().node.getAllInSubtree(Skeleton)).toHaveLength(1);

  // Week 2 is over and week 4 is still to come: the first is covered completely, the second not at
  // all, and neither offers a claim button.
  tap(panel.toggleContainer.child('2')!);
  expect([covers(), claimButton()]).toEqual([Array(7).fill(true), null]);

  tap(panel.toggleContainer.child('4')!);
  expect([covers(), claimButton()]).toEqual([Array(7).fill(false), null]);
  expect(isShown(panel.toggleContainer)).toBe(true);
});

test('a day of the login calendar that is missing in its table can not be claimed', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { panel } = openCalendar(playerAt(1, 2));
  // The row is removed only after the calendar has been built from the table. The handler is then
  // called directly, and must leave the gift unclaimed and the popup open.
  delete GConfig.LoginRewardDic[2];
  panel.onBtnLoginRewardClick();
  expect([TData.getIsLoginRewardCollected(), panel.isValid]).toEqual([0, true]);
});
