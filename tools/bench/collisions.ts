/** Measures the collision check of 400 colliders, with the engine and with three libraries. Each tells both colliders
 *  when a contact begins, lasts and ends. */
import { System } from 'detect-collisions';
import Flatbush from 'flatbush';
import RBush from 'rbush';
import { collidingPairs, collisionGroups } from '../../src/config/collision';
import { Collider, Component, createEngine, engine, Node } from '../../src/engine';
import { areTouching, Body } from '../../src/engine/collision/body';
import { contacts } from '../../src/engine/collision/contacts';
import { medianTimes, type Row } from './measure';

/**
 * The things with an id below this number move; the ids from 300 to 399 stay where they were put.
 * `Reports` builds its keys on the fact that all ids are below 1000.
 */
const MOVING = 300;
const FIXED = 100;
const AREA = { x: 1440, y: 2560 };

/**
 * Shared by all listeners of all checks. A touching pair adds 2 in each pass, as both nodes have a
 * `Listener`; the result row therefore halves the count.
 */
let reportCount = 0;
class Listener extends Component {
  override onContactEnter(): void {
    reportCount++;
  }
  override onContactStay(): void {
    reportCount++;
  }
  override onContactExit(): void {
    reportCount++;
  }
}

interface Thing {
  id: number;
  node: Node;
  body: Body;
  /**
   * Added to the position by each call of `moveThings`; both parts are 0 for a fixed thing.
   */
  speed: { x: number; y: number };
}

function createThings(): Thing[] {
  const random = (from: number, to: number) => from + (to - from) * engine.random();
  return Array.from({ length: MOVING + FIXED }, (_, id) => {
    const node = new Node();
    node.group = collisionGroups[id % collisionGroups.length]!;
    Object.assign(node, { x: random(0, AREA.x), y: random(0, AREA.y), rotation: random(0, 360) });

    const collider = node.getOrAdd(Collider);
    const offset = { x: 0, y: 0 };
    collider.shape =
      id % 2 === 0
        ? { kind: 'circle', offset, radius: random(20, 60) }
        : { kind: 'box', offset, width: random(40, 200), height: random(30, 60) };
    node.getOrAdd(Listener);
    engine.scenes.root.add(node);

    const speed = id < MOVING ? { x: random(-5, 5), y: random(-5, 5) } : { x: 0, y: 0 };
    return { id, node, body: new Body(collider), speed };
  });
}

function moveThings(things: readonly Thing[]): void {
  for (const { node, speed } of things) {
    // Fixed things have a speed of exactly 0. `detectCollisionsCheck` skips things by the same
    // test, so a thing that moves here must also pass it there.
    if (speed.x === 0) continue;
    node.x += speed.x;
    node.y += speed.y;
    node.rotation += 3;
    // The thing may stand outside for one step, but the next one takes it back: with a speed of 4,
    // x goes from 1438 to 1442, the speed becomes -4, and x is 1438 again.
    if (node.x < 0 || node.x > AREA.x) speed.x = -speed.x;
    if (node.y < 0 || node.y > AREA.y) speed.y = -speed.y;
  }
}

/** Gets the pairs that touch in each pass, and tells both sides when a contact begins, lasts or ends. */
class Reports {
  /**
   * The contacts that exist at present, each stamped with the last pass that reported it. An old
   * stamp at the end of a pass means that the two have parted.
   */
  private readonly known = new Map<number, { a: Thing; b: Thing; pass: number }>();
  private pass = 0;

