/** The bird, a mechanical cuckoo: it rushes down a marked strip, fires eggs with enemies inside, and shoots lasers that
 *  can bounce from side to side. Its head and cannons can kill by touch, but can't be hurt. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { exactNumbers } from '../../../common/cells';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossBirdData } from '../../../config/records/bosses';
import { act, type Collider, type Color, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, circle } from '../../contact/addCollider';
import { addSkeleton } from '../../world/addSkeleton';
import { type Attack, AttackSchedule, readAttacks } from '../AttackSchedule';
import { BODY_PART, CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';
import { addExplosions, largeExplosions } from '../explosions';
import { laserBounds } from '../hazards/lasers';
import { Egg } from './Egg';
import { addRushWarning, BODY_RADIUS, raiseDust } from './rush';

export const E_BossBirdAttack = { Spurt: 1, Missile: 2, Laster: 3 } as const;

const SKELETON = 'skel_boss_bird';
const SHINE = 'skel_scorpion_shine';
const SPRAY = 'skel_effect_spray';
const MUZZLE_GLOW = 'skel_gun_shine';
const HEAD = { at: { x: 0, y: 150 }, radius: 150 };
const EYES_BONE = 'yanguang';
/** Distance of each eye, from which lasers start, from the middle between them. */
export const EYE_DISTANCE = 25;
const CANNON_BONES = ['paokou3', 'paokou4'] as const;

const READY_DELAY = 1;
const FADE_SECONDS = 0.15;
/** Seconds that the bird stays on the ground between flying down and up in a rush. */
export const SECONDS_ON_GROUND = 8 * frameTime;
/** Seconds from the start of an attack with lasers until their warning appears. */
export const LASER_DELAY = 0.5;
const SPRAY_FADE_SECONDS = 0.5;
const BLINKING_SECONDS = 1;
const EXPLOSIONS_DELAY = 15 * frameTime;
const BURST_DELAY = 35 * frameTime;
const DEATH_EFFECT_DELAY = 0.1;
const REMOVE_DELAY = 1;

/** Tints of the splashes, by the row's `image`. */
const splashTints: Readonly<Record<number, Color>> = {
  1: { r: 221, g: 214, b: 37 },
  2: { r: 236, g: 68, b: 98 },
  3: { r: 70, g: 155, b: 236 },
};
const defaultTint: Color = { r: 17, g: 69, b: 125 };
/** Colour of some rays of the star in which the bird ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 79, g: 142, b: 245 },
  2: { r: 255, g: 134, b: 179 },
  3: { r: 99, g: 200, b: 242 },
};
const dustTints: Readonly<Record<number, Color>> = { 2: splashTints[2]!, 3: splashTints[3]! };

/** The left or right side of the bird: a cannon with its spray and the glow of its muzzle, and an eye. */
interface Side {
  readonly bone: string;
  readonly mirror: 1 | -1;
  readonly spray: Node;
  readonly muzzle: Node;
  readonly eye: Node;
  cannon: Collider | null;
}

export class CEntityBossBird extends CEntityBoss<ConfigMapBossBirdData> {
  private skel_boss!: Skeleton;
  private skel_boss_shine!: Skeleton;
  private schedule!: AttackSchedule;
  private sides: readonly Side[] = [];
  /** Laser beams and warning marks, which are destroyed when the bird dies. */
  private readonly list_laster: Node[] = [];
  /** All eggs of the fight, including broken ones, because their count determines the next egg's part number. */
  private readonly eggs: Egg[] = [];

  protected build(): void {
    const { image, attack } = this.pdata;
    const skin = String(image);
    this.flashes.isSlow = true;
    this.color_effect = splashTints[image] ?? defaultTint;
    this.schedule = new AttackSchedule(readAttacks(attack), (next) => this.attackNow(next));

    // glow and sprays are added first, so that they are rendered behind the body
    this.skel_boss_shine = addSkeleton(this.parent, SHINE, 'idle', { loop: true, skin, y: 100 });
    const sprays = CANNON_BONES.map(() => addSkeleton(this.parent, SPRAY, 'show', { loop: true }).node);

    this.createBodyPart({ radius: BODY_RADIUS }, { onDeath: () => this.die() });
    const headCollider = this.addDeadlyCollider(HEAD.radius);
    headCollider.node.y = HEAD.at.y;

    this.sides = CANNON_BONES.map((bone, i) => {
      const muzzle = addSkeleton(this.node_body, MUZZLE_GLOW, 'show', { loop: true, opacity: 0 }).node;
      const eye = addNode(this.node_body, 'eye');
      const isLeft = i === 0;
      return { bone, mirror: isLeft ? -1 : 1, spray: sprays[i]!, muzzle, eye, cannon: null };
    });

    const addCannonColliders = () => {
      for (const side of this.sides) side.cannon = this.addDeadlyCollider(BODY_RADIUS);
      this.update(); // moves them to the skeleton's bones
    };
    const options = { loop: true, skin, onLoaded: addCannonColliders };
    this.skel_boss = GFunc.create_skel(this.node_body, SKELETON, 'in', options);
    this.skel_boss.onComplete(this.onAnimationEnd, this);
    this.skel_boss.usualFadeSeconds = FADE_SECONDS;
    GAudio.playSound(Enum_Audio.bossBirdIn);
  }

