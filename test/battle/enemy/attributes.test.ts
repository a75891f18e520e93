/*
 * Checks the special behaviours that the `skills` of an enemy's row give it, such as sleeping,
 * following a path, splitting, spitting, healing and growing thorns. Each test opens a stage, adds
 * enemies with short parameter strings, steps the stage tick by tick and compares positions,
 * buffs, radii or the list of living enemies. Enemy nodes are reused: an enemy added after a
 * removal gets the same node, so several tests check that nothing of the former enemy stays
 * behind. Path points are fractions of a view of 720 by 1280 units.
 */
import { expect, test, vi } from 'vitest';
import { EnemyAttrThronCom } from '../../../src/battle/enemy/attributes/EnemyAttrThronCom';
import { EnemyAttrTrackCom } from '../../../src/battle/enemy/attributes/EnemyAttrTrackCom';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { EnemyAction, EnemyAttr, EnemyBuff, EnemyMoveType } from '../../../src/common/Types';
import type { Vec2 } from '../../../src/engine';
import { stepUntil } from '../../support/engine';
import { frameTime, openStage } from './stage';

const far = { x: 600, y: 1000 };
const at = ({ node }: EntityEnemy): Vec2 => ({ x: node.x, y: node.y });
/**
 * Matches within 0.0005, because positions come from sums of many small steps.
 */
const near = (x: number, y: number) => ({ x: expect.closeTo(x, 3), y: expect.closeTo(y, 3) });

test('a behaviour ends with its enemy, and the next enemy on the same node does not have it', () => {
  const stage = openStage();
  const first = stage.add(
    {
      skills: [
        [EnemyAttr.Thron, '1*1*66*100'],
        [EnemyAttr.Track, '0.5*0.5#0.6*0.6'],
      ],
    },
    far,
  );
  const track = first.node.get(EnemyAttrTrackCom);
  stage.step(61 + 35); // the thorns are coming out
  first.removeSelf();
  const second = stage.add({ skills: [[EnemyAttr.Track, '0.5*0.5#0.6*0.6']] }, far);
  expect(second.node).toBe(first.node);
  expect(second.node.get(EnemyAttrThronCom)).toBeNull();
  // The component for the path is kept and used again, while the one for thorns, which the second
  // enemy lacks, must be gone from the node.
  expect(second.node.get(EnemyAttrTrackCom)).toBe(track);
  // Two seconds are enough for an animation left over from the first enemy to set the radius to
  // 100.
  stage.step(120);
  expect(second.radius).toBe(66);
});

test('a sleeping enemy wakes up when it comes into view on the side towards which the path leads', () => {
  // The row `0*0.1` moves the waking line inwards by 0 of the width and 0.1 of the height. For
  // paths along y that is 128 units, hence 1152 and 128; for paths along x it is the edge itself,
  // 0 or 720.
  const cases: [tag: number, start: Vec2, step: Vec2, wakesAt: Vec2][] = [
    [1, { x: 360, y: 1300 }, { x: 0, y: -10 }, { x: 360, y: 1152 }],
    [2, { x: 360, y: 0 }, { x: 0, y: 10 }, { x: 360, y: 128 }],
    [3, { x: -90, y: 640 }, { x: 10, y: 0 }, { x: 0, y: 640 }],
    [4, { x: 810, y: 640 }, { x: -10, y: 0 }, { x: 720, y: 640 }],
  ];
  const stage = openStage();
  for (const [tag, start, move, wakesAt] of cases) {
    stage.world.mapMgr.curDirTag = tag;
    const enemy = stage.add({ skills: [[EnemyAttr.Sleep, '0*0.1']] }, start);
    expect(enemy.stateCom.state).toBe(EnemyAction.Sleep);
    expect(enemy.uiNode.opacity).toBe(100);
    const moveAndStep = () => {
      enemy.node.x += move.x;
      enemy.node.y += move.y;
      stage.step();
    };
    stepUntil(() => enemy.stateCom.state !== EnemyAction.Sleep, moveAndStep);
    // The enemy is moved 10 units before each tick, so it can be past the line by almost that much
    // when it wakes.
    expect(Math.hypot(enemy.node.x - wakesAt.x, enemy.node.y - wakesAt.y), `direction ${tag}`).toBeLessThan(10);
  }
});

