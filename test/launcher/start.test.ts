/*
 * Starts the game from the `Launcher` scene in a headless engine and checks the way to the `Game`
 * scene: tables, login, progress display, popup images and reports. `open()` builds the engine
 * from a saved record and a function that answers requests, while `read()` supplies the files and
 * fails as often as `failures` says. A stub `Game` scene counts its openings in `games`, which
 * tells the tests whether the start has finished. `GValue`, `GConfig` and `settings` are shared by
 * the tests, so the hooks reset the values that would otherwise carry over.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Enum_Channel, Enum_EnvironmentType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { DWType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { definePrefab, defineScene, type Engine, Label, Node, Sprite } from '../../src/engine';
import { Loader } from '../../src/engine/resources/loader';
import type { Headless } from '../../src/engine/types';
import { registerLauncher } from '../../src/launcher/register';
import { PanelModal } from '../../src/panel/PanelModal';
import { registerPanels } from '../../src/panel/register';
import type { PlatformAdapter } from '../../src/platform/adapter';
import { adapters, GSDK } from '../../src/platform/GSDK';
import { TData } from '../../src/save/TData';
import { TestServer } from '../../tools/testServer';
import { stepUntil } from '../support/engine';
import { waitUntil } from '../support/network';
import { makeAtlasFile } from '../support/pictures';
import { runSeconds, startHeadlessGame } from '../support/run';
import { readRealTable } from '../support/tables';

let run: Engine;
let games: number;
/** Number of times that each file will still fail to load. */
let failures: Record<string, number>;

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  failures = {};
  games = 0;
  Object.assign(GValue, { Login_ErrorTimes: 1, MainShow: false, ArmsSub_TryFinish: 0 });
  GConfig.environment = Enum_EnvironmentType.Develop;
});
afterEach(() => {
  settings.server = '';
});

function read(path: string): Uint8Array | null {
  const left = failures[path] ?? 0;
  // Each request uses up one failure: with 2 stored, two reads throw and the third returns the
  // file. `Infinity - 1` is still `Infinity`, so such a file never loads.
  if (left > 0) {
    failures[path] = left - 1;
    throw new Error('no network');
  }
  if (path.includes('/panel/modal/')) return new TextEncoder().encode(JSON.stringify(makeAtlasFile({ bg: [10, 10] })));
  return path.startsWith('resources/config') ? readRealTable(path) : null;
}

/**
 * The record is stored as JSON under `LastData`; `more` adds further storage keys. One frame is
 * run at the end, so that callers can read the launcher's labels at once.
 */
function open(stored: object = {}, answer: Headless['answer'] = () => null, more: Record<string, string> = {}): void {
  run = startHeadlessGame({ read, answer, stored: { LastData: JSON.stringify(stored), ...more } });
  registerLauncher();
  registerPanels();
  definePrefab('prefab/ui/MainMapUI', [], () => {});
  defineScene('Game', [], () => {
    games++;
    return new Node('Game');
  });
  run.scenes.load('Launcher');
  run.step(1 / 60);
}

const launcher = () => run.scenes.root.child('Canvas/Launcher')!;
const textOf = (path: string) => launcher().child(path)?.get(Label)?.text;
/** Runs until "Game" is open, and returns all different texts that the loading percentage has shown. */
function percentages(seconds = 60): unknown[] {
  const seen = [textOf('data/label_tip')];
  for (let i = seconds * 60; i > 0 && games === 0; i--) {
    run.step(1 / 60);
    // After a change of scene there is no launcher node to read, so nothing is noted.
    const text = run.scenes.root.name === 'Launcher' ? textOf('data/label_tip') : undefined;
    if (text !== undefined && text !== seen.at(-1)) seen.push(text);
  }
  return seen;
}
const percent = (n: number) => `Resource Loading ${n}%`;

