/** The octopus boss: it leans over the upper edge of the view, and only its body can be hurt. Its body, its sides and
 *  its tentacles can kill by touch. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { numbers } from '../../../common/cells';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossOctopusData } from '../../../config/records/bosses';
import { act, type Color, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { type Attack, AttackSchedule, readAttacks } from '../AttackSchedule';
import { BODY_PART, CEntityBoss } from '../CEntityBoss';
import { addClimax } from '../climax';
import { addExplosions, largeExplosions } from '../explosions';
import { type Tints, tintsOf } from '../tints';
import { Strafe } from './Strafe';
import { FADE_SECONDS, SLIDE_SECONDS, Tentacle } from './Tentacle';

const SKELETON = 'skel_boss_octopus';
const LIMB = 'skel_boss_octopus_body';
const RADIUS = 100;
/** Positions of limbs and tentacles in the table are fractions of this size. */
const FIELD = { width: 720, height: 1280 };

export const E_BossOctopusAttack = { Clap: 1, Laster: 2, Missile: 3, Strafe: 4 } as const;

const tints: Readonly<Record<number, Tints>> = {
  1: { attack: { r: 155, g: 69, b: 155 }, effect: { r: 60, g: 78, b: 113 } },
  2: { attack: { r: 200, g: 155, b: 98 }, effect: { r: 71, g: 49, b: 103 } },
  3: { attack: { r: 245, g: 155, b: 90 }, effect: { r: 109, g: 44, b: 60 } },
};

