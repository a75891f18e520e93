/** The fire giant's head and shoulders: it breathes, charges up and spits. The blood number covers the upper half of
 *  the mouth. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, type NodeLook } from '../../../common/widgets/parts';
import { act, type Collider, type Color, Node, type Skeleton, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';
import { DROP_HEIGHT, type LEFT, type RIGHT } from './Hand';

/** Skeleton of the sparks and the jet of fire at the mouth. */
const MOUTH_FIRE = 'skel_boss_fire_effect';
/** Smallest and largest vertical scale of the open mouth. */
const MOUTH_MIN = 0.92;
const MOUTH_MAX = 1.04;
const HEAD_STRETCH = 1.04;
/** Seconds in which the head rises before an attack. Lines of fire warn for as long. */
export const CHARGE_SECONDS = 32 * frameTime;
/** How the head moves back and forth in an attack, after the charge. */
const attackMovement = act.sequence(
  act.together(act.scaleTo(6 * frameTime, HEAD_STRETCH, 1), act.moveTo(6 * frameTime, 0, -4)),
  act.together(act.scaleTo(5 * frameTime, 1, 1), act.moveTo(5 * frameTime, -6, -25)),
  act.moveTo(24 * frameTime, -21, -17),
  act.moveTo(15 * frameTime, 0, 25),
  act.moveTo(13 * frameTime, 0, 0),
);
export const ATTACK_SECONDS = attackMovement.seconds;
/** `y` of the mouth, where lines of fire start, counted from the top of the head. */
const MOUTH_Y = -400;
/** Sizes used without images, for example in tests, so that the head can be hit all the same. */
const HEAD_SIZE = { width: 420, height: 540 };
const SHOULDERS_SIZE = { width: 560, height: 120 };

interface AttackEvents {
  onJet(): void;
  onMouthClosed(): void;
  onEnd(): void;
}

export class Head {
  readonly node = Object.assign(new Node('center_parent'), { y: DROP_HEIGHT });
  readonly imageSize: { width: number; height: number };
  readonly radius: number;
  readonly collider: Collider;
  /** Parent of lines of fire that warn or shoot. It doesn't sway with the head: fire comes where its warning was. */
  readonly fireLines = new Node('fire');
  readonly shoulders: Node;
  /** Three nodes hold the head: `followingNode` moves with the shoulders, `sway` leans, `group` attacks and dies. */
  readonly followingNode = new Node('head_follow');
  private readonly sway = new Node('head_p_parent');
  readonly group = new Node('head_parent');
  readonly image: Node;
  readonly eyes: Node;
  readonly openMouth: Node;
  readonly closedMouth: Node;
  private readonly shadows: { open: Node; closed: Node };
  private mouthFire: Skeleton | null;

  constructor(parent: Node, skin: number, name: string) {
    const add = (to: Node, frame: string, look: NodeLook = {}) =>
      addImage(to, frame, { anchorY: 1, ...look }, GValue.Atlas_Test);
    const { node, followingNode, sway, group } = this;
    parent.add(node);

    // from back to front: lines of fire, shadows, shoulders, head
    node.add(this.fireLines);
    const addShadow = (frame: string) => add(node, frame, { anchorY: 0, scale: 1.6 });
    this.shadows = { closed: addShadow('bf_shadow_close'), open: addShadow('bf_shadow_open') };
    this.shoulders = add(node, `bf_body_${skin}`);
    if (this.shoulders.height === 0) Object.assign(this.shoulders, SHOULDERS_SIZE);
    node.add(followingNode);
    followingNode.add(sway);
    sway.add(group);

    // from back to front: head, open mouth, sparks and jet of fire, closed mouth
    this.image = add(group, `bf_head_${skin}`);
    if (this.image.height === 0) Object.assign(this.image, HEAD_SIZE);
    this.openMouth = add(group, `bf_mouth_open_${skin}`);
    this.mouthFire = addSkeleton(group, MOUTH_FIRE, 'idle');
    this.closedMouth = add(group, `bf_mouth_close_${skin}`);

    const { width, height } = this.image;
    this.imageSize = { width, height };
    this.openMouth.y = this.closedMouth.y = 170 - height;
    this.mouthFire.node.y = 50 - height;

    this.eyes = Object.assign(new Node('eyes'), { y: -315, opacity: 0 });
    this.image.add(this.eyes);
    for (const side of [-1, 1])
      add(this.eyes, 'bf_eye', { anchorY: 0.5, x: 65 * side, scaleX: -0.8 * side, scaleY: 0.8 });

    this.radius = width / 2;
    this.collider = addCollider(this.image, 'enemy', circle(this.radius), E_CTag.Boss_Fire, name);
    this.collider.node.y = -height / 2;

    this.setMouthOpen(false);
    this.followShoulders();
    this.fireLines.y = followingNode.y + MOUTH_Y;
  }

