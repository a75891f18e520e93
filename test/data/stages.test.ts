/*
 * Tests the stages of the game from three sides: the finished tables and maps in `all`, the steps
 * that produce them, and the checks that guard them. For the steps, `readLine` parses a line of
 * the score and `composeStage` turns it into monsters, waves, pauses and a map, which the tests
 * inspect. For the gold, `findDataFaults` must run first, since it fills GConfig, from which the
 * gold helpers read. For the checks, a test damages a copy and looks for the sentence about it;
 * `all` itself is shared and must stay as it is.
 */
import { gzipSync } from 'node:zlib';
import { expect, test, vi } from 'vitest';
import { isGold, planFor } from '../../data/balance';
import { findDataFaults } from '../../data/checks';
import { bossAttackRules, bossRules } from '../../data/checks/bosses';
import { distanceOnPath, distanceWhenSeen, readGroups } from '../../data/checks/crowd';
import { endings } from '../../data/checks/endings';
import { Ground } from '../../data/checks/ground';
import { mapRules } from '../../data/checks/maps';
import { newThingsByStage } from '../../data/checks/news';
import { type BossId, relativesOf } from '../../data/checks/references';
import { varietyRules } from '../../data/checks/variety';
import { fileContents } from '../../data/files';
import { levelRow } from '../../data/levels';
import { halfViews } from '../../data/stages/course';
import { monsterRow } from '../../data/stages/enemies';
import { readLine } from '../../data/stages/line';
import { composeStage } from '../../data/stages/rules';
import { score } from '../../data/stages/score';
import { skills } from '../../data/stages/skills';
import { weaponsOwnedAt } from '../../data/tree';
import { upgradePrice } from '../../data/upgrades';
import { makeTints, tintOf } from '../../src/battle/world/tint';
import { Enum_Gb } from '../../src/common/CommonEnum';
import { stringToNumber } from '../../src/common/cells';
import { type BossType, EnemyAttr, EnemyMoveType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { readMap } from '../../src/config/mapRecords';
import { tintColors } from '../../src/config/skins';
import type { Color } from '../../src/engine';

const all = fileContents();

test('the data checks find no fault in any stage', () => {
  expect(findDataFaults(all)).toEqual([]);
});

test.each([
  [
    'cL',
    [{ id: 1, oId: 99, x: 0, y: 0, wt: 0, ht: 0 }],
    'map_7 cL 1, oId: there is no row 99 in the table suc [rule: if a cell names a row, the row exists]',
  ],
  ['vL', [], 'map_7 vL: the path has 0 points [rule: the path of a map has at least two points]'],
])(
  'the data checks report a map with a broken %s, and then skip the rules that need correct maps',
  (key, list, fault) => {
    const map = { ...(all['map/map_7'] as object), [key]: list };
    const faults = findDataFaults({ ...all, 'map/map_7': map });
    expect(faults).toContain(fault);
    // With its streams or its path replaced, the map may cause only these sentences: a missing
    // row, rows that no cell names any more, and a path without points. Other sentences would mean
    // that later rules ran on a map they can't handle.
    expect(faults.every((text) => /no row 99|no cell names this row|has 0 points/.test(text))).toBe(true);
  },
);

test('the data checks report a map that looks like one 16 stages earlier', () => {
  expect(findDataFaults({ ...all, 'map/map_48': all['map/map_32'] }, varietyRules)).toContainEqual(
    expect.stringMatching(/^map_48: it looks like map_32/),
  );
});

test.each([
  ['dodger', -1.2],
  ['starfish', 0],
] as const)(
  'a %s moves at %d times its speed after a cut, although enemies of late stages resist cuts',
  (name, factor) => {
    const { attack, gold, speed, resistance } = planFor(449);
    const row = monsterRow(1, name, { level: 449, attack, gold, hits: 6, speed, resistance, knives: 0 });
    // Both enemies get `isp` 0.95 at stage 449, but `asp` must stay the plain factor of the enemy,
    // untouched by the resistance.
    expect(row).toMatchObject({ asp: factor, isp: 0.95 });
  },
);

test('`newThingsByStage` lists what each stage brings for the first time: bosses, second weapons, and words of the score', () => {
  const lines = {
    6: 'S: trickle 9 runner; hits 6',
    7: 'S: trickle 9 bouncer, ring 9 thorn healer; hits 6',
    8: 'L: trickle 9 bouncer, front 9 healer thorn; hits 6',
  };
  // Stage 8 names healer and thorn in the other order than stage 7, and the meeting is not listed
  // again, so the order of a pair does not count. Stages without a line here, such as 3, 5, 10 and
  // 11, appear because of their weapons and bosses, which do not come from the lines.
  expect(newThingsByStage(lines).slice(0, 7)).toEqual([
    [3, ['second weapon 1']],
    [5, ['boss 7']],
    [6, ['layout S', 'pattern trickle', 'enemy runner']],
    [7, ['enemy bouncer', 'pattern ring', 'enemy thorn', 'enemy healer', 'meeting healer and thorn']],
    [8, ['layout L', 'pattern front']],
    [10, ['boss 2']],
    [11, ['second weapon 2']],
  ]);
});

test('all tables together stay below 2.2 MB (250 KB compressed), and each map below 4 KB, so that they load fast', () => {
  const texts = Object.entries(all).map(([path, content]) => [path, JSON.stringify(content)] as const);
  const tables = texts.filter(([path]) => path.startsWith('config/')).map(([, text]) => text);
  const maps = texts.filter(([path]) => path.startsWith('map/')).map(([, text]) => text.length);
  const bytes = tables.reduce((sum, text) => sum + text.length, 0);
  const compressed = tables.reduce((sum, text) => sum + gzipSync(text).length, 0);
  expect(bytes).toBeLessThan(2.2 * 2 ** 20);
  expect(compressed).toBeLessThan(250 << 10);
  expect(Math.max(...maps)).toBeLessThan(4 << 10);
});

/** Returns the gold of an enemy and of those into which it splits; for a purse, 1.2 times the gold for its blood. */
function goldOfEnemy(id: number): number {
  const monster = GConfig.getEnemyData(id)!;
  const skills = monster.attr.map((skill) => GConfig.getAttrData(skill)!);
  const param = (kind: EnemyAttr) => skills.find(({ attr }) => attr === kind)?.param;
  // This comes first, so an enemy with `bulScreen` counts as 0 even if its row has gold.
  if (param(EnemyAttr.bulScreen)) return 0;

  const goldPerHit = param(EnemyAttr.Gold);
  // `blood.x` is the lower end of the blood range. With 2 gold per hit and a range from 10, a
  // purse counts as 1.2 * 2 * 10 = 24.
  if (goldPerHit) return 1.2 * Number(goldPerHit) * monster.blood.x;

  // The parameter of a splitting enemy begins with the number of children and the share of the
  // gold that each child has. `3*0.5` makes 1 + 3 * 0.5 = 2.5 times `dropGold`.
  const [children = 0, share = 0] = stringToNumber(param(EnemyAttr.Split) ?? '', '*');
  return monster.dropGold * (1 + children * share);
}

/** Returns the gold of a boss, its forerunners, and the bosses that come out of it when it dies. */
function goldOfBoss([kind, id]: BossId): number {
  const row = GConfig.getConfigBossData(kind as BossType, id)!;
  // The kinds of bosses have different row types: a row may have one amount, a list of amounts for
  // its segments, or neither.
  const ownGold = 'gold' in row ? row.gold : 0;
  const goldOfSegments = 'list_gold' in row ? row.list_gold : [];
  // The recursion follows the relatives of a boss and their relatives in turn. It ends only if no
  // boss leads back to itself; the check for a boss that could come twice guards this.
  return [ownGold, ...goldOfSegments, ...relativesOf(row).map(goldOfBoss)].reduce((sum, part) => sum + part, 0);
}

function goldOfBosses(id: number): number {
  // The lists `type` and `bId` belong together by index. If there is no row for the id, the empty
  // defaults make the sum 0.
  const { type = [], bId = [] } = GConfig.getMapBossData(id) ?? {};
  return type.reduce((sum, kind, i) => sum + goldOfBoss([kind, bId[i]!]), 0);
}

function goldOfStage(stage: number): number {
  const map = all[`map/map_${stage}`] as { cL: { oId: number }[]; pL: { oId: number[] }[]; boss?: { oId: number } };
  // Streams store their enemies as text, and waves as points with the id in `x` and the count in
  // `y`. Both become pairs of id and count, so that one sum covers them.
  const streams = map.cL.flatMap(({ oId }) => readGroups(GConfig.getEnemyConData(oId)!.enemy).flat());
  const stops = map.pL.flatMap(({ oId }) => oId.flatMap((id) => GConfig.getPauseData(id)!.enemyArr.flat()));
  const enemies = [...streams, ...stops.map(({ x, y }) => [x, y] as const)];
  const gold = enemies.reduce((sum, [id, count]) => sum + count * goldOfEnemy(id), 0);
  return gold + goldOfBosses(map.boss?.oId ?? 0);
}

test('every stage without purses pays the gold that data/balance.ts plans for it, within 10 %', () => {
  // This call is needed for its side effect: it fills GConfig with the tables that `goldOfStage`
  // reads. The set of rules is empty, and the result is not used.
  findDataFaults(all, {});
  // the snakes of stage 130 pay more, since their gold is fixed
  const ordinary = Object.keys(score)
    .map(Number)
    .filter((stage) => !(isGold(stage) || stage === 130));
  // The ratio is compared, not the difference: 115 gold for a plan of 100 gives 0.15 and is
  // listed. Comparing a list with `[]` names the wrong stages when the test fails.
  expect(ordinary.filter((stage) => Math.abs(goldOfStage(stage) / planFor(stage).gold - 1) > 0.1)).toEqual([]);
});

test('a player who wins every stage and always buys the cheaper upgrade has the knife level that data/balance.ts plans', () => {
  findDataFaults(all, {});
  let knifeLevel = 1;
  let weaponLevel = 1;
  let weaponCount = 0;
  let gold = 0;
  for (let stage = 1; stage <= 449; stage++) {
    const planned = planFor(stage).level;
    const text = `stage ${stage}: level ${knifeLevel} instead of ${planned}; correct \`levelsBehind\` in data/balance.ts`;
    // The comparison comes before the gold of this stage is added, so the plan means the level
    // with which the player enters. Up to level 60 a difference of 3 is allowed, beyond that a
    // twentieth: 5 at level 100.
    expect(Math.abs(knifeLevel - planned), text).toBeLessThanOrEqual(Math.max(3, planned / 20));

    // the player changes to each new second weapon, which begins at level 1
    const owned = weaponsOwnedAt(stage).length;
    // A higher count means a new weapon. The knife level and the unspent gold stay, so the next
    // purchases go to the weapon until it has caught up.
    if (owned > weaponCount) weaponLevel = 1;
    weaponCount = owned;

    gold += goldOfStage(stage);
    // The upgrade of the lower level is the cheaper one. At equal levels the knife goes first:
    // from 5 and 5 the order is knife to 6, then weapon to 6.
    while (gold >= upgradePrice(Math.min(knifeLevel, weaponLevel))) {
      gold -= upgradePrice(Math.min(knifeLevel, weaponLevel));
      if (weaponLevel < knifeLevel) weaponLevel++;
      else knifeLevel++;
    }
  }
});

// Points are written as fractions of the view, so 1.05 lies just beyond one edge and -0.05 just
// beyond the opposite one. The first point must have y = 1.05 on `straight`, x = 1.05 on `east`
// and x = -0.05 on `west`.
test.each([
  ['straight', /^[^#]*\*1\.05#.*#1\.05\*0\.65$/],
  ['east', /^1\.05\*.*#1\.05\*1\.05$/],
  ['west', /^-0\.05\*.*#-0\.05\*1\.05$/],
])(
  'on the path "%s", a convoy begins at the edge to which the view moves, never falls behind, and stays together',
  (layout, path) => {
    const { monsters, waves } = composeStage(60, readLine(`${layout}: convoy 5 runner; hits 6`));
    expect(monsters).toHaveLength(1);
    const { fun, mov, spd } = monsters[0]!;
    expect(skills.find(({ id }) => String(id) === String(fun))?.ver).toMatch(path);
    const [slowest, fastest] = String(spd).split('*');
    // Movement 0 follows the path of the skill. The two speeds must be the same, or the enemies,
    // which start 0.3 seconds apart, would catch up with each other or drift apart.
    expect([mov, slowest, waves[0]!.itv]).toEqual([0, fastest, 0.3]);
  },
);

test('a flood comes from the edge to which the view moves, even if it comes again behind a bend, and follows the hero', () => {
  const line = readLine('step: flood 8 grub, front 9 runner, front 9 runner; hits 6');
  const { monsters, waves } = composeStage(60, line);
  // `com` separates steps by `#` and enemies by `*`. `parseInt` stops at the comma, so an entry
  // like `16001,1` gives the id 16001, and the monster is looked up by it.
  const grubsOf = (wave: (typeof waves)[number]) => {
    const ids = String(wave.com)
      .split(/[#*]/)
      .map((entry) => Number.parseInt(entry, 10));
    return ids.map((id) => monsters.find((monster) => monster.id === id)!);
  };
  const skillsOf = ({ fun }: (typeof monsters)[number]) =>
    stringToNumber(String(fun), '*').map((skill) => skills.find(({ id }) => id === skill)!);

  const whileMovingRight = grubsOf(waves[0]!);
  const whileMovingUp = grubsOf(waves.at(-1)!);
  expect(whileMovingRight).toHaveLength(8);
  for (const grub of whileMovingRight) {
    const [start, scatter] = skillsOf(grub);
    // The back reference demands the same height for both points, so the grub begins at a fixed
    // point beyond the right edge and gets its movement from `mov`, not from a path.
    expect(start!.ver).toMatch(/^1\.05\*(0\.\d+)#1\.05\*\1$/);
    expect(scatter!.fun, 'the grubs must not fly in straight lines').toBe(EnemyAttr.RanDir);
  }
  for (const grub of whileMovingUp) expect(skillsOf(grub).map(({ fun }) => fun)).toEqual([EnemyAttr.Normal]);
  for (const { mov } of [...whileMovingRight, ...whileMovingUp]) expect(mov).toBe(EnemyMoveType.Follow);
});

test('however far a flood is from the next wave, its enemies come close together', () => {
  const pauseIn = (layout: string) =>
    composeStage(60, readLine(`${layout}: flood 40 grub, front 9 runner; hits 6`)).waves[0]!.itv;
  expect(pauseIn('quay')).toBe(pauseIn('east'));
  expect(pauseIn('quay')).toBeLessThan(0.4);
});

test('on the widest screen, enemies that fly side by side stay between the walls', () => {
  const { monsters, map } = composeStage(60, readLine('straight: arrow 5 runner; hits 6'));
  const ground = new Ground(readMap(map));
  const [{ x: middle, y: start }] = map.vL as [{ x: number; y: number }];
  const lanes = monsters.map(({ fun }) => {
    // `parseFloat` stops at the first `*` and so reads the x of the first point. A fraction of 0.3
    // lies 0.2 left of the middle, and times the full width of the widest view this gives the
    // offset from the path.
    const path = skills.find(({ id }) => String(id) === String(fun))!.ver;
    return middle + (Number.parseFloat(String(path)) - 0.5) * 2 * halfViews.most.x;
  });
  expect(lanes).toHaveLength(5);
  expect(lanes.filter((x) => !ground.canStandNear({ x, y: start + 1000 }, 30))).toEqual([]);
});

const countEnemies = (groups: readonly (readonly [id: number, count: number])[]) =>
  groups.reduce((sum, [, count]) => sum + count, 0);

test('up to stage 47, a stream brings 2 to 37 enemies: 1 to 5 of one kind every 0.3 to 1.5 seconds', () => {
  const streams = all['config/suc'] as { id: string; itv: string; com: string }[];
  // An id is (100 + stage) * 100 plus a number within the stage, so stage 47 has ids from 14700 to
  // 14799 and the filter ends right after it.
  const early = streams.filter(({ id }) => Number(id) < 14_800);
  // The exact count keeps the tests below from passing on an empty or wrong selection. It has to
  // change with the number of early streams.
  expect(early).toHaveLength(105);
  expect(early.filter(({ itv }) => Number(itv) < 0.3 || Number(itv) > 1.5)).toEqual([]);
  expect(early.filter(({ com }) => !com.split('#').every((step) => /^\d+,[1-5]$/.test(step)))).toEqual([]);

  const sizes = early.map(({ com }) => countEnemies(readGroups(com).flat()));
  expect(Math.min(...sizes)).toBeGreaterThanOrEqual(2);
  expect(Math.max(...sizes)).toBeLessThanOrEqual(37);
});

test('after stage 47, the first enemies of a stream come soon, even if the others come with long pauses', () => {
  const [{ itv, com }] = composeStage(60, readLine('straight: drizzle 3 hulk; hits 6')).waves as [
    { itv: number; com: string },
  ];
  const steps = com.split('#');
  // An empty step lets one interval pass without an enemy. Such steps are dropped, but `i` still
  // counts them: with an interval of 0.5, enemies in steps 0 and 4 come after 0.5 and 2.5 seconds.
  const [first, second, third] = steps.flatMap((step, i) => (step === '' ? [] : [itv * (i + 1)]));
  expect(first).toBeLessThan(1);
  expect(second! - first!).toBeGreaterThan(1.5);
  expect(third! - second!).toBeCloseTo(second! - first!);
});

const stopsTwice = 'straight: trickle 9 runner, front 12 runner, front 12 runner; hits 6';
// In the first case 4 of the 12 runners in the first wave are replaced, so 8 remain, and 16
// helpers come instead; the last wave keeps its 12. In the last case the map has four streams
// before the first stop and one after it, which is already the limit of five.
test.each([
  ['replace a third of each wave but the last', 60, stopsTwice, [8, 12], 16],
  ['do not come before stage 48', 47, stopsTwice, [12, 12], 0],
  ['do not come in a stage with only one stop', 60, 'straight: trickle 9 runner, front 12 runner; hits 6', [12], 0],
  [
    'do not come if the map already has five streams',
    60,
    `straight: ${'trickle 9 runner, '.repeat(4)}front 12 runner, trickle 9 runner, front 12 runner; hits 6`,
    [12, 12],
    0,
  ],
])('helpers %s', (_what, level, line, waveSizes, helperCount) => {
  const { map, monsters, pauses, waves: streams } = composeStage(level, readLine(line));
  expect(pauses.map(({ mo }) => String(mo).split('#').length)).toEqual(waveSizes);

  // Helpers are known by their elastic movement, which the runners in these lines do not have.
  // Without helpers `bouncer` is undefined, no id equals it, and the count is 0.
  const bouncer = monsters.find(({ mov }) => mov === EnemyMoveType.Elastic);
  const groups = streams.flatMap(({ com }) => readGroups(String(com)).flat());
  const helpers = groups.filter(([id]) => id === bouncer?.id);
  expect(countEnemies(helpers)).toBe(helperCount);
  expect(map.cL.length).toBeLessThanOrEqual(5);
});

test.each([
  ['runners come in packs', 'trickle 40 runner', planFor(312).packSize],
  ['giants come alone', 'trickle 40 giant', 1],
  ['runners that fly in formation come alone', 'convoy 40 runner', 1],
])('in late stages, %s; a whole wave takes as many hits as in early stages', (_what, wave, timesAsMany) => {
  const [early, late] = [48, 312].map((level) => {
    const { monsters, waves } = composeStage(level, readLine(`straight: ${wave}; hits 6`));
    const count = countEnemies(readGroups(String(waves[0]!.com)).flat());
    const [leastBlood, mostBlood] = stringToNumber(String(monsters[0]!.bld), '*') as [number, number];
    // The hits for a wave are the count times the mean blood, divided by the attack of the stage.
    // 40 enemies with 50 to 70 blood need 240 hits at an attack of 10.
    return { count, hits: (count * (leastBlood + mostBlood)) / 2 / planFor(level).attack };
  });
  // More enemies must come with less blood each: for runners the count grows by the size of a
  // pack, but the ratio of the hits stays at 1, to two decimals.
  expect(late!.count).toBe(Math.round(timesAsMany * early!.count));
  expect(late!.hits / early!.hits).toBeCloseTo(1);
});

test('the stream of helpers begins shortly before the view stops', () => {
  const map = readMap(composeStage(60, readLine(stopsTwice)).map);
  // The helpers are the second stream, after the trickle. The distance goes from the place where
  // they come into view on the smallest screen to the first stop; it must be positive, or they
  // would begin only after the view has stopped.
  const [, helpers] = map.cL;
  const [stop] = map.pL;
  const distance = distanceOnPath(map, stop!)! - distanceWhenSeen(map, helpers!, halfViews.least)!;
  expect(distance).toBeGreaterThan(0);
  expect(distance).toBeLessThan(100);
});

test('every hit kills a grub, whose blood number is 1 even if the player has extra knife rings', () => {
  const { global } = all['config/global_advershare_share_guide_merge'] as { global: { id: string; ver: string }[] };
  const parameter = global.find(({ id }) => Number(id) === Enum_Gb.EdgeKnifeEnemyBlood)!;
  const [, bloodFactor] = stringToNumber(parameter.ver, '*');
  const [grub] = composeStage(449, readLine('S: flood 40 grub; hits 6')).monsters;
  const [, mostBlood] = stringToNumber(String(grub!.bld), '*');
  // The factor is the second number of the parameter and applies to the upper end of the blood
  // range. Rounding up to 1 means that even the strongest grub of stage 449 keeps the blood number
  // 1.
  expect(Math.ceil(mostBlood! * bloodFactor!)).toBe(1);
});

test('a flood of grubs does not change how often other enemies drop a knife', () => {
  const dropsOfRunner = (text: string) => composeStage(60, readLine(text)).monsters[0]!.dro;
  expect(dropsOfRunner('S: trickle 20 runner, flood 40 grub; hits 6')).toEqual(
    dropsOfRunner('S: trickle 20 runner; hits 6'),
  );
});

// The patterns are anchored at the start, so a message must begin with the wrong word or with the
// rule that the line breaks. The cases with hits try both sides of the range from 1 to 20 and a
// text that is no number.
test.each([
  ['S: trickle 14 runer', /^"runer" is no enemy\. There are: runner, /],
  ['S: trikle 14 runner', /^"trikle" is no pattern\. .*trickle/],
  ['Q: trickle 14 runner', /^"Q" is no layout\. .*straight/],
  ['east: fan wheel cross', /^"wheel" is no figure\. .*wheels/],
  ['S: trickle 9 runner, boss', /^"" is no boss in data\/given\/bosses\.json\. There are: 1, 2, /],
  ['S: trickle runner', /^"runner" is no number/],
  ['S: trickle 10', /^"trickle 10" names no enemy, like "trickle 10 runner"/],
  ['S trickle 14 runner', /^a line begins with a layout and a colon/],
  ['S: trickle 14 runner; spv 110', /^the line must say how many hits kill a runner, like .*hits 6/],
  ['S: trickle 14 runner; hits 0.8', /^"hits 0\.8" must be a number from 1 to 20/],
  ['S: trickle 14 runner; hits 48', /^"hits 48" must be a number from 1 to 20/],
  ['S: trickle 14 runner; hits less', /^"hits less" must be a number from 1 to 20/],
  ['east: fan cross; hits 0.8', /^the purses of a gold stage all take the same hits/],
])('the error for the wrong line "%s" says what is wrong', (line, sentence) => {
  expect(() => readLine(line)).toThrow(sentence);
});

test("a line can't set a cell that the level table doesn't have", () => {
  // Reading succeeds, since `readLine` passes on a setting it does not know; `levelRow` is the one
  // that refuses it, and it also names the stage.
  const { level } = readLine('S: trickle 14 runner; hits 6, drm 9');
  expect(() => levelRow(7, level)).toThrow('Stage 7: "drm" is neither "hits" nor a cell of the level table');
});

type Rows = Record<string, string>[];
interface SomeStages {
  level: Rows;
  moster: Rows;
  skill: Rows;
  suc: Rows;
  pause: Rows;
  boss: Record<string, Rows>;
  // biome-ignore lint/suspicious/noExplicitAny: tests break maps in every way
  map: Record<number, any>;
}

/** Each test of a data check gets copies of these stages, with all their rows, and changes something in them. */
const levels = [7, 10, 16, 25, 36, 56];
const parts = Object.fromEntries(
  ['level', 'moster', 'skill', 'suc', 'pause'].map((name) => [
    name,
    (all[`config/${name}`] as Rows).filter(({ id }) => {
      const number = Number(id);
      // 10701 gives 107 - 100 = stage 7. Ids above 100,000 have three digits for the number within
      // the stage, so 156003 is divided by 1000 and gives stage 56.
      const level = number > 100_000 ? Math.floor(number / 1000) - 100 : Math.floor(number / 100) - 100;
      // Skills are all kept, because ids like 400 and 1100 carry no stage.
      return name === 'skill' || levels.includes(name === 'level' ? number : level);
    }),
  ]),
);
/**
 * Returns the same clones twice: by name, for the change, and as files, for the check. So a change
 * must alter them in place. The file with the global parameters is not cloned and must not be
 * changed.
 */
function copySomeStages(): [SomeStages, Record<string, unknown>] {
  const tables = structuredClone(parts) as unknown as Pick<SomeStages, 'level' | 'moster' | 'skill' | 'suc' | 'pause'>;
  const boss = structuredClone(all['config/boss_merge']) as SomeStages['boss'];
  const map = Object.fromEntries(levels.map((level) => [level, structuredClone(all[`map/map_${level}`])]));
  const file = {
    ...Object.fromEntries(Object.entries(tables).map(([name, rows]) => [`config/${name}`, rows])),
    'config/boss_merge': boss,
    'config/global_advershare_share_guide_merge': all['config/global_advershare_share_guide_merge'],
    ...Object.fromEntries(Object.entries(map).map(([level, content]) => [`map/map_${level}`, content])),
  };
  return [{ ...tables, boss, map }, file];
}

const rowWithId = (rows: Rows, id: number) => rows.find((cells) => cells.id === String(id))!;
const setCells = (rows: Rows, id: number, cells: Record<string, string>) => Object.assign(rowWithId(rows, id), cells);
/** Lets enemies of stage 7 start at a point of the view, and then move like others. */
const startAt =
  (point: string) =>
  ({ moster, skill }: SomeStages) => {
    // Both points are the same, so the skill sets a start but no path. The row is added to the
    // cloned skills, and enemy 10701 gets it as its only skill.
    skill.push({ id: '9999', fun: String(EnemyAttr.Enter), ver: `${point}#${point}` });
    setCells(moster, 10701, { fun: '9999' });
  };

// The text may be any part of a fault, and attacks are counted from 1 in these sentences. A start
// at `0.05*0.4` lies inside the view, one at `1.02*0.4` outside but too close to the edge, so the
// two cases of `startAt` break different rules.
test.each<[fault: string, change: (data: SomeStages) => void]>([
  ['pause 10711, in: the number of times is 1', ({ pause }) => setCells(pause, 10711, { in: '1' })],
  ['pause 10711, are: there must be two ranges, not 1', ({ pause }) => setCells(pause, 10711, { are: '1*2' })],
  ['moster 10701, mov: 0 needs a skill with a path', ({ moster }) => setCells(moster, 10701, { mov: '0' })],
  [
    'moster 10702, mov: 0 needs a skill with a path',
    ({ moster, skill }) => {
      // This skill has two equal points. It sets a start without a path, so movement 0 must still
      // be refused.
      const start = skill.find(({ ver }) => ver === '1.05*0.35#1.05*0.35')!;
      setCells(moster, 10702, { mov: '0', fun: start.id! });
    },
  ],
  ['moster 10701, spd: the speed must be above 0', ({ moster }) => setCells(moster, 10701, { spd: '0*0' })],
  ['skill 1100, ver: there must be two points, not 1', ({ skill }) => setCells(skill, 1100, { ver: '0.5*0.5' })],
  ['skill 400, ver: "3" must be 2 numbers', ({ skill }) => setCells(skill, 400, { ver: '3' })],
  ['skill 1000, ver: "3*5*0.15" must be 5 numbers', ({ skill }) => setCells(skill, 1000, { ver: '3*5*0.15' })],
  ['skill 1100, ver: "0.5" must be 2 numbers', ({ skill }) => setCells(skill, 1100, { ver: '0.5*1.1#0.5' })],
  ['suc 11601, com: 11602 would stay behind', ({ suc }) => setCells(suc, 11601, { com: '11602,1' })],
  [
    'skill 1100, ver: the path must end inside the view',
    ({ skill }) => setCells(skill, 1100, { ver: '0.2*1.1#0.2*1.2' }),
  ],
  [
    'skill 14702, ver: the path must end outside the view',
    ({ skill }) => setCells(skill, 14702, { ver: '0.2*1.1#0.2*0.5' }),
  ],
  ['moster 10701, fun: players would see this enemy appear', startAt('0.05*0.4')],
  ['skill 9999 must start at least 39 outside the smallest view', startAt('1.02*0.4')],
  [
    'fun: players would see this enemy appear; skill 14702',
    ({ moster, skill }) => {
      setCells(skill, 14702, { ver: '0.2*0.95#0.2*-0.05' });
      setCells(moster, 10701, { fun: '14702' });
    },
  ],
  ['moster 15603, mov: must be 2, not 1', ({ moster }) => setCells(moster, 15603, { mov: '1' })],
  ['moster 13603, fun: it heals', ({ skill }) => setCells(skill, 700, { ver: '350*9*3*2*60' })],
  ['map_7 pL 1: the stop must lie on the path', ({ map }) => Object.assign(map[7].pL[0], { x: 100 })],
  ['map_7 cL 1: it must come into view before the last stop', ({ map }) => Object.assign(map[7].cL[0], { y: 99_999 })],
  ['map_7 cL: the first stream begins too late', ({ map }) => Object.assign(map[7].cL[0], { y: 1290 })],
  ['map_16: the first stop must be at least 870 from the start', ({ map }) => Object.assign(map[16].pL[0], { y: 700 })],
  [
    'map_10 pL: a map with a boss must have no stops',
    ({ map }) => map[10].pL.push({ id: 1, x: 600, y: 2000, dir: [1], oId: [10711] }),
  ],
  ['map_10 boss: missing', ({ map }) => delete map[10].boss],
  ['map_10 bP: waves need a boss', ({ map }) => Object.assign(map[10], { bP: { dir: [], oId: [] } })],
  ['map_10: 20 enemies at once', ({ suc }) => setCells(suc, 11001, { com: '11001,20' })],
  ['map_36: no enemy for', ({ map }) => Object.assign(map[36], { cL: map[36].cL.slice(2) })],
  ['boss_ice 1, attack 1: "2*2*1" must look like', ({ boss }) => setCells(boss.boss_ice!, 1, { attack: '2*2*1' })],
  [
    'boss_ice 1, attack 1: players must be warned',
    ({ boss }) => setCells(boss.boss_ice!, 1, { attack: '2*2*1=0.5*0.5*1*0.2*1' }),
  ],
  [
    'boss_ice 1, attack 1: one stab must come where players stand',
    ({ boss }) => setCells(boss.boss_ice!, 1, { attack: '2*2*1=0.5*0.9*1*1*1' }),
  ],
  [
    "boss_ice 1, attack 1: the hero can't escape",
    ({ boss }) => setCells(boss.boss_ice!, 1, { attack: '2*2*1=0.5*0.4*3*1*1' }),
  ],
  [
    "boss_ice 1, attack 7: the hero can't escape",
    // the pillars of ice from attack 6 stay too long: they still stand when ice comes between them
    ({ boss }) => {
      const giant = rowWithId(boss.boss_ice!, 1);
      const attacks = giant.attack!.split('#');
      // Index 5 is attack 6. Changing it must produce a fault in attack 7, because the check of an
      // attack also considers what remains from an earlier one.
      attacks[5] = attacks[5]!.replaceAll('*1*1*1', '*1.5*1*3');
      giant.attack = attacks.join('#');
    },
  ],
  [
    'boss_scorpion 1, attack 1: "1*1*0*0" needs a speed',
    ({ boss }) => setCells(boss.boss_scorpion!, 1, { attack: '1*1*1=1*1*0*0' }),
  ],
  [
    'the dash must begin 0.6 seconds after the last missile, not 0.20',
    ({ boss }) => setCells(boss.boss_scorpion!, 1, { attack: '0*3*1=0.8*0.4*900*900#0*1*2=1*1.5' }),
  ],
  [
    'boss_bird 1, attack 2: the hero needs 0.6 seconds between the lasers and the rush',
    ({ boss }) => setCells(boss.boss_bird!, 1, { attack: '1*1*3=0*0.7*2*-0.5*-1#0*4*1=0.6*0.6*580*0.45*0.9' }),
  ],
  [
    'boss_bird 1, attack 1: the hero needs 0.6 seconds between the lasers',
    ({ boss }) => setCells(boss.boss_bird!, 1, { attack: '0.1*1.8*3=0*0.7*1.4*-0.5*-1' }),
  ],
  [
    "boss_bird 1, attack 1: the hero can't escape",
    ({ boss }) =>
      setCells(boss.boss_bird!, 1, {
        attack: `1*4*3=${[-0.6, -0.5, -0.4, -0.3, -0.2, -0.1, 0].map((x) => `0*0.7*1*${x}*-1`).join('&')}`,
      }),
  ],
  [
    'boss_fire 1, enemys 1: "4=0.4=1" must look like',
    ({ boss }) => setCells(boss.boss_fire!, 1, { enemys: '4=0.4=1' }),
  ],
  [
    'boss_fire 1, enemys 1: the hero does not fit between the lines',
    ({ boss }) => setCells(boss.boss_fire!, 1, { enemys: '4=0.6=2=10*1&-10*1' }),
  ],
  [
    'boss_fire 1, enemys 1: fire still burns shortly before the next lines shoot; it may burn for 2.8 seconds',
    ({ boss }) => setCells(boss.boss_fire!, 1, { enemys: '4=0.6=2=0*3' }),
  ],
  ['boss_electr 1, attack 1: "2" must look like', ({ boss }) => setCells(boss.boss_electr!, 1, { attack: '2' })],
  [
    'boss_electr 1, attack 1: its lines turn by 56.0',
    ({ boss }) => setCells(boss.boss_electr!, 1, { attack: '1*1', sr: '56' }),
  ],
  [
    'boss_octopus 1, attack 1: there is no tentacle 9, only 1 to 4',
    ({ boss }) => setCells(boss.boss_octopus!, 1, { attack: '1*1*1=9*0*0' }),
  ],
  [
    'tentacle 1 needs 0.95 seconds more until it is back',
    ({ boss }) => setCells(boss.boss_octopus!, 1, { attack: '1*2*3=1*1*1#0*3*1=1*90*0' }),
  ],
  [
    'boss_flower 1, head: the heads must have the numbers 0, 1 and 2',
    ({ boss }) => setCells(boss.boss_flower!, 1, { head: '1*0*1' }),
  ],
  ['boss_fire 1, ep: 0*600 is too far', ({ boss }) => setCells(boss.boss_fire!, 1, { ep: '0*600' })],
  ['map_10 boss: it takes 525 hits instead of 569', ({ boss }) => setCells(boss.boss_snake!, 1, { hp: '2450*7000' })],
  ['boss_snake 1, gd, fl and ufl: there must be 8 values', ({ boss }) => setCells(boss.boss_snake!, 1, { gd: '1' })],
  [
    'boss_siamese 1, pb: there must be two or more bosses',
    ({ boss }) => setCells(boss.boss_siamese!, 1, { pb: '4,1' }),
  ],
  ['boss_spider 1, dboss: bosses of kind 2', ({ boss }) => setCells(boss.boss_spider!, 1, { dboss: '2*1' })],
  ['map_10 boss, oId: this kind of boss drops no second weapon', ({ map }) => Object.assign(map[10].boss, { oId: 31 })],
  ['boss_spider 1, tp: 300*0 is too far', ({ boss }) => setCells(boss.boss_spider!, 1, { tp: '300*0' })],
  ['map_7 wL: 0 stones at the end', ({ map }) => map[7].wL.pop()],
  ['map_7 wL: a straight wall has the length -29', ({ map }) => Object.assign(map[7].wL[0], { wt: -29 })],
  ['map_7: the view gets beyond the ground', ({ map }) => Object.assign(map[7], { bgW: 1000 })],
  [
    'map_16: there must be a free passage from start to end, 160 wide',
    ({ map }) => map[16].bL.push({ id: 1, x: 420, y: 1500 }, { id: 1, x: 780, y: 1500 }),
  ],
  [
    'map_16 pL 1: move the stop, or the block at',
    ({ map }) => map[16].bL.push({ id: 1, x: 600, y: map[16].pL[0].y - 700 }),
  ],
  [
    'map_7: the hero can get round the end of a wall',
    ({ map }) => Object.assign(map[7].wL[1], { wt: map[7].wL[1].wt + 500 }),
  ],
  [
    'map_25: a gold stage must have only straight walls',
    ({ map }) => Object.assign(map[25], { bL: [{ id: 3, x: 600, y: 1500 }] }),
  ],
  ['level 25, bId: must be 5, but it is 1', ({ level }) => setCells(level, 25, { bId: '1' })],
  ['moster 10701, img: src/config/skins.ts has no skin 77', ({ moster }) => setCells(moster, 10701, { img: '77' })],
  ['moster 10701, bld: 99999 is above', ({ moster }) => setCells(moster, 10701, { bld: '1*99999' })],
])('a data check reports "%s"', (fault, change) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const [data, file] = copySomeStages();
  change(data);
  const faults = findDataFaults(file, { ...bossAttackRules, ...endings, ...bossRules, ...mapRules });
  // Sentences may hold numbers and rule names beyond the expected part, so a part is enough.
  // Further faults from the same change are allowed.
  expect(faults.filter((text) => text.includes(fault))).not.toEqual([]);
});

test.each([
  [1, 2],
  [2, 6],
  [4, 6],
  [5, 2],
])('the enemies of stage %i show at least %i of the six tints', (level, least) => {
  const rows = (path: string) => all[`config/${path}`] as Record<string, string>[];
  const steps = stringToNumber(rows('level').find(({ id }) => id === String(level))!.col!, '*');
  const tintsOfStage = makeTints(steps, 0.3, tintColors);
  // Dividing by 100 gives 100 + stage, as 101 for the id 10101 of stage 1. Enemies with an `img`
  // of 100 or more are left out, so their colors do not count.
  const tintedMonsters = rows('moster').filter(
    ({ id, img }) => Math.floor(Number(id) / 100) === 100 + level && Number(img) < 100,
  );
  const colors = tintedMonsters.flatMap(({ bld }) => {
    const [from, to] = stringToNumber(bld!, '*') as [number, number];
    // The tint depends on the blood number, and a range includes both ends: `3*5` gives the
    // numbers 3, 4 and 5.
    return Array.from({ length: to - from + 1 }, (_, i) => tintOf(tintsOfStage, from + i));
  });
  // This is the distance in the RGB cube. Differences of 50 in all three channels give 86.6 and
  // count as close; 60 in all three give 103.9 and do not.
  const isClose = (a: Color, b: Color) => Math.hypot(a.r - b.r, a.g - b.g, a.b - b.b) < 90;
  expect(tintColors.filter((tint) => colors.some((color) => isClose(color, tint))).length).toBeGreaterThanOrEqual(
    least,
  );
});

test('asking data/balance.ts for a stage beyond the end of its tables throws an error', () => {
  expect(() => planFor(9999)).toThrow('a table in data/balance.ts ends at');
});
