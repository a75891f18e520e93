/** A simulated phone: runs the whole game without a browser, and collects logged errors. */
import { existsSync, readFileSync } from 'node:fs';
import type { Vec2 } from '../../src/engine';
import { Pace } from '../../src/engine/time/pace';
import { createGame } from '../../src/game';
import { Finger } from './Finger';
import { isHarmlessError, usualScreen } from './usual';

export interface PhoneOptions {
  seed: number;
  /** Refresh rate of the simulated screen, in Hz. */
  frames: number;
  /** Size of the simulated screen in pixels; `usualScreen` if left out. */
  screen?: Vec2;
  /** Saved data at the start, by key. */
  stored?: Record<string, string>;
  /** Date and time at the start, in ms. */
  now?: number;
  /** Changes the content of a file before the game reads it. */
  change?: (path: string, content: Uint8Array) => Uint8Array;
  /** Called with the seconds since the start, and what happened then, as text. */
  tell?: (seconds: number, what: string) => void;
}

export class Phone extends Finger {
  /** Errors that no result has reported yet, without those that `isHarmlessError` knows. */
  readonly errors = new Set<string>();
  /** Milliseconds that the game logic took in each frame that had ticks. `playStage` empties this list. */
  times: number[] = [];

  private readonly stored: Map<string, string>;
  private readonly pace = new Pace();

  constructor(private readonly options: PhoneOptions) {
    const { now, screen = usualScreen, change = (_, content) => content } = options;
    const stored = new Map(Object.entries(options.stored ?? {}));
    super(
      createGame({
        seed: options.seed,
        headless: {
          windowSize: screen,
          read: (path) => (existsSync(path) ? change(path, readFileSync(path)) : null),
          answer: () => null,
          storage: stored,
          ...(now !== undefined && { now }),
        },
      }),
    );
    this.stored = stored;

    console.warn = () => {};
    console.error = (...parts: unknown[]) => {
      const text = parts.map((part) => (part instanceof Error ? part.stack : String(part))).join(' ');
      if (isHarmlessError(text) || this.errors.has(text)) return;
      this.errors.add(text);
      this.tell(`error: ${text}`);
    };

    this.engine.scenes.load('Launcher');
  }

  override tell(what: string): void {
    this.options.tell?.(this.seconds, what);
  }

  tick(): void {
    const dt = 1 / this.options.frames;
    const due = this.pace.planFrameAfter(dt);
    if (due?.ticks) {
      const start = performance.now();
      this.engine.step(due.seconds, due.ticks);
      this.times.push(performance.now() - start);
    }
    this.advance(dt);
  }

  /** Leaves the game. Returns the saved data and the time for opening it again after `hours`. */
  closeGameForHours(hours: number): Required<Pick<PhoneOptions, 'stored' | 'now'>> {
    this.engine.app.setHidden(true);
    return { stored: Object.fromEntries(this.stored), now: this.engine.clock.now() + hours * 3_600_000 };
  }
}