test('an enemy that enters stops exactly at the end of its entry path, also if the row has odd minus signs', () => {
  const stage = openStage();
  // Worked out for the first row: 0.2 * 720 = 144, 1.2 * 1280 = 1536 and 0.8 * 1280 = 1024. In the
  // second row a quotation mark stands before the minus sign, and the number must still be read as
  // -0.2, which gives -256.
  const cases: [param: string, from: Vec2, to: Vec2, rotation: number][] = [
    ['0.2*1.2#0.2*0.8', near(144, 1536), near(144, 1024), 0],
    ['0.8*‘-0.2#0.8*0.2', near(576, -256), near(576, 256), 180],
  ];
  for (const [param, from, to, rotation] of cases) {
    const enemy = stage.add({ speed: { x: 290, y: 290 }, skills: [[EnemyAttr.Enter, param]] }, far);
    expect(at(enemy)).toEqual(from);
    // The way of 512 units takes less than 2 s at speed 290, and it is not a whole number of
    // steps. After 5 s an enemy that overshot or went on would be off the end point.
    stage.step(300);
    expect(at(enemy)).toEqual(to);
    // Half a turn may be given as 180 or -180, so the sign is dropped.
    expect(Math.abs(enemy.node.rotation)).toBeCloseTo(rotation);
  }
});

test('the path of an enemy scrolls with the map', () => {
  const stage = openStage();
  const enemy = stage.add({ speed: { x: 300, y: 300 }, skills: [[EnemyAttr.Enter, '0.5*1#0.5*0.5']] }, far);
  // The end of the path is at y = 640 on the map. With the map shifted by -200 this is 440 in
  // world coordinates.
  stage.world.mapMgr.mapTop.y = -200;
  stage.step(300);
  expect(enemy.node.toWorld()).toEqual(near(360, 440));
});

test('a patrolling enemy starts when it rests or reaches the first point, and then follows a closed path', () => {
  const stage = openStage();
  const track: [number, string] = [EnemyAttr.Track, '0.5*0.5#0.75*0.5#0.75*0.75'];
  // As long as touching is off, the enemy stays where it was added; the first tick after it is on
  // puts the enemy on the first point of its path.
  stage.world.setTouching(false);
  const enemy = stage.add({ speed: { x: 600, y: 600 }, skills: [track] }, far);
  stage.step(30);
  expect(at(enemy)).toEqual(far);
  stage.world.setTouching(true);
  stage.step();
  expect(at(enemy)).toEqual(near(360, 640));
  // After the third point the path leads straight back to the first. The longest leg is that
  // diagonal of about 367 units, or 37 ticks at 10 units per tick, so 60 ticks leave a margin. The
  // exact comparison in the loop demands that the enemy lands on each corner instead of cutting
  // it.
  const corners = [
    [540, 640],
    [540, 960],
    [360, 640],
    [540, 640],
  ] as const;
  for (const [x, y] of corners) {
    const ticks = stepUntil(() => enemy.node.x === x && enemy.node.y === y);
    expect(ticks, `${x}, ${y}`).toBeLessThan(60);
    stage.step();
  }
});

test('an enemy that flies along its path only once is removed at the end, as a kill without gold', () => {
  const stage = openStage();
  const kills = vi.spyOn(stage.world, 'addKillCount');
  const enemy = stage.add(
    { speed: { x: 300, y: 300 }, dropGold: 5, skills: [[EnemyAttr.TrackOnce, '0.5*1.05#0.5*0']] },
    far,
  );
  expect(at(enemy)).toEqual(near(360, 1344));
  // 1344 units at 300 per second are 268.8 ticks, so the enemy is removed in tick 269.
  expect(stepUntil(() => enemy.isDead)).toBe(Math.ceil((1344 / 300) * 60));
  stage.step(20); // a killed enemy would pay its gold a moment later
  expect(kills).toHaveBeenCalledTimes(1);
  expect(stage.hud.calls.map(([name]) => name)).not.toContain('playGoldFlyEffect');
  expect(stage.world.Enemys).toEqual([]);
});

test('a splitting enemy throws its children up to 200 units away, and adds them to the world before it leaves', () => {
  const stage = openStage();
  // The row asks for 3 children with half of the parent's blood and gold and a size factor of 1.3.
  // Blood between 100 and 120 becomes 50 to 60, and 10 gold becomes 5.
  const parent = stage.add({ blood: { x: 100, y: 120 }, dropGold: 10, skills: [[EnemyAttr.Split, '3*0.5*1.3']] }, far);
  let countBefore = 0;
  const remove = stage.world.removeEnemy.bind(stage.world);
  // The spy counts the enemies at the moment of the parent's removal and then really removes it.
  // Four means that the parent and its three children are in the list together, so the world is at
  // no time without enemies.
  vi.spyOn(stage.world, 'removeEnemy').mockImplementationOnce((enemy) => {
    countBefore = stage.world.Enemys.length;
    remove(enemy);
  });
  parent.die();
  expect(countBefore).toBe(4);
  const children = [...stage.world.Enemys];
  expect(children).toHaveLength(3);
  for (const child of children) {
    const { imageId, dropGold, size } = child.data.cData!;
    expect([imageId, dropGold, size.x]).toEqual([4, 5, 130]);
    expect(child.data.blood).toBeGreaterThanOrEqual(50);
    expect(child.data.blood).toBeLessThanOrEqual(60);
  }
  stage.step(17);
  // In flight the children are in the group `default`; between ticks 17 and 19 they land, join the
  // group `enemy` and can act.
  expect(children.map((child) => child.colliderNode.group)).toEqual(['default', 'default', 'default']);
  stage.step(2);
  for (const child of children) {
    expect([child.colliderNode.group, child.actionAble, child.node.scaleX]).toEqual(['enemy', true, 1.3]);
    const way = Math.hypot(child.node.x - far.x, child.node.y - far.y);
    expect(way).toBeGreaterThan(98);
    expect(way).toBeLessThan(202);
  }
});

