/** An empty screen for sandbox pages, and functions that put nodes and texts on it. */
import { addLabel, addNode } from '../../src/common/widgets/parts';
import { createEngine, engine, type Label, memoryStorage, type Node, Sprite } from '../../src/engine';
import { paintImage } from './draw';

/**
 * Await this before calling `addNodeAt` or `addText`, which both need the engine created here.
 */
export async function openPage(): Promise<void> {
  const { view, scenes } = createEngine({ groups: ['default'], pairs: [] });
  engine.storage = memoryStorage();

  const ground = addNodeAt('ground', view.width / 2, view.height / 2);
  ground.getOrAdd(Sprite).frame = await paintImage('ground', 8, 8, (pen) => {
    pen.fillStyle = '#5a4f86';
    pen.fillRect(0, 0, 8, 8);
  });
  ground.getOrAdd(Sprite).sizeMode = 'fixed';
  Object.assign(ground, { width: view.width, height: view.height });
  // The ground is in the root already; adding it with a z of -1 puts it behind the page's content.
  scenes.root.add(ground, { z: -1 });
}

/**
 * The default parent is looked up at each call, so it belongs to the engine that is current then.
 */
export const addNodeAt = (name: string, x: number, y: number, parent = engine.scenes.root): Node =>
  addNode(parent, name, { x, y });

export function addText(text: string, x: number, y: number): Label {
  return addLabel(engine.scenes.root, text, text, 30, { x, y });
}
