/** Measures 2,000 moving images: `?bench=engine` shows them as nodes of the game's engine, `?bench=plain` as sprites of
 *  PixiJS alone. `window.frameTimes` lists the JavaScript time of each frame, in ms. */
import { Container, Sprite as PlainSprite, Texture, WebGLRenderer } from 'pixi.js';
import { createEngine, type Frame, Node, Sprite } from '../src/engine';
import { draw } from './shared/draw';

const COUNT = 2000;
const frames: number[] = [];

function time(frame: () => void): void {
  const start = performance.now();
  frame();
  frames.push(performance.now() - start);
}

/** Position and rotation of image `i` in frame `n`. */
const placeX = (i: number, n: number) => 20 + ((i * 37 + n * (1 + (i % 3))) % 680);
const placeY = (i: number, n: number) => 20 + ((i * 61 + n) % 1240);
const turn = (i: number, n: number) => i * 20 + n * 3;

function showNodes(picture: Frame): void {
  const engine = createEngine({ groups: ['default'], pairs: [] });
  const nodes = Array.from({ length: COUNT }, () => {
    const node = new Node();
    node.getOrAdd(Sprite).frame = picture;
    engine.scenes.root.add(node);
    return node;
  });
  const { step } = engine;
  let n = 0;
  engine.step = (dt) =>
    time(() => {
      n++;
      for (const [i, node] of nodes.entries()) {
        node.x = placeX(i, n);
        node.y = placeY(i, n);
        node.rotation = turn(i, n);
      }
      step.call(engine, dt);
    });
}

async function showSprites(picture: Frame): Promise<void> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: 390, height: 844, resolution: devicePixelRatio, autoDensity: true, antialias: false });
  document.body.append(renderer.canvas);
  const stage = new Container();
  stage.scale.set(390 / 720);
  const texture = Texture.from(picture.pixels.image!);
  const sprites = Array.from({ length: COUNT }, () => {
    const sprite = new PlainSprite({ texture, anchor: 0.5, scale: 0.5 });
    return stage.addChild(sprite);
  });
  let n = 0;
  const frame = () => {
    requestAnimationFrame(frame);
    time(() => {
      n++;
      for (const [i, sprite] of sprites.entries()) {
        sprite.x = placeX(i, n);
        sprite.y = placeY(i, n);
        sprite.angle = turn(i, n);
      }
      renderer.render(stage);
    });
  };
  frame();
}

export default async function open(options: URLSearchParams): Promise<void> {
  Object.assign(window, { frameTimes: frames });
  const picture = await draw('picture', 8, 8, (pen) => {
    pen.fillStyle = '#ffc83a';
    pen.arc(4, 4, 4, 0, 7);
    pen.fill();
  });
  if (options.get('bench') === 'plain') await showSprites(picture);
  else showNodes(picture);
}
