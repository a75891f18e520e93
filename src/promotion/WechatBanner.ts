/** The host's own banner ad at the edge of the screen. It may be made anew from time to time; the last one then stays
 *  until the new one has loaded. Without a host that has banners only `isShowBanner` changes. */
import { warn } from '../common/log';
import { engine, type Vec2 } from '../engine';
import { type BannerAd, host } from '../platform/host/host';
import { addBanner, type Banner } from './core/banners';
import { BANNER_TYPE } from './core/records';
import { state } from './core/state';

export const WECHAT_BANNER_POSTYPE = { BOTTOM: 1, TOP: 2 } as const;

/** The size for which the game's screens are drawn, and how high a banner may be on it. */
const DESIGN = { width: 720, height: 1280, banner: 100 };
const WIDTHS = { least: 300, most: 9999 };
/** Points that a long screen keeps free for its rounded end, below and above. */
const BOTTOM_EDGE = 34;
const TOP_EDGE = 76;

export class Quillo_WechatBanner implements Banner {
  readonly bannerType = BANNER_TYPE.WX;
  /** Every banner that loads goes by it. */
  isShowBanner = false;
  refreshTimer: { stop(): void } | null = null;
  readonly posType: number;
  /** The newest is the current one. Older ones wait for it to load. */
  private banners: BannerAd[] = [];

  /** `isOffSwitch` keeps it out of the change between kinds of banners, `isOffSwitchSelf` keeps the one that it has. */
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
    const { screenWidth: width, screenHeight: height } = screen;
    const { adUnitId, offset } = this;
    // A newer one that has still not loaded has had its turn.
    for (const late of this.banners.splice(1)) late.destroy();
    const banner = wx.createBannerAd({ adUnitId, style: { left: offset.x, top: offset.y, width } });
    if (!banner) return;
    this.banners.push(banner);
    let shrunk = false;
    let loaded = false;
    banner.onResize(() => {
      if (!shrunk) shrunk = this.fit(banner, width, height);
    });
    banner.onLoad(() => {
      const at = this.banners.indexOf(banner);
      if (at < 0) return;
      loaded = true;
      for (const old of this.banners.splice(0, at)) {
        old.hide();
        old.destroy();
      }
      if (this.isShowBanner) banner.show();
      else banner.hide();
    });
    banner.onError((fault) => {
      warn('微信banner出错', fault);
      if (loaded || !this.banners.includes(banner)) return;
      this.banners = this.banners.filter((other) => other !== banner);
      banner.destroy();
    });
  }

  /** Puts it to its edge. Tells whether it was too high and had to shrink: that happens once. */
  private fit({ style }: BannerAd, width: number, height: number): boolean {
    const { offset } = this;
    const { realWidth = style.width, realHeight = 0 } = style;
    const design = (width / DESIGN.width) * DESIGN.height;
    const highest = (width / DESIGN.width) * DESIGN.banner + (height - design) / 2;
    const shrinks = realHeight > highest;
    if (shrinks) {
      style.width = Math.min(WIDTHS.most, Math.max(WIDTHS.least, (width * highest) / realHeight));
      style.top = height - realHeight * (style.width / realWidth) + offset.y;
      style.left = (width - style.width) / 2 + offset.x;
    } else style.top = height - realHeight + offset.y - (height / width > 2 ? BOTTOM_EDGE : 0);
    if (this.posType === WECHAT_BANNER_POSTYPE.TOP) {
      style.left = (width - style.width) / 2 + offset.x;
      style.top = offset.y + (height / width > 2 || width / height > 2 ? TOP_EDGE : 0);
    }
    return shrinks;
  }
}
