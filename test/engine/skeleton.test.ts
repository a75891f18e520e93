/*
 * Checks how a skeleton component plays animations, reports their events and ends, and computes
 * the poses of bones and slots. Before each test a new headless engine gets one node with a
 * skeleton; the animation data are loaded but not assigned, so a test decides itself when
 * `skeleton.data` is set. Two listeners write events and ends into the shared `log`, and `step`
 * advances the engine and returns what was logged meanwhile. Durations are counted in ticks of
 * 1/60 s, and poses are read directly through `bonePosition` and `slots`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { engine, Node, type Rig, Skeleton } from '../../src/engine';
import type { SkeletonFile } from '../../src/engine/view/skeleton/format';
import { createHeadlessEngine, stepTicks } from '../support/engine';

/**
 * In the set-up pose `hand` is at (10, -20): y points up and a positive rotation turns clockwise,
 * so the arm, turned by 90, carries the hand 20 units down from x = 10. `red` has a picture for
 * `back` only, so `hand` has to come from the default skin.
 */
const lamp: SkeletonFile = {
  atlas: 'images/lamp',
  bones: [
    { name: 'foot' },
    { name: 'arm', parent: 'foot', x: 10, rotation: 90 },
    { name: 'hand', parent: 'arm', x: 20 },
  ],
  slots: [
    { name: 'back', bone: 'foot', picture: 'a' },
    { name: 'hand', bone: 'hand', picture: 'open' },
  ],
  skins: {
    default: {
      back: { a: { frame: 'back1' } },
      hand: { open: { frame: 'open', x: 5 }, fist: { frame: 'fist', rotation: 90 } },
    },
    red: { back: { a: { frame: 'back2' } } },
  },
  animations: {
    still: { seconds: 0.5 },
    loop: { seconds: 1, events: [{ at: 0.5, name: 'half' }] },
    hit: {
      seconds: 0.5,
      bones: {
        arm: {
          rotate: [
            { at: 0, by: 0, curve: [0.5, 0, 0.5, 1] },
            { at: 0.5, by: -90 },
          ],
          scale: [
            { at: 0.3, x: 1, y: 1 },
            { at: 0.4, x: 2, y: 1 },
          ],
        },
        foot: {
          move: [
            { at: 0, x: 0, y: 0 },
            { at: 0.5, x: 5, y: 0 },
          ],
        },
      },
      slots: {
        hand: {
          picture: [{ at: 0.25, name: 'fist' }],
          opacity: [
            { at: 0, opacity: 0 },
            { at: 0.5, opacity: 255 },
          ],
          color: [{ at: 0, color: { r: 255, g: 128, b: 0 } }],
        },
      },
      events: [
        { at: 0, name: 'start' },
        { at: 0.3, name: 'hurt' },
        { at: 0.5, name: 'last' },
      ],
    },
  },
};

const cell = { x: 0, y: 0, w: 10, h: 10 };
/**
 * Assets are asked for without `resources/` and `.json`: `skel/lamp/lamp` leads to the first
 * entry, and the `atlas` in it names the second.
 */
const files: Record<string, unknown> = {
  'resources/skel/lamp/lamp.json': lamp,
  'resources/images/lamp.json': {
    frames: {
      back1: { frame: cell },
      back2: { frame: cell },
      open: { frame: cell },
      // The image's empty margins, 2 pixels on the left and 4 at the top, are cut off.
      fist: { frame: cell, sourceSize: { w: 12, h: 14 }, spriteSourceSize: { x: 2, y: 4 } },
    },
    meta: { image: 'lamp.webp', size: { w: 10, h: 10 } },
  },
};

let log: string[];
let skeleton: Skeleton;
let data: Rig;

/**
 * The log is emptied first, so the result holds just what these ticks added. It is a copy, because
 * the next call clears the same array.
 */
function step(count: number): string[] {
  log.length = 0;
  stepTicks(engine, count);
  return [...log];
}

