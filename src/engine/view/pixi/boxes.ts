/** Display objects. All but `TriangleMesh` ignore `position`, `scale` and `rotation`: they have `setMatrix` instead. */
import { Container, Mesh, MeshGeometry, Sprite } from 'pixi.js';
import type { ImageMesh } from '../patches';

export class MatrixContainer extends Container {
  /** Does nothing, so that the matrix set by `setMatrix` stays. */
  override updateLocalTransform(): void {}

  setMatrix(a: number, b: number, c: number, d: number, x: number, y: number): void {
    this.localTransform.set(a, b, c, d, x, y);
    this._onUpdate();
  }
}

/** One image. Its own coordinates are in pixels of the image. */
export class Quad extends Sprite {
  override updateLocalTransform(): void {}

  setMatrix(a: number, b: number, c: number, d: number, x: number, y: number): void {
    this.localTransform.set(a, b, c, d, x, y);
    this._onUpdate();
  }
}

export class TriangleMesh extends Mesh<MeshGeometry> {
  constructor() {
    super({ geometry: new MeshGeometry({}) });
  }

  setTriangles({ positions, uvs, triangles }: ImageMesh): void {
    const { geometry } = this;
    geometry.positions = positions;
    geometry.uvs = uvs;
    geometry.indices = triangles;
    this.onViewUpdate();
  }
}
