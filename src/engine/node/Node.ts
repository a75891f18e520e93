/** What the game shows is a tree of nodes. Each has a position, a size, children and components. */
import { logWarning } from '../log';
import { createRunningAction, type RunningAction } from '../time/actions';
import type { Class, Color, EventMap, Events, Look, Rect, Step, Vec2 } from '../types';
import { type Arranger, hasQueuedLayouts, queueLayout, updateLayouts } from './arrange';
import {
  activateComponent,
  beginDestroying,
  type Component,
  callOnLoad,
  createComponent,
  deactivateComponent,
  finishDestroying,
} from './Component';
import { Changed, markChanged } from './changes';
import { Emitter } from './events';
import { groups } from './groups';
import { lifecycle } from './life';
import { classNamed } from './registry';

const DEGREE = Math.PI / 180;
const noEvents: Events<Record<string, readonly []>> = { on() {}, off() {}, emit() {} };
const toByte = (value: number) => Math.min(255, Math.max(0, Math.round(value)));

export class Node implements Look {
  name: string;

  // The fields from here to `actions` are for the engine's own modules, not for game code.
  /** Bits of `Changed`: what has changed since the last frame. */
  changes = 0;
  /** The renderer's object for this node; null until the renderer needs one. */
  nodeView: object | null = null;
  /** Set in the first frame in which the node is active and none of its components waits for `start`. Until then it
   *  is not drawn. */
  hasStarted = false;
  unstartedCount = 0;
  /** The node's `color` as one number, 0xrrggbb. */
  tint = 0xffffff;
  /** Layouts, labels and the like, whose `arrange()` is called if the size of the node or of a child changes. */
  arrangers: Arranger[] | null = null;
  actions: RunningAction[] = [];
  components: readonly Component[] = [];

  private parentNode: Node | null = null;
  private childNodes: Node[] = [];
  private alive = true;
  private ownActive = true;
  private activeInScene = false;
  private actionsPaused = false;
  private ownZ = 0;
  private ownX = 0;
  private ownY = 0;
  private ownScaleX = 1;
  private ownScaleY = 1;
  private ownRotation = 0;
  private ownSkewX = 0;
  private ownWidth = 0;
  private ownHeight = 0;
  private ownAnchorX = 0.5;
  private ownAnchorY = 0.5;
  private ownOpacity = 255;
  private ownGroupIndex = 0;
  private emitter: Emitter<Record<string, readonly [a?: unknown, b?: unknown]>> | null = null;
  /** Matrix from node to world: a, b, c, d, tx, ty, where x' = a·x + c·y + tx and y' = b·x + d·y + ty. */
  private cachedMatrix: Float64Array | null = null;
  /** Whether `cachedMatrix` is out of date. If so, those of all nodes below are out of date, too. */
  private isMatrixStale = true;

  constructor(name = '') {
    this.name = name;
  }

  get parent(): Node | null {
    return this.parentNode;
  }
  /** Child nodes from back to front. Removing one creates a new list, so a loop over the old list skips no child. */
  get children(): readonly Node[] {
    return this.childNodes;
  }
  get isValid(): boolean {
    return this.alive;
  }
  get inScene(): boolean {
    if (!this.alive) return false;
    let top: Node = this;
    while (top.parentNode) top = top.parentNode;
    return top === lifecycle.root;
  }
  /** Whether the node is in the scene, and both it and all its parents are `active`. */
  get isActive(): boolean {
    return this.activeInScene;
  }
  get canRunActions(): boolean {
    return this.activeInScene && !this.actionsPaused;
  }

  get group(): string {
    return groups.names[this.ownGroupIndex] ?? '';
  }
  set group(name: string) {
    const index = groups.names.indexOf(name);
    if (index < 0) logWarning(`there is no collision group "${name}"`, this);
    else this.ownGroupIndex = index;
  }
  get groupIndex(): number {
    return this.ownGroupIndex;
  }

  get active(): boolean {
    return this.ownActive;
  }
  set active(value: boolean) {
    if (this.ownActive === value) return;
    this.ownActive = value;
    this.parentNode?.queueLayouts();
    if (!this.alive) return;
    if (!value) this.deactivate();
    else if (this.parentNode ? this.parentNode.activeInScene : this === lifecycle.root) this.activate();
  }

