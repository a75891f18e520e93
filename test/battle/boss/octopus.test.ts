/*
 * Checks the octopus boss by asking, at chosen times, whether points of the view are deadly.
 * `openFight` gives the boss a single attack that outlasts the test, waits for the entry to end,
 * and returns helpers that share one clock. `until` takes times counted from the start of the
 * attack, so they must rise within a fight. `isDeadlyAt` looks at the colliders themselves, so no
 * hero has to be moved about.
 */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { CEntityBossOctopus } from '../../../src/battle/boss/octopus/CEntityBossOctopus';
import { CutKind } from '../../../src/battle/enemy/events';
import { E_CTag, Enum_Audio } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossOctopusData } from '../../../src/config/records/bosses';
import { Collider } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { addMonster, TICK } from '../../support/battle';
import { addRow, openArena } from './arena';

/** Loads the skeletons: their events tell when a tentacle hits the ground. */
const read = (path: string) => (path.includes('/skel') && existsSync(path) ? readFileSync(path) : null);

function openFight(attack: string, row: Partial<ConfigMapBossOctopusData> = {}) {
  const usual = {
    hp: 1000,
    in_time: 1.6,
    target_pos: { x: 0, y: 400 },
    tentacle: '1*-0.02*0.62*30#2*1.02*0.62*330#3*-0.02*0.16*15#4*1.02*0.16*345',
    limb: '0.25*0.8',
    attack: [`0*99*${attack}`],
  };
  addRow(BossType.Octopus, usual, row);
  addMonster(900);
  const arena = openArena(BossType.Octopus, { read });
  const { world, runSeconds, step } = arena;
  const boss = arena.enter<CEntityBossOctopus>();
  runSeconds(3);
  boss.setBossBegin();
  // One step after the start signal sets the attack going before `now` starts at 0.
  step();

  let now = 0;
  const until = (time: number) => {
    // Only the difference is run. Direct calls of `step` don't move `now`, so after them the real
    // time is slightly ahead.
    runSeconds(time - now);
    now = time;
  };
  /** Whether a deadly box covers this point of the view. */
  const isDeadlyAt = (x: number, y: number) =>
    world.node.parent!.getAllInSubtree(Collider).some(({ node, shape, tag, enabled }) => {
      // A collider with tag 0 is switched off as a danger even while it is enabled, so both have
      // to be checked.
      if (!enabled || node.group !== 'otherKnife' || tag === 0 || shape.kind !== 'box') return false;
      // In the node's own coordinates a turned box lies straight, so comparing with half its width
      // and height is enough at any angle.
      const at = node.toLocal({ x, y });
      return Math.abs(at.x - shape.offset.x) <= shape.width / 2 && Math.abs(at.y - shape.offset.y) <= shape.height / 2;
    });
  const cut = (damage: number) => boss.attack(CutKind.knife, damage, E_CTag.Boss_OctopusBody);
  return { ...arena, boss, until, isDeadlyAt, cut };
}

test('octopus tentacles clap in turn; they are harmless while turning, but the ground that they hit kills', () => {
  const sound = vi.spyOn(GAudio, 'playSound');
  // A clap reads tentacle*angle*pause before the next. There is no tentacle 7, and its 9 s must be
  // skipped along with it, or the later claps would fall outside the 2 s that the loop watches.
  const { until, isDeadlyAt, step } = openFight('1=1*110*0.5&7*0*9&2*250*0.5&3*70*0');
  // one point on the first tentacle's way to 110 degrees, and one far out on the strip that it marks
  const pointOnWay = [150, 840] as const;
  const pointOnStrip = [374, 653] as const;
  until(0.3);
  expect([isDeadlyAt(...pointOnWay), isDeadlyAt(...pointOnStrip)]).toEqual([false, false]);

  sound.mockClear();
  const slams: number[] = [];
  for (let tick = 0; tick < 120; tick++) {
    step();
    // The calls add up over the whole loop, so a count above the number of noted slams means a new
    // one in this tick.
    const heard = sound.mock.calls.filter(([clip]) => clip === Enum_Audio.bossOctopusClap).length;
    if (heard > slams.length) {
      slams.push(0.3 + tick * TICK);
      if (slams.length === 1) expect(isDeadlyAt(...pointOnStrip)).toBe(true);
    }
  }
  sound.mockRestore();
  // The slams are 0.5 s apart, as the pauses say. The second argument of `closeTo` allows an error
  // below 0.05 s.
  expect(slams).toEqual([0.93, 1.43, 1.93].map((time) => expect.closeTo(time, 1)));
});

