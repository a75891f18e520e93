/*
 * Checks how enemies find their way: headings around blocks, pushes and slowdowns, the entry into
 * the view, bouncing, speeding up and staying within limits. Two tests call the pure geometry
 * functions with plain numbers; the others run enemies on a stage and read their position, heading
 * and speed after a number of ticks. Enemies live in map coordinates, while the view is 720 wide
 * and 1280 high in world coordinates and moves by shifting mapTop, so tests with a moving view
 * convert between the two. Unless a test moves the hero, he stands at (360, 400).
 */
import { expect, test, vi } from 'vitest';
import { WallTag } from '../../../src/battle/contact/limits';
import { EnemyMoveFix, positionOutsideBlock } from '../../../src/battle/enemy/EnemyMoveFix';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { HitKind } from '../../../src/battle/enemy/events';
import { directionAroundBlocks } from '../../../src/battle/enemy/way';
import { unitVector } from '../../../src/battle/motion/headings';
import { DWType, EnemyAttr, EnemyBuff, EnemyMoveType, WorldEffect } from '../../../src/common/Types';
import { wallForms } from '../../../src/config/walls';
import { Collider, Node, type Rect, type Vec2 } from '../../../src/engine';
import { stepUntil } from '../../support/engine';
import { openStage, type Stage } from './stage';

/**
 * Two digits mean a tolerance of 0.005, enough for headings and for distances given with two
 * decimals.
 */
const near = (x: number, y: number) => ({ x: expect.closeTo(x, 2), y: expect.closeTo(y, 2) });
/**
 * Picks the two coordinates out of a node, so that toEqual compares no other property.
 */
const at = ({ x, y }: Vec2): Vec2 => ({ x, y });
/**
 * Takes the middle of the block, whereas a Rect holds its lower left corner: rect(50, 200, 386,
 * 106) covers x from -143 to 243 and y from 147 to 253.
 */
const rect = (x: number, y: number, width: number, height: number): Rect => ({
  x: x - width / 2,
  y: y - height / 2,
  width,
  height,
});

/** Distance from the position of a straight wall to the side that enemies touch. */
const WALL_DEPTH = wallForms.Wall.box.height / 2 + wallForms.Wall.box.up;
/** Map records of straight walls. `side`: the y, or for upright walls the x, of the side that enemies touch. */
const wallAbove = (side: number) => ({ dr: WallTag.Above, rt: 180, x: 360, y: side + WALL_DEPTH, wt: 720 });
/**
 * The walls are 9000 long so that an enemy can't get around their ends while the view moves.
 */
const wallOnLeft = (side: number) => ({ dr: WallTag.Left, rt: 270, x: side - WALL_DEPTH, y: 0, wt: 9000 });
const wallOnRight = (side: number) => ({ dr: WallTag.Right, rt: 90, x: side + WALL_DEPTH, y: 0, wt: 9000 });

const addBouncer = (stage: Stage, place: Vec2, dir: Vec2, speed = 300): EntityEnemy => {
  const enemy = stage.add({ moveType: EnemyMoveType.Elastic, speed: { x: speed, y: speed } }, place);
  // The enemy chooses its own heading on its first update, so one tick has to pass before the
  // test's heading can stay.
  stage.step();
  enemy.setCurDir(dir);
  return enemy;
};

