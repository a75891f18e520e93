import type { Output, Voice } from './Player';
import type { Sound } from './sound';

/** Seconds for which a stopped sound fades out: if it ended at once, it would click. */
const FADE = 0.03;

/** A sound that starts again within this many seconds is not played: together the two would only be too loud. */
const SAME = 0.09;
const UNHEARD: Voice = { stop() {} };

/** A sound that starts again within `seconds` is played up to 7 % faster or slower and up to 30 % softer, at random, so
 *  that many hits sound different from each other. */
const CROWD = { seconds: 0.6, speed: 0.07, softer: 0.3 };

/** Events after which browsers allow sound. Some browsers mute the page again after it was in the background. */
const GESTURES = ['pointerdown', 'pointerup', 'touchend', 'keydown'];

export class WebOutput implements Output {
  private context: AudioContext | null = null;
  private out: AudioNode | null = null;
  private paused = false;
  /** When each sound last started, in seconds of the audio context, and whether it was stopped. */
  private readonly last = new WeakMap<AudioBuffer, { began: number; isOver: boolean }>();

  constructor() {
    for (const name of GESTURES) addEventListener(name, () => this.wake(), { capture: true, passive: true });
  }

  start({ samples, loop: [from, to] }: Sound, loop: boolean): Voice | null {
    const { context, out } = this;
    if (!context || !out || context.state !== 'running' || !samples) return null;
    const now = context.currentTime;
    const last = loop ? undefined : this.last.get(samples);
    const ago = last ? now - last.began : Number.POSITIVE_INFINITY;
    // a sound that was stopped may start again at once
    if (ago < SAME && !last?.isOver) return UNHEARD;
    const playing = { began: now, isOver: false };
    if (!loop) this.last.set(samples, playing);
    const source = new AudioBufferSourceNode(context, { buffer: samples, loop, loopStart: from, loopEnd: to });
    const gain = new GainNode(context);
    if (ago < CROWD.seconds) {
      source.playbackRate.value = 1 + CROWD.speed * (2 * Math.random() - 1);
      gain.gain.value = 1 - CROWD.softer * Math.random();
    }
    source.connect(gain).connect(out);
    source.start(0, loop ? from : 0);
    return {
      stop() {
        playing.isOver = true;
        gain.gain.setTargetAtTime(0, context.currentTime, FADE / 3);
        source.stop(context.currentTime + FADE);
      },
    };
  }

  pause(): void {
    this.paused = true;
    this.context?.suspend().catch(() => {});
  }

  /** After the lock screen an iPhone may be mute although its context is "running". Suspending it once more helps. */
  resume(): void {
    this.paused = false;
    this.context
      ?.suspend()
      .catch(() => {})
      .then(() => this.wake());
  }

  private wake(): void {
    if (this.paused) return;
    if (!this.context) {
      this.context = new AudioContext();
      // A phone call or an alarm may suspend the context, too.
      this.context.onstatechange = () => this.wake();
      // Without a compressor, many hits at once would sound distorted.
      this.out = new DynamicsCompressorNode(this.context, { threshold: -6, knee: 6, ratio: 12, release: 0.1 });
      this.out.connect(this.context.destination);
    }
    if (this.context.state !== 'running') this.context.resume().catch(() => {});
  }
}
