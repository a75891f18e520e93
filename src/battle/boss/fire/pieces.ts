/** Pieces of clay that fly across the view when the fire giant's head bursts. They harm nobody. */
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Color, type Node, type Vec2 } from '../../../engine';
import { pointAlong, pointAtRotation } from '../../motion/headings';

const COUNT = 18;
/** Degrees between the directions of one piece and the next; and the directions that lead into the view, from up. */
const APART = 137.5;
const FIELD = { from: 55, wide: 250 };
/** Distance from the centre of the burst at which the pieces start. */
const RIM = 150;
/** Distances that the first and the last piece fly, and seconds that each flight takes. */
const NEAR = 300;
const FAR = 900;
const FLIGHT = 0.75;

export function throwPieces(parent: Node, skin: number, from: Vec2, color: Color): void {
  for (let i = 0; i < COUNT; i++) {
    const way = pointAtRotation(FIELD.from + ((i * APART) % FIELD.wide), 1);
    const end = pointAlong(from, way, NEAR + ((FAR - NEAR) * i) / (COUNT - 1));
    const size = 0.9 + 0.7 * ((0.618 * i) % 1);
    const look = { name: 'piece', z: 1, ...pointAlong(from, way, RIM), color, rotation: 20 * i, scale: 0.4 };
    const piece = addImage(parent, `bf_piece_${skin}`, look, GValue.Atlas_Test);
    piece.run(
      act.together(
        act.easeOut(1.6, act.moveTo(FLIGHT, end.x, end.y)),
        act.rotateBy(FLIGHT, 260),
        act.sequence(act.scaleTo(0.5 * FLIGHT, 1.2 * size), act.scaleTo(0.5 * FLIGHT, 0.8 * size)),
      ),
      act.fadeTo(0.3, 0),
      act.destroySelf,
    );
  }
}
