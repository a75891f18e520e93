/** How the heads of the tree move while a weapon unlocks. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { setLook } from '../../common/widgets/parts';
import { act } from '../../engine';
import type { Head } from './heads';

/** It has reached the level that another weapon asks for. */
export function cheer({ node, shine }: Head): void {
  node.stop();
  setLook(node, { scale: 0.7 });
  node.run(act.scaleTo(3 * frameTime, 1.2), act.scaleTo(4 * frameTime, 1));
  shine.stop();
  shine.opacity = 255;
  shine.run(act.wait(3 * frameTime), act.fadeTo(4 * frameTime, 0));
}

/** All its lines are lit: the lock gives way. */
export function shake({ node, lock }: Head, done: () => void): void {
  lock.play('shine', true);
  const { x, y } = node;
  const once = act.sequence(
    act.moveTo(2 * frameTime, x - 2, y),
    act.moveTo(2 * frameTime, x + 1, y + 2),
    act.moveTo(2 * frameTime, x, y),
  );
  node.run(act.repeat(2, once), done);
}

/** The lock bursts; `reveal` shows what was under it. */
export function unlock({ node, lock, level }: Head, reveal: () => void, done: () => void): void {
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

/** Of a new tier: its lines first, then the head. */
export function appear({ node, lock, branches, last }: Head, wait: number): void {
  for (const { rise, run } of branches.values()) for (const line of [rise, run]) line.appear(wait + 3);
  last?.appear(wait + 6);
  node.opacity = 0;
  node.run(act.wait((wait + 9) * frameTime), () => lock.play('white'), act.fadeTo(frameTime, 255));
}
