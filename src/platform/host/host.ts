/** Types of the functions that mini-game hosts offer and the game uses. Each host has only some of them, so check if a
 *  function exists before calling it. No other file of the game accesses the hosts' global variables. */

import { error } from '../../common/log';
import { engine } from '../../engine';

/** Callbacks in the parameters of many host functions. At most one of them is called. */
export interface RequestCallbacks<T = unknown> {
  success?(result: T): void;
  fail?(error: unknown): void;
}

type UnknownFields = Readonly<Record<string, unknown>>;

/** How the player came to the game, at its start or at a later return. */
export interface LaunchOptions {
  readonly scene?: number;
  readonly query?: UnknownFields;
  /** The app from which the player came, and the data that it passed on. */
  readonly referrerInfo?: UnknownFields & { readonly appId?: string; readonly extraData?: UnknownFields };
}

/** Data of the phone. All lengths are in screen points. */
export interface SystemInfo {
  readonly screenWidth: number;
  readonly screenHeight: number;
  readonly statusBarHeight?: number;
  readonly pixelRatio?: number;
  /** Version of the host's library. */
  readonly SDKVersion?: string;
  /** Version of the host's app. */
  readonly version?: string;
  readonly brand?: string;
  readonly model?: string;
  /** For example "android", "ios" or "iOS 12". */
  readonly platform?: string;
  /** Name and version of the operating system. */
  readonly system?: string;
  /** The host's estimate of the phone's speed. */
  readonly benchmarkLevel?: number;
}

/** A button that the host shows over the game. */
export interface HostButton<T = unknown> {
  show(): void;
  hide(): void;
  onTap?(fn: (result: T) => void): void;
  offTap?(fn: (result: T) => void): void;
}
export type Box = Readonly<Record<'left' | 'top' | 'width' | 'height', number>>;
export interface UserInfo {
  readonly nickName?: string;
  readonly avatarUrl?: string;
  readonly gender?: number;
}
/** Result of a tap on a button that asks for the player's name. Without `encryptedData` the player has refused. */
export interface AuthorisationResult {
  readonly encryptedData?: string;
  readonly userInfo?: UserInfo;
}

type Failure = { readonly errCode?: number; readonly errMsg?: string };
/** For the same ad id, the host may return the same object again, with its old callbacks. */
export interface VideoAd {
  load(): Promise<unknown>;
  show(): Promise<unknown>;
  onLoad(fn: () => void): void;
  offLoad(fn: () => void): void;
  onError(fn: (error: Failure) => void): void;
  offError(fn: (error: Failure) => void): void;
  onClose(fn: (report?: { readonly isEnded?: boolean }) => void): void;
  offClose(fn: (report?: { readonly isEnded?: boolean }) => void): void;
}
export interface TemplateAd {
  show(): Promise<unknown>;
  hide(): void;
  onLoad(fn: () => void): void;
  offLoad(fn: () => void): void;
  onError(fn: (error: unknown) => void): void;
  onClose(fn: () => void): void;
  onHide?(fn: () => void): void;
}

/** A separate script draws the player's friends on `canvas`. The game can only send messages to that script. */
export interface OpenDataContext {
  readonly canvas: HTMLCanvasElement;
  postMessage(message: object): void;
}
/** Calls the game's programs on the host's servers. */
export interface Cloud {
  init(): void;
  callFunction(
    asked: RequestCallbacks<{ readonly result?: unknown }> & { readonly name: string; readonly data?: object },
  ): void;
  /** Wraps the id of an encrypted value, which the host's servers decrypt. */
  CloudID(id: string): unknown;
}
export interface FileManager {
  readdir?(asked: RequestCallbacks<{ readonly files?: readonly string[] }> & { readonly dirPath: string }): void;
  stat(asked: RequestCallbacks<{ readonly stats: { isFile(): boolean } }> & { readonly path: string }): void;
  unlink(asked: { readonly filePath: string; complete?(): void }): void;
}

/** The position in `style` may be changed later. `onResize` tells when `realWidth` and `realHeight` are set. */
export interface BannerAd {
  readonly style: { left: number; top: number; width: number; realWidth?: number; realHeight?: number };
  onResize(fn: () => void): void;
  onLoad(fn: () => void): void;
  onError(fn: (error: unknown) => void): void;
  show(): void;
  hide(): void;
  destroy(): void;
}

