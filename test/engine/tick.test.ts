/*
 * Checks how time is divided into frames and ticks, and what happens within a tick. The first
 * tests feed `Pace.planFrame` with made-up callback times in milliseconds; it answers null if the
 * callback should show nothing, or else the seconds and the number of ticks of the frame. A `Pace`
 * learns the rate of the screen from earlier callbacks, which is why several tests skip the first
 * seconds. The later tests run a headless engine and check the order of work, the time that
 * updates and timers get, and how errors, a hidden page and random numbers are handled.
 */
import { expect, test, vi } from 'vitest';
import { act, Collider, Component, Node, registerComponent, Skeleton, type TouchEvents } from '../../src/engine';
import { Pace } from '../../src/engine/time/pace';
import { createHeadlessEngine, stepTicks } from '../support/engine';

const sum = (values: number[]) => values.reduce((all, value) => all + value, 0);

// From 120 Hz on, every second callback shows a frame, so 175 Hz gives 875 frames in 10 seconds;
// slower screens use every callback. Ticks stay at 60 per second, except at 25 Hz, where two ticks
// for each of the 250 frames give just 500.
test.each([
  [175, 600, 875],
  [165, 600, 825],
  [144, 600, 720],
  [120, 600, 600],
  [90, 600, 900],
  [75, 600, 750],
  [61, 600, 610],
  [60, 600, 600],
  [50, 600, 500],
  [45, 600, 450],
  [36, 600, 360],
  [30, 600, 300],
  [25, 500, 250],
])('10 seconds on a %i Hz screen bring %i ticks and %i evenly spaced frames', (hz, ticks, pictures) => {
  // by how many milliseconds callbacks may come early or late
  for (const off of [0, hz === 175 ? 1 : 2]) {
    const pace = new Pace();
    const shown: { callback: number; seconds: number; ticks: number }[] = [];
    // the first two seconds don't count: until then the rate of a fast screen is not known
    for (let callback = 0; callback < 12 * hz; callback++) {
      // The sine of a square jumps about irregularly but is the same in each run, so a failure can
      // be repeated.
      const due = pace.planFrame((callback * 1000) / hz + off * Math.sin(callback * callback));
      if (due && callback >= 2 * hz) shown.push({ callback, ...due });
    }
    const made = sum(shown.map((one) => one.ticks));
    expect(Math.abs(made - ticks)).toBeLessThanOrEqual(1);
    expect(Math.abs(shown.length - pictures)).toBeLessThanOrEqual(1);
    // Even spacing means that the distance between neighbouring frames, counted in callbacks, has
    // a single value. `slice(1)` shifts the list, so `shown[i]` is the frame before.
    expect(new Set(shown.slice(1).map(({ callback }, i) => callback - shown[i]!.callback)).size).toBe(1);
    expect(sum(shown.map((one) => (one.ticks ? one.seconds : 0)))).toBeCloseTo(10, 1);
    // a frame without a tick is never followed by a frame with two
    expect(sum(shown.map((one) => Math.abs(one.ticks - 1)))).toBe(Math.abs(made - shown.length));
  }
});

test('a 120 Hz screen shows no more than 60 frames per second when slow ticks keep callbacks away', () => {
  const pace = new Pace();
  // Each 15th callback is withheld: `planFrame` isn't called for it, and the entry is `false`. The
  // 1200 entries that count are 10 seconds.
  const shown = Array.from({ length: 1440 }, (_, i) => i % 15 !== 14 && pace.planFrame((i * 1000) / 120));
  // the first two seconds don't count: until then the rate of a fast screen is not known
  expect(shown.slice(240).filter((due) => due).length).toBeLessThanOrEqual(600);
});

test.each([
  [120, 3, 0],
  [144, 3, 0],
  [175, 3, 0],
  [120, 9, 2],
])('a %i Hz screen shows evenly spaced frames though %i of 10 take too long from second %i on', (hz, late, from) => {
  const pace = new Pace();
  const shown: number[] = [];
  for (let callback = 0; callback < 14 * hz; callback++) {
    if (!pace.planFrame((callback * 1000) / hz)) continue;
    shown.push(callback);
    // the next callback is left out, as after a tick that takes too long
    if (callback >= from * hz && shown.length % 10 < late) callback++;
  }
  const known = shown.filter((callback) => callback >= 4 * hz);
  expect(new Set(known.slice(1).map((callback, i) => callback - known[i]!))).toEqual(new Set([2]));
});

