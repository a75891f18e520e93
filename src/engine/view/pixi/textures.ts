/** Images in graphics memory: uploaded when shown, removed by `releaseGraphics` or after at least one unused minute. */
import { ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { Frame, Pixels } from '../../resources/atlas';

const sources = new WeakMap<Pixels, TextureSource>();
const textures = new WeakMap<Frame, Texture>();

export function textureOf(frame: Frame | null): Texture {
  if (!frame) return Texture.EMPTY;
  const existing = textures.get(frame);
  if (existing) return existing;

  const { pixels, area, kept } = frame;
  const source = sourceOf(pixels);
  if (!source) return Texture.EMPTY;
  // `kept` is the part of `area` that belongs to this image: the rest, if any, counts as transparent
  const trim = frame.lacksMargins && new Rectangle(kept.x - area.x, kept.y - area.y, kept.width, kept.height);
  const texture = new Texture({
    source,
    frame: new Rectangle(kept.x, kept.y, kept.width, kept.height),
    ...(trim && { trim, orig: new Rectangle(0, 0, area.width, area.height) }),
  });
  textures.set(frame, texture);
  return texture;
}

function sourceOf(pixels: Pixels): TextureSource | null {
  if (!pixels.image) return null;
  const existing = sources.get(pixels);
  if (existing) return existing;

  const scaleMode = () => (pixels.smooth ? 'linear' : 'nearest');
  const source = new ImageSource({ resource: pixels.image, scaleMode: scaleMode() });
  sources.set(pixels, source);
  pixels.updateSmoothing = () => {
    source.scaleMode = scaleMode();
  };
  // if a released image is shown again, the renderer uploads it by itself
  pixels.releaseGraphics = () => source.unload();
  pixels.uploadAgain = () => source.update(); // for a canvas that has changed
  return source;
}
