/** Images and texts of the loading screen. The screen opens at once; its images appear when they are loaded. */
import { AtlasImages, addLabel, CREAM, INK } from '../common/widgets/parts';
import { engine, type Label, type Node } from '../engine';

export const loadingImages = new AtlasImages('images/loading/package_loading', [
  'bg',
  'pro0',
  'pro1',
  'hero',
  'shadow',
]);

export function addText(parent: Node, name: string, text: string, size: number, y = 0): Label {
  const label = addLabel(parent, name, text, size, { y, color: CREAM });
  label.outline = { width: 4, color: INK };
  return label;
}

export function showImagesWhenLoaded(nodes: Record<(typeof loadingImages.names)[number], Node>): void {
  engine.assets.load('atlas', loadingImages.need.path, (error) => {
    if (!nodes.bg.isValid) return;
    if (error) return showImagesWhenLoaded(nodes);
    for (const [name, node] of Object.entries(nodes)) loadingImages.setImage(node, name as keyof typeof nodes);
  });
}
