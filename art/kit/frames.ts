/** What one frame of an atlas is, before it becomes pixels. */
import type { Art } from './draw';

export interface Frame {
  /** In units of the 720-wide design: the game measures from it. Ink and margin included. */
  width: number;
  height: number;
  /** Centred on (0, 0), unless `corner` says that it starts at its upper left corner. */
  art: Art;
  corner?: boolean;
  /** On the left and on the right the picture is drawn so much wider than it counts: neighbours share their outlines. */
  overhang?: number;
  /** What of the overhang is left on the left side when a neighbour stands there. */
  joint?: number;
  /** Edges that keep their shape when the frame is stretched (a nine-slice), in units. */
  borders?: { left: number; right: number; top: number; bottom: number };
  /** Times the atlas's density, 1 unless it says so: light and smoke without a sharp edge look the same with half as
   *  many pixels in each direction; so does what the game only shows smaller, and what it enlarges needs more. */
  detail?: number;
}
export type Frames = Record<string, Frame>;

/** What the module of an atlas exports. */
export interface AtlasPlan {
  /** Pixels a unit. */
  density: number;
  /** Of WebP; 80 unless the pictures are soft. */
  quality?: number;
  /** Each frame is continued by so many pixels of its own edge, 2 unless it says more: neighbouring tiles then meet
   *  without a hairline. The file's colours run into each other over 2 pixels. */
  edge?: number;
  /** Frames that a new player sees while the rest may still be on its way, at home and in the first stage: both get a
   *  small image of their own. */
  first?: RegExp;
  second?: RegExp;
  /** Empty margins take no room in the image. Only for frames that are always shown whole. */
  trims?: boolean;
  frames(): Frames;
}

export const frame = (width: number, height: number, art: Art, more: Partial<Frame> = {}): Frame => ({
  width,
  height,
  art,
  ...more,
});
/** A nine-slice whose four edges are equally wide. */
export const sliced = (edge: number): Pick<Frame, 'borders'> => ({
  borders: { left: edge, right: edge, top: edge, bottom: edge },
});

/** Frames from a list: `series('k', 1, 31, (look) => …)` makes k1 to k31. */
export const series = (name: string, first: number, last: number, make: (i: number) => Frame): Frames =>
  Object.fromEntries(Array.from({ length: last - first + 1 }, (_, i) => [`${name}${first + i}`, make(first + i)]));

/** A film: `make` gets the time from 0 to 1 (`loops`: 1 would be the first frame again), and the number of the frame. */
export const film = (
  name: string,
  count: number,
  width: number,
  height: number,
  make: (t: number, i: number) => Art,
  loops = false,
): Frames => series(name, 0, count - 1, (i) => frame(width, height, make(i / (loops ? count : count - 1), i)));

export const drawnWidth = ({ width, overhang = 0 }: Frame): number => width + 2 * overhang;

export const svg = (frame: Frame, density = 1): string => {
  const [width, { height, art, corner }] = [drawnWidth(frame), frame];
  const [w, h] = [Math.ceil(width * density - 0.01), Math.ceil(height * density - 0.01)];
  const from = corner ? '0 0' : `${-width / 2} ${-height / 2}`;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="${from} ${w / density} ${h / density}">${art}</svg>`;
};

/** The same parts in the colors of each skin: "claw_1", "claw_2". */
export const skinned = <Color>(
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
