/** What somebody sees who looks at the screen: bodies with their outlines, and the cards that lie over the game. */
import { Collider, type Node, type Vec2 } from '../../src/engine';
import { Body } from '../../src/engine/collision/body';
import type { Finger } from './Finger';

/** What the player needs of the phone while it only looks and drags. */
export type Watch = Pick<Finger, 'engine' | 'seconds'>;

export type Kind = 'foe' | 'wall' | 'loot' | 'cage';
export interface Thing {
  kind: Kind;
  body: Body;
  /** View units a second, from two looks. */
  velocity: Vec2;
}
export interface Sight {
  things: Thing[];
  /** Cards that want an answer, the topmost last. */
  cards: Node[];
  /** Number of nodes, seen or not; the parts of what is switched off are left out. */
  nodes: number;
}

const kinds: Readonly<Record<string, Kind>> = {
  enemy: 'foe',
  otherKnife: 'foe',
  wall: 'wall',
  block: 'wall',
  landKnife: 'loot',
  prop: 'loot',
  cage: 'cage',
};
const isCard = ({ name }: Node) => name.startsWith('Panel') || name === 'bossTips' || name === 'GuideUI';

/** Faster things have jumped: they were somewhere else, or another one has taken their place. */
const FASTEST = 1500;

export class Eyes {
  private last = new Map<Collider, Vec2>();
  private lastLook = 0;

  constructor(private readonly phone: Watch) {}

  look(): Sight {
    const { engine, seconds } = this.phone;
    const sight: Sight = { things: [], cards: [], nodes: 0 };
    const places = new Map<Collider, Vec2>();
    const passed = seconds - this.lastLook;
    const see = (node: Node) => {
      sight.nodes++;
      if (!node.active) return;
      if (isCard(node)) sight.cards.push(node);
      const kind = kinds[node.group];
      const collider = node.get(Collider);
      // a hazard with tag 0 is out, or not there yet
      if (kind && collider?.enabled && !(node.group === 'otherKnife' && collider.tag === 0)) {
        const body = new Body(collider);
        if (body.place() && this.isOnScreen(body)) {
          const last = this.last.get(collider);
          const velocity = last ? { x: (body.x - last.x) / passed, y: (body.y - last.y) / passed } : { x: 0, y: 0 };
          if (Math.hypot(velocity.x, velocity.y) > FASTEST) Object.assign(velocity, { x: 0, y: 0 });
          places.set(collider, { x: body.x, y: body.y });
          sight.things.push({ kind, body, velocity });
        }
      }
      for (const child of node.children) see(child);
    };
    see(engine.scenes.root);
    this.last = places;
    this.lastLook = seconds;
    return sight;
  }

  private isOnScreen({ x, y, extentX, extentY }: Body): boolean {
    const { width, height } = this.phone.engine.view;
    return x + extentX > 0 && x - extentX < width && y + extentY > 0 && y - extentY < height;
  }
}

/** How far a point will be from the thing's outline after so many seconds; negative inside a round one, 0 in a box. */
export function gap({ body, velocity }: Thing, point: Vec2, seconds = 0): number {
  const x = point.x - body.x - velocity.x * seconds;
  const y = point.y - body.y - velocity.y * seconds;
  if (body.radius > 0) return Math.hypot(x, y) - body.radius;
  const { ux, uy, vx, vy } = body;
  const area = ux * vy - uy * vx;
  const hold = (share: number) => Math.max(-1, Math.min(1, share));
  const s = hold((x * vy - y * vx) / area);
  const t = hold((ux * y - uy * x) / area);
  return Math.hypot(x - s * ux - t * vx, y - s * uy - t * vy);
}

/** Whether somebody who looks finds the node: it and all it lies in are there and hardly let anything through. */
export function isVisible(node: Node | null | undefined): node is Node {
  let opacity = 1;
  for (let one: Node | null | undefined = node; one; one = one.parent) {
    if (!one.active) return false;
    opacity *= one.opacity / 255;
  }
  return node?.inScene === true && opacity > 0.9;
}

/** The first node below with one of the names, in the order of the names, that can be seen. */
export function find(root: Node, ...names: string[]): Node | null {
  for (const name of names) {
    const found = below(root, name);
    if (found) return found;
  }
  return null;
}
function below(root: Node, name: string): Node | null {
  for (const child of root.children) {
    if (!child.active) continue;
    const found = child.name === name && isVisible(child) ? child : below(child, name);
    if (found) return found;
  }
  return null;
}
