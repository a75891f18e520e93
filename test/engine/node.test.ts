/*
 * Checks how nodes and components behave: converting positions, ordering children, calling hooks,
 * delivering events and reusing nodes from a pool. Tests about hooks add nodes below the root of a
 * headless engine, advance it with `stepTicks` and compare a log of calls with the expected order.
 * Some effects show at once, like loading and enabling, while others wait for a tick, like
 * `start`, so the place where a test steps the engine matters. Tests about geometry and listeners
 * use nodes without an engine.
 */
import { expect, test, vi } from 'vitest';
import { type Class, Component, classNamed, Node, NodePool, registerComponent } from '../../src/engine';
import { createHeadlessEngine, stepTicks } from '../support/engine';

/** Creates a component class that logs each call of the hooks below, like "load top" for the node "top". */
function loggingClass(log: string[]): Class<Component> {
  return class extends Component {
    override onLoad = () => void log.push(`load ${this.node.name}`);
    override onEnable = () => void log.push(`enable ${this.node.name}`);
    override start = () => void log.push(`start ${this.node.name}`);
    override onDisable = () => void log.push(`disable ${this.node.name}`);
    override onDestroy = () => void log.push(`destroy ${this.node.name}`);
  };
}

const addChild = (parent: Node, name = '') => {
  const node = new Node(name);
  parent.add(node);
  return node;
};

test('positions convert between node and world, also below rotated, mirrored and unevenly scaled parents', () => {
  const parent = new Node();
  Object.assign(parent, { x: 100, y: 100, rotation: 90, scaleX: 2 });
  const inner = addChild(parent);
  inner.x = 10;
  // The scale makes 10 into 20, and the turn by 90 degrees points the x axis towards smaller y, so
  // the position is (100, 100 - 20).
  expect(inner.toWorld()).toEqual({ x: expect.closeTo(100), y: expect.closeTo(80) });
  expect(parent.toWorld({ x: 10, y: 0 })).toEqual({ x: expect.closeTo(100), y: expect.closeTo(80) });
  expect(parent.toLocal({ x: 100, y: 80 })).toEqual({ x: expect.closeTo(10), y: expect.closeTo(0) });

  Object.assign(inner, { scaleX: -3, scaleY: 0.5, rotation: 200, skewX: 20 });
  const deep = addChild(inner);
  Object.assign(deep, { x: 5, y: 7, rotation: 33 });
  const point = { x: 3, y: -4 };
  expect(deep.toLocal(deep.toWorld(point))).toEqual({ x: expect.closeTo(3), y: expect.closeTo(-4) });
  // Asking once before the move makes a result that is remembered too long show up.
  const before = deep.toWorld();
  parent.x += 40; // moves all nodes below, too
  expect(deep.toWorld()).toEqual({ x: expect.closeTo(before.x + 40), y: expect.closeTo(before.y) });
});

test('worldBox encloses a rotated node', () => {
  const node = new Node();
  Object.assign(node, { x: 50, y: 50, width: 100, height: 20, anchorX: 0, rotation: -90 });
  // With `anchorX` 0 the node extends 100 from its position, here towards larger y: y runs from 50
  // to 150. Its height of 20 lies around x = 50, from 40 to 60.
  expect(node.worldBox()).toEqual({
    x: expect.closeTo(40),
    y: expect.closeTo(50),
    width: expect.closeTo(20),
    height: expect.closeTo(100),
  });
});

test('children are ordered by z, then by when they were added, or by the given index', () => {
  const parent = new Node();
  const names = () => parent.children.map((node) => node.name).join('');
  for (const [name, z] of [
    ['a', 0],
    ['b', 2],
    ['c', 0],
    ['d', -1],
  ] as const)
    parent.add(new Node(name), { z });
  expect(names()).toBe('dacb');
  // The index counts all children, not just those with the same z, so 1 is the place right after
  // `d`.
  parent.add(new Node('e'), { z: 0, index: 1 });
  expect(names()).toBe('deacb');
  parent.child('b')!.z = 0;
  // `b` now has the same z as `e`, `a` and `c`, and keeps its place behind them.
  expect(names()).toBe('deacb');
  parent.child('a')!.z = 1;
  expect(names()).toBe('decba');
  // Destroying takes a node out of `children`, so the loop also checks that none is skipped when
  // the list changes meanwhile.
  for (const node of parent.children) node.destroy();
  expect(parent.children).toHaveLength(0);
});

