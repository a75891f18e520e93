import type { Action, Component, Node, Timer } from '../../engine';

let tags = 0;

/** One stretch of a pooled enemy's time. Whatever it starts stops with it, and a callback of an ended one never runs:
 *  the node may already be somebody else. Whoever keeps an enemy for more than a tick keeps its `alive`, too. */
export class Life {
  ended = false;
  private readonly tag = ++tags;
  private readonly moved = new Set<Node>();
  private readonly timers: Timer[] = [];

  constructor(private readonly owner: Component) {}

  run(node: Node, action: Action): void {
    if (this.ended) return;
    this.moved.add(node);
    node.run(action, this.tag);
  }

  after(seconds: number, fn: () => void): void {
    if (!this.ended) this.timers.push(this.owner.after(seconds, fn));
  }

  /** Ends the actions that this life runs on the node. */
  stop(node: Node): void {
    node.stop(this.tag);
  }

  end(): void {
    this.ended = true;
    for (const node of this.moved) node.stop(this.tag);
    for (const timer of this.timers) timer.stop();
  }
}
