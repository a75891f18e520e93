/*
 * Checks how nodes are fitted to the screen, moved between parents and tested against the view.
 * Scaling and parents need a headless game, whereas `isInScreen` only needs the size in `GValue`.
 */
import { expect, test } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { adjustScreen, changeParent, isInScreen } from '../../src/common/screen';
import { Node } from '../../src/engine';
import { startHeadlessGame } from '../support/run';

test('full-screen nodes are scaled down on a narrow phone, always by the same factor', () => {
  startHeadlessGame({ windowSize: { x: 390, y: 844 } });
  const [first, later] = [new Node(), new Node()];
  adjustScreen(first);
  // The view now has the design size, yet the second node must get the factor of the first.
  GValue.Size_View = { width: 720, height: 1280 };
  adjustScreen(later);
  // The window has a ratio of 390 / 844 = 0.462, and the design 720 / 1280 = 0.5625. Their
  // quotient is 0.8215.
  expect([first.scaleX, first.scaleY, later.scaleX]).toEqual([1, 1, 1].map(() => expect.closeTo(0.8215, 4)));
});

test('a node keeps its position on the screen when it gets another parent', () => {
  const engine = startHeadlessGame();
  const [from, to, node] = [new Node(), new Node(), new Node()];
  for (const parent of [from, to]) engine.scenes.root.add(parent);
  // The parents differ in position, rotation and scale, so merely keeping the local x and y would
  // move the node on the screen.
  Object.assign(from, { x: 100, y: 50, rotation: 90, scaleX: 2, scaleY: 2 });
  Object.assign(to, { x: -30, y: 8, scaleX: 0.5, scaleY: 0.5 });
  Object.assign(node, { x: 10, y: 20 });
  from.add(node);
  // The world position must be read before the change of parent.
  const { x, y } = node.toWorld();
  changeParent(node, to);
  expect(node.parent).toBe(to);
  expect(node.toWorld()).toEqual({ x: expect.closeTo(x), y: expect.closeTo(y) });
});

test('isInScreen is true for a point on the edge of the view, and false for one outside', () => {
  GValue.Size_View = { width: 720, height: 1280 };
  expect([isInScreen({ x: 720, y: 1280 }), isInScreen({ x: 721, y: 0 })]).toEqual([true, false]);
});
