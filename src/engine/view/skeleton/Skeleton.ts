/** Plays skeletal animations on a node. */
import { logWarning } from '../../log';
import { Listeners } from '../../node/events';
import { ANIMATE, lifecycle, SHOWS_IMAGE, STATE } from '../../node/life';
import type { Pixels } from '../../resources/atlas';
import { EPSILON } from '../../time/timers';
import type { Vec2 } from '../../types';
import { Drawn } from '../Drawn';
import { MISSING_DATA_SECONDS } from '../keys';
import { Pose, type SlotPose, type Snapshot } from './pose';
import type { Animation, Rig } from './rig';

const NO_SLOTS: readonly SlotPose[] = [];
const SET_UP_POSE = { animation: null, time: 0 };
/** A `startTick` for animations that already advance in the tick in which they start. */
const AT_ONCE = -1;

interface Playback {
  readonly name: string;
  readonly loop: boolean;
  /** null if the data or the animation are missing, or the data were replaced. */
  animation: Animation | null;
  readonly seconds: number;
  time: number;
  /** Number of events already reported since the animation last began. */
  reportedEvents: number;
  ended: boolean;
  /** In the tick with this number, the animation doesn't advance yet. */
  readonly startTick: number;
}

interface Fade {
  /** The previous animation, which goes on during the fade; a fixed pose if that animation was still fading in. */
  readonly from: Playback | Snapshot;
  readonly seconds: number;
  time: number;
}

export class Skeleton extends Drawn {
  speed = 1;
  /** Seconds of animation time that the fade between two animations takes, if `setFadeSeconds` sets no other time. */
  usualFadeSeconds = 0;
  private pose: Pose | null = null;
  private isPoseCurrent = false;
  private ownSkin = '';
  private current: Playback | null = null;
  private queuedLoops: string[] = [];
  private fade: Fade | null = null;
  private readonly fadeSeconds = new Map<string, number>();
  private readonly completeListeners = new Listeners<[animation: string]>('a finished animation');
  private readonly eventListeners = new Listeners<[event: string, animation: string]>('a skeleton event');

  get data(): Rig | null {
    return this.pose?.rig ?? null;
  }
  /** New data are shown in their set-up pose. A running animation goes on unseen, and still reports its end. */
  set data(data: Rig | null) {
    if (data === this.data) return;
    this.pose = data ? new Pose(data) : null;
    if (this.current) this.current.animation = null;
    this.fade = null;
    this.markPoseChanged();
  }

  /** If the data have no skin of this name, the default skin is shown. */
  get skin(): string {
    return this.ownSkin;
  }
  set skin(skin: string) {
    if (this.ownSkin === skin) return;
    this.ownSkin = skin;
    this.markPoseChanged();
  }

  /** Plays the animation from its beginning, with a fade from the current animation if one is set. */
  play(animation: string, loop = false): void {
    this.queuedLoops = [];
    this.startAnimation(animation, loop, lifecycle.tick);
  }

  /** Like `play`, but repeats the animation until another one is played. */
  loop(animation: string): void {
    this.play(animation, true);
  }

  /** Like `loop`, but first the current animation (or its current loop) and those in the queue play to their ends. */
  queueLoop(animation: string): void {
    if (this.current && !this.current.ended) this.queuedLoops.push(animation);
    else this.startAnimation(animation, true, lifecycle.tick);
  }

  /** Sets how many seconds of animation time the fade takes when the animation `to` is played after `from`. */
  setFadeSeconds(from: string, to: string, seconds: number): void {
    this.fadeSeconds.set(`${from}\n${to}`, seconds);
  }

  /** Position of the start of a bone, relative to the node's anchor; null if there are no data or no such bone. */
  bonePosition(name: string): Vec2 | null {
    this.updatePose();
    return this.pose?.bonePosition(name) ?? null;
  }

  /** Calls `fn` each time an animation has played to its end, also at the end of each loop. */
  onComplete(fn: (animation: string) => void, owner: object): void {
    this.completeListeners.add(fn, owner);
  }

  onEvent(fn: (event: string, animation: string) => void, owner: object): void {
    this.eventListeners.add(fn, owner);
  }

  /** For the renderer: what to draw, from back to front. */
  slots(): readonly SlotPose[] {
    this.updatePose();
    return this.pose?.slots ?? NO_SLOTS;
  }

