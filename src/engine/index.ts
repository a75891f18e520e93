/** The engine's public surface: game code imports from here and from nowhere below. */
import { Component } from './node/Component';
import type { Node } from './node/Node';
import type { Clip, Color, Frame, ScrollEvent, SkeletonData, Vec2 } from './types';

export { Collider } from './collision/Collider';
export { createEngine, engine } from './engine';
export { Component } from './node/Component';
export { Node } from './node/Node';
export { NodePool } from './node/pool';
export { definePrefab } from './node/prefabs';
export { classOf, register } from './node/registry';
export { defineScene } from './node/scenes';
export { cutFrame } from './resources/atlas';
export { act } from './time/actions';
export type * from './types';

// Still to come: each of these gives way to the export of the real thing.
export declare class Sprite extends Component {
  frame: Frame | null;
  sizeMode: 'trimmed' | 'raw' | 'fixed';
  draw: 'simple' | 'sliced' | 'tiled' | 'filled';
  fill: { kind: 'horizontal' | 'radial'; start: number; range: number; centre: Vec2 };
}
export declare class Label extends Component {
  text: string | readonly { text: string; bold?: boolean; color?: Color }[];
  font: string;
  fontSize: number;
  lineHeight: number;
  align: 'left' | 'center' | 'right';
  overflow: 'grow' | 'wrap' | 'cut';
  outline: { width: number; color: Color } | null;
}
export declare class Layout extends Component {
  kind: 'row' | 'column' | 'grid';
  gap: Vec2;
  padding: { left: number; right: number; top: number; bottom: number };
  reverse: boolean;
  growToContent: boolean;
}
export declare class Edges extends Component {
  target: Node | null;
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
  apply(): void;
}
export declare class Mask extends Component {
  kind: 'box' | 'picture';
  alphaFrom: number;
}
export declare class Button extends Component {
  interactable: boolean;
  pressedScale: number;
  onClick(fn: () => void, owner: object): void;
}
export declare class TouchBlocker extends Component {}
export declare class ScrollView extends Component {
  content: Node;
  axis: 'x' | 'y';
  scrollable: boolean;
  inertia: boolean;
  brake: number;
  bounceSeconds: number;
  readonly offset: Vec2;
  readonly maxOffset: Vec2;
  scrollTo(offset: Vec2, seconds?: number): void;
  onScroll(fn: (event: ScrollEvent) => void, owner: object): void;
}
export declare class PageView extends ScrollView {
  page: number;
  dots: boolean;
  addPage(page: Node): void;
  onPage(fn: (page: number) => void, owner: object): void;
}
export declare class Toggles extends Component {
  checked: string;
  onChange(fn: (key: string) => void, owner: object): void;
}
export declare class EditBox extends Component {
  text: string;
  placeholder: string;
  maxLength: number;
}
export declare class Stroke extends Component {
  points: readonly Vec2[];
  width: number;
  color: Color;
}

export declare class Skeleton extends Component {
  data: SkeletonData | null;
  skin: string;
  speed: number;
  additive: boolean;
  play(animation: string, loop?: boolean): void;
  queue(animation: string, loop?: boolean): void;
  mix(from: string, to: string, seconds: number): void;
  bone(name: string): Vec2 | null;
  onComplete(fn: (animation: string) => void, owner: object): void;
  onEvent(fn: (event: string, animation: string) => void, owner: object): void;
}
export declare class ClipPlayer extends Component {
  clips: readonly Clip[];
  play(clip?: string): void;
  stop(): void;
  onFinished(fn: (clip: string) => void, owner: object): void;
}
