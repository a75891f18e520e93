import { definePrefab, registerComponent, Sprite } from '../../engine';
import { PfFrameAnim } from './PfFrameAnim';
import { PfNum } from './PfNum';
import { PfTip, tipUI } from './PfTip';
import { defineScreen } from './parts';

export function registerWidgets(): void {
  registerComponent('PfFrameAnim', PfFrameAnim);
  definePrefab('prefab/common/PfFrameAnim', [], (root) => {
    const animation = root.getOrAdd(PfFrameAnim);
    animation.sprite = root.getOrAdd(Sprite);
    animation.sprite.sizeMode = 'raw';
  });
  defineScreen('prefab/common/PfNum', PfNum, []);
  defineScreen('prefab/common/PfTip', PfTip, [tipUI.need]);
}
