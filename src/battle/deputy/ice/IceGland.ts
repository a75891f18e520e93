/** A gland: one of the four ice columns of the second weapon Ice. Its crystals grow from the base on.
 *  Its collider also works while the column is hidden. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { PfFrameAnim } from '../../../common/widgets/PfFrameAnim';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, Component, type Node } from '../../../engine';
import { addBody, box } from '../../contact/addCollider';
import { IceGlandColEnemyListener, type TouchListener } from '../IceGlandColEnemyListener';

/** The collider: from 20 units behind the column's origin to 380 ahead. */
const COLLIDER = box(70, 400, { x: 0, y: 180 });
/** Crystals from the tip to the base. Each is rendered over the one before. */
const crystalLooks = [
  { y: 345, size: 1 },
  { y: 280, size: 1 },
  { y: 220, size: 0.95 },
  { y: 160, size: 0.9 },
  { y: 104, size: 0.85 },
  { y: 50, size: 0.8 },
  { y: 0, size: 0.75 },
];
const SHATTER = { frames: 8, seconds: 2 * frameTime, x: 9, y: -7 };

/** A crystal, the scale to which it grows, and the animation in which it shatters. */
interface Crystal {
  readonly node: Node;
  readonly size: number;
  readonly shatter: PfFrameAnim;
}

export class IceGland extends Component {
  /** Crystals from the base to the tip. */
  private readonly crystals = this.addCrystals();

  static create(layer: Node, owner: TouchListener): IceGland {
    const { node } = addBody(layer, 'iceGland', 'iceGland', COLLIDER, { opacity: 0 });
    node.getOrAdd(IceGlandColEnemyListener).owner = owner;
    return node.getOrAdd(IceGland);
  }

  private addCrystals(): Crystal[] {
    const list = addNode(this.node, 'list');
    const images = crystalLooks.map(({ y, size }) => {
      return { size, node: addImage(list, 'dw_ice_0', { y, scale: size }) };
    });
    const crystals = images.map(({ node, size }) => ({ node, size, shatter: this.addShatter(list, node.y) }));
    return crystals.reverse();
  }

  private addShatter(list: Node, y: number): PfFrameAnim {
    const node = addNode(list, 'shatter', { x: SHATTER.x, y: y + SHATTER.y });
    const anim = node.getOrAdd(PfFrameAnim);
    const onEnd = () => {
      anim.stop();
      const isAtBase = anim === this.crystals[0]!.shatter;
      if (isAtBase) this.node.opacity = 0;
    };
    anim.init(GValue.Atlas_Game, 'dw_ice_', SHATTER.frames, SHATTER.seconds, onEnd);
    return anim;
  }

  /** The crystals grow to their full size. Those at the base begin first. */
  show(): void {
    this.node.opacity = 255;
    for (const [i, { node, size }] of this.crystals.entries()) {
      node.scaleX = node.scaleY = size / 2;
      const wait = act.wait(Math.floor(i / 2) * frameTime);
      node.run(wait, act.set({ opacity: 255 }), act.scaleTo(3 * frameTime, size));
    }
  }

  /** Hides the crystals, and shows how they shatter. */
  hide(): void {
    for (const { node, shatter } of this.crystals) {
      node.stop();
      node.opacity = 0;
      shatter.reset();
    }
  }
}
