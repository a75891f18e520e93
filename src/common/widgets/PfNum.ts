/** Shows a short text, mostly a number, as a row of images in one of the styles of `Enum_Num`. */
import { type Atlas, type Color, Component, Node, Sprite, type Vec2 } from '../../engine';
import type { Enum_Num } from '../CommonEnum';

/** How image names spell these characters. */
const imageNames: Readonly<Record<string, string>> = { '.': 'pt', '+': 'add', '-': 'sub' };

export class PfNum extends Component {
  /** Units by which a "-" is raised. */
  sub_diffY = 0;

  private imagePrefix = '';
  private anchor: Vec2 = { x: 0.5, y: 0.5 };
  private spacing = 0;
  private atlas: Atlas | null = null;
  private tint: Color = { r: 255, g: 255, b: 255 };
  private row: Node | null = null;
  private width = 0;
  private height = 0;
  private number = 0;

  /** Call this before any text is set. The spacing is added before each glyph, also before the first one. */
  setParam(style: Enum_Num, anchor: Vec2, spacing: number, atlas: Atlas | null) {
    this.imagePrefix = `n_${style}_`;
    this.anchor = anchor;
    this.spacing = spacing;
    this.atlas = atlas;

    this.row?.destroy();
    this.row = new Node('num');
    this.node.add(this.row);
  }

  setNum(value: number) {
    this.number = value;
    this.setString(String(value));
  }
  setString(text: string) {
    this.width = 0;
    this.height = 0;
    if (!this.atlas || !this.row) return;

    const characters = [...text];
    for (const [i, character] of characters.entries()) {
      const glyph = this.row.children[i] ?? this.addGlyph(this.row);
      const imageName = this.imagePrefix + (imageNames[character] ?? character);
      const frame = this.atlas.frame(imageName);
      const isAfterAnother = i > 0;
      // `joined` can be the same image with less of the outline at its left edge
      glyph.getOrAdd(Sprite).frame = isAfterAnother && frame?.joined ? frame.joined : frame;
      glyph.opacity = 255;

      glyph.x = this.width + this.spacing;
      glyph.y = character === '-' ? this.sub_diffY : 0;
      this.width += this.spacing + glyph.width;
      this.height = glyph.height;
    }

    const unusedGlyphs = this.row.children.slice(characters.length);
    for (const glyph of unusedGlyphs) glyph.opacity = 0;

    this.row.x = -this.width * this.anchor.x;
    this.row.y = -this.height * this.anchor.y;
  }
  private addGlyph(row: Node): Node {
    const glyph = new Node('glyph');
    glyph.anchorX = 0;
    glyph.anchorY = 0;
    glyph.color = this.tint;
    // the raw width leaves out the outlines, so those of neighbouring glyphs can overlap
    glyph.getOrAdd(Sprite).sizeMode = 'raw';
    row.add(glyph);
    return glyph;
  }

  set color(color: Color) {
    this.tint = color;
    for (const glyph of this.row?.children ?? []) glyph.color = color;
  }
  get value() {
    return this.number;
  }
  get size() {
    return { width: this.width, height: this.height };
  }
}
