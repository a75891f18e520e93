/** Looks inside whatever a page plays. `engine`, `GValue`, `GConfig`, `TData` and `dump()` are names of the page's global
 *  object, and a keyboard holds up time:
 *
 *      p  pause, and go on        .  one tick        -  slower, down to a tenth        +  faster
 *      b  colliders over their pictures              h  a line for each hit: who, by what, how much
 *
 *  The same by address, on every page: `speed=4`, `boxes=1`, `hits=1`. */
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { debugOptions, engine, type Node } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { hits, watchHits } from './hits';

/** Ticks for one that the screen asks for. */
const speeds = [0.1, 0.25, 0.5, 1, 2, 4, 8] as const;

class Time {
  paused = false;
  speed = 1;
  /** Parts of a tick that are due. */
  private due = 0;

  /** Takes the place of the engine's own step; every tick stays as long as it is, so that nothing plays differently. */
  govern(): void {
    const run = engine;
    const step = run.step.bind(run);
    run.step = (dt, ticks) => {
      if (this.paused) return;
      this.due += this.speed;
      // only the last of them draws
      const { skipRendering } = debugOptions;
      for (; this.due >= 2; this.due--) {
        debugOptions.skipRendering = true;
        step(dt, ticks);
      }
      debugOptions.skipRendering = skipRendering;
      if (this.due < 1) return;
      this.due--;
      step(dt, ticks);
    };
    this.tick = () => step(1 / 60);
  }

  /** One tick, also while all stands still. */
  tick = (): void => {};

  change(by: 1 | -1): void {
    const at = speeds.findIndex((speed) => speed >= this.speed);
    this.speed = speeds[at + by] ?? this.speed;
  }
}

export function inspect(options: URLSearchParams): void {
  Object.defineProperty(globalThis, 'engine', { get: () => engine });
  Object.assign(globalThis, { GValue, GConfig, TData, dump: (node?: Node) => engine.dump(node) });

  const time = new Time();
  time.speed = Number(options.get('speed') || 1);
  debugOptions.showColliders = options.has('boxes');
  hits.shown = options.has('hits');
  watchHits();

  const sign = document.createElement('pre');
  sign.style.cssText =
    'position:fixed;left:4px;bottom:4px;margin:0;z-index:9;pointer-events:none;color:#fff6e4;' +
    'font:11px/1.3 monospace;text-shadow:0 1px 2px #000,0 0 3px #000;white-space:pre-wrap';
  document.body.append(sign);
  const show = () => {
    const pace = time.paused ? 'paused' : time.speed === 1 ? '' : `x ${time.speed}`;
    sign.textContent = [...(hits.shown ? hits.lines : []), pace].join('\n').trim();
  };

  const keys: Record<string, () => void> = {
    p: () => {
      time.paused = !time.paused;
    },
    '.': () => {
      time.paused = true;
      time.tick();
    },
    '-': () => time.change(-1),
    '+': () => time.change(1),
    '=': () => time.change(1),
    b: () => {
      debugOptions.showColliders = !debugOptions.showColliders;
    },
    h: () => {
      hits.shown = !hits.shown;
    },
  };
  addEventListener('keydown', ({ key, ctrlKey, metaKey, target }) => {
    if (ctrlKey || metaKey || target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) return;
    keys[key]?.();
  });

  let governed: unknown = null;
  const frame = () => {
    requestAnimationFrame(frame);
    if (engine && engine !== governed) {
      governed = engine;
      time.govern();
    }
    show();
  };
  frame();
}
