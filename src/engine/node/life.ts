/** Lifecycle of nodes and components: which are called in each tick, which wait for `start`, which were destroyed. */
import { logFailure } from '../log';
import type { Component } from './Component';
import { Changed, mark } from './changes';
import type { Node } from './Node';

/** Key of a component's engine state: a symbol, so that it can't clash with fields of the game's classes. */
export const STATE = Symbol('engine state');

/** Hook like `update`, for skeletons and clips: called after timers and actions, with `dt` slowed by slow motion. */
export const ANIMATE = Symbol('animate');
/** Hook that tells whether the component shows an image; the image is not released then. */
export const SHOWS = Symbol('shows');

export type FrameHook = 'update' | typeof ANIMATE | 'lateUpdate';

interface Seat {
  component: Component;
  order: number;
  taken: boolean;
}

export class ComponentState {
  enabled = true;
  loaded = false;
  /** True while the component is loaded and enabled, and its node is active. */
  on = false;
  started = false;
  /** Whether the component is in the queue for `start`. */
  waits = false;
  gone = false;
  /** Whether the component was on when it was destroyed, so that `onDisable` is still to be called. */
  owesDisable = false;
  seats: Seat[] = [];
  timers: RunningTimer[] = [];
}

export interface RunningTimer {
  owner: Component;
  fn: () => void;
  /** Seconds of scaled time until the next call. */
  left: number;
  period: number;
  /** Number of calls that are still to come. */
  times: number;
  /** Tick in which the timer was made, and its number among all timers. */
  madeIn: number;
  id: number;
  live: boolean;
  stop(): void;
}

/** Calls a hook of the component, if it has that hook; an exception is logged. */
export function callHook(
  component: Component,
  hook: 'onLoad' | 'onEnable' | 'start' | 'onDisable' | 'onDestroy' | FrameHook,
  dt = 0,
): void {
  try {
    component[hook]?.(dt);
  } catch (error) {
    logFailure(`${component.constructor.name}.${hook === ANIMATE ? 'animation' : hook}`, error, component.node);
  }
}

/** All active components that have a certain hook, sorted by `order`, then by when they became active. */
class Roster {
  private seats: Seat[] = [];
  private joining: Seat[] = [];
  private left = false;

  constructor(private readonly hook: FrameHook) {}

  join(component: Component): void {
    if (!component[this.hook]) return;
    const seat = { component, order: (component.constructor as typeof Component).order, taken: true };
    this.joining.push(seat);
    component[STATE].seats.push(seat);
  }

  leave(): void {
    this.left = true;
  }

  /** Calls the hook of each component. Components that are added meanwhile wait for the next tick. */
  run(dt: number): void {
    if (this.left) {
      this.left = false;
      this.seats = this.seats.filter((seat) => seat.taken);
      this.joining = this.joining.filter((seat) => seat.taken);
    }
    if (this.joining.length > 0) {
      this.seats.push(...this.joining);
      this.joining = [];
      this.seats.sort((a, b) => a.order - b.order);
    }
    for (const seat of this.seats) if (seat.taken) callHook(seat.component, this.hook, dt);
  }
}

export class Life {
  /** Number of the current tick; between two ticks, number of the last one. */
  tick = 0;
  /** Number of scheduler phases so far. In that phase of a tick, timers, actions and animations run. */
  schedules = 0;
  root: Node | null = null;
  readonly update = new Roster('update');
  readonly animate = new Roster(ANIMATE);
  readonly lateUpdate = new Roster('lateUpdate');
  /** Active components that have timers, and active nodes that have actions. */
  readonly timed = new Set<Component>();
  readonly acting = new Set<Node>();
  private starting: Component[] = [];
  readonly doomed: Node[] = [];

  /** Registers a component that has just become active, so that its hooks are called in each tick. */
  join(component: Component): void {
    const state = component[STATE];
    this.update.join(component);
    this.animate.join(component);
    this.lateUpdate.join(component);
    if (state.timers.length > 0) this.timed.add(component);
    if (component.start && !state.started) {
      state.waits = true;
      component.node.unstarted++;
      this.starting.push(component);
    }
  }

  leave(component: Component): void {
    const state = component[STATE];
    if (state.seats.length > 0) {
      for (const seat of state.seats) seat.taken = false;
      state.seats = [];
      this.update.leave();
      this.animate.leave();
      this.lateUpdate.leave();
    }
    this.timed.delete(component);
    this.unqueue(component);
  }

  private unqueue(component: Component): void {
    if (!component[STATE].waits) return;
    component[STATE].waits = false;
    if (--component.node.unstarted === 0) mark(component.node, Changed.Shown);
  }

  /** Calls `start` of all components that wait for it, also of those that become active meanwhile. */
  startNew(): void {
    while (this.starting.length > 0) {
      const batch = this.starting;
      this.starting = [];
      for (const component of batch) {
        const state = component[STATE];
        if (!state.waits) continue;
        this.unqueue(component);
        state.started = true;
        callHook(component, 'start');
      }
    }
  }

  /** Calls the last hooks of all destroyed nodes, also of nodes that these hooks destroy. */
  buryDoomed(): void {
    for (const node of this.doomed) node.bury();
    this.doomed.length = 0;
  }
}

export let life = new Life();

/** Called for a new engine: nodes of the previous engine are never called again. */
export function renewLife(): void {
  life = new Life();
}
