/** Plays clips, which animate the component's node and the nodes below it. */
import { Component } from '../node/Component';
import { Listeners } from '../node/events';
import { ANIMATE, lifecycle } from '../node/life';
import type { Node } from '../node/Node';
import { EPSILON } from '../time/timers';
import type { Clip } from './clip';
import { lastKeyAt, MISSING_DATA_SECONDS, valueAt } from './keys';
import { Sprite } from './Sprite';

interface Playback {
  readonly name: string;
  readonly clip: Clip | null;
  readonly targets: readonly (Node | null)[];
  /** Tick in which the clip was started; its time counts from the next tick on. */
  readonly startTick: number;
  time: number;
}

export class ClipPlayer extends Component {
  clips: readonly Clip[] = [];
  private playback: Playback | null = null;
  private readonly finishListeners = new Listeners<[clip: string]>('a finished clip');

  /** Plays the clip from its beginning; without a name, the first of `clips`. */
  play(name = this.clips[0]?.name ?? ''): void {
    const clip = this.clips.find((c) => c.name === name) ?? null;
    const targets = clip?.nodes.map(({ path }) => (path === '' ? this.node : this.node.child(path))) ?? [];
    this.playback = { name, clip, targets, startTick: lifecycle.tick, time: 0 };
    applyPose(this.playback);
  }

  /** Leaves the nodes as they are, and doesn't call the listeners of `onFinished`. */
  stop(): void {
    this.playback = null;
  }

  /** Calls `fn` with the clip's name when a clip that doesn't loop has ended. */
  onFinished(fn: (clip: string) => void, owner: object): void {
    this.finishListeners.add(fn, owner);
  }

  override [ANIMATE](dt: number): void {
    const { playback } = this;
    if (!playback || playback.startTick === lifecycle.tick) return;

    const seconds = playback.clip?.seconds ?? MISSING_DATA_SECONDS;
    const isLoop = playback.clip?.loop === true;
    playback.time += dt;
    const hasEnded = playback.time >= seconds - EPSILON;
    if (hasEnded) playback.time = isLoop && seconds > 0 ? playback.time % seconds : seconds;
    applyPose(playback);

    if (!hasEnded || isLoop) return;
    this.playback = null;
    this.finishListeners.emit(playback.name);
  }

  override describe(): string {
    return this.playback ? `${this.playback.name} ${this.playback.time.toFixed(2)}` : '';
  }
}

function applyPose({ clip, targets, time }: Playback): void {
  clip?.nodes.forEach(({ channels, active, frames }, i) => {
    const node = targets[i];
    if (!node?.isValid) return;
    for (const channel of channels) node[channel.target] = valueAt(channel, time);
    const activeKey = lastKeyAt(active, time);
    if (activeKey) node.active = activeKey.to;
    const frameKey = lastKeyAt(frames, time);
    if (frameKey) node.getOrAdd(Sprite).frame = frameKey.to;
  });
}
