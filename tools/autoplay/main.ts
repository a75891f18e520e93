/** `npm run autoplay`: a simple player goes through the real game, many stages side by side.
 *
 *      --stages 1-449   which ones; a career goes from the first stage to the last one named
 *      --seed 7         the same seed gives the same lines, but for the times of the ticks
 *      --strong         every hit kills: finds stages that cannot end
 *      --career         one saved record, upgrades bought from what it earns
 *      --slow           the finger is up half of the time
 *      --frames 30      a phone that manages no more
 *      --trace 12       tells all that happens in one stage
 *      --cores 4        how many stages at a time
 */
import { fork } from 'node:child_process';
import { rmSync } from 'node:fs';
import { cpus } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { build } from 'vite';
import { buildResources, giveUp } from '../resources';
import type { Message, Task } from './player';
import { Report } from './report';

await buildResources().catch(giveUp);

const { values: given } = parseArgs({
  options: {
    stages: { type: 'string', default: '1-449' },
    seed: { type: 'string', default: '7' },
    frames: { type: 'string', default: '60' },
    cores: { type: 'string', default: `${cpus().length}` },
    trace: { type: 'string' },
    strong: { type: 'boolean', default: false },
    career: { type: 'boolean', default: false },
    slow: { type: 'boolean', default: false },
  },
});

/** "1-20,35" */
const stages = (given.trace ?? given.stages).split(',').flatMap((part) => {
  const [from, to = from] = part.split('-').map(Number);
  return Array.from({ length: to! - from! + 1 }, (_, i) => from! + i);
});

/** Real seconds without a word after which a player hangs. */
const SILENCE = 300;

/** The player in one file, so that a new process begins at once, and is the same for all stages. */
async function bundle(): Promise<string> {
  const outDir = join('node_modules', `.autoplay-${process.pid}`);
  process.on('exit', () => rmSync(outDir, { recursive: true, force: true }));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit(130));
  await build({
    configFile: false,
    logLevel: 'warn',
    build: { ssr: join(import.meta.dirname, 'player.ts'), outDir, target: 'node20', minify: false, sourcemap: true },
  });
  return join(outDir, 'player.js');
}

function run(file: string, task: Task, hear: (message: Message) => void): Promise<void> {
  return new Promise((resolve) => {
    const child = fork(file, [JSON.stringify(task)], { execArgv: ['--expose-gc', '--enable-source-maps'] });
    const stop = () => child.kill('SIGKILL');
    process.on('exit', stop);
    const hangs = () => {
      hear({ kind: 'thrown', stage: task.stage, text: `nothing is heard for ${SILENCE} s` });
      stop();
    };
    let timer = setTimeout(hangs, SILENCE * 1000);
    let isHeard = false;
    child.on('message', (message: Message) => {
      isHeard = true;
      clearTimeout(timer);
      timer = setTimeout(hangs, SILENCE * 1000);
      hear(message);
    });
    child.on('exit', () => {
      clearTimeout(timer);
      process.off('exit', stop);
      if (!isHeard) hear({ kind: 'thrown', stage: task.stage, text: 'ended without a word' });
      resolve();
    });
  });
}

const report = new Report(given.career);
const { strong, slow } = given;
const tasks = (given.career ? [stages.at(-1)!] : stages).map((stage): Task => {
  const common = { seed: Number(given.seed), frames: Number(given.frames), strong, slow, trace: !!given.trace };
  return given.career ? { stage: 1, to: stage, ...common } : { stage, ...common };
});
const file = await bundle();
/** Lines come in the order of the stages, whoever is done first. */
const lines = tasks.map(() => [] as Message[]);
let shown = 0;
const done = new Set<number>();
const show = () => {
  for (; shown < tasks.length; shown++) {
    for (const message of lines[shown]!.splice(0)) report.take(message);
    if (!done.has(shown)) return;
  }
};
let next = 0;
await Promise.all(
  Array.from({ length: Math.min(Number(given.cores), tasks.length) }, async () => {
    while (next < tasks.length) {
      const at = next++;
      await run(file, tasks[at]!, (message) => {
        lines[at]!.push(message);
        show();
      });
      done.add(at);
      show();
    }
  }),
);
process.exitCode = report.finish() ? 0 : 1;