test('a child of a splitting enemy can kill the hero 0.4 s after its parent has thrown it, but not earlier', () => {
  const stage = openStage();
  const { player: hero } = stage.world;
  stage.add({ skills: [[EnemyAttr.Split, '1*0.5*1']] }, hero.node).die();
  const [child] = stage.world.Enemys;
  hero.invincible = false;
  // The hero is put on the child before each tick, so contact is constant and the time measured is
  // the child's harmless phase alone. The comparison with one decimal allows 0.05 s, or three
  // ticks.
  const stayOnChild = () => {
    Object.assign(hero.node, at(child!));
    stage.step();
  };
  expect(stepUntil(() => hero.isDead, stayOnChild) / 60).toBeCloseTo(0.4, 1);
});

test('if a child of a splitting enemy is killed in flight, the next enemy on its node does not move', () => {
  const stage = openStage();
  stage.add({ skills: [[EnemyAttr.Split, '1*0.5*1']] }, far).die();
  const [child] = stage.world.Enemys;
  child!.die();
  stepUntil(() => child!.isDieOver);
  // This enemy has speed 0, so any change of its position would come from the flight of the dead
  // child on the same node.
  const next = stage.add(
    { moveType: EnemyMoveType.Follow, speed: { x: 0, y: 0 } },
    { x: 200, y: 900 },
    { start: false },
  );
  expect(next.node).toBe(child!.node);
  stage.step(60);
  expect(at(next)).toEqual({ x: 200, y: 900 });
  expect(next.getMoveType()).toBe(0);
});

test('a spitting enemy charges, spits and closes its mouth at the right times, again and again', () => {
  const stage = openStage();
  const { world } = stage;
  const spitter = stage.add(
    {
      imageId: 5,
      moveType: EnemyMoveType.Follow,
      speed: { x: 10, y: 10 },
      skills: [[EnemyAttr.Vomit, '3*5*0.15*1.2*200']],
    },
    { x: 360, y: 1000 },
  );
  // The count includes the spitting enemy, so `born(2)` waits for its first child. The result is
  // the number of ticks since the previous wait, not since the start.
  const born = (count: number) => stepUntil(() => world.Enemys.length >= count);
  // The time up to the first child: 5 s of walking, 22 frames of animation and 0.25 s, which is
  // also the interval between children.
  const charge = 5 + 22 * frameTime + 0.25;
  expect(born(2) / 60).toBeCloseTo(charge, 1);
  const child = world.Enemys[1]!;
  expect(child.data.cData!.imageId).toBe(6);
  expect(child.data.moveSpeed).toBe(200);
  expect(child.moveCom.curDir).toEqual(near(0, -1)); // towards the hero below
  expect(born(3) / 60).toBeCloseTo(0.25, 1);
  expect(born(4) / 60).toBeCloseTo(0.25, 1);
  expect(spitter.node.y).toBeCloseTo(950, 0); // the spitting enemy walked for 5 s and then stood still
  // The enemy can move again after its mouth has closed, and from then on a full charge passes
  // before the next child.
  expect(stepUntil(() => spitter.moveAble) / 60).toBeCloseTo(3 * frameTime + 0.2, 1);
  expect(born(5) / 60).toBeCloseTo(charge, 1);

  // if an enemy is removed while it spits, the next spitting enemy on the same node starts from the beginning
  spitter.removeSelf();
  // Children of the removed enemy may still be alive, so the count starts from them: one more is
  // the new spitting enemy, two more is its first child.
  const before = world.Enemys.length;
  const next = stage.add({ imageId: 5, skills: [[EnemyAttr.Vomit, '3*5*0.15*1.2*200']] }, { x: 360, y: 1000 });
  expect(next.node).toBe(spitter.node);
  expect(born(before + 2) / 60).toBeCloseTo(charge, 1);
});

