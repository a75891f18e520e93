/** Tests what the renderer is given to draw. */
import { type Container, Matrix, Sprite as PixiSprite } from 'pixi.js';
import { expect, it, vi } from 'vitest';
import { engine, type Look, Node, Sprite, type Touch, type TouchEvents } from '../../src/engine';
import { Atlas, Pixels } from '../../src/engine/resources/atlas';
import { Pace } from '../../src/engine/time/pace';
import { Tree } from '../../src/engine/view/pixi/Tree';
import { createHeadlessEngine } from '../support/engine';

// importing the renderer already reads the browser's name
vi.hoisted(() => vi.stubGlobal('navigator', { userAgent: '' }));

/**
 * The atlas frame and the nodes have the same size, so one image pixel is one unit and the
 * expected matrices need no size factor.
 */
const IMAGE_SIZE = 10;

/** Images as the renderer gets them, from back to front: matrix from image pixels to the view, and opacity. */
function shownImages(object: Container, parentMatrix = new Matrix(), parentAlpha = 1): number[][] {
  // append() changes the matrix it is called on, so the parent's matrix is cloned; the siblings
  // still need it.
  const matrix = parentMatrix.clone().append(object.localTransform);
  const alpha = parentAlpha * object.alpha;
  // toArray(false) gives the numbers row by row: a, c, tx, b, d, ty. The third row is cut off.
  if (object instanceof PixiSprite) return [[...matrix.toArray(false).slice(0, 6), alpha]];
  return object.children.flatMap((child) => shownImages(child, matrix, alpha));
}

/** What `shownImages` should return for the sprites of a node and of all nodes below it. */
function expectedImages(node: Node, parentAlpha = 1): number[][] {
  // An inactive or fully transparent node hides everything below it, too.
  if (!node.active || node.opacity === 0) return [];
  const alpha = (parentAlpha * node.opacity) / 255;
  const [a, b, c, d] = node.worldMatrix() as unknown as [number, number, number, number];
  // This is the corner where the image's pixel (0, 0) lies, at the upper left. Pixel rows run
  // downwards while y points up in the scene, which is why c and d change their sign below.
  const { x, y } = node.toWorld({ x: -IMAGE_SIZE / 2, y: IMAGE_SIZE / 2 });
  // A disabled sprite removes only its own image; the children are still drawn.
  const own = node.get(Sprite)?.enabled ? [[a, -c, x, b, -d, y, alpha]] : [];
  return [...own, ...node.children.flatMap((child) => expectedImages(child, alpha))];
}

