/** The stage map, the change to a newer build of the game, and the developers' stage picker. */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigLevelData } from '../../src/config/records/stages';
import { Component, type Engine, Node, registerComponent } from '../../src/engine';
import { finalError } from '../../src/engine/resources/errors';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { Test } from '../../src/services/Test';
import { startHeadlessGame } from '../support/run';

let engine: Engine;
beforeEach(() => {
  engine = startHeadlessGame();
  GValue.Root_Canvas = new Node('canvas');
  engine.scenes.root.add(GValue.Root_Canvas);
});

test('the result screen does not wait for the stage map if the map has not loaded', () => {
  const [passed, opened] = [vi.fn(), vi.fn()];
  // Without a prefab, the call with true runs its callback at once so the flow goes on, while the
  // call with false leaves its callback alone.
  GValue.pf_mainmapui = null;
  GFunc.popup_mainmap(true, passed);
  GFunc.popup_mainmap(false, opened);
  expect([passed.mock.calls.length, opened.mock.calls.length]).toEqual([1, 0]);

  const init = vi.fn();
  registerComponent(
    'MainMapUI',
    class MainMapUI extends Component {
      init = init;
    },
  );
  const build = () => {
    const node = new Node('MainMapUI');
    node.getOrAdd('MainMapUI');
    return node;
  };
  GValue.pf_mainmapui = { name: 'MainMapUI', instantiate: build };
  GFunc.popup_mainmap(true, passed);
  expect(init).toHaveBeenCalledExactlyOnceWith(true, passed);
  expect(GValue.Root_Canvas.children).toHaveLength(1);

  // With images missing, the result is the same as without a prefab: the callback runs at once and
  // the canvas keeps its single child from before.
  vi.spyOn(engine.assets, 'hasAllImages').mockReturnValue(false);
  const alsoPassed = vi.fn();
  GFunc.popup_mainmap(true, alsoPassed);
  expect([alsoPassed.mock.calls.length, GValue.Root_Canvas.children.length]).toEqual([1, 1]);
});

test('the stage map does not open if another popup has opened while its images were loading', () => {
  const build = vi.fn(() => new Node('MainMapUI'));
  GValue.pf_mainmapui = { name: 'MainMapUI', instantiate: build };
  vi.spyOn(engine.assets, 'hasAllImages').mockReturnValue(false);
  const come: (() => void)[] = [];
  // The mock keeps the completion instead of calling it, so the test decides when the loading
  // ends.
  vi.spyOn(engine.assets, 'load').mockImplementation((_kind, _path, done) => {
    come.push(() => done(null, {} as never));
  });
  GFunc.popup_mainmap();
  // Counts as another popup opened during the loading. It is taken back below because `GValue` is
  // shared by the tests.
  GValue.PanelCount++;
  come[0]!();
  GValue.PanelCount--;
  expect([come.length, build.mock.calls.length]).toEqual([1, 0]);
});

test.each([false, true])(
  'if an image is missing, the page changes to a newer build, but not during a stage (in a stage: %s)',
  (isInGame) => {
    const renew = vi.spyOn(engine.app, 'reloadIfOutdated');
    vi.spyOn(engine.assets, 'hasAllImages').mockReturnValue(false);
    // Fails synchronously with a final error, so the check for a newer build has already happened
    // when `whenImagesLoaded` returns.
    vi.spyOn(engine.assets, 'load').mockImplementation((_kind, _path, done) => done(finalError('map', 'gone'), null));
    GValue.IsInGame = isInGame;
    GFunc.whenImagesLoaded(['map'], () => {});
    GValue.IsInGame = false;
    expect(renew).toHaveBeenCalledTimes(isInGame ? 0 : 1);
  },
);

test('a second weapon on trial is still there after the change to a newer build, but only once', () => {
  vi.spyOn(engine.app, 'reloadIfOutdated').mockReturnValue(true);
  // Setting the weapon to 0 imitates the fresh page. The first round stores 4 and gets it back;
  // the second stores nothing and finds 0, so the stored weapon was used up by the first.
  const found = [4, 0].map((weapon) => {
    GValue.ArmsSub_TryFinish = weapon;
    if (weapon > 0) GFunc.reloadIfOutdated();
    GValue.ArmsSub_TryFinish = 0;
    GFunc.continueTrialAfterReload();
    return GValue.ArmsSub_TryFinish;
  });
  GValue.ArmsSub_TryFinish = 0;
  expect(found).toEqual([4, 0]);
});

test('the stage picker starts the stage that was typed, and refuses a stage that does not exist', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const gameStart = vi.fn();
  // The picker needs only `gameStart` from the world here.
  GValue.EntityWorld = { gameStart } as never;
  GConfig.LevelDict[43] = Object.assign(new ConfigLevelData(), { level: 43 });
  TData.ThemeId = 43;
  const picker = new Node('picker');
  // This name hides the `test` function of vitest inside this body.
  const test = picker.getOrAdd(Test);
  const box = test.theme;
  engine.scenes.root.add(picker);
  expect(box.text).toBe('43');

  // Empty text, text without a number and a stage missing from the tables each log one error. No
  // stage starts and the picker stays open.
  for (const text of ['', 'x', '9999']) {
    box.text = text;
    test.onBtnClicked();
  }
  expect([gameStart.mock.calls, picker.active, error.mock.calls.length]).toEqual([[], true, 3]);

  // The leading digits count, so '43rd' starts stage 43, and the picker then hides itself.
  box.text = '43rd';
  test.onBtnClicked();
  expect([gameStart.mock.calls, picker.active]).toEqual([[[43]], false]);
});
