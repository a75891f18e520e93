/** Draws a label's text into an image of its own, which is drawn again when the label changes. */
import { CanvasSource, Texture } from 'pixi.js';
import type { Color } from '../../types';
import { capitalHeight, hasLetter } from '../fonts';
import type { Label } from '../Label';
import type { Letter } from '../text';
import { Quad } from './boxes';

/** `density`: canvas pixels per view unit, set in canvas.ts. */
export const screen = { density: 1 };

const FALLBACK = '"PingFang SC", "Microsoft YaHei", "Noto Sans CJK SC", "Noto Sans SC", sans-serif';
/** Text is drawn for this scale at most. At larger scales, its image is stretched. */
const MAX_SCALE = 4;
const cssColor = ({ r, g, b }: Color) => `rgb(${r} ${g} ${b})`;

const labels = new Set<LabelPart>();

/** Called every few frames. */
export function redrawScaledLabels(): void {
  for (const label of labels)
    if (label.component.node.isActive) label.redrawIfScaled();
    else labels.delete(label);
}

export class LabelPart {
  /** `roundPixels`: between two pixels, the letters would be blurred. */
  readonly view = new Quad({ roundPixels: true });
  private texture: Texture | null = null;
  /** Pixels per unit of the node: as the text is drawn now, and as was needed at the last check. */
  private drawnDensity = 0;
  private lastNeededDensity = 0;
  private tint = 0;

  constructor(readonly component: Label) {}

  draw(): void {
    labels.add(this);
    // A label that appears small may grow, so it is first drawn for scale 1.
    this.drawWithDensity(Math.max(screen.density, this.neededDensity()));
  }

  updateColor(): void {
    if (this.tint !== this.component.node.tint) this.draw();
  }

  /** Waits until two checks in a row need the same density, so that growing text isn't drawn at every check. */
  redrawIfScaled(): void {
    const density = this.neededDensity();
    const hasStopped = density === this.lastNeededDensity;
    const differs = Math.abs(density / this.drawnDensity - 1) > 0.01;
    if (hasStopped && differs && density > 0) this.drawWithDensity(density);
    this.lastNeededDensity = density;
  }

  destroy(): void {
    labels.delete(this);
    this.view.destroy();
    this.texture?.destroy(true);
  }

  private neededDensity(): number {
    const m = this.component.node.worldMatrix();
    return Math.min(MAX_SCALE, Math.hypot(m[0]!, m[1]!)) * screen.density;
  }

  private drawWithDensity(density: number): void {
    const { component: label, view } = this;
    const { node, fontSize, outline } = label;
    this.drawnDensity = density;
    this.tint = node.tint;

    // Room around the text: letters may be higher than their line, and an outline goes around them.
    const margin = Math.ceil(((outline?.width ?? 0) + fontSize * 0.4) * density);
    const canvas = drawText(label, density, margin);
    this.texture?.destroy(true);
    this.texture = new Texture({ source: new CanvasSource({ resource: canvas, resolution: 1 }) });
    view.texture = this.texture;

    const unit = 1 / density;
    const left = -node.anchorX * node.width - margin * unit;
    const top = (1 - node.anchorY) * node.height + margin * unit;
    view.setMatrix(unit, 0, 0, -unit, left, top); // minus, because the image's own y axis points down
  }
}

/** `density`: pixels per unit of the node. `margin`: pixels on each side. */
function drawText(label: Label, density: number, margin: number): HTMLCanvasElement {
  const { node, lines, fontSize, lineHeight, outline } = label;
  const { width, height } = node;
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(width * density) + 2 * margin;
  canvas.height = Math.ceil(height * density) + 2 * margin;
  const context = canvas.getContext('2d')!;
  context.setTransform(density, 0, 0, density, margin, margin);
  context.font = `bold ${fontSize}px "${label.font}", ${FALLBACK}`;
  context.textBaseline = 'alphabetic';
  context.lineJoin = 'round';

  const capital = capitalHeight(label.font) * fontSize;
  const top = (height - lines.length * lineHeight) / 2;
  const startShare = { left: 0, center: 0.5, right: 1 }[label.align];
  const forEachLetter = (draw: (letter: Letter, x: number, y: number) => void) =>
    lines.forEach((line, i) => {
      const x = (width - line.width) * startShare;
      const middle = top + (i + 0.5) * lineHeight;
      const baseline = middle + capital / 2;
      for (const letter of line.letters) draw(letter, x + letter.x, baseline);
    });

  const boldWidth = fontSize * 0.05;
  if (outline) {
    context.strokeStyle = cssColor(outline.color);
    forEachLetter((letter, x, y) => {
      context.lineWidth = 2 * outline.width + (letter.run.bold ? boldWidth : 0);
      drawLetter(context, 'strokeText', label.font, letter, x, y);
    });
  }
  forEachLetter((letter, x, y) => {
    const color = cssColor(letter.run.color ?? node.color);
    context.fillStyle = color;
    context.strokeStyle = color;
    context.lineWidth = boldWidth;
    drawLetter(context, 'fillText', label.font, letter, x, y);
    if (letter.run.bold) drawLetter(context, 'strokeText', label.font, letter, x, y);
  });
  return canvas;
}

/** Draws one letter where it was measured to be; text drawn as a whole might get another width. */
function drawLetter(
  context: CanvasRenderingContext2D,
  method: 'fillText' | 'strokeText',
  font: string,
  { letter, width }: Letter,
  x: number,
  y: number,
): void {
  if (letter === ' ') return;
  if (hasLetter(font, letter)) {
    context.textAlign = 'left';
    context[method](letter, x, y);
  } else {
    context.textAlign = 'center';
    context[method](letter, x + width / 2, y, width);
  }
}
