/** The clay that flies over the whole field when the giant's head bursts. It harms nobody. */
import { GValue } from '../../../common/GValue';
import { act, type Color, type Node, type Vec2 } from '../../../engine';
import { addPicture } from '../../world/picture';

const COUNT = 18;
/** Degrees from one to the next, so that no two fly side by side, and the part of the circle over the field. */
const APART = 137.5;
const FIELD = { from: 55, wide: 250 };
/** From the rim of the head. */
const RIM = 150;
/** How far they fly, and in how many seconds. */
const NEAR = 300;
const FAR = 900;
const FLIGHT = 0.75;

export function throwPieces(parent: Node, skin: number, { x, y }: Vec2, color: Color): void {
  for (let i = 0; i < COUNT; i++) {
    const angle = ((FIELD.from + ((i * APART) % FIELD.wide)) * Math.PI) / 180;
    const at = (far: number): Vec2 => ({ x: x + far * Math.sin(angle), y: y + far * Math.cos(angle) });
    const end = at(NEAR + ((FAR - NEAR) * i) / (COUNT - 1));
    const size = 0.9 + 0.7 * ((0.618 * i) % 1);
    const look = { name: 'piece', z: 1, ...at(RIM), color, rotation: 20 * i, scale: 0.4 };
    const piece = addPicture(parent, `bf_piece_${skin}`, look, GValue.Atlas_Test);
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
