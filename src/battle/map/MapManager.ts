/** The stage's map: built from its record, scrolled along its way points, and asked each tick what has come into view. */
import { Enum_Audio } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { preLoadMap } from '../../config/files';
import { GConfig } from '../../config/GConfig';
import type {
  MapAreaEnemyData,
  MapBlockData,
  MapBossData,
  MapData,
  MapEnemyOutData,
  MapPauseData,
  MapWallData,
} from '../../config/mapRecords';
import type { ConfigLevelData } from '../../config/records/stages';
import { act, Component, Node, type Prefab, type Rect, type Skeleton, Sprite, type Vec2 } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { Life } from '../enemy/Life';
import type { EntityAddSys } from '../spawn/EntityAddSys';
import { insist } from '../world/insist';
import { CEntityWall, wallPrefab, wallPrefabs } from './CEntityWall';
import { BLOCK_PREFAB, EntityBlock } from './EntityBlock';
import { Direction, directionOf, headings, measureRoute, type Route } from './path';
import { RescueWave } from './rescueWave';

/** By how much the speed changes in a tick, in map units a second. */
const ACCELERATION = 5;
/** A trigger fires this near the view's centre, in view units. */
const REACH = 15;
const PARKED = -10000;

/** Where the end stone's glow stands from the stone, and how it is turned. */
const glow: Readonly<Record<number, { x: number; y: number; rotation: number }>> = {
  [Direction.Up]: { x: 0, y: 20, rotation: 0 },
  [Direction.Down]: { x: 0, y: -20, rotation: 180 },
  [Direction.Left]: { x: -20, y: 0, rotation: -90 },
  [Direction.Right]: { x: 20, y: 0, rotation: 90 },
};

interface Sleeper {
  enemy: EntityEnemy;
  /** One that was killed in its sleep no longer lives it. */
  life: Life;
  wakeAt: Vec2;
}

export class MapManager extends Component {
  // nodes of the scene
  mapBottom!: Node;
  /** Its position turns a place on the map into one of the battle layer. */
  mapTop!: Node;
  bgShield!: Node;
  /** Does not scroll. */
  effectNode!: Node;
  skel_stone!: Skeleton;

  /** Everything that the map needs has been loaded. */
  loadOver = false;
  curDirTag = Direction.None;
  /** The scroll is stopping or stands, for a wave or a boss. */
  mapStop = false;
  /** No further trigger stops the map. */
  mapOver = false;
  totalDistance = 0;
  /** Marks on the progress bar: x the distance along the way, y 0 for a wave, 1 for the boss. */
  pauseDis: Vec2[] = [];
  /** Pause points still to come. */
  pauseArr: MapPauseData[] = [];
  /** Unset when the encounter has ended. */
  bossData: MapBossData | null = null;
  bossPause: MapPauseData | null = null;
  blockArr: EntityBlock[] = [];
  /** The blocks' rectangles in map units, in the same order. */
  blockRectArr: Rect[] = [];

  private level!: ConfigLevelData;
  private data!: MapData;
  private addSys!: EntityAddSys;
  private onMapReady: () => void = () => {};
  private readonly prefabs = new Map<string, Prefab>();

  private scrolls = false;
  /** Map units a second: now, and the aim on this leg. */
  private speed = 0;
  private legSpeed = 0;
  /** Way points still to reach. */
  private way: Vec2[] = [];
  private leg = 0;
  /** The way point ahead, and the unit vector of the view's travel towards it, both in view units. */
  private goal: Vec2 = { x: 0, y: 0 };
  private heading: Vec2 = { x: 0, y: 0 };
  private route!: Route;
  private distance = 0;

  private enemyOut: MapEnemyOutData[] = [];
  private spawners: MapEnemyOutData[] = [];
  private sleepers: Sleeper[][] = [];
  private rescueWave: RescueWave | null = null;
  private endStone: Node | null = null;
  private onBurst: (() => void) | null = null;

  override onLoad(): void {
    KVTools.loadSkel('images/skel/skel_pass_bomb', this.skel_stone);
    this.skel_stone.onComplete(this.stonePlayed, this);
  }

