/** `?boss=spider`: a boss alone with the hero; when it is gone, it comes again. `row=2` is its row, `attack=50` the hero's. */
import type { BossDone } from '../src/battle/boss/kinds';
import { GValue } from '../src/common/GValue';
import { BossType } from '../src/common/Types';
import { openArena } from './shared/arena';

export default async function open(options: URLSearchParams): Promise<void> {
  const wanted = options.get('boss')!.toLowerCase();
  const [, kind = BossType.Spider] = Object.entries(BossType).find(([name]) => name.toLowerCase() === wanted) ?? [];
  const world = await openArena(options, undefined, [kind]);
  world.player.curAttack = Number(options.get('attack') ?? 20);
  const begin: BossDone = (boss) => boss?.setBossBegin(true);
  const bringIn = () => {
    const idle = world.Enemys.length === 0 && !GValue.DicBossEnemy.get(kind)?.size;
    if (idle) world.addEntitySys.addBoss(kind, Number(options.get('row') ?? 1), begin);
  };
  world.every(1, bringIn);
}
