/*
 * Checks when a reward point offers a video or a share, and when taking one pays and is counted.
 * Rows from addOffer give ADShareMgr its daily sequences, TData holds the numbers taken so far,
 * and GSDK passes calls on to a platform adapter. Videos run through the global adManager if there
 * is one, and its result takes effect in a game tick, so a test must run the engine before it
 * looks. Much of this state is static and outlives a test, so beforeEach starts a new headless
 * game and sets the switches back.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import {
  Enum_ADShare,
  Enum_AdShareType,
  Enum_Channel,
  Enum_EnvironmentType,
  Enum_Gb,
} from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ADShareData, ShareData } from '../../src/config/records/upgrades';
import type { Engine } from '../../src/engine';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import type { PlatformAdapter } from '../../src/platform/adapter';
import { adapters, GSDK } from '../../src/platform/GSDK';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { runSeconds, startHeadlessGame } from '../support/run';

const { AS_Power, AS_Over, AS_Rank } = Enum_ADShare;
const DAY = 24 * 3600 * 1000;
let run: Engine;
let tips: string[];
/**
 * The video functions of the shell around the game. Undefined means that there is no shell.
 */
const shell = globalThis as { adManager?: object | undefined };

/**
 * Adds a row as the config tables hold it, with every value as text. `vars` is the sequence of
 * offers, separated by *, and `suc` is the tip after a successful share. Another row with the same
 * id takes the place of the first.
 */
function addOffer(id: number, vars: string, type = '1', suc = ''): void {
  const row = new ADShareData();
  row.loadData({ id: String(id), type, vars, shareid: '1*2', suc });
  ADShareMgr.addAdShareData(row);
}

beforeEach(() => {
  vi.restoreAllMocks();
  tips = [];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(GFunc, 'showFloatTips').mockImplementation((text) => void tips.push(text));

  run = startHeadlessGame();
  shell.adManager = undefined;
  GValue.AdShareSwitch = true;
  // With these two values a share succeeds at once. Tests that need a real return from sharing
  // call usePlatform, which changes both.
  GConfig.environment = Enum_EnvironmentType.Develop;
  GConfig.channel = Enum_Channel.Local;
  GSDK.gameSdk = null;

  // At most 50 shares a day for all points together, and at least 3 seconds away for a share to
  // count. The last value gives the chance of each attempt: 70 percent for the first, 100 for the
  // second.
  const parameters = { [Enum_Gb.shareCount]: '50', [Enum_Gb.shareTime]: '3', [Enum_Gb.shareProb]: '1*70#2*100' };
  for (const [id, text] of Object.entries(parameters)) GConfig.addGbData(Number(id), text);
  // Reads the parameters added above, so it must come after them, here and in tests that change a
  // parameter.
  ADShareMgr.initParam();
});

// Videos and shares together give the position in the sequence. With one video and no share the
// second entry is next, which is 2; after three in total the sequence "1*2*1" is used up, which
// gives 0.
test.each([
  ['1*2*1', [0, 0], 1],
  ['1*2*1', [1, 0], 2],
  ['1*2*1', [1, 1], 1],
  ['1*2*1', [2, 1], 0],
  ['', [0, 0], 0],
])('the sequence "%s" with %j videos and shares taken today offers the type %i', (vars, [videos, shares], kind) => {
  addOffer(AS_Power, vars);
  TData.adCountDict = { [AS_Power]: videos! };
  TData.shareCountDict = { [AS_Power]: shares! };
  expect(ADShareMgr.getActualAdShare(AS_Power)).toBe(kind);
});

test('a reward point offers nothing without a valid row or while offers are off; used up shares are skipped', () => {
  addOffer(AS_Power, '2*1');
  // This reaches the limit of 50 shares. The sequence starts with a share, so it is skipped and
  // the video after it is offered.
  TData.shareTotalCount = 50;
  expect(ADShareMgr.getActualAdShare(AS_Power)).toBe(Enum_AdShareType.Ad);
  expect(ADShareMgr.getActualAdShare(AS_Rank)).toBe(Enum_AdShareType.None);
  GValue.AdShareSwitch = false;
  expect(ADShareMgr.getActualAdShare(AS_Power)).toBe(Enum_AdShareType.None);
  GValue.AdShareSwitch = true;
  // The new row has a type that makes it invalid. It replaces the good one, so nothing is offered
  // any more.
  addOffer(AS_Power, '2*1', '2');
  expect(ADShareMgr.getActualAdShare(AS_Power)).toBe(Enum_AdShareType.None);
});

