/*
 * Checks when `Quillo` makes widgets, what happens when a jump to another game is refused or has a
 * landing page, and how the game collection loads its pages. The factories of the widgets are
 * replaced by recorders, so a call to `Quillo` ends as an entry in `made` and builds nothing.
 * Requests and timers move on only while a test awaits `passTime`; what is in `made` before that
 * was made during the call itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gameListsResponse, gatewayResponse } from '../../sandbox/shared/games';
import { settings } from '../../src/common/settings';
import { Node } from '../../src/engine';
import { GameCollectionData } from '../../src/promotion/collection/QuilloGameCollectionData';
import { Quillo } from '../../src/promotion/Quillo';
import { BI_PAGE_TYPE, QuilloData } from '../../src/promotion/QuilloData';
import { factories } from '../../src/promotion/widgets';
import { startHeadlessGame } from '../support/run';
import { ids, item, passTime, preparePromotion } from './support';

const made: [name: string, parent: Node, options: Record<string, unknown>][] = [];

beforeEach(() => {
  made.length = 0;
  const names = ['Main', 'FloatBtn', 'MoreGame', 'FullScreen', 'FullScreen2', 'FullScreen3'] as const;
  for (const name of names)
    vi.spyOn(factories, `QuilloCreate${name}`).mockImplementation(
      (parent: Node, options?: object) => void made.push([name, parent, { ...options }]),
    );
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const madeWidgets = () => made.map(([name]) => name).join(' ');

test('widgets are made after the lists have loaded, in the order of the calls, and never during a call', async () => {
  const promotion = preparePromotion();
  const parent = new Node();
  // Comes before `init` and is dropped, not queued: Main is missing from the first three widgets.
  Quillo.createQuilloUI_Main(parent);
  Quillo.init('own');
  Quillo.createQuilloUI_MoreGame(parent);
  Quillo.createQuilloUI_FullScreenIcon(parent, { screenType: 0 });
  Quillo.createQuillo_FloatBtn(parent);

  await passTime(promotion);
  expect(madeWidgets()).toBe('MoreGame FullScreen FloatBtn');

  Quillo.createQuilloUI_Main(parent, { cancelType: 1 });
  // The lists are there already, but the widget still has to wait until the call has returned, so
  // callers see the same order in both cases.
  expect(made).toHaveLength(3);
  await passTime(promotion);
  expect(made[3]).toEqual(['Main', parent, { cancelType: 1 }]);

  // A full-screen icon without a type of its own uses this shared value. No widget belongs to 4,
  // so nothing is made and nothing fails.
  QuilloData.screenType = 4;
  Quillo.createQuilloUI_FullScreenIcon(parent);
  await passTime(promotion);
  expect(made).toHaveLength(4);
});

// The third row has valid lists, so only the channel can prevent the widgets.
test.each([
  ['the gateway fails', 500, 1002],
  ['the gateway switches the lists off', { info: { ...gameListsResponse().info, swith: 0 } }, 1002],
  ['the host may not show promoted games', gameListsResponse(), 11001],
])('no widget is made if %s', async (_why, reply, channel) => {
  const promotion = preparePromotion({ reply });
  // A failed request must end inside the promotion. The listener would catch a rejection that
  // nobody handles, both from `init` and from the widget requested afterwards.
  const unhandled = vi.fn();
  process.on('unhandledRejection', unhandled);
  Quillo.init('own', '', channel);
  await passTime(promotion);
  Quillo.createQuilloUI_Main(new Node());
  await passTime(promotion);
  process.off('unhandledRejection', unhandled);
  expect(made).toEqual([]);
  expect(unhandled).not.toHaveBeenCalled();
});

test('if the host refuses a jump, the page for its cancel type opens', async () => {
  const promotion = preparePromotion();
  promotion.wx.refuses.add('navigateToMiniProgram');
  Quillo.init('own');
  await passTime(promotion);

  const refuse = async (cancelType: number) => {
    QuilloData.startOtherGame(item('a'), null, null, cancelType);
    await passTime(promotion);
    await passTime(promotion);
  };

  // No node has been registered yet, so there is no parent for a page, and the refusal has no
  // visible effect.
  await refuse(2);
  expect(made).toEqual([]);

  const parent = new Node();
  const closed = () => {};
  Quillo.registerFullScreenCloseAfterShow(closed);
  Quillo.registerCancelCallback(parent);
  // Cancel type 2 leads to a full-screen page, which also gets the registered close callback; type
  // 0 leads to the list of more games, which does not.
  await refuse(2);
  await refuse(0);
  // The callback is kept by `Quillo` itself and would otherwise still be registered in the tests
  // that follow.
  Quillo.destroyFullScreenCloseCall();
  expect(made).toEqual([
    ['FullScreen2', parent, { isClose: false, cancelCallback: true, screenType: 2, closeAfterCall: closed }],
    ['MoreGame', parent, { isShowNow: true, cancelCallback: true }],
  ]);
});

test('the landing page opens under a node that still exists; without such a node the jump follows all the same', async () => {
  const promotion = preparePromotion();
  Quillo.init('own');
  await passTime(promotion);

  const open = vi.spyOn(factories, 'QuilloCreateScreenPage').mockImplementation(() => {});

  const [matrix, full] = [new Node(), new Node()];
  promotion.run.scenes.root.add(matrix);
  // This node is registered but destroyed at once, so it cannot carry the page.
  // `createQuilloUI_Matrix` makes the other one known, and the landing page opens there.
  Quillo.registerCancelCallback(full);
  full.destroy();
  Quillo.createQuilloUI_Matrix(matrix);

  const game = item('a', { jumpShowPage: 1, newPush: 'page.png', locationIndex: BI_PAGE_TYPE.MATRIX });
  QuilloData.startOtherGame(game);
  expect(open.mock.calls).toMatchObject([[matrix, { pageType: 2, gamePageData: game }]]);

  matrix.destroy();
  await passTime(promotion);
  QuilloData.startOtherGame(game);
  expect(open).toHaveBeenCalledTimes(1);
  // The jump without a page comes between 1.4 s and 1.6 s. It is the only one: the first call
  // opened its page, and the replaced page starts no jump.
  await passTime(promotion, 1.4);
  expect(promotion.wx.argumentsOf('navigateToMiniProgram')).toEqual([]);
  await passTime(promotion, 0.2);
  expect(promotion.wx.argumentsOf('navigateToMiniProgram')).toMatchObject([{ appId: 'a' }]);
});

test('the game collection requests its hot page only once, but its second page again after a failure', async () => {
  let works = true;
  const asked: unknown[] = [];
  const answer = ({ body = '' }) => {
    asked.push(JSON.parse(body).dataType);
    return { status: works ? 200 : 500, text: works ? gatewayResponse(body) : '' };
  };
  // Replaces the game of `preparePromotion` by one whose requests go to `answer`, where the test
  // can count them and let them fail.
  const promotion = { ...preparePromotion(), run: startHeadlessGame({ answer }) };
  settings.promotion.gateway = 'https://gateway.example';

  const outcomes = async (...asks: Promise<void>[]) => {
    // Called before time passes, so each promise has a handler when it is rejected.
    const all = Promise.allSettled(asks);
    await passTime(promotion);
    return (await all).map(({ status }) => status).join(' ');
  };

  const data = new GameCollectionData();
  expect(await outcomes(data.initHotPageData(), data.initHotPageData())).toBe('fulfilled fulfilled');
  expect(ids(data.hotPageFixData[1]!)).toBe('game1 game2 game3');
  expect(data.hotPageData.map(({ typeName }) => typeName)).toEqual(['New this week', 'Played by friends']);

  works = false;
  const later = new GameCollectionData();
  expect(await outcomes(later.initHotPageData(), later.initGameClassifyPageData())).toBe('rejected rejected');
  works = true;
  expect(await outcomes(later.initHotPageData(), later.initGameClassifyPageData())).toBe('rejected fulfilled');
  expect(later.gameClassifyPageData).toHaveLength(3);
  // The first 1 serves two simultaneous calls of `data`. `later` fails once with 1 and once with
  // 2; after that its hot page is rejected without a new request, while the second page asks
  // again, which is the last 2.
  expect(asked).toEqual([1, 1, 2, 2]);
});
