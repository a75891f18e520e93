/*
 * Tests what bosses have in common: parts with blood of their own, the pay and the victory at the
 * end, and slow motion across several bosses. `Probe` is a minimal boss that takes the place of
 * the ice boss in the table of bosses, so the normal course of a stage creates it. `openFight`
 * describes the stage in the configuration, starts the battle and steps on until a boss is
 * registered. Configuration, table and `GValue` are global, so they must be filled before the
 * world opens, and changes outlive a test.
 */
import { expect, test } from 'vitest';
import type { BossPart } from '../../../src/battle/boss/BossPart';
import { bosses } from '../../../src/battle/boss/bosses';
import { CEntityBoss } from '../../../src/battle/boss/CEntityBoss';
import { registeredBosses } from '../../../src/battle/boss/live';
import { CutKind, type EnemyEvents, HitKind } from '../../../src/battle/enemy/events';
import { E_CTag } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigMapBossData, ConfigMapBossIceData } from '../../../src/config/records/bosses';
import { addLevel, openWorld } from '../../support/battle';
import { addSpider } from './arena';

const HEAD_TAG = 1400;
const ARM_TAG = 1401;

/** A boss with a head and an arm. It dies with its head; the arm can die alone. */
class Probe extends CEntityBoss {
  head!: BossPart;
  arm!: BossPart;
  /**
   * Stands for a phase in which the head can't be hurt; the test switches it by hand.
   */
  shut = false;
  protected build(): void {
    this.radius_p = 70;
    // The head counts as dead at 10 blood, not at 0. `isProtected` is a function because its
    // answer changes during the fight.
    this.head = this.addPart(0, 100, { diesAt: 10, onDeath: () => this.die(), isProtected: () => this.shut });
    this.head.addHitCircle(this.parent, { radius: 50, tag: HEAD_TAG });
    // The arm has an empty `onDeath`, so its death doesn't start that of the boss.
    this.arm = this.addPart(1, 50, { onDeath: () => {} });
    this.arm.addHitCircle(this.parent, { radius: 30, tag: ARM_TAG, offset: { x: 150, y: 0 } });
    for (const part of [this.head, this.arm]) {
      part.addBloodNumber(this.parent, {});
      part.addHitEffects(this.parent);
    }
  }
  protected override enterFunc(): void {
    // There is no entry movement, so the boss reports itself ready straight away.
    this.reportReady();
  }
  protected updateFunc(): void {}
  grow(blood: number): BossPart {
    return this.addPart(2, blood, { onDeath: () => {} });
  }
  private die(): void {
    this.startDying();
    // The boss counts for the stage until 0.5 s after its death, and its node goes at 1 s. The
    // test relies on this order.
    this.after(0.5, () => this.leaveFamilyOrEndFight());
    this.after(1, () => this.removeSelf());
  }
}

function openFight(type: BossType, rows: number[], time: number[]) {
  // `bId` and `time` run in parallel: the boss of row `rows[i]` is due at `time[i]` seconds. The
  // same type is used for each.
  const row = { id: 40, type: rows.map(() => type), bId: rows, time };
  GConfig.addMapBossData(Object.assign(new ConfigMapBossData(), row));
  addLevel({ level: 2, bossList: [type] }, { boss: { x: 600, y: 700, oId: 40 } });
  const battle = openWorld();
  battle.start();
  const { world, step } = battle;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  // Walks up to 900 steps until the first boss is registered, so no test depends on the exact
  // moment. The 2 s after that let the boss come in.
  for (let i = 0; i < 900 && !registeredBosses().length; i++) step();
  battle.runSeconds(2);
  return battle;
}