test('if the login response comes last, the percentage waits at 90 %, and the game data are then prepared once', () => {
  settings.server = 'https://example.org';
  const refresh = vi.spyOn(TData, 'newDayRefresh');
  // Only the response to `getConfig` is late, by 1 s, so at 0.9 s all else is done. The loop below
  // stops at the first frame with 100 %, when the refresh must have run once; later frames must
  // not repeat it.
  open({}, ({ url }) => ({ status: 200, text: '{}', afterMs: url.endsWith('getConfig') ? 1000 : 0 }));
  runSeconds(run, 0.9);
  expect(textOf('data/label_tip')).toBe(percent(90));
  for (let i = 0; textOf('data/label_tip') !== percent(100) && i < 60; i++) run.step(1 / 60);
  const before = refresh.mock.calls.length;
  run.step(1 / 60);
  runSeconds(run, 1);
  expect([before, refresh.mock.calls.length, games]).toEqual([1, 1, 1]);
});

test('the loading percentage rises with each table that is loaded, however often the table failed before', () => {
  const files = ['level', 'main', 'sub', 'moster', 'skill', 'suc', 'pause', 'boss_merge', 'sign'];
  const merged = 'global_advershare_share_guide_merge';
  // Each table fails a different number of times, from 1 for the merged one to 10 for `sign`, so
  // the tables arrive one after another and each step of the percentage can be seen.
  [merged, ...files].forEach((name, i) => {
    failures[`resources/config/${name}.json`] = i + 1;
  });
  open();
  // From 10 % on, each of the ten tables adds 9 points: 10 + 10 × 9 = 100.
  const expected = [10, 19, 28, 37, 46, 55, 64, 73, 82, 91, 100].map(percent);
  expect(percentages()).toEqual(['资源载入0%', ...expected]);
  expect(games).toBe(1);
});

test('a table that is loaded but cannot be read is requested again', () => {
  // Only the first call throws; later calls run the real method, so the start can finish once the
  // table is parsed again.
  const parse = vi.spyOn(GConfig, 'addLevelData').mockImplementationOnce(() => {
    throw new Error('a broken row');
  });
  open();
  runSeconds(run, 1);
  expect([parse.mock.calls.length > 1, games]).toEqual([true, 1]);
  parse.mockRestore();
});

// In stage 1 the saved stamina is replaced by 100 and the time of the offline gold is renewed; in
// stage 2 both saved values stay. The storage is checked too, because the result must also be
// saved.
test.each([
  [1, 100],
  [2, 7],
])('a player on stage %i who has saved 7 stamina starts with %i stamina', (stage, power) => {
  open({ stage, power: 7, time_offlineGoldGet: 5 });
  runSeconds(run, 1);
  expect(TData.getPower()).toBe(power);
  expect(TData.getTimeOfflineGoldGet() > 5).toBe(stage === 1);
  expect(JSON.parse(run.storage.get('LastData')!).power).toBe(power);
});

test('the start corrects an impossible stage, adds the weapons of earlier stages, and restores a lent weapon', () => {
  open({ stage: 9999 }, () => null, { lentWeapon: '4' });
  runSeconds(run, 1);
  expect([TData.getStage(), TData.hasListSub(DWType.Laser), GValue.ArmsSub_TryFinish]).toEqual([449, true, 4]);
});

test('a failed login is tried again after 1 s and 2 s more, then the game starts without the server', () => {
  settings.server = 'https://example.org';
  const asked: number[] = [];
  const reports: string[] = [];
  open({}, ({ url, body }) => {
    if (url.endsWith('/report')) reports.push(JSON.parse(body!).reportId);
    else asked.push(run?.clock.now() ?? 0);
    throw new Error('refused');
  });
  runSeconds(run, 2.9);
  expect(games).toBe(0);
  runSeconds(run, 0.5);
  expect(games).toBe(1);
  const [first] = asked;
  // Attempts fall on frames, so their distance from the first one is rounded to tenths of a
  // second: 1016 ms become 10.16, then 10, then 1. Waits of 1 s and 2 s give attempts at 0, 1 and
  // 3 s.
  expect(asked.map((at) => Math.round((at - first!) / 100) / 10)).toEqual([0, 1, 3]);
  expect(reports).not.toContain('04-00-7');
  expect(TData.timeStamp).toBe(0);
});

test('if the server never responds, the game starts without it after 18 s', () => {
  settings.server = 'https://example.org';
  // The response would take 60 s, so only the time limit can open the game between 17.9 s and 18.5
  // s.
  open({}, () => ({ status: 200, text: '{}', afterMs: 60_000 }));
  runSeconds(run, 17.9);
  expect(games).toBe(0);
  runSeconds(run, 0.6);
  expect(games).toBe(1);
});

