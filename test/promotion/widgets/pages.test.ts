/*
 * Plays through the larger pages: the landing page before a jump, the box of other games at
 * launch, the page shown at the start, and the game collection with its tabs and banner. The tests
 * replace image loading, scene loading or the jump itself, then move the clock and compare what is
 * on the stage with the calls and logs that went out. Several widgets keep their data in static
 * fields of shared classes, so a test fills those fields before it opens a page. Where the order
 * of events matters, a test holds back an image or a download and releases it by hand.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Button, Label, Node, Sprite } from '../../../src/engine';
import { QuilloGameCollectionData } from '../../../src/promotion/collection/QuilloGameCollectionData';
import { Quillo } from '../../../src/promotion/Quillo';
import { QuilloBoxManager } from '../../../src/promotion/QuilloBoxManager';
import { QuilloData } from '../../../src/promotion/QuilloData';
import { item } from '../support';
import { LOCATION, type Stage, startWithGames } from './stage';

afterEach(() => {
  // The sender of the player is kept in a static field and would otherwise reach the next test.
  // `restoreAllMocks` does not clear it, because it was assigned and not spied on.
  QuilloBoxManager.referrerInfo = {};
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/**
 * Returns everything logged for the location since the stage began, not just what is new. Callers
 * remember the earlier length and slice it off.
 */
const seen = async (stage: Stage, location: number) => {
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  return stage.seen(location);
};

/** Keeps images from loading. Returns for each requested address a function that lets the image load. */
function holdImages({ run }: Stage): Record<string, () => void> {
  // Keyed by address: if the same address is requested twice, the later callback replaces the
  // earlier one.
  const finishLoading: Record<string, () => void> = {};
  vi.spyOn(run.assets, 'loadImage').mockImplementation((url, done) => {
    finishLoading[url] = () => done(null, { name: url, width: 1, height: 1 } as never);
  });
  return finishLoading;
}

/**
 * The games are named after their section, so `section('x', 12)` holds x1 to x12 and a log entry
 * tells which section it came from.
 */
const section = (typeName: string, count: number) => ({
  type: 5,
  typeName,
  sequence: 1,
  contentBos: Array.from({ length: count }, (_, i) => item(`${typeName}${i + 1}`, { title: typeName })),
});

test('a landing page covers the game until the jump; if its image can not load, the jump follows without the page', async () => {
  const stage = await startWithGames(2);
  Quillo.init('own');
  const picture = vi.spyOn(stage.run.assets, 'loadImage');
  const state = vi.fn();
  Quillo.registerGamePageCall(state);
  Quillo.registerCancelCallback(stage.host);
  const [game, other] = QuilloData.moreDatas;
  // Counts the jumps that were asked of the platform since the start of the test, so the second
  // half expects 2 and not 1.
  const jumps = () => stage.wx.calls.filter(({ name }) => name === 'navigateToMiniProgram').length;
  picture.mockImplementation((_url, done) => done(null, { name: 'a', width: 1, height: 1 } as never));
  Object.assign(game!, { jumpShowPage: 1, newPush: 'https://a.example/big.png', locationIndex: 5 });
  const below = vi.fn();
  // The button lies in the middle of the view, exactly where `tap` touches the screen at 360, 640.
  const button = Object.assign(new Node(), { width: 100, height: 100 });
  button.getOrAdd(Button).onClick(below, stage);
  stage.host.add(button);
  const tap = () => {
    for (const phase of ['start', 'end'] as const) stage.run.touch(phase, 0, 360, 640);
  };
  // This tap proves that the button can be reached without the page. The second tap falls on the
  // open page, so the count must stay at 1.
  tap();
  QuilloData.startOtherGame(game!);
  await stage.seconds(0.2);
  tap();
  await stage.seconds(0.1);
  expect(below).toHaveBeenCalledTimes(1);
  // After 0.3 s the page has reported 1 for open, but the jump has not started. 1.6 s later it has
  // reported 0 and the jump has gone out.
  expect([state.mock.calls, jumps()]).toEqual([[[1]], 0]);
  await stage.seconds(1.6);
  expect([state.mock.calls, jumps()]).toEqual([[[1], [0]], 1]);

  picture.mockImplementation((_url, done) => done(new Error('lost') as never, null));
  Object.assign(other!, { jumpShowPage: 1, newPush: 'https://a.example/lost.png', locationIndex: 5 });
  QuilloData.startOtherGame(other!);
  await stage.seconds(0.2);
  expect(state.mock.lastCall).toEqual([0]);
  await stage.seconds(1.6);
  expect(jumps()).toBe(2);
});

