/** Marks that announce an attack: signs on the ground or in the air, shown before something there can hurt the hero.
 *  They tell the automatic player which areas to avoid.
 *
 *  A new boss needs an entry in `marks` for each new mark: the name of the image, or of the node that shows it, and the
 *  area that will be hit, in units of that node. `imageBox()` is the whole image, `imageBox(40)` the same with a width
 *  of 40, and `imageCircle(0.4)` a circle whose radius is 0.4 times the image's width. */
import { DISC_DISTANCE } from '../../art/skeletons/electric';
import { FAN } from '../../art/skeletons/light';
import { Collider, type Node, Skeleton, type Vec2 } from '../../src/engine';

type Shape = Collider['shape'];
/** The area to avoid; null if there is none. */
type HitArea = (node: Node) => Shape | null;

const middle = ({ width, height, anchorX, anchorY }: Node) => ({
  x: (0.5 - anchorX) * width,
  y: (0.5 - anchorY) * height,
});
const imageBox =
  (width?: number): HitArea =>
  (node) => ({ kind: 'box', width: width ?? node.width, height: node.height, offset: middle(node) });
const imageCircle =
  (share: number): HitArea =>
  (node) => ({ kind: 'circle', radius: share * node.width, offset: middle(node) });

/** A box around the fan-shaped area that the octopus's beam sweeps. */
const octopusBeam: HitArea = () => ({ kind: 'box', width: 1040, height: 1200, offset: { x: 0, y: 0 } });

/** The fire giant's head rises during `play1`, and then comes down. `play2` is a jet of fire out of its mouth. */
const fireHead: HitArea = (node) => {
  const animation = node.get(Skeleton)?.describe() ?? '';
  if (animation.startsWith('play2')) return { kind: 'circle', radius: 110, offset: { x: 0, y: -250 } };
  if (animation.startsWith('play1')) return { kind: 'circle', radius: 210, offset: { x: 0, y: 195 - node.parent!.y } };
  return null;
};

/** The fire giant draws a hand back and up before the hand reaches out towards the middle of the view. */
const drawnBackHand: HitArea = ({ y }) =>
  y > -440 ? { kind: 'box', width: 360, height: 450, offset: { x: 150, y: 30 } } : null;

/** A raised fist of the ice giant: the area is where it will come down. */
const raisedFist: HitArea = ({ x, y }) =>
  y > 0 ? { kind: 'circle', radius: 80, offset: { x: 154 * Math.sign(x) - x, y: -56 - y } } : null;

/** In its animations `show` and `idle`, the ball of sparks at the end of an electric arm announces a beam. */
const electricBall: HitArea = (node) =>
  /^(show|idle)/.test(node.get(Skeleton)?.describe() ?? '')
    ? { kind: 'box', width: 40, height: 2200, offset: { x: 0, y: -1100 } }
    : null;

/** The part of a circle round `tip` that lies within `halfAngle` on either side of `direction`, both in radians. */
export interface Fan {
  tip: Vec2;
  direction: number;
  halfAngle: number;
}
/** Violet fans show where the beams of an electric boss will turn round its disc. */
const electricFan = (node: Node): Fan => {
  const halfAngle = (FAN.degrees * Math.PI) / 360;
  const tip = node.toWorld({ x: 0, y: DISC_DISTANCE });
  const { x, y } = node.toWorld({ x: -Math.sin(halfAngle), y: DISC_DISTANCE - Math.cos(halfAngle) });
  return { tip, direction: Math.atan2(y - tip.y, x - tip.x), halfAngle };
};
/** Fans that belong to a mark of the same name. Only the player with human limits knows them. */
export const fans: Readonly<Record<string, (node: Node) => Fan>> = { skel_electr_ball: electricFan };

export const marks: Readonly<Record<string, HitArea>> = {
  // ice that bursts out of the ground, a missile from above
  enemy_warning: imageCircle(0.4),
  missile_warning: imageCircle(0.4),
  // the path of a laser, of what an enemy spits, of the flower's leaves, or of the siamese boss's small heads
  e_5_line: imageBox(40),
  // the siamese boss shows `warn` before its claws snap, and `slash` while they snap
  skelClaw: (node) =>
    node.child('warn') || node.child('slash') ? { kind: 'circle', radius: 170, offset: { x: 0, y: 60 } } : null,
  // the large claws grow before they whirl round the head or snap
  bigClaw: ({ scaleX }) => (scaleX > 1.1 ? { kind: 'circle', radius: 165, offset: { x: 0, y: 0 } } : null),
  // where the bird will drop: the area is wider than the view, so that no spot beside it counts as safe
  warning_red: imageBox(3000),
  // where the scorpion aims before it dashes
  red_line: imageBox(),
  // the strip that a tentacle will hit
  clap_warn: imageBox(),
  skel_boss_fire_effect: fireHead,
  // `makeHarmlessFor` gives nodes this name while they can't hurt the hero yet
  arming: (node) => node.get(Collider)!.shape,
  // where the bird's cannons may shoot eggs
  skel_gun_shine: () => ({ kind: 'box', width: 100, height: 620, offset: { x: 0, y: -310 } }),
  stoneFist: drawnBackHand,
  fist: raisedFist,
  skel_electr_ball: electricBall,
  laserNode: octopusBeam,
  // a small flower that is still growing: full-grown it kills
  plant: (node) =>
    node.get(Skeleton)?.describe().startsWith('in') ? { kind: 'circle', radius: 50, offset: { x: 0, y: 0 } } : null,
  // where a vine will strike
  warn_wield: imageBox(),
  // in this animation, a head of the flower may spit a seed downwards
  head: (node) =>
    node.get(Skeleton)?.describe().startsWith('seed')
      ? { kind: 'circle', radius: 90, offset: { x: 0, y: -270 } }
      : null,
  fireLine: (node) =>
    node.get(Skeleton)?.describe().startsWith('warn')
      ? { kind: 'box', width: 80, height: 1210, offset: { x: 0, y: -605 } }
      : null,
};
