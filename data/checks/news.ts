/** Lists for each stage the new bosses and second weapons, and what its line in `score.ts` names for the first time. */
import given from '../given/bosses.json';
import { bossLevels } from '../levels';
import { type EnemyName, enemies } from '../stages/enemies';
import { readLine } from '../stages/line';
import { isStreamPattern } from '../stages/patterns';
import { score } from '../stages/score';
import { weaponsOwnedAt } from '../tree';

/** Ids of skills that don't count as special: 100 does nothing, 400 only changes how an enemy starts. */
const plainSkills: readonly number[] = [100, 400];
const hasSpecialSkill = (name: EnemyName) =>
  [enemies[name].fun ?? []].flat().some((skill) => !plainSkills.includes(skill));

/** Yields names like "boss 7", "second weapon 2" or "enemy runner". Without `text`: only bosses and second weapons. */
function* thingsInStage(level: number, text: string | undefined): Generator<string> {
  const bossRow = given.boss.find(({ id }) => id === String(bossLevels[level]));
  for (const kind of bossRow?.tpe.split('*') ?? []) yield `boss ${kind}`;
  for (const weapon of weaponsOwnedAt(level)) yield `second weapon ${weapon}`;

  if (!text) return;
  const { layout, waves, figures } = readLine(text);
  yield `layout ${layout}`;
  for (const figure of figures) yield `figure ${figure}`;
  for (const [pattern, , ...cast] of waves) {
    yield `pattern ${pattern}`;
    for (const name of cast) yield `enemy ${name}`;

    // a "meeting" is a wave for a stop with exactly two kinds of enemies, both with a special skill
    const kinds = [...new Set(cast)].sort();
    if (!isStreamPattern(pattern) && kinds.length === 2 && kinds.every(hasSpecialSkill))
      yield `meeting ${kinds.join(' and ')}`;
  }
}

/** Returns the stages for which `thingsInStage` yields names that no earlier stage has, with these names. */
export function newThingsByStage(lines = score): [level: number, names: string[]][] {
  const known = new Set<string>();
  const levels = Array.from({ length: 449 }, (_level, i) => i + 1);
  return levels
    .map((level): [number, string[]] => {
      const names = [...new Set(thingsInStage(level, lines[level]))].filter((name) => !known.has(name));
      for (const name of names) known.add(name);
      return [level, names];
    })
    .filter(([, names]) => names.length > 0);
}