  /** Keeps the head on the breathing shoulders, and the shadows at the head. */
  followShoulders(): void {
    const { shoulders, followingNode, sway, group, image, shadows, imageSize } = this;
    // the shoulders hang down from y = 0; at scale 1, the head's middle is 20 units below their lower edge
    const headMiddleY = -shoulders.height - 20;
    const headTopY = headMiddleY + imageSize.height / 2;
    followingNode.y = headTopY * shoulders.scaleY;

    const isDying = !shadows.open.isValid;
    if (isDying) return;

    // each of the four nodes holds the next; `image` hangs down from its position, with the chin at its lower edge
    const chin = {
      x: followingNode.x + sway.x + group.x + image.x,
      y: followingNode.y + sway.y + group.y + image.y - imageSize.height,
    };
    const { rotation } = sway;
    Object.assign(shadows.closed, { x: chin.x + 20, y: chin.y - 80, rotation });
    Object.assign(shadows.open, { x: chin.x + 20, y: chin.y - 140, rotation });
  }

  private setMouthOpen(open: boolean, { openMouthScaleY = 1 } = {}): void {
    const { openMouth, closedMouth, shadows } = this;
    openMouth.opacity = open ? 255 : 0;
    closedMouth.opacity = open ? 0 : 255;
    openMouth.scaleY = openMouthScaleY;

    const isDying = !shadows.open.isValid;
    if (isDying) return;
    shadows.open.opacity = openMouth.opacity;
    shadows.closed.opacity = closedMouth.opacity;
  }
  private closeMouthAndEndFire(): void {
    this.setMouthOpen(false);
    GFunc.play_skel(this.mouthFire, 'idle');
  }

  // --- Entry, rest, attacks and death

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

  /** Also ends a charge that has begun before the boss has entered. */
  rest(): void {
    const { eyes, openMouth, shoulders } = this;
    eyes.stop();
    eyes.opacity = 0;
    openMouth.stop();
    this.setMouthOpen(false);
    shoulders.stop();
    shoulders.run(act.forever(act.scaleTo(18 * frameTime, 1, 1.2), act.scaleTo(31 * frameTime, 1, 1)));
    GFunc.play_skel(this.mouthFire, 'idle');
  }

  /** The head rises, and sparks fly into its open mouth; then `done` runs. */
  charge(done: () => void): void {
    const { eyes, openMouth, group, shoulders } = this;
    GAudio.playSound(Enum_Audio.bossFireCharge);
    eyes.stop();
    eyes.run(act.forever(act.fadeTo(5 * frameTime, 80), act.fadeTo(11 * frameTime, 255)));

    const closeMouth = () => this.closeMouthAndEndFire();
    this.setMouthOpen(true, { openMouthScaleY: MOUTH_MIN });
    openMouth.stop();
    openMouth.run(act.scaleTo(3 * frameTime, 1, MOUTH_MAX), act.wait(23 * frameTime), closeMouth);

    group.stop();
    group.run(
      act.together(act.scaleTo(CHARGE_SECONDS, HEAD_STRETCH, 1), act.moveTo(CHARGE_SECONDS, 0, shoulders.height)),
    );
    shoulders.stop();
    shoulders.run(act.scaleTo(CHARGE_SECONDS, 1, 1), done);

    GFunc.loop_skel(this.mouthFire, 'play1');
  }