  /** Adds a collider that can kill by touch, but can't be hurt. */
  private addDeadlyCollider(radius: number): Collider {
    const armour = addCollider(this.node_body, 'enemy', circle(radius), E_CTag.Boss_BirdHand);
    this.list_collider.push(armour);
    return armour;
  }

  private onAnimationEnd(animation: string): void {
    if (this.isDead) return;
    if (animation === 'change') this.init_showUI();
    if (animation === 'bullet2') GFunc.play_skel(this.skel_boss, 'bulletb');
    else if (['change', 'laser', 'bulletb'].includes(animation)) GFunc.loop_skel(this.skel_boss, 'idle');
  }

  /** Adds the blood number and the hit effects. Only the first call counts. */
  private init_showUI(): void {
    if (this.bodyPart.effect) return;
    this.bodyPart.addBloodNumber(this.node_body, { scale: 0.6 });
    this.bodyPart.addHitEffects(this.parent);
    this.update();
  }

  /** Moves cannons, eyes, blood number and effects along with the skeleton's bones. */
  override update(): void {
    if (this.isDead) return;

    const eyes = this.skel_boss.bonePosition(EYES_BONE) ?? { x: 0, y: 0 };
    const fightHasBegun = !this.isInTarget;
    const sprayOffset = fightHasBegun ? { x: -30, y: 50 } : { x: 10, y: 120 };
    for (const { bone, mirror, spray, muzzle, eye, cannon } of this.sides) {
      Object.assign(eye, { x: eyes.x + EYE_DISTANCE * mirror, y: eyes.y + 10 });

      const cannonPosition = this.skel_boss.bonePosition(bone);
      if (!cannonPosition) continue;
      const { x, y } = cannonPosition;
      if (cannon) Object.assign(cannon.node, { x, y });
      Object.assign(spray, { x: x + sprayOffset.x * mirror, y: y + sprayOffset.y });
      Object.assign(muzzle, { x, y: y - 85 });
    }

    const { bloodNumber, effect } = this.bodyPart;
    const areNumberAndEffectAdded = effect !== null;
    if (!areNumberAndEffectAdded) return;
    Object.assign(bloodNumber!.node, { x: eyes.x, y: eyes.y + 60 });
    Object.assign(effect.node, { x: eyes.x, y: eyes.y + 80 });
  }

  private set_spray_visible(on: boolean): void {
    for (const { spray } of this.sides) {
      spray.stop();
      if (on) spray.opacity = 255;
      else spray.run(act.fadeTo(SPRAY_FADE_SECONDS, 0));
    }
  }

  protected override enterFunc(): void {
    if (!this.isDead) GFunc.play_skel(this.skel_boss, 'change');
    this.set_spray_visible(false);
    this.after(READY_DELAY, () => {
      if (!this.isDead) this.init_showUI();
      this.reportReady();
    });
  }

  protected updateFunc(dt: number): void {
    if (this.schedule.attacking) this.move?.stepTowardsMiddle?.(dt);
    else this.move?.step(dt);
    this.schedule.step(dt);
  }

  private attackNow({ type, params }: Attack): void {
    if (type === E_BossBirdAttack.Spurt) this.spurt_player(params);
    else if (type === E_BossBirdAttack.Missile) this.create_missile(params.split('&'));
    else if (type === E_BossBirdAttack.Laster) this.after(LASER_DELAY, () => this.create_laster(params.split('&')));
  }

  /** The rush: the bird flies down a marked strip, and back up. */
  private spurt_player(params: string): void {
    const plan = exactNumbers(params, 5);
    if (!plan) return;
    const [warnSeconds, secondsUntilRush, distance, downSeconds, upSeconds] = plan;

    const { node } = this;
    const warning = addRushWarning(node, warnSeconds, distance);
    this.list_laster.push(warning);

    const drop = () => {
      GFunc.play_skel(this.skel_boss, 'rush');
      this.set_spray_visible(true);
      GAudio.playSound(Enum_Audio.bossBirdSpurt);
    };
    const land = () => {
      GFunc.play_skel(this.skel_boss, 'back');
      GValue.EntityWorld.shakeTimes(5);
      raiseDust(node, dustTints[this.pdata.image] ?? defaultTint);
    };

    node.stop();
    node.run(
      act.wait(secondsUntilRush),
      drop,
      act.moveBy(downSeconds, 0, -distance),
      land,
      act.wait(SECONDS_ON_GROUND),
      act.moveBy(upSeconds / 2, 0, distance / 2),
      () => this.set_spray_visible(false),
      act.moveBy(upSeconds / 2, 0, distance / 2),
      () => GFunc.loop_skel(this.skel_boss, 'idle'),
    );
  }

