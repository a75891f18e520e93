/** Previews of the hero and of allies with turning knives, for popups. The knives have colliders, as in a battle:
 *  `disableCollisions` keeps them from hitting the enemies behind the popup. */
import type { EntityPlayerDeputyFollow } from '../../battle/deputy/EntityPlayerDeputyFollow';
import type { CEntityKnife } from '../../battle/knife/CEntityKnife';
import { actInFrames } from '../../common/beats';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { WeaponCount } from '../../common/rings';
import { EntityTag } from '../../common/Types';
import { addImage, addNode, setLook } from '../../common/widgets/parts';
import type {
  ConfigFriend4Data,
  ConfigFriendData,
  ConfigPropertyArmsMainData,
  ConfigPropertyArmsSubData,
} from '../../config/records/upgrades';
import { act, Collider, Node } from '../../engine';
import { TData } from '../../save/TData';

/** Creates a ring of knives, also for allies in a battle. Each knife hangs on its own rotated node, a "spoke". */
export function createKnifeCircle(count: number, radius: number, skin: string): { node: Node; knives: CEntityKnife[] } {
  const node = new Node('ring');
  const knives = GValue.EntityWorld.addEntitySys.AddKnife(count, EntityTag.Friend);
  for (const [i, knife] of knives.entries()) {
    addNode(node, 'spoke', { rotation: (i * 360) / count }).add(knife.node);
    Object.assign(knife.node, { x: 0, y: radius, rotation: 0 });
    knife.changeSkin(skin);
  }
  return { node, knives };
}

interface TurningRing {
  count: number;
  radius: number;
  skin: string;
  degreesPerSecond: number;
  mirrored?: boolean;
}

function createTurningRing({ count, radius, skin, degreesPerSecond, mirrored = false }: TurningRing): Node {
  const { node, knives } = createKnifeCircle(count, radius, skin);
  if (mirrored) for (const knife of knives) knife.node.scaleX = -1;
  node.run(act.forever(act.rotateBy(1, degreesPerSecond)));
  return node;
}

function disableCollisions(show: Node): Node {
  for (const { node } of show.getAllInSubtree(Collider)) node.group = 'default';
  return show;
}

/** Preview of the hero with second weapon and knives, but no side ring. `deputy` only selects the hero's image. */
export function createPlayerShow(main: ConfigPropertyArmsMainData, deputy?: ConfigPropertyArmsSubData | null): Node {
  const show = new Node('playerShow');
  const secondWeapon = GValue.EntityWorld.addEntitySys.poolMgr.getPlayerDWFollow()!;
  show.add(secondWeapon);
  (secondWeapon.get('EntityPlayerDeputyFollow') as EntityPlayerDeputyFollow | null)?.init();
  secondWeapon.run(act.forever(act.rotateBy(1, -360)));

  const hasEdge = TData.hasEdgeKnife();
  // the knives look different if there is an edge ring
  const skin = `${hasEdge ? 'kd' : 'k'}${main.imageId}`;
  const ring = { count: WeaponCount, skin };
  show.add(createTurningRing({ ...ring, radius: 150, degreesPerSecond: 360 }));
  if (hasEdge) show.add(createTurningRing({ ...ring, radius: 170, degreesPerSecond: -360, mirrored: true }));

  const heroImage = `h${deputy?.fun ?? 0}`;
  addImage(show, heroImage);
  return disableCollisions(show);
}

export function createFriendShow(ally: ConfigFriendData, { pulse }: { pulse: boolean }): Node {
  const show = new Node('friendShow');
  addAllyPreview(show, ally, { body: 'f1', knife: 'fk1', degreesPerSecond: ally.speedRotate, pulse });
  return disableCollisions(show);
}

/** Preview of an ally of kind 4. Two bullets fly out of it again and again. */
export function createFriend4Show(ally: ConfigFriend4Data, { pulse }: { pulse: boolean }): Node {
  const { fadeTo, moveBy } = actInFrames;
  const show = setLook(new Node('friend4Show'), { scale: 1.1 });
  for (const side of [1, -1]) {
    const look = { scale: 0.8, rotation: side > 0 ? 80 : 260 };
    const bullet = addImage(show, 'friend4_bullet', look, GValue.Atlas_Enemy);
    addImage(bullet, 'friend4_bullet_tail', { y: -38 }, GValue.Atlas_Enemy);

    const start = act.set({ x: 0, y: 30 * side, opacity: 0 });
    const appear = act.together(fadeTo(10, 255), moveBy(10, 93 * side, 16 * side));
    const disappear = act.together(fadeTo(6, 0), moveBy(6, 138 * side, 23.7 * side));
    bullet.run(act.forever(start, appear, disappear));
  }

  addAllyPreview(show, ally, { body: 'f4', knife: 'fk4', degreesPerSecond: 300, pulse });
  return disableCollisions(show);
}

/** Adds two equal knife rings and the ally's body. With `pulse`, the body pulses, and one ring spreads and fades. */
function addAllyPreview(
  show: Node,
  { knifeCount: count, knifeRadius: radius }: { knifeCount: number; knifeRadius: number },
  { body, knife, degreesPerSecond, pulse }: { body: string; knife: string; degreesPerSecond: number; pulse: boolean },
) {
  const createRing = () => createTurningRing({ count, radius, skin: knife, degreesPerSecond });
  const spreadingRing = createRing();
  const steadyRing = createRing();
  show.add(spreadingRing);
  show.add(steadyRing);
  const bodyNode = addImage(show, body);
  if (!pulse) return;

  const beat = act.sequence(act.scaleTo(4 * frameTime, 1.1), act.scaleTo(7 * frameTime, 1), act.wait(2 * frameTime));
  const spread = () =>
    spreadingRing.run(
      act.set({ scaleX: 1, scaleY: 1, opacity: 255 }),
      act.together(act.scaleTo(10 * frameTime, 1.5), act.fadeTo(10 * frameTime, 0)),
    );
  bodyNode.run(act.forever(beat, spread, beat, beat));
}
