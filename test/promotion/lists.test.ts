/*
 * Checks how a response of the gateway becomes lists of games and settings in `QuilloData`, and
 * how banners and icons are then chosen. Tests pass a reply to `startPromotion`, which starts the
 * promotion and waits for the response, and then read the shared `QuilloData`. The test of the
 * banners uses `preparePromotion` instead, so that it can add them before `init`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gameListsResponse } from '../../sandbox/shared/games';
import { BANNER_TYPE, QuilloData } from '../../src/promotion/QuilloData';
import { ids, item, passTime, preparePromotion, replyWith, startPromotion } from './support';

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => void vi.unstubAllGlobals());

test.each([
  ['Android', 'B A'],
  ['iPhone', 'A C'],
] as const)('on %s only games for this system and gender show, those with more weight first', async (system, shown) => {
  // With `hide` 2 a game shows on Android only, with 3 on iPhone only. D is left out because its
  // `hide` is a text, E because of its gender. A and C have the same weight and keep the order of
  // the response.
  const games = [
    item('A', { weight: 5 }),
    item('B', { weight: 9, hide: 2 }),
    item('C', { weight: 5, hide: 3 }),
    { ...item('D', { weight: 7 }), hide: '1' },
    item('E', { weight: 8, gender: 1 }),
  ];
  await startPromotion({ system, reply: replyWith(4, games) });
  expect(ids(QuilloData.mainRecDatas)).toBe(shown);
  // This map also holds the games that the player does not see.
  expect([...QuilloData.allBeRecommendGames.keys()].join('')).toBe('ABCDE');
});

test('whether a game under test shows depends on an earlier jump to it', async () => {
  const game = (appid: string, testPeriod: number | string, showLimit = 0) => item(appid, { testPeriod, showLimit });
  // With period 1 a game needs an earlier jump, so `a` is missing and `b` shows; `showLimit` 1
  // lifts this for `c`. Period 2 is the reverse: `e` shows until a jump has left its mark, as for
  // `f`. Period 3 hides `d`. Periods may arrive as texts.
  const games = [game('a', 1), game('b', '1'), game('c', 1, 1), game('d', 3), game('e', 2), game('f', '2')];
  await startPromotion({ stored: { b: 'navigated', f: 'CPACPS' }, reply: replyWith(4, games) });
  expect(ids(QuilloData.mainRecDatas)).toBe('b c e');
});

test('a title that arrives as a number becomes a text, and other wrong values in text fields are removed', async () => {
  const odd = { title: 2048, slogan: {}, iconImg: null, miniProgramArgs: ['p'], anChannelId: 7 };
  await startPromotion({ reply: replyWith(4, [{ ...item('a'), ...odd }]) });
  const [game] = QuilloData.mainRecDatas;
  expect(game).toEqual({ ...item('a'), title: '2048', anChannelId: 7 });
  // The array in `miniProgramArgs` must not reach the path, so only the channel id is left.
  expect(QuilloData.jumpPath(game!)).toBe('?anChannelId=7');
});

test('the response of the gateway changes only readable settings; lists without games get those of `moreDatas`', async () => {
  const { asked, run } = await startPromotion({
    reply: replyWith(8, [item('a'), null, 'b', {}, item('c')], {
      status: '0',
      bannerAutoInterval: '',
      wxBannerRefresh: 0,
      mainRecAmount: 'many',
      screenType: 3,
      bottomBannerCloseBtnHide: 0,
    }),
  });

  // Comparing the text also shows that no other field is sent. The player id is the one stored
  // during this start.
  expect(JSON.stringify(asked)).toBe(
    `[{"appid":"own","channelId":1002,"languageType":1,"uid":"${run.storage.get('QUILLO_UID')}","version":"1.00.04","dataType":0}]`,
  );

  // Values that cannot be used leave a setting as it was: the empty text keeps 10 seconds, the
  // refresh of 0 keeps 20, and 'many' keeps an amount of 1. The 0 for the close button is a real
  // value and becomes `false`.
  expect(QuilloData).toMatchObject({
    _pageOpen: 0,
    _banerShowSwitchInterval: 10,
    _bannerCreateInterval: 20,
    mainRecAmount: 1,
    screenType: 3,
    _bottomBannerCloseBtnHide: false,
    _isDataLoaded: true,
  });

  // The entries `null`, 'b' and `{}` are dropped, as they are no games with an id. The list is a
  // separate array, so changing it leaves `moreDatas` alone. `mainRecDatas` does not borrow games
  // and stays empty.
  expect(ids(QuilloData.hotListDatas)).toBe('a c');
  expect(QuilloData.hotListDatas).not.toBe(QuilloData.moreDatas);
  expect(QuilloData.mainRecDatas).toEqual([]);
  expect(QuilloData.getDatasByBIType(12)).toEqual([]);
});

test.each([
  ['that switches the lists off', { info: { ...gameListsResponse().info, swith: 0 } }, true],
  ['without lists', { info: { swith: 1 } }, false],
  ['with an error status', 500, false],
])('a response of the gateway %s leaves all lists empty', async (_how, reply, loaded) => {
  await startPromotion({ reply });
  // This promise must also resolve after a failed request, or code that waits for the lists would
  // hang.
  await QuilloData.quilloDataReqComplete;
  expect(QuilloData).toMatchObject({ _isDataLoaded: loaded, _isLoadFinish: true, moreDatas: [] });
  expect(QuilloData.allBeRecommendGames.size).toBe(0);
});

test('two kinds of banners take turns, but not banners whose scene has been destroyed', async () => {
  const promotion = preparePromotion({
    reply: { info: { ...gameListsResponse().info, bannerSwith: BANNER_TYPE.SWITCH, bannerAutoInterval: '' } },
  });

  const shown: string[] = [];
  const banner = (name: string, bannerType: number, node = { isValid: true }) => ({
    bannerType,
    node: node as never,
    showBanner: () => void shown.push(name),
    hideBanner() {},
    destroySelf: () => void shown.push(`${name} ends`),
  });

  const gone = { isValid: true };
  QuilloData.addBanner(banner('old strip', BANNER_TYPE.MATRIX, gone));
  QuilloData.addBanner(banner('strip', BANNER_TYPE.MATRIX));
  QuilloData.addBanner(banner('old platform', BANNER_TYPE.WX));
  QuilloData.addBanner(banner('platform', BANNER_TYPE.WX));
  // The scene ends after its banner was added, so the banner is still registered and must be
  // skipped when its turn comes.
  gone.isValid = false;

  QuilloData.init('own');
  await passTime(promotion);
  await passTime(promotion, 9.9);
  // Adding a second platform banner ends the first. The interval keeps its default of 10 seconds
  // because the setting is empty, so 9.9 seconds bring no change yet, and the next 0.2 do.
  expect(shown).toEqual(['old platform ends', 'strip', 'strip']);
  await passTime(promotion, 0.2);
  expect(shown.slice(3)).toEqual(['platform']);
  await passTime(promotion, 10);
  expect(shown.slice(4)).toEqual(['strip']);
});

test('games fill the icons of the widget `Main`, and take turns if there are more games than icons', async () => {
  await startPromotion({
    reply: replyWith(
      4,
      'abcde'.split('').map((name) => item(name)),
      { mainRecAmount: 2 },
    ),
  });

  // The setting allows 2 of the 3 icons, and 5 games are more than 2, so they take turns. Without
  // icons there is nothing to fill.
  expect(QuilloData.getMainNum([1, 2, 3])).toEqual([2, true]);
  expect(QuilloData.getMainNum([])).toEqual([0, false]);

  // Enough places for the games asked for give the indexes in order. If 9 games share 4 places,
  // the choice is left open, but no game may appear twice.
  expect(QuilloData.getGamesIndex(3, 5)).toEqual([0, 1, 2]);
  expect(new Set(QuilloData.getGamesIndex(9, 4)).size).toBe(4);
});
