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
import { addHitPoints, showHitPoints } from '../parts';
import type { Place } from './Trail';

type SegmentKind = 'head' | 'body' | 'tail';

/** `radius`: of the circle that kills by touch and can be cut. `fire`: height at which flames burn on the segment. */
const kinds: Readonly<Record<SegmentKind, { radius: number; fire: number }>> = {
  head: { radius: 70, fire: -30 },
  body: { radius: 50, fire: 10 },
  tail: { radius: 30, fire: 20 },
};
const SHADOW = { x: 20, y: -20 };
/** Puts the shadows below all segments. */
const SHADOW_Z = -1000;
/** Seconds before a shadow fades in, and seconds that the fade takes. */
const DARKENS = 0.1;
const LINK_Y = -5;
/** Scale of the blood number on a segment of radius 50; applied twice if no other segment is left. */
const NUMBER = 0.7;

export const addSnakePicture = (parent: Node, name: string, frame: string, look: Partial<Look> = {}): Node =>
  addImage(parent, frame, { name, ...look }, GValue.Atlas_Snake);

export class Segment {
  readonly node = new Node('segment');
  readonly radius: number;
  /** How many points of the trail this segment is behind the head. */
  lag = 0;

  protected readonly picture: Node;
  protected readonly shine: Node;
  private readonly link: Node | null;
  private readonly shadow: Node;
  private readonly collider: Collider;
  /** Parent of the hit effects, below the eyes and the blood number. */
  private readonly effects = new Node('effects');
  private made: CEnemyEffect | null = null;
  private number: PfNum | null = null;

  /** `index`: position in the chain, 0 for the head. `name`: of the collider, by which hits find the snake. */
  constructor(
    parent: Node,
    private readonly kind: SegmentKind,
    readonly index: number,
    skin: number,
    name: string,
    private readonly owner: EffectOwner,
    public blood: number,
    readonly gold: number,
  ) {
    const { node } = this;
    const { radius } = kinds[kind];
    this.radius = radius;
    node.group = 'enemy';
    this.collider = node.getOrAdd(Collider);
    Object.assign(this.collider, { shape: circle(radius), tag: E_CTag.Boss_SnakeHead + index, name });
    this.picture = addSnakePicture(node, 'sp', `snake_${kind}_${skin}`);
    this.shine = addSnakePicture(this.picture, 'shine', `snake_${kind}_shine_${skin}`, { opacity: 0 });
    this.link = kind === 'head' ? null : addLink(node, skin);
    // segments nearer to the head are rendered above those behind them
    parent.add(node, -index);
    node.add(this.effects);
    this.shadow = addSnakePicture(parent, 'shadow', `snake_${kind}_shadow`, { opacity: 0, z: SHADOW_Z });
    this.shadow.run(act.wait(DARKENS), act.fadeTo(DARKENS, 255));
  }

  /** Created on first use. */
  get effect(): CEnemyEffect {
    if (!this.made) {
      this.made = addEffect(this.effects, this.owner);
      this.made.fireFrameAnim.node.y = kinds[this.kind].fire;
    }
    return this.made;
  }

  /** Height of the segment's image; the distance between segments depends on it. */
  get height(): number {
    return this.picture.height;
  }

  /** `ahead`: the segment in front, to which the link points; null leaves the link as it is. */
  stand({ x, y, heading }: Place, ahead: Node | null): void {
    const { node, link, shadow } = this;
    Object.assign(node, { x, y, rotation: heading });
    Object.assign(shadow, { x: x + SHADOW.x, y: y + SHADOW.y, rotation: heading });
    if (this.number) this.number.node.rotation = -heading;
    if (!link || !ahead) return;
    const to = node.toLocal(ahead.toWorld());
    link.rotation = GFunc.get_rotate_by_xy(to.x - link.x, to.y - link.y);
  }

  // --- As the tail

  /** Lets the segment be hurt. `last`: no other segment is left. */
  becomeTail(last: boolean): void {
    this.collider.tag = E_CTag.Boss_SnakeTail;
    const scale = (this.radius / 50) * NUMBER * (last ? NUMBER : 1);
    this.number = addHitPoints(this.node, this.blood, { scale, rotation: -this.node.rotation }, 0);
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

  lose(damage: number): void {
    this.blood -= damage;
    if (this.number && this.blood > 0) showHitPoints(this.number, this.blood);
  }

  // --- Light

  flash(): void {
    this.shine.opacity = 255;
    this.shine.run(act.fadeTo(7 * frameTime, 0));
  }

  /** The link to the segment in front stops glowing. */
  cool(): void {
    this.link?.child('b')?.destroy();
    const glow = this.link?.child('s');
    glow?.run(act.together(act.scaleTo(7 * frameTime, 2), act.fadeTo(7 * frameTime, 0)), act.destroySelf);
  }

  // --- Death

  /** The segment can't be cut any more, and loses its blood number and its shadow. */
  fall(): void {
    this.collider.tag = E_CTag.Boss_SnakeDie;
    this.collider.enabled = false;
    this.shadow.destroy();
    this.number?.node.destroy();
    this.number = null;
  }

  burst(color: Color): void {
    this.picture.destroy();
    this.link?.destroy();
    this.effect.die(this.gold, color, () => this.node.destroy());
  }
}

/** The link from a segment to the one in front. It glows until the snake has entered. */
function addLink(parent: Node, skin: number): Node {
  const link = addSnakePicture(parent, 'line', `snake_line_${skin}`, { anchorY: 1, y: LINK_Y });
  addSnakePicture(link, 's', `snake_line_${skin}`, { y: -link.height / 2 });
  addSnakePicture(link, 'b', 'snake_line_b', { anchorY: 1 });
  return link;
}
