/** The allies that the player owns for good stand beside the hero at home, and fly off when a stage starts. */
import { actionFrameTime as frameTime } from '../common/clock';
import { addImage, addNode, setLook } from '../common/widgets/parts';
import { act, type Node, Skeleton } from '../engine';
import { GFunc } from '../services/GFunc';

const kinds = {
  2: { x: -150, isOwned: GFunc.isHaveFriend2, moveToBattle: GFunc.changeFriend2ParentToMap },
  3: { x: 150, isOwned: GFunc.isHaveFriend3, moveToBattle: GFunc.changeFriend3ParentToMap },
} as const;
export type Companion = keyof typeof kinds;

/** An ally that the player does not own is created invisible, because a daily reward may still bring it. */
export function createCompanion(parent: Node, kind: Companion): Node {
  const node = addNode(parent, `friend${kind}`, { x: kinds[kind].x, y: -200, z: -1 });
  GFunc.adjustScreen(node);

  addImage(node, `friend${kind}_role_s`, { name: 'shadow', x: 15, y: -15 });
  addImage(node, 'ft1', { name: 'tail', anchorY: 1, opacity: 0 });
  GFunc.create_skel(addNode(node, 'head'), `skel_friend${kind}_icon`, 'fly', { loop: true });

  showOrHideCompanion(node, kind);
  return node;
}

export function showOrHideCompanion(node: Node | null, kind: Companion): void {
  if (node) node.opacity = kinds[kind].isOwned() ? 255 : 0;
}

/** Moves the ally to the battle, because the home screen closes, and lets it fly off: the stage has its own allies. */
export function flyOffAndDestroy(node: Node | null, kind: Companion): void {
  if (!node) return;
  kinds[kind].moveToBattle(node);
  // the node's new parent in the battle is already scaled to the screen
  setLook(node, { scale: 1 });

  node.run(
    act.wait(20 * frameTime),
    () => {
      node.child('tail')!.opacity = 255;
      node.child('shadow')!.opacity = 0;
      GFunc.play_skel(node.child('head')!.get(Skeleton), 'idle');
    },
    act.moveBy(10 * frameTime, 0, 1500),
    act.destroySelf,
  );
}