beforeEach(() => {
  createHeadlessEngine({ files });
  log = [];
  const node = new Node('lamp');
  engine.scenes.root.add(node);
  skeleton = node.getOrAdd(Skeleton);
  skeleton.onEvent((event, animation) => log.push(`${animation}: ${event}`), node);
  skeleton.onComplete((animation) => log.push(`${animation} ends`), node);
  engine.assets.load('skeleton', 'skel/lamp/lamp', (_error, loaded) => {
    if (loaded) data = loaded;
  });
  // The load callback runs during this tick, so `data` is filled before the test begins.
  stepTicks(engine, 1);
});

describe('a skeleton animation', () => {
  it('ends after a second if it is missing, or each second if it loops', () => {
    skeleton.play('x');
    expect(step(59)).toEqual([]);
    expect(step(1)).toEqual(['x ends']);
    expect(step(200)).toEqual([]);
    skeleton.loop('x');
    expect(step(180)).toEqual(['x ends', 'x ends', 'x ends']);
    skeleton.data = data;
    // The spy keeps the expected warning out of the test output and counts it. An unknown name
    // still takes its full second, so a caller that waits for the end is told.
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
    skeleton.play('no such animation');
    expect(warned).toHaveBeenCalledOnce();
    warned.mockRestore();
    expect(step(60)).toEqual(['no such animation ends']);
  });

  it('ends in time though its data arrive after its start, but shows the set-up pose', () => {
    skeleton.play('hit');
    step(30);
    skeleton.data = data;
    // In the data `hit` lasts 0.5 s, yet the end comes at tick 60: the second chosen when there
    // were no data still counts. `open` instead of `fist` shows that no keyframe of `hit` was
    // applied.
    expect(step(30)).toEqual(['hit ends']);
    expect(skeleton.slots().map((slot) => slot.frame?.name)).toEqual(['back1', 'open']);
  });

  it('reports each event and its end once per loop', () => {
    skeleton.data = data;
    skeleton.loop('loop');
    expect(step(180)).toEqual(Array(3).fill(['loop: half', 'loop ends']).flat());
    skeleton.queueLoop('still'); // never begins, because `play` empties the queue
    skeleton.play('hit');
    // Keys at both ends of the animation count: `start` at 0 is reported, and `last` at 0.5 comes
    // just before the end itself. 90 ticks are three times the length of `hit`, so a repeated
    // report would show up.
    expect(step(90)).toEqual(['hit: start', 'hit: hurt', 'hit: last', 'hit ends']);
    skeleton.speed = 2;
    skeleton.play('hit');
    expect(step(15)).toHaveLength(4);
  });

  it('can be started by a listener, and reports no end if another one replaces it', () => {
    skeleton.data = data;
    // This listener replaces `hit` while `hit` is reporting its events. `last` and the end of
    // `hit` are then dropped, and `still` ends 0.5 s after the event at 0.3 s, well within the 60
    // ticks.
    skeleton.onEvent((event) => event === 'hurt' && skeleton.play('still'), skeleton);
    skeleton.play('hit');
    expect(step(60)).toEqual(['hit: start', 'hit: hurt', 'still ends']);
    skeleton.loop('still');
    skeleton.queueLoop('loop');
    // The queued loop takes over when the running one reaches its end: `still` ends at tick 30,
    // then `loop` reports at ticks 60, 90, 120 and 150.
    expect(step(150)).toEqual(['still ends', 'loop: half', 'loop ends', 'loop: half', 'loop ends']);
    skeleton.play('still');
    step(5);
    skeleton.node.destroy();
    expect(step(60)).toEqual([]);
  });

  it('lets listeners read the bones as they are at the end of a loop, and then goes on', () => {
    skeleton.data = data;
    const seen: number[] = [];
    skeleton.onComplete(() => seen.push(skeleton.bonePosition('foot')!.x), skeleton);
    skeleton.loop('hit');
    // 30 ticks finish the first loop and 3 begin the next. The listener must still see the foot at
    // 5; afterwards 0.05 of 0.5 s have passed, which gives 5 * 0.1 = 0.5.
    step(33);
    expect(seen).toEqual([5]);
    expect(skeleton.bonePosition('foot')!.x).toBeCloseTo(0.5);
  });

  it('pauses while its node is inactive', () => {
    skeleton.data = data;
    skeleton.play('loop');
    // The event `half` falls into these ticks, whose log is discarded. The 100 inactive ticks must
    // not count, so the end comes after 30 + 29 + 1 active ones.
    step(30);
    skeleton.node.active = false;
    expect(step(100)).toEqual([]);
    skeleton.node.active = true;
    expect(step(29)).toEqual([]);
    expect(step(1)).toEqual(['loop ends']);
  });
});

