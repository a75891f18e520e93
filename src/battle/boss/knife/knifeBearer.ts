/** The knife boss: an enemy with a ring of knives around it. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EntityTag, KnifeState } from '../../../common/Types';
import { addImage } from '../../../common/widgets/parts';
import { GConfig } from '../../../config/GConfig';
import type { ConfigKnifeBossData } from '../../../config/records/bosses';
import type { ConfigEnemyData } from '../../../config/records/stages';
import { act } from '../../../engine';
import { EntityEnemy } from '../../enemy/EntityEnemy';
import type { KnifeEvents } from '../../knife/events';
import type { EntityAddSys } from '../../spawn/EntityAddSys';
import { randomEnemyData } from '../../spawn/enemies';
import { ShadowMode } from '../../world/ShadowOwnerComponent';
import { type BossCallback, type Fighter, onlyFirstCall } from '../kinds';
import { EntityFollowEnemy } from './EntityFollowEnemy';

const BOSS_Z = 10000;
const RING_Z = 9999;

/** Brings in a knife boss. Returns false if its table row or its monster's row is missing. */
export function addKnifeBoss(sys: EntityAddSys, id: number, onReady: BossCallback, onCreated: BossCallback): boolean {
  const row = GConfig.getKnifeBossData(id);
  const monster = row && GConfig.getEnemyData(row.enemyId);
  if (!row || !monster) {
    const missingMonster = `boss_knife row ${id} names monster ${row?.enemyId}, which has no row`;
    KVTools.error(row ? missingMonster : `boss_knife has no row ${id}`);
    return false;
  }

  const boss = addBearer(sys, row, monster);
  const ring = addRing(sys, row, boss);
  boss.startGame();
  GValue.EntityWorld.addEnemy(boss);

  const { node, untilDeath } = boss;
  const fighter: Fighter = {
    node,
    followWeapon: ring,
    get isDead() {
      return untilDeath.ended;
    },
    setBossBegin(on) {
      boss.actionAble = on;
    },
  };
  onCreated(fighter);

  const reportReady = onlyFirstCall(onReady);
  boss.callback_bossDie = () => {
    GValue.EntityWorld.endSlowMotionForBoss();
    // needed only if the boss dies during its entry: then it is reported as ready after the death animation
    boss.untilGone.whenEnded(() => reportReady(fighter));
  };

  const end = sys.enemyNode.toLocal(row.end);
  const entrySeconds = 1;
  untilDeath.run(node, act.moveTo(entrySeconds, end.x, end.y), () => reportReady(fighter));
  return true;
}

function addBearer(sys: EntityAddSys, row: ConfigKnifeBossData, monster: ConfigEnemyData): EntityEnemy {
  const data = randomEnemyData(monster);
  data.kData = row;
  const isEasierStage = GValue.StageFailFinish;
  if (isEasierStage) data.blood *= GValue.FailRatio;

  const node = sys.poolMgr.getEnemy()!;
  const boss = node.get(EntityEnemy)!;
  boss.preLoad();
  sys.enemyNode.add(node, { z: BOSS_Z });
  const shadow = sys.createEnemyShadow(node, monster.imageId, ShadowMode.Enemy);
  boss.init(data, sys.player, shadow);

  // after `init`, which resets these fields; the boss waits until the fight begins
  boss.actionAble = false;
  boss.isBoss = true;
  Object.assign(node, sys.enemyNode.toLocal(row.start), { rotation: 0 });
  return boss;
}

function addRing(sys: EntityAddSys, row: ConfigKnifeBossData, boss: EntityEnemy): EntityFollowEnemy {
  const node = sys.poolMgr.getFollowEnemy()!;
  sys.enemyNode.add(node, { z: RING_Z });
  const ring = node.getOrAdd(EntityFollowEnemy);
  ring.init(boss, row);
  boss.followWeapon = ring;
  boss.untilGone.whenEnded(() => ring.removeSelf());

  // with a timer, because a knife must be updated once before the ring tells it to attack
  boss.untilDeath.after(0, () => addKnives(sys, row.knifeCount, ring));
  return ring;
}

/** Adds knives that kill the hero by touch, and clash with the hero's knives. */
function addKnives(sys: EntityAddSys, count: number, ring: EntityFollowEnemy): void {
  for (const knife of sys.AddKnife(count, EntityTag.Enemy)) {
    addImage(knife.node, 'ektail_1001', { name: 'tail', x: 5, y: -60, rotation: 90, z: -1 }, GValue.Atlas_Enemy);
    GValue.EntityWorld.addKnife(knife);
    knife.changeSkin('ew1');
    const events = knife.node.events<KnifeEvents>();
    events.emit('changeKnifeAttackGroup', 'otherKnife');
    events.emit('changeTag', EntityTag.Enemy);
    events.emit('updateState', KnifeState.Init);
    ring.knivesCmp.addKnife(knife.node);
  }
}
