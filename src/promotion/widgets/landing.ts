/** The landing page: one game's large image over the whole screen, or its small image above the word "PLAY". */
import { addNode } from '../../common/widgets/parts';
import { Button, type Frame, type Node, Sprite } from '../../engine';
import { loadPicture } from '../pictures';
import { promoUI, visible } from './ui';

/** Size of the small image. */
const SIZE = { width: 300, height: 300 };
const FRAME = { width: 328, height: 328 };

export class Landing {
  readonly node: Node;
  /** The small image with its frame, its plate and "PLAY". */
  private readonly parts: readonly Node[];
  private readonly small: Node;
  private readonly big: Node;
  /** Number of the last request. An image that loads after a newer request is ignored. */
  private turn = 0;

  /** `scale` is that of `parent`. The landing page fills the view all the same. */
  constructor(parent: Node, scale = 1) {
    const size = { width: visible().width / scale, height: visible().height / scale };
    this.node = addNode(parent, 'LuoDi', { ...size, active: false });
    // even before `onTap` is called, the button keeps touches from everything behind it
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

  /** Shows the large image, or the small one if `large` has no address. Calls `lost` if the image can't be shown. */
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

  /** Scales the large image so that it covers the whole screen without distortion. */
  private cover({ width, height }: Frame): void {
    const scale = Math.max(this.node.width / width, this.node.height / height);
    Object.assign(this.big, { width: width * scale, height: height * scale });
  }

  /** Shows the page without an image of the game. */
  showPlain(): void {
    this.node.active = true;
  }
  /** Hides the page. An image that is still loading won't show either. */
  hide(): void {
    this.turn++;
    this.node.active = false;
  }
}
