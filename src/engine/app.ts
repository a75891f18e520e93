/** The life of the app on its device: hidden and shown again, and the few things it asks of the device. */
import { guard, logMisuse } from './log';
import { Listeners } from './node/events';
import { isOutdated, lookForNewer, makeWay, reload } from './resources/release';
import type { Engine } from './types';

const system = (): string => {
  const agent = typeof navigator === 'undefined' ? '' : navigator.userAgent;
  // An iPad may call itself a Mac, but no Mac has a touch screen.
  if (/iPhone|iPad|iPod/.test(agent) || (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1)) return 'ios';
  return /Android/.test(agent) ? 'android' : 'other';
};

/** What covers the game while the browser has taken its picture away. */
export const NO_PICTURE = 'no picture';
/** Seconds before the player's eyes after which that is not waited for any more. */
const PATIENCE = 10;
const always = () => true;

export class App {
  hidden = false;
  /** Why nobody sees the game. */
  private readonly covers = new Set<string>();
  private readonly lacksPicture = () => this.covers.has(NO_PICTURE);
  /** Seconds that the player has looked at the page without its picture. */
  private dark = 0;
  private returned = false;
  /** Why the page is to begin anew; one that still holds is enough. */
  private readonly reasons = new Set<() => boolean>();
  readonly os = system();
  private readonly hides = new Listeners('onHide');
  private readonly shows = new Listeners('onShow');

  /** `shown` comes at once, before the next tick counts the time. */
  constructor(private readonly shown: () => void) {}

  onHide(fn: () => void, owner: object): void {
    this.hides.add(fn, owner);
  }
  onShow(fn: () => void, owner: object): void {
    this.shows.add(fn, owner);
  }
  off(owner: object): void {
    this.hides.remove(undefined, owner);
    this.shows.remove(undefined, owner);
  }

  /** Hiding is told at once, while the browser still lets the game save; showing at the start of the next tick. `by`
   *  names what covers the game; it is shown when nothing does. */
  setHidden(covered: boolean, by = 'page'): void {
    if (covered) this.covers.add(by);
    else this.covers.delete(by);
    if (!this.lacksPicture()) this.dark = 0;
    const hidden = this.covers.size > 0;
    if (this.hidden === hidden) return;
    this.hidden = hidden;
    this.returned = !hidden;
    if (hidden) this.hides.emit();
    else guard('showing the page', this.shown);
  }

  /** In place of a tick while the game is hidden: some browsers never give the picture back. */
  rest(seconds: number): void {
    if (this.covers.size > 1 || !this.lacksPicture()) return;
    this.dark += seconds;
    if (this.dark >= PATIENCE) this.restart(this.lacksPicture);
  }

  /** At the start of a tick: tells that the page is shown again. */
  greet(): void {
    if (!this.returned) return;
    this.returned = false;
    this.shows.emit();
  }

  vibrate(ms: number): void {
    if (typeof navigator !== 'undefined') navigator.vibrate?.(ms);
  }

  /** Begins anew with the page, which forgets everything but the storage. A page that lies idle beside another one does
   *  so when the player comes back to it, if it `isDue` by then. */
  restart(isDue = always): void {
    if (typeof document === 'undefined' || this.reasons.has(isDue)) return;
    this.reasons.add(isDue);
    const leave = () => {
      if (!isDue()) {
        this.reasons.delete(isDue);
        return;
      }
      this.setHidden(true, 'restart');
      void reload();
    };
    if (document.hasFocus()) leave();
    else for (const back of ['focus', 'pointerdown']) addEventListener(back, leave, { once: true });
  }

  /** Gives the page away if the server had a newer game when it was last asked, and tells whether it had. This one stands
   *  still from then on: what the player did in it would be lost. */
  renew(): boolean {
    if (!isOutdated()) return false;
    this.setHidden(true, 'restart');
    makeWay();
    return true;
  }

  /** Tells whether the server still has the newer game that it had. */
  makeSure(done: (isNewer: boolean) => void): void {
    if (isOutdated()) lookForNewer().then(() => done(isOutdated()));
    else done(false);
  }

  openPage(url: string): void {
    if (!/^https?:\/\//i.test(url)) logMisuse(`no page to open: "${url.slice(0, 80)}"`);
    else if (typeof window !== 'undefined') window.open(url, '_blank', 'noopener');
  }
}

/** Closing a page may bring both events, or either alone. */
export function watchPage(app: Engine['app']): void {
  document.addEventListener('visibilitychange', () => app.setHidden(document.hidden));
  addEventListener('pagehide', () => app.setHidden(true));
  addEventListener('pageshow', () => app.setHidden(document.hidden));
  keepPlace();
}

/** A phone's button for "back", or a swipe from its edge, must not throw a stage away: only a second one in a row leaves.
 *  Browsers pass over places in the history that no touch has made. */
function keepPlace(): void {
  // a host has no history, and in another site's frame it is that site's
  if (!globalThis.history || parent !== window) return;
  const keep = () => {
    // on some phones a drag is no such touch, and a tap only at its very end
    const counts = navigator.userActivation?.isActive !== false;
    if (counts && !history.state?.stays) history.pushState({ ...history.state, stays: true }, '');
  };
  for (const lift of ['pointerup', 'touchend']) addEventListener(lift, keep);
}
