/** What the running engine knows of its nodes: who is called in which phase, what waits, what goes at the tick's end. */
import { logFailure } from '../log';
import type { Component } from './Component';
import { Changed, mark } from './changes';
import type { Node } from './Node';

/** Keys a component's engine state, out of the way of the game's own fields. */
export const STATE = Symbol('engine state');

/** Like `update`, but in the scheduler phase after timers and actions, on its scaled time: for skeletons and clips. */
export const ANIMATE = Symbol('animate');
/** Asked before a picture is released: does the component show these pixels? */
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
  /** Loaded, enabled, and its node active in the scene. */
  on = false;
  started = false;
  /** Stands in the list of those to start. */
  waits = false;
  gone = false;
  /** Was on when it was destroyed: `onDisable` is still to come. */
  owesDisable = false;
  seats: Seat[] = [];
  timers: RunningTimer[] = [];
}

export interface RunningTimer {
  owner: Component;
  fn: () => void;
  /** Seconds of scheduler time until it is due. */
  left: number;
  period: number;
  /** How often it still fires. */
  times: number;
  /** Tick and place among all timers in which it was made. */
  madeIn: number;
  id: number;
  live: boolean;
  stop(): void;
}

/** Calls one of the game's hooks; an exception is logged. */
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

/** The components that have one hook, by `static order`, then by when they joined. */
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

  /** Who joins meanwhile waits for the next tick. */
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
  /** Number of the running tick; between ticks, of the last one. */
  tick = 0;
  /** How many scheduler phases have begun. */
  schedules = 0;
  root: Node | null = null;
  readonly update = new Roster('update');
  readonly animate = new Roster(ANIMATE);
  readonly lateUpdate = new Roster('lateUpdate');
  /** Active components with timers, active nodes with actions. */
  readonly timed = new Set<Component>();
  readonly acting = new Set<Node>();
  private starting: Component[] = [];
  readonly doomed: Node[] = [];

  /** Seats a component that has just become active. */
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

  /** `start` of all that became active since, and of what they bring. */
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

  /** The destroyed nodes' last hooks, also of those that are destroyed by them. */
  buryDoomed(): void {
    for (const node of this.doomed) node.bury();
    this.doomed.length = 0;
  }
}

export let life = new Life();

/** A new engine starts with nothing; nodes of the last one are never called again. */
export function renewLife(): void {
  life = new Life();
}
