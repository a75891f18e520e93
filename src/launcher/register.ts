import { addNode } from '../common/widgets/parts';
import { defineScene, engine, Node, registerComponent } from '../engine';
import { Launcher } from './Launcher';

export function registerLauncher(): void {
  registerComponent('Launcher', Launcher);
  defineScene('Launcher', [], () => {
    const { width, height } = engine.view;
    const scene = new Node('Launcher');
    const canvas = addNode(scene, 'Canvas', { x: width / 2, y: height / 2, width, height });
    addNode(canvas, 'Launcher', { width, height }).getOrAdd(Launcher);
    return scene;
  });
}
