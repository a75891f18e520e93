/*
 * Checks in a running stage how the wheels of the second weapon Saw fly, bounce, return, hurt and
 * vanish. Each test passes its own upgrade row to `open`, which starts the stage, and then steps
 * the battle and reads the positions of the wheels or the blood that an enemy has lost. The
 * numbers of a row keep other effects out of a test: 60 s until the return keeps the wheels out,
 * speed 0 leaves them where the test puts them, and damage 0 suits tests of movement.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SawWheel } from '../../../src/battle/deputy/saw/SawWheel';
import { SawWheelMoveFix } from '../../../src/battle/deputy/saw/SawWheelMoveFix';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { DWType, HeroState } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { stepUntil } from '../../support/engine';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

const REST_SECONDS = 0.5;
/** `row`: number of wheels, seconds of rest, seconds until their return, speed, return speed, damage per second. */
function open(row: string): Duel {
  addUpgradeRow(DWType.Saw, { atk: 1, var: row });
  const battle = openDuel(DWType.Saw);
  const { player } = battle.world;
  // The knives of the holder are switched off, so that the blood an enemy loses comes from the
  // wheels.
  for (const blade of player.followPlayerIn!.getKnives()) blade.active = false;
  // The charge calls its callback at once, so a throw follows directly on the rest and the times
  // in the tests need no allowance for the animation.
  vi.spyOn(player, 'playDwXuliAnim').mockImplementation((done) => done?.());
  return battle;
}
/**
 * This also finds wheels that are not out; `shown` keeps those in flight.
 */
const wheels = ({ world }: Duel) => world.addEntitySys.playerNode.getAllInSubtree(SawWheel);
const shown = (battle: Duel) => wheels(battle).filter((wheel) => wheel.isOut);
function stepUntilThrown(battle: Duel): SawWheel[] {
  stepUntil(() => shown(battle).length > 0);
  return wheels(battle);
}
const sum = (list: readonly number[]) => list.reduce((all, one) => all + one, 0);

beforeEach(() => {
  addKnifeAndFireRows();
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Saw - 1, '2*2');
});
afterEach(() => void vi.restoreAllMocks());

test('a thrown saw wheel stops after 0.7 s, 175 units farther out, then speeds up again', () => {
  const battle = open(`1*${REST_SECONDS}*5*300*900*0`);
  const [wheel] = stepUntilThrown(battle) as [SawWheel];
  const hero = battle.world.player.node;
  const away = () => Math.hypot(wheel.node.x - hero.x, wheel.node.y - hero.y);
  expect(away()).toBeCloseTo(30);
  // At a constant 300 units per second the wheel would be 210 units farther out after 0.7 s. It
  // gets only about 175, because it slows down on the way.
  battle.runSeconds(0.72);

  const still = away();
  expect(still - 30).toBeGreaterThan(170);
  expect(still - 30).toBeLessThan(179);
  battle.runSeconds(0.1);
  expect(away() - still).toBeLessThan(4);

  battle.runSeconds(0.4);
  expect(away() - still).toBeGreaterThan(40);
});

test('three saw wheels fly off at equal angles, return to the hero, who has moved, and are thrown again', () => {
  const battle = open(`3*${REST_SECONDS}*2*500*900*0`);
  const { player } = battle.world;
  const light = vi.spyOn(player, 'showSawBackLight');
  const all = stepUntilThrown(battle);
  const angles = all.map(({ node }) => (Math.atan2(node.y - player.node.y, node.x - player.node.x) * 180) / Math.PI);
  // Adding 360 before the remainder keeps the differences from being negative: -120 degrees
  // becomes 240.
  expect(angles.map((angle) => Math.round(angle - angles[0]! + 360) % 360)).toEqual([0, 120, 240]);
  // The return begins after 2 s. The hero moves only after that, so the wheels have to follow his
  // new position.
  battle.runSeconds(2.1);
  player.node.x += 200;
  battle.runSeconds(1);
  expect([shown(battle).length, light.mock.calls.length]).toEqual([0, 3]);
  battle.runSeconds(REST_SECONDS);
  expect(shown(battle).length).toBe(3);
});

