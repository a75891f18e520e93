/*
 * Checks helpers in GFunc that a battle uses: the blood factor of enemies after extra knife rings,
 * the bonus of allies, and the direction of enemies on a scrolling map. These helpers read their
 * input from TData, GConfig and GValue, so a test first writes there and then compares the result.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { E_FriendBuff, Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigFriendData } from '../../src/config/records/upgrades';
import { Node } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { startHeadlessGame } from '../support/run';

let errors: string[];

beforeEach(() => {
  errors = [];
  vi.spyOn(console, 'error').mockImplementation((text) => void errors.push(text));
  startHeadlessGame();
});

/** The factor on enemies' blood in a stage; `edge` and `side` are the stages where the player got these rings, or 0. */
function bloodFactor(stage: number, parameter: string, edge = 0, side = 0): number {
  // The factor is global, so it goes back to 1 before each calculation; a value from an earlier
  // case could otherwise pass for a new one.
  GValue.EdgeKnifeEnemyBloodFactor = 1;
  GConfig.addGbData(Enum_Gb.EdgeKnifeEnemyBlood, parameter);
  // Turns the stage into the flag 0 or 1 that the record stores next to it.
  Object.assign(TData.LastData, { stage, edgeKnife: +!!edge, edgeKnifeStage: edge });
  Object.assign(TData.LastData, { sideKnife: +!!side, sideKnifeStage: side });
  GFunc.initEdgeKnifeEnemyBloodFactor();
  return GValue.EdgeKnifeEnemyBloodFactor;
}

// With '10*1.3' the factor starts ten stages after the edge ring, at 20 + 10 = 30, or earlier if
// there is a side ring, as in stage 26. The second pair counts from the side ring: 25 + 10 = 35
// gives 1.6, while 34 still has 1.3. An empty or unreadable parameter leaves the factor at 1.
test.each([
  [29, '10*1.3', 20, 0, 1],
  [30, '10*1.3', 20, 0, 1.3],
  [26, '10*1.3', 20, 25, 1.3],
  [34, '10*1.3*10*1.6', 20, 25, 1.3],
  [35, '10*1.3*10*1.6', 20, 25, 1.6],
  [40, '', 20, 0, 1],
  [40, 'x*1.3', 20, 0, 1],
  [40, '10*x', 20, 25, 1],
  [40, '10*1.3', 0, 0, 1],
])(
  'stage %d, parameter "%s", edge ring since stage %d, side ring since %d: blood is multiplied by %d',
  (stage, parameter, edge, side, expected) => {
    expect(bloodFactor(stage, parameter, edge, side)).toBe(expected);
    expect(errors).toEqual([]);
  },
);

test('a side ring without an edge ring is logged as an error', () => {
  // The factor is still applied; the missing edge ring only adds the message.
  expect(bloodFactor(40, '10*1.3', 0, 25)).toBe(1.3);
  expect(errors).toEqual(['三圈刀错误-没有二圈刀']);
});

test('the bonus of an ally counts only while the ally is in the battle', () => {
  GConfig.addFriendData(1, Object.assign(new ConfigFriendData(), { id: 1, buffOut: 0.2 }));
  GValue.EntityWorld = { Friends: new Map([[1, {}]]) } as never;
  // buffOut is 0.2, so 100 becomes 120. The reward stays at 100 because this ally has no bonus set
  // for it.
  expect(GFunc.getFriendBuffValue(E_FriendBuff.Attack_Main, 100)).toBe(120);
  expect(GFunc.getFriendBuffValue(E_FriendBuff.Reward, 100)).toBe(100);
  GValue.EntityWorld = { Friends: new Map() } as never;
  expect(GFunc.getFriendBuffValue(E_FriendBuff.Attack_Main, 100)).toBe(100);
});

test('while a vertical map scrolls, getEnemyRandomDir returns a unit vector to the upper middle of the view', () => {
  const node = new Node();
  node.x = 360;
  node.y = 0;
  // The direction is random, so one call would prove little. From x 360 the target is at most 72
  // to either side and at least 640 up, which limits x / y to 0.1125.
  for (let i = 0; i < 50; i++) {
    GValue.EntityWorld = { mapMgr: { curDirTag: 1, mapStop: false } } as never;
    const { x, y } = GFunc.getEnemyRandomDir(node);
    expect(Math.hypot(x, y)).toBeCloseTo(1);
    // the target's x is between 288 and 432, its y between 640 and 1152
    expect(Math.abs(x / y)).toBeLessThanOrEqual(72 / 640);
  }
});