test('an enemy takes the shortest path around blocks', () => {
  // Only the direction matters here, so the length of the result is removed.
  const direction = (target: Vec2, blocks: Rect[], radius = 33) =>
    unitVector(directionAroundBlocks({ x: 0, y: 0 }, target, radius, blocks));
  expect(direction({ x: 0, y: 400 }, [rect(50, 200, 386, 106)])).toEqual(near(-0.821, 0.571));
  expect(direction({ x: 0, y: 400 }, [rect(500, 200, 386, 106)])).toEqual(near(0, 1));
  expect(direction({ x: 0, y: 400 }, [rect(0, 200, 386, 106)])).toEqual(near(-0.88, 0.474)); // clockwise if equal
  // the straight line passes the corner of a block too closely for half the body
  expect(direction({ x: 0, y: 400 }, [rect(203, 200, 386, 106)])).toEqual(near(-0.15, 0.989));
  // a second block makes the way to the left longer
  const first = direction({ x: 0, y: 400 }, [rect(50, 200, 386, 106), rect(-300, 200, 256, 106)]);
  // The left way is the shorter one with the first block alone. The second block reaches from -428
  // to -172 and leaves a gap of 29 units up to -143, too narrow for a body of radius 33, so going
  // left would mean passing both.
  expect(first.x).toBeGreaterThan(0);
  // a target that leans on a block: on the near side, then on the far side
  expect(direction({ x: 0, y: 140 }, [rect(0, 200, 386, 106)])).toEqual(near(0, 1));
  // This target is 7 units behind the far side, so the enemy has to go around and starts with the
  // same heading as for the target at y 400.
  expect(direction({ x: 0, y: 260 }, [rect(0, 200, 386, 106)])).toEqual(near(-0.88, 0.474));
  // a target inside a block
  expect(direction({ x: 0, y: 200 }, [rect(0, 200, 386, 106)])).toEqual(near(0, 1));
});

test('a hit by the main ring or a blade pushes the enemy once, and only while the finger is down', () => {
  // The push is 10 units long and nearly at a right angle to the line to the hero; the ring and
  // the blade push in opposite directions.
  const cases: [weapon: DWType | 0, kind: number, touching: boolean, push: Vec2][] = [
    [0, HitKind.main, true, near(-0.87, -9.96)],
    [DWType.Knife, HitKind.blade, true, near(-0.87, 9.96)],
    [0, HitKind.edge, true, near(0, 0)],
    [0, HitKind.main, false, near(0, 0)],
  ];
  for (const [weapon, kind, touching, push] of cases) {
    const stage = openStage({ weapon });
    stage.world.setTouching(touching);
    // With a speed of 0, any change of position comes from the push. Two ticks follow one hit, so
    // a push repeated on each tick would show as about 20 units.
    const enemy = stage.add({ moveType: EnemyMoveType.Elastic, speed: { x: 0, y: 0 } }, { x: 600, y: 400 });
    stage.step();
    enemy.hurt(kind, [1]);
    stage.step(2);
    expect({ x: enemy.node.x - 600, y: enemy.node.y - 400 }).toEqual(push);
  }
});

test('only one factor slows an enemy: frozen, else slowed down, else inside the knife ring', () => {
  const stage = openStage();
  const row = { moveType: EnemyMoveType.Follow, hurtSpeed: 0.5, playerInSpeed: 0.8, speed: { x: 100, y: 100 } };
  const enemy = stage.add(row, { x: 500, y: 400 }); // exactly on the hero's ring, which has a radius of 140
  stage.world.player.dwParam = [2, 0.1];
  const speed = () => {
    // An update by 0 s calculates the speed again without moving the enemy off the spot that the
    // test chose.
    enemy.moveCom.updateGameLogic(0);
    return enemy.moveCom.curMoveSpeed;
  };
  expect(speed()).toBe(100);
  // Now 139 units from the hero and so inside the ring; at exactly 140 the enemy still counted as
  // outside.
  enemy.node.x = 499;
  expect(speed()).toBe(80);
  enemy.addBuff(EnemyBuff.SlowDown);
  expect(speed()).toBe(50);
  enemy.addBuff(EnemyBuff.Frozen);
  // The factors replace each other: 100 × 0.1 = 10. Multiplied together, 0.8 × 0.5 × 0.1 would
  // give 4.
  expect(speed()).toBe(10);
});

test('an enemy that chases the hero searches for a path at most every 0.2 s', () => {
  const stage = openStage();
  const enemy = stage.add({ moveType: EnemyMoveType.Follow }, { x: 100, y: 1000 });
  // A new heading is taken as the sign of a search. 121 ticks are about 2 s, so ten searches are
  // expected, with one of tolerance either way.
  const turned = vi.spyOn(enemy.moveCom, 'setCurDir');
  stage.step(121);
  expect(turned.mock.calls.length).toBeLessThanOrEqual(11);
  expect(turned.mock.calls.length).toBeGreaterThanOrEqual(9);
});

