/*
 * Runs fights against a scorpion boss in simulated time and checks its dashes, claws and tail,
 * missiles and death. `open` adds a table row, lets the boss finish its entrance and returns the
 * arena with helpers that place nodes and cut the body. The tests set positions first and then
 * call `setBossBegin`, because the first attack depends on where the hero stands. Moments are
 * checked by looking shortly before and shortly after them, so the `runSeconds` calls of a test
 * add up and none can be changed alone.
 */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { registeredBosses } from '../../../src/battle/boss/live';
import type { CEntityBossScorpion } from '../../../src/battle/boss/scorpion/CEntityBossScorpion';
import { shortenToView } from '../../../src/battle/boss/scorpion/dash';
import { CutKind } from '../../../src/battle/enemy/events';
import { E_CTag, Enum_Audio } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossScorpionData } from '../../../src/config/records/bosses';
import { Node } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { addMonster, frameTime } from '../../support/battle';
import { round } from '../hero/stage';
import { addRow, openArena } from './arena';

/** `read`: reads files. The scorpion has claws only if its skeleton is loaded. */
function open(
  attack: string[],
  more: Partial<ConfigMapBossScorpionData> = {},
  read?: (path: string) => Uint8Array | null,
) {
  addRow(BossType.Scorpion, { hp: 1000, image: 1, target_pos: { x: 0, y: 0 }, attack }, more);
  addMonster(10101);
  const arena = openArena(BossType.Scorpion, read && { read });
  const boss = arena.enter<CEntityBossScorpion>();
  arena.runSeconds(1.1 + boss.pdata.in_time);
  expect(arena.ready).toHaveBeenCalledTimes(1);
  // Takes world coordinates and converts them for the parent of the node, so the boss and the hero
  // can be placed in the same terms although they may have different parents. The node must
  // already have a parent.
  const place = (node: { x: number; y: number; parent: unknown }, x: number, y: number) =>
    Object.assign(node, (node as typeof boss.node).parent!.toLocal({ x, y }));
  const cut = (damage: number) => boss.attack(CutKind.knife, damage, E_CTag.Boss_ScorpionBody);
  return { ...arena, boss, place, cut };
}

const view = { width: 720, height: 1280 };
test.each([
  ['is not shortened if it ends inside the view', [360, 640], [100, 200], [100, 200]],
  ['ends 50 before the right edge, and keeps its direction', [360, 640], [620, 310], [310, 155]],
  ['ends 100 below the top', [360, 1080], [100, 200], [50, 100]],
  ['towards the lower left corner ends at the nearer edge', [150, 100], [-200, -200], [-50, -50]],
  ['goes only down if the scorpion is already too far left', [45, 640], [-50, -300], [0, -300]],
  ['is not shortened if it leads back from the edge', [45, 640], [50, -300], [50, -300]],
])('the dash of a scorpion %s', (_name, [x, y], [dx, dy], [wantedX, wantedY]) => {
  // The end point must stay 50 from the sides and the bottom, and 100 from the top. From x = 360
  // the right limit is 670, so a dash of 620 is halved to 310, and its height from 310 to 155. In
  // the corner case the left allows half of the dash but the bottom only a quarter, and the
  // smaller share wins: -200 becomes -50.
  expect(shortenToView({ x: x!, y: y! }, { x: dx!, y: dy! }, view)).toEqual({
    x: expect.closeTo(wantedX!, 6),
    y: expect.closeTo(wantedY!, 6),
  });
});

test('a scorpion dashes to the edge of the view; meanwhile hits sound, but don’t hurt it', () => {
  const { world, boss, place, cut, runSeconds } = open(['0*0.1*1=0*0*1000*800', '9*1*1=0*0*0*800']);
  place(boss.node, 360, 640);
  place(world.player.node, 600, 640);
  boss.setBossBegin();
  runSeconds(0.1);
  const sound = vi.spyOn(GAudio, 'playEnemyHurtSound');
  cut(1e6);
  expect(sound).toHaveBeenCalledTimes(1);
  // The dash covers 310 units, from 360 to 670. Being short of 660 here proves that the cut above
  // came during the dash; otherwise the later check that the boss survived would mean nothing.
  expect(boss.node.toWorld().x).toBeLessThan(660);
  runSeconds(0.25);
  expect(round(boss.node.toWorld())).toEqual({ x: 670, y: 640 });
  expect(boss.isDead).toBe(false);

  // the second dash has no speed, so the scorpion does not start it, and can be hurt
  runSeconds(9.3);
  cut(1e6);
  expect(boss.isDead).toBe(true);
});

