/*
 * Moves the hero with simulated touches and checks three things: how far a drag takes him and whom
 * he meets on the way, which finger controls him, and where walls, blocks and the view stop him.
 * Touch events are sent first and take effect on the hero in the next step, so each check follows
 * a `step` or `seconds`. `setTouching` shows the speed of the battle: false is slow motion, true
 * is normal speed. Hero positions belong to the view, those of enemies and walls to the map, and
 * `mapTop` is the shift between them.
 */
import { describe, expect, it, vi } from 'vitest';
import { BLOCK_TAG, WallTag } from '../../../src/battle/contact/limits';
import type { EntityBlock } from '../../../src/battle/map/EntityBlock';
import { pauseFight, resumeFight } from '../../../src/battle/world/introduction';
import { GValue } from '../../../src/common/GValue';
import { EnemyAction } from '../../../src/common/Types';
import { Collider, engine, Node } from '../../../src/engine';
import { addEnemy, openStage, round, type Stage } from './stage';

/**
 * The finger goes down at the same point wherever the hero is, since only the way it moves counts.
 * It isn't lifted at the end.
 */
const dragBy = ({ step }: Stage, x: number, y: number) => {
  engine.touch('start', 1, 360, 640);
  engine.touch('move', 1, 360 + x, 640 + y);
  step();
};
const openStartedStage = (options?: Parameters<typeof openStage>[0]) => {
  const stage = openStage(options);
  stage.hero.startGame();
  stage.step();
  return stage;
};

