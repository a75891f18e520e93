import { expect, test } from 'vitest';
import { creatures } from '../../art/battle/creatures';
import { files } from '../../data/files';
import { hasOwnColor, skins } from '../../src/config/skins';

/** Ready for an enemy that no stage has yet. */
const spare = [12];

test('a skin has its row, its drawing and an enemy that wears it', () => {
  const worn = (files()['config/moster'] as Record<string, string>[]).map(({ img }) => Number(img));
  const drawn = Object.keys(creatures).filter((name) => !name.includes('_'));
  const all = new Set([...Object.keys(skins), ...drawn, ...worn].map(Number));
  const owed = [...all].flatMap((skin) => {
    const row = skins[skin];
    const isWorn = worn.includes(skin) || row?.child || spare.includes(skin);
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
  expect(owed).toEqual([]);
});

/** Their two golden eyes lie on one another, above the drawn ones. */
const onTheBrow = [13, 101, 200, 201, 202, 203, 1001];

test('golden eyes hide the drawn ones, so that nobody has four', () => {
  const seen = Object.keys(skins)
    .map(Number)
    .filter((skin) => !onTheBrow.includes(skin))
    .filter((skin) => {
      const [x, y, size = 1] = creatures[skin]!.eye;
      const { goldEye, goldEyeScale } = skins[skin]!;
      return Math.hypot(x - goldEye[0], y + goldEye[1]) + 17 * size > 27 * goldEyeScale;
    });
  expect(seen).toEqual([]);
});
