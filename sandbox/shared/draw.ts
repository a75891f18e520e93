/** Images that sandbox pages paint themselves, so they need no image files. */
import { Frame, Pixels } from '../../src/engine/resources/atlas';

const PIXELS_PER_UNIT = 2;

export async function paintImage(
  name: string,
  width: number,
  height: number,
  paint: (pen: CanvasRenderingContext2D) => void,
): Promise<Frame> {
  // The canvas has two pixels for each unit, so an 8 by 8 image is painted on 16 by 16 pixels.
  const canvas = new OffscreenCanvas(width * PIXELS_PER_UNIT, height * PIXELS_PER_UNIT);
  const pen = canvas.getContext('2d') as unknown as CanvasRenderingContext2D;
  // From here on, `paint` works in units: a rectangle 8 wide fills 16 pixels.
  pen.scale(PIXELS_PER_UNIT, PIXELS_PER_UNIT);
  paint(pen);

  const pixels = new Pixels(name, canvas.width, canvas.height, await createImageBitmap(canvas));
  const area = { x: 0, y: 0, width: canvas.width, height: canvas.height };
  return new Frame(name, pixels, area, PIXELS_PER_UNIT, { rawWidth: width, rawHeight: height });
}
