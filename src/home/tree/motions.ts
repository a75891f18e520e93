/** How the heads of the tree move while a weapon unlocks. */
import { actionFrameTime as f } from '../../common/clock';
import { place } from '../../common/widgets/parts';
import { act } from '../../engine';
import type { Head } from './heads';

/** It has reached the level that another weapon asks for. */
export function cheer({ node, shine }: Head): void {
  node.stop();
  place(node, { scale: 0.7 });
  node.run(act.scaleTo(3 * f, 1.2), act.scaleTo(4 * f, 1));
  shine.stop();
  shine.opacity = 255;
  shine.run(act.wait(3 * f), act.fadeTo(4 * f, 0));
}

/** All its lines are lit: the lock gives way. */
export function shake({ node, lock }: Head, done: () => void): void {
  lock.play('shine', true);
  const { x, y } = node;
  const once = act.sequence(act.moveTo(2 * f, x - 2, y), act.moveTo(2 * f, x + 1, y + 2), act.moveTo(2 * f, x, y));
  node.run(act.repeat(2, once), done);
}

/** The lock bursts; `reveal` shows what was under it. */
export function unlock({ node, lock, level }: Head, reveal: () => void, done: () => void): void {
  lock.play('unlock');
  node.stop();
  node.run(
    act.wait(5 * f),
    act.scaleTo(f, 0.7),
    act.scaleTo(3 * f, 1.3),
    () => {
      reveal();
      place(level, { scale: 0.5 });
      level.run(act.scaleTo(3 * f, 1.1), act.scaleTo(4 * f, 1));
    },
    act.scaleTo(4 * f, 0.9),
    act.scaleTo(3 * f, 1),
    act.wait(5 * f),
    done,
  );
}

/** Of a new tier: its lines first, then the head. */
export function appear({ node, lock, branches, last }: Head, wait: number): void {
  for (const { rise, run } of branches.values()) for (const line of [rise, run]) line.appear(wait + 3);
  last?.appear(wait + 6);
  node.opacity = 0;
  node.run(act.wait((wait + 9) * f), () => lock.play('white'), act.fadeTo(f, 255));
}
