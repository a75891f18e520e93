/** The game as the guest of a mini-game host, against a stand-in that answers later. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Cloud, checkInteractiveData } from '../../cloud/gifts';
import { StandIn } from '../../sandbox/shared/host';
import { Enum_Channel, Enum_EnvironmentType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { GConfig } from '../../src/config/GConfig';
import type { Engine } from '../../src/engine';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import { GSDK } from '../../src/platform/GSDK';
import { QQGameSDK } from '../../src/platform/host/QQGameSDK';
import { beGuest, WXGameSDK } from '../../src/platform/host/WXGameSDK';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { startRun } from '../support/run';

let engine: Engine;
let wx: StandIn;
const { environment, channel } = GConfig;

/** Runs so many seconds; all that the host says in a tick arrives in the next one. */
async function seconds(time: number): Promise<void> {
  for (let i = Math.ceil(time * 10); i > 0; i--) {
    await Promise.resolve();
    await new Promise((done) => setTimeout(done));
    for (let tick = 0; tick < 6; tick++) engine.step(1 / 60);
  }
}

beforeEach(() => {
  engine = startRun();
  wx = new StandIn();
  wx.system = { screenWidth: 360, screenHeight: 640, SDKVersion: '2.30.0', platform: 'android', version: '8.0.0' };
  wx.publish('wx', 'qq');
  Object.assign(GConfig, { environment: Enum_EnvironmentType.Publish, channel: Enum_Channel.WeiXin });
  Object.assign(settings.host, { customAds: ['a', 'i'], matrixAd: 'm', gridAd: 'g', videoAds: ['v1'] });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  wx.withdraw('wx', 'qq');
  Object.assign(GConfig, { environment, channel });
});

test('a login without a code asks again until there is one, and tells the first caller', async () => {
  beGuest();
  GSDK.initSdk();
  const known = vi.fn();
  wx.code = '';
  GSDK.initLogin(known);
  await seconds(0.1);
  expect(wx.asked('showModal')[0]).toMatchObject({ title: 'Hint', showCancel: false });
  wx.code = 'c1';
  await seconds(0.3);
  expect(known.mock.calls).toEqual([['c1']]);
});

test('places and versions of the host', () => {
  const guest = new WXGameSDK();
  expect(guest.getWxMenuButtonBoundingClientRect()).toEqual({ x: 170, y: 528, width: 174, height: 64 });
  const supports = (platform: string, version: string) => {
    wx.system = { ...wx.system, platform, version };
    return new WXGameSDK().myParamSupport;
  };
  expect(['6.7.1', '6.7.10'].map((version) => [supports('iOS 12', version), supports('android', version)])).toEqual([
    [true, false],
    [true, true],
  ]);
});

test('a write that throws is tried twice and told twice; the next one is not tried again', () => {
  const guest = new WXGameSDK();
  const told = vi.spyOn(GSDK, 'sendSaveDataErr').mockImplementation(() => {});
  wx.refuses.add('setStorage');
  guest.saveData('k', 'v');
  expect([wx.asked('setStorage').length, told.mock.calls]).toEqual([2, [['1-k'], ['1-k']]]);
});

test('template ads stand in their places', () => {
  const guest = new WXGameSDK();
  guest.preloadCustomAd();
  guest.preloadMatrixAd();
  guest.preloadGridAd();
  const places = [...wx.asked('createCustomAd'), ...wx.asked('createGridAd')].map(({ style }) => style);
  expect(places).toMatchObject([
    { left: 290, top: 80 },
    { left: 0, top: 70 },
    { left: 0, top: 416, width: 360 },
  ]);
});

test('an ad that never loads is given up after four waits, one that loads late is seen', async () => {
  const guest = new WXGameSDK();
  guest.showCustomAd();
  const [ad] = wx.ads;
  const hidden = vi.spyOn(ad!, 'hide');
  await seconds(1);
  guest.showCustomAd();
  await seconds(11.8);
  expect(hidden).not.toHaveBeenCalled();
  await seconds(0.4);
  expect(hidden).toHaveBeenCalledTimes(1);
  ad!.tell('load');
  await seconds(0.1);
  expect(ad!.shown).toBe(false);
  guest.showCustomAd();
  expect(ad!.shown).toBe(true);
});

test('a new grid ad hides the old one; hidden while it loads, it never appears', async () => {
  const guest = new WXGameSDK();
  guest.showGridAd();
  wx.ads[0]!.tell('load');
  await seconds(0.1);
  guest.preloadGridAd();
  expect(wx.ads.map(({ shown }) => shown)).toEqual([false, false]);
  guest.hideGridAd();
  wx.ads[1]!.tell('load');
  await seconds(0.1);
  expect(wx.ads[1]!.shown).toBe(false);
});

test('gifts of friends are paid once, whatever the tables say', async () => {
  const tip = vi.spyOn(GFunc, 'showFloatTipsForArr').mockImplementation(() => {});
  GConfig.addGbData(1033, '2');
  wx.programs.getUserInteractiveStorage = () => ({ data: { kv_list: [{ key: '1', value: '3' }] } });
  const guest = new WXGameSDK();
  for (const power of [6, 6]) {
    guest.checkRecieveGift();
    await seconds(0.2);
    expect(TData.getPower()).toBe(power);
  }
  expect(tip.mock.calls.map(([, , frames]) => frames)).toEqual([
    ['tip_font_recievePower', 'n_1_6', 'tip_font_stamina'],
  ]);
  wx.programs.getUserInteractiveStorage = () => ({ data: {} });
  guest.checkRecieveGift();
  await seconds(0.2);
  expect(TData.getPower()).toBe(6);
});

