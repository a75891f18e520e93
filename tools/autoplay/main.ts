/** `npm run autoplay`: an automatic player plays stages of the real game, and prints how they went. It reacts and aims
 *  like a person.
 *
 *      --stages 1-449   stages to play, stage 1 as a new player; a career plays from the first to the last of them
 *      --seed 1-10      plays each stage with each seed; the same seed gives the same game
 *      --strong         gives the hero's knives a deadly attack: finds stages that can't end
 *      --career         plays the stages one after another, and buys upgrades with the gold that it earns; about 50 a
 *                       day, unless --rest is longer
 *      --rest 2         hours that a career waits by day until it opens the game again; with 2 it plays more stages a
 *                       day than with 8, so the login calendar gives it allies and knife rings at later stages
 *      --buy 0.67       upgrades the second weapon to this share of the knives' level; the rest of the gold is
 *                       for the knives
 *      --weapon saw     uses this second weapon; a career selects the weapon once it owns it
 *      --allies 2*3     has these allies; 0 for none; not with --career, which earns them
 *      --rings 2        number of knife rings; not with --career, which earns them
 *      --daily 48       has won this many stages a day before the first stage that is played, instead of 20. Without
 *                       --allies and --rings, the player has what the login calendar has given by then; --rings 1
 *                       --allies 0 is a player without these gifts
 *      --videos         accepts every offer for a video: ten or three times the gold of a stage, three or two times the
 *                       offline gold, and gifts on the home screen. Without this option, the player accepts only
 *                       videos for revives, allies and trials
 *      --quick          reacts faster than a person, and never misses its aim: wins more often
 *      --slow           lifts the finger more often and for longer, which slows down the game
 *      --still top      keeps the hero in one spot: middle, top, left, topLeft …, or start (never drags the hero)
 *      --frames 30      refresh rate of the simulated phone, in Hz
 *      --screen 600x800 size of the simulated screen in pixels, instead of 390x844
 *      --trace 12       plays only this stage, and prints what happens in it
 *      --cores 4        largest number of games to play at the same time
 */
import { cpSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { build } from 'vite';
import { DWType } from '../../src/common/Types';
import type { Vec2 } from '../../src/engine';
import { buildResources, exitWithError } from '../resources';
import { runTask } from './openings';
import { fixedSpots } from './places';
import type { Message, Task } from './player';
import { USUAL_STAGES_PER_DAY } from './record';
import { Report } from './report';
import { usualScreen } from './usual';

const options = {
  stages: { type: 'string', default: '1-449' },
  seed: { type: 'string', default: '7' },
  frames: { type: 'string', default: '60' },
  screen: { type: 'string', default: `${usualScreen.x}x${usualScreen.y}` },
  cores: { type: 'string', default: `${availableParallelism()}` },
  rest: { type: 'string', default: '8' },
  buy: { type: 'string', default: '1' },
  weapon: { type: 'string' },
  allies: { type: 'string' },
  rings: { type: 'string' },
  daily: { type: 'string', default: `${USUAL_STAGES_PER_DAY}` },
  trace: { type: 'string' },
  strong: { type: 'boolean', default: false },
  career: { type: 'boolean', default: false },
  videos: { type: 'boolean', default: false },
  quick: { type: 'boolean', default: false },
  slow: { type: 'boolean', default: false },
  still: { type: 'string' },
  help: { type: 'boolean', default: false },
} as const;

function readOptions() {
  try {
    return parseArgs({ options }).values;
  } catch (error) {
    console.error(`${(error as Error).message}\nnpm run autoplay -- --help lists all options`);
    return process.exit(1);
  }
}
const given = readOptions();
if (given.help) {
  // prints the comment at the top of this file
  const [, head = ''] = /^\/\*\*(.*?)\*\//s.exec(readFileSync(import.meta.filename, 'utf8')) ?? [];
  console.log(head.replace(/^ \* ?/gm, '').trim());
  process.exit();
}
await buildResources().catch(exitWithError);

/** All numbers in a text like "1-20,35". */
const parseNumbers = (text: string) =>
  text.split(',').flatMap((part) => {
    const [from, to = from] = part.split('-').map(Number);
    return Array.from({ length: to! - from! + 1 }, (_, i) => from! + i);
  });

/** Builds the automatic player, beside a copy of the game's resources. So each process starts quickly, and all of them
 *  play the same game, even if files are edited meanwhile. */
async function buildPlayer(): Promise<string> {
  const outDir = join('node_modules', `.autoplay-${process.pid}`);
  // tries several times, since processes that were just killed may lock the folder for a moment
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

/** Finds a name in `all`, in capitals or not. Ends the program if there is no such name. */
function findNameOrExit<T extends string>(all: Readonly<Record<T, unknown>>, name: string, what: string): T {
  const names = Object.keys(all) as T[];
  const found = names.find((one) => one.toLowerCase() === name.toLowerCase());
  if (found !== undefined) return found;
  console.error(`There is no ${what} "${name}". Use one of: ${names.join(', ')}`);
  process.exit(1);
}

/** The size in a text like "390x844". Ends the program if the text is no size. */
function parseScreenOrExit(text: string): Vec2 {
  const [, x, y] = /^([1-9]\d*)x([1-9]\d*)$/.exec(text) ?? [];
  if (x && y) return { x: Number(x), y: Number(y) };
  console.error(`--screen ${text}: write the width and height in pixels, like 720x1280`);
  process.exit(1);
}

const isCareer = given.career;
if (isCareer && (given.allies !== undefined || given.rings !== undefined)) {
  console.error('--career earns allies and knife rings by itself: leave out --allies and --rings');
  process.exit(1);
}

const seeds = parseNumbers(given.seed);
const stages = parseNumbers(given.trace ?? given.stages);
/** Options that make the games harder or easier than those for which the stages are planned. */
const difficultyOptions = [
  'career',
  'strong',
  'buy',
  'weapon',
  'allies',
  'rings',
  'daily',
  'quick',
  'slow',
  'still',
  'frames',
  'screen',
] as const;
const hasUsualDifficulty = difficultyOptions.every((name) => {
  const option = options[name];
  return given[name] === ('default' in option ? option.default : undefined);
});
const settings: Omit<Task, 'stage' | 'seed'> = {
  frames: Number(given.frames),
  screen: parseScreenOrExit(given.screen),
  strong: given.strong,
  videos: given.videos,
  quick: given.quick,
  slow: given.slow,
  ...(given.still !== undefined && { fixedSpot: findNameOrExit(fixedSpots, given.still, 'spot') }),
  trace: given.trace !== undefined,
  rest: Number(given.rest),
  buy: Number(given.buy),
  ...(given.weapon !== undefined && { weapon: DWType[findNameOrExit(DWType, given.weapon, 'weapon')] }),
  ...(given.allies !== undefined && { allies: given.allies.split('*').map(Number) }),
  ...(given.rings !== undefined && { rings: Number(given.rings) }),
  daily: Number(given.daily),
};
const report = new Report(isCareer, given.strong, hasUsualDifficulty);
const tasks = (isCareer ? [stages[0]!] : stages).flatMap((stage) =>
  seeds.map((seed): Task => ({ stage, seed, ...settings, ...(isCareer && { lastStage: stages.at(-1)! }) })),
);

const file = await buildPlayer();
/** Messages of each task that are not printed yet: the report keeps the order of the tasks. */
const messages = tasks.map(() => [] as Message[]);
const finished = new Set<number>();
let toPrint = 0;
const printMessages = () => {
  for (; toPrint < tasks.length; toPrint++) {
    for (const message of messages[toPrint]!.splice(0)) report.addMessage(message, tasks[toPrint]!.seed);
    if (!finished.has(toPrint)) return;
  }
};

let nextTask = 0;
const playTasks = async () => {
  while (nextTask < tasks.length) {
    const index = nextTask++;
    await runTask(file, tasks[index]!, (message) => {
      messages[index]!.push(message);
      printMessages();
    });
    finished.add(index);
    printMessages();
  }
};
await Promise.all(Array.from({ length: Math.min(Number(given.cores), tasks.length) }, playTasks));
process.exitCode = report.printSummary() ? 0 : 1;
