/** The paths on which purses fly across the view in gold stages (flights), and groups of these paths (figures). */
import { EnemyAttr } from '../../src/common/Types';
import type { Cells } from '../rows';

/** For each flight: the id of its skill, and the points of its path, "x*y#x*y", as fractions of the view. */
export const flights = {
  down: [14201, '0.5*1.05#0.5*-0.05'],
  left: [14702, '0.2*1.05#0.2*-0.05'],
  right: [14703, '0.8*1.05#0.8*-0.05'],
  swing: [14704, '0.2*1.05#0.8*0.8#0.2*0.55#0.8*0.3#0.2*-0.05'],
  sway: [14705, '0.8*1.05#0.2*0.8#0.8*0.55#0.2*0.3#0.8*-0.05'],
  fall: [14706, '-0.05*0.75#1.05*0.4'],
  drop: [14707, '1.05*0.75#-0.05*0.4'],
  climb: [14708, '-0.05*0.25#1.05*0.65'],
  soar: [14709, '1.05*0.25#-0.05*0.65'],
  hook: [14710, '0.15*1.05#0.15*0.12#1.05*0.12'],
  turn: [14711, '0.85*1.05#0.85*0.12#-0.05*0.12'],
  loop: [14712, '-0.05*0.7#0.7*0.7#0.7*0.35#0.3*0.35#0.3*1.05'],
  knot: [14713, '1.05*0.7#0.3*0.7#0.3*0.35#0.7*0.35#0.7*1.05'],
  fork: [14714, '0.5*1.05#0.5*0.6#0.2*0.3#-0.05*0.3'],
  branch: [14715, '0.5*1.05#0.5*0.6#0.8*0.3#1.05*0.3'],
  stitch: [14716, '0.15*1.05#0.4*0.75#0.15*0.5#0.4*0.25#0.65*0.5#0.9*0.25#0.9*-0.05'],
  spiral: [14717, '-0.05*0.85#0.85*0.85#0.85*0.3#0.2*0.3#0.2*0.65#0.6*0.65#0.6*-0.05'],
  star: [14718, '0.5*1.05#0.75*0.25#0.1*0.62#0.9*0.62#0.25*0.25#0.4*1.05'],
  eight: [
    14719,
    '0.5*1.05#0.24*0.85#0.22*0.7#0.74*0.42#0.76*0.28#0.5*0.18#0.24*0.28#0.26*0.42#0.78*0.7#0.76*0.85#0.6*1.05',
  ],
  heart: [
    14720,
    '0.5*-0.05#0.14*0.48#0.12*0.63#0.24*0.73#0.4*0.71#0.5*0.61#0.6*0.71#0.76*0.73#0.88*0.63#0.86*0.48#0.55*-0.05',
  ],
  // Rays begin just above the middle of the view's upper edge, spouts just below the middle of its lower edge.
  rayLeft: [14721, '0.5*1.05#-0.05*0.6'],
  rayDownLeft: [14722, '0.5*1.05#0.1*-0.05'],
  rayDownRight: [14723, '0.5*1.05#0.9*-0.05'],
  rayRight: [14724, '0.5*1.05#1.05*0.6'],
  spoutLeft: [14725, '0.5*-0.05#-0.05*0.4'],
  spoutUpLeft: [14726, '0.5*-0.05#0.1*1.05'],
  spoutUpRight: [14727, '0.5*-0.05#0.9*1.05'],
  spoutRight: [14728, '0.5*-0.05#1.05*0.4'],
  slant: [14729, '-0.05*0.95#1.05*0.55'],
  tilt: [14730, '1.05*0.95#-0.05*0.55'],
  upper: [14731, '-0.05*0.84#1.05*0.84'],
  lower: [14732, '1.05*0.08#-0.05*0.08'],
  leftEdge: [14733, '0.08*-0.05#0.08*1.05'],
  rightEdge: [14734, '0.92*1.05#0.92*-0.05'],
  // Flights that go once round the middle of the view: `wheel` begins at the left edge, `mill` at the right one.
  wheel: [
    14735,
    '-0.05*0.5#0.15*0.5#0.25*0.63#0.5*0.69#0.75*0.63#0.85*0.5#0.75*0.37#0.5*0.31#0.25*0.37#0.15*0.5#0.15*1.05',
  ],
  mill: [
    14736,
    '1.05*0.5#0.85*0.5#0.75*0.37#0.5*0.31#0.25*0.37#0.15*0.5#0.25*0.63#0.5*0.69#0.75*0.63#0.85*0.5#0.85*-0.05',
  ],
  // Mirror images of `stitch` and `spiral`.
  seam: [14737, '0.85*1.05#0.6*0.75#0.85*0.5#0.6*0.25#0.35*0.5#0.1*0.25#0.1*-0.05'],
  coil: [14738, '1.05*0.85#0.15*0.85#0.15*0.3#0.8*0.3#0.8*0.65#0.4*0.65#0.4*-0.05'],
} as const;
export type FlightName = keyof typeof flights;

/** For each figure: the flights that its purses take in turns. */
export const figures = {
  lanes: ['left', 'right'],
  weave: ['swing', 'sway'],
  scissors: ['fall', 'drop'],
  rungs: ['climb', 'soar'],
  fan: ['down', 'rayDownLeft', 'rayDownRight', 'rayLeft', 'rayRight'],
  hooks: ['hook', 'turn'],
  hem: ['upper', 'lower'],
  forks: ['fork', 'branch'],
  cross: ['slant', 'tilt'],
  wheels: ['wheel', 'mill'],
  knots: ['loop', 'knot'],
  fountain: ['spoutLeft', 'spoutUpLeft', 'spoutUpRight', 'spoutRight'],
  frame: ['leftEdge', 'rightEdge', 'upper', 'lower'],
  stitches: ['stitch', 'seam'],
  spirals: ['spiral', 'coil'],
  stars: ['star', 'leftEdge', 'rightEdge'],
  eights: ['eight', 'upper', 'lower'],
  hearts: ['heart', 'slant', 'tilt'],
} as const satisfies Readonly<Record<string, readonly FlightName[]>>;
export type FigureName = keyof typeof figures;

/** Length of a path in map units, if the view has its smallest size (720 x 1280). */
export function trackLength(track: string): number {
  const points = track.split('#').map((point) => point.split('*').map(Number) as [x: number, y: number]);
  let length = 0;
  for (const [i, [x, y]] of points.slice(1).entries()) {
    const [fromX, fromY] = points[i]!;
    length += Math.hypot((x - fromX) * 720, (y - fromY) * 1280);
  }
  return length;
}

export const flightSkills: readonly Cells[] = Object.values(flights).map(([id, ver]) => ({
  id,
  fun: EnemyAttr.TrackOnce,
  ver,
}));
