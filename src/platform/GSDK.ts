/** The platform behind the game: reports, events, ads. Silent so far. */
import type { Enum_GuideStep, Enum_Loading } from '../common/CommonEnum';

export const GSDK = {
  // Reports
  sendLoadingReport(_step: Enum_Loading): void {},
  sendGuideReport(_step: Enum_GuideStep): void {},
  sendOnlineReport(): void {},
  sendDieCount(_stage: number, _deaths: number): void {},
  sendStageFail(_stage: number): void {},
  sendWeaponLv(_stage: number, _main: number, _weapon: number, _level: number): void {},
  // Events of the platform
  bi_login(_name = ''): void {},
  send_bi_appOnce(_step: number): void {},
  /** 1 started, 2 won, 3 lost. */
  send_bi_stage(_type: number, _stage: number): void {},
  /** A short buzz, if the player wants any. */
  virbrate(_long: boolean): void {},
  // Ads that are shown later
  preloadCustomAd(): void {},
  preloadMatrixAd(): void {},
  preloadGridAd(): void {},
};
