/** What a player on schedule has when a stage begins; blood, gold and gifts follow from it. */
import { mainAttack } from './upgrades';

/** Level of the main weapon at some stages; between them it grows evenly. */
const schedule = [
  [1, 1],
  [3, 3],
  [5, 8],
  [10, 20],
  [20, 31],
  [30, 41],
  [50, 58],
  [100, 100],
  [125, 123],
  [150, 150],
  [175, 184],
  [200, 220],
  [300, 320],
  [449, 469],
] as const;

export function expected(stage: number) {
  const next = Math.max(
    1,
    schedule.findIndex(([at]) => at >= stage),
  );
  const [from, low] = schedule[next - 1]!;
  const [to, high] = schedule[next]!;
  const level = Math.round(low + ((high - low) * (stage - from)) / (to - from));
  return { level, attack: mainAttack(level) };
}