  /** Loads what the stage needs, one after another. `onFailed`: something can never be had. */
  init(level: ConfigLevelData, addSys: EntityAddSys, onMapReady: () => void, onFailed: () => void): void {
    this.level = level;
    this.addSys = addSys;
    this.onMapReady = onMapReady;
    if (GValue.EntityWorld.isGoldLevel) this.addGoldRim();
    const prefab = (path: string) => (next: () => void) =>
      insist(
        'prefab',
        path,
        (loaded) => {
          this.prefabs.set(path, loaded);
          next();
        },
        onFailed,
      );
    const steps: ((next: () => void) => void)[] = [
      (next) =>
        insist(
          'atlas',
          `images/game/package_wall${level.bgId}`,
          (atlas) => {
            GValue.Atlas_Wall = atlas;
            next();
          },
          onFailed,
        ),
      ...[...wallPrefabs, BLOCK_PREFAB].map(prefab),
      (next) => {
        const take = (map: MapData) => (this.take(map) ? next() : onFailed());
        const known = GConfig.MapDict[level.level];
        if (known) take(known);
        else preLoadMap(level.level, take, onFailed);
      },
    ];
    const run = (step: number) => {
      if (!this.isValid) return;
      if (step < steps.length) steps[step]!(() => run(step + 1));
      else this.loadOver = true;
    };
    run(0);
  }

  /** The shining frame around a gold stage. */
  private addGoldRim(): void {
    const rim = new Node('goldRim');
    const [width, height] = [
      GValue.Size_View.width / GValue.MapScale + 4,
      GValue.Size_View.height / GValue.MapScale + 4,
    ];
    Object.assign(rim, { x: width / 2, y: height / 2, scaleX: width / 720, scaleY: height / 1280 });
    this.effectNode.add(rim, 1);
    GFunc.create_skel(rim, 'skel_goldlv_rim', 'play', true);
  }

  /** False for a map that cannot be played. */
  private take(map: MapData): boolean {
    const stands = map.vL.some(({ x, y }, i) => i > 0 && x === map.vL[i - 1]!.x && y === map.vL[i - 1]!.y);
    if (map.vL.length < 2 || stands) {
      KVTools.error(`map ${this.level.level}: the way needs two or more points that differ`);
      return false;
    }
    this.data = map;
    this.enemyOut = [...map.eL];
    this.spawners = [...map.cL];
    this.pauseArr = [...map.pL];
    this.bossData = map.boss;
    this.bossPause = map.bP;
    return true;
  }

  /** Builds the stage and stands the view at its start. */
  createMap(): void {
    const { data, level } = this;
    const ground = this.addSys.mapBg.getOrAdd(Sprite);
    ground.sizeMode = 'fixed';
    ground.draw = 'tiled';
    ground.frame = GValue.Atlas_Wall?.frame(`bg${level.bgId}`) ?? null;
    Object.assign(this.addSys.mapBg, { width: data.bgW, height: data.bgH });

    for (const block of data.bL) this.createBlock(block);
    for (const wall of data.wL) this.createWall(wall);
    for (const group of data.aL) this.createSleepers(group);
    if (data.wE > 0) this.rescueWave = new RescueWave(data.wE, data.vL[0]!, this.addSys);
    for (const image of data.iL) {
      const node = new Node(`${image.id}`);
      node.getOrAdd(Sprite).frame = GValue.Atlas_Wall?.frame(`${image.id}`) ?? null;
      Object.assign(node, { x: image.x, y: image.y, scaleX: image.sx, scaleY: image.sy, rotation: image.rt });
      this.addSys.mapWall.add(node, 11);
    }
    Object.assign(this.skel_stone.node, { active: true, x: PARKED, y: PARKED, z: 999 });

    const { ViewCenter: centre, MapScale: scale } = GValue;
    const half = { x: centre.x / scale, y: centre.y / scale };
    this.route = measureRoute(data.vL, this.pauseArr, this.bossData, half);
    this.totalDistance = this.route.length;
    this.pauseDis = this.route.marks;
    this.standAtStart(half);
    this.onMapReady();
  }

  private createBlock(record: MapBlockData): void {
    const node = this.prefabs.get(BLOCK_PREFAB)!.instantiate();
    Object.assign(node, { x: record.x, y: record.y });
    const block = node.get(EntityBlock)!;
    block.init(record, this.level.bgId);
    this.addSys.mapWall.add(node);
    this.blockArr.push(block);
    this.blockRectArr.push({
      x: record.x + block.colNode.x - block.width / 2,
      y: record.y + block.colNode.y - block.height / 2,
      width: block.width,
      height: block.height,
    });
  }

