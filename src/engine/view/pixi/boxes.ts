/** The renderer's display objects, placed by matrix, so that the tree's own numbers need no second computing. */
import { Container, Mesh, MeshGeometry, Sprite } from 'pixi.js';
import type { Patch } from '../patches';

export class Box extends Container {
  /** What `place` wrote stays. */
  override updateLocalTransform(): void {}

  place(a: number, b: number, c: number, d: number, x: number, y: number): void {
    this.localTransform.set(a, b, c, d, x, y);
    this._onUpdate();
  }
}

/** One picture, measured in its own pixels from its upper left corner. */
export class Quad extends Sprite {
  override updateLocalTransform(): void {}

  place(a: number, b: number, c: number, d: number, x: number, y: number): void {
    this.localTransform.set(a, b, c, d, x, y);
    this._onUpdate();
  }
}

/** A picture in triangles. */
export class Patchwork extends Mesh<MeshGeometry> {
  constructor() {
    super({ geometry: new MeshGeometry({}) });
  }

  show({ places, spots, triangles }: Patch): void {
    const { geometry } = this;
    geometry.positions = places;
    geometry.uvs = spots;
    geometry.indices = triangles;
    this.onViewUpdate();
  }
}
