/** A stage that runs, for pages that show what lies over it. Nobody hurts the hero meanwhile. */
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { engine } from '../../src/engine';
import { openGame, protect } from './game';

const frame = () => new Promise(requestAnimationFrame);

export async function openBattle(options: URLSearchParams, stage: number, prepare?: () => void): Promise<CEntityWorld> {
  const world = await openGame(options, prepare);
  protect(world);
  world.homeUINode.active = false;
  world.gameStart(stage);
  while (!world.m_gameStart) {
    // the first stage waits for a finger
    if (world.gameUI.fingerNode.active) engine.touch('start', 1, engine.view.width / 2, engine.view.height / 2);
    await frame();
  }
  world.setTouching(true);
  return world;
}
