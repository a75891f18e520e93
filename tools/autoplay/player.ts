/** A process that plays one stage, or a career until the stamina is used up. Then a new process opens the game again.
 *  It gets its task as a message, and sends the results back. */
import { TData } from '../../src/save/TData';
import { stageCost } from '../../src/services/func/stamina';
import { Phone, type PhoneOptions } from './Phone';
import { arrive, type Habits, playStage, type Result, shop } from './play';
import { type Choice, recordOf } from './record';
import { wearable } from './Shopping';

export interface Task extends Choice, Habits {
  stage: number;
  /** Last stage of a career; undefined if only `stage` is played. */
  to?: number;
  /** Hours until a career goes on after its stamina was used up. */
  rest: number;
  strong: boolean;
  /** Whether to report everything that happens. */
  trace: boolean;
  /** State of a career that goes on: saved data and time, games played, losses in the current stage, hours since the last
   *  night, and the second weapon chosen for the stage. */
  opening?: Pick<PhoneOptions, 'stored' | 'now'> & { visits: number; lost: number; awake: number; own: number };
}
export type Message =
  /** A career begins a stage. */
  | { kind: 'stage'; stage: number }
  | { kind: 'result'; result: Result; tries: number }
  | { kind: 'trace'; text: string }
  | { kind: 'thrown'; stage: number; text: string }
  /** The process ends. `next`: the task for the next process; null if everything is played. */
  | { kind: 'closed'; next: Task | null };

/** Number of losses in one stage after which the player gives up, with `--strong` and in a career. */
const TRIES = { strong: 5, career: 12 };
/** After this many losses in one stage, a career changes to the second weapon with the highest level. */
const PATIENCE = 2;
/** Hours of a day and of a night. At night the player sleeps. */
const [DAY, NIGHT] = [16, 8];
/** Megabytes by which the heap may grow in ten stages, after the first ten stages. More growth means a memory leak. */
const GROWTH = 4;
const TEN = 10;
/** Attack with which every hit kills. */
const STRONG = 1e9;

const task = await new Promise<Task>((hear) => process.once('message', hear));
const send = (message: Message) => process.send!(message);

function makeStrong(path: string, content: Uint8Array): Uint8Array {
  if (path !== 'resources/config/main.json') return content;
  const rows = JSON.parse(new TextDecoder().decode(content)) as object[];
  return new TextEncoder().encode(JSON.stringify(rows.map((row) => ({ ...row, atk: `${STRONG}` }))));
}

function open(): Phone {
  const { stage, seed, frames, strong, trace, opening } = task;
  const { visits = 0, now, stored } = opening ?? {};
  return new Phone({
    seed: seed + stage + visits,
    frames,
    stored: stored ?? (stage === 1 ? {} : { LastData: JSON.stringify(recordOf(stage, task)) }),
    ...(now !== undefined && { now }),
    ...(strong && { change: makeStrong }),
    ...(trace && {
      tell: (seconds, what) => send({ kind: 'trace', text: `${seconds.toFixed(1).padStart(7)}  ${what}` }),
    }),
  });
}

/** Size of the heap after each stage that this process has played, in megabytes. */
const heaps: number[] = [];

function tell(result: Result, tries: number): void {
  globalThis.gc?.();
  heaps.push(process.memoryUsage().heapUsed / 1e6);
  const grown = heaps.at(-1)! - heaps[TEN - 1]!;
  const tens = heaps.length / TEN - 1;
  if (Number.isInteger(tens) && grown > GROWTH * tens)
    result.errors.push(`the heap has grown by ${grown.toFixed(1)} MB in ${TEN * tens} stages`);
  send({ kind: 'result', result, tries });
}

/** Plays a single stage. Only with `--strong` it is played again after a loss. */
function playOne(phone: Phone): void {
  const most = task.strong ? TRIES.strong : 1;
  for (let tries = 1; tries <= most; tries++) {
    const result = playStage(phone, task);
    tell(result, tries);
    if (result.end !== 'lost') return;
  }
}

/** The second weapon with the highest upgrade level; of several, the newest. */
const furthest = (worn: number) =>
  wearable().reduce(
    (best, weapon) => (TData.getPropertyLv_Sub(weapon) < TData.getPropertyLv_Sub(best) ? best : weapon),
    worn,
  );

/** Plays until the stamina is used up. Returns the task for the next process; null if the career has ended. */
function playCareer(phone: Phone, to: number): Task | null {
  let { visits, lost, awake, own } = task.opening ?? { visits: 0, lost: 0, awake: 0, own: 0 };
  for (const first = visits; ; visits++) {
    arrive(phone);
    if (visits > first && TData.getPower() < stageCost()) {
      awake += task.rest;
      const sleeps = awake > DAY;
      if (sleeps) awake = 0;
      return { ...task, opening: { ...phone.close(sleeps ? NIGHT : task.rest), visits, lost, awake, own } };
    }
    // after a loss the player keeps the weapon, and changes it only once before the stage is won
    if (lost === 0) own = 0;
    if (lost === PATIENCE && task.weapon === undefined) own = furthest(own);
    if (!shop(phone, { ...task, ...(own > 0 && { weapon: own }) }))
      phone.errors.add('the pages of upgrades cannot be left');
    if (lost === 0) own = TData.getCurSubFun();
    send({ kind: 'stage', stage: TData.getStage() });
    // with another seed, or the thumb would move in the same way in each try
    const result = playStage(phone, { ...task, seed: task.seed + visits });
    tell(result, lost + 1);
    lost = result.end === 'lost' ? lost + 1 : 0;
    if (result.end === 'stuck' || lost === TRIES.career || (result.end === 'won' && result.stage === to)) return null;
  }
}

try {
  const phone = open();
  let next: Task | null = null;
  if (task.to === undefined) playOne(phone);
  else next = playCareer(phone, task.to);
  send({ kind: 'closed', next });
} catch (error) {
  send({ kind: 'thrown', stage: TData.getStage(), text: error instanceof Error ? error.stack! : String(error) });
}
process.disconnect();
