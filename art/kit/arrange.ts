/** Packs rectangles of all sizes close together into a large one. */
export interface Size {
  w: number;
  h: number;
}
export interface Box extends Size {
  x: number;
  y: number;
}

/** `arrange` tries at most this many widths for the area that holds all boxes. */
const WIDTHS_TRIED = 13;

/** Sets `x` and `y` of each box so that no two overlap, and returns the size of the area that holds all boxes. */
export function arrange(boxes: readonly Box[]): Size {
  const widest = Math.max(...boxes.map(({ w }) => w));
  const squareSide = Math.sqrt(boxes.reduce((sum, { w, h }) => sum + w * h, 0));
  const orders = [
    [...boxes].sort((a, b) => b.h - a.h || b.w - a.w),
    [...boxes].sort((a, b) => Math.max(b.w, b.h) - Math.max(a.w, a.h)),
  ];

  let best = { area: Number.POSITIVE_INFINITY, order: boxes, width: widest };
  for (const order of orders)
    for (let i = 0; i < WIDTHS_TRIED; i++) {
      const factor = 0.7 + (0.8 * i) / (WIDTHS_TRIED - 1);
      const width = Math.ceil(Math.max(widest, squareSide * factor));
      const { w, h } = arrangeWithin(order, width);
      if (w * h < best.area) best = { area: w * h, order, width };
    }

  // Each try moves the boxes, so the best try is repeated.
  return arrangeWithin(best.order, best.width);
}

/** Puts each box, in this order, as far up as it fits within the width, and then as far left. */
function arrangeWithin(order: readonly Box[], width: number): Size {
  // All empty rectangles that can't be made larger; they may overlap each other.
  let spaces: Box[] = [{ x: 0, y: 0, w: width, h: Number.POSITIVE_INFINITY }];
  let [usedWidth, usedHeight] = [0, 0];

  for (const box of order) {
    const fittingSpaces = spaces.filter((space) => space.w >= box.w && space.h >= box.h);
    const { x, y } = fittingSpaces.sort((a, b) => a.y - b.y || a.x - b.x)[0]!;
    Object.assign(box, { x, y });

    const right = x + box.w;
    const bottom = y + box.h;
    usedWidth = Math.max(usedWidth, right);
    usedHeight = Math.max(usedHeight, bottom);

    // What remains of each space that the box overlaps: the parts to the left of the box, above, right and below.
    const remains = spaces
      .filter((space) => overlaps(space, box))
      .flatMap((space) => [
        { ...space, w: x - space.x },
        { ...space, h: y - space.y },
        { ...space, x: right, w: space.x + space.w - right },
        { ...space, y: bottom, h: space.y + space.h - bottom },
      ])
      .filter((space) => space.w > 0 && space.h > 0);

    spaces = spaces.filter((space) => !overlaps(space, box));
    for (const remain of remains) {
      if (spaces.some((space) => contains(space, remain))) continue;
      spaces = [...spaces.filter((space) => !contains(remain, space)), remain];
    }
  }
  return { w: usedWidth, h: usedHeight };
}

const overlaps = (a: Box, b: Box): boolean => a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
const contains = (a: Box, b: Box): boolean =>
  a.x <= b.x && a.y <= b.y && a.x + a.w >= b.x + b.w && a.y + a.h >= b.y + b.h;
