import { definePrefab, engine, Label, Layout, Node, register, Sprite } from '../../engine';
import { PfFrameAnim } from './PfFrameAnim';
import { PfNum } from './PfNum';
import { PfTip } from './PfTip';

export function registerWidgets(): void {
  register('PfFrameAnim', PfFrameAnim);
  register('PfNum', PfNum);
  register('PfTip', PfTip);

  definePrefab('prefab/common/PfFrameAnim', [], (node) => {
    const animation = node.getOrAdd(PfFrameAnim);
    animation.sprite = node.getOrAdd(Sprite);
    animation.sprite.sizeMode = 'raw';
  });

  definePrefab('prefab/common/PfNum', [], (node) => {
    node.getOrAdd(PfNum);
  });

  const atlas = 'images/homeUI/package_homeui';
  definePrefab('prefab/common/PfTip', [{ kind: 'atlas', path: atlas }], (node) => {
    const board = new Node('bg');
    node.add(board);
    const picture = board.getOrAdd(Sprite);
    picture.draw = 'sliced';
    picture.frame = engine.assets.loaded('atlas', atlas)?.frame('tip_bg') ?? null;
    picture.sizeMode = 'fixed';
    const room = board.getOrAdd(Layout);
    room.kind = 'row';
    room.padding = { left: 40, right: 40, top: 0, bottom: 0 };
    room.growToContent = true;

    const pictures = new Node('sp');
    pictures.scaleX = 1.1;
    pictures.scaleY = 1.1;
    board.add(pictures);
    const row = pictures.getOrAdd(Layout);
    row.kind = 'row';
    row.gap = { x: 5, y: 0 };
    row.growToContent = true;

    const font = new Node('font');
    board.add(font);
    const label = font.getOrAdd(Label);
    label.fontSize = 25;
    label.lineHeight = 30;
    label.align = 'center';

    const tip = node.getOrAdd(PfTip);
    tip.sp_font = pictures;
    tip.label_font = label;
  });
}
