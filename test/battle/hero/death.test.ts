/*
 * Lets the hero of a running battle die and checks what follows: the flags at once, the panels
 * after the death animation, and the return to the battle after a revive. The mock `isReviveAble`
 * decides whether a revive is offered, and `addPanelRevive` receives the two answers that the
 * tests then call themselves. `openRevivedStage` builds on `openStartedStage` and returns right
 * after the revive was accepted, so the times in the revive tests count from that moment.
 */
import { describe, expect, it } from 'vitest';
import type { HeroEvents } from '../../../src/battle/hero/events';
import { EnemyAttr, HeroState, PropType } from '../../../src/common/Types';
import { addEnemy, frameTime, openStage, type Stage } from './stage';

const openStartedStage = () => {
  const stage = openStage();
  stage.hero.startGame();
  stage.step(3);
  return stage;
};

describe('death', () => {
  it('a death counts once, and ends the drag and slow motion at once', () => {
    const { hero, world, step, setTouching } = openStartedStage();
    const events = hero.node.events<HeroEvents>();
    events.emit('dieByKnife', null as never);
    // The second event arrives without a step in between, so the first one must already have
    // marked the hero as dead.
    events.emit('dieByKnife', null as never);
    expect([world.dieCount, hero.touchAble, hero.followPlayerOut.node.active]).toEqual([1, false, false]);
    expect(setTouching).toHaveBeenLastCalledWith(true);
    // A lifted finger brings slow motion after half a second; a full second without it shows that
    // the death leaves no such delay running.
    step(60);
    expect(setTouching).toHaveBeenLastCalledWith(true);
  });

  it('without a revive the result of the lost stage opens once, after the death animation', () => {
    const { hero, addPanelOver, seconds } = openStartedStage();
    hero.die();
    seconds(11 * frameTime);
    expect([hero.uiNode.active, hero.skel_die.node.active, hero.shadow?.active]).toEqual([false, true, false]);
    expect(addPanelOver).not.toHaveBeenCalled();
    seconds(3);
    // Compares the whole list of calls, so a second opening would fail as well as a missing one.
    expect(addPanelOver.mock.calls).toEqual([[false]]);
    expect(hero.node.active).toBe(false);
  });

  it.each(['invincible', 'mechaInvicible'] as const)(
    'the hero does not die while %s is true, or after the end of the stage',
    (shield) => {
      const { hero, world } = openStartedStage();
      hero[shield] = true;
      hero.die();
      // The shield is taken off again, so that only the end of the stage can prevent the second
      // death.
      hero[shield] = false;
      world.m_gameOver = true;
      hero.die();
      expect(world.dieCount).toBe(0);
    },
  );
});

describe('revive', () => {
  /** Lets the hero die and accepts the offered revive. */
  const openRevivedStage = (prepare: (stage: Stage) => void = () => {}) => {
    const stage = openStartedStage();
    const { hero, isReviveAble, addPanelRevive, seconds } = stage;
    // Runs while the hero is still alive and before any further step, so the enemies are in place
    // when he dies.
    prepare(stage);
    isReviveAble.mockReturnValue(true);
    hero.die();
    // Long enough for the death animation to end and the offer to open; before that there is no
    // call to read the answers from.
    seconds(2);
    // The first argument refuses the revive, the second accepts it.
    const [, accept] = addPanelRevive.mock.calls[0]!;
    accept?.();
    return stage;
  };

  it('a revive hurts and pushes away the enemies around, then the battle goes on with a strong hero', () => {
    let pushed!: ReturnType<typeof addEnemy>;
    let entering!: ReturnType<typeof addEnemy>;
    let boss!: ReturnType<typeof addEnemy>;
    let far!: ReturnType<typeof addEnemy>;
    const { hero, world, seconds } = openRevivedStage(({ world }) => {
      // Distances from the hero at (360, 640): this enemy 200, the entering one 300, the boss 140
      // and the last one 390.1, which is just too far.
      pushed = addEnemy(world, { x: 560, y: 640 }, 20);
      entering = addEnemy(world, { x: 360, y: 940 }, 20, {
        hasAttribution: (attr: EnemyAttr) => attr === EnemyAttr.Enter,
      });
      boss = addEnemy(world, { x: 360, y: 500 }, 20, { isBoss: true });
      far = addEnemy(world, { x: 360 + 390.1, y: 640 }, 20);
    });
    // Accepting brings the hero back into view and lets him take touches, but he stays dead, and
    // so can't be killed again, until the enemies have been pushed away.
    expect([world.reviveCount, hero.isDead, hero.touchAble, hero.node.active]).toEqual([1, true, true, true]);

    seconds(8 * frameTime);
    for (const [enemy, times] of [
      [pushed, 1],
      [entering, 1],
      [boss, 0],
      [far, 0],
    ] as const)
      expect(enemy.hurtByPlayerRevive).toHaveBeenCalledTimes(times);
    expect(pushed.hurtByPlayerRevive).toHaveBeenCalledWith(50);

    seconds(0.37);
    // The push ends at 750, which is 390 from the hero's 360. The entering enemy is hurt but keeps
    // its place, and the boss is neither hurt nor moved.
    expect([pushed.node.x, entering.node.y, boss.node.y]).toEqual([expect.closeTo(750), 940, 500]);
    expect(hero.isDead).toBe(true);

    seconds(0.05);
    expect([hero.isDead, hero.stateCom.state]).toEqual([false, HeroState.StrongIII]);
    expect(world.propMgr.hasProp(PropType.Strong)).toBe(true);
  });

  it('after a revive without enemies in reach the battle goes on at once, and the hero blinks while invincible', () => {
    const { hero, seconds, step } = openRevivedStage();
    seconds(8 * frameTime);
    // With nobody to push, one step after the eighth frame is enough; with enemies around, the
    // hero is still dead at this point.
    step();
    expect([hero.isDead, hero.followPlayerOut.node.active]).toEqual([false, false]);

    seconds(7 * frameTime);
    expect(hero.followPlayerOut.node.active).toBe(true);

    const body = hero.skinSpr.node;
    // Collects whether the body is nearly transparent in each step. Two different values within a
    // second mean that it blinks.
    const seen = new Set<boolean>();
    for (let i = 0; i < 60; i++) {
      step();
      seen.add(body.opacity < 100);
    }
    expect(seen.size).toBe(2);

    // The hero is invincible for 5 s from the revive. Already gone are 8 + 7 animation frames and
    // the 60 steps, which make one second; 0.05 s is the margin before the end.
    seconds(5 - 15 * frameTime - 1 - 0.05);
    expect(hero.invincible).toBe(true);

    seconds(0.1);
    expect([hero.invincible, body.opacity]).toEqual([false, 255]);

    // Blinking that still ran would lower the opacity again within these steps.
    step(20);
    expect(body.opacity).toBe(255);
  });

  it('refusing the revive opens the result of the lost stage', () => {
    const { hero, isReviveAble, addPanelRevive, addPanelOver, seconds } = openStartedStage();
    isReviveAble.mockReturnValue(true);
    hero.die();
    seconds(2);
    addPanelRevive.mock.calls[0]![0]();
    expect(addPanelOver.mock.calls).toEqual([[false]]);
  });
});
