/** Ads that the host draws from templates. There are three kinds, with different positions and behaviour. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { settings } from '../../common/settings';
import { engine } from '../../engine';
import { GSDK } from '../GSDK';
import type { Device } from './device';
import { type Host, inNextTick, type TemplateAd } from './host';

const RETRY_MS = 3000;
const MAX_TRIES_WHILE_LOADING = 4;
/** Seconds after which the host replaces the ad by another one. */
const INTERVAL = 60;

interface Kind {
  /** Name in some log messages. Others use `nameInErrors` instead, if it is set. */
  name: string;
  nameInErrors?: string;
  /** Log texts for events. `shownAtOnce`: an ad that had already loaded is shown. */
  logTexts: Partial<Record<'alreadyShown' | 'made' | 'loaded' | 'shown' | 'shownAtOnce' | 'hidden' | 'closed', string>>;
  /** Version of the host's library that introduced this kind of ad. */
  since: string;
  create(host: Host, device: Device): TemplateAd | undefined;
  /** Whether `load` always replaces the ad, and `hide` stops waiting for an ad that is loading. */
  isNewEachTime?: boolean;
  /** Whether an ad that the player has closed must load again (`gone`), or can be shown at once (`hidden`). */
  whenClosed?: 'gone' | 'hidden';
  /** Whether the home screen takes no touches while the ad is shown. */
  blocksHome?: boolean;
}

const idOrNull = (id: string | undefined): string | null => {
  if (!id) KVTools.log('no ad unit');
  return id || null;
};

export const templateKinds = {
  /** A small ad near the upper right corner. */
  custom: {
    name: 'customAd',
    logTexts: {
      alreadyShown: 'customAd 正在展示中',
      made: '原生广告加载2111',
      loaded: '原生广告加载成功',
      shown: '原生广告展示成功',
      shownAtOnce: '原生广告展示成功',
      hidden: '隐藏原生模板广告',
      closed: 'customAd close',
    },
    since: '2.11.1',
    whenClosed: 'gone',
    create(host, device) {
      const [android, ios] = settings.host.customAds;
      const adUnitId = idOrNull(device.isIos ? ios : android);
      KVTools.log('customAdId : ', adUnitId);
      const topBar = GValue.Has_TopBar ? 44 * device.scale.y : 0;
      const style = { left: device.system.screenWidth - 70, top: 80 + topBar, fixed: true };
      return adUnitId ? host.createCustomAd?.({ adUnitId, adIntervals: INTERVAL, style }) : undefined;
    },
  },
  /** A large ad across the middle of the screen. */
  matrix: {
    name: 'MatrixAd',
    logTexts: {
      alreadyShown: 'MatrixAd 正在展示中',
      made: 'Matrix广告加载2111',
      loaded: 'matrix广告加载成功',
      shown: 'matrix广告展示成功',
      shownAtOnce: '原生广告展示成功',
      hidden: '隐藏原生模板广告',
      closed: 'MatrixAd close',
    },
    since: '2.11.1',
    whenClosed: 'hidden',
    blocksHome: true,
    create(host, device) {
      const adUnitId = idOrNull(settings.host.matrixAd);
      const style = { left: 0, top: device.system.screenHeight / 2 - 250, fixed: false };
      KVTools.log('Matrix广告top = ', style.top);
      return adUnitId ? host.createCustomAd?.({ adUnitId, adIntervals: INTERVAL, style }) : undefined;
    },
  },
  /** An ad below the middle of the screen. */
  grid: {
    name: 'GridAd',
    nameInErrors: 'gridAd',
    logTexts: { loaded: '格子广告加载成功' },
    since: '2.9.2',
    isNewEachTime: true,
    create(host, device) {
      const adUnitId = idOrNull(settings.host.gridAd);
      const { screenWidth, screenHeight } = device.system;
      const width = Math.min(screenWidth, 360);
      const top = screenHeight / 2 + 192 * device.scale.y;
      const style = { left: (screenWidth - width) / 2, top, width, fixed: true };

      KVTools.log('posY1 ', top, style.left, width);
      return adUnitId ? host.createGridAd?.({ adUnitId, adIntervals: INTERVAL, style }) : undefined;
    },
  },
} as const satisfies Record<string, Kind>;

export class TemplateAdShow {
  private ad: TemplateAd | null = null;
  private isLoading = false;
  private isReady = false;
  private isShown = false;
  /** Whether `hide` was called since the last `load`. If so, `onLoad` doesn't show the ad when it has loaded, even if
   *  `show` is called meanwhile. */
  private wasHiddenSinceLoad = false;
  private triesWhileLoading = 0;
  private onLoad: (() => void) | null = null;

  constructor(
    private readonly host: Host,
    private readonly device: Device,
    private readonly kind: Kind,
  ) {}

  private log(event: keyof Kind['logTexts']): void {
    const text = this.kind.logTexts[event];
    if (text) KVTools.log(text);
  }