test('an octopus tentacle becomes deadly 0.4 s after it has come to rest, and a beam 0.4 s after it has appeared', () => {
  const deadly = (attack: string, [x, y]: readonly [number, number], times: readonly number[], tentacle?: string) => {
    const { until, isDeadlyAt } = openFight(attack, tentacle === undefined ? {} : { tentacle });
    return times.map((time) => {
      until(time);
      return isDeadlyAt(x, y);
    });
  };
  // a point on the third tentacle, which is back at rest after 1.45 s
  const rest = [55, 440] as const;
  // Rest at 1.45 s plus 0.4 s gives 1.85 s, which lies between the last two times.
  expect(deadly('1=3*70*0', rest, [0.1, 1.5, 1.8, 1.9])).toEqual([false, false, false, true]);
  // The same tentacle sets off again at 1.6 s, before those 0.4 s are over, so it does not become
  // deadly at 1.85 s.
  expect(deadly('1=3*70*1.6&3*70*0', rest, [1.5, 1.9, 2.2])).toEqual([false, false, false]);
  expect(deadly('4=1', [650, 870], [0.35, 0.45], '')).toEqual([false, true]);
});

test('octopus tentacles spit small enemies one after another, and stop when the octopus dies', () => {
  const { world, until, boss, cut } = openFight('3=900*3*0.4');
  const counts = [0.75, 0.85, 1.15, 1.25, 1.55, 1.65].map((time) => {
    until(time);
    return world.Enemys.length;
  });
  // Each of the four tentacles spits one enemy per round, at about 0.8, 1.2 and 1.6 s.
  expect(counts).toEqual([0, 4, 4, 8, 8, 12]);
  cut(1000);
  expect(boss.isDead).toBe(true);

  const other = openFight('3=900*3*0.4');
  other.until(0.9);
  other.cut(1000);
  other.until(3);
  // Death at 0.9 s falls after the first round, so the two rounds still to come must not add any
  // enemies.
  expect(other.world.Enemys.length).toBe(4);
});

test('the beam from the octopus’s mouth sweeps from right to left, and reaches only as far as its warning', () => {
  const { until, isDeadlyAt } = openFight('4=1', { tentacle: '' });
  // the body is at (360, 1040)
  const at = (degrees: number, reach: number) => {
    // Angles count from straight down, and y grows downwards. `at(180, 590)` is thus the point
    // (360, 450) above the body; angles below 180 lie to the right of it, and angles above to the
    // left.
    const turn = (degrees * Math.PI) / 180;
    return isDeadlyAt(360 + reach * Math.sin(turn), 1040 + reach * Math.cos(turn));
  };
  until(0.5);
  expect([at(121, 420), at(180, 590)]).toEqual([true, false]);
  until(1.5);
  // The beam now points straight up and ends between 590 and 620 units from the body. It has
  // already left 150 degrees.
  expect([at(180, 590), at(180, 620), at(150, 500)]).toEqual([true, false, false]);
  until(2.4);
  expect(at(238, 420)).toBe(true);
  until(2.6);
  expect(at(238, 420)).toBe(false);
});

test('a dying octopus is harmless at once, and is removed after its explosions', () => {
  const { boss, isDeadlyAt, until, step, cut } = openFight('2=3*40*0.5&4*335*0', { hp_die: 100 });
  until(1.5);
  expect([isDeadlyAt(60, 400), isDeadlyAt(600, 980)]).toEqual([true, true]);

  // With `hp_die` at 100, a cut of 900 from 1000 blood is enough to kill.
  cut(900);
  step(2);
  const deadly = boss.node
    .getAllInSubtree(Collider)
    .filter(({ node, tag }) => node.group === 'otherKnife' && tag !== 0);
  expect([boss.isDead, deadly.length]).toEqual([true, 0]);

  until(4.2);
  expect(boss.node.isValid).toBe(true);
  until(4.6);
  expect(boss.node.isValid).toBe(false);
});
