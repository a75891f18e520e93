/** Pieces of stone that fly across the view when the fire giant's head breaks. They harm nobody. */
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Color, type Node, type Vec2 } from '../../../engine';
import { pointAlong, pointAtRotation } from '../../motion/headings';

const COUNT = 18;
/** Degrees added for each next piece, modulo the range below, so that it does not fly beside the one before it. */
const ANGLE_STEP = 137.5;
/** Direction of the first piece, clockwise from up, and the angle over which all pieces spread; both in degrees. */
const DIRECTIONS = { first: 55, range: 250 };
/** Distances from the centre of the burst: where all pieces start, and where the first and the last one end. */
const START_DISTANCE = 150;
const FIRST_END = 300;
const LAST_END = 900;
const FLIGHT_SECONDS = 0.75;

export function throwPieces(parent: Node, skin: number, centre: Vec2, color: Color): void {
  for (let i = 0; i < COUNT; i++) {
    const angle = DIRECTIONS.first + ((i * ANGLE_STEP) % DIRECTIONS.range);
    const direction = pointAtRotation(angle, 1);
    const endDistance = FIRST_END + ((LAST_END - FIRST_END) * i) / (COUNT - 1);
    const start = pointAlong(centre, direction, START_DISTANCE);
    const end = pointAlong(centre, direction, endDistance);
    const size = 0.9 + 0.7 * ((0.618 * i) % 1); // 0.9 to 1.6, differently for each piece

    const look = { name: 'piece', z: 1, ...start, color, rotation: 20 * i, scale: 0.4 };
    const piece = addImage(parent, `bf_piece_${skin}`, look, GValue.Atlas_Test);
    piece.run(
      act.together(
        act.easeOut(1.6, act.moveTo(FLIGHT_SECONDS, end.x, end.y)),
        act.rotateBy(FLIGHT_SECONDS, 260),
        act.sequence(act.scaleTo(0.5 * FLIGHT_SECONDS, 1.2 * size), act.scaleTo(0.5 * FLIGHT_SECONDS, 0.8 * size)),
      ),
      act.fadeTo(0.3, 0),
      act.destroySelf,
    );
  }
}
