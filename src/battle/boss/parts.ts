/** What every part of a boss that can be hurt shows: its hit points, and where the knives cut it. */
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import type { PfNum } from '../../common/widgets/PfNum';
import { addNumber, type NodeLook, setLook } from '../../common/widgets/parts';
import type { Node, Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** What a part has at the start: more once the hero has more rings, less after several losses of the same stage. */
export const bloodOf = (blood: number): number =>
  blood * GValue.EdgeKnifeEnemyBloodFactor * (GValue.StageFailFinish ? GValue.FailRatio : 1);

export function addHitPoints(part: Node, blood: number, look: NodeLook, spacing = 2): PfNum {
  const number = addNumber(part, Enum_Num.Blood, spacing, GValue.Atlas_Game);
  setLook(number.node, look);
  showHitPoints(number, blood);
  return number;
}

export function showHitPoints(number: PfNum, blood: number): void {
  number.setString(GFunc.getNumString(Math.ceil(blood)));
}

/** Where the rim of the hero's knives meets the line from the part to the hero, in the part's space. */
export function contactPoint(part: Node): Vec2 {
  const { player } = GValue.EntityWorld;
  const hero = part.toLocal(player.node.toWorld());
  const distance = Math.hypot(hero.x, hero.y);
  if (distance === 0) return hero;
  const share = (distance - player.radius - GValue.EdgeEnemyHurtRadius) / distance;
  return { x: hero.x * share, y: hero.y * share };
}