test('files are deleted to the last folder before it says done, once', async () => {
  const folders: Record<string, string[]> = { 'u/res': ['a', 'sub'], 'u/res/sub': ['b'] };
  const deleted: string[] = [];
  const done = vi.fn();
  Object.assign(wx.offer, {
    env: { USER_DATA_PATH: 'u' },
    getFileSystemManager: () => ({
      readdir: ({ dirPath, success }: { dirPath: string; success(result: object): void }) =>
        wx.later(() => success({ files: folders[dirPath] })),
      stat: ({ path, success }: { path: string; success(result: object): void }) =>
        wx.later(() => success({ stats: { isFile: () => !folders[path] } })),
      unlink({ filePath, complete }: { filePath: string; complete?(): void }) {
        deleted.push(filePath);
        if (complete) wx.later(complete);
      },
    }),
  });
  new WXGameSDK().clearStorage(done);
  await seconds(0.3);
  expect([deleted.sort(), done.mock.calls.length]).toEqual([['u/res/a', 'u/res/sub', 'u/res/sub/b'], 1]);
});

const thrown = (): never => {
  throw new Error('not here');
};
const twoFiles = ({ success }: { success(result: object): void }) => success({ files: ['a', 'b'] });
test.each([
  ['there is no manager', thrown],
  ['folders cannot be read', () => ({ readdir: thrown })],
  ['entries cannot be looked at', () => ({ readdir: twoFiles, stat: thrown })],
])('a host that throws when its files are deleted is done all the same: %s', async (_, getFileSystemManager) => {
  Object.assign(wx.offer, { env: { USER_DATA_PATH: 'u' }, getFileSystemManager });
  const done = vi.fn();
  new WXGameSDK().clearStorage(done);
  await seconds(0.1);
  expect(done).toHaveBeenCalledTimes(1);
});

test.each([
  [undefined, true],
  [{ isEnded: true }, true],
  [{ isEnded: false }, false],
  [{}, false],
])('a video that closes with %j was watched: %s', async (report, watched) => {
  const listeners: ((value?: object) => void)[] = [];
  const ad = { load: async () => {}, show: async () => {}, onClose: (fn: () => void) => listeners.push(fn) };
  const nothing = { onLoad() {}, offLoad() {}, onError() {}, offError() {}, offClose() {} };
  wx.offer.createRewardedVideoAd = () => ({ ...nothing, ...ad }) as never;
  const guest = new WXGameSDK();
  const closed = vi.fn();
  expect(guest.videos.showAdver(1, closed)).toBe(true);
  expect(guest.banner.show(1)).toBeUndefined();
  listeners[0]!(report);
  await seconds(0.1);
  expect(closed.mock.calls).toEqual([[watched]]);
});

test.each([
  ['a%3D1%26cid%3Dabc', 'abc'],
  ['xcid%3Dabc', ''],
  ['cid%3D%25zz', ''],
  ['%zz', ''],
])('the QQ host: a launch with the scene "%s" stores "%s"', (scene, stored) => {
  wx.launch = { query: { scene } };
  new QQGameSDK().initGame();
  expect(TData.LastData.cidCode).toBe(stored);
});

test('back on the QQ host a share that waits is judged once', () => {
  const judged = vi.spyOn(ADShareMgr, 'shareBackGame').mockImplementation(() => {});
  const guest = new QQGameSDK();
  guest.startGameInit();
  guest.startGameInit();
  ADShareMgr.ShareShowTime = 5;
  wx.comeBack({ scene: 1 });
  wx.comeBack({ scene: 1 });
  expect([judged.mock.calls.length, wx.asked('onHide').length, GValue.Has_TopBar]).toEqual([1, 1, false]);
});

// --- The programs on the host's servers

function village(count: number) {
  const storage = new Map<string, string>();
  const names = Array.from({ length: count }, (_, i) => `p${i}`);
  const writes: string[] = [];
  const as = (openid: string): Cloud => ({
    openid,
    getFriendUserStorage: async ([key]) =>
      names.map((name) => {
        const value = storage.get(`${name}/${key}`);
        return { openid: name, kv_list: value ? [{ key: key!, value }] : [] };
      }),
    async setFriendUserStorage(id, [entry]) {
      writes.push(id);
      storage.set(`${id}/${entry!.key}`, entry!.value);
      return { errcode: 0 };
    },
  });
  const give = async (from: string, to: string, day = 19) =>
    JSON.parse(
      (await checkInteractiveData(JSON.stringify({ toUser: to, opNum: 1 }), as(from), new Date(2026, 11, day))) ??
        'null',
    )?.ret ?? null;
  return { give, storage, writes };
}

test('one gift for each friend and day, 21 in all, and none to oneself or a stranger', async () => {
  const { give, storage, writes } = village(24);
  expect([await give('p0', 'p1'), await give('p0', 'p1'), await give('p0', 'p0'), await give('p0', 'nobody')]).toEqual([
    true,
    false,
    false,
    false,
  ]);
  expect(writes).toEqual(['p1', 'p0']);
  expect(JSON.parse(storage.get('p0/Sat Dec 19 2026')!).sendCount).toBe(1);
  for (let i = 2; i <= 21; i++) expect(await give('p0', `p${i}`)).toBe(true);
  expect([await give('p0', 'p22'), await give('p0', 'p22', 20)]).toEqual([false, true]);
  storage.set('p3/Sat Dec 19 2026', 'no json');
  expect(await give('p1', 'p3')).toBe(null);
});
