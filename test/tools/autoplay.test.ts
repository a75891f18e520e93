import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.restoreAllMocks());

type Change = (path: string, content: Uint8Array) => Uint8Array;

/** Plays a stage in a game of its own, with some of its files changed. `before`: reaches into the game's classes. */
async function play(stage: number, change: Change = (_, content) => content, before = async () => {}) {
  vi.resetModules();
  // the phone takes the log for itself
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  await before();
  const { Phone } = await import('../../tools/autoplay/Phone');
  const { playStage } = await import('../../tools/autoplay/play');
  const { recordOf } = await import('../../tools/autoplay/record');
  const habits = { seed: 1, frames: 60, slow: false };
  const phone = new Phone({ ...habits, stored: { LastData: JSON.stringify(recordOf(stage)) }, change });
  const { median, late, slowest, ...result } = playStage(phone, habits);
  return result;
}

type Row = Record<string, string>;
const inTable =
  (table: string, change: (rows: Row[]) => Row[]): Change =>
  (path, content) => {
    if (path !== `resources/config/${table}.json`) return content;
    return new TextEncoder().encode(JSON.stringify(change(JSON.parse(new TextDecoder().decode(content)))));
  };

test('a stage is won, and in the same way with the same seed', async () => {
  const first = await play(4);
  expect(first).toMatchObject({ stage: 4, end: 'won', errors: [] });
  // its second weapon does the rest
  expect(first.cut).toBeGreaterThan(0.5);
  expect(first.cut).toBeLessThan(1);
  expect(await play(4)).toEqual(first);
});

test.each([90, 60, 45, 30])('a phone that shows %i frames a second plays by 60 ticks', async (frames) => {
  vi.resetModules();
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  const run = await import('../../src/engine/node/life');
  const phone = new Phone({ seed: 7, frames });
  for (let i = 0; i < frames; i++) phone.tick();
  expect(run.lifecycle.tick).toBe(60);
});

test.each([25, 65])('gold stage %i is full of purses from the start, and they keep coming', async (stage) => {
  const { five, alone } = await play(stage);
  expect(five).toBeLessThan(3);
  expect(alone).toBeLessThan(4);
});

/** Numbers of monsters and waves begin with 100 + stage. */
const isOf = (stage: number, { id }: Row) => id!.startsWith(`${100 + stage}`);

test.each<[string, string, (rows: Row[]) => Row[], RegExp]>([
  ['monsters', 'moster', (rows) => rows.filter((row) => !isOf(4, row)), /no monster row 104/],
  [
    'groups of its waves',
    'pause',
    (rows) => rows.map((row) => (isOf(4, row) ? { ...row, mo: row.mo!.replace(/^.*?#/, '') } : row)),
    /wave row 104/,
  ],
])('a stage tells that %s are missing', async (_what, table, change, fault) => {
  const { errors } = await play(4, inTable(table, change));
  expect(errors).toContainEqual(expect.stringMatching(fault));
});

test('a boss without its figure is a fault, also when the stage is won', async () => {
  const { errors } = await play(5, (path, content) =>
    path.startsWith('resources/skel/skel_boss_spider/') ? new Uint8Array() : content,
  );
  expect(errors).toContainEqual(expect.stringMatching(/^cannot load skeleton "skel\/skel_boss_spider/));
});

test('it leaves marked ground and finds the part of a boss that can be hurt', async () => {
  let strikes = 0;
  // the spider of stage 5 stands still, below it two claws that take nothing, and ice that bursts out where the hero stands
  const arm = async () => {
    const { CEntityBossSpider } = await import('../../src/battle/boss/spider/CEntityBossSpider');
    const { addIceStab } = await import('../../src/battle/boss/hazards/strikes');
    const { addCollider } = await import('../../src/battle/contact/addCollider');
    const { GValue } = await import('../../src/common/GValue');
    const spider = CEntityBossSpider.prototype as unknown as { beginFunc(): void; updateFunc(): void };
    spider.updateFunc = () => {};
    const begin = spider.beginFunc;
    spider.beginFunc = function (this: InstanceType<typeof CEntityBossSpider>) {
      begin.call(this);
      for (const x of [-190, 190]) {
        const claw = { kind: 'circle', offset: { x, y: -330 }, radius: 60 } as const;
        this.list_collider.push(addCollider(this.target, 'enemy', claw, 1601, `${this.key}`));
      }
      this.every(2, () => {
        const { addEntitySys, player } = GValue.EntityWorld;
        addIceStab(addEntitySys.enemyNode, '1', player.node.toWorld(), 1, 0.8, 0.6);
        strikes++;
      });
    };
  };
  const fight = await play(5, undefined, arm);
  expect(fight).toMatchObject({ end: 'won', by: 'boss', deaths: [] });
  expect(strikes).toBeGreaterThan(10);
});
