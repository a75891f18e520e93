/*
 * Checks that the guide of stage 1 pauses the battle, and that its close button appears only when
 * the animation has played or has taken too long to load. The tests let the stage run for about
 * two seconds, fetch the popup and then watch node_close over time. The first test also closes the
 * guide by touch and drags the hero on with the finger that is still down.
 */
import { expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { KVTools } from '../../src/common/KVTools';
import type { PanelLevelGuide } from '../../src/result/PanelLevelGuide';
import { openStage, stepFrames, waitForPopup } from './stage';

test('two seconds after its start stage 1 pauses until the player closes the guide; then the finger drags the hero on', () => {
  const battle = openStage({ level: { level: 1 } });
  battle.runSeconds(1.9);
  expect(battle.world.inGuide).toBe(false);

  battle.runSeconds(0.2);
  const guide = waitForPopup<PanelLevelGuide>(battle, 'PanelLevelGuide');
  guide.close();
  // Calling close() before the button has appeared has no effect, so the battle is still paused.
  expect(battle.world.inGuide).toBe(true);
  // without its data the animation counts as one second long
  battle.runSeconds(1.1);
  expect(guide.node_close.active).toBe(true);

  stepFrames(battle, 1);
  const at = guide.node_close.toWorld();
  battle.engine.touch('start', 2, at.x, at.y);
  battle.step(2);
  expect([battle.world.inGuide, guide.isValid, GValue.PlayerTouching]).toEqual([false, false, true]);

  const { node: hero } = battle.world.player;
  const { x } = hero;
  const fingerThatStartedStage = 1;
  battle.engine.touch('move', fingerThatStartedStage, 390, 640);
  battle.step();
  expect(hero.x).toBeCloseTo(x + 30);
});

// The times count from the opening of the guide. An animation loaded after 7.5 seconds plays for
// one second, so the button is due at 8.5, between 8.3 and 8.7. In the second case the limit of
// eight seconds comes first.
test.each([
  ['a slowly loading animation has played once', { loadedAfter: 7.5, hiddenUntil: 8.3, shownAt: 8.7 }],
  ['an animation has been loading for eight seconds', { loadedAfter: 99, hiddenUntil: 7.8, shownAt: 8.2 }],
])('the close button of the guide appears when %s', (_event, { loadedAfter, hiddenUntil, shownAt }) => {
  const battle = openStage({ level: { level: 1 } });
  vi.spyOn(KVTools, 'loadSkel').mockImplementation((_path, _skeleton, loaded) => {
    battle.world.after(loadedAfter, () => loaded?.({} as never));
  });
  battle.runSeconds(2.1);
  const guide = waitForPopup<PanelLevelGuide>(battle, 'PanelLevelGuide');
  battle.runSeconds(hiddenUntil);
  expect(guide.node_close.active).toBe(false);
  battle.runSeconds(shownAt - hiddenUntil);
  expect(guide.node_close.active).toBe(true);
});
