/** The siamese boss first sends other bosses, which leave eggs when they die. Small heads hatch and merge into one
 *  large head, which splits into the small ones again and again. Of the heads, only the large one can be hurt. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EnemyType } from '../../../common/Types';
import type { ConfigMapBossSiameseData } from '../../../config/records/bosses';
import type { Collider, Color, Node, Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { EnemyBase } from '../../enemy/EnemyBase';
import { moveHeroAndAllies, pauseFight, resumeFight } from '../../world/introduction';
import { type Attack, AttackSchedule, readAttacks } from '../AttackSchedule';
import { BossPart, type PartOwner } from '../BossPart';
import { BODY_PART } from '../CEntityBoss';
import { type CEntityDWLaserTarget, targetsNear } from '../CEntityDWLaserTarget';
import { Flashes } from '../Flashes';
import type { BossCallback, BossComponent, BossRow } from '../kinds';
import { registerBoss, unregisterBoss } from '../live';
import { Egg } from './Egg';
import { Forerunners } from './Forerunners';
import { MergedHead } from './MergedHead';
import { SmallHead } from './SmallHead';
import { FLIGHT_SECONDS, LOOK_SECONDS, SmallHeads } from './SmallHeads';

const E_BossSiameseAttack = { Claw: 1, Rotate: 2, Split: 3 } as const;
/** Splitting is the last attack of every round, after the attacks of the table row. */
const SPLIT_ATTACK: Attack = { wait: 2, lasts: 1, type: E_BossSiameseAttack.Split, params: '1' };
const CHECK_INTERVAL = 0.05;
/** Seconds from the start of hatching until the small heads begin to merge for the first time. */
const HATCH_SECONDS = 2.5;
/** Least distance of a new egg from the edges of the view, in view units. */
const EGG_MARGIN = { x: 70, y: 80 };

const splashColors: Readonly<Record<number, Color>> = {
  1: { r: 255, g: 7, b: 142 },
  2: { r: 248, g: 255, b: 2 },
  3: { r: 162, g: 255, b: 8 },
};

/** Turns "type*lasts*wait=…", as in this boss's rows, into "wait*lasts*type=…", as `readAttacks` expects it. */
const swapTypeAndWait = (entry: string) => entry.replace(/^([^*=]*)\*([^*=]*)\*([^*=]*)=/, '$3*$2*$1=');

export class CEntityBossSiamese extends EnemyBase implements BossComponent, PartOwner {
  override type: EnemyType = EnemyType.Siamese;
  isDead = false;
  key = 0;
  readonly tag = E_CTag.Boss_Siamese;
  color_effect: Color = splashColors[1]!;
  readonly flashes = new Flashes();
  readonly list_collider: Collider[] = [];
  readonly list_DWLaser: CEntityDWLaserTarget[] = [];

  private siameseData!: ConfigMapBossSiameseData;
  /** `merged`: the large head has formed. `roaming`: it has split into small heads. Null before the fight, and while
   *  the heads merge or split. */
  private phase: 'merged' | 'roaming' | null = null;
  /** Whether the player has closed the card of `showCard`, so that the fight with the heads has begun. */
  private isMove = false;
  private readonly eggs: Egg[] = [];
  private heads!: SmallHeads;
  private largeHead: MergedHead | null = null;
  private part!: BossPart;
  private schedule!: AttackSchedule;

  // --- Forerunners, eggs, and how the heads merge

  init(_moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    const data = row as BossRow & ConfigMapBossSiameseData;
    this.siameseData = data;
    this.color_effect = splashColors[data.image] ?? this.color_effect;
    this.key = registerBoss(row.type, row.id, this);

    const isLargeHeadProtected = () => !this.isMerge;
    const rules = { onDeath: () => this.die(), isProtected: isLargeHeadProtected };
    this.part = new BossPart(this, BODY_PART, data.hp, rules);

    const attackTexts = data.attack.map(swapTypeAndWait);
    const attacks = [...readAttacks(attackTexts), SPLIT_ATTACK];
    this.schedule = new AttackSchedule(attacks, (attack) => this.startAttack(attack));

    const forerunners = new Forerunners(data.preBoss, {
      firstIsReady: onReady,
      died: (deathPoint) => this.createSiameseEgg(deathPoint),
      after: (seconds, then) => void this.after(seconds, then),
      noneLeft: () => this.initSiameseBoss(),
    });
    forerunners.sendNextWave();
    onCreated(this);
  }

  /** Does nothing: this boss begins to fight when the card of `showCard` is closed, not with its first forerunners. */
  setBossBegin(): void {}

  createSiameseEgg(world: Vec2): void {
    const { width, height } = GValue.Size_View;
    const corner = this.node.toLocal({ x: width - EGG_MARGIN.x, y: height - EGG_MARGIN.y });
    const { x, y } = this.node.toLocal(world);
    const at = { x: Math.max(-corner.x, Math.min(corner.x, x)), y: Math.max(-corner.y, Math.min(corner.y, y)) };
    this.eggs.push(new Egg(this.node, at, String(this.siameseData.image)));
  }

