/** The egg that a forerunner leaves where it dies. It rocks and kills by touch, until a small head hatches from it. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { addNode } from '../../../common/widgets/parts';
import { type Action, act, type Color, type Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addEffect } from '../CEnemyEffect';
import { armLater, SEEN } from '../warning';

const RADIUS = 60;
/** Seconds in which a new egg fades in. */
const FADES = 0.3;
/** Seconds between two wobbles, and from `hatch()` to the last wobble. */
const REST = 1.8;
const WAITS = 0.8;

/** The four movements of one wobble. `frames`: how long each of them lasts. */
const wobble = (frames: readonly [number, number, number, number]): Action[] =>
  (
    [
      [-19, 5, -4],
      [19, -5, 4],
      [-19, 0, -2],
      [19, 0, 2],
    ] as const
  ).map(([x, y, turn], i) =>
    act.together(act.moveBy(frames[i]! * frameTime, x, y), act.rotateBy(frames[i]! * frameTime, turn)),
  );

export class Egg {
  private readonly node: Node;
  /** Where the egg was laid. */
  readonly at: Vec2;

  constructor(parent: Node, at: Vec2, skin: string) {
    this.at = { ...at };
    this.node = addNode(parent, 'egg', { ...at, opacity: 0 });
    GFunc.create_skel(addNode(this.node, 'shell'), 'skel_siamese_egg', 'idle', true, skin);
    armLater(addCollider(this.node, 'otherKnife', circle(RADIUS), E_CTag.Enemy_FireLine), SEEN + FADES / 3);
    this.node.run(act.fadeTo(FADES, 255), act.forever(act.wait(REST), ...wobble([2, 2, 2, 3])));
  }

  hatch(boss: Parameters<typeof addEffect>[1], color: Color): void {
    const { node } = this;
    const burst = () => {
      GAudio.playSound(Enum_Audio.bossSiameseEgg);
      const effect = addEffect(node.parent!, boss);
      Object.assign(effect.node, this.at, { scaleX: 0.7, scaleY: 0.7 });
      effect.die(0, color, () => effect.node.destroy());
      node.destroy();
    };
    node.stop();
    node.run(act.wait(WAITS), ...wobble([3, 3, 3, 4]), act.fadeTo(0.1, 0), burst);
  }
}
