/** Keys that work on every page on which the engine runs:
 *
 *      p  pause or go on        .  one tick        -  slower        +  faster
 *      b  show colliders        h  print most hits on enemies and bosses, and the hero's death
 *
 *  Options for these pages: `speed=4`, `boxes=1` (colliders), `hits=1`. In the browser's console, `engine`, `GValue`,
 *  `GConfig` and `TData` are global, and `dump()` returns the tree of nodes. */
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { debugOptions, engine, type Node } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { hits, watchHits } from './hits';

const speeds = [0.1, 0.25, 0.5, 1, 2, 4, 8] as const;

class Time {
  paused = false;
  speed = 1;
  /** Engine steps that are due; with a slow speed this grows by less than 1 per frame. */
  private dueTicks = 0;

  /** Lets the engine step more or less often. Each tick keeps its length, so battles play the same. */
  replaceStep(): void {
    const currentEngine = engine;
    const step = currentEngine.step.bind(currentEngine);
    currentEngine.step = (dt, ticks) => {
      if (this.paused) return;
      this.dueTicks += this.speed;

      // only the last step is rendered
      const { skipRendering } = debugOptions;
      for (; this.dueTicks >= 2; this.dueTicks--) {
        debugOptions.skipRendering = true;
        step(dt, ticks);
      }
      debugOptions.skipRendering = skipRendering;

      if (this.dueTicks < 1) return;
      this.dueTicks--;
      step(dt, ticks);
    };
    this.tick = () => step(1 / 60);
  }

  /** Steps the game by one tick, even if it is paused. */
  tick = (): void => {};

  changeSpeed(by: 1 | -1): void {
    const index = speeds.findIndex((speed) => speed >= this.speed);
    this.speed = speeds[index + by] ?? this.speed;
  }
}

export function startInspector(options: URLSearchParams): void {
  Object.defineProperty(globalThis, 'engine', { get: () => engine });
  Object.assign(globalThis, { GValue, GConfig, TData, dump: (node?: Node) => engine.dump(node) });

  const time = new Time();
  time.speed = Number(options.get('speed') || 1);
  debugOptions.showColliders = options.has('boxes');
  hits.shown = options.has('hits');
  watchHits();

  const statusText = document.createElement('pre');
  statusText.style.cssText =
    'position:fixed;left:4px;bottom:4px;margin:0;z-index:9;pointer-events:none;color:#fff6e4;' +
    'font:11px/1.3 monospace;text-shadow:0 1px 2px #000,0 0 3px #000;white-space:pre-wrap';
  document.body.append(statusText);
  const showStatus = () => {
    const speed = time.speed === 1 ? '' : `x ${time.speed}`;
    const lines = hits.shown ? hits.lines : [];
    statusText.textContent = [...lines, time.paused ? 'paused' : speed].join('\n').trim();
  };

  const keys: Record<string, () => void> = {
    p: () => {
      time.paused = !time.paused;
    },
    '.': () => {
      time.paused = true;
      time.tick();
    },
    '-': () => time.changeSpeed(-1),
    '+': () => time.changeSpeed(1),
    '=': () => time.changeSpeed(1),
    b: () => {
      debugOptions.showColliders = !debugOptions.showColliders;
    },
    h: () => {
      hits.shown = !hits.shown;
    },
  };
  addEventListener('keydown', ({ key, ctrlKey, metaKey, target }) => {
    const isTyping = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
    if (!ctrlKey && !metaKey && !isTyping) keys[key]?.();
  });

  let controlledEngine: unknown = null;
  const frame = () => {
    requestAnimationFrame(frame);
    if (engine && engine !== controlledEngine) {
      controlledEngine = engine;
      time.replaceStep();
    }
    showStatus();
  };
  frame();
}
