/** Measures how many enemies each second weapon kills alone, and how fast it takes the blood of a whole boss fight. */
import { type BossStage, planFor } from '../../data/balance';
import { emptyStage } from '../../sandbox/shared/arena';
import { addBossStandIn, type Crowd, surroundHero } from '../../sandbox/shared/crowd';
import { weaponClasses } from '../../src/battle/deputy/weapons';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import { Phone } from '../autoplay/Phone';
import { recordForStage } from '../autoplay/record';
import { median, type Row } from './measure';

/**
 * `as const` keeps the literal types 100 and 300, with which a stage is passed on as a
 * `BossStage`.
 */
const STAGES = [100, 300] as const;
const SEEDS = [1, 2, 3];
/**
 * The unit text says "kills a minute", which holds only while this is 60.
 */
const SECONDS = 60;
/** A weapon that needs more seconds than this counts as never killing the boss. */
const MOST_BOSS_SECONDS = 300;

/** Starts a stage with nobody but the hero, whose second weapon has the upgrade level that is planned for the stage. */
function startEmptyStage(weapon: number, stage: number, seed: number): { phone: Phone; world: CEntityWorld } {
  // Spread last into the record, so these fields win over those from `recordForStage`. The weapon
  // is both the only one in the list and the selected one.
  const own = { list_sub: [weapon], cur_sub: weapon, propertys_sub: { [weapon]: planFor(stage).level } };
  const record = { ...recordForStage(stage, { buy: 1, allies: [], rings: 1 }), ...own };
  const phone = new Phone({ seed, frames: 60, stored: { LastData: JSON.stringify(record) } });

  // Game time advances only through `phone.tick()`, and there is no limit here, so the condition
  // must be one that ticking brings about.
  const runUntil = (isReached: () => boolean) => {
    while (!isReached()) phone.tick();
  };
  runUntil(() => GValue.HomeUI?.node.inScene === true);
  emptyStage(stage);
  const world = GValue.EntityWorld;
  world.homeUINode.active = false;
  world.gameStart(stage);
  runUntil(() => world.m_gameStart);
  world.mapStop = true;
  return { phone, world };
}

/**
 * Plays one run per seed and takes the middle result: 40, 55 and 47 kills give 47. The medians of
 * `all` and `far` are taken separately, so they may come from different runs.
 */
function countKills(weapon: number, stage: number, { boosted = false } = {}): { all: number; far: number } {
  const runs = SEEDS.map((seed): Crowd => {
    const { phone, world } = startEmptyStage(weapon, stage, seed);
    if (boosted) world.player.enterDWStrong(true);
    const crowd = surroundHero(world, stage);
    while (crowd.seconds < SECONDS) phone.tick();
    return crowd;
  });
  return { all: median(runs.map((run) => run.kills)), far: median(runs.map((run) => run.farKills)) };
}

/**
 * Fights once, with the first seed only. The loop ends at the first kill or at the time limit, and
 * the kill count decides the text, so a kill in the tick that crosses the limit still counts.
 */
function measureBossFight(weapon: number, stage: BossStage): string {
  const { phone, world } = startEmptyStage(weapon, stage, SEEDS[0]!);
  const crowd = addBossStandIn(world, stage);
  while (crowd.kills === 0 && crowd.seconds < MOST_BOSS_SECONDS) phone.tick();
  return crowd.kills > 0 ? `kills a boss in ${Math.round(crowd.seconds)} s` : 'never kills a boss';
}

/**
 * Without words every weapon that has a class is measured. Only the weapon's name is lowercased,
 * so words must be given in lower case: `saw` can match, `Saw` can't.
 */
export default async function bench(words: readonly string[]): Promise<Row[]> {
  return STAGES.flatMap((stage) =>
    Object.entries(DWType)
      .filter(([name, weapon]) => weaponClasses[weapon] && (words.length === 0 || words.includes(name.toLowerCase())))
      .map(([name, weapon]): Row => {
        // A row takes seven runs: three plain, three boosted and one boss fight. That is 6 minutes
        // of game time plus up to 5 for the boss.
        const [plain, boosted] = [countKills(weapon, stage), countKills(weapon, stage, { boosted: true })];
        const strong = `boosted: ${boosted.all}, ${boosted.far} of them far away`;
        // A row has room for one number, so the plain kills go into `ours` and the other results
        // into the unit. The table then reads like "47.0 kills a minute, 12 of them far away; …".
        const unit = `kills a minute, ${plain.far} of them far away; ${strong}; ${measureBossFight(weapon, stage)}`;
        return { what: `${name} in the crowd of stage ${stage}`, ours: plain.all, unit };
      }),
  );
}
