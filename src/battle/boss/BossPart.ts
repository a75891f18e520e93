/** A part of a boss that can be hurt, like its body or an arm. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { DWType, EnemyType } from '../../common/Types';
import type { PfNum } from '../../common/widgets/PfNum';
import type { NodeLook } from '../../common/widgets/parts';
import type { Collider, Color, Node, Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { addCollider, circle } from '../contact/addCollider';
import { type EnemyEvents, type Hit, HitKind } from '../enemy/events';
import { addEffect, type CEnemyEffect, type EffectOwner } from './CEnemyEffect';
import { CEntityDWLaserTarget } from './CEntityDWLaserTarget';
import type { Flashes } from './Flashes';
import { addBloodNumber, contactPoint, difficultyAdjustedBlood, showBlood } from './parts';

const MIDDLE: Vec2 = { x: 0, y: 0 };

export interface PartOwner extends EffectOwner {
  readonly key: number;
  /** Collider tag of the boss's first part, usually its body. */
  readonly tag: number;
  readonly color_effect: Color;
  readonly flashes: Flashes;
  readonly list_collider: Collider[];
  readonly list_DWLaser: CEntityDWLaserTarget[];
}

export interface PartRules {
  /** Called once, when the part's blood has fallen to `diesAt` (default 0). */
  onDeath(): void;
  diesAt?: number;
  /** While this returns true, hits take no blood and show no splash. */
  isProtected?(): boolean;
}

export interface HitCircle {
  radius: number;
  offset?: Vec2;
  /** Tag of the part's collider. Default: the boss's tag plus the part's `index`. */
  tag?: number;
  /** Decides how the laser weapon hits the part: see `laserAttack` in CEntityDWLaserTarget.ts. */
  type?: EnemyType;
  /** If true, the collider is not added to the boss's list of colliders that kill by touch. */
  harmless?: boolean;
  /** If true, the event "hurt" doesn't hurt the part. Ice columns and saw wheels send it, for example. */
  immuneToEffects?: boolean;
}

export class BossPart {
  isDead = false;
  blood: number;
  collider: Collider | null = null;
  target: CEntityDWLaserTarget | null = null;
  /** Null at first: some bosses add these two later than the collider, and can be hit before that. */
  bloodNumber: PfNum | null = null;
  effect: CEnemyEffect | null = null;

  /** Parts with the same `index` light up together; the body has 0. */
  constructor(
    private readonly boss: PartOwner,
    readonly index: number,
    blood: number,
    private readonly rules: PartRules,
  ) {
    this.blood = difficultyAdjustedBlood(blood);
  }

  /** Adds a node with the collider that knives hit and the target that weapons and allies aim at. */
  addHitCircle(
    parent: Node,
    { radius, offset = MIDDLE, tag, type = EnemyType.Electr, harmless = false, immuneToEffects = false }: HitCircle,
  ): Node {
    const { boss } = this;
    const partTag = tag ?? boss.tag + this.index;
    const collider = addCollider(parent, 'enemy', circle(radius, offset), partTag, String(boss.key));
    if (!immuneToEffects) collider.node.events<EnemyEvents>().on('hurt', this.onHurt, this);

    const target = collider.node.getOrAdd(CEntityDWLaserTarget);
    target.init(this.index, type, radius, (damage, angle) => this.onLaserOrAllyHit(damage, angle));

    if (!harmless) boss.list_collider.push(collider);
    boss.list_DWLaser.push(target);
    this.collider = collider;
    this.target = target;
    return collider.node;
  }

  addBloodNumber(parent: Node, look: NodeLook): Node {
    this.bloodNumber = addBloodNumber(parent, this.blood, look);
    this.boss.flashes.addNumber(this.index, this.bloodNumber);
    this.showBlood();
    return this.bloodNumber.node;
  }

  addHitEffects(parent: Node): Node {
    this.effect = addEffect(parent, this.boss);
    return this.effect.node;
  }

  private showBlood(): void {
    if (!this.bloodNumber) return;
    showBlood(this.bloodNumber, this.blood);
    if (this.blood === 0) this.bloodNumber.node.opacity = 0;
  }

  private get isBossOrHeroDead(): boolean {
    return this.boss.isDead || GValue.EntityWorld.player.isDead;
  }

  /** Returns the index of the part to light up, or -1 if the boss or the hero is dead. */
  cut(damage: number): number {
    if (this.isBossOrHeroDead) return -1;
    if (this.loseBlood(damage)) this.showCutEffects();
    return this.index;
  }

  private onHurt(kind: number, [damage]: Hit): void {
    if (this.isBossOrHeroDead || kind !== HitKind.effect) return;
    if (this.loseBlood(damage) && TData.getCurSubFun() === DWType.Saw) this.showCutEffects();
  }

  private onLaserOrAllyHit(damage: number, angle: number): void {
    if (this.isBossOrHeroDead) return;
    if (this.loseBlood(damage)) this.effect?.laserHurt(MIDDLE, angle, this.boss.color_effect);
  }

  private showCutEffects(): void {
    const { effect } = this;
    effect?.hit(contactPoint(effect.node));
    effect?.hurt(MIDDLE, this.boss.color_effect);
  }

  /** Takes blood from the part, which may die of it. Returns false if the part was already dead, or is protected. */
  private loseBlood(damage: number): boolean {
    if (this.isDead || this.rules.isProtected?.()) return false;

    this.blood = Math.max(0, this.blood - damage);
    this.showBlood();

    const { diesAt = 0 } = this.rules;
    const survives = this.blood > diesAt;
    if (!survives) {
      // before `onDeath`, which may check which parts are left
      this.markDead();
      this.rules.onDeath();
    }
    return true;
  }

  showDeath(color: Color, { scale }: { scale: number }): void {
    if (!this.effect) return;
    Object.assign(this.effect.node, { scaleX: scale, scaleY: scale });
    this.effect.showDeath(color);
  }

  /** From now on the part can't be hurt, and weapons and allies no longer choose it as a target. */
  markDead(): void {
    this.isDead = true;
    if (this.target) KVTools.arrRemove(this.boss.list_DWLaser, this.target);
  }

  /** From now on the part can't be hurt, does not kill by touch and no longer blinks. */
  removeFromBoss(): void {
    this.markDead();
    if (this.collider) KVTools.arrRemove(this.boss.list_collider, this.collider);
    this.boss.flashes.pause(this.index);
  }
}
