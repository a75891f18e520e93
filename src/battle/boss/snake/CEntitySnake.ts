/** The snake boss, a chain of segments. Only the tail can be hurt; when it bursts, the next segment is the new tail. */
import { E_CTag } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { type BossType, DWType, EnemyBuff, EnemyType } from '../../../common/Types';
import { addNode } from '../../../common/widgets/parts';
import type { ConfigMapBossSnakeData } from '../../../config/records/bosses';
import { type Color, engine, type Node, type Vec2 } from '../../../engine';
import { TData } from '../../../save/TData';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { EnemyBase } from '../../enemy/EnemyBase';
import { EnemyBuffComponent } from '../../enemy/EnemyBuffComponent';
import { CutKind, type EnemyEvents, type Hit, HitKind } from '../../enemy/events';
import { touchesSnakeBoss } from '../../hero/touch';
import { addClimax } from '../climax';
import type { BossCallback, BossComponent, BossRow, DieCall, Target } from '../kinds';
import { registerBoss, unregisterBoss } from '../live';
import { difficultyAdjustedBlood } from '../parts';
import { Head } from './Head';
import { Segment } from './Segment';
import { type Box, chaseSteering, entrySteering, roamSteering, type Steering } from './steering';
import { POINT_SECONDS, type Pose, Trail, wrapDegrees } from './Trail';

/** Seconds by which each tick moves the snake, however long the tick really is. */
const TICK_SECONDS = 0.0167;
/** Value of `ai` in the table rows of snakes that roam; all others chase the hero. */
const AI_ROAMS = 1;
/** Units by which the segments between head and tail are pulled closer to the one in front. */
const OVERLAP = 5;
/** Box around the view's middle, in view units. Roaming snakes turn back at its edges, entering snakes at its sides. */
const BOX: Box = { min: { x: -100, y: -200 }, max: { x: 100, y: 200 } };
/** Colour of some rays of the star in which the head ends, by the row's `image`. */
const rayColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 134, b: 100 },
  2: { r: 255, g: 134, b: 179 },
  3: { r: 226, g: 120, b: 255 },
  4: { r: 99, g: 176, b: 255 },
  5: { r: 255, g: 134, b: 179 },
  6: { r: 255, g: 236, b: 90 },
};
/** If this snake was the only forerunner left: seconds from `payAndUnregister()` until the next boss may come. */
const NEXT_BOSS_DELAY = 2;

export class CEntitySnake extends EnemyBase implements BossComponent, Target {
  override type: EnemyType = EnemyType.Snake;
  buffCom!: EnemyBuffComponent;

  private row!: ConfigMapBossSnakeData;
  private key = 0;
  /** Living segments, head first. */
  private segments: Segment[] = [];
  private head!: Head;
  private trail!: Trail;
  private steering!: Steering;
  /** Turning speed in degrees per second, clockwise. */
  private turnSpeed = 0;
  /** While both are false, the snake stands still. */
  private isEntering = false;
  private hasFightBegun = false;
  private dieCall: DieCall | null = null;
  private onReady!: BossCallback;

  // --- Creation, entry and steering

  init(_moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    this.row = row as BossRow & ConfigMapBossSnakeData;
    const { list_hp, isIn, rotate_in, distance_in, target_in } = this.row;
    if (list_hp.length === 0) {
      KVTools.error('no snake created: its row has no segments in `hp`', row.id);
      this.node.destroy();
      onReady();
      return;
    }

    this.key = registerBoss(row.type, row.id, this);
    this.onReady = onReady;
    this.buffCom = this.node.getOrAdd(EnemyBuffComponent);
    this.buffCom.init(this);

    const entryPath = GFunc.get_speedXY_by_rotate(rotate_in, distance_in);
    const start = { x: target_in.x - entryPath.x, y: target_in.y - entryPath.y, heading: rotate_in };
    this.build(start);
    this.node.events<EnemyEvents>().on('hurt', this.hurt, this);

    this.isEntering = isIn === 1;
    this.hasFightBegun = !this.isEntering;
    this.steering = this.isEntering ? this.createEntrySteering() : this.createFightSteering();
    onCreated(this);

    if (this.isEntering) return; // `endEntry` does the rest when the head has arrived
    this.head.openEyes();
    this.onReady(this);
  }

