/** The marks that warn of a strike: what lies on the ground, or is drawn through the air, before something hurts there.
 *  The player leaves them as soon as it sees them.
 *
 *  Whoever builds a boss enters its marks here, one line each: the name of the picture, or of the node that shows it,
 *  and the shape that will strike, in units of that node. For nearly all these two serve: `drawn()` is the whole
 *  picture, `drawn(40)` the same but so wide, `round(0.4)` a circle with that share of the picture's width as radius. */
import { Collider, type Node, Skeleton } from '../../src/engine';

type Shape = Collider['shape'];
/** null: it does not warn now. */
type Strike = (node: Node) => Shape | null;

const middle = ({ width, height, anchorX, anchorY }: Node) => ({
  x: (0.5 - anchorX) * width,
  y: (0.5 - anchorY) * height,
});
const drawn =
  (width?: number): Strike =>
  (node) => ({ kind: 'box', width: width ?? node.width, height: node.height, offset: middle(node) });
const round =
  (share: number): Strike =>
  (node) => ({ kind: 'circle', radius: share * node.width, offset: middle(node) });

/** Where the octopus' beam will sweep and sweeps: a fan that hangs from its body. The only way out is down. */
const fan: Strike = () => ({ kind: 'box', width: 1040, height: 1200, offset: { x: 0, y: 0 } });

/** The fire giant's mouth: while it draws breath its head goes up, and comes down again; then the jet brings small ones. */
const breath: Strike = (node) => {
  const does = node.get(Skeleton)?.describe() ?? '';
  if (does.startsWith('play2')) return { kind: 'circle', radius: 110, offset: { x: 0, y: -250 } };
  return does.startsWith('play1') ? { kind: 'circle', radius: 210, offset: { x: 0, y: 195 - node.parent!.y } } : null;
};

/** A hand of the fire giant that it draws back will reach out for the middle. */
const drawnBack: Strike = ({ y }) =>
  y > -440 ? { kind: 'box', width: 360, height: 450, offset: { x: 150, y: 30 } } : null;

/** A raised fist of the ice giant, whose mark lies where it will come down. */
const raised: Strike = ({ x, y }) =>
  y > 0 ? { kind: 'circle', radius: 80, offset: { x: 154 * Math.sign(x) - x, y: -56 - y } } : null;

/** The ball that crackles at the nozzle of an electric arm: the line will lie outward from there. */
const crackling: Strike = (node) =>
  /^(show|idle)/.test(node.get(Skeleton)?.describe() ?? '')
    ? { kind: 'box', width: 40, height: 2200, offset: { x: 0, y: -1100 } }
    : null;

export const marks: Readonly<Record<string, Strike>> = {
  // ice that bursts out of the ground, a missile from above
  enemy_warning: round(0.4),
  missile_warning: round(0.4),
  // where a laser will burn, and where an enemy will spit
  e_5_line: drawn(40),
  // before its claws snap, the siamese head shows a sign, and strokes as long as they do
  skelClaw: (node) =>
    node.child('warn') || node.child('slash') ? { kind: 'circle', radius: 170, offset: { x: 0, y: 60 } } : null,
  // they swell, then whirl round the head
  bigClaw: ({ scaleX }) => (scaleX > 1.1 ? { kind: 'circle', radius: 165, offset: { x: 0, y: 0 } } : null),
  // all that the bird will sweep when it drops: wider than any view, so the only way out is down
  warning_red: drawn(3000),
  // the way of the scorpion's dash
  red_line: drawn(),
  // the strip that a tentacle will hit
  clap_warn: drawn(),
  skel_boss_fire_effect: breath,
  // what has just come and will kill in a moment
  arming: (node) => node.get(Collider)!.shape,
  // the way of the eggs that wait in the bird's cannons
  skel_gun_shine: () => ({ kind: 'box', width: 100, height: 620, offset: { x: 0, y: -310 } }),
  mitten: drawnBack,
  fist: raised,
  skel_electr_ball: crackling,
  laserNode: fan,
  // a small flower that grows kills once it stands
  plant: (node) =>
    node.get(Skeleton)?.describe().startsWith('in') ? { kind: 'circle', radius: 50, offset: { x: 0, y: 0 } } : null,
  // the place that a vine will whip
  warn_wield: drawn(),
  // a flower's head that chews will spit a seed, which leaves right below it
  head: (node) =>
    node.get(Skeleton)?.describe().startsWith('seed')
      ? { kind: 'circle', radius: 90, offset: { x: 0, y: -270 } }
      : null,
  fireLine: (node) =>
    node.get(Skeleton)?.describe().startsWith('warn')
      ? { kind: 'box', width: 80, height: 1210, offset: { x: 0, y: -605 } }
      : null,
};
