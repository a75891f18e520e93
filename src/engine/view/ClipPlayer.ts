/** Plays clips, which animate the component's node and the nodes below it. */
import { Component } from '../node/Component';
import { Listeners } from '../node/events';
import { ANIMATE, life } from '../node/life';
import type { Node } from '../node/Node';
import { EPSILON } from '../time/timers';
import type { Clip } from './clip';
import { BLIND_SECONDS, lastAt, valueAt } from './keys';
import { Sprite } from './Sprite';

interface Run {
  readonly name: string;
  readonly clip: Clip | null;
  readonly targets: readonly (Node | null)[];
  /** Tick in which the clip was started; its time counts from the next tick on. */
  readonly madeIn: number;
  time: number;
}

export class ClipPlayer extends Component {
  clips: readonly Clip[] = [];
  private run: Run | null = null;
  private readonly finishes = new Listeners<[clip: string]>('a finished clip');

  /** Plays the clip from its beginning; without a name, the first of `clips`. */
  play(name = this.clips[0]?.name ?? ''): void {
    const clip = this.clips.find((c) => c.name === name) ?? null;
    const targets = clip?.nodes.map(({ path }) => (path === '' ? this.node : this.node.child(path))) ?? [];
    this.run = { name, clip, targets, madeIn: life.tick, time: 0 };
    pose(this.run);
  }

  /** Leaves the nodes as they are, and doesn't call the listeners of `onFinished`. */
  stop(): void {
    this.run = null;
  }

  /** Calls `fn` with the clip's name when a clip that doesn't loop has ended. */
  onFinished(fn: (clip: string) => void, owner: object): void {
    this.finishes.add(fn, owner);
  }

  override [ANIMATE](dt: number): void {
    const { run } = this;
    if (!run || run.madeIn === life.tick) return;
    const seconds = run.clip?.seconds ?? BLIND_SECONDS;
    run.time += dt;
    const ends = run.time >= seconds - EPSILON;
    if (ends) run.time = run.clip?.loop && seconds > 0 ? run.time % seconds : seconds;
    pose(run);
    if (!ends || run.clip?.loop) return;
    this.run = null;
    this.finishes.emit(run.name);
  }

  override describe(): string {
    return this.run ? `${this.run.name} ${this.run.time.toFixed(2)}` : '';
  }
}

function pose({ clip, targets, time }: Run): void {
  clip?.nodes.forEach(({ channels, active, frames }, i) => {
    const node = targets[i];
    if (!node?.isValid) return;
    for (const channel of channels) node[channel.target] = valueAt(channel, time);
    const shown = lastAt(active, time);
    if (shown) node.active = shown.to;
    const picture = lastAt(frames, time);
    if (picture) node.getOrAdd(Sprite).frame = picture.to;
  });
}
