/*
 * Plays stages of the real game on a simulated phone and checks how the automatic player fares,
 * then checks the notes and the summary that are made from such results. The tests that use a
 * phone first reset the module registry and then import the phone, the player and the game's
 * classes dynamically, so that all of them share one new copy of the game's state. A static import
 * of a game class would give another copy, which the phone doesn't use. The tests of notes, enemy
 * counts and summary lines work on handmade results and play nothing.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Vec2 } from '../../src/engine';

// Runs after failed tests too, so the spies on the console never reach the next test.
afterEach(() => vi.restoreAllMocks());

/**
 * Gets the path and the bytes of a file and returns the bytes that the game will see. For files
 * that should stay as they are, it must return `content`.
 */
type Change = (path: string, content: Uint8Array) => Uint8Array;

/** Plays a stage in a new game. `change` can edit each file that the game reads, and `before` the game's classes. */
async function play(
  stage: number,
  change: Change = (_, content) => content,
  before = async () => {},
  { videos = false, quick = false } = {},
) {
  // The game keeps its state in modules, such as `GConfig` and `TData`. Without the reset, a
  // second game in the same test would continue with what the first one left behind.
  vi.resetModules();
  // the phone replaces these functions: with spies they are restored after the test
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  // `before` must run between the reset and the start of the phone. Its own imports then load the
  // same copies of the classes that the phone will use, so changes to a prototype take effect in
  // this game and are gone in the next.
  await before();
  const { Phone } = await import('../../tools/autoplay/Phone');
  const { playStage } = await import('../../tools/autoplay/play');
  const { recordForStage } = await import('../../tools/autoplay/record');
  const habits = { seed: 1, frames: 60, slow: false, videos, quick };
  const phone = new Phone({ ...habits, stored: { LastData: JSON.stringify(recordForStage(stage)) }, change });
  // Leaves out these three values, so that tests can compare all the rest of two games with
  // `toEqual`.
  const { median, percentile99, slowest, ...result } = playStage(phone, habits);
  return result;
}

type Row = Record<string, string>;
/**
 * Makes a `Change` that edits the rows of one table and passes every other file through untouched.
 */
const changeTable =
  (table: string, change: (rows: Row[]) => Row[]): Change =>
  (path, content) => {
    if (path !== `resources/config/${table}.json`) return content;
    return new TextEncoder().encode(JSON.stringify(change(JSON.parse(new TextDecoder().decode(content)))));
  };

test('the automatic player wins a stage, and plays the same game again with the same seed', async () => {
  const first = await play(4);
  expect(first).toMatchObject({ stage: 4, end: 'won', errors: [] });
  // the second weapon does damage, too
  expect(first.knifeShare).toBeGreaterThan(0.5);
  // A share of exactly 1 would mean that the second weapon did no damage.
  expect(first.knifeShare).toBeLessThan(1);
  expect(await play(4)).toEqual(first);
});

test('an automatic player who accepts videos earns three times the gold in the same game', async () => {
  const usual = await play(4);
  const withVideos = await play(4, undefined, undefined, { videos: true });
  // Apart from the gold, every field must be equal: watching videos must not change the course of
  // the battle.
  expect(withVideos).toEqual({ ...usual, gold: 3 * usual.gold });
});

