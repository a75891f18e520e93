/** The scorpion: it shows a red line before it dashes, and drops missiles. During a dash nothing hurts it. Its claws
 *  and tail can kill by touch, and can't be hurt. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { exactNumbers } from '../../../common/cells';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { EnemyType } from '../../../common/Types';
import { addImage, addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossScorpionData } from '../../../config/records/bosses';
import { act, type Collider, type Color, type Node, type Skeleton, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';
import { type Attack, AttackSchedule, readAttacks } from '../AttackSchedule';
import { CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';
import { addExplosions, type Explosion } from '../explosions';
import { DEADLY_DELAY, makeHarmlessFor } from '../warning';
import { shortenToView } from './dash';

export const E_BossScorpionAttack = { Spurt: 1, Missile: 2 } as const;

const SKELETON = 'skel_boss_scorpion';
const SHINE = 'skel_scorpion_shine';
const FIRE = 'skel_boss_fire_effect';
const YELLOW: Color = { r: 248, g: 255, b: 2 };
const BROWN: Color = { r: 190, g: 150, b: 60 };
/** Colour of some rays of the star in which the scorpion ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 150, b: 70 },
  2: { r: 255, g: 150, b: 70 },
  3: { r: 255, g: 150, b: 70 },
  4: { r: 255, g: 236, b: 90 },
};
const RADIUS = 100;
/** Radius of the colliders on claws and tail, which the code calls "hands". */
const HAND_RADIUS = 60;
const TAIL_POSITION = { x: 0, y: 150 };
const CLAW_BONES = ['dabi', 'dabi2'] as const;

/** Seconds until the claws have spread, after the scorpion has turned towards the hero for a dash. */
const SPREAD_SECONDS = 0.15;
const FADE_SECONDS = 0.2;
const FIRE_INTERVAL = 4;
const RED_LINE_LENGTH = 1200;
/** Seconds from the start of a missile's fall until it no longer kills. */
export const MISSILE_SECONDS = 0.5;

const BLINKING_SECONDS = 1.3;
const EXPLOSIONS_DELAY = 29 * frameTime;
const BURST_DELAY = 35 * frameTime;
const REMOVE_DELAY = 1;
/** Seconds from the scorpion's burst until the next boss may come, if no other forerunner is left. */
const NEXT_BOSS_DELAY = 0.5;
const explosions: readonly Explosion[] = [
  [-100, -100, 0.6, 0.1],
  [80, 80, 0.7, 0.15],
  [-70, 70, 0.8, 0.2],
  [70, 70, 0.9, 0.5],
  [-90, -90, 0.8, 0.6],
  [100, 20, 0.7, 0.9],
  [0, -20, 1.1, 0.7],
];

export class CEntityBossScorpion extends CEntityBoss<ConfigMapBossScorpionData> {
  private node_path_line!: Node;
  private skel_boss!: Skeleton;
  private skel_boss_shine!: Skeleton;
  private skel_boss_fire_effect!: Skeleton;
  private schedule!: AttackSchedule;
  private readonly hands: { collider: Collider; bone?: string }[] = [];
  /** True from the turn towards the hero until the end of a dash. Nothing hurts the scorpion then. */
  private is_spurt = false;

  protected build(): void {
    const { image, attack } = this.pdata;
    const skin = String(image);
    const hasYellowSplashes = image === 4;
    this.color_effect = hasYellowSplashes ? YELLOW : BROWN;
    this.schedule = new AttackSchedule(readAttacks(attack), (next) => this.attackNow(next));

    // tracks and glow are added first, so that they are rendered behind the body
    this.create_path_line();
    this.skel_boss_shine = addSkeleton(this.parent, SHINE, 'idle', { loop: true, skin, y: 50 });

    const isDashing = () => this.is_spurt;
    const rules = { onDeath: () => this.die(), isProtected: isDashing };
    this.createBodyPart({ radius: RADIUS, type: EnemyType.Scorpion }, rules);
    const onLoaded = () => this.addHandColliders();
    // the animation `in` is repeated until the scorpion has moved in: then `enterFunc` plays another
    this.skel_boss = GFunc.create_skel(this.node_body, SKELETON, 'in', { loop: true, skin, onLoaded });
    this.skel_boss.onComplete(this.onAnimationEnd, this);
    this.skel_boss.usualFadeSeconds = FADE_SECONDS;

    this.bodyPart.addBloodNumber(this.node_body, { scale: 0.6 });
    this.bodyPart.addHitEffects(this.parent);

    this.skel_boss_fire_effect = addSkeleton(this.parent, FIRE, 'idle', { loop: true, y: -80, scale: 0.7 });
    this.every(FIRE_INTERVAL, () => this.playFireBurst());
    GAudio.playSound(Enum_Audio.bossScorpionIn);
  }

  private addHandColliders(): void {
    const addHandCollider = (bone?: string) => {
      const collider = addCollider(this.node_body, 'enemy', circle(HAND_RADIUS), E_CTag.Boss_ScorpionHand);
      this.list_collider.push(collider);
      this.hands.push({ collider, ...(bone && { bone }) });
      return collider.node;
    };
    for (const bone of CLAW_BONES) if (this.skel_boss.bonePosition(bone)) addHandCollider(bone);
    Object.assign(addHandCollider(), TAIL_POSITION);
    this.update();
  }

  /** Moves the claws' colliders along with the skeleton's bones. */
  override update(): void {
    if (this.isDead) return;
    for (const { collider, bone } of this.hands) {
      const at = bone && this.skel_boss.bonePosition(bone);
      if (at) Object.assign(collider.node, { x: at.x, y: at.y - 50 });
    }
  }

