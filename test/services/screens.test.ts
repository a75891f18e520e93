/** The stage map and the theme picker: what waits for them is let go, and nonsense is refused. */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigLevelData } from '../../src/config/records/stages';
import { Component, type Engine, Node, registerComponent } from '../../src/engine';
import { useless } from '../../src/engine/resources/errors';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { Test } from '../../src/services/Test';
import { startRun } from '../support/run';

let engine: Engine;
beforeEach(() => {
  engine = startRun();
  GValue.Root_Canvas = new Node('canvas');
  engine.scenes.root.add(GValue.Root_Canvas);
});

test('the result screen is not held up when the stage map is missing', () => {
  const [passed, opened] = [vi.fn(), vi.fn()];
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

  vi.spyOn(engine.assets, 'isWhole').mockReturnValue(false);
  const alsoPassed = vi.fn();
  GFunc.popup_mainmap(true, alsoPassed);
  expect([alsoPassed.mock.calls.length, GValue.Root_Canvas.children.length]).toEqual([1, 1]);
});

test('a map whose pictures come late does not open over a card that came first', () => {
  const build = vi.fn(() => new Node('MainMapUI'));
  GValue.pf_mainmapui = { name: 'MainMapUI', instantiate: build };
  vi.spyOn(engine.assets, 'isWhole').mockReturnValue(false);
  const come: (() => void)[] = [];
  vi.spyOn(engine.assets, 'load').mockImplementation((_kind, _path, done) => {
    come.push(() => done(null, {} as never));
  });
  GFunc.popup_mainmap(false);
  GValue.PanelCount++;
  come[0]!();
  GValue.PanelCount--;
  expect([come.length, build.mock.calls.length]).toEqual([1, 0]);
});

test.each([false, true])('a picture of a screen is gone: a newer game comes, but not into a stage (%s)', (isInGame) => {
  const renew = vi.spyOn(engine.app, 'renew');
  vi.spyOn(engine.assets, 'isWhole').mockReturnValue(false);
  vi.spyOn(engine.assets, 'load').mockImplementation((_kind, _path, done) => done(useless('map', 'gone'), null));
  GValue.IsInGame = isInGame;
  GFunc.with_pictures(['map'], () => {});
  GValue.IsInGame = false;
  expect(renew).toHaveBeenCalledTimes(isInGame ? 0 : 1);
});

test('a second weapon that was lent for a video is there in the newer game, once', () => {
  vi.spyOn(engine.app, 'renew').mockReturnValue(true);
  const found = [4, 0].map((weapon) => {
    GValue.ArmsSub_TryFinish = weapon;
    if (weapon > 0) GFunc.renew();
    GValue.ArmsSub_TryFinish = 0;
    GFunc.takeLent();
    return GValue.ArmsSub_TryFinish;
  });
  GValue.ArmsSub_TryFinish = 0;
  expect(found).toEqual([4, 0]);
});

test('the theme picker starts the level that was typed, and refuses a number without a level', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const gameStart = vi.fn();
  GValue.EntityWorld = { gameStart } as never;
  GConfig.LevelDict[43] = Object.assign(new ConfigLevelData(), { level: 43 });
  TData.ThemeId = 43;
  const picker = new Node('picker');
  const test = picker.getOrAdd(Test);
  const box = test.theme;
  engine.scenes.root.add(picker);
  expect(box.text).toBe('43');
  for (const text of ['', 'x', '9999']) {
    box.text = text;
    test.onBtnClicked();
  }
  expect([gameStart.mock.calls, picker.active, error.mock.calls.length]).toEqual([[], true, 3]);
  box.text = '43rd';
  test.onBtnClicked();
  expect([gameStart.mock.calls, picker.active]).toEqual([[[43]], false]);
});
