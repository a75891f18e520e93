/** Images around the flower boss: seeds, leaves, a crack, a hedge and warning marks. */
import { type Art, filled, outlined, place, repeat, repeatAround, seededRandom, stroke } from '../kit/draw';
import { croppedFrame, type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { curve, ellipse, pointInDirection, symmetricCurve, toTwoDecimals } from '../kit/outline';
import { darker, ink, lighter, palette } from '../kit/palette';
import { bloomColors } from '../skeletons/flowerPictures';

/**
 * Draws the boss's seeds and leaves in the petal colours of the flower's own pictures, and the
 * scenery and warnings in fixed colours. Each function returns one drawing centred on 0,0, and
 * frames() gives it a size that has to hold its farthest point. The marks share a scheme of danger
 * red with cream lines.
 */
export const density = 1.2;

const { cream, danger } = palette;
const green = '#3f9b5c';

/** A round seed with five tufts around it. */
function seed(color: string): Art {
  // The tufts begin at distance 20, inside the ball's radius of 24, so the ball has to be painted
  // after them to hide their feet.
  const crown = repeatAround(5, outlined(curve('-6,-20 0,-36! 6,-20', 0.4), cream, 3), 36);
  const ball = litFromPoint(ellipse(0, 0, 24), {
    base: color,
    shade: darker(color, 0.6),
    light: lighter(color, 0.5),
    lineWidth: 5,
    darkEdge: 3,
    lightRadius: 26,
  });
  const grooves = stroke('M-10 -9Q0 -15 10 -9M-12 4Q0 -2 12 4', darker(color, 0.7), 3.5, 'opacity=".6"');
  return crown + ball + grooves;
}

/** A leaf in the colour of the boss's petals, with its sharp tip down. */
function leaf(color: string): Art {
  const veinPath = 'M0 -34V30M0 -12L-17 -22M0 -12L17 -22M0 8L-14 0M0 8L14 0';
  const surface = litFromPoint(symmetricCurve('0,-42 -22,-38 -38,-14 -30,16 0,46!'), {
    base: color,
    shade: darker(color, 0.6),
    light: lighter(color, 0.55),
    lineWidth: 5.5,
    darkEdge: 4,
    lightAt: [0, -8],
    lightRadius: 44,
    inside: stroke(veinPath, darker(color, 0.65), 3.2, 'opacity=".55"'),
  });
  // Follows the leaf's outline a few units further in; both lists of points have to change
  // together.
  const creamEdge = stroke(symmetricCurve('0,-38 -20,-34 -34,-13 -27,14 0,41!'), cream, 2.4, 'opacity=".9"');
  return surface + creamEdge;
}

function crack(): Art {
  return (
    repeatAround(7, filled('M-6 0L-3 -34L-11 -58L3 -40L7 -74L9 -38L8 0Z', ink, 'opacity=".85"')) +
    filled(ellipse(0, 0, 18, 16), ink)
  );
}

/** Dense leaves; their lower edge shows where the hedge begins to hurt. */
function hedge(width: number, height: number): Art {
  // A fixed seed gives the same hedge on each run. The rows draw from one sequence, so a change in
  // their order or number also changes how the leaves tilt.
  const random = seededRandom(31);
  const leafDistance = 34;
  const rowOfLeaves = (y: number, size: number, color: string) =>
    repeat(Math.ceil(width / leafDistance) + 1, (i) => {
      const shape = symmetricCurve(
        `0,${-size} ${-size * 0.55},${-size * 0.3} ${-size * 0.45},${size * 0.4} 0,${size}!`,
      );
      return place(i * leafDistance - width / 2, y, outlined(shape, color, 4), { turn: (random() - 0.5) * 44 });
    });

  // Ends 40 units above the bottom, so that the leaf tips alone form the lower edge.
  const background = filled(
    `M${-width / 2} ${-height / 2}H${width / 2}V${height / 2 - 40}H${-width / 2}Z`,
    darker(green, 0.8),
  );
  const bottom = height / 2;
  return (
    background +
    rowOfLeaves(bottom - 30, 26, darker(green, 0.55)) +
    rowOfLeaves(bottom - 62, 28, darker(green, 0.3)) +
    rowOfLeaves(bottom - 98, 30, green)
  );
}

/** Mark for the area that a vine will hit. The vine's root is 14.3 units from the left edge, and 42 from the top. */
function vineWarning(): Art {
  // The root is measured from the frame's corner; subtracting half of 260 x 200 moves it to
  // -115.7,-58 around the middle.
  const [rootX, rootY, reach] = [14.3 - 130, 42 - 100, 240];
  const pointAt = (degreesBelowLevel: number, distance = reach) => {
    const [dx, dy] = pointInDirection(distance, 90 - degreesBelowLevel);
    return `${toTwoDecimals(rootX + dx)} ${toTwoDecimals(rootY + dy)}`;
  };

  const upperLeft = `${toTwoDecimals(rootX - 8)} ${toTwoDecimals(rootY - 26)}`;
  const lowerLeft = `${toTwoDecimals(rootX - 8)} ${toTwoDecimals(rootY + 22)}`;
  // The area starts 8 units behind the root and spans 48 degrees, from 9 above level to 39 below
  // it. At 39 degrees the arc ends at about y 93, within the frame's 100.
  const area = `M${upperLeft}L${pointAt(-9)}A${reach} ${reach} 0 0 1 ${pointAt(39)}L${lowerLeft}Z`;
  const arcs = repeat(3, (i) => {
    // Radii 90, 145 and 200 stay inside the reach of 240, and the arcs stop 5 degrees short of
    // both sides.
    const radius = 90 + 55 * i;
    const arc = `M${pointAt(-4, radius)}A${radius} ${radius} 0 0 1 ${pointAt(34, radius)}`;
    return stroke(arc, cream, 4, 'opacity=".5"');
  });
  return filled(area, danger, 'fill-opacity=".55" stroke-linejoin="round"') + arcs + stroke(area, cream, 3.4);
}

/**
 * The wider cream ring below leaves a light edge of 1.5 on both sides of the red one.
 */
const biteWarning = (): Art =>
  stroke(ellipse(0, 0, 56), cream, 5) +
  stroke(ellipse(0, 0, 56), danger, 2) +
  repeatAround(8, outlined('M-10 -52L0 -30L10 -52Z', cream, 3, danger));
const aimWarning = (): Art =>
  stroke(ellipse(0, 0, 20), cream, 7) +
  stroke(ellipse(0, 0, 20), danger, 3.4) +
  repeatAround(4, stroke('M0 -13V-29', danger, 5));

/**
 * The numbers 1 to 3 must exist in bloomColors, as `!` checks nothing when the code runs.
 */
export const frames = (): Frames => ({
  ...numberedFrames('seed', 1, 3, (look) => frame(80, 80, seed(bloomColors[look]!.petal))),
  ...numberedFrames('leaf', 1, 3, (look) => frame(96, 100, leaf(bloomColors[look]!.petal))),
  crack: frame(160, 160, crack()),
  bg_green: croppedFrame(500, 230, hedge(500, 230)),
  warn_wield: frame(260, 200, vineWarning()),
  warn_bite: frame(130, 130, biteWarning()),
  cirWarn: frame(64, 64, aimWarning()),
});