test.each([
  ['touches a hero beside the upper edge after 0.6 s', { fromEdge: 100, viewSpeed: 0, seconds: 0.6 }],
  [
    'touches a hero beside the upper edge after 0.6 s, even if the view moves up',
    { fromEdge: 100, viewSpeed: 100, seconds: 0.6 },
  ],
  ['comes at full speed to a hero farther away', { fromEdge: 410, viewSpeed: 0, seconds: 1 }],
])('an enemy that comes into view %s', (_what, { fromEdge, viewSpeed, seconds }) => {
  const stage = openStage({ viewSpeed });
  const { world, step } = stage;
  const hero = world.player;
  step(30); // until the view has its full speed
  // Set after the steps, so that the distance from the edge is right at the moment the enemy is
  // added.
  hero.node.y = 1280 - fromEdge;
  const add = (y: number) =>
    stage.add({ moveType: EnemyMoveType.Follow, speed: { x: 400, y: 400 } }, { x: 360, y: y - world.mapMgr.mapTop.y });
  const lowestPoint = (enemy: EntityEnemy) => enemy.node.toWorld().y - enemy.radius;
  const secondsUntilTouch = (enemy: EntityEnemy) =>
    stepUntil(() => lowestPoint(enemy) <= hero.node.y + hero.bodyRadius) / 60;
  const expectTimes = (enemy: EntityEnemy) => {
    // Outside the view there is no holding back: with a view speed of 100, the gap to the edge
    // closes at 500 units per second.
    const distanceOutside = lowestPoint(enemy) - 1280;
    const secondsOutside = stepUntil(() => lowestPoint(enemy) <= 1280) / 60;
    expect(secondsOutside).toBeCloseTo(distanceOutside / (400 + viewSpeed), 1);
    expect(secondsUntilTouch(enemy)).toBeCloseTo(seconds, 1);
  };

  const enemy = add(1430);
  expectTimes(enemy);
  // Puts the enemy back to world y 1430. The slow start has to happen again on the second entry,
  // so it can't depend on a flag that is set once per life.
  enemy.node.y += 1430 - enemy.node.toWorld().y; // the enemy leaves the view, and comes again
  expectTimes(enemy);

  enemy.removeSelf();
  const nextOnNode = add(1330); // appears in the view
  expect(nextOnNode.node).toBe(enemy.node);
  // The slow start also applies if the enemy begins its life within the view, and the time that
  // the previous enemy spent there must not count.
  expect(secondsUntilTouch(nextOnNode)).toBeGreaterThan(0.55);
});

test('an enemy that comes into the moving view beside the hero hits the hero, although it is slow at first', () => {
  const stage = openStage({ viewSpeed: 150 });
  const { player: hero, mapMgr } = stage.world;
  stage.step(40); // until the view has its full speed
  Object.assign(hero.node, { x: 60, y: 640 });
  // With 100 s between corrections, the heading chosen at the start has to be right by itself and
  // must take the movement of the view into account.
  const aimsOnlyOnce = { adjustDuration: { x: 100, y: 100 } };
  const enemy = stage.add(
    { ...aimsOnlyOnce, moveType: EnemyMoveType.Follow, speed: { x: 400, y: 400 }, size: { x: 50, y: 50 } },
    { x: -40, y: 640 - mapMgr.mapTop.y },
  );

  const distanceToHero = () => {
    const { x, y } = hero.getPositionForMap();
    return Math.hypot(enemy.node.x - x, enemy.node.y - y);
  };
  // The limit of 1 s ends the loop if the enemy misses. The check after it then fails, since a hit
  // is expected at about 0.6 s.
  stepUntil(() => distanceToHero() <= enemy.radius + hero.bodyRadius || enemy.secondsInView > 1);
  expect(enemy.secondsInView).toBeCloseTo(0.6, 1);
});

test('enemies go to the holy light instead of the hero', () => {
  const stage = openStage();
  const light = Object.assign(new Node('light'), { x: 100, y: 1200 });
  stage.world.effectSys.addEffect(WorldEffect.Attract, light);
  for (const moveType of [EnemyMoveType.Follow, EnemyMoveType.Elastic]) {
    const enemy = stage.add({ moveType }, { x: 100, y: 800 });
    stage.step(3);
    // The light is straight above the enemies and the hero is below them, so (0, 1) can't come
    // from aiming at the hero.
    expect(enemy.moveCom.curDir).toEqual(near(0, 1));
  }
});

