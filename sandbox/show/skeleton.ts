/** Tests the engine's skeletons with a puppet that has two animations and two skins. `name=skel_boss_ice` shows a
 *  skeleton of the game instead. Then `skin=2` selects its skin "2", and `film=8` shows each animation as 8 still
 *  images. With `film`, `animation=idle_1` shows only that animation, and `scale=0.5` makes the images smaller. */
import { type Atlas, Button, engine, Skeleton, Sprite } from '../../src/engine';
import { ANIMATE } from '../../src/engine/node/life';
import type { SkeletonFile } from '../../src/engine/view/skeleton/format';
import { Rig } from '../../src/engine/view/skeleton/rig';
import { INK, type Pen, paintBox, paintImage } from '../shared/draw';
import { addNodeAt, addText, openPage } from '../shared/page';

const smooth: [number, number, number, number] = [0.4, 0, 0.6, 1];

const puppet: SkeletonFile = {
  atlas: '',
  bones: [
    { name: 'root' },
    { name: 'body', parent: 'root', y: 45 },
    { name: 'head', parent: 'body', y: 40 },
    { name: 'left arm', parent: 'body', x: -38, y: 30, rotation: 115 },
    { name: 'left hand', parent: 'left arm', x: 48 },
    { name: 'right arm', parent: 'body', x: 38, y: 30, rotation: 65 },
    { name: 'right hand', parent: 'right arm', x: 48 },
  ],
  slots: [
    { name: 'shadow', bone: 'root', picture: 'shadow', opacity: 110 },
    { name: 'left arm', bone: 'left arm', picture: 'arm' },
    { name: 'right arm', bone: 'right arm', picture: 'arm' },
    { name: 'body', bone: 'body', picture: 'body' },
    { name: 'head', bone: 'head', picture: 'awake' },
    { name: 'glow', bone: 'right hand', picture: 'glow', opacity: 0, additive: true },
  ],
  skins: {
    default: {
      shadow: { shadow: { frame: 'shadow', y: -4 } },
      'left arm': { arm: { frame: 'arm', x: 24 } },
      'right arm': { arm: { frame: 'arm', x: 24 } },
      body: { body: { frame: 'body' } },
      head: { awake: { frame: 'awake', y: 40 }, asleep: { frame: 'asleep', y: 40 } },
      glow: { glow: { frame: 'glow' } },
    },
    rose: { body: { body: { frame: 'rose' } } },
  },
  animations: {
    idle: {
      seconds: 2,
      bones: {
        body: {
          scale: [
            { at: 0, x: 1, y: 1, curve: smooth },
            { at: 1, x: 1.06, y: 0.94, curve: smooth },
            { at: 2, x: 1, y: 1 },
          ],
        },
        head: {
          rotate: [
            { at: 0, by: -4, curve: smooth },
            { at: 1, by: 4, curve: smooth },
            { at: 2, by: -4 },
          ],
        },
      },
      slots: {
        head: {
          picture: [
            { at: 1.5, name: 'asleep' },
            { at: 1.65, name: 'awake' },
          ],
        },
      },
      events: [{ at: 1.5, name: 'blink' }],
    },
    wave: {
      seconds: 1.2,
      bones: {
        root: {
          move: [
            { at: 0, x: 0, y: 0, curve: [0.2, 0, 0.4, 1] },
            { at: 0.3, x: 0, y: 40, curve: [0.6, 0, 0.8, 1] },
            { at: 0.6, x: 0, y: 0 },
          ],
        },
        'right arm': {
          rotate: [
            { at: 0, by: 0, curve: smooth },
            { at: 0.3, by: -130, curve: smooth },
            { at: 0.6, by: -95, curve: smooth },
            { at: 0.9, by: -130, curve: smooth },
            { at: 1.2, by: -95 },
          ],
        },
      },
      slots: {
        glow: {
          opacity: [
            { at: 0, opacity: 0 },
            { at: 0.3, opacity: 255 },
            { at: 1.2, opacity: 0 },
          ],
        },
      },
      order: [{ at: 0.1, slots: ['right arm', 'glow'] }],
      events: [{ at: 0.6, name: 'land' }],
    },
  },
};

function paintFace(pen: Pen, eyes: 'open' | 'closed'): void {
  paintBox(pen, { width: 110, height: 100, corner: 48, colour: '#fff6e4' });
  pen.fillStyle = INK;
  for (const x of [38, 72]) {
    pen.beginPath();
    pen.ellipse(x, 62, 7, eyes === 'open' ? 10 : 2, 0, 0, 7);
    pen.fill();
  }
}

async function paintPuppetAtlas() {
  const frames = await Promise.all([
    paintImage('shadow', 130, 40, (pen) => {
      pen.fillStyle = '#1a0f33';
      pen.ellipse(65, 20, 62, 18, 0, 0, 7);
      pen.fill();
    }),
    paintImage('arm', 64, 26, (pen) => paintBox(pen, { width: 64, height: 26, corner: 12, colour: '#ff8b3d' })),
    paintImage('body', 90, 100, (pen) => paintBox(pen, { width: 90, height: 100, corner: 36, colour: '#45b8ff' })),
    paintImage('rose', 90, 100, (pen) => paintBox(pen, { width: 90, height: 100, corner: 36, colour: '#ff5f5d' })),
    paintImage('awake', 110, 100, (pen) => paintFace(pen, 'open')),
    paintImage('asleep', 110, 100, (pen) => paintFace(pen, 'closed')),
    paintImage('glow', 90, 90, (pen) => {
      const light = pen.createRadialGradient(45, 45, 0, 45, 45, 45);
      light.addColorStop(0, '#ffe668');
      light.addColorStop(1, '#ffe66800');
      pen.fillStyle = light;
      pen.fillRect(0, 0, 90, 90);
    }),
  ]);
  const frame = (name: string) => frames.find((frame) => frame.name === name) ?? null;
  return { frame, images: frames.map(({ pixels }) => pixels) } as Atlas;
}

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
  const addButtons = (data: Rig, skeletons: Skeleton[]) =>
    data.animations.forEach((name, i) => {
      const { node } = addText(name, x, y - 250 - 60 * i);
      node.getOrAdd(Button).onClick(() => {
        for (const skeleton of skeletons) skeleton.loop(name);
      }, node);
    });

  const name = options.get('name');
  if (name) {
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
      } else addButtons(data, [showSkeleton(data, skin, x, y)]);
    });
    return;
  }

  const atlas = await paintPuppetAtlas();
  const data = new Rig(puppet, atlas);
  const skeletons = [showSkeleton(data, 'default', x - 150, y), showSkeleton(data, 'rose', x + 150, y)];
  for (const skeleton of skeletons) {
    skeleton.setFadeSeconds('idle', 'wave', 0.25);
    skeleton.setFadeSeconds('wave', 'idle', 0.25);
  }
  addButtons(data, skeletons);

  const [first, second] = skeletons;
  second!.loop('wave');

  const light = addNodeAt('light', 0, 0);
  light.getOrAdd(Sprite).frame = atlas.frame('glow');
  engine.clock.every(1, () => {
    const hand = first!.bonePosition('left hand');
    if (hand) Object.assign(light, first!.node.toWorld(hand));
  });
}
