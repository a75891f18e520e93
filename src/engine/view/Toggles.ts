/** A choice among its node's children: a tap on one switches it on and the others off. A child's name is its key, and
 *  what it shows only while chosen lies in its child "on". */
import { type Arranger, attend } from '../node/arrange';
import { Component } from '../node/Component';
import { Listeners } from '../node/events';
import type { Node } from '../node/Node';
import { Button } from './Button';

export class Toggles extends Component implements Arranger {
  private ownChecked = '';
  private readonly known = new WeakSet<Node>();
  private readonly changes = new Listeners<[string]>('a choice');

  constructor() {
    super();
    attend(this.node, this);
  }

  get checked(): string {
    return this.ownChecked;
  }
  set checked(key: string) {
    if (this.ownChecked === key) return;
    this.ownChecked = key;
    this.show();
    this.changes.emit(key);
  }

  onChange(fn: (key: string) => void, owner: object): void {
    this.changes.add(fn, owner);
  }

  /** New children become choices. */
  arrange(): void {
    if (!this.isValid) return;
    for (const child of this.node.children) {
      if (this.known.has(child)) continue;
      this.known.add(child);
      child.getOrAdd(Button).onClick(() => {
        this.checked = child.name;
      }, this);
    }
    this.show();
  }

  private show(): void {
    for (const child of this.node.children) {
      const mark = child.child('on');
      if (mark) mark.active = child.name === this.ownChecked;
    }
  }
}