test('after 40 s a dialog offers a new start; from the second dialog on, stored files are deleted, too', () => {
  GConfig.environment = Enum_EnvironmentType.Publish;
  failures['resources/config/pause.json'] = Number.POSITIVE_INFINITY;
  const report = vi.spyOn(GSDK, 'sendGameErr');
  const clear = vi.spyOn(GSDK, 'clearStorage');
  open();
  const dialog = () => launcher().getAllInSubtree(PanelModal)[0];
  // The table never loads, so both starts end in the dialog. Its "sure" button reports an error
  // each time but clears the storage only the second time: the counts are [1, 0], then [2, 1]. A
  // new launcher node proves that the scene was started again.
  for (const cleared of [0, 1]) {
    runSeconds(run, 39.8);
    expect(dialog()).toBeUndefined();
    runSeconds(run, 0.4);
    expect(dialog()!.l_title.text).toBe('Hint');
    const old = launcher();
    dialog()!.onBtnSureClicked();
    runSeconds(run, 0.05);
    expect(launcher()).not.toBe(old);
    expect([report.mock.calls.length, clear.mock.calls.length]).toEqual([cleared + 1, cleared]);
  }
  // `read()` looks this variable up for each request, so the third start finds no failures left.
  failures = {};
  runSeconds(run, 6);
  expect(games).toBe(1);
});

test('the progress bar is 5 % ahead of the loading scene, and never goes back', () => {
  open();
  failures['resources/config/level.json'] = 0;
  failures['resources/config/push.json'] = 3;
  const needs = ['config/level', 'config/push'].map((path) => ({ kind: 'json', path }) as const);
  // This must follow `open()`, which defines its own `Game` scene. The launcher itself loads
  // `config/level`, so one of the two needs is met early, while the failures of `config/push` hold
  // the bar there.
  defineScene('Game', needs, () => {
    games++;
    return new Node('Game');
  });
  const seen: unknown[] = [];
  const stepAndNotePercentage = () => {
    run.step(1 / 60);
    if (run.scenes.root.name !== 'Launcher' || !launcher().child('scene')!.active) return;
    const percent = Number.parseInt(String(textOf('scene/label_load')), 10);
    expect(launcher().child('scene/pro1')!.get(Sprite)!.fill.range).toBe(percent / 100);
    if (seen.at(-1) !== percent) seen.push(percent);
  };
  stepUntil(() => games > 0, stepAndNotePercentage);
  // One need of two is 50 %, and the lead of 5 makes it 55. The bar ends at 100, not 105. A step
  // back would appear as an additional number.
  expect(seen).toEqual([0, 55, 100]);
});

test.each([
  ['a daily gift', {}, ['images/loginReward/package_loginreward']],
  ['offline gold', { loginRewardWeek: 5, time_offlineGoldGet: 1 }, ['images/offline/package_offline']],
  ['no popup', { loginRewardWeek: 5 }, []],
])(
  'images of the first popup load when all else for the home screen has loaded, not earlier: %s',
  (_what, record, atlases) => {
    const load = vi.spyOn(Loader.prototype, 'load').mockClear();
    const popupAtlases = () =>
      load.mock.calls.flatMap(([kind, path]) => (kind === 'atlas' && /loginReward|offline/.test(path) ? path : []));
    open({ stage: 4, passStage: 3, ...record });
    // While this file still fails, the home screen is incomplete and no popup image may be
    // requested. At 0 failures left, its next attempt succeeds and the images may follow.
    const lastFile = 'resources/config/push.json';
    failures[lastFile] = 3;
    defineScene('Game', [{ kind: 'json', path: 'config/push' }], () => {
      games++;
      return new Node('Game');
    });
    stepUntil(
      () => failures[lastFile] === 0,
      () => {
        expect(popupAtlases()).toEqual([]);
        run.step(1 / 60);
      },
    );
    stepUntil(() => games > 0);
    expect(popupAtlases()).toEqual(atlases);
  },
);

