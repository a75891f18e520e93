import type { Output, Voice } from './Player';
import type { Sound } from './sound';

/** Seconds for which a stopped sound fades out: if it ended at once, it would click. */
const FADE_SECONDS = 0.03;

/** A sound without loop isn't started twice within this many seconds, unless it was stopped: it would be too loud. */
const MIN_REPEAT_SECONDS = 0.09;
const SILENT: Voice = { stop() {} };

/** A sound without loop that starts again within `seconds` is played up to 7 % faster or slower and up to 30 % softer,
 *  at random, so that many hits sound different from each other. Notes keep their speed: they must stay in tune. */
const REPEAT_VARIATION = { seconds: 0.6, speed: 0.07, volume: 0.3 };

/** Events after which a browser may allow sound. Some browsers mute the page again after it was in the background. */
const GESTURES = ['pointerdown', 'pointerup', 'touchend', 'keydown'];

export class WebOutput implements Output {
  private context: AudioContext | null = null;
  private output: AudioNode | null = null;
  private paused = false;
  /** When each sound last started without loop, in seconds of the audio context, and whether it was stopped. */
  private readonly lastStarts = new WeakMap<AudioBuffer, { startedAt: number; isStopped: boolean }>();

  constructor() {
    for (const name of GESTURES) addEventListener(name, () => this.startOutput(), { capture: true, passive: true });
  }

  start(sound: Sound, loop: boolean): Voice | null {
    const { context, output } = this;
    const { samples, details } = sound;
    const [loopStart, loopEnd] = details.loop ?? [0, details.seconds];
    if (!context || !output || context.state !== 'running' || !samples) return null; // `Player` tries again

    const now = context.currentTime;
    const last = loop ? undefined : this.lastStarts.get(samples);
    const secondsSinceLast = last ? now - last.startedAt : Number.POSITIVE_INFINITY;
    const isTooSoon = secondsSinceLast < MIN_REPEAT_SECONDS && !last?.isStopped;
    if (isTooSoon) return SILENT; // unlike null: `Player` doesn't try again

    const playing = { startedAt: now, isStopped: false };
    if (!loop) this.lastStarts.set(samples, playing);

    const source = new AudioBufferSourceNode(context, { buffer: samples, loop, loopStart, loopEnd });
    const gain = new GainNode(context);
    if (secondsSinceLast < REPEAT_VARIATION.seconds) {
      if (!details.staysInTune) source.playbackRate.value = 1 + REPEAT_VARIATION.speed * (2 * Math.random() - 1);
      gain.gain.value = 1 - REPEAT_VARIATION.volume * Math.random();
    }
    source.connect(gain).connect(output);

    const { sections = 1 } = details;
    const sectionSeconds = (loopEnd - loopStart) / sections;
    const reachedSection = Math.floor(now / sectionSeconds) % sections;
    const firstSecond = loop ? loopStart + reachedSection * sectionSeconds : 0;
    source.start(0, firstSecond);

    return {
      stop() {
        playing.isStopped = true;
        gain.gain.setTargetAtTime(0, context.currentTime, FADE_SECONDS / 3);
        source.stop(context.currentTime + FADE_SECONDS);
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
      .then(() => this.startOutput());
  }

  private startOutput(): void {
    if (this.paused) return;
    if (!this.context) {
      this.context = new AudioContext();
      // A phone call or an alarm may have suspended the context.
      this.context.onstatechange = () => this.startOutput();
      // Without a compressor, many hits at once would sound distorted.
      this.output = new DynamicsCompressorNode(this.context, { threshold: -6, knee: 6, ratio: 12, release: 0.1 });
      this.output.connect(this.context.destination);
    }
    if (this.context.state !== 'running') this.context.resume().catch(() => {});
  }
}
