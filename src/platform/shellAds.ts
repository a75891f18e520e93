/** Ads of the shell, the app or portal around the page. A plain browser has none. Call `shellAds()` at each use, as the
 *  shell may add its ads late. */

/** The object that the shell provides as the global `adManager`. The game waits only for the end of videos. */
export interface AdManager {
  isRewardedAdReady(): boolean;
  /** Tells `done` whether the reward was earned; true may follow after false. Does nothing if no video is loaded. */
  showRewardedAd(done: (earned: boolean) => void): void;
  /** Called when a button is pressed, from the first video on: so no video shows now, unless it has just appeared. */
  hearPress?(): void;
  /** Asks for a full-screen ad. The shell decides whether it is time for one. */
  showInterstitial(): void;
  showBanner(): void;
  hideBanner(): void;
}

export const shellAds = () => (globalThis as { adManager?: AdManager }).adManager;
