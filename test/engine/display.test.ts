/** Tests what the renderer is given to draw. */
import type { Matrix } from 'pixi.js';
import { expect, it, vi } from 'vitest';
import { engine, type Look, Node, type Touch, type TouchEvents } from '../../src/engine';
import { Pace } from '../../src/engine/time/pace';
import { Tree } from '../../src/engine/view/pixi/Tree';
import { createHeadlessEngine } from '../support/engine';

// importing the renderer already reads the browser's name
vi.hoisted(() => vi.stubGlobal('navigator', { userAgent: '' }));

it('a node gets its display objects, with those of all nodes below it, when it is first visible', () => {
  const { step } = createHeadlessEngine();
  const tree = new Tree();
  engine.draw = (seconds) => tree.update(seconds);
  const { root } = engine.scenes;
  const [back, light, front] = ['back', 'light', 'front'].map((name) => new Node(name)) as [Node, Node, Node];
  const ray = new Node('ray');
  light.add(ray);
  light.opacity = 0;
  for (const node of [back, light, front]) root.add(node);
  step(0);
  step(0);
  const displayObjects = () => tree.view.children[0]!.children;
  expect([displayObjects().length, light.nodeView]).toEqual([2, null]);
  light.opacity = 1;
  step(0);
  expect(displayObjects().map(({ visible, children }) => [visible, children.length])).toEqual([
    [true, 0],
    [true, 1],
    [true, 0],
  ]);
  light.opacity = 0;
  step(0);
  expect(displayObjects().map(({ visible }) => visible)).toEqual([true, false, true]);
});

const TICK = 1 / 60;

it.each<[string, (node: Node, tick: number) => void, Partial<Look>]>([
  ['moves', (node, tick) => Object.assign(node, { x: 10 * tick, y: -tick }), { x: 45, y: -4.5 }],
  [
    'turns and grows',
    (node, tick) => Object.assign(node, { rotation: 8 * tick, scaleX: tick }),
    { rotation: 36, scaleX: 4.5 },
  ],
  ['slows down', (node, tick) => Object.assign(node, { x: [0, 10, 20, 30, 32][tick] }), { x: 33 }],
  ['stops', (node, tick) => Object.assign(node, { x: Math.min(30, 10 * tick) }), { x: 30 }],
  ['begins to move', (node, tick) => Object.assign(node, { x: Math.max(0, 10 * (tick - 3)) }), { x: 10 }],
  ['moves on after a pause', (node, tick) => Object.assign(node, { x: [0, 10, 20, 20, 30][tick] }), { x: 30 }],
  ['turns back', (node, tick) => Object.assign(node, { x: Math.min(10 * tick, 60 - 10 * tick) }), { x: 20 }],
  ['jumps', (node, tick) => Object.assign(node, { x: tick < 4 ? 10 * tick : 900 }), { x: 905 }],
  [
    'gets another parent',
    (node, tick) => {
      node.x = 10 * tick;
      if (tick === 4) engine.scenes.root.children[1]!.add(node);
    },
    { x: 40 },
  ],
  [
    'is detached and added again',
    (node, tick) => {
      node.x = 10 * tick;
      if (tick < 4) return;
      const { parent } = node;
      node.detach();
      parent!.add(node);
    },
    { x: 40 },
  ],
])('an extra frame between two ticks shows the right position of a node that %s', (_what, move, values) => {
  const { step, scenes } = createHeadlessEngine();
  const tree = new Tree();
  engine.draw = (seconds) => tree.update(seconds);
  const node = new Node();
  for (const parent of [new Node(), new Node()]) scenes.root.add(parent);
  scenes.root.children[0]!.add(node);
  const shown = () => {
    const { a, b, c, d, tx, ty } = (node.nodeView as { displayObject: { localTransform: Matrix } }).displayObject
      .localTransform;
    return [a, b, c, d, tx, ty].map((value) => value.toFixed(3));
  };
  const at = (look: Partial<Look>) =>
    [...Object.assign(new Node(), look).worldMatrix()].map((value) => value.toFixed(3));
  step(TICK);
  tree.prepareExtraFrame(TICK / 2);
  for (let tick = 0; tick < 5; tick++) {
    move(node, tick);
    step(TICK);
  }
  tree.prepareExtraFrame(TICK / 2);
  expect(shown()).toEqual(at(values));
  step(TICK);
  const { x, y, rotation, scaleX } = node;
  expect(shown()).toEqual(at({ x, y, rotation, scaleX }));
});

it.each([30, 45, 50, 60, 60.3, 90, 120, 144, 165])(
  'a steady drag moves a node in even steps on a %f Hz screen',
  (hz) => {
    const { step, touch, scenes } = createHeadlessEngine();
    const tree = new Tree();
    const pace = new Pace();
    engine.draw = (seconds) => tree.update(seconds);
    const hero = Object.assign(new Node(), { width: 9999, height: 9999 });
    const follow = ({ at }: Touch) => {
      hero.x = at.x;
    };
    hero.events<TouchEvents>().on('touchMove', follow, hero);
    scenes.root.add(hero);
    step(TICK);
    touch('start', 1, 0, 0);
    const seen: number[] = [];
    for (let i = 0; i < 10 * hz; i++) {
      touch('move', 1, (600 * i) / hz, 0);
      const due = pace.planFrame((i * 1000) / hz);
      if (due?.ticks) step(due.seconds, due.ticks);
      else if (due) tree.prepareExtraFrame(due.seconds);
      // after five seconds the screen's rate is known, even slightly above 60 Hz, where extra frames are rare
      if (due && i >= 5 * hz)
        seen.push((hero.nodeView as { displayObject: { localTransform: Matrix } }).displayObject.localTransform.tx);
    }
    const steps = seen.slice(1).map((x, i) => x - seen[i]!);
    expect(Math.max(...steps) - Math.min(...steps)).toBeLessThan(0.01);
  },
);
