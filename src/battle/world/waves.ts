/** Sends enemies into the battle: groups from spawners, and waves, for which the map stops until they are over. */
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import type { MapEnemyOutData, MapPauseData } from '../../config/mapRecords';
import { type ConfigPauseData, ContinueEnemyData } from '../../config/records/stages';
import type { Rect, Vec2 } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityWorld } from './CEntityWorld';

/** Range in which groups from spawners appear at the view's edge ahead, relative to the view's centre. */
const AHEAD: Rect = { x: -420, y: -350, width: 840, height: 1500 };
/** Width of the strip without enemies, on the side of an area where its anchor is. */
const MARGIN = 100;

/** A side of the view from which groups of a wave come. `next`: index of the next group, `time`: seconds since the last. */
interface Side {
  side: number;
  row: ConfigPauseData;
  next: number;
  time: number;
}
interface PauseWave {
  sides: Side[];
  /** False while the wave is still being announced. */
  mayCome: boolean;
  /** Whether groups are still to come. */
  comes: boolean;
}

export class Waves {
  private readonly groups: ContinueEnemyData[] = [];
  private wave: PauseWave | null = null;
  /** Live enemies of the wave. */
  private readonly members = new Set<EntityEnemy>();
  /** Number of finished waves. The boss fight counts as one. */
  private finished = 0;

  constructor(private readonly world: CEntityWorld) {}

  /** Whether a wave is running, for which the map has stopped. */
  get waiting(): boolean {
    return this.wave !== null;
  }
  /** Whether a spawner has groups that are still to come. */
  get coming(): boolean {
    return this.groups.length > 0;
  }
  /** Whether no group and no wave is left. */
  get over(): boolean {
    return this.groups.length === 0 && !this.wave && this.world.mapMgr.pauseArr.length === 0;
  }

  /** Starts the wave of a pause point or of the boss fight. If `mayCome` is false, the enemies wait for `release`. */
  begin(point: MapPauseData, mayCome: boolean): void {
    const sides = point.dir.flatMap((side, i): Side[] => {
      const row = GConfig.getPauseData(point.oId[i]!);
      if (!row) KVTools.error('no wave row', point.oId[i]);
      else if (row.duration.length !== row.enemyArr.length)
        KVTools.error(`wave row ${row.id}: ${row.duration.length} waits for ${row.enemyArr.length} groups`);
      return row ? [{ side, row, next: 0, time: 0 }] : [];
    });
    this.wave = { sides, mayCome, comes: true };
  }

  /** Called when the announcement of the wave has ended. */
  release(): void {
    if (this.wave) this.wave.mayCome = true;
  }

  /** Called every tick. `dt`: seconds of battle time. */
  update(dt: number): void {
    const { mapMgr: map, player } = this.world;
    if (player.isDead) return;
    map.checkAreaEnemy();
    map.checkWaveEnemys();
    this.sendWave(dt);
    // usually a wave ends with the death of its last enemy, but perhaps no enemy could be created
    if (!this.world.encounter.running) this.checkPauseEnemyEmpty();
    this.sendGroups(dt);
    this.startSpawner(map.checkContinuumEnemy());
    this.fillArea(map.checkEnemyOut());
  }

  private sendWave(dt: number): void {
    const { wave, world } = this;
    if (!wave?.mayCome) return;
    wave.comes = false;
    for (const side of wave.sides) {
      side.time += dt;
      const group = side.row.enemyArr[side.next];
      if (!group) continue;
      wave.comes = true;
      if ((side.row.duration[side.next] ?? 0) > side.time) continue;
      side.next++;
      side.time = 0;
      for (const { x: id, y: count } of group)
        for (const enemy of world.addEntitySys.addPauseEnemy(id, count, side.side, side.row.size)) {
          world.addEnemy(enemy);
          this.members.add(enemy);
        }
    }
  }

  /** If all groups of the wave have come and all their enemies are gone, the wave ends and the map moves on. */
  checkPauseEnemyEmpty(): void {
    if (!this.wave || this.wave.comes || this.members.size > 0) return;
    this.world.mapMgr.setMapStop(false);
    this.finish();
  }

  /** Called when a wave or the boss fight is over: marks it as finished on the progress bar. */
  finish(): void {
    this.wave = null;
    this.finished++;
    this.world.gameUI.pauseEnemyFinish(this.finished);
  }

  remove(enemy: EntityEnemy): void {
    this.members.delete(enemy);
    this.checkPauseEnemyEmpty();
  }

  private sendGroups(dt: number): void {
    for (const group of [...this.groups]) {
      group.time += dt;
      if (group.time < group.duration) continue;
      group.time = 0;
      const next = group.enemy.shift()!;
      if (group.enemy.length === 0) KVTools.arrRemove(this.groups, group);
      this.world.addEnemys(this.world.addEntitySys.addContinueEnemys(next, group.rect));
    }
  }

  private startSpawner(point: MapEnemyOutData | null): void {
    if (!point) return;
    const row = GConfig.getEnemyConData(point.oId);
    if (!row) {
      KVTools.error('怪物表少配置', point.id);
      return;
    }
    const { id, duration } = row;
    const enemy = row.enemy.split('#');
    this.groups.push(Object.assign(new ContinueEnemyData(), { id, duration, enemy, rect: AHEAD }));
  }

  /** Fills an area of the map with enemies, except for a strip on the side of its anchor. */
  private fillArea(area: MapEnemyOutData | null): void {
    if (!area) return;
    const row = GConfig.getEnemyOutData(area.oId);
    if (!row) {
      KVTools.error('no row for an area of enemies', area.id, area.oId);
      return;
    }
    const across = inside(area.x, area.wt, area.ax);
    const up = inside(area.y, area.ht, area.ay);
    const rect = { x: across.x, width: across.y, y: up.x, height: up.y };
    for (const entry of row.param.split('#')) {
      const { x: id, y: count } = KVTools.stringToPoint(entry, '*');
      const monster = GConfig.getEnemyData(id);
      if (!monster) continue;
      const enemies = this.world.addEntitySys.AddEnemy(monster, count, rect);
      this.world.addEnemys(enemies);
      if (this.world.m_gameStart) for (const enemy of enemies) enemy.startGame();
    }
  }
}

/** Start and length of the part of an area that gets enemies, along one axis. */
function inside(at: number, length: number, anchor: number): Vec2 {
  const start = at - length * anchor;
  if (anchor < 0.05) return { x: start + MARGIN, y: length - MARGIN };
  return { x: start, y: anchor > 0.95 ? length - MARGIN : length };
}