test.each([
  ['videos', '1*1*1', Enum_AdShareType.Ad, () => ADShareMgr.adShare(Enum_AdShareType.Ad, AS_Power, null, () => {})],
  ['shares', '2*2*2', Enum_AdShareType.Share, () => ADShareMgr.shareGame(AS_Power)],
])(
  'with three %s a day, a reload on the same day brings no new one, but the next day does',
  (_what, vars, kind, take) => {
    addOffer(AS_Power, vars);
    // the limit for all reward points together is also 3
    GConfig.addGbData(Enum_Gb.shareCount, '3');
    ADShareMgr.initParam();
    // Starts the game again from a saved record at a given time. TData reaches the counters
    // through the function set here, so it must be in place before initData and newDayRefresh run.
    const begin = (stored: Record<string, string>, now: number) => {
      run = startHeadlessGame({ stored, now });
      TData.platform.initAdShareCount = ADShareMgr.initAdShareCount;
      TData.initData();
      TData.newDayRefresh();
    };
    // Noon leaves room on both sides: an hour later it is still the same day, and DAY later it is
    // surely the next one.
    const noon = new Date(2024, 4, 1, 12).getTime();
    begin({}, noon);
    for (let i = 0; i < 3; i++) take();
    // This is the record as a reload would find it, so counts that were never saved would show up
    // as a new offer in the first check below.
    const LastData = run.storage.get('LastData')!;
    begin({ LastData }, noon + 3600_000);
    expect(ADShareMgr.getActualAdShare(AS_Power)).toBe(Enum_AdShareType.None);

    begin({ LastData }, noon + DAY);
    expect(ADShareMgr.getActualAdShare(AS_Power)).toBe(kind);
  },
);

test('without a shell a video is watched at once, and is counted only after it has paid a reward', () => {
  const shared = vi.fn();
  const countAtReward: number[] = [];
  // A share is requested, but without a shell the video callback runs and `shared` is never
  // called. The count is still 0 inside the callback and 1 after it.
  ADShareMgr.adShare(Enum_AdShareType.Share, AS_Over, shared, () => {
    countAtReward.push(ADShareMgr.getAdCount(AS_Over));
  });
  expect([countAtReward, ADShareMgr.getAdCount(AS_Over)]).toEqual([[0], 1]);
  expect(JSON.parse(run.storage.get('LastData')!).adCountDict).toEqual({ [AS_Over]: 1 });
  // Without a reward callback nothing is paid, so nothing is counted and the number stays at 1.
  ADShareMgr.adShare(Enum_AdShareType.Share, AS_Over, shared, null);
  expect([shared.mock.calls.length, ADShareMgr.getAdCount(AS_Over)]).toEqual([0, 1]);
});

test('if the shell has no loaded video, the player sees a tip, and nothing is counted', () => {
  const showRewardedAd = vi.fn();
  shell.adManager = { isRewardedAdReady: () => false, showRewardedAd };
  const [watched, missed, failed] = [vi.fn(), vi.fn(), vi.fn()];
  // Only the last callback runs. It stands for a video that never began, while `missed` is for one
  // that was started but not watched to the end.
  ADShareMgr.adShare(Enum_AdShareType.Ad, AS_Over, null, watched, missed, failed);
  expect(tips).toEqual(['Video loading, please try again later']);
  expect([watched, missed, showRewardedAd].map((fn) => fn.mock.calls.length)).toEqual([0, 0, 0]);
  expect(failed).toHaveBeenCalledOnce();
  expect(ADShareMgr.getAdTotalCount()).toBe(0);
});

test('the result of a video reaches the game in its next tick', () => {
  // Keeps the callback given to the shell, so the test decides when the video ends.
  let tell: (earned: boolean) => void = () => {};
  const showRewardedAd = (done: typeof tell) => {
    tell = done;
  };
  shell.adManager = { isRewardedAdReady: () => true, showRewardedAd };
  const [watched, missed] = [vi.fn(), vi.fn()];
  const play = () => ADShareMgr.adShare(Enum_AdShareType.Ad, AS_Over, null, watched, missed);

  play();
  tell(true);
  expect(watched).not.toHaveBeenCalled();

  runSeconds(run, 0.02);
  expect(watched).toHaveBeenCalledOnce();

  // A second video can start because the first one has ended. It is not watched, so `missed` runs
  // and the count stays at 1.
  play();
  tell(false);
  runSeconds(run, 0.02);
  expect([watched.mock.calls.length, missed.mock.calls.length, ADShareMgr.getAdCount(AS_Over)]).toEqual([1, 1, 1]);
});

