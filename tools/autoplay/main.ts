/** `npm run autoplay`: a simple player goes through the real game, many stages side by side.
 *
 *      --stages 1-449   which ones; a career goes from the first to the last of them
 *      --seed 1-10      plays each with all of them; the same seed gives the same lines, but for the times of the frames
 *      --strong         every hit kills: finds stages that cannot end
 *      --career         one saved record, upgrades bought from what it earns
 *      --rest 2         hours between two visits of a career by day; with 2 no ally comes before the end, the second
 *                       ring of knives comes at stage 200, and the day's videos for another life run out
 *      --buy 0.67       keeps the second weapon at that share of the knives' level, with the same gold
 *      --weapon saw     wears that second weapon in place of the last that is there
 *      --allies 2*3     has those allies for good; a career earns them
 *      --rings 2        has so many rings of knives; a career earns them, too
 *      --slow           the finger is up half of the time
 *      --still top      the hero never moves: start (never touched), middle, top, left, topLeft …
 *      --frames 30      a phone that manages no more
 *      --trace 12       tells all that happens in one stage
 *      --cores 4        how many stages at a time
 */
import { cpSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { build } from 'vite';
import { DWType } from '../../src/common/Types';
import { buildResources, giveUp } from '../resources';
import { play } from './openings';
import { places } from './places';
import type { Message, Task } from './player';
import { Report } from './report';

const options = {
  stages: { type: 'string', default: '1-449' },
  seed: { type: 'string', default: '7' },
  frames: { type: 'string', default: '60' },
  cores: { type: 'string', default: `${availableParallelism()}` },
  rest: { type: 'string', default: '8' },
  buy: { type: 'string', default: '1' },
  weapon: { type: 'string' },
  allies: { type: 'string', default: '' },
  rings: { type: 'string', default: '1' },
  trace: { type: 'string' },
  strong: { type: 'boolean', default: false },
  career: { type: 'boolean', default: false },
  slow: { type: 'boolean', default: false },
  still: { type: 'string' },
  help: { type: 'boolean', default: false },
} as const;
/** A slip is told in its own words. */
function read() {
  try {
    return parseArgs({ options }).values;
  } catch (error) {
    console.error(`${(error as Error).message}\n--help tells all options`);
    return process.exit(1);
  }
}
const given = read();
if (given.help) {
  // the head of this file
  const [, head = ''] = /^\/\*\*(.*?)\*\//s.exec(readFileSync(import.meta.filename, 'utf8')) ?? [];
  console.log(head.replace(/^ \* ?/gm, '').trim());
  process.exit();
}
await buildResources().catch(giveUp);

/** "1-20,35" */
const numbers = (text: string) =>
  text.split(',').flatMap((part) => {
    const [from, to = from] = part.split('-').map(Number);
    return Array.from({ length: to! - from! + 1 }, (_, i) => from! + i);
  });

/** The player in one file, beside a copy of what the game loads: a new process begins at once, and plays the same game
 *  whatever is built meanwhile. */
async function bundle(): Promise<string> {
  const outDir = join('node_modules', `.autoplay-${process.pid}`);
  // players that were just killed may hold it for a moment
  process.on('exit', () => rmSync(outDir, { recursive: true, force: true, maxRetries: 9 }));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit(130));
  await build({
    configFile: false,
    logLevel: 'warn',
    build: { ssr: join(import.meta.dirname, 'player.ts'), outDir, target: 'node20', minify: false, sourcemap: true },
  });
  cpSync('resources', join(outDir, 'resources'), { recursive: true });
  return resolve(outDir, 'player.js');
}

/** The one of that name, like "saw"; capitals do not matter. */
function named<T extends string>(all: Readonly<Record<T, unknown>>, name: string, what: string): T {
  const names = Object.keys(all) as T[];
  const found = names.find((one) => one.toLowerCase() === name.toLowerCase());
  if (found !== undefined) return found;
  console.error(`no ${what} "${name}"; there are ${names.join(', ')}`);
  process.exit(1);
}

const isCareer = given.career;
if (isCareer && (given.allies || given.rings !== '1')) {
  console.error('--allies and --rings are not for a career');
  process.exit(1);
}
const seeds = numbers(given.seed);
const stages = numbers(given.trace ?? given.stages);
const report = new Report(isCareer, given.strong);
const habits = {
  frames: Number(given.frames),
  strong: given.strong,
  slow: given.slow,
  ...(given.still !== undefined && { still: named(places, given.still, 'place') }),
  trace: given.trace !== undefined,
  rest: Number(given.rest),
  buy: Number(given.buy),
  ...(given.weapon !== undefined && { weapon: DWType[named(DWType, given.weapon, 'weapon')] }),
  allies: given.allies.split('*').map(Number),
  rings: Number(given.rings),
};
const tasks = (isCareer ? [stages[0]!] : stages).flatMap((stage) =>
  seeds.map((seed): Task => ({ stage, seed, ...habits, ...(isCareer && { to: stages.at(-1)! }) })),
);
const file = await bundle();
/** Lines come in the order of the tasks, whoever is done first. */
const lines = tasks.map(() => [] as Message[]);
let shown = 0;
const done = new Set<number>();
const show = () => {
  for (; shown < tasks.length; shown++) {
    for (const message of lines[shown]!.splice(0)) report.take(message, tasks[shown]!.seed);
    if (!done.has(shown)) return;
  }
};
let next = 0;
await Promise.all(
  Array.from({ length: Math.min(Number(given.cores), tasks.length) }, async () => {
    while (next < tasks.length) {
      const at = next++;
      await play(file, tasks[at]!, (message) => {
        lines[at]!.push(message);
        show();
      });
      done.add(at);
      show();
    }
  }),
);
process.exitCode = report.finish() ? 0 : 1;
