/** Parts that several widgets share: images, lists, buttons, overlays, and their scale and position on the screen. */
import { error } from '../../common/log';
import {
  AtlasImages,
  addLabel,
  addNode,
  addTouchBlocker,
  CREAM,
  type NodeLook,
  setLook,
} from '../../common/widgets/parts';
import {
  act,
  Button,
  type Class,
  type Color,
  type Component,
  definePrefab,
  engine,
  Layout,
  type Node,
  ScrollView,
  Sprite,
  Stroke,
  type Vec2,
} from '../../engine';
import type { RecommendItem } from '../core/records';
import { getSubFloatNumber } from '../core/view';
import { loadImage } from '../pictures';

export const promoUI = new AtlasImages('quillo/textures/AutoAtlas', [
  'panel',
  'dark',
  'paper',
  'plate',
  'strip',
  'black',
  'plum',
  'frame',
  'shape',
  'dot',
  'hot',
  'flame',
  'corners',
  'tab',
  'gift',
  'guess_v',
  'guess_h',
  'txt_guess_like_h',
  'hotGames',
  'moreTitle',
  'wallTitle',
  'fullTitle',
  'back',
  'arrow',
  'cross',
  'smallCross',
  'bigCross',
  'more',
  'play',
  'accept',
  'rays',
  'games',
  'tagHot',
  'tagKinds',
  'tagOn',
]);

/** Defines the prefab of a widget, or of a cell. The root node gets `look` before the component is made. */
export const defineWidget = (name: string, type: Class<Component>, look: NodeLook = {}): void =>
  definePrefab(`quillo/prefabs/${name}`, [promoUI.need], (root) => void setLook(root, look).getOrAdd(type));

export const BLACK: Color = { r: 0, g: 0, b: 0 };

/** Usual width and height of the touch area around small images. */
export const TOUCH_SIZE = 88;

export const UI_STATE = { Closed: 0, Open: 1 } as const;

export const viewSize = (): { width: number; height: number } => engine.view;
export const viewHeightPerWidth = (): number => viewSize().height / viewSize().width;

/** Scale for a widget that was designed for a view whose shorter side is `side`. */
export const scaleForDesign = (side: number): number => Math.min(viewSize().width, viewSize().height) / side;
/** Like `scaleForDesign`, but cut off after one decimal place. */
export const roughScaleForDesign = (side: number): number => getSubFloatNumber(scaleForDesign(side), 1);

/** Returns the middle of the view, moved by `x` and `y`, in the coordinates of `parent`. */
export const viewMiddleIn = (parent: Node, x = 0, y = 0): Vec2 =>
  parent.toLocal({ x: viewSize().width / 2 + x, y: viewSize().height / 2 + y });

interface ListLook {
  width: number;
  height: number;
  x?: number;
  y?: number;
  padding?: Partial<Layout['padding']>;
  gap?: Partial<Vec2>;
}

/** Adds a scrolling list, whose cells form a grid, a column or a row. */
export function addList(parent: Node, kind: Layout['kind'], look: ListLook): ScrollView {
  const { width, height, x = 0, y = 0, padding, gap } = look;
  const isRow = kind === 'row';

  const view = addNode(parent, 'view', { width, height, x, y }).getOrAdd(ScrollView);
  view.axis = isRow ? 'x' : 'y';
  view.brake = 0.75;
  view.bounceSeconds = 0.23;

  const anchor = isRow ? { anchorX: 0 } : { anchorY: 1 };
  const content = addNode(view.node, 'content', { width, height, ...anchor });

  const layout = content.getOrAdd(Layout);
  layout.kind = kind;
  Object.assign(layout.padding, padding);
  Object.assign(layout.gap, gap);
  view.content = content;
  return view;
}

/** For lists that show no names below the icons. */
export function widenRowGaps({ content }: ScrollView): void {
  content.get(Layout)!.gap.y = 25;
}

const OVERLAY_OPACITY = 210;

/** Adds a large background that keeps touches from everything behind it. */
export function addBlockingBackground(parent: Node, name: string, frame: 'black' | 'paper', look: NodeLook = {}): Node {
  const size = { width: 3000, height: 3000 };
  const background = addTouchBlocker(parent, name, { ...size, ...look });
  promoUI.addStretched(background, frame, size, 'ground', 'sliced');
  return background;
}
/** Adds a dark overlay, inactive at first. Unless `isDark` is true, `fadeInOverlay` must make it visible. */
export const addHiddenOverlay = (parent: Node, { isDark = false } = {}): Node =>
  addBlockingBackground(parent, 'notTouch', 'black', { opacity: isDark ? OVERLAY_OPACITY : 1, active: false });
export function fadeInOverlay(overlay: Node): void {
  overlay.active = true;
  overlay.stop();
  overlay.run(act.fadeTo(0.2, OVERLAY_OPACITY));
}

export function addLine(parent: Node, y: number, fromX: number, toX: number, width: number, color: Color): Node {
  const line = addNode(parent, 'line', { y });
  const points = [fromX, toX].map((x) => ({ x, y: 0 }));
  Object.assign(line.getOrAdd(Stroke), { width, color, points });
  return line;
}

/** Adds a button with a small image. Its touch area is `TOUCH_SIZE` wide and high, unless `look` sets another size. */
export function addSmallButton(
  parent: Node,
  frame: 'back' | 'arrow' | 'cross' | 'smallCross' | 'bigCross',
  look: NodeLook,
  click: () => void,
  owner: object,
): Node {
  const node = addNode(parent, frame, { width: TOUCH_SIZE, height: TOUCH_SIZE, ...look });
  promoUI.add(node, frame, {}, 'face');

  const button = node.getOrAdd(Button);
  button.pressedScale = 0.94;
  button.onClick(click, owner);
  return node;
}

/** Adds the wide image of a game. Until it has loaded, a plate with the game's name shows. */
export function addGameBanner(parent: Node, game: RecommendItem, size: { width: number; height: number }): Node {
  const banner = addNode(parent, game.appid, size);
  promoUI.addStretched(banner, 'panel', size, 'plate', 'sliced');
  addLabel(banner, 'name', game.title ?? '', 40, { color: CREAM });

  const image = addNode(banner, 'picture', size);
  image.getOrAdd(Sprite).sizeMode = 'fixed';
  loadImage(game.bannerImg, (frame) => {
    if (!frame) error('can not load bannerImg of game', game.appid);
    else if (image.isValid) image.get(Sprite)!.frame = frame;
  });
  return banner;
}

/** Returns the `cancelType` of a jump (what opens if WeChat refuses it) or undefined. Landscape views allow only 0. */
export function usableCancelType(given: unknown): number | undefined {
  if (typeof given !== 'number') return undefined;
  const isPortrait = viewSize().width < viewSize().height;
  if (isPortrait) return Math.max(0, given);
  return given === 0 ? 0 : undefined;
}
