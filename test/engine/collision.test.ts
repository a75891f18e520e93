/*
 * Places colliders in a scene, runs single ticks and compares the contact reports that arrive at
 * the nodes' components. Each body carries a listener that writes its own name, the event and the
 * other's name into a shared log, so one contact between two bodies gives two lines. The shape
 * tests only count these lines, while the report tests compare their text and order. The engine is
 * created anew before each test with fixed groups, in which a knife can touch an enemy but not a
 * wall.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { Collider, Component, engine, Node } from '../../src/engine';
import { createHeadlessEngine, stepTicks } from '../support/engine';

const log: string[] = [];

class Listener extends Component {
  override onContactEnter(other: Collider, own: Collider): void {
    log.push(`${own.name} enter ${other.name}`);
  }
  override onContactStay(other: Collider, own: Collider): void {
    log.push(`${own.name} stay ${other.name}`);
  }
  override onContactExit(other: Collider, own: Collider): void {
    log.push(`${own.name} exit ${other.name}`);
  }
}

const circle = (radius: number, x = 0, y = 0): Collider['shape'] => ({ kind: 'circle', offset: { x, y }, radius });
const box = (width: number, height: number, x = 0, y = 0): Collider['shape'] => ({
  kind: 'box',
  offset: { x, y },
  width,
  height,
});

/**
 * Collider and listener are in place before the node enters the scene, so the first tick already
 * sees the finished body. `look` can set any property of the node, such as position or scale.
 */
function body(name: string, group: string, shape: Collider['shape'], look: Partial<Node> = {}, parent?: Node): Node {
  const node = new Node(name);
  node.group = group;
  Object.assign(node, look);
  const collider = node.getOrAdd(Collider);
  collider.shape = shape;
  collider.name = name;
  node.getOrAdd(Listener);
  (parent ?? engine.scenes.root).add(node);
  return node;
}

/** Runs one tick and returns what the components reported in it. */
function tick(): string[] {
  // Clearing before the step drops whatever was reported between two ticks, so the tests prove
  // that reports come within the tick. The result is a copy because the same array is used again.
  log.length = 0;
  stepTicks(engine, 1);
  return [...log];
}

beforeEach(() => {
  createHeadlessEngine({
    groups: ['default', 'knife', 'enemy', 'wall'],
    pairs: [
      ['knife', 'enemy'],
      ['enemy', 'wall'],
    ],
  });
});

describe('collider shapes', () => {
  // The first body stands at the origin unless its look moves it. Near the corner, (8, 8) is 3 ×
  // √2 = 4.24 away from (5, 5), more than the radius 4. The box of 100 × 20, once upright, reaches
  // 50 up and 10 sideways, so a circle of radius 10 touches it at y 59 and x 20 but not at x 21.
  // The y axis points up, so a clockwise turn lowers the right end.
  it.each([
    ['circles whose edges just meet touch', circle(5), {}, circle(5), { x: 10 }, true],
    ['circles that are 0.01 apart do not touch', circle(5), {}, circle(5), { x: 10.01 }, false],
    ['a circle near the corner of a box does not touch it', box(10, 10), {}, circle(4), { x: 8, y: 8 }, false],
    ['a circle inside a box touches it', box(50, 50), {}, circle(1), { x: 9, y: 3 }, true],
    [
      'a box rotated by 90 degrees is as high as it was wide',
      box(100, 20),
      { rotation: 90 },
      circle(10),
      { y: 59 },
      true,
    ],
    [
      'a box rotated by 90 degrees is only as wide as it was high',
      box(100, 20),
      { rotation: 90 },
      circle(10),
      { x: 21 },
      false,
    ],
    [
      'a rotated box touches a circle whose edge it just meets',
      box(100, 20),
      { rotation: 90 },
      circle(10),
      { x: 20 },
      true,
    ],
    ['a box is rotated clockwise', box(80, 4), { rotation: 45 }, circle(2), { x: 20, y: -20 }, true],
    ['a box is not rotated counter-clockwise', box(80, 4), { rotation: 45 }, circle(2), { x: 20, y: 20 }, false],
    [
      'boxes that cross touch, even without a corner inside the other',
      box(40, 2),
      {},
      box(40, 2),
      { rotation: 90 },
      true,
    ],
    [
      'rotated boxes do not touch if only their bounds overlap',
      box(20, 20),
      { rotation: 45 },
      box(10, 10),
      { x: 15, y: 15 },
      false,
    ],
    ['the offset of a mirrored node is mirrored', box(10, 10, 30), { scaleX: -1 }, circle(1), { x: -30 }, true],
    [
      'a mirrored node does not touch where it would be unmirrored',
      box(10, 10, 30),
      { scaleX: -1 },
      circle(1),
      { x: 30 },
      false,
    ],
    [
      'an uneven scale makes a circle larger by the x scale',
      circle(10),
      { scaleX: 3, scaleY: 0.1 },
      circle(1),
      { y: 30 },
      true,
    ],
    ['a box without height touches nothing', box(100, 0), {}, circle(10), {}, false],
    ['a circle without radius touches nothing', circle(0), {}, box(100, 100), {}, false],
    ['a box that is scaled to 0 touches nothing', box(100, 100), { scaleX: 0 }, circle(10), {}, false],
  ])('%s', (_name, shape, look, other, otherLook, touches) => {
    body('a', 'knife', shape, look);
    body('b', 'enemy', other, otherLook);
    // Both listeners report the start of a contact, hence two lines or none.
    expect(tick()).toHaveLength(touches ? 2 : 0);
  });

  it('are rotated and stretched with their parents', () => {
    const parent = new Node();
    Object.assign(parent, { x: 100, scaleX: 3, scaleY: 1 });
    engine.scenes.root.add(parent);
    // A square standing on its corner, stretched to three times its width: its right corner is at 100 + 30 × √2.
    body('a', 'knife', box(20, 20), { rotation: 45 }, parent);
    // The probe's centre is 0.9 outside the corner and its radius is 1, so it just reaches it.
    const probe = body('b', 'enemy', circle(1), { x: 100 + 30 * Math.SQRT2 + 0.9 });
    expect(tick()).toHaveLength(2);
    // At x 125 the stretched square's edge is at a height of 14.14 × (1 − 25 / 42.43) = 5.81.
    // Measured at a right angle to the edge, y 8 is about 2.1 away and y 6 about 0.2, so only the
    // second is within the radius of 1.
    Object.assign(probe, { x: 125, y: 8 });
    expect(tick()).toEqual(['a exit b', 'b exit a']);
    Object.assign(probe, { x: 125, y: 6 });
    expect(tick()).toHaveLength(2);
  });
});

