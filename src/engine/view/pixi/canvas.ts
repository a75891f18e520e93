/** The page's canvas: as large as fits into the window in the shape of the view. */
import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import { Graphics, unsafeEvalSupported, WebGLRenderer } from 'pixi.js';
import { GRAPHICS_LOST } from '../../app';
import { watchPointers } from '../../input/pointer';
import { loadCode } from '../../resources/code';
import type { Engine } from '../../types';
import { debugOptions } from '../overlay';
import { MatrixContainer } from './boxes';
import { drawColliders } from './colliders';
import { updateInputFields } from './EditPart';
import { redrawScaledLabels, screen } from './LabelPart';
import { Tree } from './Tree';

/** Greatest number of canvas pixels per view unit: a finer canvas would use more power. */
const MAX_PIXELS_PER_UNIT = 2;
const FRAMES_PER_LABEL_CHECK = 10;

export async function openCanvas(engine: Engine): Promise<void> {
  const { view } = engine;
  if (!unsafeEvalSupported()) await loadCode(() => import('./withoutEval'));

  const renderer = new WebGLRenderer();
  await renderer.init({
    skipExtensionImports: true,
    backgroundColor: getComputedStyle(document.body).backgroundColor,
    antialias: false,
  });

  const { canvas } = renderer;
  const stage = new MatrixContainer();
  const tree = new Tree();
  const outlines = new Graphics();
  stage.addChild(tree.view, outlines);

  const resize = () => {
    const scale = Math.min(innerWidth / view.width, innerHeight / view.height);
    if (!(scale > 0)) return;

    const density = Math.min(MAX_PIXELS_PER_UNIT / scale, devicePixelRatio || 1);
    const width = Math.round(view.width * scale * density);
    const height = Math.round(view.height * scale * density);
    renderer.resize(width, height);

    // From the rounded size: otherwise the browser would stretch the image by a fraction of a pixel.
    canvas.style.width = `${width / density}px`;
    canvas.style.height = `${height / density}px`;
    stage.setMatrix(width / view.width, 0, 0, -height / view.height, 0, height);
    screen.density = height / view.height;
  };
  resize();
  addEventListener('resize', resize);

  // An empty frame in the page's colour, until the first tick.
  renderer.render(stage);
  document.body.append(canvas);

  // Browsers may take the graphics context away. Until it is back, the game pauses as if it were hidden.
  canvas.addEventListener('webglcontextlost', () => engine.app.setHidden(true, GRAPHICS_LOST));
  canvas.addEventListener('webglcontextrestored', () => engine.app.setHidden(false, GRAPHICS_LOST));
  watchPointers(canvas, engine);

  let frame = 0;
  engine.draw = (seconds) => {
    tree.update(seconds);
    if (++frame % FRAMES_PER_LABEL_CHECK === 0) redrawScaledLabels();
    outlines.visible = debugOptions.showColliders;
    if (debugOptions.showColliders) drawColliders(outlines);
    updateInputFields(canvas, view.height);
    if (!debugOptions.skipRendering) renderer.render(stage);
  };
  engine.drawBetween = (seconds) => {
    // the root of a new scene has no display object before the scene's first tick
    if (!engine.scenes.root.nodeView) return;
    tree.prepareExtraFrame(seconds);
    renderer.render(stage);
  };
}
