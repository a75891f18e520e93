import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DWType } from '../../../src/common/Types';
import { f } from '../../support/battle';
import { addWeapon, addWeapons, type Duel, duel } from './weapons';

beforeEach(() => {
  addWeapons();
  addWeapon(DWType.Mecha, { atk: 1, var: '1*2' });
});
afterEach(() => void vi.restoreAllMocks());

/** Starts a stage up to the moment when the suit begins to form: the ring stops turning. */
function cast(): Duel {
  const battle = duel(DWType.Mecha);
  const { node } = battle.world.player.followPlayerIn!;
  for (let i = 0, last = Number.NaN; i < 600 && node.rotation !== last; i++) {
    last = node.rotation;
    battle.step();
  }
  battle.world.player.invincible = false;
  return battle;
}

test.each([
  [1.3, true],
  [1.5, false],
])('killed %f s after the cast began the hero dies: %s', (seconds, dies) => {
  const battle = cast();
  const { player } = battle.world;
  battle.seconds(seconds);
  expect(player.skinSpr.enabled).toBe(false);
  player.die();
  expect([player.isDead, player.skinSpr.enabled]).toEqual([dies, dies]);
});

test('a hero that dies while the weapon rests does not wait for the whole rest again', () => {
  const battle = duel(DWType.Mecha);
  const { player } = battle.world;
  const charge = vi.spyOn(player, 'playDwXuliAnim');
  battle.seconds(0.8);
  player.followPlayerIn!.die();
  player.followPlayerIn!.revive();
  battle.seconds(0.2 + 5 * f);
  expect(charge).toHaveBeenCalledTimes(1);
});

test('at the end the crowd is thrown back unhurt, and the hero can be killed again', () => {
  const battle = cast();
  const { player } = battle.world;
  battle.seconds(43 * f + 1.8);
  const { enemy, lost } = battle.victim(0, 300);
  vi.spyOn(enemy, 'getMoveType').mockReturnValue(0);
  const y = enemy.node.y;
  battle.seconds(0.9);
  expect([Math.round(enemy.node.y - y), lost]).toEqual([Math.round(player.radius + 250 - 300), []]);
  battle.seconds(0.5);
  expect([player.mechaInvicible, player.skinSpr.enabled]).toEqual([false, true]);
});

test('a stage won during the cast leaves the hero as it is', () => {
  const battle = cast();
  const { player } = battle.world;
  battle.seconds(1);
  player.followPlayerIn!.gameOver();
  battle.world.m_gameOver = true;
  battle.seconds(1);
  expect([player.skinSpr.enabled, player.mechaInvicible]).toEqual([true, false]);
});

test('a preview ends where the stage begins; one closed early does not open after all', () => {
  const battle = duel(DWType.Mecha);
  const holder = battle.world.player.followPlayerIn!;
  const parts = () => holder.getKnives().map((node) => node.child('skill')!.opacity);
  for (const end of [() => holder.resetData(), () => holder.excuteFunction('playUIAnim', false)]) {
    battle.world.m_gameStart = false;
    holder.excuteFunction('playUIAnim', true);
    battle.seconds(0.8);
    end();
    battle.seconds(1.2);
    expect([parts(), battle.world.player.mechaInvicible]).toEqual([[0, 0, 0, 0, 0, 0], false]);
    expect(holder.getKnives().map(({ scaleX }) => scaleX)).toEqual([1, 1, 1, 1, 1, 1]);
  }
});
