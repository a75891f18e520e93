/** The second weapon Mecha: every few seconds its blades form a suit around the hero, who can't be killed in it. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { HeroRaduisIn } from '../../../common/rings';
import { act, type Skeleton } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { pointAtRotation } from '../../motion/headings';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import { enlargeForSuit, packSuitAtOnce, packSuitWithFlash, unfoldSuit } from '../blade/suit';
import type { EntityDWKnife } from '../EntityDWKnife';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Distances from the hero: the blades fly out to `OUT_DISTANCE`, then form the suit at `SUIT_DISTANCE`. */
const OUT_DISTANCE = HeroRaduisIn + 24;
const SUIT_DISTANCE = HeroRaduisIn + 12;
/** The hero stays invincible during the shock wave after the suit is taken off, but at most for this many seconds. */
const LONGEST_SHOCK_SECONDS = 1;
/** Seconds from the start of the shock wave until it pushes enemies away. */
const SHOCK_DELAY = 0.2;
/** Animation frames of a blade's movements from the hero into the suit. */
const INTO_SUIT = { flyOut: 5, shrink: 4, pause: 4, unfold: 11, moveIn: 3 };
const INTO_SUIT_FRAMES = Object.values(INTO_SUIT).reduce((sum, frames) => sum + frames);

export class PlayerDWMechaComponent extends PlayerDWNormalBase {
  // --- Numbers from the upgrade table: seconds until the suit begins to form, and seconds for which it stays on
  private _cdDuration = 0;
  private _skillDuration = 0;

