/** A period in the life of a pooled enemy. Its actions, timers and listeners end with it: the next enemy may use the
 *  node. Code that remembers an enemy can keep its `untilDeath`, too, to see whether that enemy still lives. */
import type { Component, Node, Step, Timer } from '../../engine';
import type { EnemyEvents } from './events';

let tags = 0;

export class Life {
  ended = false;
  private readonly tag = ++tags;
  private readonly nodes = new Set<Node>();
  private readonly timers: Timer[] = [];
  private readonly endCallbacks: (() => void)[] = [];

  constructor(private readonly owner: Component) {}

  run(node: Node, ...steps: Step[]): void {
    if (this.ended) return;
    this.nodes.add(node);
    node.runTagged(this.tag, ...steps);
  }

  after(seconds: number, fn: () => void): void {
    if (!this.ended) this.timers.push(this.owner.after(seconds, fn));
  }

  listen<K extends keyof EnemyEvents>(node: Node, name: K, fn: (...args: EnemyEvents[K]) => void, owner: object): void {
    if (this.ended) return;
    const events = node.events<EnemyEvents>();
    events.on(name, fn, owner);
    this.whenEnded(() => events.off(name, fn, owner));
  }

  whenEnded(fn: () => void): void {
    if (this.ended) fn();
    else this.endCallbacks.push(fn);
  }

  end(): void {
    if (this.ended) return;
    this.ended = true;
    for (const node of this.nodes) node.stop(this.tag);
    for (const timer of this.timers) timer.stop();
    for (const callback of this.endCallbacks) callback();
  }
}