test('a scorpion turns to the hero, warns and dashes; only then does the wait for its next attack begin', () => {
  // The tiny `speed_move` keeps ordinary walking from changing the rounded position, so a changed
  // position can only come from the dash.
  const { boss, runSeconds, place, world } = open(['0*0.1*1=0.5*0.5*700*700', '0.5*1*2=1*1'], {
    move_type: 1,
    speed_move: 0.01,
  });
  const sounds = vi.spyOn(GAudio, 'playSound');
  const hasPlayed = (sound: string) => sounds.mock.calls.some(([name]) => name === sound);
  place(boss.node, 360, 400);
  place(world.player.node, 360, 1200);
  boss.setBossBegin();
  runSeconds(0.45);
  expect([hasPlayed(Enum_Audio.bossScorpionSpurtReady), round(boss.node.toWorld())]).toEqual([
    false,
    { x: 360, y: 400 },
  ]);
  runSeconds(0.1);
  // A half turn may end at 180 or -180, hence the absolute value.
  expect([hasPlayed(Enum_Audio.bossScorpionSpurtReady), Math.abs(boss.node.rotation)]).toEqual([true, 180]);
  runSeconds(0.4);
  expect([hasPlayed(Enum_Audio.bossScorpionSpurting), round(boss.node.toWorld())]).toEqual([false, { x: 360, y: 400 }]);
  // The checks now stand at 2.1 s. The turn and the warning take 0.5 s each and the dash about 1
  // s, so it has just ended. If the wait of 0.5 s had begun with the first attack, the charge
  // would already have sounded; it may only come by 2.6 s.
  runSeconds(1.15);
  expect(round(boss.node.toWorld())).toEqual({ x: 360, y: 1100 });
  expect(hasPlayed(Enum_Audio.bossScorpionCharge)).toBe(false);
  runSeconds(0.5);
  expect(hasPlayed(Enum_Audio.bossScorpionCharge)).toBe(true);
});

test.each([
  ['0.4 s after they have spread', 1, 0.55],
  ['as soon as the dash begins, if that is earlier', 0.4, 0.4],
])('when a scorpion turns for a dash, its claws and tail become deadly %s', (_when, ready, spread) => {
  const { boss, runSeconds, place, world } = open([`0*0.1*1=${ready}*0.4*1*1`], {}, (path) =>
    path.includes('/skel') && existsSync(path) ? readFileSync(path) : null,
  );
  place(boss.node, 360, 900);
  place(world.player.node, 360, 1200);
  boss.setBossBegin();
  // The player's own node has to stay at (360, 1200), because the scorpion turns towards it. A
  // second node is therefore used to test what the tail touches.
  const hero = new Node('hero');
  world.addEntitySys.enemyNode.add(hero);
  // beside the body, where the tail passes when the scorpion turns
  place(hero, 360, 740);
  const dies = () => boss.isPlayerDie(hero, { x: 0, y: 0 }, 20);
  runSeconds(0.45);
  expect([Math.abs(boss.node.rotation), dies()]).toEqual([180, false]);
  // Counted from the start of the fight, the two looks come at 0.9 s and 1 s in the first case,
  // and at 0.75 s and 0.85 s in the second, where the dash begins at 0.4 + 0.4 = 0.8 s.
  runSeconds(spread - 0.1);
  expect(dies()).toBe(false);
  runSeconds(0.1);
  expect(dies()).toBe(true);
});

test('all missiles of a scorpion’s attack fall where the hero was when the attack began', () => {
  const { world, boss, place, runSeconds } = open(['0*9*2=1*0.5&x&1*1']);
  const missile = vi.spyOn(world.addEntitySys, 'addScorpionMissile');
  place(world.player.node, 200, 300);
  boss.setBossBegin();
  runSeconds(0.1);
  // The hero moves before the missiles are counted. A missile that aimed at the current position
  // would be called with x = 500 instead of 200.
  place(world.player.node, 500, 300);
  runSeconds(1);
  const at = { x: expect.closeTo(200, 3), y: expect.closeTo(300, 3) };
  expect(missile.mock.calls).toEqual([
    ['1', at, 1, 0.5, 0.5],
    ['1', at, 0, 0, 0.5],
    ['1', at, 1, 1, 0.5],
  ]);
});

test('a scorpion throws out its enemies 2.13 s after the last hit, and is removed a second later', () => {
  const { world, boss, cut, runSeconds } = open([], { die_enemys: '10101*2' });
  const dieCall = vi.fn();
  boss.setDieCall(dieCall);
  boss.setBossBegin();
  cut(1000);
  // 64 frames are 2.13 s, so the looks come at about 2.08 s and 2.18 s. The removal is then
  // bracketed in the same way, at 3.08 s and 3.18 s.
  runSeconds(64 * frameTime - 0.05);
  expect([world.Enemys.length, dieCall.mock.calls.length]).toEqual([0, 0]);
  runSeconds(0.1);
  expect([world.Enemys.length, dieCall.mock.lastCall?.[1], registeredBosses().length]).toEqual([2, 0.5, 1]);
  runSeconds(0.9);
  expect(registeredBosses().length).toBe(1);
  runSeconds(0.1);
  expect([registeredBosses().length, boss.node.isValid]).toEqual([0, false]);
});
