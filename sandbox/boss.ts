/** `?boss=spider`: a boss alone with the hero; when the boss is dead, it comes again. `row=2`: row 2 of the boss's table.
 *  `only=2`: only attacks of kind 2 (for the electric boss: 1 lines, 2 guns). `merged=1`: a siamese boss without its
 *  forerunners. `attack=50`: attack of the hero's knives. `weapon=6`: the hero has second weapon 6.
 *  `?boss&stage=300`: the whole boss fight of stage 300, with the way to it. */
import type { BossCallback } from '../src/battle/boss/kinds';
import { CEntityBossSiamese } from '../src/battle/boss/siamese/CEntityBossSiamese';
import { GValue } from '../src/common/GValue';
import { BossType } from '../src/common/Types';
import { preLoadMap } from '../src/config/files';
import { GConfig } from '../src/config/GConfig';
import type { MapData } from '../src/config/mapRecords';
import { equip, named, openArena } from './shared/arena';

type Named = readonly [kind: BossType, row: number];
const pairs = (texts: readonly string[], between: string) =>
  texts.map((text) => text.split(between).map(Number)).filter((pair) => pair.length === 2) as [BossType, number][];

/** Adds to `known` the boss, its forerunners, the bosses that come out of it when it dies, and all of theirs. */
function family([kind, id]: Named, known: Named[] = []): Named[] {
  const row = GConfig.getConfigBossData(kind, id);
  if (!row || known.some(([type, row]) => type === kind && row === id)) return known;
  known.push([kind, id]);
  const young = 'die_boss' in row ? pairs(row.die_boss.split('#'), '*') : [];
  const before = 'preBoss' in row ? row.preBoss.flatMap((wave) => pairs(wave.split('*'), ',')) : [];
  for (const other of [...young, ...before]) family(other, known);
  return known;
}

/** Reads the kind of an attack from its text in the boss's table row. */
function attackKind(boss: BossType, entry: string): number {
  if (boss === BossType.Electr) return entry.includes('=') ? 2 : 1;
  return Number(entry.split('=')[0]!.split('*')[boss === BossType.Siamese ? 0 : 2]);
}

function keepOnly(attack: number, bosses: readonly Named[]): void {
  for (const [kind, id] of bosses) {
    const row = GConfig.getConfigBossData(kind, id);
    if (row && 'attack' in row) row.attack = row.attack.filter((entry) => attackKind(kind, entry) === attack);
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
  const kind = named(BossType, options.get('boss')!, BossType.Spider);
  const id = Number(options.get('row') ?? 1);
  const stage = Number(options.get('stage'));
  const kinds: number[] = [];
  const map: { boss?: object } = {};
  const prepare = async () => {
    equip(options);
    let first: Named[] = [[kind, id]];
    if (stage) {
      const { boss } = await new Promise<MapData>((loaded) => preLoadMap(stage, loaded));
      map.boss = { x: 600, y: 700, oId: boss!.oId };
      const { type, bId } = GConfig.getMapBossData(boss!.oId)!;
      first = type.map((one, i) => [one as BossType, bId[i]!]);
    }
    const bosses = first.flatMap((one) => family(one));
    kinds.push(...new Set(bosses.map(([type]) => type)));
    if (options.has('merged')) GConfig.getMapBossSiameseData(id)!.preBoss = [];
    if (options.has('only')) keepOnly(Number(options.get('only')), bosses);
  };
  const world = await openArena(options, prepare, kinds, stage || undefined, map);
  world.player.curAttack = Number(options.get('attack') ?? 20);
  if (stage) return;
  // a siamese boss's first forerunners don't start to fight by themselves
  const begin: BossCallback = (boss) => {
    for (const one of [boss, ...world._bossArr.map(([, , other]) => other)]) one?.setBossBegin(true);
  };
  const bringIn = () => {
    const idle = world.Enemys.length === 0 && !GValue.DicBossEnemy.get(kind)?.size;
    if (!idle) return;
    const boss = world.addEntitySys.addBoss(kind, id, begin);
    if (options.has('merged') && boss instanceof CEntityBossSiamese) layEggs(boss);
  };
  world.every(1, bringIn);
}