  get z(): number {
    return this.ownZ;
  }
  set z(value: number) {
    if (this.ownZ === value) return;
    this.ownZ = value;
    const parent = this.parentNode;
    if (!parent || !this.alive) return;
    parent.removeChild(this);
    parent.insertChild(this);
  }

  get x(): number {
    if (hasQueuedLayouts()) updateLayouts();
    return this.ownX;
  }
  set x(value: number) {
    if (this.ownX === value) return;
    this.ownX = value;
    this.onTransformChange();
  }
  get y(): number {
    if (hasQueuedLayouts()) updateLayouts();
    return this.ownY;
  }
  set y(value: number) {
    if (this.ownY === value) return;
    this.ownY = value;
    this.onTransformChange();
  }
  get scaleX(): number {
    return this.ownScaleX;
  }
  set scaleX(value: number) {
    if (this.ownScaleX === value) return;
    this.ownScaleX = value;
    this.onTransformChange();
    this.parentNode?.queueLayouts();
  }
  get scaleY(): number {
    return this.ownScaleY;
  }
  set scaleY(value: number) {
    if (this.ownScaleY === value) return;
    this.ownScaleY = value;
    this.onTransformChange();
    this.parentNode?.queueLayouts();
  }
  get rotation(): number {
    return this.ownRotation;
  }
  set rotation(value: number) {
    if (this.ownRotation === value) return;
    this.ownRotation = value;
    this.onTransformChange();
  }
  get skewX(): number {
    return this.ownSkewX;
  }
  set skewX(value: number) {
    if (this.ownSkewX === value) return;
    this.ownSkewX = value;
    this.onTransformChange();
  }

  get width(): number {
    if (hasQueuedLayouts()) updateLayouts();
    return this.ownWidth;
  }
  set width(value: number) {
    if (this.ownWidth === value) return;
    this.ownWidth = value;
    this.onSizeChange();
  }
  get height(): number {
    if (hasQueuedLayouts()) updateLayouts();
    return this.ownHeight;
  }
  set height(value: number) {
    if (this.ownHeight === value) return;
    this.ownHeight = value;
    this.onSizeChange();
  }
  get anchorX(): number {
    return this.ownAnchorX;
  }
  set anchorX(value: number) {
    if (this.ownAnchorX === value) return;
    this.ownAnchorX = value;
    this.onSizeChange();
  }
  get anchorY(): number {
    return this.ownAnchorY;
  }
  set anchorY(value: number) {
    if (this.ownAnchorY === value) return;
    this.ownAnchorY = value;
    this.onSizeChange();
  }

  get opacity(): number {
    return this.ownOpacity;
  }
  set opacity(value: number) {
    const next = Math.min(255, Math.max(0, value));
    if (this.ownOpacity === next) return;
    this.ownOpacity = next;
    markChanged(this, Changed.Color);
  }
  /** Returns a copy: to change the colour, assign a new one. */
  get color(): Color {
    return { r: this.tint >> 16, g: (this.tint >> 8) & 255, b: this.tint & 255 };
  }
  set color({ r, g, b }: Color) {
    const next = (toByte(r) << 16) | (toByte(g) << 8) | toByte(b);
    if (this.tint === next) return;
    this.tint = next;
    markChanged(this, Changed.Color);
  }

  /** Adds the child in front of siblings with the same z, or at `index` of `children` as far as its z allows. */
  add(child: Node, { z = child.ownZ, index }: { z?: number; index?: number } = {}): void {
    if (!this.alive || !child.alive) {
      logWarning(`"${child.name}" was not added to "${this.name}": one of the two nodes is destroyed`, this);
      return;
    }
    for (let node: Node | null = this; node; node = node.parentNode)
      if (node === child) {
        logWarning(`"${child.name}" was not added to "${this.name}": it would be below itself`, this);
        return;
      }

    child.parentNode?.removeChild(child);
    child.parentNode = this;
    child.ownZ = z;
    child.onTransformChange();
    this.insertChild(child, index);

    if (!child.ownActive || this.activeInScene === child.activeInScene) return;
    if (this.activeInScene) child.activate();
    else child.deactivate();
  }

