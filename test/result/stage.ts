/** Opens a running stage with the real HUD and popups of the result. */
import { registerHud } from '../../src/battle/hud/register';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import type { ConfigLevelData } from '../../src/config/records/stages';
import { ConfigFriendData } from '../../src/config/records/upgrades';
import { type Component, classNamed, type Node } from '../../src/engine';
import { registerResult } from '../../src/result/register';
import type { LastData } from '../../src/save/record';
import { addLevel, type Battle, frameTime, openWorld } from '../support/battle';

// Runs once when a test imports this module, before waitForPopup looks up a popup class by its
// name.
registerHud();
registerResult();

interface Setup {
  level?: Partial<ConfigLevelData>;
  record?: Partial<LastData>;
  /** Ally 1 takes part, which raises the reward by a fifth. */
  ally?: boolean;
}

export function openStage({ level = {}, record = {}, ally = false }: Setup = {}): Battle {
  // GValue outlives a single test, so leftovers of an earlier result must go. The -1 in
  // GameOverGold means that nothing has been paid yet, and tests compare with it.
  Object.assign(GValue, { GameOverGold: -1, GameOverTimes: false, GameOverTenTimes: false, Level_FailCount: 0 });
  Object.assign(GValue, { ChangeStage: false, popupPassStage: false, GameFinalStage: false, PanelCount: 0 });

  // The stage comes from the level, then from the record, and is 2 if neither names one. A stage
  // in the record still wins for the record itself, because it is spread last in the next line.
  const number = level.level ?? record.stage ?? 2;
  const battle = openWorld({ record: { stage: number, ...record } });
  GConfig.MaxLevel = 449;
  for (const one of [number - 1, number + 1]) addLevel({ level: one, bgId: 1 });
  // The number comes last so that it also applies if the level has none, while bgId comes first
  // and can be replaced.
  addLevel({ bgId: 1, ...level, level: number });
  battle.start(number);

  if (ally) {
    GConfig.addFriendData(
      1,
      Object.assign(new ConfigFriendData(), { id: 1, buffOut: 0.08, buffIn: 0.2, buffReward: 0.2 }),
    );
    // The stub has empty methods, so the ally counts as present but does nothing in the battle.
    battle.world.Friends.set(1, { updateGameLogic() {}, moveOut() {} } as never);
  }
  return battle;
}

export function waitForPopup<T extends Component>(battle: Battle, name: string): T {
  const type = classNamed(name) as new () => T;
  // Looks before it steps, so a popup that is already open is returned without any time passing.
  for (let i = 0; i < 600; i++) {
    const open = battle.engine.scenes.root.getAllInSubtree(type)[0];
    if (open) return open;
    battle.step();
  }
  throw new Error(`${name} does not open`);
}

/** Presses the middle of a button for `held` seconds. */
export function press({ engine, runSeconds }: Battle, button: Node, held = 0.1): void {
  const at = button.toWorld({ x: 0, y: 0 });
  engine.touch('start', 1, at.x, at.y);
  runSeconds(held);
  engine.touch('end', 1, at.x, at.y);
  // Gives the game a moment to handle the end of the touch before the caller checks anything.
  runSeconds(0.05);
}

export const stepFrames = (battle: Battle, frames: number) => battle.step(frames, frameTime);
