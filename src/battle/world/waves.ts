/** The supply of enemies: groups that keep coming whether or not the map scrolls, and waves for which it stands still. */
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import type { MapEnemyOutData, MapPauseData } from '../../config/mapRecords';
import { type ConfigPauseData, ContinueEnemyData } from '../../config/records/stages';
import type { Rect, Vec2 } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityWorld } from './CEntityWorld';

/** Where continuous groups appear, as offsets from the view's centre along the edge ahead. */
const AHEAD: Rect = { x: -420, y: -350, width: 840, height: 1500 };
/** What is cut off an area on the side of its anchor. */
const MARGIN = 100;

/** One side from which groups of a wave come, each so many seconds after the one before. */
interface Side {
  side: number;
  row: ConfigPauseData;
  next: number;
  time: number;
}
interface PauseWave {
  sides: Side[];
  /** Its announcement has ended. */
  mayCome: boolean;
  /** Groups are still to come. */
  comes: boolean;
}

export class Waves {
  private readonly groups: ContinueEnemyData[] = [];
  private wave: PauseWave | null = null;
  /** Live enemies of the wave. */
  private readonly members = new Set<EntityEnemy>();
  /** Finished waves; the boss encounter counts as one. */
  private finished = 0;

  constructor(private readonly world: CEntityWorld) {}

  /** A wave holds the map. */
  get waiting(): boolean {
    return this.wave !== null;
  }
  /** Groups are still to come, whether or not the map scrolls. */
  get coming(): boolean {
    return this.groups.length > 0;
  }
  /** No group and no wave is left. */
  get over(): boolean {
    return this.groups.length === 0 && !this.wave && this.world.mapMgr.pauseArr.length === 0;
  }

  /** `point`: the waves of a pause point, or those of the boss encounter. */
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

  /** The announcement of the wave has ended. */
  release(): void {
    if (this.wave) this.wave.mayCome = true;
  }

  /** One step of `dt` battle seconds. */
  update(dt: number): void {
    const { mapMgr: map, player } = this.world;
    if (player.isDead) return;
    map.checkAreaEnemy();
    map.checkWaveEnemys();
    this.sendWave(dt);
    // a group may have made no enemy at all; then nobody's death would end the wave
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

  /** The map moves on once all groups have come and all their enemies are gone. */
  checkPauseEnemyEmpty(): void {
    if (!this.wave || this.wave.comes || this.members.size > 0) return;
    this.world.mapMgr.setMapStop(false);
    this.finish();
  }

  /** A wave is over, or the boss encounter, which counts as one: ticks the next mark of the progress bar. */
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

  /** Fills an area of the map at once, without the strip at its anchor's side. */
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

/** Start and length of an area along one axis. */
function inside(at: number, length: number, anchor: number): Vec2 {
  const start = at - length * anchor;
  if (anchor < 0.05) return { x: start + MARGIN, y: length - MARGIN };
  return { x: start, y: anchor > 0.95 ? length - MARGIN : length };
}
