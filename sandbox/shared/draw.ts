/** Images that sandbox pages paint themselves, so they need no image files. */
import { Frame, Pixels } from '../../src/engine/resources/atlas';

export const INK = '#2b1b3f';
const PIXELS_PER_UNIT = 2;

export type Pen = CanvasRenderingContext2D;

export async function paintImage(
  name: string,
  width: number,
  height: number,
  paint: (pen: Pen) => void,
  edgeWidth = 0,
): Promise<Frame> {
  const canvas = new OffscreenCanvas(width * PIXELS_PER_UNIT, height * PIXELS_PER_UNIT);
  const pen = canvas.getContext('2d') as unknown as Pen;
  pen.scale(PIXELS_PER_UNIT, PIXELS_PER_UNIT);
  paint(pen);

  const pixels = new Pixels(name, canvas.width, canvas.height, await createImageBitmap(canvas));
  const area = { x: 0, y: 0, width: canvas.width, height: canvas.height };
  const edges = edgeWidth > 0 ? { left: edgeWidth, right: edgeWidth, top: edgeWidth, bottom: edgeWidth } : null;
  return new Frame(name, pixels, area, PIXELS_PER_UNIT, { rawWidth: width, rawHeight: height, edges });
}

export function paintBox(
  pen: Pen,
  { width, height, corner, colour }: { width: number; height: number; corner: number; colour: string },
): void {
  pen.beginPath();
  pen.roundRect(3, 3, width - 6, height - 6, corner);
  pen.fillStyle = colour;
  pen.fill();

  pen.lineWidth = 5;
  pen.strokeStyle = INK;
  pen.stroke();
}
