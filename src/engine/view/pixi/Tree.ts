/** Keeps the renderer's display objects up to date with the nodes. */
import { updateLayouts } from '../../node/arrange';
import type { Component } from '../../node/Component';
import { Changed, takeChanges } from '../../node/changes';
import { lifecycle } from '../../node/life';
import type { Node } from '../../node/Node';
import { Mask } from '../Mask';
import { ScrollView } from '../ScrollView';
import { MatrixContainer, type Quad } from './boxes';
import { Glide, type Movement, type Values } from './Glide';
import { createPart, drawsSomething, type Part, QuadPart } from './parts';
import { Stencil } from './stencils';

const matrix = new Float64Array(6);
/** Nodes with opacity 0 get no display object until their opacity changes, as some are never shown. */
const isVisible = (node: Node) => node.isActive && node.hasStarted && node.opacity > 0;
/** The content of a scroll view may be large: with a render group of its own, it is moved as a whole. */
const isScrollContent = (node: Node) =>
  node.arrangers?.some((a) => a instanceof ScrollView && a.isContent(node)) ?? false;

export class Tree {
  readonly view = new MatrixContainer();
  private readonly nodesWithChangedChildren = new Set<Node>();
  private readonly movements = new Glide();
  private readonly applyChange = (node: Node, bits: number) => {
    const view = node.nodeView as NodeView | null;
    if (bits & Changed.Destroyed) {
      view?.destroy();
      node.nodeView = null;
      return;
    }

    if (bits & Changed.Children) this.updateChildrenLater(node);
    view?.applyChanges(bits);
    this.updateParentIfShownOrHidden(node);
    if (view && bits & Changed.Transform) this.movements.recordMove(view, (bits & Changed.Active) > 0);
  };

  /** Brings the display objects up to date after the ticks of a frame, which lasted `seconds` in all. */
  update(seconds: number): void {
    updateLayouts();

    // `applyChange` also fills `nodesWithChangedChildren`, and records how nodes move: extra frames between two ticks
    // show moving nodes a little further on. Those that have stopped since then must be put back.
    this.movements.beginRecording(seconds);
    takeChanges(this.applyChange);
    this.movements.putStoppedNodesBack();

    // The loop also reaches nodes that are added meanwhile: parents of nodes that now have something to draw, or nothing.
    for (const node of this.nodesWithChangedChildren) {
      this.nodesWithChangedChildren.delete(node);
      (node.nodeView as NodeView | null)?.updateChildren();
      this.updateParentIfShownOrHidden(node);
    }

    const { root } = lifecycle;
    const rootObject = root && this.getOrCreateView(root).displayObject;
    const isRootShown = this.view.children[0] === rootObject;
    if (!rootObject || isRootShown) return;
    this.view.removeChildren();
    this.view.addChild(rootObject);
  }

  /** `seconds`: time since the last tick. */
  prepareExtraFrame(seconds: number): void {
    this.movements.prepareExtraFrame(seconds);
  }

  getOrCreateView(node: Node): NodeView {
    return (node.nodeView as NodeView | null) ?? new NodeView(node, this);
  }

  updateChildrenLater(node: Node | null): void {
    if (node) this.nodesWithChangedChildren.add(node);
  }

  private updateParentIfShownOrHidden(node: Node): void {
    const view = node.nodeView as NodeView | null;
    const isShown = view !== null && view.displayObject.parent !== null;
    const mustBeShown = isVisible(node) && !view?.isEmpty;
    if (isShown !== mustBeShown) this.updateChildrenLater(node.parent);
  }
}

/** The image of a node that draws just one `simple` sprite, without mask or children; null for all other nodes. */
function onlyImage(node: Node, parts: readonly Part[], mask: Component | null): QuadPart | null {
  const [first] = parts;
  const isAlone = parts.length === 1 && !mask && node.children.length === 0;
  return isAlone && first instanceof QuadPart ? first : null;
}

/** Draws one node. If `onlyImage` finds an image, `displayObject` is that image; if not, it is a container for what the
 *  components draw and for the node's children. */
class NodeView {
  displayObject: MatrixContainer | Quad = new MatrixContainer();
  movement: Movement | null = null;
  private singleImage: QuadPart | null = null;
  private parts: Part[] = [];
  private stencil: Stencil | null = null;
  private childViews: readonly NodeView[] = [];

  constructor(
    readonly node: Node,
    private readonly tree: Tree,
  ) {
    node.nodeView = this;
    this.rebuild();
    this.updateMatrix();
    this.updateChildren();
  }

  applyChanges(bits: number): void {
    const { Content, Size, Color, Transform, Children } = Changed;
    const oldObject = this.displayObject;
    if (bits & (Content | Children) && !this.isUpToDate()) this.rebuild();
    else if (bits & (Content | Size)) this.draw();
    if (bits & Color) this.updateOpacityAndColor();

    const isNewObject = this.displayObject !== oldObject;
    const hasNewImageSize = this.singleImage && bits & (Content | Size);
    if (bits & Transform || isNewObject || hasNewImageSize) this.updateMatrix();
  }

  /** Whether neither this node nor a visible node below it draws anything. */
  get isEmpty(): boolean {
    return this.parts.length + this.childViews.length === 0;
  }