test.each([
  [240, 100],
  [165, 90],
])('a screen that changes from %i to %i Hz shows a frame for each callback after 3 seconds', (before, hz) => {
  const pace = new Pace();
  // The old rate runs for two seconds at negative times, so the new series can begin at 0 without
  // a gap.
  for (let callback = -2 * before; callback < 0; callback++) pace.planFrame((callback * 1000) / before);
  const shown = Array.from({ length: 5 * hz }, (_, i) => pace.planFrame((i * 1000) / hz));
  expect(shown.slice(3 * hz)).not.toContain(null);
});

test.each([
  [165, 10],
  [120, 2],
])('a %i Hz screen keeps its frame rate though one callback in %i gets the time of the callback before', (hz, nth) => {
  const pace = new Pace();
  // With `nth` = 10, callback 9 is given the time of callback 8; with `nth` = 2 the times come in
  // pairs: 0, 0, 2, 2. Such a repeated time must not be taken for a faster screen.
  const told = (i: number) => (i % nth === nth - 1 ? i - 1 : i);
  const shown = Array.from({ length: 12 * hz }, (_, i) => pace.planFrame((told(i) * 1000) / hz));
  expect(shown.slice(2 * hz).filter((due) => due)).toHaveLength(5 * hz);
});

test('60 Hz callbacks that come up to 3 ms early or late bring one tick each, whenever the first one came', () => {
  for (let first = 0; first < 16; first++) {
    const pace = new Pace();
    // The first callback comes 0 to 15 ms before time 0, which tries nearly all positions within
    // one 60 Hz interval of about 16.7 ms.
    pace.planFrame(-first);
    const ticks = Array.from(
      { length: 1200 },
      (_, i) => pace.planFrame(((i + 1) * 1000) / 60 + 3 * Math.sin(i * i))?.ticks,
    );
    expect(new Set(ticks.slice(600))).toEqual(new Set([1]));
  }
});

test('a second has about 60 ticks even right after a hitch or a change of the screen rate, but only 40 at 20 Hz', () => {
  const pace = new Pace();
  let now = 0;
  // Continues on the same clock from call to call, so the rates follow each other without a break.
  // A callback that shows nothing counts as 0 ticks.
  const ticksAt = (hz: number, seconds: number) => {
    const due = Array.from({ length: hz * seconds }, (_, i) => pace.planFrame(now + ((i + 1) * 1000) / hz)?.ticks ?? 0);
    now += seconds * 1000;
    return sum(due);
  };
  // at 20 Hz a frame should have three ticks but has two; the next 60 frames make up for only two lost ticks
  expect([60, 45, 60, 120, 60, 20, 60].map((hz) => ticksAt(hz, 1))).toEqual([60, 60, 60, 60, 60, 40, 62]);
  // A gap of two seconds must not be made up for: the next second again has 60 ticks.
  now += 2000;
  expect(ticksAt(60, 1)).toBe(60);
});

test('the first tick after a pause lasts 1/60 s, however long the pause was', () => {
  const pace = new Pace();
  pace.planFrame(0);
  pace.forgetLastCallback();
  expect(pace.planFrame(60_000)).toEqual({ seconds: 1 / 60, ticks: 1 });
});

test('a tick calls touches, loaded assets, hooks, timers, actions, skeletons and contacts in a fixed order', () => {
  const engine = createHeadlessEngine({ groups: ['a', 'b'], pairs: [['a', 'b']], files: { 'resources/x.json': {} } });
  const log: string[] = [];
  // Makes a callback that logs one word and ignores its arguments, so it fits hooks, timers,
  // actions and listeners alike.
  const note = (word: string) => () => void log.push(word);
  class World extends Component {
    static override order = -1;
    override update = note('world');
  }
  class Other extends Component {
    override start = note('start');
    override update = note('update');
    override lateUpdate = note('late');
    override onContactEnter = note('contact');
  }
  class Doomed extends Component {
    override onDestroy = note('destroyed');
  }
  const put = (group: string) => {
    const node = new Node(group);
    node.group = group;
    engine.scenes.root.add(node);
    return node;
  };
  const [a, b, doomed] = [put('a'), put('b'), put('b')];
  doomed.getOrAdd(Doomed);
  const skeleton = b.getOrAdd(Skeleton);
  skeleton.onComplete(note('skeleton'), b);
  skeleton.play('x'); // without data, an animation ends after a second
  // One tick short of the second, so the skeleton's end falls into the tick under test. The
  // colliders are added only after this, so that their first contact falls into it too.
  stepTicks(engine, 59);

  for (const node of [a, b]) node.getOrAdd(Collider).shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: 10 };
  a.run(note('action'));
  a.getOrAdd(Other).after(0, note('timer'));
  a.getOrAdd(World);
  doomed.destroy();
  engine.assets.load('json', 'x', note('loaded'));
  Object.assign(a, { width: 20, height: 20 });
  a.events<TouchEvents>().on('touchStart', note('touch'), a);
  engine.touch('start', 1, 0, 0);
  stepTicks(engine, 1);
  // `World` was added after `Other` but updates before it, because its `order` is -1; still,
  // `start` comes before both updates. `doomed` was destroyed before the tick, yet its `onDestroy`
  // comes last.
  expect(log.join(' ')).toBe('touch loaded start world update timer action skeleton late contact destroyed');
});

