/** Draws a label's text in the resolution of the screen. */
import { CanvasSource, Texture } from 'pixi.js';
import type { Color } from '../../types';
import { capitalHeight, hasLetter } from '../fonts';
import type { Label } from '../Label';
import type { Letter } from '../text';
import { Quad } from './boxes';

/** `density`: pixels per view unit. The canvas sets it. */
export const screen = { density: 1 };

const FALLBACK = '"PingFang SC", "Microsoft YaHei", "Noto Sans CJK SC", "Noto Sans SC", sans-serif';
/** Text on a node that is scaled up more than this is not drawn any finer. */
const FINEST = 4;
const css = ({ r, g, b }: Color) => `rgb(${r} ${g} ${b})`;

/** Labels that may be on the screen. */
const labels = new Set<LabelPart>();

/** Called every few frames: draws text again whose node has been scaled. */
export function sharpenLabels(): void {
  for (const label of labels)
    if (label.component.node.isActive) label.sharpen();
    else labels.delete(label);
}

export class LabelPart {
  /** At whole pixels, so that the letters' edges stay sharp. */
  readonly view = new Quad({ roundPixels: true });
  private texture: Texture | null = null;
  /** Pixels per unit of the node: those of the drawn text (`density`), and those needed at the last check (`seen`). */
  private density = 0;
  private seen = 0;
  private tint = 0;

  constructor(readonly component: Label) {}

  draw(): void {
    labels.add(this);
    // A label that appears small and grows is drawn for its full size from the start.
    this.paint(Math.max(screen.density, this.wanted()));
  }

  shade(): void {
    if (this.tint !== this.component.node.tint) this.draw();
  }

  /** Draws the text again if the node has another scale now, and had the same one at the last check. */
  sharpen(): void {
    const wanted = this.wanted();
    if (wanted === this.seen && Math.abs(wanted / this.density - 1) > 0.01 && wanted > 0) this.paint(wanted);
    this.seen = wanted;
  }

  free(): void {
    labels.delete(this);
    this.view.destroy();
    this.texture?.destroy(true);
  }

  private wanted(): number {
    const m = this.component.node.matrix();
    return Math.min(FINEST, Math.hypot(m[0]!, m[1]!)) * screen.density;
  }

  private paint(density: number): void {
    const { component: label, view } = this;
    const { node, lines, fontSize, lineHeight, outline } = label;
    this.density = density;
    this.tint = node.tint;
    const { width, height } = node;
    // Room around the text: letters are higher than their line, and an outline goes around them.
    const margin = Math.ceil(((outline?.width ?? 0) + fontSize * 0.4) * density);
    const canvas = document.createElement('canvas');
    canvas.width = Math.ceil(width * density) + 2 * margin;
    canvas.height = Math.ceil(height * density) + 2 * margin;
    const pen = canvas.getContext('2d')!;
    pen.setTransform(density, 0, 0, density, margin, margin);
    pen.font = `bold ${fontSize}px "${label.font}", ${FALLBACK}`;
    pen.textBaseline = 'alphabetic';
    pen.lineJoin = 'round';
    const capital = capitalHeight(label.font) * fontSize;
    const top = (height - lines.length * lineHeight) / 2;
    const share = { left: 0, center: 0.5, right: 1 }[label.align];
    const each = (draw: (letter: Letter, x: number, y: number) => void) =>
      lines.forEach((line, i) => {
        const x = (width - line.width) * share;
        const y = top + (i + 0.5) * lineHeight + capital / 2;
        for (const letter of line.letters) draw(letter, x + letter.x, y);
      });
    if (outline) {
      pen.strokeStyle = css(outline.color);
      each((letter, x, y) => {
        pen.lineWidth = 2 * outline.width + (letter.run.bold ? fontSize * 0.05 : 0);
        write(pen, 'strokeText', label.font, letter, x, y);
      });
    }
    each((letter, x, y) => {
      pen.fillStyle = pen.strokeStyle = css(letter.run.color ?? node.color);
      write(pen, 'fillText', label.font, letter, x, y);
      pen.lineWidth = fontSize * 0.05;
      if (letter.run.bold) write(pen, 'strokeText', label.font, letter, x, y);
    });
    this.texture?.destroy(true);
    this.texture = new Texture({ source: new CanvasSource({ resource: canvas, resolution: 1 }) });
    view.texture = this.texture;
    const unit = 1 / density;
    view.place(unit, 0, 0, -unit, -node.anchorX * width - margin * unit, (1 - node.anchorY) * height + margin * unit);
  }
}

/** Draws one letter where it was measured to be; text drawn as a whole might get another width. */
function write(
  pen: CanvasRenderingContext2D,
  how: 'fillText' | 'strokeText',
  font: string,
  { letter, width }: Letter,
  x: number,
  y: number,
): void {
  if (letter === ' ') return;
  if (hasLetter(font, letter)) {
    pen.textAlign = 'left';
    pen[how](letter, x, y);
  } else {
    pen.textAlign = 'center';
    pen[how](letter, x + width / 2, y, width);
  }
}
