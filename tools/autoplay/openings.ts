/** Runs players: a process for each opening of the game, and an eye on whether it still lives. */
import { type ChildProcess, fork } from 'node:child_process';
import { dirname } from 'node:path';
import type { Message, Task } from './player';

/** Real seconds without a word after which a player hangs. */
const SILENCE = 300;

/** One listener ends all players: with a listener for each of them Node would warn of a memory leak. */
const running = new Set<ChildProcess>();
// before the player's folder goes: Windows removes none in which a process runs
process.prependListener('exit', () => {
  for (const child of running) child.kill('SIGKILL');
});

/** Plays a task to its end, through all openings. `file`: the player, built, beside its resources. */
export async function play(file: string, task: Task, hear: (message: Message) => void): Promise<void> {
  for (let next: Task | null = task; next; ) next = await open(file, next, hear);
}

/** Answers what the next opening goes on with. */
function open(file: string, task: Task, hear: (message: Message) => void): Promise<Task | null> {
  return new Promise((resolve) => {
    const child = fork(file, [], { cwd: dirname(file), execArgv: ['--expose-gc', '--enable-source-maps'] });
    let { stage } = task;
    let next: Task | null = null;
    /** It has said how it ended, or it was said for it. */
    let isOver = false;
    const fail = (text: string) => {
      if (!isOver) hear({ kind: 'thrown', stage, text });
      isOver = true;
    };
    running.add(child);
    const hangs = () => {
      fail(`nothing is heard for ${SILENCE} s`);
      child.kill('SIGKILL');
    };
    let timer = setTimeout(hangs, SILENCE * 1000);
    child.on('message', (message: Message) => {
      clearTimeout(timer);
      timer = setTimeout(hangs, SILENCE * 1000);
      if (message.kind === 'stage') stage = message.stage;
      else if (message.kind === 'thrown') fail(message.text);
      else if (message.kind === 'closed') {
        next = message.next;
        isOver = true;
      } else hear(message);
    });
    child.send(task);
    child.on('error', (error) => fail(`cannot be started: ${error.message}`));
    child.on('close', (code, signal) => {
      clearTimeout(timer);
      running.delete(child);
      fail(`the player's process ended: ${signal ?? `exit code ${code}`}`);
      resolve(next);
    });
  });
}
