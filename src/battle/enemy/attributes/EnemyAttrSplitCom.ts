/** When the enemy is killed, other enemies fly out of it, most of them smaller. */
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { EnemyAction, EnemyMoveType } from '../../../common/Types';
import type { ConfigAttrData, ConfigEnemyData } from '../../../config/records/stages';
import { act } from '../../../engine';
import { pointAlong, rotateVector, subtract, unitVector } from '../../motion/headings';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';
import type { EnemyEvents } from '../events';
import { makeChildRow, parseNumbers } from './children';

const FLIGHT_SECONDS = 0.3;
const CHILD_SKIN = 4;
/** Id of the skill row of the enemies that fly out. Its skill, `SplitMin`, changes how bouncing enemies turn. */
const CHILD_SKILL = 0;
const FOREVER = { x: 99_999, y: 99_999 }; // a range, in tenths of a second

export class EnemyAttrSplitCom extends EnemyAttrBaseCom {
  private count = 0;
  private childRow!: ConfigEnemyData;

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    const [count = 0, bloodShare = 0, sizeFactor = 0] = parseNumbers(row.param, 3);

    const parent = enemy.data.cData!;
    const followsHero = parent.moveType === EnemyMoveType.Follow;
    const timeBetweenTurns = followsHero ? parent.adjustDuration : FOREVER;

    this.count = count;
    this.childRow = Object.assign(makeChildRow(parent, sizeFactor, bloodShare), {
      speed: parent.speed,
      dropGold: Math.floor(parent.dropGold * bloodShare),
      attr: [CHILD_SKILL],
      moveType: parent.moveType,
      imageId: CHILD_SKIN,
      adjustDuration: timeBetweenTurns,
    });
  }

  override die(): void {
    const world = GValue.EntityWorld;
    const awayFromHero = unitVector(subtract(this.node.toWorld(), world.player.node.toWorld()));
    const { x, y } = this.node;
    const here = { x, y, width: 0, height: 0 };
    const children = world.addEntitySys.AddEnemy(this.childRow, this.count, here);
    world.addEnemys(children);
    for (const child of children) throwOut(child, rotateVector(awayFromHero, KVTools.random_int(-100, 100)));
  }
}

/** Throws a child out of its parent. Until it lands, no knife can hit it, and it does not move by itself. */
function throwOut(child: EntityEnemy, direction: { x: number; y: number }): void {
  const { node, untilDeath } = child;
  const events = node.events<EnemyEvents>();
  const target = pointAlong(node, direction, KVTools.random_int(100, 200));
  const fullScale = node.scaleX;

  child.beHarmlessAtFirst();
  child.changeGroup('default');
  child.actionAble = false;
  events.emit('updateState', EnemyAction.None);
  node.scaleX = 0.82;
  node.scaleY = 0.58;

  const land = () => {
    child.startGame();
    child.actionAble = true;
    events.emit('updateState', EnemyAction.Action);
    child.changeGroup('enemy');
  };
  const flight = act.together(act.moveTo(FLIGHT_SECONDS, target.x, target.y), act.scaleTo(FLIGHT_SECONDS, fullScale));
  untilDeath.run(node, flight, land);
}