  private build(start: Pose): void {
    const { list_hp, list_gold, image } = this.row;
    const chain = addNode(this.node, 'node_snake');
    const name = String(this.key);

    const lastIndex = list_hp.length - 1;
    this.segments = list_hp.map((hp, i) => {
      const blood = difficultyAdjustedBlood(hp);
      const options = { skin: image, name, owner: this, blood, gold: list_gold[i] ?? 0 };
      if (i === 0) return new Head(chain, options);
      return new Segment(chain, i < lastIndex ? 'body' : 'tail', i, options);
    });
    this.head = this.segments[0] as Head;

    this.setPointsBehindHead();
    const trailLength = this.tail.pointsBehindHead;
    this.trail = new Trail(trailLength);

    // all segments begin at the same point; those behind the head face down until they follow its trail
    for (const segment of this.segments) segment.moveTo({ ...start, heading: 0 });
    this.head.moveTo(start);
    const isOnlySegment = lastIndex === 0;
    this.tail.becomeTail(isOnlySegment);
  }

  get isDead(): boolean {
    return this.segments.length === 0;
  }
  /** The last living segment; of a dead snake, the head. */
  private get tail(): Segment {
    return this.segments.at(-1) ?? this.head;
  }

  /** Sets how many points of the trail each segment follows behind the head. */
  private setPointsBehindHead(): void {
    const { disFactor } = this.row;
    let distanceToHead = (this.head.height * disFactor) / 2;
    for (const segment of this.segments.slice(1)) {
      const isLast = segment === this.segments.at(-1);
      distanceToHead += (segment.height * disFactor) / 2 - (isLast ? 0 : OVERLAP);
      segment.pointsBehindHead = Math.floor(distanceToHead / this.speed / POINT_SECONDS);
      distanceToHead += segment.height / 2; // without `disFactor`, unlike above
    }
  }

  private get speed(): number {
    return this.row.speed_move > 0 ? this.row.speed_move : 1;
  }
  private get entrySpeed(): number {
    return this.row.speed_move_in > 0 ? this.row.speed_move_in : 1;
  }

  private createEntrySteering(): Steering {
    const { rotate_in, speed_rotate_in, yIn } = this.row;
    return entrySteering(rotate_in, speed_rotate_in, this.turnBackBox(), yIn, () => this.endEntry());
  }

  private endEntry(): void {
    this.isEntering = false;
    this.steering = this.createFightSteering();

    playHiss();
    this.head.openEyes();
    this.head.showGlint();
    for (const segment of this.segments.slice(1)) {
      if (segment !== this.tail) segment.flash();
      segment.fadeLinkGlow();
    }
    this.onReady(this);
  }

  private createFightSteering(): Steering {
    if (this.row.ai === AI_ROAMS) return roamSteering(this.turnBackBox(), this.pickTurnSpeed());

    const { player } = GValue.EntityWorld;
    const heroPosition = () => this.node.toLocal(player.node.toWorld());
    const pickNextRound = () => ({
      followSeconds: this.pickSeconds('follow'),
      pauseSeconds: this.pickSeconds('unfollow'),
      turnSpeed: this.pickTurnSpeed(),
    });
    return chaseSteering(heroPosition, this.pickTurnSpeed(), pickNextRound);
  }

  private turnBackBox(): Box {
    const { x, y } = this.node.toWorld();
    const local = (corner: Vec2) => this.node.toLocal({ x: x + corner.x, y: y + corner.y });
    return { min: local(BOX.min), max: local(BOX.max) };
  }

