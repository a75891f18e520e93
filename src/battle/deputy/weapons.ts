/** The second weapons, one line each. One that has no line is worn as none. */
import { DWType } from '../../common/Types';
import type { Class } from '../../engine';
import { PlayerDWElectricityComponent } from './electricity/PlayerDWElectricityComponent';
import { PlayerDWFireComponent } from './fire/PlayerDWFireComponent';
import { PlayerDWIceComponent } from './ice/PlayerDWIceComponent';
import { PlayerDWKnifeComponent } from './knife/PlayerDWKnifeComponent';
import { PlayerDWLaserComponent } from './laser/PlayerDWLaserComponent';
import type { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';
import { PlayerDWSawComponent } from './saw/PlayerDWSawComponent';
import { PlayerDWTentaclesComponent } from './tentacles/PlayerDWTentaclesComponent';

export const weapons: Partial<Record<number, Class<PlayerDeputyWeaponBase>>> = {
  [DWType.Knife]: PlayerDWKnifeComponent,
  [DWType.Laser]: PlayerDWLaserComponent,
  [DWType.Fire]: PlayerDWFireComponent,
  [DWType.Electricity]: PlayerDWElectricityComponent,
  [DWType.Ice]: PlayerDWIceComponent,
  [DWType.Saw]: PlayerDWSawComponent,
  [DWType.Tentacles]: PlayerDWTentaclesComponent,
};
