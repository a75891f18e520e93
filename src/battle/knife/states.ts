/** What a knife does when its state changes, and which change it accepts. */
import { KnifeState } from '../../common/Types';

export interface Reaction {
  /** Under its ring, or out of it into a flight. */
  parent?: 'ring' | 'throw';
  /** Into its slot at once, flying there, or no more. */
  slot?: 'jump' | 'fly' | 'ended';
  /** The small collider at the blade's tip that cuts. */
  tip: 'on' | 'off';
}

export const REACTIONS: Partial<Record<KnifeState, Reaction>> = {
  [KnifeState.Init]: { parent: 'ring', slot: 'jump', tip: 'on' },
  [KnifeState.Capture]: { parent: 'ring', slot: 'fly', tip: 'on' },
  [KnifeState.Release]: { parent: 'throw', slot: 'ended', tip: 'off' },
  [KnifeState.Normal]: { tip: 'off' },
};

/** Rings ask for Attack every frame: a capture or release holds until the knife has acted on it (`pending`). */
export function accepts(current: KnifeState, pending: boolean, asked: KnifeState): boolean {
  if (asked === current) return false;
  const routine = asked === KnifeState.Attack || asked === KnifeState.Defence;
  const held = current === KnifeState.Capture || current === KnifeState.Release;
  return !(routine && held && pending);
}
