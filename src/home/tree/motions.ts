/** Animations of the weapons' icons (`Head`) in the tree of second weapons. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { setLook } from '../../common/widgets/parts';
import { act } from '../../engine';
import type { Head } from './heads';

/** Played when a weapon has reached the level that another one requires. */
export function flashHead({ node, shine }: Head): void {
  node.stop();
  setLook(node, { scale: 0.7 });
  node.run(act.scaleTo(3 * frameTime, 1.2), act.scaleTo(4 * frameTime, 1));

  shine.stop();
  shine.opacity = 255;
  shine.run(act.wait(3 * frameTime), act.fadeTo(4 * frameTime, 0));
}

/** Shakes a weapon whose lock is about to open. */
export function shakeHead({ node, lock }: Head, done: () => void): void {
  lock.loop('shine');

  const { x, y } = node;
  const once = act.sequence(
    act.moveTo(2 * frameTime, x - 2, y),
    act.moveTo(2 * frameTime, x + 1, y + 2),
    act.moveTo(2 * frameTime, x, y),
  );
  node.run(act.repeat(2, once), done);
}

/** Bursts the lock. `reveal` shows the weapon behind it. */
export function burstLock({ node, lock, level }: Head, reveal: () => void, done: () => void): void {
  lock.play('unlock');
  node.stop();
  node.run(
    act.wait(5 * frameTime),
    act.scaleTo(frameTime, 0.7),
    act.scaleTo(3 * frameTime, 1.3),
    () => {
      reveal();
      setLook(level, { scale: 0.5 });
      level.run(act.scaleTo(3 * frameTime, 1.1), act.scaleTo(4 * frameTime, 1));
    },
    act.scaleTo(4 * frameTime, 0.9),
    act.scaleTo(3 * frameTime, 1),
    act.wait(5 * frameTime),
    done,
  );
}

/** Shows a weapon of a new tier: first the lines to it, then its icon. */
export function showNewHead({ node, lock, branches, lastPiece }: Head, waitFrames: number): void {
  for (const { upward, sideways } of branches.values())
    for (const line of [upward, sideways]) line.fadeIn(waitFrames + 3);
  lastPiece?.fadeIn(waitFrames + 6);
  node.opacity = 0;
  node.run(act.wait((waitFrames + 9) * frameTime), () => lock.play('white'), act.fadeTo(frameTime, 255));
}
