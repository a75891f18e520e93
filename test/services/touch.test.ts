/*
 * Sends touches to a headless engine and checks the callbacks and the scale of the touched node.
 * Each test builds a fresh engine and button.
 */
import { expect, test, vi } from 'vitest';
import { Node } from '../../src/engine';
import { GFunc } from '../../src/services/GFunc';
import { runSeconds, startHeadlessGame } from '../support/run';

function addButton() {
  const engine = startHeadlessGame();
  const node = new Node('button');
  node.width = 100;
  node.height = 100;
  node.x = 300;
  node.y = 300;
  engine.scenes.root.add(node);
  // Start and end both come before the step, so press and release fall into the same engine step.
  const tap = () => {
    engine.touch('start', 1, 300, 300);
    engine.touch('end', 1, 300, 300);
    engine.step(1 / 60);
  };
  return { engine, node, tap };
}

test('set_click replaces an earlier callback for the same event, but not the one for the other event', () => {
  const { node, tap } = addButton();
  const [first, second, released] = [vi.fn(), vi.fn(), vi.fn()];
  GFunc.set_click(node, first, node);
  // The last argument chooses the release event, whose callback is kept apart from the one for the
  // press.
  GFunc.set_click(node, released, node, false, true);
  GFunc.set_click(node, second, node);
  tap();
  expect([first, second, released].map((fn) => fn.mock.calls.length)).toEqual([0, 1, 1]);
});

test('after overlapping press animations, a node has its own scale again', () => {
  const { engine, node, tap } = addButton();
  node.scaleX = 0.9;
  GFunc.set_click(node, null, node, { pressAnimation: true });
  tap();
  runSeconds(engine, 0.1);
  expect(node.scaleX).toBeLessThan(0.9);

  // The first animation is still running and the node is shrunk. If this press took the current
  // scale as the node's own, it would not come back to 0.9.
  tap();
  runSeconds(engine, 1);
  expect(node.scaleX).toBeCloseTo(0.9);
});

test('the pulse of a button repeats every 29 animation frames', () => {
  const { engine, node } = addButton();
  GFunc.set_action_btn(node);
  const scales: number[] = [];
  // 58 steps are two periods. The first maximum of each half is compared, and they lie 29 steps
  // apart.
  for (let i = 0; i < 58; i++) {
    scales.push(node.scaleX);
    engine.step(0.0333);
  }
  expect([Math.max(...scales), Math.min(...scales)]).toEqual([expect.closeTo(1.15), expect.closeTo(0.9)]);
  expect(scales.indexOf(Math.max(...scales.slice(29)), 29) - scales.indexOf(Math.max(...scales.slice(0, 29)))).toBe(29);
});

test.each([
  ['a touch blocker', 1, null, false],
  ['a button', 0, () => {}, false],
  ['a button that waits for the release', 0, () => {}, true],
])(
  'after %s has disappeared, a quick second tap reaches the node behind it %i times',
  (_what, times, callback, onRelease) => {
    const { engine, node, tap } = addButton();
    const below = vi.fn();
    const { root } = engine.scenes;
    // The root needs a size, or the touch at (300, 300) would not hit it.
    Object.assign(root, { width: 2000, height: 2000 });
    GFunc.set_click(root, below, root);
    GFunc.set_click(node, callback, node, false, onRelease);
    tap();
    // The button is gone before the second tap. With a callback it still swallows that tap, which
    // protects the node behind from a double tap; a blocker without one lets it through.
    node.active = false;
    tap();
    expect(below).toHaveBeenCalledTimes(times);
  },
);
