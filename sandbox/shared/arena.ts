/** Opens a battle on an empty map: the hero can be dragged about, and nothing hurts the hero. */
import { GConfig } from '../../src/config/GConfig';
import { readMap } from '../../src/config/mapRecords';
import { TData } from '../../src/save/TData';
import { openGame, protectHero } from './game';

const DEFAULT_STAGE = 5;
const emptyMap = {
  bgW: 1200,
  bgH: 3100,
  vL: [
    { x: 600, y: 0 },
    { x: 600, y: 2240 },
  ],
  wL: [],
  eL: [],
  cL: [],
  pL: [],
  aL: [],
};

/** Makes the stage's map empty, without enemies and walls. `bosses`: boss kinds whose files the stage loads. `more`:
 *  extra fields of the map. */
export function emptyStage(stage: number, bosses: number[] = [], more: object = {}): void {
  Object.assign(GConfig.getLevelData(stage)!, { bossList: bosses, friend: 0 });
  GConfig.MapDict[stage] = readMap({ ...emptyMap, ...more });
}

/** Returns the value for `name`, in upper or lower case; for an empty name `defaultValue`. Throws if it is unknown. */
export function findByName<T extends number>(values: Readonly<Record<string, T>>, name: string, defaultValue: T): T {
  if (!name) return defaultValue;
  const found = Object.entries(values).find(([key]) => key.toLowerCase() === name.toLowerCase());
  if (!found)
    throw new Error(`the name "${name}" in the address is unknown; known names: ${Object.keys(values).join(', ')}`);
  const [, value] = found;
  return value;
}

export function equipWeapon(options: URLSearchParams): void {
  const weapon = Number(options.get('weapon'));
  if (!weapon) return;
  TData.addListSub(weapon);
  TData.setCurSubFun(weapon);
}

/** `bosses`: boss kinds whose files are loaded. `more`: extra fields of the map. `prepare` may still add to both. If
 *  `more` has a boss, the map scrolls until the view reaches it; otherwise the map is stopped. */
export async function openArena(
  options: URLSearchParams,
  prepare: () => void | Promise<void> = () => {},
  bosses: number[] = [],
  stage = DEFAULT_STAGE,
  more: { boss?: object } = {},
) {
  const world = await openGame(options, prepare);

  emptyStage(stage, bosses, more);
  world.homeUINode.active = false;
  world.gameStart(stage);
  while (!world.m_gameStart) await new Promise(requestAnimationFrame);

  world.mapStop = !more.boss;
  protectHero(world);
  return world;
}
