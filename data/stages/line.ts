/** Reads a stage's line in `score.ts`. */
import given from '../given/bosses.json';
import { MessageError } from '../slip';
import { type EnemyName, enemies } from './enemies';
import { type FigureName, figures } from './flights';
import { patternNames, type Wave } from './patterns';
import { type LayoutName, layoutNames } from './ways';

export interface Line {
  layout: LayoutName;
  waves: readonly Wave[];
  /** In a gold stage: the figures that most of its purses fly, over and over. Other stages have none. */
  figures: readonly FigureName[];
  /** Id of the row in `given/bosses.json` that names the bosses of the stage; 0 if there is no boss. */
  boss: number;
  /** Average number of hits that kill a runner; 0 in a gold stage. Other kinds take more or fewer. */
  hits: number;
  /** Cells to set in the stage's row of the level table, like { spv: '110' }. */
  level: Readonly<Record<string, string>>;
  /** Cells to set in rows of the stage's enemies, waves and skills, like { '14302.spd': '200*220' }. */
  cells: Readonly<Record<string, string>>;
}

/** Reads a line like "S: trickle 9 runner; spv 110". An error about an unknown enemy or pattern lists known ones. */
export function readLine(text: string): Line {
  const found = /^(\w+): ([^;]*)(?:; (.*))?$/.exec(text);
  if (!found) throw new MessageError('a line begins with a layout and a colon, like "S: trickle 9 runner"');
  const [, layoutWord = '', parts = '', settings = ''] = found;
  const layout = requireKnownWord(layoutWord, 'layout', layoutNames);

  const waves: Wave[] = [];
  let purseFigures: FigureName[] = [];
  let boss = 0;
  for (const part of parts.split(', ')) {
    const words = part.split(' ');
    const [name = '', number = '', ...cast] = words;
    if (name === 'boss') boss = Number(requireKnownWord(number, 'boss in data/given/bosses.json', bossRows));
    else if (name in figures) purseFigures = words.map((word) => requireKnownWord(word, 'figure', figureNames));
    else {
      const pattern = requireKnownWord(name, 'pattern', patternNames);
      const count = readCount(number);
      if (cast.length === 0) throw new MessageError(`"${part}" names no enemy, like "${part} runner"`);
      waves.push([pattern, count, ...cast.map((word) => requireKnownWord(word, 'enemy', enemyNames))]);
    }
  }

  const cells = settings.split(', ').filter((cell) => cell !== '');
  const entries = cells.map((cell) => cell.split(' ') as [key: string, value: string]);
  const isOfOtherRow = ([key]: readonly [key: string, value: string]) => key.includes('.');
  const { hits, ...levelCells } = Object.fromEntries(entries.filter((entry) => !isOfOtherRow(entry)));

  const isGoldStage = purseFigures.length > 0;
  if (isGoldStage && hits !== undefined)
    throw new MessageError('the purses of a gold stage all take the same hits: leave out "hits"');

  const cellsOfOtherRows = Object.fromEntries(entries.filter(isOfOtherRow));
  return {
    layout,
    waves,
    figures: purseFigures,
    boss,
    hits: isGoldStage ? 0 : readHits(hits),
    level: levelCells,
    cells: cellsOfOtherRows,
  };
}

const enemyNames = Object.keys(enemies) as EnemyName[];
const figureNames = Object.keys(figures) as FigureName[];
const bossRows = given.boss.map(({ id }) => id);

function requireKnownWord<T extends string>(word: string, what: string, known: readonly T[]): T {
  const found = known.find((other) => other === word);
  if (!found) throw new MessageError(`"${word}" is no ${what}. There are: ${known.join(', ')}`);
  return found;
}

function readCount(word: string): number {
  if (!/^[1-9]\d*$/.test(word)) throw new MessageError(`"${word}" is no number of enemies, like 14`);
  return Number(word);
}

function readHits(word?: string): number {
  if (!word)
    throw new MessageError('the line must say how many hits kill a runner, like "S: trickle 9 runner; hits 6"');
  const hits = Number(word);
  requirePossibleHits(hits, `"hits ${word}"`);
  return hits;
}

/** Throws an error unless a runner takes 1 to 20 hits: players could not kill enemies with more blood in time. The
 *  error begins with `label`, which says where the number is. */
export function requirePossibleHits(hits: number, label: string): void {
  if (!(hits >= 1 && hits <= 20)) throw new MessageError(`${label} must be a number from 1 to 20, like 6`);
}
