/** Measures 2,000 moving images: `?bench=engine` shows them as nodes of the game's engine, `?bench=plain` as sprites of
 *  PixiJS alone. `window.frameTimes` lists JavaScript times of frames, in ms. */
import { Container, Sprite as PlainSprite, Texture, WebGLRenderer } from 'pixi.js';
import { createEngine, type Frame, Node, Sprite } from '../src/engine';
import { paintImage } from './shared/draw';

const IMAGE_COUNT = 2000;
/**
 * `open` puts this same array on `window`, so it keeps growing there while the images move.
 */
const frameTimes: number[] = [];

/**
 * Covers the synchronous JavaScript of a frame, not the work that the GPU does afterwards.
 */
function measure(runFrame: () => void): void {
  const start = performance.now();
  runFrame();
  frameTimes.push(performance.now() - start);
}

/**
 * Stays from 20 to 699 and moves 1 to 3 units per frame, depending on the image. Image 5 in frame
 * 10: 185 + 10 * 3 = 215, so x is 235.
 */
const imageX = (image: number, frame: number) => 20 + ((image * 37 + frame * (1 + (image % 3))) % 680);
const imageY = (image: number, frame: number) => 20 + ((image * 61 + frame) % 1240);
const imageRotation = (image: number, frame: number) => image * 20 + frame * 3;

function animateNodes(image: Frame): void {
  const engine = createEngine({ groups: ['default'], pairs: [] });
  const nodes = Array.from({ length: IMAGE_COUNT }, () => {
    const node = new Node();
    node.getOrAdd(Sprite).frame = image;
    engine.scenes.root.add(node);
    return node;
  });

  // Keeps the original method before it is replaced. It is called with `engine` as `this`, which
  // taking it out of the object has lost; calling `engine.step` inside the replacement would
  // recurse without end.
  const { step } = engine;
  let frameNumber = 0;
  engine.step = (dt) =>
    measure(() => {
      frameNumber++;
      for (const [i, node] of nodes.entries()) {
        node.x = imageX(i, frameNumber);
        node.y = imageY(i, frameNumber);
        node.rotation = imageRotation(i, frameNumber);
      }
      step.call(engine, dt);
    });
}

async function animateSprites(image: Frame): Promise<void> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: 390, height: 844, resolution: devicePixelRatio, autoDensity: true, antialias: false });
  document.body.append(renderer.canvas);

  const stage = new Container();
  // Fits a width of 720 units into 390 pixels, so the largest x of 699 lands at about 379.
  stage.scale.set(390 / 720);
  const texture = Texture.from(image.pixels.image!);
  const sprites = Array.from({ length: IMAGE_COUNT }, () => {
    const sprite = new PlainSprite({ texture, anchor: 0.5, scale: 0.5 });
    return stage.addChild(sprite);
  });

  let frameNumber = 0;
  const frame = () => {
    // Outside `measure`, so asking for the next frame is not part of the measured time.
    requestAnimationFrame(frame);
    measure(() => {
      frameNumber++;
      for (const [i, sprite] of sprites.entries()) {
        sprite.x = imageX(i, frameNumber);
        sprite.y = imageY(i, frameNumber);
        sprite.angle = imageRotation(i, frameNumber);
      }
      renderer.render(stage);
    });
  };
  frame();
}

export default async function open(options: URLSearchParams): Promise<void> {
  Object.assign(window, { frameTimes });
  const image = await paintImage('dot', 8, 8, (pen) => {
    pen.fillStyle = '#ffc83a';
    // An end angle of 7 is more than a full turn (about 6.28), so the arc closes to a circle.
    pen.arc(4, 4, 4, 0, 7);
    pen.fill();
  });
  if (options.get('bench') === 'plain') await animateSprites(image);
  else animateNodes(image);
}
