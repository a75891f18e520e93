/** The electric boss: a head on a disc, with a ring of arms that turns. For an attack the boss stops, and each living
 *  arm fires enemies, or shoots a beam that turns with the arm. The boss dies with its head, even if arms are left. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossElectrData } from '../../../config/records/bosses';
import { act, type Color, type Node, type Skeleton } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addSkeleton } from '../../world/addSkeleton';
import { Cycle, type Steps } from '../../world/Cycle';
import { addEffect } from '../CEnemyEffect';
import { BODY_PART, CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';
import { Arm, RECOIL_FRAMES, TOOL_FRAMES } from './Arm';
import { GROW_FRAMES, WARN_SECONDS } from './Line';
import { readArms, readShots, type Servant, type Shot } from './rows';

/** Tint of the splashes, by the row's `image`. */
const splashTints: Readonly<Record<number, Color>> = {
  1: { r: 191, g: 35, b: 215 },
  2: { r: 251, g: 221, b: 61 },
  3: { r: 251, g: 221, b: 61 },
  4: { r: 255, g: 162, b: 13 },
  5: { r: 162, g: 255, b: 8 },
};
/** Colour of some rays of the star in which the boss ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 214, g: 110, b: 255 },
  2: { r: 255, g: 236, b: 90 },
  3: { r: 255, g: 134, b: 179 },
  4: { r: 255, g: 236, b: 90 },
  5: { r: 176, g: 240, b: 80 },
};
const SHADOW = { x: 20, y: -20 };
/** Animation frames from the boss's arrival until its arms turn, and until the fight may begin. */
const TURN_FRAME = 29;
const ENTRY_FRAMES = 57;
const SPARKLE_INTERVAL = 3;
/** Seconds between two attacks, in addition to the `lasts` of the first and the `wait` of the second. */
export const PAUSE = 1;
const BLINKING_SECONDS = 1;
const REMOVE_DELAY = 1;
/** Seconds from the boss's explosion until the next boss may come, if no other forerunner is left. */
const NEXT_BOSS_DELAY = 2;

export class CEntityBossElectr extends CEntityBoss<ConfigMapBossElectrData> {
  protected override readonly canPulse = false;
  // Layers, from back to front
  private readonly shadows = addNode(this.show, 'shadows', SHADOW);
  private readonly shadowDisc = addNode(this.shadows, 'node_p_shadow');
  private readonly armShadows = addNode(this.shadows, 'node_shadow_item');
  private readonly disc = addNode(this.show, 'node_p_circle');
  private readonly armLayer = addNode(this.show, 'node_p_item');
  /** Runs an attack step by step. `attackTimer.stop()` cancels the steps that have not begun. */
  private readonly attackTimer = addNode(this.node, 'clock');
  private arms: readonly Arm[] = [];
  private shine!: Skeleton;
  private skel_eye!: Skeleton;
  private skel_die!: Skeleton;

  private readonly attacks = new Cycle(this, this.attackInTurn);
  private areArmsTurning = true;
  private isDiscTurning = false;

  protected build(): void {
    const { image, in_time: entrySeconds, enemys } = this.pdata;
    this.color_effect = splashTints[image] ?? this.color_effect;

    addImage(this.shadowDisc, 'el_circle_shadow', { name: 'disc' }, GValue.Atlas_Boss);
    const discImage = this.addFlashingImage(this.disc, 'el_circle');
    this.radius_p = discImage.width / 2; // for bouncing off walls
    this.addHead();
    this.skel_eye = addSkeleton(this.parent, 'skel_electr_eye_shine', 'show', { y: -50 });
    this.skel_die = addSkeleton(this.parent, 'skel_electr_die', 'hide');

    const layers = { arms: this.armLayer, shadows: this.armShadows };
    this.arms = readArms(enemys).map((entry) => {
      const part = this.addPart(entry.index, entry.blood, { onDeath: () => this.onArmDeath(arm) });
      const arm: Arm = new Arm(entry, this.pdata, part, this.flashes, layers);
      return arm;
    });

    const turnDuringEntry = act.forever(act.rotateBy(entrySeconds, 360));
    this.disc.run(turnDuringEntry);
    this.every(SPARKLE_INTERVAL, () => this.sparkle());
  }

