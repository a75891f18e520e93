/** What the shell's scripts need of the phone: one plug-in that shows ads, one that brings settings from afar. */

export type AdEvent =
  'loaded' | 'load failed' | 'clicked' | 'displayed' | 'display failed' | 'reward received' | 'hidden';

/** Ads that cover the screen. Of each unit one is loaded at a time, and it is gone once it was shown. */
export interface FullScreenAds {
  /** All events of these ads come here. */
  listen(heard: (event: AdEvent) => void): void;
  /** Comes also while one loads, is ready or covers the screen, and may be ignored then. */
  load(unit: string): void;
  isReady(unit: string): boolean;
  show(unit: string): void;
}

export interface AdPlugin {
  /** "android" or "ios". */
  readonly platform: string;
  /** Calls back once it can load ads. */
  start(key: string, ready: () => void): void;
  readonly rewarded: FullScreenAds;
  readonly interstitial: FullScreenAds;
  /** At the bottom, in the middle. */
  createBanner(unit: string): void;
  showBanner(unit: string): void;
  hideBanner(unit: string): void;
}

type Failed = (error: unknown) => void;

/** Every operation calls back one time. */
export interface ConfigPlugin {
  /** Both in seconds. */
  setSettings(settings: { fetchTimeout: number; minimumFetchInterval: number }, done: () => void, failed: Failed): void;
  setDefaults(texts: Readonly<Record<string, string>>): void;
  fetchAndActivate(done: () => void, failed: Failed): void;
  getText(key: string, done: (text: string) => void, failed: Failed): void;
}

// biome-ignore lint/suspicious/noConsole: the shell's own log
export const log = (...parts: unknown[]) => console.log(...parts);
