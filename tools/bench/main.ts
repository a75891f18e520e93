/** `npm run bench`: runs every file of this folder and prints one table. Nothing fails because a machine is slow.
 *  `npm run bench -- weapons saw` runs one file, and of that what the further words name. */
import { readdir } from 'node:fs/promises';
import type { Row } from './measure';

const files = (await readdir(import.meta.dirname)).filter((file) => !['main.ts', 'measure.ts'].includes(file));
const [wanted, ...words] = process.argv.slice(2);
const rows: Row[] = [];
for (const file of files.sort()) {
  if (wanted && file !== `${wanted}.ts`) continue;
  process.stderr.write(`${file} …\n`);
  const { default: bench }: { default: (words: readonly string[]) => Promise<Row[]> } = await import(`./${file}`);
  rows.push(...(await bench(words)));
}

const number = (value: number) => value.toFixed(value < 10 ? 3 : value < 100 ? 1 : 0);
console.table(
  Object.fromEntries(
    rows.map(({ what, ours, unit, other, aim }) => [
      what,
      {
        ours: `${number(ours)} ${unit}`,
        'best alternative': other ? `${number(other.value)} ${unit} (${other.name})` : '',
        ratio: other ? (ours / other.value).toFixed(2) : '',
        aim: aim ?? '',
      },
    ]),
  ),
);
process.exit(0);
