/*
 * Checks what the cheat panel writes into the player's record. `press` opens a home screen with a
 * given record, attaches the panel, fills in its fields and triggers one of its buttons. The tests
 * then read the live record through `progress()`, or the saved one through `stored()`.
 */
import { expect, test } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { type EditBox, Node } from '../../src/engine';
import { PanelCheat } from '../../src/panel/PanelCheat';
import { TData } from '../../src/save/TData';
import { openHome, stored } from './home';

/**
 * These are the numbers that `onBtnClicked` receives for the two buttons.
 */
const [SURE, NEXT_DAY] = [1, 2];

/** Opens the panel, types into its fields and presses a button. */
function press(record: object, fields: Partial<Record<keyof PanelCheat, string>>, button: number) {
  // Values in `record` replace these defaults. The old home screen is returned so that a test can
  // tell whether another one has taken its place.
  const { home, step } = openHome({ record: { stage: 20, gold: 100, power: 10, ...record } });
  const node = new Node();
  home.node.add(node);
  const panel = node.getOrAdd(PanelCheat);
  for (const [name, text] of Object.entries(fields)) (panel[name as keyof PanelCheat] as EditBox).text = text;
  panel.onBtnClicked(button);
  step(3);
  return home;
}
const progress = () => {
  const { stage, passStage, gold, power, propertys, propertys_sub, loginRewardDay, loginRewardWeek } = TData.LastData;
  return { stage, passStage, gold, power, propertys, propertys_sub, loginRewardDay, loginRewardWeek };
};

test('"Sure" in the cheat panel without an edit changes only the last passed stage, and restarts the home screen', () => {
  const record = { passStage: 25, propertys: { 1: 12 }, cur_sub: 3, list_sub: [3], propertys_sub: { 3: 7 } };
  const home = press(record, {}, SURE);
  // The last passed stage becomes 20 - 1 = 19, although 25 was saved.
  expect(progress()).toMatchObject({ stage: 20, passStage: 19, gold: 100, power: 10, propertys: { 1: 12 } });
  expect([progress().propertys_sub[3], GValue.HomeUI === home, GValue.playerScale]).toEqual([7, false, 1]);
});

// Stage 9999 is refused, yet 9999 - 1 = 9998 is kept as the last passed stage. With "1.5", the
// saved 25 stays, unlike in the test above, where an untouched field leads to 19.
test.each<[what: string, fields: Partial<Record<keyof PanelCheat, string>>, result: object]>([
  [
    'a stage that does not exist, but sets the last passed stage',
    { levelInput: '9999' },
    { stage: 20, passStage: 9998 },
  ],
  [
    'text that is not a whole number',
    { goldInput: '12a', energyInput: '', levelInput: '1.5' },
    { gold: 100, power: 10, stage: 20, passStage: 25 },
  ],
  ['a negative amount', { goldInput: '-5' }, { gold: 0 }],
  ['a level above the maximum', { mainInput: '99999999' }, { propertys: { 1: 'most' } }],
  ['a weapon that does not exist', { subIdInput: '99', subLvInput: '5' }, { propertys_sub: {} }],
])('the cheat panel ignores or corrects %s', (_what, fields, result) => {
  press({ passStage: 25 }, fields, SURE);
  // The maximum level is read only after the panel was used, because the rows are created before
  // any test has opened the game. The quotes are replaced too, so that a number results.
  const text = JSON.stringify(result).replace('"most"', String(GConfig.MaxMainLevel));
  expect(progress()).toMatchObject(JSON.parse(text));
});

test('the cheat panel refuses a scale of 0, and saves the level of a second weapon at once', () => {
  press({}, { scaleInput: '0', subIdInput: '2', subLvInput: '9' }, SURE);
  expect([GValue.playerScale, stored().propertys_sub]).toEqual([1, { 2: 9 }]);
  press({}, { scaleInput: '1.5' }, SURE);
  expect(GValue.playerScale).toBe(1.5);
  // The scale lies in the shared `GValue` and would otherwise carry over.
  GValue.playerScale = 1;
});

// A claimed gift moves the calendar on: day 7 of week 2 becomes day 1 of week 3, and day 0 becomes
// day 1. An unclaimed day 3 stays, and in all three rows the gift counts as unclaimed afterwards.
test.each([
  [7, 2, 1, [1, 3]],
  [0, 1, 1, [1, 1]],
  [3, 1, 0, [3, 1]],
])(
  '"Next day" in the cheat panel: day %i of week %i (gift claimed: %i) becomes [day, week] %j',
  (loginRewardDay, loginRewardWeek, isLoginRewardCollected, after) => {
    press({ loginRewardDay, loginRewardWeek, isLoginRewardCollected }, {}, NEXT_DAY);
    const { loginRewardDay: day, loginRewardWeek: week } = progress();
    expect([day, week, TData.getIsLoginRewardCollected()]).toEqual([...after, 0]);
  },
);
