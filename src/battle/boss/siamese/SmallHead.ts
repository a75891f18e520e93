/** A small head, with the line from it to the next small head. Both kill by touch and can't be hurt. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode, type NodeLook } from '../../../common/widgets/parts';
import { act, type Collider, type Node, Sprite, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box, circle } from '../../contact/addCollider';
import { pointAtRotation, rotationFromUp } from '../../motion/headings';
import { addHitPoints, showHitPoints } from '../parts';
import { armLater } from '../warning';

const RADIUS = 80;
/** Width of the line's image, and of the part of it that kills. */
const LINE = { width: 76, deadly: 60 };
/** Units by which the line from the last head back to the first one is shorter than their distance. */
const SHORTER = 70;
/** Seconds after which a line switches to the other one of its two images. */
const CRACKLE = 0.1;
/** For so many seconds a new line is harmless, and has this opacity. */
const FAINT = { seconds: 0.5, opacity: 110 };

const there = (x: number, y: number, out: number, back: number) =>
  act.forever(
    act.moveBy(out * frameTime, x, y),
    act.wait(out * frameTime),
    act.moveBy(back * frameTime, -x, -y),
    act.wait(back * frameTime),
  );

export class SmallHead {
  readonly root: Node;
  readonly body: Node;
  private readonly number: ReturnType<typeof addHitPoints>;
  private readonly smoke: Node;
  private readonly face: Node;
  private readonly line: Node;
  private readonly edge: Collider;
  private crackled = 0;
  private second = false;
  /** Velocity in units per second. */
  way: Vec2 = { x: 0, y: 0 };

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
    this.edge = addCollider(this.line, 'otherKnife', box(LINE.deadly, 1), E_CTag.Enemy_FireLine);

    this.body = addNode(this.root, 'body');
    addCollider(this.body, 'otherKnife', circle(RADIUS, { x: 0, y: -10 }), E_CTag.Enemy_FireLine);
    add(this.body, 'small_shadow_face', { x: 4, y: -8 });
    this.smoke = addNode(this.body, 'smoke', { scale: 0.7 });
    const head = add(this.body, `small_head_${skin}`);
    head.run(there(0, 4, 7, 12));
    this.face = add(head, `small_face_${skin}`, { y: -41, opacity: 0 });
    this.number = addHitPoints(this.body, blood, { scale: 0.4, opacity: 150 }, 0);
    for (const [x, turn, sway, at] of [
      [-44, -66, -4, 0],
      [70, 0, 4, -6],
    ] as const) {
      const shadow = add(this.body, 'small_shadow_claw', { x, y: -77, rotation: turn, scale: 2 });
      shadow.run(there(sway, 0, 7, 12));
      add(shadow, `small_claw_${skin}`, { x: at, y: 8, scale: 0.5 });
    }
  }

  /** The head comes out of its egg. */
  hatch(): void {
    const awake = () => {
      GFunc.create_skel(this.smoke, 'skel_siamese_smoke', 'idle', true, this.skin);
      this.face.run(act.fadeTo(0.3, 255));
    };
    const shakes = (
      [
        [-10, 0, 2],
        [19, 0, 2],
        [-19, 0, 3],
        [16, 2, 2],
        [-18, -3, 3],
        [12, 1, 2],
      ] as const
    ).map(([x, y, frames]) => act.moveBy(frames * frameTime, x, y));
    this.root.run(act.wait(1.5), act.scaleTo(5 * frameTime, 1), awake, act.wait(0.6), ...shakes);
  }

  /** `heading`: degrees clockwise from up. `speed`: units per second. */
  steer(heading: number, speed: number): void {
    this.body.rotation = heading - 180;
    this.number.node.rotation = -this.body.rotation;
    this.way = pointAtRotation(heading, speed);
  }

  /** Turns the head slowly; its blood number stays upright. */
  turnTo(rotation: number): void {
    this.body.run(act.rotateTo(0.3, rotation));
    this.number.node.run(act.rotateTo(0.3, -rotation));
  }

  appear(at: Vec2, heading: number, speed: number, blood: number): void {
    this.root.active = true;
    Object.assign(this.root, { x: at.x, y: at.y });
    this.steer(heading, speed);
    showHitPoints(this.number, blood);
  }

  // --- The line to the next head

  get hasLine(): boolean {
    return this.line.active;
  }
  hideLine(): void {
    this.line.active = false;
  }
  showLine(): void {
    this.line.active = true;
    this.line.stop();
    this.line.opacity = FAINT.opacity;
    this.line.run(act.wait(FAINT.seconds), act.set({ opacity: 255 }));
    armLater(this.edge, FAINT.seconds);
    GAudio.playSound(Enum_Audio.bossSiameseLine);
  }

  crackle(dt: number): void {
    this.crackled += dt;
    if (this.crackled <= CRACKLE) return;
    this.crackled = 0;
    this.second = !this.second;
    const frame = `${this.second ? 'small_liner' : 'small_line'}_${this.skin}`;
    GFunc.changeAtlasSprite(GValue.Atlas_Siamese, this.line.get(Sprite)!, frame);
  }

  /** Stretches the line along `way` and returns its length. `closes`: the line leads from the last head to the first. */
  stretch(way: Vec2, closes: boolean): number {
    const length = Math.max(0, Math.hypot(way.x, way.y) - (closes ? SHORTER : 0));
    Object.assign(this.line, { rotation: rotationFromUp(way), width: LINE.width, height: length });
    this.edge.shape = box(LINE.deadly, length, { x: 0, y: length / 2 });
    return length;
  }
}
