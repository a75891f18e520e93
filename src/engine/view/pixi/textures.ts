/** Images in graphics memory: uploaded when they are first shown, removed when the game releases them. */
import { ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { Frame, Pixels } from '../../resources/atlas';

const sources = new WeakMap<Pixels, TextureSource>();
const textures = new WeakMap<Frame, Texture>();

export function textureOf(frame: Frame | null): Texture {
  if (!frame) return Texture.EMPTY;
  let texture = textures.get(frame);
  if (!texture) {
    const { pixels, area, kept } = frame;
    const source = sourceOf(pixels);
    if (!source) return Texture.EMPTY;
    const trim = kept !== area && new Rectangle(kept.x - area.x, kept.y - area.y, kept.width, kept.height);
    texture = new Texture({
      source,
      frame: new Rectangle(kept.x, kept.y, kept.width, kept.height),
      ...(trim && { trim, orig: new Rectangle(0, 0, area.width, area.height) }),
    });
    textures.set(frame, texture);
  }
  return texture;
}

function sourceOf(pixels: Pixels): TextureSource | null {
  if (!pixels.image) return null;
  let source = sources.get(pixels);
  if (!source) {
    const made = new ImageSource({ resource: pixels.image, scaleMode: pixels.smooth ? 'linear' : 'nearest' });
    source = made;
    sources.set(pixels, made);
    pixels.onSmooth = () => {
      made.scaleMode = pixels.smooth ? 'linear' : 'nearest';
    };
    // If the image is shown again later, the renderer uploads it again by itself.
    pixels.onFree = () => made.unload();
    pixels.onRedraw = () => made.update();
  }
  return source;
}
