/** The first home screen and a new player's first stage begin before all images have loaded. These tests check that the
 *  images they show have loaded by then. */
import { expect, test, vi } from 'vitest';
import type { Component, Frame, Node } from '../../src/engine';
import { LateImages } from '../../src/engine/resources/late';
import { recordForStage } from '../../tools/autoplay/record';

/** Atlases that load in time: with the home screen, or before the hero can die. */
const completeAtlases = ['images/bg/shield', 'skel/package_guide', 'skel/package_light'];
/** The popup that offers to revive the hero opens only when all images of the HUD have loaded. */
const [OFFER, HUD] = ['PanelRevive', 'images/gameUI/package_gameui'];

/** Loads the code of the game anew, because each game needs its own global values. */
async function loadGame() {
  vi.resetModules();
  // the simulated phone replaces these functions
  for (const name of ['error', 'warn'] as const) vi.spyOn(console, name);
  const { Phone } = await import('../../tools/autoplay/Phone');
  const { playStage } = await import('../../tools/autoplay/play');
  const { GValue } = await import('../../src/common/GValue');
  const { Skeleton, Sprite } = await import('../../src/engine');

  const framesOf = (component: Component) => {
    if (component instanceof Sprite) return component.frame ?? [];
    return component instanceof Skeleton
      ? component.slots().flatMap(({ frame, alpha }) => (alpha > 0 && frame ? frame : []))
      : [];
  };
  const forEachShownNode = (node: Node, visit: (node: Node, frames: Frame[]) => void) => {
    if (!node.active || node.opacity === 0) return;
    visit(node, node.components.flatMap(framesOf));
    for (const child of node.children) forEachShownNode(child, visit);
  };
  return { Phone, playStage, GValue, forEachShownNode };
}

/** Returns the atlas to which a frame's image file belongs, and the file's part of that atlas. */
function sourceOf({ pixels }: Frame) {
  const [, atlas = '', part = 'rest'] = /^resources\/(.*?)(?:\.(first|home|second))?\.webp$/.exec(pixels.path) ?? [];
  return { atlas, part: part as LateImages['wantedPart'] };
}

/** Plays the first stage once, and returns the images that may not have loaded in time, and how the stage ended. */
async function playFirstStage(seed: number, dies: boolean): Promise<[missing: string[], end: string]> {
  const { Phone, playStage, GValue, forEachShownNode } = await loadGame();
  const missing = new Set<string>();
  const complete = new Set(completeAtlases);

  class WatchedPhone extends Phone {
    override tick(): void {
      super.tick();
      const world = GValue.EntityWorld;
      if (!world?.m_gameClick || world.m_gameOver) return;
      if (dies && world.m_gameStart && !world.player.isDead) world.player.die();
      forEachShownNode(this.engine.scenes.root, (node, frames) => {
        if (node.name === OFFER) complete.add(HUD);
        for (const frame of frames) {
          const { atlas, part } = sourceOf(frame);
          const isLate = part === 'home' || part === 'rest';
          if (atlas && isLate && !complete.has(atlas)) missing.add(`${atlas}: ${frame.name}`);
        }
      });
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

const richRecord = (weapon: number) => recordForStage(300, { buy: 1, weapon, rings: 3, allies: [2, 3] });
test.each([
  ['a new player', null],
  ['a player who has bought knives but not won a stage', { ...recordForStage(1), propertys: { 1: 40 } }],
  ['a player in stage 12', recordForStage(12)],
  ...Array.from({ length: 10 }, (_, i): [string, object] => [`the owner of second weapon ${i + 1}`, richRecord(i + 1)]),
])('the game waits for all images that the first home screen of %s shows', async (_who, record) => {
  const { Phone, forEachShownNode } = await loadGame();
  const stored: Record<string, string> = record ? { LastData: JSON.stringify(record) } : {};
  const { engine } = new Phone({ seed: 1, frames: 30, stored });
  const setNeededImages = vi.spyOn(engine.assets, 'setNeededImages');
  while (engine.scenes.root.name !== 'Game') engine.step(1 / 30, 1);

  const [part, { except = [] } = {}] = setNeededImages.mock.calls[0]!;
  const needed = Object.assign(new LateImages(), { wantedPart: part, unseen: except });
  const shown: string[] = [];
  const missing: string[] = [];
  forEachShownNode(engine.scenes.root, (_node, frames) => {
    for (const frame of frames) {
      const source = sourceOf(frame);
      const isFirstOfAtlas = engine.assets.getLoaded('atlas', source.atlas)?.images[0] === frame.pixels;
      shown.push(frame.name);
      if (!needed.isNeeded({ ...source, isFirstOfAtlas, pixels: frame.pixels })) missing.push(frame.name);
    }
  });
  expect(missing).toEqual([]);
  expect(shown).toContain('node_logo');
});
