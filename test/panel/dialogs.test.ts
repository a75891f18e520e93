/*
 * Tests the confirm dialogs and the loading popup with empty picture atlases. Each test gets a new
 * engine and a new `Root_Canvas`, the node in which the popups are looked up. The tests open
 * popups through `GFunc`, press their buttons with real taps, and use `GValue.PanelCount` to check
 * that no popup is left or counted twice.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { type Engine, Node } from '../../src/engine';
import { PanelLoading } from '../../src/panel/PanelLoading';
import type { PanelModal } from '../../src/panel/PanelModal';
import { PanelShare } from '../../src/panel/PanelShare';
import { registerPanels } from '../../src/panel/register';
import { GFunc } from '../../src/services/GFunc';
import { makeAtlasFile } from '../support/pictures';
import { POPUP_TAP_DELAY, runSeconds, startHeadlessGame, tap } from '../support/run';

let run: Engine;
const cards = Object.fromEntries(
  ['panel/modal/package_panel', 'panel/modal/package_share', 'gameUI/package_gameui'].map((name) => [
    `resources/images/${name}.json`,
    makeAtlasFile({}),
  ]),
);

beforeEach(() => {
  run = startHeadlessGame({ files: cards });
  registerPanels();
  GValue.PanelCount = 0;
  GValue.Root_Canvas = new Node('canvas');
  Object.assign(GValue.Root_Canvas, { x: 360, y: 640 });
  run.scenes.root.add(GValue.Root_Canvas);
});

test.each([
  ['Hint', 'Hint', true, false],
  ['', '', true, false],
  ['1', '', false, false],
  ['2', '', false, false],
  ['0', '0', true, true],
])(
  'a dialog with the title "%s" shows "%s"; it has a cancel button: %s, stays open after "OK": %s',
  (title, shown, cancels, stays) => {
    let dialog!: PanelModal;
    const [sure, cancel] = [vi.fn(), vi.fn()];
    GFunc.createPrefabByName('PanelModal', GValue.Root_Canvas, (panel) => {
      dialog = panel!;
      // The first call hides the cancel button, so the second one must set up the dialog
      // completely anew instead of relying on its initial state.
      dialog.create('1', 'earlier');
      dialog.create(title, 'Again?', sure, cancel);
    });
    runSeconds(run, POPUP_TAP_DELAY);
    // Without a cancel button, the other button moves to the middle, at x = 0.
    expect([dialog.l_title.text, dialog.n_btn_cancle.active, dialog.n_btn_sure.x === 0]).toEqual([
      shown,
      cancels,
      !cancels,
    ]);

    // A double tap must call the callback once, whether the dialog closes or stays open.
    tap(run, dialog.n_btn_sure);
    tap(run, dialog.n_btn_sure);
    expect([sure.mock.calls.length, dialog.isValid]).toEqual([1, stays]);

    if (!stays) return;
    // This pause keeps the tap on "Cancel" from counting as part of the double tap before it.
    runSeconds(run, 0.3);
    tap(run, dialog.n_btn_cancle);
    expect([cancel.mock.calls.length, dialog.isValid, GValue.PanelCount]).toEqual([1, false, 0]);
  },
);

test('opening the confirm dialog a second time replaces its text and callbacks, and "Cancel" closes it', () => {
  // `first` serves as both old callbacks, so a call of either one would be noticed.
  const [first, again, given] = [vi.fn(), vi.fn(), vi.fn()];
  GFunc.showModal('', 'one', first, first);
  GFunc.showModal('', 'two', again, given);
  runSeconds(run, POPUP_TAP_DELAY);
  // `more` is undefined only if the second request has reused the open dialog.
  const [dialog, more] = GValue.Root_Canvas.getAllInSubtree(PanelShare);
  expect([more, dialog!.l_content.text, GValue.PanelCount]).toEqual([undefined, 'two', 1]);

  tap(run, dialog!.n_btn_cancle);
  expect([first, again, given].map((fn) => fn.mock.calls.length)).toEqual([0, 0, 1]);
  expect(GValue.PanelCount).toBe(0);
});

test('hideLoading removes the loading popup, even if it has not opened yet', () => {
  const open = () => [GValue.Root_Canvas.getAllInSubtree(PanelLoading).length, GValue.PanelCount];
  // The request is withdrawn before any frame has run, so the popup must not appear later.
  GFunc.showLoading();
  GFunc.hideLoading();
  runSeconds(run, 0.1);
  expect(open()).toEqual([0, 0]);

  // Two requests give one popup, and the single `hideLoading` below is enough to remove it:
  // requests are not counted.
  GFunc.showLoading();
  GFunc.showLoading();
  runSeconds(run, 0.1);
  expect(open()).toEqual([1, 1]);

  GFunc.hideLoading();
  runSeconds(run, 0.1);
  expect(open()).toEqual([0, 0]);
});
