/** Login, phone data, storage, shares and customer service on a mini-game host. */
import { expect, test, vi } from 'vitest';
import { Enum_Loading } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import { GSDK } from '../../src/platform/GSDK';
import type { Host } from '../../src/platform/host/host';
import { QQGameSDK } from '../../src/platform/host/QQGameSDK';
import { registerWeChat, WXGameSDK } from '../../src/platform/host/WXGameSDK';
import { TData } from '../../src/save/TData';
import { simulateHosts } from './guest';

type Callbacks = Parameters<NonNullable<Host['login']>>[0];

/**
 * Both hosts are published, because some tests below create a WeChat and a QQ adapter side by
 * side.
 */
const here = simulateHosts('wx', 'qq');

test('a login is repeated until the host returns a code, which is then passed to the callback', async () => {
  const { wx, runSeconds } = here;
  const steps = vi.spyOn(GSDK, 'sendLoadingReport').mockImplementation(() => {});
  // Tests that go through GSDK register the WeChat adapter before initSdk, which sets up the
  // adapter that GSDK then calls.
  registerWeChat();
  GSDK.initSdk();
  const known = vi.fn();
  wx.cloudPrograms.getOpenId = vi.fn();
  // An empty code is a login that succeeds without a usable result. It must lead to a dialog and a
  // new attempt, not to the callback.
  wx.loginCode = '';

  GSDK.initLogin(known);
  expect(steps.mock.calls).toEqual([[Enum_Loading.WXLogin]]);

  await runSeconds(0.1);
  expect(wx.argumentsOf('showModal')[0]).toMatchObject({ title: 'Hint', showCancel: false });

  // Now the login fails outright, which is the second way to get no code. Only after the refusal
  // is lifted and a code is set can an attempt succeed.
  wx.refuses.add('login');
  await runSeconds(0.2);
  wx.refuses.clear();
  wx.loginCode = 'secret code';
  await runSeconds(0.3);
  expect(known.mock.calls).toEqual([['secret code']]);
  // The first entry was checked above. The repeated attempts add no further WXLogin, so just the
  // success follows.
  expect(steps.mock.calls.slice(1)).toEqual([[Enum_Loading.WXLoginSuc]]);
  // without subscribe messages the game doesn't need the player's id
  expect(wx.cloudPrograms.getOpenId).not.toHaveBeenCalled();
});

test('if the game restarts during a login, only the callback of the new login is called', async () => {
  const { wx, runSeconds } = here;
  registerWeChat();
  const [first, second] = [vi.fn(), vi.fn()];
  // No time passes between the two rounds, so both logins are under way together. The host is
  // asked twice, but the answer to the first one must be dropped.
  for (const known of [first, second]) {
    GSDK.initSdk();
    GSDK.initLogin(known);
  }
  await runSeconds(0.2);
  expect([first.mock.calls.length, second.mock.calls.length, wx.argumentsOf('login').length]).toEqual([0, 1, 2]);
});

test('the menu button is converted to game units, and the platform is found by name and version', () => {
  const { wx } = here;
  // Both results fit a button at left 265 and top 56 with a size of 87 by 32. On a screen 360 wide
  // the factor is 2: 2 * 265 - 360 = 170 and 640 - 2 * 56 = 528.
  expect(new WXGameSDK().getWxMenuButtonBoundingClientRect()).toEqual({ x: 170, y: 528, width: 174, height: 64 });

  // Without a screen size the factor is 1: 265 - 360 = -95 and 640 - 56 = 584.
  wx.system = {} as typeof wx.system;
  expect(new WXGameSDK().getWxMenuButtonBoundingClientRect()).toEqual({ x: -95, y: 584, width: 87, height: 32 });

  // Each case needs a new adapter, because the two values are fields that are read right after it
  // is created.
  const valuesOn = (platform: string, version: string, Adapter = WXGameSDK) => {
    wx.system = { ...wx.system, platform, version };
    const { myParamSupport, curPlatform } = new Adapter();
    return [myParamSupport, curPlatform];
  };
  expect([valuesOn('iOS 12', '6.7.1'), valuesOn('android', '6.7.1')]).toEqual([
    [true, 2],
    [false, 1],
  ]);
  // On Android the versions 6.7.1 and 6.7.10 give different results, so the last part has to be
  // read as a whole and not by its first digit. On iOS both are supported.
  expect([valuesOn('iOS', '6.7.10'), valuesOn('android', '6.7.10')]).toEqual([
    [true, 2],
    [true, 1],
  ]);

  // QQ recognises only the exact name "ios"; other spellings count as platform 1, although WeChat
  // accepts "iOS 12".
  const platformNumbersOnQQ = ['ios', 'iOS', 'ios 12'].map((platform) => valuesOn(platform, '6.7.1', QQGameSDK)[1]);
  expect(platformNumbersOnQQ).toEqual([2, 1, 1]);
});

