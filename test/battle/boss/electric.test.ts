/*
 * Plays whole fights against the electric boss: its entry, its beams, the enemies from its guns,
 * the loss of its arms and its death. `open` writes a row of configuration, runs the entry and
 * starts the fight, so the times in the tests count from that start. Damage goes through `cut`,
 * which addresses a part by its number, and the results are read from colliders, rotations and the
 * list of enemies.
 */
import { expect, test } from 'vitest';
import type { CEntityBossElectr } from '../../../src/battle/boss/electric/CEntityBossElectr';
import { registeredBosses } from '../../../src/battle/boss/live';
import { CutKind } from '../../../src/battle/enemy/events';
import { E_CTag } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossElectrData } from '../../../src/config/records/bosses';
import { Collider, Skeleton } from '../../../src/engine';
import { addMonster, frameTime, TICK } from '../../support/battle';
import { addRow, openArena } from './arena';

const HEAD = E_CTag.Boss_ElectrHead;
const sizes = {
  el_circle_1: [250, 250],
  el_head_1: [170, 230],
  el_arm_1: [60, 125],
  el_bed_1: [80, 80],
  el_gun_1: [56, 45],
};
/**
 * The only file that `open` provides is this atlas with the sizes of the pictures; other paths
 * yield null.
 */
const pictures = {
  frames: Object.fromEntries(Object.entries(sizes).map(([name, [w, h]]) => [name, { frame: { x: 0, y: 0, w, h } }])),
  meta: { image: 'a.webp' },
};

/**
 * Both strings are lists separated by `#`: one entry per arm in `enemys`, one per attack in
 * `attack`. `more` comes last, so that a test can replace usual values such as `speed_rotate`.
 */
function open(enemys: string, attack: string, more: Partial<ConfigMapBossElectrData> = {}) {
  const usual = { hp: 1000, hp_die: 100, in_time: 1, image: 1, speed_rotate: 10 };
  const lists = { enemys: enemys.split('#'), attack: attack.split('#') };
  addRow(BossType.Electr, usual, lists, more);
  addMonster(10101);
  const arena = openArena(BossType.Electr, {
    read: (path) => (path.endsWith('package_boss.json') ? new TextEncoder().encode(JSON.stringify(pictures)) : null),
  });
  const { ready, runSeconds } = arena;

  const boss = arena.enter<CEntityBossElectr>();
  // The entry takes `in_time` plus 57 animation frames. `ready` is checked 0.05 seconds before
  // that moment and 0.1 seconds after it, so a change of the entry must be made here, too.
  const entrySeconds = usual.in_time + 57 * frameTime;
  runSeconds(entrySeconds - 0.05);
  expect(ready).not.toHaveBeenCalled();
  runSeconds(0.15);
  expect(ready).toHaveBeenCalledTimes(1);
  boss.setBossBegin();

  const lines = () =>
    boss.node.getAllInSubtree(Collider).filter(({ tag, enabled }) => tag === E_CTag.Boss_ElectrLine && enabled);
  // Tags are counted from the head: 0 is the head itself, and 1 is the part of the first entry.
  const tags = () => boss.list_collider.map(({ tag }) => tag - HEAD);
  const cut = (part: number, damage: number) => boss.attack(CutKind.knife, damage, HEAD + part);
  return { ...arena, boss, lines, tags, cut };
}

test('the electric boss announces its beams, shoots them all at once and turns them; later it attacks again', () => {
  const { boss, lines, tags, runSeconds } = open('0*100#90#180*100', '2*3#1*1');
  // The second entry, `90`, has no second field and gets no collider, but the third keeps its
  // number, so 2 is left out.
  expect(tags()).toEqual([0, 1, 3]);
  const arms = boss.show.child('node_p_item')!;
  runSeconds(2 + 44 * frameTime - 0.05);
  expect(lines()).toEqual([]);

  const before = arms.rotation;
  runSeconds(4 * frameTime + 0.1);
  expect(lines().map(({ node }) => node.parent!.scaleY)).toEqual([10, 10]);
  runSeconds(2.9);
  expect(lines().length).toBe(2);
  // With precision -1 the result may be up to 5 degrees off. At 10 degrees per second the arms
  // turn about 30 degrees in the 3 seconds measured.
  expect(arms.rotation - before).toBeCloseTo(29, -1);
  runSeconds(0.2);
  expect(lines()).toEqual([]);

  // 11.6 s after the start of the fight the next attack begins, and the arms stop
  runSeconds(11.5 - 6.75);
  const turning = arms.rotation;
  runSeconds(0.05);
  expect(arms.rotation).toBeGreaterThan(turning);
  runSeconds(0.2);
  const stopped = arms.rotation;
  runSeconds(0.2);
  expect(arms.rotation).toBe(stopped);
});

