/** The landing page: one game's large image over the whole screen, or the word "PLAY" below its small image, if any. */
import { addNode } from '../../common/widgets/parts';
import { Button, type Frame, type Node, Sprite } from '../../engine';
import { loadImage } from '../pictures';
import { promoUI, viewSize } from './ui';

const SMALL_SIZE = { width: 300, height: 300 };
const FRAME_SIZE = { width: 328, height: 328 };

type ImageAddresses = { large?: string | undefined; small?: string | undefined };

export class Landing {
  readonly node: Node;
  /** The small image with its frame, its plate and "PLAY". */
  private readonly smallParts: readonly Node[];
  private readonly small: Node;
  private readonly big: Node;
  /** Number of the last call of `show` or `hide`. An image that loads after a newer call is ignored. */
  private lastRequest = 0;

  /** `scale` is that of `parent`. The landing page fills the view all the same. */
  constructor(parent: Node, scale = 1) {
    const size = { width: viewSize().width / scale, height: viewSize().height / scale };
    this.node = addNode(parent, 'LuoDi', { ...size, active: false });
    // even if `onTap` is never called, the button keeps touches from everything behind it
    this.node.getOrAdd(Button);

    promoUI.addStretched(this.node, 'plum', { width: 2000, height: 3000 }, 'BG', 'sliced');
    promoUI.add(this.node, 'rays', { scale: 3 });

    const frame = promoUI.addStretched(this.node, 'frame', FRAME_SIZE, 'frame', 'sliced');
    const plate = promoUI.addStretched(this.node, 'plate', SMALL_SIZE);
    this.small = addNode(this.node, 'Small', SMALL_SIZE);
    const play = promoUI.add(this.node, 'play', { y: -208 }, 'startButton');
    this.smallParts = [frame, plate, this.small, play];

    this.big = addNode(this.node, 'Big');
    for (const image of [this.small, this.big]) image.getOrAdd(Sprite).sizeMode = 'fixed';
  }

  onTap(fn: () => void, owner: object): void {
    this.node.getOrAdd(Button).onClick(fn, owner);
  }

  /** Shows the large image or, without its address, the small one. Then calls `shown`, or `failed` if the image can't be
   *  shown; but neither if `show` or `hide` is called meanwhile. */
  show({ large, small }: ImageAddresses, shown: () => void, failed: () => void): void {
    this.lastRequest++;
    const request = this.lastRequest;
    const url = large || small;
    if (!url) {
      failed();
      return;
    }

    loadImage(url, (frame) => {
      if (request !== this.lastRequest) return;
      if (!frame || !this.node.isValid) {
        failed();
        return;
      }

      const isLarge = !!large;
      this.big.active = isLarge;
      for (const part of this.smallParts) part.active = !isLarge;
      const image = isLarge ? this.big : this.small;
      image.get(Sprite)!.frame = frame;
      if (isLarge) this.resizeLargeImage(frame);

      this.node.active = true;
      shown();
    });
  }

  /** Scales the large image so that it covers the whole screen without distortion. */
  private resizeLargeImage({ width, height }: Frame): void {
    const scale = Math.max(this.node.width / width, this.node.height / height);
    Object.assign(this.big, { width: width * scale, height: height * scale });
  }

  showWithoutImage(): void {
    this.node.active = true;
  }
  /** Hides the page. An image that is still loading won't show either. */
  hide(): void {
    this.lastRequest++;
    this.node.active = false;
  }
}
