/** Shows the ice giant's skeleton, with a button for each animation. `name=skel_boss_bird` shows another skeleton.
 *  `skin=2` selects the skin "2". `film=8` shows each animation as 8 still images. With `film`, `animation=idle_1`
 *  shows only that animation, and `scale=0.5` makes the images smaller. */
import { Button, engine, Skeleton } from '../../src/engine';
import { ANIMATE } from '../../src/engine/node/life';
import type { Rig } from '../../src/engine/view/skeleton/rig';
import { addNodeAt, addText, openPage } from '../shared/page';

function showSkeleton(data: Rig, skin: string, x: number, y: number): Skeleton {
  const skeleton = addNodeAt('skeleton', x, y).getOrAdd(Skeleton);
  skeleton.data = data;
  skeleton.skin = skin;
  skeleton.loop(data.animations[0] ?? '');

  const message = addText('', x, y - 90);
  skeleton.onEvent((event, animation) => {
    message.text = `${animation}: ${event}`;
  }, message);
  skeleton.onComplete((animation) => {
    message.text = `${animation} ends`;
  }, message);
  return skeleton;
}

/** Shows each animation as `count` still images in rows of four, from its start to its end. */
function showStills(data: Rig, animations: readonly string[], count: number, skin: string, scale: number): void {
  const { width, height } = engine.view;
  const rowsPerAnimation = Math.ceil(count / 4);
  const rowHeight = height / (rowsPerAnimation * animations.length);
  animations.forEach((animation, index) => {
    const { seconds } = data.animation(animation)!;
    const top = height - index * rowsPerAnimation * rowHeight;
    for (let i = 0; i < count; i++) {
      const [column, row] = [i % 4, Math.floor(i / 4)];
      const node = addNodeAt('still', ((column + 0.5) * width) / 4, top - (row + 0.5) * rowHeight);
      Object.assign(node, { scaleX: scale, scaleY: scale });

      const skeleton = node.getOrAdd(Skeleton);
      skeleton.data = data;
      skeleton.skin = skin;
      skeleton.play(animation);
      skeleton.speed = 0;
      // waits, because the animation starts only in the next tick
      skeleton.after(0.1, () => {
        skeleton.speed = 1;
        skeleton[ANIMATE]((seconds * i) / (count - 1));
        skeleton.speed = 0;
      });
    }
    addText(`${animation} ${seconds} s`, 100, top - 16).fontSize = 20;
  });
}

export default async function open(options: URLSearchParams): Promise<void> {
  await openPage();
  const { view, assets } = engine;
  const [x, y] = [view.width / 2, view.height / 2];

  const name = options.get('name') ?? 'skel_boss_ice';
  assets.load('skeleton', name.includes('/') ? name : `skel/${name}/${name}`, (error, data) => {
    if (!data) {
      addText(error?.message ?? '', x, y);
      return;
    }

    const skin = options.get('skin') ?? '';
    const stillCount = Number(options.get('film'));
    if (stillCount > 1) {
      const onlyAnimation = options.get('animation');
      const animations = onlyAnimation ? [onlyAnimation] : data.animations;
      showStills(data, animations, stillCount, skin, Number(options.get('scale') ?? 1));
      return;
    }

    const skeleton = showSkeleton(data, skin, x, y);
    data.animations.forEach((animation, i) => {
      const { node } = addText(animation, x, y - 250 - 60 * i);
      node.getOrAdd(Button).onClick(() => skeleton.loop(animation), node);
    });
  });
}