test.each([
  [10, 1],
  [-10, -1],
])('at %i degrees per second, arrows show in which direction the electric boss turns a beam', (speed_rotate, side) => {
  const { boss } = open('0*100', '2*3', { speed_rotate });
  const marks = boss.node.getAllInSubtree(Skeleton).filter(({ node }) => node.name === 'skel_electr_ball');
  expect(marks.map(({ node }) => node.scaleX)).toEqual([side]);
});

test('every gun of the electric boss fires the enemies of the attack outwards, one after another', () => {
  const { world, boss, runSeconds } = open('0*100#90*100#180*100#270*100', '1*1=10101*0&10101*0.5&10101*1*1#9=1');
  // World coordinates must be converted to those of the parent before they can be assigned to the
  // node.
  Object.assign(world.player.node, world.player.node.parent!.toLocal({ x: 60, y: 60 }));
  runSeconds(1 + 20 * frameTime + 0.1);
  expect(world.Enemys.length).toBe(4);

  const middle = boss.node.toWorld();
  const angle = boss.show.child('node_p_item')!.rotation;
  const places = world.Enemys.map(({ node }) => {
    const { x, y } = node.toWorld();
    return (Math.atan2(middle.x - x, middle.y - y) * 180) / Math.PI;
  });
  // Angles are taken relative to the arms, which turn meanwhile. Adding 720 keeps the remainder
  // positive, and the second remainder turns a rounded 360 into 0: -0.2 becomes 359.8, then 360,
  // then 0.
  expect(places.map((place) => Math.round((place - angle + 720) % 360) % 360)).toEqual([0, 90, 180, 270]);
  runSeconds(0.5);
  // Each of the four guns has fired its second enemy, which is due 0.5 seconds after the first.
  expect(world.Enemys.length).toBe(8);
});

test('without arms the electric boss goes on moving and turning; the stumps kill by touch, but can’t be hurt', () => {
  const { world, boss, lines, tags, cut, runSeconds } = open('0*100#180*100', '1*2', {
    gold: 0,
    move_type: 2,
    speed_move: 10,
    move_dir: { x: 0, y: 1 },
  });
  runSeconds(1 + 48 * frameTime + 0.5);
  expect(lines().length).toBe(2);
  cut(1, 100);
  expect(lines().length).toBe(1);
  cut(2, 150);
  expect(lines()).toEqual([]);
  // Another cut on an arm that is gone must change nothing. The stumps keep their colliders, but
  // only one target is left for the search below.
  cut(2, 150);
  expect(tags()).toEqual([0, 1, 2]);
  expect(boss.getListDWLasterTarget(boss.node.toWorld(), 1000).length).toBe(1);

  const arms = boss.show.child('node_p_item')!;
  for (let i = 0; i < 8; i++) {
    const before = { rotation: arms.rotation, x: boss.node.x, y: boss.node.y };
    runSeconds(1);
    expect(arms.rotation - before.rotation).toBeCloseTo(10, 0);
    expect(Math.hypot(boss.node.x - before.x, boss.node.y - before.y)).toBeCloseTo(10, 0);
  }

  // the boss throws out no enemies, and leaves the family 50 animation frames after the last hit
  cut(0, 899);
  expect(boss.isDead).toBe(false);
  cut(0, 1);
  expect([boss.isDead, GValue.BossSpiderEnemyCount]).toEqual([true, 1]);
  // Looks two ticks before and two ticks after the moment. The boss stays registered for about
  // another second, so the two counts must not be mixed up.
  runSeconds(50 * frameTime - 2 * TICK);
  expect(GValue.BossSpiderEnemyCount).toBe(1);
  runSeconds(4 * TICK);
  expect([GValue.BossSpiderEnemyCount, registeredBosses().length]).toEqual([0, 1]);
  runSeconds(1.1);
  expect([registeredBosses().length, world.Enemys.length]).toEqual([0, 0]);
});
