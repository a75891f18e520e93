/** Sends enemies into the battle: in waves, for which the map stops, in streams, and in groups that fill an area. */
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import type { MapEnemyOutData, MapPauseData } from '../../config/mapRecords';
import { type ConfigPauseData, ContinueEnemyData } from '../../config/records/stages';
import type { Rect } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityWorld } from './CEntityWorld';

/** Where a stream's enemies without a path appear, from the middle of the view's edge ahead: x, or y at a side edge. */
const SPAWN_RANGE: Rect = { x: -420, y: -350, width: 840, height: 1500 };
/** If an area's anchor, the point that triggers it, is at an edge, a strip this wide along that edge stays empty. */
const EMPTY_STRIP = 100;

/** Groups of a wave that come one after another. Enemies that follow no path come from the same edge of the view. */
interface GroupQueue {
  /** 1 top, 2 bottom, 3 left, 4 right. */
  edge: number;
  row: ConfigPauseData;
  nextGroup: number;
  secondsSinceGroup: number;
}
interface PauseWave {
  queues: GroupQueue[];
  isAnnouncementOver: boolean;
  hasGroupsLeft: boolean;
}

export class Waves {
  private readonly streams: ContinueEnemyData[] = [];
  private wave: PauseWave | null = null;
  private readonly liveWaveEnemies = new Set<EntityEnemy>();
  /** Number of finished waves, plus 1 when the boss fight is over. */
  private finishedWaves = 0;

  constructor(private readonly world: CEntityWorld) {}

  get isWaveRunning(): boolean {
    return this.wave !== null;
  }
  get hasStream(): boolean {
    return this.streams.length > 0;
  }
  /** Whether no stream and no wave is running, and no stop is ahead. */
  get isOver(): boolean {
    return this.streams.length === 0 && !this.wave && this.world.mapMgr.pauseArr.length === 0;
  }

  /** Starts a wave. With `waitsForAnnouncement`, its enemies come only after `endAnnouncement` is called. */
  beginWave(point: MapPauseData, { waitsForAnnouncement }: { waitsForAnnouncement: boolean }): void {
    const queues = point.dir.flatMap((edge, i): GroupQueue[] => {
      const row = GConfig.getPauseData(point.oId[i]!);
      if (!row) KVTools.error('no wave row', point.oId[i]);
      else if (row.duration.length !== row.enemyArr.length)
        KVTools.error(`wave row ${row.id}: ${row.duration.length} waits for ${row.enemyArr.length} groups`);
      return row ? [{ edge, row, nextGroup: 0, secondsSinceGroup: 0 }] : [];
    });
    this.wave = { queues, isAnnouncementOver: !waitsForAnnouncement, hasGroupsLeft: true };
  }

  endAnnouncement(): void {
    if (this.wave) this.wave.isAnnouncementOver = true;
  }

  update(dt: number): void {
    const { mapMgr: map, player } = this.world;
    if (player.isDead) return;

    map.checkAreaEnemy(); // wakes sleeping enemies that are due
    map.checkWaveEnemys(); // removes enemies of a rescue wave that the view has left behind

    this.sendWaveGroups(dt);
    // usually a wave ends when its last enemy is gone; this call ends other waves, such as one without any enemy
    const willBossFightEndWave = this.world.encounter.isRunning; // a wave may come together with a boss
    if (!willBossFightEndWave) this.checkPauseEnemyEmpty();

    // the map returns the trigger of each stream and of each area only once, when the trigger is in view
    this.sendStreamGroups(dt);
    this.startStream(map.checkContinuumEnemy());
    this.fillArea(map.checkEnemyOut());
  }

  /** Each queue of the wave sends its groups one after another, with a delay before each. */
  private sendWaveGroups(dt: number): void {
    const { wave, world } = this;
    if (!wave?.isAnnouncementOver) return;

    const unfinishedQueues = wave.queues.filter(({ row, nextGroup }) => nextGroup < row.enemyArr.length);
    wave.hasGroupsLeft = unfinishedQueues.length > 0;
    for (const queue of unfinishedQueues) {
      queue.secondsSinceGroup += dt;
      const delay = queue.row.duration[queue.nextGroup] ?? 0;
      if (delay > queue.secondsSinceGroup) continue;

      const group = queue.row.enemyArr[queue.nextGroup]!;
      queue.nextGroup++;
      queue.secondsSinceGroup = 0;
      for (const { x: id, y: count } of group) {
        for (const enemy of world.addEntitySys.addPauseEnemy(id, count, queue.edge, queue.row.size)) {
          world.addEnemy(enemy);
          this.liveWaveEnemies.add(enemy);
        }
      }
    }
  }

  /** If all groups of the wave have come and all their enemies are gone, the wave ends and the map may move on. */
  checkPauseEnemyEmpty(): void {
    if (!this.wave || this.wave.hasGroupsLeft || this.liveWaveEnemies.size > 0) return;
    this.world.mapMgr.setMapStop(false);
    this.finishWave();
  }

  /** Called when a wave or the boss fight is over. Shows the next mark on the progress bar, if any, as finished. */
  finishWave(): void {
    this.wave = null;
    this.finishedWaves++;
    this.world.gameUI.pauseEnemyFinish(this.finishedWaves);
  }

  onEnemyRemoved(enemy: EntityEnemy): void {
    this.liveWaveEnemies.delete(enemy);
    this.checkPauseEnemyEmpty();
  }

  private sendStreamGroups(dt: number): void {
    for (const stream of [...this.streams]) {
      stream.time += dt;
      if (stream.time < stream.duration) continue;

      stream.time = 0;
      const nextGroup = stream.enemy.shift()!;
      if (stream.enemy.length === 0) KVTools.arrRemove(this.streams, stream);
      this.world.addEnemys(this.world.addEntitySys.addContinueEnemys(nextGroup, stream.rect));
    }
  }

  private startStream(point: MapEnemyOutData | null): void {
    if (!point) return;
    const row = GConfig.getEnemyConData(point.oId);
    if (!row) {
      KVTools.error('怪物表少配置', point.id);
      return;
    }
    const { id, duration } = row;
    const groups = row.enemy.split('#');
    this.streams.push(Object.assign(new ContinueEnemyData(), { id, duration, enemy: groups, rect: SPAWN_RANGE }));
  }

  private fillArea(area: MapEnemyOutData | null): void {
    if (!area) return;
    const row = GConfig.getEnemyOutData(area.oId);
    if (!row) {
      KVTools.error('no row for an area of enemies', area.id, area.oId);
      return;
    }

    const { wt: width, ht: height, ax: anchorX, ay: anchorY } = area;
    const horizontal = filledPart(area.x, width, anchorX);
    const vertical = filledPart(area.y, height, anchorY);
    const rect = { x: horizontal.start, width: horizontal.length, y: vertical.start, height: vertical.length };

    for (const entry of row.param.split('#')) {
      const { x: id, y: count } = KVTools.stringToPoint(entry, '*');
      const monster = GConfig.getEnemyData(id);
      if (!monster) continue;

      const enemies = this.world.addEntitySys.AddEnemy(monster, count, rect);
      this.world.addEnemys(enemies);
      for (const enemy of enemies) enemy.startGame();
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