describe('drag', () => {
  // At scale 0.94 the way is divided by the scale, 9.4 / 0.94 = 10. At 0.96 it is taken as it is,
  // although the division would give 10 here, too.
  it.each([
    [0.94, 9.4, 10],
    [0.96, 9.6, 9.6],
  ])('at map scale %d a finger that moves by %d moves the hero by %d', (scale, way, moved) => {
    const stage = openStartedStage({ scale });
    const { x } = stage.hero.node;
    dragBy(stage, way, 0);
    expect(stage.hero.node.x - x).toBeCloseTo(moved);
  });

  // Along the path only the enemy's own radius counts: with radius 30 a gap of 29 kills and one of
  // 31 doesn't. The small enemy lies 1 beside the middle of the path and about 12.54 from its
  // start, beyond the resting reach of 10 + 2. So only the check of the path can find it, and that
  // needs a step above 25.
  it.each([
    [30, 150, 229, 100, true],
    [30, 150, 231, 100, false],
    // only steps longer than 25 also count enemies along the path
    [2, 112.5, 201, 25, false],
    [2, 112.5, 201, 25.01, true],
  ])('an enemy of radius %d at (%d, %d) kills the hero during a swipe of %d: %s', (radius, x, y, way, deadly) => {
    const stage = openStartedStage();
    const { hero, world } = stage;
    Object.assign(hero.node, { x: 100, y: 200 });
    // The enemy is moved by the opposite amount, so it appears at (x, y) in the view. Comparing
    // its map position with the hero directly would miss it.
    Object.assign(world.mapMgr.mapTop, { x: -200, y: -300 });
    addEnemy(world, { x: x + 200, y: y + 300 }, radius);
    dragBy(stage, way, 0);
    expect(hero.isDead).toBe(deadly);
    expect(hero.node.x).toBeCloseTo(100 + way);
  });

  it('on the narrowest phone a finger at the upper edge drags a hero at the lower edge', () => {
    const stage = openStartedStage({ scale: 0.75 });
    const { node } = stage.hero;
    Object.assign(node, { x: 360, y: 60 });
    engine.touch('start', 1, 270, 1278);
    // 15 on the screen at scale 0.75 are 15 / 0.75 = 20 for the hero, from 360 to 380.
    engine.touch('move', 1, 285, 1278);
    stage.step();
    expect(node.x).toBeCloseTo(380);
  });

  it.each([
    [1, false],
    [6, false],
    [1, true],
  ])('a swipe through an enemy, reported in %i moves, kills the hero except in a gold stage (%s)', (pieces, isGold) => {
    const stage = openStartedStage();
    stage.world.isGoldLevel = isGold;
    Object.assign(stage.hero.node, { x: 100, y: 200 });
    addEnemy(stage.world, { x: 160, y: 200 }, 5);
    engine.touch('start', 1, 360, 640);
    // Each of six moves is only 20 long, below the 25 from which the path is checked. They all
    // arrive before the one step and must add up to 120 there, from 100 to 220 past the enemy at
    // 160.
    for (let i = 1; i <= pieces; i++) engine.touch('move', 1, 360 + (120 * i) / pieces, 640);
    stage.step();
    expect([stage.hero.isDead, stage.hero.node.x]).toEqual([!isGold, expect.closeTo(220)]);
  });

  it('after a swipe through a sleeping enemy, enemies later in the list do not kill the hero', () => {
    const stage = openStartedStage();
    addEnemy(stage.world, { x: 460, y: 640 }, 10, { stateCom: { state: EnemyAction.Sleep } });
    addEnemy(stage.world, { x: 480, y: 640 }, 10);
    // The swipe from 360 to 660 passes the sleeper and the enemy behind it and ends out of reach
    // of both. The sleeper ends the search, just as it does for a hero at rest.
    dragBy(stage, 300, 0);
    expect(stage.hero.isDead).toBe(false);
  });

  it('a swipe into a block stops the hero just before the block', () => {
    const stage = openStartedStage();
    const { hero, world } = stage;
    addBlock(stage, 460, 640, 100, 100);
    dragBy(stage, 300, 0);
    // The block begins at 460 - 50 = 410, and the hero stops one unit before it.
    expect(hero.node.x).toBe(409);
    world.mapMgr.blockArr.length = 0;
  });

  it('a hero over whom the map has moved a block cannot swipe through that block', () => {
    const stage = openStartedStage();
    const { node } = stage.hero;
    addBlock(stage, 460, 640, 200, 100);
    // The block covers x 360 to 560 and y 590 to 690, so the hero starts 3 units inside its lower
    // edge.
    Object.assign(node, { x: 440, y: 593 });
    dragBy(stage, 10, 40);
    expect(node.y).toBeLessThanOrEqual(590);
    // This swipe leads away from the lower edge, so it may pass under the block and come out
    // beyond its right side at 560.
    dragBy(stage, 150, -20);
    expect(node.x).toBeGreaterThan(560);
    stage.world.mapMgr.blockArr.length = 0;
  });

  it('only the first finger drags the hero, and slow motion waits half a second for the next finger', () => {
    const stage = openStartedStage();
    const { hero, setTouching, step, seconds } = stage;
    engine.touch('start', 1, 300, 640);
    engine.touch('start', 2, 400, 640);
    engine.touch('move', 2, 450, 640);
    engine.touch('end', 1, 300, 640);
    engine.touch('move', 2, 500, 640);
    // The second finger moved both while the first was down and after it was lifted. Neither may
    // drag the hero, as finger 2 went down second.
    step();
    expect(hero.node.x).toBe(360);

    setTouching.mockClear();
    // Just under the half second, so the next finger comes in time, and the second that follows
    // must bring no slow motion.
    seconds(0.45);
    engine.touch('start', 3, 300, 640);
    step(60);
    expect(setTouching.mock.calls).toEqual([[true]]);

    engine.touch('end', 3, 300, 640);
    seconds(0.45);
    expect(setTouching).toHaveBeenLastCalledWith(true);
    // Now 0.55 s have passed since the finger was lifted, and no other one came.
    seconds(0.1);
    expect(setTouching).toHaveBeenLastCalledWith(false);
  });

  // The last column lists the expected calls of `setTouching` after the return to the page; an
  // empty list means that it isn't called at all.
  it.each<[string, (stage: Stage) => void, boolean[][]]>([
    [
      'the battle is in slow motion',
      ({ hero, step }) => {
        hero.startGame();
        step();
        engine.touch('start', 1, 360, 640);
      },
      [[false]],
    ],
    ['a battle that waits for the first touch is not slowed down', ({ hero }) => hero.startGame(() => {}), []],
    ['a hero who is still flying in is not slowed down', ({ hero }) => hero.playerEnterGameAct(), []],
  ])('after the page was hidden, %s', (_what, begin, calls) => {
    const stage = openStage();
    const log = vi.spyOn(console, 'error');
    begin(stage);
    stage.step();
    // Forgets the calls made while the battle began, so that only those after the hiding are
    // compared.
    stage.setTouching.mockClear();
    // The finger gets no end event. The hero must let go of it by himself, or the battle would go
    // on at normal speed with nobody touching.
    engine.app.setHidden(true);
    engine.app.setHidden(false);
    stage.step();
    expect(stage.setTouching.mock.calls).toEqual(calls);
    expect(log).not.toHaveBeenCalledWith(expect.stringContaining('failed'), expect.anything());

    log.mockRestore();
  });

  // Each row holds a way to stop the hero from taking touches and the matching way to let him take
  // them again.
  it.each<[string, (stage: Stage) => void, (stage: Stage) => void]>([
    ['the hero flew in', ({ hero }) => hero.playerEnterGameAct(), ({ hero }) => hero.startGame()],
    [
      'a boss was introduced',
      ({ hero, world }) => {
        hero.startGame();
        pauseFight(world);
      },
      ({ world }) => resumeFight(world),
    ],
    [
      'the hero was dead',
      ({ hero, seconds }) => {
        hero.startGame();
        hero.die();
        seconds(2);
      },
      ({ hero }) => hero.revive(),
    ],
  ])('a finger that went down while %s drags the hero afterwards, if it is the first to move', (_what, hold, free) => {
    const stage = openStage();
    const { hero, step, seconds } = stage;
    hold(stage);
    step();
    engine.touch('start', 3, 400, 640);
    // Finger 3 comes and goes while the hero takes no touches, so it must not count as held later.
    engine.touch('end', 3, 400, 640);
    engine.touch('start', 2, 400, 640);
    engine.touch('start', 1, 300, 640);
    seconds(1);
    free(stage);
    step();
    // Read only after the hero is free again, because the flight or the wait may have moved him.
    const { x } = hero.node;
    // Finger 1 went down last but moves first, and so gets the hero. The 50 units of finger 2 are
    // then ignored.
    engine.touch('move', 1, 330, 640);
    engine.touch('move', 2, 450, 640);
    step();
    expect(hero.node.x).toBeCloseTo(x + 30);

    stage.setTouching.mockClear();
    // Finger 2 is still on the screen, but only the end of the dragging finger counts for slow
    // motion.
    engine.touch('end', 1, 330, 640);
    seconds(1);
    expect(stage.setTouching).toHaveBeenLastCalledWith(false);
  });

  it('when one of two fingers from before the start is lifted, time slows down, and the other can drag the hero', () => {
    const { hero, step, seconds, setTouching } = openStage();
    hero.playerEnterGameAct();
    for (const id of [1, 2]) engine.touch('start', id, 300, 640);
    seconds(1);
    hero.startGame();
    // No finger has dragged the hero yet. Lifting one of them starts the delay all the same,
    // although the other one stays down.
    engine.touch('end', 1, 300, 640);
    seconds(1);
    expect(setTouching).toHaveBeenLastCalledWith(false);

    const { x } = hero.node;
    // Finger 2 takes the hero with its first move, and that also ends the slow motion.
    engine.touch('move', 2, 330, 640);
    step();
    expect(hero.node.x).toBeCloseTo(x + 30);
    expect(setTouching).toHaveBeenLastCalledWith(true);
  });

  // The negative id shows that a number below zero is an ordinary finger and can't stand for "no
  // finger".
  it.each<[string, number, (stage: Stage) => void]>([
    ['even if the first has a negative id', -7, () => {}],
    [
      'even after a boss was introduced',
      1,
      ({ world }) => {
        pauseFight(world);
        resumeFight(world);
      },
    ],
  ])('a second finger does not take the hero from the first, %s', (_what, first, meanwhile) => {
    const stage = openStartedStage();
    const { hero, step } = stage;
    const { x } = hero.node;
    // Both go down while the hero takes touches, so the first one gets him at once. Which finger
    // moves first, here the second, no longer matters.
    for (const id of [first, 2]) engine.touch('start', id, 300, 640);
    step();
    meanwhile(stage);
    engine.touch('move', 2, 350, 640);
    engine.touch('move', first, 330, 640);
    step();
    expect(hero.node.x).toBeCloseTo(x + 30);
  });

  it('only the first finger that goes down after the start runs the callback of `startGame`, once', () => {
    const stage = openStage();
    const { hero, step } = stage;
    let touches = 0;
    // finger 3 goes down before the hero takes touches, finger 2 while the hero flies in
    engine.touch('start', 3, 300, 640);
    // The step comes before the flight starts, so finger 3 is known from a time when the hero took
    // no touches at all.
    step();
    hero.playerEnterGameAct();
    engine.touch('start', 2, 300, 640);
    stage.seconds(1);
    hero.startGame(() => touches++);
    const { x } = hero.node;
    // Both fingers are older than the start. Neither their moves nor the lifting of one may run
    // the callback, move the hero or slow down time.
    for (const id of [2, 3]) engine.touch('move', id, 330, 640);
    step();
    engine.touch('end', 2, 330, 640);
    stage.seconds(1);
    expect([touches, hero.node.x]).toEqual([0, x]);
    expect(stage.setTouching).not.toHaveBeenCalledWith(false);

    // Puts a new finger down, which runs the callback. The same again after lifting it must not
    // run it a second time.
    dragBy(stage, 1, 0);
    engine.touch('end', 1, 0, 0);
    dragBy(stage, 1, 0);
    expect(touches).toBe(1);
  });
});

