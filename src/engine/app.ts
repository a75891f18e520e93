/** Pauses the game while the page is hidden or its graphics context is lost. Can also reload the page, or vibrate. */
import { callSafely, logWarning } from './log';
import { Listeners } from './node/events';
import {
  canReloadForNewerBuild,
  checkForNewerBuild,
  reloadForNewerBuild,
  reloadWhenAvailable,
} from './resources/release';
import type { Engine } from './types';

const detectOs = (): string => {
  const agent = typeof navigator === 'undefined' ? '' : navigator.userAgent;
  // An iPad may call itself a Mac, but no Mac has a touch screen.
  if (/iPhone|iPad|iPod/.test(agent) || (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1)) return 'ios';
  return /Android/.test(agent) ? 'android' : 'other';
};

/** Passed to `setHidden` when the browser takes the game's graphics context away, and when it gives it back. */
export const GRAPHICS_LOST = 'graphics lost';
/** If the graphics context stays lost for this many seconds, the page is to be reloaded. Hidden time doesn't count. */
const GRAPHICS_TIMEOUT = 10;
const always = () => true;

export class App {
  /** Reasons why the game is hidden, such as 'page' or `GRAPHICS_LOST`. */
  private readonly hiddenBy = new Set<string>();
  private readonly hasLostGraphics = () => this.hiddenBy.has(GRAPHICS_LOST);
  /** Seconds without a graphics context while the page was visible; 0 if the game has one. */
  private secondsWithoutGraphics = 0;
  private mustCallOnShow = false;
  /** The `isDue` functions of the requested reloads. */
  private readonly requestedReloads = new Set<() => boolean>();
  readonly os = detectOs();
  private readonly hideListeners = new Listeners('onHide');
  private readonly showListeners = new Listeners('onShow');

  /** `onReturn` is called as soon as the game is shown again, so that sounds don't count the hidden time. */
  constructor(private readonly onReturn: () => void) {}

  onHide(fn: () => void, owner: object): void {
    this.hideListeners.add(fn, owner);
  }
  onShow(fn: () => void, owner: object): void {
    this.showListeners.add(fn, owner);
  }
  off(owner: object): void {
    this.hideListeners.remove(undefined, owner);
    this.showListeners.remove(undefined, owner);
  }

  get hidden(): boolean {
    return this.hiddenBy.size > 0;
  }

  /** `by`: the reason. The game is hidden until no reason is left. Hiding it calls the `onHide` listeners at once, so
   *  that they can still save. After it is shown again, the next tick calls the `onShow` listeners. */
  setHidden(hide: boolean, by = 'page'): void {
    const wasHidden = this.hiddenBy.size > 0;
    if (hide) this.hiddenBy.add(by);
    else this.hiddenBy.delete(by);
    const isHidden = this.hiddenBy.size > 0;

    const hasGraphicsAgain = by === GRAPHICS_LOST && !hide;
    if (hasGraphicsAgain) this.secondsWithoutGraphics = 0;

    if (isHidden === wasHidden) return;
    this.mustCallOnShow = !isHidden; // the next tick then calls the `onShow` listeners
    if (isHidden) this.hideListeners.emit();
    else callSafely('showing the page', this.onReturn); // at once, so that sounds don't count the hidden time
  }

  /** `step` calls this instead of ticks while the game is hidden. */
  reloadIfGraphicsStayLost(elapsedSeconds: number): void {
    if (this.hiddenBy.size > 1 || !this.hasLostGraphics()) return;
    this.secondsWithoutGraphics += elapsedSeconds;
    if (this.secondsWithoutGraphics >= GRAPHICS_TIMEOUT) this.reloadPage(this.hasLostGraphics);
  }

  /** Called in each tick: calls the `onShow` listeners if the game has been shown again. */
  callOnShow(): void {
    if (!this.mustCallOnShow) return;
    this.mustCallOnShow = false;
    this.showListeners.emit();
  }

  vibrate(ms: number): void {
    if (typeof navigator !== 'undefined') navigator.vibrate?.(ms);
  }

  /** If `isDue` returns true, pauses the game and reloads the page once the server can send it. If the page has no
   *  focus, all this waits until the player returns to it. Only what is in the storage is kept. While a reload is
   *  requested, further requests with the same `isDue` function are ignored. */
  reloadPage(isDue = always): void {
    if (typeof document === 'undefined' || this.requestedReloads.has(isDue)) return;
    this.requestedReloads.add(isDue);

    const reloadIfDue = () => {
      if (!isDue()) {
        this.requestedReloads.delete(isDue); // so that it can be requested again
        return;
      }
      this.setHidden(true, 'restart');
      void reloadWhenAvailable();
    };

    const returnEvents = ['focus', 'pointerdown']; // if both come, the page may be requested twice, which is harmless
    if (document.hasFocus()) reloadIfDue();
    else for (const event of returnEvents) addEventListener(event, reloadIfDue, { once: true });
  }

  reloadIfOutdated(): boolean {
    if (!canReloadForNewerBuild()) return false;
    this.setHidden(true, 'restart');
    reloadForNewerBuild();
    return true;
  }

  /** If a newer build is known, checks the server again. Then tells `done` whether the page can reload for it. */
  confirmNewerBuild(done: (isNewer: boolean) => void): void {
    if (canReloadForNewerBuild()) checkForNewerBuild().then(() => done(canReloadForNewerBuild()));
    else done(false);
  }

  openPage(url: string): void {
    if (!/^https?:\/\//i.test(url))
      logWarning(`openPage needs an address that begins with http or https, not "${url.slice(0, 80)}"`);
    else if (typeof window !== 'undefined') window.open(url, '_blank', 'noopener');
  }
}

/** When a page is closed, some browsers send only `visibilitychange` or only `pagehide`, others send both. */
export function watchPageVisibility(app: Engine['app']): void {
  document.addEventListener('visibilitychange', () => app.setHidden(document.hidden));
  addEventListener('pagehide', () => app.setHidden(true));
  addEventListener('pageshow', () => app.setHidden(document.hidden));
}

/** The phone's "back" must not end a stage by accident. With an additional history entry, only a second "back" in a row
 *  leaves the page. */
export function guardBackButton(): void {
  // a mini-game host has no history, and a page in a frame shares that of the outer page
  if (!globalThis.history || parent !== window) return;
  const addHistoryEntry = () => {
    // browsers skip entries added without user activation: a drag may give none, and a tap gives it only at its end
    const hasUserActivation = navigator.userActivation?.isActive !== false;
    if (hasUserActivation && !history.state?.stays) history.pushState({ ...history.state, stays: true }, '');
  };
  for (const lift of ['pointerup', 'touchend']) addEventListener(lift, addHistoryEntry);
}