  private pickTurnSpeed(): number {
    const { speed_rotate_min: min, speed_rotate_max: max } = this.row;
    return min + (max - min) * engine.random();
  }
  /** The table has a time range for each segment; that of the current tail counts. */
  private pickSeconds(phase: 'follow' | 'unfollow'): number {
    const min = this.row[`list_${phase}_min`][this.tail.index] ?? 0;
    const max = this.row[`list_${phase}_max`][this.tail.index] ?? 0;
    return min + (max - min) * engine.random();
  }

  setBossBegin(on: boolean): void {
    this.hasFightBegun = on;
  }

  // --- Crawling

  /** The snake stands still during slow motion. Otherwise each tick counts as `TICK_SECONDS`, not as `dt`. */
  override updateGameLogic(_dt: number): void {
    const canMove = this.isEntering || this.hasFightBegun;
    if (this.isDead || !GValue.PlayerTouching || !canMove) return;
    this.buffCom.updateGameLogic(TICK_SECONDS);
    this.tail.effect.updateGameLogic(TICK_SECONDS);
    if (!this.isDead) this.crawl(); // burning may have killed it
  }

  private crawl(): void {
    const { head, trail, turnSpeed } = this;
    const speed = this.isEntering ? this.entrySpeed : this.speed;
    const from: Pose = { x: head.node.x, y: head.node.y, heading: head.node.rotation };
    const step = GFunc.get_speedXY_by_rotate(from.heading, speed * TICK_SECONDS);
    const turn = turnSpeed * TICK_SECONDS;
    const to: Pose = { x: from.x + step.x, y: from.y + step.y, heading: wrapDegrees(from.heading + turn) };

    // the trail's points are about equally dense during the fast entry and in the fight
    const secondsAtUsualSpeed = (TICK_SECONDS * speed) / this.speed;
    const pointsInStep = secondsAtUsualSpeed / POINT_SECONDS;
    trail.addStep(from, to, turn, pointsInStep);

    head.moveTo(to);
    let segmentInFront: Segment = head;
    for (const segment of this.segments.slice(1)) {
      const pose = trail.pointBehindHead(segment.pointsBehindHead);
      const isTrailLongEnough = pose !== null;
      if (isTrailLongEnough) segment.moveTo(pose, segmentInFront.node);
      segmentInFront = segment;
    }

    // this may end the entry, and replace `steering`
    this.turnSpeed = this.steering({ from, to, turnSpeed, seconds: TICK_SECONDS });
  }

  // --- Touch, aim and hits

  isPlayerDie(hero: Node, _point: Vec2, radius: number): boolean {
    return touchesSnakeBoss(
      hero,
      radius,
      this.segments.map(({ node }) => node),
      this.segments.map((segment) => segment.radius),
    );
  }

  get aimNode(): Node {
    return this.tail.node;
  }
  get radius(): number {
    return this.tail.radius;
  }
  get reach(): number {
    return this.tail.radius;
  }
  /** The snake is a target if the middle of its tail is within `range` on both axes, even while it dies. */
  getListDWLasterTarget(world: Vec2, range: number): Target[] {
    return KVTools.isVec2DiffRange(this.aimNode.toWorld(), world, range) ? [this] : [];
  }

  hasBuff(buff: EnemyBuff): boolean {
    return this.buffCom.hasBuff(buff);
  }

  attack(kind: number, damage: number, tag: number, from: Node | null = null): void {
    if (tag === E_CTag.Boss_SnakeTail) this.attackTail(kind, damage);
    else this.attackBody(tag, from);
  }

