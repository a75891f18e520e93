/** What the hosts of mini-games offer to the page that runs in them, as far as the game asks for it. Each host has only
 *  some of it: ask for every member before its use. No other file knows these globals or the shape of their records. */

/** Nearly every request is one record, answered later by one of its two callbacks. */
export interface Asked<T = unknown> {
  success?(result: T): void;
  fail?(error: unknown): void;
}

type Values = Readonly<Record<string, unknown>>;

/** How the game was opened; the host tells it again at each return to it. */
export interface LaunchOptions {
  readonly scene?: number;
  readonly query?: Values;
  /** The app that sent the player, and what it passed on. */
  readonly referrerInfo?: Values & { readonly appId?: string; readonly extraData?: Values };
}

/** Lengths in points of the screen, y down. */
export interface SystemInfo {
  readonly screenWidth: number;
  readonly screenHeight: number;
  /** Version of the host's library. */
  readonly SDKVersion?: string;
}

/** Its place may be changed at any time; `realWidth` and `realHeight` are known from its first resize on. */
export interface BannerAd {
  readonly style: { left: number; top: number; width: number; realWidth?: number; realHeight?: number };
  onResize(fn: () => void): void;
  onLoad(fn: () => void): void;
  onError(fn: (error: unknown) => void): void;
  show(): void;
  hide(): void;
  destroy(): void;
}

/** The maker's statistics, plugged into a host. */
export interface Statistics {
  appOnce?(record: object): void;
  action?(record: object): void;
}

export interface Host {
  readonly tarnel?: Statistics;

  // Start and return
  getLaunchOptionsSync?(): LaunchOptions;
  onShow?(fn: (options: LaunchOptions) => void): void;
  getSystemInfoSync?(): SystemInfo;

  // The player
  getUserInfo?(asked: Asked<{ readonly userInfo?: { readonly gender?: number } }>): void;
  getStorage?(asked: Asked<{ readonly data?: unknown }> & { readonly key: string }): void;
  setUserCloudStorage?(asked: Asked & { readonly kv_list: readonly { key: string; value: string }[] }): void;

  // Ads and other games
  createBannerAd?(given: {
    readonly adUnitId: string;
    readonly style: Readonly<Record<'left' | 'top' | 'width', number>>;
  }): BannerAd;
  previewImage?(asked: Asked & { readonly current: string; readonly urls: readonly string[] }): void;
  navigateToMiniProgram?(
    asked: Asked & { readonly appId: string; readonly path?: string; readonly extraData: Values },
  ): void;
  navigateToMiniGame?(asked: Asked & { readonly pkgName: string; readonly extraData: Values }): void;
  showMoreGamesModal?(
    asked: Asked & { readonly appLaunchOptions: readonly { readonly appId: string; readonly extraData: Values }[] },
  ): void;
}

/** WeChat, QQ, OPPO, Toutiao, and the older QQ. */
export type HostName = 'wx' | 'qq' | 'qg' | 'tt' | 'BK';

/** The host of that name around this page, if there is one. It may come late: ask at every use. */
export const host = (name: HostName) => (globalThis as Partial<Record<HostName, Host>>)[name];

/** Where no host carries the maker's statistics, the page itself may. */
export const statistics = () => (host('wx') ?? host('BK') ?? host('qg') ?? (globalThis as Host)).tarnel;
