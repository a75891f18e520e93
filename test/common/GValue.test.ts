/*
 * Checks how the text parameters in `GConfig` become numbers and switches in `GValue`.
 * `initCommonValue` has to run after the texts are added.
 */
import { expect, test } from 'vitest';
import { Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';

const shipped = { MaxLevel: '449', adShareSwitch: '1', PropStrong: '2*5', PropSlow: '5*0.4', PropGold: '5*2' } as const;

test('the global parameters set the strength of props; an invalid number keeps the last valid one', () => {
  const set = (values: Partial<Record<keyof typeof Enum_Gb, string>>) => {
    for (const [name, text] of Object.entries(values)) GConfig.addGbData(Enum_Gb[name as keyof typeof Enum_Gb], text);
    GValue.initCommonValue(GConfig);
  };
  // The order of the two parts differs: `PropStrong` puts the strength before the time, whereas
  // `PropSlow` and `PropGold` begin with the time.
  const good = { StrongRT: 2, StrongTime: 5, SlowTime: 5, SlowRatio: 0.4, GoldTime: 5, GoldCount: 2, DWStrongTime: 5 };
  set({ ...shipped, PropDWStrong: '5' });
  expect(GConfig.MaxLevel).toBe(449);
  expect(GValue).toMatchObject({ ...good, AdShareSwitch: true });

  set({ MaxLevel: 'abc', PropDWStrong: '', PropSlow: 'x*0.5', PropGold: '', adShareSwitch: '2' });
  expect(GConfig.MaxLevel).toBe(449);
  // Each part is judged on its own: `x*0.5` keeps the old time of 5 but takes the new ratio.
  expect(GValue).toMatchObject({ ...good, SlowRatio: 0.5, AdShareSwitch: false });
});
