/*
 * Checks when timers and actions run and where they leave a node, on a headless engine that is
 * stepped by hand at 60 ticks a second. Each test builds its own engine, hangs nodes under the
 * root scene and starts timers on a component or actions on a node. Tests that care about the
 * exact tick step through `run` of `recordTicks`, since ticks stepped in another way would not be
 * counted; the others step directly and look at the node.
 */
import { expect, test, vi } from 'vitest';
import { act, Component, type Engine, Node } from '../../src/engine';
import { createHeadlessEngine, stepTicks } from '../support/engine';

/**
 * Timers belong to a component, so tests that need nothing else from it use this empty one as
 * their owner.
 */
class Plain extends Component {}

function put(engine: Engine): Node {
  const node = new Node();
  engine.scenes.root.add(node);
  return node;
}

/** Counts ticks from 1. `at` has, for each name, the ticks in which the function from `note(name)` was called. */
function recordTicks(engine: Engine) {
  const at: Record<string, number[]> = {};
  let tick = 0;
  return {
    at,
    // The tick is read when the returned function is called, not when `note` is, so one recorder
    // can serve callbacks that fire much later.
    note: (name: string) => () => {
      at[name] ??= [];
      at[name].push(tick);
    },
    run(count: number) {
      for (let i = 0; i < count; i++) {
        // Counting before the step gives callbacks of the first step the number 1, and stepping
        // singly keeps the number right for each callback.
        tick++;
        stepTicks(engine, 1);
      }
    },
  };
}

test('slow motion slows timers, but not those of 0 seconds and not the wall clock', () => {
  const engine = createHeadlessEngine();
  engine.timeScale = 0.02;
  const { at, note, run } = recordTicks(engine);
  const owner = put(engine).getOrAdd(Plain);
  owner.after(1, note('second'));
  owner.after(0, note('next'));
  engine.clock.after(500, note('wall'));
  run(3001);
  // At a time scale of 0.02 one second takes 60 / 0.02 = 3000 ticks, while 500 ms of wall clock
  // remain 30 ticks.
  expect(at).toEqual({ second: [3000], next: [1], wall: [30] });
});

test("timers fire in the order in which they are due, at most once a tick, and don't drift", () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  const owner = put(engine).getOrAdd(Plain);
  const order: string[] = [];
  owner.after(0.015, () => order.push('late'));
  owner.after(0.005, () => order.push('early'));
  owner.every(0.025, note('25 ms'));
  owner.every(0.001, note('1 ms'), 3);
  owner.every(0.1, note('first'), 2, 0);
  run(7);
  expect(order).toEqual(['early', 'late']);
  // 25 ms are 1.5 ticks, so the due times 1.5, 3, 4.5 and 6 fall into ticks 2, 3, 5 and 6. The 1
  // ms timer is overdue at once but fires once a tick until its limit of 3. The last one starts
  // with a delay of 0, and its second call is due at 0.1 s, which is tick 6.
  expect(at).toEqual({ '25 ms': [2, 3, 5, 6], '1 ms': [1, 2, 3], first: [1, 6] });
});

test('a timer can stop another timer that is due in the same tick', () => {
  const engine = createHeadlessEngine();
  const owner = put(engine).getOrAdd(Plain);
  const second = vi.fn();
  // `timer` is assigned on the next line, which is early enough because the callback first runs in
  // a later step.
  owner.after(0, () => timer.stop());
  const timer = owner.after(0, second);
  stepTicks(engine, 3);
  expect(second).not.toHaveBeenCalled();
});

test('time that one step of an action leaves over counts for the next one: ten waits of 0.021 s end in tick 13', () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  // Ten waits make 0.21 s, or 12.6 ticks, hence tick 13. If each wait began on a fresh tick, it
  // would take 2 ticks and the end would come in tick 20.
  put(engine).run(...Array.from({ length: 10 }, () => act.wait(0.021)), note('end'));
  put(engine).run(act.repeat(10, act.wait(0.021)), note('repeated'));
  run(20);
  expect(at).toEqual({ end: [13], repeated: [13] });
});

