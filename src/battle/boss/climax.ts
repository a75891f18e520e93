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

/** `z` of a boss and its star among the enemies: behind all of them. */
const Z_ON_GROUND = -1;
/** `z` of a boss and its star on the layer of the walls: in front of walls, but behind other bosses. */
const Z_ON_WALLS = 998;

/** Every second ray is golden. The others lie behind them. */
const RAYS = 18;
/** Distance of a ray's middle from the star's middle. */
const RAY_DISTANCE = 84;
const SCRAPS = 20;
/** How far pieces of paper fly. Neighbours fly unequally far, or else they would form a ring. */
const FLIGHTS = [260, 150, 220, 110, 190] as const;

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
  /** Seconds until the body has faded behind the star. After that, pieces of the boss fly in front of the star. */
  fadeSeconds?: number;
}

/** Call this when the body vanishes, or while it fades. `size`: 1 for a body with a radius of 100. The star stays for
 *  its time, even if the boss is removed before. */
export function addClimax(
  boss: Node,
  size: number,
  { at = { x: 0, y: 0 }, color = GOLD, wholeSeconds = WHOLE_SECONDS, fadeSeconds }: ClimaxOptions = {},
): void {
  const layer = boss.parent!;
  const isOnGround = layer === GValue.EntityWorld.addEntitySys.enemyNode;
  boss.z = isOnGround ? Z_ON_GROUND : Z_ON_WALLS;
  const climax = addNode(layer, 'climax', { ...layer.toLocal(boss.toWorld(at)), scale: size, z: boss.z });

  const light = addEnemyImage(climax, 'starLight', { scale: 2.1 });
  light.run(act.fadeTo(LIGHT_SECONDS, 0));

  const colors = [color, ...scrapColors];
  const throwScraps = (startDistance: number, seconds: number) => {
    for (let i = 0; i < SCRAPS; i++) addScrap(climax, i, colors[i % colors.length]!, startDistance, seconds);
  };
  throwScraps(100, WHOLE_SECONDS + FLIGHT_SECONDS);
  // when a star flies apart late, hardly any of the first scraps are left, so it throws new ones
  if (wholeSeconds > WHOLE_SECONDS) climax.run(act.wait(wholeSeconds), () => throwScraps(20, FLIGHT_SECONDS));

  const star = addNode(climax, 'star', { scale: 0.3 });
  // the open star slowly grows and turns, or it would look frozen if it stays whole for long
  const seconds = wholeSeconds + FLIGHT_SECONDS - OPENING_SECONDS;
  const growAndTurn = act.together(act.scaleTo(seconds, 1 + 0.15 * seconds), act.rotateBy(seconds, 25 * seconds));
  star.run(act.easeOut(2, act.scaleTo(OPENING_SECONDS, 1)), growAndTurn);
  for (let i = 1; i < RAYS; i += 2) addRay(star, i, { color, scale: 0.88 }, wholeSeconds);
  for (let i = 0; i < RAYS; i += 2) addRay(star, i, { color: GOLD, scale: 1 }, wholeSeconds);

  const moveBossInFront = () => {
    boss.z += 0.5;
  };
  if (fadeSeconds) climax.run(act.wait(fadeSeconds), moveBossInFront);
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
  const offset = pointAtRotation(rotation, FLIGHTS[i % FLIGHTS.length]!);
  ray.run(act.wait(wholeSeconds), flyOff(FLIGHT_SECONDS, offset, look.scale, i));
}

function addScrap(climax: Node, i: number, color: Color, startDistance: number, seconds: number): void {
  const goldenAngle = 137.5; // spreads the scraps evenly, without a pattern
  const rotation = i * goldenAngle;
  const scrap = addEnemyImage(climax, 'starScrap', { ...pointAtRotation(rotation, startDistance), rotation, color });
  const offset = pointAtRotation(rotation, FLIGHTS[i % FLIGHTS.length]!);
  scrap.run(flyOff(seconds, offset, 1, i));
}

/** Moves a piece of paper by `offset`, while it turns, rolls over and shrinks to nothing. `i` makes neighbours differ. */
function flyOff(seconds: number, offset: Vec2, scale: number, i: number): Action {
  const move = act.easeOut(2, act.moveBy(seconds, offset.x, offset.y));
  const turn = act.rotateBy(seconds, 75 * ((i % 5) - 1.5));

  const rollSeconds = seconds * (0.2 + 0.07 * (i % 4));
  const rollOver = act.sequence(
    act.scaleTo(rollSeconds, 0.5 * scale, 0.95 * scale),
    act.scaleTo(rollSeconds, 0.7 * scale, 0.7 * scale),
  );
  const shrink = act.scaleTo(seconds - 2 * rollSeconds, 0);
  return act.together(move, turn, act.sequence(rollOver, shrink));
}
