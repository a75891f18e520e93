/** Ads on a desk: a card with a countdown stands in for whatever would cover the phone's screen, a strip for the banner. */
import type { AdEvent, AdPlugin, FullScreenAds } from './plugins';

/** Milliseconds until an ad has loaded. */
const LOADING = 1000;

/** Tells the page whether a card lies over the game. */
export type Cover = (covered: boolean) => void;
/** `none`: nothing ever loads. `broken`: what has loaded cannot be shown. */
export type Mood = 'none' | 'broken' | null;

const FONT = '700 18px system-ui, sans-serif';
const INK = '#2b1b3f';
const CREAM = '#fff6e4';

function box(parent: Element, style: Partial<CSSStyleDeclaration>, text = '', tag = 'div'): HTMLElement {
  const element = document.createElement(tag);
  Object.assign(element.style, { font: FONT, color: INK, ...style });
  element.textContent = text;
  parent.append(element);
  return element;
}

interface Card {
  seconds: number;
  /** False: the close button comes at the end of the countdown. */
  closesEarly: boolean;
  ended(): void;
  closed(): void;
}

function showCard({ seconds, closesEarly, ended, closed }: Card): void {
  const centred = { display: 'grid', placeContent: 'center', justifyItems: 'center', gap: '16px' };
  const card = box(document.body, { ...centred, position: 'fixed', inset: '0', zIndex: '10', background: CREAM });
  card.id = 'ad';
  box(card, { fontSize: '28px' }, 'Sample ad');
  const count = box(card, { fontSize: '64px' }, String(seconds));
  const close = box(
    card,
    { padding: '12px 28px', border: '0', borderRadius: '16px', background: '#ff8b3d' },
    'Close',
    'button',
  );
  close.hidden = !closesEarly;
  let left = seconds;
  const timer = setInterval(() => {
    left--;
    count.textContent = String(left);
    if (left > 0) return;
    clearInterval(timer);
    close.hidden = false;
    ended();
  }, 1000);
  close.addEventListener('click', () => {
    clearInterval(timer);
    card.remove();
    closed();
  });
}

class DeskAds implements FullScreenAds {
  private readonly ready = new Set<string>();
  private heard: (event: AdEvent) => void = () => {};

  constructor(
    private readonly mood: Mood,
    private readonly cover: Cover,
    private readonly rewarded: boolean,
  ) {}

  listen(heard: (event: AdEvent) => void): void {
    this.heard = heard;
  }
  load(unit: string): void {
    setTimeout(() => {
      if (this.mood !== 'none') this.ready.add(unit);
      this.heard(this.mood === 'none' ? 'load failed' : 'loaded');
    }, LOADING);
  }
  isReady(unit: string): boolean {
    return this.ready.has(unit);
  }
  /** A moment later, as on a phone. */
  show(unit: string): void {
    this.ready.delete(unit);
    setTimeout(() => {
      if (this.mood === 'broken') return this.heard('display failed');
      this.cover(true);
      this.heard('displayed');
      showCard({
        seconds: this.rewarded ? 5 : 1,
        closesEarly: this.rewarded,
        ended: () => this.rewarded && this.heard('reward received'),
        closed: () => {
          this.heard('hidden');
          this.cover(false);
        },
      });
    });
  }
}

export function deskAds(mood: Mood, cover: Cover): AdPlugin {
  let banner: HTMLElement | null = null;
  const show = (on: boolean) => {
    if (banner) banner.hidden = !on;
  };
  return {
    platform: 'android',
    start: (_key, ready) => setTimeout(ready),
    rewarded: new DeskAds(mood, cover, true),
    interstitial: new DeskAds(mood, cover, false),
    createBanner() {
      // Not quite opaque: over an opaque one Chromium without graphics hardware leaves a hole in the game's picture.
      const place = { position: 'fixed', bottom: '0', left: '50%', translate: '-50%', zIndex: '5', opacity: '0.99' };
      banner = box(
        document.body,
        { ...place, padding: '14px 0', width: '320px', textAlign: 'center', background: CREAM },
        'Sample banner',
      );
      banner.id = 'banner';
      banner.hidden = true;
    },
    showBanner: () => show(true),
    hideBanner: () => show(false),
  };
}