/**
 * The return type never lets this function stand in for any function of the host, whatever result
 * is expected there.
 */
const throws = (): never => {
  throw new Error('not here');
};
test.each(['getSystemInfoSync', 'getMenuButtonBoundingClientRect'] as const)(
  'a host that throws an error in %s is treated like one without that function',
  (name) => {
    const { wx } = here;
    const look = () => {
      const adapter = new WXGameSDK();
      adapter.showCustomAd();
      return [adapter.getWxMenuButtonBoundingClientRect(), adapter.systemInfo.screenWidth, adapter.isIOSPlatform];
    };
    // The result without the function serves as the model. The host that throws must then lead to
    // exactly the same values, so no numbers are needed here.
    Object.assign(wx.offer, { [name]: undefined });
    const silent = look();
    Object.assign(wx.offer, { [name]: throws });
    expect(look()).toEqual(silent);
  },
);

test.each([
  ['throws', throws],
  ['returns nothing', () => {}],
])('the game causes no error if every function of the host %s', async (_what, answer) => {
  const { wx, runSeconds } = here;
  // The listeners of the ad accept a callback and never call it, so the game gets no event from
  // the ad in this test.
  const ad = { onLoad() {}, onError() {}, onClose() {}, show: answer, hide: answer, load: answer };
  for (const name of Object.keys(wx.offer)) Object.assign(wx.offer, { [name]: answer });
  // These two must be set after the loop, which would replace them. They return or hold real
  // objects, so that the game gets as far as the functions inside them.
  Object.assign(wx.offer, { createRewardedVideoAd: () => ad, cloud: { init: answer, callFunction: answer } });
  // With ads, templates and a service configured, the calls below aren't skipped just because a
  // setting is empty.
  Object.assign(settings.host, { videoAds: ['v'], templates: ['t'], subscribe: 'https://s.test', subscribeGame: 1 });
  registerWeChat();
  GSDK.initSdk();
  const calls: [string, () => void][] = [
    ['login', () => GSDK.initLogin(() => {})],
    ['share', () => GSDK.on_share('Play', '', '')],
    ['authorize', () => GSDK.authorize(() => {})],
    ...(['checkAuthorize', 'showCustomAd', 'showMatrixAd', 'hideMatrixAd', 'showGridAd'] as const).map(
      (name): [string, () => void] => [name, () => GSDK[name]()],
    ),
    ...(['setUserCloudStorage', 'checkRecieveGift', 'close_keyboard', 'OpenCustomerServices'] as const).map(
      (name): [string, () => void] => [name, () => GSDK[name]()],
    ),
    ['preLoadAdver', () => GSDK.preLoadAdver(1)],
    ['saveData', () => GSDK.saveData('k', 'v')],
    ['setGameClubShow', () => GSDK.setGameClubShow(true)],
  ];
  // The name is passed as a message, so a failure tells which call threw. The time that follows
  // lets delayed callbacks run, whose errors would otherwise go unnoticed.
  for (const [name, call] of calls) expect(call, name).not.toThrow();
  await runSeconds(0.2);
});

