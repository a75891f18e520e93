/** The picture of one game over the whole screen, or a small one with "PLAY" below it, on a ground of soft rays. */
import { addNode } from '../../common/widgets/parts';
import { Button, type Frame, type Node, Sprite } from '../../engine';
import { loadPicture } from '../pictures';
import { promoUI, visible } from './ui';

/** Of the small picture. */
const SIZE = { width: 300, height: 300 };
const FRAME = { width: 328, height: 328 };

export class Landing {
  readonly node: Node;
  /** The small picture and what belongs to it. */
  private readonly parts: readonly Node[];
  private readonly small: Node;
  private readonly big: Node;
  /** Counts what was asked for: a picture that comes late replaces none that was wanted after it. */
  private turn = 0;

  /** `scale`: of the page round it. */
  constructor(parent: Node, scale = 1) {
    const size = { width: visible().width / scale, height: visible().height / scale };
    this.node = addNode(parent, 'LuoDi', { ...size, active: false });
    // also without a tap of its own it lets none through
    this.node.getOrAdd(Button);
    promoUI.stretch(this.node, 'plum', { width: 2000, height: 3000 }, 'BG', 'sliced');
    promoUI.add(this.node, 'rays', { scale: 3 });
    const frame = promoUI.stretch(this.node, 'frame', FRAME, 'frame', 'sliced');
    const plate = promoUI.stretch(this.node, 'plate', SIZE);
    this.small = addNode(this.node, 'Small', SIZE);
    this.parts = [frame, plate, this.small, promoUI.add(this.node, 'play', { y: -208 }, 'startButton')];
    this.big = addNode(this.node, 'Big');
    for (const picture of [this.small, this.big]) picture.getOrAdd(Sprite).sizeMode = 'fixed';
  }

  onTap(fn: () => void, owner: object): void {
    this.node.getOrAdd(Button).onClick(fn, owner);
  }

  /** The large picture counts, the small one only without its address. `lost`: there is none to show, or nowhere. */
  show(large: string | undefined, small: string | undefined, shown: () => void, lost: () => void): void {
    const turn = ++this.turn;
    const url = large || small;
    if (!url) {
      lost();
      return;
    }
    loadPicture(url, (frame) => {
      if (turn !== this.turn) return;
      if (!frame || !this.node.isValid) {
        lost();
        return;
      }
      this.big.active = !!large;
      for (const part of this.parts) part.active = !large;
      (large ? this.big : this.small).get(Sprite)!.frame = frame;
      if (large) this.cover(frame);
      this.node.active = true;
      shown();
    });
  }

  /** The large picture keeps its shape: what a screen of another shape has no room for lies outside. */
  private cover({ width, height }: Frame): void {
    const scale = Math.max(this.node.width / width, this.node.height / height);
    Object.assign(this.big, { width: width * scale, height: height * scale });
  }

  /** Without a picture, where none can be known. */
  showPlain(): void {
    this.node.active = true;
  }
  /** Also what has not come yet. */
  hide(): void {
    this.turn++;
    this.node.active = false;
  }
}
