/** Small functions, for example for logs, table cells, random numbers, lists, dates, the view, rings and nodes. */
import {
  type Class,
  type Component,
  classNamed,
  engine,
  type Frame,
  type Node,
  type Prefab,
  type Rig,
  type Skeleton,
  type Sprite,
  type Vec2,
} from '../engine';
import { stringToNumber, stringToPoint } from './cells';
import { calendarDay, getCurTimestamp, getPhoneTimestamp } from './clock';
import { GValue } from './GValue';
import { error, log, warn } from './log';
import { EdgeRaduis, HeroRaduis, HeroRaduisIn, ringRadius, SideRaduis } from './rings';
import { isInScreen } from './screen';
import { shortNumber } from './texts';

/** A random whole number from `min` to `max`, both included. A limit with a fraction may be returned as it is. */
function random_int(min: number, max: number): number {
  const value = Math.floor(min + (max - min + 1) * engine.random());
  if (value < min) return min;
  return Math.min(value, max);
}

/** 1 if version `a` is newer than `b`, -1 if older, else 0. "1.10" is newer than "1.9", and "1.0.0" than "1.0". */
function version_compare(a: string, b: string): number {
  if (a === b) return 0;

  const left = a.split('.').map((part) => Number.parseInt(part, 10));
  const right = b.split('.').map((part) => Number.parseInt(part, 10));

  for (let i = 0; i < Math.min(left.length, right.length); i++) {
    if (left[i]! > right[i]!) return 1;
    if (left[i]! < right[i]!) return -1;
  }

  return Math.sign(left.length - right.length);
}

/** Whether today, by the game clock, is a later calendar day than that of the timestamp. */
const isLaterDay = (timestamp: number): boolean => calendarDay(timestamp) < calendarDay(getCurTimestamp());
/** Like `isLaterDay`, but also true if today is an earlier day, for example because the clock was set back. */
const isOtherDay = (timestamp: number): boolean => calendarDay(timestamp) !== calendarDay(getCurTimestamp());

/** Returns where a point is, seen from the centre (`anchor` 0) or from the middle of an edge of the view (1 to 4). */
function subScreen(anchor: number, { x, y }: Vec2): Vec2 {
  const { width, height } = GValue.Size_View;
  const centre = { x: width / 2, y: height / 2 };
  const top = { x: centre.x, y: height };
  const bottom = { x: centre.x, y: 0 };
  const left = { x: 0, y: centre.y };
  const right = { x: width, y: centre.y };

  const origin = [centre, top, bottom, left, right][anchor] ?? { x: 0, y: 0 };
  return { x: x - origin.x, y: y - origin.y };
}

/** Whether enemies may still drop knives: each stage has a limit. */
function getEnemyDropAble(): boolean {
  const world = GValue.EntityWorld;
  return !!world && world.enemyDropNumber < world.levelData.dropKCount;
}

function getConstructor(type: Class<Component> | string | null | undefined): Class<Component> | null {
  if (!type) return null;
  return typeof type === 'string' ? classNamed(type) : type;
}

/** Returns the node's component of this type, which is added if it is missing; null without a node or a known type. */
function addScript<T extends Component>(node: Node | null | undefined, type: Class<T> | null | undefined): T | null;
function addScript(node: Node | null | undefined, type: string | null | undefined): Component | null;
function addScript(node: Node | null | undefined, type: Class<Component> | string | null | undefined) {
  if (!node || !type) return null;
  return typeof type === 'string' ? node.getOrAdd(type) : node.getOrAdd(type);
}

function createPrefab(parent: Node, prefab: Prefab): Node {
  const node = prefab.instantiate();
  parent.add(node);
  return node;
}

function cleanUp(component: Component | null | undefined): void {
  if (!component?.node) return;
  engine.scenes.unkeep(component.node);
  component.node.destroy();
}

/** Loads a skeleton's data, gives them to `skeleton` if that still exists, and calls `loaded`, or `failed`. */
function loadSkel(path: string, skeleton: Skeleton | null, loaded?: (data: Rig) => void, failed?: () => void): void {
  engine.assets.load('skeleton', path, (_error, data) => {
    if (!data) return failed?.();
    if (skeleton?.isValid) skeleton.data = data;
    loaded?.(data);
  });
}

function setUrlFrame(url: string | null | undefined, sprite: Sprite, done?: () => void): void {
  if (!url) return;
  engine.assets.loadImage(url, (failure, frame: Frame | null) => {
    if (!frame) return error(failure?.message ?? `no picture at ${url}`);
    if (!sprite.isValid) return;
    sprite.frame = frame;
    done?.();
  });
}

export const KVTools = {
  log,
  warn,
  error,
  stringToNumber,
  stringToPoint,

  random_int,
  /** A random point. Parameter `x` is the range of its x, from `x.x` to `x.y`; parameter `y` is the range of its y. */
  getRandomVec2: (x: Vec2, y: Vec2): Vec2 => ({ x: random_int(x.x, x.y), y: random_int(y.x, y.y) }),
  numberDiffAbs: (a: number, b: number) => Math.abs(a - b),
  isNumberDiffRange: (a: number, b: number, range: number) => Math.abs(a - b) <= range,
  isVec2DiffRange: (a: Vec2, b: Vec2, range: number) => Math.abs(a.x - b.x) <= range && Math.abs(a.y - b.y) <= range,
  numberToString: (n: number) => shortNumber(n, 'km'),
  version_compare,

  arrContains: <T>(list: readonly T[] | null | undefined, element: T) => !!list && list.indexOf(element) >= 0,
  arrContain: <T>(list: readonly T[] | null | undefined, element: T | null | undefined) =>
    !!list && element !== null && element !== undefined && list.indexOf(element) >= 0,
  arrRemove<T>(list: T[], element: T): boolean {
    const at = list.indexOf(element);
    if (at >= 0) list.splice(at, 1);
    return at >= 0;
  },

  getPhoneTimestamp,
  isLaterDay,
  isOtherDay,

  subScreen,
  isInSreen: isInScreen,
  getEnemyDropAble,

  getRadiusByKnifeCount: (knives: number) => ringRadius(HeroRaduis, knives),
  getEdgeRadiusByKnifeCount: (knives: number) => ringRadius(EdgeRaduis, knives),
  getSideRadiusByKnifeCount: (knives: number) => ringRadius(SideRaduis, knives),
  getRadiusByKnifeInCount: (_knives = 0) => HeroRaduisIn,

  getConstructor,
  addScript,
  createPrefab,
  createPrefabCom: (parent: Node, prefab: Prefab, name: string) => createPrefab(parent, prefab).get(name),
  removeChildByName: (node: Node | null | undefined, name: string) => node?.child(name)?.detach(),
  cleanUp,
  loadSkel,
  setUrlFrame,
};
