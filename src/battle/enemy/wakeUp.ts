/** How a gold enemy wakes up: it hops, swells, and a coin pops up beside it. The animation has 24 frames per second. */
import { EnemyAction, EnemyAnim } from '../../common/Types';
import { act } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';
import type { EnemyEvents } from './events';
import { addEnemyImage } from './pictures';

const FRAME_SECONDS = 0.0417;

export function wakeGoldEnemy(enemy: EntityEnemy): void {
  const { untilDeath, untilGone, uiNode, node } = enemy;
  const leap = (seconds: number, scale: number, x: number, y: number) =>
    act.together(act.scaleTo(seconds, scale), act.moveTo(seconds, x, y));
  untilDeath.run(
    uiNode,
    leap(2 * FRAME_SECONDS, 1.1, 1, -10),
    leap(2 * FRAME_SECONDS, 1, -16, 17),
    act.moveTo(2 * FRAME_SECONDS, 1, -5),
    act.moveTo(3 * FRAME_SECONDS, 0, 0),
    act.wait(2 * FRAME_SECONDS),
    act.set({ scaleX: 0.75, scaleY: 0.75, opacity: 255 }), // a sleeper is half transparent until now
    act.scaleTo(3 * FRAME_SECONDS, 1.15),
    act.scaleTo(3 * FRAME_SECONDS, 1),
    act.wait(7 * FRAME_SECONDS),
    () => {
      node.events<EnemyEvents>().emit('updateState', EnemyAction.Action);
      enemy._animCom.addAnimAct(EnemyAnim.Idle);
    },
  );

  const icon = addEnemyImage(node, 'icon_101', { x: -61, y: 62, scale: 0.4, opacity: 0 });
  icon.run(
    act.wait(2 * FRAME_SECONDS),
    act.set({ opacity: 255 }),
    leap(3 * FRAME_SECONDS, 1.7, -58, 107),
    leap(5 * FRAME_SECONDS, 1, -60, 88),
    leap(5 * FRAME_SECONDS, 1.5, -59, 104),
    leap(5 * FRAME_SECONDS, 1, -60, 88),
    act.destroySelf,
  );
  untilGone.whenEnded(() => icon.destroy());
}
