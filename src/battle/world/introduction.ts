/** The introduction of a boss: hero and allies move to fixed positions, and stay there until `resumeFight` is called.
 *  Used for the first boss of a fight whose row has `pause`, and when the eggs of a siamese boss hatch. */
import { GValue } from '../../common/GValue';
import type { ConfigMapBossData } from '../../config/records/bosses';
import { act, type Vec2 } from '../../engine';
import { CollisionEventManager } from '../contact/CollisionEventManager';
import type { CEntityWorld } from './CEntityWorld';

const WALK_SECONDS = 0.8;
/** The positions to which allies move are at least this far inside the view. */
const EDGE_DISTANCE = 45;

function clampToView({ x, y }: Vec2): Vec2 {
  const { width, height } = GValue.Size_View;
  const limit = (value: number, size: number) => Math.min(Math.max(value, EDGE_DISTANCE), size - EDGE_DISTANCE);
  return { x: limit(x, width), y: limit(y, height) };
}

/** Stops the hero, the countdown to later bosses, and all collisions, until `resumeFight` is called. */
export function pauseFight(world: CEntityWorld): void {
  world.isIntroducingBoss = true;
  const touchBlocker = world.shieldNode;
  touchBlocker.active = true;
  world.player.touchAble = false;

  world.setTouching(true); // ends slow motion
  world.touchAvaliable = false; // from now on, `setTouching` does nothing, so the speed stays normal
  CollisionEventManager.setCollisionAble(false);
}

/** Moves the hero to its position in `row`, and the allies as close to theirs as `clampToView` allows. */
export function moveHeroAndAllies(world: CEntityWorld, row: ConfigMapBossData, arrived: () => void = () => {}): void {
  const allyPositions = [row.friend, row.friend2, row.friend3, row.friend4];
  world.allies.forEach((kind, i) => {
    const positionInView = clampToView(allyPositions[i]!);
    for (const ally of kind.values()) {
      ally.setStopMove(true);
      const goal = ally.node.parent!.toLocal(positionInView);
      ally.node.run(act.moveTo(WALK_SECONDS, goal.x, goal.y));
    }
  });

  const { x, y } = row.player;
  world.player.node.run(act.moveTo(WALK_SECONDS, x, y), arrived);
}

/** Ends what `pauseFight` has begun, and lets the allies move again. */
export function resumeFight(world: CEntityWorld): void {
  world.isIntroducingBoss = false;
  const touchBlocker = world.shieldNode;
  touchBlocker.active = false;
  world.player.touchAble = true; // the player can drag the hero again
  world.waves.endAnnouncement(); // the enemies that come with the boss have waited for this

  // slow motion is possible again, but doesn't begin before a finger is lifted
  world.touchAvaliable = true;
  world.player.touching = true;
  CollisionEventManager.setCollisionAble(true);
  for (const kind of world.allies) for (const ally of kind.values()) ally.setStopMove(false);
}
