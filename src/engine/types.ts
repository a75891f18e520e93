import type { App } from './app';
import type { Player } from './audio/Player';
import type { Sound } from './audio/sound';
import type { Requests } from './http/requests';
import type { Touches } from './input/touches';
import type { Node } from './node/Node';
import type { Scenes } from './node/scenes';
import type { Atlas, Frame } from './resources/atlas';
import type { Loader } from './resources/loader';
import type { Clock } from './time/clock';
import type { Clip } from './view/clip';
import type { Rig } from './view/skeleton/rig';

export interface Vec2 {
  x: number;
  y: number;
}
export interface Rect extends Vec2 {
  width: number;
  height: number;
}
export interface Color {
  r: number;
  g: number;
  b: number;
}
export type Class<T> = new () => T;

/** Names of a node's events, with the types of their arguments (at most two); `TouchEvents` is an example. */
export type EventMap<E> = { [K in keyof E]: readonly [a?: unknown, b?: unknown] };
export interface Events<E extends EventMap<E>> {
  on<K extends keyof E & string>(name: K, fn: (...args: E[K]) => void, owner: object): void;
  off<K extends keyof E & string>(name: K, fn?: (...args: E[K]) => void, owner?: object): void;
  emit<K extends keyof E & string>(name: K, ...args: E[K]): void;
}
/** An event of a finger, a pen or the mouse. Positions and distances are in view units. */
export interface Touch {
  id: number;
  at: Vec2;
  /** In `touchMove` and `touchEnd`: movement since the previous call of `Engine.touch` for this finger. */
  moved: Vec2;
}
export interface TouchEvents {
  touchStart: [Touch];
  /** A finger that is down but belongs to no node moves over this one, which gets its events from now on. */
  touchEnter: [Touch];
  touchMove: [Touch];
  touchEnd: [Touch];
  touchCancel: [Touch];
}

/** The parts that an atlas can have, each with its own image file: `first` for every home screen, `home` for the home
 *  screens of players who have played before, `second` for a new player's first stage, and `rest`. */
export type AtlasPart = 'first' | 'home' | 'second' | 'rest';

export interface Look {
  active: boolean;
  z: number;
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  rotation: number;
  skewX: number;
  width: number;
  height: number;
  anchorX: number;
  anchorY: number;
  opacity: number;
  color: Color;
}
export interface Timer {
  stop(): void;
}
export interface Action {
  readonly seconds: number;
}
/** A step for `act` or `Node.run`: an action, or a function that is called when its turn comes. */
export type Step = Action | (() => void);
export type ScrollEvent = 'began' | 'scrolling' | 'touchUp' | 'top' | 'bottom' | 'left' | 'right';
export interface Prefab {
  readonly name: string;
  instantiate(): Node;
}
export interface AssetTypes {
  prefab: Prefab;
  atlas: Atlas;
  frame: Frame;
  skeleton: Rig;
  clip: Clip;
  sound: Sound;
  json: unknown;
}
export interface AssetRef {
  kind: keyof AssetTypes;
  path: string;
}
export interface LoadError {
  message: string;
  /** If true, another attempt would probably fail, too. */
  final: boolean;
}
export type Loaded<T> = (error: LoadError | null, asset: T | null) => void;
export interface HttpRequest {
  method: string;
  url: string;
  body?: string;
  headers?: Record<string, string>;
  timeoutMs?: number;
}

export interface Engine {
  /** Unless the game is hidden, runs ticks, which pass `dt` seconds in total to `update`, then calls `draw`. In
   *  Node.js, the game only moves on when this is called; in the browser, the engine calls it. */
  step(dt: number, ticks?: number): void;
  /** Speed of components' timers, of actions and animations: less than 1 is slow motion. `update` gets real time. */
  timeScale: number;
  /** Renders a frame after ticks that took `seconds` in total. In Node.js, it does nothing. */
  draw(seconds: number): void;
  /** Renders an extra frame between two ticks, `seconds` after the first of them. In Node.js, it does nothing. */
  drawBetween(seconds: number): void;
  touch: Touches['queueEvent'];
  /** `fn` is called when a finger presses a button, before the button's own listeners. */
  onPress(fn: () => void, owner: object): void;
  readonly view: { readonly width: number; readonly height: number };
  scenes: Pick<Scenes, 'preload' | 'load' | 'root' | 'keep' | 'unkeep'>;
  assets: Pick<
    Loader,
    | 'load'
    | 'getLoaded'
    | 'release'
    | 'markUnusable'
    | 'freeGraphicsExcept'
    | 'setNeededImages'
    | 'hasAllImages'
    | 'loadImage'
  >;
  contacts: { enabled: boolean };
  audio: Omit<Player, 'pause' | 'resume' | 'stopLoopingEffects' | 'update'>;
  storage: { get(key: string): string | null; set(key: string, text: string): void; remove(key: string): void };
  request: Requests['send'];
  app: Omit<App, 'hidden' | 'callOnShow'>;
  clock: Pick<Clock, 'now' | 'after' | 'every'>;
  /** Random number from 0 to below 1. The same seed gives the same sequence of numbers. */
  random(): number;
  /** Describes a node and all nodes below it as text; by default the whole scene. */
  dump(node?: Node): string;
}
export interface EngineOptions {
  /** Collision groups; new nodes belong to the first one. */
  groups: readonly string[];
  /** Pairs of groups whose colliders can touch each other. */
  pairs: readonly (readonly [string, string])[];
  seed?: number;
  headless?: Headless;
}
/** Replaces the browser when the engine runs in Node.js. */
export interface Headless {
  windowSize: Vec2;
  /** Returns the content of a file, or null if it doesn't exist. An exception counts as a network failure. */
  read(path: string): Uint8Array | null;
  /** Returns the response to a request, which comes `afterMs` later. Null stands for status 404, an exception for
   *  a failed connection. With 'network', real requests are sent. */
  answer: ((r: HttpRequest) => { status: number; text: string; afterMs?: number } | null) | 'network';
  /** Date and time at the start, in ms like `Date.now()`. */
  now?: number;
  /** Stored texts by key. The game reads from this map and writes to it. */
  storage?: Map<string, string>;
}
