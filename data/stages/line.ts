/** Reads the line of a stage in `score.ts`. */
import given from '../given/bosses.json';
import { Slip } from '../slip';
import { type EnemyName, enemies } from './enemies';
import { type FigureName, figures } from './flights';
import { patternNames, type Wave } from './patterns';
import { type LayoutName, wayNames } from './ways';

export interface Line {
  way: LayoutName;
  /** The waves, in the order in which they come. */
  waves: readonly Wave[];
  /** The figures that the purses of a gold stage fly, over and over; empty in other stages. */
  dance: readonly FigureName[];
  /** Id of the row in `given/bosses.json` that names the bosses at the end; 0 if there is no boss. */
  boss: number;
  /** Factor for the number of hits that kill the enemies. */
  hits: number;
  /** Cells that the line sets in the stage's row of the level table. */
  level: Readonly<Record<string, string>>;
  /** Cells that the line sets in other rows, by "id.cell". */
  cells: Readonly<Record<string, string>>;
}

/** Reads a line like "S: trickle 14 runner, pincer 6 thorn; spv 110". Errors about a wrong word list the right ones. */
export function readLine(text: string): Line {
  const [, way = '', waves = '', own = ''] = /^(\w+): ([^;]*)(?:; (.*))?$/.exec(text) ?? [];
  const checkWord = <T extends string>(word: string, what: string, known: readonly T[]): T => {
    const name = known.find((other) => other === word);
    if (!name) throw new Slip(`"${word}" is no ${what}. There are: ${known.join(', ')}`);
    return name;
  };

  const number = (word: string): number => {
    if (!/^[1-9]\d*$/.test(word)) throw new Slip(`"${word}" is no number of enemies`);
    return Number(word);
  };
  const enemyNames = Object.keys(enemies) as EnemyName[];
  const figureNames = Object.keys(figures) as FigureName[];
  const bossRows = given.boss.map(({ id }) => id);

  const line = { way: checkWord(way, 'way', wayNames), waves: [] as Wave[], dance: [] as FigureName[], boss: 0 };
  for (const wave of waves.split(', ')) {
    const [name = '', count = '', ...cast] = wave.split(' ');
    if (name === 'boss') line.boss = Number(checkWord(count, 'boss in data/given/bosses.json', bossRows));
    else if (name in figures) line.dance = wave.split(' ').map((word) => checkWord(word, 'figure', figureNames));
    else {
      const who = cast.map((word) => checkWord(word, 'enemy', enemyNames));
      line.waves.push([checkWord(name, 'pattern', patternNames), number(count), ...who]);
    }
  }
  const cells = own.split(', ').filter((cell) => cell !== '');
  const set = cells.map((cell) => cell.split(' ') as [string, string]);
  const { hits = '1', ...level } = Object.fromEntries(set.filter(([key]) => !key.includes('.')));
  if (!(Number(hits) > 0)) throw new Slip(`"hits ${hits}" is no factor`);
  if (line.dance.length > 0 && hits !== '1') throw new Slip('the purses of a gold level all take the same hits');
  return {
    ...line,
    hits: Number(hits),
    level,
    cells: Object.fromEntries(set.filter(([key]) => key.includes('.'))),
  };
}
