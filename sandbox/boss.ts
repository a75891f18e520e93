/** `?boss=spider`: a boss alone with the hero; when no enemy is left, it comes again. `row=2`: row 2 of its table.
 *  `only=2`: of the attacks in the column `attack`, only kind 2 (for the electric boss: 1 beams, 2 guns). `merged=1`: a
 *  siamese boss without its forerunners. `attack=50`: attack of the hero's knives. `weapon=6`: second weapon 6.
 *  `?boss&stage=300`: all bosses of stage 300, as in its boss fight, but without the waves of enemies. */
import { type BossId, relativesOf } from '../data/checks/references';
import type { BossCallback } from '../src/battle/boss/kinds';
import { CEntityBossSiamese } from '../src/battle/boss/siamese/CEntityBossSiamese';
import { GValue } from '../src/common/GValue';
import { BossType } from '../src/common/Types';
import { preLoadMap } from '../src/config/files';
import { GConfig } from '../src/config/GConfig';
import type { MapData } from '../src/config/mapRecords';
import { equipWeapon, findByName, openArena } from './shared/arena';

/** Adds to `known` the boss, its forerunners, the bosses that come out of it when it dies, and all of theirs. */
function withRelatives([kind, id]: BossId, known: BossId[] = []): BossId[] {
  const row = GConfig.getConfigBossData(kind as BossType, id);
  const isKnown = known.some(([knownKind, knownId]) => knownKind === kind && knownId === id);
  if (!row || isKnown) return known;
  known.push([kind, id]);

  for (const relative of relativesOf(row)) withRelatives(relative, known);
  return known;
}

function attackKindOf(boss: number, entry: string): number {
  if (boss === BossType.Electr) return entry.includes('=') ? 2 : 1;
  const values = entry.split('=')[0]!.split('*');
  const kindIndex = boss === BossType.Siamese ? 0 : 2;
  return Number(values[kindIndex]);
}

function keepOnlyAttacks(attack: number, bosses: readonly BossId[]): void {
  for (const [kind, id] of bosses) {
    const row = GConfig.getConfigBossData(kind as BossType, id);
    if (row && 'attack' in row) row.attack = row.attack.filter((entry) => attackKindOf(kind, entry) === attack);
  }
}

/** Lays the eggs that four forerunners would leave when they die. */
function layEggs(boss: CEntityBossSiamese): void {
  const { x, y } = GValue.ViewCenter;
  for (const [left, up] of [
    [-180, 250],
    [170, 330],
    [-120, -60],
    [190, 40],
  ] as const)
    boss.createSiameseEgg({ x: x + left, y: y + up });
}

export default async function open(options: URLSearchParams): Promise<void> {
  const kind = findByName(BossType, options.get('boss')!, BossType.Spider);
  const id = Number(options.get('row') ?? 1);
  const stage = Number(options.get('stage'));

  const kindsToLoad: number[] = [];
  const map: { boss?: object } = {};
  const prepare = async () => {
    equipWeapon(options);

    let mainBosses: BossId[] = [[kind, id]];
    if (stage) {
      const { boss } = await new Promise<MapData>((loaded) => preLoadMap(stage, loaded));
      map.boss = { x: 600, y: 700, oId: boss!.oId };
      const { type, bId } = GConfig.getMapBossData(boss!.oId)!;
      mainBosses = type.map((one, i) => [one, bId[i]!]);
    }
    const bosses = mainBosses.flatMap((one) => withRelatives(one));
    kindsToLoad.push(...new Set(bosses.map(([type]) => type)));

    if (options.has('merged')) GConfig.getMapBossSiameseData(id)!.preBoss = [];
    if (options.has('only')) keepOnlyAttacks(Number(options.get('only')), bosses);
  };
  const world = await openArena(options, prepare, kindsToLoad, stage || undefined, map);
  world.player.curAttack = Number(options.get('attack') ?? 20);
  if (stage) return;

  // `boss` may be one of several forerunners of a siamese boss: all of them wait for `setBossBegin`
  const startFight: BossCallback = (boss) => {
    const liveBosses = world._bossArr.map(([, , liveBoss]) => liveBoss);
    for (const one of [boss, ...liveBosses]) one?.setBossBegin(true);
  };
  const addBossIfNoneIsLeft = () => {
    const isEmpty = world.Enemys.length === 0 && !GValue.DicBossEnemy.get(kind)?.size;
    if (!isEmpty) return;
    const boss = world.addEntitySys.addBoss(kind, id, startFight);
    if (options.has('merged') && boss instanceof CEntityBossSiamese) layEggs(boss);
  };
  world.every(1, addBossIfNoneIsLeft);
}
