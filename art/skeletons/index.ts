/** All jointed figures by their paths in `resources/`; a name without a folder becomes `skel/NAME/NAME`. */
import { allies } from './allies';
import { bird, birdEffects } from './bird';
import { bossEffects } from './bossEffects';
import { electric } from './electric';
import type { Figure } from './figure';
import { flower } from './flower';
import { guide } from './guide';
import { ice, iceAir } from './ice';
import { octopus } from './octopus';
import { scorpion, scorpionShine } from './scorpion';
import { screens } from './screens';
import { siamese } from './siamese';
import { spider } from './spider';
import { stage } from './stage';
import { weapons } from './weapons';

/**
 * Puts the figures of all modules into one table, then turns each name into its path:
 * skel_boss_ice becomes skel/skel_boss_ice/skel_boss_ice, while a name that contains a slash stays
 * as it is. If two groups use the same name, the later one silently replaces the earlier, so names
 * must be unique across the modules, also after this change.
 */
export const figures: Readonly<Record<string, Figure>> = Object.fromEntries(
  Object.entries({
    ...stage,
    ...bossEffects,
    ...allies,
    ...weapons,
    ...screens,
    ...guide,
    ...octopus,
    ...flower,
    ...electric,
    skel_boss_spider: spider,
    ...birdEffects,
    ...siamese,
    skel_boss_bird: bird,
    skel_boss_scorpion: scorpion,
    skel_scorpion_shine: scorpionShine,
    skel_boss_ice: ice,
    skel_ice_air: iceAir,
  }).map(([name, figure]) => [name.includes('/') ? name : `skel/${name}/${name}`, figure]),
);
