/*
 * Runs the HUD in an opened battle and checks how the two overlays for slowness start, fade,
 * resume and loop.
 */
import { beforeEach, expect, test } from 'vitest';
import type { EffectUI } from '../../../src/battle/hud/EffectUI';
import { registerHud } from '../../../src/battle/hud/register';
import { GValue } from '../../../src/common/GValue';
import { type Battle, openWorld } from '../../support/battle';

let battle: Battle;
let effects: EffectUI;

registerHud();
beforeEach(() => {
  battle = openWorld();
  effects = GValue.EffectUI;
});

test('a second slow prop lets the animation of the overlay go on, even if the overlay was fading out', () => {
  const overlay = effects.skel_propSlow!;
  // The second word of describe() is read as the time of the animation in seconds.
  const animationSeconds = () => Number(overlay.describe().split(' ')[1]);
  effects.showPropSlowAnim(true);
  battle.runSeconds(0.5);
  effects.showPropSlowAnim(false);
  battle.runSeconds(0.1);
  effects.showPropSlowAnim(true);
  battle.step();
  // 0.5 s of showing and 0.1 s of fading make 0.6, while a restarted animation would be near 0.
  // The tolerance of 0.05 covers the additional tick.
  expect([overlay.node.opacity, animationSeconds()]).toEqual([255, expect.closeTo(0.6, 1)]);
  effects.showPropSlowAnim(false);
  battle.runSeconds(0.25);
  expect(overlay.node.active).toBe(false);
});

test('the overlay of a slowed hero plays its opening animation once, and then a loop', () => {
  const overlay = effects.skel_propSlow_player!;
  const played: string[] = [];
  overlay.onComplete((name) => played.push(name), overlay);
  effects.showPropSlowPlayerAnim(true);
  battle.runSeconds(3.1);
  // The listener logs finished runs, so 3.1 s hold the opening 'play2' and two complete rounds of
  // 'play'.
  expect(played).toEqual(['play2', 'play', 'play']);
});