describe('contact reports', () => {
  it('tell both colliders once of the start, then in each tick, and once of the end', () => {
    body('a', 'knife', circle(5));
    const b = body('b', 'enemy', circle(5));
    const seen: string[] = [];
    for (let i = 0; i < 60; i++) seen.push(...tick());
    expect(seen.slice(0, 4)).toEqual(['a enter b', 'b enter a', 'a stay b', 'b stay a']);
    // The first of the 60 ticks reports the start, which leaves 59 reports of a lasting contact.
    expect(seen.filter((line) => line === 'a stay b')).toHaveLength(59);
    b.get(Collider)!.enabled = false;
    expect(tick()).toEqual(['a exit b', 'b exit a']);
    expect(tick()).toEqual([]);
    // Switching the collider on again begins a new contact, so 'enter' is reported and not 'stay'.
    b.get(Collider)!.enabled = true;
    expect(tick()).toEqual(['a enter b', 'b enter a']);
  });

  // Each change is made between two ticks and reported in the next one. A destroyed node no longer
  // hears of the end itself, so only 'a' reports it. A node that loses just its collider keeps its
  // listener and does hear of it.
  it.each<[string, (b: Node) => void, string[]]>([
    ['deactivated', (b) => Object.assign(b, { active: false }), ['a exit b', 'b exit a']],
    ['detached', (b) => b.detach(), ['a exit b', 'b exit a']],
    [
      'moved to a group that cannot touch the other',
      (b) => Object.assign(b, { group: 'wall' }),
      ['a exit b', 'b exit a'],
    ],
    ['left without its collider', (b) => b.removeComponent(b.get(Collider)!), ['a exit b', 'b exit a']],
    ['destroyed', (b) => b.destroy(), ['a exit b']],
    ['moved to (-10000, -10000)', (b) => Object.assign(b, { x: -10000, y: -10000 }), ['a exit b', 'b exit a']],
    [
      'detached and added again between two ticks',
      (b) => {
        // The bodies overlap before and after, but leaving the scene still ends the contact: the
        // same tick reports its end and then a new start.
        b.detach();
        engine.scenes.root.add(b);
      },
      ['a exit b', 'b exit a', 'a enter b', 'b enter a'],
    ],
  ])('tell the end of a contact when a node is %s', (_name, change, expected) => {
    body('a', 'knife', circle(5));
    const b = body('b', 'enemy', circle(5));
    tick();
    change(b);
    expect(tick()).toEqual(expected);
  });

  it('tell what has changed once contacts are switched on again', () => {
    const a = body('a', 'knife', circle(5));
    const lasting = body('lasting', 'enemy', circle(5));
    const ending = body('ending', 'enemy', circle(5));
    const beginning = body('beginning', 'enemy', circle(5), { x: 50 });
    tick();
    // While contacts are off nothing is reported, but the state of the last checked tick is kept.
    // The next check compares with it, so the moves made meanwhile show up as one end and one
    // start.
    engine.contacts.enabled = false;
    ending.x = 50;
    beginning.x = 0;
    expect(tick()).toEqual([]);
    engine.contacts.enabled = true;
    expect(tick().filter((line) => line.startsWith('a '))).toEqual([
      'a exit ending',
      'a stay lasting',
      'a enter beginning',
    ]);
    expect([a.isValid, lasting.isValid]).toEqual([true, true]);
  });

  it('leave out a node that an earlier report of the same tick has destroyed', () => {
    class Remover extends Component {
      override onContactEnter(other: Collider): void {
        // The enemy is destroyed while the reports of this tick are still being handed out. Its
        // own report and the one for 'second' must then be left out.
        other.node.destroy();
      }
    }
    body('first', 'knife', circle(5)).getOrAdd(Remover);
    body('second', 'knife', circle(5));
    body('enemy', 'enemy', circle(5));
    expect(tick()).toEqual(['first enter enemy']);
    // 'second' was never told of a start, so it gets no end either; 'first' gets exactly one.
    expect(tick()).toEqual(['first exit enemy']);
    expect(tick()).toEqual([]);
  });
});
