/** The second weapons, one line each. One that has no line is worn as none. */
import { DWType } from '../../common/Types';
import type { Class } from '../../engine';
import { PlayerDWElectricityComponent } from './electricity/PlayerDWElectricityComponent';
import { PlayerDWFireComponent } from './fire/PlayerDWFireComponent';
import { PlayerDWKnifeComponent } from './knife/PlayerDWKnifeComponent';
import { PlayerDWLaserComponent } from './laser/PlayerDWLaserComponent';
import type { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';
import { PlayerDWSawComponent } from './saw/PlayerDWSawComponent';

export const weapons: Partial<Record<number, Class<PlayerDeputyWeaponBase>>> = {
  [DWType.Knife]: PlayerDWKnifeComponent,
  [DWType.Laser]: PlayerDWLaserComponent,
  [DWType.Fire]: PlayerDWFireComponent,
  [DWType.Electricity]: PlayerDWElectricityComponent,
  [DWType.Saw]: PlayerDWSawComponent,
};
