/** The allies that fight beside the hero, a row for each. */
import { GConfig } from '../../config/GConfig';
import type { Class, Component, Node, Vec2 } from '../../engine';
import { CEntityFriend } from './first/CEntityFriend';
import { CEntityFriend4 } from './fourth/CEntityFriend4';
import { CEntityFriend2 } from './second/CEntityFriend2';
import { CEntityFriend3 } from './third/CEntityFriend3';

/** What code outside this folder needs of an ally. */
export interface Ally extends Component {
  readonly node: Node;
  readonly data: AllyRow;
  /** 0 unless the ally is in the strong state. */
  readonly stateStrong: number;
  /** `merge`: whether the first ally comes only to merge with two others. `at`: where the fourth ally appears. */
  init(row: AllyRow, merge: boolean, at: Vec2): void;
  updateGameLogic(dt: number): void;
  /** Begins the strong state, or ends it if `level` is 0. */
  enterStrong(level: number): void;
  /** While stopped, the ally neither roams nor begins to charge a throw. */
  setStopMove(stop: boolean): void;
  moveOut(from: Vec2, to: Vec2, stepBack: Vec2, angle: number): void;
  moveToPos(at: Vec2): void;
}
export interface AllyRow {
  readonly id: number;
  /** Radius of the ally's knife ring. */
  readonly knifeRadius?: number;
}

export interface AllyKind {
  row(id: number): AllyRow | undefined;
  component: Class<Ally>;
  layer: 'enemyNode' | 'mapWall';
  /** The field of the world that lists these allies. */
  list: 'Friends' | 'Friend2s' | 'Friend3s' | 'Friend4s';
}

export const allyKinds: Record<1 | 2 | 3 | 4, AllyKind> = {
  1: { row: GConfig.getFriendData, component: CEntityFriend, layer: 'enemyNode', list: 'Friends' },
  2: { row: GConfig.getFriend2Data, component: CEntityFriend2, layer: 'enemyNode', list: 'Friend2s' },
  3: { row: GConfig.getFriend3Data, component: CEntityFriend3, layer: 'enemyNode', list: 'Friend3s' },
  4: { row: GConfig.getFriend4Data, component: CEntityFriend4, layer: 'mapWall', list: 'Friend4s' },
};
