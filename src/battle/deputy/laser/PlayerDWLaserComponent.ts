/** The second weapon Laser: beams from the hero to the nearest enemies. Each beam stays on its victim for a while. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EnemyAnim } from '../../../common/Types';
import { addImage, addNode } from '../../../common/widgets/parts';
import { Node, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { Target } from '../../boss/kinds';
import { Aim } from '../../world/Aim';
import { BladeRing } from '../BladeRing';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { NORMAL_DAMAGE_FACTOR, PlayerDeputyWeaponBase } from '../PlayerDeputyWeaponBase';
import { LaserComponent } from './LaserComponent';

/** Radius of the blade ring, and of the circle on which the beams start (normally and while boosted). */
const RING_RADIUS = 37;
const START_RADIUS = 68;
const BOOSTED_START_RADIUS = 90;
/** Least number of seconds between two hits of a beam. */
const HIT_PAUSE = 0.1;
const HALO_Z = -2;

interface ActiveBeam {
  aim: Aim;
  beam: LaserComponent;
  /** Seconds since the beam's last hit. Infinite at first, so that the first hit comes at once. */
  sinceHit: number;
  time: number;
}

export class PlayerDWLaserComponent extends PlayerDeputyWeaponBase {
  private circle!: Node;
  /** Parent of the active beams. It does not turn with the blade ring. */
  private atkNode!: Node;
  private radius = START_RADIUS;

  // --- Numbers from the upgrade table
  /** Half the side of the square around the hero in which victims are searched. */
  private atkRadius = 0;
  private atkCount = 0;
  /** Seconds after which a beam ends at the latest. The next beam may have the same victim. */
  private atkTime = 0;
  /** Basic damage of one hit. */
  private atkHurt = 0;

  private curAtkCount = 0;

  private activeBeams: ActiveBeam[] = [];
  /** All beams. Those that are not active have no parent. */
  private readonly beams: LaserComponent[] = [];

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    this.resetData(); // sets `curAtkCount`, too

    const ringNode = this.takeOwnership(addNode(holder.node, 'uiNode'));
    this.atkNode = this.takeOwnership(addNode(holder.node, 'atkNode'));
    this.circle = addImage(ringNode, 'dw2_0', { z: -1 });
    this.ring = new BladeRing(ringNode, RING_RADIUS, HALO_Z);
    this.ring.addBlades(weapon);

    for (let i = 0; i < this.curAtkCount; i++) this.createLight();
  }

  override resetData(): void {
    const row = this.upgradeRowNumbers(4);
    if (row) {
      [this.atkRadius, this.atkCount, this.atkTime, this.atkHurt] = row;
      // the row has the damage per second
      this.atkHurt *= HIT_PAUSE;
    }
    this.curAtkCount = this.atkCount;
  }

  private createLight(): LaserComponent {
    const beam = new Node('laser').getOrAdd(LaserComponent);
    this.beams.push(beam);
    this.refreshBeamImages();
    return beam;
  }
  /** The image for the booster hides whether the hero is in the strong state. */
  private refreshBeamImages(): void {
    const unboostedImage = this._strongAtkRatio > 1 ? 'dw2_1_1' : 'dw2_1_0';
    const image = this._dwStrongAtkRatio > 1 ? 'dws2_1_0' : unboostedImage;
    for (const beam of this.beams) beam.setImage(image);
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAttack) {
      this.endAllBeams();
      return;
    }

    const centre = this.followEntity.node.toWorld();
    this.activeBeams = this.activeBeams.filter((active) => {
      const stays = !active.aim.isGoneOrDead && active.time < this.atkTime && this.isInReach(active.aim.target);
      if (!stays) this.endBeam(active);
      return stays;
    });

    if (this.activeBeams.length < this.curAtkCount) {
      const world = GValue.EntityWorld;
      const inReach = world.getRangeEnemys(centre, this.atkRadius);
      // beams stay on their victims even if other enemies are nearer now, so there may be too many beams for a while
      for (const target of world.getNeareastEnemys(inReach, centre, this.curAtkCount)) this.addBeamIfMissing(target);
    }

    const damage = this.withAllyBonus(this.withBoosts(this.atkHurt));
    for (const active of this.activeBeams) this.updateBeam(active, dt, damage);
    this.updateSound();
  }

  /** Aims the beams again, after the holder has followed the hero. */
  override lateUpdate(): void {
    for (const { aim, beam } of this.activeBeams) beam.setEnemy(aim, this.radius);
  }

  private isInReach({ node, aimNode, radius }: Target): boolean {
    const centre = this.followEntity.node.toWorld();
    return KVTools.isVec2DiffRange((aimNode ?? node).toWorld(), centre, this.atkRadius + radius);
  }

  /** Puts a beam on an enemy, unless it already has one. */
  private addBeamIfMissing(target: Target): void {
    if (this.activeBeams.some(({ aim }) => aim.target === target)) return;

    let beam = this.beams.find(({ node }) => !node.parent);
    if (!beam) {
      // happens while the booster allows more beams, or while beams stay on enemies that are no longer the nearest
      KVTools.error('激光不够--', this.activeBeams.length, 0, this.activeBeams.length);
      beam = this.createLight();
    }
    this.atkNode.add(beam.node);
    this.activeBeams.push({ aim: new Aim(target), beam, sinceHit: Number.POSITIVE_INFINITY, time: 0 });
  }

  private updateBeam(active: ActiveBeam, dt: number, damage: number): void {
    const { target } = active.aim;
    active.sinceHit += dt;
    active.time += dt;
    const angle = active.beam.setEnemy(active.aim, this.radius);
    active.beam.updateGameLogic(dt);

    if (active.sinceHit < HIT_PAUSE) return;
    active.sinceHit = 0;
    if (target.laserAttack) target.laserAttack(damage, angle);
    else this.hurt(target.node, damage);
  }

  private endBeam({ aim, beam }: ActiveBeam): void {
    if (!aim.isGone) aim.target.removeAnim?.(EnemyAnim.HurtLaser);
    beam.node.detach();
  }

  private updateSound(): void {
    if (this.activeBeams.length === 0) GAudio.stopSoundByName(Enum_Audio.laserAtk);
    else if (!GAudio.isPlaying(Enum_Audio.laserAtk)) GAudio.loopSound(Enum_Audio.laserAtk);
  }

  override die(): void {
    super.die();
    this.endAllBeams();
  }
  private endAllBeams(): void {
    for (const active of this.activeBeams) this.endBeam(active);
    this.activeBeams = [];
    this.updateSound();
  }

  override enterStrong(level: number): void {
    super.enterStrong(level);
    this.refreshBeamImages();
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.circle.getOrAdd(Sprite), on ? 'dws2_0' : 'dw2_0');
    this.radius = on ? BOOSTED_START_RADIUS : START_RADIUS;
    [this.curAtkCount, this._dwStrongAtkRatio] = this.applyBooster(on, this.atkCount, NORMAL_DAMAGE_FACTOR);
    this.refreshBeamImages();
    this.logEffect(this.atkHurt, this._strongAtkRatio, this._dwStrongAtkRatio, this.withBoosts(this.atkHurt));
  }

  override removeSelf(): void {
    this.endAllBeams();
    for (const { node } of this.beams) node.destroy();
    super.removeSelf();
  }
}
