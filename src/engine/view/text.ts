/** Breaks text into lines and positions its letters. */
import type { Color } from '../types';
import { isWide, letterWidth } from './fonts';

export interface Run {
  text: string;
  bold?: boolean;
  color?: Color;
}
export interface Letter {
  letter: string;
  run: Run;
  /** Distance from the left end of the line. */
  x: number;
  width: number;
}
export interface Line {
  letters: Letter[];
  width: number;
}

/** Lines break at "\n", and where they would get wider than `limit`: after a space or beside a Chinese character. A word
 *  is broken only if it alone is too long for a line. */
export function setLines(runs: readonly Run[], font: string, size: number, limit = Infinity): Line[] {
  const lines: Line[] = [];
  let letters: Letter[] = [];
  const end = (count: number) => {
    const rest = letters.splice(count);
    const last = letters.findLast(({ letter }) => letter !== ' ');
    lines.push({ letters, width: last ? last.x + last.width : 0 });
    letters = rest;
    const shift = rest[0]?.x ?? 0;
    for (const letter of rest) letter.x -= shift;
  };
  for (const run of runs)
    for (const letter of run.text) {
      if (letter === '\r') continue;
      if (letter === '\n') {
        end(letters.length);
        continue;
      }
      const width = letterWidth(font, letter) * size;
      const before = letters.at(-1);
      const x = before ? before.x + before.width : 0;
      letters.push({ letter, run, x, width });
      if (letter === ' ' || x + width <= limit + 1e-6 || letters.length === 1) continue;
      let count = letters.length - 1;
      while (count > 0 && !canBreak(letters[count - 1]!.letter, letters[count]!.letter)) count--;
      end(count || letters.length - 1);
    }
  end(letters.length);
  return lines;
}

const MORE = '…';

/** Cuts letters off the end of a line that is too wide, and puts an ellipsis there. */
export function shorten(line: Line, font: string, size: number, limit: number): Line {
  if (line.width <= limit + 1e-6) return line;
  const width = letterWidth(font, MORE) * size;
  const letters = line.letters.filter((letter) => letter.x + letter.width + width <= limit);
  while (letters.at(-1)?.letter === ' ') letters.pop();
  const last = letters.at(-1);
  const x = last ? last.x + last.width : 0;
  return { letters: [...letters, { letter: MORE, run: (last ?? line.letters[0]!).run, x, width }], width: x + width };
}

const canBreak = (before: string, after: string): boolean => before === ' ' || isWide(before) || isWide(after);