test('a player who comes without an ad sees the box with other games from the third launch on', async () => {
  const stage = await startWithGames(4);
  // The scene is not really changed, so the host survives and the number of calls tells how often
  // our game was started.
  const load = vi.spyOn(stage.run.scenes, 'load').mockImplementation(() => {});
  const open = async () => {
    Quillo.createQuilloUI_Box(stage.host, { gameSceneName: 'Game' });
    await stage.seconds(0.2);
    // Without the box there are no labels, so 0 means that the player went straight on to the
    // game.
    const rows = stage.host.getAllInSubtree(Label).length;
    // Clears the box away, or the next launch would count its labels too.
    stage.host.destroyChildren();
    return [rows, load.mock.calls.length, stage.wx.stored.get('userType'), stage.wx.stored.get('inTimes')];
  };
  // The number of launches is stored as text. The first two load the game scene; at the third the
  // count of loads stays at 2, the box appears and the stored kind of player changes from '2' to
  // '1'.
  expect(await open()).toEqual([0, 1, '2', '1']);
  expect(await open()).toEqual([0, 2, '2', '2']);
  // four games in large cells, and the same four in small ones
  expect(await open()).toEqual([8, 2, '1', '3']);
});

test('the game that sent the player is stored only if it opened ours directly, and is logged with the next jump', async () => {
  const stage = await startWithGames(1);
  const query = { appid: 'sender', togame: 'g1' };
  QuilloBoxManager.wxOnShow({ scene: 1001, query });
  // Scene 1001 leaves the sender unset although the query names one; the same query with scene
  // 1037 stores it.
  expect(QuilloBoxManager.referrerInfo).toEqual({});
  QuilloBoxManager.wxOnShow({ scene: 1037, query });
  const told = vi.fn();
  QuilloBoxManager.navigateToOtherGame(item('g1', { anChannelId: 3 }), told);
  await stage.seconds(0.1);
  expect(told).toHaveBeenCalledWith('success');
  const { given } = stage.wx.calls.at(-1)! as { given: { path: string; extraData: object } };
  // The channel of the game travels in the path, and the stored sender in the extra data. The same
  // two values return in the log entry as `recommendType` and `orgAppid`.
  expect([given.path, given.extraData]).toMatchObject(['?anChannelId=3', { togame: 'g1', orgAppid: 'sender' }]);
  expect(stage.logs.at(-1)).toMatchObject({
    logType: 'jump2app',
    orgAppid: 'sender',
    jumpAppid: 'g1',
    recommendType: 3,
  });
  // there is no jump if `miniGameArgs` would replace the wanted game
  expect(QuilloBoxManager.navigateToOtherGame(item('g1', { miniGameArgs: '{"togame":1}' }), told)).toBe(false);
});

test('the game collection logs games when they come into view, and again after reopening', async () => {
  const stage = await startWithGames(1);
  // The data is put in place by hand and the init methods resolve at once, so nothing is
  // downloaded. `restoreAllMocks` does not undo these assignments, so a test of the collection
  // must set the fields it relies on.
  Object.assign(QuilloGameCollectionData, {
    hotPageFixData: { 1: section('b', 3).contentBos },
    hotPageData: [section('x', 12), section('y', 8), section('z', 8), section('far', 8)],
    gameClassifyPageData: [section('kind', 4)],
    initHotPageData: () => Promise.resolve(),
    initGameClassifyPageData: () => Promise.resolve(),
  });
  const closed = vi.fn();
  Quillo.registerFullScreenCloseAfterShow(closed);
  Quillo.showQuilloGameCollectionPage(stage.host, stage.host);
  await stage.seconds(0.1);
  await stage.seconds(0.2);
  const first = await seen(stage, LOCATION.collection);
  // x9 stays out although its section has twelve games, and far1 lies too low on the page to be in
  // view.
  expect([first.includes('b1'), first.includes('x8'), first.includes('x9'), first.includes('far1')]).toEqual([
    true,
    true,
    false,
    false,
  ]);
  await stage.seconds(5.1);
  // After 5 s the banner moves on to its second game. The other games are still in view and must
  // not be logged again.
  expect((await seen(stage, LOCATION.collection)).slice(first.length)).toEqual(['b2']);
  stage.click('2');
  await stage.seconds(0.1);
  await stage.seconds(0.2);
  expect(await seen(stage, LOCATION.collection)).toContain('kind1');
  stage.click('cross');
  expect(closed).toHaveBeenCalledWith(13);
  const before = (await seen(stage, LOCATION.collection)).length;
  Quillo.showQuilloGameCollectionPage(stage.host, stage.host);
  await stage.seconds(0.2);
  // The page opens again on the second tab, where the player closed it, so just the four games of
  // that tab are added.
  expect((await seen(stage, LOCATION.collection)).slice(before)).toEqual(['kind1', 'kind2', 'kind3', 'kind4']);
});

