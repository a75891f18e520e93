/** A simulated host of mini-games, for sandbox pages and tests. It records most calls of the game, and calls most
 *  callbacks later, as real hosts do.
 *
 *      const wx = new SimulatedHost();
 *      wx.publish('wx');                           // from now on the game finds this host as the global `wx`
 *      wx.refuses.add('navigateToMiniProgram');    // these requests fail from now on
 *      wx.argumentsOf('navigateToMiniProgram')     // the argument of each of these calls
 *      wx.returnToGame({ scene: 1037 });           // the player returns to the game
 *
 *  To add an operation, add a line to `offer`: with `this.withCallbacks(name, result)` if the operation has callbacks,
 *  with `this.recorded(name, fn)` if it returns its result. */
import type {
  BannerAd,
  Host,
  HostButton,
  HostName,
  LaunchOptions,
  RequestCallbacks,
  SystemInfo,
  TemplateAd,
  VideoAd,
} from '../../src/platform/host/host';

type Operation = keyof Host;
type Given<K extends Operation> = Host[K] extends ((...given: infer G) => unknown) | undefined ? G[0] : never;

export class SimulatedHost {
  readonly calls: { readonly name: Operation; readonly given: unknown }[] = [];
  readonly refuses = new Set<Operation>();
  readonly banners: SimulatedBanner[] = [];
  readonly stored = new Map<string, unknown>();
  launch: LaunchOptions = {};
  system: SystemInfo = { screenWidth: 390, screenHeight: 844, SDKVersion: '2.0.0' };
  gender = 0;
  /** Height of a banner as a share of its width. */
  bannerShape = 104.5 / 375;
  loginCode = 'code';
  dialogResult: { confirm?: boolean; cancel?: boolean } = { confirm: true };
  mayReadUserInfo = false;
  menuButton = { left: 265, top: 24, width: 87, height: 32 };
  /** The game's programs on the host's servers, by name; each returns its response. */
  cloudPrograms: Record<string, () => unknown> = {};
  /** Tells the game that the player has given a friend something; `key` says what. */
  reportGift: (key: unknown) => void = () => {};
  readonly buttons: SimulatedButton[] = [];
  readonly ads: SimulatedAd[] = [];
  video: SimulatedAd | null = null;
  /** `canvas`: where a real host draws friends, such as their ranking. `messages`: the game's messages about that. */
  readonly friends = { canvas: { width: 300, height: 150 } as HTMLCanvasElement, messages: [] as object[] };
  private showListeners: ((options: LaunchOptions) => void)[] = [];

  /** `callLater` calls a callback of the game: by default in a microtask, so before the next timer. */
  constructor(readonly callLater: (callback: () => void) => void = (callback) => queueMicrotask(callback)) {}

