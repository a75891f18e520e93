/** Reads an enemy's skill rows: decides whether the enemy starts asleep, can wake it up, and adds its behaviours. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAttr } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { ConfigAttrData } from '../../config/records/stages';
import { type Class, Component, type Rect } from '../../engine';
import { Direction } from '../map/path';
import { EnemyAttrDoctorCom } from './attributes/EnemyAttrDoctorCom';
import { EnemyAttrEnterCom } from './attributes/EnemyAttrEnterCom';
import { EnemyAttrSplitCom } from './attributes/EnemyAttrSplitCom';
import { EnemyAttrThronCom } from './attributes/EnemyAttrThronCom';
import { EnemyAttrTrackCom } from './attributes/EnemyAttrTrackCom';
import { EnemyAttrTrackOnceCom } from './attributes/EnemyAttrTrackOnceCom';
import { EnemyAttrVomitCom } from './attributes/EnemyAttrVomitCom';
import type { EnemyAttrBaseCom } from './EnemyAttrBaseCom';
import type { EntityEnemy } from './EntityEnemy';
import type { EnemyEvents } from './events';
import { positionInView } from './places';

/** The skills that have a behaviour class of their own, in the order in which the behaviours are initialised. */
const behaviourClasses: readonly (readonly [EnemyAttr, Class<EnemyAttrBaseCom>])[] = [
  [EnemyAttr.Thron, EnemyAttrThronCom],
  [EnemyAttr.Doctor, EnemyAttrDoctorCom],
  [EnemyAttr.Split, EnemyAttrSplitCom],
  [EnemyAttr.Vomit, EnemyAttrVomitCom],
  [EnemyAttr.Enter, EnemyAttrEnterCom],
  [EnemyAttr.Track, EnemyAttrTrackCom],
  [EnemyAttr.TrackOnce, EnemyAttrTrackOnceCom],
];

export class EnemyAttrComponent extends Component {
  private entity!: EntityEnemy;
  /** The enemy's skill rows by kind. If two rows have the same kind, the later one counts. */
  readonly attrData = new Map<EnemyAttr, ConfigAttrData>();
  /** Part of the view. `hasReachedAwakeRect` checks whether a sleeping enemy has come far enough to wake up. */
  private awakeRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  /** The enemy's behaviours, in the order in which they are updated. */
  private comArr: EnemyAttrBaseCom[] = [];

  init(entity: EntityEnemy): void {
    this.entity = entity;
    this.attrData.clear();
    for (const id of entity.data.cData!.attr) {
      const row = GConfig.getAttrData(id);
      if (row) this.attrData.set(row.attr as EnemyAttr, row);
    }

    const sleepSkill = this.attrData.get(EnemyAttr.Sleep);
    if (sleepSkill) {
      const { width, height } = GValue.Size_View;
      const marginShare = KVTools.stringToPoint(sleepSkill.param, '*'); // of the view's width and height
      this.awakeRect = {
        x: width * marginShare.x,
        y: height * marginShare.y,
        width: width * (1 - 2 * marginShare.x),
        height: height * (1 - 2 * marginShare.y),
      };
    }

    const firstState = sleepSkill ? EnemyAction.Sleep : EnemyAction.Action;
    this.node.events<EnemyEvents>().emit('updateState', firstState);
    this.setUpBehaviours();
  }

  /** Adds the behaviours that the skill rows name, and removes all others that the last enemy on this node had. */
  private setUpBehaviours(): void {
    const wanted = behaviourClasses.flatMap(([kind, type]) => {
      const row = this.attrData.get(kind);
      if (!row) return [];
      const behaviour = this.node.getOrAdd(type);
      behaviour.init(this.entity, row);
      return [behaviour];
    });

    const unwanted = this.comArr.filter((behaviour) => !wanted.includes(behaviour));
    for (const behaviour of unwanted) {
      behaviour.release();
      this.node.removeComponent(behaviour);
    }

    const kept = this.comArr.filter((behaviour) => wanted.includes(behaviour));
    const added = wanted.filter((behaviour) => !kept.includes(behaviour));
    this.comArr = [...kept, ...added]; // any order would do: players would see no difference
  }

  hasAttribution(kind: EnemyAttr): boolean {
    return this.attrData.has(kind);
  }

  updateGameLogic(dt: number): void {
    if (this.entity.stateCom.state === EnemyAction.Sleep && this.hasReachedAwakeRect()) this.entity.awake();
    for (const behaviour of this.comArr) {
      behaviour.updateGameLogic(dt);
      if (this.entity.isDead) return; // the enemy has reached the end of its path and was removed
    }
  }

  /** Whether the enemy has passed the first edge of `awakeRect`: the top if the view moves up. False on diagonals. */
  private hasReachedAwakeRect(): boolean {
    const { x, y } = positionInView(this.node);
    const { x: left, y: bottom, width, height } = this.awakeRect;
    switch (GValue.EntityWorld.mapMgr.curDirTag) {
      case Direction.Up:
        return y <= bottom + height;
      case Direction.Down:
        return y >= bottom;
      case Direction.Left:
        return x >= left;
      case Direction.Right:
        return x <= left + width;
      default:
        return false;
    }
  }

  die(): void {
    for (const behaviour of this.comArr) behaviour.die();
  }

  release(): void {
    for (const behaviour of this.comArr) behaviour.release();
  }
}
