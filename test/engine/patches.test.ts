/*
 * Checks the triangles with which a partly filled, sliced or tiled image is drawn. Filled and
 * tiled meshes are measured by the share of a 200 by 100 image that they cover, and corner
 * positions are compared with expected numbers.
 */
import { expect, it } from 'vitest';
import { filledMesh, type ImageMesh, slicedMesh, tiledMesh } from '../../src/engine/view/patches';

const size = { width: 200, height: 100 };
const centre = { x: 0.5, y: 0.5 };

/** Area of all triangles together, as a share of the whole image. */
function area({ positions, triangles }: ImageMesh): number {
  const at = (i: number) => [positions[2 * triangles[i]!]!, positions[2 * triangles[i]! + 1]!] as const;
  let sum = 0;
  for (let i = 0; i < triangles.length; i += 3) {
    const [[ax, ay], [bx, by], [cx, cy]] = [at(i), at(i + 1), at(i + 2)];
    // Winding does not matter here, and triangles that overlap raise the sum.
    sum += Math.abs((bx - ax) * (cy - ay) - (cx - ax) * (by - ay)) / 2;
  }
  return sum / (size.width * size.height);
}
const middle = ({ positions }: ImageMesh, axis: 0 | 1) => {
  const values = [...positions].filter((_, i) => i % 2 === axis);
  return (Math.min(...values) + Math.max(...values)) / 2;
};

// Start and range are shares of the width or height, or of a full turn from the positive x axis.
// From 0.9 over 0.5, the fill is cut off at 1: x from 180 to 200, middle 190. A radial range of 0
// must still give corners, or the middle would be NaN.
it.each([
  ['horizontal', 0, 0.3, 0.3, 30],
  ['horizontal', 1, -0.3, 0.3, 170],
  ['horizontal', 0.9, 0.5, 0.1, 190],
  ['vertical', 0, 0.3, 0.3, 100],
  ['radial', 0.25, 1, 1, 100],
  ['radial', 0.25, -1, 1, 100],
  ['radial', 0.25, 0.5, 0.5, 50],
  ['radial', 0.25, -0.5, 0.5, 150],
  ['radial', 0.25, 0.25, 0.25, 50],
  ['radial', -0.5, 0.75, 0.75, 100],
  ['radial', 0.25, 0, 0, 100],
] as const)('a %s fill from %f over %f covers %f of the image', (kind, start, range, share, x) => {
  const patch = filledMesh(size, { kind, start, range, centre });
  expect(area(patch)).toBeCloseTo(share);
  expect(middle(patch, 0)).toBeCloseTo(x);
});

it('the corners of a sliced image keep their size, and shrink only if there is no room', () => {
  const edges = { left: 10, right: 20, top: 5, bottom: 5 };
  const columns = (width: number) => {
    const { positions } = slicedMesh({ width, height: 100 }, { width: 60, height: 60 }, edges);
    return [...new Set([...positions].filter((_, i) => i % 2 === 0))];
  };
  expect(columns(200)).toEqual([0, 10, 180, 200]);
  // The edges need 30 but have 15, so both are halved, to 5 and 10.
  expect(columns(15)).toEqual([0, 5, 15]);
});

it('a tiled image is repeated from the lower left, and cut off at the other edges', () => {
  const { positions, uvs, triangles } = tiledMesh(size, { width: 80, height: 100 }, { x: 0, y: 0 });
  expect(triangles.length).toBe(3 * 6);
  expect(area({ positions, uvs, triangles })).toBeCloseTo(1);
  expect([...positions.slice(-8)]).toEqual([160, 0, 200, 0, 200, 100, 160, 100]);
  // The last column is 40 wide instead of 80, so it ends at half the picture.
  expect(uvs[uvs.length - 6]).toBe(0.5);
});
