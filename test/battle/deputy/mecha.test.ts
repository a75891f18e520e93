/*
 * Checks the mecha suit from the moment it begins to form until it comes off: when it protects the
 * hero, what interrupts it, and what it leaves behind. The tests find the start by watching the
 * ring of blades come to rest, then count seconds from there. The hero's state is read from
 * `mechaInvicible` and from whether the normal skin is shown.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DWType } from '../../../src/common/Types';
import { frameTime } from '../../support/battle';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

beforeEach(() => {
  addKnifeAndFireRows();
  addUpgradeRow(DWType.Mecha, { atk: 1, var: '1*2' });
});
afterEach(() => void vi.restoreAllMocks());

/** Starts a stage up to the moment when the suit begins to form: the ring stops turning. */
function openAtStartOfSuit(): Duel {
  const battle = openDuel(DWType.Mecha);
  const { node } = battle.world.player.followPlayerIn!;
  // `NaN` differs from every number, so the loop takes at least one step. It ends when two steps
  // in a row show the same rotation, or after 600 steps.
  for (let i = 0, last = Number.NaN; i < 600 && node.rotation !== last; i++) {
    last = node.rotation;
    battle.step();
  }
  // With this general protection left on, a hero who survives a hit would prove nothing about the
  // suit.
  battle.world.player.invincible = false;
  return battle;
}

// The protection begins between 1.3 s and 1.5 s, although the normal skin is hidden in both cases.
// A hero who dies gets the skin back.
test.each([
  [1.3, true],
  [1.5, false],
])('a hero who is hit %f s after the mecha suit began to form dies: %s', (seconds, dies) => {
  const battle = openAtStartOfSuit();
  const { player } = battle.world;
  battle.runSeconds(seconds);
  expect(player.skinSpr.enabled).toBe(false);
  player.die();
  expect([player.isDead, player.skinSpr.enabled]).toEqual([dies, dies]);
});

test('the hero’s death does not delay the next mecha suit, unless a suit is forming: then the wait begins again', () => {
  const battle = openDuel(DWType.Mecha);
  const { player } = battle.world;
  const charge = vi.spyOn(player, 'playDwXuliAnim');
  battle.runSeconds(0.8);
  const dieAndRevive = () => {
    player.followPlayerIn!.die();
    player.followPlayerIn!.revive();
  };
  dieAndRevive();
  battle.runSeconds(0.2 + 5 * frameTime);
  // About 1.08 s have passed since the start, but just 0.28 s since the death. A wait that began
  // anew would not have led to a charge yet.
  expect(charge).toHaveBeenCalledTimes(1);

  // This time the charge has begun, so the death cancels the suit, and a full wait of about 1 s
  // has to pass before the second charge.
  dieAndRevive();
  battle.runSeconds(1 + 5 * frameTime);
  expect(charge).toHaveBeenCalledTimes(2);
});

test('when the mecha suit comes off, enemies are pushed back unhurt, and the hero can be killed again', () => {
  const battle = openAtStartOfSuit();
  const { player } = battle.world;
  battle.runSeconds(43 * frameTime + 1.8);
  const { enemy, lost } = battle.addEnemy(0, 300);
  // Fixes the move type, so that the distance measured below comes from the push and not from the
  // enemy's own walk.
  vi.spyOn(enemy, 'getMoveType').mockReturnValue(0);
  const y = enemy.node.y;
  battle.runSeconds(0.9);
  // The enemy starts 300 units from the hero and ends at the hero's radius plus 250. For a radius
  // of 60 that would be a shift of 10.
  expect([Math.round(enemy.node.y - y), lost]).toEqual([Math.round(player.radius + 250 - 300), []]);
  battle.runSeconds(0.5);
  expect([player.mechaInvicible, player.skinSpr.enabled]).toEqual([false, true]);
});

test('if the stage is won while the mecha suit forms, the hero stays visible and gets no suit', () => {
  const battle = openAtStartOfSuit();
  const { player } = battle.world;
  // After 1 s the suit is still forming, as the protection starts later than 1.3 s.
  battle.runSeconds(1);
  player.followPlayerIn!.gameOver();
  battle.world.m_gameOver = true;
  battle.runSeconds(1);
  expect([player.skinSpr.enabled, player.mechaInvicible]).toEqual([true, false]);
});

test('a preview of the mecha suit ends when a stage starts, or when it is closed while the suit forms', () => {
  const battle = openDuel(DWType.Mecha);
  const holder = battle.world.player.followPlayerIn!;
  const parts = () => holder.getKnives().map((node) => node.child('skill')!.opacity);
  // Both ways to end a preview run in the same battle, so the first must leave the holder fit for
  // another preview.
  for (const end of [() => holder.resetData(), () => holder.excuteFunction('playUIAnim', false)]) {
    battle.world.m_gameStart = false;
    holder.excuteFunction('playUIAnim', true);
    battle.runSeconds(0.8);
    end();
    // Together with the 0.8 s before, this goes past the time at which a suit would have been
    // complete; a callback left over from the preview would show up here.
    battle.runSeconds(1.2);
    expect([parts(), battle.world.player.mechaInvicible]).toEqual([[0, 0, 0, 0, 0, 0], false]);
    expect(holder.getKnives().map(({ scaleX }) => scaleX)).toEqual([1, 1, 1, 1, 1, 1]);
  }
});
