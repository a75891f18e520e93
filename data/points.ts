/** For tables that list only some upgrade levels or stages, from which the values between them are calculated. */
import { MessageError } from './slip';

type Point = readonly [at: number, ...values: number[]];

/** Returns the two entries around an upgrade level or stage. If `points` ends before it, the error names `file`. */
export function pointsAround<P extends Point>(points: readonly P[], at: number, file: string): readonly [P, P] {
  const next = points.findIndex(([end]) => end >= at);
  const last = points.at(-1)!;
  if (next < 0)
    throw new MessageError(
      `a table in ${file} ends at ${last[0]}, with [${last.join(', ')}]: ${at} needs another point`,
    );
  const to = Math.max(1, next);
  return [points[to - 1]!, points[to]!];
}
