/** Checks that players can see the dangers of a boss fight in time: what becomes deadly at a point must have come there
 *  visibly, or a mark must have announced it. `highestUnseenShare` says how many exceptions are allowed. */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Fighter } from '../../../src/battle/boss/kinds';
import { CEntityBossSiamese } from '../../../src/battle/boss/siamese/CEntityBossSiamese';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import type { Vec2 } from '../../../src/engine';
import { Eyes, outlineDistance } from '../../../tools/autoplay/eyes';
import { deadlyKinds, nameForReport, Witness } from '../../../tools/autoplay/Witness';
import { addLevel, type Battle, openWorld, TICK } from '../../support/battle';
import { loadRealTables } from '../../support/tables';

const FIGHT_SECONDS = 60;
const LOOK_INTERVAL = 6 * TICK;
const HERO_RADIUS = 10;
/** Attacks that marks announce. Other dangers may come without a warning more often, because some turn around. */
const strikes = /^(ElectrLine|IceStab|OctopusTrunk|FireLine (?!small))/;
const highestUnseenShare = (name: string) => (strikes.test(name) ? 0.06 : 0.3);

const places: Vec2[] = [];
for (let x = 60; x < 720; x += 75) for (let y = 60; y < 1250; y += 75) places.push({ x, y });
const eggs: readonly Vec2[] = [
  { x: 180, y: 890 },
  { x: 530, y: 970 },
  { x: 240, y: 580 },
  { x: 550, y: 680 },
];

/** Loads images and skeletons, because they determine when an attack can be seen. */
const read = (path: string) => (!path.includes('/map/') && existsSync(path) ? readFileSync(path) : null);

loadRealTables();
const tables: Readonly<Record<number, object>> = GConfig.bossTables;
// without the knife boss, which is an enemy
const kinds = Object.entries(BossType).filter(([, kind]) => kind !== BossType.Knife);
const rows = kinds.flatMap(([name, kind]) => Object.keys(tables[kind]!).map((id) => ({ name, kind, id: Number(id) })));

function startFight(kind: BossType, id: number): Battle {
  const battle = openWorld({ read });
  loadRealTables();
  addLevel({ level: 5, bossList: Object.values(BossType) });
  battle.start(5);
  const { world, runSeconds } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  // without forerunners, which are tested with their own rows
  if (kind === BossType.Siamese) GConfig.getMapBossSiameseData(id)!.preBoss = [];
  const bosses: Fighter[] = [];
  const boss = world.addEntitySys.addBoss(
    kind,
    id,
    () => {},
    (made) => made && bosses.push(made),
  );
  if (boss instanceof CEntityBossSiamese) for (const egg of eggs) boss.createSiameseEgg(egg);
  runSeconds(5);
  for (const one of bosses) one.setBossBegin(true);
  return battle;
}

/** For each kind of danger: how often it reached one of `places` after the first second, and how often unannounced. */
function countDangers({ engine, world, runSeconds }: Battle): Map<string, { all: number; unseen: number }> {
  const clock = { engine, seconds: 0, gameSeconds: 0 };
  const eyes = new Eyes(clock);
  const witness = new Witness(clock);
  const counts = new Map<string, { all: number; unseen: number }>();
  let held = new Set<Vec2>();
  for (let now = 0; now < FIGHT_SECONDS; now += LOOK_INTERVAL) {
    Object.assign(world.player.node, { x: 360 + 220 * Math.sin(0.7 * now), y: 450 + 250 * Math.sin(0.45 * now) });
    runSeconds(LOOK_INTERVAL);
    clock.seconds = clock.gameSeconds = now;
    const sight = eyes.look();
    const before = held;
    held = new Set();
    for (const thing of sight.things.filter(({ kind }) => deadlyKinds.includes(kind)))
      for (const place of places.filter((one) => outlineDistance(thing, one) < HERO_RADIUS)) {
        held.add(place);
        if (before.has(place) || now < 1) continue;
        const count = counts.get(nameForReport(thing)) ?? { all: 0, unseen: 0 };
        counts.set(nameForReport(thing), count);
        count.all++;
        if (!witness.warningOf(thing, place)) count.unseen++;
      }
    witness.remember(sight);
  }
  return counts;
}

test.each(rows)('players can see most dangers from boss $name $id before they kill', ({ kind, id }) => {
  const counts = countDangers(startFight(kind, id));
  expect(counts.size).toBeGreaterThan(0);
  const advice =
    'these dangers need a warning: add one (boss/warning.ts), and list its image in tools/autoplay/marks.ts';
  expect(
    [...counts].filter(([name, { all, unseen }]) => unseen > highestUnseenShare(name) * all),
    advice,
  ).toEqual([]);
});
