/** Images as vector drawings, before they become pixels. Most of them are frames of an atlas. */
import type { Art } from './draw';

export interface Frame {
  /** Size in units (the game's view is 1280 units high). The game computes positions from it. */
  width: number;
  height: number;
  /** Drawn around (0, 0). With `corner`, (0, 0) is the upper left corner of the frame instead. */
  art: Art;
  corner?: boolean;
  /** For digits and letters: how far the drawing goes beyond `width` on each side, so that their outlines overlap. */
  overhang?: number;
  /** How much of the left `overhang` shows after another digit or letter; all of it would cover that neighbour. */
  joint?: number;
  /** Widths of the edges, in units. They stay the same when the game stretches the frame (nine-slice). */
  borders?: { left: number; right: number; top: number; bottom: number };
  /** Resolution, as a factor of the atlas's density; 1 if left out. Less is enough for soft light, and for images
   *  that the game makes smaller. */
  detail?: number;
  /** Whether the drawing is meant to reach beyond the frame, which cuts it off. */
  cropped?: boolean;
}
export type Frames = Record<string, Frame>;

/** What the build reads from the module of an atlas. */
export interface AtlasPlan {
  /** Pixels per unit, for frames without `detail`. */
  density: number;
  /** Quality of the WebP files, up to 100; 80 if left out. */
  quality?: number;
  /** Pixels of margin around each frame, added after trimming; 2 if left out. It repeats the colours of the edge:
   *  otherwise other colours would mix into the edge, and neighbouring tiles could show a thin gap. */
  edge?: number;
  /** Names of the frames that are needed while the rest may still load: by all home screens (`first`), by those of
   *  players who have played before (`home`), and by a new player's first stage (`second`). Each group gets an image
   *  file of its own. A frame belongs to the first group that names it. */
  first?: RegExp;
  home?: RegExp;
  second?: RegExp;
  /** Whether wide empty margins are left out of the file. Frames without them can't be sliced, tiled or filled. */
  trims?: boolean;
  /** `path`: where the atlas is, for modules that draw several atlases. */
  frames(path: string): Frames;
}

export const frame = (width: number, height: number, art: Art, more: Partial<Frame> = {}): Frame => ({
  width,
  height,
  art,
  ...more,
});
/** A frame that cuts off the drawing on purpose, such as a tile, a bar, or a part of a larger drawing. */
export const croppedFrame: typeof frame = (width, height, art, more) =>
  frame(width, height, art, { ...more, cropped: true });
/** Borders of a nine-slice whose four edges are equally wide. */
export const equalBorders = (edge: number): Pick<Frame, 'borders'> => ({
  borders: { left: edge, right: edge, top: edge, bottom: edge },
});

/** Numbered frames: `numberedFrames('k', 1, 31, (look) => …)` makes k1 to k31. */
export const numberedFrames = (name: string, first: number, last: number, make: (i: number) => Frame): Frames =>
  Object.fromEntries(Array.from({ length: last - first + 1 }, (_, i) => [`${name}${first + i}`, make(first + i)]));

/** Frames of an animation: `make` gets the time, from 0 to 1, and the frame's number. With `loops` there is no frame
 *  for the time 1, since an endless animation would then show the same image twice in a row. */
export const animationFrames = (
  name: string,
  count: number,
  width: number,
  height: number,
  make: (t: number, i: number) => Art,
  loops = false,
): Frames => numberedFrames(name, 0, count - 1, (i) => frame(width, height, make(i / (loops ? count : count - 1), i)));

export const drawnWidth = ({ width, overhang = 0 }: Frame): number => width + 2 * overhang;

export const svg = (frame: Frame, density = 1): string => {
  const width = drawnWidth(frame);
  const { height, art, corner } = frame;
  const pixels = (units: number) => Math.ceil(units * density - 0.01);
  const [w, h] = [pixels(width), pixels(height)];
  const upperLeft = corner ? '0 0' : `${-width / 2} ${-height / 2}`;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="${upperLeft} ${w / density} ${h / density}">${art}</svg>`;
};

/** Draws the same parts in the colours of each skin, and adds the skin to their names: "claw_1", "claw_2". */
export const framesPerSkin = <Color>(
  colors: Readonly<Record<string, Color>>,
  parts: (color: Color) => Readonly<Record<string, readonly [width: number, height: number, art: Art]>>,
): Frames =>
  Object.fromEntries(
    Object.entries(colors).flatMap(([skin, color]) =>
      Object.entries(parts(color)).map(([name, [width, height, art]]) => [
        `${name}_${skin}`,
        frame(width, height, art),
      ]),
    ),
  );
