/** Effects on the whole battle. For example, the holy light attracts enemies to its node. */
import type { WorldEffect } from '../../common/Types';
import { Component, type Node } from '../../engine';

export class WorldEffectSystem extends Component {
  private readonly effects = new Map<WorldEffect, Node | null>();

  init(): void {
    this.effects.clear();
  }

  addEffect(effect: WorldEffect, param: Node | null = null): void {
    this.effects.set(effect, param);
  }

  removeEffect(effect: WorldEffect): void {
    this.effects.delete(effect);
  }

  hasEffect(effect: WorldEffect): boolean {
    return this.effects.has(effect);
  }

  getEffectParam(effect: WorldEffect): Node | null {
    return this.effects.get(effect) ?? null;
  }
}
