/*
 * Plays keyframe clips on a small tree of nodes and compares the nodes' values after a set number
 * of ticks. The setup loads a clip and its atlas through the engine's assets and hands the clip to
 * a player; the tests then start it and step the engine.
 */
import { beforeEach, expect, it } from 'vitest';
import { Clip, type ClipFile, ClipPlayer, engine, Node, Sprite } from '../../src/engine';
import { createHeadlessEngine, stepTicks } from '../support/engine';

/**
 * Key times count samples, at 30 per second if the file gives no rate: 5 samples last 1/6 s, or 10
 * ticks. The path '' means the player's own node, and 'n1/s1' is looked up below it.
 */
const flash: ClipFile = {
  atlas: 'images/sparks',
  samples: 5,
  nodes: {
    '': {
      opacity: [
        { at: 0, to: 255 },
        { at: 4, to: 255 },
        { at: 5, to: 0 },
      ],
    },
    'n1/s1': {
      x: [
        { at: 0, to: 110 },
        { at: 2, to: 0 },
        { at: 4, to: -116 },
      ],
      scaleX: [
        { at: 0, to: 1 },
        { at: 2, to: 1.5 },
      ],
      active: [
        { at: 0, to: true },
        { at: 5, to: false },
      ],
      frame: [
        { at: 0, to: 'a' },
        { at: 2, to: 'b' },
      ],
    },
  },
};
const cell = { frame: { x: 0, y: 0, w: 10, h: 10 } };

let player: ClipPlayer;
let spark: Node;
let clip: Clip;
let finished: string[];

beforeEach(() => {
  createHeadlessEngine({
    files: {
      'resources/animation/flash.json': flash,
      'resources/images/sparks.json': { frames: { a: cell, b: cell }, meta: { image: 'sparks.webp' } },
    },
  });
  const node = new Node('effect');
  const holder = new Node('n1');
  spark = new Node('s1');
  engine.scenes.root.add(node);
  node.add(holder);
  holder.add(spark);
  player = node.getOrAdd(ClipPlayer);
  finished = [];
  player.onFinished((name) => finished.push(name), node);
  engine.assets.load('clip', 'animation/flash', (_error, loaded) => {
    if (loaded) clip = loaded;
  });
  stepTicks(engine, 1);
  player.clips = [clip];
});

/**
 * The setup gives the spark no Sprite, so a frame name here shows that the clip's frame track has
 * brought one.
 */
const look = () => [spark.x, spark.scaleX, spark.active, spark.get(Sprite)?.frame?.name, player.node.opacity];

it('a clip animates the nodes below its player, from the beginning each time it is played', () => {
  expect([clip.name, clip.seconds]).toEqual(['flash', expect.closeTo(1 / 6)]);
  for (let round = 0; round < 2; round++) {
    player.play();
    // The first keys apply at once, before any tick. In the second round this also undoes the
    // inactive, transparent end state.
    expect(look()).toEqual([110, 1, true, 'a', 255]);
    stepTicks(engine, 4);
    // Four ticks are 2 samples, which is the middle key of x. Tracks whose last key has passed
    // keep its value.
    expect(look()).toEqual([expect.closeTo(0), expect.closeTo(1.5), true, 'b', 255]);
    stepTicks(engine, 5);
    expect(finished).toHaveLength(round);
    stepTicks(engine, 1);
    expect(look()).toEqual([-116, 1.5, false, 'b', 0]);
    expect(finished).toHaveLength(round + 1);
  }
});

it('a clip can loop at its own rate and reports no end when stopped; a missing clip ends after a second', () => {
  const turning = new Clip('turning', {
    samples: 4,
    perSecond: 8,
    loop: true,
    nodes: {
      '': {
        y: [
          { at: 0, to: 0 },
          { at: 4, to: 40 },
        ],
      },
    },
  });
  player.clips = [turning];
  player.play('turning');
  // 45 ticks are 0.75 s or 6 samples. One round has 4, so the second is at sample 2, halfway to
  // 40.
  stepTicks(engine, 45);
  expect(player.node.y).toBeCloseTo(20);
  player.stop();
  stepTicks(engine, 45);
  expect([player.node.y, finished]).toEqual([expect.closeTo(20), []]);
  // No such clip exists, but its end is still reported, so code that waits for it goes on.
  player.play('lost');
  stepTicks(engine, 60);
  expect(finished).toEqual(['lost']);
});
