/** A part of a boss that can be hurt, the body or an arm, an egg, a flower: its blood with what shows it, where it is
 *  hit, and the three roads on which damage comes: cuts, what weapons radiate, and what is aimed at it. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { DWType, EnemyType } from '../../common/Types';
import type { PfNum } from '../../common/widgets/PfNum';
import type { NodeLook } from '../../common/widgets/parts';
import type { Collider, Color, Node, Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { addCollider, circle } from '../contact/addCollider';
import { type EnemyEvents, type Hit, HitKind } from '../enemy/events';
import { addEffect, type CEnemyEffect } from './CEnemyEffect';
import { CEntityDWLaserTarget } from './CEntityDWLaserTarget';
import type { Flashes } from './Flashes';
import { addHitPoints, bloodOf, contactPoint, showHitPoints } from './parts';

const MIDDLE: Vec2 = { x: 0, y: 0 };

export interface PartOwner {
  readonly isDead: boolean;
  readonly key: number;
  /** Of the collider on its body. */
  readonly tag: number;
  /** Tint of its splashes. */
  readonly color_effect: Color;
  readonly flashes: Flashes;
  readonly list_collider: Collider[];
  readonly list_DWLaser: CEntityDWLaserTarget[];
}

export interface PartRules {
  /** Runs once, when no more than `diesAt` of its blood is left. */
  dies(): void;
  diesAt?: number;
  /** While it answers true, a hit sounds and lights the part up, but takes nothing and shows no spark. */
  refuses?(): boolean;
}

export interface Body {
  radius: number;
  offset?: Vec2;
  /** Left out: that of the boss, and as many further as `index` says. */
  tag?: number;
  /** How the laser weapon strikes it, see `CEntityDWLaserTarget`. */
  type?: EnemyType;
  /** Its touch does not kill. */
  harmless?: boolean;
  /** What weapons radiate does not reach it. */
  sheltered?: boolean;
}

export class BossPart {
  /** It takes nothing any more. */
  isDead = false;
  blood: number;
  collider: Collider | null = null;
  target: CEntityDWLaserTarget | null = null;
  /** Both may come late: hits before that count. */
  number: PfNum | null = null;
  effect: CEnemyEffect | null = null;

  /** `index`: of the part in its boss, 0 for the body. `blood`: as the row has it. */
  constructor(
    private readonly boss: PartOwner,
    readonly index: number,
    blood: number,
    private readonly rules: PartRules,
  ) {
    this.blood = bloodOf(blood);
  }

  // --- What it is made of

  /** Where it is hit and aimed at, on a node of its own. Its touch kills. */
  addBody(
    parent: Node,
    { radius, offset = MIDDLE, tag, type = EnemyType.Electr, harmless = false, sheltered = false }: Body,
  ): Node {
    const { boss } = this;
    const body = addCollider(parent, 'enemy', circle(radius, offset), tag ?? boss.tag + this.index, String(boss.key));
    if (!sheltered) body.node.events<EnemyEvents>().on('hurt', this.onHurt, this);
    const target = body.node.getOrAdd(CEntityDWLaserTarget);
    target.init(this.index, type, radius, (damage, angle) => this.struck(damage, angle));
    if (!harmless) boss.list_collider.push(body);
    boss.list_DWLaser.push(target);
    this.collider = body;
    this.target = target;
    return body.node;
  }

  addNumber(parent: Node, look: NodeLook): Node {
    this.number = addHitPoints(parent, this.blood, look);
    this.boss.flashes.addNumber(this.index, this.number);
    this.showBlood();
    return this.number.node;
  }

  addEffect(parent: Node): Node {
    this.effect = addEffect(parent, this.boss);
    return this.effect.node;
  }

  private showBlood(): void {
    if (!this.number) return;
    showHitPoints(this.number, this.blood);
    if (this.blood === 0) this.number.node.opacity = 0;
  }

  // --- Hits

  private get safe(): boolean {
    return this.boss.isDead || GValue.EntityWorld.player.isDead;
  }

  /** By a knife or a blade. Answers the part that lights up, -1 for none. */
  cut(damage: number): number {
    if (this.safe) return -1;
    if (this.lose(damage)) this.showCut();
    return this.index;
  }

  private onHurt(kind: number, [damage]: Hit): void {
    if (this.safe || kind !== HitKind.effect) return;
    if (this.lose(damage) && TData.getCurSubFun() === DWType.Saw) this.showCut();
  }

  private struck(damage: number, angle: number): void {
    if (this.safe) return;
    if (this.lose(damage)) this.effect?.laserHurt(MIDDLE, angle, this.boss.color_effect);
  }

  private showCut(): void {
    const { effect } = this;
    effect?.hit(contactPoint(effect.node), 0, 1);
    effect?.hurt(MIDDLE, this.boss.color_effect);
  }

  /** Answers whether the part took it. */
  private lose(damage: number): boolean {
    if (this.isDead || this.rules.refuses?.()) return false;
    this.blood = Math.max(0, this.blood - damage);
    this.showBlood();
    if (this.blood > (this.rules.diesAt ?? 0)) return true;
    this.end();
    this.rules.dies();
    return true;
  }

  // --- Its end

  /** Nothing hurts it any more and nobody aims at it; its touch still kills. */
  end(): void {
    this.isDead = true;
    if (this.target) KVTools.arrRemove(this.boss.list_DWLaser, this.target);
  }

  /** Its nodes go: it neither kills nor lights up any more. */
  remove(): void {
    this.end();
    if (this.collider) KVTools.arrRemove(this.boss.list_collider, this.collider);
    this.boss.flashes.remove(this.index);
  }
}
