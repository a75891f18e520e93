/** A tentacle of the octopus. It can kill by touch, but not shortly before or after a slam. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { addNode } from '../../../common/widgets/parts';
import { act, type Collider, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { pointAlong, pointAtRotation, rotateVector } from '../../motion/headings';
import { LASER_LEAN } from '../hazards/lasers';
import { addWarning, makeDeadly, makeHarmlessFor, type WarningOptions } from '../warning';

const SKELETON = 'skel_boss_octopus_tentacle';

/** Seconds in which an arm or the body moves into the pose of the next animation. */
export const FADE_SECONDS = 0.2;
const SLIDE_DISTANCE = 220;
export const SLIDE_SECONDS = 0.4;
const RETURN_SECONDS = 0.3;
/** Extra seconds before a tentacle turns back to rest, multiplied by its number. */
const RETURN_DELAY = 0.05;

/** Where the laser starts on the tentacle. */
const LASER_START = { x: 0, y: 430 };
/** Where spat enemies start on the tentacle, and by how many degrees they fly clockwise from the tentacle's axis. */
const SPIT_START = { x: 0, y: 440 };
const SPIT_LEAN = 10;
/** Seconds from the start of the spitting animation until the first enemy comes out. */
const SPIT_DELAY = 0.8;

const CLAP_TURN_SECONDS = 0.4;
const CLAP_SECONDS = 0.6;
const LASER_WARN_SECONDS = 1;
const LASER_BURN_SECONDS = 2;
const PAUSE_AFTER_LASER = 0.4;
const SPIT_SECONDS = 2.6;

export type TentacleAttack = 'clap' | 'shoot' | 'spit';
/** Seconds that each attack takes, without the way back to rest and the `RETURN_DELAY` before it. */
const attackSeconds: Readonly<Record<TentacleAttack, number>> = {
  clap: CLAP_TURN_SECONDS + CLAP_SECONDS,
  shoot: LASER_WARN_SECONDS + LASER_BURN_SECONDS + PAUSE_AFTER_LASER,
  spit: SPIT_SECONDS,
};
/** Returns the seconds until a tentacle begins to turn back to rest. `wait`: seconds until the attack begins. */
const secondsUntilTurnBack = (attack: TentacleAttack, tentacleNumber: number, wait = 0) =>
  wait + attackSeconds[attack] + RETURN_DELAY * tentacleNumber;
/** Returns the seconds from the start of an attack until the tentacle is back at rest. */
export const secondsUntilRest = (attack: TentacleAttack, tentacleNumber: number) =>
  secondsUntilTurnBack(attack, tentacleNumber) + RETURN_SECONDS;

interface GroundMark extends WarningOptions {
  scale: number;
}

/** `number`: from 1. `restAngle`: clockwise from up. `wait`: seconds until the tentacle slides in. */
interface TentacleOptions {
  number: number;
  position: Vec2;
  restAngle: number;
  skin: string;
  wait: number;
  bossKey: number;
}

export class Tentacle {
  private readonly node: Node;
  private readonly skeleton: Skeleton;
  private readonly collider: Collider;

  private readonly number: number;
  private readonly restAngle: number;

  constructor(parent: Node, { number, position, restAngle, skin, wait, bossKey }: TentacleOptions) {
    this.number = number;
    this.restAngle = restAngle;
    const start = pointAlong(position, rotateVector({ x: 0, y: 1 }, restAngle), SLIDE_DISTANCE);
    this.node = addNode(parent, String(number), { ...start, rotation: restAngle });
    this.node.run(act.wait(wait), act.moveTo(SLIDE_SECONDS, position.x, position.y));

    this.skeleton = GFunc.create_skel(this.node, SKELETON, 'idle', { loop: true, skin });
    this.skeleton.usualFadeSeconds = FADE_SECONDS;
    this.skeleton.onEvent(this.onEvent, this);
    this.skeleton.onComplete(this.onAnimationEnd, this);

    const shape = box(92, 460, { x: 0, y: -130 });
    this.collider = addCollider(this.node, 'otherKnife', shape, E_CTag.Boss_OctopusTrunk, String(bossKey));
  }

  moveColliderWithBone(): void {
    const bend = this.skeleton.bonePosition('ch');
    if (bend) Object.assign(this.collider.node, bend);
  }

  /** Makes the tentacle deadly or harmless at once, and cancels the timer of `makeHarmlessFor`. */
  private setDeadly(on: boolean): void {
    makeDeadly(this.collider);
    this.collider.tag = on ? E_CTag.Boss_OctopusTrunk : 0;
  }