  private createWall(record: MapWallData): void {
    const path = wallPrefab(record);
    if (!path) {
      KVTools.error('墙壁tag错误', record);
      return;
    }
    const node = this.prefabs.get(path)!.instantiate();
    node.get(CEntityWall)!.init(record, this.level.bgId);
    this.addSys.mapWall.add(node, record.dr === 4 || record.dr === 5 ? 1 : 0);
    if (record.dr < 4 && record.ty === 2) this.endStone = node;
  }

  private createSleepers(group: MapAreaEnemyData): void {
    const row = GConfig.getMapAreaEnemyData(group.oId);
    if (!row) {
      KVTools.error(`地图区域怪无该配置:${group.id}`, group.oId);
      return;
    }
    const sleepers: Sleeper[] = [];
    for (const { id, pos, rotate, awakePos } of row.enemys) {
      const enemy = this.addSys.addSleepEnemys(id, { x: group.x + pos.x, y: group.y + pos.y }, rotate);
      const wakeAt = { x: group.x + awakePos.x, y: group.y + awakePos.y };
      if (enemy) sleepers.push({ enemy, life: enemy.alive, wakeAt });
    }
    this.sleepers.push(sleepers);
  }

  /** The first way point at the middle of the view's edge behind the direction of travel. */
  private standAtStart(half: Vec2): void {
    const { MapScale: scale } = GValue;
    const start = this.data.vL[0]!;
    this.way = this.data.vL.slice(1);
    this.goal = { x: start.x * scale, y: start.y * scale };
    this.beginLeg();
    const ahead = headings[this.curDirTag]!;
    const straight = this.curDirTag <= Direction.Right;
    const edge = straight ? { x: half.x * (1 - ahead.x), y: half.y * (1 - ahead.y) } : { x: 0, y: 0 };
    for (const layer of [this.mapBottom, this.mapTop])
      Object.assign(layer, { x: edge.x - start.x, y: edge.y - start.y });
    this.mapTop.opacity = 0;
  }

  private beginLeg(): void {
    const next = this.way[0];
    if (!next) {
      this.mapOver = true;
      this.heading = { x: 0, y: 0 };
      return;
    }
    const goal = { x: next.x * GValue.MapScale, y: next.y * GValue.MapScale };
    const way = { x: goal.x - this.goal.x, y: goal.y - this.goal.y };
    const length = Math.hypot(way.x, way.y);
    this.goal = goal;
    this.heading = { x: way.x / length, y: way.y / length };
    this.curDirTag = directionOf(way);
    if (this.way.length === 1) this.lightEndStone();
  }

  private lightEndStone(): void {
    const stone = this.endStone;
    if (!stone) {
      KVTools.error(`map ${this.level.level} has no end stone`);
      return;
    }
    const { x, y, rotation } = glow[this.curDirTag] ?? { x: 0, y: 0, rotation: 0 };
    Object.assign(this.skel_stone.node, { x: stone.x + x, y: stone.y + y, rotation });
    this.skel_stone.play('light', true);
  }

  /** The scroll begins, from rest. */
  startGame(): void {
    this.bgShield.scaleX = this.bgShield.scaleY = 1 / GValue.MapScale;
    this.setSpeed();
    this.scrolls = true;
  }

  private setSpeed(): void {
    const level = this.curDirTag === Direction.Left || this.curDirTag === Direction.Right;
    this.legSpeed = level ? this.level.mapSpeedH : this.level.mapSpeedV;
    if (this.curDirTag > Direction.Right) KVTools.error('地图方向错误', this.heading);
  }

  /** The map fades in under the hero. */
  playEnterAct(): void {
    this.mapTop.run(act.fadeTo(5 * GConfig.actionFrameTime, 255));
  }

  /** One scroll step of `dt` battle seconds. The speed changes by the tick, whatever `dt` is. */
  updateMap(dt: number): void {
    if (!this.scrolls || (this.heading.x === 0 && this.heading.y === 0)) return;
    this.speed = this.mapStop
      ? Math.max(0, this.speed - ACCELERATION)
      : Math.min(this.legSpeed, this.speed + ACCELERATION);
    if (this.speed === 0) return;

    const over = this.overshoot();
    if (over) {
      // the layers carry on by as much as they went too far, in view units
      this.scroll(over.x, over.y);
      this.way.shift();
      this.leg++;
      this.beginLeg();
      this.setSpeed();
    } else this.scroll(-this.heading.x * this.speed * dt, -this.heading.y * this.speed * dt);
    GValue.EntityWorld.gameUI.refreshDisPro(this.distance / this.totalDistance);
  }

