/*
 * Checks the popups that inform the player or ask for something: rating, consent, followers'
 * reward, update notice and leaderboard. Most tests open a popup over a fresh home screen, fetch
 * it with popup and press its buttons by their node paths. The reward popup is built on a bare
 * node instead, since only its reading of a parameter matters. Spies on GSDK, the console and the
 * ad shell record what leaves the game; they and the panel counter are reset after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { Node } from '../../src/engine';
import { onBtnRankClicked } from '../../src/home/buttons';
import { PanelOfficial } from '../../src/panel/notices/PanelOfficial';
import { PanelPrivacy } from '../../src/panel/notices/PanelPrivacy';
import { PanelRank } from '../../src/panel/notices/PanelRank';
import { PanelScore } from '../../src/panel/notices/PanelScore';
import { PanelUpdate } from '../../src/panel/notices/PanelUpdate';
import { GSDK } from '../../src/platform/GSDK';
import { GFunc } from '../../src/services/GFunc';
import type { Popups } from '../../src/services/popupTypes';
import { POPUP_TAP_DELAY } from '../support/run';
import { openHome, popup, startShell, stored } from './home';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  GValue.PanelCount = 0;
});

/**
 * The home screen comes first because the popup is attached to GValue.PanelParent. The wait
 * afterwards lets the popup accept taps. The caller gets the tools of the home screen, not the
 * popup.
 */
function open(name: keyof Popups) {
  const opened = openHome();
  GFunc.createPrefabByName(name, GValue.PanelParent);
  opened.runSeconds(POPUP_TAP_DELAY);
  return opened;
}

test('the rating popup fills as many stars as tapped, hides its hand at the first tap, and closes by its button', () => {
  const { tap, runSeconds } = open('PanelScore');
  const card = popup(PanelScore)!;
  // Turns the stars into a string of digits, so three filled stars read 11100.
  const filled = () => card.starArr.map(({ active }) => Number(active)).join('');
  const stars = card.node_star0.children;
  expect([filled(), card.node_star0.parent!.child('anim')]).toEqual(['00000', expect.anything()]);
  // The star at index 2 gives a score of 3 and fills itself and the two before it. A later tap on
  // the first star must empty the others again.
  tap(stars[2]!);
  expect([filled(), card.score, card.node_star0.parent!.child('anim')]).toEqual(['11100', 3, null]);
  tap(stars[0]!);
  expect(filled()).toBe('10000');
  // The last star was never filled; its scale must still have settled at 1 after a second.
  runSeconds(1);
  expect(stars[4]!.scaleX).toBe(1);
  tap(card.node.child('card/n_btn_sure')!);
  expect([card.isValid, GValue.PanelCount]).toEqual([false, 0]);
});

test('a double tap saves the consent and closes its popup once; without a server for the policies no page opens', () => {
  const { tap, runSeconds } = open('PanelPrivacy');
  const card = popup(PanelPrivacy)!;
  const closed = vi.fn();
  const visit = vi.spyOn(GSDK, 'openUrl').mockImplementation(() => {});
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  card.setCloseCall(closed);
  // Without a server for the policies the button logs one warning, opens no page and leaves the
  // popup open.
  tap(card.node.child('bg/btn_privacy')!);
  expect([visit.mock.calls.length, warn.mock.calls.length, card.isValid]).toEqual([0, 1, true]);
  runSeconds(0.4);
  const accept = card.node.child('bg/btn_accept')!;
  // The second tap hits a popup that is already closing. The callback must run once, with 100, and
  // the panel counter must end at 0 instead of dropping below it.
  tap(accept);
  tap(accept);
  expect([closed.mock.calls, stored().privacy, GValue.PanelCount]).toEqual([[[100]], 1, 0]);
});

// Entries are separated by # and read type*amount, with 1 for gold and 2 for stamina. In the
// second row the trailing 2 has no amount and must not overwrite the 30 read before it. A type
// with an empty amount counts as 0.
test.each([
  ['2*30', 30, 0],
  ['1*500#2*30#2', 30, 500],
  ['2*', 0, 0],
])('the popup for followers of the official account reads their reward from the parameter "%s"', (row, power, gold) => {
  openHome();
  GConfig.addGbData(Enum_Gb.officialEnter, row);
  const card = new Node().getOrAdd(PanelOfficial);
  card.init();
  expect([card.label_power.text, card.reward_gold]).toEqual([`${power}Strength`, gold]);
});

test('the box of the update notice is 60 higher than its text, and keeps its height without a text', () => {
  const heights = ['', 'one line', 'so many words that they need more than a single line of the paper box'].map(
    (text) => {
      GConfig.addGbData(Enum_Gb.UpdateTxt, text);
      open('PanelUpdate');
      const { node } = popup(PanelUpdate)!.txtLabel;
      // The first number is the margin of the box around its text, the second its full height.
      // With a text the margin must be 60, so a wrapped text makes the box taller; without one the
      // box keeps its 150.
      return [node.parent!.height - node.height, node.parent!.height];
    },
  );
  // The parameters are shared by the tests, so the long text is cleared again.
  GConfig.addGbData(Enum_Gb.UpdateTxt, '');
  expect(heights[0]![1]).toBe(150);
  expect(heights[1]![0]).toBe(60);
  expect(heights[2]![0]).toBe(60);
  expect(heights[2]![1]).toBeGreaterThan(heights[1]![1]!);
});

test('the leaderboard shows an ad banner until it closes, and stays open after a share', () => {
  const shell = startShell();
  const { home, step, tap, runSeconds } = openHome();
  const post = vi.spyOn(GSDK, 'postMessage');
  onBtnRankClicked(home);
  step(20);
  const card = popup(PanelRank)!;
  expect(shell.showBanner).toHaveBeenCalled();
  tap(card.node.child('bg/btn_share')!);
  expect(card.isValid).toBe(true);
  runSeconds(0.4);
  // Hiding calls from before are forgotten, so the count of 1 belongs to the closing alone.
  shell.hideBanner.mockClear();
  tap(card.node.child('bg/btn_close')!);
  // The first message ever posted must be 'close', which also means that the share before it
  // posted none.
  expect([card.isValid, shell.hideBanner.mock.calls.length, post.mock.calls[0]?.[0]]).toEqual([false, 1, 'close']);
});
