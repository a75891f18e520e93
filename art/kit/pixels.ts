/** Turns drawings into pixels, and finds the pixels that can be seen. */
import sharp from 'sharp';
import { type Frame, svg } from './frames';

export const rasterize = (frame: Frame, density: number) =>
  sharp(Buffer.from(svg(frame, density)), { limitInputPixels: false }).ensureAlpha();

/** The rectangle that holds all pixels with at least this alpha value (of 255). Without such a pixel, `right` is 0. */
export function areaOf(data: Buffer, { width, height }: { width: number; height: number }, leastAlpha: number) {
  let [left, right, top, bottom] = [width, 0, height, 0];
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const alpha = data[4 * (y * width + x) + 3]!;
      if (alpha < leastAlpha) continue;
      [left, right] = [Math.min(left, x), Math.max(right, x + 1)];
      [top, bottom] = [Math.min(top, y), Math.max(bottom, y + 1)];
    }
  return { left, right, top, bottom };
}
