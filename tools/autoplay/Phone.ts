/** The phone on which the player plays: the whole game without a screen, and an ear for what it complains about. */
import { existsSync, readFileSync } from 'node:fs';
import { startGame } from '../../src/game';
import { Finger } from './Finger';
import { isUsual } from './usual';

export interface PhoneOptions {
  seed: number;
  /** Frames a second. */
  frames: number;
  /** What the game has stored, by key. */
  stored?: Record<string, string>;
  /** Changes a file before the game gets it. */
  change?: (path: string, content: Uint8Array) => Uint8Array;
  /** Hears what happens, with the seconds since the start. */
  tell?: (seconds: number, what: string) => void;
}

const CSS = { x: 390, y: 844 };

export class Phone extends Finger {
  /** Log lines of level error, each once. */
  readonly errors = new Set<string>();
  /** Milliseconds of each tick, while they are taken. */
  times: number[] = [];

  constructor(private readonly options: PhoneOptions) {
    const { change = (_, content) => content } = options;
    super(
      startGame({
        seed: options.seed,
        headless: {
          css: CSS,
          read: (path) => (existsSync(path) ? change(path, readFileSync(path)) : null),
          answer: () => null,
        },
      }),
    );
    console.warn = () => {};
    console.error = (...parts: unknown[]) => {
      const text = parts.map((part) => (part instanceof Error ? part.stack : String(part))).join(' ');
      if (isUsual(text) || this.errors.has(text)) return;
      this.errors.add(text);
      this.tell(`error: ${text}`);
    };
    for (const [key, text] of Object.entries(options.stored ?? {})) this.engine.storage.set(key, text);
    this.engine.scenes.load('Launcher');
  }

  override tell(what: string): void {
    this.options.tell?.(this.seconds, what);
  }

  /** One frame. */
  tick(): void {
    const dt = 1 / this.options.frames;
    const start = performance.now();
    this.engine.step(dt);
    this.times.push(performance.now() - start);
    this.pass(dt);
  }

  /** Lies in a pocket for so many hours. */
  rest(hours: number): void {
    this.engine.app.setHidden(true);
    for (let i = 0; i < hours * 60; i++) this.engine.step(60);
    this.engine.app.setHidden(false);
  }
}
