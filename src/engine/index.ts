/** The engine's public surface: game code imports from here and from nowhere below. */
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
export interface Touch {
  id: number;
  at: Vec2;
  moved: Vec2;
} // view units
export interface TouchEvents {
  touchStart: [Touch];
  touchMove: [Touch];
  touchEnd: [Touch];
  touchCancel: [Touch];
}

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
export interface Node extends Look {}
export declare class Node {
  constructor(name?: string);
  name: string;
  group: string;
  readonly groupIndex: number;
  readonly parent: Node | null;
  readonly children: readonly Node[];
  readonly isValid: boolean;
  readonly inScene: boolean;
  add(child: Node, z?: number, index?: number): void;
  detach(): void;
  destroy(): void;
  destroyChildren(): void;
  child(path: string): Node | null;
  toWorld(point?: Vec2): Vec2;
  toLocal(world: Vec2): Vec2;
  worldBox(): Rect; // points count from the anchor
  get<T extends Component>(type: Class<T>): T | null;
  get(name: string): Component | null;
  getOrAdd<T extends Component>(type: Class<T>): T;
  getOrAdd(name: string): Component | null;
  getAllBelow<T extends Component>(type: Class<T>): T[];
  remove(component: Component): void;
  events<E extends EventMap<E>>(): Events<E>;
  relay(name: string, a?: unknown, b?: unknown): void;
  run(action: Action, tag?: number): void;
  stop(tag?: number): void;
  pauseActions(): void;
  resumeActions(): void;
}

export declare abstract class Component {
  static order: number; // update and lateUpdate, lowest first, default 0
  readonly node: Node;
  readonly isValid: boolean;
  enabled: boolean;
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
  after(seconds: number, fn: () => void): Timer;
  every(seconds: number, fn: () => void, times?: number, first?: number): Timer;
  stopTimers(): void;
}
export interface Timer {
  stop(): void;
}
export declare function register(name: string, type: Class<Component>): void;
export declare function classOf(name: string): Class<Component> | null;

export interface Action {
  readonly seconds: number;
}
export declare const act: {
  moveTo(s: number, x: number, y: number): Action;
  moveBy(s: number, x: number, y: number): Action;
  scaleTo(s: number, x: number, y?: number): Action;
  scaleBy(s: number, x: number, y?: number): Action;
  rotateTo(s: number, degrees: number): Action;
  rotateBy(s: number, degrees: number): Action;
  fadeTo(s: number, opacity: number): Action;
  tintTo(s: number, color: Color): Action;
  wait(s: number): Action;
  call(fn: () => void): Action;
  set(values: Partial<Look>): Action;
  destroySelf(): Action;
  sequence(...steps: Action[]): Action;
  together(...parts: Action[]): Action;
  repeat(times: number, a: Action): Action;
  forever(a: Action): Action;
  easeIn(rate: number, a: Action): Action;
  easeOut(rate: number, a: Action): Action;
};

export declare class Collider extends Component {
  shape:
    | { kind: 'box'; offset: Vec2; width: number; height: number }
    | { kind: 'circle'; offset: Vec2; radius: number };
  tag: number;
  name: string;
}

export declare class Sprite extends Component {
  frame: Frame | null;
  sizeMode: 'trimmed' | 'raw' | 'fixed';
  draw: 'simple' | 'sliced' | 'tiled' | 'filled';
  fill: { kind: 'horizontal' | 'radial'; start: number; range: number; centre: Vec2 };
}
export declare class Label extends Component {
  text: string | readonly { text: string; bold?: boolean; color?: Color }[];
  font: string;
  fontSize: number;
  lineHeight: number;
  align: 'left' | 'center' | 'right';
  overflow: 'grow' | 'wrap' | 'cut';
  outline: { width: number; color: Color } | null;
}
export declare class Layout extends Component {
  kind: 'row' | 'column' | 'grid';
  gap: Vec2;
  padding: { left: number; right: number; top: number; bottom: number };
  reverse: boolean;
  growToContent: boolean;
}
export declare class Edges extends Component {
  target: Node | null;
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
  apply(): void;
}
export declare class Mask extends Component {
  kind: 'box' | 'picture';
  alphaFrom: number;
}
export declare class Button extends Component {
  interactable: boolean;
  pressedScale: number;
  onClick(fn: () => void, owner: object): void;
}
export declare class TouchBlocker extends Component {}
export type ScrollEvent = 'began' | 'scrolling' | 'touchUp' | 'top' | 'bottom' | 'left' | 'right';
export declare class ScrollView extends Component {
  content: Node;
  axis: 'x' | 'y';
  scrollable: boolean;
  inertia: boolean;
  brake: number;
  bounceSeconds: number;
  readonly offset: Vec2;
  readonly maxOffset: Vec2;
  scrollTo(offset: Vec2, seconds?: number): void;
  onScroll(fn: (event: ScrollEvent) => void, owner: object): void;
}
export declare class PageView extends ScrollView {
  page: number;
  dots: boolean;
  addPage(page: Node): void;
  onPage(fn: (page: number) => void, owner: object): void;
}
export declare class Toggles extends Component {
  checked: string;
  onChange(fn: (key: string) => void, owner: object): void;
}
export declare class EditBox extends Component {
  text: string;
  placeholder: string;
  maxLength: number;
}
export declare class Stroke extends Component {
  points: readonly Vec2[];
  width: number;
  color: Color;
}

