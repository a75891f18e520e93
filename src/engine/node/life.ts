/** Lifecycle of nodes and components: which are called in each tick, which wait for `start`, which were destroyed. */
import { logFailure } from '../log';
import type { Component } from './Component';
import { Changed, markChanged } from './changes';
import type { Node } from './Node';

/** Key of a component's engine state: a symbol, so that it can't clash with fields of the game's classes. */
export const STATE = Symbol('engine state');

/** Hook like `update`, for skeletons and clips: called after timers and actions, with `dt` slowed by slow motion. */
export const ANIMATE = Symbol('animate');
/** Hook that tells whether the component uses an image. `release` keeps images that nodes of the scene use. */
export const SHOWS_IMAGE = Symbol('shows');

export type FrameHook = 'update' | typeof ANIMATE | 'lateUpdate';

interface Registration {
  component: Component;
  order: number;
  isValid: boolean;
}

export class ComponentState {
  enabled = true;
  loaded = false;
  /** True from just before `onEnable` until just before `onDisable`, or until the component is destroyed. */
  isActive = false;
  started = false;
  waitsForStart = false;
  isDestroyed = false;
  /** Whether the component was active when it was destroyed, so that `onDisable` is still to be called. */
  needsOnDisable = false;
  registrations: Registration[] = [];
  timers: RunningTimer[] = [];
}

export interface RunningTimer {
  owner: Component;
  fn: () => void;
  /** Seconds until the next call. Slow motion lengthens them, and they pause while the component is inactive. */
  secondsLeft: number;
  period: number;
  callsLeft: number;
  madeInTick: number;
  startOrder: number;
  isRunning: boolean;
  stop(): void;
}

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
class HookList {
  private registrations: Registration[] = [];
  private added: Registration[] = [];
  private needsCleanup = false;

  constructor(private readonly hook: FrameHook) {}

  add(component: Component): void {
    if (!component[this.hook]) return;
    const registration = { component, order: (component.constructor as typeof Component).order, isValid: true };
    this.added.push(registration);
    component[STATE].registrations.push(registration);
  }

  cleanUpLater(): void {
    this.needsCleanup = true;
  }

  /** Calls the hook of each component. Components that are added meanwhile wait for the next `run`. */
  run(dt: number): void {
    if (this.needsCleanup) {
      this.needsCleanup = false;
      this.registrations = this.registrations.filter((registration) => registration.isValid);
      this.added = this.added.filter((registration) => registration.isValid);
    }

    if (this.added.length > 0) {
      this.registrations.push(...this.added);
      this.added = [];
      this.registrations.sort((a, b) => a.order - b.order);
    }

    for (const registration of this.registrations)
      if (registration.isValid) callHook(registration.component, this.hook, dt);
  }
}

export class Lifecycle {
  /** Number of the current tick; between two ticks, number of the last one. */
  tick = 0;
  /** Number of the current or last scheduler phase: each tick has one, for component timers, actions and animations. */
  schedulerPhase = 0;
  root: Node | null = null;
  readonly update = new HookList('update');
  readonly animate = new HookList(ANIMATE);
  readonly lateUpdate = new HookList('lateUpdate');
  /** Active components that have timers, and active nodes that have actions which are not paused. */
  readonly activeComponentsWithTimers = new Set<Component>();
  readonly nodesWithActions = new Set<Node>();
  private startQueue: Component[] = [];
  readonly destroyedNodes: Node[] = [];

  /** Registers a component that has just become active. Until `removeFromTicks`, ticks call its `update` etc. */
  addToTicks(component: Component): void {
    const state = component[STATE];
    this.update.add(component); // each list ignores components without its hook
    this.animate.add(component);
    this.lateUpdate.add(component);
    if (state.timers.length > 0) this.activeComponentsWithTimers.add(component);

    // this lasts until just before `start` is called, or until the component becomes inactive
    if (component.start && !state.started) {
      state.waitsForStart = true;
      component.node.unstartedCount++; // a new node is not drawn before this is 0
      this.startQueue.push(component);
    }
  }

  removeFromTicks(component: Component): void {
    const state = component[STATE];
    if (state.registrations.length > 0) {
      for (const registration of state.registrations) registration.isValid = false;
      state.registrations = [];
      this.update.cleanUpLater();
      this.animate.cleanUpLater();
      this.lateUpdate.cleanUpLater();
    }
    this.activeComponentsWithTimers.delete(component);
    this.stopWaitingForStart(component);
  }

  private stopWaitingForStart(component: Component): void {
    const { node, [STATE]: state } = component;
    if (!state.waitsForStart) return;
    state.waitsForStart = false;
    node.unstartedCount--;
    if (node.unstartedCount === 0) markChanged(node, Changed.Active);
  }

  /** Calls `start` of all components that wait for it, also of those that become active meanwhile. */
  startNewComponents(): void {
    while (this.startQueue.length > 0) {
      const batch = this.startQueue;
      this.startQueue = [];
      for (const component of batch) {
        const state = component[STATE];
        // the component became inactive meanwhile, or was queued twice
        if (!state.waitsForStart) continue;
        this.stopWaitingForStart(component);
        state.started = true;
        callHook(component, 'start');
      }
    }
  }

  /** Calls the last hooks of all destroyed nodes, also of nodes that these hooks destroy. */
  finishDestroying(): void {
    for (const node of this.destroyedNodes) node.finishDestroying();
    this.destroyedNodes.length = 0;
  }
}

export let lifecycle = new Lifecycle();

/** Called for a new engine, whose ticks must not call the nodes of the previous one. */
export function resetLifecycle(): void {
  lifecycle = new Lifecycle();
}