  /** Adds an image that lights up when the head is cut, and blinks when the head dies. */
  private addFlashingImage(layer: Node, name: string): Node {
    const plate = addImage(layer, `${name}_${this.pdata.image}`, { name }, GValue.Atlas_Boss);
    this.flashes.addNode(BODY_PART, plate);
    return plate;
  }

  private addHead(): void {
    const { hp, hp_die } = this.pdata;
    const face = this.addFlashingImage(addNode(this.show, 'node_p_head'), 'el_head');
    const head = this.addPart(BODY_PART, hp, { diesAt: hp_die, onDeath: () => this.die() });
    head.addHitCircle(face, { radius: face.width / 2 });
    head.addBloodNumber(face, { y: -10, scale: 0.6 });
    this.shine = addSkeleton(face, 'skel_electr_shine', 'hide', { scale: 1.5, z: 10 });
    head.addHitEffects(face);
  }

  private get liveArms(): readonly Arm[] {
    return this.arms.filter((arm) => !arm.isDead);
  }

  private sparkle(): void {
    if (this.isDead) return;
    GFunc.play_skel(this.shine, 'show');
    for (const arm of this.liveArms) arm.sparkle();
    GAudio.playSound(Enum_Audio.bossElectrIn);
  }

  protected override enterFunc(): void {
    const { disc, armLayer } = this;
    disc.stop(); // ends the rotation of the entry
    disc.run(act.rotateBy(25 * frameTime, 90));
    GFunc.play_skel(this.skel_eye, 'show');

    for (const arm of this.liveArms) arm.slideOut();
    armLayer.run(act.wait(TURN_FRAME * frameTime), act.rotateBy(8 * frameTime, 90));

    this.after(ENTRY_FRAMES * frameTime, () => {
      this.isDiscTurning = true;
      this.reportReady();
    });
  }

  /** After the entry, this turns the disc. Neither slow motion nor the boss's death slows the disc. */
  override update(dt: number): void {
    if (this.isDiscTurning) this.disc.rotation += this.pdata.speed_rotate * 0.5 * dt;
    this.shadowDisc.rotation = this.disc.rotation;
    this.armShadows.rotation = this.armLayer.rotation;
    this.forEachLiveArm((arm) => arm.keepNumberUpright(this.ringRotation));
  }

  private get ringRotation(): number {
    return this.node.rotation + this.armLayer.rotation;
  }

  protected updateFunc(dt: number): void {
    if (this.areArmsTurning) this.armLayer.rotation += this.pdata.speed_rotate * dt;
    const isAttacking = this.attacks.currentStep !== null;
    if (isAttacking) return;
    this.move?.step(dt);
    this.attacks.update(dt);
  }

  private *attackInTurn(): Steps {
    for (const shot of readShots(this.pdata.attack)) {
      let time = 0; // without the seconds of the attack itself
      while (time <= shot.wait) time += yield; // waits for a tick, and adds its seconds
      yield (done) => this.attackNow(shot, done);

      const restSeconds = shot.lasts + PAUSE;
      while (time <= shot.wait + restSeconds) time += yield;
    }
  }

  private attackNow({ lasts, servants }: Shot, done: () => void): void {
    const { liveArms, attackTimer } = this;
    if (liveArms.length === 0) {
      done();
      return;
    }

    this.areArmsTurning = false;
    for (const arm of liveArms) arm.switchToTool(servants ? 'gun' : 'nozzle');

    const steps = servants ? this.gunAttackSteps(servants, lasts) : this.beamAttackSteps(lasts);
    const end = () => {
      this.forEachLiveArm((arm) => arm.extendAfterAttack());
      this.areArmsTurning = true;
      done();
    };
    attackTimer.run(act.wait(TOOL_FRAMES * frameTime), ...steps, end);
  }

