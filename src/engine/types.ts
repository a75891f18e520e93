/** The types of the engine's public surface. */
import type { Sound } from './audio/sound';
import type { Node } from './node/Node';
import type { Atlas, Frame } from './resources/atlas';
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
export interface Kinds {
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
  kind: keyof Kinds;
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
  /** One tick of `dt` seconds. In the browser the display calls it, in plain Node whoever made the engine. */
  step(dt: number): void;
  /** How fast timers, actions and animations go; `update` gets real time. */
  timeScale: number;
  /** Takes effect in the next tick. */
  touch(phase: 'start' | 'move' | 'end' | 'cancel', id: number, x: number, y: number): void;
  readonly view: { readonly width: number; readonly height: number };
  scenes: {
    preload(
      name: string,
      progress: (done: number, total: number) => void,
      done: (error: LoadError | null) => void,
    ): void;
    /** The change comes after the running tick, or when the scene's needs are there. */
    load(name: string): void;
    readonly root: Node;
    /** The node survives the next scenes, in front of them. */
    keep(node: Node): void;
    unkeep(node: Node): void;
  };
  assets: {
    load<K extends keyof Kinds>(kind: K, path: string, done: Loaded<Kinds[K]>): void;
    loaded<K extends keyof Kinds>(kind: K, path: string): Kinds[K] | null;
    /** Drops an asset that nothing else needs, loads or shows. */
    release(kind: keyof Kinds, path: string, withNeeds?: boolean): void;
    /** What came is no use to the game: the next load fetches it anew. */
    refuse(kind: keyof Kinds, path: string): void;
    /** Makes room on the graphics side: only these stay, and of the others only what is shown from now on comes back. */
    clearGraphics(spared: ReadonlySet<Atlas | null | undefined>): void;
    /** How much of an atlas the game shows from now on, which is then enough to be there: its `first` images, and
     *  nothing of the atlases that are `unseen` yet, while sounds wait, too; the `second` as well, while a sound may be
     *  heard later; or all. What is loaded again comes next. */
    want(part: Part, unseen?: readonly string[]): void;
    /** Whether no late picture of this atlas, or of any, is still on its way. */
    isWhole(atlas?: string): boolean;
    /** A picture by its address: https, or one of the game's own files. */
    picture(url: string, done: Loaded<Frame>): void;
  };
  contacts: { enabled: boolean };
  audio: {
    /** Music that plays already goes on; any other gives way. */
    music(sound: Sound, loop: boolean): void;
    readonly musicPlays: boolean;
    /** Silent while something else is heard, then it begins anew. */
    holdMusic(on: boolean): void;
    stopAll(): void;
    /** The number by which the others below know this playing. */
    effect(sound: Sound, loop: boolean): number;
    plays(id: number): boolean;
    stop(id: number): void;
    stopEffects(): void;
    /** Comes once, also for an effect that was cut off or has ended before. */
    onFinished(id: number, fn: () => void): void;
  };
  storage: { get(key: string): string | null; set(key: string, text: string): void; remove(key: string): void };
  /** Answers once. Status 0: no answer; so it is after a time-out, too, unless `timedOut` is there to hear of it. */
  request(r: HttpRequest, done: (status: number, text: string) => void, timedOut?: () => void): void;
  app: {
    onHide(fn: () => void, owner: object): void;
    onShow(fn: () => void, owner: object): void;
    off(owner: object): void;
    /** `by` names what covers the game; it is shown when nothing does. */
    setHidden(covered: boolean, by?: string): void;
    readonly os: string;
    vibrate(ms: number): void;
    openPage(url: string): void;
    /** Begins anew with the page; only the storage stays. */
    restart(): void;
    /** Does so if a file was missing since the server has a newer game, and tells whether it does. */
    renew(): boolean;
  };
  clock: { now(): number; after(ms: number, fn: () => void): Timer; every(ms: number, fn: () => void): Timer };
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
