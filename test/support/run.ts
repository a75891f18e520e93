/** Runs the game without a screen. The player has no progress, unless `stored` contains some. */
import { GValue } from '../../src/common/GValue';
import type { Engine, Node } from '../../src/engine';
import { LastData, SettingData } from '../../src/save/record';
import { TData } from '../../src/save/TData';
import { GAudio } from '../../src/services/GAudio';
import { createHeadlessEngine } from './engine';

interface Run extends NonNullable<Parameters<typeof createHeadlessEngine>[0]> {
  /** Contents of the player's storage, by key. */
  stored?: Record<string, string>;
}

export function startHeadlessGame({ stored = {}, ...setup }: Run = {}): Engine {
  const engine = createHeadlessEngine({ windowSize: { x: 720, y: 1280 }, ...setup });
  for (const [key, text] of Object.entries(stored)) engine.storage.set(key, text);

  TData.LastData = new LastData();
  TData.SettingData = new SettingData();
  TData.timeStamp = 0;
  TData.platform = { saveData() {}, sendSaveDataErr() {}, initAdShareCount() {} };

  GValue.HomeUI = null;
  GValue.Size_View = { ...engine.view };
  GValue.ViewCenter = { x: engine.view.width / 2, y: engine.view.height / 2 };
  return engine;
}

/** Resets `GAudio`, which would otherwise keep the sounds that earlier tests have loaded or requested. */
export function resetAudio(): void {
  const NewAudio = GAudio.constructor as new () => typeof GAudio;
  Object.assign(GAudio, new NewAudio());
}

export function runSeconds(engine: Engine, seconds: number): void {
  for (let i = Math.round(seconds * 60); i > 0; i--) engine.step(1 / 60);
}

/** Seconds after which the buttons of a new popup react to taps. */
export const POPUP_TAP_DELAY = 0.6;

/** Taps the anchor point of a node, and runs the game for a moment, so that the tap can take effect. */
export function tap(engine: Engine, node: Node): void {
  const { x, y } = node.toWorld();
  for (const phase of ['start', 'end'] as const) engine.touch(phase, 1, x, y);
  runSeconds(engine, 0.05);
}
