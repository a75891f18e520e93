/** The holder of a knife ring: a node that follows the hero and turns. The ring's knives become its children. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { act, type Node } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { CEntityBase } from '../world/CEntityBase';
import { CHRotate } from '../world/CHRotate';
import { CEntityKnife } from './CEntityKnife';
import { CMoveWithOwnerNode } from './CMoveWithOwnerNode';
import { CPlayerKnivesComponent } from './CPlayerKnivesComponent';
import { RingType } from './rings';

export class CEntityFollowPlayer extends CEntityBase {
  player!: CEntityPlayer;
  knivesCmp!: CPlayerKnivesComponent;
  heroRotate!: CHRotate;

  /** Called when the holder's node has been added to its layer. */
  init(player: CEntityPlayer, type: RingType = RingType.main): void {
    const { node } = this;
    this.player = player;
    if (node.parent) node.getOrAdd(CMoveWithOwnerNode).init(node.parent, this, player);
    this.knivesCmp = node.getOrAdd(CPlayerKnivesComponent);
    this.knivesCmp.init(player, type);
    this.heroRotate = node.getOrAdd(CHRotate);
  }

  override updateGameLogic(dt: number): void {
    this.heroRotate.updateGameLogic(dt);
  }

  die(): void {
    this.setVisible(false);
  }

  revive(): void {
    this.setVisible(true);
    this.node.scaleX = 0.6;
    this.node.scaleY = 0.6;
    this.node.run(act.scaleTo(4 * frameTime, 1.2), act.scaleTo(9 * frameTime, 1));
  }

  setShadowOpacity(opacity: number): void {
    for (const shadow of this.knifeShadows()) shadow.opacity = opacity;
  }

  private setVisible(isVisible: boolean): void {
    this.node.active = isVisible;
    for (const shadow of this.knifeShadows()) shadow.active = isVisible;
  }

  private knifeShadows(): Node[] {
    return this.knivesCmp.knives.flatMap((knife) => knife.get(CEntityKnife)?.shadow ?? []);
  }
}
