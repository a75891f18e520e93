/** What all widgets are drawn with, and where they find their place. */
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

/** The prefab of a widget, or of the cells in it. `look` is the root's, before anything stands on it. */
export const defineWidget = (name: string, type: Class<Component>, look: NodeLook = {}): void =>
  definePrefab(`quillo/prefabs/${name}`, [promoUI.need], (root) => void setLook(root, look).getOrAdd(type));

export const BLACK: Color = { r: 0, g: 0, b: 0 };

/** Each touch area is at least so large, however small its picture. */
export const TOUCH = 88;

/** The view's sides. */
export const visible = (): { width: number; height: number } => engine.view;
/** Height by width. */
export const aspect = (): number => visible().height / visible().width;

/** The shorter side of the view, as a share of what a widget was made for. */
export const scaleFor = (side: number): number => Math.min(visible().width, visible().height) / side;
/** The same with one digit, never rounded up. */
export const roughScaleFor = (side: number): number => getSubFloatNumber(scaleFor(side), 1);

/** A point of the view, counted from its middle, as the parent of a widget sees it. */
export const fromMiddle = (parent: Node, x = 0, y = 0): Vec2 =>
  parent.toLocal({ x: visible().width / 2 + x, y: visible().height / 2 + y });

interface ListLook {
  width: number;
  height: number;
  x?: number;
  y?: number;
  /** Margins round the cells. */
  padding?: Partial<Layout['padding']>;
  gap?: Partial<Vec2>;
}

/** A window on cells: in rows from its top, one below the other, or side by side. */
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

/** Rows without names below their icons stand further apart. */
export function spreadRows({ content }: ScrollView): void {
  content.get(Layout)!.gap.y = 25;
}

const SHADE = 210;

/** Keeps touches from all that lies below it. */
export function addGround(parent: Node, name: string, frame: 'black' | 'paper', look: NodeLook = {}): Node {
  const size = { width: 3000, height: 3000 };
  const shield = addTouchBlocker(parent, name, { ...size, ...look });
  promoUI.stretch(shield, frame, size, 'ground', 'sliced');
  return shield;
}
/** A ground that will be seen once it has been darkened. */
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

/** A button as small as it is drawn, whose touch area is larger. */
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

/** A game's wide picture. Until it comes, and when it never does, a plate with the game's name shows. */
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

/** What opens when the player refuses a jump; on a view that lies on its side only the first kind does. */
export function cancelTypeOf(given: unknown): number | undefined {
  if (typeof given !== 'number') return undefined;
  if (visible().width < visible().height) return Math.max(0, given);
  return given === 0 ? 0 : undefined;
}