  /** Runs soon after the last forerunner's death: the eggs hatch once the hero is alive, unless the stage has ended. */
  private initSiameseBoss(): void {
    const timer = this.every(CHECK_INTERVAL, () => {
      const { m_gameOver, player } = GValue.EntityWorld;
      if (!m_gameOver && player.isDead) return;
      timer.stop();
      if (!m_gameOver) this.eggToSiamese();
    });
  }

  /** The eggs hatch, and the small heads merge for the first time. The hero can't act meanwhile. */
  private eggToSiamese(): void {
    const { siameseData: row, node } = this;
    const world = GValue.EntityWorld;

    const shownBlood = this.part.blood; // that of the large head: small heads can't be hurt
    const heads = this.eggs.map((egg) => {
      egg.hatch(this, this.color_effect);
      const head = new SmallHead(node, egg.at, String(row.image), shownBlood);
      head.hatch();
      return head;
    });
    this.heads = new SmallHeads(node, row, heads);
    const mergeAndOpenBossCard = () => this.mergeToPos(row.target_pos);
    this.after(HATCH_SECONDS, mergeAndOpenBossCard);

    pauseFight(world); // until the player closes the boss card
    const { row: announcedFight } = world.encounter; // null without a stage, as in tests
    if (announcedFight) moveHeroAndAllies(world, announcedFight);
  }

  /** Whether the large head can be hurt: not while it forms or splits, and not while the boss card is open. */
  private get isMerge(): boolean {
    return this.isMove && this.phase === 'merged';
  }

  /** The small heads fly to `at` and merge there. The first merge also opens the boss card.
   *  `waitingHead`: the head that is there already, if any. */
  private mergeToPos(at: Vec2, waitingHead?: SmallHead): void {
    this.phase = null;
    this.heads.flyTogether(at, waitingHead);
    this.after(LOOK_SECONDS + FLIGHT_SECONDS, () => {
      this.heads.hide();
      this.initMergeBoss(at);
    });
  }

  private initMergeBoss(at: Vec2): void {
    const isFirst = !this.largeHead;
    this.largeHead ??= new MergedHead(this.node, this, this.siameseData, this.part);
    if (isFirst) this.showCard();
    this.largeHead.formAt(at, () => {
      this.phase = 'merged';
    });
  }

  private showCard(): void {
    const world = GValue.EntityWorld;
    world.gameUI.showBossTips(this.siameseData.tip, () => {
      this.isMove = true;
      resumeFight(world);
    });
    // the touch blocker of `pauseFight` would also keep the player from closing the card
    world.shieldNode.active = false;
  }

  // --- Fight

  override updateGameLogic(dt: number): void {
    if (this.isDead || !this.isMove) return;
    this.largeHead?.updateShadow();

    if (this.phase === 'merged') {
      this.schedule.step(dt);
      // an attack may just have begun to split the head
      if (this.phase === 'merged') this.largeHead!.move(dt);
    } else if (this.phase === 'roaming') {
      const meeting = this.heads.step(dt);
      if (meeting) this.mergeToPos(meeting.at, meeting.waitingHead);
    }
  }

  private startAttack({ type, params }: Attack): void {
    const largeHead = this.largeHead!;
    const numbers = KVTools.stringToNumber(params, '*');
    if (type === E_BossSiameseAttack.Claw) {
      const [seconds = 0] = numbers;
      largeHead.claws.snap(seconds);
    } else if (type === E_BossSiameseAttack.Rotate) {
      const [turns = 0, secondsPerTurn = 0, size = 0] = numbers;
      largeHead.claws.whirl(turns, secondsPerTurn, size);
    } else if (type === E_BossSiameseAttack.Split) this.split(largeHead);
  }

  private split(largeHead: MergedHead): void {
    this.phase = null;
    largeHead.split((at, rotation) => {
      this.phase = 'roaming';
      this.heads.scatter(at, rotation, this.part.blood);
    });
  }

  isPlayerDie(hero: Node): boolean {
    return !this.isDead && this.largeHead?.touchesHero(hero) === true;
  }

  getListDWLasterTarget(world: Vec2, range: number): CEntityDWLaserTarget[] {
    return this.isDead || !this.isMerge ? [] : targetsNear(this.list_DWLaser, world, range);
  }

  attack(_kind: number, damage: number): void {
    if (this.isDead || !this.isMerge || GValue.EntityWorld.player.isDead) return;
    GAudio.playEnemyHurtSound();
    this.part.cut(damage);
  }

  private die(): void {
    const world = GValue.EntityWorld;
    // `isDead` must be true before `endSlowMotionForBoss` below checks whether any boss is left
    this.isDead = true;
    // `stopTimers` must come before `this.after` below: it would stop that timer, too
    this.stopTimers();
    this.node.stop();
    world.bossDie(this.node);
    world.endSlowMotionForBoss();

    GAudio.playSound(Enum_Audio.bossSiameseDie);
    world.gameUI.showStoneDrop();
    this.after(0.5, () => world.gameUI.showStoneDrop());
    world.shakeTimes(23);

    this.largeHead!.die(this.siameseData.gold, () => {
      unregisterBoss(this.siameseData.type as BossRow['type'], this.key);
      this.node.destroy();
    });
  }

  /** The player may leave the battle while a looping sound of the claws plays. */
  override onDestroy(): void {
    this.largeHead?.claws.stopSounds();
  }
}
