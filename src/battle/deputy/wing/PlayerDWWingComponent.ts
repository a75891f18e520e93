/** The second weapon Wing: every few seconds its blades grow, and unfold another blade (a "feather") on each side. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { HeroRaduisIn, HWeaponCountIn } from '../../../common/rings';
import { addImage } from '../../../common/widgets/parts';
import { act, type Node } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { rotateVector } from '../../motion/headings';
import type { EntityDWKnife } from '../EntityDWKnife';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Feathers on one side of the blades. They unfold by `overshoot` degrees, then turn back to `open`. */
interface Side {
  z: number;
  aside: number;
  scale: number;
  overshoot: number;
  open: number;
}
const left: Side = { z: 1, aside: 2, scale: 2.7, overshoot: -23, open: -21 };
const right: Side = { z: -1, aside: -2, scale: 2.8, overshoot: 21, open: 19 };

interface Feather {
  blade: EntityDWKnife;
  side: Side;
  /** Rotation in degrees when the feather has been folded onto its main blade. */
  foldedRotation: number;
}

/** Hero and enemies read this state by `getCurState`: in `Open` and `Closing`, blades hit harder and push less. */
const State = { Resting: 0, Opening: 1, Open: 2, Closing: 3 } as const;

export class PlayerDWWingComponent extends PlayerDWNormalBase {
  protected override readonly radius = HeroRaduisIn / 2;
  private feathers: Feather[] = [];

  // --- Numbers from the upgrade table. The hero reads one more there: the factor for damage by open wings
  private _cdDuration = 0;
  /** Seconds from the start of opening to the start of closing. */
  private _atkDuration = 0;

  private _time = 0;
  private _state: number = State.Resting;

  override resetData(): void {
    const row = this.upgradeRowNumbers(2);
    if (row) [this._cdDuration, this._atkDuration] = row;
  }

  override initKnives(): void {
    super.initKnives();
    for (const side of [left, right]) {
      const blades = GValue.EntityWorld.addEntitySys.addDWKnife(HWeaponCountIn, this.dwId);
      for (const [slot, blade] of blades.entries()) this.addFeather(blade, side, slot);
    }

    for (const node of [...this.ring.knives, ...this.feathers.map(({ blade }) => blade.node)]) {
      addImage(node, 'dw7_light', { name: 'light', z: 1, anchorX: 0, scale: 0.33, rotation: -90, opacity: 0 });
    }
  }
  private addFeather(blade: EntityDWKnife, side: Side, slot: number): void {
    const { x, y, rotation } = this.ring.slotTransform(slot);
    const offset = rotateVector({ x: side.aside, y: 0 }, -rotation);
    const { node, shadow } = blade;
    this.followEntity.node.add(node, { z: side.z });
    Object.assign(node, { x: x + offset.x, y: y + offset.y, scaleX: side.scale, scaleY: side.scale });
    Object.assign(node, { rotation: rotation + side.open, opacity: 0 });

    if (shadow) shadow.opacity = 0;
    blade.setGroup('default');
    this.feathers.push({ blade, side, foldedRotation: rotation });
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAttack || this._state === State.Closing) return;

    this._time += dt;
    if (this._state === State.Resting && this._time > this._cdDuration) this.openWings();
    else if (this._state === State.Open && this._time > this._atkDuration) this.closeWings();
  }

  private openWings(): void {
    this._state = State.Opening;
    this._time = 0;
    this.ring.setRotateAble(false);

    const player = this.followEntity.player!;
    player.playDwXuliAnim(); // the charge-up animation
    for (const node of this.ring.knives) growBlade(node);
    GAudio.playSound(Enum_Audio.WingOpen);

    this.after(14 * frameTime, () => {
      for (const feather of this.feathers) unfoldFeather(feather);
    });
    this.after(17 * frameTime, () => player.playWingShowAnim());
    this.after(22 * frameTime, () => {
      this.ring.setRotateAble(true);
      this._state = State.Open;
    });
  }

  private closeWings(): void {
    this._state = State.Closing;
    this._time = 0;
    this.foldWings();
    this.after(6 * frameTime, () => {
      this._state = State.Resting;
    });
  }
  private foldWings(): void {
    for (const feather of this.feathers) foldFeather(feather);
    this.after(3 * frameTime, () => {
      for (const node of this.ring.knives) shrinkBlade(node);
    });
  }

  /** The stage is won: the wings fold, even if they were still opening. */
  override gameOver(): void {
    if (this._state === State.Opening) {
      this.stopTimers();
      this.ring.setRotateAble(true);
      this._state = State.Resting;
      this._time = 0;
    }
    this.foldWings();
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.applyBooster(on);
    for (const { blade } of this.feathers) blade.enterDWStrong(on);
  }

  override die(): void {
    super.die();
    this.setFeatherShadows({ active: false });
  }
  override revive(): void {
    super.revive();
    this.setFeatherShadows({ active: true });
  }
  private setFeatherShadows(look: { active: boolean }): void {
    for (const { blade } of this.feathers) Object.assign(blade.shadow ?? {}, look);
  }

  override removeSelf(): void {
    for (const { blade } of this.feathers) blade.removeSelf();
    this.feathers = [];
    super.removeSelf();
  }
  override getCurState(): number {
    return this._state;
  }
}

function growBlade(node: Node): void {
  node.stop();
  node.run(act.scaleTo(5 * frameTime, 3.15), act.scaleTo(3 * frameTime, 2.7), act.scaleTo(3 * frameTime, 3));
  node.child('light')?.run(act.fadeTo(5 * frameTime, 255), act.fadeTo(3 * frameTime, 0));
}
function shrinkBlade(node: Node): void {
  node.stop();
  node.run(act.scaleTo(3 * frameTime, 1));
}

/** Shows a feather and its shadow. Until it is folded, the feather can cut enemies. */
function unfoldFeather({ blade, side, foldedRotation }: Feather): void {
  const { node, shadow } = blade;
  node.stop();
  shadow?.stop();
  Object.assign(node, { opacity: 255, rotation: foldedRotation });
  if (shadow) shadow.opacity = 255;

  node.run(
    act.rotateTo(3 * frameTime, foldedRotation + side.overshoot),
    act.rotateTo(2 * frameTime, foldedRotation + side.open),
  );
  node.child('light')?.run(act.set({ opacity: 255 }), act.fadeTo(3 * frameTime, 0));
  blade.setGroup('deputyWeapon');
}
function foldFeather({ blade, foldedRotation }: Feather): void {
  blade.setGroup('default');
  blade.node.stop();
  blade.node.run(act.together(act.rotateTo(3 * frameTime, foldedRotation), act.fadeTo(3 * frameTime, 0)));
  blade.shadow?.run(act.fadeTo(3 * frameTime, 0));
}
