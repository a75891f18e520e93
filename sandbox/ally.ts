/** `?ally=1`: an ally beside the hero. `strong=1`: both are strong. `leave=5`: seconds until it leaves with the hero. */
import type { allyKinds } from '../src/battle/ally/allies';
import { addAlly } from '../src/battle/spawn/allies';
import { GValue } from '../src/common/GValue';
import { HeroState } from '../src/common/Types';
import { openArena } from './shared/arena';

export default async function open(options: URLSearchParams): Promise<void> {
  const number = Number(options.get('ally') || 1) as keyof typeof allyKinds;
  const world = await openArena(options);
  addAlly(world.addEntitySys, number, 1, false, world.addEntitySys.mapWall.toLocal(GValue.ViewCenter));
  if (options.get('strong')) world.player.updateState(HeroState.StrongIII);
  const leave = Number(options.get('leave') ?? 0);
  if (leave > 0) world.after(leave, () => world.player.playOutMapAct());
}
