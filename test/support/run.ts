/** A fresh run on plain Node: its own engine, clock and storage, an empty record, and the view that the game sees. */
import { GValue } from '../../src/common/GValue';
import type { Engine, Node } from '../../src/engine';
import { LastData, SettingData } from '../../src/save/record';
import { TData } from '../../src/save/TData';
import { GAudio } from '../../src/services/GAudio';
import { headless } from './engine';

interface Run extends NonNullable<Parameters<typeof headless>[0]> {
  /** What the player's storage holds. */
  stored?: Record<string, string>;
}

export function startRun({ stored = {}, ...setup }: Run = {}): Engine {
  const engine = headless({ css: { x: 720, y: 1280 }, ...setup });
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

/** Puts `GAudio` back to how a page begins: no clip is loaded or requested. Otherwise it keeps those of earlier tests. */
export function resetAudio(): void {
  const NewAudio = GAudio.constructor as new () => typeof GAudio;
  Object.assign(GAudio, new NewAudio());
}

/** Runs the given seconds in ticks of a sixtieth. */
export function steps(engine: Engine, seconds: number): void {
  for (let i = Math.round(seconds * 60); i > 0; i--) engine.step(1 / 60);
}

/** Seconds after which a new card hears presses. */
export const REST = 0.6;

/** A finger on the middle of a button, and a moment for what follows. */
export function tap(engine: Engine, node: Node): void {
  const { x, y } = node.toWorld();
  for (const phase of ['start', 'end'] as const) engine.touch(phase, 1, x, y);
  steps(engine, 0.05);
}
