/** Breaks text into lines and positions its letters. */
import type { Color } from '../types';
import { isWide, letterWidth } from './fonts';

const ROUNDING_ERROR = 1e-6;

export interface TextRun {
  text: string;
  bold?: boolean;
  color?: Color;
}
export interface Letter {
  letter: string;
  run: TextRun;
  x: number;
  width: number;
}
export interface Line {
  letters: Letter[];
  width: number;
}

/** Lines break at "\n", and where they would get wider than `limit`: after a space or beside an `isWide` letter. A
 *  word is broken only if it alone is too long for a line. Spaces at the end of a line don't count for its width. */
export function breakLines(runs: readonly TextRun[], font: string, size: number, limit = Infinity): Line[] {
  const lines: Line[] = [];
  let letters: Letter[] = [];
  /** The line gets the first `count` letters; the others begin the next line. */
  const endLine = (count: number) => {
    const others = letters.splice(count);
    const last = letters.findLast(({ letter }) => letter !== ' ');
    lines.push({ letters, width: last ? last.x + last.width : 0 });
    letters = others;
    const start = others[0]?.x ?? 0;
    for (const letter of others) letter.x -= start;
  };

  for (const run of runs)
    for (const letter of run.text) {
      if (letter === '\r') continue;
      if (letter === '\n') {
        endLine(letters.length);
        continue;
      }

      const width = letterWidth(font, letter) * size;
      const before = letters.at(-1);
      const x = before ? before.x + before.width : 0;
      letters.push({ letter, run, x, width });
      const fits = x + width <= limit + ROUNDING_ERROR;
      const isOnlyLetter = letters.length === 1;
      if (letter === ' ' || fits || isOnlyLetter) continue;

      let breakAt = letters.length - 1;
      while (breakAt > 0 && !canBreakBetween(letters[breakAt - 1]!.letter, letters[breakAt]!.letter)) breakAt--;
      const isOneWord = breakAt === 0;
      endLine(isOneWord ? letters.length - 1 : breakAt);
    }
  endLine(letters.length);
  return lines;
}

const ELLIPSIS = '…';

/** Cuts letters off the end of a line that is too wide, and puts an ellipsis there. */
export function shortenLine(line: Line, font: string, size: number, limit: number): Line {
  if (line.width <= limit + ROUNDING_ERROR) return line;

  const width = letterWidth(font, ELLIPSIS) * size;
  const letters = line.letters.filter((letter) => letter.x + letter.width + width <= limit);
  while (letters.at(-1)?.letter === ' ') letters.pop();

  const last = letters.at(-1);
  const x = last ? last.x + last.width : 0;
  const { run } = last ?? line.letters[0]!;
  return {
    letters: [...letters, { letter: ELLIPSIS, run, x, width }],
    width: x + width,
  };
}

const canBreakBetween = (before: string, after: string): boolean => before === ' ' || isWide(before) || isWide(after);
