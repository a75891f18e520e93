/*
 * Plays the game as somebody who taps at random, with the real screens and popups. One loop waits,
 * ends videos, and presses and releases somewhere, until two worlds have been replaced. It fails
 * if a stage takes too long, if the engine logs an error, or if gold or stamina ends up negative
 * or fractional.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { registerHud } from '../../src/battle/hud/register';
import { GValue } from '../../src/common/GValue';
import { Button, engine, type Node } from '../../src/engine';
import { registerHome } from '../../src/home/register';
import { registerPanels } from '../../src/panel/register';
import { registerResult } from '../../src/result/register';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { openWorld } from '../support/battle';
import { loadRealTables } from '../support/tables';

// the real popups and screens must be registered before any stand-ins
for (const register of [registerPanels, registerHud, registerResult, registerHome]) register();
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** Seconds of game time within which a player who taps at random must finish a stage. */
const PATIENCE = 600;
/**
 * With two stages the player must also find the way from the end of one into the next.
 */
const STAGES = 2;

/** All active nodes that react to touches, except those at least as wide as the screen. */
function touchableNodes(node: Node = engine.scenes.root): Node[] {
  if (!node.active) return [];
  const below = node.children.flatMap((child) => touchableNodes(child));
  const reacts = node.hasListener('touchStart') || node.hasListener('touchEnd') || node.get(Button) !== null;
  // A node left out for its width still contributes its descendants, whereas an inactive node
  // hides its whole subtree.
  return reacts && node.width < GValue.Size_View.width ? [node, ...below] : below;
}

test.each([1, 21, 449])('from stage %i on, a player who taps at random finishes stages without errors', (stage) => {
  // The seed must not be 0, or it would stay 0. From stage 1 the first values are 48271 /
  // 2147483647, about 0.00002, and then about 0.085. The result stays below 1, so it can pick an
  // array index.
  let seed = stage;
  const random = () => {
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  };
  // Callbacks of videos that are still playing. The loop ends the newest one at some later moment,
  // perhaps in another stage, and about half of them without a reward.
  const videos: ((earned: boolean) => void)[] = [];
  vi.stubGlobal('adManager', {
    isRewardedAdReady: () => random() < 0.8,
    showRewardedAd: (done: (earned: boolean) => void) => videos.push(done),
    showInterstitial() {},
    showBanner() {},
    hideBanner() {},
  });
  const errors = vi.spyOn(console, 'error');
  const record = { stage, passStage: stage - 1, gold: 1000, power: 500 };
  const battle = openWorld({ record });
  loadRealTables();
  GFunc.getArmsMainChange();
  TData.dwAdjustStage();
  engine.assets.load('prefab', 'prefab/ui/MainMapUI', (_error, prefab) => {
    GValue.pf_mainmapui = prefab;
  });
  Object.assign(GValue, { GameOverGold: -1, PanelCount: 0, AdShareSwitch: true });
  engine.scenes.load('Game');
  battle.step(3);

  // Read after the scene has loaded, because a different world object is what counts as an ended
  // stage below.
  let world = GValue.EntityWorld;
  let ended = 0;
  for (let time = 0; ended < STAGES; ) {
    const wait = random();
    battle.runSeconds(wait);
    time += wait;
    if (GValue.EntityWorld !== world) {
      world = GValue.EntityWorld;
      ended++;
      time = 0;
    }
    // ends some stages early
    if (world.m_gameStart && !world.player.isDead && random() < 0.1) {
      if (random() < 0.5) world.player.die();
      else world.mapMgr.mapOver = true;
    }
    if (random() < 0.3) videos.pop()?.(random() < 0.5);
    const all = random() < 0.2 ? [] : touchableNodes();
    // With an empty list the index finds nothing, and the tap goes anywhere on the screen.
    const { x, y, width, height } = all[Math.floor(random() * all.length)]?.worldBox() ?? {
      x: 0,
      y: 0,
      ...engine.view,
    };
    // Both touches use the same point, so the press is a tap or a hold but not a swipe.
    const at = [x + width * random(), y + height * random()] as const;
    engine.touch('start', 1, ...at);
    if (random() < 0.3) battle.runSeconds(random());
    engine.touch('end', 1, ...at);
    expect(time, `stage ${TData.getStage()}, ${GValue.IsInGame ? 'in battle' : 'at home'}`).toBeLessThan(PATIENCE);
  }
  const faults = errors.mock.calls.map(([text]) => `${text}`).filter((text) => text.startsWith('engine'));
  expect(faults).toEqual([]);
  const { gold, power } = TData.LastData;
  expect([gold, power].every((amount) => Number.isInteger(amount) && amount >= 0)).toBe(true);
});
