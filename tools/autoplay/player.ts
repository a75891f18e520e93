/** One player in a process of its own: it hears its task and tells what comes of it. A career is
 *  played in many of them, a new one each time the game is opened. */
import { TData } from '../../src/save/TData';
import { stageCost } from '../../src/services/func/stamina';
import { Phone, type PhoneOptions } from './Phone';
import { arrive, type Habits, playStage, type Result, shop } from './play';
import { type Choice, recordOf } from './record';
import { wearable } from './Shopping';

export interface Task extends Choice, Habits {
  stage: number;
  /** A career goes on up to here. */
  to?: number;
  /** Hours for which it rests when it has no stamina left. */
  rest: number;
  strong: boolean;
  /** Tells all that happens. */
  trace: boolean;
  /** A career that goes on: what the phone has kept, how often the home screen was left, how often the stage was lost,
   *  for how many hours it has been awake, and which second weapon it chose for the stage. */
  opening?: Pick<PhoneOptions, 'stored' | 'now'> & { visits: number; lost: number; awake: number; own: number };
}
export type Message =
  /** It sets out for a stage. */
  | { kind: 'stage'; stage: number }
  | { kind: 'result'; result: Result; tries: number }
  | { kind: 'trace'; text: string }
  | { kind: 'thrown'; stage: number; text: string }
  /** All is played, or the next opening goes on with it. */
  | { kind: 'closed'; next: Task | null };

/** Tries of one stage until a strong player gives it up, and until a career ends. */
const TRIES = { strong: 5, career: 12 };
/** Losses of a stage after which a weapon that has just been begun gives way to the one that was raised furthest. */
const PATIENCE = 2;
/** Hours of a day and of a night: at night nobody plays. */
const [DAY, NIGHT] = [16, 8];
/** Megabytes by which the heap may grow in ten stages, after the first ten; more grows only where something is never
 *  taken away. */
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

/** Megabytes after each stage of this opening. */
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

/** One stage, tried again and again by the strong only. */
function playOne(phone: Phone): void {
  const most = task.strong ? TRIES.strong : 1;
  for (let tries = 1; tries <= most; tries++) {
    const result = playStage(phone, task);
    tell(result, tries);
    if (result.end !== 'lost') return;
  }
}

/** The second weapon with the highest level, the later one of two. */
const furthest = (worn: number) =>
  wearable().reduce(
    (best, weapon) => (TData.getPropertyLv_Sub(weapon) < TData.getPropertyLv_Sub(best) ? best : weapon),
    worn,
  );

/** Plays until the stamina is gone, and answers how it goes on. */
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
    // while a stage resists, the weapon is changed once at most
    if (lost === 0) own = 0;
    if (lost === PATIENCE && task.weapon === undefined) own = furthest(own);
    if (!shop(phone, { ...task, ...(own > 0 && { weapon: own }) }))
      phone.errors.add('the pages of upgrades cannot be left');
    if (lost === 0) own = TData.getCurSubFun();
    send({ kind: 'stage', stage: TData.getStage() });
    // its thumb does not slip at the same moments in each try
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
