/** Adds allies to a battle. `numbers`: "2*3" means allies 2 and 3. */
import type { allyKinds } from '../../src/battle/ally/allies';
import { addAlly } from '../../src/battle/spawn/allies';
import { mergeAllies, ONLY_ALLY_ROW } from '../../src/battle/world/allyOffer';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GValue } from '../../src/common/GValue';

export function addAllies(world: CEntityWorld, numbers: string): void {
  const { addEntitySys } = world;
  for (const number of numbers.split('*').map(Number)) {
    // Converts the centre of the view to the map's coordinates, so the allies appear in mid-screen
    // wherever the map has scrolled to.
    const centre = addEntitySys.mapWall.toLocal(GValue.ViewCenter);
    addAlly(addEntitySys, number as keyof typeof allyKinds, ONLY_ALLY_ROW, { at: centre });
  }
}

/** Lets allies 1, 2 and 3 merge into ally 4, again and again. */
export function keepMerging(world: CEntityWorld): void {
  // Destroys the nodes before clearing, because afterwards `world.allies` no longer leads to them.
  // The merge follows 3 seconds later, which leaves 13 of the 16 seconds to watch the result.
  const mergeNewAllies = () => {
    for (const kind of world.allies) {
      for (const ally of kind.values()) ally.node.destroy();
      kind.clear();
    }
    addAllies(world, '2*3');
    world.after(3, () => mergeAllies(world));
  };
  mergeNewAllies();
  world.every(16, mergeNewAllies);
}
