/** The allies that fight beside the hero: one line each. The offer of help, the spawner and the merge ask here. */
import { GConfig } from '../../config/GConfig';
import type { Class, Component, Node, Vec2 } from '../../engine';
import { CEntityFriend } from './first/CEntityFriend';
import { CEntityFriend4 } from './fourth/CEntityFriend4';
import { CEntityFriend2 } from './second/CEntityFriend2';
import { CEntityFriend3 } from './third/CEntityFriend3';

/** What the world needs of an ally. */
export interface Ally extends Component {
  readonly node: Node;
  readonly data: AllyRow;
  /** Other than 0 while it is in its strong state. */
  readonly stateStrong: number;
  /** Sets it up. `merge`: it comes only to become one with others. `at`: where the merged ally appears. */
  init(row: AllyRow, merge: boolean, at: Vec2): void;
  updateGameLogic(dt: number): void;
  enterStrong(level: number): void;
  /** Stops or resumes its own way. */
  setStopMove(stop: boolean): void;
  /** Leaves a won stage with the hero: from a place, after a step aside, past the edge of the view. All in its own layer. */
  moveOut(from: Vec2, to: Vec2, aside: Vec2, angle: number): void;
  /** Flies to a place of the enemy layer and leaves the battle there. */
  moveToPos(at: Vec2): void;
}
export interface AllyRow {
  readonly id: number;
  /** How far out its knives cut. */
  readonly knifeRadius?: number;
}

export interface AllyKind {
  row(id: number): AllyRow | undefined;
  component: Class<Ally>;
  layer: 'enemyNode' | 'mapWall';
  /** The world's list of them. */
  list: 'Friends' | 'Friend2s' | 'Friend3s' | 'Friend4s';
}

export const allyKinds: Record<1 | 2 | 3 | 4, AllyKind> = {
  1: { row: GConfig.getFriendData, component: CEntityFriend, layer: 'enemyNode', list: 'Friends' },
  2: { row: GConfig.getFriend2Data, component: CEntityFriend2, layer: 'enemyNode', list: 'Friend2s' },
  3: { row: GConfig.getFriend3Data, component: CEntityFriend3, layer: 'enemyNode', list: 'Friend3s' },
  4: { row: GConfig.getFriend4Data, component: CEntityFriend4, layer: 'mapWall', list: 'Friend4s' },
};
