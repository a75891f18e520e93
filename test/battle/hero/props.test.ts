import { expect, it } from 'vitest';
import type { HeroEvents } from '../../../src/battle/hero/events';
import { HeroState, PropType } from '../../../src/common/Types';
import { f, openStage, props } from './stage';

const take = (hero: ReturnType<typeof openStage>['hero'], propId: PropType) =>
  hero.node.events<HeroEvents>().emit('prop', { propId } as never);

it('a strong prop works at once, and ends on the first tick after its timer is gone', () => {
  const { hero, world, step } = openStage();
  take(hero, PropType.Strong);
  expect([hero.stateCom.state, hero.curAttack]).toEqual([HeroState.StrongIII, 15]);
  expect(world.removeProp).toHaveBeenCalledTimes(1);
  step(30);
  expect(hero.curAttack).toBe(15);
  props.running.delete(PropType.Strong);
  step();
  expect([hero.stateCom.state, hero.curAttack]).toEqual([HeroState.Normal, 10]);
});

it('the slow prop only starts its timer and shows its caption for 12 frames', () => {
  const { hero, seconds } = openStage();
  take(hero, PropType.Slow);
  const captions = hero.node.child('blast')!;
  expect(captions.children.map(({ name }) => name)).toEqual(['prop_f_2', 'pa1_3']);
  expect([hero.stateCom.state, props.running.has(PropType.Slow)]).toEqual([HeroState.Normal, true]);
  seconds(12 * f + 1 / 60);
  expect(captions.children).toHaveLength(0);
});

it('the boost of the second weapon ends by itself', () => {
  const { hero, step } = openStage();
  take(hero, PropType.DWStrong);
  take(hero, PropType.Strong);
  expect(hero.stateCom.dwStrong).toBe(true);
  props.running.delete(PropType.DWStrong);
  step();
  expect([hero.stateCom.dwStrong, hero.stateCom.state]).toEqual([false, HeroState.StrongIII]);
});
