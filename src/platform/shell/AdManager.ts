/** The ads of an app: rewarded videos, loaded in advance, interstitials with a pause between them, and a banner. */
import { type AdEvent, type AdPlugin, log } from './plugins';
import type { RemoteConfig } from './RemoteConfig';

/** Key of the ad account, and its ad ids. If the account has no ad of a kind, use any text that is no id. */
export interface AdAccount {
  key: string;
  rewarded: string;
  interstitial: string;
  banner: string;
}

/** Milliseconds until a video that has failed to load is requested again; doubled each time, up to the second value. */
const FIRST_RETRY_MS = 30;
const MAX_RETRY_MS = 30_000;
const INTERSTITIAL_RETRY_MS = 30_000;
/** Milliseconds until the next check whether a video is ready: the plug-in may ignore a request, or lose a video. */
const CHECK_MS = 120_000;
const NOT_DISPLAYED = Number.POSITIVE_INFINITY;

export class AdManager {
  /** Whether a reward was received since the plug-in was last told to show a video. */
  receivedReward = false;
  onComplete: ((earned: boolean) => void) | null = null;
  private retryMs = FIRST_RETRY_MS;
  private loadTimer: ReturnType<typeof setTimeout> | undefined;
  /** Time in ms at which the current video appeared, or `NOT_DISPLAYED`. */
  private displayedAt = NOT_DISPLAYED;
  /** Whether `hearPress` has ended the last video: its `hidden` event may still arrive. */
  private endedByPress = false;
  /** Number of interstitials that may still be skipped by chance; null until it is read from `config`. */
  private missAmount: number | null = null;
  /** Pause between a full-screen ad and the next interstitial; null until it is read from `config`. */
  private pauseMs: number | null = null;
  private coolTimer: ReturnType<typeof setTimeout> | undefined;
  private isInterstitialAllowed = true;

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
    this.plugin.rewarded.listen((event) => this.handleVideoEvent(event));
    this.loadRewarded();
  }
  private loadRewarded(): void {
    this.keepVideoReady(CHECK_MS);
    this.plugin.rewarded.load(this.account.rewarded);
  }
  private keepVideoReady(nextCheckMs: number): void {
    clearTimeout(this.loadTimer);
    this.loadTimer = setTimeout(() => {
      if (this.isRewardedAdReady()) this.keepVideoReady(CHECK_MS);
      else this.loadRewarded();
    }, nextCheckMs);
  }

  private handleVideoEvent(event: AdEvent): void {
    const isVideoOver = this.displayedAt === NOT_DISPLAYED;
    switch (event) {
      case 'loaded':
        this.retryMs = FIRST_RETRY_MS;
        break;
      case 'load failed':
        this.keepVideoReady(this.retryMs);
        this.retryMs = Math.min(2 * this.retryMs, MAX_RETRY_MS);
        break;
      case 'displayed':
        this.displayedAt = performance.now();
        this.endedByPress = false;
        break;
      case 'reward received':
        this.receivedReward = true; // until the next video starts
        // some plug-ins report the reward only after the video's end: the game was told false then, and now gets true
        if (isVideoOver) this.reportResult();
        break;
      case 'display failed':
        this.loadRewarded();
        this.displayedAt = NOT_DISPLAYED;
        this.reportResult();
        break;
      case 'hidden':
        this.loadRewarded();
        if (this.endedByPress) break; // `hearPress` has already run the lines below for this video
        this.displayedAt = NOT_DISPLAYED;
        this.reportResult();
        this.coolTime(); // delays the next interstitial
        break;
    }
  }
  /** Treats a video that appeared at least a second ago as over, because videos cover all buttons. */
  hearPress(): void {
    const msOnScreen = performance.now() - this.displayedAt;
    if (msOnScreen < 1000) return;
    this.handleVideoEvent('hidden');
    this.endedByPress = true;
  }

  /** Reports whether the reward was earned. An earned reward is reported only once. */
  private reportResult(): void {
    const tell = this.onComplete;
    if (this.receivedReward) this.onComplete = null;
    tell?.(this.receivedReward);
  }

  isRewardedAdReady(): boolean {
    return this.plugin.rewarded.isReady(this.account.rewarded);
  }
  showRewardedAd(done: (earned: boolean) => void): void {
    if (!this.isRewardedAdReady()) return;
    // the last video may have earned a reward, although its end was never reported
    if (this.receivedReward) this.reportResult();

    this.onComplete = done;
    this.receivedReward = false;
    this.keepVideoReady(CHECK_MS);
    this.plugin.rewarded.show(this.account.rewarded);
  }

  // --- Interstitials

  initializeInterstitialAds(): void {
    const { interstitial } = this.plugin;
    const load = () => interstitial.load(this.account.interstitial);

    interstitial.listen((event) => {
      if (event === 'load failed') setTimeout(load, INTERSTITIAL_RETRY_MS);
      if (event === 'display failed' || event === 'hidden') load();
      if (event === 'hidden') this.coolTime();
    });
    load();
  }

  showInterstitial(): void {
    const { interstitial } = this.plugin;
    const unit = this.account.interstitial;
    if (!interstitial.isReady(unit) || !this.isInterstitialAllowed || this.skipByChance()) return;

    this.isInterstitialAllowed = false;
    interstitial.show(unit);
  }

  private skipByChance(): boolean {
    if (this.plugin.platform !== 'android') return false;
    const { adConfig, interstitialConfig } = this.config();
    this.missAmount ??= interstitialConfig.missAmount;
    if (this.missAmount <= 0) return false;
    const interstitialChances = adConfig[1]!;
    if (interstitialChances.gailv_android >= Math.random()) return false;
    this.missAmount--;
    return true;
  }

  /** Prevents interstitials for `pauseMs`. */
  coolTime(): void {
    clearTimeout(this.coolTimer);
    this.pauseMs ??= this.config().interstitialConfig.interstitialCoolTime;
    this.coolTimer = setTimeout(() => {
      this.isInterstitialAllowed = true;
    }, this.pauseMs);
    this.isInterstitialAllowed = false;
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