test('a press effect that is started again before its end still returns to the original scale', () => {
  const engine = createHeadlessEngine();
  const node = put(engine);
  const press = () => act.sequence(act.scaleBy(5 * 0.0333, 0.8), act.scaleBy(5 * 0.0333, 1.25));
  node.run(press());
  stepTicks(engine, 5);
  // The second press starts while the first is still shrinking the node. By tick 15 the second has
  // finished shrinking, and by tick 25 both are over; as 0.8 * 1.25 = 1, each press cancels itself
  // out.
  node.run(press());
  stepTicks(engine, 10);
  expect(node.scaleX).toBeLessThan(0.95);
  stepTicks(engine, 10);
  expect(node.scaleX).toBeCloseTo(1, 6);
  expect(node.actions).toHaveLength(0);
});

test.each([
  ['moveBy', 550],
  ['moveTo', 100],
] as const)('%s 100 ends at x = %d if the node is put at x = 500 half-way', (kind, end) => {
  const engine = createHeadlessEngine();
  const node = put(engine);
  node.run(act[kind](1, 100, 0));
  stepTicks(engine, 30);
  // The jump tells the two kinds apart: `moveBy` adds its remaining 50 to 500, while `moveTo`
  // still arrives at 100.
  node.x = 500;
  stepTicks(engine, 30);
  expect(node.x).toBeCloseTo(end, 6);
});

// From 130 to -130 the short way is +100 degrees, so half-way is 180. From 725, which is 5 degrees
// past two full turns, it is -5 to reach 0. For a half turn both ways are equally long, and the
// sign of the target decides.
test.each([
  [130, -130, 180],
  [0, 180, 90],
  [0, -180, -90],
  [350, 10, 360],
  [725, 0, 722.5],
])('rotateTo turns in the shorter direction: from %d to %d degrees it passes %d', (from, to, half) => {
  const engine = createHeadlessEngine();
  const node = put(engine);
  node.rotation = from;
  node.run(act.rotateTo(1, to));
  stepTicks(engine, 30);
  expect(node.rotation).toBeCloseTo(half, 6);
  stepTicks(engine, 30);
  // The end must be the target as given: the turn from 130 passes 180 on its way towards 230, yet
  // the node ends with -130.
  expect(node.rotation).toBe(to);
});

test('easeOut moves a node by its curve and ends exactly at the target', () => {
  const engine = createHeadlessEngine();
  const [whole, split] = [put(engine), put(engine)];
  whole.run(act.easeOut(4, act.moveTo(1, 100, 0)));
  split.run(act.easeOut(4, act.sequence(act.moveBy(0.5, 50, 0), act.moveBy(0.5, 50, 0))));
  stepTicks(engine, 30);
  // Half-way the curve gives 0.5 to the power of 1/4, about 0.8409. The split movement must get
  // there too, although that point already lies in its second part.
  for (const { x } of [whole, split]) expect(x).toBeCloseTo(84.09, 2);
  stepTicks(engine, 30);
  expect(whole.x).toBe(100);
  expect(split.x).toBeCloseTo(100, 6);
});

test('actions and timers pause while their node is inactive, but its events still work', () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  const node = put(engine);
  node.getOrAdd(Plain).after(1, note('timer'));
  node.run(act.wait(1), note('action'));
  node.events<{ ping: [] }>().on('ping', note('ping'), node);
  run(20);
  node.active = false;
  run(60);
  node.emitUntyped('ping');
  node.active = true;
  run(60);
  // 20 ticks pass before the pause and 60 during it, so the remaining 40 of the second end in tick
  // 120. The event is sent between ticks 80 and 81 and is recorded as 80.
  expect(at).toEqual({ timer: [120], action: [120], ping: [80] });
});

test('an action that deactivates its own node goes on with its next step once the node is active again', () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  const node = put(engine);
  node.run(act.set({ active: false }), note('woken'));
  node.run(act.wait(0.01), act.set({ active: false }));
  run(5);
  node.active = true;
  run(1);
  expect(at).toEqual({ woken: [6] });
  // The second action also switches the node off, and actions of an inactive node stand still, so
  // the node is made active once more before the list is checked.
  node.active = true;
  run(1);
  expect(node.actions).toHaveLength(0);
});

