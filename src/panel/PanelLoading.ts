/** Darkens the screen and blocks touches, from `showLoading` until `hideLoading`. */
import { addNode } from '../common/widgets/parts';
import { Skeleton } from '../engine';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addDarkOverlay } from './parts';

export class PanelLoading extends PanelBase {
  static prefabPath = 'prefab/Panel/Modal/PanelLoading';
  readonly layer = addDarkOverlay(this.node, 126);
  readonly skeleton = addNode(this.node, 'skel').getOrAdd(Skeleton);

  override onLoad(): void {
    GFunc.create_skel(this.skeleton.node, 'skel_loading2', 'play', { loop: true });
  }
}
