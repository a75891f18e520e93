/** Ads of a mini-game host: ads from templates, videos, and the banner. */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { settings } from '../../src/common/settings';
import { GSDK } from '../../src/platform/GSDK';
import { WXGameSDK } from '../../src/platform/host/WXGameSDK';
import { GFunc } from '../../src/services/GFunc';
import { simulateHosts } from './guest';

const here = simulateHosts('wx');
// A test that changes these ids, such as the one that blanks the template ads, leaves nothing
// behind, because they are set again each time. The second video id is missing on purpose, so that
// the slot table further down has a gap to test.
beforeEach(() => {
  const units = { customAds: ['a', 'i'], matrixAd: 'm', gridAd: 'g', videoAds: ['v1', '', 'v3'], bannerAds: ['b1'] };
  Object.assign(settings.host, units);
});

test('each kind of template ad has its own position on the screen', () => {
  const { wx } = here;
  const adapter = new WXGameSDK();
  adapter.preloadCustomAd();
  adapter.preloadMatrixAd();
  adapter.preloadGridAd();
  // The large ad is also made by createCustomAd, so the first list holds two styles and the grid
  // ad adds the third. The two must be preloaded in this order for the rows to match.
  const places = [...wx.argumentsOf('createCustomAd'), ...wx.argumentsOf('createGridAd')].map(({ style }) => style);
  expect(places).toMatchObject([
    { left: 290, top: 80, fixed: true },
    { left: 0, top: 70, fixed: false },
    { left: 0, top: 416, width: 360, fixed: true },
  ]);
});

test('template ads are not created if the host is too old, or if the build has no ad id', () => {
  const { wx } = here;
  wx.system = { ...wx.system, SDKVersion: '2.11.0' };
  // Each call makes a new adapter, but the host's lists keep growing within the test. The results
  // are therefore running totals, not the number of ads of one round.
  const show = () => {
    const adapter = new WXGameSDK();
    adapter.showCustomAd();
    adapter.showMatrixAd();
    adapter.showGridAd();
    return [wx.argumentsOf('createCustomAd').length, wx.argumentsOf('createGridAd').length];
  };
  // At 2.11.0 the grid ad is created and the other two are not. One patch version later all three
  // are, which adds 2 and 1 and gives [2, 2].
  expect(show()).toEqual([0, 1]);

  wx.system = { ...wx.system, SDKVersion: '2.11.1' };
  expect(show()).toEqual([2, 2]);

  // The totals stay at [2, 2], so this round created nothing although the host is new enough.
  Object.assign(settings.host, { customAds: [''], matrixAd: '', gridAd: '' });
  expect(show()).toEqual([2, 2]);
});

test('an ad that does not load is given up after waiting four times, but can be shown if it loads later', async () => {
  const { wx, runSeconds } = here;
  const adapter = new WXGameSDK();
  adapter.showCustomAd();
  const [ad] = wx.ads;
  const hidden = vi.spyOn(ad!, 'hide');
  await runSeconds(1);
  // The second request starts the waiting again. The ad is hidden between 12.8 and 13.2 seconds
  // after the start, which is about 12 seconds after this call and not 12 after the first one.
  adapter.showCustomAd();
  await runSeconds(11.8);
  expect(hidden).not.toHaveBeenCalled();

  await runSeconds(0.4);
  expect(hidden).toHaveBeenCalledTimes(1);

  // Once the ad has been given up, a new request does not begin another round of waiting: hide is
  // called again at once.
  adapter.showCustomAd();
  expect(hidden).toHaveBeenCalledTimes(2);

  // Loading alone shows nothing here, since no request is pending any more. It only makes the ad
  // ready, so that the next request shows it immediately.
  ad!.tell('load');
  await runSeconds(0.1);
  expect(ad!.shown).toBe(false);

  adapter.showCustomAd();
  expect(ad!.shown).toBe(true);
});

test('an ad that the player has closed must load again before it can be shown', async () => {
  const { wx, runSeconds } = here;
  const adapter = new WXGameSDK();
  adapter.showCustomAd();
  const [ad] = wx.ads;
  ad!.tell('load');
  await runSeconds(0.1);
  expect(ad!.shown).toBe(true);

  ad!.shown = false;
  ad!.tell('close');
  await runSeconds(0.1);
  // This request is remembered. The ad stays hidden for now, and the load event below shows it
  // without another call and without creating a second ad.
  adapter.showCustomAd();
  expect(ad!.shown).toBe(false);

  ad!.tell('load');
  await runSeconds(0.1);
  expect([ad!.shown, wx.ads.length]).toEqual([true, 1]);
});

