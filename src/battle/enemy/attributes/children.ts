/** Rows for small enemies that come out of other enemies, made from the row of their parent. */
import { KVTools } from '../../../common/KVTools';
import { ConfigEnemyData } from '../../../config/records/stages';
import type { Vec2 } from '../../../engine';

export const scaledRange = ({ x, y }: Vec2, by: number): Vec2 => ({ x: x * by, y: y * by });

/** Makes a row with the values that all children take from their parent. */
export function makeChildRow(parent: ConfigEnemyData, sizeFactor: number, bloodShare: number): ConfigEnemyData {
  const child = new ConfigEnemyData();
  child.size = scaledRange(parent.size, sizeFactor);
  child.blood = scaledRange(parent.blood, bloodShare);
  child.hurtSpeed = parent.hurtSpeed;
  child.playerInSpeed = parent.playerInSpeed;
  return child;
}

/** The first `count` numbers of a skill row. A missing or invalid one is logged as an error and counts as 0. */
export function parseNumbers(param: string, count: number): number[] {
  const numbers = KVTools.stringToNumber(param, '*');
  if (numbers.length < count || numbers.some(Number.isNaN)) KVTools.error('属性错误', param);
  return Array.from({ length: count }, (_, i) => numbers[i] || 0);
}
