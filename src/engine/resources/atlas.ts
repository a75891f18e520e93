/** Pictures: the pixels of one file, and the named frames cut from it. */
import type { Part, Rect, Vec2 } from '../types';

/** Each has an image of its own; few atlases have all three. */
export const PARTS: readonly Part[] = ['first', 'second', 'rest'];

/** One picture file. `image` is null in plain Node, where only sizes count, and while a late picture has not come. */
export class Pixels {
  /** Set by the drawing: called when `smooth` changes, and when the memory on the graphics side can go. */
  onSmooth: (() => void) | null = null;
  onFree: (() => void) | null = null;
  onRedraw: (() => void) | null = null;
  private blurs = true;

  constructor(
    readonly path: string,
    readonly width: number,
    readonly height: number,
    public image: ImageBitmap | HTMLCanvasElement | null,
  ) {}

  get smooth(): boolean {
    return this.blurs;
  }
  set smooth(value: boolean) {
    this.blurs = value;
    this.onSmooth?.();
  }
}

/** A picture. Its empty margins are trimmed; the raw size has them. Sizes are in view units, `area` in the file's
 *  pixels. */
export class Frame {
  readonly width: number;
  readonly height: number;
  readonly rawWidth: number;
  readonly rawHeight: number;
  /** Centre of the trimmed picture, counted from that of the raw one. */
  readonly offset: Vec2 = { x: 0, y: 0 };
  /** Edges that a sliced sprite keeps as they are, in view units; null: a third of the picture each. */
  readonly edges: Edges | null = null;
  /** What of `area` stands in the file; the rest of it is empty, and others have their pixels there. */
  readonly kept: Rect;
  /** For a row of pictures that share their outlines: the same as it stands behind another. */
  joined: Frame | null = null;

  constructor(
    readonly name: string,
    readonly pixels: Pixels,
    readonly area: Rect,
    /** Pixels a view unit. */
    readonly scale: number,
    more: Partial<Pick<Frame, 'rawWidth' | 'rawHeight' | 'offset' | 'edges' | 'kept'>> = {},
  ) {
    this.width = this.rawWidth = area.width / scale;
    this.height = this.rawHeight = area.height / scale;
    this.kept = area;
    Object.assign(this, more);
  }
}

export interface Edges {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** An atlas file. `sourceSize` and `spriteSourceSize` stand there only for trimmed pictures. */
export interface AtlasFile {
  frames: Record<
    string,
    {
      frame: { x: number; y: number; w: number; h: number };
      sourceSize?: { w: number; h: number };
      spriteSourceSize?: { x: number; y: number };
      /** In pixels. */
      borders?: Edges;
      /** Pixels on the left that are left out where a neighbour stands. */
      joint?: number;
      /** The image in which it stands, if not in that of the rest. */
      part?: EarlyPart;
      /** Pixels a view unit, where it differs from the others. */
      scale?: number;
      /** The part of the frame that stands in the image; round it all is empty. */
      kept?: { x: number; y: number; w: number; h: number };
    }
  >;
  /** The image of the rest, and small ones with what is shown before that is needed. `scale`: pixels a view unit. */
  meta: ImageFile & { scale?: string | number } & Partial<Record<EarlyPart, ImageFile>>;
}
export type EarlyPart = Exclude<Part, 'rest'>;
export interface ImageFile {
  image: string;
  size?: { w: number; h: number };
}

export class Atlas {
  private readonly frames = new Map<string, Frame>();

  constructor(
    { frames, meta }: AtlasFile,
    private readonly parts: Readonly<Partial<Record<Part, Pixels>>>,
  ) {
    for (const [name, entry] of Object.entries(frames)) {
      const { frame, kept, sourceSize, spriteSourceSize, borders, joint, part = 'rest' } = entry;
      const scale = entry.scale ?? Number(meta.scale ?? 1);
      const raw = sourceSize ?? frame;
      const { x, y } = spriteSourceSize ?? { x: 0, y: 0 };
      const from = (left: number) =>
        new Frame(
          name,
          parts[part]!,
          { x: frame.x + left, y: frame.y, width: frame.w - left, height: frame.h },
          scale,
          {
            rawWidth: raw.w / scale,
            rawHeight: raw.h / scale,
            offset: { x: (x + (frame.w + left - raw.w) / 2) / scale, y: ((raw.h - frame.h) / 2 - y) / scale },
            ...(borders && {
              edges: {
                left: borders.left / scale,
                right: borders.right / scale,
                top: borders.top / scale,
                bottom: borders.bottom / scale,
              },
            }),
            ...(kept && { kept: { x: kept.x, y: kept.y, width: kept.w, height: kept.h } }),
          },
        );
      const picture = from(0);
      if (joint) picture.joined = from(joint);
      this.frames.set(name, picture);
    }
  }

  frame(name: string): Frame | null {
    return this.frames.get(name) ?? null;
  }

  get first(): Frame | null {
    return this.frames.values().next().value ?? null;
  }

  get smooth(): boolean {
    return this.images[0]!.smooth;
  }
  set smooth(value: boolean) {
    for (const pixels of this.images) pixels.smooth = value;
  }

  /** One frame of each of its images that has come. */
  get samples(): Frame[] {
    const frames = [...this.frames.values()];
    const come = this.images.filter(({ image }) => image !== null);
    return come.flatMap((pixels) => frames.find((frame) => frame.pixels === pixels) ?? []);
  }
  get images(): Pixels[] {
    return Object.values(this.parts);
  }
}

/** A canvas that somebody else draws on, as a frame. `redraw` shows what it holds by now. */
export function canvasFrame(canvas: HTMLCanvasElement): { frame: Frame; redraw(): void } {
  const { width, height } = canvas;
  const pixels = new Pixels('canvas', width, height, canvas);
  return {
    frame: new Frame('canvas', pixels, { x: 0, y: 0, width, height }, 1),
    redraw: () => pixels.onRedraw?.(),
  };
}

/** Equal parts of a frame, row by row from the upper left. */
export function cutFrame(frame: Frame, columns: number, rows: number): Frame[] {
  const { name, pixels, area, scale } = frame;
  const [width, height] = [area.width / columns, area.height / rows];
  return Array.from({ length: columns * rows }, (_, i) => {
    const [x, y] = [area.x + (i % columns) * width, area.y + Math.floor(i / columns) * height];
    return new Frame(`${name}_${i}`, pixels, { x, y, width, height }, scale);
  });
}