test('a healer heals the nearest wounded enemy, never itself, and stops when it is removed', () => {
  const stage = openStage();
  // The healer reaches 300 units. The patient is 200 away, the other wounded enemies 250 and 310,
  // and the healer itself is wounded too, so choosing by distance alone would pick the wrong one.
  const healer = stage.add({ skills: [[EnemyAttr.Doctor, '300*1*2*2*1']] }, { x: 300, y: 900 });
  const patient = stage.add({ blood: { x: 200, y: 200 } }, { x: 300, y: 700 });
  stage.add({}, { x: 300, y: 800 }); // nearer, but not wounded
  const farther = [650, 590].map((y) => stage.add({}, { x: 300, y })); // the second is out of reach
  for (const enemy of farther) enemy.bloodChange(-50);
  healer.bloodChange(-50);
  patient.bloodChange(-100);
  const treated = () => patient.hasBuff(EnemyBuff.Treat);
  expect(stepUntil(treated)).toBe(122); // the first tick after 2 s ends the healer's rest, the next searches
  const beam = stage.world.addEntitySys.shadowNode.child('treat')!;
  stage.step(3);
  expect(beam.scaleY).toBeCloseTo(1.2); // 3 ticks with 0.4 each; the patient is at scale 2
  // Healing has not begun while the beam is still growing.
  expect(patient.getHp()).toBe(100);
  stage.step(3);
  // Six ticks of 0.4 would give 2.4, but the beam stops at the patient.
  expect(beam.scaleY).toBe(2);
  expect(stepUntil(() => !treated())).toBeLessThan(120);
  // One percent of 200 blood per second for about 1.9 s adds 3.8; the comparison allows 0.5.
  expect(patient.getHp()).toBeCloseTo(100 + 200 * 0.01 * 1.9, 0);
  expect([healer, ...farther].map((enemy) => enemy.getHp())).toEqual([50, 50, 50]);

  stepUntil(treated);
  // The healer is removed during a treatment, and the buff and the beam must go with it at once.
  healer.removeSelf();
  expect(treated()).toBe(false);
  expect(beam.isValid).toBe(false);
});

test('an enemy with two healers is still healed when one of them dies; the next enemy on its node is not healed', () => {
  const stage = openStage();
  // A treatment of 60 s without rest keeps both healers busy with the same patient throughout the
  // test.
  const doctor: [number, string] = [EnemyAttr.Doctor, '500*1*60*0*1'];
  const patient = stage.add({}, { x: 300, y: 700 });
  patient.bloodChange(-90);
  const healers = [300, 400].map((x) => stage.add({ skills: [doctor] }, { x, y: 900 }));
  stage.step(5);
  healers[0]!.die();
  expect(patient.hasBuff(EnemyBuff.Treat)).toBe(true);
  patient.removeSelf();
  const stranger = stage.add({}, { x: 300, y: 700 });
  expect(stranger.node).toBe(patient.node);
  stranger.bloodChange(-90);
  stage.step(1);
  // This healer began with the former enemy on that node. Its removal must not leave the newcomer
  // with a buff.
  healers[1]!.removeSelf();
  expect(stranger.hasBuff(EnemyBuff.Treat)).toBe(false);
  stranger.addBuff(EnemyBuff.Treat);
  expect(stranger.hasBuff(EnemyBuff.Treat)).toBe(true); // no healer has removed a buff that it did not add
});

test('thorns appear, disappear and change the radius during the animation, not when the phase begins', () => {
  const stage = openStage();
  const pictures: string[] = [];
  const enemy = stage.add({ imageId: 10, skills: [[EnemyAttr.Thron, '2*2*66*100']] }, far);
  // The names of the pictures are recorded instead of shown, which gives the test the moment of
  // each change.
  vi.spyOn(enemy.uiCom, 'refreshSkinSpr').mockImplementation((name) => void pictures.push(name));
  const shows = (name: string) => stepUntil(() => pictures.at(-1) === name);
  stage.step(121); // the first tick after 2 s
  expect(shows('e_10_1') / 60).toBeCloseTo(42 * frameTime, 1);
  expect(enemy.radius).toBe(66);
  expect(stepUntil(() => enemy.radius === 100) / 60).toBeCloseTo(7 * frameTime, 1);
  // The phase lasts 2 s, of which 42 + 7 = 49 frames are already over. The picture without thorns
  // comes 8 frames into the next phase, and the radius follows 5 frames later.
  expect(shows('e_10_0') / 60).toBeCloseTo(2 - 49 * frameTime + 8 * frameTime, 1);
  expect(stepUntil(() => enemy.radius === 66) / 60).toBeCloseTo(5 * frameTime, 1);
});
