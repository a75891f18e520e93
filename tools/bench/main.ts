/** `npm run bench` runs all benchmarks in this folder, and prints a table for each. A slow result is not an error.
 *  `npm run bench -- weapons saw` runs only weapons.ts, and of that only the saw. */
import { readdir } from 'node:fs/promises';
import type { Row } from './measure';

const files = (await readdir(import.meta.dirname)).filter((file) => !['main.ts', 'measure.ts'].includes(file));
const names = files.map((file) => file.replace('.ts', '')).sort();
const [wanted, ...words] = process.argv.slice(2);
if (wanted && !names.includes(wanted)) {
  console.error(`There is no benchmark "${wanted}". Use one of: ${names.join(', ')}`);
  process.exit(1);
}

function format(value: number): string {
  if (value < 10) return value.toFixed(3);
  return value.toFixed(value < 100 ? 1 : 0);
}

for (const name of wanted ? [wanted] : names) {
  process.stderr.write(`${name} …\n`);
  const { default: bench }: { default: (words: readonly string[]) => Promise<Row[]> } = await import(`./${name}.ts`);
  const rows = await bench(words);
  console.table(
    Object.fromEntries(
      rows.map(({ what, ours, unit, other, aim }) => [
        what,
        {
          ours: `${format(ours)} ${unit}`,
          'best alternative': other ? `${format(other.value)} ${unit} (${other.name})` : '',
          ratio: other ? (ours / other.value).toFixed(2) : '',
          aim: aim ?? '',
        },
      ]),
    ),
  );
}
process.exit(0);