test.each([
  { how: 'the player taps again before its image has loaded', taps: 2, leaves: false },
  { how: 'its scene is destroyed before its image has loaded', taps: 1, leaves: true },
])('a landing page closes, and the jump follows only once, even if $how', async ({ taps, leaves }) => {
  const stage = await startWithGames(1);
  Quillo.init('own');
  // Each case needs its own address: an image that has loaded before could be served without a
  // request, and `holdImages` would then have nothing to release.
  const url = `https://a.example/${taps}.png`;
  const finishLoading = holdImages(stage);
  const state = vi.fn();
  Quillo.registerGamePageCall(state);
  Quillo.registerCancelCallback(stage.host);
  const [game] = QuilloData.moreDatas;
  Object.assign(game!, { jumpShowPage: 1, newPush: url, locationIndex: 5 });
  for (let i = 0; i < taps; i++) {
    QuilloData.startOtherGame(game!);
    await stage.seconds(0.3);
  }
  const { root } = stage.run.scenes;
  // The landing page goes away with the scene while its image is still on the way. The late
  // callback must still bring the jump, but no page.
  if (leaves) root.destroyChildren();
  finishLoading[url]!();
  await stage.seconds(2);
  await stage.seconds(2);
  expect(root.child('gamePageParent')).toBeNull();
  expect(state.mock.lastCall).toEqual([0]);
  // Two taps, or a destroyed page, must still lead to exactly one jump in the 4 s after the image
  // has loaded.
  expect(stage.wx.argumentsOf('navigateToMiniProgram')).toHaveLength(1);
});

test('at the start the landing page shows the game that was wanted last; if none is wanted, our game starts', async () => {
  const stage = await startWithGames(2);
  const finishLoading = holdImages(stage);
  // The id serves as the image address too, so `finishLoading` and the name of the shown frame can
  // be compared with the game directly.
  for (const id of ['g1', 'g2']) Object.assign(QuilloData.getDataFromAllGameObj(id)!, { newPush: id });
  const wanted = (togame: string) => ({ scene: 1037, query: { appid: 'sender', togame } });
  const customEnterGame = vi.fn();
  Quillo.createQuilloUI_ScreenPage(stage.host, { launch: wanted('g1'), customEnterGame });
  await stage.seconds(0.2);
  stage.wx.returnToGame(wanted('g2'));
  finishLoading.g2!();
  // The image of g1 arrives last although g2 has been wanted since. It must not replace the
  // picture of g2.
  finishLoading.g1!();
  expect(stage.find('Big').get(Sprite)!.frame?.name).toBe('g2');
  // the image is square, and must cover a view of 720 × 1280
  expect([stage.find('Big').width, stage.find('Big').height]).toEqual([1280, 1280]);
  expect(customEnterGame).not.toHaveBeenCalled();
  stage.host.destroyChildren();
  // Without a stored sender and without launch data no game is wanted, so the page must hand over
  // to `customEnterGame`.
  QuilloBoxManager.referrerInfo = {};
  Quillo.createQuilloUI_ScreenPage(stage.host, { customEnterGame });
  await stage.seconds(0.2);
  expect(customEnterGame).toHaveBeenCalledTimes(1);
});

test('if there are no games for the box, our game starts only once, and the kind of player is stored all the same', async () => {
  const stage = await startWithGames(0);
  const load = vi.spyOn(stage.run.scenes, 'load').mockImplementation(() => {});
  Quillo.createQuilloUI_Box(stage.host, { gameSceneName: 'Game' });
  await stage.seconds(0.2);
  // Returning to the game runs the show handlers once more, which must not load the scene a second
  // time.
  stage.wx.returnToGame();
  const told = stage.wx.calls.filter(({ name }) => name === 'tarnel').map(({ given }) => given);
  const actions = told.map((record) => (record as { actionNumber: number }).actionNumber);
  // The order of the records counts here, as well as the fact that none is sent twice.
  expect(actions).toEqual([1, 1006, 10, 4, 12]);
  expect([stage.wx.stored.get('userType'), load.mock.calls]).toEqual(['2', [['Game']]]);
});

