/** Circle, the last boss: a ring of enemies with lanterns between them. It grows and shrinks, turns and bounces around
 *  the view, and dies with its last member. */
import { E_CTag } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { type BossType, PropType } from '../../../common/Types';
import { addImage } from '../../../common/widgets/parts';
import { GConfig } from '../../../config/GConfig';
import type { ConfigMapBossCircleData } from '../../../config/records/bosses';
import { skinOf } from '../../../config/skins';
import { act, Collider, Component, type Node, type Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { addBody, circle } from '../../contact/addCollider';
import type { EntityEnemy } from '../../enemy/EntityEnemy';
import { addEnemyImage } from '../../enemy/pictures';
import { touchesDeadlyMember } from '../../hero/touch';
import { unitVector } from '../../motion/headings';
import { Roaming } from '../../motion/Roaming';
import { randomEnemyData } from '../../spawn/enemies';
import { ShadowMode } from '../../world/ShadowOwnerComponent';
import { targetsNear } from '../CEntityDWLaserTarget';
import { type BossCallback, type BossComponent, type BossRow, onlyFirstCall, type Target } from '../kinds';
import { registerBoss, unregisterBoss } from '../live';
import { RadiusCycle, SpeedCycle } from './cycles';

/** Seconds from the start of the entry until the weakest member is marked. */
const MARK_DELAY = 0.5;
const REMOVE_DELAY = 1;
const SHADOW_OFFSET = { x: 20, y: -20 };
const MARK_SKIN = 202;

interface Member {
  enemy: EntityEnemy;
  /** Degrees on the ring: 0 is its lowest point, 90 its left one. Below 0 or above 360: see `pointOnRing`. */
  angle: number;
  lanternsLostWithMember: readonly number[];
}
interface Lantern {
  node: Node;
  shadow: Node;
  angle: number;
}

export class CEntityBossCircle extends Component implements BossComponent {
  isDead = false;

  private row!: ConfigMapBossCircleData;
  private key = 0;
  /** Parent of members and lanterns. The ring turns by changes of their `angle`; this node itself never rotates. */
  private ring!: Node;
  private members: Member[] = [];
  private readonly lanterns = new Map<number, Lantern>();
  private roaming!: Roaming;
  private flightSpeed!: SpeedCycle;
  private spinSpeed!: SpeedCycle;
  private radiusCycle!: RadiusCycle;
  private phase: 'enters' | 'waits' | 'fights' = 'enters';
  private onReady!: BossCallback;
  private blinkingImage: Node | null = null;

  // --- Entry

  init(_moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    this.row = row as BossRow & ConfigMapBossCircleData;
    this.createCycles();
    this.createRing();
    if (this.members.length === 0) {
      KVTools.error('no Circle boss created: none of the members in its row could be created', row.id);
      this.node.destroy();
      onReady();
      return;
    }

    this.key = registerBoss(row.type, row.id, this);
    this.onReady = onlyFirstCall(onReady);

    // the smaller the random factor at a bounce, the closer to the wall the ring flies on
    const { start_dir: startDirection, rv: negatedFactors } = this.row;
    const bounceFactors = [-negatedFactors.y, -negatedFactors.x] as const; // least and greatest
    this.roaming = new Roaming(this.node, this.ring, unitVector(startDirection), bounceFactors);

    this.placeMembersAndLanterns();

    const { isIn, targetIn_time: entrySeconds, targetIn_pos: entryOffset } = this.row;
    const beginsAtOnce = isIn === 0;
    const entered = () => {
      this.phase = 'waits';
      this.onReady(this);
      if (beginsAtOnce) this.setBossBegin(true); // otherwise the world does so later
    };
    this.node.run(act.moveBy(entrySeconds, entryOffset.x, entryOffset.y), entered);
    this.after(MARK_DELAY, () => this.markWeakestMember());
    onCreated(this);
  }

  /** Flight, spin and size of the ring each follow a cycle from the table. */
  private createCycles(): void {
    const { move_speed, as_list_time: flightTimes, as_list_acc: flightAccelerations } = this.row;
    this.flightSpeed = new SpeedCycle(move_speed, flightTimes, flightAccelerations);
    const { rotate_speed, ar_list_time: spinTimes, ar_list_acc: spinAccelerations } = this.row;
    this.spinSpeed = new SpeedCycle(rotate_speed, spinTimes, spinAccelerations);
    const { start_radius, list_time: radiusTimes, list_radius: radii } = this.row;
    this.radiusCycle = new RadiusCycle(start_radius, radiusTimes, radii);
  }

  private createRing(): void {
    // this collider only makes the ring bounce: it doesn't kill, and can't be cut
    const collider = addBody(this.node, 'ring', 'enemy', circle(this.radiusCycle.radius));
    collider.tag = E_CTag.Boss_Circle;
    this.ring = collider.node;

    // the table and the image names call the lanterns "lines"
    const { lineId, dic_line: lanternAngles, list_dline: lanternsLostByMember } = this.row;
    for (const [id, angle] of Object.entries<number>(lanternAngles)) {
      const shadow = addImage(this.ring, `se_line_${lineId}`, { name: 'shadow' }, GValue.Atlas_Shadow);
      const node = addEnemyImage(this.ring, `e_line_${lineId}`, { name: 'line' });
      this.lanterns.set(Number(id), { node, shadow, angle });
    }

    const { list_enemy: memberIds, list_angle: memberAngles } = this.row;
    memberIds.forEach((id, i) => {
      const enemy = this.createMember(id);
      const lanternsLostWithMember = lanternsLostByMember[i]!;
      if (enemy) this.members.push({ enemy, angle: memberAngles[i]!, lanternsLostWithMember });
    });
  }

  /** The new member is not in the world's list of enemies, so only this boss moves it. */
  private createMember(id: number): EntityEnemy | null {
    const monster = GConfig.getEnemyData(id);
    const start = { x: 0, y: 0 }; // `placeMembersAndLanterns` moves the member to the ring
    const { addEntitySys } = GValue.EntityWorld;
    const enemy = monster ? addEntitySys._addEntityEnemy(randomEnemyData(monster), start, ShadowMode.Member) : null;
    if (!enemy) {
      KVTools.error(
        'a member of the Circle boss could not be created: unknown monster, or not allowed in this stage',
        id,
      );
      return null;
    }

    this.ring.add(enemy.node);
    enemy.node.rotation = 0;
    // tells other code that the enemy is a member of Circle
    enemy.isItem = true;
    enemy.callback_bossDie = () => this.onMemberDeath(enemy);
    return enemy;
  }

  setBossBegin(on: boolean): void {
    if (on) this.phase = 'fights';
  }

  // --- The fight

  /** During the entry, only the ring's size changes. Then nothing changes until the fight begins. */
  updateGameLogic(dt: number): void {
    if (this.isDead || this.phase === 'waits') return;

    this.radiusCycle.advance(dt);
    this.ring.get(Collider)!.shape = circle(this.radiusCycle.radius);
    this.placeMembersAndLanterns();
    if (this.phase === 'enters') return;

    this.rotateRing(this.spinSpeed.advance(dt) * dt);

    // the slow prop affects only the flight
    const flightSeconds = GValue.PropMgr.hasProp(PropType.Slow) ? dt * GValue.SlowRatio : dt;
    this.roaming.step(flightSeconds, this.flightSpeed.advance(flightSeconds));
  }

  private placeMembersAndLanterns(): void {
    for (const { enemy, angle } of this.members) Object.assign(enemy.node, this.pointOnRing(angle));
    for (const { node, shadow, angle } of this.lanterns.values()) {
      const { x, y } = this.pointOnRing(angle);
      Object.assign(node, { x, y, rotation: angle });
      Object.assign(shadow, { x: x + SHADOW_OFFSET.x, y: y + SHADOW_OFFSET.y, rotation: angle });
    }
  }

  /** Members and lanterns with an angle below 0 or above 360 in the table wait in the middle until the ring turns. */
  private pointOnRing(angle: number): Vec2 {
    if (angle < 0 || angle > 360) return { x: 0, y: 0 };
    return GFunc.get_speedXY_by_rotate(angle, this.radiusCycle.radius);
  }

  private rotateRing(degrees: number): void {
    for (const part of [...this.members, ...this.lanterns.values()]) {
      part.angle += degrees;
      while (part.angle > 360) part.angle -= 360;
      while (part.angle < 0) part.angle += 360;
    }
  }

  private get enemies(): EntityEnemy[] {
    return this.members.map(({ enemy }) => enemy);
  }

  isPlayerDie(hero: Node, _point: Vec2, radius: number): boolean {
    return touchesDeadlyMember(hero, radius, this.enemies);
  }

  getListDWLasterTarget(world: Vec2, range: number): Target[] {
    return targetsNear(this.enemies, world, range);
  }

  /** Does nothing: the members take cuts themselves, like plain enemies. */
  attack(): void {}

  private onMemberDeath(enemy: EntityEnemy): void {
    const deadMember = this.members.find((member) => member.enemy === enemy);
    if (!deadMember) return;

    KVTools.arrRemove(this.members, deadMember);
    for (const id of deadMember.lanternsLostWithMember) {
      const lantern = this.lanterns.get(id);
      lantern?.node.destroy();
      lantern?.shadow.destroy();
      this.lanterns.delete(id);
    }

    if (this.members.length === 0) this.die();
    else this.markWeakestMember();
  }

  /** Lets an image blink over the member that has the least blood now. */
  private markWeakestMember(): void {
    let weakest: EntityEnemy | undefined;
    for (const enemy of this.enemies) {
      if (!weakest || enemy.getHp() < weakest.getHp()) weakest = enemy;
    }
    if (!weakest) return;

    const holder = weakest.weakestMark;
    const isMarked = this.blinkingImage?.parent === holder;
    if (isMarked) return;

    this.blinkingImage?.destroy();
    const memberSize = skinOf(weakest.data.cData!.imageId).body;
    const markSize = skinOf(MARK_SKIN).body;
    const scale = memberSize / markSize;
    this.blinkingImage = addEnemyImage(holder, `e_${MARK_SKIN}`, { name: 'mark', opacity: 0, scale });
    this.blinkingImage.run(
      act.forever(
        act.fadeTo(2 * frameTime, 255),
        act.wait(2 * frameTime),
        act.set({ opacity: 0 }),
        act.wait(2 * frameTime),
      ),
    );
  }

  private die(): void {
    const world = GValue.EntityWorld;
    const { gold, type } = this.row;
    // the boss must count as gone before `endSlowMotionForBoss` below checks whether any boss is left
    this.isDead = true;
    world.bossDie(this.node);
    unregisterBoss(type as BossType, this.key);
    world.endSlowMotionForBoss();
    const coins = 1;
    if (gold > 0) world.playGoldFlyEffect(coins, gold, this.ring.toWorld());

    this.after(REMOVE_DELAY, () => {
      // `onReady` must be called even if the ring dies during its entry; a second call does nothing
      this.onReady(this);
      this.node.destroy();
    });
  }
}
