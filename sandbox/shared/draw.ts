/** Images that sandbox pages paint themselves, so they need no image files. */
import { Frame, Pixels } from '../../src/engine/resources/atlas';

export const INK = '#2b1b3f';
/** Pixels per unit. */
const DENSITY = 2;

export type Pen = CanvasRenderingContext2D;

export async function draw(
  name: string,
  width: number,
  height: number,
  paint: (pen: Pen) => void,
  edge = 0,
): Promise<Frame> {
  const canvas = new OffscreenCanvas(width * DENSITY, height * DENSITY);
  const pen = canvas.getContext('2d') as unknown as Pen;
  pen.scale(DENSITY, DENSITY);
  paint(pen);
  const pixels = new Pixels(name, canvas.width, canvas.height, await createImageBitmap(canvas));
  const area = { x: 0, y: 0, width: canvas.width, height: canvas.height };
  const edges = edge > 0 ? { left: edge, right: edge, top: edge, bottom: edge } : null;
  return new Frame(name, pixels, area, DENSITY, { rawWidth: width, rawHeight: height, edges });
}

export function round(
  pen: Pen,
  x: number,
  y: number,
  width: number,
  height: number,
  corner: number,
  colour: string,
): void {
  pen.beginPath();
  pen.roundRect(x + 3, y + 3, width - 6, height - 6, corner);
  pen.fillStyle = colour;
  pen.fill();
  pen.lineWidth = 5;
  pen.strokeStyle = INK;
  pen.stroke();
}
