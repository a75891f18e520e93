/** A process that plays one stage, or part of a career: when the stamina is used up, a new process continues the
 *  career. Each process gets its task as a message, and sends the results back. */
import type { Vec2 } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { stageStaminaCost } from '../../src/services/func/stamina';
import { Phone, type PhoneOptions } from './Phone';
import { buyUpgrades, closeHomePopups, type Habits, playStage, type Result } from './play';
import { type Choice, recordForStage } from './record';
import { ownedWeapons } from './Shopping';

export interface Task extends Choice, Habits {
  stage: number;
  /** Last stage of a career; undefined if only `stage` is played. */
  lastStage?: number;
  /** With `--career`: once the stamina is used up, the player waits this many hours by day before playing on. */
  rest: number;
  strong: boolean;
  /** Size of the simulated screen in pixels. */
  screen: Vec2;
  /** Whether to send texts about what happens in the game. */
  trace: boolean;
  /** Where a new process continues: saved data and time, number of games played, losses in the current stage, hours
   *  since the last night (without the time spent playing), and the second weapon that was chosen last. */
  careerState?: Pick<PhoneOptions, 'stored' | 'now'> & {
    games: number;
    losses: number;
    hoursAwake: number;
    chosenWeapon: number;
  };
}
export type Message =
  /** Only with `--career`: the player begins a stage. */
  | { kind: 'stage'; stage: number }
  | { kind: 'result'; result: Result; tries: number }
  | { kind: 'trace'; text: string }
  | { kind: 'thrown'; stage: number; text: string }
  /** The process ends. `next`: the task for the next process; null if there is none. */
  | { kind: 'closed'; next: Task | null };

/** Losses in one stage after which the player gives up, with `--strong` or `--career`. With both, `career` counts. */
const MOST_LOSSES = { strong: 5, career: 12 };
/** After this many losses in a stage, `--career` without `--weapon` selects the second weapon of the highest level. */
const LOSSES_BEFORE_CHANGE = 2;
/** Hours of a day, without the time spent playing, and of a night, in which the player sleeps. */
const [DAY, NIGHT] = [16, 8];
/** Number of games from one heap check to the next, in which the heap may grow by HEAP_GROWTH MB on average. */
const HEAP_CHECK_INTERVAL = 10;
const HEAP_GROWTH = 4;
const DEADLY_ATTACK = 1e9;

const task = await new Promise<Task>((resolve) => process.once('message', resolve));
const send = (message: Message) => process.send!(message);

function makeKnivesDeadly(path: string, content: Uint8Array): Uint8Array {
  if (path !== 'resources/config/main.json') return content;
  const rows = JSON.parse(new TextDecoder().decode(content)) as object[];
  return new TextEncoder().encode(JSON.stringify(rows.map((row) => ({ ...row, atk: `${DEADLY_ATTACK}` }))));
}

function openPhone(): Phone {
  const { stage, seed, frames, screen, strong, trace, careerState } = task;
  const { games = 0, now, stored } = careerState ?? {};
  const isNewPlayer = stage === 1;
  return new Phone({
    seed: seed + stage + games,
    frames,
    screen,
    stored: stored ?? (isNewPlayer ? {} : { LastData: JSON.stringify(recordForStage(stage, task)) }),
    ...(now !== undefined && { now }),
    ...(strong && { change: makeKnivesDeadly }),
    ...(trace && {
      tell: (seconds, what) => send({ kind: 'trace', text: `${seconds.toFixed(1).padStart(7)}  ${what}` }),
    }),
  });
}

const megabytesAfterStages: number[] = [];

