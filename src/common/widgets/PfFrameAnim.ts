/** Plays a numbered run of atlas frames on one sprite. Opacity 0 means stopped. */
import { type Atlas, act, Component, type Frame, Sprite } from '../../engine';
import { actionFrameTime } from '../clock';
import { GValue } from '../GValue';

export class PfFrameAnim extends Component {
  /** The sprite it drives; without another one, the node's own. */
  sprite!: Sprite;
  /** Completed loops since the last `reset`. */
  playTimes = 0;
  /** The component steps itself; off, its owner calls `updateGameLogic`. */
  selfUpdate = true;
  /** Fixed size of the sprite's node, applied with every frame; below 0 the frame's own size counts. */
  sWidth = -1;
  sHeight = -1;

  private atlas: Atlas | null = null;
  private frames: (Frame | null)[] = [];
  private duration = 0;
  private onLoop: (() => void) | undefined;
  private onStop: (() => void) | undefined;
  private onReset: (() => void) | undefined;
  private maxPlayTimes = Infinity;
  private time = 0;
  private index = 0;
  private willStop = false;

  /** Frames are called `prefix` + 0, 1, 2 …, each shown for `duration` seconds. Nothing plays before `reset`. */
  init(
    atlas: Atlas | null,
    prefix: string,
    count: number,
    duration: number,
    onLoop?: () => void,
    onStop?: () => void,
    onReset?: () => void,
  ) {
    this.node.opacity = 0;
    this.atlas = atlas;
    this.duration = duration;
    this.onLoop = onLoop;
    this.onStop = onStop;
    this.onReset = onReset;
    this.takeFrames(prefix, count);
  }
  setFrameSrc(prefix: string) {
    this.takeFrames(prefix, this.frames.length);
  }
  private takeFrames(prefix: string, count: number) {
    this.frames = Array.from({ length: count }, (_, i) => this.atlas?.frame(prefix + i) ?? null);
  }

  /** Plays from the beginning, without a limit. */
  reset() {
    this.playTimes = 0;
    this.maxPlayTimes = Infinity;
    this.time = 0;
    this.index = 0;
    this.show();
    this.node.opacity = 255;
    this.onReset?.();
    this.willStop = false;
  }
  /** Loops after which the animation hides itself; to be set after `reset`. */
  setMaxPlayTimes(times: number) {
    this.maxPlayTimes = times;
  }
  stop(fade = false) {
    if (fade) this.node.run(act.fadeTo(4 * actionFrameTime, 0));
    else this.node.opacity = 0;
    this.onStop?.();
    this.willStop = false;
  }
  /** Stops at the end of the running loop. */
  setWillStop() {
    this.willStop = true;
  }
  isPlaying() {
    return this.node.opacity > 100;
  }

  override update(dt: number) {
    if (this.selfUpdate) this.updateGameLogic(dt * GValue.PauseSlowRatio);
  }
  updateGameLogic(dt: number) {
    if (this.node.opacity === 0) return;
    this.time += dt;
    if (this.time < this.duration) return;
    this.index++;
    if (this.index >= this.frames.length) {
      this.playTimes++;
      this.index = 0;
      this.onLoop?.();
      if (this.willStop) this.stop();
      if (this.playTimes >= this.maxPlayTimes) {
        this.node.opacity = 0;
        return;
      }
    }
    // What is left over is dropped: a frame may last longer than its duration, never shorter.
    this.time = 0;
    this.show();
  }

  private show() {
    this.sprite ??= this.node.getOrAdd(Sprite);
    this.sprite.frame = this.frames[this.index] ?? null;
    if (this.sWidth >= 0) this.sprite.node.width = this.sWidth;
    if (this.sHeight >= 0) this.sprite.node.height = this.sHeight;
  }
}
