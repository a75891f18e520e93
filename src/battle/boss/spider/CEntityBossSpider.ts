/** The spider: it sinks on its thread, roams, kills by touch, and leaves its young when it dies. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as f } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { DWType, EnemyType } from '../../../common/Types';
import type { PfNum } from '../../../common/widgets/PfNum';
import { act, type Color, Node, type Skeleton, Sprite } from '../../../engine';
import { TData } from '../../../save/TData';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider } from '../../contact/addCollider';
import { type EnemyEvents, type Hit, HitKind } from '../../enemy/events';
import { addPicture } from '../../world/picture';
import { addEffect, type CEnemyEffect } from '../CEnemyEffect';
import { CEntityBoss } from '../CEntityBoss';
import { CEntityDWLaserTarget } from '../CEntityDWLaserTarget';
import { addHitPoints, contactPoint, showHitPoints } from '../parts';

const SKELETON = 'skel_boss_spider';
const BODY = 0;
const RADIUS = 100;
const THREAD = 1000;
/** Seconds from its landing until it is ready. */
const LANDED = 1;
const DYING = 38 * f;
/** Seconds from the young to the end, and what the place of a spider is free after. */
const GONE = 1;
const FREE = 1.3;

/** Splashes of the three looks. */
const splashes: Readonly<Record<number, Color>> = {
  2: { r: 63, g: 157, b: 253 },
  3: { r: 248, g: 255, b: 2 },
};

export class CEntityBossSpider extends CEntityBoss {
  private skel_boss!: Skeleton;
  private node_body!: Node;
  private node_white_line!: Node;
  private cur_blood = 0;
  private com_bloodNum!: PfNum;
  private effect!: CEnemyEffect;

  protected build(moveIn: boolean): void {
    const { hp, image } = this.pdata;
    this.cur_blood = hp * GValue.EdgeKnifeEnemyBloodFactor;
    this.flashes.color = { r: 197, g: 89, b: 189 };
    this.color_effect = splashes[image] ?? this.color_effect;

    this.node_white_line = addPicture(this.parent, 'white_line');
    this.node_white_line.get(Sprite)!.sizeMode = 'fixed';
    Object.assign(this.node_white_line, { anchorY: 0, height: THREAD, opacity: moveIn ? 255 : 0 });

    this.node_body = new Node('body');
    this.parent.add(this.node_body);
    this.flashes.addNode(BODY, this.node_body);
    this.addBody();
    this.skel_boss = GFunc.create_skel(this.node_body, SKELETON, moveIn ? 'in' : 'idle', true, String(image));
    this.skel_boss.onComplete(this.onPlayed, this);
    if (!GValue.SkelArr.includes(SKELETON)) GValue.SkelArr.push(SKELETON);

    this.com_bloodNum = addHitPoints(this.node_body, this.cur_blood, { y: 25, scale: 0.6 });
    this.flashes.addNumber(BODY, this.com_bloodNum);
    this.effect = addEffect(this.parent, this);
  }

  private addBody(): void {
    const shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: RADIUS } as const;
    const body = addCollider(this.node_body, 'enemy', shape, E_CTag.Boss_SpiderBody, String(this.key));
    body.node.y = 24;
    body.node.events<EnemyEvents>().on('hurt', this.hurt, this);
    const target = body.node.getOrAdd(CEntityDWLaserTarget);
    target.init(BODY, EnemyType.Spider, RADIUS, (damage, angle) => this.laserFunc(damage, angle));
    this.list_collider.push(body);
    this.list_DWLaser.push(target);
  }

  private onPlayed(animation: string): void {
    if (animation === 'change' && !this.isDead) GFunc.play_skel(this.skel_boss, 'idle', true);
  }

  protected enterFunc(): void {
    if (!this.isDead) {
      GFunc.play_skel(this.skel_boss, 'change');
      GAudio.playSound(Enum_Audio.bossSpiderIn);
    }
    this.after(LANDED, () => this.entered());
  }

  protected beginFunc(): void {
    this.node_white_line.destroy();
  }

  protected updateFunc(dt: number): void {
    this.move?.step(dt);
  }

  // --- Hits: cuts, what weapons radiate, and what allies aim at it

  private get safe(): boolean {
    return this.isDead || GValue.EntityWorld.player.isDead;
  }

  protected attackFunc(_kind: number, damage: number): number {
    if (this.safe) return -1;
    this.lose(damage);
    this.showCut();
    return BODY;
  }

  private hurt(kind: number, [damage]: Hit): void {
    if (this.safe || kind !== HitKind.effect) return;
    this.lose(damage);
    if (TData.getCurSubFun() === DWType.Saw) this.showCut();
  }

  private laserFunc(damage: number, angle: number): void {
    if (this.safe) return;
    this.lose(damage);
    this.effect.laserHurt({ x: 0, y: 0 }, angle, this.color_effect);
  }

  private showCut(): void {
    this.effect.hit(contactPoint(this.effect.node), 0, 1);
    this.effect.hurt({ x: 0, y: 0 }, this.color_effect);
  }

  private lose(damage: number): void {
    this.cur_blood = Math.max(0, this.cur_blood - damage);
    showHitPoints(this.com_bloodNum, this.cur_blood);
    if (this.cur_blood === 0) this.com_bloodNum.node.opacity = 0;
    if (this.cur_blood <= this.pdata.hp_die) this.die();
  }

  // --- Death

  private die(): void {
    this.startDying();
    const { gold } = this.pdata;
    if (gold > 0) this.addGold(this.node.toWorld(), gold);
    GAudio.playSound(Enum_Audio.bossSpiderDie);
    GValue.EntityWorld.setTouching(true);
    GFunc.play_skel(this.skel_boss, 'die', true);
    this.flashes.startDying(BODY);
    this.show.run(
      act.sequence(
        act.wait(DYING),
        act.call(() => this.burst()),
        act.wait(GONE),
        act.call(() => this.removeSelf()),
      ),
    );
  }

  private burst(): void {
    this.node_body.opacity = 0;
    this.effect.die(0, this.color_effect);
    this.dieCall?.(this.node.toWorld(), FREE);
    this.bossDieChildren();
  }
}
