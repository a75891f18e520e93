/*
 * Checks the cycle of the second weapon Wing, whose blades rest, open, stay open and close. The
 * tests step the battle until the holder reports a state, then count the visible blades or read
 * the blood lost by an enemy that the resting blades don't reach.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EntityDWKnife } from '../../../src/battle/deputy/EntityDWKnife';
import { DWType } from '../../../src/common/Types';
import { frameTime } from '../../support/battle';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

/** The wings rest for 1 s, and close 2 s after they began to open. Open or closing, they do three times the damage. */
beforeEach(() => {
  addKnifeAndFireRows();
  addUpgradeRow(DWType.Wing, { atk: 10, var: '1*2*3' });
});
afterEach(() => void vi.restoreAllMocks());

/**
 * The numbers that `getCurState` returns for the phases.
 */
const [OPENING, OPEN, CLOSING] = [1, 2, 3];

const holder = ({ world }: Duel) => world.player.followPlayerIn!;
const blades = (battle: Duel) =>
  holder(battle)
    .node.children.map((node) => node.get(EntityDWKnife))
    .filter((blade) => blade !== null);
/**
 * Gives up silently after 600 ticks, so a test has to check afterwards that the state was reached.
 */
const stepUntil = (battle: Duel, state: number) => {
  for (let i = 0; i < 600 && holder(battle).getCurState() !== state; i++) battle.step();
};

test('the weapon Wing has 18 blades; 12 of them show, cut and have shadows only while the wings are open', () => {
  const battle = openDuel(DWType.Wing);
  const far = battle.addEnemy(0, 250, 40);
  const seen = () => blades(battle).filter(({ node, shadow }) => node.opacity > 0 && shadow!.opacity > 0).length;
  expect([blades(battle).length, seen()]).toEqual([18, 6]);
  stepUntil(battle, OPENING);

  // The holder must not turn while the wings open.
  const { rotation } = holder(battle).node;
  battle.runSeconds(21 * frameTime);
  expect([holder(battle).node.rotation, seen()]).toEqual([rotation, 18]);
  stepUntil(battle, OPEN);
  far.lost.length = 0;
  stepUntil(battle, CLOSING);
  // An attack of 10 times the factor 3 from the row gives 30.
  expect(far.lost).toContain(30);
  // The blades may still cut at the start of the closing, so the list is emptied again after seven
  // frames.
  battle.runSeconds(7 * frameTime);
  far.lost.length = 0;
  battle.runSeconds(0.6);
  expect([far.lost, seen()]).toEqual([[], 6]);
});

test('wings that are opening when the stage is won fold, and open again later', () => {
  const battle = openDuel(DWType.Wing);
  stepUntil(battle, OPENING);
  holder(battle).gameOver();
  battle.runSeconds(0.9);
  expect(blades(battle).filter(({ node }) => node.opacity > 0)).toHaveLength(6);
  stepUntil(battle, OPEN);
  expect(holder(battle).getCurState()).toBe(OPEN);

  // The shadows are collected beforehand, since the blades that lead to them are gone once the
  // weapon changes.
  const shadows = blades(battle).map(({ shadow }) => shadow!);
  holder(battle).setWeapon(0);
  expect([blades(battle), shadows.filter(({ isValid }) => isValid)]).toEqual([[], []]);
});