test.each([
  ['waits for the images of the tutorial until it is over', [1, 2], false],
  ['no longer waits for the images of the tutorial when it is over', [1, 2, 3, 4], true],
])("a returning player's home screen %s", (_what, finishedSteps, isLate) => {
  const setNeededImages = vi.spyOn(Loader.prototype, 'setNeededImages').mockClear();
  open({ stage: 3, list_guide: finishedSteps });
  stepUntil(() => games > 0);
  // A missing options object or a missing `except` counts as an empty list, which means that the
  // home screen waits for the tutorial images. If they are listed, it opens without them.
  const [, { except = [] } = {}] = setNeededImages.mock.calls[0]!;
  expect(except.includes('images/guideUI/package_guideui')).toBe(isLate);
});

test.each([
  [1, true],
  [2, false],
])(
  'on a mini-game platform the game logs in, and most tables come from the program (player in stage %i)',
  async (stage, isNew) => {
    const calls: string[] = [];
    class Adapter {
      initLogin = (done: (code: string) => void) => done('code');
    }
    const passOn = {
      // The adapter's own members are returned as they are; any other name yields a function that
      // notes this name in `calls`. The game can thus call platform methods that `Adapter` does
      // not define.
      get: (target: object, name: string) => Reflect.get(target, name) ?? (() => void calls.push(name)),
    };
    // An arrow function can't be called with `new`. The object returned here takes the place of
    // the newly created one.
    adapters.set(Enum_Channel.WeiXin, function create() {
      return new Proxy(new Adapter(), passOn);
    } as unknown as new () => PlatformAdapter);
    GConfig.environment = Enum_EnvironmentType.Publish;
    GConfig.channel = Enum_Channel.WeiXin;
    const load = vi.spyOn(Loader.prototype, 'load').mockClear();
    open({ stage });
    await waitUntil(run, () => games === 1);
    const files = load.mock.calls.filter(([kind]) => kind === 'json').map(([, path]) => path);
    expect(files).toEqual(['config/moster', 'config/pause']);
    expect([TData.isNewPlayer, TData.isOldPlayer, run.storage.get('oldPlayer')]).toEqual([isNew, 1, '1']);
    expect(calls).toContain('initGame');
    // for new players, a video is only loaded in the first stage
    expect(calls.includes('preLoadAdver')).toBe(!isNew);
    // `beforeEach` resets the environment but neither the channel nor the adapter, so later tests
    // would still run on the mini-game platform.
    GConfig.channel = Enum_Channel.Local;
    GSDK.gameSdk = null;
  },
);

let server: TestServer;
beforeAll(async () => {
  server = await new TestServer().listen();
});
afterAll(() => server.close());

test('the first start sends a report for each loading step, in order; the second start reports only the login', async () => {
  settings.server = server.url;
  server.rows = { global: [{ id: '8', ver: '300' }] };
  let sent: string[] = [];
  const start = async (stored: Record<string, string>) => {
    sent = [];
    open({ stage: 3 }, 'network', stored);
    await waitUntil(run, () => games === 1);
    return run.storage.get('loadingReport')!;
  };
  // The mock needs the real function, or it would call itself. Noting reports as they are
  // serialized makes their order independent of when they reach the server.
  const post = JSON.stringify;
  vi.spyOn(JSON, 'stringify').mockImplementation((value, ...more) => {
    if (value?.reportId) sent.push(value.reportId);
    return post(value, ...(more as []));
  });
  const loadingReport = await start({});
  expect(sent.slice(0, 4)).toEqual(['04-00-1', '04-00-6', '01', '04-00-4']);
  // These two reports may come in either order, so they are sorted first.
  expect(sent.slice(4, 6).sort()).toEqual(['04-00-5', '04-00-7']);
  expect(sent.slice(6)).toEqual(['04-00-8', '04-00-9']);
  expect(GConfig.MaxLevel).toBe(300);
  // If `games` stayed 1, the next `waitUntil` would end before the second start is complete.
  games = 0;
  await start({ loadingReport });
  expect(sent).toEqual(['01']);
  // Eight reports come from the first start and one from the second.
  await waitUntil(run, () => server.reports.length === 9);
  expect(server.invalidRequests).toEqual([]);
});
