/** All skeletons of the game, playing their animations in turn. A click on a skeleton opens it alone. */
import { figures } from '../../art/skeletons';
import { Button, engine, Label, Skeleton } from '../../src/engine';
import { Pose } from '../../src/engine/view/skeleton/pose';
import type { Rig } from '../../src/engine/view/skeleton/rig';
import { openPage, put } from '../shared/page';

const COLUMNS = 7;

/** How far a skeleton's images reach from its origin, sideways or up and down, in any animation. */
function reach(rig: Rig): number {
  const pose = new Pose(rig);
  let far = 40;
  for (const name of rig.animations) {
    const animation = rig.animation(name)!;
    for (let share = 0; share <= 1; share += 0.125) {
      pose.take({ animation, time: share * animation.seconds }, null, 1, '');
      for (const { frame, a, b, c, d, x, y, alpha } of pose.drawn)
        if (frame && alpha > 0.3) {
          const [w, h] = [frame.width / 2, frame.height / 2];
          far = Math.max(
            far,
            Math.abs(x) + Math.abs(a * w) + Math.abs(c * h),
            Math.abs(y) + Math.abs(b * w) + Math.abs(d * h),
          );
        }
    }
  }
  return far;
}

const load = (path: string) =>
  new Promise<[string, Rig] | null>((done) =>
    engine.assets.load('skeleton', path, (_error, data) => done(data && [path, data])),
  );

export default async function open(): Promise<void> {
  await openPage();
  const { view } = engine;
  const cell = view.width / COLUMNS;
  const found = (await Promise.all(Object.keys(figures).map(load))).filter((figure) => figure !== null);
  found.forEach(([path, data], i) => {
    const name = path.slice(path.lastIndexOf('/') + 1);
    const place = put(name, cell * ((i % COLUMNS) + 0.5), view.height - cell * 1.18 * (Math.floor(i / COLUMNS) + 0.5));
    Object.assign(place, { width: cell, height: cell });
    place.getOrAdd(Button).onClick(() => {
      location.search = `?show=skeleton&name=${path}`;
    }, place);

    const node = put('figure', 0, 8, place);
    node.scaleX = node.scaleY = Math.min(1, (cell * 0.46) / reach(data));
    const skeleton = node.getOrAdd(Skeleton);
    skeleton.data = data;
    const told = put('name', 0, -cell * 0.5, place).getOrAdd(Label);
    told.fontSize = 11;
    let next = 0;
    const play = () => {
      const animation = data.animations[next++ % data.animations.length]!;
      told.text = `${name.replace('skel_', '')} ${animation}`;
      skeleton.play(animation);
    };
    skeleton.onEvent((event) => {
      told.text += `: ${event}!`;
    }, place);
    skeleton.onComplete(play, place);
    play();
  });
}
