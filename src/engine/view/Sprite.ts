/** A picture on a node. The node takes the picture's size, since the game measures by it; a screen is not needed. */
import { SHOWS } from '../node/life';
import type { Frame, Pixels } from '../resources/atlas';
import type { Vec2 } from '../types';
import { Drawn } from './Drawn';

export type SizeMode = 'trimmed' | 'raw' | 'fixed';
export interface Fill {
  kind: 'horizontal' | 'radial';
  /** Share of the width or of a full turn, counted from the left edge or from the right-hand direction. */
  start: number;
  /** Negative: to the left, or clockwise. */
  range: number;
  /** Of a radial fill, as a share of the picture from its lower left. */
  centre: Vec2;
}

export class Sprite extends Drawn {
  private ownFrame: Frame | null = null;
  private ownSizeMode: SizeMode = 'trimmed';
  private ownDraw: 'simple' | 'sliced' | 'tiled' | 'filled' = 'simple';
  /** For the drawing; the game uses `fill`. */
  ownFill: Fill = { kind: 'horizontal', start: 0, range: 1, centre: { x: 0.5, y: 0.5 } };

  get frame(): Frame | null {
    return this.ownFrame;
  }
  set frame(frame: Frame | null) {
    if (this.ownFrame === frame) return;
    this.ownFrame = frame;
    this.fit();
  }

  /** `fixed` stretches the picture over the size that the node has. */
  get sizeMode(): SizeMode {
    return this.ownSizeMode;
  }
  set sizeMode(mode: SizeMode) {
    if (this.ownSizeMode === mode) return;
    this.ownSizeMode = mode;
    this.fit();
  }

  get draw(): 'simple' | 'sliced' | 'tiled' | 'filled' {
    return this.ownDraw;
  }
  set draw(draw: 'simple' | 'sliced' | 'tiled' | 'filled') {
    if (this.ownDraw === draw) return;
    this.ownDraw = draw;
    this.redraw();
  }

  /** May be changed in place. */
  get fill(): Fill {
    this.redraw();
    return this.ownFill;
  }
  set fill(fill: Fill) {
    this.redraw();
    this.ownFill = fill;
  }

  override describe(): string {
    return this.ownFrame?.name ?? '';
  }

  override [SHOWS](pixels: Pixels): boolean {
    return this.ownFrame?.pixels === pixels;
  }

  private fit(): void {
    const { node, ownFrame: frame, ownSizeMode: mode } = this;
    this.redraw();
    if (mode === 'fixed') return;
    node.width = (mode === 'raw' ? frame?.rawWidth : frame?.width) ?? 0;
    node.height = (mode === 'raw' ? frame?.rawHeight : frame?.height) ?? 0;
  }
}
