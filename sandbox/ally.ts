/** `?ally=2`, `?ally=2*3`: allies beside the hero, with something to aim at. `targets=8` says how many there are,
 *  `strong=1`: all are strong. `merge=1`: three become one, again and again. `leave=5`: seconds until they leave with the hero. */
import { HeroState } from '../src/common/Types';
import { addAllies, mergeAgain } from './shared/allies';
import { openArena } from './shared/arena';
import { keepTargets } from './shared/targets';

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openArena(options);
  if (options.get('merge')) {
    mergeAgain(world);
    // the map would run on when they have met
    world.every(0.1, () => {
      world.mapStop = true;
    });
  } else addAllies(world, options.get('ally') || '1');
  keepTargets(world, Number(options.get('targets') ?? 8));
  if (options.get('strong')) world.player.updateState(HeroState.StrongIII);
  const leave = Number(options.get('leave') ?? 0);
  if (leave > 0) world.after(leave, () => world.player.playOutMapAct());
}
