/** What each second weapon does by itself in the crowd of two stages; words choose weapons. */
import { type BossStage, expected } from '../../data/balance';
import { empty } from '../../sandbox/shared/arena';
import { type Crowd, gather, gatherBoss } from '../../sandbox/shared/crowd';
import { weaponClasses } from '../../src/battle/deputy/weapons';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import { Phone } from '../autoplay/Phone';
import { recordOf } from '../autoplay/record';
import { middle, type Row } from './measure';

const STAGES = [100, 300] as const;
const SEEDS = [1, 2, 3];
const SECONDS = 60;
/** Seconds after which a boss counts as one that never falls. */
const LONGEST = 300;

/** A running stage without anybody but the hero, who wears the weapon of a player on schedule. */
function open(weapon: number, stage: number, seed: number): { phone: Phone; world: CEntityWorld } {
  const own = { list_sub: [weapon], cur_sub: weapon, propertys_sub: { [weapon]: expected(stage).level } };
  const record = { ...recordOf(stage), ...own };
  const phone = new Phone({ seed, frames: 60, stored: { LastData: JSON.stringify(record) } });
  const until = (there: () => boolean) => {
    while (!there()) phone.tick();
  };
  until(() => GValue.HomeUI?.node.inScene === true);
  empty(stage);
  const world = GValue.EntityWorld;
  world.homeUINode.active = false;
  world.gameStart(stage);
  until(() => world.m_gameStart);
  world.mapStop = true;
  return { phone, world };
}

function felled(weapon: number, stage: number, boosted: boolean): { all: number; beyond: number } {
  const runs = SEEDS.map((seed): Crowd => {
    const { phone, world } = open(weapon, stage, seed);
    if (boosted) world.player.enterDWStrong(true);
    const crowd = gather(world, stage);
    while (crowd.seconds < SECONDS) phone.tick();
    return crowd;
  });
  return { all: middle(runs.map((run) => run.felled)), beyond: middle(runs.map((run) => run.beyond)) };
}

function bossSeconds(weapon: number, stage: BossStage): string {
  const { phone, world } = open(weapon, stage, SEEDS[0]!);
  const crowd = gatherBoss(world, stage);
  while (crowd.felled === 0 && crowd.seconds < LONGEST) phone.tick();
  return crowd.felled > 0 ? `${Math.round(crowd.seconds)} s` : 'never';
}

export default async function bench(words: readonly string[]): Promise<Row[]> {
  return STAGES.flatMap((stage) =>
    Object.entries(DWType)
      .filter(([name, weapon]) => weaponClasses[weapon] && (words.length === 0 || words.includes(name.toLowerCase())))
      .map(([name, weapon]): Row => {
        const [plain, boosted] = [felled(weapon, stage, false), felled(weapon, stage, true)];
        const more = `${plain.beyond} of them far away; boosted ${boosted.all}, ${boosted.beyond}`;
        const unit = `felled a minute, ${more}; a boss: ${bossSeconds(weapon, stage)}`;
        return { what: `${name} in the crowd of stage ${stage}`, ours: plain.all, unit };
      }),
  );
}
