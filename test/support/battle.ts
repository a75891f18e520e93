/** Runs battles without a screen: map, hero, knives and enemies are real. HUD, home screen and popups are simulated by
 *  `screens.ts`, unless a test has registered the real ones. */
import { readFileSync } from 'node:fs';
import { HIT_SHINE } from '../../src/battle/boss/CEnemyEffect';
import { bossKinds } from '../../src/battle/boss/kinds';
import { registerBattle } from '../../src/battle/register';
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { Enum_Audio, Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { registerWidgets } from '../../src/common/widgets/register';
import { collidingPairs, collisionGroups } from '../../src/config/collision';
import { GConfig } from '../../src/config/GConfig';
import { readMap } from '../../src/config/mapRecords';
import { ConfigEnemyConData, ConfigEnemyData, ConfigLevelData, ConfigPauseData } from '../../src/config/records/stages';
import { ConfigPropertyArmsMainData } from '../../src/config/records/upgrades';
import { type Engine, engine } from '../../src/engine';
import { LastData, SettingData } from '../../src/save/record';
import { TData } from '../../src/save/TData';
import { clipPathsOf } from '../../src/services/GAudio';
import { createHeadlessEngine, stepUntil } from './engine';
import { type RecordedCall, registerScreens, type SimulatedHud } from './screens';

export const TICK = 1 / 60;
/** An animation frame, in seconds. */
export const frameTime = GConfig.actionFrameTime;

export interface Battle {
  engine: Engine;
  world: CEntityWorld;
  hud: SimulatedHud;
  /** Names of the simulated popups that were opened, with the arguments of their `create` or `init`. */
  popups: RecordedCall[];
  step(ticks?: number, dt?: number): void;
  runSeconds(time: number): void;
  /** Starts the stage and steps to the first tick of its battle. */
  start(level?: number): void;
}

interface Options {
  css?: { x: number; y: number };
  /** Fields of the player's record that differ from a new player's. */
  record?: Partial<LastData>;
  /** Returns the content of a file; if null, the game gets what `defaultFile` returns. */
  read?: (path: string) => Uint8Array | null;
}

const parametersOfBattle = [
  [Enum_Gb.EnemyColor, '30'],
  [Enum_Gb.StrongAtk, '1.5'],
  [Enum_Gb.ReviveFree, '1'],
  [Enum_Gb.StagePower, '0'],
  [Enum_Gb.WeaponReport, '0*0'],
  [Enum_Gb.friendLevel, '5'],
  [Enum_Gb.friendFailCount, '2'],
  [Enum_Gb.friendTodayCount, '10'],
] as const;

const sounds = Object.fromEntries(
  Object.values(Enum_Audio)
    .flatMap(clipPathsOf)
    .map((clip) => [clip, { seconds: 1 }]),
);
const bossSkeletons = [
  HIT_SHINE,
  ...bossKinds.flatMap(({ needs }) => needs.map((file) => 'skeleton' in file && file.skeleton)),
];
const emptySkeleton = { atlas: 'skel/package_light', bones: [], slots: [], skins: {}, animations: {} };
const json = (content: object) => new TextEncoder().encode(JSON.stringify(content));
/** The file that tests get unless they provide their own: real atlases, but made-up maps, sounds, animations and boss
 *  skeletons; null for other files. */
function defaultFile(path: string): Uint8Array | null {
  if (!path.endsWith('.json')) return null;
  if (path.includes('/map/map_')) return json(straightMap);
  if (path === 'resources/audio/lengths.json') return json(sounds);
  if (path.includes('/animation/')) return json({ samples: 15, nodes: {} });
  if (bossSkeletons.some((name) => path.endsWith(`/${name}.json`))) return json(emptySkeleton);
  const isAtlas = path.includes('/package_') || path.includes('/bg/');
  return isAtlas ? readFileSync(path) : null;
}

function resetGameState(record: Partial<LastData>): void {
  TData.timeStamp = 0;
  TData.LastData = Object.assign(new LastData(), { loginTime: engine.clock.now() }, record);
  TData.SettingData = new SettingData();
  for (const [id, value] of parametersOfBattle) GConfig.addGbData(id, value);
  GConfig.addPropertyArmsMainData(Object.assign(new ConfigPropertyArmsMainData(), { lv: 1, atk: 10, imageId: 1 }));
  Object.assign(GValue, {
    Size_View: { ...engine.view },
    ViewCenter: { x: engine.view.width / 2, y: engine.view.height / 2 },
    WorldRect: { x: 0, y: 0, ...engine.view },
    HomeUI: null,
    PlayerTouching: true,
    PauseSlowRatio: 1,
    StageFail: 0,
    StageFailCount: 0,
    EdgeKnifeEnemyBloodFactor: 1,
    StrongTime: 5,
    SlowTime: 5,
    GoldTime: 5,
    DWStrongTime: 5,
  });
}

/** Opens the scene in which `start` begins a stage. The player is new, except for the fields of `record`. */
export function openWorld({ css = { x: 720, y: 1280 }, record = {}, read = () => null }: Options = {}): Battle {
  createHeadlessEngine({
    groups: collisionGroups,
    pairs: collidingPairs,
    windowSize: css,
    read: (path) => read(path) ?? defaultFile(path),
  });
  registerWidgets();
  registerBattle();
  const popups: RecordedCall[] = [];
  registerScreens(popups);

  resetGameState(record);
  engine.scenes.load('Game');

  const step = (ticks = 1, dt = TICK) => {
    for (let i = 0; i < ticks; i++) engine.step(dt);
  };
  stepUntil(() => engine.scenes.root.name === 'Game');

  const world = GValue.EntityWorld;
  const hud = world.gameUI as unknown as SimulatedHud;
  step();
  return {
    engine,
    world,
    hud,
    popups,
    step,
    runSeconds: (time) => step(Math.ceil(time / TICK - 1e-6)),
    start(level = 2) {
      world.gameStart(level);
      const touchAndStep = () => {
        // the first stage starts only when a finger touches the screen
        if (hud.isFingerGuideShown || world.gameUI.fingerNode?.active) engine.touch('start', 1, css.x / 2, css.y / 2);
        hud.isFingerGuideShown = false;
        step();
      };
      stepUntil(() => world.m_gameStart, touchAndStep);
    },
  };
}

/** Adds a stage, number 2 by default. Its map goes straight up for 2240 units, unless `map` has other fields. */
export function addLevel(level: Partial<ConfigLevelData>, map: object = {}): void {
  const row = Object.assign(new ConfigLevelData(), { level: 2, mapSpeedV: 100, mapSpeedH: 100 }, level);
  GConfig.addLevelData(row);
  GConfig.MapDict[row.level] = readMap({ ...straightMap, ...map });
}
export const straightMap = {
  bgW: 1200,
  bgH: 3100,
  vL: [
    { x: 600, y: 0 },
    { x: 600, y: 2240 },
  ],
  wL: [{ dr: 0, rt: 180, x: 600, y: 2940, wt: 398, ht: 289, ty: 2 }],
  eL: [],
  cL: [],
  pL: [],
  aL: [],
};

/** Adds an enemy to the table, with 100 blood and no skills by default. */
export function addMonster(id: number, row: Partial<ConfigEnemyData> = {}): ConfigEnemyData {
  const defaultCells = {
    size: { x: 100, y: 100 },
    blood: { x: 100, y: 100 },
    speed: { x: 10, y: 10 },
    adjustDuration: { x: 1, y: 1 },
    imageId: 101,
    moveType: 1,
  };
  const monster = Object.assign(new ConfigEnemyData(), defaultCells, { id }, row);
  GConfig.addEnemyData(monster);
  return monster;
}
export function addStream(id: number, duration: number, enemy: string): void {
  GConfig.addEnemyConData(Object.assign(new ConfigEnemyConData(), { id, duration, enemy }));
}
/** Adds a wave. `seconds`: time from the start of the wave, or from the group before, until a group comes. */
export function addWave(id: number, ...groups: [seconds: number, monster: number, count: number][]): void {
  const row = {
    id,
    duration: groups.map(([seconds]) => seconds),
    enemyArr: groups.map(([, monster, count]) => [{ x: monster, y: count }]),
    size: [
      { x: 0, y: 10 },
      { x: 0, y: 10 },
    ],
  };
  GConfig.addPauseData(Object.assign(new ConfigPauseData(), row));
}
