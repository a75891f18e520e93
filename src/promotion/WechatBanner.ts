/** The platform's banner ad at an edge of the screen. A timer may replace the ad by a new one; the old one stays until
 *  the new one has loaded. On platforms without banner ads nothing shows. */
import { warn } from '../common/log';
import { engine, type Vec2 } from '../engine';
import { type BannerAd, host } from '../platform/host/host';
import { addBanner, type Banner } from './core/banners';
import { BANNER_TYPE } from './core/records';
import { state } from './core/state';

export const WECHAT_BANNER_POSTYPE = { BOTTOM: 1, TOP: 2 } as const;

/** The size for which the game's screens are designed. On such a screen, ads higher than `banner` are made smaller. */
const DESIGN = { width: 720, height: 1280, banner: 100 };
const WIDTHS = { min: 300, max: 9999 };
/** Points that may stay free below or above an ad on long screens, for rounded corners and the notch. */
const ROUNDED_CORNERS_HEIGHT = 34;
const NOTCH_HEIGHT = 76;

export class Quillo_WechatBanner implements Banner {
  readonly bannerType = BANNER_TYPE.WX;
  /** Whether the banner should show. An ad that loads later shows only if this is true. */
  isShowBanner = false;
  refreshTimer: { stop(): void } | null = null;
  readonly posType: number;
  /** The newest ad is the last one. The ad before it is destroyed as soon as the newest has loaded. */
  private banners: BannerAd[] = [];

  /** `isOffSwitch`: the banner doesn't take turns with banners of other kinds, and keeps its ad until `switchBannerNow`
   *  is called. `isOffSwitchSelf`: no timer replaces the ad. */
  constructor(
    readonly adUnitId: string,
    posType: number | null = null,
    readonly offset: Readonly<Vec2> = { x: 0, y: 0 },
    readonly isOffSwitch = false,
    readonly isOffSwitchSelf = false,
  ) {
    this.posType = posType || WECHAT_BANNER_POSTYPE.BOTTOM;
    this.createWXBanner();
    if (isOffSwitch) return;
    addBanner(this);
    this._autoSwitchSelf();
  }

  get bannerAd(): BannerAd | null {
    return this.banners.at(-1) ?? null;
  }

  showBanner(): void {
    this.isShowBanner = true;
    for (const banner of this.banners) banner.show();
  }

  hideBanner(): void {
    this.isShowBanner = false;
    for (const banner of this.banners) banner.hide();
  }

  destroySelf(): void {
    for (const banner of this.banners) banner.destroy();
    this.banners = [];
    this.stopSwitching();
    this.isShowBanner = false;
  }

  switchBannerNow(): void {
    this.stopSwitching();
    this.createWXBanner();
    this._autoSwitchSelf();
  }

  private _autoSwitchSelf(): void {
    if (this.isOffSwitchSelf) return;
    this.refreshTimer = engine.clock.every(state._bannerCreateInterval * 1000, () => this.createWXBanner());
  }

  private stopSwitching(): void {
    this.refreshTimer?.stop();
    this.refreshTimer = null;
  }

  private createWXBanner(): void {
    const wx = host('wx');
    const screen = wx?.getSystemInfoSync?.();
    if (!wx?.createBannerAd || !screen) return;
    const { screenWidth, screenHeight } = screen;
    const { adUnitId, offset } = this;

    // if there are two ads, the second has not loaded yet: the new ad replaces the second
    for (const unloaded of this.banners.splice(1)) unloaded.destroy();
    const banner = wx.createBannerAd({ adUnitId, style: { left: offset.x, top: offset.y, width: screenWidth } });
    if (!banner) return;
    this.banners.push(banner);

    let hasShrunk = false;
    banner.onResize(() => {
      if (!hasShrunk) hasShrunk = this.fitToEdge(banner, screenWidth, screenHeight);
    });

    let hasLoaded = false;
    banner.onLoad(() => {
      const index = this.banners.indexOf(banner);
      const wasDestroyed = index < 0;
      if (wasDestroyed) return;
      hasLoaded = true;

      const olderAds = this.banners.splice(0, index);
      for (const old of olderAds) {
        old.hide();
        old.destroy();
      }
      if (this.isShowBanner) banner.show();
      else banner.hide();
    });

    banner.onError((fault) => {
      warn('微信banner出错', fault);
      const wasDestroyed = !this.banners.includes(banner);
      if (hasLoaded || wasDestroyed) return;
      this.banners = this.banners.filter((other) => other !== banner);
      banner.destroy();
    });
  }

  /** Moves the ad to the edge of the screen that `posType` names. If it is too high, makes it smaller and returns true. */
  private fitToEdge({ style }: BannerAd, screenWidth: number, screenHeight: number): boolean {
    const { realWidth = style.width, realHeight = 0 } = style;
    const { offset } = this;

    // the ad may cover the lowest part of the game, and the free space below the game on a long screen
    const scale = screenWidth / DESIGN.width;
    const spaceBelowGame = (screenHeight - scale * DESIGN.height) / 2;
    const maxHeight = scale * DESIGN.banner + spaceBelowGame;
    const isTooHigh = realHeight > maxHeight;

    let adHeight = realHeight;
    if (isTooHigh) {
      const fittingWidth = (screenWidth * maxHeight) / realHeight;
      style.width = Math.min(WIDTHS.max, Math.max(WIDTHS.min, fittingWidth));
      adHeight = realHeight * (style.width / realWidth); // the platform keeps the ad's proportions
    }
    style.left = (screenWidth - style.width) / 2 + offset.x;

    const isLongInPortrait = screenHeight / screenWidth > 2;
    const isLongInLandscape = screenWidth / screenHeight > 2;
    const spaceAbove = isLongInPortrait || isLongInLandscape ? NOTCH_HEIGHT : 0;
    const spaceBelow = isLongInPortrait && !isTooHigh ? ROUNDED_CORNERS_HEIGHT : 0;
    const isAtUpperEdge = this.posType === WECHAT_BANNER_POSTYPE.TOP;
    const top = isAtUpperEdge ? spaceAbove : screenHeight - adHeight - spaceBelow;
    style.top = top + offset.y;
    return isTooHigh;
  }
}
