/** Computes the triangles of sprites that are drawn sliced, tiled or filled. */
import type { Edges } from '../resources/atlas';
import type { Fill } from './Sprite';

export interface ImageMesh {
  /** x and y of each corner, in units from the lower left corner of the sprite. */
  readonly positions: Float32Array;
  /** x and y of each corner in the image, from 0 to 1, from its upper left corner. */
  readonly uvs: Float32Array;
  /** Three indexes of corners for each triangle. */
  readonly triangles: Uint32Array;
}
interface Size {
  width: number;
  height: number;
}
type Quad = [left: number, bottom: number, right: number, top: number];

/** Each rectangle in `quads` shows one part of the image. `parts`: the edges of these parts, from 0 to 1. */
function meshOfQuads(quads: readonly Quad[], parts: readonly Quad[]): ImageMesh {
  const positions: number[] = [];
  const uvs: number[] = [];
  const triangles: number[] = [];
  quads.forEach(([left, bottom, right, top], i) => {
    positions.push(left, bottom, right, bottom, right, top, left, top);
    const [partLeft, partBottom, partRight, partTop] = parts[i]!;
    const [lowerV, upperV] = [1 - partBottom, 1 - partTop];
    uvs.push(partLeft, lowerV, partRight, lowerV, partRight, upperV, partLeft, upperV);
    const corner = 4 * i;
    triangles.push(corner, corner + 1, corner + 2, corner, corner + 2, corner + 3);
  });
  return {
    positions: new Float32Array(positions),
    uvs: new Float32Array(uvs),
    triangles: new Uint32Array(triangles),
  };
}

/** Nine parts: the corners keep their size if they fit, the edges stretch in one direction, the middle in both. */
export function slicedMesh(size: Size, frame: Size, edges: Edges): ImageMesh {
  const cutsAlong = (length: number, frameLength: number, firstEdge: number, lastEdge: number) => {
    const shrink = Math.min(1, length / (firstEdge + lastEdge || 1));
    return {
      positions: [0, firstEdge * shrink, length - lastEdge * shrink, length],
      shares: [0, firstEdge / frameLength, 1 - lastEdge / frameLength, 1],
    };
  };
  const x = cutsAlong(size.width, frame.width, edges.left, edges.right);
  const y = cutsAlong(size.height, frame.height, edges.bottom, edges.top);

  const quads: Quad[] = [];
  const parts: Quad[] = [];
  for (let row = 0; row < 3; row++)
    for (let column = 0; column < 3; column++) {
      quads.push([x.positions[column]!, y.positions[row]!, x.positions[column + 1]!, y.positions[row + 1]!]);
      parts.push([x.shares[column]!, y.shares[row]!, x.shares[column + 1]!, y.shares[row + 1]!]);
    }
  return meshOfQuads(quads, parts);
}

/** Repeats the image from the lower left corner; the last tiles are cut off at the edges. `inset` is half a pixel as a
 *  share of the image: it keeps the colours of neighbours in the atlas out of the tiles. */
export function tiledMesh(size: Size, frame: Size, inset: { x: number; y: number }): ImageMesh {
  const minTileShare = 1e-3; // a narrower last tile is only a rounding error, and left out
  const tilesAlong = (length: number, tileLength: number, insetShare: number) =>
    Array.from({ length: Math.ceil(length / tileLength - minTileShare) }, (_, i) => {
      const visibleShare = Math.min(1, length / tileLength - i);
      return {
        from: i * tileLength,
        to: Math.min(length, (i + 1) * tileLength),
        partFrom: insetShare,
        partTo: insetShare + (1 - 2 * insetShare) * visibleShare,
      };
    });
  const columns = tilesAlong(size.width, frame.width, inset.x);
  const rows = tilesAlong(size.height, frame.height, inset.y);

  const quads: Quad[] = [];
  const parts: Quad[] = [];
  for (const row of rows)
    for (const column of columns) {
      quads.push([column.from, row.from, column.to, row.to]);
      parts.push([column.partFrom, row.partFrom, column.partTo, row.partTo]);
    }
  return meshOfQuads(quads, parts);
}

/** The visible part of a filled image, like a progress bar (`horizontal`, `vertical`) or a clock face (`radial`). */
export function filledMesh(size: Size, { kind, start, range, centre }: Fill): ImageMesh {
  const [from, to] = range < 0 ? [start + range, start] : [start, start + range]; // in widths, heights or full turns
  if (kind !== 'radial') {
    const first = Math.max(0, from);
    const last = Math.max(first, Math.min(1, to));
    const [left, bottom, right, top] = kind === 'horizontal' ? [first, 0, last, 1] : [0, first, 1, last];
    const quad: Quad = [left * size.width, bottom * size.height, right * size.width, top * size.height];
    return meshOfQuads([quad], [[left, bottom, right, top]]);
  }

  const isFullTurn = to - from >= 1;
  if (isFullTurn) return meshOfQuads([[0, 0, size.width, size.height]], [[0, 0, 1, 1]]);

  const border = [...borderPoints(size, centre, from, to)]; // counter-clockwise
  const points = [centre, ...border];
  // In `uvs`, y counts from the upper edge, so it is turned round here. Above, `meshOfQuads` does that.
  return {
    positions: new Float32Array(points.flatMap(({ x, y }) => [x * size.width, y * size.height])),
    uvs: new Float32Array(points.flatMap(({ x, y }) => [x, 1 - y])),
    triangles: new Uint32Array(border.slice(1).flatMap((_, i) => [0, i + 1, i + 2])),
  };
}

/** Points on the image's border, as seen from `centre`. `from` and `to` are directions: 0 is right, 0.25 is up. */
function* borderPoints({ width, height }: Size, centre: { x: number; y: number }, from: number, to: number) {
  const fullTurn = 2 * Math.PI;
  const distanceToEdge = (position: number, step: number) => {
    if (step === 0) return Number.POSITIVE_INFINITY;
    return step > 0 ? (1 - position) / step : -position / step;
  };
  const pointInDirection = (angle: number) => {
    const x = Math.cos(angle * fullTurn) / width;
    const y = Math.sin(angle * fullTurn) / height;
    const distance = Math.min(distanceToEdge(centre.x, x), distanceToEdge(centre.y, y));
    return { x: centre.x + x * distance, y: centre.y + y * distance };
  };

  const corners = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ].map(([x, y]) => {
    const angle = Math.atan2((y! - centre.y) * height, (x! - centre.x) * width) / fullTurn;
    const firstAfterFrom = angle + Math.ceil(from - angle);
    return { angle: firstAfterFrom, x: x!, y: y! };
  });
  corners.sort((a, b) => a.angle - b.angle);

  yield pointInDirection(from);
  for (const { angle, x, y } of corners) if (angle < to) yield { x, y };
  yield pointInDirection(to);
}
