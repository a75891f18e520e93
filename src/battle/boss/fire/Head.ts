/** The fire giant's head and shoulders: it breathes, charges with an open mouth, and spits. The blood number is on the
 *  mouth, which is the door of an oven. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, type NodeLook } from '../../../common/widgets/parts';
import { act, type Collider, type Color, Node, type Skeleton, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';
import { DROP } from './Hand';

/** Skeleton of the sparks and the jet of fire at the mouth. */
const BREATH = 'skel_boss_fire_effect';
/** Smallest and largest scale of the open mouth. */
const NARROW = 0.92;
const WIDE = 1.04;
/** Height of the mouth, from the top of the head. */
const MOUTH = -400;
/** Sizes used if the images fail to load, so that the head can be hit all the same. */
const HEAD = { width: 420, height: 540 };
const SHOULDERS = { width: 560, height: 120 };

export class Head {
  readonly node = Object.assign(new Node('center_parent'), { y: DROP });
  /** Size of the head's image. */
  readonly size: { width: number; height: number };
  readonly radius: number;
  readonly collider: Collider;
  /** Parent of the lines of fire. It doesn't sway with the head, so the lines burn where their warnings were. */
  readonly fire = new Node('fire');
  readonly body: Node;
  readonly follow = new Node('head_follow');
  private readonly sway = new Node('head_p_parent');
  /** Parent of all parts of the head; the animations of charge, attack and death move it. */
  readonly group = new Node('head_parent');
  readonly picture: Node;
  readonly eyes: Node;
  readonly open: Node;
  readonly closed: Node;
  private readonly shadows: { open: Node; closed: Node };
  private breath: Skeleton | null;

  constructor(parent: Node, skin: number, name: string) {
    const show = (on: Node, frame: string, look: NodeLook = {}) =>
      addImage(on, frame, { anchorY: 1, ...look }, GValue.Atlas_Test);
    const { node, follow, sway, group } = this;
    parent.add(node);
    node.add(this.fire);
    const shadow = (frame: string) => show(node, frame, { anchorY: 0, scale: 1.6 });
    this.shadows = { closed: shadow('bf_shadow_close'), open: shadow('bf_shadow_open') };
    this.body = show(node, `bf_body_${skin}`);
    if (this.body.height === 0) Object.assign(this.body, SHOULDERS);
    node.add(follow);
    follow.add(sway);
    sway.add(group);

    this.picture = show(group, `bf_head_${skin}`);
    if (this.picture.height === 0) Object.assign(this.picture, HEAD);
    this.open = show(group, `bf_mouth_open_${skin}`);
    this.breath = addSkeleton(group, BREATH, 'idle');
    this.closed = show(group, `bf_mouth_close_${skin}`);
    const { width, height } = this.picture;
    this.size = { width, height };
    this.open.y = this.closed.y = 170 - height;
    this.breath.node.y = 50 - height;

    this.eyes = Object.assign(new Node('eyes'), { y: -315, opacity: 0 });
    this.picture.add(this.eyes);
    for (const side of [-1, 1]) show(this.eyes, 'bf_eye', { anchorY: 0.5, x: 65 * side, scale: -0.8 * side });
    this.radius = width / 2;
    this.collider = addCollider(this.picture, 'enemy', circle(this.radius), E_CTag.Boss_Fire, name);
    this.collider.node.y = -height / 2;
    this.setMouth(false);
    this.adjust();
    this.fire.y = follow.y + MOUTH;
  }

  /** Keeps the head on the shoulders, which move as they breathe, and the shadows below the head. */
  adjust(): void {
    const { follow, sway, group, picture, shadows, size } = this;
    follow.y = -(this.body.height - size.height / 2 + 20) * this.body.scaleY;
    if (!shadows.open.isValid) return;
    const parts = [follow, sway, group, picture];
    const x = parts.reduce((sum, part) => sum + part.x, 0);
    const y = parts.reduce((sum, part) => sum + part.y, 0) - size.height;
    Object.assign(shadows.closed, { x: x + 20, y: y - 80, rotation: sway.rotation });
    Object.assign(shadows.open, { x: x + 20, y: y - 140, rotation: sway.rotation });
  }

  setMouth(open: boolean, scaleY = 1, stop = true): void {
    const { open: door, closed, shadows } = this;
    if (stop) {
      door.stop();
      closed.stop();
    }
    door.opacity = open ? 255 : 0;
    closed.opacity = open ? 0 : 255;
    door.scaleY = scaleY;
    if (!shadows.open.isValid) return;
    shadows.open.opacity = door.opacity;
    shadows.closed.opacity = closed.opacity;
  }
  private breathe(animation: string, loop = false): void {
    GFunc.play_skel(this.breath, animation, loop);
  }
  private closeMouth(): void {
    this.setMouth(false, 1, false);
    this.breathe('idle');
  }

  // --- Entry, rest and attacks

  enter(delay: number, landed: () => void): void {
    const { node } = this;
    node.run(
      act.wait(delay),
      () => GAudio.playSound(Enum_Audio.bossFireIn),
      act.moveTo(21 * frameTime, 0, -8),
      landed,
      act.moveTo(9 * frameTime, 0, 0),
    );
  }

  rest(): void {
    const { eyes, body } = this;
    eyes.stop();
    eyes.opacity = 0;
    this.setMouth(false);
    body.stop();
    body.run(act.forever(act.scaleTo(18 * frameTime, 1, 1.2), act.scaleTo(31 * frameTime, 1, 1)));
    this.breathe('idle');
  }

