import { DWType } from '../../common/Types';
import type { Class } from '../../engine';
import { PlayerDWElectricityComponent } from './electricity/PlayerDWElectricityComponent';
import { PlayerDWFireComponent } from './fire/PlayerDWFireComponent';
import { PlayerDWHolyComponent } from './holy/PlayerDWHolyComponent';
import { PlayerDWIceComponent } from './ice/PlayerDWIceComponent';
import { PlayerDWKnifeComponent } from './knife/PlayerDWKnifeComponent';
import { PlayerDWLaserComponent } from './laser/PlayerDWLaserComponent';
import { PlayerDWMechaComponent } from './mecha/PlayerDWMechaComponent';
import type { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';
import { PlayerDWSawComponent } from './saw/PlayerDWSawComponent';
import { PlayerDWTentaclesComponent } from './tentacles/PlayerDWTentaclesComponent';
import { PlayerDWWingComponent } from './wing/PlayerDWWingComponent';

export const weaponClasses: Partial<Record<number, Class<PlayerDeputyWeaponBase>>> = {
  [DWType.Knife]: PlayerDWKnifeComponent,
  [DWType.Laser]: PlayerDWLaserComponent,
  [DWType.Fire]: PlayerDWFireComponent,
  [DWType.Electricity]: PlayerDWElectricityComponent,
  [DWType.Ice]: PlayerDWIceComponent,
  [DWType.Saw]: PlayerDWSawComponent,
  [DWType.Wing]: PlayerDWWingComponent,
  [DWType.Tentacles]: PlayerDWTentaclesComponent,
  [DWType.Holy]: PlayerDWHolyComponent,
  [DWType.Mecha]: PlayerDWMechaComponent,
} satisfies Record<DWType, object>;
