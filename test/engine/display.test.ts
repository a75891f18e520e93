/** What the renderer is given to draw. */
import { expect, it, vi } from 'vitest';
import { engine, Node } from '../../src/engine';
import { Tree } from '../../src/engine/view/pixi/Tree';
import { headless } from '../support/engine';

// the renderer asks for the browser's name as soon as it is imported
vi.hoisted(() => vi.stubGlobal('navigator', { userAgent: '' }));

it('gets no object for what nobody has seen yet, and then the whole subtree in its order', () => {
  const { step } = headless();
  const tree = new Tree();
  engine.draw = () => tree.update();
  const { root } = engine.scenes;
  const [back, light, front] = ['back', 'light', 'front'].map((name) => new Node(name)) as [Node, Node, Node];
  const ray = new Node('ray');
  light.add(ray);
  light.opacity = 0;
  for (const node of [back, light, front]) root.add(node);
  step(0);
  step(0);
  const boxes = () => tree.view.children[0]!.children;
  expect([boxes().length, light.drawn]).toEqual([2, null]);
  light.opacity = 1;
  step(0);
  expect(boxes().map(({ visible, children }) => [visible, children.length])).toEqual([
    [true, 0],
    [true, 1],
    [true, 0],
  ]);
  light.opacity = 0;
  step(0);
  expect(boxes().map(({ visible }) => visible)).toEqual([true, false, true]);
});
