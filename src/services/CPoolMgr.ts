/** Node pools of the battle. Each scene "Game" has its own. Only props and the sparks of knives are put back. */
import { KVTools } from '../common/KVTools';
import { PoolType } from '../common/Types';
import { Component, type Node, NodePool, type Prefab } from '../engine';

/** Numbers of nodes created in advance, by `PoolType`: before the hero is created, and when all screens are set up. */
const initialCounts = [1, 1, 1, 30, 0, 0, 0, 0, 6, 0];
const additionalCounts = [0, 0, 0, 0, 60, 5, 1, 0, 0, 10];

export class CPoolMgr extends Component {
  /** Prefab of each `PoolType`, set by the scene. */
  prefabArray: (Prefab | null)[] = [];
  poolArray: NodePool[] = [];

  init() {
    this.poolArray = initialCounts.map(() => new NodePool());
    this.fill(initialCounts);
  }
  initGamePool() {
    for (const type of additionalCounts.keys()) this.poolArray[type] ??= new NodePool();
    this.fill(additionalCounts);
  }
  private fill(counts: readonly number[]) {
    for (const [type, count] of counts.entries()) {
      const prefab = this.prefabArray[type];
      if (prefab) for (let i = 0; i < count; i++) this.poolArray[type]!.put(prefab.instantiate());
    }
  }

  /** Returns a pooled node with its old values, or a new one if the pool is empty; null without a pool or a prefab. */
  get(type: PoolType): Node | null {
    const pool = this.poolArray[type];
    if (pool) return pool.get() ?? this.prefabArray[type]?.instantiate() ?? null;
    KVTools.error(`can't get pool of type:${type}`);
    return null;
  }
  put(type: PoolType, node: Node | null) {
    const pool = this.poolArray[type];
    if (pool && node) pool.put(node);
    else KVTools.error(`can't get pool of type:${type}`);
  }

  getPlayer = () => this.get(PoolType.PLAYER);
  getPlayerMainFollow = () => this.get(PoolType.PLAYER_MAIN_FOLLOW);
  getPlayerDWFollow = () => this.get(PoolType.PLAYER_DW_FOLLOW);
  getKnife = () => this.get(PoolType.KNIFE);
  getDWKnife = () => this.get(PoolType.DW_KNIFE);
  getEnemy = () => this.get(PoolType.ENEMY);
  getProp = () => this.get(PoolType.PROP);
  putProp = (node: Node) => this.put(PoolType.PROP, node);
  getFollowEnemy = () => this.get(PoolType.FOLLOW_ENEMY);
  getCollEffect = () => this.get(PoolType.EFFECT);
  getCage = () => this.get(PoolType.CAGE);
}
