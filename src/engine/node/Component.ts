/** Base class of all components, in game code and in the engine. They make a node do or show something. */
import type { Collider } from '../collision/Collider';
import type { Pixels } from '../resources/atlas';
import { startTimer, stopTimers } from '../time/timers';
import type { Timer } from '../types';
import { ANIMATE, ComponentState, callHook, lifecycle, SHOWS_IMAGE, STATE } from './life';
import type { Node } from './Node';

let nodeOfNewComponent: Node | null = null;

export abstract class Component {
  /** Components with a lower `order` get their `update` and `lateUpdate` first. */
  static order = 0;
  readonly node: Node;
  readonly [STATE] = new ComponentState();

  constructor() {
    this.node = nodeOfNewComponent as Node;
  }

  get isValid(): boolean {
    return !this[STATE].isDestroyed;
  }

  get enabled(): boolean {
    return this[STATE].enabled;
  }
  set enabled(value: boolean) {
    const state = this[STATE];
    if (state.enabled === value) return;
    state.enabled = value;
    if (value) activateComponent(this);
    else deactivateComponent(this);
  }

  onLoad?(): void;
  onEnable?(): void;
  start?(): void;
  update?(dt: number): void;
  lateUpdate?(dt: number): void;
  onDisable?(): void;
  onDestroy?(): void;
  onContactEnter?(other: Collider, own: Collider): void;
  onContactStay?(other: Collider, own: Collider): void;
  onContactExit?(other: Collider, own: Collider): void;
  /** What `dump`, which describes the node tree as text, says about this component. */
  describe?(): string;
  [ANIMATE]?(dt: number): void;
  [SHOWS_IMAGE]?(pixels: Pixels): boolean;

  /** Calls `fn` after `seconds` in which the component is active; slow motion slows them down. 0: in the next tick. */
  after(seconds: number, fn: () => void): Timer {
    return startTimer(this, seconds, 0, 1, fn);
  }
  /** Calls `fn` every `seconds`, at most once a tick. `first`: seconds until the first call. */
  every(seconds: number, fn: () => void, times = Number.POSITIVE_INFINITY, first = seconds): Timer {
    return startTimer(this, first, seconds, times, fn);
  }
  stopTimers(): void {
    stopTimers(this);
  }
}

/** Creates a component whose field initialisers can already use `this.node`. */
export function createComponent(type: new () => Component, node: Node): Component {
  const outer = nodeOfNewComponent;
  nodeOfNewComponent = node;
  try {
    return new type();
  } finally {
    nodeOfNewComponent = outer;
  }
}

/** Calls `onLoad`, but only once, and only while the component's node is active. */
export function callOnLoad(component: Component): void {
  const state = component[STATE];
  if (state.loaded || state.isDestroyed || !component.node.isActive) return;
  state.loaded = true;
  callHook(component, 'onLoad');
}

export function activateComponent(component: Component): void {
  const state = component[STATE];
  if (state.isActive || !state.loaded || !state.enabled || state.isDestroyed || !component.node.isActive) return;
  state.isActive = true;
  lifecycle.addToTicks(component);
  callHook(component, 'onEnable');
}

export function deactivateComponent(component: Component): void {
  const state = component[STATE];
  if (!state.isActive) return;
  state.isActive = false;
  lifecycle.removeFromTicks(component);
  callHook(component, 'onDisable');
}

/** Ends the component's updates and timers. The last hooks are left to `finishDestroying`. */
export function beginDestroying(component: Component): void {
  const state = component[STATE];
  if (state.isDestroyed) return;
  state.isDestroyed = true;
  state.needsOnDisable = state.isActive;
  state.isActive = false;
  lifecycle.removeFromTicks(component);
  stopTimers(component);
}

export function finishDestroying(component: Component): void {
  const state = component[STATE];
  if (state.needsOnDisable) callHook(component, 'onDisable');
  if (state.loaded) callHook(component, 'onDestroy');
  state.needsOnDisable = false;
  state.loaded = false;
}
