/** The egg that a dead forerunner leaves. After a moment it kills by touch, until the eggs begin to hatch. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { addNode } from '../../../common/widgets/parts';
import { type Action, act, type Color, type Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addEffect, type EffectOwner } from '../CEnemyEffect';
import { DEADLY_DELAY, makeHarmlessFor } from '../warning';

const RADIUS = 60;
const FADE_SECONDS = 0.3;
const PAUSE_BETWEEN_WOBBLES = 1.8;
const HATCH_DELAY = 0.8;

const wobbleMoves = [
  { x: -19, y: 5, turn: -4 },
  { x: 19, y: -5, turn: 4 },
  { x: -19, y: 0, turn: -2 },
  { x: 19, y: 0, turn: 2 },
];
/** `frames`: how many animation frames each of the four moves lasts. */
const makeWobble = (frames: readonly [number, number, number, number]): Action[] =>
  wobbleMoves.map(({ x, y, turn }, i) => {
    const seconds = frames[i]! * frameTime;
    return act.together(act.moveBy(seconds, x, y), act.rotateBy(seconds, turn));
  });

export class Egg {
  private readonly node: Node;
  readonly at: Vec2;

  constructor(parent: Node, at: Vec2, skin: string) {
    this.at = { ...at };
    this.node = addNode(parent, 'egg', { ...at, opacity: 0 });
    GFunc.create_skel(addNode(this.node, 'shell'), 'skel_siamese_egg', 'idle', { loop: true, skin });

    const collider = addCollider(this.node, 'otherKnife', circle(RADIUS), E_CTag.Enemy_FireLine);
    makeHarmlessFor(collider, DEADLY_DELAY + FADE_SECONDS / 3);
    this.node.run(
      act.fadeTo(FADE_SECONDS, 255),
      act.forever(act.wait(PAUSE_BETWEEN_WOBBLES), ...makeWobble([2, 2, 2, 3])),
    );
  }

  hatch(boss: EffectOwner, color: Color): void {
    const { node } = this;
    const burst = () => {
      GAudio.playSound(Enum_Audio.bossSiameseEgg);
      const effect = addEffect(node.parent!, boss);
      Object.assign(effect.node, this.at, { scaleX: 0.7, scaleY: 0.7 });
      effect.showDeath(color, { onSplashEnd: () => effect.node.destroy() });
      node.destroy();
    };

    const framesPerMove = [3, 3, 3, 4] as const;
    node.stop();
    node.run(act.wait(HATCH_DELAY), ...makeWobble(framesPerMove), act.fadeTo(0.1, 0), burst);
  }
}
