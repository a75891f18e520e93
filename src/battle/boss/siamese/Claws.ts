/** The two claws of the large head: they snap, or whirl around it. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode, type NodeLook } from '../../../common/widgets/parts';
import { act, type Collider, type Node } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addWarning, DEADLY_DELAY, makeHarmlessFor } from '../warning';

const RADIUS = 45;
/** Before the claws snap, they grow, then they flash. */
const GROWTH_SECONDS = 0.6;
const FLASH_SECONDS = 0.2;
const GROWTH_AND_FLASH_SECONDS = GROWTH_SECONDS + FLASH_SECONDS;
const WHIRL_GROWTH_SECONDS = 0.7;
const SNAP_SCALE = 1.5;
/** The value of `size` in `whirl` that makes the claws as large as in `snap`. */
const SNAP_SIZE = 160;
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
  /** Times the attacks, and holds the warning mark and the slash of a snap. */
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

  /** The claws grow and flash; then they open and close, over and over, and the head chews. `seconds`: length of the
   *  whole attack. */
  snap(seconds: number): void {
    this.stop();
    const times = { hold: GROWTH_SECONDS, fadeOut: FLASH_SECONDS };
    const warning = addWarning(this.attackNode, GValue.Atlas_Siamese!, 'warn', times);
    Object.assign(warning, { y: 40, scaleX: 2, scaleY: 2 });

    for (const { pivot, side, claw } of this.pair) {
      const swipe = ({ angle, opacity }: { angle: number; opacity: number }) =>
        act.together(act.rotateTo(SNAP_SECONDS, side * angle), act.fadeTo(SNAP_SECONDS, opacity));
      const flash = () => {
        const white = addImage(claw, 'claw_white', {}, GValue.Atlas_Siamese);
        white.run(act.fadeTo(FLASH_SECONDS, 0), act.destroySelf);
      };
      const startSnapping = () => {
        const close = swipe({ angle: -80, opacity: 0 });
        const open = swipe({ angle: 10, opacity: 255 });
        pivot.run(act.forever(close, open));
      };
      pivot.run(act.scaleTo(GROWTH_SECONDS, SNAP_SCALE), flash, act.wait(FLASH_SECONDS), startSnapping);
    }

    const startChewing = () => {
      const bite = ({ scale, y }: { scale: number; y: number }) =>
        act.together(act.scaleTo(6 * frameTime, scale), act.moveBy(6 * frameTime, 0, y));
      this.head.run(act.forever(bite({ scale: 0.9, y: -6 }), bite({ scale: 1, y: 6 })));
      GAudio.loopSound(Enum_Audio.bossSiameseClaw);
      const slash = addNode(this.attackNode, 'slash');
      GFunc.create_skel(slash, 'skel_siamese_claw', 'idle', { loop: true, skin: this.skin });
    };
    const waitForEnd = act.wait(Math.max(0, seconds - GROWTH_AND_FLASH_SECONDS));
    this.attackNode.run(act.wait(GROWTH_AND_FLASH_SECONDS), startChewing, waitForEnd, () => this.returnToRest());
  }

  /** The claws grow and circle the head. If `size` is `SNAP_SIZE`, they are as large as in `snap`. */
  whirl(turns: number, secondsPerTurn: number, size: number): void {
    this.stop();
    GAudio.loopSound(Enum_Audio.bossSiameseRotate);
    const scale = (size / SNAP_SIZE) * SNAP_SCALE;
    for (const { pivot, side, collider } of this.pair) {
      // harmless until the player has seen how far the claws reach
      makeHarmlessFor(collider, WHIRL_GROWTH_SECONDS + DEADLY_DELAY);
      const rounds = Array.from({ length: Math.max(0, turns) }, () => act.rotateBy(secondsPerTurn, -360 * side));
      pivot.run(act.scaleTo(WHIRL_GROWTH_SECONDS, scale), ...rounds);
    }
    this.attackNode.run(act.wait(WHIRL_GROWTH_SECONDS + turns * secondsPerTurn), () => this.returnToRest());
  }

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

  returnToRest(): void {
    this.stop();
    for (const { pivot, side } of this.pair) {
      pivot.opacity = 255;
      const sway = act.forever(act.moveBy(SWAY_SECONDS, -8 * side, 0), act.moveBy(SWAY_SECONDS, 8 * side, 0));
      const home = act.together(act.rotateTo(0.3, 0), act.moveTo(0.3, 0, 0));
      pivot.run(home, act.wait(0.3), act.scaleTo(0.3, 1), () => pivot.run(sway));
    }
  }

  /** Puts the claws back at once. They are harmless for at least `DEADLY_DELAY` after the head has formed. */
  resetForNewHead(formingSeconds: number): void {
    this.stop();
    for (const { pivot, collider } of this.pair) {
      Object.assign(pivot, { x: 0, y: 0, rotation: 0, scaleX: 1, scaleY: 1, opacity: 255 });
      makeHarmlessFor(collider, formingSeconds + DEADLY_DELAY);
    }
  }

  /** Makes claws at rest harmless for a moment, so that players can see the head turn before its claws kill. */
  disarmForTurn(): void {
    for (const { pivot, collider } of this.pair) {
      const isAtRest = pivot.scaleX === 1;
      if (isAtRest && collider.enabled) makeHarmlessFor(collider);
    }
  }

  die(): void {
    this.returnToRest();
    for (const { collider } of this.pair) {
      // cancels the timer of `makeHarmlessFor`
      collider.node.stop();
      collider.enabled = false;
    }
  }
}
