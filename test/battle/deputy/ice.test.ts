/*
 * Checks the ice columns that shoot out around the hero: their places, growth, damage, duration
 * and removal. The spy on the charge stores its callback in `finishCharge`, so a test first lets
 * time pass until the charge has begun and then decides when it ends. The columns are found as
 * `IceGland` nodes below `itemNode`, and damage is read from the `lost` lists.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { IceGland } from '../../../src/battle/deputy/ice/IceGland';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { KVTools } from '../../../src/common/KVTools';
import { DWType, EnemyBuff } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { frameTime, round } from '../hero/stage';
import { addKnifeAndFireRows, addUpgradeRow, type Duel, openDuel } from './weapons';

/** Seconds of slowness, factor on the speed of slowed enemies, seconds hidden, seconds shown, damage per second. */
const upgradeRow = '2*0.4*0.5*2*100';
/**
 * Stands in for the random rotation of the first column; the others follow in steps of 90 degrees,
 * at 120, 210 and 300.
 */
const FIRST_ROTATION = 30;
/**
 * Holds the callback of the latest charge. It is set when a charge begins, so a test has to run
 * the stage up to that point before calling it.
 */
let finishCharge: (() => void) | undefined;

beforeEach(() => {
  addKnifeAndFireRows();
  addUpgradeRow(DWType.Ice, { atk: 1, var: upgradeRow });
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Ice - 1, '2*1*2');
});
afterEach(() => void vi.restoreAllMocks());

function open(): Duel {
  const battle = openDuel(DWType.Ice);
  const { player } = battle.world;
  for (const blade of player.followPlayerIn!.getKnives()) blade.active = false;
  vi.spyOn(player, 'playDwXuliAnim').mockImplementation((done) => {
    finishCharge = () => {
      // The random number is fixed just while the callback runs, so other uses of `random_int` in
      // the stage keep their real results.
      const random = vi.spyOn(KVTools, 'random_int').mockReturnValue(FIRST_ROTATION);
      done?.();
      random.mockRestore();
    };
  });
  return battle;
}
/** Starts a stage up to the moment when the ice columns come out. */
function openWithColumns(): Duel {
  const battle = open();
  battle.runSeconds(0.52);
  finishCharge!();
  // A step of zero length lets the engine process the new columns without using up any of their
  // time.
  battle.engine.step(0);
  return battle;
}
const glands = ({ world }: Duel) => world.addEntitySys.itemNode.getAllInSubtree(IceGland).map(({ node }) => node);
/**
 * Rotation 0 points along +y and grows towards +x: `pointAt(90, 300)` is (300, 0), and
 * `pointAt(30, 300)` is about (150, 260).
 */
const pointAt = (rotation: number, distance: number): [number, number] => {
  const angle = (rotation * Math.PI) / 180;
  return [distance * Math.sin(angle), distance * Math.cos(angle)];
};

test('four ice columns come out in a cross, 60 from the hero, and stay there when the hero moves', () => {
  const battle = openWithColumns();
  const { player, addEntitySys } = battle.world;
  const hero = addEntitySys.itemNode.toLocal(player.node.toWorld());
  const places = () => glands(battle).map(({ x, y }) => round({ x: x - hero.x, y: y - hero.y }));

  // With 60 units at 30 degrees, x = 60 * sin 30° = 30 and y = 60 * cos 30° = 51.96. The next
  // three points are quarter turns of the first.
  const cross = [
    { x: 30, y: 51.96 },
    { x: 51.96, y: -30 },
    { x: -30, y: -51.96 },
    { x: -51.96, y: 30 },
  ];
  expect([places(), glands(battle).map(({ rotation }) => rotation)]).toEqual([cross, [30, 120, 210, 300]]);

  player.node.x += 80;
  battle.step(5);
  // `hero` still holds the place from before the move, so equal offsets mean that the columns did
  // not follow.
  expect(places()).toEqual(cross);
});