  /** Takes the node out of the tree; it can be added again. Its actions end, those of all nodes below pause. */
  detach(): void {
    if (!this.parentNode || !this.alive) return;
    this.stop();
    this.parentNode.removeChild(this);
    this.parentNode = null;
    this.onTransformChange();
    this.deactivate();
  }

  /** Stops the node and all nodes below it at once. `onDisable` and `onDestroy` are called later: at the end of a tick,
   *  or when a new scene opens. */
  destroy(): void {
    if (!this.alive) return;
    this.parentNode?.removeChild(this);
    this.beginDestroying();
    lifecycle.destroyedNodes.push(this);
  }

  destroyChildren(): void {
    for (const child of this.childNodes) child.destroy();
  }

  /** Finds a child by its name, or a node further below by names joined with "/". */
  child(path: string): Node | null {
    let node: Node | null = this;
    for (const name of path.split('/')) node = node?.childNodes.find((n) => n.name === name) ?? null;
    return node;
  }

  /** World position of the anchor, or of a `point` relative to the anchor. */
  toWorld(point?: Vec2): Vec2 {
    const m = this.worldMatrix();
    const { x, y } = point ?? { x: 0, y: 0 };
    return { x: m[0]! * x + m[2]! * y + m[4]!, y: m[1]! * x + m[3]! * y + m[5]! };
  }

  toLocal(world: Vec2): Vec2 {
    const m = this.worldMatrix();
    const [a, b, c, d] = [m[0]!, m[1]!, m[2]!, m[3]!];
    const area = a * d - b * c;
    if (area === 0) return { x: 0, y: 0 };
    const [x, y] = [world.x - m[4]!, world.y - m[5]!];
    return { x: (d * x - c * y) / area, y: (a * y - b * x) / area };
  }

  /** Axis-aligned bounding box of the node in the world, without its children. */
  worldBox(): Rect {
    const m = this.worldMatrix();
    const left = -this.ownAnchorX * this.ownWidth;
    const bottom = -this.ownAnchorY * this.ownHeight;
    const cornerX = m[0]! * left + m[2]! * bottom + m[4]!;
    const cornerY = m[1]! * left + m[3]! * bottom + m[5]!;

    // The lower and the left edge of the node, as vectors from its lower left corner.
    const [lowerX, lowerY] = [m[0]! * this.ownWidth, m[1]! * this.ownWidth];
    const [leftX, leftY] = [m[2]! * this.ownHeight, m[3]! * this.ownHeight];
    return {
      x: cornerX + Math.min(0, lowerX) + Math.min(0, leftX),
      y: cornerY + Math.min(0, lowerY) + Math.min(0, leftY),
      width: Math.abs(lowerX) + Math.abs(leftX),
      height: Math.abs(lowerY) + Math.abs(leftY),
    };
  }

  /** Matrix from node to world: a, b, c, d, tx, ty. The array is used again, so don't change or keep it. */
  worldMatrix(): Readonly<Float64Array> {
    if (hasQueuedLayouts()) updateLayouts();
    if (!this.isMatrixStale) return this.cachedMatrix!;

    this.cachedMatrix ??= new Float64Array(6);
    const m = this.cachedMatrix;
    this.writeLocalMatrix(m);
    if (this.parentNode) {
      const parentMatrix = this.parentNode.worldMatrix();
      const [a, b, c, d, x, y] = [m[0]!, m[1]!, m[2]!, m[3]!, m[4]!, m[5]!];
      const [pa, pb, pc, pd] = [parentMatrix[0]!, parentMatrix[1]!, parentMatrix[2]!, parentMatrix[3]!];
      m[0] = pa * a + pc * b;
      m[1] = pb * a + pd * b;
      m[2] = pa * c + pc * d;
      m[3] = pb * c + pd * d;
      m[4] = pa * x + pc * y + parentMatrix[4]!;
      m[5] = pb * x + pd * y + parentMatrix[5]!;
    }

    this.isMatrixStale = false;
    return m;
  }

