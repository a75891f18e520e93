/** Radio buttons: a tap on one of the node's children chooses it, and `checked` is its name. A child called "on" below
 *  each of these buttons is shown only while that button is chosen. */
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

  /** Called when children were added: makes buttons of them. */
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
