/** The boss file: who comes on which boss stage, and one section per kind. */

import type { Row } from '../../src/config/records/table';
import given from '../given/bosses.json';
import { boss_snake } from './snakes';
import { boss_spider } from './spiders';

/** Sections in the order of the file. Each kind has a module of its own beside this one. */
export const bosses: Readonly<Record<string, readonly Row[]>> = {
  ...given,
  boss_snake,
  boss_fire: [],
  boss_electr: [],
  boss_ice: [],
  boss_spider,
  boss_scorpion: [],
  boss_bird: [],
  boss_octopus: [],
  boss_flower: [],
  boss_siamese: [],
  boss_circle: [],
};