  /** Writes the matrix from node to parent into `m`. Values that are left out are the node's own. */
  writeLocalMatrix(
    m: Float64Array,
    x = this.ownX,
    y = this.ownY,
    scaleX = this.ownScaleX,
    scaleY = this.ownScaleY,
    rotation = this.ownRotation,
    skewX = this.ownSkewX,
  ): void {
    const angle = -rotation * DEGREE;
    const cos = angle === 0 ? 1 : Math.cos(angle);
    const sin = angle === 0 ? 0 : Math.sin(angle);
    const skew = skewX === 0 ? 0 : Math.tan(skewX * DEGREE);

    m[0] = cos * scaleX;
    m[1] = sin * scaleX;
    m[2] = -sin * scaleY + m[0] * skew;
    m[3] = cos * scaleY + m[1] * skew;
    m[4] = x;
    m[5] = y;
  }

  get<T extends Component>(type: Class<T>): T | null;
  get(name: string): Component | null;
  get(type: string | Class<Component>): Component | null {
    const wantedClass = typeof type === 'string' ? classNamed(type) : type;
    for (const component of this.components) if (component.constructor === wantedClass) return component;
    return null;
  }

  getOrAdd<T extends Component>(type: Class<T>): T;
  getOrAdd(name: string): Component | null;
  getOrAdd(type: string | Class<Component>): Component | null {
    const wantedClass = typeof type === 'string' ? classNamed(type) : type;
    if (!wantedClass) {
      logWarning(`no component class is registered as "${type}"`, this);
      return null;
    }
    const existing = this.get(wantedClass);
    if (existing) return existing;

    const component = createComponent(wantedClass, this);
    this.components = [...this.components, component];
    if (!this.alive) {
      logWarning(`a ${wantedClass.name} was added to a destroyed node and does nothing there`, this);
      beginDestroying(component);
      return component;
    }

    callOnLoad(component);
    activateComponent(component);
    return component;
  }

  /** Components of exactly this class on the node itself and on all nodes below it, parents first. */
  getAllInSubtree<T extends Component>(type: Class<T>): T[] {
    const found: T[] = [];
    this.forEachInSubtree((node) => {
      const component = node.get(type);
      if (component) found.push(component);
    });
    return found;
  }

  /** Removes the component and destroys it at once. */
  removeComponent(component: Component): void {
    if (!this.components.includes(component)) return;
    this.components = this.components.filter((c) => c !== component);
    beginDestroying(component);
    finishDestroying(component);
  }

  events<E extends EventMap<E>>(): Events<E> {
    if (!this.alive) return noEvents as unknown as Events<E>;
    this.emitter ??= new Emitter();
    return this.emitter as unknown as Events<E>;
  }

  emitUntyped(name: string, a?: unknown, b?: unknown): void {
    if (this.alive) this.emitter?.emit(name, a, b);
  }

  hasListener(name: string): boolean {
    return this.emitter?.hasListener(name) ?? false;
  }

  run(...steps: Step[]): void {
    this.runTagged(undefined, ...steps);
  }

  /** Like `run`, but `stop(tag)` can end these steps without ending those with another tag. */
  runTagged(tag: number | undefined, ...steps: Step[]): void {
    if (!this.alive) return;
    this.actions.push(createRunningAction(this, steps, tag));
    if (this.canRunActions) lifecycle.nodesWithActions.add(this);
  }

  stop(tag?: number): void {
    for (const running of this.actions) if (tag === undefined || running.tag === tag) this.endAction(running);
  }

  /** Has no effect on a node without actions: actions that are added later aren't paused. */
  pauseActions(): void {
    this.actionsPaused = this.actions.length > 0;
    if (this.actionsPaused) lifecycle.nodesWithActions.delete(this);
  }

  resumeActions(): void {
    this.actionsPaused = false;
    if (this.activeInScene && this.actions.length > 0) lifecycle.nodesWithActions.add(this);
  }

