/*
 * Checks the holy sword: where it lands, whom its light hurts, and when the sword and its
 * attraction vanish. The world effect `Attract` serves as the signal for the time in which the
 * light works, so the tests step until it switches on or off. Damage is read from the `lost` lists
 * of the enemies.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DWType, WorldEffect } from '../../../src/common/Types';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

beforeEach(() => {
  addKnifeAndFireRows();
  addUpgradeRow(DWType.Holy, { atk: 1, var: '200*400*100*60*1*10' });
});
afterEach(() => void vi.restoreAllMocks());

function open(): Duel {
  const battle = openDuel(DWType.Holy);
  vi.spyOn(battle.world.player, 'playDwXuliAnim').mockImplementation((done) => done?.());
  return battle;
}
const sword = ({ world }: Duel) => world.addEntitySys.mapWall.child('holySword')!;
const attracts = ({ world }: Duel) => world.effectSys.hasEffect(WorldEffect.Attract);
const stepUntilAttraction = (battle: Duel, on: boolean) => {
  // The limit of 900 steps ends the loop if the effect never changes; the expectations that follow
  // then fail instead of the test hanging.
  for (let i = 0; i < 900 && attracts(battle) !== on; i++) battle.step();
};

test('the holy sword lands ahead of the hero, and its light hurts enemies until the light is gone', () => {
  const battle = open();
  stepUntilAttraction(battle, true);
  const { x, y } = sword(battle).toWorld();
  expect([x >= 160, x <= 560, y >= 1030, y <= 1136]).toEqual([true, true, true, true]);

  const hero = battle.world.player.node.toWorld();
  // One enemy stands 100 units to the side of the sword and 100 below it, the other 400 below it,
  // out of the light.
  const inside = battle.addEnemy(x - hero.x + 100, y - hero.y - 100);
  const outside = battle.addEnemy(x - hero.x, y - hero.y - 400);
  stepUntilAttraction(battle, false);
  battle.runSeconds(0.5);

  const sum = inside.lost.reduce((all, lost) => all + lost, 0);
  // The sum is checked within a range, so the test does not depend on the exact number of hits.
  expect([sum > 600, sum < 625, outside.lost]).toEqual([true, true, []]);
});

test('no holy sword falls once the stage is won; a change of weapons removes the sword and its attraction', () => {
  // `open` would finish the charge at once. Here it must still be running when the stage is won,
  // so the callback is called afterwards.
  const battle = openDuel(DWType.Holy);
  const { player } = battle.world;
  const charge = vi.spyOn(player, 'playDwXuliAnim').mockImplementation(() => {});
  for (let i = 0; i < 900 && charge.mock.calls.length === 0; i++) battle.step();
  player.followPlayerIn!.gameOver();
  charge.mock.calls[0]![0]!();
  battle.runSeconds(0.5);
  // The sword's node exists before any fall, with opacity 0; after the change of weapons it is
  // gone altogether.
  expect([attracts(battle), sword(battle).opacity]).toEqual([false, 0]);

  charge.mockImplementation((done) => done?.());
  stepUntilAttraction(battle, true);
  player.followPlayerIn!.setWeapon(0);
  expect([attracts(battle), battle.world.addEntitySys.mapWall.child('holySword')]).toEqual([false, null]);
});
