/** The boss fight of a stage: announces and introduces the bosses. It ends when no boss is alive or still to come. */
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
import { distance } from '../motion/headings';
import type { CEntityWorld } from './CEntityWorld';
import { holdFight, resumeFight, walkToPlaces } from './introduction';

/** Seconds between the death of a boss and the death of all plain enemies, if they die with it. */
const CLEAR = 0.05;
/** In this stage, bosses begin to fight even while the hero can't move. */
const EAGER_LEVEL = 430;
/** Whether the boss is an octopus, whose body would overlap the progress bar. */
const hidesBar = (row: number) => row >= 28 && row <= 30;

/** A boss of the current fight: its node, its table row, and the boss itself. */
export type EncounterBoss = [node: Node, row: BossRow, boss: Fighter | null];

interface Coming {
  type: BossType;
  id: number;
  /** Seconds until the boss comes. */
  time: number;
}

export class Encounter {
  readonly live: EncounterBoss[] = [];
  row: ConfigMapBossData | null = null;

  private point: MapBossData | null = null;
  private announced = false;
  private coming: Coming[] = [];
  /** Bosses that have entered, and begin to fight when the hero can move. */
  private ready: Fighter[] = [];
  /** Bosses that have begun to fight. Some begin before they have entered, and must not begin twice. */
  private readonly begun = new Set<Fighter>();

  constructor(private readonly world: CEntityWorld) {}

  /** Whether the view has reached the boss point, and the fight is not over. */
  get running(): boolean {
    return this.point !== null;
  }
  /** Whether a boss is alive or still to come. */
  get undecided(): boolean {
    return this.live.some(([, , boss]) => !boss?.isDead) || this.coming.length > 0;
  }

  /** Called when the view has reached the boss point. */
  reach(point: MapBossData): void {
    this.point = point;
  }

  /** Called every tick. `dt`: seconds of battle time. */
  update(dt: number): void {
    if (!this.point) return;
    const { world } = this;
    if (!this.announced) {
      // first all other enemies must be dead: the hero can't fight them while a boss is introduced
      if (world.Enemys.length > 0 || world.waves.coming || !world.player.touchAble) return;
      this.announced = true;
      this.announce(this.point);
      return;
    }
    for (const boss of this.coming) {
      if (world.bossTimeAble) boss.time -= dt;
    }
    for (const boss of this.coming.filter(({ time }) => time <= 0)) {
      KVTools.arrRemove(this.coming, boss);
      this.bringIn(boss, (entered) => this.entered(entered));
      world.shaker.bossComes();
    }
    if (!world.player.touchAble && world.curLevel !== EAGER_LEVEL) return;
    for (const boss of this.ready.splice(0)) this.begin(boss);
  }

  private announce(point: MapBossData): void {
    const { world } = this;
    const row = GConfig.getMapBossData(point.oId) ?? null;
    this.row = row;
    if (!row?.type.length) {
      KVTools.error('no row for the boss point', point.oId);
      this.endIfOver();
      return;
    }
    world.bossTimeAble = !row.pause;
    if (row.pause) {
      holdFight(world);
      if (hidesBar(point.oId)) world.gameUI.progNode.active = false;
    }
    world.gameUI.showBossCome(() => {
      // loads the popup for new weapons ahead of the stages that need it
      if (world.curLevel === 5)
        GFunc.load_prefab('prefab/ui/PanelNew', null, () => GFunc.showFloatTips('Network anomaly'));
      if (row.pause) walkToPlaces(world, row, () => this.bringInFirst(row));
      else this.bringInFirst(row);
    });
  }

  private bringInFirst(row: ConfigMapBossData): void {
    const { world } = this;
    const all = row.type.map((type, i) => ({ type: type as BossType, id: row.bId[i]!, time: row.time[i] ?? 0 }));
    this.coming = all.slice(1);
    this.bringIn(all[0]!, (boss) => {
      world.shieldNode.active = false;
      if (row.pause) this.introduce(row);
      else if (boss && this.kindOf(boss)?.ownStart) return;
      else this.entered(boss);
    });
    world.shaker.bossComes();
    GAudio.playBgm(Enum_Audio.bgm_boss);
  }

  private bringIn({ type, id }: Coming, entered: (boss?: Fighter) => void): void {
    const row = GConfig.getConfigBossData(type, id) as BossRow;
    this.world.addEntitySys.addBoss(type, id, entered, (boss) => {
      if (boss) this.live.push([boss.node, row, boss]);
    });
  }

  /** Called when a boss has entered, or without a boss if none could be created. */
  private entered(boss?: Fighter): void {
    if (boss) this.ready.push(boss);
    else this.endIfOver();
  }

  /** Shows the boss card. The fight begins when the player closes it, or at once if the boss died while it entered. */
  private introduce(row: ConfigMapBossData): void {
    const { world } = this;
    const { bossTipNode } = world.gameUI;
    for (const [node, , boss] of this.live) {
      if (boss && this.kindOf(boss)?.overCard) carry(node, boss, bossTipNode, -1);
    }
    const start = () => {
      this.ready = [];
      for (const [, , boss] of [...this.live]) if (boss) this.begin(boss);
      resumeFight(world);
      this.endIfOver();
    };
    if (this.undecided) world.gameUI.showBossTips(row.tip, start);
    else start();
  }

  private kindOf(boss: Fighter): BossKind | undefined {
    const row = this.live.find(([, , one]) => one === boss)?.[1];
    return bossKindOf(row?.type);
  }

  private begin(boss: Fighter): void {
    if (this.begun.has(boss)) return;
    this.begun.add(boss);
    // also if the boss is dying: on the closed card its death animation would never end
    if (this.kindOf(boss)?.overCard) carry(boss.node, boss, this.world.addEntitySys.enemyNode, 10000);
    if (!boss.isDead) boss.setBossBegin(true);
  }

  die(node: Node): void {
    if (!this.point) return;
    const at = this.live.findIndex(([one]) => one === node);
    const [dead] = at < 0 ? [] : this.live.splice(at, 1);
    KVTools.warn('boss die', this.live.length, this.coming);
    this.endIfOver();
    if (dead?.[1].clear) this.world.after(CLEAR, () => this.clearEnemies());
  }

  private clearEnemies(): void {
    for (const enemy of [...this.world.Enemys].reverse()) {
      const gold = enemy.data.cData!.dropGold;
      enemy.die(false);
      this.world.gameUI.addGoldCount(gold);
    }
  }

  private endIfOver(): void {
    if (!this.point || this.live.length > 0 || this.coming.length > 0) return;
    this.point = null;
    this.world.mapMgr.bossData = null;
    this.world.waves.finish();
  }
}

/** Moves a boss and its knife ring to another parent node. On the screen, their positions and sizes stay the same. */
function carry(node: Node, { followWeapon }: Fighter, parent: Node, z: number): void {
  move(node, parent, z);
  if (followWeapon) move(followWeapon.node, parent, z - 1);
}

function move(node: Node, parent: Node, z: number): void {
  const size = scaleOf(node);
  GFunc.changeParent(node, parent);
  const change = size / scaleOf(node);
  node.scaleX *= change;
  node.scaleY *= change;
  node.z = z;
}

/** Scale of a node in the view. A boss's parent nodes have the same scale in x and y. */
function scaleOf(node: Node): number {
  return distance(node.toWorld(), node.toWorld({ x: 1, y: 0 }));
}
