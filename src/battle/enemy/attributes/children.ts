/** Small enemies that others throw out: records made from the parent's row. */
import { KVTools } from '../../../common/KVTools';
import { ConfigEnemyData } from '../../../config/records/stages';
import type { Vec2 } from '../../../engine';

export const scaled = ({ x, y }: Vec2, by: number): Vec2 => ({ x: x * by, y: y * by });

/** What every child has from its parent. */
export function childOf(parent: ConfigEnemyData, size: number, blood: number): ConfigEnemyData {
  const child = new ConfigEnemyData();
  child.size = scaled(parent.size, size);
  child.blood = scaled(parent.blood, blood);
  child.hurtSpeed = parent.hurtSpeed;
  child.playerInSpeed = parent.playerInSpeed;
  return child;
}

/** The numbers of a skill row, of which none may be missing. */
export function numbersOf(param: string, count: number): number[] {
  const numbers = KVTools.stringToNumber(param, '*');
  if (numbers.length < count || numbers.some(Number.isNaN)) KVTools.error('属性错误', param);
  return Array.from({ length: count }, (_, i) => numbers[i] || 0);
}
