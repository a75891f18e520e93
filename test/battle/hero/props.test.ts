/*
 * Lets the hero pick up props in an opened stage and checks what takes effect at once, what waits
 * for a tick and what ends with the timer.
 */
import { expect, it } from 'vitest';
import type { HeroEvents } from '../../../src/battle/hero/events';
import { HeroState, PropType } from '../../../src/common/Types';
import { frameTime, openStage, type Stage } from './stage';

const takeProp = ({ world, hero }: Stage, kind: PropType) =>
  hero.node.events<HeroEvents>().emit('prop', world.addProp(kind));

it('a strong prop makes the hero strong at once, until the first tick after its timer has ended', () => {
  const stage = openStage();
  const { hero, world, step } = stage;
  takeProp(stage, PropType.Strong);
  // The attack of 10 times the StrongAtk of 1.5 that openStage sets gives 15, before a single tick
  // has run.
  expect([hero.stateCom.state, hero.curAttack]).toEqual([HeroState.StrongIII, 15]);
  expect(world.Props).toHaveLength(0);
  step(30);
  expect(hero.curAttack).toBe(15);
  // Removing the prop plays the part of its timer running out; the hero notices it in the next
  // tick, so a step has to follow.
  world.propMgr.removeProp(PropType.Strong);
  step();
  expect([hero.stateCom.state, hero.curAttack]).toEqual([HeroState.Normal, 10]);
});

it('the slow prop only starts its timer and shows its caption for 12 animation frames', () => {
  const stage = openStage();
  const { hero, world, seconds } = stage;
  takeProp(stage, PropType.Slow);
  const captions = hero.node.child('blast')!;
  expect(captions.children.map(({ name }) => name)).toEqual(['prop_f_2', 'pa1_3']);
  expect([hero.stateCom.state, world.propMgr.hasProp(PropType.Slow)]).toEqual([HeroState.Normal, true]);
  // The extra 1/60 second carries the clock past the twelfth frame, so rounding at the boundary
  // doesn't matter.
  seconds(12 * frameTime + 1 / 60);
  expect(captions.children).toHaveLength(0);
});

it('the boost of the second weapon ends with its prop, while the hero stays strong', () => {
  const stage = openStage();
  const { hero, world, step } = stage;
  takeProp(stage, PropType.DWStrong);
  takeProp(stage, PropType.Strong);
  expect(hero.stateCom.dwStrong).toBe(true);
  world.propMgr.removeProp(PropType.DWStrong);
  step();
  expect([hero.stateCom.dwStrong, hero.stateCom.state]).toEqual([false, HeroState.StrongIII]);
});
