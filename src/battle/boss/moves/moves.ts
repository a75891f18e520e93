/** `createMove` creates the movement that a boss's row names. */
import type { ConfigMapBossBaseData } from '../../../config/records/bosses';
import type { Node } from '../../../engine';
import { BounceMove } from './BounceMove';
import { FollowMove } from './FollowMove';
import { SwingMove } from './SwingMove';

export interface Move {
  step(dt: number): void;
  /** Brings the boss back to the middle of its range, if it is called in each tick. */
  stepTowardsMiddle?(dt: number): void;
}

export const E_BossMoveType = { None: 0, Follow: 1, Bounce_NoTurn: 2, Bounce_Turn: 3, FloatX: 4 } as const;

/** Returns null if `move_type` is `None` or unknown. `body`: child of `boss` with the boss's round collider. */
export function createMove(boss: Node, body: Node, row: ConfigMapBossBaseData): Move | null {
  switch (row.move_type) {
    case E_BossMoveType.Follow:
      return new FollowMove(boss, row.speed_move, row.speed_rotate, row.follow);
    case E_BossMoveType.Bounce_NoTurn:
    case E_BossMoveType.Bounce_Turn: {
      const turns = row.move_type === E_BossMoveType.Bounce_Turn;
      return new BounceMove(boss, body, row.speed_move, row.move_dir, turns);
    }
    case E_BossMoveType.FloatX:
      return new SwingMove(boss, row.speed_move, row.floatX, row.target_pos);
    default:
      return null;
  }
}

/** Whether the boss's movement can bring it back into the view from every side. */
export const canReturnToView = ({ move_type, speed_move }: ConfigMapBossBaseData): boolean =>
  speed_move !== 0 && move_type >= E_BossMoveType.Follow && move_type <= E_BossMoveType.Bounce_Turn;
