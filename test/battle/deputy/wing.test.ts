import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EntityDWKnife } from '../../../src/battle/deputy/EntityDWKnife';
import { DWType } from '../../../src/common/Types';
import { f } from '../../support/battle';
import { addWeapon, addWeapons, type Duel, duel } from './weapons';

/** The wings rest for 1 s, and close 2 s after they began to open. Open, they do three times the damage. */
beforeEach(() => {
  addWeapons();
  addWeapon(DWType.Wing, { atk: 10, var: '1*2*3' });
});
afterEach(() => void vi.restoreAllMocks());

const holder = ({ world }: Duel) => world.player.followPlayerIn!;
const blades = (battle: Duel) =>
  holder(battle)
    .node.children.map((node) => node.get(EntityDWKnife))
    .filter((blade) => blade !== null);
const until = (battle: Duel, state: number) => {
  for (let i = 0; i < 600 && holder(battle).getCurState() !== state; i++) battle.step();
};

test('eighteen blades; those at the side are seen, cut and throw shadows only while the wings are open', () => {
  const battle = duel(DWType.Wing);
  const far = battle.victim(0, 250, 40);
  const seen = () => blades(battle).filter(({ node, shadow }) => node.opacity > 0 && shadow!.opacity > 0).length;
  expect([blades(battle).length, seen()]).toEqual([18, 6]);
  until(battle, 1);
  const { rotation } = holder(battle).node;
  battle.seconds(21 * f);
  expect([holder(battle).node.rotation, seen()]).toEqual([rotation, 18]);
  until(battle, 2);
  far.lost.length = 0;
  until(battle, 3);
  expect(far.lost).toContain(30);
  battle.seconds(7 * f);
  far.lost.length = 0;
  battle.seconds(0.6);
  expect([far.lost, seen()]).toEqual([[], 6]);
});

test('a stage won during the opening leaves them folded, and they open again in the next one', () => {
  const battle = duel(DWType.Wing);
  until(battle, 1);
  holder(battle).gameOver();
  battle.seconds(0.9);
  expect(blades(battle).filter(({ node }) => node.opacity > 0)).toHaveLength(6);
  until(battle, 2);
  expect(holder(battle).getCurState()).toBe(2);
  const shadows = blades(battle).map(({ shadow }) => shadow!);
  holder(battle).setWeapon(0);
  expect([blades(battle), shadows.filter(({ isValid }) => isValid)]).toEqual([[], []]);
});
