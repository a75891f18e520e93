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

/** A family of node events: name -> arguments, two at most. Each kind of entity has its own. */
export type EventMap<E> = { [K in keyof E]: readonly [a?: unknown, b?: unknown] };
export interface Events<E extends EventMap<E>> {
  on<K extends keyof E & string>(name: K, fn: (...args: E[K]) => void, owner: object): void;
  off<K extends keyof E & string>(name: K, fn?: (...args: E[K]) => void, owner?: object): void;
  emit<K extends keyof E & string>(name: K, ...args: E[K]): void;
}
/** A finger or the mouse; places and ways count in view units. */
export interface Touch {
  id: number;
  at: Vec2;
  /** Since its last event. */
  moved: Vec2;
}
export interface TouchEvents {
  touchStart: [Touch];
  /** A finger that was down already, on something that has gone, moves over the node: it belongs to it from now on. */
  touchEnter: [Touch];
  touchMove: [Touch];
  touchEnd: [Touch];
  touchCancel: [Touch];
}

/** What an atlas consists of, in the order in which a new player needs it. */
export type Part = 'first' | 'second' | 'rest';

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
/** Part of a timed scene; a function is called when its turn comes. */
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
  text: string;
}
export interface AssetRef {
  kind: keyof AssetTypes;
  path: string;
}
export interface LoadError {
  message: string;
  /** Another attempt would end the same way. */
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
  /** One picture after `dt` seconds, which pass in one tick or more. In the browser the display calls it, in plain Node
   *  whoever made the engine. */
  step(dt: number, ticks?: number): void;
  /** How fast timers, actions and animations go; `update` gets real time. */
  timeScale: number;
  /** How the page shows the game after ticks of so many seconds, and between two ticks, so long after the last one. */
  draw(seconds: number): void;
  drawBetween(seconds: number): void;
  touch: Touches['add'];
  /** A finger goes down on a button, which hears it right after that. */
  onPress(fn: () => void, owner: object): void;
  readonly view: { readonly width: number; readonly height: number };
  scenes: Pick<Scenes, 'preload' | 'load' | 'root' | 'keep' | 'unkeep'>;
  assets: Pick<Loader, 'load' | 'loaded' | 'release' | 'refuse' | 'clearGraphics' | 'want' | 'isWhole' | 'picture'>;
  contacts: { enabled: boolean };
  audio: Omit<Player, 'pause' | 'resume' | 'stopLoops' | 'keepTime'>;
  storage: { get(key: string): string | null; set(key: string, text: string): void; remove(key: string): void };
  request: Requests['send'];
  app: Omit<App, 'hidden' | 'greet'>;
  clock: Pick<Clock, 'now' | 'after' | 'every'>;
  /** 0 to below 1. The same seed gives the same row of numbers. */
  random(): number;
  /** The tree below a node as text, the whole scene's by default. */
  dump(node?: Node): string;
}
export interface EngineOptions {
  /** In the order of their indexes; the first is a new node's. */
  groups: readonly string[];
  /** Which groups touch each other. */
  pairs: readonly (readonly [string, string])[];
  seed?: number;
  headless?: Headless;
}
/** What stands in for the device in plain Node. */
export interface Headless {
  css: Vec2;
  /** null: not found. A throw: the network failed. */
  read(path: string): Uint8Array | null;
  /** Like `read`; `afterMs` holds the answer back, so that time-outs can be tried. 'network': real requests. */
  answer: ((r: HttpRequest) => { status: number; text: string; afterMs?: number } | null) | 'network';
  /** Time of day at the start, in ms. */
  now?: number;
  /** What storage holds, by key; it goes on being written here. */
  storage?: Map<string, string>;
}
