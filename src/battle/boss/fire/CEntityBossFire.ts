/** The fire giant: a head at the upper edge of the view that spits small enemies and lines of fire, and two fists
 *  that slam. Only the head can be hurt. */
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
import { CutKind, type EnemyEvents, type Hit, HitKind } from '../../enemy/events';
import { touchesFireBoss } from '../../hero/touch';
import { addSkeleton } from '../../world/addSkeleton';
import { addEffect, type CEnemyEffect } from '../CEnemyEffect';
import { addClimax } from '../climax';
import { Flashes } from '../Flashes';
import type { BossCallback, BossComponent, BossRow, Target } from '../kinds';
import { registerBoss, unregisterBoss } from '../live';
import { addBloodNumber, contactPoint, showBlood } from '../parts';
import { type Charge, readCharges, readSlams } from './attacks';
import { Hand, LEFT, RIGHT } from './Hand';
import { CHARGE_SECONDS, Head } from './Head';
import { throwPieces } from './pieces';

const LEFT_HAND: Vec2 = { x: -350, y: -450 };
const RIGHT_HAND: Vec2 = { x: 350, y: -480 };
/** Distance below the head's chin at which spat enemies appear. */
const SPIT_DISTANCE = 200;
const FLASH_INTERVAL = 0.1;
/** Seconds from the first crack until the last explosions begin. */
const CRACK_SECONDS = 1;
/** Seconds from the first crack until the face changes to a broken one, hidden by a flash. */
const SHATTER_DELAY = 0.66;
/** Seconds from the start of the last explosions until the boss is removed. */
const REMOVE_DELAY = 1;
const FADE_SECONDS = 20 * frameTime;
/** Index for `flashes`: head, shoulders and hands flash together. */
const HEAD_PART = 0;
const MIDDLE: Vec2 = { x: 0, y: 0 };
const WHITE: Color = { r: 255, g: 255, b: 255 };
const COLD_STONE: Color = { r: 150, g: 150, b: 150 };
const splashColors: Readonly<Record<number, Color>> = {
  1: { r: 230, g: 70, b: 50 },
  2: { r: 50, g: 50, b: 50 },
  3: { r: 70, g: 88, b: 113 },
  4: { r: 63, g: 157, b: 253 },
};
/** Colour of some rays of the star in which the giant ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 134, b: 100 },
  2: { r: 176, g: 150, b: 214 },
  3: { r: 169, g: 216, b: 255 },
  4: { r: 99, g: 176, b: 255 },
};
/** Seconds from the start of the last explosions until the largest of them. The golden star opens only then, so that
 *  players can see the head break. */
