/** Puts screens together: a node, a picture, a text, each with its place in one line. */
import { type Atlas, type Color, type Component, Label, type Look, Node, Sprite, TouchBlocker } from '../../engine';
import type { Enum_Num } from '../CommonEnum';
import { GValue } from '../GValue';
import { PfNum } from './PfNum';

/** Where a node stands and how it looks; `scale` counts in both directions. */
export type Place = Partial<Look> & { scale?: number };

export function place(node: Node, { scale, ...look }: Place): Node {
  if (scale !== undefined) Object.assign(node, { scaleX: scale, scaleY: scale });
  return Object.assign(node, look);
}

export function addNode(parent: Node, name: string, look: Place = {}): Node {
  const node = place(new Node(name), look);
  parent.add(node);
  return node;
}

/** A node with a picture. With a width or height of its own the picture is stretched over it; what is not given comes
 *  from the picture. */
export function addSprite(parent: Node, name: string, atlas: Atlas | null, frame: string, look: Place = {}): Sprite {
  const node = new Node(name);
  const sprite = node.getOrAdd(Sprite);
  sprite.frame = atlas?.frame(frame) ?? null;
  if (look.width !== undefined || look.height !== undefined) sprite.sizeMode = 'fixed';
  place(node, look);
  parent.add(node);
  return sprite;
}

/** A sentence in the game's text font. */
export function addLabel(parent: Node, name: string, text: string, fontSize: number, look: Place = {}): Label {
  const label = addNode(parent, name, look).getOrAdd(Label);
  label.fontSize = fontSize;
  label.text = text;
  return label;
}

export const INK: Color = { r: 43, g: 27, b: 63 };
export const CREAM: Color = { r: 255, g: 246, b: 228 };

/** A number in pictures, on a node of its own; `showNumber` writes it. */
export function addNumber(holder: Node, style: Enum_Num, spacing: number, atlas: Atlas | null, scale = 1): PfNum {
  const node = place(GValue.pf_num.instantiate(), { scale });
  holder.add(node);
  const number = node.getOrAdd(PfNum);
  number.setParam(style, { x: 0.5, y: 0.5 }, spacing, atlas);
  return number;
}

/** The holder takes the width of the text, so that its row makes room. */
export function showNumber(number: PfNum, text: string): void {
  number.setString(text);
  const { node } = number;
  if (node.parent) node.parent.width = number.size.width * node.scaleX;
}

/** Takes every touch, seen or not. */
export function addShield(parent: Node, name: string, look: Place = {}): Node {
  const node = addNode(parent, name, { width: 2000, height: 3000, ...look });
  node.getOrAdd(TouchBlocker);
  return node;
}

/** The first of its kind on the node or below it. */
export function below<T extends Component>(node: Node, type: new () => T): T {
  return node.getAllBelow(type)[0]!;
}