  private readonly cycle = new Cycle(this, this.steps);
  /** Smoke when the suit has formed, and the shock wave after it is taken off. */
  private _skel_mechaSmoke: Skeleton | null = null;
  private _skel_fick: Skeleton | null = null;

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    if (holder.player) this.initUI();
  }

  /** Also ends a preview on the home screen, so that every stage begins without the suit. */
  override resetData(): void {
    const row = this.upgradeRowNumbers(2, '机甲 数据错误');
    if (row) [this._cdDuration, this._skillDuration] = row;
    this.cycle.restart();
    this.resetSuit();
  }

  private initUI(): void {
    const { node } = this.followEntity;
    this._skel_mechaSmoke = this.addHiddenSkeleton(node, 'skel_dw_mecha_smoke', { z: -1 });
    this._skel_fick = this.addHiddenSkeleton(node, 'skel_dw_mecha_fick', { z: -1 });
    this._skel_fick.onComplete(() => this.setInvincible(false), this);
    this.followEntity.player?.animCom.loadMechaRes();
  }

  private setInvincible(on: boolean): void {
    this.followEntity.player?.setInviceAble(on);
  }
  /** Uses `enabled` to hide the hero's body, since the blinking after a revival changes the opacity. */
  private showHeroBody(on: boolean): void {
    const { player } = this.followEntity;
    if (player) player.skinSpr.enabled = on;
  }

  /** Puts hero and blades back to normal at once. */
  private resetSuit(): void {
    this.cancelAnimation();
    this.setInvincible(false);
    this.showHeroBody(true);

    const suit = this.followEntity.player?.animCom.mechaUINode;
    if (suit) suit.opacity = 0;

    for (const [slot, blade] of this.ring.blades.entries()) {
      packSuitAtOnce(blade);
      Object.assign(blade.node, this.ring.slotTransform(slot), { scaleX: 1, scaleY: 1 });
    }
  }
  /** Stops all timers and the movements of the blades, and lets the ring turn again. */
  private cancelAnimation(): void {
    this.stopTimers();
    this.ring.setRotateAble(true);
    for (const node of this.ring.knives) node.stop();
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (this.mayAttack) this.cycle.update(dt);
  }

  private *steps(): Steps {
    yield* wait(this._cdDuration);
    yield this.formSuit; // until the suit is on
    this.setInvincible(true);
    this.followEntity.player!.stateCom.playDWMechaInviciableFontAct();

    yield* wait(this._skillDuration);
    GAudio.playSound(Enum_Audio.dwMechaOff);
    this.takeOffSuit();
    yield; // until the next tick
    this.startShockWave(); // also ends the hero's invincibility, up to a second later
  }

  /** Preview on the home screen. */
  playUIAnim(suitOn: boolean): void {
    const noCallback = () => {};
    if (suitOn) this.formSuit(noCallback, { isPreview: true });
    else this.takeOffSuit();
  }

  /** `isPreview`: on the home screen, where the hero's body stays visible. */
  private formSuit(done: () => void, { isPreview = false } = {}): void {
    this.resetSuit(); // comes first, because it stops all timers
    this.ring.setRotateAble(false);

    for (const blade of this.ring.blades) {
      const gather = act.together(act.moveTo(3 * frameTime, 0, 0), act.scaleTo(3 * frameTime, 0));
      blade.node.run(gather, () => enlargeForSuit(blade));
    }

    const atFrame = (frame: number, action: () => void) => this.after(frame * frameTime, action);
    const flyOutFrame = 16;
    const suitOnFrame = flyOutFrame + INTO_SUIT_FRAMES;
    atFrame(4, () => {
      const noCallback = undefined;
      this.followEntity.player?.playDwXuliAnim(noCallback, this.dwId); // the charge-up animation
      GAudio.playSound(Enum_Audio.dwMechaOn);
    });
    atFrame(flyOutFrame, () => {
      if (!isPreview) this.showHeroBody(false);
      for (const [slot, blade] of this.ring.blades.entries()) this.moveIntoSuit(blade, slot);
    });
    atFrame(suitOnFrame, () => showAndPlay(this._skel_mechaSmoke));
    atFrame(suitOnFrame, done);
    atFrame(suitOnFrame + 2, () => this.ring.setRotateAble(true));
  }

  /** Moves a blade out of the hero and into the suit. */
  private moveIntoSuit(blade: EntityDWKnife, slot: number): void {
    const { flyOut, shrink, pause, unfold, moveIn } = INTO_SUIT;
    const { rotation } = this.ring.slotTransform(slot);
    const outside = pointAtRotation(rotation, OUT_DISTANCE);
    const inSuit = pointAtRotation(rotation, SUIT_DISTANCE);
    const openBlade = () => {
      unfoldSuit(blade.node);
      const bladeImage = blade.spr_knife.node;
      bladeImage.run(act.moveTo(3 * frameTime, 0, 0)); // back to the middle of the blade
    };
    const flash = () =>
      blade.node.child('white')?.run(act.wait(frameTime), act.set({ opacity: 255 }), act.fadeTo(4 * frameTime, 0));

    blade.node.run(
      act.set({ scaleX: 0.6, scaleY: 0.6 }),
      act.together(act.moveTo(flyOut * frameTime, outside.x, outside.y), act.scaleTo(flyOut * frameTime, 1.3)),
      act.scaleTo(shrink * frameTime, 1.25),
      act.wait(pause * frameTime),
      openBlade,
      act.wait(unfold * frameTime),
      flash,
      act.together(act.moveTo(moveIn * frameTime, inSuit.x, inSuit.y), act.scaleTo(moveIn * frameTime, 1)),
    );
  }

  private takeOffSuit(): void {
    this.cancelAnimation(); // also lets the ring turn, if it stands still
    this.followEntity.player?.playDWOverAnim();
    this.showHeroBody(true);

    for (const [slot, blade] of this.ring.blades.entries()) {
      const returnToRing = () => Object.assign(blade.node, this.ring.slotTransform(slot));
      packSuitWithFlash(blade, returnToRing);
    }
  }

  private startShockWave(): void {
    showAndPlay(this._skel_fick);
    this.after(SHOCK_DELAY, () => this.followEntity.player!.fickEnemys());
    this.after(LONGEST_SHOCK_SECONDS, () => this.setInvincible(false));
  }

  /** If the hero dies while the suit forms, the blades return to the ring. */
  override die(): void {
    super.die();
    this.stopForming();
  }
  /** The stage is won: a suit that is still forming disappears, but a finished one stays on. */
  override gameOver(): void {
    this.stopForming();
  }
  private stopForming(): void {
    if (this.cycle.currentStep !== this.formSuit) return;
    this.cycle.restart();
    this.resetSuit();
  }

  override removeSelf(): void {
    this.resetSuit();
    super.removeSelf();
  }
}

function showAndPlay(skeleton: Skeleton | null): void {
  if (!skeleton) return;
  skeleton.node.opacity = 255;
  skeleton.play('play');
}
