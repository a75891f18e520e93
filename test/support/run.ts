/** A fresh run on plain Node: its own engine, clock and storage, an empty record, and the view of an upright phone. */
import { GValue } from '../../src/common/GValue';
import { createEngine, type Engine } from '../../src/engine';
import { LastData, SettingData } from '../../src/save/record';
import { TData } from '../../src/save/TData';

export interface Run {
  /** Phone's time at the start, in ms. */
  now?: number;
  stored?: Record<string, string>;
  css?: { x: number; y: number };
  /** Files by path; all others are missing. A throw is a lost connection. */
  read?: (path: string) => Uint8Array | null;
}

export function startRun({ now = Date.UTC(2024, 4, 1, 12), stored = {}, css, read }: Run = {}): Engine {
  const engine = createEngine({
    groups: ['default'],
    pairs: [],
    seed: 7,
    headless: { css: css ?? { x: 720, y: 1280 }, now, read: read ?? (() => null), answer: () => null },
  });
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

/** Runs the given seconds in ticks of a sixtieth. */
export function steps(engine: Engine, seconds: number): void {
  for (let i = Math.round(seconds * 60); i > 0; i--) engine.step(1 / 60);
}