/**
 * The position and rotation belong to the outer node and the shape to the collider below it, so
 * the offset of a shape turns with its wall.
 */
function addWall({ world }: Stage, tag: number, x: number, y: number, shape: Collider['shape'], rotation = 0) {
  const wall = new Node('wall');
  Object.assign(wall, { x, y, rotation });
  const node = new Node('collider');
  node.group = tag === BLOCK_TAG ? 'block' : 'wall';
  const collider = node.getOrAdd(Collider);
  Object.assign(collider, { tag, shape });
  wall.add(node);
  world.addEntitySys.mapWall.add(wall);
  return collider;
}
function addBlock(stage: Stage, x: number, y: number, width: number, height: number, rotation = 0) {
  const colCollider = addWall(stage, BLOCK_TAG, x, y, { kind: 'box', offset: { x: 0, y: 0 }, width, height }, rotation);
  // A block has to be known twice: as a collider in the tree of walls and as an entry in this list
  // with its size before rotation.
  stage.world.mapMgr.blockArr.push({ width, height, colCollider } as EntityBlock);
}

describe('limits of the hero’s movement', () => {
  // The top edge lies at -36 + 250 = 214 above the position of the wall. At y 220 the hero, with
  // his radius of 10, reaches down to 210, which is the overlap of 4.
  const straight = { kind: 'box', offset: { x: 0, y: -36 }, width: 2000, height: 500 } as const;

  it.each([0, 300])(
    'a wall at the bottom stops the hero when they overlap by 4 units, on a map scrolled by %d',
    (scrolled) => {
      const stage = openStartedStage();
      // The map moves down by as much as the wall is placed higher, so the wall is at the same
      // place in the view both times.
      stage.world.mapMgr.mapTop.y = -scrolled;
      addWall(stage, WallTag.Below, 360, scrolled, straight);
      // Repeated, because the wall must push the hero back on each new contact and not just on the
      // first.
      for (let i = 0; i < 5; i++) {
        stage.hero.node.y = 215;
        stage.step(2);
        expect(stage.hero.node.y).toBe(220);
      }
    },
  );

  it('a round wall pushes the hero straight away from its centre, on a scrolled map, too', () => {
    const stage = openStartedStage();
    Object.assign(stage.world.mapMgr.mapTop, { x: -100, y: -200 });
    // In the view the centre is at (360, 640). The hero starts 30 and 40 away, a distance of 50,
    // and ends 60 and 80 away, which is 100: the radii 94 + 10 less the overlap of 4.
    addWall(stage, WallTag.Circle, 460, 840, { kind: 'circle', offset: { x: 0, y: 0 }, radius: 94 });
    Object.assign(stage.hero.node, { x: 390, y: 680 });
    stage.step(2);
    expect(round(stage.hero.node)).toEqual({ x: 420, y: 720 });
  });

  // The block covers x 310 to 410 and y 620 to 660, and an overlap of 4 with the hero's radius of
  // 10 is allowed, so he ends at 410 + 6 = 416 or 660 + 6 = 666. At (411, 669) the overlap at the
  // top is only 1, so he stays. Turned, the block covers x 340 to 380, which gives 386.
  it.each([
    // beside the block, above it, off a corner with about equal overlaps, off a corner with less overlap at the top
    [415, 640, 0, 416, 640],
    [360, 665, 0, 360, 666],
    [415, 665, 0, 416, 666],
    [411, 669, 0, 411, 669],
    // inside a block that the map has moved over the hero: out on the side with less overlap
    [365, 621, 0, 365, 614],
    [365, 660, 0, 365, 666],
    // a block turned by a right angle: width and height change places
    [383, 640, 90, 386, 640],
  ])('a hero at (%d, %d) near a block turned by %d degrees ends at (%d, %d)', (x, y, rotation, atX, atY) => {
    const stage = openStartedStage();
    addBlock(stage, 360, 640, 100, 40, rotation);
    Object.assign(stage.hero.node, { x, y });
    stage.step(2);
    expect(round(stage.hero.node)).toEqual({ x: atX, y: atY });
  });

  it('the hero cannot leave the view until the stage is over', () => {
    const { hero, world, step } = openStartedStage({ scale: 0.8 });
    hero.node.x = -500;
    step();
    // At scale 0.8 the view is 720 / 0.8 = 900 wide, and the margin of 10 grows to 12.5. The hero
    // can therefore move between 12.5 and 887.5.
    expect(hero.node.x).toBeCloseTo(12.5);

    hero.node.x = 5000;
    step();
    expect(hero.node.x).toBeCloseTo(887.5);

    // Without this limit the hero can fly out of the view after a won stage.
    world.m_gameOver = true;
    hero.node.x = 5000;
    step();
    expect(hero.node.x).toBe(5000);
    expect(GValue.Size_View.width).toBe(720);
  });
});