test.each([
  ['refuses', false],
  ['accepts', true],
])('the automatic player %s the offers for a video on the home screen', async (_what, videos) => {
  vi.resetModules();
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  const { closeHomePopups } = await import('../../tools/autoplay/play');
  const { recordForStage } = await import('../../tools/autoplay/record');
  const { GConfig } = await import('../../src/config/GConfig');
  const { TData } = await import('../../src/save/TData');

  // The phone's clock and the times in the record use the same fixed moment, so the result doesn't
  // depend on when the test runs.
  const now = Date.UTC(2024, 0, 1, 12);
  // The record mixes units: `loginTime` is in milliseconds, the fields that begin with `time_` are
  // in seconds.
  const seconds = now / 1000;
  const home = { offlineGold: 40, time_offlineGold: seconds, time_offlineGoldGet: seconds - 3600, hasGiftGold: 1 };
  const login = { loginTime: now, isLoginRewardCollected: 1 };
  // The order matters: the later fields replace those that `recordForStage` has set.
  const record = { ...recordForStage(20), ...home, ...login, power: 10, time_power: seconds };
  const phone = new Phone({ seed: 1, frames: 60, now, stored: { LastData: JSON.stringify(record) } });

  expect(closeHomePopups(phone, { videos })).toBe(true);
  const gift = GConfig.getLevelData(20)!.giftGold;
  // The record starts with a power of 10, so 40 or more shows that the offer was taken.
  const hasTakenStamina = TData.getPower() >= 40;
  // With videos, the 40 offline gold become 120 and the gift is added. Without them, the plain 40
  // are still collected.
  expect([TData.getGold(), hasTakenStamina]).toEqual(videos ? [3 * 40 + gift, true] : [40, false]);
});

test('a player who begins at a later stage has what the login calendar gives in 20 stages a day, or what was chosen', async () => {
  const { recordForStage } = await import('../../tools/autoplay/record');
  const firstStageWith = (gift: 'edgeKnife' | 'sideKnife' | 'friend' | 'friend3') => {
    let stage = 2;
    while (recordForStage(stage)[gift] === 0) stage++;
    return stage;
  };
  const [secondRing, thirdRing] = [firstStageWith('edgeKnife'), firstStageWith('sideKnife')];
  const [ally2, ally3] = [firstStageWith('friend'), firstStageWith('friend3')];
  // At 20 stages a day, stage 41 comes after 2 full days, stage 121 after 6, stage 261 after 13
  // and stage 401 after 20.
  expect({ secondRing, ally2, thirdRing, ally3 }).toEqual({ secondRing: 41, ally2: 121, thirdRing: 261, ally3: 401 });

  // By stage 401 the calendar has given all four gifts, so zeros here can come only from the
  // choice that was passed in.
  const withoutGifts = recordForStage(401, { buy: 1, rings: 1, allies: [] });
  expect(withoutGifts).toMatchObject({ edgeKnife: 0, sideKnife: 0, friend: 0, friend3: 0 });
  // `allies` is not given here, so both allies stay as in the calendar, while the choice of two
  // rings takes away the third.
  const withTwoRings = recordForStage(401, { buy: 1, rings: 2 });
  expect(withTwoRings).toMatchObject({ edgeKnife: 1, sideKnife: 0, friend: 1, friend3: 1 });
});

test('the automatic player scrolls the tree of second weapons to select one that is out of view', async () => {
  vi.resetModules();
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  const { buyUpgrades, closeHomePopups } = await import('../../tools/autoplay/play');
  const { recordForStage } = await import('../../tools/autoplay/record');
  const { TData } = await import('../../src/save/TData');

  const record = recordForStage(290);
  const [oldest, newest] = [record.list_sub[0]!, record.list_sub.at(-1)!];
  const phone = new Phone({ seed: 1, frames: 60, stored: { LastData: JSON.stringify(record) } });
  closeHomePopups(phone, {});
  for (const weapon of [oldest, newest]) {
    expect(buyUpgrades(phone, { buy: 1, weapon })).toBe(true);
    // Checks the game's own data as well, because the return value alone doesn't show which weapon
    // is selected.
    expect(TData.getCurSubFun()).toBe(weapon);
  }
});

test.each([90, 60, 45, 30])('at %i frames per second a simulated phone runs 60 ticks per second', async (frames) => {
  vi.resetModules();
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  // Imported after the reset, this is the module that the phone's engine uses, and its tick
  // counter has started anew.
  const run = await import('../../src/engine/node/life');
  const phone = new Phone({ seed: 7, frames });
  // Runs as many frames as the phone shows in a second. At 30 frames that makes 2 ticks a frame on
  // average, at 45 frames 4 ticks in 3 frames, and at 90 frames one frame in three has no tick.
  for (let i = 0; i < frames; i++) phone.tick();
  expect(run.lifecycle.tick).toBe(60);
});

