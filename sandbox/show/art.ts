/** `?show=art&atlas=package_enemy`: every image of an atlas with its name, as large as on a small phone and twice as
 *  large. `place=4`: on the ground colour of scenery 4 (of 6). `boxes=1`: with outlines of known colliders.
 *  `screen=battle&place=4` opens a battle in that scenery; `screen=home`, `result` or `calendar` another screen. */
import { atlases } from '../../art';
import { sceneries } from '../../art/battle/places';
import { skinOf } from '../../src/config/skins';
import type { AtlasFile, ImageFile } from '../../src/engine/resources/atlas';
import { addressOf } from '../../src/engine/resources/release';

/**
 * Either a circle with radius `r` or a box; `drawCollider` tells them apart by the presence of
 * `r`.
 */
type Shape = { x: number; y: number } & ({ r: number } | { w: number; h: number });

/** Colliders by the names of images, measured from the centre of the image, y up. */
const colliders: readonly [name: RegExp, shape: (found: RegExpExecArray, width: number, height: number) => Shape][] = [
  [/^k\d+$|^ew1$|^fk[14]$/, () => ({ x: 32, y: 10, w: 4, h: 10 })],
  [/^kd\d+$/, () => ({ x: 35, y: 0, w: 4, h: 10 })],
  [/^e_10_1$/, () => ({ x: 0, y: 0, r: 120 })],
  [/^e_(\d+)$/, ([, id]) => ({ x: 0, y: -skinOf(Number(id)).uiY, r: skinOf(Number(id)).body })],
  [/^prop\d$/, () => ({ x: 0, y: 0, r: 42 })],
  [/_warning$/, () => ({ x: 0, y: 0, r: 80 })],
  [/^dws?(?!2$|7$|10$)\d+$/, () => ({ x: 0, y: 0, w: 74, h: 28 })],
  [/^b\d_[123]$/, (_, w, h) => ({ x: -7, y: 7, w: w - 14, h: h - 14 })],
  [/^b\d_[456]$/, (_, w, h) => ({ x: -8, y: 10, w: w - 17, h: h - 20 })],
  [
    /^w\d_(1|101|201)$/,
    ([, part], w, h) => {
      // Cuts a strip off the top of the image, and moves the centre down by half of it so that the
      // lower edges still meet. For part 1 and a height of 100, the box is 64 high with its centre
      // at -18: it reaches from 14 down to -50, the image's lower edge.
      const top = { 1: 36, 101: 41, 201: 24 }[part!]!;
      return { x: 0, y: -top / 2, w, h: h - top };
    },
  ],
  [/^w\d_4$/, (_, w, h) => ({ x: w / 2, y: -h / 2, r: 240 })],
];

/**
 * The entry at `place - 1` is the stage to open for that scenery, so `place=4` opens stage 31. A
 * place outside the list falls back to stage 1.
 */
const stageByScenery = [1, 6, 12, 31, 15, 151];
const screens: Readonly<Record<string, (stage: number) => string>> = {
  battle: (stage) => `hud=${stage}`,
  home: (stage) => `home=${stage}`,
  result: (stage) => `panel=PanelOver&win=1&stage=${stage}`,
  calendar: () => 'panel=PanelLoginReward&week=1&day=3',
};

