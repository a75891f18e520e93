/** An empty stage for a sandbox page, and words on it. */
import { createEngine, type EngineOptions, engine, Label, memoryStorage, Node, Sprite } from '../../src/engine';
import { draw } from './draw';

export async function openPage(groups: Partial<Pick<EngineOptions, 'groups' | 'pairs'>> = {}): Promise<void> {
  const { view, scenes } = createEngine({ groups: ['default'], pairs: [], ...groups });
  engine.storage = memoryStorage();
  const ground = put('ground', view.width / 2, view.height / 2);
  ground.getOrAdd(Sprite).frame = await draw('ground', 8, 8, (pen) => {
    pen.fillStyle = '#5a4f86';
    pen.fillRect(0, 0, 8, 8);
  });
  ground.getOrAdd(Sprite).sizeMode = 'fixed';
  Object.assign(ground, { width: view.width, height: view.height });
  scenes.root.add(ground, -1);
}

export function put(name: string, x: number, y: number, parent = engine.scenes.root): Node {
  const node = new Node(name);
  Object.assign(node, { x, y });
  parent.add(node);
  return node;
}

export function write(text: string, x: number, y: number): Label {
  const label = put(text, x, y).getOrAdd(Label);
  label.fontSize = 30;
  label.text = text;
  return label;
}