  private onAnimationEnd(animation: string): void {
    if (animation === 'spit2') GFunc.loop_skel(this.skeleton, 'idle');
  }

  /** Turns the tentacle back to rest after the attack, which begins in `wait` seconds. */
  private turnBackAfter(
    attack: TentacleAttack,
    { wait = 0, onStart = () => {}, onRest }: { wait?: number; onStart?: () => void; onRest: () => void },
  ): void {
    const waiting = act.wait(secondsUntilTurnBack(attack, this.number, wait));
    this.node.run(act.sequence(waiting, onStart, act.rotateTo(RETURN_SECONDS, this.restAngle), onRest));
  }

  /** Slams the ground. `wait`: seconds until the tentacle turns to `angle`. */
  clap(wait: number, angle: number): void {
    const warn = () => {
      this.setDeadly(false);
      const strip = this.markGround('clap_warn', { scale: 2.4, z: -100, hold: 0.5, fadeOut: 0.1 });
      strip.rotation = angle;
    };
    // the animation's event "pai" calls `slam`, which makes the tentacle deadly
    const playClap = () => GFunc.play_skel(this.skeleton, 'clap');
    this.node.run(act.wait(wait), warn, act.rotateTo(CLAP_TURN_SECONDS, angle), playClap);

    const onStart = () => this.setDeadly(false);
    const onRest = () => {
      GFunc.loop_skel(this.skeleton, 'idle');
      // deadly again, but only after a moment, because the hero may stand there
      this.setDeadly(true);
      makeHarmlessFor(this.collider);
    };
    this.turnBackAfter('clap', { wait, onStart, onRest });
  }

  private onEvent(event: string): void {
    if (event === 'pai') this.slam();
    else if (event === 'back') this.setDeadly(false);
  }

  private slam(): void {
    GAudio.playSound(Enum_Audio.bossOctopusClap);
    this.setDeadly(true);
    const crack = this.markGround('landslide', { scale: 1.8, z: -99, hold: 0.8, fadeOut: 0.1 });
    crack.rotation = this.node.rotation;
    addCollider(crack, 'otherKnife', box(40, 340, { x: 0, y: 170 }), E_CTag.Boss_OctopusTrunk);
  }

  /** Shows an image on the ground that begins at the tentacle's root and points up until it is rotated. */
  private markGround(frame: string, { scale, ...options }: GroundMark): Node {
    const ground = GValue.EntityWorld.addEntitySys.enemyNode;
    const strip = addWarning(ground, GValue.Atlas_Octopus!, frame, options);
    return Object.assign(strip, ground.toLocal(this.node.toWorld()), { anchorY: 0, scaleX: scale, scaleY: scale });
  }

  /** Shoots a laser. Meanwhile the tentacle still kills by touch. */
  shoot(wait: number, angle: number): void {
    const begin = () => {
      GFunc.play_skel(this.skeleton, 'laser');
      const { addEntitySys } = GValue.EntityWorld;
      const up = 0;
      addEntitySys.addCommonLaster(this.node, LASER_START, LASER_WARN_SECONDS, LASER_BURN_SECONDS, up);
    };
    const tentacleAngle = angle - LASER_LEAN; // so that the laser itself points at `angle`
    this.node.run(act.wait(wait), begin, act.rotateTo(0.1, tentacleAngle));
    this.turnBackAfter('shoot', { wait, onRest: () => GFunc.loop_skel(this.skeleton, 'idle') });
  }

  spit(monster: number, count: number, gap: number): void {
    GFunc.play_skel(this.skeleton, 'spit');
    const { addEntitySys } = GValue.EntityWorld;
    const at = addEntitySys.enemyNode.toLocal(this.node.toWorld(SPIT_START));
    const direction = pointAtRotation(this.node.rotation + SPIT_LEAN, 1);
    const spitOne = () => addEntitySys.addBossFireEnemys(monster, direction, at);
    for (let i = 0; i < count; i++) this.node.run(act.wait(SPIT_DELAY + gap * i), spitOne);

    this.turnBackAfter('spit', { onRest: () => GFunc.play_skel(this.skeleton, 'spit2') });
  }

  /** Cancels planned attacks and removes everything that is attached to the tentacle. */
  stopFighting(): void {
    this.node.stop();
    for (const child of [...this.node.children]) child.destroy();
    this.node.run(act.rotateTo(RETURN_SECONDS, this.restAngle));
    GFunc.play_skel(this.skeleton, 'idle');
  }
}
