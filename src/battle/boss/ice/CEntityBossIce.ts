/** The ice giant: it stamps ice out of the ground, and can breathe cold air that slows the hero. Its fists can kill by
 *  touch, and can't be hurt. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import type { ConfigMapBossIceData } from '../../../config/records/bosses';
import { act, type Collider, type Color, type Node, type Skeleton } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';
import { type Attack, AttackSchedule, readAttacks } from '../AttackSchedule';
import { CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';
import { ColdBreath } from './ColdBreath';
import { addStabs } from './stabs';

export const E_BossIceAttack = { Enemy: 1, Speed: 2 } as const;

const SKELETON = 'skel_boss_ice';
const AIR = 'skel_ice_air';
const AURA = 'skel_boss_fire_effect';
const BURST_OF_ICE = 'skel_changesub_5';
const RADIUS = 100;
const FIST_RADIUS = 60;
const FIST_BONES = ['zuoquan2', 'zuoquan'] as const;
const HEAD_BONE = 'tou';
const AnimationEvent = { Lands: 'baolie', Breathes: 'hanqi', Stamps: 'liewen', BreaksApart: 'suikuai' } as const;
const FADE_SECONDS = 0.5;

const READY_DELAY = 2;
const ENTRY_SECONDS = 2.4;
const DEATH_FADE_SECONDS = 0.1;
const DYING_SECONDS = 1.8;
const BLINKING_SECONDS = 1.3;
const REMOVE_DELAY = 1;
const PUFF_INTERVAL = 4;
/** Where the pieces of the broken body lie at the end of the death animation. */
const HEAP_OF_PIECES = { x: 0, y: -50 };
/** Colour of some rays of the star in which the giant ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 127, g: 214, b: 255 },
  2: { r: 95, g: 178, b: 255 },
  3: { r: 124, g: 144, b: 250 },
  4: { r: 165, g: 131, b: 245 },
};
/** Seconds from the animation's event `Breathes` until the hero becomes slow. */
export const CHILL_DELAY = 0.1;

export class CEntityBossIce extends CEntityBoss<ConfigMapBossIceData> {
  private node_groundflaw!: Node;
  private skel_boss!: Skeleton;
  private skel_ice_air!: Skeleton;
  private skel_boss_fire_effect!: Skeleton;
  private skel_ice_in!: Skeleton;
  private hands: Collider[] = [];
  private schedule!: AttackSchedule;
  private readonly breath = new ColdBreath();

  protected build(moveIn: boolean): void {
    this.color_effect = { r: 19, g: 114, b: 235 };
    this.schedule = new AttackSchedule(readAttacks(this.pdata.attack), (next) => this.attackNow(next));

    // from back to front: crack in the ground, cold air, body, cold aura, burst of ice
    this.node_groundflaw = addImage(this.parent, 'groundflaw', { y: -100, scale: 2, opacity: 0 });
    this.skel_ice_air = addSkeleton(this.parent, AIR, 'idle', { loop: true, scale: 1.1, opacity: 0 });
    this.createBodyPart({ radius: RADIUS }, { onDeath: () => this.die() });
    this.skel_boss = this.addBodySkeleton(moveIn);
    this.skel_boss_fire_effect = addSkeleton(this.parent, AURA, 'idle_cold', { loop: true, opacity: 0 });
    this.skel_ice_in = addSkeleton(this.parent, BURST_OF_ICE, 'idle', { y: -50, scale: 1.5 });

    this.every(PUFF_INTERVAL, () => this.playThenLoop(this.skel_boss_fire_effect, 'play_cold', 'idle_cold'));
    // by time, because the animation never ends without the skeleton's file, as in tests
    this.after(moveIn ? ENTRY_SECONDS : 0, () => {
      if (!this.isDead) this.addFistsNumberAndEffects();
    });
  }

  private addBodySkeleton(moveIn: boolean): Skeleton {
    const onLoaded = () => {
      GAudio.playSound(Enum_Audio.bossIceIn);
      if (moveIn) skeleton.queueLoop('idle_1');
    };
    const options = { loop: !moveIn, skin: String(this.pdata.image), onLoaded };
    const skeleton = GFunc.create_skel(this.node_body, SKELETON, moveIn ? 'in_1' : 'idle_1', options);

    for (const from of ['shake_1', 'bellow_1']) skeleton.setFadeSeconds(from, 'idle_1', FADE_SECONDS);
    for (const from of ['in_1', 'idle_1', 'shake_1', 'bellow_1'])
      skeleton.setFadeSeconds(from, 'die_1', DEATH_FADE_SECONDS);
    skeleton.onEvent(this.onAnimationEvent, this);
    return skeleton;
  }

  private playThenLoop(skeleton: Skeleton, animation: string, nextAnimation: string): void {
    if (!skeleton.data) return;
    skeleton.play(animation);
    skeleton.queueLoop(nextAnimation);
  }

