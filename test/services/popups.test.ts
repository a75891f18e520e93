/*
 * Opens popups by name and checks what their callbacks get, how often a prefab is requested and
 * what is logged. Small panel components write their lifecycle into the shared list `order`, and
 * calls of console.error are collected in `errors`; both are emptied before each test. Prefabs
 * load while the engine runs, so a test opens a popup first, then runs the engine, and only then
 * looks at the nodes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { Component, definePrefab, type Engine, engine, Node, registerComponent, type Vec2 } from '../../src/engine';
import { GFunc } from '../../src/services/GFunc';
import type { Popups } from '../../src/services/popupTypes';
import { runSeconds, startHeadlessGame } from '../support/run';

const order: string[] = [];
/** Opens a popup by a name that only this test knows, so the type `Popups` lacks it. */
const open = (name: string, ...more: [Node, ((panel: unknown) => void)?, boolean?, Vec2?, boolean?]) =>
  GFunc.createPrefabByName(name as keyof Popups, ...more);

/**
 * The name of the parent in the log proves that the node was already attached when `onEnter` ran.
 */
class PanelTest extends Component {
  static prefabPath = 'prefab/ui/PanelTest';
  onEnter() {
    order.push(`enter in ${this.node.parent?.name}`);
  }
  override start() {
    order.push('start');
  }
}
/**
 * No test defines a prefab at this path, so its requests fail.
 */
class PanelLost extends PanelTest {
  static override prefabPath = 'prefab/ui/PanelLost';
}
/**
 * Its prefab is defined in a single test, and without the component.
 */
class PanelBare extends PanelTest {
  static override prefabPath = 'prefab/ui/PanelBare';
}
class PanelNoPath extends Component {}

let run: Engine;
let parent: Node;
let errors: string[];

beforeEach(() => {
  errors = [];
  // Emptied in place, because the panels above write to this same array.
  order.length = 0;
  vi.spyOn(console, 'error').mockImplementation((...parts) => void errors.push(parts.join(' ')));
  run = startHeadlessGame();
  registerComponent('PanelTest', PanelTest);
  registerComponent('PanelLost', PanelLost);
  registerComponent('PanelBare', PanelBare);
  registerComponent('PanelNoPath', PanelNoPath);
  definePrefab(PanelTest.prefabPath, [], (node) => {
    node.getOrAdd(PanelTest);
  });
  parent = new Node('layer');
  run.scenes.root.add(parent);
});

test('opening a popup twice in the same tick creates one popup, which both callbacks get', () => {
  const got: unknown[] = [];
  const created = (panel: unknown) => {
    order.push('created');
    got.push(panel);
  };
  open('PanelTest', parent, created);
  // Asked for while the first request is still loading. The popup takes its position from this
  // second call.
  open('PanelTest', parent, created, true, { x: 5, y: 6 });
  runSeconds(run, 0.1);
  expect(parent.children.map(({ name, x, y }) => [name, x, y])).toEqual([['PanelTest', 5, 6]]);
  expect(got).toEqual([parent.children[0]!.get(PanelTest), parent.children[0]!.get(PanelTest)]);
  // Both callbacks come after `onEnter` but before `start`, so a caller can still pass data to the
  // panel before it starts.
  expect(order).toEqual(['enter in layer', 'created', 'created', 'start']);

  // With these flags a second node is made beside the first, and it stays inactive.
  open('PanelTest', parent, undefined, false, undefined, false);
  runSeconds(run, 0.1);
  expect(parent.children.map(({ active }) => active)).toEqual([true, false]);
  expect(errors).toEqual([]);
});

test.each([
  ['Nobody', 'Can not get constructor of Nobody'],
  ['PanelNoPath', "please assign PanelNoPath's static var prefabPath"],
])('opening the unusable popup %s calls back with null at once, and loads nothing', (name, message) => {
  const load = vi.spyOn(engine.assets, 'load');
  const created = vi.fn();
  open(name, parent, created);
  // The engine hasn't run since the call, so null is delivered synchronously.
  expect(created).toHaveBeenCalledExactlyOnceWith(null);
  expect(load).not.toHaveBeenCalled();
  expect(errors).toEqual([message]);
});

test('if the prefab of a popup never loads, the callback gets null after six requests and one error', () => {
  const load = vi.spyOn(engine.assets, 'load');
  const created = vi.fn();
  open('PanelLost', parent, created);
  // Long enough for all repeated requests. The callback must still come only once, not after each
  // failure.
  runSeconds(run, 8);
  expect(load).toHaveBeenCalledTimes(6);
  expect(created).toHaveBeenCalledExactlyOnceWith(null);
  expect(errors).toHaveLength(1);
});

test('a popup without its component, or with a destroyed parent, does not open, and its callback gets null', () => {
  definePrefab(PanelBare.prefabPath, [], () => {});
  const created = vi.fn();
  open('PanelBare', parent, created);
  runSeconds(run, 0.1);
  expect(parent.children).toEqual([]);
  open('PanelTest', parent, created);
  // The parent goes away while the request is pending, so it has to be checked again when the
  // prefab arrives. The empty `order` shows that no panel was entered.
  parent.destroy();
  runSeconds(run, 0.1);
  expect(created.mock.calls).toEqual([[null], [null]]);
  expect(errors).toHaveLength(2);
  expect(order).toEqual([]);
});

test('a skeleton that does not load is requested five times, without an error in the log', () => {
  const load = vi.spyOn(engine.assets, 'load');
  const ready = vi.fn();
  const skeleton = GFunc.create_skel(parent, 'nothing', 'play', false, '', ready);
  runSeconds(run, 10);
  expect(load).toHaveBeenCalledTimes(5);
  // The skeleton object is returned at once, but its data stays null and `ready` is never called.
  expect([skeleton.data, ready.mock.calls, errors]).toEqual([null, [], []]);
});

test('if the confirm dialog can not open, its cancel callback is called', () => {
  GValue.Root_Canvas = parent;
  const [confirm, cancel] = [vi.fn(), vi.fn()];
  GFunc.showModal('', 'Lost', confirm, cancel);
  runSeconds(run, 5);
  // A caller that waits for an answer gets the cancel answer instead of none.
  expect([confirm.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 1]);
});
