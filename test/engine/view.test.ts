/*
 * Checks that layouts, labels and sprites keep the size of their node current without a frame
 * being run: each test changes a property and reads width, height or position straight afterwards.
 * Text sizes follow from a small font table, loaded with a fresh engine before each test. Its
 * widths are fractions of the font size, so at size 20 an "a" takes 10 and a space 5.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { engine, Label, Layout, Node, Sprite } from '../../src/engine';
import { createHeadlessEngine } from '../support/engine';
import { makeFrame } from '../support/pictures';

/** Widths of three characters, in the format of the build; all other characters are missing in this font. */
const widths = { Baloo: { file: '', capital: 0.6, widths: { a: 0.5, b: 0.5, ' ': 0.25 } } };

beforeEach(() => {
  createHeadlessEngine({ files: { 'resources/fonts/widths.json': widths } });
});

function child(parent: Node, width: number, height = 10): Node {
  const node = new Node();
  Object.assign(node, { width, height });
  parent.add(node);
  return node;
}

describe('a layout', () => {
  it('is up to date whenever a size or position is read', () => {
    const row = new Node('row');
    // No kind is set, so this also relies on a row being the default. Three items take 3 * 52 + 2
    // * 10 = 176, centred on the node, which puts the first at -88 + 26 = -62.
    row.getOrAdd(Layout).gap = { x: 10, y: 0 };
    const items = [52, 52, 52].map((width) => child(row, width));
    expect(row.width).toBe(176);
    expect(items[0]!.x).toBe(-62);
    // An inactive child gives up its place and one gap: 2 * 52 + 10 = 114, and the last item moves
    // to 57 - 26 = 31.
    items[1]!.active = false;
    expect(row.width).toBe(114);
    expect(items[2]!.toWorld()).toEqual({ x: 31, y: 0 });
  });

  it('grows when a layout inside it grows', () => {
    const outer = new Node();
    outer.getOrAdd(Layout).kind = 'column';
    const inner = new Node();
    inner.getOrAdd(Layout).kind = 'column';
    outer.add(inner);
    child(outer, 10, 30);
    child(inner, 10, 20);
    const last = child(inner, 10, 25);
    // The inner column is 20 + 25 = 45 high and its sibling 30. The later change of a grandchild
    // has to pass through both layouts.
    expect(outer.height).toBe(75);
    last.height = 45;
    expect(outer.height).toBe(95);
  });

  it('fills a grid row by row', () => {
    const grid = child(engine.scenes.root, 250, 0);
    grid.anchorY = 1;
    const layout = grid.getOrAdd(Layout);
    layout.kind = 'grid';
    layout.gap = { x: 10, y: 5 };
    // Three cells need 3 * 75 + 2 * 10 = 245 of the 250 units, so the fourth starts a new row.
    // With the anchor at the top, y counts down from 0: -20, then -20 - 45 = -65.
    const items = [0, 1, 2, 3].map(() => child(grid, 75, 40));
    expect(grid.height).toBe(85);
    expect(items.map(({ x, y }) => [x, y])).toEqual([
      [-87.5, -20],
      [-2.5, -20],
      [82.5, -20],
      [-87.5, -65],
    ]);
  });
});

describe('a label', () => {
  it('gives its node the size of the text at once', () => {
    const node = new Node();
    const label = node.getOrAdd(Label);
    Object.assign(label, { fontSize: 20, lineHeight: 30, text: 'ab a\nb' });
    expect([node.width, node.height]).toEqual([35, 60]);
    // A character that the font lacks counts as one full font size: 10 + 2 * 20 = 50.
    label.text = [{ text: 'a' }, { text: '资源', bold: true }];
    expect([node.width, node.height]).toEqual([50, 30]);
  });

  it('wraps its text after spaces and beside Chinese characters', () => {
    const node = new Node();
    node.width = 40;
    const label = node.getOrAdd(Label);
    // "aaa " takes 35 of the 40 units, so "bb" no longer fits beside it. The word of six letters
    // is wider than a whole line and is split after four.
    Object.assign(label, { fontSize: 20, lineHeight: 30, overflow: 'wrap', text: 'aaa bb aaaaaa 资源载' });
    const lines = () => label.lines.map((line) => line.letters.map(({ letter }) => letter).join(''));
    expect(node.height).toBe(180);
    expect(lines()).toEqual(['aaa ', 'bb ', 'aaaa', 'aa ', '资源', '载']);
    node.width = 1000;
    expect([node.width, node.height]).toEqual([1000, 30]);
  });

  it('ends a text that is too long for the node in an ellipsis', () => {
    const node = Object.assign(new Node(), { width: 55, height: 30 });
    const label = node.getOrAdd(Label);
    // "aaa" and the ellipsis take 30 + 20 = 50 of 55; one more letter after the space would need
    // 65.
    Object.assign(label, { fontSize: 20, overflow: 'cut', text: 'aaa aaaaaa' });
    const shown = () => label.lines[0]!.letters.map(({ letter }) => letter).join('');
    expect([node.width, shown()]).toEqual([55, 'aaa…']);
    node.width = 200;
    expect([node.width, shown()]).toEqual([200, 'aaa aaaaaa']);
  });
});

it('a sprite gives its node the size of its image, but not in size mode "fixed"', () => {
  const picture = Object.assign(makeFrame('p', 30, 20), { rawWidth: 40, rawHeight: 50 });
  const node = new Node();
  const sprite = node.getOrAdd(Sprite);
  sprite.frame = picture;
  expect([node.width, node.height]).toEqual([30, 20]);
  sprite.sizeMode = 'raw';
  expect([node.width, node.height]).toEqual([40, 50]);
  sprite.sizeMode = 'fixed';
  node.width = 500;
  // In mode "fixed" neither the mode change nor the loss of the image touches the size, so the
  // height of 50 is left from mode "raw".
  sprite.frame = null;
  expect([node.width, node.height]).toEqual([500, 50]);
  sprite.sizeMode = 'trimmed';
  expect([node.width, node.height]).toEqual([0, 0]);
});