export default async function open(options: URLSearchParams): Promise<void> {
  const screen = screens[options.get('screen') ?? ''];
  if (screen) {
    // Setting the address loads another page, so nothing of the atlas view must be built after
    // this.
    location.search = screen(stageByScenery[Number(options.get('place') ?? 1) - 1] ?? 1);
    return;
  }

  const paths = Object.keys(atlases);
  // Matching the end of the path allows a short name without its folders. If nothing matches, the
  // first atlas is shown.
  const path = paths.find((candidate) => candidate.endsWith(options.get('atlas') ?? 'package_game')) ?? paths[0]!;
  const ground = sceneries[Number(options.get('place') ?? 1)]?.ground ?? '#5a4f86';
  document.documentElement.style.overflow = 'auto';
  document.body.style.cssText = `margin:0;position:static;height:auto;background:${ground};color:#fff6e4;font:11px sans-serif;overflow:auto`;

  // A choice reloads the page with one option changed and the others kept. Only the text after the
  // last slash goes into the address, which is enough for the search by `endsWith`; a plain number
  // such as `4` has no slash and stays whole.
  const addChoice = (name: string, values: readonly string[], now: string) => {
    const select = document.createElement('select');
    select.append(...values.map((value) => new Option(value.split('/').at(-1), value, false, value === now)));
    select.onchange = () => {
      options.set(name, select.value.split('/').at(-1)!);
      location.search = String(options);
    };
    document.body.append(select);
  };
  addChoice('atlas', paths, path);
  addChoice('place', Object.keys(sceneries), options.get('place') ?? '1');

  const response = await fetch(addressOf(`resources/${path}.json`));
  if (!response.ok) return document.body.append(` resources/${path}.json is missing; \`npm start\` builds it.`);
  const { frames, meta }: AtlasFile = await response.json();
  // An atlas need not have every extra image file, so a missing one gives an empty image. The
  // pattern strips the last part of the path, because image names are relative to the atlas's
  // folder. Waiting for `decode` ensures that the pixels are there before the first `drawImage`.
  const loadImage = async (file?: ImageFile) => {
    const image = new Image();
    if (!file) return image;
    image.src = addressOf(`resources/${path.replace(/[^/]*$/, '')}${file.image}`);
    await image.decode();
    return image;
  };
  // The keys are the values that `part` can have in a frame's entry; a frame without `part` is
  // taken from `rest`.
  const images = {
    rest: await loadImage(meta),
    first: await loadImage(meta.first),
    home: await loadImage(meta.home),
    second: await loadImage(meta.second),
  };

  const list = document.createElement('div');
  list.style.cssText = 'display:flex;flex-wrap:wrap;gap:14px;padding:14px;align-items:flex-end';
  document.body.append(list);

  const pixelRatio = devicePixelRatio;
  // Numeric order puts `e_2` before `e_10`.
  const byName = new Intl.Collator('en', { numeric: true }).compare;
  for (const [name, entry] of Object.entries(frames).sort(([a], [b]) => byName(a, b))) {
    // `frame` gives the full size of the image, and `kept` the rectangle that is really drawn, by
    // default all of it.
    const { frame, kept = frame, part = 'rest' } = entry;
    const pixelsPerUnit = entry.scale ?? Number(meta.scale ?? 1);
    const cell = document.createElement('div');
    cell.style.textAlign = 'center';
    const [width, height] = [frame.w / pixelsPerUnit, frame.h / pixelsPerUnit];
    // on a small phone, a unit of the game (1/1280 of the height) is half a CSS pixel
    for (const scale of [0.5, 1]) {
      const canvas = document.createElement('canvas');
      // The canvas has device pixels, while its style has CSS pixels, so that images stay sharp.
      // At a pixel ratio of 2 and a scale of 0.5, an image 100 units wide gets 100 device pixels
      // across 50 CSS pixels.
      Object.assign(canvas, {
        width: Math.ceil(width * scale * pixelRatio),
        height: Math.ceil(height * scale * pixelRatio),
      });
      canvas.style.cssText = `position:static;width:${width * scale}px;height:${height * scale}px;margin:2px`;

      const pen = canvas.getContext('2d')!;
      // From here on the pen works in units of the game, which `drawCollider` relies on too.
      pen.scale(scale * pixelRatio, scale * pixelRatio);
      // Puts the kept rectangle back at its place in the full frame. With `frame.x` 10, `kept.x`
      // 14 and 2 pixels per unit, it starts 2 units from the left.
      const [left, top] = [(kept.x - frame.x) / pixelsPerUnit, (kept.y - frame.y) / pixelsPerUnit];
      const [keptWidth, keptHeight] = [kept.w / pixelsPerUnit, kept.h / pixelsPerUnit];
      pen.drawImage(images[part], kept.x, kept.y, kept.w, kept.h, left, top, keptWidth, keptHeight);
      if (options.get('boxes')) drawCollider(pen, name, width, height);
      cell.append(canvas);
    }
    cell.append(document.createElement('br'), name);
    list.append(cell);
  }
}

/**
 * The first pattern that matches wins, so the order of `colliders` matters. A name without a match
 * gets no outline.
 */
function drawCollider(pen: CanvasRenderingContext2D, name: string, width: number, height: number): void {
  for (const [pattern, shapeOf] of colliders) {
    const match = pattern.exec(name);
    if (!match) continue;

    const shape = shapeOf(match, width, height);
    // Colliders are measured from the centre with y up, but a canvas from its top left corner with
    // y down. In an image 100 high, a shape at y 10 is drawn at 40.
    const [x, y] = [width / 2 + shape.x, height / 2 - shape.y];
    pen.lineWidth = 1.5;
    pen.strokeStyle = '#ffffff';
    pen.beginPath();
    if ('r' in shape) pen.arc(x, y, shape.r, 0, 2 * Math.PI);
    else pen.rect(x - shape.w / 2, y - shape.h / 2, shape.w, shape.h);
    pen.stroke();
    return;
  }
}