  /** The head moves back and forth. Meanwhile the mouth opens, shoots a jet of fire and closes. */
  attack(jetSeconds: number, { onJet, onMouthClosed, onEnd }: AttackEvents): void {
    const { openMouth, group, shoulders } = this;
    this.setMouthOpen(false);
    shoulders.stop();
    shoulders.run(act.scaleTo(11 * frameTime, 1, 1.2), act.scaleTo(52 * frameTime, 1, 1));

    const end = () => {
      openMouth.stop(); // a jet that lasts longer is cut off here, and `onMouthClosed` is not called
      onEnd();
    };
    group.stop();
    group.run(attackMovement, end);

    const startJet = () => {
      this.setMouthOpen(true, { openMouthScaleY: MOUTH_MIN });
      GAudio.playSound(Enum_Audio.bossFireAttack);
      GFunc.play_skel(this.mouthFire, 'play2');
      onJet();
    };
    const close = () => {
      this.closeMouthAndEndFire();
      onMouthClosed();
    };
    openMouth.stop();
    openMouth.run(
      act.wait(6 * frameTime),
      startJet,
      act.scaleTo(7 * frameTime, 1, MOUTH_MAX),
      act.scaleTo(10 * frameTime, 1, 1),
      act.scaleTo(16 * frameTime, 1, MOUTH_MAX),
      act.wait(3 * frameTime + jetSeconds),
      close,
    );
  }

  /** Swings the head away from the hand that slams, then a little towards it. `side`: that of the hand. */
  leanAwayFrom(side: typeof LEFT | typeof RIGHT): void {
    const { sway } = this;
    const pose = (frames: number, x: number, y: number, turn: number) =>
      act.together(act.moveTo(frames * frameTime, x, y), act.rotateTo(frames * frameTime, turn));
    sway.stop();
    sway.run(
      act.wait(4 * frameTime),
      pose(13, 40 * side, -10, -5 * side),
      pose(21, -25 * side, -20, 2 * side),
      pose(10, 0, 0, 0),
    );
  }

  /** The point `distance` beyond the head's chin, in the coordinates of `space`. */
  pointBelowChin(distance: number, space: Node): Vec2 {
    return space.toLocal(this.image.toWorld({ x: 0, y: -this.imageSize.height - distance }));
  }

  /** The head sways and chokes, its eyes turn black, and it turns to cold stone. `done` runs just before the stone
   *  cracks. */
  die(onFireOut: () => void, onCold: () => void, done: () => void): void {
    const { openMouth, group, shoulders, eyes, shadows } = this;
    this.fireLines.destroy();
    for (const shadow of Object.values(shadows)) shadow.destroy();
    this.mouthFire?.node.destroy();
    this.mouthFire = null;

    this.setMouthOpen(true);
    openMouth.stop();
    const cough = act.sequence(act.scaleTo(7 * frameTime, 1, MOUTH_MAX), act.scaleTo(10 * frameTime, 1, 1));
    openMouth.run(cough, cough, cough, cough);
    shoulders.stop();
    shoulders.run(act.scaleTo(6 * frameTime, 1, 1.2));

    const pose = (frames: number, x: number, y: number, rotation: number, scale = 1) =>
      act.together(
        act.moveTo(frames * frameTime, x, y),
        act.rotateTo(frames * frameTime, rotation),
        act.scaleTo(frames * frameTime, scale),
      );
    const blackenEyes = () => {
      onFireOut();
      eyes.stop();
      eyes.opacity = 255;
      this.paintEyes({ r: 0, g: 0, b: 0 });
      GValue.EntityWorld.shakeTimes(12);
    };
    const harden = () => {
      onCold();
      openMouth.stop();
      this.setMouthOpen(true, { openMouthScaleY: MOUTH_MIN });
    };
    group.stop();
    group.run(
      pose(6, 0, 0, 0),
      pose(14, -70, 6, 7),
      pose(18, 22, 91, 0, 1.2),
      pose(13, 15, 71, -2),
      blackenEyes,
      pose(4, 39, 39, 0, 0.78),
      pose(4, 24, 32, 2.8, 0.85),
      harden,
      act.wait(3 * frameTime),
      done,
    );
  }
  /** Shows the broken head, with a crooked mouth. */
  shatter(skin: number): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Test, this.image.getOrAdd(Sprite), `bf_broken_${skin}`);
    this.eyes.opacity = 0;
    this.openMouth.rotation = 14;
  }
  private paintEyes(color: Color): void {
    for (const eye of this.eyes.children) eye.color = color;
  }
}
