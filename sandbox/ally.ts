/** `?ally=2` or `?ally=2*3` (allies 2 and 3): allies beside the hero, with enemies that keep coming. `targets=20`: up
 *  to 20 enemies. `strong=1`: the battle begins with the strong state. `merge=1`: allies 1 to 3 merge into ally 4,
 *  again and again. `leave=5`: after 5 seconds the hero and the allies fly to the upper edge of the view. */
import { HeroState } from '../src/common/Types';
import { addAllies, keepMerging } from './shared/allies';
import { openArena } from './shared/arena';
import { keepEnemiesComing } from './shared/targets';

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openArena(options);

  if (options.get('merge')) {
    keepMerging(world);
    // whenever allies have merged, the game lets the map scroll again
    world.every(0.1, () => {
      world.mapStop = true;
    });
  } else addAllies(world, options.get('ally') || '1');

  const enemyCount = Number(options.get('targets') ?? 8);
  keepEnemiesComing(world, enemyCount);

  if (options.get('strong')) world.player.updateState(HeroState.StrongIII);

  const secondsUntilLeave = Number(options.get('leave') ?? 0);
  if (secondsUntilLeave > 0) world.after(secondsUntilLeave, () => world.player.playOutMapAct());
}
