/** Draws what touches: the outline of every collider, in the colour of its group. */
import type { Group } from '../../src/config/collision';
import { Collider, type Color, Component, engine, Node, Stroke, type Vec2 } from '../../src/engine';

/**
 * Also the colour for groups that have no entry in `colors`.
 */
const red = { r: 255, g: 80, b: 80 };
const colors: Partial<Record<Group, Color>> = {
  hero: { r: 255, g: 255, b: 255 },
  knife: { r: 120, g: 220, b: 255 },
  enemy: { r: 255, g: 170, b: 60 },
  wall: { r: 140, g: 255, b: 140 },
  block: { r: 140, g: 255, b: 140 },
  otherKnife: red,
};

/**
 * Returns a closed line around the shape's offset. A box repeats its first corner: 60 × 40 runs
 * through ±30 and ±20. A circle takes 25 points in steps of 15°, so the last meets the first.
 */
function outline({ shape }: Collider): Vec2[] {
  const { x, y } = shape.offset;
  const corners =
    shape.kind === 'box'
      ? [[-1, -1], [1, -1], [1, 1], [-1, 1], [-1, -1]].map(([a, b]) => [(a! * shape.width) / 2, (b! * shape.height) / 2]) // biome-ignore format: one line
      : Array.from({ length: 25 }, (_, i) => [
          shape.radius * Math.cos((i * Math.PI) / 12),
          shape.radius * Math.sin((i * Math.PI) / 12),
        ]);
  return corners.map(([a, b]) => ({ x: x + a!, y: y + b! }));
}

class Boxes extends Component {
  private readonly drawn = new Map<Collider, { line: Stroke; shape: Collider['shape'] | null }>();

  override update(): void {
    for (const collider of engine.scenes.root.getAllBelow(Collider)) {
      let box = this.drawn.get(collider);
      if (!box) {
        const node = new Node('box');
        // As a child of the collider's node, the outline moves, turns and scales with it.
        collider.node.add(node, 9999);
        const line = node.getOrAdd(Stroke);
        line.width = 2;
        box = { line, shape: null };
        this.drawn.set(collider, box);
      }
      // Compares the shape object itself, so points are computed only when a collider gets another
      // shape object; the initial `null` forces the first drawing.
      if (box.shape !== collider.shape) box.line.points = outline(collider);
      box.shape = collider.shape;
      // Group and `enabled` can change at any time, so both are read anew in each update.
      box.line.color = colors[collider.node.group as Group] ?? red;
      box.line.node.active = collider.enabled;
    }
  }
}

export function drawBoxes(): void {
  const node = new Node('boxes');
  engine.scenes.root.add(node);
  node.getOrAdd(Boxes);
}