test.each<[string, (wx: typeof here.wx) => void]>([
  ['refuses to show it', (wx) => wx.refuses.add('showModal')],
  ['throws an error', (wx) => Object.assign(wx.offer, { showModal: throws })],
  ['has no dialogs', (wx) => Object.assign(wx.offer, { showModal: undefined })],
])('a dialog is cancelled if the host %s; a failed login is then repeated without it', async (_how, arrange) => {
  const { wx, runSeconds } = here;
  arrange(wx);
  registerWeChat();
  GSDK.initSdk();
  const [sure, cancelled, known] = [vi.fn(), vi.fn(), vi.fn()];
  GSDK.show_model('a', 'b', sure, cancelled);
  wx.refuses.add('login');
  GSDK.initLogin(known);
  await runSeconds(1);
  // A dialog that can't be shown counts as cancelled, never as confirmed. After one second the
  // failed login has not been repeated yet, so there is a single attempt.
  expect([sure.mock.calls.length, cancelled.mock.calls.length, wx.argumentsOf('login').length]).toEqual([0, 1, 1]);

  wx.refuses.delete('login');
  // Repeats come three seconds apart, so four more seconds are enough for the next attempt, which
  // now succeeds.
  await runSeconds(4);
  expect(known.mock.calls).toEqual([['code']]);
});

test.each<[string, (asked: Callbacks) => void]>([
  [
    'fails and also throws an error',
    ({ fail }) => {
      // One attempt reports its failure twice, by callback and by error. If each started its own
      // repetition, the number of logins would double from round to round.
      fail?.({});
      throws();
    },
  ],
  ['succeeds without a result', ({ success }) => queueMicrotask(() => success?.(undefined as never))],
])('a login that %s is repeated once every three seconds', async (_how, answer) => {
  const { wx, runSeconds } = here;
  const login = vi.fn(answer);
  Object.assign(wx.offer, { showModal: undefined, login });
  registerWeChat();
  GSDK.initSdk();
  GSDK.initLogin(() => {});
  await runSeconds(10);
  // The attempts start at about 0, 3, 6 and 9 seconds, which makes four within ten seconds.
  expect(login).toHaveBeenCalledTimes(4);
});

test('a failed save on the host is reported, and repeated once unless the last repetition succeeded', () => {
  const { wx } = here;
  const adapter = new WXGameSDK();
  const told = vi.spyOn(GSDK, 'sendSaveDataErr').mockImplementation(() => {});
  wx.refuses.add('setStorage');
  adapter.saveData('k', 'secret');
  // The first attempt and its repetition both fail, and each is reported, which makes two calls
  // and two reports.
  expect([wx.argumentsOf('setStorage').length, told.mock.calls]).toEqual([2, [['1-k'], ['1-k']]]);

  const { setStorage } = wx.offer;
  // The next save fails once and then succeeds. This replacement is not counted by argumentsOf,
  // but its one failure is the third report.
  let failures = 1;
  Object.assign(wx.offer, {
    setStorage({ key, data }: { key: string; data: string }) {
      if (failures-- > 0) throw new Error('full');
      wx.stored.set(key, data);
    },
  });
  adapter.saveData('k', 'secret');
  expect(wx.stored.get('k')).toBe('secret');

  // The original function still refuses, as the refusal was never lifted. Since the last
  // repetition succeeded, there is one attempt without another: 2 + 1 = 3 calls and 3 + 1 = 4
  // reports.
  Object.assign(wx.offer, { setStorage });
  adapter.saveData('k', 'secret');
  expect([wx.argumentsOf('setStorage').length, told.mock.calls.length]).toEqual([3, 4]);
});

test('reading from the host returns an empty text if the value is missing or the storage fails', () => {
  const { wx } = here;
  const adapter = new WXGameSDK();
  wx.stored.set('zero', 0).set('a', 'b');
  // The stored number 0 is read as an empty text, just like a missing key. Once the storage fails,
  // even the existing value of "a" becomes empty.
  const read = () => ['zero', 'none', 'a'].map((key) => adapter.get_data(key));
  expect(read()).toEqual(['', '', 'b']);
  wx.refuses.add('getStorageSync');
  expect(read()).toEqual(['', '', '']);
});

