/*
 * Fights the fire giant and checks the timing of its mouth and hands, its lines of fire, which
 * parts can be hurt, and its death with and without images. `openFight` prepares the configuration
 * and runs the entry; a test that needs attacks then calls `setBossBegin`. Cuts go through
 * `hurtBossOrEnemy` with a collider, as the parts are told apart by their tags. Sounds serve as
 * marks of time: the tests count charges and steps instead of looking into the boss.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CEntityBossFire } from '../../../src/battle/boss/fire/CEntityBossFire';
import { registeredBosses } from '../../../src/battle/boss/live';
import { hurtBossOrEnemy } from '../../../src/battle/contact/hits';
import { CutKind, HitKind } from '../../../src/battle/enemy/events';
import { E_CTag, Enum_Audio } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossFireData } from '../../../src/config/records/bosses';
import { Collider } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { addMonster, frameTime } from '../../support/battle';
import { stepUntil } from '../../support/engine';
import { addRow, openArena } from './arena';

// The spy on `GAudio` sits on a shared object. Without this, calls of one test would be counted in
// the next.
afterEach(() => void vi.restoreAllMocks());

const SLAM = '0*0.5*0.4*0.5*90*-100';
/**
 * Takes the collider instead of the boss, so that the way from a touched collider to its boss is
 * tested, too.
 */
const cut = (part: Collider, damage: number) => hurtBossOrEnemy(part, CutKind.knife, HitKind.main, [damage]);
const pictures = {
  frames: Object.fromEntries(
    Object.entries({ bf_head_1: [420, 540], bf_body_1: [560, 120], bf_hand_1: [220, 400] }).map(([name, [w, h]]) => [
      name,
      { frame: { x: 0, y: 0, w, h } },
    ]),
  ),
  meta: { image: 'a.webp' },
};

/**
 * With `hasImages` false the atlas is not found either, and the boss must get along without the
 * sizes of its pictures.
 */
function openFight(enemys: string[], more: Partial<ConfigMapBossFireData> = {}, hasImages = true) {
  const hands = { lhands: [SLAM], rhands: [SLAM] };
  addRow(BossType.Fire, { hp: 1000, il: 0, ir: 0, ih: 0, enemys, end_pos: { x: 0, y: 560 } }, hands, more);
  addMonster(10101);
  const arena = openArena(BossType.Fire, {
    read: (path) =>
      hasImages && path.endsWith('package_test.json') ? new TextEncoder().encode(JSON.stringify(pictures)) : null,
  });
  const boss = arena.enter<CEntityBossFire>();
  arena.runSeconds(1.2);
  expect(arena.ready).toHaveBeenCalledTimes(1);
  // The spy starts after the entry, so sounds of the entry are not counted.
  const sounds = vi.spyOn(GAudio, 'playSound');
  const timesPlayed = (sound: string) => sounds.mock.calls.filter(([name]) => name === sound).length;
  // Returns the first match, even a disabled one. The exclamation mark only quiets the compiler:
  // without a match the result is undefined.
  const colliderWithTag = (tag: number) =>
    boss.node.getAllInSubtree(Collider).find((collider) => collider.tag === tag)!;
  return { ...arena, boss, timesPlayed, colliderWithTag };
}

test('the fire giant charges at once, spits 1.27 s later, and slams only if its mouth closes in time', () => {
  const { world, boss, runSeconds, timesPlayed } = openFight(['5=0.5=1=10101*0*-1*0', '5=1=2=0*3']);
  boss.setBossBegin(true);
  runSeconds(1 / 60);
  expect(timesPlayed(Enum_Audio.bossFireCharge)).toBe(1);
  // The shot is due 38 frames after the charge, or 1.27 seconds at 30 frames per second. The enemy
  // must be missing 0.05 seconds before that and present 0.05 seconds after it.
  runSeconds(38 * frameTime - 0.05);
  expect(world.Enemys.length).toBe(0);
  runSeconds(0.1);
  expect(world.Enemys.length).toBe(1);

  // Together with the runs above this ends 0.1 seconds before the slam, which is due 74 frames and
  // 0.5 seconds after the charge. The next run ends 0.1 seconds after it, when two steps have
  // sounded.
  runSeconds(36 * frameTime + 0.5 - 0.15);
  expect(timesPlayed(Enum_Audio.bossFireStep)).toBe(0);
  runSeconds(0.2);
  expect(timesPlayed(Enum_Audio.bossFireStep)).toBe(2);

  // during the second attack the mouth stays open so long that the hands don't slam
  stepUntil(() => timesPlayed(Enum_Audio.bossFireCharge) >= 2);
  const line = boss.node.getAllInSubtree(Collider).find(({ tag }) => tag === E_CTag.Enemy_FireLine)!;
  // The line must not hurt while it is only a warning: its collider is off after 31 frames and on
  // after 33.
  runSeconds(31 * frameTime);
  expect(line.enabled).toBe(false);
  runSeconds(2 * frameTime);
  expect(line.enabled).toBe(true);
  runSeconds(4);
  // The count is still 2, the steps of the first attack, so the second attack brought no slam.
  expect(timesPlayed(Enum_Audio.bossFireStep)).toBe(2);
});