  /** Adds the fists' colliders, the blood number and effects: after the entry animation, or at an earlier death. */
  private addFistsNumberAndEffects(): void {
    this.hands = FIST_BONES.map(() => addCollider(this.node_body, 'enemy', circle(FIST_RADIUS), E_CTag.Boss_IceHand));
    for (const { node } of this.hands) node.name = 'fist';
    this.list_collider.push(...this.hands);

    this.bodyPart.addBloodNumber(this.node_body, { scale: 0.6 });
    this.bodyPart.addHitEffects(this.parent);
    this.update(); // moves them to the skeleton's bones

    const { skel_ice_air: coldAir, skel_boss_fire_effect: coldAura } = this;
    for (const { node } of [coldAir, coldAura]) node.opacity = 255;
  }

  /** Moves the fists' colliders, the blood number and the hit effects along with the skeleton's bones. */
  override update(): void {
    const { bloodNumber, effect } = this.bodyPart;
    const areNumberAndEffectAdded = effect !== null;
    if (this.isDead || !areNumberAndEffectAdded) return;

    for (const [i, { node }] of this.hands.entries()) Object.assign(node, this.skel_boss.bonePosition(FIST_BONES[i]!));
    const head = this.skel_boss.bonePosition(HEAD_BONE);
    if (!head) return;
    Object.assign(bloodNumber!.node, { x: head.x, y: head.y - 20 });
    Object.assign(effect.node, head);
  }

  protected override enterFunc(): void {
    this.after(READY_DELAY, () => this.reportReady());
  }

  protected updateFunc(dt: number): void {
    this.breath.step(dt);
    this.move?.step(dt);
    this.schedule.step(dt);
  }

  private attackNow({ type, params }: Attack): void {
    if (type === E_BossIceAttack.Enemy) this.stamp(params);
    else if (type === E_BossIceAttack.Speed) this.breathe(params);
  }

  /** Lets ice burst out of the ground. The ice may leave enemies behind. */
  private stamp(params: string): void {
    this.playThenLoop(this.skel_boss, 'shake_1', 'idle_1');
    GAudio.playSound(Enum_Audio.bossIceShake);
    const laterIfAlive = (seconds: number, leaveEnemy: () => void) =>
      this.after(seconds, () => {
        if (!this.isDead) leaveEnemy();
      });
    addStabs(params, String(this.pdata.image), laterIfAlive);
  }

  /** Starts the animation. Its event `Breathes` then slows the hero. */
  private breathe(params: string): void {
    this.playThenLoop(this.skel_boss, 'bellow_1', 'idle_1');
    GAudio.playSound(Enum_Audio.bossIceBellow);
    this.breath.prepare(params);
  }

  private onAnimationEvent(event: string): void {
    const world = GValue.EntityWorld;
    if (event === AnimationEvent.Lands) {
      const crack = this.node_groundflaw;
      crack.opacity = 255;
      crack.run(act.wait(40 * frameTime), act.fadeTo(5 * frameTime, 0));
      GFunc.play_skel(this.skel_ice_in, 'play');
      world.shakeTimes(5);
    } else if (event === AnimationEvent.Breathes) {
      this.playThenLoop(this.skel_ice_air, 'show', 'idle');
      this.after(CHILL_DELAY, () => {
        if (!this.isDead) this.breath.blow();
      });
    } else if (event === AnimationEvent.Stamps) {
      this.addCracksUnderFists();
      world.shakeTimes(1);
    } else if (event === AnimationEvent.BreaksApart) {
      this.after(0, () => this.addSplash({ x: -150, y: -50, scale: 0.7 }));
      this.after(0.1, () => this.addSplash({ x: 100, scale: 0.6 }));
    }
  }

  private addCracksUnderFists(): void {
    for (const { node } of this.hands) {
      const { x, y } = node.toWorld();
      const visibleSeconds = 2;
      GValue.EntityWorld.addEntitySys.addGroundflaw({ x, y: y - 40 }, this.node.rotation, visibleSeconds);
    }
  }

  private die(): void {
    const diedDuringEntry = !this.bodyPart.effect;
    if (diedDuringEntry) this.addFistsNumberAndEffects(); // `replaceBodyWithSplash` needs the effects
    this.startDying(); // sets `isDead`, so the timer of the entry won't add them again
    this.breath.end();

    GAudio.playSound(Enum_Audio.bossElectrDie);
    GFunc.play_skel(this.skel_boss, 'die_1');
    GAudio.playSound(Enum_Audio.bossIceDie);
    this.blinkFor(BLINKING_SECONDS);

    this.show.run(
      act.wait(DYING_SECONDS),
      () => this.replaceBodyWithSplash(),
      act.wait(2 * frameTime),
      () => this.burstIntoIce(),
      act.wait(REMOVE_DELAY),
      () => this.removeSelf(),
    );
  }

  private replaceBodyWithSplash(): void {
    for (const { node } of [this.skel_ice_air, this.skel_boss_fire_effect, this.skel_boss]) node.opacity = 0;
    this.bodyPart.effect!.showDeath(this.color_effect);
    addClimax(this.node, 1.2, { at: HEAP_OF_PIECES, color: rayColors[this.pdata.image] });
  }

  /** The giant throws out no bosses or enemies when it dies, even if its row lists some. */
  private burstIntoIce(): void {
    addSkeleton(this.parent, BURST_OF_ICE, 'play', { y: -50, scale: 1.5 });
    this.leaveFamilyOrEndFight();
  }
}
