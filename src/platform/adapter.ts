/** What a mini-game platform does for the game. The phone's own build has none: `GSDK.ts` says what happens then. */
import type { Node, Rect } from '../engine';

export type LaunchQuery = Readonly<Record<string, unknown>>;
type Done = () => void;

/** The facade hands these on as they are. */
export interface PassedOn {
  // Start and login
  initGame(): void;
  /** The callback gets the platform's login code. */
  initLogin(done: (code: string) => void): void;
  /** Once the player is known. */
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
  // Rank and friends
  setUserCloudStorage(): void;
  createRank(view: Node): void;
  createNext(view: Node, galaxy: number, tier: number): void;
  updaetSubDomainCanvas(): void;
  postMessage(type: string, data: unknown): void;
  checkRecieveGift(): void;
  onRankPageBtnClick(page: number): void;
  // Storage and service
  saveData(key: string, text: string): void;
  close_keyboard(): void;
  requestSubscribeMessage(slot: number): void;
  OpenCustomerServices(): void;
  setGameClubShow(on: boolean): void;
  // Events of the platform's own statistics
  bi_login(name?: string): void;
  send_bi_appOnce(step: number): void;
  send_bi_shareOut(point: number): void;
  send_bi_shareIn(point: number): void;
  /** 2 started, 3 closed early, 4 finished, 5 rewarded, 6 failed. */
  send_bi_adVideo(point: number, code: number): void;
  /** 1 share sent, 2 came by a share, 3 main weapon raised, 4 deputy weapon raised. */
  send_bi_action(type: number, value: number, more?: number): void;
  /** 1 started, 2 won, 3 lost. */
  send_bi_stage(type: number, stage: number): void;
}

/** For the rest the facade has another name, or an answer of its own where there is no platform. */
export interface PlatformAdapter extends PassedOn {
  authorize(done: Done, failed?: Done): void;
  readonly authorized: boolean;
  readonly bInitSDK: boolean;

  get_platform(): string;
  getIsIPhoneX(): boolean;
  readonly isIOSPlatform: boolean;
  /** 2 on iOS, else 1. */
  readonly curPlatform: number;
  /** Whether the platform hands on the parameters of a share. */
  readonly myParamSupport: boolean;
  readonly systemInfo: Readonly<Record<'screenWidth' | 'screenHeight', number>> & { readonly statusBarHeight?: number };
  /** The platform's own button in the corner, in game units. */
  getWxMenuButtonBoundingClientRect(): Readonly<Rect>;
  /** In game units. */
  getBannerRealHeight(): number;

  onShareBtnClick(title: string, imageUrl: string, query: string, done?: Done): void;
  /** What the game was launched with. */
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
