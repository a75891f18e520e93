/*
 * Checks how knives move once they are dropped or thrown, and how a new knife finds its slot on a
 * ring. `dropKnife` starts a flight, `addBox` puts an obstacle in its way, and the tests compare
 * positions before and after a number of ticks. Knives on a ring are driven by events sent to
 * their nodes, so the order of events and ticks is part of what is tested.
 */
import { describe, expect, it } from 'vitest';
import { BLOCK_TAG, WallTag } from '../../../src/battle/contact/limits';
import { CEntityKnife } from '../../../src/battle/knife/CEntityKnife';
import type { KnifeEvents } from '../../../src/battle/knife/events';
import { DropType } from '../../../src/battle/knife/states';
import { EntityTag, KnifeState } from '../../../src/common/Types';
import { Collider, type Events, Node, type Vec2 } from '../../../src/engine';
import { openStage, round, type Stage } from '../hero/stage';

const centre = { x: 360, y: 640 };

function dropKnife({ world }: Stage, direction: Vec2, at: Vec2 = centre, speed?: number, checkWalls?: boolean) {
  const [knife] = world.addEntitySys.addDropKnife(1, at, direction);
  // A missing speed, or 0, keeps the flight that `addDropKnife` has set up, and `checkWalls` then
  // has no effect. Otherwise `initDrop` starts the flight anew before the knife joins the world.
  if (speed) knife!.initDrop(direction, DropType.DroppedByEnemy, speed, checkWalls);
  world.addKnife(knife!);
  return knife!;
}
/** Lets the knife fly until it lands, at most 200 ticks; returns the number of ticks and the distance. */
function flyUntilLanded(stage: Stage, knife: CEntityKnife) {
  const moved = { x: 0, y: 0 };
  let ticks = 0;
  while (knife.isValid && ticks < 200) {
    const { x, y } = knife.node;
    stage.step();
    // Absolute steps are summed so that a bounce adds to the distance instead of cancelling it.
    // The result is the true length of the path as long as the knife keeps its slope, as on a
    // straight line with bounces.
    moved.x += Math.abs(knife.node.x - x);
    moved.y += Math.abs(knife.node.y - y);
    ticks++;
  }
  return { ticks, distance: Math.round(Math.hypot(moved.x, moved.y) * 100) / 100 };
}

const addBox = ({ world }: Stage, tag: number, group: string, at: Vec2, width: number, height: number) => {
  const owner = Object.assign(new Node(group), at);
  const node = new Node('collider');
  node.group = group;
  const shape = { kind: 'box', offset: { x: 0, y: 0 }, width, height };
  Object.assign(node.getOrAdd(Collider), { tag, shape });
  // The child and its shape have no offset of their own, so the box lies at `at` in the
  // coordinates of `mapWall`.
  owner.add(node);
  world.addEntitySys.mapWall.add(owner);
  return owner;
};

describe('flight', () => {
  it.each([
    [800, true, 54, 362.25],
    [1200, true, 81, 810],
    [1200, false, 121, 1210],
  ])(
    'a knife with speed %i (bounces off walls: %s) lands in tick %i after %d units',
    (speed, walls, ticks, distance) => {
      const stage = openStage();
      // The numbers fit a speed that falls by 15 in each tick with the wall check and by 10
      // without it, until it is below 0. From 800 that takes 54 ticks, and (54 * 800 - 15 * 1431)
      // / 60 = 362.25 units.
      expect(flyUntilLanded(stage, dropKnife(stage, { x: 0, y: 1 }, { x: 360, y: 0 }, speed, walls))).toEqual({
        ticks,
        distance,
      });
    },
  );

  it('a flying knife grows to nearly twice its size, shrinks at once to 1.49, and turns 3 degrees for each unit', () => {
    const stage = openStage();
    const knife = dropKnife(stage, { x: 1, y: 0 });
    knife.node.rotation = 0;
    stage.step();
    // The turn of 40 degrees stands for 800 / 60 = 13.33 units. The speed is then 785, and the
    // scale 2 - (785 - 560) / 800 = 1.71875.
    expect([knife.node.scaleX, knife.node.rotation]).toEqual([2 - 0.28125, 40]);
    stage.step(14);
    expect(knife.node.scaleX).toBeCloseTo(2 - (575 - 560) / 800);
    // This tick lowers the speed from 575 to 560, where the growth ends and the scale drops.
    stage.step();
    expect(knife.node.scaleX).toBeCloseTo(1.49);
  });

  it('a flying knife bounces off the edge of the view', () => {
    const stage = openStage({ scale: 0.8 });
    const knife = dropKnife(stage, { x: -1, y: 0 }, { x: 5, y: 700 });
    stage.step();
    // A full step of 13.33 units from x = 5 would end beyond the edge, so the knife is held at 0.
    // The next step leads back inside at the reduced speed of 785.
    expect(round(knife.node)).toEqual({ x: 0, y: 700 });
    stage.step();
    expect(knife.node.x).toBeCloseTo(785 / 60);
  });

  it('a flying knife bounces off a block once for each contact, and the block does not move it', () => {
    const stage = openStage();
    const block = addBox(stage, BLOCK_TAG, 'block', { x: 460, y: 640 }, 100, 100);
    const knife = dropKnife(stage, { x: 1, y: 0 });
    // the knife touches the block from the first tick on, and flies back from the third on
    const xs = Array.from({ length: 9 }, () => {
      stage.step();
      return knife.node.x;
    });
    // A turn is a step whose sign differs from that of the step before, which takes three
    // positions, hence `i > 1`. Turning again during the same contact would give a second entry.
    const turns = xs.filter((x, i) => i > 1 && Math.sign(x - xs[i - 1]!) !== Math.sign(xs[i - 1]! - xs[i - 2]!));
    expect(turns).toHaveLength(1);
    expect(Math.max(...xs)).toBeLessThan(460);

    block.destroy();
  });

  it('a flying knife that touches a wall can leave the view', () => {
    const stage = openStage();
    // a wall above the knife, which touches the wall with its side but not with its centre
    addBox(stage, WallTag.Above, 'wall', { x: 0, y: 900 }, 400, 700);
    const knife = dropKnife(stage, { x: -1, y: 0 }, { x: 30, y: 540 });
    stage.step(6);
    // Without the wall, the knife would be held at x = 0, as in the test of the view's edge.
    expect(knife.node.x).toBeLessThan(-10);
  });
});