it('the renderer gets the images of all visible nodes, in order, and nothing else', () => {
  const { step, scenes, random } = createHeadlessEngine();
  const tree = new Tree();
  // step() calls this hook, so the tree follows the nodes in each frame.
  engine.draw = (seconds) => tree.update(seconds);
  const area = { x: 0, y: 0, w: IMAGE_SIZE, h: IMAGE_SIZE };
  const atlas = new Atlas({ frames: { dot: { frame: area } }, meta: { image: '' } }, { rest: new Pixels('', 10, 10) });
  const nodes = Array.from({ length: 40 }, (_, i) => {
    const node = new Node(`node${i}`);
    // Half of the nodes have no image and serve only as parents, which gives the tree containers
    // that can become empty.
    if (i % 2) node.getOrAdd(Sprite).frame = atlas.frame('dot');
    return Object.assign(node, { width: IMAGE_SIZE, height: IMAGE_SIZE });
  });
  const pick = <T>(items: readonly T[]) => items[Math.floor(random() * items.length)]!;
  // a node's parent is always one of the nodes before it, so that no node gets below itself
  const addSomewhere = (node: Node) =>
    pick([scenes.root, ...nodes.slice(0, nodes.indexOf(node))]).add(node, { index: pick([0, 1, 9]) });
  // The entries are picked with equal chance, so listing addSomewhere twice and the opacity 0
  // twice makes these cases more frequent. The index 9 often lies beyond the last child.
  const changes: ((node: Node) => unknown)[] = [
    (node) => Object.assign(node, { x: 100 * random(), y: 100 * random(), rotation: 360 * random(), scaleX: random() }),
    (node) => Object.assign(node, { opacity: pick([0, 0, 100, 255]) }),
    (node) => Object.assign(node, { active: random() < 0.7 }),
    (node) => node.isActive && Object.assign(node.get(Sprite) ?? {}, { enabled: random() < 0.7 }),
    addSomewhere,
    addSomewhere,
    (node) => node.detach(),
  ];
  for (const node of nodes) addSomewhere(node);
  // Stays in the scene from the start to the end but is never visible, so the renderer must not
  // create any object for it.
  const neverShown = Object.assign(new Node(), { opacity: 0 });
  scenes.root.add(neverShown);

  // Finds the containers below the given one that have neither children nor an image. The given
  // container itself is not reported, so an empty scene passes.
  const emptyContainers = ({ children }: Container): Container[] =>
    children.flatMap((child) =>
      child.children.length > 0 || child instanceof PixiSprite ? emptyContainers(child) : [child],
    );
  for (let frame = 0; frame < 1000; frame++) {
    for (let i = 0; i < 3; i++) pick(changes)(pick(nodes));
    // No time passes, so what is drawn reflects the changes alone.
    step(0);
    const images = expectedImages(scenes.root).map((numbers) => numbers.map((value) => expect.closeTo(value, 2)));
    expect(shownImages(tree.view)).toEqual(images);
    expect(emptyContainers(tree.view.children[0]!)).toEqual([]);
  }
  expect(neverShown.nodeView).toBeNull();
});

const TICK = 1 / 60;

// The extra frame comes half a tick after the last one, where x is 40, so a steady 10 per tick
// gives 45. The rows show that the smaller of the last two steps counts: slowing from 10 to 2 adds
// 1, and a jump after steps of 10 adds 5. Nothing is added if one of the two is 0 or their
// directions differ.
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
      // The steps before and after a change of parent are not comparable, so the node is shown
      // where it is, at 40.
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
      // Even with the same parent and position steps as before, leaving the scene ends the
      // forecast.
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
  // The node starts below the first of these; the second is the target of the row with another
  // parent. Neither is moved, so the node's local matrix equals its matrix in the scene.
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
  // An extra frame before any movement must not disturb the forecast that is tested later.
  tree.prepareExtraFrame(TICK / 2);
  for (let tick = 0; tick < 5; tick++) {
    move(node, tick);
    step(TICK);
  }
  tree.prepareExtraFrame(TICK / 2);
  expect(shown()).toEqual(at(values));
  // The next tick must show the node's real values again, so nothing of the forecast may remain in
  // the view.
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
    // The node is large enough that the touch at (0, 0) is sure to hit it.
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
      // The finger moves 600 units a second, which is 10 per frame at 60 Hz and 5 at 120 Hz.
      touch('move', 1, (600 * i) / hz, 0);
      const due = pace.planFrame((i * 1000) / hz);
      // A planned frame either runs ticks or only redraws between them. Without a plan nothing is
      // drawn at this screen refresh.
      if (due?.ticks) step(due.seconds, due.ticks);
      else if (due) tree.prepareExtraFrame(due.seconds);
      // after five seconds the screen's rate is known, even slightly above 60 Hz, where extra frames are rare
      if (due && i >= 5 * hz)
        seen.push((hero.nodeView as { displayObject: { localTransform: Matrix } }).displayObject.localTransform.tx);
    }
    // seen.slice(1) is shifted by one, so seen[i] is the position before x. The first five seconds
    // are left out, and from then on the longest and the shortest step must be almost equal.
    const steps = seen.slice(1).map((x, i) => x - seen[i]!);
    expect(Math.max(...steps) - Math.min(...steps)).toBeLessThan(0.01);
  },
);
