/*
 * Fights the flower boss: heads that die one by one, leaves shot at the hero, seeds that grow into
 * small flowers, and vines. `openFight` runs the entry but does not start the fight; a test calls
 * `begin` for that, so it can also kill heads beforehand. `cut` hurts the part with a given index,
 * and `shots` records each leaf. The real skeletons are loaded, because the colliders follow their
 * bones.
 */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { CEntityBossFlower } from '../../../src/battle/boss/flower/CEntityBossFlower';
import { registeredBosses } from '../../../src/battle/boss/live';
import { CutKind } from '../../../src/battle/enemy/events';
import { E_CTag } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import { PfNum } from '../../../src/common/widgets/PfNum';
import type { ConfigMapBossFlowerData } from '../../../src/config/records/bosses';
import { Collider } from '../../../src/engine';
import { addMonster } from '../../support/battle';
import { round } from '../hero/stage';
import { addRow, openArena } from './arena';

/** Loads the skeletons: their bones determine where the colliders of heads and vines are. */
const read = (path: string) => (path.includes('/skel') && existsSync(path) ? readFileSync(path) : null);

/**
 * `attack` gets a fixed beginning here, so a test passes only the part after the second star.
 * `row` can replace usual values, such as the list of heads.
 */
function openFight(attack: string, row: Partial<ConfigMapBossFlowerData> = {}) {
  const usual = {
    hp: 1000,
    in_time: 1.6,
    target_pos: { x: 0, y: 420 },
    head: ['0*-0.6*0.7', '1*0*0.8', '2*0.6*0.7'],
    vine: ['1*35*-1*0.25*0.6'],
    littleFlower: '500*2*320*0.3*50',
    attack: [`0*99*${attack}`],
  };
  addRow(BossType.Flower, usual, row);
  addMonster(900);
  const arena = openArena(BossType.Flower, { read });

  const boss = arena.enter<CEntityBossFlower>();
  // Watches the method without replacing it, so the leaves still fly.
  const shots = vi.spyOn(boss, 'shootLeaf');
  arena.runSeconds(3);
  const begin = () => {
    boss.setBossBegin();
    arena.step();
  };
  const cut = (index: number, damage: number) => boss.attack(CutKind.knife, damage, E_CTag.Boss_Flower + index);
  return { ...arena, boss, shots, begin, cut };
}
const bloodOfHeads = (boss: CEntityBossFlower) => boss.heads.map(({ part }) => part.blood);

test('each head of the flower boss has its own blood; the boss dies with its last head, and is harmless then', () => {
  const { boss, cut, world, step, runSeconds } = openFight('4=1');
  cut(1, 1000);
  expect([bloodOfHeads(boss), boss.isDead]).toEqual([[1000, 0, 1000], false]);
  // The effect is taken from the dead head itself, to show that a cut on it neither costs blood
  // nor makes a spark.
  const { effect } = boss.heads[1]!.part;
  const spark = vi.spyOn(effect!, 'hit');
  cut(1, 10);
  expect([bloodOfHeads(boss), spark.mock.calls.length]).toEqual([[1000, 0, 1000], 0]);
  expect(boss.getListDWLasterTarget(boss.node.toWorld(), 2000).length).toBe(2);

  // This enemy is added before the boss dies and must outlive it, so that a knife can be tried on
  // it below.
  const enemy = world.addEntitySys.addSleepEnemys(900, { x: 300, y: 400 })!;
  cut(0, 1000);
  cut(2, 1000);
  expect(boss.isDead).toBe(true);
  step(2);
  expect(boss.node.getAllInSubtree(Collider).filter(({ enabled }) => enabled)).toEqual([]);

  // other enemies can still be cut
  const [knife] = world.addEntitySys.AddKnife(1, 1);
  // The knife goes into the layer of the enemy, so both positions are in the same coordinates and
  // can be copied.
  world.addEntitySys.enemyNode.add(knife!.node);
  Object.assign(knife!.node, { x: enemy.node.x, y: enemy.node.y });
  step(3);
  expect(enemy.isFullBlood()).toBe(false);
  runSeconds(3.4);
  expect(registeredBosses()).toEqual([]);
});

test.each([
  ['between its last two heads if they die almost together', 0.2, 0],
  ['at its last head otherwise', 1, 1],
])('the star in which the flower boss ends opens %s', (_where, secondsBetween, share) => {
  // The heads stand at -0.6 and 0.6, so the point between them is the middle of the boss. With
  // `share` 0 the star is expected there, with 1 at the last head.
  const { boss, cut, runSeconds } = openFight('4=1', { head: ['0*-0.6*0.7', '1*0.6*0.7'] });
  cut(0, 1000);
  runSeconds(secondsBetween);
  cut(1, 1000);
  runSeconds(2.7);
  const lastHead = boss.heads[1]!.blossomInWorld();
  const star = boss.node.parent!.child('climax')!.toWorld();
  const middle = boss.node.toWorld().x;
  expect(Math.abs(star.x - (middle + share * (lastHead.x - middle)))).toBeLessThan(20);
});