  endAction(running: RunningAction): void {
    running.isStopped = true;
    this.actions = this.actions.filter((a) => a !== running);
    if (this.actions.length > 0) return;
    this.actionsPaused = false;
    lifecycle.nodesWithActions.delete(this);
  }

  // The methods from here on are for the engine's own modules.

  forEachInSubtree(fn: (node: Node) => void): void {
    fn(this);
    for (const child of this.childNodes) child.forEachInSubtree(fn);
  }

  /** Inserts the child by its z. Among siblings with the same z it comes last, or as near to `index` as possible. */
  private insertChild(child: Node, index?: number): void {
    const siblings = this.childNodes;
    let at = siblings.length;
    while (at > 0 && siblings[at - 1]!.ownZ > child.ownZ) at--;
    if (index !== undefined) while (at > index && at > 0 && siblings[at - 1]!.ownZ === child.ownZ) at--;

    if (at === siblings.length) siblings.push(child);
    else this.childNodes = [...siblings.slice(0, at), child, ...siblings.slice(at)];
    markChanged(this, Changed.Children);
    this.queueLayouts();
  }

  /** The child keeps its `parent`, and stays active. */
  private removeChild(child: Node): void {
    this.childNodes = this.childNodes.filter((n) => n !== child);
    markChanged(this, Changed.Children);
    this.queueLayouts();
  }

  private onTransformChange(): void {
    if (Number.isNaN(this.ownX + this.ownY + this.ownScaleX + this.ownScaleY + this.ownRotation))
      logWarning('the position, scale or rotation of a node is not a number', this);
    markChanged(this, Changed.Transform);
    this.markMatrixStale();
  }

  private markMatrixStale(): void {
    if (this.isMatrixStale) return;
    this.isMatrixStale = true;
    for (const child of this.childNodes) child.markMatrixStale();
  }

  private onSizeChange(): void {
    markChanged(this, Changed.Size);
    this.queueLayouts();
    this.parentNode?.queueLayouts();
  }

  private queueLayouts(): void {
    if (this.arrangers) for (const arranger of this.arrangers) queueLayout(arranger);
  }

  /** Prepares a new scene's root, and adds nodes kept from the last scene. `activateTree` activates the new ones. */
  openAsRoot(kept: readonly Node[]): void {
    this.activeInScene = true;
    markChanged(this, Changed.Active | Changed.Children);
    for (const node of kept) this.add(node);
  }

  activateTree(): void {
    const components = [...this.components];
    for (const child of this.childNodes) child.setActiveInScene(true, components);
    activateComponents(components);
  }

  private activate(): void {
    activateComponents(this.setActiveInScene(true));
  }

  private deactivate(): void {
    for (const component of this.setActiveInScene(false)) deactivateComponent(component);
  }

  /** Updates `activeInScene` here and below. Returns the components of the changed nodes, parents first. */
  private setActiveInScene(active: boolean, components: Component[] = []): Component[] {
    if (this.activeInScene === active || (active && !this.ownActive)) return components;
    this.activeInScene = active;
    markChanged(this, Changed.Active);
    if (this.canRunActions && this.actions.length > 0) lifecycle.nodesWithActions.add(this);
    else lifecycle.nodesWithActions.delete(this);
    components.push(...this.components);
    for (const child of this.childNodes) child.setActiveInScene(active, components);
    return components;
  }

  private beginDestroying(): void {
    this.alive = false;
    this.activeInScene = false;
    for (const running of this.actions) running.isStopped = true;
    lifecycle.nodesWithActions.delete(this);
    for (const component of this.components) beginDestroying(component);
    for (const child of this.childNodes) child.beginDestroying();
  }

  /** Calls the last hooks of this destroyed node and of all nodes below it. */
  finishDestroying(): void {
    for (const component of this.components) finishDestroying(component);
    for (const child of this.childNodes) child.finishDestroying();
    markChanged(this, Changed.Destroyed);
    this.parentNode = null;
    this.childNodes = [];
    this.components = [];
    this.actions = [];
    this.emitter = null;
    this.arrangers = null;
  }
}

function activateComponents(components: readonly Component[]): void {
  for (const component of components) callOnLoad(component);
  for (const component of components) activateComponent(component);
}
