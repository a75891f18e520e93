/** A window: of what lies below its node, nothing outside the node's box is drawn or touched. */
import { Drawn } from './Drawn';

export class Mask extends Drawn {
  private ownKind: 'box' | 'picture' = 'box';
  private ownAlphaFrom = 0;

  /** `picture`: cuts along the outline of the node's sprite. */
  get kind(): 'box' | 'picture' {
    return this.ownKind;
  }
  set kind(kind: 'box' | 'picture') {
    this.ownKind = kind;
    this.redraw();
  }

  /** 0 to 1: where the picture is less opaque than this, nothing shows. */
  get alphaFrom(): number {
    return this.ownAlphaFrom;
  }
  set alphaFrom(alpha: number) {
    this.ownAlphaFrom = alpha;
    this.redraw();
  }
}
