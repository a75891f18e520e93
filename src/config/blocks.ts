/** The blocks on stage maps by id: size of the solid part, and its offset from the image's middle, in map units. */
export const blocks: Readonly<Record<number, Readonly<Record<'width' | 'height' | 'x' | 'y', number>>>> = {
  1: { width: 386, height: 106, x: -7, y: 7 },
  2: { width: 256, height: 106, x: -7, y: 7 },
  3: { width: 126, height: 106, x: -7, y: 7 },
  4: { width: 63, height: 436, x: -8, y: 10 },
  5: { width: 63, height: 302, x: -8, y: 10 },
  6: { width: 63, height: 172, x: -8, y: 10 },
};
