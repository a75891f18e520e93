/** A vine of the flower boss: it rests, coiled up, until it whips. It can kill by touch, but not shortly before or
 *  after it whips. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addNode } from '../../../common/widgets/parts';
import { act, type Collider, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { rotateVector, rotationFromUp } from '../../motion/headings';
import { addWarning, DEADLY_DELAY } from '../warning';

export const VINE_SKELETON = 'skel_boss_flower_vine';
const BURST = 'skel_boss_flower_die';

/** Bones of the vine, from root to tip. */
const bones = ['jiao1', '3j', 'chujiao'] as const;
/** Colliders between the bones. Each is longer by `extraLength` than the distance between its two bones. */
const segments = [
  { width: 70, extraLength: 80 },
  { width: 80, extraLength: 70 },
] as const;
/** Vertical scale of a vine, as a share of its horizontal scale. */
const FLATNESS = 0.8;
const GROW_SECONDS = 0.3;
/** Seconds from the start of the warning until the vine whips. */
const COIL_SECONDS = 0.8;

export interface VineRow {
  id: number;
  /** Rotation of the vine at rest, in degrees clockwise. */
  angle: number;
  /** In units from the middle of the view. */
  position: Vec2;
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
    const { angle, position, scale } = row;
    this.id = row.id;

    // the vine starts further out and slides to its position
    const offset = rotateVector({ x: 200 * scale, y: 0 }, angle + 200);
    const start = { x: position.x + offset.x, y: position.y + offset.y };
    const scaleY = FLATNESS * Math.abs(scale);
    this.node = addNode(layer, 'vine', { ...start, rotation: angle, scaleX: scale, scaleY });
    this.node.run(act.moveTo(0.5, position.x, position.y));

    const appear = () => {
      this.skeleton = GFunc.create_skel(this.node, VINE_SKELETON, 'idle', { loop: true, skin: this.skin });
      this.skeleton.usualFadeSeconds = 0.1;
      this.skeleton.onComplete(this.onAnimationEnd, this);
      this.colliders = segments.map(() => addCollider(this.node, 'otherKnife', box(0, 0), E_CTag.Enemy_FireLine, name));
    };
    this.node.run(act.wait(wait), appear);
  }

  moveCollidersWithBones(): void {
    const joints = bones.map((name) => this.skeleton?.bonePosition(name));
    this.colliders.forEach((collider, i) => {
      const from = joints[i];
      const to = joints[i + 1];
      if (!from || !to) return;
      const bone = { x: to.x - from.x, y: to.y - from.y };
      const length = Math.hypot(bone.x, bone.y);
      if (length === 0) return;

      const middle = { x: from.x + bone.x / 2, y: from.y + bone.y / 2 };
      Object.assign(collider.node, middle, { rotation: rotationFromUp(bone) });
      const { width, extraLength } = segments[i]!;
      collider.shape = box(width, length + extraLength);
    });
  }

  /** After `wait` seconds the vine turns by `turn` degrees, then it whips. `speed`: factor on the whip's speed. */
  whipAfter(wait: number, turn: number, speed: number, ground: Node): void {
    const side = this.row.scale > 0 ? 1 : -1;
    const warn = () => {
      const { x, y, rotation } = this.node;
      // a larger `speed` makes the whip end sooner, but the mark stay longer
      const mark = addWarning(ground, GValue.Atlas_Flower!, 'warn_wield', {
        fadeIn: 3 * speed * frameTime,
        hold: COIL_SECONDS + 18 * speed * frameTime,
        fadeOut: 8 * speed * frameTime,
        z: -1,
      });
      const rootInImage = { anchorX: 0.055, anchorY: 0.79 };
      Object.assign(mark, { x, y, rotation, ...rootInImage, scaleX: 1.8 * side, scaleY: 1.8 });
    };
    const whip = () => {
      this.setDeadly(true);
      if (this.skeleton) this.skeleton.speed = speed;
      GFunc.play_skel(this.skeleton, 'wield');
      GAudio.playSound(Enum_Audio.bossFlowerWield);
    };

    const makeHarmless = () => this.setDeadly(false);
    const grow = act.together(act.scaleTo(GROW_SECONDS, side, FLATNESS), act.rotateBy(GROW_SECONDS, turn));
    this.node.run(act.wait(wait), makeHarmless, grow, warn, act.wait(COIL_SECONDS), whip);
  }

  private setDeadly(on: boolean): void {
    for (const collider of this.colliders) collider.tag = on ? E_CTag.Enemy_FireLine : 0;
  }

  private onAnimationEnd(animation: string): void {
    if (animation !== 'wield') return;
    const { angle, scale } = this.row;
    this.skeleton!.speed = 1;
    this.skeleton!.loop('idle');

    this.setDeadly(false);
    this.node.run(act.rotateTo(GROW_SECONDS, angle), act.wait(DEADLY_DELAY), () => this.setDeadly(true));
    if (Math.abs(scale) < 1) this.node.run(act.scaleTo(GROW_SECONDS, scale, FLATNESS * Math.abs(scale)));
  }

  burst(): void {
    const scale = 0.9 + 0.3 * this.id;
    GFunc.create_skel(addNode(this.node, 'burst', { x: 80, y: -30, scale }), BURST, 'die', { skin: this.skin });
  }
}
