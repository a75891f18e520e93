/** Draws frames and packs them into one picture file with its list of places. */
import { mkdir, writeFile } from 'node:fs/promises';
import { basename, dirname } from 'node:path';
import potpack from 'potpack';
import sharp from 'sharp';
import type { AtlasFile } from '../../src/engine/resources/atlas';
import { type AtlasPlan, drawnWidth, type Frame, svg } from './frames';

/** Widest texture that all phones take. */
const LIMIT = 4096;

export const draw = (frame: Frame, density: number) =>
  sharp(Buffer.from(svg(frame, density)), { limitInputPixels: false }).ensureAlpha();

/** Writes `path`.webp and `path`.json. */
export async function pack(path: string, { density, quality = 80, edge = 2, frames }: AtlasPlan): Promise<void> {
  // Frames with the same drawing share their pixels.
  const drawings = new Map<Frame, string[]>();
  for (const [name, frame] of Object.entries(frames()).sort(([a], [b]) => (a < b ? -1 : 1)))
    drawings.set(frame, [...(drawings.get(frame) ?? []), name]);
  const boxes = await Promise.all(
    [...drawings].map(async ([frame, names]) => {
      const more = { top: edge, bottom: edge, left: edge, right: edge, extendWith: 'copy' } as const;
      const { data, info } = await draw(frame, density).extend(more).raw().toBuffer({ resolveWithObject: true });
      return { frame, names, data, info, w: info.width, h: info.height, x: 0, y: 0 };
    }),
  );
  const { w, h } = potpack(boxes);
  if (w > LIMIT || h > LIMIT) throw new Error(`${path} needs an atlas of ${w} x ${h} pixels`);
  await mkdir(dirname(path), { recursive: true });
  await sharp({ create: { width: w, height: h, channels: 4, background: '#0000' }, limitInputPixels: false })
    .composite(boxes.map(({ data, info, x, y }) => ({ input: data, raw: info, left: x, top: y })))
    // 48 steps of transparency: fewer show as rings, more cost a third of the file.
    .webp({ quality, alphaQuality: 74, effort: 5 })
    .toFile(`${path}.webp`);

  const sheet: AtlasFile = {
    frames: {},
    meta: { image: `${basename(path)}.webp`, scale: density, size: { w, h } },
  };
  for (const { frame, names, x, y } of boxes) {
    const { width, height, borders, overhang, joint } = frame;
    // A size in units may end within a pixel: the place keeps the fraction, so that the game reads the exact size.
    const place = { x: x + edge, y: y + edge, w: drawnWidth(frame) * density, h: height * density };
    for (const name of names) {
      sheet.frames[name] = { frame: place };
      if (overhang) {
        sheet.frames[name].sourceSize = { w: width * density, h: height * density };
        sheet.frames[name].spriteSourceSize = { x: -overhang * density, y: 0 };
        if (joint !== undefined) sheet.frames[name].joint = (overhang - joint) * density;
      }
      if (borders) {
        const [left, right, top, bottom] = [borders.left, borders.right, borders.top, borders.bottom];
        sheet.frames[name].borders = {
          left: left * density,
          right: right * density,
          top: top * density,
          bottom: bottom * density,
        };
      }
    }
  }
  await writeFile(`${path}.json`, JSON.stringify(sheet));
}