/** Collects statistics for the game's developer; a plug-in of the host or the web page. */
export interface Statistics {
  login?(record: object): void;
  appOnce?(record: object): void;
  action?(record: object): void;
}

export interface Host {
  readonly tarnel?: Statistics;

  // Start, login, leaving and returning, sound, data of the phone and its screen
  getLaunchOptionsSync?(): LaunchOptions | undefined;
  onShow?(fn: (options: LaunchOptions) => void): void;
  offShow?(fn: (options: LaunchOptions) => void): void;
  getSystemInfoSync?(): SystemInfo | undefined;

  /** Without a `code` the login has failed. */
  login?(asked: RequestCallbacks<{ readonly code?: string; readonly errMsg?: string }> & { complete?(): void }): void;
  onHide?(fn: () => void): void;
  onAudioInterruptionEnd?(fn: () => void): void;
  getMenuButtonBoundingClientRect?(): Box | undefined;

  // Storage, vibration, keyboard, clipboard, web requests
  setStorage?(asked: RequestCallbacks & { readonly key: string; readonly data: string }): void;
  getStorageSync?(key: string): unknown;
  getFileSystemManager?(): FileManager | undefined;
  readonly env?: { readonly USER_DATA_PATH: string };
  vibrateLong?(asked: RequestCallbacks): void;
  vibrateShort?(asked: RequestCallbacks): void;
  hideKeyboard?(asked: RequestCallbacks): void;
  setClipboardData?(asked: RequestCallbacks & { readonly data: string }): void;
  request?(asked: RequestCallbacks & { readonly url: string; readonly method: string; readonly data: object }): void;

  // Dialogs and shares
  showModal?(
    asked: RequestCallbacks<{ readonly confirm?: boolean; readonly cancel?: boolean }> & {
      readonly title: string;
      readonly content: string;
      readonly cancelText: string;
      readonly showCancel: boolean;
    },
  ): void;
  shareAppMessage?(
    asked: RequestCallbacks & { readonly title: string; readonly imageUrl: string; readonly query: string },
  ): void;
  showShareMenu?(asked: { readonly withShareTicket: boolean }): void;

  // The player's friends on the host, and the game's programs on the host's servers (`cloud`)
  getOpenDataContext?(): OpenDataContext | undefined;
  readonly cloud?: Cloud;
  getUserInteractiveStorage?(
    asked: RequestCallbacks<{ readonly cloudID?: string }> & { readonly keyList: readonly string[] },
  ): void;
  onInteractiveStorageModified?(fn: (key: unknown) => void): void;
  offInteractiveStorageModified?(): void;

  // Subscribe messages, customer service, buttons of the host
  requestSubscribeMessage?(asked: RequestCallbacks & { readonly tmplIds: readonly string[] }): void;
  openCustomerServiceConversation?(
    asked: RequestCallbacks & {
      readonly showMessageCard: boolean;
      readonly sendMessageTitle: string;
      readonly sendMessageImg: string;
    },
  ): void;
  createGameClubButton?(given: { readonly icon: string; readonly style: Box }): HostButton | undefined;
  createFeedbackButton?(given: {
    readonly type: string;
    readonly image: string;
    readonly style: Box & { readonly textAlign: string };
  }): HostButton | undefined;
  createUserInfoButton?(given: {
    readonly type: string;
    readonly text: string;
    readonly style: Box & Readonly<Record<string, unknown>>;
  }): HostButton<AuthorisationResult> | undefined;

  // Data of the player
  getSetting?(asked: RequestCallbacks<{ readonly authSetting?: Readonly<Record<string, boolean>> }>): void;
  getUserInfo?(asked: RequestCallbacks<{ readonly userInfo?: UserInfo }>): void;
  getStorage?(asked: RequestCallbacks<{ readonly data?: unknown }> & { readonly key: string }): void;
  setUserCloudStorage?(asked: RequestCallbacks & { readonly kv_list: readonly { key: string; value: string }[] }): void;

