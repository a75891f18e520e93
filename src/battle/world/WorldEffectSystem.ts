/** Effects on the whole battle, each with one parameter. For example, the holy light attracts enemies to its node. */
import type { WorldEffect } from '../../common/Types';
import { Component, type Node } from '../../engine';

export class WorldEffectSystem extends Component {
  private readonly on = new Map<WorldEffect, Node | null>();

  init(): void {
    this.on.clear();
  }

  addEffect(effect: WorldEffect, param: Node | null = null): void {
    this.on.set(effect, param);
  }

  removeEffect(effect: WorldEffect): void {
    this.on.delete(effect);
  }

  hasEffect(effect: WorldEffect): boolean {
    return this.on.has(effect);
  }

  getEffectParam(effect: WorldEffect): Node | null {
    return this.on.get(effect) ?? null;
  }
}