/** Colour of some rays of the star in which the octopus ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 120, b: 175 },
  2: { r: 255, g: 130, b: 70 },
  3: { r: 255, g: 130, b: 100 },
};

const toNumbers = numbers('*');

export class CEntityBossOctopus extends CEntityBoss<ConfigMapBossOctopusData> {
  private skel_boss!: Skeleton;
  private schedule!: AttackSchedule;
  private readonly sideColliderNodes: Node[] = [];
  private readonly harmlessLimbs: Skeleton[] = [];
  private tentacles: readonly Tentacle[] = [];
  private strafe: Strafe | null = null;

  protected build(): void {
    const { attack, image } = this.pdata;
    const { attack: hitColor, effect: splashColor } = tintsOf(tints, image);
    this.flashes.litColor = hitColor;
    this.color_effect = splashColor;
    this.schedule = new AttackSchedule(readAttacks(attack), (entry) => this.startAttack(entry));
    this.addBodyAndSides();
    this.addLimbsAndTentacles();
    GAudio.playSound(Enum_Audio.bossOctopusIn);
  }

  private addBodyAndSides(): void {
    const { hp, hp_die, image } = this.pdata;
    const node = addNode(this.parent, 'node_octopus');
    this.skel_boss = GFunc.create_skel(node, SKELETON, 'in', { skin: String(image) });
    this.skel_boss.usualFadeSeconds = FADE_SECONDS;
    this.skel_boss.onComplete(this.onAnimationEnd, this);
    this.bodyPart = this.addPart(BODY_PART, hp, { diesAt: hp_die, onDeath: () => this.die() });
    this.bodyPart.addHitCircle(node, { radius: RADIUS });

    for (const side of [1, -1]) {
      const shape = box(600, 380, { x: 0, y: 80 });
      const sideCollider = addCollider(node, 'otherKnife', shape, E_CTag.Boss_OctopusTrunk, String(this.key));
      this.sideColliderNodes.push(Object.assign(sideCollider.node, { x: 200 * side, y: 20, rotation: 30 * side }));
    }
  }

  private onAnimationEnd(animation: string): void {
    if (animation !== 'in' || this.isDead) return;
    GFunc.loop_skel(this.skel_boss, 'idle');
    this.bodyPart.addBloodNumber(this.node, { scale: 0.7 });
    this.bodyPart.addHitEffects(this.parent);
  }

  override update(): void {
    if (this.isDead) return;
    for (const tentacle of this.tentacles) tentacle.moveColliderWithBone();
    this.strafe?.extendSoot();

    const forehead = this.skel_boss.bonePosition('shuzi');
    const { bloodNumber, effect } = this.bodyPart;
    if (!forehead || !bloodNumber || !effect) return;
    Object.assign(bloodNumber.node, forehead);
    Object.assign(effect.node, { x: forehead.x, y: forehead.y + 20 });
  }

  private addLimbsAndTentacles(): void {
    const { image, in_time, limb, tentacle, target_pos } = this.pdata;
    const wait = Math.max(0, in_time - SLIDE_SECONDS);
    // the curls of arms on the left turn to the other side
    const skinAt = (x: number) => (x < 0.5 ? `${image}_left` : String(image));

    // this is the view's middle only if `MapScale` is 1: otherwise the limbs are shifted
    const middleOfLimbs = { x: -target_pos.x, y: -target_pos.y };
    const limbsNode = addNode(this.node, 'node_limb', { opacity: 0, z: -100 });
    limbsNode.run(act.wait(wait), act.fadeTo(SLIDE_SECONDS, 255));
    for (const entry of splitEntries(limb)) {
      const [x = 0, y = 0] = toNumbers(entry);
      const node = addNode(limbsNode, 'limb', this.getWorldPos([x, y], middleOfLimbs));
      const skeleton = GFunc.create_skel(node, LIMB, 'in', { loop: true, skin: skinAt(x) });
      skeleton.usualFadeSeconds = FADE_SECONDS;
      this.harmlessLimbs.push(skeleton);
    }

    const viewMiddle = { x: -target_pos.x / GValue.MapScale, y: -target_pos.y / GValue.MapScale };
    const tentaclesNode = addNode(this.node, 'node_tentacle');
    this.tentacles = splitEntries(tentacle).map((entry, i) => {
      // the first two characters, like "1*", only number the entry for people who edit the table
      const [x, y, restAngle = 0] = toNumbers(entry.slice(2));
      const position = this.getWorldPos([x!, y!], viewMiddle);
      const options = { number: i + 1, position, restAngle, skin: skinAt(x!), wait, bossKey: this.key };
      return new Tentacle(tentaclesNode, options);
    });
  }

  /** Turns fractions of `FIELD` into boss coordinates. `middle`: where the middle of `FIELD` is. */
  private getWorldPos([x = 0, y = 0]: readonly number[], middle: Vec2): Vec2 {
    return { x: middle.x + FIELD.width * (x - 0.5), y: middle.y + FIELD.height * (y - 0.5) };
  }

  protected updateFunc(dt: number): void {
    this.schedule.step(dt);
  }

  private startAttack({ type, params }: Attack): void {
    if (type === E_BossOctopusAttack.Clap)
      this.startTentaclesInTurn(params, (tentacle, wait, angle) => tentacle.clap(wait, angle));
    else if (type === E_BossOctopusAttack.Laster)
      this.startTentaclesInTurn(params, (tentacle, wait, angle) => tentacle.shoot(wait, angle));
    else if (type === E_BossOctopusAttack.Missile) {
      const [monster = 0, count = 0, gap = 0] = toNumbers(params);
      for (const tentacle of this.tentacles) tentacle.spit(monster, count, gap);
    } else if (type === E_BossOctopusAttack.Strafe) this.createBossLaser();
  }

  /** Calls `begin` for each step of "tentacle*angle*seconds until the next step&…", with the seconds to wait. */
  private startTentaclesInTurn(steps: string, begin: (tentacle: Tentacle, wait: number, angle: number) => void): void {
    let wait = 0;
    for (const [number = 0, angle = 0, gap = 0] of steps.split('&').map(toNumbers)) {
      const tentacle = this.tentacles[number - 1];
      if (!tentacle) continue;
      begin(tentacle, wait, angle);
      wait += gap;
    }
  }

  private createBossLaser(): void {
    GFunc.play_skel(this.skel_boss, 'laser');
    this.strafe = new Strafe(this.node, () => GFunc.loop_skel(this.skel_boss, 'idle'));
  }

  private die(): void {
    this.startDying();
    this.node.stop();
    for (const node of this.sideColliderNodes) node.destroy();
    this.strafe?.remove();
    for (const tentacle of this.tentacles) tentacle.stopFighting();

    GAudio.playSound(Enum_Audio.bossElectrDie);
    GFunc.play_skel(this.skel_boss, 'die');
    GValue.EntityWorld.shakeTimes(20);
    this.blinkFor(50 * frameTime); // until the head bursts

    const calmLimbs = () => {
      for (const limb of this.harmlessLimbs) GFunc.play_skel(limb, 'idle');
    };
    const calmDelay = 0.3;
    const { show: deathTimer } = this;
    deathTimer.run(
      act.wait(calmDelay),
      calmLimbs,
      act.wait(15 * frameTime - calmDelay),
      () => addExplosions(this.parent, largeExplosions),
      act.wait(35 * frameTime),
      () => this.burstAndThrowChildren(),
      act.wait(0.9),
      () => this.node.run(act.fadeTo(0.3, 0)),
      act.wait(0.3),
      () => this.removeSelf(),
    );
  }

  private burstAndThrowChildren(): void {
    addClimax(this.node, 1.3, { color: rayColors[this.pdata.image] });
    const { effect } = this.bodyPart;
    if (effect) {
      Object.assign(effect.node, { scaleX: 1.2, scaleY: 1.2 });
      effect.after(0.1, () => effect.showDeath(this.color_effect));
    }
    this.addSplash({ x: -100, scale: 0.7 });
    this.throwChildren();
    this.leaveFamilyOrEndFight();
  }
}

const splitEntries = (text: string) => text.split('#').filter((entry) => entry !== '');