  // Ads and other games
  createRewardedVideoAd?(given: { readonly adUnitId: string }): VideoAd | undefined;
  createCustomAd?(given: {
    readonly adUnitId: string;
    readonly adIntervals: number;
    readonly style: { readonly left: number; readonly top: number; readonly width?: number; readonly fixed: boolean };
  }): TemplateAd | undefined;
  createGridAd?(given: {
    readonly adUnitId: string;
    readonly adIntervals: number;
    readonly style: { readonly left: number; readonly top: number; readonly width: number; readonly fixed: boolean };
  }): TemplateAd | undefined;
  createBannerAd?(given: {
    readonly adUnitId: string;
    readonly style: Readonly<Record<'left' | 'top' | 'width', number> & { height?: number }>;
  }): BannerAd | undefined;
  previewImage?(asked: RequestCallbacks & { readonly current: string; readonly urls: readonly string[] }): void;
  navigateToMiniProgram?(
    asked: RequestCallbacks & { readonly appId: string; readonly path?: string; readonly extraData: UnknownFields },
  ): void;
  navigateToMiniGame?(asked: RequestCallbacks & { readonly pkgName: string; readonly extraData: UnknownFields }): void;
  showMoreGamesModal?(
    asked: RequestCallbacks & {
      readonly appLaunchOptions: readonly { readonly appId: string; readonly extraData: UnknownFields }[];
    },
  ): void;
}

/** Names of the hosts' global variables: WeChat, QQ, OPPO, Toutiao, and older versions of QQ. */
export type HostName = 'wx' | 'qq' | 'qg' | 'tt' | 'BK';

/** Host functions with such names may return an object with more functions, or a promise. */
const RETURNS_OBJECT = /^create|Manager$/;
const RETURNS_PROMISE = /^(load|show)$/;

/** A rejected promise. If it is not handled, the browser reports no error. */
function rejectedPromise(fault: unknown): Promise<never> {
  const promise = Promise.reject(fault);
  promise.catch(() => {});
  return promise;
}

type Callbacks = RequestCallbacks & { complete?(): void };

/** Wraps callbacks for a host: after `success` or `fail` was called, both do nothing. A missing result becomes {}. */
function onlyFirstCall(asked: Callbacks): Callbacks {
  const wrapped = { ...asked };

  const allowOneCall = (...names: (keyof Callbacks)[]) => {
    let wasCalled = false;
    for (const name of names) {
      if (!asked[name]) continue;

      wrapped[name] = (result?: unknown) => {
        if (wasCalled) return;
        wasCalled = true;
        asked[name]!(result ?? {});
      };
    }
  };

  allowOneCall('success', 'fail');
  allowOneCall('complete');
  return wrapped;
}

/** Wraps a part of the host: its functions don't throw errors, but pass them to `fail` or the promise, if any. */
export function neverThrowing<T extends object>(part: T): T {
  const get = (_: object, key: string | symbol): unknown => {
    const member: unknown = Reflect.get(part, key);
    if (typeof member === 'object' && member !== null) return neverThrowing(member);
    if (typeof member !== 'function') return member;

    const name = String(key);
    return (given?: Callbacks, ...more: unknown[]) => {
      const asked = typeof given === 'object' && given !== null ? onlyFirstCall(given) : given;
      try {
        const result: unknown = member.call(part, asked, ...more);
        if (RETURNS_PROMISE.test(name)) return Promise.resolve(result);
        return RETURNS_OBJECT.test(name) && result ? neverThrowing(result) : result;
      } catch (fault) {
        // the error's text is not logged, because it may contain stored values
        error('host:', name, fault instanceof Error ? fault.name : '');
        asked?.fail?.(fault);
        asked?.complete?.();
        return RETURNS_PROMISE.test(name) ? rejectedPromise(fault) : undefined;
      }
    };
  };

  return new Proxy<T>({} as T, { get, set: (_, key, value) => Reflect.set(part, key, value) });
}

/** The host with this name, if the page runs in it. Don't keep `undefined`: the host may be ready late. */
export const host = (name: HostName): Host | undefined => {
  const found = (globalThis as Partial<Record<HostName, Host>>)[name];
  return found && neverThrowing(found);
};

/** Runs `then` when the game's timers run next. A host may call back at any moment, even while the game is hidden. */
export const inNextTick = (then: () => void): void => void engine.clock.after(0, then);

/** The plug-in that collects statistics, if any: that of the first of these hosts that exists, or else of the page. */
export const statistics = () => (host('wx') ?? host('BK') ?? host('qg') ?? (globalThis as Host)).tarnel;
