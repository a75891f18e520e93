/** A small flower that has grown from a seed: it can be cut, and shoots volleys of three leaves at the hero. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Color, Node, type Skeleton, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { BossPart } from '../BossPart';
import { addFrames } from '../hazards/frames';
import { toward } from './Flying';

const SKELETON = 'skel_boss_flower_seed';
const RADIUS = 50;
const LEAVES = 3;

export interface Habits {
  /** Seconds from one volley to the next, and from one leaf of a volley to the next. */
  interval: number;
  gap: number;
  speed: number;
}

export interface Garden {
  /** Layers that have their origin in the middle of the view. */
  readonly node_warnP: Node;
  readonly node_flowerP: Node;
  /** Position of the hero in these layers. */
  hero(): Vec2;
  shoot(from: Vec2, velocity: Vec2, rotation: number, scale: number): void;
}

export class SmallFlower {
  private readonly node = new Node('small flower');
  private readonly plant = addNode(this.node, 'plant');
  private readonly line: Node;
  private readonly skeleton: Skeleton;
  /** Null until the flower has grown. */
  private part: BossPart | null = null;
  private isDead = false;

  /** `makePart` runs when the flower has grown; from then on it can be hurt. */
  constructor(
    private readonly garden: Garden,
    private readonly at: Vec2,
    private readonly index: number,
    private readonly habits: Habits,
    skin: string,
    private readonly makePart: (index: number) => BossPart,
  ) {
    garden.node_flowerP.add(Object.assign(this.node, at));
    this.line = addAimLine(garden.node_warnP, at, 35);
    this.skeleton = GFunc.create_skel(this.plant, SKELETON, 'in', false, skin);
    this.skeleton.onComplete(this.onPlayed, this);
  }

  private onPlayed(animation: string): void {
    if (this.isDead) return;
    if (animation === 'in') this.grown();
    if (animation === 'in' || animation === 'attack') this.skeleton.play('idle', true);
  }

  private grown(): void {
    const part = this.makePart(this.index);
    this.part = part;
    part.addBody(this.node, { radius: RADIUS });
    part.addNumber(this.node, { y: 30, scale: 0.4 });
    Object.assign(part.addEffect(this.node), { y: 30 });
    this.node.run(act.forever(() => this.volley(), act.wait(this.habits.interval)));
  }

  /** Keeps the blood number on the flower's head. */
  step(): void {
    const head = this.isDead ? null : this.skeleton.bone('tou');
    if (head && this.part?.number) Object.assign(this.part.number.node, head);
  }

  private volley(): void {
    const { garden, at, line, habits } = this;
    const aim = toward(at, garden.hero(), habits.speed);
    const rotation = GFunc.get_rotate_by_xy(aim.x, aim.y);
    line.rotation = rotation;
    line.run(act.fadeTo(0.3, AIMED), act.wait(0.9), act.fadeTo(0.4, 0));
    const ring = addImage(line, 'cirWarn', { scale: 1.6 }, GValue.Atlas_Flower!);
    ring.run(act.rotateBy(1, 90), act.destroySelf);
    this.skeleton.play('attack');
    // the number's node lives a little longer than the flower, so a dying flower still shoots for a moment
    const leaf = () => garden.shoot(at, aim, rotation, 0.5);
    const shots = Array.from({ length: LEAVES }, (_, i) => [act.wait(i ? habits.gap : 0.6), leaf]).flat();
    this.part!.number!.node.run(...shots);
  }

  /** `splash`: tint of the death effect. */
  die(splash: Color): void {
    if (this.isDead) return;
    this.isDead = true;
    const { node, plant, part } = this;
    node.stop();
    this.line.destroy();
    if (part) {
      part.remove();
      part.collider!.enabled = false;
      const effect = part.effect!;
      Object.assign(effect.node, { scaleX: 0.7, scaleY: 0.7 });
      effect.die(0, splash);
    }
    addFrames(node, GValue.Atlas_Game, 'mlb_', 8, 1);
    GAudio.playSound(Enum_Audio.bossScorpionBomb);
    // only the plant and its number fade, not the burst
    for (const gone of [plant, part?.number?.node]) gone?.run(act.fadeTo(0.2, 0));
    node.run(act.wait(20 * frameTime), act.destroySelf);
  }
}

/** Opacity of visible aim lines. */
export const AIMED = 150;

/** Adds an invisible line that is as long as the view is high. It points down until it is rotated. */
export function addAimLine(layer: Node, { x, y }: Vec2, width: number): Node {
  const line = addImage(layer, 'e_5_line', {}, GValue.Atlas_Enemy);
  line.get(Sprite)!.sizeMode = 'fixed';
  const height = GValue.Size_View.height / GValue.MapScale;
  return Object.assign(line, { x, y, anchorY: 1, width, height, opacity: 0 });
}
