/** What a node can do beyond being somewhere: game code and the engine's own parts extend this. */
import type { Collider } from '../collision/Collider';
import type { Pixels } from '../resources/atlas';
import { startTimer, stopTimers } from '../time/timers';
import type { Timer } from '../types';
import { ANIMATE, ComponentState, callHook, life, SHOWS, STATE } from './life';
import type { Node } from './Node';

let birthplace: Node | null = null;

export abstract class Component {
  /** Place among all `update` and `lateUpdate` calls, lowest first. */
  static order = 0;
  readonly node: Node;
  readonly [STATE] = new ComponentState();

  constructor() {
    this.node = birthplace as Node;
  }

  get isValid(): boolean {
    return !this[STATE].gone;
  }

  get enabled(): boolean {
    return this[STATE].enabled;
  }
  set enabled(value: boolean) {
    const state = this[STATE];
    if (state.enabled === value) return;
    state.enabled = value;
    if (value) switchOn(this);
    else switchOff(this);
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
  /** What `dump` prints of it. */
  describe?(): string;
  [ANIMATE]?(dt: number): void;
  [SHOWS]?(pixels: Pixels): boolean;

  /** Once, after so many seconds of scheduler time; 0 is the next tick. */
  after(seconds: number, fn: () => void): Timer {
    return startTimer(this, seconds, 0, 1, fn);
  }
  /** Again and again, at most once a tick; `first` is the wait before the first time, else one period. */
  every(seconds: number, fn: () => void, times = Number.POSITIVE_INFINITY, first = seconds): Timer {
    return startTimer(this, first, seconds, times, fn);
  }
  stopTimers(): void {
    stopTimers(this);
  }
}

/** The node is known to the component's own field initialisers already. */
export function construct(type: new () => Component, node: Node): Component {
  const outer = birthplace;
  birthplace = node;
  try {
    return new type();
  } finally {
    birthplace = outer;
  }
}

/** `onLoad`, the first time its node is active in the scene. */
export function load(component: Component): void {
  const state = component[STATE];
  if (state.loaded || state.gone || !component.node.isActive) return;
  state.loaded = true;
  callHook(component, 'onLoad');
}

export function switchOn(component: Component): void {
  const state = component[STATE];
  if (state.on || !state.loaded || !state.enabled || state.gone || !component.node.isActive) return;
  state.on = true;
  life.join(component);
  callHook(component, 'onEnable');
}

export function switchOff(component: Component): void {
  const state = component[STATE];
  if (!state.on) return;
  state.on = false;
  life.leave(component);
  callHook(component, 'onDisable');
}

/** Nothing of it is called any more but what it owes: see `bury`. */
export function condemn(component: Component): void {
  const state = component[STATE];
  if (state.gone) return;
  state.gone = true;
  state.owesDisable = state.on;
  state.on = false;
  life.leave(component);
  stopTimers(component);
}

/** The last hooks of a condemned component. */
export function bury(component: Component): void {
  const state = component[STATE];
  if (state.owesDisable) callHook(component, 'onDisable');
  if (state.loaded) callHook(component, 'onDestroy');
  state.owesDisable = false;
  state.loaded = false;
}