test('while the large ad is shown, the home screen takes no touches', async () => {
  const { wx, runSeconds } = here;
  const home = { showShield: vi.fn(), hideShield: vi.fn() };
  GValue.HomeUI = home as never;
  const adapter = new WXGameSDK();
  GSDK.gameSdk = adapter;
  // The pair counts how often the shield was put up and taken away. Equal numbers mean that the
  // home screen takes touches again.
  const counts = () => [home.showShield.mock.calls.length, home.hideShield.mock.calls.length];
  adapter.showMatrixAd();
  const [ad] = wx.ads;
  ad!.tell('load');
  await runSeconds(0.1);
  expect(counts()).toEqual([1, 0]);

  ad!.tell('hide');
  await runSeconds(0.1);
  // the small ad is created as soon as the large one is hidden
  expect([counts(), wx.ads.length]).toEqual([[1, 1], 2]);

  // Both failures below, a refusing host and a show that throws, must still add one to each count.
  // If the shield stayed after a failure, the pair would read [2, 1] and the player could no
  // longer use the home screen.
  wx.refuses.add('createCustomAd');
  adapter.showMatrixAd();
  await runSeconds(0.1);
  expect(counts()).toEqual([2, 2]);

  ad!.show = () => {
    throw new Error('not here');
  };
  adapter.showMatrixAd();
  await runSeconds(0.1);
  expect(counts()).toEqual([3, 3]);

  // GValue outlives the test, so the mock must not stay there for the next one.
  GValue.HomeUI = null;
});

test('an ad that finishes loading during a stage is not shown until the stage has ended', async () => {
  const { wx, runSeconds } = here;
  GSDK.gameSdk = new WXGameSDK();
  // The large ad is requested first, so it is wx.ads[0] in the last check. Both requests are made
  // before the stage begins, and only their loading falls into it.
  GSDK.showMatrixAd();
  GSDK.showCustomAd();
  GValue.IsInGame = true;
  for (const ad of wx.ads) ad.tell('load');
  await runSeconds(4);
  expect(wx.ads.map(({ shown }) => shown)).toEqual([false, false]);

  GValue.IsInGame = false;
  // The ad is already loaded, so this new request shows it at once, with no further load event.
  GSDK.showMatrixAd();
  expect(wx.ads[0]!.shown).toBe(true);
});

test('a new grid ad hides the old one, and never appears if it is hidden while it is loading', async () => {
  const { wx, runSeconds } = here;
  const adapter = new WXGameSDK();
  adapter.showGridAd();
  wx.ads[0]!.tell('load');
  await runSeconds(0.1);
  expect(wx.ads[0]!.shown).toBe(true);

  // Preloading creates the second ad and hides the first one right away, although the second has
  // not loaded yet.
  adapter.preloadGridAd();
  expect(wx.ads.map(({ shown }) => shown)).toEqual([false, false]);

  adapter.showGridAd();
  // The second ad counts as shown before any load event, because a grid ad does not wait for one.
  // A load handler that showed it again would undo hideGridAd below, and the last check rules that
  // out.
  expect(wx.ads.map(({ shown }) => shown)).toEqual([false, true]);

  adapter.hideGridAd();
  wx.ads[1]!.tell('load');
  await runSeconds(0.1);
  expect(wx.ads[1]!.shown).toBe(false);
});

// --- Videos

test.each([
  [0, 'v1'],
  [-1, 'v1'],
  [2, 'v1'],
  [3, 'v3'],
  [9, 'v1'],
])('the video for slot %d has the ad id "%s"', (slot, unit) => {
  // Slots count from 1, so slot 3 takes the third id. Slots 0, -1 and 9 lie outside the list and
  // slot 2 has no id, so all of them fall back to the first one.
  new WXGameSDK().preLoadAdver(slot);
  expect(here.wx.argumentsOf('createRewardedVideoAd')).toEqual([{ adUnitId: unit }]);
});

test('isAdverReady is true after a video has loaded, and false after one has failed', async () => {
  const { wx, runSeconds } = here;
  const adapter = new WXGameSDK();
  adapter.preLoadAdver(1);
  await runSeconds(0.1);
  expect(GSDK.isAdverReady).toBe(true);
  // The flag belongs to GSDK and is still true from the first video, so the failure has to clear
  // it.
  wx.refuses.add('createRewardedVideoAd');
  adapter.preLoadAdver(1);
  await runSeconds(0.1);
  expect(GSDK.isAdverReady).toBe(false);
});

