/*
 * Follows a tap on a promoted game from `startOtherGame` to what the host is asked to open, what
 * is logged and stored, and which callbacks run. Before each test the promotion starts with a
 * known player id and saved record. The tests then change the host, the channel or the game, tap,
 * and let time pass, since a jump is not finished when `startOtherGame` returns. The last tests
 * cover the log of seen games and the date format.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SimulatedHost } from '../../sandbox/shared/host';
import { PLAT_TYPE_CHANNELID, QuilloData, type RecommendItem } from '../../src/promotion/QuilloData';
import { item, type Promotion, passTime, startPromotion } from './support';

let promotion: Promotion;
beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  promotion = await startPromotion({ stored: { QUILLO_UID: 'me', LastData: 'the save' } });
  // The start has already written logs. Emptying the array in place keeps it the one that the
  // simulated log server adds to.
  promotion.logs.length = 0;
});
afterEach(() => void vi.unstubAllGlobals());

test('a jump to a game in a box (an app with several games) opens the box, passes on data, and is logged', async () => {
  const { wx, logs, run } = promotion;
  const jumped = vi.fn();
  const game: RecommendItem = {
    ...item('a', { boxAppId: 'b', miniProgramArgs: 'pages/i?x=1', anChannelId: 7, ioChannelId: 9, type: 4 }),
    miniGameArgs: '{"k":1,"m":2}',
    testPeriod: '2',
    locationIndex: 5,
  };

  QuilloData.startOtherGame(game, jumped);
  expect(jumped).not.toHaveBeenCalled();
  await passTime(promotion);

  const [asked] = wx.argumentsOf('navigateToMiniProgram');
  expect(asked).toMatchObject({ appId: 'b', path: 'pages/i?x=1&anChannelId=7&ioChannelId=9' });
  // Comparing the text also fixes the order of the keys. Of the two keys in `miniGameArgs` only
  // `k` is passed on.
  expect(JSON.stringify(asked!.extraData)).toBe(
    '{"togame":"a","boxAppid":"b","orgAppid":"own","QuilloFixUID":"me","userType":1,"locationIndex":5,"anChannelId":7,"ioChannelId":9,"k":1}',
  );

  expect(logs).toMatchObject([
    { logType: 'jump2box', boxAppid: 'b', jumpAppid: 'a', locationIndex: 5, recommendType: 4 },
  ]);
  expect(jumped).toHaveBeenCalledExactlyOnceWith();
  // The mark depends on `testPeriod`: 2 leaves this one, even when it arrives as a text, while 1
  // leaves `navigated`.
  expect(run.storage.get('a')).toBe('CPACPS');
});

// The channel ids start a query with `?` even if the path is empty. An `&` inside an id becomes
// `%26`, as it would otherwise begin another parameter.
test.each([
  [{ miniProgramArgs: 'pages/i' }, 'pages/i'],
  [{ miniProgramArgs: '', anChannelId: 7 }, '?anChannelId=7'],
  [{ miniProgramArgs: 'p', ioChannelId: 'a&b' }, 'p?ioChannelId=a%26b'],
])('a game with %o is opened at "%s"', (given, path) => expect(QuilloData.jumpPath(item('a', given))).toBe(path));

test('a jump stores a mark under the id of the game, but never overwrites our saved record', async () => {
  // The first game has the key of the saved record as its id, so writing its mark would destroy
  // the player's progress.
  QuilloData.startOtherGame(item('LastData', { testPeriod: 1 }));
  QuilloData.startOtherGame(item('c', { testPeriod: 1 }));
  QuilloData.startOtherGame(item('d', { testPeriod: 3 }));
  await passTime(promotion);
  expect(['LastData', 'c', 'd'].map(promotion.run.storage.get)).toEqual(['the save', 'navigated', null]);
});

const code = { codeJump: 1, hopencode: 'code.png' };
/**
 * These functions throw during the call itself, so no success or failure callback ever comes, and
 * the landing page has to close without one.
 */