  /** Shows the ad if it has loaded, except in a stage. An ad that has not loaded may appear later. */
  show(): void {
    const { kind } = this;
    if (this.isShown) this.log('alreadyShown');
    else if (this.ad && this.isReady) this.showUnlessInStage('shownAtOnce');
    else if (this.triesWhileLoading >= MAX_TRIES_WHILE_LOADING) {
      KVTools.log(`${kind.name}尝试加载失败`);
      this.hide(); // gives up until an ad has loaded
    } else if (this.isLoading) {
      KVTools.log(`${kind.name}正在加载中`);
      this.triesWhileLoading++;
      engine.clock.after(RETRY_MS, () => {
        if (!this.wasHiddenSinceLoad) this.show();
      });
    } else {
      KVTools.log(`开始创建${kind.name}`);
      this.load({ thenShow: true });
    }
  }

  /** Creates an ad, or waits for the existing one. With `thenShow` the ad may appear as soon as it has loaded. */
  load({ thenShow = false } = {}): void {
    const { kind, host, device } = this;
    if (!device.hasAtLeastVersion(kind.since)) {
      KVTools.log(`版本过低,不支持${kind.nameInErrors ?? kind.name}`);
      return;
    }

    if (kind.isNewEachTime) {
      this.ad?.hide();
      this.isShown = false;
    }

    if (!this.ad || kind.isNewEachTime) {
      this.setAd(kind.create(host, device) ?? null);
      if (this.ad) this.log('made');
    }

    const { ad } = this;
    if (!ad) return;
    if (this.onLoad) ad.offLoad(this.onLoad);

    // nothing to request: the host loads a new ad at once, and replaces an existing one every `INTERVAL` seconds
    this.isLoading = true;
    this.wasHiddenSinceLoad = false;
    this.onLoad = this.nextTickUnlessReplaced(ad, () => {
      this.isLoading = false;
      this.isReady = true;
      this.triesWhileLoading = 0;
      this.log('loaded');
      if (!this.wasHiddenSinceLoad && thenShow) this.showUnlessInStage('shown');
    });
    ad.onLoad(this.onLoad);
  }

  hide(): void {
    this.isShown = false;
    this.wasHiddenSinceLoad = true;
    if (this.kind.isNewEachTime && this.isLoading) {
      this.isLoading = false;
      if (this.onLoad) this.ad?.offLoad(this.onLoad);
    }

    this.log('hidden');
    this.ad?.hide();
    this.setHomeTouchesBlocked(false);
  }

  private showUnlessInStage(logEvent: 'shown' | 'shownAtOnce'): void {
    const { ad } = this;
    // the player may have started a stage while the ad was loading
    if (!ad || GValue.IsInGame) return;

    this.triesWhileLoading = 0;
    this.isShown = true;
    ad.show().catch(this.nextTickUnlessReplaced(ad, () => this.handleFailure()));
    this.setHomeTouchesBlocked(true);
    this.log(logEvent);
  }
  /** The ad can't be loaded or shown, so the home screen must take touches. */
  private handleFailure(): void {
    this.isLoading = false;
    this.isShown = false;
    this.setHomeTouchesBlocked(false);
  }
  private setHomeTouchesBlocked(on: boolean): void {
    if (!this.kind.blocksHome || !GValue.HomeUI) return;
    KVTools.log(on ? 'homeui showShield' : 'homeui hideShield');
    if (on) GValue.HomeUI.showShield();
    else GValue.HomeUI.hideShield();
  }

  private setAd(ad: TemplateAd | null): void {
    this.ad = ad;
    this.onLoad = null;
    const { kind } = this;
    if (!ad) return;

    const failed = this.nextTickUnlessReplaced(ad, () => this.handleFailure());
    ad.onError((error) => {
      KVTools.log(`${kind.nameInErrors ?? kind.name}Err: `, JSON.stringify(error));
      failed();
    });

    const closed = () => {
      this.isShown = false;
      if (kind.whenClosed === 'gone') this.isReady = false;
      this.setHomeTouchesBlocked(false);

      // when the player closes the large ad, the small one may follow
      const isHomeInFront = GValue.HomeUI && GValue.PanelCount === 0;
      if (kind.blocksHome && isHomeInFront) GSDK.showCustomAd();
      this.log('closed');
    };

    // some kinds report with `onClose` that the player has closed them, others with `onHide`
    if (kind.whenClosed === 'gone') ad.onClose(this.nextTickUnlessReplaced(ad, closed));
    else if (kind.whenClosed === 'hidden') ad.onHide?.(this.nextTickUnlessReplaced(ad, closed));
  }

  /** Wraps a callback for the host: it runs in the next tick, and only if `ad` has not been replaced by then. */
  private nextTickUnlessReplaced(ad: TemplateAd, fn: () => void): () => void {
    return () => {
      inNextTick(() => ad === this.ad && fn());
    };
  }
}
