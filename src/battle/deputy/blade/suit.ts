/** Suit parts that each blade of the second weapon Mecha carries. They unfold when the blades form a suit. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Look, type Node } from '../../../engine';
import type { EntityDWKnife } from '../EntityDWKnife';
import { colliderSize } from './looks';

interface Part extends Partial<Look> {
  name: string;
  frame: string;
}

const PACKED_SCALE = 0.84;
/** Length of a blade's collider while the blade is part of the hero's suit. */
const SUIT_LENGTH = 100;
const packedSize = { scaleX: PACKED_SCALE, scaleY: PACKED_SCALE };
const mirrored = { scaleX: -1 };

/** Images behind the blade's own image. Unlike `suitParts`, they are always visible. */
const bodyParts: readonly Part[] = [
  { name: 'bg', frame: 'dw10_0', y: 5, ...packedSize },
  { name: 'hand', frame: 'dw10_1', y: -40, ...packedSize },
];
const suitParts: readonly Part[] = [
  { name: 'n1', frame: 'dw10_2', x: 1, y: 45, anchorX: 1 },
  { name: 'n2', frame: 'dw10_2', x: -1, y: 45, anchorX: 1, ...mirrored },
  { name: 'n3', frame: 'dw10_3', x: -10, y: 42 },
  { name: 'n4', frame: 'dw10_3', x: 10, y: 42, ...mirrored },
  { name: 'n5', frame: 'dw10_4', x: -19, rotation: 1 },
  { name: 'n6', frame: 'dw10_4', x: 19, rotation: -1, ...mirrored },
];
const flash: Part = { name: 'white', frame: 'dw10_w', y: -14, scaleX: 1.2, scaleY: 1.2, z: 3, opacity: 0 };

export function addSuitParts({ node }: EntityDWKnife): void {
  const add = (parent: Node, { frame, ...look }: Part) => addImage(parent, frame, look);
  for (const part of bodyParts) add(node, part);

  const suitNode = addNode(node, 'skill', { opacity: 0, z: 2 });
  for (const part of suitParts) add(suitNode, part);

  add(node, flash);
}

/** How each suit part unfolds: it starts with `startLook`, its x moved by `startAside`, and moves after `wait` s. */
const unfolding: Readonly<Record<string, { wait: number; startLook: Partial<Look>; startAside?: number }>> = {
  n1: { wait: 3 * frameTime, startLook: { scaleX: 0, scaleY: 0, rotation: -90 } },
  n2: { wait: 3 * frameTime, startLook: { scaleX: 0, scaleY: 0, rotation: 90 } },
  n3: { wait: frameTime, startLook: { opacity: 0 }, startAside: -5 },
  n4: { wait: frameTime, startLook: { opacity: 0 }, startAside: 5 },
  n5: { wait: 0, startLook: {}, startAside: 3 },
  n6: { wait: 0, startLook: {}, startAside: 3 },
};

export function unfoldSuit(blade: Node): void {
  blade.scaleX = blade.scaleY = 1;
  const suitNode = blade.child('skill');
  if (!suitNode) return;
  suitNode.opacity = 255;

  for (const { name, x = 0, y = 0, scaleX = 1, rotation = 0 } of suitParts) {
    const part = suitNode.child(name);
    if (!part) continue;

    const { wait, startLook, startAside = 0 } = unfolding[name]!;
    part.stop();
    Object.assign(part, { x: x + startAside, y }, startLook);

    const moveToFinalLook = act.together(
      act.moveTo(2 * frameTime, x, y),
      act.scaleTo(2 * frameTime, scaleX, 1),
      act.rotateTo(2 * frameTime, rotation),
    );
    part.run(act.wait(wait), act.set({ opacity: 255 }), moveToFinalLook);
  }
}

export function packSuitWithFlash(blade: EntityDWKnife, onPacked: () => void): void {
  blade.node.scaleX = blade.node.scaleY = 1;
  const white = blade.node.child('white');
  if (!white) return;

  const pack = () => {
    packParts(blade);
    onPacked();
  };
  white.stop();
  white.run(act.fadeTo(4 * frameTime, 255), pack, act.fadeTo(frameTime, 0));
}

/** Hides the suit parts, and gives the collider, `bodyParts` and the blade's own image their size on the ring. */
function packParts(blade: EntityDWKnife): void {
  const { node } = blade;
  const image = blade.spr_knife.node;
  Object.assign(node.child('skill') ?? {}, { opacity: 0 });
  blade.resizeCollider(colliderSize.width);
  image.stop();
  Object.assign(image, { x: 0, y: 0 }, packedSize);
  for (const { name, frame: _, ...look } of bodyParts) Object.assign(node.child(name) ?? {}, look);
}
export function packSuitAtOnce(blade: EntityDWKnife): void {
  const white = blade.node.child('white');
  white?.stop();
  if (white) white.opacity = 0;
  packParts(blade);
}

/** Enlarges a blade's collider, `bodyParts` and own image, because the blade becomes a part of the hero's suit. */
export function enlargeForSuit(blade: EntityDWKnife): void {
  const { node, spr_knife } = blade;
  const grown = { scaleX: 1, scaleY: 1 };
  Object.assign(spr_knife.node, grown, { y: 15 });
  Object.assign(node.child('bg') ?? {}, grown, { y: 22 });
  Object.assign(node.child('hand') ?? {}, grown, { y: -40 });
  blade.resizeCollider(SUIT_LENGTH);
}