const hostWithErrors = (...names: string[]) => {
  const thrown = () => {
    throw new Error('not here');
  };
  return Object.fromEntries(names.map((name) => [name, thrown]));
};
test.each<[string, Partial<RecommendItem>, (wx: SimulatedHost) => void]>([
  ['a jump', {}, () => {}],
  ['a refused jump', {}, (wx) => wx.refuses.add('navigateToMiniProgram')],
  ['an image with a code', code, () => {}],
  ['a refused image with a code', code, (wx) => wx.refuses.add('previewImage')],
  ['a tap on a host that shows no images', code, () => vi.stubGlobal('wx', {})],
  ['a tap on a host without jumps', {}, () => vi.stubGlobal('wx', {})],
  ['a tap without a host', {}, () => vi.stubGlobal('wx', undefined)],
  ['a tap on a game with broken arguments', { miniGameArgs: '{' }, () => {}],
  ['a tap on a game whose arguments would hide our app id', { miniGameArgs: '{"orgAppid":"z"}' }, () => {}],
  ['an error of the host during a jump', {}, () => vi.stubGlobal('wx', hostWithErrors('navigateToMiniProgram'))],
  ['an error of the host during an image', code, () => vi.stubGlobal('wx', hostWithErrors('previewImage'))],
  [
    'an error of the OPPO host',
    {},
    () => {
      vi.stubGlobal('qg', hostWithErrors('navigateToMiniGame'));
      QuilloData.channelId = PLAT_TYPE_CHANNELID.Oppo;
    },
  ],
  ['a tap on a game whose id no address can contain', { anChannelId: '\ud800' }, () => {}],
  ['a tap on a channel without jumps', {}, () => QuilloData.setPropertiesValue('channelId', 5)],
])('the landing page closes after %s', async (_end, special, arrange) => {
  arrange(promotion.wx);
  const close = vi.fn();
  // Stands in for the code that opens a landing page: it registers the function that closes the
  // page, and reports at once that the page is open.
  QuilloData.createGamePageCall = (_location, _item, done) => {
    QuilloData.gamePageCloseCall = close;
    done();
  };
  QuilloData.startOtherGame(item('a', { jumpShowPage: 1, newPush: 'page.png', locationIndex: 3, ...special }));
  // The page must still be open 1.4 seconds after the tap and closed after 1.6, whichever way the
  // jump ended.
  await passTime(promotion, 1.4);
  expect(close).not.toHaveBeenCalled();
  await passTime(promotion, 0.2);
  expect(close).toHaveBeenCalledTimes(1);
});

test('after two taps only the second game opens, even if only the first one has a landing page', async () => {
  QuilloData.createGamePageCall = (_location, _item, done) => done();
  QuilloData.startOtherGame(item('a', { jumpShowPage: 1, newPush: 'page.png', locationIndex: 3 }));
  QuilloData.startOtherGame(item('b'));
  // Two seconds are longer than a landing page stays open, so a delayed jump to the first game
  // would have happened by now.
  await passTime(promotion, 2);
  expect(promotion.wx.argumentsOf('navigateToMiniProgram').map(({ appId }) => appId)).toEqual(['b']);
});

test('if the host refuses a jump, the function for its cancel type is called, or else the one for the widget', async () => {
  const [told, opened] = [vi.fn(), vi.fn()];
  promotion.wx.refuses.add('navigateToMiniProgram');
  QuilloData.jumpCancleCallback = told;

  // No function is set for cancel type 1 yet, so the one for the widget is called, with the
  // `QuilloUiId` of the tap.
  QuilloData.startOtherGame(item('a'), null, null, 1, { QuilloUiId: 4 });
  await passTime(promotion);
  expect(told).toHaveBeenCalledExactlyOnceWith(4);

  // The cancel type is the index in this array, so type 1 calls `opened`. Type 7 has no entry, and
  // that tap names no widget either, so nothing is called for it and both counts stay at 1.
  QuilloData._cancelCallback = [() => {}, opened];
  QuilloData.startOtherGame(item('a'), null, null, 1);
  QuilloData.startOtherGame(item('a'), null, null, 7);
  await passTime(promotion);
  expect(opened).toHaveBeenCalledTimes(1);
  expect(told).toHaveBeenCalledTimes(1);
});

