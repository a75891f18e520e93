/** Functions of a mini-game platform. Most builds run without one: `GSDK.ts` says what happens then. */
import type { Node, Rect } from '../engine';

export type LaunchQuery = Readonly<Record<string, unknown>>;
type Done = () => void;

/** `GSDK` has functions with the same names, which call these when needed. */
export interface PlatformFunctions {
  // Start and login
  initGame(): void;
  initLogin(done: (code: string) => void): void;
  /** Called after the login. */
  startGameInit(): void;
  checkAuthorize(): void;
  // Ads of the platform
  preLoadAdver(point: number): void;
  preloadCustomAd(): void;
  showCustomAd(): void;
  hideCustomAd(): void;
  preloadMatrixAd(): void;
  showMatrixAd(): void;
  hideMatrixAd(): void;
  preloadGridAd(): void;
  showGridAd(): void;
  hideGridAd(): void;
  // Ranking of friends, and their gifts
  setUserCloudStorage(): void;
  createRank(view: Node): void;
  createNext(view: Node, galaxy: number, tier: number): void;
  updaetSubDomainCanvas(): void;
  postMessage(type: string, data: unknown): void;
  checkRecieveGift(): void;
  onRankPageBtnClick(direction: number): void;
  // Storage, keyboard, subscribe messages, customer service, club
  saveData(key: string, text: string): void;
  close_keyboard(): void;
  requestSubscribeMessage(slot: number): void;
  OpenCustomerServices(): void;
  setGameClubShow(on: boolean): void;
  // Events for statistics
  bi_login(name?: string): void;
  send_bi_appOnce(step: number): void;
  send_bi_shareOut(point: number): void;
  send_bi_shareIn(point: number): void;
  /** `code`: 2 video requested, 3 missed or failed, 4 finished, 5 rewarded. */
  send_bi_adVideo(point: number, code: number): void;
  /** `type`: 1 share begun, 2 game opened from a share, 3 knives upgraded, 4 second weapon upgraded. */
  send_bi_action(type: number, value: number, more?: number): void;
  /** `type`: 1 stage started, 2 won, 3 lost. */
  send_bi_stage(type: number, stage: number): void;
}

export interface PlatformAdapter extends PlatformFunctions {
  authorize(done: Done, failed?: Done): void;
  readonly authorized: boolean;
  readonly bInitSDK: boolean;

  get_platform(): string;
  getIsIPhoneX(): boolean;
  readonly isIOSPlatform: boolean;
  /** 2 on iOS, else 1. */
  readonly curPlatform: number;
  /** Whether the platform passes on the parameters of a share. */
  readonly myParamSupport: boolean;
  readonly systemInfo: Readonly<Record<'screenWidth' | 'screenHeight', number>> & { readonly statusBarHeight?: number };
  /** Position and size of the platform's own menu button, in game units. */
  getWxMenuButtonBoundingClientRect(): Readonly<Rect>;
  /** Height to keep free for the banner ad, in game units. */
  getBannerRealHeight(): number;

  /** Opens the platform's dialog for sharing. */
  onShareBtnClick(title: string, imageUrl: string, query: string, done?: Done): void;
  /** Parameters of the share from which the game was opened, or null. So far it is always null in the game. */
  shareQuery: LaunchQuery | null;

  show_model(
    title: string,
    content: string,
    onConfirm?: Done,
    onCancel?: Done,
    cancelText?: string,
    showCancel?: boolean,
  ): void;
  clearStorage(done: Done): void;
  showFeedBackBtn(on: boolean): void;
}
