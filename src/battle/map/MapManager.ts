/** The map of a stage: builds it, scrolls it along its path, and tells which points the view has reached. */
import { Enum_Audio } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addImage, addNode } from '../../common/widgets/parts';
import { OUT_OF_PLAY } from '../../config/collision';
import { preLoadMap } from '../../config/files';
import { GConfig } from '../../config/GConfig';
import type {
  MapBlockData,
  MapBossData,
  MapData,
  MapEnemyOutData,
  MapImageData,
  MapPauseData,
  MapWallData,
} from '../../config/mapRecords';
import type { ConfigLevelData } from '../../config/records/stages';
import {
  type Atlas,
  act,
  Component,
  type Node,
  type Prefab,
  type Rect,
  type Skeleton,
  Sprite,
  type Vec2,
} from '../../engine';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { isStraightWall, WallTag } from '../contact/limits';
import type { EntityAddSys } from '../spawn/EntityAddSys';
import { loadWithRetries } from '../world/insist';
import { CEntityWall, END_STONE, wallPrefabPath, wallPrefabPaths } from './CEntityWall';
import { BLOCK_PREFAB, EntityBlock } from './EntityBlock';
import { Direction, measureRoute, type Route } from './path';
import { RescueWave } from './rescueWave';
import { Scroll } from './Scroll';
import { Sleepers } from './Sleepers';

/** Loads something, and calls `loadNext` if that has worked. */
type LoadStep = (loadNext: () => void) => void;

/** The view has reached a stop or the boss point if its centre is this close, on each axis and in view units. */
const REACH = 15;

/** Offset of the glow from the end stone, and rotation of the glow, by the direction of the path's last part. */
const glowOffsets: Readonly<Record<number, { x: number; y: number; rotation: number }>> = {
  [Direction.Up]: { x: 0, y: 20, rotation: 0 },
  [Direction.Down]: { x: 0, y: -20, rotation: 180 },
  [Direction.Left]: { x: -20, y: 0, rotation: -90 },
  [Direction.Right]: { x: 20, y: 0, rotation: 90 },
};

export class MapManager extends Component {
  mapBottom!: Node;
  /** Layer that scrolls. Its position plus a point on the map is that point's position in the battle layer. */
  mapTop!: Node;
  bgShield!: Node;
  /** Layer for effects that don't scroll with the map. */
  effectNode!: Node;
  skel_stone!: Skeleton;

  /** Whether `init` has loaded the map, so that `createMap` can build it. */
  loadOver = false;
  curDirTag = Direction.None;
  /** If true, the map slows down and then stands still, for a wave or a boss. */
  mapStop = false;
  /** True once the view has reached the boss point (without one: the last stop), or the end of the path. */
  mapOver = false;
  /** Points ahead at which the map stops for a wave. */
  pauseArr: MapPauseData[] = [];
  /** Null if the map has no boss, and after the boss fight. */
  bossData: MapBossData | null = null;
  bossPause: MapPauseData | null = null;
  blockArr: EntityBlock[] = [];
  /** Rectangles of the blocks in map units, without their rotation and scale, in the order of `blockArr`. */
  blockRectArr: Rect[] = [];

  private level!: ConfigLevelData;
  private data!: MapData;
  private addSys!: EntityAddSys;
  private onMapBuilt: () => void = () => {};
  private readonly prefabs = new Map<string, Prefab>();

  private scroll!: Scroll;
  private route!: Route;

  private areaTriggers: MapEnemyOutData[] = [];
  private streamTriggers: MapEnemyOutData[] = [];
  private readonly sleepers = new Sleepers();
  private rescueWave: RescueWave | null = null;
  private endStone: Node | null = null;
  private onBurst: (() => void) | null = null;

  get totalDistance(): number {
    return this.route.length;
  }
  /** How fast the view moves over the map, in map units per second. */
  get viewVelocity(): Vec2 {
    return this.scroll.velocity;
  }
  /** Marks for waves and the boss on the progress bar. */
  get pauseDis(): readonly Vec2[] {
    return this.route.progressBarMarks;
  }

  override onLoad(): void {
    KVTools.loadSkel('images/skel/skel_pass_bomb', this.skel_stone);
    this.skel_stone.onComplete(this.onStoneAnimationEnd, this);
  }