test('a single button asks for the name of the player, and only the last request gets the result', async () => {
  const { wx, runSeconds } = here;
  const adapter = new WXGameSDK();
  const callbacks = [vi.fn(), vi.fn(), vi.fn(), vi.fn()] as const;
  const [allowed1, refused1, allowed2, refused2] = callbacks;
  // Counts in the order allowed1, refused1, allowed2, refused2, so [0, 0, 0, 1] means that only
  // the second request was refused.
  const counts = () => callbacks.map(({ mock }) => mock.calls.length);

  adapter.authorize(allowed1, refused1);
  adapter.authorize(allowed2, refused2);
  await runSeconds(0.2);
  const [button] = wx.buttons;
  expect([wx.buttons.length, button!.tapListeners.length, button!.shown]).toEqual([1, 1, true]);

  // A tap without data is a refusal. It hides the button and reaches only the second request,
  // which replaced the first.
  button!.tap({});
  await runSeconds(0.1);
  expect([counts(), button!.shown, adapter.authorized]).toEqual([[0, 0, 0, 1], false, false]);

  // The hidden button is used again instead of a new one, so the same object can be tapped below.
  // This request has no callback for a refusal.
  adapter.authorize(allowed1);
  await runSeconds(0.1);
  button!.tap({ encryptedData: 'secret', userInfo: { nickName: 'Ann', avatarUrl: 'a.png' } });
  await runSeconds(0.1);
  expect([counts(), TData.LastData.nick, adapter.authorized]).toEqual([[1, 0, 0, 1], 'Ann', true]);

  // With the permission already given, even a new adapter calls back without creating a button, so
  // their number stays 1.
  wx.mayReadUserInfo = true;
  new WXGameSDK().authorize(allowed2);
  await runSeconds(0.1);
  expect([counts(), wx.buttons.length]).toEqual([[1, 0, 1, 1], 1]);

  // if the host's settings can't be read, a button asks the player
  Object.assign(wx.offer, { getSetting: undefined });
  new WXGameSDK().authorize(allowed2);
  await runSeconds(0.1);
  expect(wx.buttons.length).toBe(2);
});

test('a share calls back once, even if the host reports it twice, and never if it fails', async () => {
  const { wx, runSeconds } = here;
  const shared = vi.fn();
  const adapter = new WXGameSDK();
  adapter.onShareBtnClick('Play', 'a.png', 'shareID=1', shared);
  const [asked] = wx.argumentsOf('shareAppMessage');
  expect(asked).toMatchObject({ title: 'Play', imageUrl: 'a.png', query: 'shareID=1' });

  // The test reports the success by hand, and the host reports it once more while the game runs.
  // The refused share afterwards must leave the count at 1.
  asked!.success!({});
  await runSeconds(0.1);
  wx.refuses.add('shareAppMessage');
  adapter.onShareBtnClick('Play', 'a.png', '', shared);
  await runSeconds(0.1);
  expect(shared).toHaveBeenCalledTimes(1);
});

test('customer service, club and feedback button appear only on hosts and in builds that support them', () => {
  const { wx } = here;
  const open = () => {
    for (const adapter of [new WXGameSDK(), new QQGameSDK()]) {
      adapter.OpenCustomerServices();
      adapter.showFeedBackBtn(true);
      adapter.setGameClubShow(true);
    }
  };
  wx.system = { ...wx.system, SDKVersion: '2.0.2' };
  open();
  expect(wx.buttons.length + wx.argumentsOf('openCustomerServiceConversation').length).toBe(0);

  // The second round differs from the first in the version and also in the pictures, which are set
  // only now.
  wx.system = { ...wx.system, SDKVersion: '2.0.3' };
  const pictures = { servicePicture: 'https://p.test/card.png', feedbackPicture: 'https://p.test/talk.png' };
  Object.assign(settings.host, { ...pictures, qqServiceTitle: 'Another name' });
  open();
  // The WeChat adapter comes first and keeps its own title, while the QQ adapter takes the title
  // from the settings.
  const titles = wx.argumentsOf('openCustomerServiceConversation').map(({ sendMessageTitle }) => sendMessageTitle);
  expect(titles).toEqual(['Tolvane.io', 'Another name']);
  expect(wx.argumentsOf('createFeedbackButton').map(({ style }) => style)).toMatchObject([
    { left: 210, top: 360, width: 40, height: 40 },
  ]);

  const { left, top, width } = wx.argumentsOf('createGameClubButton')[0]!.style;
  // The scaled positions are fractions, so they are rounded to two digits before they are
  // compared.
  expect([left, top, width].map((n) => n.toFixed(2))).toEqual(['323.95', '120.40', '22.10']);
});