test('in a development build a share counts at once', () => {
  const done = vi.fn();
  ADShareMgr.shareGame(AS_Rank, done);
  // Nobody calls shareBackGame here. The share adds one to its own reward point and one to the
  // total of the day.
  expect([done.mock.calls.length, ADShareMgr.getShareCount(AS_Rank), TData.shareTotalCount]).toEqual([1, 1, 1]);
  expect(tips).toEqual(['分享成功!']);
});

/** Sets a platform adapter, and returns the calls that it gets. `query`: parameters with which the game was opened. */
function usePlatform(query: object | null = null): unknown[][] {
  const calls: unknown[][] = [];
  // The proxy answers every name with a function that records its name and arguments, so no
  // operation of the adapter is missing. Only shareQuery is a plain value. Because the constructor
  // returns the proxy, `new Adapter()` gives the proxy and not the bare object.
  class Adapter {
    constructor() {
      // biome-ignore lint/correctness/noConstructorReturn: every operation is there
      return new Proxy(this, {
        get: (_, name: string) =>
          name === 'shareQuery' ? query : (...args: unknown[]) => void calls.push([name, ...args]),
      });
    }
  }
  // The adapter must be registered and the channel set before initSdk, which makes the adapter of
  // the current channel.
  adapters.set(Enum_Channel.WeiXin, Adapter as unknown as new () => PlatformAdapter);
  GConfig.environment = Enum_EnvironmentType.Publish;
  GConfig.channel = Enum_Channel.WeiXin;
  GSDK.initSdk();
  return calls;
}

test('a share fails if the player returns too soon; otherwise chance decides, and later attempts always count', () => {
  const calls = usePlatform();
  const row = new ShareData();
  row.loadData({ id: '1', text: 'Come and play', url: 'https://example.org/a.png' });
  ADShareMgr.addShareData(row);
  addOffer(AS_Rank, '2', '1', 'Thank you');

  // Each failed share asks the player to try again. The list keeps the functions behind those
  // questions, so its length is the number of failures.
  const asked: (() => void)[] = [];
  vi.spyOn(GFunc, 'showModal').mockImplementation((_title, _text, again) => void asked.push(again!));
  const done = vi.fn();
  ADShareMgr.shareGame(AS_Rank, done);
  expect(calls.find(([name]) => name === 'onShareBtnClick')).toEqual([
    'onShareBtnClick',
    'Come and play',
    'https://example.org/a.png',
    `shareID=${AS_Rank}&imageId=1`,
    expect.any(Function),
  ]);

  // Two seconds are less than the required 3, so this attempt fails before chance matters.
  runSeconds(run, 2);
  ADShareMgr.shareBackGame();
  expect([asked.length, done.mock.calls.length]).toEqual([1, 0]);

  // A value of 0.7 is not below 70 percent, so the share fails. The first return did not use up
  // the 70 percent attempt, and the time still runs from the share: 4 seconds have passed by now.
  const chance = vi.spyOn(run, 'random').mockReturnValue(0.7);
  runSeconds(run, 2);
  ADShareMgr.shareBackGame();
  expect([asked.length, done.mock.calls.length]).toEqual([2, 0]);

  const shareAgain = asked[1]!;
  shareAgain();
  // Even 0.99 is enough now, because the second attempt has a chance of 100 percent.
  chance.mockReturnValue(0.99);
  runSeconds(run, 4);
  ADShareMgr.shareBackGame();
  // The share is already settled, so a second return must not pay again.
  ADShareMgr.shareBackGame();
  expect([asked.length, done.mock.calls.length, ADShareMgr.getShareCount(AS_Rank)]).toEqual([2, 1, 1]);
  expect(tips).toEqual(['Thank you']);
});

// A number with other characters behind it is rejected as a whole, not cut to its first digits.
// The last row is the player's own share: inviteUser is the player's id, so it brings neither an
// inviter nor a report.
test.each([
  [{ inviteid: '12', shareID: '4', imageId: '7' }, 12, [4, 7, '00']],
  [{ inviteid: '12;x', shareID: '4', imageId: '7px' }, 0, null],
  [{ inviteUser: 'me', inviteid: '12', shareID: '4', imageId: '7' }, 0, null],
])('opening the game from a share with %j stores the inviter %d and reports %j', (query, inviter, report) => {
  usePlatform(query);
  TData.LastData.userId = 'me';
  GValue.inviteId = 0;
  const sent = vi.spyOn(GSDK, 'sendShareIn');
  ADShareMgr.onShareIn();
  expect(GValue.inviteId).toBe(inviter);
  expect(sent.mock.calls[0] ?? null).toEqual(report);
});