  readonly offer: Host = {
    tarnel: { appOnce: this.recorded('tarnel', () => {}), action: this.recorded('tarnel', () => {}) },
    getLaunchOptionsSync: this.recorded('getLaunchOptionsSync', () => this.launch),
    offShow: this.recorded('offShow', (fn: (options: LaunchOptions) => void) => {
      this.showListeners = this.showListeners.filter((one) => one !== fn);
    }),
    onShow: this.recorded('onShow', (fn: (options: LaunchOptions) => void) => void this.showListeners.push(fn)),
    getSystemInfoSync: this.recorded('getSystemInfoSync', () => this.system),
    getUserInfo: this.withCallbacks('getUserInfo', () => ({ userInfo: { gender: this.gender } })),
    getStorage: this.withCallbacks('getStorage', ({ key }) => ({ data: this.stored.get(key) })),
    setUserCloudStorage: this.withCallbacks('setUserCloudStorage', () => ({})),
    createBannerAd: this.recorded('createBannerAd', ({ style }: { style: BannerAd['style'] }) => {
      const banner = new SimulatedBanner(this, { ...style });
      this.banners.push(banner);
      return banner;
    }),
    previewImage: this.withCallbacks('previewImage', () => ({})),
    navigateToMiniProgram: this.withCallbacks('navigateToMiniProgram', () => ({})),
    navigateToMiniGame: this.withCallbacks('navigateToMiniGame', () => ({})),
    showMoreGamesModal: this.withCallbacks('showMoreGamesModal', () => ({})),

    login: this.withCallbacks('login', () => ({ code: this.loginCode })),
    getMenuButtonBoundingClientRect: this.recorded('getMenuButtonBoundingClientRect', () => this.menuButton),
    setStorage: this.recorded('setStorage', ({ key, data }: { key: string; data: string }) => {
      if (this.refuses.has('setStorage')) throw new Error('full');
      this.stored.set(key, data);
    }),
    getStorageSync: this.recorded('getStorageSync', (key: string) => {
      if (this.refuses.has('getStorageSync')) throw new Error('broken');
      return this.stored.get(key);
    }),
    vibrateLong: this.withCallbacks('vibrateLong', () => ({})),
    vibrateShort: this.withCallbacks('vibrateShort', () => ({})),
    hideKeyboard: this.withCallbacks('hideKeyboard', () => ({})),
    setClipboardData: this.withCallbacks('setClipboardData', () => ({})),
    showModal: this.withCallbacks('showModal', () => this.dialogResult),
    shareAppMessage: this.withCallbacks('shareAppMessage', () => ({})),
    getSetting: this.withCallbacks('getSetting', () => ({ authSetting: { 'scope.userInfo': this.mayReadUserInfo } })),
    createUserInfoButton: this.recorded('createUserInfoButton', () => this.addButton()),
    createGameClubButton: this.recorded('createGameClubButton', () => this.addButton()),
    createFeedbackButton: this.recorded('createFeedbackButton', () => this.addButton()),

    createRewardedVideoAd: this.recorded('createRewardedVideoAd', () => (this.video ??= new SimulatedAd(this))),
    createCustomAd: this.recorded('createCustomAd', () => this.addAd()),
    createGridAd: this.recorded('createGridAd', () => this.addAd()),

    cloud: {
      init: () => {},
      CloudID: (id) => ({ id }),
      callFunction: ({ name, success, fail }) =>
        this.callLater(() =>
          this.refuses.has('cloud') ? fail?.({}) : success?.({ result: this.cloudPrograms[name]?.() }),
        ),
    },
    getOpenDataContext: this.recorded('getOpenDataContext', () => ({
      canvas: this.friends.canvas,
      postMessage: (word: object) => void this.friends.messages.push(word),
    })),
    getUserInteractiveStorage: this.withCallbacks('getUserInteractiveStorage', () => ({ cloudID: 'sealed' })),
    onInteractiveStorageModified: (fn) => {
      this.reportGift = fn;
    },
    requestSubscribeMessage: this.withCallbacks('requestSubscribeMessage', () => ({})),
    request: this.withCallbacks('request', () => ({})),
    openCustomerServiceConversation: this.withCallbacks('openCustomerServiceConversation', () => ({})),
    onAudioInterruptionEnd: this.recorded('onAudioInterruptionEnd', () => {}),
    onHide: this.recorded('onHide', () => {}),
  };

  /** Makes this host a global object under each of the names, where the game looks for hosts. */
  publish(...names: HostName[]): void {
    for (const name of names) (globalThis as Partial<Record<HostName, Host>>)[name] = this.offer;
  }
  withdraw(...names: HostName[]): void {
    for (const name of names) delete (globalThis as Partial<Record<HostName, Host>>)[name];
  }

  argumentsOf<K extends Operation>(name: K): Given<K>[] {
    return this.calls.filter((call) => call.name === name).map((call) => call.given as Given<K>);
  }

  returnToGame(options: LaunchOptions = {}): void {
    for (const fn of this.showListeners) fn(options);
  }

  private addButton(): SimulatedButton {
    const button = new SimulatedButton();
    this.buttons.push(button);
    return button;
  }
  private addAd(): SimulatedAd {
    const ad = new SimulatedAd(this);
    this.ads.push(ad);
    return ad;
  }