test('a saw wheel bounces off the upper edge of the view, but flies through it on its way back', () => {
  const battle = open(`1*${REST_SECONDS}*60*500*900*0`);
  const [{ node }] = stepUntilThrown(battle) as [SawWheel];
  const mover = node.get(SawWheelMoveFix)!;
  const top = () => node.parent!.toLocal({ x: 360, y: GValue.Size_View.height });
  // The wheel starts 42 units below the edge. A step of 0.01 s at speed 1000 along (0.6, 0.8) is 6
  // units sideways and 8 up, which would end 34 below the edge, but the wheel is held at 40. The
  // next step has its vertical part reversed.
  Object.assign(node, { scaleX: 1, scaleY: 1, ...top(), y: top().y - 42 });
  node.stop();
  const step = () => {
    const { x, y } = node;
    mover.updateGameLogic(0.01);
    return { x: node.x - x, y: node.y - y };
  };

  mover.speed = 1000;
  mover.setDir({ x: 0.6, y: 0.8 });
  step();
  expect(node.y).toBeCloseTo(top().y - 40);
  const back = step();
  expect([back.x, back.y].map((by) => Math.round(10 * by) / 10)).toEqual([6, -8]);

  // Without the collision check nine steps of 10 units lead from 48 below the edge to 42 above it.
  mover.setCheckCol(false);
  mover.setDir({ x: 0, y: 1 });
  for (let i = 0; i < 9; i++) step();
  expect(node.y).toBeGreaterThan(top().y);
});

test.each([
  [1, 150],
  [2, 300],
])('an enemy that touches %i saw wheels for 0.5 s takes %i damage', (count, damage) => {
  const battle = open(`${count}*${REST_SECONDS}*60*0*900*300`);
  const { lost, enemy } = battle.addEnemy(0, 500, 30);
  const all = stepUntilThrown(battle);
  battle.runSeconds(1);

  const place = all[0]!.node.parent!.toLocal(enemy.node.toWorld());
  for (const { node } of all) Object.assign(node, place);
  battle.step();
  // The list is emptied after the first tick of contact, so that exactly 0.5 s is counted: 300 per
  // second gives 150 for one wheel, and two wheels add up to 300.
  lost.length = 0;
  battle.runSeconds(0.5);
  expect(sum(lost)).toBeCloseTo(damage);

  for (const { node } of all) node.x -= 300;
  battle.step();
  lost.length = 0;
  battle.runSeconds(0.5);
  expect(lost).toEqual([]);
});

test('the booster and the hero’s strong state multiply the damage by saw wheels', () => {
  const battle = open(`1*${REST_SECONDS}*60*0*900*60`);
  const { player } = battle.world;
  const { lost, enemy } = battle.addEnemy(0, 500, 30);
  const [{ node }] = stepUntilThrown(battle) as [SawWheel];
  battle.runSeconds(1);
  Object.assign(node, node.parent!.toLocal(enemy.node.toWorld()));
  battle.step(2);

  // At 60 damage per second a tick of 1/60 s costs 1 blood. The booster makes it 2, and the strong
  // state on top of it 3.
  const now = () => Math.round(10 * lost.at(-1)!) / 10;
  const seen = [now()];

  player.enterDWStrong(true);
  battle.step();
  seen.push(now());
  player.updateState(HeroState.StrongIII);
  battle.step();
  expect([...seen, now()]).toEqual([1, 2, 3]);
});

test('a death or win during the charge stops the throw of saw wheels; a change of weapons removes the wheels', () => {
  const battle = open(`2*${REST_SECONDS}*9*500*900*0`);
  const { player } = battle.world;
  const holder = player.followPlayerIn!;
  // This mock keeps the callback instead of calling it, so the test can end the charge after the
  // hero has died or won.
  const charge = vi.spyOn(player, 'playDwXuliAnim').mockImplementation(() => {});
  for (const end of ['die', 'gameOver'] as const) {
    battle.runSeconds(REST_SECONDS + 0.1);
    holder[end]();
    charge.mock.lastCall![0]!();
    expect(shown(battle).length).toBe(0);
    holder.revive();
  }

  battle.runSeconds(REST_SECONDS + 0.1);
  charge.mock.lastCall![0]!();
  expect(shown(battle).length).toBe(2);
  // Resetting twice must hide the wheels but neither lose nor duplicate them.
  holder.resetData();
  holder.resetData();
  expect([wheels(battle).length, shown(battle).length]).toEqual([2, 0]);

  holder.setWeapon(0);
  expect(wheels(battle).length).toBe(0);
});

test('saw wheels return to the hero when the stage is won', () => {
  const battle = open(`2*${REST_SECONDS}*60*500*900*0`);
  stepUntilThrown(battle);
  battle.runSeconds(1);
  // The wheels would stay out for 60 s by their row, so their return within 0.5 s is due to the
  // win.
  battle.world.m_gameOver = true;
  battle.world.player.followPlayerIn!.gameOver();
  battle.runSeconds(0.5);
  expect(shown(battle).length).toBe(0);
});
