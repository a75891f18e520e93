/** Brings the ground of a stage: walls, blocks, cages and props. */
import { register } from '../../engine';
import { CEntityWall, defineWalls } from './CEntityWall';
import { defineBlock, EntityBlock } from './EntityBlock';
import { defineCage, EntityCage } from './EntityCage';
import { defineProp, EntityProp } from './EntityProp';
import { MapManager } from './MapManager';
import { PropManager } from './PropManager';
import { PropMoveFix } from './PropMoveFix';

export function registerMap(): void {
  register('MapManager', MapManager);
  register('CEntityWall', CEntityWall);
  register('EntityBlock', EntityBlock);
  register('EntityCage', EntityCage);
  register('EntityProp', EntityProp);
  register('PropMoveFix', PropMoveFix);
  register('PropManager', PropManager);
  defineWalls();
  defineBlock();
  defineCage();
  defineProp();
}