  /** Puts the display objects of the children in order, and removes those of former children and of children that are
   *  hidden or draw nothing: the renderer would move even these in each frame. */
  updateChildren(): void {
    const { displayObject, node, tree } = this;
    if (this.singleImage) return; // only nodes without children have one

    const childViews = node.children
      .filter(isVisible)
      .map((child) => tree.getOrCreateView(child))
      .filter((view) => !view.isEmpty);
    const staying = new Set(childViews);
    for (const child of this.childViews) {
      const isMine = child.displayObject.parent === displayObject; // the child may have moved to another node
      if (!staying.has(child) && isMine) displayObject.removeChild(child.displayObject);
    }
    this.childViews = childViews;

    // The mask's shape and what the components draw come before the children.
    let index = this.parts.length + (this.stencil ? 1 : 0);
    for (const child of childViews) {
      if (displayObject.children[index] !== child.displayObject) displayObject.addChildAt(child.displayObject, index);
      index++;
    }
  }

  destroy(): void {
    for (const part of this.parts) part.destroy();
    this.stencil?.destroy();
    if (!this.singleImage) this.displayObject.destroy();
  }

  /** Whether the parts, the mask and the kind of display object (image or container) still fit the node. */
  private isUpToDate(): boolean {
    const { node, parts, stencil } = this;
    let partCount = 0;
    let mask: Component | null = null;
    for (const component of node.components) {
      if (!component.enabled) continue;
      if (component instanceof Mask) mask = component;
      if (!drawsSomething(component)) continue;
      const part = parts[partCount];
      if (part?.component !== component || part.isOutdated?.()) return false;
      partCount++;
    }
    if (partCount !== parts.length) return false;

    const hasSameMask = (stencil?.mask ?? null) === mask && !stencil?.isOutdated();
    return hasSameMask && onlyImage(node, parts, mask) === this.singleImage;
  }

  /** Creates the parts for the node's components, but keeps those that still fit. May replace `displayObject`. */
  private rebuild(): void {
    const { node } = this;
    const components = node.components.filter((component) => component.enabled);
    const oldParts = this.parts;
    this.parts = components.filter(drawsSomething).map((component) => {
      const usable = oldParts.find((part) => part.component === component && !part.isOutdated?.());
      return usable ?? createPart(component);
    });

    const mask = components.find((component) => component instanceof Mask);
    // before `displayObject` is replaced below, because this takes an outdated mask off the old object
    this.updateStencil(mask);

    const newImage = onlyImage(node, this.parts, mask ?? null);
    const staysContainer = !this.singleImage && !newImage; // a single image that stays needs no `rebuild`
    if (!staysContainer) this.replaceDisplayObject(newImage);
    // only now, because `replaceDisplayObject` still changes the old image
    for (const part of oldParts) if (!this.parts.includes(part)) part.destroy();

    if (!this.singleImage) this.fillContainer();
    this.draw();
    this.updateOpacityAndColor();
  }

  /** The new display object is `newImage` or, if that is null, an empty container. */
  private replaceDisplayObject(newImage: QuadPart | null): void {
    const { displayObject: oldObject, singleImage: oldImage } = this;
    newImage?.view.removeFromParent(); // it may have been a part in the old container
    if (oldImage) {
      // The image may become a part in the new container. That has the node's opacity, so the image must be opaque.
      oldImage.view.alpha = 1;
      oldImage.view.removeFromParent();
    } else oldObject.destroy(); // but not its parts, which may be used again

    this.singleImage = newImage;
    this.displayObject = newImage?.view ?? new MatrixContainer();
    this.childViews = [];
    this.tree.updateChildrenLater(this.node.parent); // the parent then shows the new object
  }

  private updateStencil(mask: Mask | undefined): void {
    if (this.stencil && (this.stencil.mask !== mask || this.stencil.isOutdated())) {
      this.displayObject.mask = null;
      this.stencil.destroy();
      this.stencil = null;
    }
    if (mask && !this.stencil) this.stencil = new Stencil(mask);
  }

  private fillContainer(): void {
    const { displayObject, stencil } = this;
    const views = this.parts.map((part) => part.view);
    if (stencil) views.unshift(stencil.view);
    views.forEach((view, index) => {
      displayObject.addChildAt(view, index);
    });
    if (stencil) displayObject.setMask({ mask: stencil.view, channel: 'alpha' });
    if (isScrollContent(this.node)) displayObject.enableRenderGroup();
  }

  private updateOpacityAndColor(): void {
    const { displayObject, node } = this;
    displayObject.alpha = node.opacity / 255;
    for (const part of this.parts) part.updateColor?.();
  }

  private draw(): void {
    this.stencil?.draw();
    if (this.singleImage) this.singleImage.updateTexture();
    else for (const part of this.parts) part.draw();
  }

  /** Gives the display object the node's position, scale, rotation and skew, or the given ones. */
  updateMatrix(values?: Values): void {
    const { displayObject, node, singleImage } = this;
    if (values) node.writeLocalMatrix(matrix, ...values);
    else node.writeLocalMatrix(matrix);
    const [a, b, c, d, x, y] = [matrix[0]!, matrix[1]!, matrix[2]!, matrix[3]!, matrix[4]!, matrix[5]!];
    if (!singleImage) {
      displayObject.setMatrix(a, b, c, d, x, y);
      return;
    }

    // Here the display object is an image, not a container, so its matrix also has the image's scale and position.
    // c and d change their sign because the image's own y axis points down.
    const { scaleX, scaleY, left, top } = singleImage;
    const imageX = a * left + c * top + x;
    const imageY = b * left + d * top + y;
    displayObject.setMatrix(a * scaleX, b * scaleX, -c * scaleY, -d * scaleY, imageX, imageY);
  }
}
