/** Sample ads for tests in a browser: a page with a countdown instead of full-screen ads, and a strip as the banner. */
import type { AdEvent, AdPlugin, FullScreenAds } from './plugins';

const LOADING_MS = 1000;

export type OnCover = (covered: boolean) => void;
/** `none`: no full-screen ad ever loads. `broken`: they load, but can't be shown. */
export type Simulation = 'none' | 'broken' | null;

const FONT = '700 18px system-ui, sans-serif';
const INK = '#2b1b3f';
const CREAM = '#fff6e4';

function addElement(parent: Element, style: Partial<CSSStyleDeclaration>, text = '', tag = 'div'): HTMLElement {
  const element = document.createElement(tag);
  Object.assign(element.style, { font: FONT, color: INK, ...style });
  element.textContent = text;
  parent.append(element);
  return element;
}

interface AdPage {
  seconds: number;
  /** Whether the close button is there from the start, not only after the countdown. */
  closesEarly: boolean;
  onCountdownEnd(): void;
  onClose(): void;
}

function showAdPage({ seconds, closesEarly, onCountdownEnd, onClose }: AdPage): void {
  const centred = { display: 'grid', placeContent: 'center', justifyItems: 'center', gap: '16px' };
  const page = addElement(document.body, {
    ...centred,
    position: 'fixed',
    inset: '0',
    zIndex: '10',
    background: CREAM,
  });
  page.id = 'ad';

  addElement(page, { fontSize: '28px' }, 'Sample ad');
  const count = addElement(page, { fontSize: '64px' }, String(seconds));
  const close = addElement(
    page,
    { padding: '12px 28px', border: '0', borderRadius: '16px', background: '#ff8b3d' },
    'Close',
    'button',
  );
  close.hidden = !closesEarly;

  let secondsLeft = seconds;
  const timer = setInterval(() => {
    secondsLeft--;
    count.textContent = String(secondsLeft);
    if (secondsLeft > 0) return;
    clearInterval(timer);
    close.hidden = false;
    onCountdownEnd();
  }, 1000);

  close.addEventListener('click', () => {
    clearInterval(timer);
    page.remove();
    onClose();
  });
}

class SampleAds implements FullScreenAds {
  private readonly ready = new Set<string>();
  private onEvent: (event: AdEvent) => void = () => {};

  constructor(
    private readonly simulation: Simulation,
    private readonly onCover: OnCover,
    private readonly earnsReward: boolean,
  ) {}

  listen(onEvent: (event: AdEvent) => void): void {
    this.onEvent = onEvent;
  }
  load(unit: string): void {
    setTimeout(() => {
      if (this.simulation !== 'none') this.ready.add(unit);
      this.onEvent(this.simulation === 'none' ? 'load failed' : 'loaded');
    }, LOADING_MS);
  }
  isReady(unit: string): boolean {
    return this.ready.has(unit);
  }
  show(unit: string): void {
    this.ready.delete(unit);
    setTimeout(() => {
      if (this.simulation === 'broken') return this.onEvent('display failed');
      this.onCover(true);
      this.onEvent('displayed');
      showAdPage({
        seconds: this.earnsReward ? 5 : 1,
        closesEarly: this.earnsReward,
        onCountdownEnd: () => this.earnsReward && this.onEvent('reward received'),
        onClose: () => {
          this.onEvent('hidden');
          this.onCover(false);
        },
      });
    });
  }
}

export function createSampleAds(simulation: Simulation, onCover: OnCover): AdPlugin {
  let banner: HTMLElement | null = null;
  const show = (on: boolean) => {
    if (banner) banner.hidden = !on;
  };

  const earnsReward = true;
  return {
    platform: 'android',
    start: (_key, ready) => setTimeout(ready),
    rewarded: new SampleAds(simulation, onCover, earnsReward),
    interstitial: new SampleAds(simulation, onCover, !earnsReward),
    createBanner() {
      // slightly transparent: behind an opaque banner, Chromium without a GPU leaves a hole in the game's image
      const atBottom = { position: 'fixed', bottom: '0', left: '50%', translate: '-50%', zIndex: '5', opacity: '0.99' };
      banner = addElement(
        document.body,
        { ...atBottom, padding: '14px 0', width: '320px', textAlign: 'center', background: CREAM },
        'Sample banner',
      );
      banner.id = 'banner';
      banner.hidden = true;
    },
    showBanner: () => show(true),
    hideBanner: () => show(false),
  };
}