test('a flower head shoots a fan of leaves at the hero; a dead head neither shoots nor delays others', () => {
  const one = { head: ['0*0*1'] };
  const { world, boss, begin, shots, runSeconds } = openFight('2=0*400*20*3*0', one);
  const hero = world.player.node;
  // The hero stands straight below the head, so the middle leaf of the fan flies straight down,
  // with velocity (0, -400).
  Object.assign(hero, hero.parent!.toLocal({ x: 360, y: 300 }));
  begin();
  runSeconds(0.9);
  expect(shots).not.toHaveBeenCalled();
  runSeconds(0.1);
  // The leaves are 20 degrees apart at speed 400: 400 * sin 20° = 136.8 and 400 * cos 20° = 375.9.
  expect(shots.mock.calls.map(([, velocity]) => velocity)).toEqual([
    { x: expect.closeTo(-136.8, 1), y: expect.closeTo(-375.9, 1) },
    { x: expect.closeTo(0, 1), y: expect.closeTo(-400, 1) },
    { x: expect.closeTo(136.8, 1), y: expect.closeTo(-375.9, 1) },
  ]);
  expect(boss.node.isValid).toBe(true);

  const two = openFight('2=0*400*20*3*2&1*400*20*3*0', { head: ['0*-0.4*0.8', '1*0.4*0.8'] });
  // The head is killed before the fight begins, so its part of the attack must be left out. The
  // other head has shot its three leaves after 1 second, and no more follow in the next 2.5.
  two.cut(0, 1000);
  two.begin();
  two.runSeconds(1);
  expect(two.shots).toHaveBeenCalledTimes(3);
  two.runSeconds(2.5);
  expect(two.shots).toHaveBeenCalledTimes(3);
});

test('a flower head that dies before its attack does not play the animation of the attack', () => {
  const { boss, begin, cut, runSeconds } = openFight('2=0*400*20*3*1&1*400*20*3*0', {
    head: ['0*-0.4*0.8', '1*0.4*0.8'],
  });
  begin();
  cut(1, 1000);
  runSeconds(1.5);
  // If the attack still started its animation, that would replace the one of the death, and the
  // name would differ.
  expect(boss.heads[1]!.skeleton.describe()).toMatch(/^die/);
});

test.each([
  ['three heads', ['0*-0.6*0.7', '1*0*0.8', '2*0.6*0.7'], 5],
  ['one head', ['0*0*1'], 3],
])(
  'flower boss with %s: a seed becomes a small flower that shoots, can be cut, and dies with the boss',
  (_what, head, first) => {
    const { boss, begin, cut, shots, runSeconds, step, world } = openFight('3=0*0.5*-0.25', { head });
    world.player.curAttack = 0;
    begin();
    // Searches anew at each call, because the collider appears only when the seed has grown and is
    // gone after the death. Its index is the number of heads plus 2: 5 for three heads, 3 for one.
    const grown = () => boss.node.getAllInSubtree(Collider).find(({ tag }) => tag === E_CTag.Boss_Flower + first);
    // Waits for the flower instead of a fixed time, but for 600 ticks at most, so a seed that
    // never grows fails the test instead of hanging it.
    for (let i = 0; !grown() && i < 600; i++) step();
    expect(round(grown()!.node.toWorld())).toEqual(round({ x: 540, y: 480 }));
    runSeconds(1.4);
    expect(shots).toHaveBeenCalledTimes(3);
    cut(first, 20);
    expect(boss.isDead).toBe(false);
    // The node is kept from before the death, since its parts are still read while it fades.
    const flower = grown()!.node.parent!;
    for (let i = 0; i < head.length; i++) cut(i, 1000);
    runSeconds(0.25);
    // the plant and its number fade, but not the burst
    const number = flower.getAllInSubtree(PfNum)[0]!.node;
    expect([flower.opacity, flower.child('plant')!.opacity, number.opacity]).toEqual([255, 0, 0]);
    runSeconds(0.7);
    expect([boss.isDead, grown()]).toEqual([true, undefined]);
  },
);

test('a vine of the flower whips only inside its warning mark, and hurts nobody while it grows', () => {
  const { boss, begin, step } = openFight('1=1*-35*0*1');
  begin();
  /** Corners of all deadly parts of the vine, in view units. */
  const reach = () =>
    boss.layerBehind
      .getAllInSubtree(Collider)
      .filter(
        ({ node, shape, tag }) => node.parent!.name === 'vine' && shape.kind === 'box' && shape.width < 100 && tag,
      )
      .flatMap(({ node, shape }) => {
        // The shape is centred on its node, so the corners lie half a width and half a height from
        // it. `toWorld` adds the rotation and scale of the vine.
        const { width = 0, height = 0 } = shape as { width?: number; height?: number };
        return [-1, 1].flatMap((x) => [-1, 1].map((y) => node.toWorld({ x: (x * width) / 2, y: (y * height) / 2 })));
      });

  const seen: { x: number; y: number }[] = [];
  for (let i = 0; i < 150; i++) {
    step();
    // the vine grows and coils up for 1.1 seconds, then it whips
    if (i > 1 && i < 64) expect(reach()).toEqual([]);
    else if (i > 66) seen.push(...reach());
  }

  const [xs, ys] = [seen.map(({ x }) => x), seen.map(({ y }) => y)];
  // This also proves that deadly parts were seen at all: the maximum of an empty list is
  // -Infinity, and the limits below would hold for it, too.
  expect(Math.max(...xs)).toBeGreaterThan(380);
  // the root is at (0, 800), the mark is 468 wide and 360 high
  expect([Math.max(...xs) < 455, Math.max(...ys) < 890, Math.min(...ys) > 505]).toEqual([true, true, true]);
});
