/** Runs each automatic player in a process, and in a new one when it opens the game again. Ends processes that hang. */
import { type ChildProcess, fork } from 'node:child_process';
import { dirname } from 'node:path';
import type { Message, Task } from './player';

/** An automatic player that sends no message for this many seconds is taken to hang. */
const MOST_SILENCE = 300;

/** All running automatic players. One listener ends them all: with many listeners, Node warns of a memory leak. */
const running = new Set<ChildProcess>();
// ends them before their folder is deleted: Windows can't delete a folder in which a process runs
process.prependListener('exit', () => {
  for (const child of running) child.kill('SIGKILL');
});

/** Plays a task, in one process after another. `file`: the built player.ts, in a folder with the game's resources. */
export async function runTask(file: string, task: Task, onMessage: (message: Message) => void): Promise<void> {
  for (let next: Task | null = task; next; ) next = await runProcess(file, next, onMessage);
}

/** Returns the task for the next process; null if there is none. */
function runProcess(file: string, task: Task, onMessage: (message: Message) => void): Promise<Task | null> {
  return new Promise((resolve) => {
    const child = fork(file, [], { cwd: dirname(file), execArgv: ['--expose-gc', '--enable-source-maps'] });
    let { stage } = task;
    let next: Task | null = null;
    /** Whether the process has sent its message 'closed', or `reportFaultUnlessOver` has reported a fault. */
    let isOver = false;
    const reportFaultUnlessOver = (text: string) => {
      if (!isOver) onMessage({ kind: 'thrown', stage, text });
      isOver = true;
    };

    running.add(child);
    const endHanging = () => {
      reportFaultUnlessOver(`the player's process hangs: it has sent nothing for ${MOST_SILENCE} s`);
      child.kill('SIGKILL');
    };
    let timer = setTimeout(endHanging, MOST_SILENCE * 1000);

    child.on('message', (message: Message) => {
      clearTimeout(timer);
      timer = setTimeout(endHanging, MOST_SILENCE * 1000);
      if (message.kind === 'stage') stage = message.stage;
      else if (message.kind === 'thrown') reportFaultUnlessOver(message.text);
      else if (message.kind === 'closed') {
        next = message.next;
        isOver = true;
      } else onMessage(message);
    });
    child.send(task);

    child.on('error', (error) => reportFaultUnlessOver(`the player's process cannot be started: ${error.message}`));
    child.on('close', (code, signal) => {
      clearTimeout(timer);
      running.delete(child);
      reportFaultUnlessOver(`the player's process ended: ${signal ?? `exit code ${code}`}`);
      resolve(next);
    });
  });
}
