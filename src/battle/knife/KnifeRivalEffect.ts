/** The flash when a knife hits a boss's knife, or certain hazards. */
import { GValue } from '../../common/GValue';
import { PoolType } from '../../common/Types';
import { ClipPlayer, Component } from '../../engine';

export class KnifeRivalEffect extends Component {
  readonly anim = this.node.getOrAdd(ClipPlayer);

  /** Runs each time the flash is added to the scene, also when it comes out of its pool. */
  override onEnable(): void {
    this.anim.onFinished(this.animEnd, this);
    this.anim.play();
  }

  private animEnd(): void {
    GValue.EntityWorld.addEntitySys.poolMgr.put(PoolType.EFFECT, this.node);
  }
}