test('after a hitch, update gets the whole time, but timers and actions only that of one ordinary tick', () => {
  const engine = createHeadlessEngine();
  const node = new Node();
  engine.scenes.root.add(node);
  const times: number[] = [];
  class A extends Component {
    override update(dt: number): void {
      times.push(dt);
    }
  }
  const fired = vi.fn();
  node.getOrAdd(A).after(1, fired);
  // This step counts as one ordinary tick for the timer. With the 58 after it that makes 59, so
  // the timer of one second fires at the next tick; had the 0.5 s counted, it would have fired
  // long before.
  engine.step(0.5);
  expect(times).toEqual([0.5]);
  stepTicks(engine, 58);
  expect(fired).not.toHaveBeenCalled();
  stepTicks(engine, 1);
  expect(fired).toHaveBeenCalledOnce();
});

test('two ticks of one frame share its time, and the second is left out if the first one hides the game', () => {
  const engine = createHeadlessEngine();
  const log: unknown[] = [];
  class A extends Component {
    override update(dt: number): void {
      log.push(dt);
      // The first picture ends the first step, so from the second step on the first update hides
      // the game. The second tick is then skipped, but the picture is still drawn.
      if (log.includes('picture')) engine.app.setHidden(true);
    }
  }
  engine.scenes.root.getOrAdd(A);
  engine.draw = () => void log.push('picture');
  engine.step(0.04, 2);
  expect(log).toEqual([0.02, 0.02, 'picture']);
  engine.step(0.04, 2);
  expect(log.slice(3)).toEqual([0.02, 'picture']);
});

test('a component that throws in every update is logged once, and the other components go on', () => {
  const engine = createHeadlessEngine();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  class Broken extends Component {
    override update(): void {
      throw new Error('broken');
    }
  }
  const updated = vi.fn();
  class Sound extends Component {
    override update = updated;
  }
  registerComponent('Broken', Broken);
  const node = new Node('bad');
  engine.scenes.root.add(node);
  node.getOrAdd(Broken);
  node.getOrAdd(Sound);
  stepTicks(engine, 10);
  expect(updated).toHaveBeenCalledTimes(10);
  // `Broken` throws in each of the 10 ticks, but only the first error is written, with the method
  // and the path of the node, so the console isn't flooded.
  expect(error).toHaveBeenCalledOnce();
  expect(String(error.mock.calls[0]![0])).toContain('Broken.update failed (scene/bad)');
  error.mockRestore();
});

test('two runs with the same random seed give the same node tree', () => {
  const run = () => {
    const engine = createHeadlessEngine({ seed: 7 });
    class Wanderer extends Component {
      override start(): void {
        // Each move lasts 0.5 s and a new one starts every 0.1 s, so several overlap. The random
        // numbers are thus drawn in an order that depends on timers and nodes, and any change of
        // that order alters the tree.
        this.every(0.1, () => this.node.run(act.moveBy(0.5, engine.random() * 100 - 50, engine.random() * 100 - 50)));
        this.every(1, () => {
          const child = new Node(`born ${Math.floor(engine.random() * 1000)}`);
          this.node.add(child, { z: Math.floor(engine.random() * 3) });
          if (engine.random() < 0.5) this.node.children[0]!.destroy();
        });
      }
    }
    for (let i = 0; i < 20; i++) {
      const node = new Node(`n${i}`);
      engine.scenes.root.add(node);
      node.getOrAdd(Wanderer);
    }
    stepTicks(engine, 600);
    return engine.dump();
  };
  const first = run();
  // Without this check, two runs that create next to nothing would pass as equal.
  expect(first.split('\n').length).toBeGreaterThan(50);
  expect(run()).toBe(first);
});