  /** Loads the map's files one after another. `onFailed` is called if the map can never be loaded or played. */
  init(level: ConfigLevelData, addSys: EntityAddSys, onMapBuilt: () => void, onFailed: () => void): void {
    this.level = level;
    this.addSys = addSys;
    this.onMapBuilt = onMapBuilt;

    const loadWallAtlas: LoadStep = (loadNext) => {
      const onLoaded = (atlas: Atlas) => {
        GValue.Atlas_Wall = atlas;
        loadNext();
      };
      loadWithRetries('atlas', level.wallAtlas, onLoaded, onFailed);
    };
    const prefabSteps = [...wallPrefabPaths, BLOCK_PREFAB].map((path) => {
      const loadPrefab: LoadStep = (loadNext) => {
        const onLoaded = (prefab: Prefab) => {
          this.prefabs.set(path, prefab);
          loadNext();
        };
        loadWithRetries('prefab', path, onLoaded, onFailed);
      };
      return loadPrefab;
    });
    const loadMap: LoadStep = (loadNext) => {
      const onLoaded = (map: MapData) => {
        const isPlayable = this.storeMapIfPlayable(map);
        if (isPlayable) loadNext();
        else onFailed();
      };
      const loadedMap = GConfig.MapDict[level.level];
      if (loadedMap) onLoaded(loadedMap);
      else preLoadMap(level.level, onLoaded, onFailed);
    };

    const steps = [loadWallAtlas, ...prefabSteps, loadMap];
    const runStepsFrom = (index: number) => {
      if (!this.isValid) return;
      const step = steps[index];
      if (step) step(() => runStepsFrom(index + 1));
      else this.loadOver = true;
    };
    runStepsFrom(0);
  }

  addGoldRim(): void {
    const width = GValue.Size_View.width / GValue.MapScale + 4;
    const height = GValue.Size_View.height / GValue.MapScale + 4;
    const look = { x: width / 2, y: height / 2, scaleX: width / 720, scaleY: height / 1280, z: 1 };
    GFunc.create_skel(addNode(this.effectNode, 'goldRim', look), 'skel_goldlv_rim', 'play', { loop: true });
  }

  private storeMapIfPlayable(map: MapData): boolean {
    const path = map.vL;
    const hasEqualNeighbours = path.some(({ x, y }, i) => i > 0 && x === path[i - 1]!.x && y === path[i - 1]!.y);
    if (path.length < 2 || hasEqualNeighbours) {
      KVTools.error(`map ${this.level.level}: its path "vL" must have at least 2 points, each unlike the one before`);
      return false;
    }

    this.data = map;
    this.areaTriggers = [...map.eL];
    this.streamTriggers = [...map.cL];
    this.pauseArr = [...map.pL];
    this.bossData = map.boss;
    this.bossPause = map.bP;
    return true;
  }

  /** Builds the map, with its start in the view. */
  createMap(): void {
    const { vL: path, bL: blocks, wL: walls, iL: images, aL: sleepingGroups, wE: rescueWaveId } = this.data;
    this.layGround();
    for (const block of blocks) this.createBlock(block);
    for (const wall of walls) this.createWall(wall);
    for (const group of sleepingGroups) this.sleepers.add(group, this.addSys);
    if (rescueWaveId > 0) this.rescueWave = new RescueWave(rescueWaveId, path[0]!, this.addSys);
    for (const image of images) this.createImage(image);

    const { ViewCenter: centre, MapScale: scale } = GValue;
    const halfView = { x: centre.x / scale, y: centre.y / scale };
    this.route = measureRoute(path, this.pauseArr, this.bossData, halfView);

    const speeds = { vertical: this.level.mapSpeedV, horizontal: this.level.mapSpeedH };
    this.scroll = new Scroll([this.mapBottom, this.mapTop], path, halfView, speeds);
    this.curDirTag = this.scroll.direction;

    // the glow waits outside the map until the last part of the path begins, which can also be the first part
    Object.assign(this.skel_stone.node, { active: true, ...OUT_OF_PLAY, z: 999 });
    if (this.scroll.isLastLeg) this.lightEndStone();

    this.mapTop.opacity = 0; // until `playEnterAct` fades the map in
    this.onMapBuilt();
  }

  private layGround(): void {
    const { mapBg } = this.addSys;
    const ground = mapBg.getOrAdd(Sprite);
    ground.sizeMode = 'fixed';
    ground.drawMode = 'tiled';
    ground.frame = GValue.Atlas_Wall?.frame(`bg${this.level.bgId}`) ?? null;
    Object.assign(mapBg, { width: this.data.bgW, height: this.data.bgH });
  }

