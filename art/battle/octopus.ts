/** Warning marks, tracks, beam and smoke of the octopus boss. */
import { type Art, faded, filled, gradientDisc, outlined, place, repeat, seededRandom, stroke } from '../kit/draw';
import { animationFrames, croppedFrame, type Frames, frame } from '../kit/frames';
import { box, curve, ellipse, type Point, pointInDirection, toTwoDecimals } from '../kit/outline';
import { ink, palette } from '../kit/palette';

export const density = 1.2;

const { cream, danger } = palette;
const hot = '#ff7fd0';

/** Marks the strip that a tentacle will hit. The tentacle's root is at the strip's lower edge. */
function slamWarning(width: number, height: number): Art {
  const area = box(-width / 2 + 1.5, -height / 2 + 1.5, width - 3, height - 3, 9);
  const arrow = (y: number) =>
    filled(`M-11 ${y + 8}L0 ${y - 4}L11 ${y + 8}V${y + 15}L0 ${y + 3}L-11 ${y + 15}Z`, cream);
  return (
    filled(area, danger, 'fill-opacity=".6"') +
    stroke(area, cream, 2.6) +
    repeat(5, (i) => faded(arrow(height / 2 - 38 - i * 44), 0.9 - i * 0.12))
  );
}

/** The glowing crack that a tentacle leaves in the ground. It runs upwards from the image's lower edge, in a zigzag with
 *  thin side cracks. */
function groundCrack(width: number, height: number): Art {
  const random = seededRandom(41);
  const steps = 11;
  const corners = Array.from({ length: steps + 1 }, (_, i) => {
    const isEnd = i === 0 || i === steps;
    const step = isEnd ? i : i + 0.5 * (random() - 0.5);
    return {
      x: (i % 2 ? 1 : -1) * (3 + 6 * random()),
      y: height / 2 - 5 - ((height - 10) * step) / steps,
      halfWidth: 8 * Math.min(1, (i + 1) / 3, (steps - i) / 4),
    };
  });

  const zigzag = (widthFactor: number): string => {
    const side = (sign: 1 | -1) =>
      corners.map(({ x, y, halfWidth }): Point => [x + sign * widthFactor * halfWidth, y, 1]);
    return curve([...side(-1), ...side(1).reverse()]);
  };
  const sideCracks = corners.slice(1, -2).map(({ x, y }) => {
    const end: Point = [Math.sign(x) * (width / 2 - 4), y - 6 - 14 * random(), 1];
    return curve([[x, y - 5, 1], end, [x, y + 5, 1]]);
  });

  const cracks = [...sideCracks, zigzag(1)];
  return (
    cracks.map((crack) => outlined(crack, ink, 6)).join('') +
    cracks.map((crack) => filled(crack, danger)).join('') +
    filled(zigzag(0.4), cream)
  );
}

const REACH = 300;
/** A point of the area that the beam sweeps over; 0 degrees is straight down from (0, `top`). */
const pointOnArc = (reach: number, degrees: number, top: number): string => {
  const [x, y] = pointInDirection(reach, degrees);
  return `${toTwoDecimals(x)} ${toTwoDecimals(y + top)}`;
};
function beamWarning(): Art {
  const top = -REACH / 2;
  const path = `M0 ${top}L${pointOnArc(REACH - 2, 59, top)}A${REACH - 2} ${REACH - 2} 0 0 1 ${pointOnArc(REACH - 2, -59, top)}Z`;
  const ring = (reach: number) =>
    `M${pointOnArc(reach, 57, top)}A${reach} ${reach} 0 0 1 ${pointOnArc(reach, -57, top)}`;
  return (
    filled(path, danger, 'fill-opacity=".5"') +
    repeat(3, (i) => stroke(ring(110 + i * 70), cream, 3, 'opacity=".35" stroke-dasharray="14 12"')) +
    stroke(path, cream, 4)
  );
}

/** Soot on an arc where the beam has passed; the centre of the arc lies above the image. */
function soot(): Art {
  const random = seededRandom(19);
  const scaleInGame = 2.2;
  const reach = 600 / scaleInGame;
  const top = -500 / scaleInGame;
  return repeat(46, (i) => {
    const [x, y] = pointInDirection(reach + (random() - 0.5) * 16, -53 + (106 * i) / 45);
    const blot = ellipse(x, y + top, 9 + 7 * random(), 7 + 5 * random());
    return filled(blot, '#1a0f33', `opacity="${toTwoDecimals(0.3 + 0.25 * random())}"`);
  });
}

/** The beam, 100 units high: the same at every height, so that the game can stretch it. */
function beam(i: number): Art {
  const band = (half: number, fill: string, opacity = 1) =>
    filled(box(-half, -50, 2 * half, 100), fill, `opacity="${opacity}"`);
  const width = i ? 1 : 0.88;
  return band(38 * width, hot, 0.3) + band(30, danger) + band(23 * width, '#ffb3d9') + band(14 * width, '#ffffff');
}
const beamFlash = (radius: number, turn: number): Art =>
  gradientDisc(radius, [
    [0.3, '#ffffff', 1],
    [0.55, '#ffb3d9', 0.9],
    [0.75, danger, 0.6],
    [1, danger, 0],
  ]) +
  repeat(6, (i) =>
    place(0, 0, filled(`M-5 0L0 ${-radius * 0.95}L5 0Z`, '#ffffff', 'opacity=".8"'), { turn: turn + i * 60 }),
  );
const smoke = (t: number): Art => {
  const random = seededRandom(7);
  return repeat(6, (i) => {
    const [x, y] = pointInDirection(14 + 34 * t, i * 60 + 40 * random());
    return filled(
      ellipse(x, y - 16 * t, 19 * (1 - 0.4 * t)),
      i % 2 ? '#4b3a63' : '#6b5786',
      `opacity="${toTwoDecimals(0.75 * (1 - t) + 0.1)}"`,
    );
  });
};

export const frames = (): Frames => ({
  clap_warn: frame(40, 256, slamWarning(40, 256)),
  landslide: frame(44, 340, groundCrack(44, 340)),
  laser_warn: croppedFrame(520, REACH, beamWarning()),
  black_vestige: frame(470, 200, soot()),
  ...animationFrames('laser_', 2, 80, 100, (_, i) => beam(i)),
  ...animationFrames('laser_start_', 2, 280, 280, (_, i) => beamFlash(136, i * 30)),
  ...animationFrames('laser_end_', 3, 150, 150, (_, i) => beamFlash(66 + 4 * i, i * 20)),
  ...animationFrames('smoke_', 5, 140, 140, smoke),
});
