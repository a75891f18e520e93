/** The Laser: six emitters close round the hero, and beams that each hold on to one of the nearest enemies for a while. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EnemyAnim } from '../../../common/Types';
import { addPicture, group } from '../../../common/widgets/parts';
import { Node, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { Target } from '../../boss/kinds';
import { Aim } from '../../world/Aim';
import { BladeRing } from '../BladeRing';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from '../PlayerDeputyWeaponBase';
import { LaserComponent } from './LaserComponent';

/** Of the emitters, and of the circle on which the beams start. */
const RING = 37;
const START = 68;
const BOOSTED_START = 90;
/** Seconds between two hits of a beam. */
const TICK = 0.1;

/** A beam on its victim. */
interface Held {
  aim: Aim;
  beam: LaserComponent;
  /** Seconds since its last hit; the first one comes at once. */
  sinceHit: number;
  time: number;
}

export class PlayerDWLaserComponent extends PlayerDeputyWeaponBase {
  private circle!: Node;
  /** Carries the beams and does not turn. */
  private atkNode!: Node;
  private radius = START;

  // --- Its upgrade row
  /** Half side of the square that is searched. */
  private atkRadius = 0;
  private atkCount = 0;
  /** Seconds that a beam stays on one victim at most. */
  private atkTime = 0;
  /** Of one hit. */
  private atkHurt = 0;

  private curAtkCount = 0;
  private curAtkHurt = 0;

  private held: Held[] = [];
  private readonly idle: LaserComponent[] = [];
  private readonly beams: LaserComponent[] = [];

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    this.resetData();
    const ui = this.keep(group(holder.node, 'uiNode'));
    this.atkNode = this.keep(group(holder.node, 'atkNode'));
    this.circle = addPicture(ui, 'dw2_0', { z: -1 });
    this.ring = new BladeRing(ui, RING, -2);
    this.ring.fill(weapon);
    for (let i = 0; i < this.curAtkCount; i++) this.idle.push(this.createLight());
  }

  override resetData(): void {
    const row = this.rowNumbers(4);
    if (row) {
      [this.atkRadius, this.atkCount, this.atkTime, this.atkHurt] = row;
      // the row tells what a second costs
      this.atkHurt *= TICK;
    }
    this.curAtkCount = this.atkCount;
    this.refreshAttack();
  }

  protected override refreshAttack(): void {
    this.curAtkHurt = this.atkHurt * this._strongAtkRatio * this._dwStrongAtkRatio;
  }

  private createLight(): LaserComponent {
    const beam = new Node('laser').getOrAdd(LaserComponent);
    beam.enterStrong(this._strongAtkRatio > 1 ? 1 : 0);
    beam.enterDWStrong(this._dwStrongAtkRatio > 1);
    this.beams.push(beam);
    return beam;
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAct) {
      this.letGo();
      return;
    }
    const centre = this.followEntity.node.toWorld();
    this.held = this.held.filter((one) => {
      const stays = !one.aim.lost && one.time < this.atkTime && this.reaches(one.aim.target);
      if (!stays) this.release(one);
      return stays;
    });
    if (this.held.length < this.curAtkCount) {
      const world = GValue.EntityWorld;
      const near = world.getRangeEnemys(centre, this.atkRadius);
      for (const target of world.getNeareastEnemys(near, centre, this.curAtkCount)) this.hold(target);
    }
    const damage = this.withAllies(this.curAtkHurt);
    for (const one of this.held) this.burn(one, dt, damage);
    this.hum();
  }

  /** Aims the beams again: since `updateGameLogic` the weapon has followed the hero, and the beams have moved with it. */
  override lateUpdate(): void {
    for (const { aim, beam } of this.held) beam.setEnemy(aim, this.radius);
  }

  private reaches({ node, aimNode, radius }: Target): boolean {
    const centre = this.followEntity.node.toWorld();
    return KVTools.isVec2DiffRange((aimNode ?? node).toWorld(), centre, this.atkRadius + radius);
  }

  /** More than the beams at once may be held until the oldest let go. */
  private hold(target: Target): void {
    if (this.held.some(({ aim }) => aim.target === target)) return;
    if (this.idle.length === 0) {
      KVTools.error('激光不够--', this.held.length, this.idle.length, this.held.length);
      this.idle.push(this.createLight());
    }
    const beam = this.idle.pop()!;
    this.atkNode.add(beam.node);
    this.held.push({ aim: new Aim(target), beam, sinceHit: Number.POSITIVE_INFINITY, time: 0 });
  }

  private burn(one: Held, dt: number, damage: number): void {
    const { target } = one.aim;
    one.sinceHit += dt;
    one.time += dt;
    const angle = one.beam.setEnemy(one.aim, this.radius);
    one.beam.updateGameLogic(dt);
    if (one.sinceHit < TICK) return;
    one.sinceHit = 0;
    if (target.laserAttack) target.laserAttack(damage, angle);
    else this.hurt(target.node, damage);
  }

  private release({ aim, beam }: Held): void {
    if (!aim.gone) aim.target.removeAnim?.(EnemyAnim.HurtLaser);
    beam.node.detach();
    this.idle.push(beam);
  }

  private hum(): void {
    if (this.held.length === 0) GAudio.stopSoundByName(Enum_Audio.laserAtk);
    else if (!GAudio.isPlaying(Enum_Audio.laserAtk)) GAudio.playSound(Enum_Audio.laserAtk, true);
  }

  override die(): void {
    super.die();
    this.letGo();
  }
  private letGo(): void {
    for (const one of this.held) this.release(one);
    this.held = [];
    this.hum();
  }

  override enterStrong(level: number): void {
    super.enterStrong(level);
    for (const beam of this.beams) beam.enterStrong(level);
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.circle.getOrAdd(Sprite), on ? 'dws2_0' : 'dw2_0');
    this.radius = on ? BOOSTED_START : START;
    [, this.curAtkCount, this._dwStrongAtkRatio] = this.boost(on, [1, this.atkCount, 1]);
    for (const beam of this.beams) beam.enterDWStrong(on);
    this.refreshAttack();
    this.logEffect(this.atkHurt, this._strongAtkRatio, this._dwStrongAtkRatio, this.curAtkHurt);
  }

  override removeSelf(): void {
    this.letGo();
    for (const { node } of this.beams) node.destroy();
    super.removeSelf();
  }
}
