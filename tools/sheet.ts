/** `npx tsx tools/sheet.ts NAME [WORD…] [--scale 2]` draws the frames of an atlas side by side into a file in `shots/`.
 *  NAME: the atlas' file name, or its end. WORD…: draws only frames whose names begin with one of the words. */
import { mkdir } from 'node:fs/promises';
import { parseArgs } from 'node:util';
import { atlases } from '../art';
import { place } from '../art/kit/draw';
import { type AtlasPlan, frame, svg } from '../art/kit/frames';
import { rasterize } from '../art/kit/pixels';
import { text } from '../art/kit/type';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { scale: { type: 'string', default: '1' } },
});
const [name = '', ...words] = positionals;
const path = Object.keys(atlases).find((candidate) => candidate.endsWith(name));
if (!path) throw new Error(`There is no atlas "${name}". Use one of: ${Object.keys(atlases).join(', ')}`);

const scale = Number(values.scale);
const { frames }: AtlasPlan = await import(`../art/${atlases[path]}`);
const WIDTH = 1500;
const GAP = 16;
let [x, y, row] = [GAP, GAP, 0];
let art = '';
for (const [title, image] of Object.entries(frames(path))) {
  if (words.length > 0 && !words.some((word) => title.startsWith(word))) continue;
  const [width, height] = [image.width * scale, image.height * scale];
  const cell = Math.max(width, title.length * 8);
  if (x > GAP && x + cell > WIDTH) [x, y, row] = [GAP, y + row + GAP, 0];

  // a faint rectangle shows the size of the frame, with its empty margin
  art += `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="#ffffff" opacity=".06"/>`;
  const inner = svg(image).replace(
    /<svg [^>]*viewBox="([^"]+)">/,
    (_, view) => `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="${view}">`,
  );
  art += inner + place(x + cell / 2, y + height + 9, text(title, { size: 13, lineWidth: 2 }));
  x += cell + GAP;
  row = Math.max(row, height + 16);
}
const ground = '#5a4f86';
const height = y + row + GAP;
const sheet = frame(WIDTH, height, `<rect width="${WIDTH}" height="${height}" fill="${ground}"/>${art}`, {
  corner: true,
});
await mkdir('shots', { recursive: true });
const file = `shots/${name}${words.length > 0 ? `-${words.join('-')}` : ''}.png`;
await rasterize(sheet, 1).png().toFile(file);
console.log(file);
