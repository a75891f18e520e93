/** A short message that rises, fades out and removes itself. */
import { type Atlas, act, type Color, Component, type Label, Node, Sprite, type Vec2 } from '../../engine';
import { adjustScreen } from '../screen';

/** Of a line, and what the board keeps free above and below several. */
const WIDEST = 600;
const MARGIN = 24;

export class PfTip extends Component {
  /** Set by the prefab: the label, and the row of pictures that stands in its place. */
  label_font!: Label;
  sp_font!: Node;

  override start() {
    adjustScreen(this.node);
  }

  /** Shows the text, or without one the pictures. A tip with any position stands low, whatever the position. */
  show(
    text: string,
    atlas: Atlas | null,
    frameNames: readonly string[],
    position: Vec2 | null,
    color: Color,
    fontSize?: number | null,
  ) {
    this.node.y = position ? -150 : 0;
    this.label_font.node.active = text !== '';
    this.sp_font.active = text === '';
    if (text !== '') {
      this.label_font.text = text;
      this.label_font.node.color = color;
      if (fontSize) this.label_font.fontSize = fontSize;
      if (this.label_font.node.width > WIDEST) this.wrap();
    } else {
      this.addPictures(atlas, frameNames);
    }
    this.node.run(act.moveBy(1.5, 0, 100), act.fadeTo(0.2, 0), act.destroySelf);
  }

  /** What a server says may be long. */
  private wrap() {
    const { node } = this.label_font;
    this.label_font.overflow = 'wrap';
    node.width = WIDEST;
    const board = node.parent!;
    board.height = Math.max(board.height, node.height + MARGIN);
  }

  /** All as high as the first one. */
  private addPictures(atlas: Atlas | null, frameNames: readonly string[]) {
    let height = 0;
    for (const name of frameNames) {
      const picture = new Node(name);
      const sprite = picture.getOrAdd(Sprite);
      sprite.frame = atlas?.frame(name) ?? null;
      height ||= picture.height;
      if (picture.height !== height && picture.height > 0) {
        const width = (picture.width * height) / picture.height;
        sprite.sizeMode = 'fixed';
        picture.width = width;
        picture.height = height;
      }
      this.sp_font.add(picture);
    }
  }
}
