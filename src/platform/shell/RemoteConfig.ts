/** How often interstitials come: what the program says itself, until other values have been fetched. */
import { type ConfigPlugin, log } from './plugins';

/** Chances from 0 to 1. */
interface Chances {
  Category: string;
  gailv_android: number;
  gailv_ios: number;
}
interface Pacing {
  /** Requests that chance may skip, once per run. */
  missAmount: number;
  /** In ms. */
  interstitialCoolTime: number;
}

const chances: readonly Chances[] = [
  { Category: 'launch', gailv_android: 0.8, gailv_ios: 0.8 },
  { Category: 'interstitial', gailv_android: 0.8, gailv_ios: 0.8 },
];
const pacing: Pacing = { missAmount: 4, interstitialCoolTime: 50_000 };

/** The record with each number of the fetched one that can be used. */
function withNumbers<T extends object>(record: T, fetched: unknown): T {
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
  adConfig = chances;
  interstitialConfig = pacing;

  constructor(private readonly plugin: ConfigPlugin) {}

  init(): void {
    this.plugin.setSettings(
      { fetchTimeout: 60, minimumFetchInterval: 3600 },
      () => {
        log('Successfully set Remote Config settings');
        this.getConfig();
      },
      (error) => console.error(`Error setting Remote Config settings: ${error}`),
    );
    this.plugin.setDefaults({ advertisement: JSON.stringify(chances), interstitial: JSON.stringify(pacing) });
  }

  getConfig(): void {
    const failed = (error: unknown) => console.error(error);
    const { plugin } = this;
    plugin.fetchAndActivate(() => {
      const readChances = (text: string) => {
        log('getConfig', text);
        const rows = parse(text);
        this.adConfig = chances.map((row, i) => withNumbers(row, Array.isArray(rows) ? rows[i] : null));
      };
      const readPacing = (text: string) => {
        this.interstitialConfig = withNumbers(pacing, parse(text));
      };
      plugin.getText('advertisement', readChances, failed);
      plugin.getText('interstitial', readPacing, failed);
    }, failed);
  }
}
