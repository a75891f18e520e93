/** What a mini-game platform does for the game. The phone's own build has none: `GSDK.ts` says what happens then. */
import type { Node, Rect } from '../engine';

export type LaunchQuery = Readonly<Record<string, unknown>>;
type Done = () => void;

export interface PlatformAdapter {
  // Start and login
  initGame(): void;
  /** The callback gets the platform's login code. */
  initLogin(done: (code: string) => void): void;
  /** Once the player is known. */
  startGameInit(): void;
  authorize(done: Done, failed?: Done): boolean;
  getGameScreenTopOffsetY(): number;
  getSystemInfo(): { readonly screenWidth: number; readonly screenHeight: number } | undefined;
  /** The platform's own button in the corner, in game units. */
  getWxMenuButtonBoundingClientRect(): Readonly<Rect>;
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
  // Shares, rank and friends
  on_share(title: string, imageUrl: string, query: string, done?: Done): void;
  /** What the game was launched with. */
  getShareQuery(): LaunchQuery | null;
  setShareQuery(query: LaunchQuery | null): void;
  setUserCloudStorage(): void;
  createRank(view: Node): void;
  updaetSubDomainCanvas(): void;
  postMessage(type: string, data: unknown): void;
  checkRecieveGift(): void;
  onRankPageBtnClick(page: number): void;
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
  // Dialogs, storage and service
  show_model(
    title: string,
    content: string,
    onConfirm?: Done,
    onCancel?: Done,
    cancelText?: string,
    showCancel?: boolean,
  ): void;
  clearStorage(done: Done): void;
  requestSubscribeMessage(slot: number): void;
  saveData(key: string, text: string): void;
  close_keyboard(): void;
}
