/** The fire giant: a head at the upper edge of the view that spits small enemies and lines of fire, and two mittens that
 *  slam after each attack. Only the head can be hurt. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { type BossType, DWType, EnemyType } from '../../../common/Types';
import type { PfNum } from '../../../common/widgets/PfNum';
import { addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossFireData } from '../../../config/records/bosses';
import { act, type Color, type Node, type Vec2 } from '../../../engine';
import { TData } from '../../../save/TData';
import { GAudio } from '../../../services/GAudio';
import { EnemyBase } from '../../enemy/EnemyBase';
import { type EnemyEvents, type Hit, HitKind } from '../../enemy/events';
import { touchesFire } from '../../hero/touch';
import { addSkeleton } from '../../world/addSkeleton';
import { addEffect, type CEnemyEffect } from '../CEnemyEffect';
import { Flashes } from '../Flashes';
import type { BossCallback, BossComponent, BossRow, Target } from '../kinds';
import { enterBoss, leaveBoss } from '../live';
import { addHitPoints, contactPoint, showHitPoints } from '../parts';
import { type Charge, readCharges, readSlams, type Slam } from './attacks';
import { Hand } from './Hand';
import { Head } from './Head';
import { throwPieces } from './pieces';

const State = { Enters: 0, Rests: 1, Charges: 2, Attacks: 3 } as const;

const LEFT: Vec2 = { x: -350, y: -450 };
const RIGHT: Vec2 = { x: 350, y: -480 };
/** Distance below the head's chin at which spat enemies appear. */
const JET = 200;
/** Animation frames for which a line of fire warns before it shoots. */
const WARNING = 32;
/** Seconds between two updates of the hit flashes, and from the start of the last bursts until the boss is removed. */
const FLASH = 0.1;
const GONE = 1;
/** Seconds for which the clay cracks, and until a flash hides the face. */
const CRACKS = 1;
const FLASHES = 0.66;
const HEAD = 0;
const MIDDLE: Vec2 = { x: 0, y: 0 };
const WHITE: Color = { r: 255, g: 255, b: 255 };
const CLAY: Color = { r: 150, g: 150, b: 150 };
const splashes: Readonly<Record<number, Color>> = {
  1: { r: 230, g: 70, b: 50 },
  2: { r: 50, g: 50, b: 50 },
  3: { r: 70, g: 88, b: 113 },
  4: { r: 63, g: 157, b: 253 },
};
/** The last three bursts: offset from the mouth, scale, and delay in seconds. */
const bursts: readonly (readonly [x: number, y: number, scale: number, wait: number])[] = [
  [-50, 50, 1, 0],
  [50, -50, 0.5, 0.1],
  [0, 0, 1.2, 0.4],
];

export class CEntityBossFire extends EnemyBase implements BossComponent, Target {
  override type: EnemyType = EnemyType.Fire;
  isDead = false;

  private row!: ConfigMapBossFireData;
  private key = 0;
  private blood = 0;
  private head!: Head;
  private left!: Hand;
  private right!: Hand;
  private number!: PfNum;
  private effect!: CEnemyEffect;
  private readonly flashes = new Flashes();
  private state: number = State.Enters;

  private charges: readonly Charge[] = [];
  private slams: { left: readonly Slam[]; right: readonly Slam[] } = { left: [], right: [] };
  private next = 0;
  /** Seconds since the last charge. Infinite at first, so that the first charge comes at once. */
  private time = Number.POSITIVE_INFINITY;
  private canAttack = false;

  // --- Entry

  init(_moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    this.row = row as BossRow & ConfigMapBossFireData;
    const { hp, il, ir, ih, image, enemys, lhands, rhands } = this.row;
    this.key = enterBoss(row.type, row.id, this);
    this.blood = hp * GValue.EdgeKnifeEnemyBloodFactor;
    this.charges = readCharges(enemys);
    this.slams = { left: readSlams(lhands), right: readSlams(rhands) };
    this.build(image);
    this.left.enter(il);
    this.right.enter(ir);
    this.head.enter(ih, () => {
      onReady(this);
      this.rest();
    });
    this.every(FLASH, () => this.canAttack && this.flashes.tick());
    for (const node of [this.node, this.head.collider.node]) node.events<EnemyEvents>().on('hurt', this.hurt, this);
    onCreated(this);
  }

  private build(skin: number): void {
    const name = String(this.key);
    const hands = addNode(this.node, 'hand_parent');
    this.left = new Hand(hands, skin, 1, LEFT, name);
    this.right = new Hand(hands, skin, -1, RIGHT, name);
    this.head = new Head(this.node, skin, name);
    const { head, flashes } = this;
    const mouth = { y: 140 - head.size.height };
    // added to the head after its mouth, which would hide the number otherwise
    this.number = addHitPoints(head.group, this.blood, { ...mouth, scale: 1.5 }, 0);
    this.effect = addEffect(head.follow, this);
    Object.assign(this.effect.node, mouth);
    for (const node of [head.picture, head.body, head.open, head.closed, this.left.node, this.right.node])
      flashes.addNode(HEAD, node);
    flashes.addNumber(HEAD, this.number);
    flashes.seldom = true;
  }

  private get splash(): Color {
    return splashes[this.row.image] ?? WHITE;
  }

  setBossBegin(on: boolean): void {
    this.canAttack = on;
  }

  // --- The fight

  override updateGameLogic(dt: number): void {
    this.head.adjust();
    if (!this.canAttack || this.isDead || this.charges.length === 0) return;
    this.time += dt;
    const at = this.next % this.charges.length;
    const charge = this.charges[at]!;
    if (this.time < charge.time) return;
    this.time = 0;
    this.next = at + 1;
    if (this.state !== State.Charges) this.charge(charge);
  }

