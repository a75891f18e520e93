/** Plays skeletal animations on a node, one at a time. */
import { logMisuse } from '../../log';
import { Listeners } from '../../node/events';
import { ANIMATE, life, SHOWS, STATE } from '../../node/life';
import type { Pixels } from '../../resources/atlas';
import { EPSILON } from '../../time/timers';
import type { Vec2 } from '../../types';
import { Drawn } from '../Drawn';
import { BLIND_SECONDS } from '../keys';
import { Pose, type SlotPose } from './pose';
import type { Animation, Rig } from './rig';

const NOTHING: readonly SlotPose[] = [];
const STILL = { animation: null, time: 0 };

interface Run {
  readonly name: string;
  readonly loop: boolean;
  /** null if the data or the animation are missing. */
  animation: Animation | null;
  readonly seconds: number;
  time: number;
  /** Number of events already reported since the animation last began. */
  told: number;
  ended: boolean;
  /** Tick in which the animation was started; its time counts from the next tick on. */
  readonly madeIn: number;
}

interface Fade {
  readonly from: Run;
  readonly seconds: number;
  time: number;
}

export class Skeleton extends Drawn {
  /** Factor on the speed of all animations of this skeleton. */
  speed = 1;
  private pose: Pose | null = null;
  private posed = false;
  private ownSkin = '';
  private ownAdditive = false;
  private run: Run | null = null;
  private queued: { animation: string; loop: boolean }[] = [];
  private fade: Fade | null = null;
  private readonly mixes = new Map<string, number>();
  private readonly completes = new Listeners<[animation: string]>('a finished animation');
  private readonly events = new Listeners<[event: string, animation: string]>('a skeleton event');

  get data(): Rig | null {
    return this.pose?.rig ?? null;
  }
  /** New data are shown in their set-up pose. An animation that is playing still ends in its time, but unseen. */
  set data(data: Rig | null) {
    if (data === this.data) return;
    this.pose = data ? new Pose(data) : null;
    if (this.run) this.run.animation = null;
    this.fade = null;
    this.changed();
  }

  /** If the data have no skin of this name, the default skin is shown. */
  get skin(): string {
    return this.ownSkin;
  }
  set skin(skin: string) {
    if (this.ownSkin === skin) return;
    this.ownSkin = skin;
    this.changed();
  }

  /** Whether the colours are added to what lies behind (additive blending). */
  get additive(): boolean {
    return this.ownAdditive;
  }
  set additive(additive: boolean) {
    this.ownAdditive = additive;
    this.changed();
  }

  /** Plays the animation from its beginning, with a fade from the current one if `mix` has set one. */
  play(animation: string, loop = false): void {
    this.queued = [];
    this.begin(animation, loop, life.tick);
  }

  /** Plays the animation after the current one, or after its current loop; at once if none is playing. */
  queue(animation: string, loop = false): void {
    if (this.run && !this.run.ended) this.queued.push({ animation, loop });
    else this.begin(animation, loop, life.tick);
  }

  /** Sets how many seconds the fade takes when the animation `to` is played after `from`. */
  mix(from: string, to: string, seconds: number): void {
    this.mixes.set(`${from}\n${to}`, seconds);
  }

  /** Position of the start of a bone, relative to the node's anchor; null if there are no data or no such bone. */
  bone(name: string): Vec2 | null {
    this.settle();
    return this.pose?.bone(name) ?? null;
  }

  /** Calls `fn` each time an animation has played to its end, also at the end of each loop. */
  onComplete(fn: (animation: string) => void, owner: object): void {
    this.completes.add(fn, owner);
  }

  onEvent(fn: (event: string, animation: string) => void, owner: object): void {
    this.events.add(fn, owner);
  }

  /** For the renderer: what to draw, from back to front. */
  slots(): readonly SlotPose[] {
    this.settle();
    return this.pose?.drawn ?? NOTHING;
  }

  override [ANIMATE](dt: number): void {
    const { run } = this;
    if (!run || run.ended) return;
    const left = run.madeIn === life.tick ? 0 : run.animation ? dt * Math.max(0, this.speed) : dt;
    if (this.fade) {
      const { from, seconds } = this.fade;
      this.fade.time += left;
      from.time += left;
      if (from.time > from.seconds) from.time = from.loop ? from.time % from.seconds : from.seconds;
      if (this.fade.time >= seconds - EPSILON) this.fade = null;
    }
    if (run.animation) this.changed();
    this.advance(run, left);
    // The pose may have been computed in between, if a listener has called `bone`.
    this.posed = false;
  }

  override describe(): string {
    return this.run ? `${this.run.name} ${this.run.time.toFixed(2)}` : '';
  }

  override [SHOWS](pixels: Pixels): boolean {
    return this.pose?.rig.atlas.images.includes(pixels) === true;
  }

  private begin(name: string, loop: boolean, madeIn: number): Run {
    const animation = this.pose?.rig.animation(name) ?? null;
    if (this.pose && !animation) logMisuse(`a skeleton has no animation "${name}"`, this.node);
    const old = this.run;
    const seconds = (old && this.mixes.get(`${old.name}\n${name}`)) ?? 0;
    this.fade = old?.animation && animation && seconds > 0 ? { from: old, seconds, time: 0 } : null;
    this.run = {
      name,
      loop,
      animation,
      seconds: animation?.seconds ?? BLIND_SECONDS,
      time: 0,
      told: 0,
      ended: false,
      madeIn,
    };
    this.changed();
    return this.run;
  }

  /** Moves the animation on and calls listeners. These may play another one, or deactivate or destroy the node. */
  private advance(run: Run, left: number): void {
    for (;;) {
      run.time += left;
      const ends = run.time >= run.seconds - EPSILON;
      left = ends ? Math.max(0, run.time - run.seconds) : 0;
      if (ends) run.time = run.seconds;
      const events = run.animation?.events ?? [];
      while (run.told < events.length && (ends || events[run.told]!.at <= run.time + EPSILON)) {
        this.events.emit(events[run.told++]!.name, run.name);
        if (this.run !== run || !this[STATE].on) return;
      }
      if (!ends) return;
      this.completes.emit(run.name);
      if (this.run !== run) return;
      const next = this.queued.shift();
      if (next) run = this.begin(next.animation, next.loop, -1);
      else if (run.loop) {
        run.time = 0;
        run.told = 0;
      } else {
        run.ended = true;
        return;
      }
      // An animation that lasts 0 seconds is repeated only once a tick, or this would never end.
      if (!this[STATE].on || run.seconds <= EPSILON) return;
    }
  }

  private changed(): void {
    this.posed = false;
    if (this.pose) this.redraw();
  }

  private settle(): void {
    if (this.posed || !this.pose) return;
    this.posed = true;
    const { fade } = this;
    this.pose.take(this.run ?? STILL, fade?.from ?? null, fade ? fade.time / fade.seconds : 1, this.ownSkin);
  }
}
