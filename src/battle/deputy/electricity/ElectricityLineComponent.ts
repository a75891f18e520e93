/** One bolt of a lightning chain, from the hero or the previous victim to the next victim. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { PfFrameAnim } from '../../../common/widgets/PfFrameAnim';
import { addNode } from '../../../common/widgets/parts';
import { Component, type Node } from '../../../engine';
import { rotationFromUp } from '../../motion/headings';
import type { Aim } from '../../world/Aim';

/** Length of the bolt at scale 1, and the scale of its width. */
const IMAGE_LENGTH = 232;
const WIDTH_SCALE = 2;

export class ElectricityLineComponent extends Component {
  /** The bolt's victim, or null while the bolt is not in use. */
  aim: Aim | null = null;
  /** The previous victim, where the bolt starts, or null if it starts at the hero. */
  private from: Aim | null = null;
  private readonly anim = this.node.getOrAdd(PfFrameAnim);

  /** Adds a hidden bolt. `onLoop` is called after each loop of its animation; `loops` counts them since `send`. */
  static create(holder: Node, onLoop: (bolt: ElectricityLineComponent, loops: number) => void) {
    const bolt = addNode(holder, 'bolt', { anchorY: 1 }).getOrAdd(ElectricityLineComponent);
    // the weapon updates it, so popups that pause the battle also pause the animation
    bolt.anim.selfUpdate = false;
    bolt.anim.init(GValue.Atlas_Enemy, 'aec_', 2, 2 * frameTime, () => onLoop(bolt, bolt.anim.playTimes));
    return bolt;
  }

  enterDWStrong(on: boolean): void {
    this.anim.setFrameSrc(on ? 'aecs_' : 'aec_');
  }

  /** The bolt hits its victim when its animation has played once. */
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

  /** Stretches the bolt between its two ends, after the holder has followed the hero. */
  override lateUpdate(): void {
    if (!this.aim) return;
    const holder = this.node.parent!;
    const start = this.from?.positionOn(holder) ?? { x: 0, y: 0 };
    const end = this.aim.positionOn(holder);
    const fromStart = { x: end.x - start.x, y: end.y - start.y };
    const scaleY = Math.hypot(fromStart.x, fromStart.y) / IMAGE_LENGTH;
    Object.assign(this.node, end, { rotation: rotationFromUp(fromStart), scaleX: WIDTH_SCALE, scaleY });
  }
}
