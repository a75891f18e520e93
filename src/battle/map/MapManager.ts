/** The stage's map: built from its record, scrolled along its way points, and asked each tick what has come into view. */

import type { MapAreaData, MapBossData, MapPauseData } from '../../config/mapRecords';
import type { ConfigLevelData } from '../../config/records/level';
import { Component, type Node, type Rect, type Skeleton, type Vec2 } from '../../engine';
import type { EntityAddSys } from '../spawn/EntityAddSys';
import type { EntityBlock } from './EntityBlock';

/** Where the view travels, and so the side from which new things come. 5 to 8 are the diagonals. */
export const Direction = { None: 0, Up: 1, Down: 2, Left: 3, Right: 4 } as const;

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
  curDirTag = 0;
  /** The scroll is stopping or stands, for a wave or a boss. */
  mapStop = false;
  /** No further trigger stops the map. */
  mapOver = false;
  totalDistance = 0;
  /** Marks on the progress bar: x the distance along the path, y 0 for a wave, 1 for the boss. */
  pauseDis: Vec2[] = [];
  /** Pause points still to come. */
  pauseArr: MapPauseData[] = [];
  /** Unset when the encounter has ended. */
  bossData: MapBossData | null = null;
  bossPause: MapPauseData | null = null;
  blockArr: EntityBlock[] = [];
  /** The blocks' rectangles in map units, in the same order. */
  blockRectArr: Rect[] = [];

  init(_level: ConfigLevelData, _addSys: EntityAddSys, _onMapReady: () => void): void {}
  createMap(): void {}
  startGame(): void {}
  playEnterAct(): void {}
  updateMap(_dt: number): void {}
  setMapStop(_stop: boolean): void {}
  checkMapPause(): MapPauseData | null {
    return null;
  }
  checkBoss(): MapBossData | null {
    return null;
  }
  checkEnemyOut(): MapAreaData | null {
    return null;
  }
  checkContinuumEnemy(): MapAreaData | null {
    return null;
  }
  checkAreaEnemy(): void {}
  playMapEndStoneAct(_done: () => void): void {}
}
