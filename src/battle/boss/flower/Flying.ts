/** What a flower shoots: leaves, which fly straight on, and seeds, which land. */
import { E_CTag } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../../engine';
import { addCollider, circle } from '../../contact/addCollider';
import { distance } from '../../motion/headings';

interface Flight {
  node: Node;
  velocity: Vec2;
  /** Where a seed lands; a leaf has no goal. */
  goal?: Vec2;
}

const LEAF_RADIUS = 47;
const SEED_RADIUS = 30;

export class Flying {
  private flights: Flight[] = [];

  /** The images' names end with `imageNumber`. `onSeedLanded` gets a point in the coordinates of `seedLayer`. */
  constructor(
    private readonly seedLayer: Node,
    private readonly leafLayer: Node,
    private readonly imageNumber: number,
    private readonly onSeedLanded: (at: Vec2) => void,
  ) {}

  /** `rotation`: degrees clockwise from down, because the leaf in the image points down. */
  addLeaf(from: Vec2, velocity: Vec2, rotation: number, scale: number): void {
    const leaf = this.add(this.leafLayer, 'leaf', from, LEAF_RADIUS);
    Object.assign(leaf, { rotation, scaleX: scale, scaleY: scale });
    this.flights.push({ node: leaf, velocity });
  }
  addSeed(from: Vec2, velocity: Vec2, goal: Vec2): void {
    const seed = this.add(this.seedLayer, 'seed', from, SEED_RADIUS);
    seed.run(act.forever(act.rotateBy(0.6, 360)));
    this.flights.push({ node: seed, velocity, goal });
  }
  private add(layer: Node, name: string, { x, y }: Vec2, radius: number): Node {
    const node = addImage(layer, `${name}${this.imageNumber}`, { name, x, y }, GValue.Atlas_Flower!);
    addCollider(node, 'otherKnife', circle(radius), E_CTag.Enemy_FireLine);
    return node;
  }

  step(dt: number): void {
    const ended = new Set(this.flights.filter((flight) => this.fly(flight, dt)));
    this.flights = this.flights.filter((flight) => !ended.has(flight));
    for (const { node, goal } of ended) {
      node.destroy();
      if (goal) this.onSeedLanded(goal);
    }
  }

  /** Returns whether the flight is over. */
  private fly({ node, velocity, goal }: Flight, dt: number): boolean {
    const next = { x: node.x + velocity.x * dt, y: node.y + velocity.y * dt };
    if (goal && distance(node, goal) <= distance(next, goal)) return true;
    Object.assign(node, next);
    return !goal && this.isOutside(node);
  }
  private isOutside(leaf: Node): boolean {
    const { x, y } = leaf.toWorld();
    const { width, height } = GValue.Size_View;
    const size = 2 * LEAF_RADIUS * leaf.scaleX;
    return x < -size || y < -size || x > width + size || y > height + size;
  }

  clearLeaves(): void {
    for (const { node, goal } of this.flights) if (!goal) node.destroy();
    this.flights = this.flights.filter(({ goal }) => goal);
  }
}

/** The vector of this length that points from `from` to `to`; straight down if they are the same point. */
export function vectorToward(from: Vec2, to: Vec2, length: number): Vec2 {
  const far = distance(from, to);
  if (far === 0) return { x: 0, y: -length };
  return { x: ((to.x - from.x) * length) / far, y: ((to.y - from.y) * length) / far };
}