test('an ice column does 20 damage at once, then 100 per second; two columns do no more', () => {
  const battle = openWithColumns();
  const nearTip = battle.addEnemy(...pointAt(30, 300));
  // Standing on the hero with a radius of 90, this enemy touches several columns at once, yet must
  // lose no more than the one at a single tip. The next enemy stands at 75 degrees, midway between
  // the columns at 30 and 120.
  const between = battle.addEnemy(0, 0, 90);
  const away = battle.addEnemy(...pointAt(75, 300));
  battle.engine.step(0);

  const hitCounts: number[] = [];
  for (let i = 1; i <= 9; i++) {
    battle.step(1, 0.06);
    hitCounts.push(nearTip.lost.length);
  }

  const costs = [nearTip, between, away].map(({ lost }) => lost.map(Math.round));
  expect(costs).toEqual([[20, 24, 24], [20, 24, 24], []]);
  // Hits come 0.2 s apart at the least. With steps of 0.06 s, three steps make 0.18 s, too little,
  // so the next hit falls on the fourth, after 0.24 s, and does 100 * 0.24 = 24 damage.
  expect(hitCounts).toEqual([1, 1, 1, 1, 2, 2, 2, 2, 3]);
  expect([nearTip, away].map(({ enemy }) => enemy.hasBuff(EnemyBuff.Frozen))).toEqual([true, false]);
});

test('ice columns grow from the base, hurt enemies until they shatter, and come again', () => {
  const battle = openWithColumns();
  const [gland] = glands(battle);
  const column = () => gland!.child('list')!.children.slice(0, 7);
  const sizes = () => column().map(({ scaleX }) => Math.round(100 * scaleX) / 100);
  expect(sizes()).toEqual([0.5, 0.5, 0.48, 0.45, 0.43, 0.4, 0.38]);

  battle.runSeconds(3 * frameTime);
  // The last piece of the list is the base: it already has its final size of 0.75 while the first,
  // at the tip, is still at half of its own.
  expect([sizes()[0], sizes()[6]]).toEqual([0.5, 0.75]);
  battle.runSeconds(3 * frameTime + 0.02);
  expect(sizes()).toEqual([1, 1, 0.95, 0.9, 0.85, 0.8, 0.75]);
  const { lost } = battle.addEnemy(...pointAt(30, 300));
  battle.runSeconds(2);
  expect(column().map(({ opacity }) => opacity)).toEqual([0, 0, 0, 0, 0, 0, 0]);

  const hits = lost.length;
  expect(hits).toBeGreaterThan(7);
  battle.runSeconds(0.6);
  expect([gland!.opacity, lost.length]).toEqual([0, hits]);

  // The next charge must show the same gland again, and this enemy in front of the second column
  // is hit with the first damage of 20 straight away.
  const late = battle.addEnemy(...pointAt(120, 300));
  battle.step();
  finishCharge!();
  battle.step();
  expect([gland!.opacity, late.lost]).toEqual([255, [20]]);
});

test('boosted ice columns do double damage, and last for the 1 s that the booster sets', () => {
  const battle = openWithColumns();
  const { player } = battle.world;
  const { lost } = battle.addEnemy(...pointAt(30, 300));
  player.enterDWStrong(true);
  battle.runSeconds(0.1);
  expect(lost).toEqual([40]);

  battle.runSeconds(1);
  const { length } = lost;
  battle.runSeconds(0.3);
  // Hits about every 0.2 s give five within 1 s. An unchanged count after another 0.3 s proves
  // that the columns ended before their normal 2 s.
  expect([length, lost.length]).toEqual([5, 5]);
});

test('no ice columns come out if the hero dies during the charge; a change of weapons removes the columns', () => {
  const battle = open();
  const holder = battle.world.player.followPlayerIn!;
  const seen = () => glands(battle).map(({ opacity }) => opacity);
  battle.runSeconds(0.52);
  holder.die();
  finishCharge!();
  // The four nodes exist even when no column is out, so the test looks at their opacity and not at
  // their number.
  expect(seen()).toEqual([0, 0, 0, 0]);

  holder.revive();
  battle.runSeconds(0.52);
  finishCharge!();
  expect(seen()).toEqual([255, 255, 255, 255]);

  holder.setWeapon(0);
  expect(glands(battle)).toEqual([]);
});