test.each([25, 65])('gold stage %i soon has five purses in view, and is never without one for long', async (stage) => {
  const { fiveAt, longestAlone } = await play(stage);
  expect(fiveAt).toBeLessThan(3);
  expect(longestAlone).toBeLessThan(4);
});

/** Whether a row of monsters or waves belongs to a stage: its id begins with 100 + stage. */
const belongsTo = (stage: number, { id }: Row) => id!.startsWith(`${100 + stage}`);

// The first case removes all monster rows of stage 4. The second cuts `mo` up to and including its
// first `#`, so `a#b#c` becomes `b#c` and the row has one group fewer than before; a cell without
// `#` stays the same.
test.each<[string, string, (rows: Row[]) => Row[], RegExp]>([
  ['its monster rows', 'moster', (rows) => rows.filter((row) => !belongsTo(4, row)), /no monster row 104/],
  [
    'monster groups of its waves',
    'pause',
    (rows) => rows.map((row) => (belongsTo(4, row) ? { ...row, mo: row.mo!.replace(/^.*?#/, '') } : row)),
    /wave row 104/,
  ],
])('a stage logs an error if %s are missing', async (_what, table, change, fault) => {
  const { errors } = await play(4, changeTable(table, change));
  // Other errors may be logged too, since a missing row can have further effects.
  expect(errors).toContainEqual(expect.stringMatching(fault));
});

test('a missing skeleton of a boss is reported as an error, even if the stage is won', async () => {
  // An empty array stands in for the missing files: a `Change` has to return bytes, and nothing
  // can be read from these.
  const { errors } = await play(5, (path, content) =>
    path.startsWith('resources/skel/skel_boss_spider/') ? new Uint8Array() : content,
  );
  expect(errors).toContainEqual(expect.stringMatching(/^cannot load skeleton "skel\/skel_boss_spider/));
});

/** In stage 5, the spider stands still with two invulnerable claws below it, and every two seconds ice bursts out where
 *  the hero stands. Returns how the fight went, and how many seconds after each warning the hero had left the spot. */
async function fightStandingSpider({ quick }: { quick: boolean }) {
  // Filled by the changed `updateFunc` during the fight, and complete once `play` has returned.
  const escapes: number[] = [];
  const prepareSpider = async () => {
    const { CEntityBossSpider } = await import('../../src/battle/boss/spider/CEntityBossSpider');
    const { addIceStab } = await import('../../src/battle/boss/hazards/strikes');
    const { addCollider } = await import('../../src/battle/contact/addCollider');
    const { GValue } = await import('../../src/common/GValue');
    const heroPosition = () => GValue.EntityWorld.player.node.toWorld();
    // Holds the latest warning until the hero has left its spot. If the hero is still there when
    // the next one comes, that replaces it and no time is recorded.
    let warning: { at: Vec2; ticks: number } | null = null;

    const spider = CEntityBossSpider.prototype as unknown as { beginFunc(): void; updateFunc(): void };
    // The original method is not called, which is why the spider stands still. This one only
    // measures.
    spider.updateFunc = () => {
      if (!warning) return;
      warning.ticks++;
      const { x, y } = heroPosition();
      // The hero has escaped once it is 20 units away from the marked spot. With 21 ticks counted
      // by then, the time is 0.35 s.
      if (Math.hypot(x - warning.at.x, y - warning.at.y) < 20) return;
      escapes.push(warning.ticks / 60);
      warning = null;
    };
    // The original has to be saved before it is replaced, because the new method calls it first.
    const begin = spider.beginFunc;
    // This can't be an arrow function, because it needs the spider as `this`.
    spider.beginFunc = function (this: InstanceType<typeof CEntityBossSpider>) {
      begin.call(this);
      // The claws are circles of radius 60, 190 units to the left and right, so a gap of 260 units
      // stays open between them. The hero has to aim through it to hurt the boss.
      for (const x of [-190, 190]) {
        const claw = { kind: 'circle', offset: { x, y: -330 }, radius: 60 } as const;
        this.list_collider.push(addCollider(this.target, 'enemy', claw, 1601, `${this.key}`));
      }
      this.every(2, () => {
        warning = { at: heroPosition(), ticks: 0 };
        // The ice uses the position stored in `warning`, so the time is measured from the spot
        // that is really marked.
        addIceStab(GValue.EntityWorld.addEntitySys.enemyNode, '1', warning.at, 1, 0.8, 0.6);
      });
    };
  };

  const fight = await play(5, undefined, prepareSpider, { quick });
  return { fight, escapes };
}

test('the quick automatic player leaves marked ground, and attacks the only part of a boss that can be hurt', async () => {
  const { fight, escapes } = await fightStandingSpider({ quick: true });
  expect(fight).toMatchObject({ end: 'won', by: 'boss', deaths: [] });
  // Warnings come two seconds apart and give at most one escape each, so this also shows that the
  // fight went on for a while.
  expect(escapes.length).toBeGreaterThan(10);
});

test('the automatic player needs as long as a person to react to a new danger, and --quick makes it faster', async () => {
  // The median keeps single slow or lucky escapes from deciding the test. For an even number of
  // values it is the upper of the two in the middle.
  const median = async (quick: boolean) => {
    const { escapes } = await fightStandingSpider({ quick });
    return escapes.sort((a, b) => a - b)[Math.floor(escapes.length / 2)]!;
  };
  const secondsOfPerson = await median(false);
  // The time includes the walk of 20 units, so it is longer than the bare reaction.
  expect(secondsOfPerson).toBeGreaterThan(0.25);
  expect(secondsOfPerson).toBeLessThan(0.4);
  expect(await median(true)).toBeLessThan(0.25);
});

test.each([
  ['a plain stage with 1 of 10 games won', 101, { won: 1, games: 10 }, ['stage 101 is too hard: 1 of 10 games']],
  ['a plain stage with 7 of 10 games won', 101, { won: 7, games: 10 }, []],
  ['a plain stage with 9 of 10 games won', 101, { won: 9, games: 10 }, ['stage 101 is too easy: 9 of 10 games']],
  ['a plain stage with only 9 games', 101, { won: 0, games: 9 }, []],
  ['a gold stage', 105, { won: 0, games: 10 }, []],
  [
    'a boss fight of 10 minutes',
    100,
    { won: 3, games: 10, bossSeconds: 600 },
    ['stage 100: its boss fight lasts 600 s on average; planned are about 120 s'],
  ],
])('the notes on difficulty after %s are as expected', async (_what, stage, { won, games, ...result }, notes) => {
  const { linesOutsideGoals } = await import('../../tools/autoplay/summary');
  // The first `won` games are won and the others lost. `bossSeconds` is null unless the row of the
  // test sets it, because `result` is spread after it.
  const played = Array.from({ length: games }, (_game, i) => ({
    bossSeconds: null,
    ...result,
    stage,
    end: i < won ? 'won' : 'lost',
    revives: 0,
  }));
  const lines = [...linesOutsideGoals(played as never)];
  // There must be exactly as many lines as notes, so an empty list demands silence, but a line may
  // say more than its note.
  expect(lines).toEqual(notes.map((note) => expect.stringContaining(note)));
});

test('a simulated phone shows as much of the stage as a real one with a screen of that size', async () => {
  vi.resetModules();
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  const phone = new Phone({ seed: 1, frames: 60, screen: { x: 600, y: 800 } });
  // The view keeps the shape of the screen at a height of 1280: 1280 × 600 / 800 = 960.
  expect(phone.engine.view).toMatchObject({ width: 960, height: 1280 });
});

// Four digits make a second. Stretches with 0 or 1 enemies count as nearly empty from 4 s on: of
// 15, 16 and 20 digits, the first is only 3.75 s long, and the others add up to 9 s. The boss
// fight interrupts a stretch although one enemy is in view; otherwise its 31 digits would count as
// 7.75 s.
test.each([
  ['enemies from the start', '5'.repeat(80), { firstAt: 0.25, longestAlone: 0, nearlyEmpty: 0 }],
  ['a late first enemy', `000${'2'.repeat(80)}`, { firstAt: 1, longestAlone: 0.75, nearlyEmpty: 0 }],
  ['stretches of 3.75, 4 and 5 s', `${'1'.repeat(15)}2${'01'.repeat(8)}2${'1'.repeat(20)}`, { nearlyEmpty: 9 }],
  ['a boss fight between two short stretches', `${'1'.repeat(15)}B${'1'.repeat(15)}`, { nearlyEmpty: 0 }],
  ['no enemy at all', '0'.repeat(20), { firstAt: null, longestAlone: 5, nearlyEmpty: 5 }],
])('after a battle with %s, the measured seconds without enemies are right', async (_what, digits, seconds) => {
  const { measureEmptiness } = await import('../../tools/autoplay/enemyCounts');
  // each digit is a number of enemies in view; B stands for a boss fight with one part of the boss in view
  const counts = [...digits].map((digit) =>
    digit === 'B' ? { enemies: 1, isBossFight: true } : { enemies: Number(digit), isBossFight: false },
  );
  expect(measureEmptiness(counts)).toMatchObject(seconds);
});

test('the summary says how long players wait for enemies, how many games they win, and which deaths are sudden', async () => {
  const { summaryLines } = await import('../../tools/autoplay/summary');
  // With `tries` at 1, every game counts as a first try. The games below replace only the fields
  // that matter for the expected lines.
  const game = {
    seed: 1,
    end: 'won',
    seconds: 70,
    bossSeconds: null,
    revives: 0,
    deaths: [],
    longestAlone: 1,
    median: 1,
    tries: 1,
    kills: 85,
    knifeShare: 0.4,
  };
  const mark = 'a mark on the spot';
  const deaths = [
    { by: 'an enemy', seen: 0.3, warning: null },
    { by: 'an enemy', seen: 0.4, warning: mark },
    { by: 'an enemy', seen: 3, warning: mark },
  ];
  // Three of four games are won, two of them without a revive, and they last (70 + 80 + 30) / 3 =
  // 60 s. Without gold stage 15, one game in three has a nearly empty stretch, and 6 s over three
  // games make 2.0 s. The kills are 3 × 85 in 70 + 80 + 20 seconds, which gives 1.50 a second.
  const played = [
    { ...game, stage: 8, firstAt: 1, nearlyEmpty: 0 },
    { ...game, stage: 9, firstAt: 2, nearlyEmpty: 6, seconds: 80, revives: 1, deaths: deaths.slice(0, 1) },
    { ...game, stage: 11, firstAt: 4, nearlyEmpty: 0, end: 'lost', seconds: 20, revives: 1, deaths: deaths.slice(1) },
    // gold stages don't count in the lines about enemies
    { ...game, stage: 15, firstAt: 9, nearlyEmpty: 9, fiveAt: 9, seconds: 30 },
  ];

  const lines = [...summaryLines(played as never, false)];
  // `arrayContaining` accepts further lines and any order, but each line listed here must match
  // word for word.
  expect(lines).toEqual(
    expect.arrayContaining([
      'won: 75 % of the games, 50 % without a revive; a won game lasts 60.0 s on average',
      'first enemy in view in stages that begin upwards: after 1.5 s on average',
      'first enemy in view in stages that begin sideways: after 4.0 s on average',
      '4 s or longer with at most 1 enemy in view: in 33 % of the games; sum in a game 2.0 s on average',
      'deaths: 3 in 4 games, 1 without a warning, 2 within 0.5 s after the killer came into view',
      'stages 1-50 without boss and gold stages: 67 % of first tries won, 33 % without a revive, 1.50 kills a second, 40 % of the damage done by knives',
    ]),
  );
});
