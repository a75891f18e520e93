/** The boss fight of a stage: announces it, and brings in the bosses that its table row lists. */
import { Enum_Audio } from '../../common/CommonEnum';
import { KVTools } from '../../common/KVTools';
import type { BossType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { MapBossData } from '../../config/mapRecords';
import type { ConfigMapBossData } from '../../config/records/bosses';
import type { Node } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { type BossKind, type BossRow, bossKindOf, type Fighter } from '../boss/kinds';
import { CARD_DEPTHS } from '../hud/bossCard';
import { distance } from '../motion/headings';
import type { CEntityWorld } from './CEntityWorld';
import { moveHeroAndAllies, pauseFight, resumeFight } from './introduction';

/** Seconds from `onBossDeath` until the plain enemies die, if the row of the boss has `clear`. */
const CLEAR_DELAY = 0.05;
/** In this stage, `update` lets bosses begin to fight without checking whether the hero can move. */
const EAGER_LEVEL = 430;
const LEVEL_THAT_LOADS_WEAPON_POPUP = 5;
const Z_ABOVE_ENEMIES = 10000;
/** `id`: table row of the boss fight, not of the boss. */
const isOctopusFight = (id: number) => id >= 28 && id <= 30;

export type EncounterBoss = [node: Node, row: BossRow, boss: Fighter];

interface LaterBoss {
  type: BossType;
  id: number;
  secondsLeft: number;
}

export class Encounter {
  readonly bosses: EncounterBoss[] = [];
  /** Null until the fight is announced. */
  row: ConfigMapBossData | null = null;

  private point: MapBossData | null = null;
  private laterBosses: LaterBoss[] = [];
  /** Bosses that have entered, and wait for `update` to call `beginFight`. */
  private waitingBosses: Fighter[] = [];
  /** Bosses for which `beginFight` was called. Some begin before they have entered, and must not begin twice. */
  private readonly begunBosses = new Set<Fighter>();

  constructor(private readonly world: CEntityWorld) {}

  /** Whether `begin` was called, and the fight is not over. */
  get isRunning(): boolean {
    return this.point !== null;
  }
  /** Doesn't count bosses that a dying boss has thrown out. */
  get hasBossLeft(): boolean {
    return this.bosses.some(([, , boss]) => !boss.isDead) || this.laterBosses.length > 0;
  }

  begin(point: MapBossData): void {
    this.point = point;
  }

  /** Announces the boss fight, and brings in the later bosses at their times. */
  update(dt: number): void {
    if (!this.point) return;
    const { world } = this;

    const canHeroMove = world.player.touchAble;
    const wasAnnounced = this.row !== null;
    if (!wasAnnounced) {
      // the hero can't fight other enemies while a boss is introduced, so they must be gone
      const areEnemiesGone = world.Enemys.length === 0 && !world.waves.hasStream;
      if (areEnemiesGone && canHeroMove) this.announceFight(this.point);
      return;
    }

    const isCountdownRunning = world.bossTimeAble;
    if (isCountdownRunning) for (const boss of this.laterBosses) boss.secondsLeft -= dt;

    for (const boss of this.laterBosses.filter(({ secondsLeft }) => secondsLeft <= 0)) {
      KVTools.arrRemove(this.laterBosses, boss);
      this.bringInBoss(boss, (entered) => this.onEntered(entered));
      world.shaker.shakeForNewBoss();
    }

    const mustBossesWaitForHero = world.curLevel !== EAGER_LEVEL;
    if (!canHeroMove && mustBossesWaitForHero) return;
    for (const boss of this.waitingBosses.splice(0)) this.beginFight(boss);
  }

  private announceFight(point: MapBossData): void {
    const { world } = this;
    const row = GConfig.getMapBossData(point.oId);
    const hasBosses = row && row.type.length > 0;
    if (!hasBosses) {
      KVTools.error('no row for the boss point', point.oId);
      this.endFightIfOver(); // without a boss, the fight is over at once
      return;
    }
    this.row = row; // so that `update` doesn't announce the fight again

    const hasIntroduction = row.pause;
    if (hasIntroduction) {
      pauseFight(world); // until `showCard` calls `resumeFight`
      const progressBar = world.gameUI.progNode;
      if (isOctopusFight(point.oId)) progressBar.active = false; // the octopus would overlap it
    }

    world.gameUI.showBossCome(() => {
      if (world.curLevel === LEVEL_THAT_LOADS_WEAPON_POPUP) loadPopupForNewWeapon();
      if (hasIntroduction) moveHeroAndAllies(world, row, () => this.bringInFirstBoss(row));
      else this.bringInFirstBoss(row);
    });
  }

  private bringInFirstBoss(row: ConfigMapBossData): void {
    const { world } = this;
    const bosses = row.type.map((type, i) => ({
      type: type as BossType,
      id: row.bId[i]!,
      secondsLeft: row.time[i] ?? 0,
    }));
    const firstBoss = bosses.shift()!;
    this.laterBosses = bosses; // `update` brings them in when their `secondsLeft` are over

    const onFirstBossEntered = (boss?: Fighter) => {
      const touchBlocker = world.shieldNode;
      touchBlocker.active = false; // the boss card, if there is one, needs touches

      const hasIntroduction = row.pause;
      const startsByItself = boss && this.kindOf(boss)?.startsByItself;
      if (hasIntroduction) this.showCard(row);
      else if (!startsByItself) this.onEntered(boss);
    };
    this.bringInBoss(firstBoss, onFirstBossEntered);
    world.shaker.shakeForNewBoss();
    GAudio.playBgm(Enum_Audio.bgm_boss);
  }

  private bringInBoss({ type, id }: LaterBoss, entered: (boss?: Fighter) => void): void {
    const row = GConfig.getConfigBossData(type, id) as BossRow;
    this.world.addEntitySys.addBoss(type, id, entered, (boss) => {
      if (boss) this.bosses.push([boss.node, row, boss]);
    });
  }

  /** `boss` has entered, or has died on its way in. It is missing if none could be created. */
  private onEntered(boss?: Fighter): void {
    if (boss) this.waitingBosses.push(boss);
    else this.endFightIfOver();
  }

  /** Shows the boss card, and starts the fight when the player closes it. If no boss is left, there is no card. */
  private showCard(row: ConfigMapBossData): void {
    const { world } = this;
    const { bossTipNode } = world.gameUI;
    for (const [_node, _row, boss] of this.bosses) {
      if (this.kindOf(boss)?.isOnCard) moveToLayer(boss, bossTipNode, CARD_DEPTHS.boss); // `beginFight` moves it back
    }

    const startFight = () => {
      // every boss in the battle begins now, even if it is still entering: none has to wait for `update`
      this.waitingBosses = [];
      for (const [_node, _row, boss] of [...this.bosses]) this.beginFight(boss);
      resumeFight(world);
      this.endFightIfOver();
    };
    if (this.hasBossLeft) world.gameUI.showBossTips(row.tip, startFight);
    else startFight();
  }

  private kindOf(boss: Fighter): BossKind | undefined {
    const row = this.bosses.find(([, , one]) => one === boss)?.[1];
    return bossKindOf(row?.type);
  }

  private beginFight(boss: Fighter): void {
    if (this.begunBosses.has(boss)) return;
    this.begunBosses.add(boss);
    // bosses on the closed card return to the battle, even a dying snake: else its death animation would never end
    if (this.kindOf(boss)?.isOnCard) moveToLayer(boss, this.world.addEntitySys.enemyNode, Z_ABOVE_ENEMIES);
    if (!boss.isDead) boss.setBossBegin(true);
  }

  onBossDeath(node: Node): void {
    if (!this.point) return;

    const index = this.bosses.findIndex(([bossNode]) => bossNode === node);
    const row = this.bosses[index]?.[1];
    if (index >= 0) this.bosses.splice(index, 1);
    KVTools.warn('boss die', this.bosses.length, this.laterBosses);

    this.endFightIfOver();
    if (row?.clear) this.world.after(CLEAR_DELAY, () => this.killPlainEnemies());
  }

  private killPlainEnemies(): void {
    const mayDropThings = false;
    for (const enemy of [...this.world.Enemys].reverse()) {
      const gold = enemy.data.cData!.dropGold;
      enemy.die(mayDropThings);
      this.world.gameUI.addGoldCount(gold);
    }
  }

  private endFightIfOver(): void {
    if (!this.point || this.bosses.length > 0 || this.laterBosses.length > 0) return;
    this.point = null;
    this.world.mapMgr.bossData = null;
    this.world.waves.finishWave();
  }
}

/** Loads the popup that shows the player a new weapon after a stage. */
function loadPopupForNewWeapon(): void {
  const onFailed = () => GFunc.showFloatTips('Network anomaly');
  GFunc.load_prefab('prefab/ui/PanelNew', null, onFailed);
}

/** Moves a boss and its knife ring to another parent node. On the screen, their positions and sizes stay the same. */
function moveToLayer({ node, followWeapon }: Fighter, layer: Node, z: number): void {
  changeLayer(node, layer, z);
  if (followWeapon) changeLayer(followWeapon.node, layer, z - 1);
}

function changeLayer(node: Node, parent: Node, z: number): void {
  const scaleBefore = scaleInView(node);
  GFunc.changeParent(node, parent);
  const correction = scaleBefore / scaleInView(node);
  node.scaleX *= correction;
  node.scaleY *= correction;
  node.z = z;
}

/** Measured only in x, because the parent nodes of a boss have the same scale in x and y. */
function scaleInView(node: Node): number {
  return distance(node.toWorld(), node.toWorld({ x: 1, y: 0 }));
}
