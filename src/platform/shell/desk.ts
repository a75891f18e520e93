/** Simulates the app around the page, for tests in a browser: sets the globals `adManager`, with sample ads, and
 *  `remoteConfigManager`. Parameters in the page's address: `ads=none`, `ads=broken`, `interstitial=1`, `banner=1`. */
import { AdManager } from './AdManager';
import { createSampleAds, type Simulation } from './deskAds';
import type { ConfigPlugin } from './plugins';
import { RemoteConfig } from './RemoteConfig';

const options = new URLSearchParams(location.search);

/** Default settings, which this simulation returns as if they came from a server. */
const defaultTexts = new Map<string, string>();
const configPlugin: ConfigPlugin = {
  setSettings: (_settings, done) => setTimeout(done),
  setDefaults(texts) {
    for (const [key, text] of Object.entries(texts)) defaultTexts.set(key, text);
  },
  fetchAndActivate: (done) => setTimeout(done),
  getText: (key, done) => done(defaultTexts.get(key) ?? ''),
};

const reportCover = (covered: boolean) => dispatchEvent(new CustomEvent('adcover', { detail: covered }));

const remoteConfigManager = new RemoteConfig(configPlugin);
const account = { key: 'desk', rewarded: 'video', interstitial: 'interstitial', banner: 'banner' };
const adManager = new AdManager(
  createSampleAds(options.get('ads') as Simulation, reportCover),
  account,
  () => remoteConfigManager,
);
Object.assign(globalThis, { adManager, remoteConfigManager });
remoteConfigManager.init();
adManager.init();
if (options.has('interstitial')) adManager.initializeInterstitialAds();
if (options.has('banner')) adManager.initializeBannerAds();
