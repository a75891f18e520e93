import { afterEach, expect, test, vi } from 'vitest';
import type { CEntityBossFire } from '../../../src/battle/boss/fire/CEntityBossFire';
import { bossesInBattle } from '../../../src/battle/boss/live';
import { strike } from '../../../src/battle/contact/hits';
import { E_CTag, Enum_Audio } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossFireData } from '../../../src/config/records/bosses';
import { Collider } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { addMonster, f } from '../../support/battle';
import { addRow, openArena } from './arena';

afterEach(() => void vi.restoreAllMocks());

const SLAM = '0*0.5*0.4*0.5*90*-100';
const pictures = {
  frames: Object.fromEntries(
    Object.entries({ bf_head_1: [420, 540], bf_body_1: [560, 120], bf_hand_1: [220, 400] }).map(([name, [w, h]]) => [
      name,
      { frame: { x: 0, y: 0, w, h } },
    ]),
  ),
  meta: { image: 'a.webp' },
};

function open(enemys: string[], more: Partial<ConfigMapBossFireData> = {}, drawn = true) {
  const hands = { lhands: [SLAM], rhands: [SLAM] };
  addRow(BossType.Fire, { hp: 1000, il: 0, ir: 0, ih: 0, enemys, end_pos: { x: 0, y: 560 } }, hands, more);
  addMonster(10101);
  const arena = openArena(BossType.Fire, {
    read: (path) =>
      drawn && path.endsWith('package_test.json') ? new TextEncoder().encode(JSON.stringify(pictures)) : null,
  });
  const boss = arena.enter<CEntityBossFire>();
  arena.seconds(1.2);
  expect(arena.ready).toHaveBeenCalledTimes(1);
  const sounds = vi.spyOn(GAudio, 'playSound');
  const count = (sound: string) => sounds.mock.calls.filter(([name]) => name === sound).length;
  const part = (tag: number) => boss.node.getAllInSubtree(Collider).find((collider) => collider.tag === tag)!;
  return { ...arena, boss, count, part };
}

test('it charges at once, spits 38 frames later, and slams when its mouth closes in time', () => {
  const { world, boss, seconds, count } = open(['5=0.5=1=10101*0*-1*0', '5=1=2=0*3']);
  boss.setBossBegin(true);
  seconds(1 / 60);
  expect(count(Enum_Audio.bossFireCharge)).toBe(1);
  seconds(38 * f - 0.05);
  expect(world.Enemys.length).toBe(0);
  seconds(0.1);
  expect(world.Enemys.length).toBe(1);
  seconds(36 * f + 0.5 - 0.15);
  expect(count(Enum_Audio.bossFireStep)).toBe(0);
  seconds(0.2);
  expect(count(Enum_Audio.bossFireStep)).toBe(2);

  // the second one burns, and holds its mouth open too long for the hands
  while (count(Enum_Audio.bossFireCharge) < 2) seconds(1 / 60);
  const line = boss.node.getAllInSubtree(Collider).find(({ tag }) => tag === E_CTag.Enemy_FireLine)!;
  seconds(31 * f);
  expect(line.enabled).toBe(false);
  seconds(2 * f);
  expect(line.enabled).toBe(true);
  seconds(4);
  expect(count(Enum_Audio.bossFireStep)).toBe(2);
});

test('its fire burns where the marks were, and what is not on the ground yet goes with the giant', () => {
  const { boss, part, seconds } = open(['5=0.5=2=20*6', '5=0.5=2=20*6']);
  boss.setBossBegin(true);
  seconds(2 / 60);
  const line = part(E_CTag.Enemy_FireLine).node.parent!;
  const places = [0.5, 0.5, 0.2, 0.2, 2].map((wait) => {
    seconds(wait);
    const { x, y } = line.toWorld();
    return [Math.round(x), Math.round(y)];
  });
  expect(new Set(places.map(String)).size).toBe(1);
  seconds(1.7);
  const announced = part(E_CTag.Enemy_FireLine).node.parent!;
  strike(part(E_CTag.Boss_Fire), 0, 0, [5000]);
  expect([line.isValid, announced === line, announced.isValid]).toEqual([true, false, false]);
});

test('only its head takes damage; head and hands kill', () => {
  const { world, boss, part, step } = open([]);
  boss.setBossBegin(true);
  const [head, hand] = [part(E_CTag.Boss_Fire), part(E_CTag.Boss_FireHand)];
  const blood = () => Reflect.get(boss, 'blood');
  strike(hand, 0, 0, [400]);
  expect(blood()).toBe(1000);
  strike(head, 0, 0, [400]);
  expect(blood()).toBe(600);
  const { player } = world;
  const dies = (distance: number) => {
    const at = hand.node.toWorld();
    Object.assign(player.node, player.node.parent!.toLocal({ x: at.x, y: at.y - distance }));
    return boss.isPlayerDie(player.node, { x: 0, y: 0 }, 10);
  };
  expect([dies(109), dies(111)]).toEqual([true, false]);
  step();
});

test('it dies without its pictures, once, pays its gold, and leaves the stage free to end', () => {
  const { world, boss, part, seconds } = open([], { gold: 30 });
  const pay = vi.spyOn(world, 'playGoldFlyEffect');
  const drop = vi.spyOn(world, 'bossDropDW').mockImplementation(() => {});
  const dies = vi.spyOn(world, 'bossDie');
  strike(part(E_CTag.Boss_Fire), 0, 0, [5000]);
  strike(part(E_CTag.Boss_Fire), 0, 0, [5000]);
  expect([boss.isDead, boss.getListDWLasterTarget({ x: 360, y: 900 }, 2000)]).toEqual([true, []]);
  seconds(5.5);
  expect([drop.mock.calls.length, dies.mock.calls.length, bossesInBattle(), boss.isValid]).toEqual([1, 1, [], false]);
  expect(pay.mock.calls.map(([, gold]) => gold)).toEqual([30]);
});

test('once it is clay, a cut lights the dead head up for a moment, and it is clay again', () => {
  const { boss, part, seconds } = open([]);
  boss.setBossBegin(true);
  const head = part(E_CTag.Boss_Fire);
  const red = (cuts: number) =>
    Array.from({ length: 30 }, () => {
      if (cuts > 0) strike(head, 0, 0, [cuts]);
      seconds(1 / 60);
      return head.node.parent!.color.r;
    });
  red(5000);
  seconds(2);
  expect(new Set(red(1))).toEqual(new Set([150, 236]));
  expect(red(0).at(-1)).toBe(150);
});

test('without its pictures it can be cut at the same place', () => {
  const head = (drawn: boolean) => {
    const { boss, part } = open([], {}, drawn);
    const { x, y } = part(E_CTag.Boss_Fire).node.toWorld();
    return [x, y, boss.radius].map(Math.round);
  };
  expect(head(false)).toEqual(head(true));
});
