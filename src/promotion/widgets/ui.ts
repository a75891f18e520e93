/** Parts that all widgets share: images, lists, buttons, overlays, and their scale and position on the screen. */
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
import { loadPicture } from '../pictures';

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
  'box',
  'smallBox',
]);

/** Defines the prefab of a widget, or of a cell. The root node gets `look` before the component is made. */
export const defineWidget = (name: string, type: Class<Component>, look: NodeLook = {}): void =>
  definePrefab(`quillo/prefabs/${name}`, [promoUI.need], (root) => void setLook(root, look).getOrAdd(type));

export const BLACK: Color = { r: 0, g: 0, b: 0 };

/** Width and height of the touch area around small images. */
export const TOUCH = 88;

export const visible = (): { width: number; height: number } => engine.view;
/** Height of the view, divided by its width. */
export const aspect = (): number => visible().height / visible().width;

/** Scale for a widget that was designed for a view whose shorter side is `side`. */
export const scaleFor = (side: number): number => Math.min(visible().width, visible().height) / side;
/** Like `scaleFor`, but cut off after one decimal place. */
export const roughScaleFor = (side: number): number => getSubFloatNumber(scaleFor(side), 1);

/** Converts a point relative to the middle of the view into the coordinates of `parent`. */
export const fromMiddle = (parent: Node, x = 0, y = 0): Vec2 =>
  parent.toLocal({ x: visible().width / 2 + x, y: visible().height / 2 + y });

interface ListLook {
  width: number;
  height: number;
  x?: number;
  y?: number;
  /** Space between the edges of the content and the cells. */
  padding?: Partial<Layout['padding']>;
  gap?: Partial<Vec2>;
}

/** Adds a scrolling list, whose cells form a grid, a column or a row. */
export function addList(parent: Node, kind: Layout['kind'], look: ListLook): ScrollView {
  const { width, height, x = 0, y = 0, padding, gap } = look;
  const view = addNode(parent, 'view', { width, height, x, y }).getOrAdd(ScrollView);
  view.axis = kind === 'row' ? 'x' : 'y';
  view.brake = 0.75;
  view.bounceSeconds = 0.23;
  const content = addNode(view.node, 'content', {
    width,
    height,
    ...(kind === 'row' ? { anchorX: 0 } : { anchorY: 1 }),
  });
  const layout = content.getOrAdd(Layout);
  layout.kind = kind;
  Object.assign(layout.padding, padding);
  Object.assign(layout.gap, gap);
  view.content = content;
  return view;
}

/** For lists that show no names below the icons. */
export function spreadRows({ content }: ScrollView): void {
  content.get(Layout)!.gap.y = 25;
}

const SHADE = 210;

/** Adds a background that covers the whole view, and keeps touches from everything behind it. */
export function addGround(parent: Node, name: string, frame: 'black' | 'paper', look: NodeLook = {}): Node {
  const size = { width: 3000, height: 3000 };
  const shield = addTouchBlocker(parent, name, { ...size, ...look });
  promoUI.stretch(shield, frame, size, 'ground', 'sliced');
  return shield;
}
/** Adds a dark overlay, inactive at first. Unless `isDark` is true, `darken` must fade it in. */
export const addShade = (parent: Node, isDark = false): Node =>
  addGround(parent, 'notTouch', 'black', { opacity: isDark ? SHADE : 1, active: false });
export function darken(shade: Node): void {
  shade.active = true;
  shade.stop();
  shade.run(act.fadeTo(0.2, SHADE));
}

export function addLine(parent: Node, y: number, from: number, to: number, width: number, color: Color): Node {
  const line = addNode(parent, 'line', { y });
  Object.assign(line.getOrAdd(Stroke), { width, color, points: [from, to].map((x) => ({ x, y: 0 })) });
  return line;
}

/** Adds a button with a small image. Its touch area is larger, unless `look` has another size. */
export function addSmallButton(
  parent: Node,
  frame: 'back' | 'arrow' | 'cross' | 'smallCross' | 'bigCross',
  look: NodeLook,
  click: () => void,
  owner: object,
): Node {
  const node = addNode(parent, frame, { width: TOUCH, height: TOUCH, ...look });
  promoUI.add(node, frame, {}, 'face');
  const button = node.getOrAdd(Button);
  button.pressedScale = 0.94;
  button.onClick(click, owner);
  return node;
}

/** Adds the wide image of a game. Until it has loaded, a plate with the game's name shows. */
export function addBanner(parent: Node, game: RecommendItem, size: { width: number; height: number }): Node {
  const banner = addNode(parent, game.appid, size);
  promoUI.stretch(banner, 'panel', size, 'plate', 'sliced');
  addLabel(banner, 'name', game.title ?? '', 40, { color: CREAM });
  const picture = addNode(banner, 'picture', size);
  picture.getOrAdd(Sprite).sizeMode = 'fixed';
  loadPicture(game.bannerImg, (frame) => {
    if (!frame) error('no banner picture', game.appid);
    else if (picture.isValid) picture.get(Sprite)!.frame = frame;
  });
  return banner;
}

/** Returns the `cancelType` of a jump: what opens if the host refuses the jump. In landscape only type 0 exists. */
export function cancelTypeOf(given: unknown): number | undefined {
  if (typeof given !== 'number') return undefined;
  if (visible().width < visible().height) return Math.max(0, given);
  return given === 0 ? 0 : undefined;
}