test('clearStorage deletes all files and folders, then calls back once', async () => {
  const { wx, runSeconds } = here;
  // Each key is a folder with its content. Any path that is not a key counts as a file, which is
  // how stat tells them apart below.
  const folders: Record<string, string[]> = { 'u/res': ['a', 'sub'], 'u/res/sub': ['b'] };
  const deleted: string[] = [];
  const done = vi.fn();
  Object.assign(wx.offer, {
    env: { USER_DATA_PATH: 'u' },
    getFileSystemManager: () => ({
      readdir: ({ dirPath, success }: { dirPath: string; success(result: object): void }) =>
        wx.callLater(() => success({ files: folders[dirPath] })),
      stat: ({ path, success }: { path: string; success(result: object): void }) =>
        wx.callLater(() => success({ stats: { isFile: () => !folders[path] } })),
      unlink({ filePath, complete }: { filePath: string; complete?(): void }) {
        deleted.push(filePath);
        if (complete) wx.callLater(complete);
      },
    }),
  });
  new WXGameSDK().clearStorage(done);
  await runSeconds(0.3);
  // The order of deletion isn't fixed, hence the sorting. The subfolder itself is deleted along
  // with its file, but the top folder "u/res" is not.
  expect([deleted.sort(), done.mock.calls.length]).toEqual([['u/res/a', 'u/res/sub', 'u/res/sub/b'], 1]);
});

/**
 * Answers at once with two names, so reading the type fails twice. The callback must still come
 * only once.
 */
const twoFiles = ({ success }: { success(result: object): void }) => success({ files: ['a', 'b'] });
test.each([
  ['its file manager', throws],
  ['reading a folder', () => ({ readdir: throws })],
  ['reading the type of a file', () => ({ readdir: twoFiles, stat: throws })],
])('clearStorage calls back once, even if the host throws an error for %s', async (_, getFileSystemManager) => {
  const { wx, runSeconds } = here;
  Object.assign(wx.offer, { env: { USER_DATA_PATH: 'u' }, getFileSystemManager });
  const done = vi.fn();
  new WXGameSDK().clearStorage(done);
  await runSeconds(0.1);
  expect(done).toHaveBeenCalledTimes(1);
});

// --- QQ

test.each([
  [{ scene: 'a%3D1%26cid%3Dabc' }, 'abc'],
  [{ scene: 'cid%3Da%2525b%26x%3D1', cid: 'other' }, 'a%b'],
  [{ scene: 'xcid%3Dabc' }, ''],
  [{ scene: 'cid%3D%25zz' }, ''],
  [{ scene: '%zz' }, ''],
  [{ cid: 'a'.repeat(65) }, ''],
  [{ cid: 'abc', inviteUser: 'secret' }, 'abc'],
  [undefined, ''],
])('opening the game on QQ with %j stores the channel code "%s"', (query, stored) => {
  // The scene is decoded first and its value once more: "cid%3Da%2525b%26x%3D1" becomes
  // "cid=a%25b&x=1" and then "a%b", which wins over the separate cid. A value that can't be
  // decoded or has 65 characters is stored as empty.
  here.wx.launch = query ? { query } : {};
  new QQGameSDK().initGame();
  expect(TData.LastData.cidCode).toBe(stored);
});

