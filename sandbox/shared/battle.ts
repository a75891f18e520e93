/** Starts a stage in which nothing hurts the hero, for pages that show the HUD or a popup over a battle. */
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { engine } from '../../src/engine';
import { openGame, protectHero } from './game';

const nextFrame = () => new Promise(requestAnimationFrame);

export async function openBattle(options: URLSearchParams, stage: number, prepare?: () => void): Promise<CEntityWorld> {
  const world = await openGame(options, prepare);
  protectHero(world);

  world.homeUINode.active = false;
  world.gameStart(stage);
  const { width, height } = engine.view;
  while (!world.m_gameStart) {
    // the first stage starts only when a finger touches the screen
    if (world.gameUI.fingerNode.active) engine.touch('start', 1, width / 2, height / 2);
    await nextFrame();
  }

  world.setTouching(true);
  return world;
}
