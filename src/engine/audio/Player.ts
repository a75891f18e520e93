/** What the game plays: one piece of music and any number of effects. It keeps time by itself and so runs without sound
 *  output, too. */
import { guard } from '../log';
import type { Clock } from '../time/clock';
import { EPSILON } from '../time/timers';
import type { Sound } from './sound';

/** Makes sounds heard. */
export interface Output {
  /** null while the browser keeps the page silent. */
  start(sound: Sound, loop: boolean): Voice | null;
  pause(): void;
  resume(): void;
}
export interface Voice {
  stop(): void;
}

interface Playing {
  readonly sound: Sound;
  readonly loop: boolean;
  /** Clock time in ms; of a loop: never. */
  ends: number;
  voice: Voice | null;
  finished: (() => void)[];
}

/** Milliseconds that effects still have when all sounds are switched off. */
const LAST_MS = 2000;

export class Player {
  private track: Playing | null = null;
  private readonly effects = new Map<number, Playing>();
  private lastId = 0;
  /** Told at the start of the next tick. */
  private over: (() => void)[] = [];
  private hiddenAt = 0;
  private held = false;
  private isOff = false;

  constructor(
    private readonly clock: Clock,
    private readonly output: Output | null,
  ) {}

  /** Music that plays already goes on; any other gives way. */
  music(sound: Sound, loop: boolean): void {
    if (this.track?.sound === sound && this.track.loop === loop) return;
    this.track?.voice?.stop();
    this.track = this.start(sound, loop);
  }

  /** Silent while something else is heard, then it begins anew. */
  holdMusic(on: boolean): void {
    this.held = on;
    if (!on || !this.track) return;
    this.track.voice?.stop();
    this.track.voice = null;
  }

  get musicPlays(): boolean {
    return this.track !== null;
  }

  /** Answers the number by which the others below know this playing. */
  effect(sound: Sound, loop: boolean): number {
    this.effects.set(++this.lastId, this.start(sound, loop));
    return this.lastId;
  }

  plays(id: number): boolean {
    return this.effects.has(id);
  }

  stop(id: number): void {
    const effect = this.effects.get(id);
    if (!effect) return;
    this.effects.delete(id);
    effect.voice?.stop();
    this.over.push(...effect.finished);
  }

  stopEffects(): void {
    for (const id of this.effects.keys()) this.stop(id);
  }

  stopAll(): void {
    this.stopEffects();
    this.track?.voice?.stop();
    this.track = null;
  }

  /** Comes once, also for an effect that was cut off or has ended before. */
  onFinished(id: number, fn: () => void): void {
    const finished = this.effects.get(id)?.finished ?? (id >= 1 && id <= this.lastId ? this.over : []);
    if (!finished.includes(fn)) finished.push(fn);
  }

  /** The page is hidden. */
  pause(): void {
    this.hiddenAt = this.clock.elapsed();
    this.output?.pause();
  }

  resume(): void {
    const away = this.clock.elapsed() - this.hiddenAt;
    if (this.track) this.track.ends += away;
    for (const effect of this.effects.values()) effect.ends += away;
    if (!this.isOff) this.output?.resume();
  }

  /** Nothing more will be heard: the phone's sound device may sleep, once the last effects have faded. */
  switchOff(isOff: boolean): void {
    if (isOff === this.isOff) return;
    this.isOff = isOff;
    if (isOff) this.clock.after(LAST_MS, () => this.isOff && this.output?.pause());
    else this.output?.resume();
  }

  /** They belong to the scene that goes. */
  stopLoops(): void {
    for (const [id, effect] of this.effects) if (effect.loop) this.stop(id);
  }

  /** Once a tick. */
  keepTime(): void {
    const now = this.clock.elapsed() + EPSILON * 1000;
    if (this.track && this.track.ends <= now) this.track = null;
    // Until the first gesture the browser keeps the page silent.
    if (this.track && !this.held) this.track.voice ??= this.output?.start(this.track.sound, this.track.loop) ?? null;
    for (const [id, effect] of this.effects) {
      if (effect.ends <= now) this.stop(id);
      // its file may have come only now
      else effect.voice ??= this.output?.start(effect.sound, effect.loop) ?? null;
    }
    const over = this.over;
    this.over = [];
    for (const fn of over) guard('end of a sound', fn);
  }

  private start(sound: Sound, loop: boolean): Playing {
    if (!sound.samples) sound.hurry?.();
    const ends = loop ? Number.POSITIVE_INFINITY : this.clock.elapsed() + sound.seconds * 1000;
    return { sound, loop, ends, voice: this.output?.start(sound, loop) ?? null, finished: [] };
  }
}
