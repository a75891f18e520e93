/** Bosses: any kind from its table, and the knife boss, an enemy that carries a ring of knives. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { BossType, EntityTag, KnifeState } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import { act, classOf, Node, Sprite, type Vec2 } from '../../engine';
import type { BossRing } from '../boss/BossKnivesCtrl';
import { bosses } from '../boss/bosses';
import { type Boss, type BossDone, type BossRow, bossKinds, type Fighter } from '../boss/kinds';
import { EntityEnemy } from '../enemy/EntityEnemy';
import type { KnifeEvents } from '../knife/events';
import { ShadowMode } from '../world/ShadowOwnerComponent';
import type { EntityAddSys } from './EntityAddSys';
import { drawRecord } from './enemies';

const missing = new Set<string>();

/** Tells once, in the log, of a part of the game that has not been built yet. */
function tellMissing(part: string): void {
  if (!missing.has(part)) KVTools.error('not built yet:', part);
  missing.add(part);
}

/** Answers `onReady` at once, without a boss, when there is no row or the kind has not been built. */
export function addBoss(
  sys: EntityAddSys,
  type: BossType,
  id: number,
  onReady: BossDone,
  onCreated: BossDone,
  thrown: { rotation: number; at: Vec2 } | null,
): Boss | null {
  const none = () => {
    onReady();
    return null;
  };
  if (type === BossType.Knife) return addKnifeBoss(sys, id, onReady, onCreated) ? null : none();
  const kind = bossKinds.find((one) => one.type === type);
  const row = GConfig.getConfigBossData(type, id) as BossRow | null | undefined;
  if (!kind || !row) KVTools.error('no boss row', type, id);
  const Kind = bosses[type];
  if (!Kind) tellMissing(`boss ${type}`);
  if (!kind || !row || !Kind) return none();

  const layer = sys[kind.layer];
  const node = new Node(kind.name);
  const stand = ({ x, y }: Vec2) => {
    const { ViewCenter: centre } = GValue;
    Object.assign(node, layer.toLocal({ x: centre.x + x, y: centre.y + y }));
  };
  layer.add(node, kind.z);
  if (kind.centred) stand({ x: 0, y: 0 });
  const boss = node.getOrAdd(Kind);
  boss.init(!thrown, row, onReady, onCreated);
  if (thrown) Object.assign(node, thrown.at, { rotation: thrown.rotation });
  else if (kind.place) stand(row[kind.place]!);
  return boss;
}

/** False when a row is missing. */
function addKnifeBoss(sys: EntityAddSys, id: number, onReady: BossDone, onCreated: BossDone): boolean {
  const row = GConfig.getKnifeBossData(id);
  const monster = row && GConfig.getEnemyData(row.enemyId);
  if (!row || !monster) {
    KVTools.error('no knife boss row or monster', id, row?.enemyId);
    return false;
  }
  const record = drawRecord(monster);
  record.kData = row;
  if (GValue.StageFailFinish) record.blood *= GValue.FailRatio;

  const node = sys.poolMgr.getEnemy()!;
  const boss = node.get(EntityEnemy)!;
  boss.preLoad();
  sys.enemyNode.add(node, 10000);
  boss.init(record, sys.player, sys.createEnemyShadow(node, monster.imageId, ShadowMode.Enemy));
  boss.actionAble = false;
  boss.isBoss = true;
  Object.assign(node, sys.enemyNode.toLocal(row.start), { rotation: 0 });

  const holder = sys.poolMgr.getFollowEnemy();
  if (!classOf('EntityFollowEnemy')) tellMissing('EntityFollowEnemy');
  else if (holder) {
    sys.enemyNode.add(holder, 9999);
    const ring = holder.getOrAdd('EntityFollowEnemy') as unknown as BossRing;
    ring.init(boss);
    boss.setFollow(ring);
    // in a timer: a knife must live through one tick of the world before the ring asks it to attack
    boss.alive.after(0, () => addKnives(sys, row.knifeCount, ring));
  }
  boss.startGame();
  GValue.EntityWorld.addEnemy(boss);
  const { alive } = boss;
  const fighter: Fighter = {
    node,
    followWeapon: boss.followWeapon,
    get isDead() {
      return alive.ended;
    },
    setBossBegin(on) {
      boss.actionAble = on;
    },
  };
  onCreated(fighter);

  const end = sys.enemyNode.toLocal(row.end);
  alive.run(
    node,
    act.sequence(
      act.moveTo(1, end.x, end.y),
      act.call(() => onReady(fighter)),
    ),
  );
  return true;
}

/** Deadly for the hero; they clash with its own. */
function addKnives(sys: EntityAddSys, count: number, ring: BossRing): void {
  for (const knife of sys.AddKnife(count, EntityTag.Enemy)) {
    const tail = new Node('tail');
    Object.assign(tail, { x: 5, y: -60, rotation: 90 });
    tail.getOrAdd(Sprite).frame = GValue.Atlas_Enemy.frame('ektail_1001');
    knife.node.add(tail, -1);
    GValue.EntityWorld.addKnife(knife);
    knife.changeSkin('ew1');
    const events = knife.node.events<KnifeEvents>();
    events.emit('changeKnifeAttackGroup', 'otherKnife');
    events.emit('changeTag', EntityTag.Enemy);
    events.emit('updateState', KnifeState.Init);
    ring.knivesCmp.addKnife(knife.node);
  }
}
