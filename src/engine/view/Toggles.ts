/** Radio buttons: a tap on one of the node's children chooses it, and `checked` is its name. A child called "on" below
 *  each of these buttons is shown only while that button is chosen. */
import { type Arranger, addArranger } from '../node/arrange';
import { Component } from '../node/Component';
import { Listeners } from '../node/events';
import type { Node } from '../node/Node';
import { Button } from './Button';

export class Toggles extends Component implements Arranger {
  private ownChecked = '';
  private readonly knownButtons = new WeakSet<Node>();
  private readonly listeners = new Listeners<[string]>('a choice');

  constructor() {
    super();
    addArranger(this.node, this);
  }

  get checked(): string {
    return this.ownChecked;
  }
  set checked(key: string) {
    if (this.ownChecked === key) return;
    this.ownChecked = key;
    this.showChecked();
    this.listeners.emit(key);
  }

  onChange(fn: (key: string) => void, owner: object): void {
    this.listeners.add(fn, owner);
  }

  /** Makes each new child a button, and shows which one is chosen. */
  arrange(): void {
    if (!this.isValid) return;
    for (const child of this.node.children) {
      if (this.knownButtons.has(child)) continue;
      this.knownButtons.add(child);
      child.getOrAdd(Button).onClick(() => {
        this.checked = child.name;
      }, this);
    }
    this.showChecked();
  }

  private showChecked(): void {
    for (const child of this.node.children) {
      const mark = child.child('on');
      if (mark) mark.active = child.name === this.ownChecked;
    }
  }
}