function addErrorIfHeapGrows(errors: string[]): void {
  globalThis.gc?.();
  megabytesAfterStages.push(process.memoryUsage().heapUsed / 1e6);
  if (megabytesAfterStages.length % HEAP_CHECK_INTERVAL !== 0) return;

  const atFirstCheck = megabytesAfterStages[HEAP_CHECK_INTERVAL - 1]!;
  const grown = megabytesAfterStages.at(-1)! - atFirstCheck;
  const stages = megabytesAfterStages.length - HEAP_CHECK_INTERVAL;
  if (grown > (HEAP_GROWTH * stages) / HEAP_CHECK_INTERVAL)
    errors.push(`the heap has grown by ${grown.toFixed(1)} MB in ${stages} stages: some memory is never released`);
}

function checkHeapAndSend(result: Result, tries: number): void {
  addErrorIfHeapGrows(result.errors);
  send({ kind: 'result', result, tries });
}

/** Only with `--strong`, the stage is played again after a loss. */
function playSingleStage(phone: Phone): void {
  const most = task.strong ? MOST_LOSSES.strong : 1;
  for (let tries = 1; tries <= most; tries++) {
    const result = playStage(phone, task);
    checkHeapAndSend(result, tries);
    if (result.end !== 'lost') return;
  }
}

/** The second weapon with the highest upgrade level; of several, the last one in `ownedWeapons`. */
const highestLevelWeapon = (worn: number) =>
  ownedWeapons().reduce(
    (best, weapon) => (TData.getPropertyLv_Sub(weapon) < TData.getPropertyLv_Sub(best) ? best : weapon),
    worn,
  );

/** Buys upgrades. Players who watch videos may then get a gift of gold, and buy more. */
function spendGold(phone: Phone, choice: Choice & Habits): void {
  let goldLeft: number;
  do {
    if (!buyUpgrades(phone, choice)) phone.errors.add('START does not come back after the upgrades');
    goldLeft = TData.getGold();
    if (choice.videos) closeHomePopups(phone, choice);
  } while (TData.getGold() > goldLeft);
}

/** Plays until the stamina is used up. Returns the task for a new process, or null if nothing more is to be played. */
function playCareer(phone: Phone, lastStage: number): Task | null {
  const before = task.careerState ?? { games: 0, losses: 0, hoursAwake: 0, chosenWeapon: 0 };
  let { games, losses, hoursAwake, chosenWeapon } = before;
  for (;;) {
    closeHomePopups(phone, task);
    const hasPlayed = games > before.games;
    if (hasPlayed && TData.getPower() < stageStaminaCost()) {
      hoursAwake += task.rest;
      const isNight = hoursAwake > DAY;
      if (isNight) hoursAwake = 0;
      const { stored, now } = phone.closeGameForHours(isNight ? Math.max(NIGHT, task.rest) : task.rest);
      return { ...task, careerState: { stored, now, games, losses, hoursAwake, chosenWeapon } };
    }

    // a weapon is chosen for each new stage and, without `--weapon`, again after some losses
    if (losses === 0) chosenWeapon = 0;
    if (losses === LOSSES_BEFORE_CHANGE && task.weapon === undefined) chosenWeapon = highestLevelWeapon(chosenWeapon);
    spendGold(phone, { ...task, ...(chosenWeapon > 0 && { weapon: chosenWeapon }) });
    if (losses === 0) chosenWeapon = TData.getCurSubFun();

    send({ kind: 'stage', stage: TData.getStage() });
    // with another seed in each game, so that the thumb's random pauses differ
    const result = playStage(phone, { ...task, seed: task.seed + games });
    checkHeapAndSend(result, losses + 1);
    games++;

    losses = result.end === 'lost' ? losses + 1 : 0;
    const hasReachedEnd = result.end === 'won' && result.stage === lastStage;
    if (hasReachedEnd || result.end === 'stuck' || losses === MOST_LOSSES.career) return null;
  }
}

try {
  const phone = openPhone();
  let next: Task | null = null;
  if (task.lastStage === undefined) playSingleStage(phone);
  else next = playCareer(phone, task.lastStage);
  send({ kind: 'closed', next });
} catch (error) {
  send({ kind: 'thrown', stage: TData.getStage(), text: error instanceof Error ? error.stack! : String(error) });
}
process.disconnect();