// A close without any report counts as watched. If there is a report, isEnded must be true: an
// object without that field counts as not watched.
test.each([
  [undefined, true],
  [{ isEnded: true }, true],
  [{ isEnded: false }, false],
  [{}, false],
])('a video that closes with the report %j calls back once, and counts as watched: %s', async (report, watched) => {
  const { wx, runSeconds, engine } = here;
  const music = vi.spyOn(engine.audio, 'silenceMusic');
  const adapter = new WXGameSDK();
  const [closed, shown] = [vi.fn(), vi.fn()];
  expect(adapter.videos.showAdver(1, closed, shown)).toBe(true);
  // The banner is refused from the moment showAdver is called, before the host has had a tick to
  // show the video.
  expect(adapter.banner.showBannerAd(1)).toBeUndefined();

  await runSeconds(0.1);
  expect([shown.mock.calls.length, music.mock.calls]).toEqual([1, [[true]]]);

  wx.video!.tell('close', report);
  await runSeconds(0.1);
  expect([closed.mock.calls, music.mock.lastCall]).toEqual([[[watched]], [false]]);
  expect(adapter.banner.showBannerAd(1)).toBeDefined();

  // This video has no callbacks of its own. If those of the first one were kept, `closed` would
  // run a second time here.
  adapter.videos.showAdver(1);
  wx.video!.tell('close', report);
  await runSeconds(0.1);
  expect(closed).toHaveBeenCalledTimes(1);
});

test('a video that fails calls back, and on an old host showAdver returns false', async () => {
  const { wx, runSeconds } = here;
  wx.refuses.add('createRewardedVideoAd');
  const failed = vi.fn();
  new WXGameSDK().videos.showAdver(1, undefined, undefined, failed);
  await runSeconds(0.1);
  expect(failed).toHaveBeenCalledTimes(1);
  // On this version the caller learns of the failure from the return value, at once.
  wx.system = { ...wx.system, SDKVersion: '2.0.3' };
  expect(new WXGameSDK().videos.showAdver(1)).toBe(false);
});

// --- The banner

test.each([
  [640, 555 - 20],
  [700, 600 - 20],
  [610, 525 - 15],
])('on a screen with a height of %d points the top of the banner is at %d', (screenHeight, top) => {
  const { wx } = here;
  wx.system = { ...wx.system, screenHeight };
  const { banner } = new WXGameSDK();
  // In the rows, the number after the minus is what this offset takes away. At a height of 640 it
  // is the full 20, so 555 becomes 535; at 610 only 15 of it counts, so 525 becomes 510.
  banner.bannerOffsetY(20);
  const close = banner.showBannerAd(1);
  expect(wx.argumentsOf('createBannerAd')[0]).toMatchObject({ adUnitId: 'b1', style: { left: 30, top, width: 200 } });
  close?.();
});

test('a banner moves to the bottom when its size is known, and a banner of another slot replaces it', async () => {
  const { wx, runSeconds } = here;
  const adapter = new WXGameSDK();
  const close = adapter.banner.showBannerAd(1);
  await runSeconds(0.1);
  const [banner] = wx.banners;
  // A banner of 300 by 120 moves to a top of 520.1, so its lower edge is at 640.1. The real height
  // is reported as 240, twice the height given here.
  banner!.resize(300, 120);
  expect(banner).toMatchObject({ shown: true, style: { left: 30.1, top: 520.1 } });
  expect(adapter.getBannerRealHeight()).toBe(240);

  close!();
  expect(banner!.shown).toBe(false);

  // Closing only hides the banner, so the same slot shows the same object again. Another slot
  // destroys it and creates a new one.
  adapter.banner.showBannerAd(1);
  expect([banner!.shown, wx.banners.length]).toEqual([true, 1]);

  adapter.banner.showBannerAd(2);
  expect([banner!.destroyed, wx.banners.length]).toEqual([true, 2]);
});

test('if the host is too old for banners, the player sees a tip', () => {
  const tip = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  here.wx.system = { ...here.wx.system, SDKVersion: '2.0.3' };
  new WXGameSDK().banner.showBannerAd(1);
  expect([tip.mock.calls, here.wx.banners.length]).toEqual([[['微信版本过低']], 0]);
});
