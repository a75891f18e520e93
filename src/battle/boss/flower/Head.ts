/** A head of the flower boss: a blossom with a mouth. When it dies, its bare stalk remains. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { addNode } from '../../../common/widgets/parts';
import { act, type Color, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { BossPart } from '../BossPart';

const SKELETON = 'skel_boss_flower';
const BURST = 'skel_boss_flower_die';
const RADIUS = 120;
/** Subtracted from the `y` of the head's bone "tou" to place the circle that can be hit. */
const BODY_LOWER = 30;

export class Head {
  readonly node: Node;
  readonly skeleton: Skeleton;
  private readonly hitCircle: Node;

  constructor(
    parent: Node,
    readonly part: BossPart,
    index: number,
    x: number,
    scale: number,
    skin: string,
    private readonly onGrown: () => void,
  ) {
    this.node = addNode(parent, 'head', { x, scale });
    this.skeleton = GFunc.create_skel(this.node, SKELETON, 'in', { skin });
    this.skeleton.onComplete(this.onAnimationEnd, this);
    this.hitCircle = part.addHitCircle(parent, {
      radius: RADIUS * scale,
      tag: E_CTag.Boss_Flower + index,
      harmless: true,
    });
    Object.assign(this.hitCircle, { x, y: -BODY_LOWER });
  }

  get isDead(): boolean {
    return this.part.isDead;
  }

  private onAnimationEnd(animation: string): void {
    if (animation === 'in') this.onGrown();
    if (animation !== 'die' && animation !== 'idle' && !this.isDead) this.skeleton.loop('idle');
  }

  blossomInWorld(): Vec2 {
    return this.node.toWorld(this.skeleton.bonePosition('tou') ?? { x: 0, y: 0 });
  }

  addNumberAndEffects(): void {
    if (this.isDead) return;
    const at = this.skeleton.bonePosition('tou') ?? { x: 0, y: 0 };
    this.part.addBloodNumber(this.node, { ...at, scale: 0.7 });
    Object.assign(this.part.addHitEffects(this.node), at);
  }

  /** Moves number and circle along with the blossom, from `addNumberAndEffects` until the head dies. */
  moveNumberAndHitCircle(): void {
    const blossom = this.isDead ? null : this.skeleton.bonePosition('tou');
    const { bloodNumber } = this.part;
    if (!blossom || !bloodNumber) return;
    Object.assign(bloodNumber.node, blossom);
    Object.assign(this.hitCircle, { x: this.node.x + blossom.x, y: this.node.y + blossom.y - BODY_LOWER });
  }

  play(animation: string): void {
    if (!this.isDead) GFunc.play_skel(this.skeleton, animation);
  }

  /** The head loses its petals, then bursts. `addSplash` is called just after the burst. */
  die(color: Color, skin: string, addSplash: () => void): void {
    const { part } = this;
    part.collider!.enabled = false;
    part.bloodNumber?.node.destroy();
    GFunc.play_skel(this.skeleton, 'die');

    const burst = () => {
      GFunc.create_skel(addNode(this.node, 'burst', { scale: 2.1 }), BURST, 'die', { skin });
      GAudio.playSound(Enum_Audio.bossFlowerDie);
    };
    const splash = () => {
      part.showDeath(color, { scale: 1.4 });
      addSplash();
    };
    this.node.run(act.wait(78 * frameTime), burst, act.wait(2 * frameTime), splash);
  }
}