test('an enemy that chases the hero may overlap a block by 6 units, and the ends of a block are round', () => {
  const size = { width: 386, height: 106 };
  // The margin is 33 - 6 = 27. From the middle of the block this gives a limit of 53 + 27 = 80
  // upwards and 193 + 27 = 220 sideways.
  const out = (x: number, y: number, box = size) => positionOutsideBlock({ x, y }, { x: 0, y: 0 }, box, 33 - 6);
  expect(out(0, 70)).toEqual({ x: 0, y: 80 });
  expect(out(0, -79)).toEqual({ x: 0, y: -80 });
  expect(out(200, 0)).toEqual(near(220, 0));
  // A rectangle grown by 27 would reach to (220, 80) and contain this point. It stays where it is
  // because the corners are rounded off.
  expect(out(190, 70)).toEqual({ x: 190, y: 70 });
  // An upright block moves the enemy to its end, 151 + 27 = 178, and keeps x, although the long
  // side is nearer.
  expect(out(-20, 10, { width: 63, height: 302 })).toEqual({ x: -20, y: 178 });
});

test.each([
  ['one block', 350, [800]],
  ['two blocks', 600, [600, 1000]],
  ['two blocks on the left', 120, [600, 1000]],
])('an enemy that chases the hero gets around %s without entering a block', (_what, x, blocks) => {
  // the solid part of block 1 is 386 wide and 106 high, and its middle is at (-7, 7)
  const stage = openStage({ map: { bL: blocks.map((y) => ({ id: 1, x: 367, y: y - 7 })) } });
  const enemy = stage.add(
    { moveType: EnemyMoveType.Follow, speed: { x: 200, y: 200 }, size: { x: 50, y: 50 } },
    { x, y: 1100 },
  );
  for (let i = 0; i < 360; i++) {
    stage.step();
    const { x, y } = enemy.node;
    // Tests the enemy's middle against the solid rectangle, 193 and 53 being half its width and
    // height. The body may overlap the block a little, but its middle must stay out.
    const isInside = blocks.some((block) => Math.abs(x - 360) < 193 && Math.abs(y - block) < 53);
    expect(isInside, `inside a block at ${x}, ${y}`).toBe(false);
  }
  expect(enemy.node.y).toBeLessThan(500);
});

test('the first bounce of an enemy has a random angle from 30 to 60 degrees, later ones reflect', () => {
  const stage = openStage();
  const enemy = addBouncer(stage, { x: 640, y: 640 }, { x: 1, y: 0.2 });
  const bounces: [from: Vec2, to: Vec2][] = [];
  const stepAndNoteBounce = () => {
    const from = enemy.moveCom.curDir;
    stage.step();
    const to = enemy.moveCom.curDir;
    // A bounce is recognised by a new heading object, so this relies on the heading being replaced
    // and not changed in place, and on no new aiming in between.
    if (to !== from) bounces.push([from, to]);
    // The body has a radius of 66, so its middle stays between 66 and 720 - 66 = 654, with 0.1 for
    // rounding.
    expect(enemy.node.x).toBeGreaterThan(65.9);
    expect(enemy.node.x).toBeLessThan(654.1);
  };
  stepUntil(() => bounces.length === 4, stepAndNoteBounce);
  const [[, first], ...rest] = bounces as [[Vec2, Vec2], ...[Vec2, Vec2][]];
  expect(first.x).toBeLessThan(0);
  // The sine of 30 degrees is 0.5 and that of 60 degrees 0.866; the limits leave a little room on
  // both sides.
  expect(Math.abs(first.x)).toBeGreaterThan(0.49);
  expect(Math.abs(first.x)).toBeLessThan(0.87);
  expect(rest).toHaveLength(3);
  // A reflection changes only signs, so the amounts must be exactly equal. A new random angle
  // would change them.
  for (const [from, to] of rest) expect([Math.abs(to.x), Math.abs(to.y)]).toEqual([Math.abs(from.x), Math.abs(from.y)]);
});

