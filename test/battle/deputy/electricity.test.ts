/*
 * Runs the lightning weapon in a simulated stage and checks whom its bolts hit, how hard, and
 * where they end. Most of the evidence comes from the `lost` lists, in which a duel notes the
 * damage that an enemy takes, and from the bolts found below the holder's node. The tests open a
 * duel, place enemies relative to the hero, let time pass and compare. The charge is replaced by a
 * spy, so a test can finish it at once or hold its callback back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ElectricityLineComponent } from '../../../src/battle/deputy/electricity/ElectricityLineComponent';
import { pauseFight, resumeFight } from '../../../src/battle/world/introduction';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { DWType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { stepUntil } from '../../support/engine';
import { round } from '../hero/stage';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

beforeEach(() => {
  addKnifeAndFireRows();
  // The first test relies on the last two numbers: without the booster it expects 6 victims with
  // 256 damage each. The row below raises this to 10 victims and 2 * 256 = 512.
  addUpgradeRow(DWType.Electricity, { atk: 1, var: '1.5*400*6*256' });
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Electricity - 1, '2*10*2');
});
afterEach(() => void vi.restoreAllMocks());

/** Starts a stage in which only the lightning hurts enemies, and its charge takes no time. */
function open(): Duel {
  const battle = openDuel(DWType.Electricity);
  const { player } = battle.world;
  // Blades that cut would add entries of their own to `lost`, and exact comparisons such as
  // `[256]` would fail.
  for (const blade of player.followPlayerIn!.getKnives()) blade.active = false;
  vi.spyOn(player, 'playDwXuliAnim').mockImplementation((done) => done?.());
  return battle;
}
/**
 * A line component without an `aim` does not count as a bolt, so the tests can wait for a length
 * above 0 or expect an empty list.
 */
const flying = ({ world }: Duel) =>
  world.player.followPlayerIn!.node.getAllInSubtree(ElectricityLineComponent).filter(({ aim }) => aim);
/**
 * Enemy i stands at y = 120 + 100 * i from the hero, so three enemies stand at 120, 220 and 320,
 * nearest first.
 */
const addRow = (battle: Duel, count: number) =>
  Array.from({ length: count }, (_, i) => battle.addEnemy(0, 120 + 100 * i, 20));

test.each([
  [false, 6, 256],
  [true, 10, 512],
])(
  'lightning (boosted: %s) hits %i of ten enemies, one after the other, with %i damage each',
  (boosted, count, damage) => {
    const battle = open();
    const crowd = addRow(battle, 10);
    if (boosted) battle.world.player.enterDWStrong(true);

    const felt: number[] = [];
    // The time must suffice for the whole chain but end before a second one hits, as the lists
    // below allow one entry per victim.
    for (let i = 0; i < 60 * 2.9; i++) {
      battle.step();
      felt.push(crowd.filter(({ lost }) => lost.length > 0).length);
    }
    expect(crowd.map(({ lost }) => lost)).toEqual(crowd.map((_, i) => (i < count ? [damage] : [])));
    // A set keeps the order of first appearance. The result 0, 1, 2 up to `count` therefore proves
    // that the hits came singly: two hits in the same step would leave a number out.
    expect([...new Set(felt)]).toEqual(Array.from({ length: count + 1 }, (_, i) => i));
  },
);

test('a lightning bolt ends at its victim, even if the victim is rotated and scaled', () => {
  const battle = open();
  const { enemy } = battle.addEnemy(232, 0);
  Object.assign(enemy.node, { rotation: 90, scaleX: 0.5, scaleY: 0.5 });
  stepUntil(() => flying(battle).length > 0);
  const [{ node }] = flying(battle) as [ElectricityLineComponent];

  // The bolt's own origin must lie on the victim, and the point 232 units back along its y axis on
  // the hero. Had the bolt taken over the victim's scale of 0.5, that point would be just 116
  // units away.
  const end = (y: number) => round(battle.world.player.followPlayerIn!.node.toLocal(node.toWorld({ x: 0, y })));
  expect([end(0), end(-232)]).toEqual([
    { x: 232, y: 0 },
    { x: 0, y: 0 },
  ]);
});

test('all lightning bolts of a chain still end at their victims after the hero has moved', () => {
  const battle = open();
  const crowd = addRow(battle, 3);
  stepUntil(() => flying(battle).length >= 2);
  battle.world.player.node.x += 25;
  battle.step();
  // Both sides are compared in world coordinates, because the bolts hang below the holder while
  // the enemies have another parent.
  const ends = flying(battle).map(({ node }) => round(node.toWorld()));
  expect(ends).toEqual(crowd.slice(0, 2).map(({ enemy }) => round(enemy.node.toWorld())));
});

test('if a lightning bolt’s victim dies before the hit, the bolt jumps on; with nobody near, the weapon stays ready', () => {
  const battle = open();
  // Three seconds pass without an enemy. The bolt that flies soon after the row appears shows that
  // the weapon did not begin a new wait.
  battle.runSeconds(3);
  const [first, second] = addRow(battle, 2);
  battle.runSeconds(0.1 + 1 / 60);
  expect(flying(battle).length).toBe(1);
  first!.enemy.bloodChange(-1e6);
  battle.runSeconds(0.2);
  expect(second!.lost).toEqual([256]);
});

test('while a boss is introduced, running lightning goes on, but no new lightning begins', () => {
  const battle = open();
  const crowd = addRow(battle, 3);
  const hits = () => crowd.map(({ lost }) => lost.length);
  stepUntil(() => flying(battle).length > 0);
  pauseFight(battle.world);
  battle.runSeconds(10);
  // One hit per enemy after 10 s: the chain that had begun reached its third victim, and no second
  // chain followed.
  expect(hits()).toEqual([1, 1, 1]);

  resumeFight(battle.world);
  battle.runSeconds(2.5);
  expect(hits()).toEqual([2, 2, 2]);
});

test('the hero’s death ends the lightning, but a charge that was playing still makes the weapon ready', () => {
  const battle = open();
  const { player } = battle.world;
  const holder = player.followPlayerIn!;
  addRow(battle, 5);
  battle.runSeconds(1.7);
  expect(flying(battle).length).toBeGreaterThan(0);
  holder.die();
  expect(flying(battle)).toEqual([]);
  holder.revive();

  // From here on the charge never ends by itself. The test keeps the callback, lets the hero die
  // and revive, and then calls it by hand.
  const charge = vi.spyOn(player, 'playDwXuliAnim').mockImplementation(() => {});
  battle.runSeconds(1.6);
  holder.die();
  holder.revive();
  const done = charge.mock.lastCall![0]!;
  done();
  battle.step();
  expect(flying(battle).length).toBe(1);
  battle.runSeconds(1);
  // The same callback, called a second time, must not start another bolt.
  done();
  battle.runSeconds(0.2);
  expect(flying(battle)).toEqual([]);

  holder.setWeapon(0);
  expect(holder.node.children).toEqual([]);
});
