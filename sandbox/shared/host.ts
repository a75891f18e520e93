/** A simulated host of mini-games, for sandbox pages and tests. It records all calls of the game, and calls callbacks
 *  later, as real hosts do.
 *
 *      const wx = new StandIn();
 *      wx.publish('wx');                           // from now on the game finds this host as the global `wx`
 *      wx.refuses.add('navigateToMiniProgram');    // these requests fail from now on
 *      wx.asked('navigateToMiniProgram')           // the argument of each of these calls
 *      wx.comeBack({ scene: 1037 });               // the player returns to the game
 *
 *  To add an operation, add a line to `offer`: with `this.answers(name, result)` if the operation has callbacks, with
 *  `this.notes(name, fn)` if it returns its result. */
import type {
  Asked,
  BannerAd,
  Host,
  HostButton,
  HostName,
  LaunchOptions,
  SystemInfo,
  TemplateAd,
  VideoAd,
} from '../../src/platform/host/host';

type Operation = keyof Host;
type Given<K extends Operation> = Host[K] extends ((...given: infer G) => unknown) | undefined ? G[0] : never;

export class StandIn {
  readonly calls: { readonly name: Operation; readonly given: unknown }[] = [];
  readonly refuses = new Set<Operation>();
  readonly banners: StandInBanner[] = [];
  /** The storage that the host gives the game. */
  readonly stored = new Map<string, unknown>();
  launch: LaunchOptions = {};
  system: SystemInfo = { screenWidth: 390, screenHeight: 844, SDKVersion: '2.0.0' };
  gender = 0;
  /** Height of a banner as a share of its width. */
  bannerShape = 104.5 / 375;
  /** The code that a login returns. */
  code = 'code';
  pressed: { confirm?: boolean; cancel?: boolean } = { confirm: true };
  authorized = false;
  menuButton = { left: 265, top: 24, width: 87, height: 32 };
  /** The game's programs on the host's servers, by name; each returns its response. */
  programs: Record<string, () => unknown> = {};
  /** Tells the game that the player has given a friend something; `key` says what. */
  give: (key: unknown) => void = () => {};
  readonly buttons: StandInButton[] = [];
  readonly ads: StandInAd[] = [];
  video: StandInAd | null = null;
  private addButton(): StandInButton {
    const button = new StandInButton();
    this.buttons.push(button);
    return button;
  }
  private addAd(): StandInAd {
    const ad = new StandInAd(this);
    this.ads.push(ad);
    return ad;
  }
  /** The canvas on which the host draws the ranking of friends, and the messages that the game sent about it. */
  readonly friends = { canvas: { width: 300, height: 150 } as HTMLCanvasElement, words: [] as object[] };
  private returns: ((options: LaunchOptions) => void)[] = [];

  /** `later` calls a callback of the game: by default in a microtask, so a test that awaits a timer gets them all. */
  constructor(readonly later: (answer: () => void) => void = (answer) => queueMicrotask(answer)) {}

  readonly offer: Host = {
    tarnel: { appOnce: this.notes('tarnel', () => {}), action: this.notes('tarnel', () => {}) },
    getLaunchOptionsSync: this.notes('getLaunchOptionsSync', () => this.launch),
    offShow: this.notes('offShow', (fn: (options: LaunchOptions) => void) => {
      this.returns = this.returns.filter((one) => one !== fn);
    }),
    onShow: this.notes('onShow', (fn: (options: LaunchOptions) => void) => void this.returns.push(fn)),
    getSystemInfoSync: this.notes('getSystemInfoSync', () => this.system),
    getUserInfo: this.answers('getUserInfo', () => ({ userInfo: { gender: this.gender } })),
    getStorage: this.answers('getStorage', ({ key }) => ({ data: this.stored.get(key) })),
    setUserCloudStorage: this.answers('setUserCloudStorage', () => ({})),
    createBannerAd: this.notes('createBannerAd', ({ style }: { style: BannerAd['style'] }) => {
      const banner = new StandInBanner(this, { ...style });
      this.banners.push(banner);
      return banner;
    }),
    previewImage: this.answers('previewImage', () => ({})),
    navigateToMiniProgram: this.answers('navigateToMiniProgram', () => ({})),
    navigateToMiniGame: this.answers('navigateToMiniGame', () => ({})),
    showMoreGamesModal: this.answers('showMoreGamesModal', () => ({})),

    // Login, storage, device, dialogs, and the host's own buttons
    login: this.answers('login', () => ({ code: this.code })),
    getMenuButtonBoundingClientRect: this.notes('getMenuButtonBoundingClientRect', () => this.menuButton),
    setStorage: this.notes('setStorage', ({ key, data }: { key: string; data: string }) => {
      if (this.refuses.has('setStorage')) throw new Error('full');
      this.stored.set(key, data);
    }),
    getStorageSync: this.notes('getStorageSync', (key: string) => {
      if (this.refuses.has('getStorageSync')) throw new Error('broken');
      return this.stored.get(key);
    }),
    vibrateLong: this.answers('vibrateLong', () => ({})),
    vibrateShort: this.answers('vibrateShort', () => ({})),
    hideKeyboard: this.answers('hideKeyboard', () => ({})),
    setClipboardData: this.answers('setClipboardData', () => ({})),
    showModal: this.answers('showModal', () => this.pressed),
    shareAppMessage: this.answers('shareAppMessage', () => ({})),
    getSetting: this.answers('getSetting', () => ({ authSetting: { 'scope.userInfo': this.authorized } })),
    createUserInfoButton: this.notes('createUserInfoButton', () => this.addButton()),
    createGameClubButton: this.notes('createGameClubButton', () => this.addButton()),
    createFeedbackButton: this.notes('createFeedbackButton', () => this.addButton()),

    // Videos and template ads
    createRewardedVideoAd: this.notes('createRewardedVideoAd', () => (this.video ??= new StandInAd(this))),
    createCustomAd: this.notes('createCustomAd', () => this.addAd()),
    createGridAd: this.notes('createGridAd', () => this.addAd()),

    // Friends, messages, support, and events of the app
    cloud: {
      init: () => {},
      CloudID: (id) => ({ id }),
      callFunction: ({ name, success, fail }) =>
        this.later(() => (this.refuses.has('cloud') ? fail?.({}) : success?.({ result: this.programs[name]?.() }))),
    },
    getOpenDataContext: this.notes('getOpenDataContext', () => ({
      canvas: this.friends.canvas,
      postMessage: (word: object) => void this.friends.words.push(word),
    })),
    getUserInteractiveStorage: this.answers('getUserInteractiveStorage', () => ({ cloudID: 'sealed' })),
    onInteractiveStorageModified: (fn) => {
      this.give = fn;
    },
    requestSubscribeMessage: this.answers('requestSubscribeMessage', () => ({})),
    request: this.answers('request', () => ({})),
    openCustomerServiceConversation: this.answers('openCustomerServiceConversation', () => ({})),
    onAudioInterruptionEnd: this.notes('onAudioInterruptionEnd', () => {}),
    onHide: this.notes('onHide', () => {}),
  };

