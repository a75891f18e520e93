/** `?hazard=1`: everything that bosses throw, each on its button. The hero stands in the middle; drag it into them. */
import { laserBounds } from '../src/battle/boss/hazards/lasers';
import { GValue } from '../src/common/GValue';
import { Button, engine, Label, Node, Stroke, type Vec2 } from '../src/engine';
import { drawBoxes } from './shared/boxes';
import { openGame } from './shared/game';

export default async function open(options: URLSearchParams): Promise<void> {
  const world = await openGame(options);
  const { addEntitySys: sys } = world;
  world.homeUINode.active = false;
  if (options.get('boxes')) drawBoxes();
  const { x, y } = GValue.ViewCenter;
  const ground = (point: Vec2) => sys.enemyNode.toLocal(point);
  const boss = new Node('boss');
  Object.assign(boss, ground({ x, y: y + 350 }));
  sys.enemyNode.add(boss);
  // lasers leave an arm upwards
  const arm = new Node('arm');
  arm.rotation = 180;
  boss.add(arm);

  const hazards: Record<string, () => void> = {
    'fire line': () => void sys.addFireLine(boss, { x: 0, y: 0 }, 20, 1, 1, 2, 1),
    'fire line 2': () => void sys.addFireLine(boss, { x: 0, y: 0 }, -20, 1, 1, 2, 2),
    crack: () => sys.addGroundflaw({ x, y: y + 250 }, 0, 2),
    'ice stab': () => sys.addIceStab('1', { x: x + 120, y }, 1, 1, 1),
    missile: () => sys.addScorpionMissile('1', { x: x - 120, y }, 1, 1, 0.5),
    laser: () => sys.addCommonLaster(arm, { x: 0, y: 0 }, 1, 2, Math.PI, 900),
    'bouncing laser': () =>
      sys.addBounceLaster([], ground({ x, y: 1200 }), 1, 1, { x: -0.7, y: -1 }, ...laserBounds(sys.enemyNode)),
  };
  Object.entries(hazards).forEach(([name, run], i) => {
    const button = new Node(name);
    Object.assign(button, { x: x + (i % 2 ? 125 : -125), y: 230 - Math.floor(i / 2) * 60, width: 240, height: 54 });
    engine.scenes.root.add(button, 10);
    button.getOrAdd(Button).onClick(run, button);
    Object.assign(button.getOrAdd(Label), { text: name, fontSize: 28 });
    const frame = new Node('frame');
    const corners = [[-1, -1], [1, -1], [1, 1], [-1, 1], [-1, -1]] as const; // biome-ignore format: one line
    Object.assign(frame.getOrAdd(Stroke), { width: 2, points: corners.map(([a, b]) => ({ x: a * 118, y: b * 25 })) });
    button.add(frame);
  });
}
