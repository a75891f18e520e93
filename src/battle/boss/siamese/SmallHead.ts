/** A small head, with the line from it to the next small head. Both can kill by touch, and can't be hurt. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode, type NodeLook } from '../../../common/widgets/parts';
import { act, type Collider, type Node, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box, circle } from '../../contact/addCollider';
import { pointAtRotation, rotationFromUp } from '../../motion/headings';
import { addBloodNumber, showBlood } from '../parts';
import { makeHarmlessFor } from '../warning';

const RADIUS = 80;
/** The line between two small heads: width of its image, and of the part of it that kills. */
const LINE = { width: 76, deadly: 60 };
/** Units subtracted from the length of the line that leads from the last head back to the first one. */
const LAST_LINE_GAP = 70;
/** Seconds after which the line between two heads switches between its two images. */
const FLICKER_SECONDS = 0.1;
/** A new line between two heads is harmless for these `seconds`, and is shown with this `opacity`. */
const NEW_LINE = { seconds: 0.5, opacity: 110 };

const SWAY_SECONDS = { out: 7 * frameTime, back: 12 * frameTime };

const endlessSway = (x: number, y: number) =>
  act.forever(
    act.moveBy(SWAY_SECONDS.out, x, y),
    act.wait(SWAY_SECONDS.out),
    act.moveBy(SWAY_SECONDS.back, -x, -y),
    act.wait(SWAY_SECONDS.back),
  );

export class SmallHead {
  readonly root: Node;
  readonly body: Node;
  private readonly number: ReturnType<typeof addBloodNumber>;
  private readonly smoke: Node;
  private readonly face: Node;
  private readonly line: Node;
  private readonly lineCollider: Collider;
  private flickerTime = 0;
  private showsSecondImage = false;
  velocity: Vec2 = { x: 0, y: 0 };

  constructor(
    boss: Node,
    at: Vec2,
    private readonly skin: string,
    blood: number,
  ) {
    const atlas = GValue.Atlas_Siamese;
    const add = (parent: Node, frame: string, look: NodeLook = {}) => addImage(parent, frame, look, atlas);
    this.root = addNode(boss, 'smallHead', { ...at, scale: 0 });

    this.line = add(this.root, `small_line_${skin}`, { anchorY: 0, active: false });
    this.line.get(Sprite)!.sizeMode = 'fixed';
    this.lineCollider = addCollider(this.line, 'otherKnife', box(LINE.deadly, 1), E_CTag.Enemy_FireLine);

    this.body = addNode(this.root, 'body');
    addCollider(this.body, 'otherKnife', circle(RADIUS, { x: 0, y: -10 }), E_CTag.Enemy_FireLine);

    add(this.body, 'small_shadow_face', { x: 4, y: -8 });
    this.smoke = addNode(this.body, 'smoke', { scale: 0.7 });
    const head = add(this.body, `small_head_${skin}`);
    head.run(endlessSway(0, 4));
    this.face = add(head, `small_face_${skin}`, { y: -41, opacity: 0 });
    this.number = addBloodNumber(this.body, blood, { scale: 0.4, opacity: 150, spacing: 0 });

    const claws = [
      { x: -44, rotation: -66, sway: -4, imageX: 0 },
      { x: 70, rotation: 0, sway: 4, imageX: -6 },
    ];
    for (const { x, rotation, sway, imageX } of claws) {
      const shadow = add(this.body, 'small_shadow_claw', { x, y: -77, rotation, scale: 2 });
      shadow.run(endlessSway(sway, 0));
      add(shadow, `small_claw_${skin}`, { x: imageX, y: 8, scale: 0.5 });
    }
  }

  hatch(): void {
    const showFace = () => {
      GFunc.create_skel(this.smoke, 'skel_siamese_smoke', 'idle', { loop: true, skin: this.skin });
      this.face.run(act.fadeTo(0.3, 255));
    };
    // these moves add up to 0, so that the head ends where it began
    const shaking = [
      { x: -10, y: 0, frames: 2 },
      { x: 19, y: 0, frames: 2 },
      { x: -19, y: 0, frames: 3 },
      { x: 16, y: 2, frames: 2 },
      { x: -18, y: -3, frames: 3 },
      { x: 12, y: 1, frames: 2 },
    ].map(({ x, y, frames }) => act.moveBy(frames * frameTime, x, y));
    this.root.run(act.wait(1.5), act.scaleTo(5 * frameTime, 1), showFace, act.wait(0.6), ...shaking);
  }

  /** `heading`: degrees clockwise from up. `speed`: units per second. */
  steer(heading: number, speed: number): void {
    this.body.rotation = heading - 180;
    this.number.node.rotation = -this.body.rotation;
    this.velocity = pointAtRotation(heading, speed);
  }

  turnBodyTo(rotation: number): void {
    this.body.run(act.rotateTo(0.3, rotation));
    this.number.node.run(act.rotateTo(0.3, -rotation));
  }

  appear(at: Vec2, heading: number, speed: number, blood: number): void {
    this.root.active = true;
    Object.assign(this.root, { x: at.x, y: at.y });
    this.steer(heading, speed);
    showBlood(this.number, blood);
  }

  get hasLine(): boolean {
    return this.line.active;
  }
  hideLine(): void {
    this.line.active = false;
  }
  showLine(): void {
    this.line.active = true;
    this.line.stop();
    this.line.opacity = NEW_LINE.opacity;
    this.line.run(act.wait(NEW_LINE.seconds), act.set({ opacity: 255 }));
    makeHarmlessFor(this.lineCollider, NEW_LINE.seconds);
    GAudio.playSound(Enum_Audio.bossSiameseLine);
  }

  flickerLine(dt: number): void {
    this.flickerTime += dt;
    if (this.flickerTime <= FLICKER_SECONDS) return;
    this.flickerTime = 0;
    this.showsSecondImage = !this.showsSecondImage;
    const frame = `${this.showsSecondImage ? 'small_liner' : 'small_line'}_${this.skin}`;
    GFunc.changeAtlasSprite(GValue.Atlas_Siamese, this.line.get(Sprite)!, frame);
  }

  /** Stretches the line towards the next head, and returns the line's length. */
  stretchLine(toNext: Vec2, leadsToFirstHead: boolean): number {
    const length = Math.max(0, Math.hypot(toNext.x, toNext.y) - (leadsToFirstHead ? LAST_LINE_GAP : 0));
    Object.assign(this.line, { rotation: rotationFromUp(toNext), width: LINE.width, height: length });
    this.lineCollider.shape = box(LINE.deadly, length, { x: 0, y: length / 2 });
    return length;
  }
}
