/** A small flower that has grown from a seed: it can be cut, and shoots volleys of three leaves at the hero. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Color, Node, type Skeleton, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { BossPart } from '../BossPart';
import { addFrameAnimation } from '../hazards/frames';
import { vectorToward } from './Flying';

const SKELETON = 'skel_boss_flower_seed';
const RADIUS = 50;
const LEAVES = 3;
/** Seconds from the start of a volley until its first leaf flies. */
const FIRST_SHOT_DELAY = 0.6;

export interface VolleyRules {
  /** Seconds from one volley to the next. */
  interval: number;
  /** Seconds from one leaf of a volley to the next. */
  gap: number;
  leafSpeed: number;
}

export interface SmallFlowerOwner {
  /** Layers that have their origin in the middle of the view. */
  readonly node_warnP: Node;
  readonly node_flowerP: Node;
  /** The hero's position, in units from the middle of the view. */
  heroPosition(): Vec2;
  shootLeaf(from: Vec2, velocity: Vec2, rotation: number, scale: number): void;
}

export class SmallFlower {
  private readonly node = new Node('small flower');
  private readonly plant = addNode(this.node, 'plant');
  private readonly aimLine: Node;
  private readonly skeleton: Skeleton;
  /** Null until the flower has grown. */
  private part: BossPart | null = null;
  private isDead = false;

  /** `makePart` runs when the flower has grown; from then on it can be hurt. */
  constructor(
    private readonly owner: SmallFlowerOwner,
    private readonly at: Vec2,
    private readonly rules: VolleyRules,
    skin: string,
    private readonly makePart: () => BossPart,
  ) {
    owner.node_flowerP.add(Object.assign(this.node, at));
    this.aimLine = addHiddenAimLine(owner.node_warnP, at, 35);
    this.skeleton = GFunc.create_skel(this.plant, SKELETON, 'in', { skin });
    this.skeleton.onComplete(this.onAnimationEnd, this);
  }

  private onAnimationEnd(animation: string): void {
    if (this.isDead) return;
    if (animation === 'in') this.startFighting();
    if (animation === 'in' || animation === 'attack') this.skeleton.loop('idle');
  }

  private startFighting(): void {
    const part = this.makePart();
    this.part = part;
    part.addHitCircle(this.node, { radius: RADIUS });
    part.addBloodNumber(this.node, { y: 30, scale: 0.4 });
    Object.assign(part.addHitEffects(this.node), { y: 30 });
    this.node.run(act.forever(() => this.shootVolley(), act.wait(this.rules.interval)));
  }

  moveNumberWithHead(): void {
    const head = this.isDead ? null : this.skeleton.bonePosition('tou');
    if (head && this.part?.bloodNumber) Object.assign(this.part.bloodNumber.node, head);
  }

  private shootVolley(): void {
    const { owner, at, aimLine, rules } = this;
    const aim = vectorToward(at, owner.heroPosition(), rules.leafSpeed);
    const rotation = GFunc.get_rotate_by_xy(aim.x, aim.y);

    aimLine.rotation = rotation;
    aimLine.run(act.fadeTo(0.3, AIM_LINE_OPACITY), act.wait(0.9), act.fadeTo(0.4, 0));
    const warningCircle = addImage(aimLine, 'cirWarn', { scale: 1.6 }, GValue.Atlas_Flower!);
    warningCircle.run(act.rotateBy(1, 90), act.destroySelf);
    this.skeleton.play('attack');

    const leafScale = 0.5;
    const shoot = () => owner.shootLeaf(at, aim, rotation, leafScale);
    const shots = Array.from({ length: LEAVES }, (_, i) => [act.wait(i === 0 ? FIRST_SHOT_DELAY : rules.gap), shoot]);
    // `die` does not stop the actions of the number's node, so a dying flower may still shoot for a moment
    this.part!.bloodNumber!.node.run(...shots.flat());
  }

  die(splashColor: Color): void {
    if (this.isDead) return;
    this.isDead = true;
    const { node, plant, part } = this;

    node.stop();
    this.aimLine.destroy();
    const hasGrown = part !== null;
    if (hasGrown) {
      part.removeFromBoss();
      part.collider!.enabled = false;
      part.showDeath(splashColor, { scale: 0.7 });
    }

    addFrameAnimation(node, GValue.Atlas_Game, 'mlb_', { count: 8, loops: 1 });
    GAudio.playSound(Enum_Audio.bossScorpionBomb);
    // only the plant and its number fade, not the burst
    for (const fading of [plant, part?.bloodNumber?.node]) fading?.run(act.fadeTo(0.2, 0));
    node.run(act.wait(20 * frameTime), act.destroySelf);
  }
}

export const AIM_LINE_OPACITY = 150;

/** Adds an invisible line that is as long as the view is high. It points down until it is rotated. */
export function addHiddenAimLine(layer: Node, { x, y }: Vec2, width: number): Node {
  const line = addImage(layer, 'e_5_line', {}, GValue.Atlas_Enemy);
  line.get(Sprite)!.sizeMode = 'fixed';
  const height = GValue.Size_View.height / GValue.MapScale;
  return Object.assign(line, { x, y, anchorY: 1, width, height, opacity: 0 });
}
