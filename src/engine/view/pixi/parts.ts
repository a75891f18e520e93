/** The display objects for components that draw something: sprites, labels, skeletons and others. */
import { type Container, SmoothGraphics } from 'pixi.js';
import { logWarning } from '../../log';
import type { Component } from '../../node/Component';
import type { Frame } from '../../resources/atlas';
import type { Class } from '../../types';
import { EditBox } from '../EditBox';
import { Label } from '../Label';
import { filledMesh, type ImageMesh, slicedMesh, tiledMesh } from '../patches';
import { Sprite } from '../Sprite';
import { Stroke } from '../Stroke';
import { Skeleton } from '../skeleton/Skeleton';
import { MatrixContainer, Quad, TriangleMesh } from './boxes';
import { EditPart } from './EditPart';
import { LabelPart } from './LabelPart';
import { textureOf } from './textures';

export interface Part {
  readonly component: Component;
  /** `draw` positions this object in the space of the node: units from the node's anchor, y upwards. */
  readonly view: Container;
  /** Brings `view` up to date with the component, and with the node's size and anchor. */
  draw(): void;
  updateColor?(): void;
  /** Whether the component now needs another kind of part, for example a sprite that has become `tiled`. */
  isOutdated?(): boolean;
  destroy(): void;
}

const partType = <C extends Component>(type: Class<C>, make: (component: C) => Part) => ({ type, make }) as const;
const partTypes = [
  partType(Sprite, (sprite) => (sprite.drawMode === 'simple' ? new QuadPart(sprite) : new MeshPart(sprite))),
  partType(Label, (label) => new LabelPart(label)),
  partType(Skeleton, (skeleton) => new SkeletonPart(skeleton)),
  partType(Stroke, (stroke) => new StrokePart(stroke)),
  partType(EditBox, (box) => new EditPart(box)),
];

export const drawsSomething = (component: Component): boolean =>
  partTypes.some(({ type }) => component instanceof type);

export function createPart(component: Component): Part {
  const { make } = partTypes.find(({ type }) => component instanceof type)!;
  return (make as (component: Component) => Part)(component);
}

/** A `simple` sprite, drawn as one rectangle. */
export class QuadPart implements Part {
  readonly view = new Quad();
  /** Size of one image pixel in units of the node, and the position of the image's upper left corner. */
  scaleX = 0;
  scaleY = 0;
  left = 0;
  top = 0;

  constructor(readonly component: Sprite) {}

  isOutdated(): boolean {
    return this.component.drawMode !== 'simple';
  }

  draw(): void {
    this.updateTexture();
    this.view.setMatrix(this.scaleX, 0, 0, -this.scaleY, this.left, this.top);
  }

  updateColor(): void {
    this.view.tint = this.component.node.tint;
  }

  /** Sets the texture and computes `scaleX`, `scaleY`, `left` and `top`, but doesn't move the display object. */
  updateTexture(): void {
    const { view, component: sprite } = this;
    const { node, frame } = sprite;
    view.texture = textureOf(frame);
    if (!frame) return;

    let { width, height } = node;
    this.left = -node.anchorX * width;
    this.top = (1 - node.anchorY) * height;
    // `raw`: the node's box stands for the area of `rawWidth` x `rawHeight`. The image may be smaller or larger.
    if (sprite.sizeMode === 'raw') {
      const [stretchX, stretchY] = [width / frame.rawWidth, height / frame.rawHeight];
      this.left += ((frame.rawWidth - frame.width) / 2 + frame.offset.x) * stretchX;
      this.top -= ((frame.rawHeight - frame.height) / 2 - frame.offset.y) * stretchY;
      width = frame.width * stretchX;
      height = frame.height * stretchY;
    }

    // unscaled, the texture is as large as `area`, which is in pixels of the file
    this.scaleX = width / frame.area.width;
    this.scaleY = height / frame.area.height;
  }

  destroy(): void {
    this.view.destroy();
  }
}

/** A sprite that is drawn sliced, tiled or filled. */
class MeshPart implements Part {
  readonly view = new TriangleMesh();

  constructor(readonly component: Sprite) {}

  isOutdated(): boolean {
    return this.component.drawMode === 'simple';
  }

  draw(): void {
    const { view, component: sprite } = this;
    const { node, frame } = sprite;
    view.visible = frame !== null && node.width > 0 && node.height > 0;
    if (!frame || !view.visible) return;

    // Only `simple` sprites show missing margins as transparent: this one may show parts of other images there.
    if (frame.lacksMargins)
      logWarning(`image "${frame.name}" lacks its margins in the atlas, so it can't be drawn ${sprite.drawMode}`, node);

    view.texture = textureOf(frame);
    view.position.set(-node.anchorX * node.width, -node.anchorY * node.height);
    view.setTriangles(meshOf(sprite, frame));
  }

  updateColor(): void {
    this.view.tint = this.component.node.tint;
  }

  destroy(): void {
    const { geometry } = this.view;
    this.view.destroy();
    geometry.destroy();
  }
}

function meshOf(sprite: Sprite, frame: Frame): ImageMesh {
  const { node } = sprite;
  if (sprite.drawMode === 'filled') return filledMesh(node, sprite.ownFill);
  if (sprite.drawMode === 'tiled')
    return tiledMesh(node, frame, { x: 0.5 / frame.area.width, y: 0.5 / frame.area.height });
  const [thirdX, thirdY] = [frame.width / 3, frame.height / 3];
  const edges = frame.edges ?? { left: thirdX, right: thirdX, top: thirdY, bottom: thirdY };
  return slicedMesh(node, frame, edges);
}

class StrokePart implements Part {
  readonly view = new SmoothGraphics();

  constructor(readonly component: Stroke) {}

  draw(): void {
    const { view, component } = this;
    const { points, width, color } = component;
    const [first, ...others] = points;
    view.clear();
    if (!first) return;
    if (others.length === 0) {
      view.circle(first.x, first.y, width / 2).fill(color);
      return;
    }

    view.moveTo(first.x, first.y);
    for (const { x, y } of others) view.lineTo(x, y);
    view.stroke({ width, color, cap: 'round', join: 'round' });
  }

  destroy(): void {
    this.view.destroy();
  }
}

class SkeletonPart implements Part {
  readonly view = new MatrixContainer();
  private readonly quads: Quad[] = [];

  constructor(readonly component: Skeleton) {}

  draw(): void {
    const { view, quads, component: skeleton } = this;
    const slots = skeleton.slots();
    while (quads.length < slots.length) {
      const quad = new Quad();
      quad.anchor.set(0.5);
      quads.push(view.addChild(quad));
    }
    while (quads.length > slots.length) quads.pop()?.destroy();

    for (let i = 0; i < slots.length; i++) {
      const quad = quads[i]!;
      const { frame, a, b, c, d, x, y, tint, alpha, additive } = slots[i]!;
      quad.visible = frame !== null && alpha > 0;
      if (!frame || !quad.visible) continue;

      const unitsPerPixel = 1 / frame.scale;
      quad.texture = textureOf(frame);
      quad.tint = tint;
      quad.alpha = alpha;
      quad.blendMode = additive ? 'add' : 'normal';
      // c and d change their sign because the image's own y axis points down
      quad.setMatrix(a * unitsPerPixel, b * unitsPerPixel, -c * unitsPerPixel, -d * unitsPerPixel, x, y);
    }
  }

  updateColor(): void {
    this.view.tint = this.component.node.tint;
  }

  destroy(): void {
    this.view.destroy({ children: true });
  }
}
