/** Skeletons of the game, as many as fit in the view, playing their animations in turn. A click opens one alone. */
import { figures } from '../../art/skeletons';
import { Button, engine, Label, Skeleton } from '../../src/engine';
import { Pose } from '../../src/engine/view/skeleton/pose';
import type { Rig } from '../../src/engine/view/skeleton/rig';
import { addNodeAt, openPage } from '../shared/page';

const COLUMNS = 7;

/** About how far a skeleton's images reach from its origin in all animations, at least 40. Faint images don't count. */
function reachOf(rig: Rig): number {
  const pose = new Pose(rig);
  let farthest = 40;
  for (const name of rig.animations) {
    const animation = rig.animation(name)!;
    // Nine samples from start to end. Steps of 0.125 add up exactly in binary, so the last pose,
    // at 1, is included.
    for (let share = 0; share <= 1; share += 0.125) {
      pose.compute({ animation, time: share * animation.seconds }, null, 1, '');
      for (const { frame, a, b, c, d, x, y, alpha } of pose.slots) {
        if (!frame || alpha <= 0.3) continue;
        const [halfWidth, halfHeight] = [frame.width / 2, frame.height / 2];
        // Half the width of the box around the turned and stretched image, plus the distance of
        // its centre. With x 10, a 1, c 0 and an image 60 wide, the reach is 40.
        const reachX = Math.abs(x) + Math.abs(a * halfWidth) + Math.abs(c * halfHeight);
        const reachY = Math.abs(y) + Math.abs(b * halfWidth) + Math.abs(d * halfHeight);
        farthest = Math.max(farthest, reachX, reachY);
      }
    }
  }
  return farthest;
}

/**
 * Never rejects: a skeleton that fails to load gives no pair and is filtered out, so the others
 * still appear.
 */
const loadRig = (path: string) =>
  new Promise<[string, Rig] | null>((done) =>
    engine.assets.load('skeleton', path, (_error, data) => done(data && [path, data])),
  );

export default async function open(): Promise<void> {
  await openPage();
  const { view } = engine;
  const cellSize = view.width / COLUMNS;
  const rigs = (await Promise.all(Object.keys(figures).map(loadRig))).filter((rig) => rig !== null);
  rigs.forEach(([path, rig], i) => {
    const name = path.slice(path.lastIndexOf('/') + 1);
    const [column, row] = [i % COLUMNS, Math.floor(i / COLUMNS)];
    // Rows run down from the top, each 1.18 cells high to leave room for the caption. With cells
    // of 100, figure 8 is in column 1 and row 1, at x 150 and 177 below the top.
    const cell = addNodeAt(name, cellSize * (column + 0.5), view.height - cellSize * 1.18 * (row + 0.5));
    Object.assign(cell, { width: cellSize, height: cellSize });
    cell.getOrAdd(Button).onClick(() => {
      location.search = `?show=skeleton&name=${path}`;
    }, cell);

    const node = addNodeAt('figure', 0, 8, cell);
    // Shrinks large figures to 46% of the cell on each side of the origin, but never enlarges
    // small ones. A reach of 92 in a cell of 100 gives 0.5.
    node.scaleX = node.scaleY = Math.min(1, (cellSize * 0.46) / reachOf(rig));
    const skeleton = node.getOrAdd(Skeleton);
    skeleton.data = rig;
    const caption = addNodeAt('name', 0, -cellSize * 0.5, cell).getOrAdd(Label);
    caption.fontSize = 11;

    let next = 0;
    // Each end of an animation starts the next, and the remainder wraps around to the first. The
    // call below starts the chain.
    const playNext = () => {
      const animation = rig.animations[next % rig.animations.length]!;
      next++;
      caption.text = `${name.replace('skel_', '')} ${animation}`;
      skeleton.play(animation);
    };
    skeleton.onEvent((event) => {
      caption.text += `: ${event}!`;
    }, cell);
    skeleton.onComplete(playNext, cell);
    playNext();
  });
}
