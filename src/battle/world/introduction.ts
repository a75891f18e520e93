/** While a boss is introduced nobody can act: hero and allies walk to their places, and all wait for a tap on its card.
 *  The encounter introduces its first boss so; a boss may do it again when it takes another shape. */
import { GValue } from '../../common/GValue';
import type { ConfigMapBossData } from '../../config/records/bosses';
import { act, type Vec2 } from '../../engine';
import { CollisionEventManager } from '../contact/CollisionEventManager';
import type { CEntityWorld } from './CEntityWorld';

/** Seconds of the walk. */
const WALK = 0.8;
/** An ally's middle keeps this from the view's edges. */
const EDGE = 45;

/** The rows are made for the widest phones. */
function inView({ x, y }: Vec2): Vec2 {
  const { width, height } = GValue.Size_View;
  const held = (value: number, size: number) => Math.min(Math.max(value, EDGE), size - EDGE);
  return { x: held(x, width), y: held(y, height) };
}

export function holdFight(world: CEntityWorld): void {
  world.introduces = true;
  world.bossTimeAble = false;
  world.shieldNode.active = true;
  world.player.touchAble = false;
  world.setTouching(true);
  world.touchAvaliable = false;
  CollisionEventManager.setCollisionAble(false);
}

/** To the places that the encounter's row names. */
export function walkToPlaces(world: CEntityWorld, row: ConfigMapBossData, arrived: () => void = () => {}): void {
  const { friend, friend2, friend3, friend4 } = row;
  world.allies.forEach((kind, i) => {
    const place = inView([friend, friend2, friend3, friend4][i]!);
    for (const ally of kind.values()) {
      ally.setStopMove(true);
      const to = ally.node.parent!.toLocal(place);
      ally.node.run(act.moveTo(WALK, to.x, to.y));
    }
  });
  const { x, y } = row.player;
  world.player.node.run(act.moveTo(WALK, x, y), arrived);
}

/** The card was closed. */
export function resumeFight(world: CEntityWorld): void {
  world.introduces = false;
  world.shieldNode.active = false;
  world.player.touchAble = true;
  world.player.touching = true;
  world.waves.release();
  world.setTouching(true);
  world.touchAvaliable = true;
  CollisionEventManager.setCollisionAble(true);
  world.bossTimeAble = true;
  for (const kind of world.allies) for (const ally of kind.values()) ally.setStopMove(false);
}
