/** Every image that the code of a screen lists exists in the screen's atlas. */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { AtlasImages } from '../../src/common/widgets/parts';
import type { AtlasFile } from '../../src/engine/resources/atlas';

const modules = await Promise.all(
  (readdirSync('src', { recursive: true }) as string[])
    .map((file) => join('src', file))
    .filter((file) => file.endsWith('.ts') && readFileSync(file, 'utf8').includes('= new AtlasImages('))
    .map((file): Promise<object> => import(join(process.cwd(), file))),
);
const lists = modules.flatMap((module) => Object.values(module)).filter((list) => list instanceof AtlasImages);

test('the code of the screens contains lists of images', () => expect(lists.length).toBeGreaterThan(8));

test.each(lists.map(({ need, names }) => [need.path, names]))('atlas %s has every listed image', (path, listed) => {
  const { frames }: AtlasFile = JSON.parse(readFileSync(`resources/${path}.json`, 'utf8'));
  const names = Object.keys(frames);
  // A listed name also stands for the names with a number after it: "ol" for "ol0", "ol1" …
  const missing = listed.filter(
    (name) =>
      !names.some((frame) => frame === name || (frame.startsWith(name) && /^\d+$/.test(frame.slice(name.length)))),
  );
  expect(missing).toEqual([]);
});
