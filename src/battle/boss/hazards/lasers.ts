/** Lasers: a straight one from a tentacle, and one from the bird's eyes that can bounce from side to side. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { addNode } from '../../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import { addCollider, box } from '../../contact/addCollider';
import { distance } from '../../motion/headings';
import { addWarning } from '../warning';
import { addFrameAnimation } from './frames';

/** Distance from the view's centre to the sides where lasers end or bounce, in view units. */
export const HALF_WIDTH = 300;
/** Degrees by which the straight laser leans clockwise from the axis of its parent, a tentacle. */
export const LASER_LEAN = 9;
const Z = 999;

/** Corners of the area in which lasers bounce, in the layer's coordinates. */
export function laserBounds(layer: Node): [min: Vec2, max: Vec2] {
  const { ViewCenter: centre, Size_View: view } = GValue;
  const corner = (x: number, y: number) => layer.toLocal({ x: centre.x + x, y });
  return [corner(-HALF_WIDTH, 0), corner(HALF_WIDTH, view.height)];
}

/** A ray ends where it meets the left or right side, even if that point is above or below the bounds. A vertical ray
 *  ends at the top or bottom. `bounces`: whether the side reflects the ray. */
export function rayEnd(start: Vec2, { x, y }: Vec2, min: Vec2, max: Vec2): { end: Vec2; bounces: boolean } {
  const side = x < 0 ? min.x : max.x;
  const isHorizontal = y === 0;
  if (isHorizontal) return { end: { x: x === 0 ? start.x : side, y: start.y }, bounces: false };

  const isVertical = x === 0;
  if (isVertical) return { end: { x: start.x, y: y > 0 ? max.y : min.y }, bounces: false };

  const end = { x: side, y: start.y + ((side - start.x) * y) / x };
  return { end, bounces: y > 0 ? end.y < max.y : end.y > min.y };
}

interface BeamOptions {
  start: Vec2;
  length: number;
  rotation: number;
  /** Whether the beam points up (1) or down (-1) from `start` before `rotation` turns it. */
  yDirection: 1 | -1;
  /** Width of the deadly area. Default: width of the image. */
  deadlyWidth?: number;
  /** Seconds until the beam fires, and seconds that it burns. */
  warn: number;
  active: number;
  onEnd?(beam: Node): void;
}

/** Adds a beam that is invisible and harmless until it fires. */
function addBeam(
  layer: Node,
  { start, length, rotation, yDirection, deadlyWidth, warn, active, onEnd }: BeamOptions,
): Node {
  const beam = addNode(layer, 'laser', { x: start.x, y: start.y, opacity: 0, z: Z });
  const rayLook = { rotation, height: length, anchorY: yDirection > 0 ? 0 : 1 };
  const ray = addFrameAnimation(beam, GValue.Atlas_Enemy, 'l_b_', { count: 3, ...rayLook });
  addFrameAnimation(beam, GValue.Atlas_Enemy, 'l_b_c_', { count: 3, scale: 1.2 });

  const fire = () => {
    const middle = { x: 0, y: (yDirection * length) / 2 };
    addCollider(ray, 'otherKnife', box(deadlyWidth ?? ray.width, length, middle), E_CTag.Enemy_FireLine);
    GAudio.playSound(Enum_Audio.bossBirdLaser);
  };
  const end = () => onEnd?.(beam);
  beam.run(act.wait(warn), act.set({ opacity: 255 }), fire, act.wait(active), end, act.destroySelf);
  return beam;
}

/** Adds a straight laser. `angle` (radians, 0 is up) is used only to calculate the length, if `length` is 0. */
export function addCommonLaster(
  parent: Node,
  ground: Node,
  start: Vec2,
  warn: number,
  active: number,
  angle: number,
  length = 0,
): void {
  const towards = { x: Math.sin(angle), y: Math.cos(angle) };
  const beamLength = length || distance(start, rayEnd(start, towards, ...laserBounds(ground)).end);

  const options = { wait: 0.2, hold: warn - 0.2, fadeOut: 3 * frameTime, z: Z };
  const warning = addWarning(parent, GValue.Atlas_Enemy, 'e_5_line', options);
  Object.assign(warning, { x: start.x, y: start.y, rotation: LASER_LEAN, anchorY: 0, height: beamLength });

  addBeam(parent, { start, length: beamLength, rotation: LASER_LEAN, yDirection: 1, deadlyWidth: 40, warn, active });
}

/** Layers, bounds and seconds of a bouncing laser. The bounds are in the coordinates of `ground`. */
export interface BounceField {
  ground: Node;
  walls: Node;
  /** The beams and warning lines are added to this list, so that the boss can destroy them when it dies. */
  live: Node[];
  warn: number;
  active: number;
  min: Vec2;
  max: Vec2;
}

/** Adds a beam, and more beams from the points where the laser bounces, up to the top or bottom. All fire together. */
export function addBounceLaster(field: BounceField, start: Vec2, direction: Vec2): void {
  const { ground, walls, live: nodesOfBoss, warn, active, min, max } = field;

  // a horizontal direction may have a tiny y from rounding, and would then bounce countless times
  const zeroIfTiny = (part: number) => (Math.abs(part) < 1e-6 ? 0 : part);
  const towards = { x: zeroIfTiny(direction.x), y: zeroIfTiny(direction.y) };
  const { end, bounces } = rayEnd(start, towards, min, max);
  const length = distance(start, end);
  const rotation = GFunc.get_rotate_by_xy(towards.x, towards.y);

  const warning = addWarning(ground, GValue.Atlas_Enemy, 'e_5_line', { hold: warn, fadeOut: 3 * frameTime });
  Object.assign(warning, { x: start.x, y: start.y, rotation, anchorY: 1, height: length });

  const onEnd = (beam: Node) => {
    KVTools.arrRemove(nodesOfBoss, beam);
    KVTools.arrRemove(nodesOfBoss, warning);
  };
  const beam = addBeam(walls, { start, length, rotation, yDirection: -1, warn, active, onEnd });
  nodesOfBoss.push(beam, warning);

  const reflected = { x: -towards.x, y: towards.y };
  if (bounces) addBounceLaster(field, end, reflected);
}