test('timers and actions count their time from the tick after the one that started them', () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  class Maker extends Component {
    private made = false;
    override update(): void {
      // `update` is called every tick, and without this guard each tick would start new timers and
      // actions.
      if (this.made) return;
      this.made = true;
      this.after(0, note('after 0'));
      this.after(0.1, note('timer'));
      this.node.run(note('instant'));
      this.node.run(act.wait(0.1), note('action'));
    }
  }
  put(engine).getOrAdd(Maker);
  run(10);
  // Everything starts in tick 1. The 6 ticks of 0.1 s are counted from tick 2 and end in tick 7,
  // but a step without a duration still runs in tick 1.
  expect(at).toEqual({ 'after 0': [2], timer: [7], instant: [1], action: [7] });
});

test('a step of an action can stop all actions of its node, start new ones, or destroy the node', () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  const node = put(engine);
  const restart = () => {
    // This also stops the action that is calling it and the tagged one that was due later in the
    // same tick, so neither 'never' nor 'stopped' is recorded. The action started next waits for
    // tick 2.
    node.stop();
    node.run(note('new'));
  };
  node.run(restart, note('never'));
  node.runTagged(3, note('stopped'));
  const dying = put(engine);
  dying.run(act.destroySelf, note('never'));
  run(4);
  expect(at).toEqual({ new: [2] });
  expect(dying.isValid).toBe(false);
});

test('actions can be stopped by tag and paused, and `forever` repeats steps without a duration once a tick', () => {
  const engine = createHeadlessEngine();
  const node = put(engine);
  const rounds = vi.fn();
  // A round without a duration uses up no time, so it has to be limited to one a tick or it would
  // repeat endlessly within the first.
  node.runTagged(1, act.forever(rounds));
  node.runTagged(2, act.moveBy(1, 60, 0));
  stepTicks(engine, 10);
  expect(rounds).toHaveBeenCalledTimes(10);
  node.stop(1);
  node.pauseActions();
  stepTicks(engine, 10);
  expect(node.x).toBeCloseTo(10);
  node.resumeActions();
  stepTicks(engine, 50);
  expect(node.x).toBeCloseTo(60);
  expect(rounds).toHaveBeenCalledTimes(10);
});

test('`together` lasts as long as its longest part, and the time that this part leaves over counts for the next step', () => {
  const engine = createHeadlessEngine();
  const { at, note, run } = recordTicks(engine);
  const node = put(engine);
  node.run(
    act.together(act.moveBy(0.025, 10, 0), act.fadeTo(0.04, 0), act.tintTo(0.01, { r: 0, g: 300, b: 9.6 })),
    act.wait(0.01),
    act.set({ scaleX: 3, active: true }),
    note('end'),
  );
  run(4);
  // The longest part takes 0.04 s and the wait 0.01 s, together exactly 3 ticks. Without the
  // carried time the wait would only begin in tick 4.
  expect(at).toEqual({ end: [3] });
  // Colour parts are limited to 255 and rounded, so 300 becomes 255 and 9.6 becomes 10.
  expect([node.x, node.opacity, node.color, node.scaleX]).toEqual([10, 0, { r: 0, g: 255, b: 10 }, 3]);
});

test('detaching a node ends its own actions and pauses those of its children', () => {
  const engine = createHeadlessEngine();
  const node = put(engine);
  const inner = new Node();
  node.add(inner);
  for (const n of [node, inner]) n.run(act.moveBy(1, 60, 0));
  stepTicks(engine, 10);
  node.detach();
  stepTicks(engine, 10);
  engine.scenes.root.add(node);
  stepTicks(engine, 50);
  // Both had moved 10 when the node was detached. The node stays there because its action is gone,
  // while the child covers its remaining 50 after the return.
  expect([node.x, inner.x]).toEqual([expect.closeTo(10), expect.closeTo(60)]);
});

test("eased movements that are repeated many times don't drift", () => {
  const engine = createHeadlessEngine();
  const node = put(engine);
  node.run(act.forever(act.easeOut(2, act.moveBy(0.4, 50, 0)), act.moveBy(0.4, -50, 0)));
  // One round of 0.8 s is 48 ticks, so this is 100 rounds, enough for a small error in each to add
  // up visibly.
  stepTicks(engine, 48 * 100);
  expect(node.x).toBeCloseTo(0);
});