test('hooks are called in order: onLoad of all components, onEnable of all, then start; parents before children', () => {
  const engine = createHeadlessEngine();
  const log: string[] = [];
  const A = loggingClass(log);
  const top = new Node('top');
  const inner = addChild(top, 'in');
  top.getOrAdd(A);
  inner.getOrAdd(A);
  // Outside the scene tree a component does not get its hooks yet.
  expect(log).toEqual([]);
  engine.scenes.root.add(top);
  expect(log).toEqual(['load top', 'load in', 'enable top', 'enable in']);
  stepTicks(engine, 1);
  // `splice(0)` returns the log and empties it for the next step; `slice(4)` skips the entries
  // checked above.
  expect(log.splice(0).slice(4)).toEqual(['start top', 'start in']);
  top.active = false;
  top.active = true;
  stepTicks(engine, 1);
  // Loading and `start` are not repeated when a node is switched off and on.
  expect(log.splice(0)).toEqual(['disable top', 'disable in', 'enable top', 'enable in']);
  top.destroy();
  expect(log).toEqual([]);
  stepTicks(engine, 1);
  // Destroying calls the hooks in the next tick and finishes one node before the next, whereas
  // loading is done for the whole subtree before enabling begins.
  expect(log).toEqual(['disable top', 'destroy top', 'disable in', 'destroy in']);
});

test('getOrAdd calls onLoad before it returns, or, below an inactive parent, once that parent is active', () => {
  const engine = createHeadlessEngine();
  const log: string[] = [];
  const A = loggingClass(log);
  addChild(engine.scenes.root, 'live').getOrAdd(A);
  expect(log).toEqual(['load live', 'enable live']);
  const resting = addChild(engine.scenes.root);
  resting.active = false;
  addChild(resting, 'late').getOrAdd(A);
  stepTicks(engine, 2);
  expect(log.splice(0)).toEqual(['load live', 'enable live', 'start live']);
  resting.active = true;
  expect(log).toEqual(['load late', 'enable late']);
});

test('a component that is added during a tick gets its start in that tick and its first update in the next one', () => {
  const engine = createHeadlessEngine();
  const log: string[] = [];
  class Born extends Component {
    override start = () => void log.push('start');
    override update = () => void log.push('update');
  }
  class Mother extends Component {
    override update(): void {
      if (engine.scenes.root.child('born')) return;
      log.push('birth');
      addChild(engine.scenes.root, 'born').getOrAdd(Born);
    }
  }
  engine.scenes.root.getOrAdd(Mother);
  stepTicks(engine, 1);
  // The update of `Mother` creates the child, whose `start` follows within the same tick, while
  // its `update` has to wait.
  expect(log).toEqual(['birth', 'start']);
  stepTicks(engine, 1);
  expect(log).toEqual(['birth', 'start', 'update']);
});

test('a component that is removed and added again in one tick is a new one, and the old one is not called any more', () => {
  const engine = createHeadlessEngine();
  const heard = vi.fn();
  class Ear extends Component {
    override onLoad(): void {
      this.node.events<{ call: [number] }>().on('call', this.hear, this);
    }
    hear(value: number): void {
      heard(value, this);
    }
  }
  const node = addChild(engine.scenes.root);
  const first = node.getOrAdd(Ear);
  // This timer must end with its component; if it ran, `heard` would get another call.
  first.after(0, heard);
  node.removeComponent(first);
  const second = node.getOrAdd(Ear);
  expect(second).not.toBe(first);
  expect(first.isValid).toBe(false);
  node.emitUntyped('call', 5);
  stepTicks(engine, 2);
  // The listener of `first` was registered with the component as its owner and is gone after the
  // removal, so just `second` hears the value.
  expect(heard.mock.calls).toEqual([[5, second]]);
});

