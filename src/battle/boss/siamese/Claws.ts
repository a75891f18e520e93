/** The two claws of the large head: they snap, or whirl around it. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Collider, type Node } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addWarning, armLater, SEEN } from '../warning';

const RADIUS = 45;
/** Seconds of warning before the claws snap, and before they whirl. */
const SIGN = 0.8;
const SWELLS = 0.7;
/** A whirl of size 160 in the table shows the claws at scale 1.5. */
const SIZE = 160;
const LARGE = 1.5;
const SNAP = 5 * frameTime;
const SWAY = 8 * frameTime;

interface Claw {
  /** 1 for the left claw, -1 for the right one. */
  readonly mirror: 1 | -1;
  readonly pivot: Node;
  readonly claw: Node;
  readonly shadow: Node;
  readonly edge: Collider;
}

export class Claws {
  readonly pair: readonly Claw[];
  /** Its actions time the attacks; it also holds the warning and the slash. */
  private readonly holder: Node;

  /** `head`: the image that makes chewing movements while the claws snap. */
  constructor(
    parent: Node,
    private readonly head: Node,
    private readonly skin: string,
  ) {
    this.holder = addNode(parent, 'skelClaw', { y: -160 });
    const atlas = GValue.Atlas_Siamese;
    this.pair = (
      [
        [1, { x: -70, y: -94, rotation: -60 }],
        [-1, { x: 69, y: -87, rotation: 0 }],
      ] as const
    ).map(([mirror, at]) => {
      const pivot = addNode(parent, 'bigClaw');
      const shadow = addImage(addNode(pivot, 'shade'), 'small_shadow_claw', { name: 'shadow', ...at, scale: 3 }, atlas);
      const claw = addImage(pivot, `big_claw_${skin}`, { name: 'big_claw', ...at }, atlas);
      const edge = addCollider(claw, 'otherKnife', circle(RADIUS), E_CTag.Enemy_FireLine);
      return { mirror, pivot, claw, shadow, edge };
    });
  }

  set active(on: boolean) {
    for (const { pivot } of this.pair) pivot.active = on;
  }

  /** Ends a running attack first, as `whirl` does. `seconds`: length of the new attack, with its warning. */
  snap(seconds: number): void {
    this.stop();
    const sign = addWarning(this.holder, GValue.Atlas_Siamese!, 'warn', { hold: 0.6, fadeOut: 0.2 });
    Object.assign(sign, { y: 40, scaleX: 2, scaleY: 2 });
    for (const { pivot, mirror, claw } of this.pair) {
      const swipe = (angle: number, opacity: number) =>
        act.together(act.rotateTo(SNAP, mirror * angle), act.fadeTo(SNAP, opacity));
      const flash = () => {
        const white = addImage(claw, 'claw_white', {}, GValue.Atlas_Siamese);
        white.run(act.fadeTo(0.2, 0), act.destroySelf);
      };
      const snaps = () => pivot.run(act.forever(swipe(-80, 0), swipe(10, 255)));
      pivot.run(act.scaleTo(0.6, LARGE), flash, act.wait(0.2), snaps);
    }
    const chews = () => {
      const bite = (size: number, y: number) =>
        act.together(act.scaleTo(6 * frameTime, size), act.moveBy(6 * frameTime, 0, y));
      this.head.run(act.forever(bite(0.9, -6), bite(1, 6)));
      GAudio.playSound(Enum_Audio.bossSiameseClaw, true);
      GFunc.create_skel(addNode(this.holder, 'slash'), 'skel_siamese_claw', 'idle', true, this.skin);
    };
    this.holder.run(act.wait(SIGN), chews, act.wait(Math.max(0, seconds - SIGN)), () => this.rest());
  }

  whirl(turns: number, seconds: number, size: number): void {
    this.stop();
    GAudio.playSound(Enum_Audio.bossSiameseRotate, true);
    for (const { pivot, mirror, edge } of this.pair) {
      // harmless until the player has seen how far the claws reach
      armLater(edge, SWELLS + SEEN);
      const rounds = Array.from({ length: Math.max(0, turns) }, () => act.rotateBy(seconds, -360 * mirror));
      pivot.run(act.scaleTo(SWELLS, (size / SIZE) * LARGE), ...rounds);
    }
    this.holder.run(act.wait(SWELLS + turns * seconds), () => this.rest());
  }

  /** Ends the current attack and its sound. */
  stop(): void {
    this.hush();
    this.holder.stop();
    this.holder.destroyChildren();
    for (const { pivot } of this.pair) pivot.stop();
    this.head.stop();
    Object.assign(this.head, { x: 0, y: 0, scaleX: 1, scaleY: 1 });
  }

  hush(): void {
    for (const sound of [Enum_Audio.bossSiameseClaw, Enum_Audio.bossSiameseRotate]) GAudio.stopSoundByName(sound);
  }

  /** The claws return to their usual position and sway there. */
  rest(): void {
    this.stop();
    for (const { pivot, mirror } of this.pair) {
      pivot.opacity = 255;
      const sway = act.forever(act.moveBy(SWAY, -8 * mirror, 0), act.moveBy(SWAY, 8 * mirror, 0));
      const home = act.together(act.rotateTo(0.3, 0), act.moveTo(0.3, 0, 0));
      pivot.run(home, act.wait(0.3), act.scaleTo(0.3, 1), () => pivot.run(sway));
    }
  }

  /** Puts the claws back at once, for a head that forms in `looks` seconds. They kill `SEEN` seconds after that. */
  reset(looks: number): void {
    this.stop();
    for (const { pivot, edge } of this.pair) {
      Object.assign(pivot, { x: 0, y: 0, rotation: 0, scaleX: 1, scaleY: 1, opacity: 255 });
      armLater(edge, looks + SEEN);
    }
  }

  /** Called when the head begins to turn: claws at rest turn with it, and are harmless until the player has seen it. */
  sweep(): void {
    for (const { pivot, edge } of this.pair) if (pivot.scaleX === 1 && edge.enabled) armLater(edge);
  }

  /** The claws return to their usual position and are harmless from now on. */
  die(): void {
    this.rest();
    for (const { edge } of this.pair) {
      edge.node.stop();
      edge.enabled = false;
    }
  }
}
