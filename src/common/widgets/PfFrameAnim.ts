/** Plays numbered atlas frames as an animation on one sprite. The animation pauses while the node has opacity 0. */
import { type Atlas, act, Component, type Frame, Sprite } from '../../engine';
import { actionFrameTime } from '../clock';
import { GValue } from '../GValue';

export class PfFrameAnim extends Component {
  /** The sprite that shows the animation. If it is not set, the node's own sprite is used. */
  sprite!: Sprite;
  /** Number of complete loops since the last `reset`. */
  playTimes = 0;
  /** If false, the animation only goes on when its owner calls `updateGameLogic`. */
  selfUpdate = true;
  /** Fixed size of the sprite's node; -1: the size of the current frame. */
  sWidth = -1;
  sHeight = -1;

  private atlas: Atlas | null = null;
  private frames: (Frame | null)[] = [];
  private secondsPerFrame = 0;
  private onLoop: (() => void) | undefined;
  private onStop: (() => void) | undefined;
  private onReset: (() => void) | undefined;
  private maxPlayTimes = Infinity;
  private secondsShown = 0;
  private frameIndex = 0;
  private willStop = false;

  /** The atlas frames are named `prefix` + 0, 1, 2 … Call `reset` to start the animation. */
  init(
    atlas: Atlas | null,
    prefix: string,
    count: number,
    secondsPerFrame: number,
    onLoop?: () => void,
    onStop?: () => void,
    onReset?: () => void,
  ) {
    this.node.opacity = 0;
    this.atlas = atlas;
    this.secondsPerFrame = secondsPerFrame;
    this.onLoop = onLoop;
    this.onStop = onStop;
    this.onReset = onReset;
    this.setFrames(prefix, count);
  }
  setFrameSrc(prefix: string) {
    this.setFrames(prefix, this.frames.length);
  }
  private setFrames(prefix: string, count: number) {
    this.frames = Array.from({ length: count }, (_, i) => this.atlas?.frame(prefix + i) ?? null);
  }

  /** Starts the animation from its first frame, without a limit to the number of loops. */
  reset() {
    this.playTimes = 0;
    this.maxPlayTimes = Infinity;
    this.secondsShown = 0;
    this.frameIndex = 0;
    this.show();
    this.node.opacity = 255;
    this.onReset?.();
    this.willStop = false;
  }
  /** After so many loops the animation hides; `onStop` isn't called. `reset` removes this limit: call `reset` first. */
  setMaxPlayTimes(times: number) {
    this.maxPlayTimes = times;
  }
  stop(fade = false) {
    if (fade) this.node.run(act.fadeTo(4 * actionFrameTime, 0));
    else this.node.opacity = 0;
    this.onStop?.();
    this.willStop = false;
  }
  /** Stops the animation at the end of the current loop. */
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
    const isHidden = this.node.opacity === 0;
    if (isHidden) return;

    this.secondsShown += dt;
    if (this.secondsShown < this.secondsPerFrame) return;

    this.frameIndex++;
    const isLoopOver = this.frameIndex >= this.frames.length;
    if (isLoopOver) {
      this.playTimes++;
      this.frameIndex = 0;
      this.onLoop?.();
      if (this.willStop) this.stop(); // hides the node, so the steps below change nothing that can be seen

      const wasLastLoop = this.playTimes >= this.maxPlayTimes;
      if (wasLastLoop) {
        this.node.opacity = 0;
        return;
      }
    }

    // surplus time is not carried over, so a frame may be shown longer than `secondsPerFrame`
    this.secondsShown = 0;
    this.show();
  }

  private show() {
    this.sprite ??= this.node.getOrAdd(Sprite);
    this.sprite.frame = this.frames[this.frameIndex] ?? null;
    if (this.sWidth >= 0) this.sprite.node.width = this.sWidth;
    if (this.sHeight >= 0) this.sprite.node.height = this.sHeight;
  }
}
