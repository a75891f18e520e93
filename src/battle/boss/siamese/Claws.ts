/** The two claws of the large head: they snap, or whirl around it. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode, type NodeLook } from '../../../common/widgets/parts';
import { act, type Collider, type Node } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addWarning, DEADLY_DELAY, makeDeadlyLater } from '../warning';

const RADIUS = 45;
/** Seconds of warning before the claws snap, and before they whirl. */
const SNAP_WARNING = 0.8;
const WHIRL_WARNING = 0.7;
const LARGE_SCALE = 1.5;
/** In a whirl of this size, according to the table, the claws have `LARGE_SCALE`. */
const LARGE_SIZE = 160;
const SNAP_SECONDS = 5 * frameTime;
const SWAY_SECONDS = 8 * frameTime;

interface Claw {
  /** 1 for the left claw, -1 for the right one. */
  readonly side: 1 | -1;
  readonly pivot: Node;
  readonly claw: Node;
  readonly shadow: Node;
  readonly collider: Collider;
}

export class Claws {
  readonly pair: readonly Claw[];
  /** The actions of this node time the attacks; it also holds the warning and the slash. */
  private readonly attackNode: Node;

  /** `head`: the image that makes chewing movements while the claws snap. */
  constructor(
    parent: Node,
    private readonly head: Node,
    private readonly skin: string,
  ) {
    this.attackNode = addNode(parent, 'skelClaw', { y: -160 });
    this.pair = [
      this.addClaw(parent, 1, { x: -70, y: -94, rotation: -60 }),
      this.addClaw(parent, -1, { x: 69, y: -87, rotation: 0 }),
    ];
  }

  private addClaw(parent: Node, side: 1 | -1, look: NodeLook): Claw {
    const atlas = GValue.Atlas_Siamese;
    const pivot = addNode(parent, 'bigClaw');
    const shadow = addImage(addNode(pivot, 'shade'), 'small_shadow_claw', { name: 'shadow', ...look, scale: 3 }, atlas);
    const claw = addImage(pivot, `big_claw_${this.skin}`, { name: 'big_claw', ...look }, atlas);
    const collider = addCollider(claw, 'otherKnife', circle(RADIUS), E_CTag.Enemy_FireLine);
    return { side, pivot, claw, shadow, collider };
  }

  set active(on: boolean) {
    for (const { pivot } of this.pair) pivot.active = on;
  }

  /** The claws open and close, over and over. `seconds`: length of the attack, including its warning. */
  snap(seconds: number): void {
    this.stop();
    const warning = addWarning(this.attackNode, GValue.Atlas_Siamese!, 'warn', { hold: 0.6, fadeOut: 0.2 });
    Object.assign(warning, { y: 40, scaleX: 2, scaleY: 2 });

    for (const { pivot, side, claw } of this.pair) {
      const swipe = (angle: number, opacity: number) =>
        act.together(act.rotateTo(SNAP_SECONDS, side * angle), act.fadeTo(SNAP_SECONDS, opacity));
      const flash = () => {
        const white = addImage(claw, 'claw_white', {}, GValue.Atlas_Siamese);
        white.run(act.fadeTo(0.2, 0), act.destroySelf);
      };
      const startSnapping = () => pivot.run(act.forever(swipe(-80, 0), swipe(10, 255)));
      pivot.run(act.scaleTo(0.6, LARGE_SCALE), flash, act.wait(0.2), startSnapping);
    }

    const startChewing = () => {
      const bite = (size: number, y: number) =>
        act.together(act.scaleTo(6 * frameTime, size), act.moveBy(6 * frameTime, 0, y));
      this.head.run(act.forever(bite(0.9, -6), bite(1, 6)));
      GAudio.playSound(Enum_Audio.bossSiameseClaw, true);
      GFunc.create_skel(addNode(this.attackNode, 'slash'), 'skel_siamese_claw', 'idle', true, this.skin);
    };
    const snapping = act.wait(Math.max(0, seconds - SNAP_WARNING));
    this.attackNode.run(act.wait(SNAP_WARNING), startChewing, snapping, () => this.rest());
  }

  whirl(turns: number, secondsPerTurn: number, size: number): void {
    this.stop();
    GAudio.playSound(Enum_Audio.bossSiameseRotate, true);
    for (const { pivot, side, collider } of this.pair) {
      // harmless until the player has seen how far the claws reach
      makeDeadlyLater(collider, WHIRL_WARNING + DEADLY_DELAY);
      const rounds = Array.from({ length: Math.max(0, turns) }, () => act.rotateBy(secondsPerTurn, -360 * side));
      pivot.run(act.scaleTo(WHIRL_WARNING, (size / LARGE_SIZE) * LARGE_SCALE), ...rounds);
    }
    this.attackNode.run(act.wait(WHIRL_WARNING + turns * secondsPerTurn), () => this.rest());
  }

  /** Ends the current attack and its sound. */
  stop(): void {
    this.stopSounds();
    this.attackNode.stop();
    this.attackNode.destroyChildren();
    for (const { pivot } of this.pair) pivot.stop();
    this.head.stop();
    Object.assign(this.head, { x: 0, y: 0, scaleX: 1, scaleY: 1 });
  }

  stopSounds(): void {
    for (const sound of [Enum_Audio.bossSiameseClaw, Enum_Audio.bossSiameseRotate]) GAudio.stopSoundByName(sound);
  }

  /** The claws return to their usual position and sway there. */
  rest(): void {
    this.stop();
    for (const { pivot, side } of this.pair) {
      pivot.opacity = 255;
      const sway = act.forever(act.moveBy(SWAY_SECONDS, -8 * side, 0), act.moveBy(SWAY_SECONDS, 8 * side, 0));
      const home = act.together(act.rotateTo(0.3, 0), act.moveTo(0.3, 0, 0));
      pivot.run(home, act.wait(0.3), act.scaleTo(0.3, 1), () => pivot.run(sway));
    }
  }

  /** Puts the claws back at once, for a head that is forming. They kill only `SEEN` seconds after it has formed. */
  reset(formingSeconds: number): void {
    this.stop();
    for (const { pivot, collider } of this.pair) {
      Object.assign(pivot, { x: 0, y: 0, rotation: 0, scaleX: 1, scaleY: 1, opacity: 255 });
      makeDeadlyLater(collider, formingSeconds + DEADLY_DELAY);
    }
  }

  /** Claws at rest turn with the head, so they are harmless until the player has seen that the head turns. */
  disarmForTurn(): void {
    for (const { pivot, collider } of this.pair) if (pivot.scaleX === 1 && collider.enabled) makeDeadlyLater(collider);
  }

  /** The claws return to their usual position and are harmless from now on. */
  die(): void {
    this.rest();
    for (const { collider } of this.pair) {
      collider.node.stop();
      collider.enabled = false;
    }
  }
}
