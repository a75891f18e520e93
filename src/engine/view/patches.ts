/** Triangles for images that are drawn sliced, tiled or filled, and so are more than one rectangle. */
import type { Edges } from '../resources/atlas';
import type { Fill } from './Sprite';

/** `places`: corners as x, y in units from the lower left. `spots`: their texture coordinates from the upper left. */
export interface Patch {
  readonly places: Float32Array;
  readonly spots: Float32Array;
  readonly triangles: Uint32Array;
}
interface Size {
  width: number;
  height: number;
}
type Quad = [left: number, bottom: number, right: number, top: number];

/** Each rectangle (`quads`) shows one part of the image (`parts`: in shares of its size from the lower left corner). */
function meshOfQuads(quads: readonly Quad[], parts: readonly Quad[]): Patch {
  const places: number[] = [];
  const spots: number[] = [];
  const triangles: number[] = [];
  quads.forEach(([left, bottom, right, top], i) => {
    const [l, b, r, t] = parts[i]!;
    places.push(left, bottom, right, bottom, right, top, left, top);
    spots.push(l, 1 - b, r, 1 - b, r, 1 - t, l, 1 - t);
    triangles.push(4 * i, 4 * i + 1, 4 * i + 2, 4 * i, 4 * i + 2, 4 * i + 3);
  });
  return {
    places: new Float32Array(places),
    spots: new Float32Array(spots),
    triangles: new Uint32Array(triangles),
  };
}

/** Nine parts: the corners keep their size, the edges stretch in one direction, the middle stretches in both. */
export function slice(size: Size, frame: Size, edges: Edges): Patch {
  const cut = (length: number, own: number, low: number, high: number) => {
    const shrink = Math.min(1, length / (low + high || 1));
    return {
      at: [0, low * shrink, length - high * shrink, length],
      share: [0, low / own, 1 - high / own, 1],
    };
  };
  const x = cut(size.width, frame.width, edges.left, edges.right);
  const y = cut(size.height, frame.height, edges.bottom, edges.top);
  const quads: Quad[] = [];
  const parts: Quad[] = [];
  for (let row = 0; row < 3; row++)
    for (let column = 0; column < 3; column++) {
      quads.push([x.at[column]!, y.at[row]!, x.at[column + 1]!, y.at[row + 1]!]);
      parts.push([x.share[column]!, y.share[row]!, x.share[column + 1]!, y.share[row + 1]!]);
    }
  return meshOfQuads(quads, parts);
}

/** Repeats the image from the lower left corner; the last tiles are cut off at the edges. `inset` is half a pixel as a
 *  share of the image: it keeps the colours of neighbours in the atlas out of the tiles. */
export function tile(size: Size, frame: Size, inset: { x: number; y: number }): Patch {
  const cut = (length: number, own: number, edge: number) =>
    Array.from({ length: Math.ceil(length / own - 1e-3) }, (_, i) => {
      const share = Math.min(1, length / own - i);
      return { from: i * own, to: Math.min(length, (i + 1) * own), low: edge, high: edge + (1 - 2 * edge) * share };
    });
  const columns = cut(size.width, frame.width, inset.x);
  const rows = cut(size.height, frame.height, inset.y);
  const quads: Quad[] = [];
  const parts: Quad[] = [];
  for (const row of rows)
    for (const column of columns) {
      quads.push([column.from, row.from, column.to, row.to]);
      parts.push([column.low, row.low, column.high, row.high]);
    }
  return meshOfQuads(quads, parts);
}

/** The visible part of an image that is filled, like a progress bar (`horizontal`) or a clock face (`radial`). */
export function fill(size: Size, { kind, start, range, centre }: Fill): Patch {
  const [from, to] = range < 0 ? [start + range, start] : [start, start + range];
  if (kind === 'horizontal') {
    const left = Math.max(0, from);
    const right = Math.max(left, Math.min(1, to));
    return meshOfQuads([[left * size.width, 0, right * size.width, size.height]], [[left, 0, right, 1]]);
  }
  if (to - from >= 1) return meshOfQuads([[0, 0, size.width, size.height]], [[0, 0, 1, 1]]);
  const corners = [...borderPoints(size, centre, from, to)];
  const places = [centre, ...corners];
  return {
    places: new Float32Array(places.flatMap(({ x, y }) => [x * size.width, y * size.height])),
    spots: new Float32Array(places.flatMap(({ x, y }) => [x, 1 - y])),
    triangles: new Uint32Array(corners.slice(1).flatMap((_, i) => [0, i + 1, i + 2])),
  };
}

/** Points on the image's border from direction `from` to `to`, seen from `centre`, in shares of the image's size. */
function* borderPoints({ width, height }: Size, centre: { x: number; y: number }, from: number, to: number) {
  const turn = 2 * Math.PI;
  const border = (angle: number) => {
    const x = Math.cos(angle * turn) / width;
    const y = Math.sin(angle * turn) / height;
    const reachX = x > 0 ? (1 - centre.x) / x : x < 0 ? -centre.x / x : Number.POSITIVE_INFINITY;
    const reachY = y > 0 ? (1 - centre.y) / y : y < 0 ? -centre.y / y : Number.POSITIVE_INFINITY;
    const reach = Math.min(reachX, reachY);
    return { x: centre.x + x * reach, y: centre.y + y * reach };
  };
  const corners = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ].map(([x, y]) => {
    const angle = Math.atan2((y! - centre.y) * height, (x! - centre.x) * width) / turn;
    return { angle: angle + Math.ceil(from - angle), x: x!, y: y! };
  });
  yield border(from);
  for (const { angle, x, y } of corners.sort((a, b) => a.angle - b.angle)) if (angle < to) yield { x, y };
  yield border(to);
}
