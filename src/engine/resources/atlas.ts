/** Images: `Pixels` is one image file or canvas, a `Frame` a part or all of it, and an `Atlas` has frames by name. */
import type { AtlasPart, Rect, Vec2 } from '../types';

/** All parts that an atlas can have, in the order of `Atlas.images`. */
export const PARTS: readonly AtlasPart[] = ['first', 'home', 'second', 'rest'];

/** One image file or canvas. `image` is null until it is downloaded, and in plain Node, where only sizes matter. */
export class Pixels {
  /** The renderer sets these three functions. The last one is for a canvas with new content. */
  updateSmoothing: (() => void) | null = null;
  releaseGraphics: (() => void) | null = null;
  uploadAgain: (() => void) | null = null;
  private isSmooth = true;

  constructor(
    readonly path: string,
    readonly width: number,
    readonly height: number,
    public image: ImageBitmap | HTMLCanvasElement | null = null,
  ) {}

  get smooth(): boolean {
    return this.isSmooth;
  }
  set smooth(value: boolean) {
    this.isSmooth = value;
    this.updateSmoothing?.();
  }
}

/** One image, usually a part of a larger file. The raw size is the `sourceSize` in the atlas file, if there is one.
 *  Sizes are in view units, `area` and `kept` are in pixels of the file. */
export class Frame {
  readonly width: number;
  readonly height: number;
  readonly rawWidth: number;
  readonly rawHeight: number;
  /** Centre of the image, relative to the centre of the area of `rawWidth` x `rawHeight`. */
  readonly offset: Vec2 = { x: 0, y: 0 };
  /** Widths of the borders, in view units; a sliced sprite doesn't widen them. Null: a third of the image per side. */
  readonly edges: Edges | null = null;
  /** The part of the file that belongs to this image. The rest of `area` may hold others, and counts as transparent. */
  readonly kept: Rect;
  /** For a character after another one in a text: this image with less outline on the left. */
  joined: Frame | null = null;

  constructor(
    readonly name: string,
    readonly pixels: Pixels,
    readonly area: Rect,
    /** Pixels per view unit. */
    readonly scale: number,
    more: Partial<Pick<Frame, 'rawWidth' | 'rawHeight' | 'offset' | 'edges' | 'kept'>> = {},
  ) {
    this.width = this.rawWidth = area.width / scale;
    this.height = this.rawHeight = area.height / scale;
    this.kept = area;
    Object.assign(this, more);
  }

  get lacksMargins(): boolean {
    return this.kept !== this.area;
  }
}

export interface Edges {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** An atlas file. `spriteSourceSize`: upper left corner of `frame`, relative to that of the area `sourceSize`. */
export interface AtlasFile {
  frames: Record<
    string,
    {
      frame: { x: number; y: number; w: number; h: number };
      sourceSize?: { w: number; h: number };
      spriteSourceSize?: { x: number; y: number };
      /** Widths of the borders that a sliced sprite doesn't widen, in pixels. */
      borders?: Edges;
      /** Pixels cut off the image's left edge where it follows another character in a text. */
      joint?: number;
      /** Which of the atlas's image files contains the frame; `rest` if left out. */
      part?: EarlyPart;
      /** Pixels per view unit, if different from `meta.scale`. */
      scale?: number;
      /** `frame` without its transparent margins, if other images may lie there in the file. */
      kept?: { x: number; y: number; w: number; h: number };
    }
  >;
  /** The image file of the part `rest`, and those of the earlier parts. `scale`: pixels per view unit. */
  meta: ImageFile & { scale?: string | number } & Partial<Record<EarlyPart, ImageFile>>;
}
export type EarlyPart = Exclude<AtlasPart, 'rest'>;
export interface ImageFile {
  image: string;
  size?: { w: number; h: number };
}

/** The part of a rectangle that does not lie to the left of `x`. */
function partRightOf(x: number, rectangle: { x: number; y: number; w: number; h: number }): Rect {
  const left = Math.max(x, rectangle.x);
  return { x: left, y: rectangle.y, width: rectangle.x + rectangle.w - left, height: rectangle.h };
}

export class Atlas {
  private readonly frames = new Map<string, Frame>();

  constructor(
    { frames, meta }: AtlasFile,
    private readonly parts: Readonly<Partial<Record<AtlasPart, Pixels>>>,
  ) {
    for (const [name, entry] of Object.entries(frames)) {
      const { frame, kept, sourceSize, spriteSourceSize, borders, joint, part = 'rest' } = entry;
      const scale = entry.scale ?? Number(meta.scale ?? 1);
      const raw = sourceSize ?? frame;
      const { x, y } = spriteSourceSize ?? { x: 0, y: 0 };
      const edges = borders && {
        left: borders.left / scale,
        right: borders.right / scale,
        top: borders.top / scale,
        bottom: borders.bottom / scale,
      };

      const createFrame = (cutLeft: number) => {
        const area = { x: frame.x + cutLeft, y: frame.y, width: frame.w - cutLeft, height: frame.h };
        const offsetX = x + (frame.w + cutLeft - raw.w) / 2;
        const offsetY = (raw.h - frame.h) / 2 - y;
        return new Frame(name, parts[part]!, area, scale, {
          rawWidth: raw.w / scale,
          rawHeight: raw.h / scale,
          offset: { x: offsetX / scale, y: offsetY / scale },
          ...(edges && { edges }),
          ...(kept && { kept: partRightOf(area.x, kept) }),
        });
      };
      const wholeFrame = createFrame(0);
      if (joint) wholeFrame.joined = createFrame(joint);
      this.frames.set(name, wholeFrame);
    }
  }

  frame(name: string): Frame | null {
    return this.frames.get(name) ?? null;
  }

  get firstFrame(): Frame | null {
    return this.frames.values().next().value ?? null;
  }

  get smooth(): boolean {
    return this.images[0]!.smooth;
  }
  set smooth(value: boolean) {
    for (const pixels of this.images) pixels.smooth = value;
  }

  /** One frame from each image file that is already downloaded. */
  get oneFramePerImage(): Frame[] {
    const frames = [...this.frames.values()];
    const downloaded = this.images.filter(({ image }) => image !== null);
    return downloaded.flatMap((pixels) => frames.find((frame) => frame.pixels === pixels) ?? []);
  }
  get images(): Pixels[] {
    return Object.values(this.parts);
  }
}

/** Creates a frame that shows a canvas. Call `redraw` after each change of the canvas. */
export function canvasFrame(canvas: HTMLCanvasElement): { frame: Frame; redraw(): void } {
  const { width, height } = canvas;
  const pixels = new Pixels('canvas', width, height, canvas);
  return {
    frame: new Frame('canvas', pixels, { x: 0, y: 0, width, height }, 1),
    redraw: () => pixels.uploadAgain?.(),
  };
}

/** Cuts a frame into equal parts, row by row from the upper left. */
export function cutFrame(frame: Frame, columns: number, rows: number): Frame[] {
  const { name, pixels, area, scale } = frame;
  const [width, height] = [area.width / columns, area.height / rows];
  return Array.from({ length: columns * rows }, (_, i) => {
    const [x, y] = [area.x + (i % columns) * width, area.y + Math.floor(i / columns) * height];
    return new Frame(`${name}_${i}`, pixels, { x, y, width, height }, scale);
  });
}
