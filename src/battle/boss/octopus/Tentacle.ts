/** A tentacle of the octopus: it turns to attack, then back to its angle of rest. While armed, it kills by touch. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { addNode } from '../../../common/widgets/parts';
import { act, type Collider, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { pointAlong, pointAtRotation, rotateVector } from '../../motion/headings';
import { addWarning, armLater, armNow } from '../warning';

const SKELETON = 'skel_boss_octopus_tentacle';

/** Distance from its final position at which a tentacle starts, and seconds in which it slides in. */
const AWAY = 220;
export const SLIDE = 0.4;
/** Seconds in which a tentacle turns back to rest. Each returns `LATER` seconds after the one before it. */
const BACK = 0.3;
const LATER = 0.05;

/** Where the laser starts on the tentacle, and how many degrees clockwise it leans; then the same for spat enemies. */
const MUZZLE = { x: 0, y: 430 };
const LEAN = 9;
const TIP = { x: 0, y: 440 };
const SPIT_LEAN = 10;
/** Seconds from the start of the spitting animation until the first enemy comes out. */
const CLIMBS = 0.8;

export class Tentacle {
  private readonly node: Node;
  private readonly skeleton: Skeleton;
  private readonly harm: Collider;

  /** `rest`: the tentacle's angle at rest, clockwise from up. `wait`: seconds until it slides in. */
  constructor(
    parent: Node,
    private readonly number: number,
    place: Vec2,
    private readonly rest: number,
    skin: string,
    wait: number,
    name: string,
  ) {
    const start = pointAlong(place, rotateVector({ x: 0, y: 1 }, rest), AWAY);
    this.node = addNode(parent, String(number), { ...start, rotation: rest });
    this.node.run(act.wait(wait), act.moveTo(SLIDE, place.x, place.y));
    this.skeleton = GFunc.create_skel(this.node, SKELETON, 'idle', true, skin);
    this.skeleton.onEvent(this.onEvent, this);
    this.skeleton.onComplete(this.onPlayed, this);
    this.harm = addCollider(this.node, 'otherKnife', box(92, 460, { x: 0, y: -130 }), E_CTag.Boss_OctopusTrunk, name);
  }

  /** Keeps the collider on the upper half of the tentacle, which bends. */
  step(): void {
    const bend = this.skeleton.bone('ch');
    if (bend) Object.assign(this.harm.node, bend);
  }

  private arm(on: boolean): void {
    armNow(this.harm);
    this.harm.tag = on ? E_CTag.Boss_OctopusTrunk : 0;
  }

  private onPlayed(animation: string): void {
    if (animation === 'spit2') this.play('idle', true);
  }
  private play(animation: string, loop = false): void {
    GFunc.play_skel(this.skeleton, animation, loop);
  }

  /** Returns an action that turns the tentacle back to rest, about `after` seconds from now. */
  private comeBack(after: number, rested: () => void, leaves = () => {}) {
    const wait = act.wait(after + LATER * this.number);
    return act.sequence(wait, leaves, act.rotateTo(BACK, this.rest), rested);
  }

  // --- Clap: the tentacle slams the ground

  /** `wait`: seconds until the tentacle turns to `angle`. */
  clap(wait: number, angle: number): void {
    const swing = () => {
      this.arm(false);
      this.mark('clap_warn', 2.4, { hold: 0.5, fadeOut: 0.1 }, -100).rotation = angle;
    };
    const rest = () => {
      this.play('idle', true);
      this.arm(true);
      // harmless for a moment: the hero may stand there
      armLater(this.harm);
    };
    this.node.run(act.wait(wait), swing, act.rotateTo(0.4, angle), () => this.play('clap'));
    // harmless while it turns back, as on the way out
    this.node.run(this.comeBack(wait + 1, rest, () => this.arm(false)));
  }

  private onEvent(event: string): void {
    if (event === 'pai') this.slam();
    else if (event === 'back') this.arm(false);
  }

  private slam(): void {
    GAudio.playSound(Enum_Audio.bossOctopusClap);
    this.arm(true);
    const split = this.mark('landslide', 1.8, { hold: 0.8, fadeOut: 0.1 }, -99);
    split.rotation = this.node.rotation;
    addCollider(split, 'otherKnife', box(40, 340, { x: 0, y: 170 }), E_CTag.Boss_OctopusTrunk);
  }

  /** Shows an image on the strip of ground that leads from the tentacle's root outwards. */
  private mark(frame: string, scale: number, times: { hold: number; fadeOut: number }, z: number): Node {
    const ground = GValue.EntityWorld.addEntitySys.enemyNode;
    const strip = addWarning(ground, GValue.Atlas_Octopus!, frame, times, z);
    return Object.assign(strip, ground.toLocal(this.node.toWorld()), { anchorY: 0, scaleX: scale, scaleY: scale });
  }

  // --- Laser: the tentacle stays armed all the time

  shoot(wait: number, angle: number): void {
    const begin = () => {
      this.play('laser');
      GValue.EntityWorld.addEntitySys.addCommonLaster(this.node, MUZZLE, 1, 2, 0);
    };
    this.node.run(act.wait(wait), begin, act.rotateTo(0.1, angle - LEAN));
    this.node.run(this.comeBack(wait + 3.4, () => this.play('idle', true)));
  }

  // --- Spitting small enemies

  spit(monster: number, count: number, gap: number): void {
    this.play('spit');
    const { addEntitySys } = GValue.EntityWorld;
    const at = addEntitySys.enemyNode.toLocal(this.node.toWorld(TIP));
    const direction = pointAtRotation(this.node.rotation + SPIT_LEAN, 1);
    const out = () => addEntitySys.addBossFireEnemys(monster, direction, at);
    for (let i = 0; i < count; i++) this.node.run(act.wait(CLIMBS + gap * i), out);
    this.node.run(this.comeBack(2.6, () => this.play('spit2')));
  }

  // --- Death

  /** Cancels planned attacks and removes everything that is attached to the tentacle. */
  goLimp(): void {
    this.node.stop();
    for (const child of [...this.node.children]) child.destroy();
    this.node.run(act.rotateTo(BACK, this.rest));
    this.play('idle');
  }
}