  /** Fires eggs out of the cannons. `fireEgg` explains the format of each string in `eggs`. */
  private create_missile(eggs: readonly string[]): void {
    this.setMuzzleGlow(true);
    for (const egg of eggs) this.fireEgg(egg);
  }

  private setMuzzleGlow(on: boolean): void {
    for (const { muzzle } of this.sides) muzzle.opacity = on ? 255 : 0;
  }

  /** `text`: "side*secondsInCannon*x*y*blood*secondsOnGround:monster*count:…"; x and y count from the muzzle. */
  private fireEgg(text: string): void {
    const [first = '', ...servants] = text.split(':');
    const plan = exactNumbers(first, 6);
    if (!plan) return;
    const [side, secondsInCannon, x, y, blood, secondsOnGround] = plan;

    const egg = new Egg(this, { secondsInCannon, secondsOnGround, landing: { x, y }, servants });
    this.eggs.push(egg);

    const partIndex = BODY_PART + this.eggs.length;
    // `addPart` multiplies the blood by a factor for the hero's extra knives, which must not make eggs tougher
    const bloodForAddPart = blood / GValue.EdgeKnifeEnemyBloodFactor;
    const part = this.addPart(partIndex, bloodForAddPart, { onDeath: () => egg.startBursting('broken') });

    const layer = GValue.EntityWorld.addEntitySys.enemyNode;
    const [left, right] = this.sides;
    const { muzzle } = side === 0 ? left! : right!;
    const onFired = () => {
      this.setMuzzleGlow(false);
      if (this.isDead) return;
      GFunc.play_skel(this.skel_boss, 'bullet2');
      GAudio.playSound(Enum_Audio.bossBirdGun);
    };
    egg.fire(layer, part, this.pdata.image, muzzle, onFired);
  }

  /** Shoots lasers out of the eyes. Each text: "side*warnSeconds*activeSeconds*x*y", with the direction as x and y. */
  private create_laster(beams: readonly string[]): void {
    if (this.isDead) return;
    GFunc.play_skel(this.skel_boss, 'laser');

    const { addEntitySys } = GValue.EntityWorld;
    const layer = addEntitySys.enemyNode;
    const [lowerLeft, upperRight] = laserBounds(layer);
    const beamsOfBird = this.list_laster; // `addBounceLaster` adds the new beams to this list
    const [left, right] = this.sides;
    for (const beam of beams) {
      const plan = exactNumbers(beam, 5);
      if (!plan) continue;
      const [side, warnSeconds, activeSeconds, x, y] = plan;
      const { eye } = side === 0 ? left! : right!;
      const start: Vec2 = layer.toLocal(eye.toWorld());
      const direction = { x, y };
      addEntitySys.addBounceLaster(beamsOfBird, start, warnSeconds, activeSeconds, direction, lowerLeft, upperRight);
    }
  }

  private die(): void {
    this.node.stop();
    this.startDying();
    this.set_spray_visible(false);
    for (const node of this.list_laster.splice(0)) if (node.isValid) node.destroy();

    GAudio.playSound(Enum_Audio.bossElectrDie);
    GFunc.play_skel(this.skel_boss, 'die');
    GValue.EntityWorld.shakeTimes(20);
    this.blinkFor(BLINKING_SECONDS);
    // the eggs that are left burst as if they hatched, but without enemies, because the bird is dead
    for (const egg of this.eggs) egg.startBursting('hatched');

    const explode = () => {
      this.skel_boss_shine.node.opacity = 0;
      addExplosions(this.parent, largeExplosions);
    };
    this.show.run(
      act.wait(EXPLOSIONS_DELAY),
      explode,
      act.wait(BURST_DELAY),
      () => this.burstAndThrowChildren(),
      act.wait(REMOVE_DELAY),
      () => this.removeSelf(),
    );
  }

  private burstAndThrowChildren(): void {
    this.node_body.opacity = 0;
    addClimax(this.node, 1.3, { at: { x: 0, y: 90 }, color: rayColors[this.pdata.image] });
    this.addSplash({ x: -100, scale: 0.7 });

    this.after(DEATH_EFFECT_DELAY, () => this.bodyPart.showDeath(this.color_effect, { scale: 1.2 }));
    this.throwChildren();
    this.leaveFamilyOrEndFight();
  }
}
