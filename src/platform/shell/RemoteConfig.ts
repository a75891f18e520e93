/** Settings for how often interstitials are shown: default values, until others have been fetched from a server. */
import { type ConfigPlugin, log } from './plugins';

/** Chances from 0 to 1 that an ad is not skipped: see `missAmount`. Only that of interstitials on Android is used. */
interface Chances {
  Category: string;
  gailv_android: number;
  gailv_ios: number;
}
interface Pacing {
  /** On Android, at most this many interstitials are skipped by chance until the page is reloaded. */
  missAmount: number;
  /** Milliseconds after a full-screen ad until the next interstitial may show. */
  interstitialCoolTime: number;
}

const defaultChances: readonly Chances[] = [
  { Category: 'launch', gailv_android: 0.8, gailv_ios: 0.8 },
  { Category: 'interstitial', gailv_android: 0.8, gailv_ios: 0.8 },
];
const defaultPacing: Pacing = { missAmount: 4, interstitialCoolTime: 50_000 };

function withValidNumbers<T extends object>(record: T, fetched: unknown): T {
  const numbers = Object.entries((fetched ?? {}) as object).filter(
    ([name, value]) => typeof record[name as keyof T] === 'number' && Number.isFinite(value) && value >= 0,
  );
  return { ...record, ...Object.fromEntries(numbers) };
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

export class RemoteConfig {
  adConfig = defaultChances;
  interstitialConfig = defaultPacing;

  constructor(private readonly plugin: ConfigPlugin) {}

  init(): void {
    this.plugin.setSettings(
      { fetchTimeout: 60, minimumFetchInterval: 3600 }, // in seconds
      () => {
        log('Successfully set Remote Config settings');
        this.getConfig();
      },
      (error) => console.error(`Error setting Remote Config settings: ${error}`),
    );
    this.plugin.setDefaults({
      advertisement: JSON.stringify(defaultChances),
      interstitial: JSON.stringify(defaultPacing),
    });
  }

  /** Fetches both settings from the server. Numbers that are missing or not valid keep their default values. */
  getConfig(): void {
    const failed = (error: unknown) => console.error(error);
    const { plugin } = this;

    plugin.fetchAndActivate(() => {
      const applyChances = (text: string) => {
        log('getConfig', text);
        const rows = parse(text);
        this.adConfig = defaultChances.map((row, i) => withValidNumbers(row, Array.isArray(rows) ? rows[i] : null));
      };
      const applyPacing = (text: string) => {
        this.interstitialConfig = withValidNumbers(defaultPacing, parse(text));
      };

      plugin.getText('advertisement', applyChances, failed);
      plugin.getText('interstitial', applyPacing, failed);
    }, failed);
  }
}
