/** Measures how long a tick of the engine takes in Node, and whether memory grows from scene to scene. */
import { act, createEngine, defineScene, engine, Label, Node, Skeleton, Sprite } from '../../src/engine';
import { Atlas, Pixels } from '../../src/engine/resources/atlas';
import type { SkeletonFile } from '../../src/engine/view/skeleton/format';
import { Rig } from '../../src/engine/view/skeleton/rig';
import { medianTimes, type Row } from './measure';

/**
 * Fixed step handed to every `engine.step` call, so the simulated ticks don't depend on how fast
 * the machine runs them.
 */
const TICK = 1 / 60;
const ACTIONS = 1000;
const SKELETONS = 60;
const BONES = 25;
const NODES = 500;
const SCENES = 200;

/**
 * Each measurement calls this before it touches `engine`. The constant seed gives repeated runs
 * the same random numbers.
 */
function createTestEngine(): void {
  createEngine({
    groups: ['default'],
    pairs: [],
    seed: 7,
    headless: { windowSize: { x: 720, y: 1280 }, read: () => null, answer: () => null },
  });
}

function measureActions(): Row {
  createTestEngine();
  for (let i = 0; i < ACTIONS; i++) {
    const node = new Node();
    engine.scenes.root.add(node);
    // Moves of +50 and -50 cancel out, so a node is back at its start after 0.8 and stays near it
    // however long the benchmark runs. The rotation also lasts 0.8, so both parts of `together`
    // end at once. Odd nodes only swing and even ones also rotate, 500 of each.
    const swing = act.sequence(act.easeOut(2, act.moveBy(0.4, 50, 0)), act.moveBy(0.4, -50, 0));
    node.run(act.forever(i % 2 ? swing : act.together(swing, act.rotateBy(0.8, 360))));
  }
  // Ten turns of 50 calls give 500 timed ticks, after 3 warm-up turns (a quarter of 10, rounded
  // up) with 150 more. The actions must therefore last for 650 ticks, which `forever` ensures.
  const [ours] = medianTimes([() => engine.step(TICK)], 10);
  return { what: `a tick with ${ACTIONS} running actions`, ours: ours!, unit: 'ms' };
}

const atlas = new Atlas(
  { frames: { limb: { frame: { x: 0, y: 0, w: 40, h: 16 } } }, meta: { image: '' } },
  { rest: new Pixels('', 64, 64) },
);

/** A skeleton whose bones form a tail. All of them swing, and each has an image. */
function createTail(): Rig {
  const names = Array.from({ length: BONES }, (_, i) => `limb${i}`);
  // Each bone names the one before it as its parent: `limb1` hangs on `limb0`, and so on to
  // `limb24`. The rotation keys start and end at -10, so the loop has no jump in angle.
  const file: SkeletonFile = {
    atlas: '',
    bones: names.map((name, i) => (i === 0 ? { name } : { name, parent: names[i - 1]!, x: 20 })),
    slots: names.map((name) => ({ name, bone: name, picture: 'limb' })),
    skins: { default: Object.fromEntries(names.map((name) => [name, { limb: { frame: 'limb' } }])) },
    animations: {
      swing: {
        seconds: 1,
        bones: Object.fromEntries(
          names.map((name) => [
            name,
            {
              rotate: [
                { at: 0, by: -10, curve: [0.4, 0, 0.6, 1] },
                { at: 0.5, by: 10, curve: [0.4, 0, 0.6, 1] },
                { at: 1, by: -10 },
              ],
              move: [
                { at: 0, x: 0, y: 0 },
                { at: 1, x: 0, y: 5 },
              ],
            },
          ]),
        ),
      },
    },
  };
  return new Rig(file, atlas);
}

function measureSkeletons(): Row {
  createTestEngine();
  const rig = createTail();
  // One rig serves all 60 skeletons and is built before the timing starts, so its construction is
  // not part of the result.
  const all = Array.from({ length: SKELETONS }, () => {
    const node = new Node();
    engine.scenes.root.add(node);
    const skeleton = node.getOrAdd(Skeleton);
    skeleton.data = rig;
    skeleton.loop('swing');
    return skeleton;
  });

  const [ours] = medianTimes(
    [
      () => {
        // The timed call also asks each skeleton for its slots, so a tick here includes that work
        // as well as the step itself.
        engine.step(TICK);
        for (const skeleton of all) skeleton.slots();
      },
    ],
    10,
  );
  return { what: `a tick with ${SKELETONS} skeletons of ${BONES} bones`, ours: ours!, unit: 'ms' };
}

/** Measures how much the heap grows over many scenes, after the first ones have filled the caches. */
function measureMemory(): Row {
  if (!globalThis.gc) throw new Error('Memory can only be measured with `node --expose-gc`, as in `npm run bench`');
  createTestEngine();
  const rig = createTail();
  // The atlas and the rig are made outside this builder, so reloading the scene doesn't create
  // them again. Of the 500 nodes, 167 get a sprite, 167 a label and 166 a skeleton. The listeners
  // and endless actions never finish by themselves, so the heap stays level only if they are
  // released along with their scene.
  defineScene('busy', [], () => {
    const root = new Node('busy');
    for (let i = 0; i < NODES; i++) {
      const node = new Node(`node${i}`);
      root.add(node);
      node.events<{ hit: [] }>().on('hit', () => {}, node);
      node.run(act.forever(act.rotateBy(1, 360)));
      if (i % 3 === 0) node.getOrAdd(Sprite).frame = atlas.frame('limb');
      else if (i % 3 === 1) node.getOrAdd(Label).text = 'Tolvane';
      else {
        node.getOrAdd(Skeleton).data = rig;
        node.getOrAdd(Skeleton).loop('swing');
      }
    }
    return root;
  });

  // Collecting garbage first leaves out objects that are merely waiting to be freed.
  const measureHeap = () => {
    globalThis.gc!();
    return process.memoryUsage().heapUsed;
  };
  const loadScenes = (count: number) => {
    for (let i = 0; i < count; i++) {
      engine.scenes.load('busy');
      for (let tick = 0; tick < 5; tick++) engine.step(TICK);
    }
  };

  loadScenes(20);
  const before = measureHeap();
  // The row shows the total growth over these 200 scenes, not the growth per scene: 1,024,000 more
  // bytes print as 1000 KB, or 5 KB a scene. A heap that shrank gives a negative number.
  loadScenes(SCENES);
  return {
    what: `growth of the heap over ${SCENES} scenes with ${NODES} nodes each`,
    ours: (measureHeap() - before) / 1024,
    unit: 'KB',
    aim: 'no growth',
  };
}

export default async function bench(): Promise<Row[]> {
  // The three run one after another, in this order, without yielding, so none of them disturbs
  // another's timing.
  return [measureActions(), measureSkeletons(), measureMemory()];
}
