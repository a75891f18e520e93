/** What a knife does when its state changes, and which changes of state it accepts. */
import { KnifeState, type Values } from '../../common/Types';

export const DropType = { DroppedByEnemy: 0, ThrownFromRing: 1 } as const;
export type DropType = Values<typeof DropType>;

export interface Reaction {
  /** 'ring': the knife becomes a child of its ring; 'throw': the knife is thrown out of its ring. */
  parent?: 'ring' | 'throw';
  /** Whether the small collider at the blade's tip is on, so that the knife can hit. */
  tip: 'on' | 'off';
}

export const REACTIONS: Partial<Record<KnifeState, Reaction>> = {
  [KnifeState.Init]: { parent: 'ring', tip: 'on' },
  [KnifeState.Capture]: { parent: 'ring', tip: 'on' },
  [KnifeState.Release]: { parent: 'throw', tip: 'off' },
  [KnifeState.Normal]: { tip: 'off' },
};

/** Rings ask for Attack in each update; that must not replace a Capture or Release that is still `pending`. */
export function acceptsState(current: KnifeState, pending: boolean, wanted: KnifeState): boolean {
  if (wanted === current) return false;
  const isRoutine = wanted === KnifeState.Attack || wanted === KnifeState.Defence;
  const mustNotBeReplaced = pending && (current === KnifeState.Capture || current === KnifeState.Release);
  return !(isRoutine && mustNotBeReplaced);
}
