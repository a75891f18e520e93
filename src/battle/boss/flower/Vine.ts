/** A vine of the flower boss: small and curled at the side of the field until it grows, coils up and whips. It kills by
 *  touch while it rests and while it whips, and is harmless in between, because nothing warns of those movements. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addNode } from '../../../common/widgets/parts';
import { act, type Collider, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { rotateVector, rotationFromUp } from '../../motion/headings';
import { addWarning, SEEN } from '../warning';

export const VINE = 'skel_boss_flower_vine';
const BURST = 'skel_boss_flower_die';

/** Bones from root to tip, and the two colliders between them; `more` is added to the distance between the bones. */
const bones = ['jiao1', '3j', 'chujiao'] as const;
const segments = [
  { width: 70, more: 80 },
  { width: 80, more: 70 },
] as const;
/** Vertical scale of a vine, as a share of its horizontal scale. */
const FLAT = 0.8;
/** Seconds in which the vine grows or shrinks, and for which it stays coiled before it whips. */
const GROWS = 0.3;
const COILED = 0.8;

export interface VineRow {
  id: number;
  /** Degrees clockwise from the right. */
  angle: number;
  /** In units from the middle of the view. */
  place: Vec2;
  /** Scale of the vine at rest; a negative one makes it point to the left. */
  scale: number;
}

export class Vine {
  readonly id: number;
  private readonly node: Node;
  private skeleton: Skeleton | null = null;
  private colliders: readonly Collider[] = [];

  /** `wait`: seconds until the vine appears. */
  constructor(
    layer: Node,
    private readonly row: VineRow,
    private readonly skin: string,
    wait: number,
    name: string,
  ) {
    const { angle, place, scale } = row;
    this.id = row.id;
    // the vine starts further out and slides to its position
    const off = rotateVector({ x: 200 * scale, y: 0 }, angle + 200);
    const at = { x: place.x + off.x, y: place.y + off.y };
    this.node = addNode(layer, 'vine', { ...at, rotation: angle, scaleX: scale, scaleY: FLAT * Math.abs(scale) });
    this.node.run(act.moveTo(0.5, place.x, place.y));
    const wake = () => {
      this.skeleton = GFunc.create_skel(this.node, VINE, 'idle', true, this.skin);
      this.skeleton.onComplete(this.onPlayed, this);
      this.colliders = segments.map(() => addCollider(this.node, 'otherKnife', box(0, 0), E_CTag.Enemy_FireLine, name));
    };
    this.node.run(act.wait(wait), wake);
  }

  /** Keeps the colliders on the vine as it bends. */
  step(): void {
    const places = bones.map((name) => this.skeleton?.bone(name));
    this.colliders.forEach((collider, i) => {
      const [from, to] = [places[i], places[i + 1]];
      if (!from || !to) return;
      const [x, y] = [to.x - from.x, to.y - from.y];
      const far = Math.hypot(x, y);
      if (far === 0) return;
      const { width, more } = segments[i]!;
      Object.assign(collider.node, { x: from.x + x / 2, y: from.y + y / 2, rotation: rotationFromUp({ x, y }) });
      collider.shape = box(width, far + more);
    });
  }

  /** `wait`: seconds until the vine grows. `speed`: of the whip's animation; a faster whip has a longer warning. */
  wield(wait: number, turn: number, speed: number, ground: Node): void {
    const side = this.row.scale > 0 ? 1 : -1;
    const warn = () => {
      const { x, y, rotation } = this.node;
      const times = {
        fadeIn: 3 * speed * frameTime,
        hold: COILED + 18 * speed * frameTime,
        fadeOut: 8 * speed * frameTime,
      };
      const mark = addWarning(ground, GValue.Atlas_Flower!, 'warn_wield', times, -1);
      Object.assign(mark, { x, y, rotation, anchorX: 0.055, anchorY: 0.79, scaleX: 1.8 * side, scaleY: 1.8 });
    };
    const whip = () => {
      this.arm(true);
      if (this.skeleton) this.skeleton.speed = speed;
      GFunc.play_skel(this.skeleton, 'wield');
      GAudio.playSound(Enum_Audio.bossFlowerWield);
    };
    const grow = act.together(act.scaleTo(GROWS, side, FLAT), act.rotateBy(GROWS, turn));
    const steps = [() => this.arm(false), grow, warn, act.wait(COILED), whip];
    this.node.run(act.wait(wait), ...steps);
  }

  private arm(on: boolean): void {
    for (const collider of this.colliders) collider.tag = on ? E_CTag.Enemy_FireLine : 0;
  }

  private onPlayed(animation: string): void {
    if (animation !== 'wield') return;
    const { angle, scale } = this.row;
    this.skeleton!.speed = 1;
    this.skeleton!.play('idle', true);
    this.arm(false);
    this.node.run(act.rotateTo(GROWS, angle), act.wait(SEEN), () => this.arm(true));
    if (Math.abs(scale) < 1) this.node.run(act.scaleTo(GROWS, scale, FLAT * Math.abs(scale)));
  }

  burst(): void {
    const scale = 0.9 + 0.3 * this.id;
    GFunc.create_skel(addNode(this.node, 'burst', { x: 80, y: -30, scale }), BURST, 'die', false, this.skin);
  }
}