  /** `kind`: a `CutKind`, or `HitKind.effect` for a hit by the saw. */
  private attackTail(kind: number, damage: number): void {
    if (GValue.EntityWorld.player.isDead) return;
    GAudio.playEnemyHurtSound();

    const buff = buffOfHit(kind);
    if (buff) this.buffCom.addBuff(buff);
    this.bloodChange(-damage);

    GAudio.playEnemyHurtSound(); // for the second time, which makes the hit louder
    // if the tail has just burst, `this.tail` is the next segment
    if (!this.isDead) this.tail.effect.hurt({ x: 0, y: 0 }, this.row.color);
  }

  /** All segments but the tail are armoured: cuts on them do no damage. */
  private attackBody(tag: number, from: Node | null): void {
    const segment = this.segments[tag - E_CTag.Boss_SnakeHead];
    if (segment && from) {
      const at = segment.effect.node.toLocal(from.toWorld());
      const rotation = 0;
      const scale = 0.8 + 0.2 * engine.random();
      segment.effect.hit(at, rotation, scale);
    } else segment?.effect.hit({ x: 0, y: 0 });
    GAudio.playEnemyHurtSound();
  }

  hurt(kind: number, [damage]: Hit): void {
    if (GValue.EntityWorld.player.isDead || this.isDead) return;
    if (kind === HitKind.effect && TData.getCurSubFun() === DWType.Saw) this.attackTail(kind, damage);
    else this.bloodChange(-damage);
  }

  laserAttack(damage: number, angle: number): void {
    const hitTail = this.tail;
    this.bloodChange(-damage);
    if (!this.segments.includes(hitTail)) return;
    hitTail.effect.laserHurt({ x: 0, y: 0 }, 360 - hitTail.node.rotation + angle, this.row.color);
  }

  buffHurt(damage: number): void {
    this.bloodChange(-damage);
  }

  /** Damage beyond the blood of the tail is lost; the next segment does not take it. */
  private bloodChange(delta: number): void {
    if (this.isDead) return;
    this.tail.loseBlood(-delta);
    if (this.tail.blood <= 0) this.loseTail();
  }

  private loseTail(): void {
    const lost = this.tail;
    playHiss();

    // puts out the flames; must come before `pop`, because the effects of a dead snake no longer change
    this.buffCom.reset();
    lost.effect.updateGameLogic(0);

    this.segments.pop();
    if (this.isDead) {
      this.die();
      return;
    }

    lost.disable();
    lost.burstAndPay(this.row.color);
    const isOnlySegment = this.segments.length === 1;
    this.tail.becomeTail(isOnlySegment);
  }

  // --- Death

  setDieCall(call: DieCall): void {
    this.dieCall = call;
  }

  private die(): void {
    GValue.EntityWorld.endSlowMotionForBoss();
    const openStar = () => addClimax(this.node, 0.75, { at: this.head.node, color: rayColors[this.row.image] });
    this.head.die(this.row.color, () => this.payAndUnregister(), openStar);
  }

  /** Called about half a second before the head bursts. */
  private payAndUnregister(): void {
    const world = GValue.EntityWorld;
    const at = this.head.node.toWorld();
    world.bossDie(this.node);
    unregisterBoss(this.row.type as BossType, this.key); // from now on, the end of a tick can win the stage

    const coins = 1;
    if (this.row.gold > 0) world.playGoldFlyEffect(coins, this.row.gold, at);
    world.bossDropDW(at); // wins the stage at once if it unlocks a weapon
    this.dieCall?.(at, NEXT_BOSS_DELAY);

    const diedDuringEntry = this.isEntering;
    if (diedDuringEntry) this.onReady(this);
  }
}

function buffOfHit(kind: number): EnemyBuff | null {
  if (kind === CutKind.knife) return EnemyBuff.SlowDown;
  if (kind !== CutKind.blade) return null;
  const weapon = TData.getCurSubFun();
  if (weapon === DWType.Fire) return EnemyBuff.Firing;
  return weapon === DWType.Knife || weapon === DWType.Laser ? EnemyBuff.SlowDown : null;
}

const playHiss = () => GAudio.playSound(`audio/snake_${KVTools.random_int(1, 2)}`);