test('destroyed children leave their parent at once and are never called again', () => {
  const engine = createHeadlessEngine();
  const parent = addChild(engine.scenes.root);
  const old = addChild(parent);
  old.x = 12;
  const called = vi.fn();
  class A extends Component {
    override update = called;
  }
  // From here on, four ways to be called are set up: an update, a timer, `run` and a listener.
  // None may survive the destruction.
  old.getOrAdd(A).after(0, called);
  old.run(called);
  old.events<{ ping: [] }>().on('ping', called, old);
  parent.destroyChildren();
  parent.add(new Node());
  old.emitUntyped('ping');
  expect([parent.children.length, old.isValid, old.toWorld().x]).toEqual([1, false, 12]);
  stepTicks(engine, 3);
  expect(called).not.toHaveBeenCalled();
});

test('an event listener that was added twice is called once, and changing listeners during an emit skips no other', () => {
  const node = new Node();
  const events = node.events<{ hit: [number, string] }>();
  const log: string[] = [];
  const owner = {};
  const last = () => void log.push('last');
  const first = (a: number, b: string) => {
    log.push(`first ${a}${b}`);
    // While the event is being emitted, `first` removes itself and adds another listener. `last`
    // must still be called, and the added one has to wait for the next emit.
    events.off('hit', first, owner);
    events.on('hit', () => void log.push('new'), owner);
  };
  events.on('hit', first, owner);
  // The same function with the same owner counts once, so a single `off` is enough to remove it.
  events.on('hit', first, owner);
  events.on('hit', last, owner);
  events.emit('hit', 1, 'x');
  expect(log.splice(0)).toEqual(['first 1x', 'last']);
  events.emit('hit', 2, 'y');
  expect(log.splice(0)).toEqual(['last', 'new']);
  events.off('hit');
  events.emit('hit', 3, 'z');
  expect(log).toEqual([]);
});

test('components are found by their exact class and by their registered name', () => {
  class Base extends Component {}
  class Special extends Base {}
  registerComponent('Special', Special);
  const node = new Node();
  const special = node.getOrAdd('Special');
  expect(special).toBeInstanceOf(Special);
  expect(classNamed('Special')).toBe(Special);
  expect(node.get(Base)).toBeNull();
  expect(node.get('Special')).toBe(special);
  const parent = new Node();
  parent.add(node);
  expect(parent.getAllInSubtree(Special)).toEqual([special]);
});

test('adding a node below itself, a destroyed node or an unknown component does nothing but log a warning', () => {
  createHeadlessEngine();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const [a, b] = [new Node('a'), new Node('b')];
  a.add(b);
  b.add(a);
  expect(a.parent).toBeNull();
  expect(a.getOrAdd('Nobody')).toBeNull();
  b.destroy();
  a.add(b);
  expect(a.children).toHaveLength(0);
  // One warning each for the cycle, the unknown name and the destroyed node.
  expect(warn).toHaveBeenCalledTimes(3);
  warn.mockRestore();
});

test('a pool returns the node put in last, unchanged, and accepts no node twice and no destroyed one', () => {
  const engine = createHeadlessEngine();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const pool = new NodePool();
  const [a, b, dead] = [addChild(engine.scenes.root, 'a'), addChild(engine.scenes.root, 'b'), new Node()];
  dead.destroy();
  a.x = 5;
  // The second `a` and `dead` are refused, each with a warning, which leaves two nodes in the
  // pool. Putting `a` in also takes it away from its parent.
  for (const node of [a, a, b, dead]) pool.put(node);
  expect([pool.size, a.parent]).toEqual([2, null]);
  expect([pool.get(), pool.get(), pool.get()]).toEqual([b, a, null]);
  expect(a.x).toBe(5);
  expect(warn).toHaveBeenCalledTimes(2);
  warn.mockRestore();
});

test('a node that is added late in a tick is not drawn before its components have started', () => {
  const engine = createHeadlessEngine();
  class Late extends Component {
    override lateUpdate(): void {
      // `lateUpdate` comes too late in the tick for the new node's `start`, whereas a node added
      // in `update` still gets it. The check by name prevents a second child.
      if (!engine.scenes.root.child('new')) addChild(engine.scenes.root, 'new').getOrAdd(Starter);
    }
  }
  class Starter extends Component {
    override start(): void {}
  }
  engine.scenes.root.getOrAdd(Late);
  stepTicks(engine, 1);
  const node = engine.scenes.root.child('new')!;
  expect(node.hasStarted).toBe(false);
  stepTicks(engine, 1);
  expect(node.hasStarted).toBe(true);
});
