/** Plays one piece of music at a time, and any number of sound effects. It measures their time itself, so that they
 *  also end where nothing can be heard, as in Node.js. */
import { callSafely } from '../log';
import type { Clock } from '../time/clock';
import { EPSILON } from '../time/timers';
import type { Sound } from './sound';

export interface Output {
  /** Returns null if there is no sound output now, or if the sound's file is still missing. */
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
  /** What `clock.elapsed()` returns when the sound ends; infinity for a loop. */
  endsAt: number;
  voice: Voice | null;
  endCallbacks: (() => void)[];
}

/** Milliseconds for which effects may go on after the player has switched all sounds off. */
const EFFECT_END_MS = 2000;

export class Player {
  private track: Playing | null = null;
  private readonly effects = new Map<number, Playing>();
  private lastId = 0;
  /** Callbacks of effects that have ended or were stopped, until `update` calls them. */
  private dueEndCallbacks: (() => void)[] = [];
  private hiddenAt = 0;
  private isMusicSilenced = false;
  private isOff = false;

  constructor(
    private readonly clock: Clock,
    private readonly output: Output | null,
  ) {}

  /** Replaces the current music, unless that has the same `sound` and the same `loop`: then it continues. */
  playMusic(sound: Sound, { loop = true } = {}): void {
    if (this.track?.sound === sound && this.track.loop === loop) return;
    this.track?.voice?.stop();
    this.track = this.start(sound, loop);
    if (this.isMusicSilenced) this.silenceMusic(true);
  }

  /** Silences the current music, for a video ad for example. With `isSilent` false, silenced music starts again. */
  silenceMusic(isSilent: boolean): void {
    this.isMusicSilenced = isSilent;
    if (!isSilent || !this.track) return;
    this.track.voice?.stop();
    this.track.voice = null;
  }

  /** Also true while the music can't be heard, for example because it is silenced. */
  get isMusicPlaying(): boolean {
    return this.track !== null;
  }

  /** Returns an id for `isEffectPlaying`, `stop` and `onFinished`. */
  playEffect(sound: Sound, { loop = false } = {}): number {
    this.effects.set(++this.lastId, this.start(sound, loop));
    return this.lastId;
  }

  isEffectPlaying(id: number): boolean {
    return this.effects.has(id);
  }

  stop(id: number): void {
    const effect = this.effects.get(id);
    if (!effect) return;
    this.effects.delete(id);
    effect.voice?.stop();
    this.dueEndCallbacks.push(...effect.endCallbacks);
  }

  stopEffects(): void {
    for (const id of this.effects.keys()) this.stop(id);
  }

  stopAll(): void {
    this.stopEffects();
    this.track?.voice?.stop();
    this.track = null;
  }

  /** `fn` is called once: when the effect ends, or in the next `update` if it is stopped or has already ended. */
  onFinished(id: number, fn: () => void): void {
    const wasStarted = id >= 1 && id <= this.lastId;
    const callbacks = this.effects.get(id)?.endCallbacks ?? (wasStarted ? this.dueEndCallbacks : []);
    if (!callbacks.includes(fn)) callbacks.push(fn);
  }

  pause(): void {
    this.hiddenAt = this.clock.elapsed();
    this.output?.pause();
  }

  resume(): void {
    const away = this.clock.elapsed() - this.hiddenAt;
    if (this.track) this.track.endsAt += away;
    for (const effect of this.effects.values()) effect.endsAt += away;
    if (!this.isOff) this.output?.resume();
  }

  /** `isOff`: the player has switched all sounds off. The output pauses a little later, so that effects can end. */
  setSwitchedOff(isOff: boolean): void {
    if (isOff === this.isOff) return;
    this.isOff = isOff;
    if (isOff) this.clock.after(EFFECT_END_MS, () => this.isOff && this.output?.pause());
    else this.output?.resume();
  }

  /** Called when the scene changes, because looping effects belong to the old scene. */
  stopLoopingEffects(): void {
    for (const [id, effect] of this.effects) if (effect.loop) this.stop(id);
  }

  /** Called in each tick: removes sounds that have ended, and starts those that could not be heard before. */
  update(): void {
    const roundingErrorMs = EPSILON * 1000;
    const now = this.clock.elapsed() + roundingErrorMs;

    if (this.track && this.track.endsAt <= now) this.track = null;
    // Browsers mute the page at first, so the start is tried in each tick until it works.
    if (this.track && !this.isMusicSilenced)
      this.track.voice ??= this.output?.start(this.track.sound, this.track.loop) ?? null;

    for (const [id, effect] of this.effects) {
      if (effect.endsAt <= now) this.stop(id);
      else effect.voice ??= this.output?.start(effect.sound, effect.loop) ?? null; // its file may be there only now
    }

    const callbacks = this.dueEndCallbacks;
    this.dueEndCallbacks = [];
    for (const fn of callbacks) callSafely('end of a sound', fn);
  }

  private start(sound: Sound, loop: boolean): Playing {
    if (!sound.samples) sound.prioritize?.();
    const endsAt = loop ? Number.POSITIVE_INFINITY : this.clock.elapsed() + sound.details.seconds * 1000;
    return { sound, loop, endsAt, voice: this.output?.start(sound, loop) ?? null, endCallbacks: [] };
  }
}
