/** One beam of the Laser, from a circle around the hero to the beam's victim, with a spark at each end. */
import { actionFrameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, type NodeLook } from '../../../common/widgets/parts';
import { Component, type Node, Sprite } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { pointAtRotation, rotationFromUp } from '../../motion/headings';
import type { Aim } from '../../world/Aim';

/** Length of the beam at scale 1. Its image is a little longer, so that it ends under the spark. */
const BEAM_LENGTH = 50;

/** A spark that flickers while the beam is in use. */
class Spark {
  readonly node: Node;
  private time = 0;
  private frame = 0;

  constructor(
    parent: Node,
    private readonly prefix: string,
    private readonly count: number,
    look: NodeLook,
  ) {
    this.node = addImage(parent, `${prefix}0`, look);
  }

  updateGameLogic(dt: number): void {
    this.time += dt;
    if (this.time <= actionFrameTime) return;
    this.time = 0;
    this.frame = (this.frame + 1) % this.count;
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.node.getOrAdd(Sprite), `${this.prefix}${this.frame}`);
  }
}

export class LaserComponent extends Component {
  private readonly laserNode = addImage(this.node, 'dw2_1_0', { anchorY: 0 });
  private readonly muzzle = new Spark(this.node, 'dw2_2_', 2, { z: 1, y: 5 });
  private readonly tip = new Spark(this.node, 'dw2_3_', 3, { z: 2 });

  setImage(frame: string): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.laserNode.getOrAdd(Sprite), frame);
  }

  /** Stretches the beam from the circle around the hero to the victim. Returns the beam's rotation in degrees. */
  setEnemy(aim: Aim, startRadius: number): number {
    const victim = aim.positionOn(this.node.parent!);
    const start = pointAtRotation(rotationFromUp(victim), startRadius);
    const toVictim = { x: victim.x - start.x, y: victim.y - start.y };
    const length = Math.hypot(toVictim.x, toVictim.y) - aim.target.reach;
    const rotation = rotationFromUp(toVictim);

    Object.assign(this.node, start, { rotation, opacity: 255 });
    this.laserNode.scaleY = length / BEAM_LENGTH;
    this.tip.node.y = length;
    return rotation;
  }

  updateGameLogic(dt: number): void {
    this.muzzle.updateGameLogic(dt);
    this.tip.updateGameLogic(dt);
  }
}
