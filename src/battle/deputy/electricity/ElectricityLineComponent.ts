/** One bolt: a jump of the lightning to a victim, from the one before or from the hero. Both may move meanwhile. */
import { actionFrameTime as f } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { PfFrameAnim } from '../../../common/widgets/PfFrameAnim';
import { group } from '../../../common/widgets/parts';
import { Component, type Node } from '../../../engine';
import { rotationUpward } from '../../motion/headings';
import type { Aim } from '../../world/Aim';

/** Length of the picture at scale 1, and how much wider than drawn it is shown. */
const LENGTH = 232;
const WIDTH = 2;

export class ElectricityLineComponent extends Component {
  /** Null while it rests. */
  aim: Aim | null = null;
  /** Null: the hero. */
  private from: Aim | null = null;
  private readonly anim = this.node.getOrAdd(PfFrameAnim);

  /** Hidden on the holder until it is sent. `onPass` hears of every pass of its pictures, with their number. */
  static create(holder: Node, onPass: (bolt: ElectricityLineComponent, passes: number) => void) {
    const bolt = group(holder, 'bolt', { anchorY: 1 }).getOrAdd(ElectricityLineComponent);
    // the weapon steps it: it waits with the battle
    bolt.anim.selfUpdate = false;
    bolt.anim.init(GValue.Atlas_Enemy, 'aec_', 2, 2 * f, () => onPass(bolt, bolt.anim.playTimes));
    return bolt;
  }

  enterDWStrong(on: boolean): void {
    this.anim.setFrameSrc(on ? 'aecs_' : 'aec_');
  }

  /** Whether it has hit its victim. */
  get hasHit(): boolean {
    return this.anim.playTimes > 0;
  }

  send(from: Aim | null, aim: Aim): void {
    Object.assign(this, { from, aim });
    this.anim.reset();
  }
  stop(): void {
    this.aim = null;
    this.anim.stop();
  }

  updateGameLogic(dt: number): void {
    this.anim.updateGameLogic(dt);
  }

  /** Stretches the bolt from its start to its victim. Earlier in the tick the weapon has not yet followed the hero. */
  override lateUpdate(): void {
    if (!this.aim) return;
    const holder = this.node.parent!;
    const from = this.from?.place(holder) ?? { x: 0, y: 0 };
    const to = this.aim.place(holder);
    const way = { x: to.x - from.x, y: to.y - from.y };
    const scaleY = Math.hypot(way.x, way.y) / LENGTH;
    Object.assign(this.node, to, { rotation: rotationUpward(way), scaleX: WIDTH, scaleY });
  }
}
