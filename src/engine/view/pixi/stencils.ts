/** The shapes to which masks clip their nodes, as display objects of the renderer. */
import { CanvasSource, Graphics, Texture } from 'pixi.js';
import type { Frame } from '../../resources/atlas';
import type { Mask } from '../Mask';
import { Sprite } from '../Sprite';
import { Quad } from './boxes';

export class Stencil {
  readonly view: Graphics | Quad;
  private source: { frame: Frame; alphaThreshold: number } | null = null;

  constructor(readonly mask: Mask) {
    this.view = mask.kind === 'box' ? new Graphics() : new Quad();
  }

  isOutdated(): boolean {
    return (this.mask.kind === 'box') !== this.view instanceof Graphics;
  }

  draw(): void {
    const { view, mask } = this;
    const { node } = mask;
    const left = -node.anchorX * node.width;
    const bottom = -node.anchorY * node.height;
    if (view instanceof Graphics) {
      view.clear().rect(left, bottom, node.width, node.height).fill(0xffffff);
      return;
    }

    const frame = node.get(Sprite)?.frame;
    if (!frame?.pixels.image) return; // `draw` is called again when there is an image
    const isSameSource = this.source?.frame === frame && this.source.alphaThreshold === mask.alphaThreshold;
    if (!isSameSource) {
      this.source = { frame, alphaThreshold: mask.alphaThreshold };
      if (view.texture !== Texture.EMPTY) view.texture.destroy(true);
      view.texture = createMaskTexture(frame, frame.pixels.image, mask.alphaThreshold);
    }

    const { width, height } = frame.area;
    view.setMatrix(node.width / width, 0, 0, -node.height / height, left, bottom + node.height);
  }

  destroy(): void {
    if (this.view instanceof Quad && this.source) this.view.texture.destroy(true);
    this.view.destroy();
  }
}

/** A white copy of the image, transparent where the image's alpha is lower than `alphaThreshold`. */
function createMaskTexture(
  { area }: Frame,
  image: NonNullable<Frame['pixels']['image']>,
  alphaThreshold: number,
): Texture {
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(area.width);
  canvas.height = Math.ceil(area.height);
  const context = canvas.getContext('2d')!;
  context.drawImage(image, area.x, area.y, area.width, area.height, 0, 0, area.width, area.height);

  const edgeSharpness = 4; // the higher, the narrower the soft edge
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height);
  const { data } = pixels;
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3]! / 255;
    const shownAlpha = alpha < alphaThreshold ? 0 : Math.min(1, (alpha - alphaThreshold) * edgeSharpness + alpha);
    data[i] = data[i + 1] = data[i + 2] = 255;
    data[i + 3] = shownAlpha * 255;
  }
  context.putImageData(pixels, 0, 0);
  return new Texture({ source: new CanvasSource({ resource: canvas, resolution: 1 }) });
}
