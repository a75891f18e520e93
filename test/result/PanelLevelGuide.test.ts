import { expect, test } from 'vitest';
import { GValue } from '../../src/common/GValue';
import type { PanelLevelGuide } from '../../src/result/PanelLevelGuide';
import { byFrames, openStage, popup } from './stage';

test('two seconds after its start stage 1 pauses until the player closes the guide; then the finger drags the hero on', () => {
  const battle = openStage({ level: { level: 1 } });
  battle.runSeconds(1.9);
  expect(battle.world.inGuide).toBe(false);
  battle.runSeconds(0.2);
  const card = popup<PanelLevelGuide>(battle, 'PanelLevelGuide');
  card.close();
  expect(battle.world.inGuide).toBe(true);
  // without its data the animation counts as one second long
  battle.runSeconds(1.1);
  expect(card.node_close.active).toBe(true);
  byFrames(battle, 1);
  const at = card.node_close.toWorld();
  battle.engine.touch('start', 2, at.x, at.y);
  battle.step(2);
  expect([battle.world.inGuide, card.isValid, GValue.PlayerTouching]).toEqual([false, false, true]);
  const { node } = battle.world.player;
  const { x } = node;
  // the finger that started the stage
  battle.engine.touch('move', 1, 390, 640);
  battle.step();
  expect(node.x).toBeCloseTo(x + 30);
});
