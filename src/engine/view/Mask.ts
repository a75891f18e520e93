/** Clips its node and all nodes below it to a shape. Outside its node's box, none of them can be pressed. */
import { Drawn } from './Drawn';

export class Mask extends Drawn {
  private ownKind: 'box' | 'picture' = 'box';
  private ownAlphaThreshold = 0;

  /** `picture`: clips to the shape of the image on the node's `Sprite`, not to the box. */
  get kind(): 'box' | 'picture' {
    return this.ownKind;
  }
  set kind(kind: 'box' | 'picture') {
    this.ownKind = kind;
    this.requestRedraw();
  }

  /** Only for `picture`: where the image's alpha (0 to 1) is lower than this, nothing is shown. */
  get alphaThreshold(): number {
    return this.ownAlphaThreshold;
  }
  set alphaThreshold(alpha: number) {
    this.ownAlphaThreshold = alpha;
    this.requestRedraw();
  }
}
