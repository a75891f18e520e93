/*
 * Opens the world with a record at stage 22 and checks that after 120 steps the shield of the home
 * screen is no longer active.
 */
import { beforeEach, expect, test } from 'vitest';
import { GValue } from '../../src/common/GValue';
import type { HomeUI } from '../../src/home/HomeUI';
import { registerHome } from '../../src/home/register';
import { openWorld } from '../support/battle';
import { fillTables } from '../support/tables';

beforeEach(() => {
  registerHome();
  fillTables();
});

test('opens', () => {
  const battle = openWorld({ record: { stage: 22, gold: 12345, power: 38 } });
  const home = GValue.HomeUI as HomeUI;
  battle.step(120);
  expect(home.node_shield.active).toBe(false);
});