  beginPass(): void {
    this.pass++;
  }
  /**
   * Must be called at most once for a pair in each pass, between `beginPass` and `endPass`: a
   * second call would count as `onContactStay`.
   */
  reportTouch(a: Thing, b: Thing): void {
    // The lower id comes first, so that the order of the two doesn't matter: 7 and 42 give 7042
    // either way. Ids of 1000 or more could make two pairs share a key.
    const key = a.id < b.id ? a.id * 1000 + b.id : b.id * 1000 + a.id;
    const contact = this.known.get(key);
    if (contact) contact.pass = this.pass;
    else this.known.set(key, { a, b, pass: this.pass });
    this.tell(contact ? 'onContactStay' : 'onContactEnter', a, b);
  }
  endPass(): void {
    for (const [key, { a, b, pass }] of this.known)
      if (pass !== this.pass) {
        this.known.delete(key);
        this.tell('onContactExit', a, b);
      }
  }
  private tell(hook: 'onContactEnter' | 'onContactStay' | 'onContactExit', a: Thing, b: Thing): void {
    // Each side gets the other collider first and its own second. Components without the hook are
    // skipped.
    for (const component of a.node.components) component[hook]?.(b.body.collider, a.body.collider);
    for (const component of b.node.components) component[hook]?.(a.body.collider, b.body.collider);
  }
}

/** For each group, the groups that it can touch: only those with a higher index, so that each pair is checked once. */
const groupsToCheck = collisionGroups.map((name, i) =>
  collidingPairs
    .flatMap(([a, b]) => (a === name ? [b] : b === name ? [a] : []))
    .flatMap((other) => (collisionGroups.indexOf(other) > i ? [collisionGroups.indexOf(other)] : [])),
);

interface Box {
  minX: number;
  minY: number;
  maxX: number;
  maxY: number;
  thing: Thing;
}
const boxOf = (thing: Thing): Box => {
  // The body's numbers must be current, so `collisionCheck` calls `updateShape` before it asks for
  // the box.
  const { x, y, boundsHalfWidth, boundsHalfHeight } = thing.body;
  return {
    minX: x - boundsHalfWidth,
    minY: y - boundsHalfHeight,
    maxX: x + boundsHalfWidth,
    maxY: y + boundsHalfHeight,
    thing,
  };
};

/** Builds a search tree. Returns a function that finds the boxes in the tree that touch the given one. */
type BuildTree = (boxes: Box[]) => (box: Box) => readonly Box[];

/** Returns a collision check that builds a search tree for each group that it searches, in each pass. */
function collisionCheck(things: readonly Thing[], buildTree: BuildTree): () => void {
  // Lives as long as the returned function, because a contact can only last or end if the previous
  // pass is remembered.
  const reports = new Reports();
  return () => {
    reports.beginPass();
    const boxesOfGroups: Box[][] = collisionGroups.map(() => []);
    // A thing whose `updateShape` returns false gets no box in this pass. It is then not found,
    // and `endPass` ends its contacts.
    for (const thing of things) if (thing.body.updateShape()) boxesOfGroups[thing.node.groupIndex]!.push(boxOf(thing));

    const searches = boxesOfGroups.map((boxes, group) => {
      // A tree is built only for a group that another one searches. Empty groups get a search that
      // finds nothing, since Flatbush can't be created for 0 items.
      const isSearched = groupsToCheck.some((others) => others.includes(group));
      return isSearched && boxes.length > 0 ? buildTree(boxes) : () => [];
    });

    // The trees only compare upright boxes, which may overlap though the shapes don't.
    // `areTouching` decides about each pair found.
    for (const [group, boxes] of boxesOfGroups.entries())
      for (const other of groupsToCheck[group]!)
        for (const box of boxes)
          for (const found of searches[other]!(box))
            if (areTouching(box.thing.body, found.thing.body)) reports.reportTouch(box.thing, found.thing);
    reports.endPass();
  };
}

function rbushCheck(things: readonly Thing[]): () => void {
  return collisionCheck(things, (boxes) => {
    const tree = new RBush<Box>();
    tree.load(boxes);
    return (box) => tree.search(box);
  });
}

function flatbushCheck(things: readonly Thing[]): () => void {
  return collisionCheck(things, (boxes) => {
    // Flatbush needs the number of boxes in advance, and `finish` before the first search. It
    // returns positions in the order of adding, which is why they can serve as indexes of `boxes`.
    const tree = new Flatbush(boxes.length);
    for (const { minX, minY, maxX, maxY } of boxes) tree.add(minX, minY, maxX, maxY);
    tree.finish();
    return ({ minX, minY, maxX, maxY }) => tree.search(minX, minY, maxX, maxY).map((i) => boxes[i]!);
  });
}

