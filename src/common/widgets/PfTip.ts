/** A short message that rises, fades out and removes itself. */
import { type Atlas, act, type Color, Component, Layout, Sprite, type Vec2 } from '../../engine';
import { adjustScreen } from '../screen';
import { AtlasImages, addImage, addLabel, addNode, setLook } from './parts';

export const tipUI = new AtlasImages('images/homeUI/package_homeui', ['tip_bg']);

/** Greatest width of a text, and the least total space above and below a wrapped text. */
const MAX_TEXT_WIDTH = 600;
const LINES_MARGIN = 24;

export class PfTip extends Component {
  readonly board = tipUI.addStretched(this.node, 'tip_bg', {}, 'bg', 'sliced');
  /** A row of images, which is shown instead of the label if there is no text. */
  readonly sp_font = addNode(this.board, 'sp', { scale: 1.1 });
  readonly label_font = addLabel(this.board, 'font', '', 25);

  constructor() {
    super();
    const row = { kind: 'row', fitToContent: true };
    Object.assign(this.board.getOrAdd(Layout), row, { padding: { left: 40, right: 40, top: 0, bottom: 0 } });
    Object.assign(this.sp_font.getOrAdd(Layout), row, { gap: { x: 5, y: 0 } });
    Object.assign(this.label_font, { lineHeight: 30, align: 'center' });
  }

  override start() {
    adjustScreen(this.node);
  }

  /** Shows the text, or the images if the text is empty. Any `position` just lowers the tip by 150 units. */
  show(
    text: string,
    atlas: Atlas | null,
    frameNames: readonly string[],
    position: Vec2 | null,
    color: Color,
    fontSize?: number | null,
  ) {
    const hasText = text !== '';
    this.node.y = position ? -150 : 0;
    this.label_font.node.active = hasText;
    this.sp_font.active = !hasText;

    if (hasText) {
      this.label_font.text = text;
      this.label_font.node.color = color;
      if (fontSize) this.label_font.fontSize = fontSize;
      if (this.label_font.node.width > MAX_TEXT_WIDTH) this.wrapText();
    } else {
      this.addImages(atlas, frameNames);
    }

    this.node.run(act.moveBy(1.5, 0, 100), act.fadeTo(0.2, 0), act.destroySelf);
  }

  /** Texts from a server may be too long for one line. */
  private wrapText() {
    const { board, label_font } = this;
    const { node } = label_font;
    label_font.overflow = 'wrap';
    node.width = MAX_TEXT_WIDTH;
    board.height = Math.max(board.height, node.height + LINES_MARGIN);
  }

  /** Adds a row of images. All are scaled to the height of the first one. */
  private addImages(atlas: Atlas | null, frameNames: readonly string[]) {
    let height = 0;
    for (const name of frameNames) {
      const image = addImage(this.sp_font, name, {}, atlas);
      height ||= image.height;
      if (image.height !== height && image.height > 0) {
        const width = (image.width * height) / image.height;
        image.get(Sprite)!.sizeMode = 'fixed';
        setLook(image, { width, height });
      }
    }
  }
}