export declare class Skeleton extends Component {
  data: SkeletonData | null;
  skin: string;
  speed: number;
  additive: boolean;
  play(animation: string, loop?: boolean): void;
  queue(animation: string, loop?: boolean): void;
  mix(from: string, to: string, seconds: number): void;
  bone(name: string): Vec2 | null;
  onComplete(fn: (animation: string) => void, owner: object): void;
  onEvent(fn: (event: string, animation: string) => void, owner: object): void;
}
export declare class ClipPlayer extends Component {
  clips: readonly Clip[];
  play(clip?: string): void;
  stop(): void;
  onFinished(fn: (clip: string) => void, owner: object): void;
}

export interface Frame {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly rawWidth: number;
  readonly rawHeight: number;
}
export interface Atlas {
  frame(name: string): Frame | null;
  smooth: boolean;
}
export declare function cutFrame(frame: Frame, columns: number, rows: number): Frame[];
export interface SkeletonData {
  readonly animations: readonly string[];
}
export interface Clip {
  readonly name: string;
  readonly seconds: number;
}
export interface Sound {
  readonly seconds: number;
}
export interface Prefab {
  readonly name: string;
  instantiate(): Node;
}
export interface Kinds {
  prefab: Prefab;
  atlas: Atlas;
  frame: Frame;
  skeleton: SkeletonData;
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
  final: boolean;
}
export type Loaded<T> = (error: LoadError | null, asset: T | null) => void;
export declare function definePrefab(path: string, needs: readonly AssetRef[], build: () => Node): void;
export declare function defineScene(name: string, needs: readonly AssetRef[], build: () => Node): void;
export declare class NodePool {
  readonly size: number;
  put(node: Node): void;
  get(): Node | null;
}

export interface HttpRequest {
  method: string;
  url: string;
  body?: string;
  headers?: Record<string, string>;
  timeoutMs?: number;
}

export interface Engine {
  step(dt: number): void;
  timeScale: number;
  touch(phase: 'start' | 'move' | 'end' | 'cancel', id: number, x: number, y: number): void; // queued; DOM input and tests call it
  readonly view: { readonly width: number; readonly height: number };
  scenes: {
    preload(
      name: string,
      progress: (done: number, total: number) => void,
      done: (error: LoadError | null) => void,
    ): void;
    load(name: string): void;
    readonly root: Node;
    keep(node: Node): void;
    unkeep(node: Node): void;
  };
  assets: {
    load<K extends keyof Kinds>(kind: K, path: string, done: Loaded<Kinds[K]>): void;
    loaded<K extends keyof Kinds>(kind: K, path: string): Kinds[K] | null;
    release(kind: keyof Kinds, path: string, withNeeds?: boolean): void;
    picture(url: string, done: Loaded<Frame>): void;
  };
  contacts: { enabled: boolean };
  audio: {
    music(sound: Sound, loop: boolean): void;
    readonly musicPlays: boolean;
    stopAll(): void;
    effect(sound: Sound, loop: boolean): number;
    stop(id: number): void;
    stopEffects(): void;
    onFinished(id: number, fn: () => void): void;
  };
  storage: { get(key: string): string | null; set(key: string, text: string): void; remove(key: string): void };
  request(r: HttpRequest, done: (status: number, text: string) => void, timedOut?: () => void): void;
  app: {
    onHide(fn: () => void, owner: object): void;
    onShow(fn: () => void, owner: object): void;
    off(owner: object): void;
    setHidden(hidden: boolean): void;
    readonly os: string;
    vibrate(ms: number): void;
    openPage(url: string): void;
  };
  clock: { now(): number; after(ms: number, fn: () => void): Timer; every(ms: number, fn: () => void): Timer };
  random(): number;
  dump(node?: Node): string;
}
export declare let engine: Engine;
export declare function createEngine(options: {
  groups: readonly string[];
  pairs: readonly (readonly [string, string])[];
  seed?: number;
  headless?: {
    css: Vec2;
    read(path: string): Uint8Array | null;
    answer: ((r: HttpRequest) => { status: number; text: string } | null) | 'network';
  }; // 'network': real requests
}): Engine;
