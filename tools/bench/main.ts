/** `npm run bench`: runs every file of this folder and prints one table. Nothing fails because a machine is slow. */
import { readdir } from 'node:fs/promises';
import type { Row } from './measure';

const files = (await readdir(import.meta.dirname)).filter((file) => !['main.ts', 'measure.ts'].includes(file));
const rows: Row[] = [];
for (const file of files.sort()) {
  process.stderr.write(`${file} …\n`);
  const { default: bench }: { default: () => Promise<Row[]> } = await import(`./${file}`);
  rows.push(...(await bench()));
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