  /** Makes this host a global object under each of the names, where the game looks for hosts. */
  publish(...names: HostName[]): void {
    for (const name of names) (globalThis as Partial<Record<HostName, Host>>)[name] = this.offer;
  }
  withdraw(...names: HostName[]): void {
    for (const name of names) delete (globalThis as Partial<Record<HostName, Host>>)[name];
  }

  asked<K extends Operation>(name: K): Given<K>[] {
    return this.calls.filter((call) => call.name === name).map((call) => call.given as Given<K>);
  }

  comeBack(options: LaunchOptions = {}): void {
    for (const fn of this.returns) fn(options);
  }

  private notes<G, T>(name: Operation, answer: (given: G) => T): (given?: G) => T {
    return (given) => {
      this.calls.push({ name, given });
      return answer(given as G);
    };
  }

  private answers<K extends Operation>(name: K, result: (given: Given<K>) => unknown): (given: Given<K>) => void {
    return this.notes(name, (given: Given<K>) => {
      const { success, fail, complete } = given as Asked & { complete?(): void };
      this.later(() => {
        if (this.refuses.has(name)) fail?.({ errMsg: `${name}:fail` });
        else success?.(result(given));
        complete?.();
      });
    });
  }
}

/** A banner that reports its size and then that it has loaded, or an error if the host refuses `createBannerAd`. */
export class StandInBanner implements BannerAd {
  shown = false;
  destroyed = false;
  private readonly listeners = { resize: [] as (() => void)[], load: [] as (() => void)[] };
  private readonly failed: ((error: unknown) => void)[] = [];

  constructor(
    host: StandIn,
    readonly style: BannerAd['style'],
  ) {
    host.later(() => {
      if (this.destroyed) return;
      if (host.refuses.has('createBannerAd')) {
        for (const fn of this.failed) fn({ errMsg: 'no ad' });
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
    this.failed.push(fn);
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

export class StandInButton implements HostButton<never> {
  shown = false;
  /** Callbacks for a tap on the button. */
  taps: ((result: never) => void)[] = [];
  show(): void {
    this.shown = true;
  }
  hide(): void {
    this.shown = false;
  }
  onTap(fn: (result: never) => void): void {
    this.taps.push(fn);
  }
  offTap(fn: (result: never) => void): void {
    this.taps = this.taps.filter((other) => other !== fn);
  }
  tap(result: object): void {
    for (const fn of this.taps) fn(result as never);
  }
}

/** A video or template ad. Tests call `tell` to report that the ad has loaded, failed or closed. */
export class StandInAd implements VideoAd, TemplateAd {
  shown = false;
  private readonly heard = new Map<string, Set<(value: never) => void>>();
  private readonly on = (event: string) => (fn: (value: never) => void) => {
    this.heard.set(event, (this.heard.get(event) ?? new Set()).add(fn));
  };
  private readonly off = (event: string) => (fn: (value: never) => void) => void this.heard.get(event)?.delete(fn);

  constructor(private readonly host: StandIn) {}
  tell(event: 'load' | 'error' | 'close' | 'hide', value?: object): void {
    for (const fn of this.heard.get(event) ?? []) fn(value as never);
  }
  async load(): Promise<void> {
    const fails = this.host.refuses.has('createRewardedVideoAd');
    this.host.later(() => (fails ? this.tell('error', {}) : this.tell('load')));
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