  /** The head rises while sparks fly into its open mouth; then `done` runs. */
  charge(done: () => void): void {
    const { eyes, open, group, body } = this;
    GAudio.playSound(Enum_Audio.bossFireCharge);
    eyes.stop();
    eyes.run(act.forever(act.fadeTo(5 * frameTime, 80), act.fadeTo(11 * frameTime, 255)));
    this.setMouth(true, NARROW);
    open.run(act.scaleTo(3 * frameTime, 1, WIDE), act.wait(23 * frameTime), () => this.closeMouth());
    group.stop();
    group.run(act.together(act.scaleTo(32 * frameTime, WIDE, 1), act.moveTo(32 * frameTime, 0, body.height)));
    body.stop();
    body.run(act.scaleTo(32 * frameTime, 1, 1), done);
    this.breathe('play1', true);
  }

  /** `spit` runs when the jet of fire begins, `done` at the end, and `shut` when the mouth closes, if that is before `done`. */
  attack(last: number, spit: () => void, shut: () => void, done: () => void): void {
    const { open, group, body } = this;
    this.setMouth(false);
    body.stop();
    body.run(act.scaleTo(11 * frameTime, 1, 1.2), act.scaleTo(52 * frameTime, 1, 1));
    group.stop();
    group.run(
      act.together(act.scaleTo(6 * frameTime, WIDE, 1), act.moveTo(6 * frameTime, 0, -4)),
      act.together(act.scaleTo(5 * frameTime, 1, 1), act.moveTo(5 * frameTime, -6, -25)),
      act.moveTo(24 * frameTime, -21, -17),
      act.moveTo(15 * frameTime, 0, 25),
      act.moveTo(13 * frameTime, 0, 0),
      done,
    );
    const jet = () => {
      this.setMouth(true, NARROW, false);
      GAudio.playSound(Enum_Audio.bossFireAttack);
      this.breathe('play2');
      spit();
    };
    const close = () => {
      this.closeMouth();
      shut();
    };
    open.run(
      act.wait(6 * frameTime),
      jet,
      act.scaleTo(7 * frameTime, 1, WIDE),
      act.scaleTo(10 * frameTime, 1, 1),
      act.scaleTo(16 * frameTime, 1, WIDE),
      act.wait(3 * frameTime + last),
      close,
    );
  }

  /** Swings the head away from the hand that slams, then a little towards it. `side`: 1 for the left hand. */
  lean(side: 1 | -1): void {
    const { sway } = this;
    const to = (frames: number, x: number, y: number, turn: number) =>
      act.together(act.moveTo(frames * frameTime, x, y), act.rotateTo(frames * frameTime, turn));
    sway.stop();
    sway.run(
      act.wait(4 * frameTime),
      to(13, 40 * side, -10, -5 * side),
      to(21, -25 * side, -20, 2 * side),
      to(10, 0, 0, 0),
    );
  }

  /** The point `distance` below the head's chin, in the coordinates of `space`. */
  below(distance: number, space: Node): Vec2 {
    return space.toLocal(this.picture.toWorld({ x: 0, y: -this.size.height - distance }));
  }

  /** The head chokes, sways and turns to clay. `out` runs when its fire goes out, `grey` when it is clay, `done` when it is
   *  about to crack. Lines of fire that are still at the mouth disappear. */
  die(out: () => void, grey: () => void, done: () => void): void {
    const { open, group, body, eyes, shadows } = this;
    this.fire.destroy();
    for (const shadow of Object.values(shadows)) shadow.destroy();
    this.breath?.node.destroy();
    this.breath = null;
    this.setMouth(true);
    const cough = act.sequence(act.scaleTo(7 * frameTime, 1, WIDE), act.scaleTo(10 * frameTime, 1, 1));
    open.run(cough, cough, cough, cough);
    body.stop();
    body.run(act.scaleTo(6 * frameTime, 1, 1.2));
    const to = (frames: number, x: number, y: number, turn: number, scale = 1) =>
      act.together(
        act.moveTo(frames * frameTime, x, y),
        act.rotateTo(frames * frameTime, turn),
        act.scaleTo(frames * frameTime, scale),
      );
    const choke = () => {
      out();
      eyes.stop();
      eyes.opacity = 255;
      this.paintEyes({ r: 0, g: 0, b: 0 });
      GValue.EntityWorld.shakeTimes(12);
    };
    const harden = () => {
      grey();
      this.setMouth(true, NARROW);
    };
    group.stop();
    group.run(
      to(6, 0, 0, 0),
      to(14, -70, 6, 7),
      to(18, 22, 91, 0, 1.2),
      to(13, 15, 71, -2),
      choke,
      to(4, 39, 39, 0, 0.78),
      to(4, 24, 32, 2.8, 0.85),
      harden,
      act.wait(3 * frameTime),
      done,
    );
  }
  /** Shows the head as a broken pot, with the mouth as a crooked door. */
  shatter(skin: number): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Test, this.picture.getOrAdd(Sprite), `bf_broken_${skin}`);
    this.eyes.opacity = 0;
    this.open.rotation = 14;
  }
  private paintEyes(color: Color): void {
    for (const eye of this.eyes.children) eye.color = color;
  }
}
