/** Keeps the renderer's display objects up to date with the nodes; only changed nodes cost time. */
import { settle } from '../../node/arrange';
import type { Component } from '../../node/Component';
import { Changed, takeChanges } from '../../node/changes';
import { life } from '../../node/life';
import type { Node } from '../../node/Node';
import { Mask } from '../Mask';
import { ScrollView } from '../ScrollView';
import { Box, type Quad } from './boxes';
import { type Course, Glide, type Values } from './Glide';
import { isDrawn, type Part, partOf, QuadPart } from './parts';
import { Stencil } from './stencils';

const place = new Float64Array(6);
/** A node gets a display object when it is first visible: many effects wait with opacity 0 and are never shown. */
const isShown = (node: Node) => node.isActive && node.ready && (node.drawn !== null || node.opacity > 0);
/** The content of a scroll view may be large: with a render group of its own, it is moved as a whole. */
const isScrolled = (node: Node) => node.arrangers?.some((a) => a instanceof ScrollView && a.scrolls(node)) ?? false;

export class Tree {
  readonly view = new Box();
  private readonly disordered = new Set<Node>();
  private readonly glide = new Glide();
  private readonly take = (node: Node, bits: number) => {
    const shown = node.drawn as Shown | null;
    if (bits & Changed.Gone) {
      shown?.free();
      node.drawn = null;
      return;
    }
    if (bits & Changed.Shown || (!shown && bits & Changed.Shade)) this.disorder(node.parent);
    if (bits & Changed.Children) this.disordered.add(node);
    shown?.change(bits);
    if (shown && bits & Changed.Place) this.glide.note(shown, (bits & Changed.Shown) > 0);
  };

  /** Called after the ticks of a frame, which lasted `seconds` in all. */
  update(seconds: number): void {
    settle();
    this.glide.begin(seconds);
    takeChanges(this.take);
    this.glide.end();
    for (const node of this.disordered) (node.drawn as Shown | null)?.arrange();
    this.disordered.clear();
    const { root } = life;
    const top = root && this.shownOf(root).box;
    if (!top || this.view.children[0] === top) return;
    this.view.removeChildren();
    this.view.addChild(top);
  }

  /** Moves the display objects on for an extra frame, `seconds` after the last tick. */
  goOn(seconds: number): void {
    this.glide.show(seconds);
  }

  shownOf(node: Node): Shown {
    if (!node.drawn) new Shown(node, this);
    return node.drawn as Shown;
  }

  /** Has the display objects of the node's children sorted again. */
  disorder(node: Node | null): void {
    if (node) this.disordered.add(node);
  }
}

/** The display objects of one node. If the node has just one image and nothing else, `box` is that image; if not, it is
 *  a container for what the components draw and for the node's children. */
class Shown {
  box: Box | Quad = new Box();
  course: Course | null = null;
  private plain: QuadPart | null = null;
  private parts: Part[] = [];
  private stencil: Stencil | null = null;
  private children: readonly Shown[] = [];

  constructor(
    readonly node: Node,
    private readonly tree: Tree,
  ) {
    node.drawn = this;
    this.rebuild();
    this.place();
    this.arrange();
  }

  change(bits: number): void {
    const { Picture, Size, Shade, Place } = Changed;
    const before = this.box;
    if (bits & (Picture | Changed.Children) && !this.isUpToDate()) this.rebuild();
    else if (bits & (Picture | Size)) this.draw();
    if (bits & Shade) this.shade();
    if (bits & Place || this.box !== before || (this.plain && bits & (Picture | Size))) this.place();
  }

  /** Puts the display objects of the visible children in order, and removes those of the others. */
  arrange(): void {
    const { box, node, tree } = this;
    if (this.plain) return;
    const children = node.children.filter(isShown).map((child) => tree.shownOf(child));
    const staying = new Set(children);
    for (const child of this.children) if (!staying.has(child) && child.box.parent === box) box.removeChild(child.box);
    this.children = children;
    let at = this.parts.length + (this.stencil ? 1 : 0);
    for (const child of children) {
      if (box.children[at] !== child.box) box.addChildAt(child.box, at);
      at++;
    }
  }

  free(): void {
    for (const part of this.parts) part.free();
    this.stencil?.free();
    if (!this.plain) this.box.destroy();
  }

  private isUpToDate(): boolean {
    const { node, parts, stencil } = this;
    let at = 0;
    let mask: Component | null = null;
    for (const component of node.components) {
      if (!component.enabled) continue;
      if (component instanceof Mask) mask = component;
      if (!isDrawn(component)) continue;
      const part = parts[at++];
      if (part?.component !== component || part.isOutdated?.()) return false;
    }
    const isPlain = at === 1 && !mask && node.children.length === 0 && parts[0] instanceof QuadPart;
    return (
      at === parts.length && (stencil?.mask ?? null) === mask && !stencil?.isOutdated() && isPlain === !!this.plain
    );
  }

  private rebuild(): void {
    const { node } = this;
    const old = this.parts;
    const components = node.components.filter((component) => component.enabled);
    this.parts = components.filter(isDrawn).map((component) => {
      const known = old.find((part) => part.component === component && !part.isOutdated?.());
      return known ?? partOf(component);
    });
    const mask = components.find((component) => component instanceof Mask);
    if (this.stencil && (this.stencil.mask !== mask || this.stencil.isOutdated())) {
      this.box.mask = null;
      this.stencil.free();
      this.stencil = null;
    }
    if (mask && !this.stencil) this.stencil = new Stencil(mask);
    const [first] = this.parts;
    const isPlain = this.parts.length === 1 && !mask && node.children.length === 0;
    const before = this.box;
    const wasPlain = this.plain;
    this.plain = isPlain && first instanceof QuadPart ? first : null;
    if (this.plain) {
      this.plain.view.removeFromParent();
      this.box = this.plain.view;
    } else if (wasPlain) {
      // From now on the opacity is set on the new container, not on the image.
      wasPlain.view.alpha = 1;
      wasPlain.view.visible = true;
      this.box = new Box();
    }
    for (const part of old) if (!this.parts.includes(part)) part.free();
    if (this.box !== before) {
      if (!wasPlain) before.destroy();
      else if (!before.destroyed) before.removeFromParent();
      this.children = [];
      this.tree.disorder(node.parent);
    }
    const { box, stencil } = this;
    if (!this.plain) {
      const views = this.parts.map((part) => part.view);
      if (stencil) views.unshift(stencil.view);
      views.forEach((view, at) => {
        box.addChildAt(view, at);
      });
      if (stencil) box.setMask({ mask: stencil.view, channel: 'alpha' });
      if (isScrolled(node)) box.enableRenderGroup();
    }
    this.draw();
    this.shade();
  }

  private shade(): void {
    const { box, node } = this;
    box.visible = node.opacity > 0;
    box.alpha = node.opacity / 255;
    for (const part of this.parts) part.shade?.();
  }

  private draw(): void {
    this.stencil?.draw();
    if (this.plain) this.plain.measure();
    else for (const part of this.parts) part.draw();
  }

  /** Moves the display object to where the node is, or would be with other values. */
  place(values?: Values): void {
    const { box, node, plain } = this;
    if (values) node.writePlace(place, ...values);
    else node.writePlace(place);
    const [a, b, c, d, x, y] = [place[0]!, place[1]!, place[2]!, place[3]!, place[4]!, place[5]!];
    if (plain) {
      const { scaleX, scaleY, left, top } = plain;
      box.place(a * scaleX, b * scaleX, -c * scaleY, -d * scaleY, a * left + c * top + x, b * left + d * top + y);
    } else box.place(a, b, c, d, x, y);
  }
}
