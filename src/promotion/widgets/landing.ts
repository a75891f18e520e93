/** The picture of one game over the whole screen, or a small one with "PLAY" below it, on a ground of soft rays. */
import { group } from '../../common/widgets/parts';
import { Button, type Node, Sprite } from '../../engine';
import { loadPicture } from '../pictures';
import { promoUI, visible } from './ui';

export class Landing {
  readonly node: Node;
  private readonly small: Node;
  private readonly start: Node;
  private readonly big: Node;

  constructor(parent: Node) {
    this.node = group(parent, 'LuoDi', { ...visible(), active: false });
    const ground = { width: 2000, height: 3000 };
    promoUI.stretch(this.node, 'black', ground, 'BG', 'sliced');
    promoUI.add(this.node, 'rays', { scale: 3 });
    this.small = group(this.node, 'Small', { width: 300, height: 300 });
    this.start = promoUI.add(this.node, 'play', { y: -208 }, 'startButton');
    this.big = group(this.node, 'Big', { ...visible() });
    for (const picture of [this.small, this.big]) picture.getOrAdd(Sprite).sizeMode = 'fixed';
  }

  onTap(fn: () => void, owner: object): void {
    this.node.getOrAdd(Button).onClick(fn, owner);
  }

  /** The large picture counts, the small one only without its address. `lost`: there is none to show. */
  show(large: string | undefined, small: string | undefined, shown: () => void, lost: () => void): void {
    const url = large || small;
    this.big.active = !!large;
    this.small.active = this.start.active = !large && !!small;
    if (!url) {
      lost();
      return;
    }
    loadPicture(url, (frame) => {
      if (!this.node.isValid) return;
      if (!frame) {
        lost();
        return;
      }
      (large ? this.big : this.small).get(Sprite)!.frame = frame;
      this.node.active = true;
      shown();
    });
  }

  /** Without a picture, where none can be known. */
  showPlain(): void {
    this.node.active = true;
  }
  hide(): void {
    this.node.active = false;
  }
}
