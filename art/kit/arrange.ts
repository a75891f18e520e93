/** Packs rectangles of all sizes into a large one, with little empty space between them. */
export interface Size {
  w: number;
  h: number;
}
export interface Box extends Size {
  x: number;
  y: number;
}

/** Number of widths that are tried: from 0.7 to 1.5 times the side of a square with the same area. */
const WIDTHS_TRIED = 13;

/** Sets `x` and `y` of each box so that no two overlap, and returns the size of the whole. */
export function arrange(boxes: readonly Box[]): Size {
  const widest = Math.max(...boxes.map(({ w }) => w));
  const side = Math.sqrt(boxes.reduce((sum, { w, h }) => sum + w * h, 0));
  const orders = [
    [...boxes].sort((a, b) => b.h - a.h || b.w - a.w),
    [...boxes].sort((a, b) => Math.max(b.w, b.h) - Math.max(a.w, a.h)),
  ];
  let best = { area: Number.POSITIVE_INFINITY, order: boxes, width: widest };
  for (const order of orders)
    for (let i = 0; i < WIDTHS_TRIED; i++) {
      const width = Math.ceil(Math.max(widest, side * (0.7 + (0.8 * i) / (WIDTHS_TRIED - 1))));
      const { w, h } = arrangeWithin(order, width);
      if (w * h < best.area) best = { area: w * h, order, width };
    }
  return arrangeWithin(best.order, best.width);
}

/** Puts the boxes, in this order, as far up as they fit within the width; boxes at the same height as far left. */
function arrangeWithin(order: readonly Box[], width: number): Size {
  // All empty rectangles that can't be made larger; they overlap each other.
  let free: Box[] = [{ x: 0, y: 0, w: width, h: Number.POSITIVE_INFINITY }];
  let [w, h] = [0, 0];
  for (const box of order) {
    const fitting = free.filter((room) => room.w >= box.w && room.h >= box.h);
    const { x, y } = fitting.reduce((a, b) => (b.y < a.y || (b.y === a.y && b.x < a.x) ? b : a));
    Object.assign(box, { x, y });
    const [right, lower] = [x + box.w, y + box.h];
    [w, h] = [Math.max(w, right), Math.max(h, lower)];
    const left = free
      .filter((room) => overlaps(room, box))
      .flatMap((room) => [
        { ...room, w: x - room.x },
        { ...room, h: y - room.y },
        { ...room, x: right, w: room.x + room.w - right },
        { ...room, y: lower, h: room.y + room.h - lower },
      ])
      .filter((room) => room.w > 0 && room.h > 0);
    free = free.filter((room) => !overlaps(room, box));
    for (const room of left)
      if (!free.some((other) => contains(other, room)))
        free = [...free.filter((other) => !contains(room, other)), room];
  }
  return { w, h };
}

const overlaps = (a: Box, b: Box): boolean => a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
const contains = (a: Box, b: Box): boolean =>
  a.x <= b.x && a.y <= b.y && a.x + a.w >= b.x + b.w && a.y + a.h >= b.y + b.h;
