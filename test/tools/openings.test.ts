/*
 * These tests check how `runTask` deals with the process of an automatic player. Instead of the
 * real player they write a tiny module that waits for its task and then runs the code given by the
 * test. The messages that `runTask` passes on are collected and compared.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { runTask } from '../../tools/autoplay/openings';
import type { Message, Task } from '../../tools/autoplay/player';

const dir = mkdtempSync(join(tmpdir(), 'openings-'));
afterAll(() => rmSync(dir, { recursive: true, force: true }));

/** Runs a player process with the given code, and returns the messages that arrive. */
async function messagesFrom(does: string): Promise<Message[]> {
  const file = join(dir, 'player.mjs');
  writeFileSync(file, `process.once('message', (task) => { const say = (one) => process.send(one); ${does} });`);
  const heard: Message[] = [];
  await runTask(file, { stage: 1, lastStage: 30 } as Task, (message) => heard.push(message));
  return heard;
}

/** What the message says about the end of a killed process: Windows has no signals. */
const end = process.platform === 'win32' ? 'exit code 1' : 'SIGKILL';
test('if the process of an automatic player is killed, the message names the stage', async () => {
  // The delay lets the message leave before the process dies. Stage 4 differs from the task's
  // stage 1, so the text can only come from the last stage reported.
  const kill = `say({ kind: 'stage', stage: 4 }); setTimeout(() => process.kill(process.pid, 'SIGKILL'), 50);`;
  expect(await messagesFrom(kill)).toEqual([{ kind: 'thrown', stage: 4, text: `the player's process ended: ${end}` }]);
});

test('an automatic player goes on in a new process with the task that the last process has sent', async () => {
  // Stage 1 hands over to 2 and 2 to 3, which sends null to finish. Disconnecting lets each
  // process end by itself.
  const sleep = `say({ kind: 'trace', text: String(task.stage) });
    say({ kind: 'closed', next: task.stage < 3 ? { ...task, stage: task.stage + 1 } : null }); setImmediate(() => process.disconnect());`;
  expect(await messagesFrom(sleep)).toEqual(['1', '2', '3'].map((text) => ({ kind: 'trace', text })));
});
