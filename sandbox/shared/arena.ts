/** A battle on an empty map that stands still: the hero can be dragged about and never dies. */
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GConfig } from '../../src/config/GConfig';
import { readMap } from '../../src/config/mapRecords';
import { Component } from '../../src/engine';
import { openGame } from './game';

const STAGE = 5;
const map = {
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

class Undying extends Component {
  world!: CEntityWorld;
  override update(): void {
    Object.assign(this.world.player, { invincible: true, invincibleTime: 9 });
  }
}

/** `bosses`: kinds whose files the stage loads. */
export async function openArena(options: URLSearchParams, prepare = () => {}, bosses: number[] = []) {
  const world = await openGame(options, prepare);
  Object.assign(GConfig.getLevelData(STAGE)!, { bossList: bosses, friend: 0 });
  GConfig.MapDict[STAGE] = readMap(map);
  world.homeUINode.active = false;
  world.gameStart(STAGE);
  while (!world.m_gameStart) await new Promise(requestAnimationFrame);
  world.mapStop = true;
  world.node.getOrAdd(Undying).world = world;
  return world;
}
