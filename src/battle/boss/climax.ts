/** The climax of a boss's death: where the body vanishes, a large golden paper star opens and flies apart. */
import { GValue } from '../../common/GValue';
import { addNode } from '../../common/widgets/parts';
import { type Action, act, type Color, type Node, type Vec2 } from '../../engine';
import { addEnemyImage } from '../enemy/pictures';
import { pointAtRotation } from '../motion/headings';

const LIGHT_SECONDS = 0.3;
const OPENING_SECONDS = 0.1;
const WHOLE_SECONDS = 0.3;
const FLIGHT_SECONDS = 0.46;

/** `z` of the dying boss and its star: behind enemies on the ground, but in front of walls, and never in front of
 *  another boss. */
const Z_ON_GROUND = -1;
const Z_ON_WALLS = 998;

const RAYS = 9;
/** Distance of a ray's middle from the star's middle. */
const RAY_DISTANCE = 84;
const SCRAPS = 20;

const GOLD: Color = { r: 255, g: 184, b: 44 };
const scrapColors: readonly Color[] = [
  { r: 255, g: 134, b: 179 },
  { r: 69, g: 184, b: 255 },
  { r: 94, g: 203, b: 90 },
  { r: 255, g: 246, b: 228 },
  { r: 141, g: 99, b: 240 },
];

interface ClimaxOptions {
  /** The star's middle, in the boss's coordinates. */
  at?: Vec2;
  /** The boss's own colour, for narrow rays between the golden ones. */
  color?: Color | undefined;
  /** Seconds until the star flies apart. Until then it covers what is left of the boss. */
  wholeSeconds?: number;
}

/** Call this in the tick in which the body vanishes. `size`: 1 for a body with a radius of 100. The star stays for its
 *  time, even if the boss is removed before. */
export function addClimax(
  boss: Node,
  size: number,
  { at = { x: 0, y: 0 }, color = GOLD, wholeSeconds = WHOLE_SECONDS }: ClimaxOptions = {},
): void {
  const layer = boss.parent!;
  const isOnGround = layer === GValue.EntityWorld.addEntitySys.enemyNode;
  boss.z = isOnGround ? Z_ON_GROUND : Z_ON_WALLS;
  const climax = addNode(layer, 'climax', { ...layer.toLocal(boss.toWorld(at)), scale: size, z: boss.z });

  const light = addEnemyImage(climax, 'starLight', { scale: 2.1 });
  light.run(act.fadeTo(LIGHT_SECONDS, 0));

  const colors = [color, ...scrapColors];
  for (let i = 0; i < SCRAPS; i++) addScrap(climax, i, colors[i % colors.length]!);

  const star = addNode(climax, 'star', { scale: 0.3 });
  star.run(act.easeOut(2, act.scaleTo(OPENING_SECONDS, 1)));
  for (let i = 0; i < RAYS; i++) addRay(star, i + 0.5, { color, scale: 0.88 }, wholeSeconds);
  for (let i = 0; i < RAYS; i++) addRay(star, i, { color: GOLD, scale: 1 }, wholeSeconds);

  climax.run(act.wait(wholeSeconds + FLIGHT_SECONDS), act.destroySelf);
}

interface PaperLook {
  color: Color;
  scale: number;
}

function addRay(star: Node, i: number, look: PaperLook, wholeSeconds: number): void {
  const rotation = (360 / RAYS) * i;
  const middle = pointAtRotation(rotation, look.scale * RAY_DISTANCE);
  const ray = addEnemyImage(star, 'starRay', { ...middle, rotation, ...look });
  const way = pointAtRotation(rotation, 150 + 35 * (i % 4));
  ray.run(act.wait(wholeSeconds), flyOff(FLIGHT_SECONDS, way, look.scale, i));
}

function addScrap(climax: Node, i: number, color: Color): void {
  const goldenAngle = 137.5; // spreads the scraps evenly, without a pattern
  const rotation = i * goldenAngle;
  const scrap = addEnemyImage(climax, 'starScrap', { ...pointAtRotation(rotation, 100), rotation, color });
  const way = pointAtRotation(rotation, 140 + 40 * (i % 4));
  scrap.run(flyOff(WHOLE_SECONDS + FLIGHT_SECONDS, way, 1, i));
}

/** Moves a piece of paper, while it turns, rolls over and shrinks to nothing. Pieces with different `i` turn and roll
 *  differently. */
function flyOff(seconds: number, way: Vec2, scale: number, i: number): Action {
  const move = act.easeOut(2, act.moveBy(seconds, way.x, way.y));
  const turn = act.rotateBy(seconds, (i % 2 < 1 ? 1 : -1) * (80 + 50 * (i % 3)));

  const rollSeconds = seconds * (0.4 + 0.13 * (i % 4));
  const rollOver = act.scaleTo(rollSeconds, -0.85 * scale, 0.85 * scale);
  const shrink = act.scaleTo(seconds - rollSeconds, 0);
  return act.together(move, turn, act.sequence(rollOver, shrink));
}