/** Uses the library's own shapes and collision tests. The upper 16 bits of `group` say what a collider is, the lower
 *  ones what it can touch. */
function detectCollisionsCheck(things: readonly Thing[]): () => void {
  const system = new System();
  const reports = new Reports();
  const bodies = things.map((thing) => {
    const { groupIndex } = thing.node;
    const own = collisionGroups[groupIndex]!;
    const touched = collidingPairs.filter((pair) => pair.includes(own)).map(([a, b]) => (a === own ? b : a));
    const touchedBits = touched.reduce((bits, name) => bits | (1 << collisionGroups.indexOf(name)), 0);
    // Example: group 2, which can touch groups 0 and 3, gets 4 in the upper half and 1 + 8 = 9 in
    // the lower one. With more than 16 groups the halves would overlap.
    const group = ((1 << groupIndex) << 16) | touchedBits;

    const { shape } = thing.body.collider;
    // Degrees become radians with the opposite sign: 90 gives about -1.57. The pass below must
    // convert in the same way, or things would jump at their first move.
    const angle = (-thing.node.rotation * Math.PI) / 180;
    const options = { group, userData: thing, isCentered: true, angle };
    return shape.kind === 'circle'
      ? system.createCircle(thing.node, shape.radius, options)
      : system.createBox(thing.node, shape.width, shape.height, options);
  });

  const updateNow = true;
  return () => {
    reports.beginPass();
    for (const [i, { node, speed }] of things.entries()) {
      if (speed.x === 0) continue;
      // The angle is set without an update, because `setPosition` follows and updates the body for
      // both changes at once.
      bodies[i]!.setAngle((-node.rotation * Math.PI) / 180, !updateNow);
      bodies[i]!.setPosition(node.x, node.y, updateNow);
    }
    // the library finds each pair twice, once from each side
    system.checkAll(({ a, b }) => {
      if (a.userData.id < b.userData.id) reports.reportTouch(a.userData, b.userData);
    });
    reports.endPass();
  };
}

export default async function collisions(): Promise<Row[]> {
  // The engine has to exist before `createThings`, which draws its random numbers from it and adds
  // nodes to its scene.
  createEngine({
    groups: collisionGroups,
    pairs: collidingPairs,
    seed: 7,
    headless: { windowSize: { x: 720, y: 1280 }, read: () => null, answer: () => null },
  });
  const things = createThings();
  engine.step(1 / 60);
  // All checks work on the same things and call the same listeners. `ours` must stay first, as the
  // medians below are taken apart by position.
  const checks = {
    ours: () => contacts.update(),
    rbush: rbushCheck(things),
    flatbush: flatbushCheck(things),
    'detect-collisions': detectCollisionsCheck(things),
  };
  const reported = Object.fromEntries(
    Object.entries(checks).map(([name, check]) => {
      check(); // after this pass, all contacts have begun; in the next one they last
      // Drops the reports of the first pass. Nothing moves between the two, so the second should
      // count just the contacts that last.
      reportCount = 0;
      check();
      return [name, reportCount];
    }),
  );
  if (new Set(Object.values(reported)).size > 1)
    console.warn('The libraries should report the same number of contacts, but they differ:', reported);

  const [ours, ...others] = medianTimes(Object.values(checks), 20, () => {
    moveThings(things);
    for (const { node } of things) node.worldMatrix();
  });
  // An index into `others`, which lacks `ours`; hence the `+ 1` when the name is looked up. If the
  // medians are 0.5, 0.4 and 0.9, `best` is 1 and the name is key 2, `flatbush`.
  const best = others.indexOf(Math.min(...others));
  return [
    {
      what: `collision check of ${MOVING} moving and ${FIXED} fixed colliders, ${reported.ours! / 2} pairs touching`,
      ours: ours!,
      unit: 'ms',
      other: { name: Object.keys(checks)[best + 1]!, value: others[best]! },
      aim: 'at most 0.3 ms, and no slower than the alternative',
    },
  ];
}