  private beamAttackSteps(lasts: number) {
    const startTurningArms = () => {
      this.areArmsTurning = true;
    };
    return [
      () => this.forEachLiveArm((arm) => arm.shootBeam(lasts)),
      act.wait(WARN_SECONDS + GROW_FRAMES * frameTime),
      startTurningArms,
      act.wait(lasts + frameTime),
    ];
  }

  private gunAttackSteps(servants: readonly Servant[], lasts: number) {
    return [
      () => this.forEachLiveArm((arm) => arm.chargeGun()),
      act.wait(RECOIL_FRAMES * frameTime),
      () => this.forEachLiveArm((arm) => this.addEnemys(arm, servants)),
      act.wait(lasts),
      () => this.forEachLiveArm((arm) => arm.endGunGlow()),
    ];
  }

  private forEachLiveArm(call: (arm: Arm) => void): void {
    for (const arm of this.liveArms) call(arm);
  }

  /** Fires enemies out of the arm's gun, away from the disc. */
  private addEnemys(arm: Arm, servants: readonly Servant[]): void {
    const muzzle = this.node.parent!.toLocal(arm.gunMuzzle);
    const direction = GFunc.get_speedXY_by_rotate(this.ringRotation + arm.angle, 1);
    for (const { enemy, delay } of servants) {
      const fire = () => {
        if (!this.isDead) GValue.EntityWorld.addEntitySys.addBossFireEnemys(enemy, direction, muzzle);
      };
      if (delay > 0) this.after(delay, fire);
      else fire();
    }
  }

  private onArmDeath(arm: Arm): void {
    arm.die(this.color_effect);
    const canStillAttack = this.liveArms.length > 0;
    if (canStillAttack) return;

    // cancels the attack, during which the arms may have stood still
    this.attackTimer.stop();
    this.attacks.restart();
    this.areArmsTurning = true;
  }

  private die(): void {
    const { show, disc, armLayer } = this;
    this.startDying();
    this.attackTimer.stop();
    GAudio.playSound(Enum_Audio.bossElectrDie);
    this.forEachLiveArm((arm) => arm.retractForGood());

    const turnsClockwise = this.pdata.speed_rotate > 0;
    for (const layer of [disc, armLayer]) {
      layer.stop();
      layer.run(act.rotateBy(10 * frameTime, turnsClockwise ? 90 : -90));
    }

    const showDischarge = () => GFunc.play_skel(this.skel_die, 'show');
    const grow = act.together(act.scaleTo(10 * frameTime, 1.15), act.sequence(act.wait(5 * frameTime), showDischarge));
    const shake = (scale: number, x: number, y: number) =>
      act.together(act.scaleTo(2 * frameTime, scale), act.moveBy(2 * frameTime, x, y));
    show.stop();
    show.run(
      grow,
      () => this.blinkFor(BLINKING_SECONDS),
      act.repeat(10, shake(1.18, 3, -5), shake(1.15, -3, 5)),
      () => this.explodeAndPlanRemoval(),
      act.fadeTo(5 * frameTime, 0),
    );
  }

  /** This boss throws out nothing when it dies, even if its row lists bosses or enemies. */
  private explodeAndPlanRemoval(): void {
    this.dieCall?.(this.node.toWorld(), NEXT_BOSS_DELAY);
    addClimax(this.node, 1.2, { color: rayColors[this.pdata.image] });
    this.addSplash({ x: -50, y: 50, scale: 0.7 });
    const largeEffect = addEffect(this.parent, this);
    Object.assign(largeEffect.node, { scaleX: 1.2, scaleY: 1.2 });
    this.after(0.1, () => largeEffect.showDeath(this.color_effect));

    this.leaveFamilyOrEndFight();
    this.after(REMOVE_DELAY, () => this.removeSelf());
  }
}
