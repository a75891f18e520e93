/** One player in a process of its own: it gets its task as the first argument and tells what comes of it. */
import { TData } from '../../src/save/TData';
import { Phone } from './Phone';
import { arrive, playStage, type Result, shop } from './play';
import { recordOf } from './record';

export interface Task {
  stage: number;
  /** A career goes from the first stage up to here. */
  to?: number;
  seed: number;
  frames: number;
  slow: boolean;
  strong: boolean;
  /** Tells all that happens. */
  trace: boolean;
}
export type Message =
  | { kind: 'result'; result: Result; tries: number; heap: number }
  | { kind: 'trace'; text: string }
  | { kind: 'thrown'; stage: number; text: string };

/** Tries of one stage until a strong player gives it up, and until a career ends. */
const TRIES = { strong: 5, career: 12 };
/** Attack with which every hit kills. */
const STRONG = 1e9;
/** Hours between two sessions of a player who has run out of stamina. */
const REST = 8;

const task: Task = JSON.parse(process.argv[2]!);
const send = (message: Message) => process.send!(message);

function makeStrong(path: string, content: Uint8Array): Uint8Array {
  if (path !== 'resources/config/main.json') return content;
  const rows = JSON.parse(new TextDecoder().decode(content)) as object[];
  return new TextEncoder().encode(JSON.stringify(rows.map((row) => ({ ...row, atk: `${STRONG}` }))));
}

function play(): void {
  const { stage, to, seed, strong } = task;
  const phone = new Phone({
    seed: seed + stage,
    frames: task.frames,
    ...(to === undefined && stage > 1 && { stored: { LastData: JSON.stringify(recordOf(stage)) } }),
    ...(strong && { change: makeStrong }),
    ...(task.trace && {
      tell: (seconds, what) => send({ kind: 'trace', text: `${seconds.toFixed(1).padStart(7)}  ${what}` }),
    }),
  });
  const most = to !== undefined ? TRIES.career : strong ? TRIES.strong : 1;
  for (let tries = 1, visit = 0; ; tries++, visit++) {
    if (to !== undefined) prepare(phone, visit);
    const result = playStage(phone, task);
    globalThis.gc?.();
    send({ kind: 'result', result, tries, heap: process.memoryUsage().heapUsed });
    const isLast = to === undefined || result.stage === to;
    if ((isLast && result.end === 'won') || result.end === 'stuck' || tries === most) return;
    if (result.end === 'won') tries = 0;
  }
}

/** Between two stages: collects, buys, and sleeps when the stamina is gone. */
function prepare(phone: Phone, visit: number): void {
  arrive(phone);
  if (TData.getPower() < 10) {
    phone.rest(REST);
    arrive(phone);
  }
  shop(phone, visit);
}

try {
  play();
} catch (error) {
  send({ kind: 'thrown', stage: TData.getStage(), text: error instanceof Error ? error.stack! : String(error) });
}
process.disconnect();
