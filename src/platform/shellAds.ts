/** The way to the ads of the shell around the page. A plain browser has none, and the shell may bring them late:
 *  ask at every use. */

/** What the shell publishes as the page's global `adManager`. Nothing is waited for but a video's end. */
export interface AdManager {
  isRewardedAdReady(): boolean;
  /** Tells whether the reward was earned, also when that turns out after a "no"; without a loaded video it does nothing. */
  showRewardedAd(done: (earned: boolean) => void): void;
  /** A button of the game was pressed, so no ad covers it. A shell whose videos always tell their end needs no such hint. */
  hearPress?(): void;
  /** Under the shell's own pacing. */
  showInterstitial(): void;
  showBanner(): void;
  hideBanner(): void;
}

export const shellAds = () => (globalThis as { adManager?: AdManager }).adManager;
