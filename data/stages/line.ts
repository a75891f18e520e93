/** Reads a line of the score. */
import { type EnemyName, enemies } from './enemies';
import { type FlightName, flights } from './flights';
import { isPattern, type Wave } from './patterns';
import { isWay, type WayName } from './ways';

export interface Line {
  way: WayName;
  /** In the order in which they come. */
  waves: readonly Wave[];
  /** Of a gold level: the ways that its purses take in turns. */
  flights: readonly FlightName[];
  /** Whether the boss of its level waits at the end. */
  boss: boolean;
  /** Cells of the level row. */
  level: Readonly<Record<string, string>>;
  /** Cells of other rows, by "id.cell". */
  cells: Readonly<Record<string, string>>;
}

/** A line like "S: trickle 14 runner, pincer 6 thorn; spv 110". What it cannot be is an error that names the word. */
export function readLine(text: string): Line {
  const [, way = '', waves = '', own = ''] = /^(\w+): ([^;]*)(?:; (.*))?$/.exec(text) ?? [];
  const sure = <T extends string>(word: string, is: (word: string) => word is T): T => {
    if (!is(word)) throw new Error(`"${word}" in "${text}" is no known word`);
    return word;
  };
  const isEnemy = (word: string): word is EnemyName => word in enemies;
  const isFlight = (word: string): word is FlightName => word in flights;

  const line = { way: sure(way, isWay), waves: [] as Wave[], flights: [] as FlightName[], boss: false };
  for (const wave of waves.split(', ')) {
    const [name = '', count = '', ...cast] = wave.split(' ');
    if (name === 'boss') line.boss = true;
    else if (isFlight(name)) line.flights = wave.split(' ').map((word) => sure(word, isFlight));
    else line.waves.push([sure(name, isPattern), Number(count), ...cast.map((word) => sure(word, isEnemy))]);
  }
  const cells = own.split(', ').filter((cell) => cell !== '');
  const set = cells.map((cell) => cell.split(' ') as [string, string]);
  return {
    ...line,
    level: Object.fromEntries(set.filter(([key]) => !key.includes('.'))),
    cells: Object.fromEntries(set.filter(([key]) => key.includes('.'))),
  };
}