describe('a skeleton pose', () => {
  const positionOf = (name: string) => {
    const { x, y } = skeleton.bonePosition(name)!;
    // Adding 0 turns -0 into 0, because `toEqual` tells the two apart.
    return [x, y].map((n) => Math.round(n * 100) / 100 + 0);
  };

  it('follows the keyframes, and stays as it is after the end of the animation', () => {
    expect(skeleton.bonePosition('hand')).toBeNull();
    skeleton.data = data;
    expect(positionOf('hand')).toEqual([10, -20]);
    skeleton.play('hit');
    step(15);
    // Half of the time has passed: the arm points 45 degrees down, and the foot has moved by 2.5.
    expect(positionOf('hand')).toEqual([26.64, -14.14]);
    expect(skeleton.slots().map((slot) => slot.frame?.name)).toEqual(['back1', 'fist']);
    step(60);
    // The foot is at 5, the arm starts 10 further right, and the hand's distance of 20 is
    // stretched by 2: 5 + 10 + 40 = 55.
    expect(positionOf('hand')).toEqual([55, 0]);
    const [, hand] = skeleton.slots();
    expect([hand!.tint.toString(16), hand!.alpha]).toEqual(['ff8000', 1]);
    // Without its margins the fist's centre is 1 further right and 2 lower; it is turned by 90 and stretched by 2.
    expect([hand!.x, hand!.y]).toEqual([expect.closeTo(55 - 2 * 2), expect.closeTo(-1)]);
    expect(skeleton.bonePosition('nose')).toBeNull();
    skeleton.play('still');
    expect(positionOf('hand')).toEqual([10, -20]);
    expect(skeleton.slots()[1]!.alpha).toBe(1);
  });

  it('fades from one animation to the next if a fade was set for the two', () => {
    skeleton.data = data;
    skeleton.setFadeSeconds('hit', 'still', 0.4);
    skeleton.play('hit');
    step(40);
    skeleton.play('still');
    // The fade starts from the pose that the finished `hit` has kept. 0.4 s are 24 ticks, so after
    // 12 of them half of the foot's 5 units is left.
    expect(positionOf('foot')).toEqual([5, 0]);
    step(12);
    expect(positionOf('foot')).toEqual([2.5, 0]);
    step(12);
    expect(positionOf('foot')).toEqual([0, 0]);
  });

  it('fades between any two animations if a usual fade was set', () => {
    skeleton.data = data;
    skeleton.usualFadeSeconds = 0.2;
    skeleton.play('hit');
    step(40);
    skeleton.play('still');
    step(6);
    expect(positionOf('foot')).toEqual([2.5, 0]);
  });

  it('does not jump if a fade begins while another one is running', () => {
    skeleton.data = data;
    skeleton.usualFadeSeconds = 0.2;
    skeleton.play('hit');
    step(40);
    skeleton.play('still');
    step(6);
    const reached = positionOf('hand');
    skeleton.play('loop');
    // The second fade has to start from the mixture reached so far, not from the pure pose of
    // `still`. The foot is at 2.5 then, and 6 of the 12 ticks halve that to 1.25.
    expect(positionOf('hand')).toEqual(reached);
    step(6);
    expect(positionOf('foot')).toEqual([1.25, 0]);
    step(6);
    expect(positionOf('hand')).toEqual([10, -20]);
  });

  it('uses the default skin for pictures that the chosen skin lacks', () => {
    skeleton.data = data;
    skeleton.skin = 'red';
    expect(skeleton.slots().map((slot) => slot.frame?.name)).toEqual(['back2', 'open']);
    skeleton.skin = 'blue';
    expect(skeleton.slots().map((slot) => slot.frame?.name)).toEqual(['back1', 'open']);
  });
});