test('without a mini-game platform GSDK returns default values and calls no callbacks', () => {
  const call = vi.fn();
  expect(GSDK.getWxMenuButtonBoundingClientRect()).toEqual({ x: 0, y: 0, width: 0, height: 0 });
  expect([GSDK.getShareQuery(), GSDK.getGameScreenTopOffsetY, GSDK.authorize(call, call)]).toEqual([null, 0, false]);
  expect([GSDK.get_platform(), GSDK.f_get_curPlatform(), GSDK.get_myparam_support()]).toEqual(['android', 2, true]);

  GSDK.initLogin(call);
  GSDK.showCustomAd();
  GSDK.createRank(null as never);
  // Gives a delayed callback the time to arrive, so the check also covers calls that would come
  // later.
  runSeconds(run, 1);
  expect(call).not.toHaveBeenCalled();

  // This is the exception: the callback runs even without a platform, so code that waits for it
  // goes on.
  GSDK.clearStorage(call);
  expect(call).toHaveBeenCalledOnce();
});

test.each([
  [1, false, [20]],
  [1, true, [0]],
  [0, false, null],
])('with the vibration setting %i, a vibration (long: %s) lasts %j ms', (shake, long, ms) => {
  TData.SettingData.shake = shake;
  const vibrate = vi.spyOn(run.app, 'vibrate');
  GSDK.virbrate(long);
  expect(vibrate.mock.calls[0] ?? null).toEqual(ms);
});

test('the numbers of videos are reset on the next day, even if the clock was once a year ahead', () => {
  const noon = new Date(2024, 4, 1, 12).getTime();
  // Sets the clock and runs the daily check, then returns the number of videos that is left.
  const start = (now: number): number => {
    TData.timeStamp = now;
    ADShareMgr.initAdShareCount();
    return ADShareMgr.getAdCount(AS_Power);
  };
  start(noon);
  TData.adCountDict = { [AS_Power]: 5 };
  expect(start(noon + 365 * DAY)).toBe(0);

  TData.adCountDict = { [AS_Power]: 2 };
  // Going back to the first date keeps the 2 videos, but the stored day has to move back with the
  // clock. If it stayed a year ahead, the next day would look like the past and the count would
  // not be reset.
  expect([start(noon), start(noon + DAY)]).toEqual([2, 0]);
});

// The three counts are watched, missed and counted videos; the last list holds the codes reported
// for them in order. In the first row the shell reports twice before showRewardedAd has even
// returned.
test.each<[string, (done: (earned: boolean) => void) => void, number[], number[]]>([
  ['reports as watched twice is paid and counted once', (done) => [done(true), done(true)], [1, 0, 1], [2, 5, 4]],
  [
    'cannot show because of an error counts as missed',
    () => {
      throw new Error('no bridge');
    },
    [0, 1, 0],
    [2, 3],
  ],
])('a video that the shell %s', (_what, showRewardedAd, counts, codes) => {
  shell.adManager = { isRewardedAdReady: () => true, showRewardedAd };
  const [watched, missed] = [vi.fn(), vi.fn()];
  const report = vi.spyOn(GSDK, 'send_bi_adVideo');
  ADShareMgr.adShare(Enum_AdShareType.Ad, AS_Over, undefined, watched, missed);
  // Runs past the two minutes after which a video is given up, so a late second result would be
  // seen as well.
  runSeconds(run, 121);
  expect([watched.mock.calls.length, missed.mock.calls.length, ADShareMgr.getAdCount(AS_Over)]).toEqual(counts);
  expect(report.mock.calls.map(([, code]) => code)).toEqual(codes);
});

test('a video whose end is never reported delays the next one for two minutes, even if more are requested', () => {
  const showRewardedAd = vi.fn();
  shell.adManager = { isRewardedAdReady: () => true, showRewardedAd, hearPress() {} };
  // The requests come at 0, 60, 119, 121 and 122 seconds. The one at 119 is still refused and the
  // one at 121 is accepted, so the two minutes run from the first video and refused requests do
  // not extend them.
  const shown = [0, 60, 59, 2, 1].map((pause) => {
    runSeconds(run, pause);
    ADShareMgr.adShare(Enum_AdShareType.Ad, AS_Over, undefined, undefined);
    // the end of the first video is reported while the second one is running
    if (showRewardedAd.mock.calls.length > 1) showRewardedAd.mock.calls[0]![0](false);
    return showRewardedAd.mock.calls.length;
  });
  expect(shown).toEqual([1, 1, 1, 2, 2]);

  // end the video, because the next test must begin without one
  showRewardedAd.mock.lastCall![0](false);
  // The result only takes effect in a tick, so the game has to run once more.
  runSeconds(run, 0.1);
});
