/** Helpers for the parts of a boss: their blood, the number that shows it, and the point where a cut shines. */
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import type { PfNum } from '../../common/widgets/PfNum';
import { addNumber, type NodeLook, setLook } from '../../common/widgets/parts';
import type { Node, Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** Blood at the start: adjusted to the hero's extra knife rings, and lower if losses have made the stage easier. */
export const difficultyAdjustedBlood = (blood: number): number =>
  blood * GValue.EdgeKnifeEnemyBloodFactor * (GValue.StageFailFinish ? GValue.FailRatio : 1);

export function addBloodNumber(
  part: Node,
  blood: number,
  { spacing = 2, ...look }: NodeLook & { spacing?: number },
): PfNum {
  const number = addNumber(part, Enum_Num.Blood, { atlas: GValue.Atlas_Game, spacing });
  setLook(number.node, look);
  showBlood(number, blood);
  return number;
}

export function showBlood(number: PfNum, blood: number): void {
  number.setString(GFunc.getNumString(Math.ceil(blood)));
}

/** Where a shine appears when the part is cut: on the line through part and hero, in the part's coordinates. */
export function contactPoint(part: Node): Vec2 {
  const { player } = GValue.EntityWorld;
  const hero = part.toLocal(player.node.toWorld());
  const distance = Math.hypot(hero.x, hero.y);
  if (distance === 0) return hero;
  const share = (distance - player.radius - GValue.EdgeEnemyHurtRadius) / distance;
  return { x: hero.x * share, y: hero.y * share };
}