  private recorded<G, T>(name: Operation, fn: (given: G) => T): (given?: G) => T {
    return (given) => {
      this.calls.push({ name, given });
      return fn(given as G);
    };
  }

  private withCallbacks<K extends Operation>(name: K, result: (given: Given<K>) => unknown): (given: Given<K>) => void {
    return this.recorded(name, (given: Given<K>) => {
      const { success, fail, complete } = given as RequestCallbacks & { complete?(): void };
      this.callLater(() => {
        if (this.refuses.has(name)) fail?.({ errMsg: `${name}:fail` });
        else success?.(result(given));
        complete?.();
      });
    });
  }
}

/** A banner that reports its size and then that it has loaded, or an error if the host refuses `createBannerAd`. */
export class SimulatedBanner implements BannerAd {
  shown = false;
  destroyed = false;
  private readonly listeners = { resize: [] as (() => void)[], load: [] as (() => void)[] };
  private readonly errorListeners: ((error: unknown) => void)[] = [];

  constructor(
    host: SimulatedHost,
    readonly style: BannerAd['style'],
  ) {
    host.callLater(() => {
      if (this.destroyed) return;
      if (host.refuses.has('createBannerAd')) {
        for (const fn of this.errorListeners) fn({ errMsg: 'no ad' });
        return;
      }
      this.resize(style.width, style.width * host.bannerShape);
      for (const fn of this.listeners.load) fn();
    });
  }

  resize(realWidth: number, realHeight: number): void {
    Object.assign(this.style, { realWidth, realHeight });
    for (const fn of this.listeners.resize) fn();
  }

  onResize(fn: () => void): void {
    this.listeners.resize.push(fn);
  }
  onLoad(fn: () => void): void {
    this.listeners.load.push(fn);
  }
  onError(fn: (error: unknown) => void): void {
    this.errorListeners.push(fn);
  }
  show(): void {
    this.shown = true;
  }
  hide(): void {
    this.shown = false;
  }
  destroy(): void {
    this.shown = false;
    this.destroyed = true;
  }
}

export class SimulatedButton implements HostButton<never> {
  shown = false;
  tapListeners: ((result: never) => void)[] = [];
  show(): void {
    this.shown = true;
  }
  hide(): void {
    this.shown = false;
  }
  onTap(fn: (result: never) => void): void {
    this.tapListeners.push(fn);
  }
  offTap(fn: (result: never) => void): void {
    this.tapListeners = this.tapListeners.filter((other) => other !== fn);
  }
  tap(result: object): void {
    for (const fn of this.tapListeners) fn(result as never);
  }
}

/** A video or template ad. Tests call `tell` to report that the ad has loaded, failed or closed. */
export class SimulatedAd implements VideoAd, TemplateAd {
  shown = false;
  private readonly listeners = new Map<string, Set<(value: never) => void>>();
  private readonly on = (event: string) => (fn: (value: never) => void) => {
    this.listeners.set(event, (this.listeners.get(event) ?? new Set()).add(fn));
  };
  private readonly off = (event: string) => (fn: (value: never) => void) => void this.listeners.get(event)?.delete(fn);

  constructor(private readonly host: SimulatedHost) {}
  tell(event: 'load' | 'error' | 'close' | 'hide', value?: object): void {
    for (const fn of this.listeners.get(event) ?? []) fn(value as never);
  }
  async load(): Promise<void> {
    const fails = this.host.refuses.has('createRewardedVideoAd');
    this.host.callLater(() => (fails ? this.tell('error', {}) : this.tell('load')));
  }
  async show(): Promise<void> {
    if (this.host.refuses.has('createCustomAd')) throw new Error('nothing to show');
    this.shown = true;
  }
  hide(): void {
    this.shown = false;
  }
  onLoad = this.on('load');
  offLoad = this.off('load');
  onError = this.on('error');
  offError = this.off('error');
  onClose = this.on('close');
  offClose = this.off('close');
  onHide = this.on('hide');
}
