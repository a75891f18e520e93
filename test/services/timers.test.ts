/** How stamina and offline gold grow with time, during the game and while it is closed. */
import { beforeEach, expect, test, vi } from 'vitest';
import { Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { ConfigLevelData } from '../../src/config/records/stages';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { startHeadlessGame } from '../support/run';

/**
 * In seconds, like the saved times. The engine's clock takes milliseconds.
 */
const NOW = 1_700_000_000;

// The tables give a maximum of 60 stamina with one point per 120 s, and for stage 1 at most 500
// offline gold. The countdowns are reset because `GValue` outlives a test.
beforeEach(() => {
  startHeadlessGame({ now: NOW * 1000 });
  GConfig.addGbData(Enum_Gb.PowerMax, '60');
  GConfig.addGbData(Enum_Gb.PowerRecoverTime, '120');
  GConfig.LevelDict[1] = Object.assign(new ConfigLevelData(), { level: 1, offlineGoldMax: 500, offlineGoldPre: 10 });
  GValue.PowerTime = 0;
  GValue.OfflineGoldTime = 0;
});

// In the first row, 1000 s hold 8 points of 120 s, with 40 s left over, so the countdown is at 80.
// The saved time then moves to now. Without a full point, after 100 s, the old time stays. Stamina
// above the maximum and a saved time in the future change nothing.
test.each([
  { power: 50, away: 1000, now: 58, stamp: 0, next: 80 },
  { power: 59, away: 10_800, now: 60, stamp: 0, next: 120 },
  { power: 50, away: 100, now: 50, stamp: 100, next: 20 },
  { power: 65, away: 1000, now: 65, stamp: 1000, next: 0 },
  { power: 50, away: -60, now: 50, stamp: -60, next: 0 },
])(
  '$power stamina become $now while the game is closed for $away s, and the countdown is then at $next s',
  ({ power, away, now, stamp, next }) => {
    TData.setPower(power);
    TData.setTimePower(NOW - away);
    GFunc.initPowerRecover();
    expect([TData.getPower(), NOW - TData.getTimePower(), GValue.PowerTime]).toEqual([now, stamp, next]);
  },
);

// Both the calculation at the start and the one per second must cope with these values, where a
// division by 0 or NaN would spoil the stamina.
test.each(['', '0', 'x'])('stamina does not recover if the tables name no valid time for it (%j)', (time) => {
  GConfig.addGbData(Enum_Gb.PowerRecoverTime, time);
  TData.setPower(50);
  GFunc.initPowerRecover();
  GFunc.checkPowerRecover(1);
  expect([TData.getPower(), GValue.PowerTime]).toEqual([50, 0]);
});

test('when the countdown ends, a point of stamina is saved with its time, and the home screen shows it', () => {
  const refreshPower = vi.fn();
  GValue.HomeUI = { refreshPower, refresh_gift_power() {} } as unknown as typeof GValue.HomeUI;
  TData.setPower(58);
  // The first second only lowers the countdown to 1, without saving. The second one ends it, and
  // it restarts at 120 because 59 is still below the maximum.
  GValue.PowerTime = 2;
  const save = vi.spyOn(TData, 'saveLastData');
  GFunc.checkPowerRecover(1);
  expect(save).not.toHaveBeenCalled();

  GFunc.checkPowerRecover(1);
  expect([TData.getPower(), TData.getTimePower(), GValue.PowerTime]).toEqual([59, NOW, 120]);
  expect(save).toHaveBeenCalledOnce();
  expect(refreshPower).toHaveBeenCalledOnce();
});

test('stamina spent before the server time is known does not recover as if decades had passed', () => {
  TData.setPower(60);
  TData.usePower(20);
  // The server time is 60 s later than the device time, too short for a point, so 60 - 20 stays
  // 40. Counted from time 0, the stamina would be full again.
  TData.timeStamp = (NOW + 60) * 1000;
  GFunc.initPowerRecover();
  expect(TData.getPower()).toBe(40);
});

// Gold grows by 10 per 60 s: 1800 s give 300, so 40 become 340, and 7200 s would give 1200 but
// stop at 500. After 30 s there is no new gold; the saved time still moves to now, and the
// countdown keeps the other 30 s.
test.each([
  { away: 1800, gold: 340, stamp: 0, next: 60 },
  { away: 7200, gold: 500, stamp: 0, next: 60 },
  { away: 30, gold: 40, stamp: 0, next: 30 },
  { away: -3600, gold: 40, stamp: -3600, next: 0 },
])('40 offline gold become $gold while the game is closed for $away s', ({ away, gold, stamp, next }) => {
  TData.setOfflineGold(40);
  TData.setTimeOfflineGold(NOW - away);
  GFunc.initOfflineGoldRecover();
  const since = NOW - TData.getTimeOfflineGold();
  expect([TData.getOfflineGold(), since, GValue.OfflineGoldTime]).toEqual([gold, stamp, next]);
});

test('offline gold that was never counted or collected starts to count now', () => {
  GFunc.initOfflineGoldRecover();
  expect([TData.getOfflineGold(), TData.getTimeOfflineGold()]).toEqual([0, NOW]);
  expect(GFunc.getGoldOfflineCurTime()).toBe(0);
  expect(TData.getTimeOfflineGoldGet()).toBe(NOW);
});

test('at the maximum of offline gold, its countdown stops', () => {
  TData.setOfflineGold(495);
  GValue.OfflineGoldTime = 1;
  GFunc.checkGoldOffline(1);
  // 495 + 10 is cut to 500. The countdown is set to 60 once more and then no longer falls.
  expect([TData.getOfflineGold(), GValue.OfflineGoldTime]).toEqual([500, 60]);
  GFunc.checkGoldOffline(1);
  expect(GValue.OfflineGoldTime).toBe(60);
});

test('the game uses the time of the server once it is known, and advanceTime moves only that time on', () => {
  TData.advanceServerTime(1000);
  // Without a server time, 0 stands for unknown: it isn't advanced, and the clock of the device is
  // used.
  expect([TData.timeStamp, GFunc.getCurTime()]).toEqual([0, NOW]);
  TData.timeStamp = 5_000_000;
  TData.advanceServerTime(1000);
  expect([GFunc.getCurTimestamp(), GFunc.getCurTime()]).toEqual([5_001_000, 5001]);
});
