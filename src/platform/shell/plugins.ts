/** The two plug-ins that the app must have for the scripts in this folder: for ads, and for settings from a server. */

export type AdEvent =
  'loaded' | 'load failed' | 'clicked' | 'displayed' | 'display failed' | 'reward received' | 'hidden';

/** Ads that cover the screen. For each `unit` (an ad id) one ad is loaded at a time, and it can be shown only once. */
export interface FullScreenAds {
  listen(onEvent: (event: AdEvent) => void): void;
  /** Loads an ad. May do nothing if one is loading, ready or shown. */
  load(unit: string): void;
  isReady(unit: string): boolean;
  show(unit: string): void;
}

export interface AdPlugin {
  /** "android" or "ios". */
  readonly platform: string;
  /** Calls `ready` as soon as ads can be loaded. */
  start(key: string, ready: () => void): void;
  readonly rewarded: FullScreenAds;
  readonly interstitial: FullScreenAds;
  /** Creates a banner at the bottom of the screen, in the middle. */
  createBanner(unit: string): void;
  showBanner(unit: string): void;
  hideBanner(unit: string): void;
}

type Failed = (error: unknown) => void;

/** Each function with callbacks calls exactly one of them, once. */
export interface ConfigPlugin {
  /** Both times are in seconds. */
  setSettings(settings: { fetchTimeout: number; minimumFetchInterval: number }, done: () => void, failed: Failed): void;
  setDefaults(texts: Readonly<Record<string, string>>): void;
  fetchAndActivate(done: () => void, failed: Failed): void;
  getText(key: string, done: (text: string) => void, failed: Failed): void;
}

// biome-ignore lint/suspicious/noConsole: the shell's own log
export const log = (...parts: unknown[]) => console.log(...parts);
