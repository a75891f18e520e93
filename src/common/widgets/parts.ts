/** What screens, and all that lives in the battle, are put together from: pictures, groups, sentences, numbers, shields.
 *  The parts of a screen are its fields, from back to front: `readonly node_ui = group(this.node, 'ui');`. */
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

/** Where a node stands and how it looks; `scale` counts in both directions. */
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

/** A node without a picture. */
export const addNode = (parent: Node, name: string, look: NodeLook = {}): Node =>
  addWithLook(parent, new Node(name), look);

/** A picture of an atlas, which is called like its frame unless `look` says otherwise. */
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

/** The prefab of a component that puts itself together. Its class is called like the file. */
export function defineScreen(path: string, type: Class<Component>, needs: readonly AssetRef[]): void {
  registerComponent(path.slice(path.lastIndexOf('/') + 1), type);
  definePrefab(path, needs, (root) => void root.getOrAdd(type));
}

/** A part of a screen with a prefab of its own. Among the screen's needs, it is loaded when `addPart` wants it. */
export const partRef = (name: string): AssetRef => ({ kind: 'prefab', path: `prefab/ui/${name}` });
export function addPart(holder: Node, name: string): Component {
  const node = engine.assets.loaded('prefab', partRef(name).path)!.instantiate();
  holder.add(node);
  return node.get(name.slice(name.lastIndexOf('/') + 1))!;
}

/** The pictures of an atlas by their names. A name without its last digits stands for all numbers. */
export class AtlasImages<N extends string> {
  readonly need: AssetRef;

  constructor(
    path: string,
    readonly names: readonly N[],
  ) {
    this.need = { kind: 'atlas', path };
  }

  get atlas(): Atlas | null {
    return engine.assets.loaded('atlas', this.need.path);
  }

  show(node: Node, frame: N | `${N}${number}`): void {
    node.getOrAdd(Sprite).frame = this.atlas?.frame(frame) ?? null;
  }

  add(parent: Node, frame: N | `${N}${number}`, look: NodeLook = {}, name: string = frame): Node {
    return addImage(parent, frame, { name, ...look }, this.atlas);
  }

  /** Drawn over the size that `look` gives; a side that it leaves out is the picture's own. */
  stretch(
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

/** A sentence in the game's text font. */
export function addLabel(parent: Node, name: string, text: string, fontSize: number, look: NodeLook = {}): Label {
  const label = addNode(parent, name, look).getOrAdd(Label);
  label.fontSize = fontSize;
  label.text = text;
  return label;
}

/** A number in pictures, on a node of its own below its holder. `anchorX` 0: it begins there. */
export function addNumber(
  holder: Node,
  style: Enum_Num,
  spacing: number,
  atlas: Atlas | null,
  scale = 1,
  anchorX = 0.5,
): PfNum {
  const node = addWithLook(holder, GValue.pf_num.instantiate(), { scale });
  const number = node.getOrAdd(PfNum);
  number.setParam(style, { x: anchorX, y: 0.5 }, spacing, atlas);
  return number;
}

/** The holder takes the width of the text, so that its row makes room. */
export function showNumber(number: PfNum, text: string): void {
  number.setString(text);
  const { node } = number;
  if (node.parent) node.parent.width = number.size.width * node.scaleX;
}

/** Takes every touch, seen or not. */
export function addTouchBlocker(parent: Node, name: string, look: NodeLook = {}): Node {
  const node = addNode(parent, name, { width: 2000, height: 3000, ...look });
  node.getOrAdd(TouchBlocker);
  return node;
}