  private rest(): void {
    if (this.isDead) return;
    this.state = State.Rests;
    this.head.rest();
  }

  private charge(charge: Charge): void {
    this.state = State.Charges;
    this.head.charge(() => this.strike(charge));
    const { addEntitySys } = GValue.EntityWorld;
    for (const [angle, burns] of charge.lines)
      addEntitySys.addFireLine(this.head.fire, MIDDLE, angle, WARNING * frameTime, charge.last, burns, this.row.fireId);
  }

  private strike(charge: Charge): void {
    if (this.isDead) return;
    this.state = State.Attacks;
    const slam = () => {
      this.left.slam(this.slams.left, () => this.head.lean(1));
      this.right.slam(this.slams.right, () => this.head.lean(-1));
    };
    this.head.attack(
      charge.last,
      () => this.spit(charge),
      slam,
      () => this.rest(),
    );
  }

  private spit({ enemies }: Charge): void {
    const at = this.head.below(JET, this.node.parent!);
    for (const [id, x, y, delay] of enemies)
      this.after(Math.max(0, delay), () => {
        if (!this.isDead) GValue.EntityWorld.addEntitySys.addBossFireEnemys(id, { x, y }, at);
      });
  }

  // --- Touch and aim

  isPlayerDie(hero: Node, _point: Vec2, radius: number): boolean {
    const { collider, radius: own } = this.head;
    const hands = [this.left, this.right].flatMap(({ colliders }) => colliders.map(({ node }) => node));
    return !this.isDead && touchesFire(hero, radius, collider.node, own, hands);
  }

  get aimNode(): Node {
    return this.head.collider.node;
  }
  get radius(): number {
    return this.head.radius;
  }
  /** A beam ends 100 units inside the head's edge. */
  get reach(): number {
    return this.radius - 100;
  }
  getListDWLasterTarget(world: Vec2, range: number): Target[] {
    if (this.isDead || !KVTools.isVec2DiffRange(this.aimNode.toWorld(), world, range + this.radius)) return [];
    return [this];
  }

  // --- Hits

  /** A dead head takes no more damage, but hits on it can still be seen and heard. */
  attack(_kind: number, damage: number): void {
    if (GValue.EntityWorld.player.isDead) return;
    const { effect } = this;
    GAudio.playEnemyHurtSound();
    this.bloodChange(-damage);
    effect.hit(contactPoint(effect.node), 0, 1);
    effect.hurt(MIDDLE, this.splash);
    this.flashes.hit(HEAD);
  }
  laserAttack(damage: number, angle: number): void {
    if (GValue.EntityWorld.player.isDead) return;
    this.bloodChange(-damage);
    this.effect.laserHurt(MIDDLE, angle, this.splash);
  }
  hurt(kind: number, [damage]: Hit): void {
    if (GValue.EntityWorld.player.isDead || this.isDead) return;
    if (kind === HitKind.effect && TData.getCurSubFun() === DWType.Saw) this.attack(0, damage);
    else this.bloodChange(-damage);
  }

  private bloodChange(delta: number): void {
    if (this.isDead) return;
    this.blood = Math.max(0, this.blood + delta);
    showHitPoints(this.number, this.blood);
    if (this.blood === 0) this.die();
  }

  // --- Death

  private die(): void {
    const { head, flashes } = this;
    const world = GValue.EntityWorld;
    this.isDead = true;
    world.bossDie(this.node);
    this.number.node.active = false;
    GAudio.playSound(Enum_Audio.bossFireDie);
    flashes.startDying(HEAD);
    if (this.row.gold > 0) world.playGoldFlyEffect(1, this.row.gold, head.picture.toWorld());
    world.endSlowMotion();
    world.gameUI.showStoneDrop();
    this.after(0.5, () => world.gameUI.showStoneDrop());
    world.shakeTimes(30);
    this.left.drawBack();
    this.right.drawBack();
    const harden = () => {
      flashes.usual = CLAY;
      flashes.tint(HEAD, CLAY);
    };
    head.die(
      () => flashes.stopDying(HEAD),
      harden,
      () => this.crack(),
    );
  }

  /** The stage can't end before the burst, so timers start it: the animation of the cracks may fail to load. */
  private crack(): void {
    const cracks = addSkeleton(this.head.group, 'skel_boss_fire_die', 'show', false, { y: -300 });
    GAudio.playSound(Enum_Audio.bossFireBomb);
    this.after(FLASHES, () => {
      this.head.shatter(this.row.image);
      throwPieces(this.node, this.row.image, this.node.toLocal(cracks.node.toWorld()), CLAY);
    });
    this.after(CRACKS, () => {
      cracks.node.destroy();
      this.burst();
    });
  }

  private burst(): void {
    const { head, effect } = this;
    const { x, y } = effect.node;
    GValue.EntityWorld.bossDropDW(head.eyes.toWorld());
    for (const [i, [dx, dy, scale, wait]] of bursts.entries()) {
      const one = addEffect(head.follow, this);
      Object.assign(one.node, { x: x + dx, y: y + dy, scaleX: scale, scaleY: scale });
      this.after(wait, () => one.die(0, this.splash, null, i === bursts.length - 1));
    }
    for (const node of [head.group, head.body, this.left.node, this.right.node])
      node.run(act.fadeTo(20 * frameTime, 0));
    this.after(GONE, () => {
      leaveBoss(this.row.type as BossType, this.key);
      this.node.destroy();
    });
  }
}