  private createImage({ id, x, y, sx: scaleX, sy: scaleY, rt: rotation }: MapImageData): void {
    addImage(this.addSys.mapWall, `${id}`, { x, y, scaleX, scaleY, rotation, z: 11 }, GValue.Atlas_Wall);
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
    const { dr: wallTag, ty: type } = record;
    const prefabPath = wallPrefabPath(record);
    if (!prefabPath) {
      KVTools.error('墙壁tag错误', record);
      return;
    }

    const node = this.prefabs.get(prefabPath)!.instantiate();
    node.get(CEntityWall)!.init(record, this.level.bgId);
    const isRound = wallTag === WallTag.Circle || wallTag === WallTag.WideCircle;
    const depth = isRound ? 1 : 0;
    this.addSys.mapWall.add(node, { z: depth });

    if (isStraightWall(wallTag) && type === END_STONE) this.endStone = node;
  }

  private lightEndStone(): void {
    const stone = this.endStone;
    if (!stone) {
      KVTools.error(`map ${this.level.level} has no end stone: one of its straight walls must have "ty" ${END_STONE}`);
      return;
    }

    const { x, y, rotation } = glowOffsets[this.curDirTag] ?? { x: 0, y: 0, rotation: 0 };
    Object.assign(this.skel_stone.node, { x: stone.x + x, y: stone.y + y, rotation });
    this.skel_stone.loop('light');
  }

  startGame(): void {
    this.bgShield.scaleX = this.bgShield.scaleY = 1 / GValue.MapScale;
  }

  playEnterAct(): void {
    this.mapTop.run(act.fadeTo(5 * frameTime, 255));
  }

  /** Scrolls the map. `dt`: seconds of battle time, which passes slowly in slow motion. */
  updateMap(dt: number): void {
    const { scroll } = this;
    const distanceBefore = scroll.distance;
    const hasReachedNextPoint = scroll.update(dt, this.mapStop);
    if (hasReachedNextPoint) {
      this.curDirTag = scroll.direction;
      if (scroll.isLastLeg) this.lightEndStone();
      if (scroll.isOver) this.mapOver = true;
    }

    const progress = scroll.distance / this.totalDistance;
    if (scroll.distance > distanceBefore) GValue.EntityWorld.gameUI.refreshDisPro(progress);
  }

  setMapStop(stop: boolean): void {
    this.mapStop = stop;
  }

  /** If the view has reached the next stop of the path, removes the stop from the list and returns it. */
  checkMapPause(): MapPauseData | null {
    const point = this.pauseArr[0];
    if (!point || !this.hasReached(point)) return null;
    this.pauseArr.shift();
    if (this.pauseArr.length === 0 && !this.bossData) this.mapOver = true;
    return point;
  }

  /** Returns the boss point from the moment when the view reaches it until the boss fight is over. */
  checkBoss(): MapBossData | null {
    if (!this.bossData || !this.hasReached(this.bossData)) return null;
    this.mapOver = true;
    return this.bossData;
  }

  /** Whether the view is at a point of the path, or has passed it. */
  private hasReached(point: Vec2): boolean {
    const inView = this.mapTop.toWorld(point);
    const fromCentre = { x: inView.x - GValue.ViewCenter.x, y: inView.y - GValue.ViewCenter.y };
    const isNear = Math.abs(fromCentre.x) <= REACH && Math.abs(fromCentre.y) <= REACH;
    const { heading, leg: currentLeg } = this.scroll;
    const leg = this.route.legs.get(point) ?? Number.POSITIVE_INFINITY;
    if (isNear || leg < currentLeg) return true;

    const isBehindCentre = fromCentre.x * heading.x + fromCentre.y * heading.y < 0;
    return leg === currentLeg && isBehindCentre;
  }

  checkEnemyOut(): MapEnemyOutData | null {
    return this.takeIfInView(this.areaTriggers);
  }

  checkContinuumEnemy(): MapEnemyOutData | null {
    return this.takeIfInView(this.streamTriggers);
  }

  private takeIfInView<T extends Vec2>(points: T[]): T | null {
    const point = points[0];
    return point && KVTools.isInSreen(this.mapTop.toWorld(point)) ? points.shift()! : null;
  }

  checkWaveEnemys(): void {
    this.rescueWave?.removePassedRow(this.mapTop.y);
  }

  checkAreaEnemy(): void {
    this.sleepers.wakeInView(this.mapTop);
  }

  /** Lets the end stone burst, so that the hero can leave the stage. */
  playMapEndStoneAct(done: () => void): void {
    this.onBurst = done;
    this.skel_stone.play(`play${this.level.bgId}`);
    if (this.endStone) this.endStone.active = false;
    GAudio.playSound(Enum_Audio.stoneBomb);
  }

  private onStoneAnimationEnd(animation: string): void {
    if (animation === 'idle' || animation === 'light') return;
    this.skel_stone.loop('idle');
    const done = this.onBurst;
    this.onBurst = null;
    done?.();
  }
}