test('a bouncing enemy passes through walls on its way into the view, and later bounces off them', () => {
  const stage = openStage({ map: { wL: [wallAbove(1100)] } }); // below the upper edge of the view
  const enemy = stage.add({ moveType: EnemyMoveType.Elastic, speed: { x: 300, y: 300 } }, { x: 360, y: 1400 });
  stage.step(120);
  expect(enemy.node.y).toBeLessThan(900);
  expect(enemy.moveCom.curDir).toEqual(near(0, -1)); // it has not bounced
  // Having been in the view, the enemy now meets the same wall from below. Its middle should turn
  // at 1100 - 66 = 1034, or up to 5 units higher, which is one tick at 300 units per second.
  enemy.setCurDir({ x: 0, y: 1 });
  let highest = 0;
  for (let i = 0; i < 120; i++) {
    stage.step();
    highest = Math.max(highest, enemy.node.y);
  }
  expect(highest).toBeGreaterThan(1020);
  expect(highest).toBeLessThan(1045); // 1100 less the enemy's radius, and the one tick in which the contact is found
  expect(enemy.moveCom.curDir.y).toBeLessThan(0);
});

test('a bouncing enemy that misses the view turns back to it', () => {
  const stage = openStage();
  stage.world.mapMgr.mapTop.x = -1000;
  // The long adjustDuration prevents a new aim during the test, so a return can only come from the
  // rule for enemies that miss the view.
  const [speed, adjustDuration] = [600, 99_999].map((n) => ({ x: n, y: n })) as [Vec2, Vec2];
  const enemy = stage.add({ moveType: EnemyMoveType.Elastic, speed, adjustDuration }, { x: 1360, y: -100 });
  stage.step(); // the enemy aims once
  // Leads to the right and down, away from the view, which now shows x from 1000 to 1720 and y
  // from 0 upwards.
  enemy.setCurDir({ x: 0.9, y: -0.1 });
  stage.step(120);
  expect(enemy.node.x).toBeGreaterThan(2400); // the enemy may still fly on for a while
  stage.step(360);
  expect(enemy.moveCom.firstInScreen).toBe(true);
});

test('a bouncing enemy that walls keep outside the view comes back through them', () => {
  const stage = openStage({ map: { wL: [wallOnLeft(270), wallOnRight(350)] } });
  const enemy = addBouncer(stage, { x: 300, y: 700 }, { x: 0.6, y: -0.8 });
  stage.step(20);
  // Shifts the view to y 1000 and above while the enemy is still between the two walls near y 700.
  // Bouncing in that corridor of 80 units would not bring it back reliably, so it has to be let
  // through.
  stage.world.mapMgr.mapTop.y = -1000;
  stage.step(90);
  expect(enemy.node.y).toBeLessThan(700);
  stage.step(400);
  expect(enemy.node.y).toBeGreaterThan(1000);
});

test('a bullet leaves the view after five bounces and is removed', () => {
  const stage = openStage();
  const kills = vi.spyOn(stage.world, 'addKillCount');
  const enemy = stage.add(
    { moveType: EnemyMoveType.Elastic, speed: { x: 900, y: 900 }, skills: [[EnemyAttr.bulScreen, '5']] },
    { x: 360, y: 1400 },
  );
  // The count begins once the bullet has entered, so its way in from y 1400 is not part of it.
  stepUntil(() => enemy.moveCom.firstInScreen);
  let bounces = 0;
  const stepAndCountBounce = () => {
    const from = enemy.moveCom.curDir;
    stage.step();
    if (enemy.moveCom.curDir !== from) bounces++;
  };
  // The second argument replaces the plain step, so the function has to step the stage itself.
  stepUntil(() => enemy.isDead, stepAndCountBounce);
  expect(bounces).toBe(5);
  expect(kills).toHaveBeenCalledTimes(1);
});

test('an enemy with a random first heading keeps it for the seconds in its row', () => {
  const stage = openStage();
  const enemy = stage.add({ moveType: EnemyMoveType.Follow, skills: [[EnemyAttr.RanDir, '1*1']] }, { x: 100, y: 1000 });
  const { curDir } = enemy.moveCom;
  expect(Math.hypot(curDir.x, curDir.y)).toBeCloseTo(1);
  stage.step(59);
  // The same object and not merely equal numbers: for 59 ticks no new heading may have been set.
  expect(enemy.moveCom.curDir).toBe(curDir);
  stage.step(3);
  expect(enemy.moveCom.curDir).not.toBe(curDir);
});