describe('a knife thrown out of a ring', () => {
  it('bounces off a block that it touched on the ring already', () => {
    const stage = openStage();
    stage.step(6);
    const node = stage.hero.followPlayerOut.knivesCmp.knives[0]!;
    // The knife hangs on the ring, but the box will be a child of `mapWall`, so the position has
    // to go through world coordinates.
    const { x, y } = stage.world.addEntitySys.mapWall.toLocal(node.toWorld());
    addBox(stage, BLOCK_TAG, 'block', { x, y }, 400, 400);
    // These ticks let the contact begin while the knife is still on the ring, before the throw.
    stage.step(2);
    node.events<KnifeEvents>().emit('throwKnife', -EntityTag.Player);
    // The ticks add up: positions are taken 1, 2 and 8 ticks after the throw. The first two give
    // the original direction, the last one the direction after the bounce.
    const [from, to, end] = [1, 1, 6].map((ticks) => {
      stage.step(ticks);
      return node.toWorld().x;
    }) as [number, number, number];
    expect(Math.sign(end - to)).toBe(-Math.sign(to - from));
  });

  it('flies along the tangent, and ignores the slot that the ring has just given it', () => {
    const stage = openStage();
    stage.step(6);
    const { knives } = stage.hero.followPlayerOut.knivesCmp;
    const node = knives[0]!;
    const knife = node.get(CEntityKnife)!;
    // the ring has given the knife a new slot just before the throw
    node.events<KnifeEvents>().emit('updateCount', [3, 5]);
    node.events<KnifeEvents>().emit('throwKnife', -EntityTag.Player);
    // The throw takes the knife out of this same array at once, before any tick, so six become
    // five.
    expect(knives).toHaveLength(5);

    stage.step();
    expect(node.parent).toBe(stage.world.addEntitySys.itemNode);
    expect(node.child('colliderNode')).toMatchObject({ active: false, group: 'landKnife' });

    const from = node.toWorld();
    // The knife is still at the radius of the ring, so its flight starts from where it was.
    expect(Math.hypot(from.x - centre.x, from.y - centre.y)).toBeCloseTo(140);

    stage.step();
    const to = node.toWorld();
    const radial = [from.x - centre.x, from.y - centre.y] as const;
    const moved = [to.x - from.x, to.y - from.y] as const;
    expect(Math.hypot(...moved)).toBeCloseTo(20);

    // The cosine is 0 if the motion is exactly at right angles to the radius. The limit, sin 5° or
    // about 0.087, allows angles from 85 to 95 degrees.
    const cosine = (radial[0] * moved[0] + radial[1] * moved[1]) / (Math.hypot(...radial) * 20);
    expect(Math.abs(cosine)).toBeLessThanOrEqual(Math.sin((5 * Math.PI) / 180) + 1e-6);
    expect([knife.teamID, knife.isFlying]).toEqual([-1, true]);
  });
});

it('a new knife on the ring of the knife boss takes its slot when the ring assigns it, and points outwards', () => {
  const { world, step } = openStage();
  const ring = Object.assign(new Node('ring'), { x: 200, y: 900 });
  world.addEntitySys.enemyNode.add(ring);
  const knives = world.addEntitySys.AddKnife(6, EntityTag.Enemy).map((knife) => {
    world.addKnife(knife);
    return knife.node;
  });
  const forEachKnife = (run: (events: Events<KnifeEvents>, index: number) => void) =>
    knives.forEach((knife, i) => {
      run(knife.events(), i);
    });
  forEachKnife((knife) => {
    knife.emit('updateOwner', { node: ring });
    knife.emit('updateState', KnifeState.Init);
  });
  step();
  expect(knives.every(({ parent }) => parent === ring)).toBe(true);

  // the boss assigns the slots after the tick of the knives
  forEachKnife((knife, i) => {
    knife.emit('updateCount', [i, 6]);
    knife.emit('startChangeToAttack');
  });
  // Slot 1 of 6 lies at 60 degrees on a radius of 140: 140 * cos 60° = 70 and 140 * sin 60° =
  // 121.24. It is taken without waiting for a tick.
  expect(round(knives[1]!)).toEqual({ x: 70, y: 121.24 });

  step(5);
  expect([round(knives[1]!), knives[1]!.rotation]).toEqual([{ x: 70, y: 121.24 }, -60]);
});
