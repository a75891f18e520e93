/** How HUD and tutorial are put together. All places count from the middle of the screen. */
import { addLabel, addNode, addShield, addSprite, CREAM } from '../../common/widgets/build';
import { type AssetRef, definePrefab, engine, Node } from '../../engine';
import { GameUI } from './GameUI';
import { GuideUI } from './GuideUI';

const GUIDE: AssetRef = { kind: 'atlas', path: 'images/guideUI/package_guideui' };

function buildGuide(): Node {
  const atlas = engine.assets.loaded('atlas', GUIDE.path);
  const root = new Node();
  const hidden = { active: false };
  const { width, height } = engine.view;
  const guide = root.getOrAdd(GuideUI);
  Object.assign(guide, {
    node_shield: addShield(root, 'shield', hidden),
    node_circle: addSprite(root, 'circle', atlas, 'guide_circle', hidden).node,
    node_rect: addSprite(root, 'rect', atlas, 'guide_rect', hidden).node,
    node_screen: addShield(root, 'screen', hidden),
    node_hand: addSprite(root, 'hand', atlas, 'guide_hand', { ...hidden, anchorX: 0, anchorY: 1 }).node,
    node_clickShield: addShield(root, 'clickShield', hidden),
    node_popup: addNode(root, 'popup'),
    btn_clear: addNode(root, 'clear', { ...hidden, width: 150, height: 50, x: width / 2 - 85, y: height / 2 - 225 }),
  });
  addLabel(guide.btn_clear, 'label', 'Clear account', 24, { color: CREAM });
  return root;
}

export function defineHudPrefabs(): void {
  definePrefab('prefab/ui/GuideUI', [GUIDE], buildGuide);
  definePrefab('prefab/ui/GameUI', [], () => {
    const root = new Node();
    root.getOrAdd(GameUI);
    return root;
  });
}