test('OPPO opens a game by its package name; Toutiao gets the whole list of more games, whichever was tapped', async () => {
  const jumped = vi.fn();
  for (const name of ['qg', 'tt']) vi.stubGlobal(name, promotion.wx.offer);

  QuilloData.channelId = PLAT_TYPE_CHANNELID.Oppo;
  // The spaces in the package name must go, also the one in the middle. On this channel the box
  // and the game's own arguments are not passed on.
  QuilloData.startOtherGame(item('a', { pkgName: ' com.a b', boxAppId: 'b', miniGameArgs: '{"k":1}' }), jumped);
  await passTime(promotion);
  const [asked] = promotion.wx.argumentsOf('navigateToMiniGame');
  expect(asked).toMatchObject({ pkgName: 'com.ab', extraData: { togame: 'a', boxAppid: 'tarnelNull' } });
  expect(asked!.extraData).not.toHaveProperty('k');

  QuilloData.channelId = PLAT_TYPE_CHANNELID.TouTiao;
  QuilloData._touTiaoGames = [{ appId: 'x', extraData: {} }];
  promotion.wx.refuses.add('showMoreGamesModal');
  QuilloData.startOtherGame(item('a'), jumped);
  await passTime(promotion);
  expect(promotion.wx.argumentsOf('showMoreGamesModal')).toMatchObject([{ appLaunchOptions: [{ appId: 'x' }] }]);
  // Here the callback learns the outcome: `true` for the jump on OPPO, `false` for the refused
  // list on Toutiao.
  expect(jumped.mock.calls).toEqual([[true], [false]]);
});

test('games that were seen are logged by location, as soon as there are fifteen, or every ten seconds', async () => {
  const { logs } = promotion;
  const see = (count: number, location?: number) => {
    for (let i = 1; i <= count; i++) QuilloData.sendExposureLog(item(`g${i}`), location);
  };

  // Together these are 14 games, one too few to send, and 9 seconds are too short as well.
  see(8, 11);
  see(6, 3);
  await passTime(promotion, 9);
  expect(logs).toEqual([]);

  // The fifteenth game sends the logs at once, without waiting for a frame. Location 3 comes
  // before 11 although it was seen later, and a game seen twice is named twice.
  see(1, 3);
  expect(logs.map(({ logType, locationIndex, jumpAppid }) => [logType, locationIndex, jumpAppid])).toEqual([
    ['exposure', 3, 'g1,g2,g3,g4,g5,g6,g1'],
    ['exposure', 11, 'g1,g2,g3,g4,g5,g6,g7,g8'],
  ]);

  see(2);
  // This second completes the ten that began before the first games were seen, so sending at
  // fifteen does not restart the interval. Games seen without a location are logged under 9999.
  await passTime(promotion, 1);
  expect(logs[2]).toMatchObject({ locationIndex: 9999, jumpAppid: 'g1,g2' });
});

test('`QuilloDateFtt` formats a date by a pattern', () => {
  // Months count from 0, so 2 is March.
  const date = new Date(2021, 2, 5, 8, 7, 9, 4);
  expect(QuilloData.QuilloDateFtt('yyyy-MM-dd hh:mm:ss', date)).toBe('2021-03-05 08:07:09');
  // A single letter gives a number without a leading zero, and `yy` keeps the last two digits of
  // the year.
  expect(QuilloData.QuilloDateFtt('yy M/d h:m:s q S', date)).toBe('21 3/5 8:7:9 1 4');
});
