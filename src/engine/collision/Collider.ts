/** The area of a node that can touch other colliders. The groups of the two nodes say whether they can touch. */
import { Component } from '../node/Component';
import type { Vec2 } from '../types';
import type { Body } from './body';
import { contacts } from './contacts';

export class Collider extends Component {
  /** Sizes are in units of the node, `offset` is relative to its anchor. A shape without area touches nothing. */
  shape:
    | { kind: 'box'; offset: Vec2; width: number; height: number }
    | { kind: 'circle'; offset: Vec2; radius: number } = { kind: 'box', offset: { x: 0, y: 0 }, width: 0, height: 0 };
  tag = 0;
  name = '';
  private body: Body | null = null;

  override onEnable(): void {
    this.body = contacts.add(this);
  }

  override onDisable(): void {
    if (this.body) contacts.remove(this.body);
    this.body = null;
  }
}
