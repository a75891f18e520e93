/** Draws the frames of an atlas, and packs them into image files and a JSON file that says where each frame is. */
import { mkdir, writeFile } from 'node:fs/promises';
import { basename, dirname } from 'node:path';
import sharp from 'sharp';
import type { AtlasFile, EarlyPart } from '../../src/engine/resources/atlas';
import { arrange } from './arrange';
import { reportCutDrawing } from './cuts';
import { type AtlasPlan, drawnWidth, type Frame, type Frames } from './frames';
import { areaOf, rasterize } from './pixels';

const EARLY: readonly EarlyPart[] = ['first', 'home', 'second'];
/** Largest width and height of an image file, in pixels. Some phones can't show larger images. */
const LARGEST_SIDE = 4096;
/** Pixels with a lower alpha value (of 255) count as empty, since nobody sees them. */
const LEAST_ALPHA = 3;
/** If at least this share of a frame is left after trimming, its empty margins are kept. */
const MOST_KEPT = 0.95;

/** Writes `path`.json, and an image file for each part of the atlas that has frames. */
export async function packAtlas(path: string, plan: AtlasPlan): Promise<void> {
  const { density, quality = 80, edge = 2, trims = false } = plan;

  const boxes = await Promise.all(
    groupEqualDrawings(plan.frames(path)).map(async ({ frame, names }) => {
      await reportCutDrawing(basename(path), names[0]!, frame);
      const scale = density * (frame.detail ?? 1);
      const drawn = await rasterize(frame, scale).raw().toBuffer({ resolveWithObject: true });
      const kept = trims ? areaAfterTrimming(drawn.data, drawn.info) : null;
      const { left, top, width, height } = kept ?? { left: 0, top: 0, ...drawn.info };
      const repeatedEdge = { top: edge, bottom: edge, left: edge, right: edge, extendWith: 'copy' } as const;
      const { data, info } = await sharp(drawn.data, { raw: drawn.info })
        .extract({ left, top, width, height })
        .extend(repeatedEdge)
        .raw()
        .toBuffer({ resolveWithObject: true });
      const part = EARLY.find((part) => names.some((name) => plan[part]?.test(name)));
      return { frame, names, part, scale, kept, data, info, w: info.width, h: info.height, x: 0, y: 0 };
    }),
  );

  await mkdir(dirname(path), { recursive: true });
  const arrangeAndWriteImage = async (some: typeof boxes, file: string) => {
    const { w, h } = arrange(some);
    if (w > LARGEST_SIDE || h > LARGEST_SIDE)
      throw new Error(
        `${file} would be ${w} x ${h} pixels, but phones show at most ${LARGEST_SIDE}: lower its density, or move frames to another atlas`,
      );
    await sharp({ create: { width: w, height: h, channels: 4, background: '#0000' }, limitInputPixels: false })
      .composite(some.map(({ data, info, x, y }) => ({ input: data, raw: info, left: x, top: y })))
      // `alphaQuality` 74 leaves 48 steps of transparency: fewer show as rings, more make files much larger.
      .webp({ quality, alphaQuality: 74, effort: 5 })
      .toFile(file);
    return { image: basename(file), size: { w, h } };
  };
  const boxesOf = (part?: EarlyPart) => boxes.filter((box) => box.part === part);
  const meta: AtlasFile['meta'] = { ...(await arrangeAndWriteImage(boxesOf(), `${path}.webp`)), scale: density };
  for (const part of EARLY)
    if (boxesOf(part).length > 0) meta[part] = await arrangeAndWriteImage(boxesOf(part), `${path}.${part}.webp`);

  const atlas: AtlasFile = { frames: {}, meta };
  for (const box of boxes) {
    const { names, part, scale, kept, x, y } = box;
    const { width, height, borders, overhang, joint } = box.frame;
    // The size in pixels is not rounded, so that the game reads the exact size in units.
    const area = {
      x: x + edge - (kept?.left ?? 0),
      y: y + edge - (kept?.top ?? 0),
      w: drawnWidth(box.frame) * scale,
      h: height * scale,
    };
    const entry: AtlasFile['frames'][string] = { frame: area };
    if (scale !== density) entry.scale = scale;
    if (part) entry.part = part;
    if (kept) entry.kept = { x: x + edge, y: y + edge, w: kept.width, h: kept.height };
    if (overhang) {
      entry.sourceSize = { w: width * scale, h: height * scale };
      entry.spriteSourceSize = { x: -overhang * scale, y: 0 };
      if (joint !== undefined) entry.joint = (overhang - joint) * scale;
    }
    if (borders)
      entry.borders = {
        left: borders.left * scale,
        right: borders.right * scale,
        top: borders.top * scale,
        bottom: borders.bottom * scale,
      };
    for (const name of names) atlas.frames[name] = entry;
  }
  await writeFile(`${path}.json`, JSON.stringify(atlas));
}

/** Groups frames that differ only in their names, and in ids of gradients and clip paths, so that they share pixels. */
function groupEqualDrawings(frames: Frames): { frame: Frame; names: string[] }[] {
  const groups = new Map<string, { frame: Frame; names: string[] }>();
  for (const [name, frame] of Object.entries(frames).sort(([a], [b]) => (a < b ? -1 : 1))) {
    // Numbers in order of appearance replace the ids, so that equal drawings have equal text.
    const ids: string[] = [];
    const numberOf = (id: string) => (ids.includes(id) ? ids.indexOf(id) : ids.push(id) - 1);
    const art = frame.art.replace(/(id="|url\(#)(\w+)/g, (_, before, id) => before + numberOf(id));
    const key = JSON.stringify({ ...frame, art });

    const group = groups.get(key) ?? { frame, names: [] };
    groups.set(key, group);
    group.names.push(name);
  }
  return [...groups.values()];
}

/** The rectangle with all visible pixels; null if nothing is visible, or if trimming would save too little. */
function areaAfterTrimming(data: Buffer, size: { width: number; height: number }) {
  const { left, right, top, bottom } = areaOf(data, size, LEAST_ALPHA);
  const area = Math.max(0, right - left) * Math.max(0, bottom - top);
  const isWorthTrimming = area > 0 && area < MOST_KEPT * size.width * size.height;
  return isWorthTrimming ? { left, top, width: right - left, height: bottom - top } : null;
}
