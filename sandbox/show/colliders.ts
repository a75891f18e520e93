/** Tests the engine's colliders, also in mirrored and stretched parent nodes. Red images have a contact. */
import { Collider, Component, engine, type Frame, type Node, Sprite } from '../../src/engine';
import { debugOptions } from '../../src/engine/view/overlay';
import { paintBox, paintImage } from '../shared/draw';
import { addNodeAt, addText, openPage } from '../shared/page';

const white = { r: 255, g: 246, b: 228 };
const red = { r: 255, g: 95, b: 93 };
/**
 * Both nodes of a contact have a `CountContacts`, so each contact is counted twice here;
 * `showCounts` halves the numbers.
 */
const count = { touching: 0, begun: 0, ended: 0 };

class CountContacts extends Component {
  /**
   * How many contacts this node has now. It must be counted, because a node that leaves one
   * neighbour may still touch another and has to stay red.
   */
  private others = 0;
  override onContactEnter(): void {
    count.begun++;
    count.touching++;
    this.others++;
    this.node.color = red;
  }
  override onContactExit(): void {
    count.ended++;
    count.touching--;
    if (--this.others === 0) this.node.color = white;
  }
}

/** Moves and turns the node, which bounces off the edges of the view. */
class Drift extends Component {
  /**
   * Up to 150 units per second either way on each axis, and a turn of 0 to 90 per second.
   */
  private readonly speed = {
    x: engine.random() * 300 - 150,
    y: engine.random() * 300 - 150,
    turn: engine.random() * 90,
  };
  override update(dt: number): void {
    const { node, speed } = this;
    node.x += speed.x * dt;
    node.y += speed.y * dt;
    node.rotation += speed.turn * dt;

    const { width, height } = engine.view;
    // Turns back only a node that is moving outwards. Without the check of the speed, a node still
    // outside in the next tick would be reversed again and could get stuck at the edge.
    const leavesSide = (node.x < 0 && speed.x <= 0) || (node.x > width && speed.x > 0);
    const leavesTopOrBottom = (node.y < 0 && speed.y <= 0) || (node.y > height && speed.y > 0);
    if (leavesSide) speed.x = -speed.x;
    if (leavesTopOrBottom) speed.y = -speed.y;
  }
}

/**
 * The image is set first, because the collider's shape is made from the node's width and height,
 * which are read after it. A circle takes half the width as its radius, 35 for the ball.
 */
function setImageAndCollider(node: Node, group: string, frame: Frame, { isRound = false } = {}): void {
  node.group = group;
  node.getOrAdd(Sprite).frame = frame;
  const { width, height } = node;
  const offset = { x: 0, y: 0 };
  node.getOrAdd(Collider).shape = isRound
    ? { kind: 'circle', offset, radius: width / 2 }
    : { kind: 'box', offset, width, height };
  node.getOrAdd(CountContacts);
}

export default async function open(): Promise<void> {
  // Only the listed pairs of groups are meant to touch: balls meet blades and planks, while blades
  // pass through planks and each other.
  await openPage({
    groups: ['default', 'knife', 'enemy', 'wall'],
    pairs: [
      ['knife', 'enemy'],
      ['enemy', 'wall'],
    ],
  });
  debugOptions.showColliders = true;
  const [ball, blade, plank] = await Promise.all([
    paintImage('ball', 70, 70, (pen) => paintBox(pen, { width: 70, height: 70, corner: 35, colour: '#ffffff' })),
    paintImage('blade', 90, 24, (pen) => paintBox(pen, { width: 90, height: 24, corner: 10, colour: '#ffffff' })),
    paintImage('plank', 220, 40, (pen) => paintBox(pen, { width: 220, height: 40, corner: 8, colour: '#ffffff' })),
  ]);

  const { width, height } = engine.view;
  // Twelve balls and twelve blades, in turn; the planks below get no `Drift` and stay where they
  // are.
  for (let i = 0; i < 24; i++) {
    const node = addNodeAt('drifting', engine.random() * width, engine.random() * height);
    if (i % 2 === 0) setImageAndCollider(node, 'enemy', ball, { isRound: true });
    else setImageAndCollider(node, 'knife', blade);
    node.getOrAdd(Drift);
  }
  // a rotated plank becomes slanted in a stretched parent node; one of the two parents is mirrored, too
  for (const side of [-1, 1]) {
    // The side is also the sign of `scaleX`, so the left parent is the mirrored one.
    const parent = addNodeAt('room', width / 2 + side * 130, height / 2);
    Object.assign(parent, { scaleX: side * 1.2, scaleY: 0.6, rotation: 10 });
    const node = addNodeAt('plank', 0, 0, parent);
    node.rotation = 40;
    setImageAndCollider(node, 'wall', plank);
  }

  const message = addText('', width / 2, 60);
  // Schedules itself again after each run, which keeps the text up to date.
  message.after(0, function showCounts() {
    message.text = `${count.touching / 2} contacts now, ${count.begun / 2} begun, ${count.ended / 2} ended`;
    message.after(0, showCounts);
  });
}
