/** Replaces a boss, a second weapon and an ally by new ones, each by changing a single entry of a list. */
import { afterAll, expect, test } from 'vitest';
import { type AllyRow, allyKinds } from '../../src/battle/ally/allies';
import { type AllyLook, CEntityAlly } from '../../src/battle/ally/CEntityAlly';
import type { BossPart } from '../../src/battle/boss/BossPart';
import { bosses } from '../../src/battle/boss/bosses';
import { CEntityBoss } from '../../src/battle/boss/CEntityBoss';
import { registeredBosses } from '../../src/battle/boss/live';
import { PlayerDWNormalBase } from '../../src/battle/deputy/PlayerDWNormalBase';
import { weaponClasses } from '../../src/battle/deputy/weapons';
import { Direction } from '../../src/battle/map/path';
import { BossType, DWType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { ConfigMapBossData, ConfigMapBossScorpionData } from '../../src/config/records/bosses';
import { Node } from '../../src/engine';
import { addLevel, openWorld } from '../support/battle';
import { addUpgradeRow } from './deputy/weapons';

class Blob extends CEntityBoss {
  declare bodyPart: BossPart;
  protected build(): void {
    // The boss has a single part, so the death of that part is the death of the boss.
    this.bodyPart = this.addPart(0, 20, { onDeath: () => this.die() });
    this.bodyPart.addHitCircle(this.parent, { radius: 60, tag: 1600 });
  }
  protected override enterFunc(): void {
    // Reporting at once means that this boss plays no entrance before the fight.
    this.reportReady();
  }
  protected updateFunc(dt: number): void {
    this.move?.step(dt);
  }
  private die(): void {
    this.startDying();
    this.removeSelf();
  }
}

class Broom extends PlayerDWNormalBase {
  /**
   * Taking the parameter list from the base class keeps both signatures equal if that one changes.
   */
  override init(...args: Parameters<PlayerDWNormalBase['init']>): void {
    super.init(...args);
    this.initKnives();
  }
}

class Cat extends CEntityAlly {
  protected readonly look: AllyLook = {
    body: 'a',
    shadow: 'b',
    white: 'd',
    shotLayer: { layer: 'mapWall', z: 1 },
    framesUntilLeaving: 4,
    framesUntilTrail: 8,
  };
  /**
   * The ball hangs on the node of the shots and not on the cat itself, so the test can check that
   * it stays while the cat leaves and goes when the cat is gone.
   */
  readonly ball = new Node('ball');
  protected override comeIn(): void {
    this.flyIn(Direction.Right, 400);
    this.shotsNode.add(this.ball);
  }
}

const second = allyKinds[2];
// The list is shared by the whole module, so the original entry has to be put back.
afterAll(() => {
  allyKinds[2] = second;
});

test('a new second weapon kills a new boss, and the stage is won; a new ally moves around and leaves', () => {
  bosses[BossType.Scorpion] = Blob;
  weaponClasses[DWType.Saw] = Broom;
  // The spread keeps the other settings of this kind. `row` returns a fixed record, so no
  // configuration table has to be filled for the ally.
  allyKinds[2] = { ...second, row: () => ({ id: 1, speedMove: 200 }) as AllyRow, component: Cat };
  addUpgradeRow(DWType.Saw, { atk: 5 });
  const boss = { id: 1, type: BossType.Scorpion, in_time: 1, move_type: 3, speed_move: 300 };
  GConfig.addMapBossScorpionData(Object.assign(new ConfigMapBossScorpionData(), boss));
  // The stage refers to this record by `oId: 60`, and `bId` leads from here to the boss record
  // with the id 1.
  const encounter = { id: 60, type: [BossType.Scorpion], bId: [1], time: [0], pause: true, player: { x: 360, y: 300 } };
  GConfig.addMapBossData(Object.assign(new ConfigMapBossData(), encounter));
  addLevel({ level: 2, bossList: [BossType.Scorpion] }, { boss: { x: 600, y: 1500, oId: 60 } });

  const { world, hud, popups, step, runSeconds, start } = openWorld({ record: { cur_sub: DWType.Saw, friend: 1 } });
  // The key with `null` marks a callback to be held back. The loop below runs until the HUD has
  // put the real one there, and the test then decides when the boss card closes.
  hud.heldCallbacks.set('showBossTips', null);
  start();
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  // The hero's own ring is switched off, so that the second weapon has to do the damage.
  world.player.followPlayerOut.node.active = false;
  const cat = world.Friend2s.get(1)! as Cat;
  const places: number[] = [];
  for (let i = 0; i < 1200 && !hud.heldCallbacks.get('showBossTips'); i++) {
    step();
    places.push(Math.round(cat.node.toWorld().x));
  }
  // The ally must have moved beyond x = 600 at some point, although it ends at 150.
  expect(Math.max(...places)).toBeGreaterThan(600);
  // the ally stays at the position in the row of the boss fight until the boss card is closed
  expect([places.at(-1), cat.stopMove]).toEqual([150, true]);
  hud.heldCallbacks.get('showBossTips')!();
  expect(cat.stopMove).toBe(false);

  const [blob] = registeredBosses() as unknown as Blob[];
  for (let i = 0; i < 1200 && !blob!.isDead; i++) {
    // Boss and player have different parents, so the position goes through world coordinates. The
    // player is moved along in each tick, 60 units beside the boss, to keep the weapon in reach.
    const at = world.player.node.parent!.toLocal(blob!.node.toWorld());
    Object.assign(world.player.node, { x: at.x + 60, y: at.y });
    step();
  }
  expect([blob!.isDead, blob!.bodyPart.blood, registeredBosses()]).toEqual([true, 0, []]);
  runSeconds(1);
  // Further arguments of the popup are left out of the comparison.
  expect(popups.map(([name, win]) => [name, win])).toEqual([['PanelOver', true]]);

  cat.moveToPos({ x: 0, y: 0 });
  expect(cat.ball.isValid).toBe(true);
  runSeconds(1);
  expect([cat.isValid, cat.ball.isValid, world.Friend2s.size]).toEqual([false, false, 0]);
});
