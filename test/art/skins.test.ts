/*
 * Checks that the skin table, the drawings and the enemy table agree with each other, and that a
 * golden eye hides the normal one. Both tests use the real game data and art, not mocks.
 */
import { expect, test } from 'vitest';
import { creatures, eyeball, goldEye } from '../../art/battle/creatures';
import { frame } from '../../art/kit/frames';
import { rasterize } from '../../art/kit/pixels';
import { fileContents } from '../../data/files';
import { hasOwnColor, skins } from '../../src/config/skins';

/** Skins that are drawn, but that no enemy wears yet. */
const unworn = [12];

test('every skin has a row in the skin table, a drawing, and an enemy that wears it', () => {
  const worn = (fileContents()['config/moster'] as Record<string, string>[]).map(({ img }) => Number(img));
  const drawn = Object.keys(creatures).filter((name) => !name.includes('_'));
  const all = new Set([...Object.keys(skins), ...drawn, ...worn].map(Number));
  // The union of all three sources finds a skin that is missing from any one of them. The faults
  // are collected, so that one run reports every gap.
  const faults = [...all].flatMap((skin) => {
    const row = skins[skin];
    const isWorn = worn.includes(skin) || row?.child || unworn.includes(skin);
    return [
      !row && `skin ${skin} needs a row in src/config/skins.ts`,
      row &&
        hasOwnColor(skin) &&
        row.color.join() === '255,255,255' &&
        `skin ${skin} needs a colour in src/config/skins.ts`,
      !creatures[skin] && `skin ${skin} needs a drawing in art/battle/creatures.ts`,
      !isWorn && `skin ${skin} needs an enemy that wears it, in data/stages/enemies.ts`,
    ].filter(Boolean);
  });
  expect(faults).toEqual([]);
});

test('a golden eye completely covers the drawn eye below it', async () => {
  const [golden, drawn] = await Promise.all(
    [goldEye(), eyeball(0)].map((art) =>
      rasterize(frame(60, 60, art), 4)
        .extractChannel('alpha')
        .raw()
        .toBuffer(),
    ),
  );
  // Compares the two pictures pixel by pixel; equal alpha still counts as covered.
  expect(drawn!.filter((alpha, i) => alpha > golden![i]!)).toHaveLength(0);
});