const LARGEST_DELAY = 0.4;
/** The last three explosions; `x` and `y` are offsets from the mouth. */
const lastBursts = [
  { x: -50, y: 50, scale: 1, wait: 0, hasFlash: false },
  { x: 50, y: -50, scale: 0.5, wait: 0.1, hasFlash: false },
  { x: 0, y: 0, scale: 1.2, wait: LARGEST_DELAY, hasFlash: true },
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
  private isCharging = false;

  private charges: readonly Charge[] = [];
  private nextChargeIndex = 0;
  /** Seconds since an attack of the head was last due. Infinite at first: the first attack begins with the fight. */
  private secondsSinceCharge = Number.POSITIVE_INFINITY;
  private hasFightBegun = false;

  // --- Entry

  init(_moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    this.row = row as BossRow & ConfigMapBossFireData;
    const { hp, image, enemys } = this.row;
    const { il: leftDelay, ir: rightDelay, ih: headDelay } = this.row;
    this.key = registerBoss(row.type, row.id, this);
    this.blood = hp * GValue.EdgeKnifeEnemyBloodFactor;
    this.charges = readCharges(enemys);

    this.createHeadAndHands(image);
    this.left.enter(leftDelay);
    this.right.enter(rightDelay);
    this.head.enter(headDelay, () => {
      onReady(this);
      this.rest();
    });

    this.every(FLASH_INTERVAL, () => {
      if (this.hasFightBegun) this.flashes.tick();
    });
    // most weapons that aim send "hurt" to the boss's node; glands and saws send it to the collider's node
    for (const node of [this.node, this.head.collider.node]) node.events<EnemyEvents>().on('hurt', this.hurt, this);
    onCreated(this);
  }

  private createHeadAndHands(skin: number): void {
    const colliderName = String(this.key); // hits find the boss by this name
    const hands = addNode(this.node, 'hand_parent');
    this.left = new Hand(hands, skin, LEFT, LEFT_HAND, colliderName);
    this.right = new Hand(hands, skin, RIGHT, RIGHT_HAND, colliderName);
    this.head = new Head(this.node, skin, colliderName);

    const { head, flashes } = this;
    const mouth = { y: 140 - head.imageSize.height };
    // the number must be added after the mouth, or the mouth would hide the number
    this.number = addBloodNumber(head.group, this.blood, { ...mouth, scale: 1.5, spacing: 0 });
    this.effect = addEffect(head.followingNode, this);
    Object.assign(this.effect.node, mouth);

    for (const node of [head.image, head.shoulders, head.openMouth, head.closedMouth, this.left.node, this.right.node])
      flashes.addNode(HEAD_PART, node);
    flashes.addNumber(HEAD_PART, this.number);
    flashes.isSlow = true;
  }

  private get splashColor(): Color {
    return splashColors[this.row.image] ?? WHITE;
  }

  setBossBegin(on: boolean): void {
    this.hasFightBegun = on;
  }

  // --- The fight

  override updateGameLogic(dt: number): void {
    this.head.followShoulders();
    if (!this.hasFightBegun || this.isDead || this.charges.length === 0) return;

    this.secondsSinceCharge += dt;
    const index = this.nextChargeIndex % this.charges.length;
    const charge = this.charges[index]!;
    if (this.secondsSinceCharge < charge.wait) return;

    this.secondsSinceCharge = 0;
    this.nextChargeIndex = index + 1;
    // an attack that is due while the head still charges for the one before is left out
    if (!this.isCharging) this.startAttack(charge);
  }

  private rest(): void {
    if (this.isDead) return;
    this.isCharging = false;
    this.head.rest();
  }

  private startAttack(charge: Charge): void {
    this.isCharging = true;
    this.head.charge(() => this.spitAndSlam(charge));

    const { addEntitySys } = GValue.EntityWorld;
    const { fireLines } = this.head;
    const { fireId: variant } = this.row;
    const warnSeconds = CHARGE_SECONDS;
    for (const [angle, burnSeconds] of charge.lines)
      addEntitySys.addFireLine(fireLines, MIDDLE, angle, warnSeconds, charge.jetSeconds, burnSeconds, variant);
  }

  private spitAndSlam(charge: Charge): void {
    if (this.isDead) return;
    this.isCharging = false;

    const slam = () => {
      this.left.slam(readSlams(this.row.lhands), { onEachStart: () => this.head.leanAwayFrom(LEFT) });
      this.right.slam(readSlams(this.row.rhands), { onEachStart: () => this.head.leanAwayFrom(RIGHT) });
    };
    this.head.attack(charge.jetSeconds, {
      onJet: () => this.spitEnemies(charge),
      onMouthClosed: slam,
      onEnd: () => this.rest(),
    });
  }

  private spitEnemies({ enemies }: Charge): void {
    const at = this.head.pointBelowChin(SPIT_DISTANCE, this.node.parent!);
    for (const [id, x, y, delay] of enemies)
      this.after(Math.max(0, delay), () => {
        if (!this.isDead) GValue.EntityWorld.addEntitySys.addBossFireEnemys(id, { x, y }, at);
      });
  }

  // --- Touch, aim and hits

  isPlayerDie(hero: Node, _point: Vec2, radius: number): boolean {
    const { collider, radius: headRadius } = this.head;
    const hands = [this.left, this.right].flatMap(({ colliders }) => colliders.map(({ node }) => node));
    return !this.isDead && touchesFireBoss(hero, radius, collider.node, headRadius, hands);
  }

  get aimNode(): Node {
    return this.head.collider.node;
  }
  get radius(): number {
    return this.head.radius;
  }
  /** The beam of a weapon ends 100 units inside the head's edge. */
  get reach(): number {
    return this.radius - 100;
  }
  getListDWLasterTarget(world: Vec2, range: number): Target[] {
    if (this.isDead || !KVTools.isVec2DiffRange(this.aimNode.toWorld(), world, range + this.radius)) return [];
    return [this];
  }

  /** A dead head takes no more damage, but hits on it can still be seen and heard. */
  attack(_kind: number, damage: number): void {
    if (GValue.EntityWorld.player.isDead) return;
    const { effect } = this;
    GAudio.playEnemyHurtSound();
    this.bloodChange(-damage);
    effect.hit(contactPoint(effect.node));
    effect.hurt(MIDDLE, this.splashColor);
    this.flashes.hit(HEAD_PART);
  }
  laserAttack(damage: number, angle: number): void {
    if (GValue.EntityWorld.player.isDead) return;
    this.bloodChange(-damage);
    this.effect.laserHurt(MIDDLE, angle, this.splashColor);
  }
  hurt(kind: number, [damage]: Hit): void {
    if (GValue.EntityWorld.player.isDead || this.isDead) return;
    if (kind === HitKind.effect && TData.getCurSubFun() === DWType.Saw) this.attack(CutKind.knife, damage);
    else this.bloodChange(-damage);
  }

  private bloodChange(delta: number): void {
    if (this.isDead) return;
    this.blood = Math.max(0, this.blood + delta);
    showBlood(this.number, this.blood);
    if (this.blood === 0) this.die();
  }

  // --- Death

  private die(): void {
    const { head, flashes } = this;
    const world = GValue.EntityWorld;
    // `isDead` must be true before `endSlowMotionForBoss` below checks whether any boss is left
    this.isDead = true;
    world.bossDie(this.node);
    this.number.node.active = false;
    GAudio.playSound(Enum_Audio.bossFireDie);
    flashes.startBlinking(HEAD_PART);
    const coins = 1;
    if (this.row.gold > 0) world.playGoldFlyEffect(coins, this.row.gold, head.image.toWorld());
    world.endSlowMotionForBoss();

    world.gameUI.showStoneDrop();
    this.after(0.5, () => world.gameUI.showStoneDrop());
    world.shakeTimes(30);

    this.left.returnToBase();
    this.right.returnToBase();
    const stopBlinking = () => flashes.stopBlinking(HEAD_PART);
    const turnToColdStone = () => {
      flashes.unlitColor = COLD_STONE;
      flashes.tint(HEAD_PART, COLD_STONE);
    };
    head.die(stopBlinking, turnToColdStone, () => this.crack());
  }

  /** Timers start the next steps, because an animation that has failed to load never ends. */
  private crack(): void {
    const cracks = addSkeleton(this.head.group, 'skel_boss_fire_die', 'show', { y: -300 });
    GAudio.playSound(Enum_Audio.bossFireBomb);

    this.after(SHATTER_DELAY, () => {
      const centre = this.node.toLocal(cracks.node.toWorld());
      this.head.shatter(this.row.image);
      throwPieces(this.node, this.row.image, centre, COLD_STONE);
    });
    this.after(CRACK_SECONDS, () => {
      cracks.node.destroy();
      this.explodeAndRemove();
    });
  }

  private explodeAndRemove(): void {
    const { head, effect } = this;
    const mouth = effect.node;
    GValue.EntityWorld.bossDropDW(head.eyes.toWorld()); // can win a stage that unlocks a weapon

    for (const { x, y, scale, wait, hasFlash } of lastBursts) {
      const burst = addEffect(head.followingNode, this);
      Object.assign(burst.node, { x: mouth.x + x, y: mouth.y + y, scaleX: scale, scaleY: scale });
      this.after(wait, () => burst.showDeath(this.splashColor, { hasFlash }));
    }
    this.after(LARGEST_DELAY, () => this.openStar());

    for (const node of [head.group, head.shoulders, this.left.node, this.right.node])
      node.run(act.fadeTo(FADE_SECONDS, 0));
    this.after(REMOVE_DELAY, () => {
      unregisterBoss(this.row.type as BossType, this.key);
      this.node.destroy();
    });
  }

  /** Opens a star in front of the fading boss. The star stays whole until the boss is removed. */
  private openStar(): void {
    addClimax(this.node, 1.5, {
      at: this.node.toLocal(this.effect.node.toWorld()),
      color: rayColors[this.row.image],
      wholeSeconds: REMOVE_DELAY - LARGEST_DELAY,
      fadeSeconds: FADE_SECONDS - LARGEST_DELAY,
    });
  }
}
