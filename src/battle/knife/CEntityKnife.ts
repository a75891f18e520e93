/** One knife: on a ring, in flight, or lying on the map. */
import type { Node, Vec2 } from '../../engine';
import { CEntityBase } from '../world/CEntityBase';
import type { RingType } from './rings';

export class CEntityKnife extends CEntityBase {
  attackNode!: Node;
  colNode!: Node;
  landNode!: Node;
  skinNode!: Node;
  itemNode!: Node;
  shadow: Node | null = null;
  /** Thrown away for good by the knife boss: it leaves nothing when it lands. */
  bossDiscarded = false;

  /** Called once for a knife that stands on the item layer. */
  init(_team: number, _itemNode: Node, _type: RingType = 1): void {}
  override updateGameLogic(_dt: number): void {}
  changeColliderTag(_team: number): void {}
  /** Allies put their id there. */
  changeColliderName(_name: string): void {}
  changeKnifeAttackGroup(_group: string): void {}
  changeSkin(_frame: string): void {}
  resetColPosition(): void {}
  setShadow(_shadow: Node): void {}
  changeShadowImage(_frame: string): void {}
  /** Starts a flight; type 0 = dropped by an enemy, 1 = thrown out of a ring. */
  initDrop(_direction: Vec2, _dropType: 0 | 1 = 0, _speed = 800, _checkWalls = true): void {}
  initDropUI(): void {}
  removeDropUI(): void {}
  dropOver(): void {}
  addNewKnife(): void {}
  removeSelf(): void {}
}
