import { afterEach, expect, test, vi } from 'vitest';
import { Button, Label, Node, Sprite } from '../../../src/engine';
import { QuilloGameCollectionData } from '../../../src/promotion/collection/QuilloGameCollectionData';
import { Quillo } from '../../../src/promotion/Quillo';
import { QuilloBoxManager } from '../../../src/promotion/QuilloBoxManager';
import { QuilloData } from '../../../src/promotion/QuilloData';
import { item } from '../support';
import { openStage, type Stage } from './stage';

afterEach(() => {
  QuilloBoxManager.referrerInfo = {};
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const seen = async (stage: Stage, location: number) => {
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  return stage.seen(location);
};

/** Pictures come when the test calls them by name. */
function pictures({ run }: Stage): Record<string, () => void> {
  const come: Record<string, () => void> = {};
  vi.spyOn(run.assets, 'picture').mockImplementation((url, done) => {
    come[url] = () => done(null, { name: url, width: 1, height: 1 } as never);
  });
  return come;
}

const section = (typeName: string, count: number) => ({
  type: 5,
  typeName,
  sequence: 1,
  contentBos: Array.from({ length: count }, (_, i) => item(`${typeName}${i + 1}`, { title: typeName })),
});

test('before a jump the page stands until the jump has ended; without its picture the jump comes all the same', async () => {
  const stage = await openStage(2);
  Quillo.init('own');
  const picture = vi.spyOn(stage.run.assets, 'picture');
  const state = vi.fn();
  Quillo.registerGamePageCall(state);
  Quillo.registerCancelCallback(stage.host);
  const [game, other] = QuilloData.moreDatas;
  const jumps = () => stage.wx.calls.filter(({ name }) => name === 'navigateToMiniProgram').length;
  picture.mockImplementation((_url, done) => done(null, { name: 'a', width: 1, height: 1 } as never));
  Object.assign(game!, { jumpShowPage: 1, newPush: 'https://a.example/big.png', locationIndex: 5 });
  const below = vi.fn();
  const button = Object.assign(new Node(), { width: 100, height: 100 });
  button.getOrAdd(Button).onClick(below, stage);
  stage.host.add(button);
  const tap = () => {
    for (const phase of ['start', 'end'] as const) stage.run.touch(phase, 0, 360, 640);
  };
  tap();
  QuilloData.startOtherGame(game!);
  await stage.seconds(0.2);
  tap();
  await stage.seconds(0.1);
  expect(below).toHaveBeenCalledTimes(1);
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

test('box: who came by themselves three times sees it; its cells and tags carry their places', async () => {
  const stage = await openStage(4);
  const load = vi.spyOn(stage.run.scenes, 'load').mockImplementation(() => {});
  const open = async () => {
    Quillo.createQuilloUI_Box(stage.host, { gameSceneName: 'Game' });
    await stage.seconds(0.2);
    const rows = stage.host.getAllInSubtree(Label).length;
    stage.host.destroyChildren();
    return [rows, load.mock.calls.length, stage.wx.stored.get('userType'), stage.wx.stored.get('inTimes')];
  };
  expect(await open()).toEqual([0, 1, '2', '1']);
  expect(await open()).toEqual([0, 2, '2', '2']);
  // two rows of two, two rows of three
  expect(await open()).toEqual([8, 2, '1', '3']);
});

test('a sender is remembered only from another game, and goes on into the log of the jump', async () => {
  const stage = await openStage(1);
  const query = { appid: 'sender', togame: 'g1' };
  QuilloBoxManager.wxOnShow({ scene: 1001, query });
  expect(QuilloBoxManager.referrerInfo).toEqual({});
  QuilloBoxManager.wxOnShow({ scene: 1037, query });
  const told = vi.fn();
  QuilloBoxManager.navigateToOtherGame(item('g1', { anChannelId: 3 }), told);
  await stage.seconds(0.1);
  expect(told).toHaveBeenCalledWith('success');
  const { given } = stage.wx.calls.at(-1)! as { given: { path: string; extraData: object } };
  expect([given.path, given.extraData]).toMatchObject(['?anChannelId=3', { togame: 'g1', orgAppid: 'sender' }]);
  expect(stage.logs.at(-1)).toMatchObject({
    logType: 'jump2app',
    orgAppid: 'sender',
    jumpAppid: 'g1',
    recommendType: 3,
  });
  // one that would replace who sent the player is not made
  expect(QuilloBoxManager.navigateToOtherGame(item('g1', { miniGameArgs: '{"togame":1}' }), told)).toBe(false);
});

test('collection: banners turn and count by turn, icons when they are seen; a new opening counts anew', async () => {
  const stage = await openStage(1);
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
  const first = await seen(stage, 13);
  expect([first.includes('b1'), first.includes('x8'), first.includes('x9'), first.includes('far1')]).toEqual([
    true,
    true,
    false,
    false,
  ]);
  await stage.seconds(5.1);
  expect((await seen(stage, 13)).slice(first.length)).toEqual(['b2']);
  stage.click('2');
  await stage.seconds(0.1);
  await stage.seconds(0.2);
  expect(await seen(stage, 13)).toContain('kind1');
  stage.click('cross');
  expect(closed).toHaveBeenCalledWith(13);
  const before = (await seen(stage, 13)).length;
  Quillo.showQuilloGameCollectionPage(stage.host, stage.host);
  await stage.seconds(0.2);
  expect((await seen(stage, 13)).slice(before)).toEqual(['kind1', 'kind2', 'kind3', 'kind4']);
});

test.each([
  { how: 'a second tap comes before the picture', taps: 2, leaves: false },
  { how: 'its scene goes before the picture comes', taps: 1, leaves: true },
])('the page before a jump covers nothing for good, and the jump comes once: $how', async ({ taps, leaves }) => {
  const stage = await openStage(1);
  Quillo.init('own');
  const url = `https://a.example/${taps}.png`;
  const come = pictures(stage);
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
  if (leaves) root.destroyChildren();
  come[url]!();
  await stage.seconds(2);
  await stage.seconds(2);
  expect(root.child('gamePageParent')).toBeNull();
  expect(state.mock.lastCall).toEqual([0]);
  expect(stage.wx.asked('navigateToMiniProgram')).toHaveLength(1);
});

test('at the start the picture of the game wanted last shows; who wants none enters the game', async () => {
  const stage = await openStage(2);
  const come = pictures(stage);
  for (const id of ['g1', 'g2']) Object.assign(QuilloData.getDataFromAllGameObj(id)!, { newPush: id });
  const wanted = (togame: string) => ({ scene: 1037, query: { appid: 'sender', togame } });
  const customEnterGame = vi.fn();
  Quillo.createQuilloUI_ScreenPage(stage.host, { launch: wanted('g1'), customEnterGame });
  await stage.seconds(0.2);
  stage.wx.comeBack(wanted('g2'));
  come.g2!();
  come.g1!();
  expect(stage.find('Big').get(Sprite)!.frame?.name).toBe('g2');
  // a square picture on a high screen
  expect([stage.find('Big').width, stage.find('Big').height]).toEqual([1280, 1280]);
  expect(customEnterGame).not.toHaveBeenCalled();
  stage.host.destroyChildren();
  QuilloBoxManager.referrerInfo = {};
  Quillo.createQuilloUI_ScreenPage(stage.host, { customEnterGame });
  await stage.seconds(0.2);
  expect(customEnterGame).toHaveBeenCalledTimes(1);
});

test('box without any games: the player is judged all the same, the game is entered once, and no return counts', async () => {
  const stage = await openStage(0);
  const load = vi.spyOn(stage.run.scenes, 'load').mockImplementation(() => {});
  Quillo.createQuilloUI_Box(stage.host, { gameSceneName: 'Game' });
  await stage.seconds(0.2);
  stage.wx.comeBack();
  const told = stage.wx.calls.filter(({ name }) => name === 'tarnel').map(({ given }) => given);
  const actions = told.map((record) => (record as { actionNumber: number }).actionNumber);
  expect(actions).toEqual([1, 1006, 10, 4, 12]);
  expect([stage.wx.stored.get('userType'), load.mock.calls]).toEqual(['2', [['Game']]]);
});

test('collection: what nobody sees is not counted, and there is one page, however often it is asked for', async () => {
  const stage = await openStage(1);
  // each icon takes a frame of its own
  let time = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => {
    time += 13;
    return time;
  });
  const frames = async () => {
    for (let i = 0; i < 30; i++) await stage.seconds(1 / 60);
    return new Set((await seen(stage, 13)).map((id) => id.replace(/\d/, '')));
  };
  let come = () => {};
  Object.assign(QuilloGameCollectionData, {
    hotPageFixData: { 1: [] },
    hotPageData: [section('x', 8), section('y', 8), section('z', 8), section('far', 2)],
    gameClassifyPageData: [section('kind', 4)],
    initHotPageData: () => Promise.resolve(),
    initGameClassifyPageData: () =>
      new Promise<void>((resolve) => {
        come = resolve;
      }),
  });
  for (let i = 0; i < 2; i++) Quillo.showQuilloGameCollectionPage(stage.host, stage.host, { loadFrame: true });
  expect(await frames()).toEqual(new Set(['x', 'y', 'z']));
  expect(stage.host.children).toHaveLength(1);
  // the player has left the other tag before its games come
  stage.click('2');
  stage.click('1');
  come();
  expect(await frames()).not.toContain('kind');
  stage.click('2');
  expect(await frames()).toContain('kind');
});

test('carousel: a swipe turns its page and opens no game; a swipe that turns none lets it go on by itself', async () => {
  const stage = await openStage(1);
  Object.assign(QuilloGameCollectionData, {
    hotPageFixData: { 1: section('b', 3).contentBos },
    hotPageData: [],
    initHotPageData: () => Promise.resolve(),
  });
  const jump = vi.spyOn(QuilloData, 'startOtherGame').mockImplementation(() => {});
  Quillo.showQuilloGameCollectionPage(stage.host, stage.host);
  await stage.seconds(0.1);
  await stage.seconds(0.2);
  const { x, y } = stage.find('b1').toWorld({ x: 0, y: 0 });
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
  await swipe(60);
  expect(inFront()).toBe('b2');
  await stage.seconds(4.6);
  expect(inFront()).toBe('b3');
  expect(jump).not.toHaveBeenCalled();
  stage.run.touch('start', 0, x, y);
  stage.run.touch('end', 0, x, y);
  await stage.seconds(0.1);
  expect(jump.mock.lastCall![0].appid).toBe('b3');
});
