/** Ways through a stage: ground, walls and the stone at the end. */
import type { StageMap } from './stage';

type Course = Pick<StageMap, 'bgW' | 'bgH' | 'vL' | 'wL' | 'eL' | 'aL'>;

/** Straight up between two walls. */
export function upright(way: number): Course {
  const [top, end] = [way + 860, way + 700];
  return {
    bgW: 1200,
    bgH: top,
    vL: [
      { x: 600, y: 0 },
      { x: 600, y: way },
    ],
    wL: [
      { dr: 2, rt: 90, ax: 0, x: 56, y: top, wt: top, ht: 500 },
      { dr: 3, rt: 270, ax: 0, x: 1144, y: 0, wt: top, ht: 500 },
      { dr: 0, rt: 180, ax: 0, x: 401, y: end, wt: 709, ht: 323, ty: 1 },
      { dr: 0, rt: 180, ax: 0, x: 1508, y: end, wt: 709, ht: 323, ty: 1 },
      { dr: 0, rt: 180, x: 600, y: end, wt: 398, ht: 289, ty: 2 },
    ],
    eL: [],
    aL: [],
  };
}
