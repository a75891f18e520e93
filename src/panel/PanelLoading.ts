/** Keeps touches from the whole screen while something is waited for. */
import { group } from '../common/widgets/parts';
import { type Node, Skeleton } from '../engine';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addVeil } from './parts';

export class PanelLoading extends PanelBase {
  static prefabPath = 'prefab/Panel/Modal/PanelLoading';
  skeleton!: Skeleton;

  override onLoad(): void {
    GFunc.create_skel(this.skeleton.node, 'skel_loading2', 'play', true);
  }
}

export function buildLoading(root: Node): void {
  const panel = root.getOrAdd(PanelLoading);
  addVeil(root, 126);
  panel.skeleton = group(root, 'skel').getOrAdd(Skeleton);
}
