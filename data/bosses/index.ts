/** The boss tables: `boss`, whose rows list the bosses of a stage, and one for each kind of boss. */
import type { BossSection } from '../../src/config/records/bosses';
import type { Row } from '../../src/config/records/table';
import given from '../given/bosses.json';
import { boss_bird } from './birds';
import { boss_circle } from './circles';
import { boss_electr } from './electrics';
import { boss_fire } from './fires';
import { boss_flower } from './flowers';
import { boss_ice } from './ices';
import { boss_octopus } from './octopuses';
import { boss_scorpion } from './scorpions';
import { boss_siamese } from './siameses';
import { boss_snake } from './snakes';
import { boss_spider } from './spiders';

export const bosses: Readonly<Record<'boss' | BossSection, readonly Row[]>> = {
  ...given,
  boss_snake,
  boss_fire,
  boss_electr,
  boss_ice,
  boss_spider,
  boss_scorpion,
  boss_bird,
  boss_octopus,
  boss_flower,
  boss_siamese,
  boss_circle,
};