  private scroll(x: number, y: number): void {
    const at = { x: this.mapBottom.x + x, y: this.mapBottom.y + y };
    Object.assign(this.mapBottom, at);
    Object.assign(this.mapTop, at);
    this.distance += Math.hypot(x, y);
  }

  /** From the view's centre to the way point ahead once the view has reached it, else null. */
  private overshoot(): Vec2 | null {
    const origin = this.mapBottom.toWorld();
    const o = {
      x: origin.x + this.goal.x - GValue.ViewCenter.x,
      y: origin.y + this.goal.y - GValue.ViewCenter.y,
    };
    const ahead = headings[this.curDirTag]!;
    return o.x * ahead.x <= 0 && o.y * ahead.y <= 0 ? o : null;
  }

  /** The scroll glides to a stop, or takes up speed again. */
  setMapStop(stop: boolean): void {
    this.mapStop = stop;
  }

  /** The next pause point, once the view has reached it. */
  checkMapPause(): MapPauseData | null {
    const point = this.pauseArr[0];
    if (!point || !this.reached(point, this.route.pauseLegs[0]!)) return null;
    this.pauseArr.shift();
    this.route.pauseLegs.shift();
    if (this.pauseArr.length === 0 && !this.bossData) this.mapOver = true;
    return point;
  }

  /** The boss point, once the view has reached it, until the encounter has ended. */
  checkBoss(): MapBossData | null {
    if (!this.bossData || !this.reached(this.bossData, this.route.bossLeg)) return null;
    this.mapOver = true;
    return this.bossData;
  }

  /** A long tick may carry the view past a point: then it counts as reached, too. */
  private reached(point: Vec2, leg: number): boolean {
    const at = this.mapTop.toWorld(point);
    const { ViewCenter: centre } = GValue;
    const near = Math.abs(at.x - centre.x) <= REACH && Math.abs(at.y - centre.y) <= REACH;
    if (near || leg < this.leg) return true;
    return leg === this.leg && (at.x - centre.x) * this.heading.x + (at.y - centre.y) * this.heading.y < 0;
  }

  /** The next area that spawns at once, when its point has come into view. */
  checkEnemyOut(): MapEnemyOutData | null {
    return this.takeSeen(this.enemyOut);
  }

  /** The next spawner of a continuous wave, when its point has come into view. */
  checkContinuumEnemy(): MapEnemyOutData | null {
    return this.takeSeen(this.spawners);
  }

  private takeSeen<T extends Vec2>(points: T[]): T | null {
    const point = points[0];
    return point && KVTools.isInSreen(this.mapTop.toWorld(point)) ? points.shift()! : null;
  }

  /** Takes away the enemies of a rescue wave that the view has left behind. */
  checkWaveEnemys(): void {
    this.rescueWave?.check(this.mapTop.y);
  }

  /** Wakes those of the first sleeping group whose wake points have come into view. */
  checkAreaEnemy(): void {
    const group = this.sleepers[0];
    if (!group) return;
    const world = GValue.EntityWorld;
    const origin = this.mapTop.toWorld();
    const asleep = group.filter(({ enemy, life, wakeAt }) => {
      if (life.ended) return false;
      // these points alone are not scaled with the map
      if (!KVTools.isInSreen({ x: origin.x + wakeAt.x, y: origin.y + wakeAt.y })) return true;
      enemy.awake(world.player);
      world.addEnemy(enemy);
      return false;
    });
    if (asleep.length > 0) this.sleepers[0] = asleep;
    else this.sleepers.shift();
  }

  /** The end stone bursts and frees the way. */
  playMapEndStoneAct(done: () => void): void {
    this.onBurst = done;
    this.skel_stone.play(`play${this.level.bgId}`);
    if (this.endStone) this.endStone.active = false;
    GAudio.playSound(Enum_Audio.stoneBomb);
  }

  private stonePlayed(animation: string): void {
    if (animation === 'idle' || animation === 'light') return;
    this.skel_stone.play('idle', true);
    const done = this.onBurst;
    this.onBurst = null;
    done?.();
  }
}
