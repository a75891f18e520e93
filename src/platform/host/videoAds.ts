/** Rewarded videos and the banner of a mini-game host. So far the game loads these videos, but shows only those of
 *  `shellAds.ts`. The messages of `VideoAds` are logged as errors, so that published games log them, too. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { settings } from '../../common/settings';
import { engine } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { GSDK } from '../GSDK';
import type { Device } from './device';
import { type BannerAd, type Host, inNextTick, type VideoAd } from './host';

/** The ad id for a slot. The first slot is 1, and slots without an id use the id of slot 1. */
const adIdOf = (ids: readonly string[], slot: number): string => ids[slot - 1] || ids[0] || '';

interface VideoCallbacks {
  loaded?: () => void;
  failed: (reason: string) => void;
  closed?: Parameters<VideoAd['onClose']>[0];
}

export class VideoAds {
  adShowing = false;
  private ad: VideoAd | null = null;
  private removeLastCallbacks: (ad: VideoAd) => void = () => {};

  constructor(
    private readonly host: Host,
    private readonly device: Device,
    /** Version of the host's library that introduced rewarded videos; null: `showAdver` doesn't check the version. */
    private readonly since: string | null,
  ) {}

  private createAd(adUnitId: string): VideoAd | null {
    return this.host.createRewardedVideoAd?.({ adUnitId }) ?? null;
  }

  /** `closed` is called as soon as the host reports the event, `loaded` and `failed` in the next tick. */
  private setCallbacks(ad: VideoAd, { loaded, failed, closed }: VideoCallbacks): void {
    this.removeLastCallbacks(ad);

    const onLoad = () => inNextTick(() => loaded?.());
    const onError: Parameters<VideoAd['onError']>[0] = ({ errCode, errMsg }) =>
      inNextTick(() => {
        GSDK.isAdverReady = false;
        failed(`错误码=${errCode},错误信息=${errMsg}`);
      });
    ad.onLoad(onLoad);
    ad.onError(onError);
    if (closed) ad.onClose(closed);

    this.removeLastCallbacks = (nextAd) => {
      nextAd.offLoad(onLoad);
      nextAd.offError(onError);
      if (closed) nextAd.offClose(closed);
    };
  }

  /** Loads a video. If an ad exists, uses that one, even if it was made for another slot. Slots below 1 count as 1. */
  preLoadAdver(givenSlot: number): void {
    const slot = Math.max(1, givenSlot);
    const unit = adIdOf(settings.host.videoAds, slot);
    if (!unit) {
      KVTools.error('没有广告位:', slot);
      return;
    }

    this.ad ??= this.createAd(unit);
    if (!this.ad) return;

    KVTools.error('预加载广告', slot);
    this.setCallbacks(this.ad, {
      loaded() {
        KVTools.error('强制-广告加载成功');
        GSDK.isAdverReady = true;
      },
      failed: (reason) => KVTools.error(`强制-广告加载失败,${reason}`),
    });
    void this.ad.load().catch(() => {}); // `onError` handles failures that the host reports
  }

  /** Returns false if no video could be created. `closed` is told whether the video counts as watched. */
  showAdver(slot: number, closed?: (watched: boolean) => void, shown?: () => void, failed?: () => void): boolean {
    if (this.since && !this.device.hasAtLeastVersion(this.since)) {
      KVTools.error('微信版本过低，无法播放广告');
      return false;
    }

    const unit = adIdOf(settings.host.videoAds, slot);
    const ad = unit ? this.createAd(unit) : null;
    if (!ad) {
      KVTools.error('no adUnitId', slot);
      return false;
    }

    this.ad = ad;
    this.adShowing = true;

    const fail = () => {
      this.adShowing = false;
      engine.audio.silenceMusic(false);
      failed?.();
    };
    const handleClose = (report?: { readonly isEnded?: boolean }) =>
      inNextTick(() => {
        this.adShowing = false;
        GSDK.isAdverReady = false;
        // old hosts pass no report, so the video counts as watched
        closed?.(!report || report.isEnded === true);
        GSDK.preLoadAdver(slot);
        engine.audio.silenceMusic(false);
        KVTools.error('resume music');
      });

    this.setCallbacks(ad, { failed: fail, closed: handleClose });
    const onStarted = () => {
      // the video may have been closed already
      if (!this.adShowing) return;
      shown?.();
      engine.audio.silenceMusic(true);
      KVTools.error('pause music');
    };
    const play = async () => {
      await ad.load();
      await ad.show();
      inNextTick(onStarted);
    };

    // `onError` handles failures that the host reports
    play().catch(() => {});
    return true;
  }
}

export class Banner {
  private isWanted = false;
  private ad: BannerAd | null = null;
  private slot = -1;
  private offset = 0;
  private greatestHeight = 104;

  constructor(
    private readonly host: Host,
    private readonly device: Device,
    /** Version of the host's library that introduced banners. With an older one, a tip appears instead of a banner. */
    private readonly since: string | null,
    private readonly videos: VideoAds,
  ) {}

  /** Shows the banner when it has loaded. The returned function hides it. Does nothing while `adShowing` is true. */
  showBannerAd(slot: number): (() => void) | undefined {
    if (this.videos.adShowing) return;
    this.isWanted = true;
    if (this.ad && this.slot === slot) this.ad.show();
    else {
      this.slot = slot;
      this.create();
    }
    return () => this.closeBannerAD();
  }
  closeBannerAD(): void {
    this.isWanted = false;
    this.ad?.hide();
  }

  /** Height of the tallest banner made here so far, in game units, but never less than 104 points of the screen. */
  get height(): number {
    return (this.greatestHeight * GValue.Size_View.height) / this.device.system.screenHeight;
  }

  bannerOffsetY(offset: number): void {
    this.offset = -(this.device.system.screenHeight > 620 ? offset : offset - 5);
    if (this.ad) this.ad.style.top = this.topForUnknownSize;
  }
  private get topForUnknownSize(): number {
    const { screenHeight } = this.device.system;
    const distanceToLowerEdge = screenHeight > 650 ? 100 : 85;
    return screenHeight - distanceToLowerEdge + this.offset;
  }

  private create(): void {
    const { host, device } = this;
    if (this.since && !device.hasAtLeastVersion(this.since)) {
      GFunc.showFloatTips('微信版本过低');
      return;
    }

    this.ad?.hide();
    this.ad?.destroy();
    this.ad = null;

    const adUnitId = adIdOf(settings.host.bannerAds, this.slot);
    if (!adUnitId) {
      KVTools.log('no ad unit');
      return;
    }

    const { screenWidth, screenHeight } = device.system;
    const leftForUnknownSize = (screenWidth - 300) / 2;
    const style = { left: leftForUnknownSize, top: this.topForUnknownSize, width: 200, height: 100 };
    const ad = host.createBannerAd?.({ adUnitId, style });
    if (!ad) return;
    this.ad = ad;

    ad.onLoad(() => this.isWanted && ad === this.ad && ad.show());
    ad.onError((error) => KVTools.error('banner-error:', JSON.stringify(error)));

    ad.onResize(() => {
      const { realWidth = 0, realHeight = 0 } = ad.style;
      ad.style.left = screenWidth / 2 - realWidth / 2 + 0.1;
      const isShortScreen = screenHeight < 600;
      const shiftDown = (isShortScreen ? 5 : 0) - (device.isIphoneX ? 0.1 : 0);
      ad.style.top = screenHeight - realHeight + 0.1 + shiftDown;
      KVTools.warn('banner', ad.style.left, ad.style.top);

      this.greatestHeight = Math.max(this.greatestHeight, realHeight);
    });
  }
}
