/** The way to the ads of the shell around the page. A plain browser has none, and the shell may bring them late:
 *  ask at every use. */

/** What the shell publishes as the page's global `adManager`. Nothing is waited for but a video's end. */
export interface AdManager {
  isRewardedAdReady(): boolean;
  /** Tells once whether the reward was earned; without a loaded video it does nothing. */
  showRewardedAd(done: (earned: boolean) => void): void;
  /** Under the shell's own pacing. */
  showInterstitial(): void;
  showBanner(): void;
  hideBanner(): void;
}

export const shellAds = () => (globalThis as { adManager?: AdManager }).adManager;