  private onAnimationEnd(animation: string): void {
    if ((animation === 'change' || animation === 'missile') && !this.isDead) GFunc.loop_skel(this.skel_boss, 'idle');
  }

  private playFireBurst(): void {
    if (!this.skel_boss_fire_effect.data) return;
    this.skel_boss_fire_effect.play('play3');
    this.skel_boss_fire_effect.queueLoop('idle');
  }

  /** Adds tracks on the ground, which are visible during the entry and a dash. */
  private create_path_line(): void {
    this.node_path_line = addNode(this.parent, 'tracks', { y: 50, scaleY: 1.35 });
    for (const x of [-60, 60]) addImage(this.node_path_line, 'path_line', { x, anchorY: 0 });
  }

  private show_path_line(): void {
    this.node_path_line.stop();
    this.node_path_line.opacity = 255;
  }

  private hide_path_line(): void {
    this.node_path_line.stop();
    this.node_path_line.run(act.fadeTo(0.1, 0));
  }

  protected override enterFunc(): void {
    if (!this.isDead) {
      GFunc.play_skel(this.skel_boss, 'change');
      this.hide_path_line();
      GAudio.playSound(Enum_Audio.bossScorpionChange);
    }
    super.enterFunc();
  }

  /** The scorpion doesn't walk while it attacks. A dash prolongs the attack until the scorpion has arrived. */
  protected updateFunc(dt: number): void {
    if (this.is_spurt) this.schedule.attacking = true;
    if (!this.schedule.attacking) this.move?.step(dt);
    this.schedule.step(dt);
  }

  private attackNow({ type, params }: Attack): void {
    if (type === E_BossScorpionAttack.Spurt) this.spurt_player(params);
    else if (type === E_BossScorpionAttack.Missile) this.create_missile(params.split('&'));
  }

  /** Turns the scorpion to where the hero is now, then lets it aim and dash. */
  private spurt_player(params: string): void {
    const [aimSeconds, turnSeconds, speed, distance] = exactNumbers(params, 4) ?? [0, 0, 0, 0];
    // without speed the dash would never end
    if (speed <= 0) return;
    this.is_spurt = true;

    // claws and tail turn and spread faster than the hero can flee, so they are harmless for a moment
    const harmlessSeconds = turnSeconds + Math.min(SPREAD_SECONDS + DEADLY_DELAY, aimSeconds);
    for (const { collider } of this.hands) makeHarmlessFor(collider, harmlessSeconds);

    const { node } = this;
    const from = node.toWorld();
    const hero = GValue.EntityWorld.player.node.toWorld();
    const angle = GFunc.getTarRotate(node.rotation, GFunc.get_rotate_by_xy(hero.x - from.x, hero.y - from.y));
    const way = shortenToView(from, GFunc.get_speedXY_by_rotate(angle, distance), GValue.Size_View);

    const redLine = addImage(node.parent!, 'red_line');
    redLine.get(Sprite)!.sizeMode = 'fixed';
    Object.assign(redLine, { anchorX: 0, width: RED_LINE_LENGTH, opacity: 0 });

    const aim = () => {
      GFunc.play_skel(this.skel_boss, 'charge');
      Object.assign(redLine, { x: node.x, y: node.y, rotation: node.rotation + 90 });
      if (aimSeconds <= 0) return;
      redLine.opacity = 255;
      GAudio.playSound(Enum_Audio.bossScorpionSpurtReady);
    };
    const dash = () => {
      GFunc.play_skel(this.skel_boss, 'spurt');
      this.show_path_line();
      GAudio.playSound(Enum_Audio.bossScorpionSpurting);
    };
    const arrive = () => {
      this.is_spurt = false;
      GFunc.loop_skel(this.skel_boss, 'idle');
      this.hide_path_line();
      redLine.run(act.fadeTo(8 * frameTime, 0), act.destroySelf);
    };

    const dashSeconds = Math.hypot(way.x, way.y) / speed;
    node.run(
      act.rotateTo(turnSeconds, angle),
      aim,
      act.wait(aimSeconds),
      dash,
      act.moveBy(dashSeconds, way.x, way.y),
      arrive,
    );
  }

  /** All missiles fall on the point where the hero is when the attack starts. */
  private create_missile(missiles: readonly string[]): void {
    GFunc.play_skel(this.skel_boss, 'missile');
    GAudio.playSound(Enum_Audio.bossScorpionCharge);

    const { addEntitySys, player } = GValue.EntityWorld;
    const target = player.node.toWorld();
    for (const missile of missiles) {
      const [scale, delay] = exactNumbers(missile, 2) ?? [0, 0];
      addEntitySys.addScorpionMissile(String(this.pdata.image), target, scale, delay, MISSILE_SECONDS);
    }
  }

  private die(): void {
    this.startDying();
    GAudio.playSound(Enum_Audio.bossScorpionDie);
    GFunc.loop_skel(this.skel_boss, 'die');
    this.blinkFor(BLINKING_SECONDS);

    this.show.run(
      act.wait(EXPLOSIONS_DELAY),
      () => addExplosions(this.parent, explosions),
      act.wait(BURST_DELAY),
      () => this.burstAndThrowChildren(),
      act.wait(REMOVE_DELAY),
      () => this.removeSelf(),
    );
  }

  private burstAndThrowChildren(): void {
    for (const { node } of [this.skel_boss, this.skel_boss_fire_effect, this.skel_boss_shine]) node.opacity = 0;
    this.dieCall?.(this.node.toWorld(), NEXT_BOSS_DELAY);
    this.bodyPart.effect!.showDeath(this.color_effect);
    addClimax(this.node, 1, { color: rayColors[this.pdata.image] });
    this.throwChildren();
    this.leaveFamilyOrEndFight();
  }
}
