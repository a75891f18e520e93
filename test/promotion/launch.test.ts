/*
 * Checks what the promotion takes from the launch options, the storage and the host when it
 * starts: the player id, the player's type and source, and whether it may run at all. Launch
 * options and storage must be prepared before `init`, because it reads them at once. `passTime`
 * then lets the request to the gateway and the logs go out, and the tests read these from `asked`
 * and `logs`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SimulatedHost } from '../../sandbox/shared/host';
import type { LaunchOptions } from '../../src/platform/host/host';
import { Quillo } from '../../src/promotion/Quillo';
import { QuilloData } from '../../src/promotion/QuilloData';
import { passTime, preparePromotion } from './support';

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => void vi.unstubAllGlobals());

test('the player id that another game passes on is logged and stored; only the first requests use the old id', async () => {
  const promotion = preparePromotion({ stored: { QUILLO_UID: 'old' } });
  const { wx, asked, logs, run } = promotion;
  const extraData = { QuilloFixUID: 'abc', boxAppid: 'tarnelNull', orgAppid: 'x' };
  wx.launch = { scene: 1037, referrerInfo: { appId: 'x', extraData } };

  QuilloData.init('own', '1.00.04', 1002);
  await passTime(promotion);
  expect(asked).toMatchObject([{ uid: 'old' }]);
  expect(wx.argumentsOf('setUserCloudStorage')).toMatchObject([{ kv_list: [{ key: 'MorvaneQuillo', value: 'old' }] }]);

  // Turning the records into text checks the order of their fields too. The time depends on the
  // clock, so it is cut out here and its form is checked below. The box id `tarnelNull` counts as
  // no box and is logged as an empty text.
  expect(
    logs.map((record) =>
      Object.entries(record)
        .join(' ')
        .replace(/dt,\S+ \S+/, 'dt'),
    ),
  ).toEqual([
    'logType,app2open userType,1 channelId,1002 orgAppid,x boxAppid, uid,abc languageType,1 jumpAppid,own ' +
      'locationIndex,9999 recommendType,1 screenId,1 sourceId,2 sourceChannel,0 dt sdkVersion,6.2.2.4',
    'logType,login channelId,1002 orgAppid,own sourceId,2 sourceChannel,0 uid,abc dt sdkVersion,6.2.2.4',
  ]);
  expect(logs[1]!.dt).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/);
  expect(run.storage.get('QUILLO_UID')).toBe('abc');

  // the player comes back through a box, but `referrerInfo` has no `appId`
  wx.returnToGame({ referrerInfo: { extraData: { boxAppid: 'b', orgAppid: 'y', locationIndex: 5 } } });
  expect(logs[2]).toMatchObject({ logType: 'jump2open', boxAppid: 'b', orgAppid: 'y', locationIndex: 5, sourceId: 2 });
});

const launchWith = (extraData: object) => ({ referrerInfo: { extraData: { ...extraData } } });
const ad = { adChannelId: '1', adSubChannelId: '2' };
// The type is 1 unless a row says otherwise. An ad outranks the scene: 1047 alone gives source 7,
// but 4 with an ad. With two channels `ioChannelId` sets `fromId` to 3, while `anChannelId`
// supplies the source channel, which stays the text '9'.
test.each<[string, LaunchOptions, { type?: number; fromId: number; sourceChannelId?: unknown }]>([
  ['a known scene of the host', { scene: 1047 }, { fromId: 7 }],
  ['an unknown scene', { scene: 1000 }, { fromId: 8 }],
  ['an ad', { scene: 1047, query: ad }, { type: 2, fromId: 4 }],
  ['an ad and a share', { query: ad, referrerInfo: { tarnelShareIn: '1' } }, { type: 3, fromId: 8 }],
  ['a channel', launchWith({ ioChannelId: 3 }), { fromId: 3, sourceChannelId: 3 }],
  [
    'two channels',
    { query: { anChannelId: '9' }, ...launchWith({ ioChannelId: 3 }) },
    { fromId: 3, sourceChannelId: '9' },
  ],
  ['a game', { scene: 1037, ...launchWith({ QuilloFixUID: 'a', anChannelId: 5 }) }, { fromId: 2, sourceChannelId: 5 }],
])('a player who came through %s gets the right type and source', (_way, options, { type = 1, ...source }) => {
  const { wx } = preparePromotion();
  wx.launch = options;
  QuilloData.init();
  expect(QuilloData).toMatchObject({ _userinfo: { type }, ...source });
});

test('a player gets a random id once; all players whose devices store nothing have the same id', () => {
  // A stored id of blanks counts as none, so a new one must be made.
  const { run } = preparePromotion({ stored: { QUILLO_UID: '  ' } });
  QuilloData._loadUid();
  const { uid } = QuilloData._userinfo;
  // This is the form of a random UUID of version 4: the third group begins with 4, the fourth with
  // 8, 9, a or b.
  expect(uid).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);

  QuilloData._loadUid();
  expect(QuilloData._userinfo.uid).toBe(uid);

  // Now nothing can be read, and writing throws. The error must not stop the start, and a random
  // id would be a different one at each start, so the fixed id is used.
  run.storage.get = () => null;
  run.storage.set = () => {
    throw new Error('full');
  };
  QuilloData._loadUid();
  expect(QuilloData._userinfo.uid).toBe('10001');
});

// The limit is 64 characters, and it holds for both origins. An id that is already stored gets no
// exception, so an oversized one is replaced.
test.each([
  ['a player id from another game', 64, 'accepted'],
  ['a player id from another game', 65, 'refused'],
  ['a stored player id', 64, 'accepted'],
  ['a stored player id', 5_000_000, 'refused'],
])('%s with %i characters is %s, to leave enough storage for the saved record', async (from, length, outcome) => {
  const id = 'x'.repeat(length);
  const isPassedOn = from.includes('another game');
  const promotion = preparePromotion(isPassedOn ? {} : { stored: { QUILLO_UID: id } });
  if (isPassedOn) promotion.wx.launch = { referrerInfo: { extraData: { QuilloFixUID: id } } };
  QuilloData.init('own', '1.00.04', 1002);
  const { uid } = QuilloData._userinfo;
  // The second value must be true in every row: whichever id is used is also the stored one, so a
  // refused id does not stay in the storage.
  expect([uid === id, promotion.run.storage.get('QUILLO_UID') === uid]).toEqual([outcome === 'accepted', true]);
});

// Versions are compared part by part: 1.4.0 is older than 1.33 because 4 is less than 33, although
// 1.4 would be the larger decimal number. On an iPhone even 2.0 is not enough.
test.each([
  ['Android', '1.32.9', false],
  ['Android', '1.33', true],
  ['Android', '1.4.0', false],
  ['iPhone', '2.0', false],
] as const)('in Toutiao on %s with version %s the promotion may run: %s', async (system, SDKVersion, allowed) => {
  const promotion = preparePromotion({ system });
  const tt = new SimulatedHost();
  tt.system = { screenWidth: 390, screenHeight: 844, SDKVersion };
  vi.stubGlobal('tt', tt.offer);
  Quillo.init('own', '1', 11001);
  await passTime(promotion);
  // Where the promotion may not run, it must stay silent: no request to the gateway and no log.
  expect(promotion.asked).toHaveLength(allowed ? 1 : 0);
  expect(promotion.logs).toHaveLength(allowed ? 1 : 0);
  expect(QuilloData.touTiaoAllow).toBe(allowed);
  expect(QuilloData._touTiaoGames).toHaveLength(allowed ? QuilloData.moreDatas.length : 0);
});
