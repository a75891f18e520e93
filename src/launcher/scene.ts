/** The scene "Launcher". It waits for no file, so that it opens at once; its pictures come a moment later. */
import { addLabel, CREAM, group, INK, Pictures } from '../common/widgets/parts';
import { defineScene, engine, type Label, Node, Sprite } from '../engine';
import { REST } from './hop';
import { Launcher } from './Launcher';

const loading = new Pictures('images/loading/package_loading', ['bg', 'pro0', 'pro1', 'hero', 'shadow']);

export function defineLauncher(): void {
  defineScene('Launcher', [], build);
}

function addText(parent: Node, name: string, text: string, size: number, y = 0): Label {
  const label = addLabel(parent, name, text, size, { y, color: CREAM });
  label.outline = { width: 4, color: INK };
  return label;
}

function build(): Node {
  const { width, height } = engine.view;
  const scene = new Node('Launcher');
  const canvas = group(scene, 'Canvas', { x: width / 2, y: height / 2, width, height });
  const root = group(canvas, 'Launcher', { width, height });

  const bg = loading.stretch(root, 'bg', { width: 2000, height: 2000 });
  const data = group(root, 'data');
  const view = group(root, 'scene', { active: false });
  const launcher = root.getOrAdd(Launcher);
  launcher.node_data = data;
  launcher.label_data = addText(data, 'label_tip', '资源载入0%', 30);

  launcher.node_scene = view;
  launcher.label_load = addText(view, 'label_load', '0%', 22, -448);
  const pro0 = loading.add(view, 'pro0', { y: -470 });
  const pro1 = loading.add(view, 'pro1', { y: -470 });
  launcher.spr_pro = pro1.getOrAdd(Sprite);
  launcher.spr_pro.draw = 'filled';
  launcher.spr_pro.fill.range = 0;
  const shadow = loading.add(view, 'shadow');
  const hero = loading.add(view, 'hero', REST);
  launcher.node_shadow = shadow;
  launcher.node_hero = hero;
  launcher.node_tip = addText(view, 'label_tip', 'Loading', 18, -500).node;

  showPictures({ bg, pro0, pro1, shadow, hero });
  return scene;
}

function showPictures(nodes: Record<(typeof loading.names)[number], Node>): void {
  engine.assets.load('atlas', loading.need.path, (error) => {
    if (!nodes.bg.isValid) return;
    if (error) return showPictures(nodes);
    for (const [name, node] of Object.entries(nodes)) loading.show(node, name as keyof typeof nodes);
  });
}
