/** Finds drawings that reach beyond their frame: they would show straight or jagged edges in the game. */
import { place } from './draw';
import { drawnWidth, type Frame } from './frames';
import { areaOf, rasterize } from './pixels';

/** Parts of a drawing that lie further outside its frame are not found. */
const MARGIN = 60;
/** Pixels with a lower alpha value (of 255) may be cut off, since nobody sees that edge. */
const LEAST_ALPHA = 64;

type Side = 'left' | 'right' | 'top' | 'bottom';

/** How many units of the drawing each side of its frame cuts off; sides that cut off nothing are left out. */
export async function cutOffUnits(frame: Frame): Promise<Partial<Record<Side, number>>> {
  const { width, height, art, corner } = frame;
  const withMargin = {
    ...frame,
    width: width + 2 * MARGIN,
    height: height + 2 * MARGIN,
    art: corner ? place(MARGIN, MARGIN, art) : art,
  };
  const { data, info } = await rasterize(withMargin, 1).raw().toBuffer({ resolveWithObject: true });
  const area = areaOf(data, info, LEAST_ALPHA);

  const units: Record<Side, number> = {
    left: MARGIN - area.left,
    right: area.right - MARGIN - Math.ceil(drawnWidth(frame)),
    top: MARGIN - area.top,
    bottom: area.bottom - MARGIN - Math.ceil(height),
  };
  return Object.fromEntries(Object.entries(units).filter(([, missing]) => missing > 0));
}

/** Prints a message if the frame cuts off its drawing, except for frames made with `croppedFrame`. */
export async function reportCutDrawing(atlas: string, name: string, frame: Frame): Promise<void> {
  if (frame.cropped) return;
  const sides = Object.entries(await cutOffUnits(frame)).map(([side, units]) => `${side} ${units}`);
  if (sides.length > 0)
    console.warn(
      `${atlas}: the frame "${name}" cuts off its drawing (units: ${sides.join(', ')}). Draw it smaller, or use croppedFrame if the cut is intended.`,
    );
}
