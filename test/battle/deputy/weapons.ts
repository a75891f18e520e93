/** Rows of the Knife and the Fire, as a test needs them. */
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { DWType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigPropertyArmsSubData } from '../../../src/config/records/upgrades';

export function addWeapon(fun: DWType, row: Partial<ConfigPropertyArmsSubData>): void {
  GConfig.addPropertyArmsSubData(Object.assign(new ConfigPropertyArmsSubData(), { fun, lv: 1 }, row));
}

export function addWeapons(): void {
  addWeapon(DWType.Knife, { atk: 100 });
  addWeapon(DWType.Fire, { atk: 33, var: '3.5*166' });
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Knife - 1, '2');
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Fire - 1, '2*2');
}
