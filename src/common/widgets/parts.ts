/** Functions that build the nodes of screens, enemies and so on: images, texts, numbers, touch blockers. A screen can
 *  add its nodes in its fields, from back to front: `readonly node_ui = addNode(this.node, 'ui');`. */
import {
  type AssetRef,
  type Atlas,
  type Class,
  type Color,
  type Component,
  definePrefab,
  engine,
  Label,
  type Look,
  Node,
  registerComponent,
  Sprite,
  TouchBlocker,
} from '../../engine';
import type { Enum_Num } from '../CommonEnum';
import { GValue } from '../GValue';
import { PfNum } from './PfNum';

export const INK: Color = { r: 43, g: 27, b: 63 };
export const CREAM: Color = { r: 255, g: 246, b: 228 };

/** Position, size, colour and so on of a node. `scale` sets both `scaleX` and `scaleY`. */
export type NodeLook = Partial<Look> & { scale?: number };

export function setLook(node: Node, { scale, ...look }: NodeLook): Node {
  if (scale !== undefined) Object.assign(node, { scaleX: scale, scaleY: scale });
  return Object.assign(node, look);
}
function addWithLook(parent: Node, node: Node, look: NodeLook): Node {
  setLook(node, look);
  parent.add(node);
  return node;
}

export const addNode = (parent: Node, name: string, look: NodeLook = {}): Node =>
  addWithLook(parent, new Node(name), look);

/** Adds a node with an image from an atlas. The node is named after the image, unless `look` has a name. */
export function addImage(
  parent: Node,
  frame: string,
  look: NodeLook & { name?: string } = {},
  atlas: Atlas | null = GValue.Atlas_Game,
): Node {
  const node = new Node(frame);
  node.getOrAdd(Sprite).frame = atlas?.frame(frame) ?? null;
  return addWithLook(parent, node, look);
}

/** Defines the prefab of a component that adds its own nodes. The last part of `path` is the component's name. */
export function defineComponentPrefab(path: string, type: Class<Component>, needs: readonly AssetRef[]): void {
  registerComponent(path.slice(path.lastIndexOf('/') + 1), type);
  definePrefab(path, needs, (root) => void root.getOrAdd(type));
}

/** Refers to the prefab of a part of a screen. List it in the screen's `needs`: `addScreenPart` can't wait for it. */
export const partRef = (name: string): AssetRef => ({ kind: 'prefab', path: `prefab/ui/${name}` });
export function addScreenPart(holder: Node, name: string): Component {
  const node = engine.assets.getLoaded('prefab', partRef(name).path)!.instantiate();
  holder.add(node);
  return node.get(name.slice(name.lastIndexOf('/') + 1))!;
}

/** Images of an atlas, by name. With "star" in `names`, `setImage` and `add` also accept "star1", "star2" and so on. */
export class AtlasImages<N extends string> {
  readonly need: AssetRef;

  constructor(
    path: string,
    readonly names: readonly N[],
  ) {
    this.need = { kind: 'atlas', path };
  }

  get atlas(): Atlas | null {
    return engine.assets.getLoaded('atlas', this.need.path);
  }

  setImage(node: Node, frame: N | `${N}${number}`): void {
    node.getOrAdd(Sprite).frame = this.atlas?.frame(frame) ?? null;
  }

  add(parent: Node, frame: N | `${N}${number}`, look: NodeLook & { name?: string } = {}, name: string = frame): Node {
    return addImage(parent, frame, { name, ...look }, this.atlas);
  }

  /** Adds an image that is stretched to the width and height in `look`, if given. */
  addStretched(
    parent: Node,
    frame: N,
    look: NodeLook = {},
    name: string = frame,
    draw: Sprite['drawMode'] = 'simple',
  ): Node {
    const node = this.add(parent, frame, {}, name);
    Object.assign(node.getOrAdd(Sprite), { sizeMode: 'fixed', drawMode: draw });
    return setLook(node, look);
  }
}

export function addLabel(parent: Node, name: string, text: string, fontSize: number, look: NodeLook = {}): Label {
  const label = addNode(parent, name, look).getOrAdd(Label);
  label.fontSize = fontSize;
  label.text = text;
  return label;
}

interface NumberLook {
  atlas: Atlas | null;
  spacing: number;
  scale?: number;
  anchorX?: number;
}

/** Adds a number made of images. With `anchorX` 0 it starts at the holder's position, with 0.5 it is centred there. */
export function addNumber(
  holder: Node,
  style: Enum_Num,
  { atlas, spacing, scale = 1, anchorX = 0.5 }: NumberLook,
): PfNum {
  const node = addWithLook(holder, GValue.pf_num.instantiate(), { scale });
  const number = node.getOrAdd(PfNum);
  number.setParam(style, { x: anchorX, y: 0.5 }, spacing, atlas);
  return number;
}

/** Sets the text, and gives its width to the number's parent, so that a row leaves enough room for the number. */
export function showNumberResizingParent(number: PfNum, text: string): void {
  number.setString(text);
  const { node } = number;
  if (node.parent) node.parent.width = number.size.width * node.scaleX;
}

/** Adds an invisible node: touches that begin on it don't reach the nodes behind it. */
export function addTouchBlocker(parent: Node, name: string, look: NodeLook = {}): Node {
  const node = addNode(parent, name, { width: 2000, height: 3000, ...look });
  node.getOrAdd(TouchBlocker);
  return node;
}
