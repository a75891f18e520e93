/** The shell's ads: one rewarded video always on its way, interstitials that keep their distance, a banner. */
import { type AdEvent, type AdPlugin, log } from './plugins';
import type { RemoteConfig } from './RemoteConfig';

/** Of the ad account. A unit that the platform lacks is a text that names none. */
export interface AdAccount {
  key: string;
  rewarded: string;
  interstitial: string;
  banner: string;
}

/** Milliseconds until a video that did not load is asked for again: the first time, and at most. */
const FIRST_RETRY = 30;
const LONGEST_RETRY = 30_000;
/** Milliseconds until the next look whether a video is ready: the shell may have been busy, or have lost the one it had. */
const PATIENCE = 120_000;

export class AdManager {
  /** The video that is shown has earned its reward. */
  receivedReward = false;
  onComplete: ((earned: boolean) => void) | null = null;
  private retry = FIRST_RETRY;
  private loadTimer: ReturnType<typeof setTimeout> | undefined;
  /** When the video that covers the game came up, in ms. */
  private displayed = Number.POSITIVE_INFINITY;
  /** The last video was: its `hidden` may still come, and says nothing about the next one. */
  private endedByPress = false;
  /** Interstitials that may still be skipped, and the pause after an ad in ms; each is read when first needed. */
  private missAmount: number | null = null;
  private pause: number | null = null;
  private coolTimer: ReturnType<typeof setTimeout> | undefined;
  private cloudShowInterstitial = true;

  /** The settings are asked for whenever one is needed. */
  constructor(
    private readonly plugin: AdPlugin,
    private readonly account: AdAccount,
    private readonly config: () => Pick<RemoteConfig, 'adConfig' | 'interstitialConfig'>,
  ) {}

  init(): void {
    log('ads: starting');
    this.plugin.start(this.account.key, () => {
      log('ads: ready');
      this.initializeRewardedAds();
    });
  }

  // --- Rewarded video

  initializeRewardedAds(): void {
    this.plugin.rewarded.listen((event) => this.hearRewarded(event));
    this.loadRewarded();
  }
  private loadRewarded(): void {
    this.loadLater(PATIENCE);
    this.plugin.rewarded.load(this.account.rewarded);
  }
  private loadLater(pause: number): void {
    clearTimeout(this.loadTimer);
    const look = () => (this.isRewardedAdReady() ? this.loadLater(PATIENCE) : this.loadRewarded());
    this.loadTimer = setTimeout(look, pause);
  }

  private hearRewarded(event: AdEvent): void {
    switch (event) {
      case 'loaded':
        this.retry = FIRST_RETRY;
        break;
      case 'load failed':
        this.loadLater(this.retry);
        this.retry = Math.min(2 * this.retry, LONGEST_RETRY);
        break;
      case 'displayed':
        this.displayed = performance.now();
        this.endedByPress = false;
        break;
      case 'reward received':
        this.receivedReward = true;
        // some tell it last
        if (this.displayed === Number.POSITIVE_INFINITY) this.complete();
        break;
      case 'display failed':
      case 'hidden':
        this.loadRewarded();
        if (event === 'hidden' && this.endedByPress) break;
        this.displayed = Number.POSITIVE_INFINITY;
        this.complete();
        if (event === 'hidden') this.coolTime();
        break;
    }
  }
  /** No press gets through an ad: a video that came up a second ago or more is over, although it never told. */
  hearPress(): void {
    if (performance.now() - this.displayed < 1000) return;
    this.hearRewarded('hidden');
    this.endedByPress = true;
  }

  /** A reward is told once, however often its video closes. */
  private complete(): void {
    const tell = this.onComplete;
    if (this.receivedReward) this.onComplete = null;
    tell?.(this.receivedReward);
  }

  isRewardedAdReady(): boolean {
    return this.plugin.rewarded.isReady(this.account.rewarded);
  }
  showRewardedAd(done: (earned: boolean) => void): void {
    if (!this.isRewardedAdReady()) return;
    // the last video's: its end was never told
    if (this.receivedReward) this.complete();
    this.onComplete = done;
    this.receivedReward = false;
    this.loadLater(PATIENCE);
    this.plugin.rewarded.show(this.account.rewarded);
  }

  // --- Interstitials

  initializeInterstitialAds(): void {
    const { interstitial } = this.plugin;
    const load = () => interstitial.load(this.account.interstitial);
    interstitial.listen((event) => {
      if (event === 'load failed') setTimeout(load, 30_000);
      if (event === 'display failed' || event === 'hidden') load();
      if (event === 'hidden') this.coolTime();
    });
    load();
  }

  showInterstitial(): void {
    const { interstitial } = this.plugin;
    const unit = this.account.interstitial;
    if (!interstitial.isReady(unit) || !this.cloudShowInterstitial || this.isSkipped()) return;
    this.cloudShowInterstitial = false;
    interstitial.show(unit);
  }

  private isSkipped(): boolean {
    if (this.plugin.platform !== 'android') return false;
    const { adConfig, interstitialConfig } = this.config();
    this.missAmount ??= interstitialConfig.missAmount;
    if (this.missAmount <= 0 || adConfig[1]!.gailv_android >= Math.random()) return false;
    this.missAmount--;
    return true;
  }

  /** After every ad that covered the screen, none comes by itself for a while. */
  coolTime(): void {
    clearTimeout(this.coolTimer);
    this.pause ??= this.config().interstitialConfig.interstitialCoolTime;
    this.coolTimer = setTimeout(() => {
      this.cloudShowInterstitial = true;
    }, this.pause);
    this.cloudShowInterstitial = false;
  }

  // --- Banner

  initializeBannerAds(): void {
    this.plugin.createBanner(this.account.banner);
  }
  showBanner(): void {
    this.plugin.showBanner(this.account.banner);
  }
  hideBanner(): void {
    this.plugin.hideBanner(this.account.banner);
  }
}
