/** Keeps touches from the whole screen while something is waited for. */
import { group } from '../common/widgets/parts';
import { Skeleton } from '../engine';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addVeil } from './parts';

export class PanelLoading extends PanelBase {
  static prefabPath = 'prefab/Panel/Modal/PanelLoading';
  readonly layer = addVeil(this.node, 126);
  readonly skeleton = group(this.node, 'skel').getOrAdd(Skeleton);

  override onLoad(): void {
    GFunc.create_skel(this.skeleton.node, 'skel_loading2', 'play', true);
  }
}
