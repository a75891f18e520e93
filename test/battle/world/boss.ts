/** A boss for tests: it enters in one second, stands still, and dies when a test calls `die`. */
import { bosses as kinds } from '../../../src/battle/boss/bosses';
import type { BossCallback, BossComponent, BossRow, Target } from '../../../src/battle/boss/kinds';
import { registerBoss, unregisterBoss } from '../../../src/battle/boss/live';
import { GValue } from '../../../src/common/GValue';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigMapBossData, ConfigMapBossIceData } from '../../../src/config/records/bosses';
import { Component } from '../../../src/engine';

export class TestBoss extends Component implements BossComponent {
  isDead = false;
  begun = 0;
  steps = 0;
  hits: unknown[][] = [];
  key = 0;
  radius = 0;
  reach = 0;
  row!: BossRow;

  init(moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    this.row = row;
    this.key = registerBoss(BossType.Ice, row.id, this);
    onCreated(this);
    if (moveIn) this.after(1, () => onReady(this));
  }
  updateGameLogic(): void {
    this.steps++;
  }
  setBossBegin(): void {
    this.begun++;
  }
  isPlayerDie = () => false;
  getListDWLasterTarget(): Target[] {
    return this.isDead ? [] : [this];
  }
  attack(...hit: unknown[]): void {
    this.hits.push(hit);
  }
  hurt(): void {}
  /** `seconds`: duration of the death animation, after which the boss is removed and calls `bossDropDW`. */
  die(seconds = 0): void {
    this.isDead = true;
    GValue.EntityWorld.bossDie(this.node);
    GValue.EntityWorld.after(seconds, () => {
      unregisterBoss(BossType.Ice, this.key);
      GValue.EntityWorld.bossDropDW({ x: 1, y: 2 });
    });
  }
}

/** Adds the table row of a boss fight. `time`: seconds until a boss comes. */
export function addEncounter(id: number, bosses: [id: number, time: number][], more: Partial<ConfigMapBossData> = {}) {
  kinds[BossType.Ice] = TestBoss;
  for (const row of [1, 2, 3]) {
    const ice = { id: row, type: BossType.Ice, target_pos: { x: 0, y: 100 * row }, clear: row === 3 };
    GConfig.addMapBossIceData(Object.assign(new ConfigMapBossIceData(), ice));
  }
  const lists = { type: bosses.map(() => BossType.Ice), bId: bosses.map(([id]) => id), time: bosses.map(([, t]) => t) };
  GConfig.addMapBossData(Object.assign(new ConfigMapBossData(), { id }, lists, more));
}
export const bosses = () => [...(GValue.DicBossEnemy.get(BossType.Ice)?.values() ?? [])] as unknown as TestBoss[];