  override [ANIMATE](dt: number): void {
    const { current } = this;
    if (!current || current.ended) return;

    let passed = current.animation ? dt * Math.max(0, this.speed) : dt;
    if (current.startTick === lifecycle.tick) passed = 0;
    if (this.fade) this.advanceFade(this.fade, passed);
    if (current.animation) this.markPoseChanged();
    this.advancePlayback(current, passed);
    // The pose may have been computed in between, if a listener has read the position of a bone.
    this.isPoseCurrent = false;
  }

  override describe(): string {
    return this.current ? `${this.current.name} ${this.current.time.toFixed(2)}` : '';
  }

  override [SHOWS_IMAGE](pixels: Pixels): boolean {
    return this.pose?.rig.atlas.images.includes(pixels) === true;
  }

  private startAnimation(name: string, loop: boolean, startTick: number): Playback {
    const animation = this.pose?.rig.animation(name) ?? null;
    if (this.pose && !animation) logWarning(`the skeleton has no animation "${name}"`, this.node);

    const old = this.current;
    const fadeSeconds = (old && this.fadeSeconds.get(`${old.name}\n${name}`)) ?? this.usualFadeSeconds;
    const hasFade = old?.animation && animation && fadeSeconds > 0;
    this.fade = hasFade ? { from: this.fadeStart(old), seconds: fadeSeconds, time: 0 } : null;

    this.current = {
      name,
      loop,
      animation,
      seconds: animation?.seconds ?? MISSING_DATA_SECONDS, // even a missing animation ends
      time: 0,
      reportedEvents: 0,
      ended: false,
      startTick,
    };
    this.markPoseChanged();
    return this.current;
  }

  /** Returns what a new fade starts from: the current animation, or the pose on the screen if a fade is running. */
  private fadeStart(current: Playback): Playback | Snapshot {
    if (!this.fade || !this.pose) return current;
    this.updatePose();
    return this.pose.snapshot();
  }

  private advanceFade(fade: Fade, passed: number): void {
    const { from, seconds } = fade;
    fade.time += passed;
    if (fade.time >= seconds - EPSILON) this.fade = null;
    if ('bones' in from) return;
    from.time += passed;
    if (from.time > from.seconds) from.time = from.loop ? from.time % from.seconds : from.seconds;
  }

  /** Moves the animation on and calls listeners. These may play another one, or deactivate or destroy the node. */
  private advancePlayback(first: Playback, passed: number): void {
    let playback = first;
    let secondsLeft = passed;
    for (;;) {
      playback.time += secondsLeft;
      const hasEnded = playback.time >= playback.seconds - EPSILON;
      if (hasEnded) {
        // What is left of the time goes to a queued animation or the next loop.
        secondsLeft = Math.max(0, playback.time - playback.seconds);
        playback.time = playback.seconds;
      }

      const isInterrupted = this.reportDueEvents(playback, hasEnded);
      if (isInterrupted || !hasEnded) return;

      this.completeListeners.emit(playback.name);
      if (this.current !== playback) return;

      // The next animation or loop begins even if a listener has deactivated the node, but doesn't move on then.
      const next = this.queuedLoops.shift();
      if (next !== undefined) playback = this.startAnimation(next, true, AT_ONCE);
      else if (playback.loop) {
        playback.time = 0;
        playback.reportedEvents = 0;
      } else {
        playback.ended = true;
        return;
      }

      // An animation that lasts 0 seconds is repeated only once a tick: otherwise this loop would never end.
      if (!this[STATE].isActive || playback.seconds <= EPSILON) return;
    }
  }

  /** Stops and returns true if a listener plays another animation, or makes this component inactive. */
  private reportDueEvents(playback: Playback, hasEnded: boolean): boolean {
    const events = playback.animation?.events ?? [];
    while (playback.reportedEvents < events.length) {
      const event = events[playback.reportedEvents]!;
      const isDue = hasEnded || event.at <= playback.time + EPSILON;
      if (!isDue) return false;
      playback.reportedEvents++;
      this.eventListeners.emit(event.name, playback.name);
      if (this.current !== playback || !this[STATE].isActive) return true;
    }
    return false;
  }

  private markPoseChanged(): void {
    this.isPoseCurrent = false;
    if (this.pose) this.requestRedraw();
  }

  private updatePose(): void {
    if (this.isPoseCurrent || !this.pose) return;
    this.isPoseCurrent = true;
    const { fade } = this;
    this.pose.compute(
      this.current ?? SET_UP_POSE,
      fade?.from ?? null,
      fade ? fade.time / fade.seconds : 1,
      this.ownSkin,
    );
  }
}
