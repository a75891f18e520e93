/** One segment of a snake: its images, its blood and how it dies. */
import { E_CTag } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import type { PfNum } from '../../../common/widgets/PfNum';
import { addImage } from '../../../common/widgets/parts';
import { act, Collider, type Color, type Look, Node } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { circle } from '../../contact/addCollider';
import { addEffect, type CEnemyEffect, type EffectOwner } from '../CEnemyEffect';
import { addBloodNumber, showBlood } from '../parts';
import type { Pose } from './Trail';

type SegmentKind = 'head' | 'body' | 'tail';

/** `radius`: of the circle that kills by touch. `flamesY`: where flames burn on the segment. */
const kinds: Readonly<Record<SegmentKind, { radius: number; flamesY: number }>> = {
  head: { radius: 70, flamesY: -30 },
  body: { radius: 50, flamesY: 10 },
  tail: { radius: 30, flamesY: 20 },
};
const SHADOW_OFFSET = { x: 20, y: -20 };
const SHADOW_Z = -1000;
/** Seconds before a shadow fades in, and seconds that the fade takes. */
const SHADOW_FADE = 0.1;
const LINK_Y = -5;
/** Scale of the blood number on a segment of the kind `body`. */
const NUMBER_SCALE = 0.7;
const LAST_NUMBER_FACTOR = 0.7;

export const addSnakeImage = (parent: Node, name: string, frame: string, look: Partial<Look> = {}): Node =>
  addImage(parent, frame, { name, ...look }, GValue.Atlas_Snake);

/** `name`: of the collider; `bossOfCollider` finds the snake by it. */
export interface SegmentOptions {
  skin: number;
  name: string;
  owner: EffectOwner;
  blood: number;
  gold: number;
}

export class Segment {
  readonly node = new Node('segment');
  readonly radius: number;
  blood: number;
  readonly gold: number;
  /** How many points of the trail this segment is behind the head. */
  pointsBehindHead = 0;

  protected readonly image: Node;
  protected readonly shine: Node;
  private readonly link: Node | null;
  private readonly shadow: Node;
  private readonly collider: Collider;
  /** Parent of the hit effects, behind the eyes and the blood number. */
  private readonly effectsNode = new Node('effects');
  private createdEffect: CEnemyEffect | null = null;
  private readonly owner: EffectOwner;
  private number: PfNum | null = null;

  /** `index`: position in the chain, 0 for the head. */
  constructor(
    parent: Node,
    private readonly kind: SegmentKind,
    readonly index: number,
    { skin, name, owner, blood, gold }: SegmentOptions,
  ) {
    this.owner = owner;
    this.blood = blood;
    this.gold = gold;
    const { node } = this;
    const { radius } = kinds[kind];
    this.radius = radius;

    node.group = 'enemy';
    this.collider = node.getOrAdd(Collider);
    Object.assign(this.collider, { shape: circle(radius), tag: E_CTag.Boss_SnakeHead + index, name });

    this.image = addSnakeImage(node, 'sp', `snake_${kind}_${skin}`);
    this.shine = addSnakeImage(this.image, 'shine', `snake_${kind}_shine_${skin}`, { opacity: 0 });
    this.link = kind === 'head' ? null : addLink(node, skin);

    // segments nearer to the head are rendered above those behind them
    parent.add(node, { z: -index });
    node.add(this.effectsNode);

    this.shadow = addSnakeImage(parent, 'shadow', `snake_${kind}_shadow`, { opacity: 0, z: SHADOW_Z });
    this.shadow.run(act.wait(SHADOW_FADE), act.fadeTo(SHADOW_FADE, 255));
  }

  get effect(): CEnemyEffect {
    if (!this.createdEffect) {
      this.createdEffect = addEffect(this.effectsNode, this.owner);
      this.createdEffect.fireFrameAnim.node.y = kinds[this.kind].flamesY;
    }
    return this.createdEffect;
  }

  get height(): number {
    return this.image.height;
  }

  /** If the segment in front (`ahead`) is given, the link then points to it. */
  moveTo({ x, y, heading }: Pose, ahead?: Node): void {
    const { node, link, shadow } = this;
    Object.assign(node, { x, y, rotation: heading });
    Object.assign(shadow, { x: x + SHADOW_OFFSET.x, y: y + SHADOW_OFFSET.y, rotation: heading });
    if (this.number) this.number.node.rotation = -heading;

    if (!link || !ahead) return;
    const target = node.toLocal(ahead.toWorld());
    link.rotation = GFunc.get_rotate_by_xy(target.x - link.x, target.y - link.y);
  }

  /** From now on, cuts hurt this segment. */
  becomeTail(isOnlySegment: boolean): void {
    this.collider.tag = E_CTag.Boss_SnakeTail;

    const scale = (this.radius / kinds.body.radius) * NUMBER_SCALE * (isOnlySegment ? LAST_NUMBER_FACTOR : 1);
    const upright = -this.node.rotation;
    this.number = addBloodNumber(this.node, this.blood, { scale, rotation: upright, spacing: 0 });

    this.shine.stop();
    this.shine.run(
      act.forever(
        act.fadeTo(2 * frameTime, 255),
        act.wait(2 * frameTime),
        act.set({ opacity: 0 }),
        act.wait(2 * frameTime),
      ),
    );
  }

  loseBlood(damage: number): void {
    this.blood -= damage;
    if (this.number && this.blood > 0) showBlood(this.number, this.blood);
  }

  flash(): void {
    this.shine.opacity = 255;
    this.shine.run(act.fadeTo(7 * frameTime, 0));
  }

  fadeLinkGlow(): void {
    this.link?.child('b')?.destroy();
    const glow = this.link?.child('s');
    glow?.run(act.together(act.scaleTo(7 * frameTime, 2), act.fadeTo(7 * frameTime, 0)), act.destroySelf);
  }

  /** The segment can't be cut any more, and loses its blood number and its shadow. */
  disable(): void {
    this.collider.tag = E_CTag.Boss_SnakeDie;
    this.collider.enabled = false;
    this.shadow.destroy();
    this.number?.node.destroy();
    this.number = null;
  }

  burstAndPay(color: Color): void {
    this.image.destroy();
    this.link?.destroy();
    this.effect.die(this.gold, color, () => this.node.destroy());
  }
}

/** The link from a segment to the one in front. It glows until `fadeLinkGlow` is called. */
function addLink(parent: Node, skin: number): Node {
  const link = addSnakeImage(parent, 'line', `snake_line_${skin}`, { anchorY: 1, y: LINK_Y });
  addSnakeImage(link, 's', `snake_line_${skin}`, { y: -link.height / 2 });
  addSnakeImage(link, 'b', 'snake_line_b', { anchorY: 1 });
  return link;
}
