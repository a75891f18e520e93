import { afterEach, expect, test, vi } from 'vitest';
import { Quillo } from '../../../src/promotion/Quillo';
import { QuilloData } from '../../../src/promotion/QuilloData';
import { QuilloUI_Guess } from '../../../src/promotion/widgets/Guess';
import { QuilloCreateInviteFriendPlayGame } from '../../../src/promotion/widgets/InviteFriend';
import { QuilloCreateOffline } from '../../../src/promotion/widgets/Offline';
import { openStage, type Stage } from './stage';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const logged = async (stage: Stage, location: number) => {
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  return stage.seen(location);
};

test('narrow wall: eight of nine games count when it stands, the ninth as the sweep brings it in', async () => {
  const stage = await openStage(9);
  Quillo.createQuilloUI_SmallMatrixWall(stage.host, { isVerticle: true });
  await stage.seconds(0.1);
  expect(await logged(stage, 10)).toEqual([]);
  await stage.seconds(0.6);
  expect((await logged(stage, 10)).length).toBe(8);
  await stage.seconds(3);
  expect((await logged(stage, 10)).slice(8)).toEqual(['g9']);
});

test.each([
  ['wall', 10, (host: Stage['host']) => Quillo.createQuilloUI_SmallMatrixWall(host, { isVerticle: true })],
  ['strip of guesses', 4, (host: Stage['host']) => Quillo.createQuilloUI_Guess(host, {})],
  ['strip at the edge', 3, (host: Stage['host']) => Quillo.createQuilloUI_Matrix(host, {})],
])('a short %s that was hidden at first is counted when it is seen', async (_name, location, create) => {
  const stage = await openStage(3);
  create(stage.host);
  await stage.seconds(0.1);
  stage.host.active = false;
  await stage.seconds(5);
  stage.host.active = true;
  expect(await logged(stage, location)).toEqual([]);
  await stage.seconds(3.5);
  expect((await logged(stage, location)).sort()).toEqual(['g1', 'g2', 'g3']);
});

test('strip of guesses: dragged to its end at once, it counts what was seen, and each game once', async () => {
  const stage = await openStage(12);
  Quillo.createQuilloUI_Guess(stage.host, { dataOrder: 2 });
  await stage.seconds(0.7);
  expect(await logged(stage, 4)).toEqual(['g12', 'g11', 'g10', 'g9']);
  const { view } = stage.find('host').getAllInSubtree(QuilloUI_Guess)[0]!.lying;
  view.scrollTo(view.maxOffset);
  await stage.seconds(0.1);
  view.scrollTo({ x: 0, y: 0 });
  await stage.seconds(0.1);
  const seen = await logged(stage, 4);
  expect([seen.slice(4).sort(), new Set(seen).size]).toEqual([['g1', 'g2', 'g3'], 7]);
  // what lies outside keeps its room and is not drawn
  expect([stage.find('g12').active, stage.find('g1').active]).toEqual([true, false]);
});

test('image banner: the next game pushes the last one out; the first one counts when it comes round again', async () => {
  const stage = await openStage(3);
  Quillo.createQuilloUI_GameBanner(stage.host, { isOffSwitch: true });
  await stage.seconds(5.2);
  expect([stage.find('g1').x < 0, stage.find('g2').x > 0]).toEqual([true, true]);
  await stage.seconds(0.3);
  expect(stage.find('ActionNode').children.map(({ name, x }) => [name, Math.round(x)])).toEqual([['g2', 0]]);
  expect(await logged(stage, 6)).toEqual(['g2']);
  await stage.seconds(10);
  expect(await logged(stage, 6)).toEqual(['g2', 'g3', 'g1']);
  // its jump leaves the place of the shared record alone
  stage.click('g1');
  expect(QuilloData.gameBannerDatas[0]!.locationIndex).toBeUndefined();
});

test('return popup: only who was away for more than 8 s finds it open', async () => {
  const stage = await openStage(3);
  QuilloData.offlineBannerDatas = QuilloData.moreDatas;
  const heard: Record<string, () => void> = {};
  Object.assign(stage.wx.offer, {
    onHide: (hide: () => void) => void Object.assign(heard, { hide }),
    onShow: (show: () => void) => void Object.assign(heard, { show }),
  });
  QuilloCreateOffline(stage.host);
  await stage.seconds(0.2);
  const comeBack = async (away: number | null) => {
    if (away !== null) heard.hide!();
    await stage.seconds(away ?? 0);
    heard.show!();
    await stage.seconds(0.1);
    return stage.find('bg').active;
  };
  expect([await comeBack(null), await comeBack(5), await comeBack(9)]).toEqual([false, false, true]);
  expect(await logged(stage, 7)).toEqual(['g1', 'g2', 'g3']);
  stage.click('cross');
  expect(stage.find('bg').active).toBe(false);
});

test('invite card: proposes a game, can be closed after 3 s, and goes at once without one', async () => {
  const stage = await openStage(1);
  const state = vi.fn();
  const postMessage = vi.fn();
  Object.assign(stage.wx.offer, { getOpenDataContext: () => ({ postMessage }) });
  const filter = vi.spyOn(QuilloData, 'getQuilloInviteGameFilterDatas');
  filter.mockImplementation((done) => done(QuilloData.moreDatas));
  QuilloCreateInviteFriendPlayGame(stage.host, { uiStateCall: state });
  await stage.seconds(0.1);
  expect([state.mock.lastCall, stage.find('closeBtn').active]).toEqual([[1], false]);
  expect(postMessage.mock.lastCall![0]).toMatchObject({ gameName: 'Game 1', scaleNum: 1, playerContentWidth: 500 });
  await stage.seconds(3);
  stage.click('closeBtn');
  expect([state.mock.lastCall, postMessage.mock.lastCall![0].message]).toEqual([[0], 'closeQuilloOpen']);
  await stage.seconds(0.1);
  filter.mockImplementation((done) => done([]));
  QuilloCreateInviteFriendPlayGame(stage.host, { uiStateCall: state });
  await stage.seconds(0.1);
  expect([state.mock.calls.length, stage.host.children.length]).toEqual([3, 0]);
});
