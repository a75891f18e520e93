/** Sends enemies into the battle: groups from spawners, and waves, for which the map stops until they are over. */
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import type { MapEnemyOutData, MapPauseData } from '../../config/mapRecords';
import { type ConfigPauseData, ContinueEnemyData } from '../../config/records/stages';
import type { Rect } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityWorld } from './CEntityWorld';

/** Range in which groups from spawners appear at the view's edge ahead, relative to the view's centre. */
const SPAWN_RANGE: Rect = { x: -420, y: -350, width: 840, height: 1500 };
/** Width of the strip without enemies, on the side of an area where its anchor is. */
const EMPTY_STRIP = 100;

/** The groups of a wave that come from the same side of the view. */
interface Side {
  /** 1 top, 2 bottom, 3 left, 4 right. */
  side: number;
  row: ConfigPauseData;
  nextGroup: number;
  secondsSinceGroup: number;
}
interface PauseWave {
  sides: Side[];
  /** False while the wave is still being announced. */
  isAnnounced: boolean;
  hasGroupsLeft: boolean;
}

export class Waves {
  private readonly spawners: ContinueEnemyData[] = [];
  private wave: PauseWave | null = null;
  /** Live enemies of the wave. */
  private readonly waveEnemies = new Set<EntityEnemy>();
  /** Number of finished waves. The boss fight counts as one. */
  private finishedWaves = 0;

  constructor(private readonly world: CEntityWorld) {}

  /** Whether a wave is running, for which the map has stopped. */
  get isWaveRunning(): boolean {
    return this.wave !== null;
  }
  /** Whether a spawner has groups that are still to come. */
  get hasSpawner(): boolean {
    return this.spawners.length > 0;
  }
  /** Whether no group and no wave is left. */
  get isOver(): boolean {
    return this.spawners.length === 0 && !this.wave && this.world.mapMgr.pauseArr.length === 0;
  }

  /** Starts the wave of a pause point or of the boss fight. Before the end of its announcement, no enemies come. */
  beginWave(point: MapPauseData, isAnnounced: boolean): void {
    const sides = point.dir.flatMap((side, i): Side[] => {
      const row = GConfig.getPauseData(point.oId[i]!);
      if (!row) KVTools.error('no wave row', point.oId[i]);
      else if (row.duration.length !== row.enemyArr.length)
        KVTools.error(`wave row ${row.id}: ${row.duration.length} waits for ${row.enemyArr.length} groups`);
      return row ? [{ side, row, nextGroup: 0, secondsSinceGroup: 0 }] : [];
    });
    this.wave = { sides, isAnnounced, hasGroupsLeft: true };
  }

  /** Called when the announcement of the wave has ended. */
  endAnnouncement(): void {
    if (this.wave) this.wave.isAnnounced = true;
  }

  update(dt: number): void {
    const { mapMgr: map, player } = this.world;
    if (player.isDead) return;

    map.checkAreaEnemy();
    map.checkWaveEnemys();

    this.sendWaveGroups(dt);
    // usually a wave ends with the death of its last enemy, but perhaps no enemy could be created
    if (!this.world.encounter.isRunning) this.checkPauseEnemyEmpty();

    this.sendSpawnerGroups(dt);
    this.startSpawner(map.checkContinuumEnemy());
    this.fillArea(map.checkEnemyOut());
  }

  private sendWaveGroups(dt: number): void {
    const { wave, world } = this;
    if (!wave?.isAnnounced) return;

    wave.hasGroupsLeft = false;
    for (const side of wave.sides) {
      side.secondsSinceGroup += dt;
      const group = side.row.enemyArr[side.nextGroup];
      if (!group) continue;

      wave.hasGroupsLeft = true;
      const delay = side.row.duration[side.nextGroup] ?? 0;
      if (delay > side.secondsSinceGroup) continue;

      side.nextGroup++;
      side.secondsSinceGroup = 0;
      for (const { x: id, y: count } of group) {
        for (const enemy of world.addEntitySys.addPauseEnemy(id, count, side.side, side.row.size)) {
          world.addEnemy(enemy);
          this.waveEnemies.add(enemy);
        }
      }
    }
  }

  /** If all groups of the wave have come and all their enemies are gone, the wave ends and the map moves on. */
  checkPauseEnemyEmpty(): void {
    if (!this.wave || this.wave.hasGroupsLeft || this.waveEnemies.size > 0) return;
    this.world.mapMgr.setMapStop(false);
    this.finishWave();
  }

  /** Called when a wave or the boss fight is over: marks it as finished on the progress bar. */
  finishWave(): void {
    this.wave = null;
    this.finishedWaves++;
    this.world.gameUI.pauseEnemyFinish(this.finishedWaves);
  }

  removeEnemy(enemy: EntityEnemy): void {
    this.waveEnemies.delete(enemy);
    this.checkPauseEnemyEmpty();
  }

  private sendSpawnerGroups(dt: number): void {
    for (const spawner of [...this.spawners]) {
      spawner.time += dt;
      if (spawner.time < spawner.duration) continue;

      spawner.time = 0;
      const nextGroup = spawner.enemy.shift()!;
      if (spawner.enemy.length === 0) KVTools.arrRemove(this.spawners, spawner);
      this.world.addEnemys(this.world.addEntitySys.addContinueEnemys(nextGroup, spawner.rect));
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
    const groups = row.enemy.split('#');
    this.spawners.push(Object.assign(new ContinueEnemyData(), { id, duration, enemy: groups, rect: SPAWN_RANGE }));
  }

  /** Fills an area of the map with enemies, except for a strip on the side of its anchor. */
  private fillArea(area: MapEnemyOutData | null): void {
    if (!area) return;
    const row = GConfig.getEnemyOutData(area.oId);
    if (!row) {
      KVTools.error('no row for an area of enemies', area.id, area.oId);
      return;
    }

    const horizontal = filledPart(area.x, area.wt, area.ax);
    const vertical = filledPart(area.y, area.ht, area.ay);
    const rect = { x: horizontal.start, width: horizontal.length, y: vertical.start, height: vertical.length };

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

/** The part of an area that gets enemies, along one axis. `at` is the position of the area's anchor. */
function filledPart(at: number, length: number, anchor: number): { start: number; length: number } {
  const start = at - length * anchor;
  if (anchor < 0.05) return { start: start + EMPTY_STRIP, length: length - EMPTY_STRIP };
  if (anchor > 0.95) return { start, length: length - EMPTY_STRIP };
  return { start, length };
}
