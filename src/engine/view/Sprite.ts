/** An image on a node. `sizeMode` works even without a screen, as game rules depend on the node's size. */
import { SHOWS_IMAGE } from '../node/life';
import type { Frame, Pixels } from '../resources/atlas';
import type { Vec2 } from '../types';
import { Drawn } from './Drawn';

export type SizeMode = 'trimmed' | 'raw' | 'fixed';
export interface Fill {
  kind: 'horizontal' | 'vertical' | 'radial';
  /** Where the visible part begins, from 0 to 1: from the left or lower edge or, if radial, counter-clockwise from the
   *  right. */
  start: number;
  /** Size of the visible part: 1 is the image's width or height, or a full turn. Negative: to the left of `start`, below
   *  it, or clockwise. */
  range: number;
  /** Centre of a radial fill: (0, 0) is the image's lower left corner, (1, 1) its upper right corner. */
  centre: Vec2;
}

export class Sprite extends Drawn {
  private ownFrame: Frame | null = null;
  private ownSizeMode: SizeMode = 'trimmed';
  private ownDrawMode: 'simple' | 'sliced' | 'tiled' | 'filled' = 'simple';
  /** For the renderer; game code uses `fill`. */
  ownFill: Fill = { kind: 'horizontal', start: 0, range: 1, centre: { x: 0.5, y: 0.5 } };

  get frame(): Frame | null {
    return this.ownFrame;
  }
  set frame(frame: Frame | null) {
    if (this.ownFrame === frame) return;
    this.ownFrame = frame;
    this.requestRedraw();
    this.resizeNode();
  }

  /** `trimmed`: the node gets the frame's `width` and `height`; `raw`: `rawWidth` and `rawHeight`; `fixed`: neither. */
  get sizeMode(): SizeMode {
    return this.ownSizeMode;
  }
  set sizeMode(mode: SizeMode) {
    if (this.ownSizeMode === mode) return;
    this.ownSizeMode = mode;
    this.requestRedraw();
    this.resizeNode();
  }

  get drawMode(): 'simple' | 'sliced' | 'tiled' | 'filled' {
    return this.ownDrawMode;
  }
  set drawMode(mode: 'simple' | 'sliced' | 'tiled' | 'filled') {
    if (this.ownDrawMode === mode) return;
    this.ownDrawMode = mode;
    this.requestRedraw();
  }

  /** `sprite.fill.range = 0.5` works, too: even reading `fill` has the sprite drawn again. */
  get fill(): Fill {
    this.requestRedraw();
    return this.ownFill;
  }
  set fill(fill: Fill) {
    this.requestRedraw();
    this.ownFill = fill;
  }

  override describe(): string {
    return this.ownFrame?.name ?? '';
  }

  override [SHOWS_IMAGE](pixels: Pixels): boolean {
    return this.ownFrame?.pixels === pixels;
  }

  private resizeNode(): void {
    const { node, ownFrame: frame, ownSizeMode: mode } = this;
    if (mode === 'fixed') return;
    node.width = (mode === 'raw' ? frame?.rawWidth : frame?.width) ?? 0;
    node.height = (mode === 'raw' ? frame?.rawHeight : frame?.height) ?? 0;
  }
}
