/*
 * Exercises the smaller widgets: the wall of games, the row of icons, the strip, the image banner
 * and two popups. A common theme is when a game counts as seen: it has to be in view for some
 * time, and a hidden host holds the log back. The tests therefore step the clock to just before
 * and just after the expected moment and compare the log at both points. For the popups they stand
 * in for the platform, catching its show and hide callbacks or the messages sent to the open data
 * context.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Quillo } from '../../../src/promotion/Quillo';
import { QuilloData } from '../../../src/promotion/QuilloData';
import { QuilloUI_Guess } from '../../../src/promotion/widgets/Guess';
import { QuilloCreateInviteFriendPlayGame } from '../../../src/promotion/widgets/InviteFriend';
import { QuilloCreateOffline } from '../../../src/promotion/widgets/Offline';
import { LOCATION, type Stage, startWithGames } from './stage';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const logged = async (stage: Stage, location: number) => {
  QuilloData.exposureLogMerge();
  await stage.seconds(0);
  return stage.seen(location);
};

test('the narrow wall of games logs eight of nine games at first, and the ninth when it scrolls into view', async () => {
  const stage = await startWithGames(9);
  Quillo.createQuilloUI_SmallMatrixWall(stage.host, { isVerticle: true });
  await stage.seconds(0.1);
  // After 0.1 s the games are on the stage but have not been in view long enough. At 0.7 s they
  // have.
  expect(await logged(stage, LOCATION.wall)).toEqual([]);
  await stage.seconds(0.6);
  expect((await logged(stage, LOCATION.wall)).length).toBe(8);
  // Nobody scrolls here: the wall moves by itself and brings the ninth game into view within 3 s.
  await stage.seconds(3);
  expect((await logged(stage, LOCATION.wall)).slice(8)).toEqual(['g9']);
});

test.each([
  [
    'wall of games',
    LOCATION.wall,
    (host: Stage['host']) => Quillo.createQuilloUI_SmallMatrixWall(host, { isVerticle: true }),
  ],
  ['row of small icons', LOCATION.guess, (host: Stage['host']) => Quillo.createQuilloUI_Guess(host, {})],
  ['strip at the lower edge', LOCATION.strip, (host: Stage['host']) => Quillo.createQuilloUI_Matrix(host, {})],
])('a %s that was hidden at first logs its games only when it shows again', async (_name, location, create) => {
  const stage = await startWithGames(3);
  create(stage.host);
  await stage.seconds(0.1);
  // The host is hidden after 0.1 s, before a game could be logged. The 5 s in hiding must not
  // count, so the log is still empty right after it shows again.
  stage.host.active = false;
  await stage.seconds(5);
  stage.host.active = true;
  expect(await logged(stage, location)).toEqual([]);
  await stage.seconds(3.5);
  // Sorted, because the widgets may log in different orders; what matters is that each of the
  // three games appears exactly once.
  expect((await logged(stage, location)).sort()).toEqual(['g1', 'g2', 'g3']);
});

test('the row of small icons logs each game only once when it comes into view, and hides icons outside', async () => {
  const stage = await startWithGames(12);
  Quillo.createQuilloUI_Guess(stage.host, { dataOrder: 2 });
  await stage.seconds(0.7);
  expect(await logged(stage, LOCATION.guess)).toEqual(['g12', 'g11', 'g10', 'g9']);
  const { view } = stage.find('host').getAllInSubtree(QuilloUI_Guess)[0]!.row;
  view.scrollTo(view.maxOffset);
  await stage.seconds(0.1);
  // Going back brings the first four icons into view a second time. They must not be logged again,
  // so 4 games at the start and 3 at the end make 7.
  view.scrollTo({ x: 0, y: 0 });
  await stage.seconds(0.1);
  const seen = await logged(stage, LOCATION.guess);
  expect([seen.slice(4).sort(), new Set(seen).size]).toEqual([['g1', 'g2', 'g3'], 7]);
  // a cell outside the window is hidden
  expect([stage.find('g12').active, stage.find('g1').active]).toEqual([true, false]);
});

test('the image banner shows the next game every 5 s, and logs the first game only when it shows again', async () => {
  const stage = await startWithGames(3);
  Quillo.createQuilloUI_GameBanner(stage.host, { isOffSwitch: true });
  await stage.seconds(5.2);
  // At 5.2 s the change is under way: g1 is leaving to the left while g2 is still coming in from
  // the right.
  expect([stage.find('g1').x < 0, stage.find('g2').x > 0]).toEqual([true, true]);
  await stage.seconds(0.3);
  // Once the movement has ended, the old picture is gone and g2 stands alone in the middle.
  expect(stage.find('ActionNode').children.map(({ name, x }) => [name, Math.round(x)])).toEqual([['g2', 0]]);
  expect(await logged(stage, LOCATION.banner)).toEqual(['g2']);
  // Time for two more changes, to g3 and back to g1, which is logged now for the first time.
  await stage.seconds(10);
  expect(await logged(stage, LOCATION.banner)).toEqual(['g2', 'g3', 'g1']);
  // the jump doesn't change the object in the list
  stage.click('g1');
  expect(QuilloData.gameBannerDatas[0]!.locationIndex).toBeUndefined();
});

test('the popup for returning players opens only if they were away for more than 8 s', async () => {
  const stage = await startWithGames(3);
  QuilloData.offlineBannerDatas = QuilloData.moreDatas;
  const callbacks: Record<string, () => void> = {};
  // The handlers must be in place before the popup is created, because it registers its callbacks
  // then. The test keeps these and calls them itself.
  Object.assign(stage.wx.offer, {
    onHide: (hide: () => void) => void Object.assign(callbacks, { hide }),
    onShow: (show: () => void) => void Object.assign(callbacks, { show }),
  });
  QuilloCreateOffline(stage.host);
  await stage.seconds(0.2);
  // With null the game shows without having been hidden before, as at its start; there is then no
  // time of leaving to count from.
  const comeBack = async (secondsAway: number | null) => {
    if (secondsAway !== null) callbacks.hide!();
    await stage.seconds(secondsAway ?? 0);
    callbacks.show!();
    await stage.seconds(0.1);
    return stage.find('bg').active;
  };
  // The three visits run one after another on the same popup. 5 s is below the limit of 8 s and 9
  // s is above it.
  expect([await comeBack(null), await comeBack(5), await comeBack(9)]).toEqual([false, false, true]);
  expect(await logged(stage, LOCATION.offline)).toEqual(['g1', 'g2', 'g3']);
  stage.click('cross');
  expect(stage.find('bg').active).toBe(false);
});

test('the popup that proposes a game can be closed after 3 s; without a game it closes at once', async () => {
  const stage = await startWithGames(1);
  const state = vi.fn();
  const postMessage = vi.fn();
  Object.assign(stage.wx.offer, { getOpenDataContext: () => ({ postMessage }) });
  const filter = vi.spyOn(QuilloData, 'getQuilloInviteGameFilterDatas');
  // Answers at once with a list, in place of the request for suitable games.
  filter.mockImplementation((done) => done(QuilloData.moreDatas));
  QuilloCreateInviteFriendPlayGame(stage.host, { uiStateCall: state });
  await stage.seconds(0.1);
  // The popup has reported 1 for open, while its close button stays hidden for the first 3 s.
  expect([state.mock.lastCall, stage.find('closeBtn').active]).toEqual([[1], false]);
  expect(postMessage.mock.lastCall![0]).toMatchObject({ gameName: 'Game 1', scaleNum: 1, playerContentWidth: 500 });
  await stage.seconds(3);
  stage.click('closeBtn');
  // Closing must tell the open data context as well, or the content drawn there would not learn
  // that the popup is gone.
  expect([state.mock.lastCall, postMessage.mock.lastCall![0].message]).toEqual([[0], 'closeQuilloOpen']);
  await stage.seconds(0.1);
  filter.mockImplementation((done) => done([]));
  QuilloCreateInviteFriendPlayGame(stage.host, { uiStateCall: state });
  await stage.seconds(0.1);
  // The first popup reported 1 and 0. The one without a game adds a single report and leaves no
  // node in the host.
  expect([state.mock.calls.length, stage.host.children.length]).toEqual([3, 0]);
});
