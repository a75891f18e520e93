/*
 * Checks where a platform banner is placed, when a newly loaded one replaces it, and what remains
 * after a refusal or `destroySelf`. The tests create banners on a simulated host, let time pass
 * with `passTime`, and then read `wx.banners`, which lists the banners in order of creation and
 * keeps the destroyed ones. Loading needs `passTime` to finish, so checks made before that call
 * see the state between two banners.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SimulatedHost } from '../../sandbox/shared/host';
import { QuilloData } from '../../src/promotion/QuilloData';
import { Quillo_WechatBanner } from '../../src/promotion/WechatBanner';
import { type Promotion, passTime, preparePromotion } from './support';

let promotion: Promotion;
let wx: SimulatedHost;
beforeEach(() => {
  promotion = preparePromotion();
  ({ wx } = promotion);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => void vi.unstubAllGlobals());

const BOTTOM = 1;
const TOP = 2;
// In the first row the width goes from 375 to 300, so the height becomes 104.5 * 300 / 375 = 83.6.
// The top is then 667 - 83.6 = 583.4, and the left edge (375 - 300) / 2 = 37.5. In the second row
// 812 - 107 would be 705, but the top is 671, which keeps 34 free below.
test.each([
  [
    'a banner that is too high gets smaller, and stays in the middle',
    667,
    104.5,
    BOTTOM,
    { width: 300, left: 37.5, top: 583.4 },
  ],
  ['on a long screen a banner stays above the rounded corners', 812, 107, BOTTOM, { width: 375, left: 0, top: 671 }],
  ['on a short screen a banner stands at the lower edge', 667, 50, BOTTOM, { width: 375, left: 0, top: 617 }],
  ['at the top of a long screen a banner stays below the notch', 812, 107, TOP, { width: 375, left: 0, top: 76 }],
])('%s', async (_title, screenHeight, height, posType, place) => {
  wx.system = { screenWidth: 375, screenHeight };
  wx.bannerShape = height / 375;
  new Quillo_WechatBanner('unit', posType, undefined, true, true);
  await passTime(promotion);
  const { style } = wx.banners[0]!;
  for (const [key, value] of Object.entries(place)) expect(style[key as 'top']).toBeCloseTo(value, 5);
  // A size reported after the banner got smaller must not move it again, even with another height.
  if (place.width < 375) {
    wx.banners[0]!.resize(300, 200);
    expect(style.top).toBeCloseTo(place.top, 5);
  }
});

const bannerStates = () =>
  wx.banners.map(({ shown, destroyed }) => (destroyed ? 'gone' : shown ? 'shown' : 'hidden')).join(' ');

test('a new banner replaces the old one when it has loaded, and is visible only if the last call was `showBanner`', async () => {
  const banner = new Quillo_WechatBanner('unit');
  banner.showBanner();
  await passTime(promotion, 19.9);
  expect(bannerStates()).toBe('shown');

  // the new banner has not loaded yet, so the old one still exists
  banner.switchBannerNow();
  // The new banner is still loading here, so this call must also decide how it appears once
  // loaded.
  banner.hideBanner();
  expect(bannerStates()).toBe('hidden hidden');
  await passTime(promotion);
  expect(bannerStates()).toBe('gone hidden');

  banner.showBanner();
  await passTime(promotion, 20);
  expect(bannerStates()).toBe('gone gone shown');

  banner.switchBannerNow();
  // The fourth banner is still loading here. It must go too, and no timer may create a fifth one
  // later.
  banner.destroySelf();
  await passTime(promotion, 30);
  expect(bannerStates()).toBe('gone gone gone gone');
  expect(banner).toMatchObject({ isShowBanner: false, bannerAd: null, refreshTimer: null });
});

test('if a new banner fails to load, the old one stays', async () => {
  const banner = new Quillo_WechatBanner('unit');
  banner.showBanner();
  await passTime(promotion);

  wx.refuses.add('createBannerAd');
  banner.switchBannerNow();
  await passTime(promotion);
  expect(bannerStates()).toBe('shown gone');

  banner.bannerAd!.style.top = 77;
  expect(wx.banners[0]!.style.top).toBe(77);
  banner.hideBanner();
  expect(bannerStates()).toBe('hidden gone');
});

test('there is only one banner of the platform at a time, and none without a host', async () => {
  new Quillo_WechatBanner('first');
  const second = new Quillo_WechatBanner('second');
  // With `true` as the fourth argument a banner neither ends the second one nor joins
  // `_bannerSwitchs`. The last entry below is the second banner's replacement after 20 seconds.
  new Quillo_WechatBanner('apart', null, undefined, true);
  await passTime(promotion, 25);
  expect(bannerStates()).toBe('gone gone hidden hidden');
  expect(QuilloData._bannerSwitchs).toEqual([second]);

  vi.stubGlobal('wx', undefined);
  const none = new Quillo_WechatBanner('none');
  none.showBanner();
  expect(none).toMatchObject({ isShowBanner: true, bannerAd: null });
});