test('knives, effects and aimed hits hurt only the boss part that they hit; the stage is won when the head dies', () => {
  // This must come before the world is opened, and it stays in place for the next test, which sets
  // it again.
  bosses[BossType.Ice] = Probe;
  const probe = { id: 1, type: BossType.Ice, die_enemys: '900*3', gold: 30 };
  GConfig.addMapBossIceData(Object.assign(new ConfigMapBossIceData(), probe));
  const { world, hud, popups, runSeconds } = openFight(BossType.Ice, [1], [0]);
  const boss = registeredBosses()[0] as Probe;
  const blood = () => [boss.head.blood, boss.arm.blood];
  const [head, arm] = boss.getListDWLasterTarget(boss.node.toWorld(), 0);

  boss.attack(CutKind.knife, 1, HEAD_TAG);
  boss.attack(CutKind.blade, 2, ARM_TAG);
  // The tag decides which part is hit: 100 − 1 for the head and 50 − 2 for the arm.
  expect(blood()).toEqual([99, 48]);
  arm!.node.events<EnemyEvents>().emit('hurt', HitKind.effect, [3]);
  arm!.node.events<EnemyEvents>().emit('hurt', HitKind.blade, [3]);
  head!.laserAttack!(4, 0);
  head!.hurt(HitKind.plain, [5]);
  // The head loses 4 and 5. The arm gets two events of 3 but loses only 3, so just one of the two
  // kinds counts there.
  expect(blood()).toEqual([90, 45]);

  boss.shut = true;
  boss.attack(CutKind.knife, 50, HEAD_TAG);
  boss.shut = false;
  boss.attack(CutKind.knife, 45, ARM_TAG);
  boss.attack(CutKind.knife, 45, ARM_TAG);
  // The hit of 50 on the shut head is lost. The first 45 uses up the arm, and the second can't
  // take its blood below 0.
  expect([...blood(), boss.isDead]).toEqual([90, 0, false]);
  expect(boss.getListDWLasterTarget(boss.node.toWorld(), 0)).toEqual([head]);
  // the dead arm still kills by touch
  expect(boss.list_collider.map(({ tag }) => tag)).toEqual([HEAD_TAG, ARM_TAG]);

  // 90 − 80 = 10 is exactly `diesAt`, so the head dies and takes the boss with it.
  boss.attack(CutKind.knife, 80, HEAD_TAG);
  expect([...blood(), boss.isDead, GValue.BossSpiderEnemyCount]).toEqual([10, 0, true, 1]);
  // slow motion stays possible, for the fight with what the boss throws out
  expect(world.touchAvaliable).toBe(true);
  const paid = hud.calls.filter(([name]) => name === 'playGoldFlyEffect').map(([, , gold]) => gold);
  expect(paid).toEqual([30]);
  runSeconds(0.6);
  expect(GValue.BossSpiderEnemyCount).toBe(0);
  runSeconds(2);
  expect([world.Enemys.length, popups.map(([name, win]) => [name, win])]).toEqual([0, [['PanelOver', true]]]);
});

test('a part of a boss has more blood if the hero has extra knife rings, and less after several losses of the stage', () => {
  bosses[BossType.Ice] = Probe;
  GConfig.addMapBossIceData(Object.assign(new ConfigMapBossIceData(), { id: 1, type: BossType.Ice }));
  openFight(BossType.Ice, [1], [0]);
  // The blood of a part is worked out when it is added, so the factors are set before `grow`: 100
  // × 1.3 × 0.7 = 91.
  Object.assign(GValue, { EdgeKnifeEnemyBloodFactor: 1.3, StageFailFinish: true, FailRatio: 0.7 });
  expect((registeredBosses()[0] as Probe).grow(100).blood).toBeCloseTo(91);
  Object.assign(GValue, { EdgeKnifeEnemyBloodFactor: 1, StageFailFinish: false });
});

test('lifting the finger slows the battle until the last boss of the stage, and all that it throws out, are dead', () => {
  addSpider(1);
  addSpider(2, { die_boss: '7*3' });
  addSpider(3);
  const { world, runSeconds } = openFight(BossType.Spider, [1, 2], [0, 8]);
  const liftingSlows = () => {
    // Lifts the finger, reads the ratio and puts the finger back, so that the battle runs on at
    // full speed between the checks.
    world.setTouching(false);
    const isSlow = GValue.PauseSlowRatio < 1;
    world.setTouching(true);
    return isSlow;
  };
  const kill = () => registeredBosses()[0]!.attack(CutKind.knife, 1000, E_CTag.Boss_SpiderBody);

  expect(liftingSlows()).toBe(true);
  kill();
  // The death ends the slowness at once, but another boss is still due, so lifting the finger must
  // slow the battle again.
  expect([GValue.PauseSlowRatio, liftingSlows()]).toEqual([1, true]);
  runSeconds(3);
  // Nothing is registered now, as the second boss is due only at 8 s. The 6 s that follow take the
  // fight past that time.
  expect([registeredBosses().length, liftingSlows()]).toEqual([0, true]);
  runSeconds(6);
  // The second boss throws out a young one as it dies. Slow motion may end only after both are
  // dead, so each round expects exactly one boss.
  for (const _boss of ['last', 'young']) {
    expect([registeredBosses().length, liftingSlows()]).toEqual([1, true]);
    kill();
    runSeconds(3);
  }
  expect(liftingSlows()).toBe(false);
});