test('saving the channel code of QQ at startup loses nothing of the saved record', () => {
  const { wx, engine } = here;
  engine.storage.set('LastData', '{"stage":30,"gold":5}');
  // as if the page had just been opened
  Object.assign(TData, { knownText: undefined });
  wx.launch = { query: { cid: 'abc' } };
  // The channel code is saved before initData has run. Saving must therefore read the stored
  // record first, or stage and gold would be overwritten with initial values.
  new QQGameSDK().initGame();
  TData.initData();
  expect(TData.LastData).toMatchObject({ stage: 30, gold: 5, cidCode: 'abc' });
});

test('when the player returns on QQ, a pending share is decided only once, in a tick of the game', async () => {
  const { wx, engine, runSeconds } = here;
  const ticks: boolean[] = [];
  let inTick = false;
  vi.spyOn(ADShareMgr, 'shareBackGame').mockImplementation(() => void ticks.push(inTick));
  const step = engine.step.bind(engine);
  // The wrapper marks the time spent inside a step, so each recorded call tells whether it came
  // from a tick or directly from the host's event.
  engine.step = (dt) => {
    inTick = true;
    step(dt);
    inTick = false;
  };

  const adapter = new QQGameSDK();
  wx.system = { ...wx.system, statusBarHeight: 27 };
  // The second start must not add the listeners again; the single onHide call is checked at the
  // end.
  adapter.startGameInit();
  adapter.startGameInit();

  // A time other than 0 marks a pending share. Two returns before the next tick lead to one
  // decision, which sets it back to 0. The third return finds nothing pending but still updates
  // the scene.
  ADShareMgr.ShareShowTime = 5;
  wx.returnToGame({ scene: 1 });
  wx.returnToGame({ scene: 2 });
  await runSeconds(0.1);
  wx.returnToGame({ scene: 3 });
  await runSeconds(0.1);
  expect([ticks, ADShareMgr.ShareShowTime, adapter.m_qqSceneID]).toEqual([[true], 0, 3]);
  expect([wx.argumentsOf('onHide').length, GValue.Has_TopBar]).toEqual([1, true]);

  // This flag is static and is not restored by simulateHosts, so the test sets it back itself.
  GValue.Has_TopBar = false;
});

test.each([
  [{ shareID: '4', inviteid: '12' }, 12, true],
  [{ shareID: '4', inviteid: 'secret' }, 0, true],
  [{ inviteid: '12' }, 0, false],
])('opening the game on QQ from a share with %j stores the inviter %d', (query, inviter, kept) => {
  GValue.inviteId = 0;
  const adapter = new QQGameSDK();
  // An older query must not survive. Without a shareID it is replaced by null and the inviter is
  // ignored; with one the query is kept, even if the inviter is no number and becomes 0.
  adapter.shareQuery = { old: 1 };
  adapter.setShareJson({ query });
  expect([GValue.inviteId, adapter.shareQuery]).toEqual([inviter, kept ? query : null]);
});

test('on QQ a login reports no steps, and the small button for the name stays until the player agrees', async () => {
  const { wx, runSeconds } = here;
  const told = vi.spyOn(GSDK, 'sendLoadingReport');
  const adapter = new QQGameSDK();
  const known = vi.fn();

  adapter.initLogin(known);
  adapter.checkAuthorize();
  await runSeconds(0.2);
  expect([known.mock.calls, told.mock.calls]).toEqual([[['code']], []]);
  expect(wx.argumentsOf('createUserInfoButton')[0]!.style).toMatchObject({
    left: 6.5,
    top: 322,
    width: 36,
    height: 36,
  });

  const [button] = wx.buttons;
  // Unlike the button of authorize on WeChat, this one stays visible after a refusal, so the
  // player can still agree later.
  button!.tap({});
  await runSeconds(0.1);
  expect([button!.shown, adapter.authorized]).toEqual([true, false]);

  button!.tap({ encryptedData: 'secret', userInfo: { nickName: 'Ann' } });
  await runSeconds(0.1);
  // The data hides the button and sets authorized, but on QQ the name is not copied into the
  // record.
  expect([button!.shown, adapter.authorized, TData.LastData.nick]).toEqual([false, true, '']);
});
