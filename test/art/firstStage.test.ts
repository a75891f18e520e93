/** A new player may begin to fight before all images have loaded, but those that show in stage 1 must be there. */
import { expect, test, vi } from 'vitest';
import type { Component, Node } from '../../src/engine';

/** Atlases that load in time: with the home screen, or before the hero can die. */
const completeAtlases = ['images/game/package_shadow', 'images/bg/shield', 'skel/package_guide', 'skel/package_light'];
/** The popup that offers to revive the hero opens only when all images of the HUD have loaded. */
const [OFFER, HUD] = ['PanelRevive', 'images/gameUI/package_gameui'];

/** Plays the first stage once, and returns the images that may not have loaded in time, and how the stage ended. */
async function playFirstStage(seed: number, dies: boolean): Promise<[missing: string[], end: string]> {
  vi.resetModules();
  // the simulated phone replaces these functions
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  const { playStage } = await import('../../tools/autoplay/play');
  const { GValue } = await import('../../src/common/GValue');
  const { Skeleton, Sprite } = await import('../../src/engine');

  const missing = new Set<string>();
  const complete = new Set(completeAtlases);
  const framesOf = (component: Component) => {
    if (component instanceof Sprite) return component.frame;
    return component instanceof Skeleton
      ? component.slots().flatMap(({ frame, alpha }) => (alpha > 0 ? frame : []))
      : [];
  };
  const checkFrames = (node: Node) => {
    if (!node.active || node.opacity === 0) return;
    if (node.name === OFFER) complete.add(HUD);
    for (const frame of node.components.flatMap(framesOf)) {
      const [, atlas = '', part] = /^resources\/(.*?)(\.first|\.second)?\.webp$/.exec(frame?.pixels.path ?? '') ?? [];
      if (atlas && !part && !complete.has(atlas)) missing.add(`${atlas}: ${frame?.name}`);
    }
    for (const child of node.children) checkFrames(child);
  };

  class WatchedPhone extends Phone {
    override tick(): void {
      super.tick();
      const world = GValue.EntityWorld;
      if (!world?.m_gameClick || world.m_gameOver) return;
      if (dies && world.m_gameStart && !world.player.isDead) world.player.die();
      checkFrames(this.engine.scenes.root);
    }
  }
  const habits = { seed, frames: 30, slow: false };
  const { end } = playStage(new WatchedPhone({ ...habits, stored: {} }), habits);
  return [[...missing], end];
}

test.each([
  ['won', 1],
  ['won', 2],
  ['won', 3],
  ['lost', 4],
])('in a first stage that is %s, every image has loaded before it is shown (random seed %i)', async (end, seed) => {
  expect(await playFirstStage(seed, end === 'lost')).toEqual([[], end]);
});
