/** The phone on which the player plays: the whole game without a screen, a finger, a watch, and an ear for errors. */
import { existsSync, readFileSync } from 'node:fs';
import type { Engine, Node, Vec2 } from '../../src/engine';
import { startGame } from '../../src/game';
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

/** Seconds for which a tap stays down. */
const TAP = 0.07;

const CSS = { x: 390, y: 844 };

export class Phone {
  readonly engine: Engine;
  /** Seconds since the game was opened. */
  seconds = 0;
  /** Log lines of level error, each once. */
  readonly errors = new Set<string>();
  /** Milliseconds of each tick, while they are taken. */
  times: number[] = [];
  private tapped: { at: Vec2; until: number } | null = null;

  constructor(private readonly options: PhoneOptions) {
    console.warn = () => {};
    console.error = (...parts: unknown[]) => {
      const text = parts.map((part) => (part instanceof Error ? part.stack : String(part))).join(' ');
      if (!isUsual(text) && !this.errors.has(text)) {
        this.errors.add(text);
        this.tell(`error: ${text}`);
      }
    };
    const { change = (_, content) => content } = options;
    this.engine = startGame({
      seed: options.seed,
      headless: {
        css: CSS,
        read: (path) => (existsSync(path) ? change(path, readFileSync(path)) : null),
        answer: () => null,
      },
    });
    for (const [key, text] of Object.entries(options.stored ?? {})) this.engine.storage.set(key, text);
    this.engine.scenes.load('Launcher');
  }

  tell(what: string): void {
    this.options.tell?.(this.seconds, what);
  }

  /** One frame. */
  tick(): void {
    const dt = 1 / this.options.frames;
    const start = performance.now();
    this.engine.step(dt);
    this.times.push(performance.now() - start);
    this.seconds += dt;
    if (!this.tapped || this.seconds < this.tapped.until) return;
    this.engine.touch('end', TAPPING, this.tapped.at.x, this.tapped.at.y);
    this.tapped = null;
  }

  get isTapping(): boolean {
    return this.tapped !== null;
  }
  tap(at: Vec2): void {
    this.engine.touch('start', TAPPING, at.x, at.y);
    this.tapped = { at, until: this.seconds + TAP };
  }
  press(node: Node): void {
    const { x, y, width, height } = node.worldBox();
    this.tap({ x: x + width / 2, y: y + height / 2 });
  }

  /** Lies in a pocket for so many hours. */
  rest(hours: number): void {
    this.engine.app.setHidden(true);
    for (let i = 0; i < hours * 60; i++) this.engine.step(60);
    this.engine.app.setHidden(false);
  }
}

/** Number of the finger that taps; the thumb that drags has its own. */
const TAPPING = 2;