test('the random heading of a splitting enemy’s children never leads down to the right', () => {
  const stage = openStage();
  const enemy = stage.add({ moveType: EnemyMoveType.Elastic, skills: [[EnemyAttr.SplitMin, '']] }, { x: 360, y: 640 });
  // The heading is random, so one look could pass by luck; many ticks are checked.
  for (let i = 0; i < 200; i++) {
    stage.step();
    const { x, y } = enemy.moveCom.curDir;
    if (enemy.moveCom.rotateTime === 0) expect(x > 0 && y < 0).toBe(false);
  }
});

test('an enemy that speeds up reaches 200 units per second and brakes once it has passed the hero', () => {
  const stage = openStage();
  const enemy = stage.add({ moveType: EnemyMoveType.SpeedUp, speed: { x: 0, y: 0 } }, { x: 360, y: 1000 });
  stage.step(10);
  expect(enemy.node.y).toBe(1000);
  // Without a heading and with a row speed of 0 the enemy stayed where it was. This sends it down
  // towards the hero.
  enemy.setCurDir({ x: 0, y: -1 });
  stage.step(30);
  expect(enemy.moveCom.curMoveSpeed).toBe(200);
  // A hit that slows other enemies must leave this one's speed to its own acceleration and
  // braking.
  enemy.hurt(HitKind.main, [1]);
  expect(enemy.hasBuff(EnemyBuff.SlowDown)).toBe(false);
  stage.step(240);
  expect(enemy.node.y).toBeLessThan(400);
  expect(enemy.moveCom.curMoveSpeed).toBe(0);
});

test('an enemy that speeds up also does so on a path, from the beginning on', () => {
  const stage = openStage();
  const comet = stage.add(
    {
      moveType: EnemyMoveType.SpeedUp,
      speed: { x: 100, y: 100 },
      skills: [[EnemyAttr.TrackOnce, '0.5*1.05#0.5*-0.05']],
    },
    { x: 360, y: 1000 },
  );
  const distanceOf30Ticks = () => {
    const { y } = comet.node;
    stage.step(30);
    return y - comet.node.y;
  };
  // Half a second for the extra speed to build up, as in the test before, so that the next 30
  // ticks run at a constant (100 + 200) × 0.5 = 150 units.
  stage.step(30);
  expect(distanceOf30Ticks()).toBeCloseTo(150); // 100 units per second along the path, and 200 from speeding up
  stepUntil(() => comet.node.y <= 300);
  expect(distanceOf30Ticks()).toBeCloseTo(50); // it has braked, after passing the hero at y 400
});

test('an ally or boss at the edge of the view is moved back inside and told to turn', () => {
  const { world } = openStage();
  const body = new Node('ally');
  const collider = new Node('col');
  collider.getOrAdd(Collider).shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: 50 };
  body.add(collider);
  world.mapMgr.mapTop.add(body);
  world.mapMgr.mapTop.y = -100;
  const keeper = body.getOrAdd(EnemyMoveFix);
  // The keeper works here on a bare node with a collider, without an enemy, so it must get what it
  // needs from these two arguments and the map.
  keeper.initByMoveType(EnemyMoveType.Elastic, collider);
  // The view shows map y from 100 upwards, so a body of radius 50 must stay at y 150 or more and
  // at x 720 - 50 = 670 or less. This place breaks both limits.
  Object.assign(body, { x: 700, y: 120 });
  keeper.curDir = { x: 1, y: 1 };
  expect(keeper.fixPositionByWall()).toBe(false);
  keeper.fixPositionByScreen();
  expect(at(body)).toEqual({ x: 670, y: 150 });
  // Only x asks for a turn, because the heading (1, 1) still leads out to the right. Turning y as
  // well would send the body back to the lower edge.
  expect([keeper._dxDirty, keeper._dyDirty]).toEqual([true, false]); // the body already moves up
});
