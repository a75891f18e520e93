/** The turning previews of the hero and the allies that popups show. Their knives are real ones and go with the node, but
 *  they cut nobody who stands below the popup. */
import type { EntityPlayerDeputyFollow } from '../../battle/deputy/EntityPlayerDeputyFollow';
import type { CEntityKnife } from '../../battle/knife/CEntityKnife';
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

/** Knives on a circle, each on a spoke of its own. */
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

/** One that turns by itself. */
function ring(count: number, radius: number, skin: string, degreesPerSecond: number, mirrored = false): Node {
  const { node, knives } = createKnifeCircle(count, radius, skin);
  if (mirrored) for (const knife of knives) knife.node.scaleX = -1;
  node.run(act.forever(act.rotateBy(1, degreesPerSecond)));
  return node;
}

function disarm(show: Node): Node {
  for (const { node } of show.getAllInSubtree(Collider)) node.group = 'default';
  return show;
}

/** The hero with its knives and the deputy weapon that it wears. */
export function createPlayerShow(main: ConfigPropertyArmsMainData, deputy: ConfigPropertyArmsSubData | null): Node {
  const show = new Node('playerShow');
  const blades = GValue.EntityWorld.addEntitySys.poolMgr.getPlayerDWFollow()!;
  show.add(blades);
  (blades.get('EntityPlayerDeputyFollow') as EntityPlayerDeputyFollow | null)?.init(null);
  blades.run(act.forever(act.rotateBy(1, -360)));

  const edge = TData.hasEdgeKnife();
  show.add(ring(WeaponCount, 150, `${edge ? 'kd' : 'k'}${main.imageId}`, 360));
  if (edge) show.add(ring(WeaponCount, 170, `kd${main.imageId}`, -360, true));
  addImage(show, `h${deputy?.fun ?? 0}`);
  return disarm(show);
}

export function createFriendShow(ally: ConfigFriendData, pulse: boolean): Node {
  const show = new Node('friendShow');
  addAlly(show, ally, 'f1', 'fk1', ally.speedRotate, pulse);
  return disarm(show);
}

export function createFriend4Show(ally: ConfigFriend4Data, pulse: boolean): Node {
  const show = setLook(new Node('friend4Show'), { scale: 1.1 });
  for (const side of [1, -1]) {
    const look = { scale: 0.8, rotation: side > 0 ? 80 : 260 };
    const bullet = addImage(show, 'friend4_bullet', look, GValue.Atlas_Enemy);
    addImage(bullet, 'friend4_bullet_tail', { y: -38 }, GValue.Atlas_Enemy);
    bullet.run(
      act.forever(
        act.set({ x: 0, y: 30 * side, opacity: 0 }),
        act.together(act.fadeTo(10 * frameTime, 255), act.moveBy(10 * frameTime, 93 * side, 16 * side)),
        act.together(act.fadeTo(6 * frameTime, 0), act.moveBy(6 * frameTime, 138 * side, 23.7 * side)),
      ),
    );
  }
  addAlly(show, ally, 'f4', 'fk4', 300, pulse);
  return disarm(show);
}

/** Two rings of which the first bursts with the pulse, and the body. */
function addAlly(
  show: Node,
  ally: { knifeCount: number; knifeRadius: number },
  body: string,
  knife: string,
  degreesPerSecond: number,
  pulse: boolean,
) {
  const [burst, steady] = [0, 1].map(() => ring(ally.knifeCount, ally.knifeRadius, knife, degreesPerSecond));
  for (const part of [burst!, steady!]) show.add(part);
  const hero = addImage(show, body);
  if (!pulse) return;
  const beat = act.sequence(act.scaleTo(4 * frameTime, 1.1), act.scaleTo(7 * frameTime, 1), act.wait(2 * frameTime));
  const spread = () =>
    burst!.run(
      act.set({ scaleX: 1, scaleY: 1, opacity: 255 }),
      act.together(act.scaleTo(10 * frameTime, 1.5), act.fadeTo(10 * frameTime, 0)),
    );
  hero.run(act.forever(beat, spread, beat, beat));
}
