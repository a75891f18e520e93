/** Reads an enemy's skill rows: decides whether the enemy starts asleep, can wake it up, and adds its behaviours. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAttr } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { ConfigAttrData } from '../../config/records/stages';
import { type Class, Component } from '../../engine';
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
  /** The enemy's behaviours, in the order in which they are updated. */
  private comArr: EnemyAttrBaseCom[] = [];

  init(entity: EntityEnemy): void {
    this.entity = entity;
    this.attrData.clear();
    for (const id of entity.data.cData!.attr) {
      const row = GConfig.getAttrData(id);
      if (row) this.attrData.set(row.attr as EnemyAttr, row);
    }

    const firstState = this.attrData.has(EnemyAttr.Sleep) ? EnemyAction.Sleep : EnemyAction.Action;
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
    const sleepSkill = this.attrData.get(EnemyAttr.Sleep);
    const isAsleep = this.entity.stateCom.state === EnemyAction.Sleep;
    if (sleepSkill && isAsleep && this.isFarEnoughInView(sleepSkill)) this.entity.awake();
    for (const behaviour of this.comArr) {
      behaviour.updateGameLogic(dt);
      if (this.entity.isDead) return; // the enemy has reached the end of its path and was removed
    }
  }

  /** Whether a sleeping enemy is far enough inside the edge to which the view moves. False on diagonals. */
  private isFarEnoughInView(sleepSkill: ConfigAttrData): boolean {
    const { x, y } = positionInView(this.node);
    const { width, height } = GValue.Size_View;
    const margin = KVTools.stringToPoint(sleepSkill.param, '*'); // as shares of the view's width and height
    switch (GValue.EntityWorld.mapMgr.curDirTag) {
      case Direction.Up:
        return y <= height * (1 - margin.y);
      case Direction.Down:
        return y >= height * margin.y;
      case Direction.Left:
        return x >= width * margin.x;
      case Direction.Right:
        return x <= width * (1 - margin.x);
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