test('the game collection is made only once, and does not log games in a hidden tab or outside the window', async () => {
  const stage = await startWithGames(1);
  // the clock moves on so far that only one icon is made in each frame
  let time = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => {
    time += 13;
    return time;
  });
  // Runs 30 frames, half a second, and reduces the logged ids to their sections. Just one digit is
  // removed, so sections here must stay below ten games: x12 would become x2.
  const frames = async () => {
    for (let i = 0; i < 30; i++) await stage.seconds(1 / 60);
    return new Set((await seen(stage, LOCATION.collection)).map((id) => id.replace(/\d/, '')));
  };
  let finishDownload = () => {};
  Object.assign(QuilloGameCollectionData, {
    hotPageFixData: { 1: [] },
    hotPageData: [section('x', 8), section('y', 8), section('z', 8), section('far', 2)],
    gameClassifyPageData: [section('kind', 4)],
    initHotPageData: () => Promise.resolve(),
    initGameClassifyPageData: () =>
      new Promise<void>((resolve) => {
        // Keeps the download open until the test calls `finishDownload`.
        finishDownload = resolve;
      }),
  });
  // The second call comes while the page is still being built frame by frame, and must not add
  // another page to the host.
  for (let i = 0; i < 2; i++) Quillo.showQuilloGameCollectionPage(stage.host, stage.host, { loadFrame: true });
  expect(await frames()).toEqual(new Set(['x', 'y', 'z']));
  expect(stage.host.children).toHaveLength(1);
  // the player leaves the second tab before its games have been downloaded
  stage.click('2');
  stage.click('1');
  finishDownload();
  // The log covers the whole test, so this shows that no game of the second tab was logged up to
  // now, even though its data has arrived.
  expect(await frames()).not.toContain('kind');
  stage.click('2');
  expect(await frames()).toContain('kind');
});

test('a swipe on the banner of the game collection shows the next game without opening it; the banner then goes on', async () => {
  const stage = await startWithGames(1);
  Object.assign(QuilloGameCollectionData, {
    hotPageFixData: { 1: section('b', 3).contentBos },
    hotPageData: [],
    initHotPageData: () => Promise.resolve(),
  });
  const jump = vi.spyOn(QuilloData, 'startOtherGame').mockImplementation(() => {});
  Quillo.showQuilloGameCollectionPage(stage.host, stage.host);
  await stage.seconds(0.1);
  await stage.seconds(0.2);
  // The centre of b1 is both the place where the finger goes down and the mark by which `inFront`
  // recognises the game that is showing.
  const { x, y } = stage.find('b1').toWorld({ x: 0, y: 0 });
  // Moves the finger in ten steps over one second, then waits another second for the banner to
  // settle. For -400 each step is 40 to the left.
  const swipe = async (way: number) => {
    stage.run.touch('start', 0, x, y);
    for (let i = 1; i <= 10; i++) {
      stage.run.touch('move', 0, x + (way * i) / 10, y);
      await stage.seconds(0.1);
    }
    stage.run.touch('end', 0, x + way, y);
    await stage.seconds(1);
  };
  const inFront = () => ['b1', 'b2', 'b3'].find((name) => Math.abs(stage.find(name).toWorld({ x: 0, y: 0 }).x - x) < 1);
  await swipe(-400);
  expect(inFront()).toBe('b2');
  // 60 is too short a way to turn the banner back, so b2 must stay in front.
  await swipe(60);
  expect(inFront()).toBe('b2');
  // Together with the second spent settling, 5.6 s have passed since the finger was lifted, which
  // is enough for the banner to move on by itself.
  await stage.seconds(4.6);
  expect(inFront()).toBe('b3');
  expect(jump).not.toHaveBeenCalled();
  // A touch without movement counts as a tap. It must open b3, the game now in front, and not the
  // one that was there at first.
  stage.run.touch('start', 0, x, y);
  stage.run.touch('end', 0, x, y);
  await stage.seconds(0.1);
  expect(jump.mock.lastCall![0].appid).toBe('b3');
});
