/** Allies that shoot keep behind: they roam the fifth of the view that the hero leaves first. */
import { GValue } from '../../common/GValue';
import type { Vec2 } from '../../engine';
import { Direction, headings } from '../map/path';

const DEPTH = 0.2;

/** The heading at a place of the view, turned back where it leads out of the band. On diagonal ways there is none. */
export function keepBehind(heading: Vec2, place: Vec2): Vec2 {
  const side = GValue.EntityWorld.mapMgr.curDirTag;
  const ahead = headings[side];
  if (!ahead || side > Direction.Right) return heading;
  const [axis, size] = ahead.x === 0 ? (['y', 'height'] as const) : (['x', 'width'] as const);
  const whole = GValue.Size_View[size];
  const depth = ahead[axis] > 0 ? place[axis] : whole - place[axis];
  const leaves = heading[axis] * ahead[axis] > 0 && depth > DEPTH * whole;
  return leaves ? { ...heading, [axis]: -heading[axis] } : heading;
}
