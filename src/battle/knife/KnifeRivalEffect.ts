/** The flash where two knives clash. */
import { GValue } from '../../common/GValue';
import { PoolType } from '../../common/Types';
import { ClipPlayer, Component } from '../../engine';

export class KnifeRivalEffect extends Component {
  readonly anim = this.node.getOrAdd(ClipPlayer);

  /** Every time that it is put on the stage, new or out of its pool. */
  override onEnable(): void {
    this.anim.onFinished(this.animEnd, this);
    this.anim.play();
  }

  private animEnd(): void {
    GValue.EntityWorld.addEntitySys.poolMgr.put(PoolType.EFFECT, this.node);
  }
}