test('the fire giant’s lines of fire burn where their warnings were; those that don’t burn yet vanish when it dies', () => {
  const { boss, colliderWithTag, runSeconds } = openFight(['5=0.5=2=20*6', '5=0.5=2=20*6']);
  boss.setBossBegin(true);
  runSeconds(2 / 60);
  const line = colliderWithTag(E_CTag.Enemy_FireLine).node.parent!;
  // Five looks within 3.4 seconds cover both the warning and the fire. They are compared as
  // strings below, since a set would treat equal arrays as different.
  const positions = [0.5, 0.5, 0.2, 0.2, 2].map((wait) => {
    runSeconds(wait);
    const { x, y } = line.toWorld();
    return [Math.round(x), Math.round(y)];
  });
  expect(new Set(positions.map(String)).size).toBe(1);

  runSeconds(1.7);
  // By now the second attack has its own warning. The death must remove this one, but leave the
  // first line, which is burning already.
  const warningLine = colliderWithTag(E_CTag.Enemy_FireLine).node.parent!;
  cut(colliderWithTag(E_CTag.Boss_Fire), 5000);
  expect([line.isValid, warningLine === line, warningLine.isValid]).toEqual([true, false, false]);
});

test('only the head of the fire giant takes damage; its hands kill by touch', () => {
  const { world, boss, colliderWithTag, step } = openFight([]);
  boss.setBossBegin(true);
  const head = colliderWithTag(E_CTag.Boss_Fire);
  const hand = colliderWithTag(E_CTag.Boss_FireHand);
  // Reads the field by name, which avoids the type check on access. Renaming `blood` would break
  // this test without an error from the compiler.
  const blood = () => Reflect.get(boss, 'blood');
  cut(hand, 400);
  expect(blood()).toBe(1000);
  cut(head, 400);
  expect(blood()).toBe(600);

  const { player } = world;
  const heroDiesAt = (distance: number) => {
    const at = hand.node.toWorld();
    Object.assign(player.node, player.node.parent!.toLocal({ x: at.x, y: at.y - distance }));
    return boss.isPlayerDie(player.node, { x: 0, y: 0 }, 10);
  };
  // The limit lies between 109 and 111 units from the middle of the hand, for a hero with radius
  // 10.
  expect([heroDiesAt(109), heroDiesAt(111)]).toEqual([true, false]);
  step();
});

test('a fire giant without images dies once, pays its gold, and then lets the stage end', () => {
  const { world, boss, colliderWithTag, runSeconds } = openFight([], { gold: 30 });
  const pay = vi.spyOn(world, 'playGoldFlyEffect');
  // The drop is replaced by an empty function: only the number of calls matters here.
  const drop = vi.spyOn(world, 'bossDropDW').mockImplementation(() => {});
  const dies = vi.spyOn(world, 'bossDie');
  cut(colliderWithTag(E_CTag.Boss_Fire), 5000);
  // The second cut hits a boss that is dead already; it must not pay, drop or die again.
  cut(colliderWithTag(E_CTag.Boss_Fire), 5000);
  expect([boss.isDead, boss.getListDWLasterTarget({ x: 360, y: 900 }, 2000)]).toEqual([true, []]);
  runSeconds(5.5);
  expect([drop.mock.calls.length, dies.mock.calls.length, registeredBosses(), boss.isValid]).toEqual([1, 1, [], false]);
  expect(pay.mock.calls.map(([, gold]) => gold)).toEqual([30]);
});

test('a cut on the dead fire giant lights its head of cold stone up for a moment', () => {
  const { boss, colliderWithTag, runSeconds } = openFight([]);
  boss.setBossBegin(true);
  const head = colliderWithTag(E_CTag.Boss_Fire);
  /** Red component of the head's colour at each of 30 ticks, with a hit of `damage` before each tick. */
  const redOfHead = (damage: number) =>
    Array.from({ length: 30 }, () => {
      if (damage > 0) cut(head, damage);
      runSeconds(1 / 60);
      return head.node.parent!.color.r;
    });
  // The first of these 30 hits kills the giant. The 2 seconds after them give the head time to
  // turn to stone.
  redOfHead(5000);
  runSeconds(2);
  // Even with a hit before each tick the red must switch between two values, 150 and 236, and not
  // stay bright. Without hits it ends at 150 again.
  expect(new Set(redOfHead(1))).toEqual(new Set([150, 236]));
  expect(redOfHead(0).at(-1)).toBe(150);
});

test('a fire giant can be cut at the same position with and without its images', () => {
  const head = (hasImages: boolean) => {
    const { boss, colliderWithTag } = openFight([], {}, hasImages);
    const { x, y } = colliderWithTag(E_CTag.Boss_Fire).node.toWorld();
    // Rounding allows for small differences, as the two positions are computed from different
    // sources.
    return [x, y, boss.radius].map(Math.round);
  };
  expect(head(false)).toEqual(head(true));
});
