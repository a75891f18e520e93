/** Effects: flashes, splashes, flames, smoke. `t` is the time from 0 to 1. */
import {
  type Art,
  clipped,
  faded,
  filled,
  gradientDisc,
  gradientFilled,
  outlined,
  place,
  repeat,
  repeatAround,
  seededRandom,
  stroke,
} from '../kit/draw';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Point, pointInDirection, star, symmetricCurve, toTwoDecimals } from '../kit/outline';
import { ink, lighter, mix, palette, shadowColor } from '../kit/palette';

const easeOut = (t: number) => 1 - (1 - t) ** 3;
const progress = (t: number, from: number, to: number) => Math.min(1, Math.max(0, (t - from) / (to - from)));
const white = '#ffffff';
/** Colours of folded paper: each piece has a bright and a shaded side. */
export interface Paper {
  light: string;
  shade: string;
}
/** For images that the game tints. The shade is only a little darker: dark red scraps would look like blood. */
const whitePaper: Paper = { light: white, shade: '#d0c5dc' };
/** For small scraps: with a darker shade, dark colours would hardly stand out from the ground. */
const brightPaper: Paper = { light: white, shade: '#ece6f3' };
export const creamPaper: Paper = { light: palette.cream, shade: palette.sand };

interface ScrapLook {
  size: number;
  /** Degrees, clockwise. */
  turn: number;
  /** How often the scrap has rolled over. */
  rolls?: number;
  paper?: Paper;
}
/** A scrap of folded paper with an outline, about as wide as high. */
export function paperScrap([x, y]: Point, { size, turn, rolls = 0, paper = whitePaper }: ScrapLook): Art {
  const facing = Math.cos(2 * Math.PI * rolls);
  const [w, h] = [size / 2, (size / 2) * Math.max(0.45, Math.abs(facing))];
  const corners: Point[] = [
    [-w, -h * 0.8],
    [w * 0.9, -h],
    [w, h * 0.75],
    [-w * 0.8, h],
  ];
  const whole = curve(corners, 0);
  const foldedHalf = curve(corners.slice(1), 0);
  const [front, back] = facing > 0 ? [paper.light, paper.shade] : [paper.shade, paper.light];
  return place(x, y, stroke(whole, ink, size * 0.2) + filled(whole, front) + filled(foldedHalf, back), { turn });
}

/** Scraps of paper that fly outwards, roll over and shrink, while t goes from 0 to 1. */
function splash(t: number, radius: number, scrapCount: number): Art {
  const random = seededRandom(scrapCount * 5);
  return repeat(scrapCount, (i) => {
    const degrees = ((i + 0.4 * random()) * 360) / scrapCount;
    // neighbours fly unequally far, or else the scraps would form a ring
    const farthest = [0.62, 0.9, 0.46, 0.78][i % 4]! + 0.06 * random();
    const distance = radius * farthest * (0.4 + 0.6 * easeOut(t));
    const size = radius * (0.13 + 0.04 * random()) * (1 - 0.8 * progress(t, 0.25, 1));
    const turn = 360 * (random() + (random() - 0.5) * t);
    return paperScrap(pointInDirection(distance, degrees), { size, turn, rolls: random() + 1.2 * t });
  });
}

/** A jagged star, as comics draw it around a bang, folded from paper. `hole`: size of the hole in its middle, as a share
 *  of `radius`. */
export function paperStar(radius: number, { hole = 0, paper = whitePaper } = {}): Art {
  const tips = [1, 0.8, 0.94, 0.76, 1, 0.82, 0.92, 0.78, 0.96];
  const step = 360 / tips.length;
  const tip = (i: number, size: number) => pointInDirection(radius * size * tips[i]!, step * i);
  const notch = (i: number, size: number) => pointInDirection(radius * size * 0.58, step * (i + 0.5));

  const outline = (size: number) =>
    curve(
      tips.flatMap((_, i) => [tip(i, size), notch(i, size)]),
      0,
    );
  const edges = outline(1) + (hole > 0 ? outline(hole) : '');
  const shadedSide = (i: number) =>
    filled(curve([tip(i, 1), notch(i, 1), notch(i, hole), tip(i, hole)], 0), paper.shade);
  return (
    stroke(edges, ink, radius * 0.11) +
    filled(edges, paper.light, 'fill-rule="evenodd"') +
    repeat(tips.length, shadedSide)
  );
}

/** A ray of a large paper star, folded along its middle. It points up; its lower end lies in the star's middle. */
export function paperRay(width: number, length: number): Art {
  const [w, h] = [width / 2, length / 2];
  const corners: Point[] = [
    [0, h],
    [-w, 0.05 * length],
    [0, -h],
    [w, 0.05 * length],
  ];
  const whole = curve(corners, 0);
  const shadedHalf = curve([corners[0]!, corners[2]!, corners[3]!], 0);
  return stroke(whole, ink, 8) + filled(whole, whitePaper.light) + filled(shadedHalf, whitePaper.shade);
}

/** A paper star, which opens from the middle and tears into scraps while t goes from 0 to 1. `radius`: how far the
 *  scraps fly. `starSize`: the star's radius just before it tears, as a share of `radius`. */
export function starBurst(t: number, radius: number, scrapCount: number, starSize = 0.38): Art {
  const tearTime = 0.24;
  if (t >= tearTime) return splash(progress(t, tearTime, 1), radius, scrapCount);
  const starRadius = radius * starSize * (0.7 + 0.3 * easeOut(t / tearTime));
  return paperStar(starRadius, { hole: 0.75 * progress(t, 0.06, tearTime) });
}

export interface HitLook {
  scrapsPerSide: number;
  size: number;
  /** Distance of the scraps from (0, 0) at first, and at last. */
  from: number;
  to: number;
  /** The least and the greatest angle between a scrap's way and the direction straight down, in degrees. */
  angles: readonly [number, number];
}
/** Scraps of paper that fly from a hit at (0, 0) down to the left and to the right, while t goes from 0 to 1. Scraps
 *  between both sides would look like a beard. */
export function hitScraps(t: number, { scrapsPerSide, size, from, to, angles: [least, greatest] }: HitLook): Art {
  const random = seededRandom(scrapsPerSide * 11);
  const scrap = (i: number, side: -1 | 1) => {
    const degrees = side * (least + ((greatest - least) * (i + random())) / scrapsPerSide);
    // neighbours fly unequally far, or else the scraps would form an arc
    const isNear = i % 2 === (side < 0 ? 1 : 0);
    const way = (to - from) * (isNear ? 0.3 + 0.2 * random() : 1 - 0.2 * random());
    const scrapSize = size * (0.75 + 0.4 * random()) * (1 - 0.85 * t ** 2);
    const look = { size: scrapSize, turn: 360 * (random() + 0.3 * t), rolls: random() + 0.6 * t, paper: brightPaper };
    return paperScrap(pointInDirection(from + way * easeOut(t), degrees), look);
  };
  return repeat(scrapsPerSide, (i) => scrap(i, -1) + scrap(i, 1));
}

/** A flash with four rays that marks a hit; the rays get thinner while t goes from 0 to 1. */
export function hitFlash(t: number): Art {
  const ray = (length: number, width: number, fill: string) =>
    filled(curve(`0,${-length}! ${width},0 0,${length}! ${-width},0`, 0.2), fill);
  const cross = (scale: number, width: number, fill: string) =>
    place(0, 0, ray(72 * scale, width, fill), { turn: 20 }) + place(0, 0, ray(52 * scale, width, fill), { turn: 110 });
  const scale = 0.7 + 0.3 * easeOut(t);
  return faded(
    cross(scale, 17 * (1 - t * 0.75), '#ffb53d') + cross(scale * 0.86, 10 * (1 - t * 0.8), '#fffbe2'),
    1 - t * 0.25,
  );
}

/** Flames around a body of radius r, seen from above. There are none over the body, so face and number stay visible.
 *  Loops: t = 1 looks like t = 0. */
export function bodyFlames(t: number, r: number, boosted: boolean): Art {
  const [outer, middle, core] = boosted ? ['#b04dff', '#ff6ad0', '#fff0ff'] : ['#ff5a2e', '#ffab2e', '#fff2a0'];
  const flameLengths = boosted ? [1, 0.66, 0.9, 0.6, 0.95, 0.7, 0.84] : [0.97, 0.66, 0.86, 0.6, 0.93, 0.72];
  const step = (2 * Math.PI) / flameLengths.length;

  const layer = (size: number, fill: string) => {
    const pointAt = (angle: number, height: number): readonly [number, number] => {
      const distance = r * (1.02 + height * size);
      return [Math.sin(angle) * distance, -Math.cos(angle) * distance];
    };
    const path = flameLengths.flatMap((length, i): Point[] => {
      const phase = 2 * Math.PI * (t + (i * 4) / flameLengths.length);
      const tip = length * (0.82 + 0.14 * Math.sin(phase));
      const angle = (i + 0.1 * (i % 3)) * step;
      const lean = 0.13 * Math.cos(phase);
      // From the left foot of the flame over its tip to the right foot.
      return [
        pointAt(angle - 0.46 * step, 0.1),
        pointAt(angle - 0.2 * step, 0.14),
        pointAt(angle + 0.3 * lean - 0.12 * step, 0.1 + 0.5 * tip),
        [...pointAt(angle + lean, tip), 1],
        pointAt(angle + 0.3 * lean + 0.13 * step, 0.1 + 0.46 * tip),
        pointAt(angle + 0.22 * step, 0.14),
      ];
    });
    return filled(curve(path) + ellipse(0, 0, r * 0.98), fill, 'fill-rule="evenodd"');
  };
  return faded(layer(1, outer!) + layer(0.62, middle!) + layer(0.24, core!), 0.92);
}

/** A random zigzag line between two points; its corners lie up to `bend` units beside the straight line. */
export function zigzagPath(from: Point, to: Point, random: () => number, bend: number): string {
  const steps = 5;
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const length = Math.hypot(dx, dy);
  return Array.from({ length: steps + 1 }, (_, i) => {
    const isEnd = i === 0 || i === steps;
    const aside = isEnd ? 0 : (random() - 0.5) * 2 * bend;
    const x = from[0] + (dx * i) / steps - (dy / length) * aside;
    const y = from[1] + (dy * i) / steps + (dx / length) * aside;
    return `${i ? 'L' : 'M'}${toTwoDecimals(x)} ${toTwoDecimals(y)}`;
  }).join('');
}
export const lightning = (path: string, width: number, color: string) =>
  stroke(path, color, width * 2.4, 'opacity=".55"') + stroke(path, color, width) + stroke(path, white, width * 0.45);

/** Lightning along the edge of a body of radius r; each `seed` gives another image. */
export function bodyLightning(seed: number, r: number, boosted: boolean): Art {
  const random = seededRandom(seed * 97 + 13);
  const color = boosted ? '#ff8bff' : '#ffe23d';
  const arcs = boosted ? 7 : 5;
  const pointAt = (angle: number, distance: number): Point => [
    Math.cos(angle) * r * distance,
    Math.sin(angle) * r * distance,
  ];

  return repeat(arcs, (i) => {
    const angle = ((i + random() * 0.6) / arcs) * 2 * Math.PI;
    const span = 0.8 + random() * 0.6;
    const from = pointAt(angle, 0.95 + random() * 0.25);
    const to = pointAt(angle + span, 0.95 + random() * 0.25);
    return lightning(zigzagPath(from, to, random, r * 0.2), boosted ? 6 : 4.5, color);
  });
}

export function lightningRing(seed: number, r: number, width: number): Art {
  const random = seededRandom(seed * 31 + 5);
  const count = 22;
  const path = Array.from({ length: count }, (_, i) => {
    const angle = (i / count) * 2 * Math.PI;
    const distance = r * (0.93 + random() * 0.12);
    return `${i ? 'L' : 'M'}${toTwoDecimals(Math.cos(angle) * distance)} ${toTwoDecimals(Math.sin(angle) * distance)}`;
  }).join('');
  return lightning(`${path}Z`, width, '#ffe23d');
}

/** A soft disc of radius r that colours a body. */
const bodyTint = (r: number, color: string) =>
  gradientDisc(r, [
    [0, color, 0.4],
    [0.85, color, 0.7],
    [1, color, 0],
  ]);

/** Cold mist and glitter over a frozen body of radius r. Loops: t = 1 looks like t = 0. */
export function frozenMist(t: number, r: number): Art {
  const puff = (i: number) => {
    const phase = (t + i / 3) % 1;
    const angle = (i * 2 * Math.PI) / 9 + phase * 0.35;
    const distance = r * (0.8 + 0.42 * phase);
    const size = r * (0.34 - 0.12 * phase);
    const opacity = 0.75 * Math.sin(Math.PI * Math.min(1, phase + 0.12));
    const cloud = gradientDisc(size * 1.25, [
      [0.3, '#dff4ff', opacity],
      [1, '#dff4ff', 0],
    ]);
    return place(Math.cos(angle) * distance, Math.sin(angle) * distance, cloud);
  };

  const glitter = (i: number) => {
    const size = r * 0.17 * Math.max(0, Math.sin(2 * Math.PI * (t + i / 4)));
    const angle = i * 1.9 + 0.4;
    return place(Math.cos(angle) * r * 0.9, Math.sin(angle) * r * 0.9, filled(star(4, size, size * 0.32), white));
  };

  return bodyTint(r * 0.9, '#bfeaff') + repeat(9, puff) + repeat(6, glitter);
}

/** Bubbles that rise from a poisoned body of radius r and fade. Loops: t = 1 looks like t = 0. */
export function poisonBubbles(t: number, r: number): Art {
  const bubbles = repeat(8, (i) => {
    const phase = (t + i * 0.37) % 1;
    const x = Math.sin(i * 2.4) * r * 0.85;
    const y = r * 0.55 - phase * r * 1.5 + Math.cos(i * 1.7) * r * 0.25;
    const size = r * (0.1 + 0.1 * ((i * 0.61) % 1)) * (0.5 + phase * 0.8);
    const bubble = filled(ellipse(x, y, size), '#8ae234', `stroke="#3f8f2a" stroke-width="${toTwoDecimals(r * 0.05)}"`);
    const highlight = filled(ellipse(x - size * 0.3, y - size * 0.3, size * 0.28), '#f2ffd0');
    return faded(bubble + highlight, Math.min(1, (1 - phase) * 2.5));
  });
  return bodyTint(r * 0.86, '#6fdc3a') + bubbles;
}

/** Green crosses that rise from a healed body of radius r. Loops: t = 1 looks like t = 0. */
export function healingCrosses(t: number, r: number): Art {
  return repeat(5, (i) => {
    const phase = (t + i / 5) % 1;
    const size = r * 0.2 * Math.sin(Math.PI * Math.min(1, phase * 1.2 + 0.1));
    const isVisible = size > 0.5;
    if (!isVisible) return '';

    const x = Math.sin(i * 2.5) * r * 0.8;
    const y = r * 0.6 - phase * r * 1.5;
    const arm = size / 3;
    const cross = `M${-arm} ${-size}H${arm}V${-arm}H${size}V${arm}H${arm}V${size}H${-arm}V${arm}H${-size}V${-arm}H${-arm}Z`;
    const outline = `stroke="#1f7a4a" stroke-width="${toTwoDecimals(r * 0.05)}" stroke-linejoin="round"`;
    return place(x, y, filled(cross, '#5ee36a', outline));
  });
}

/** A golden star that flashes over the eyes of an enemy. */
export const eyeGlint = (t: number, r: number): Art => {
  const size = r * (0.5 + 0.5 * Math.sin(Math.PI * t));
  return (
    gradientDisc(size, [
      [0, '#fff3a8', 0.8],
      [1, '#ffd23f', 0],
    ]) + filled(star(4, size, size * 0.14), '#fffbe2')
  );
};

/** Beam to an enemy that is being healed, 30 x 100 units; the game changes its height. */
export const healBeam = (i: number): Art => {
  const wave = (side: 1 | -1) => `M0 -50${repeat(4, (k) => `q${(k % 2 === i ? 9 : -9) * side} 12.5 0 25`)}`;
  return (
    gradientFilled(box(-9, -50, 18, 100), [
      [0, '#7df28a', 0.5],
      [1, '#7df28a', 0.5],
    ]) +
    stroke(wave(1), '#3fd06a', 5) +
    stroke(wave(-1), '#d9ffd0', 4)
  );
};

/** Beam of a boss's laser, 40 units wide; the same at every height, so that the game can stretch it. */
export function bossLaser(i: number): Art {
  const width = [17, 19.5, 18][i]!;
  const band = (half: number, fill: string, opacity = 1) =>
    filled(box(-half, -20, 2 * half, 40), fill, `opacity="${opacity}"`);
  return (
    band(width, '#ff2f5e', 0.5) +
    band(width * 0.72, '#ff5a7a') +
    band(width * 0.42, '#ffd0c4') +
    band(width * 0.2, white)
  );
}
/** A flash where a boss's laser beam starts; 90 units wide. */
export const bossLaserFlash = (i: number): Art =>
  gradientDisc(44, [
    [0.2, white, 1],
    [0.45, '#ff8aa0', 0.95],
    [1, '#ff2f5e', 0],
  ]) + place(0, 0, filled(star(6, 42 - i * 3, 14), '#fff3ec', 'opacity=".8"'), { turn: i * 20 });

/** An explosion, 200 units wide: a ball of fire, then smoke, while t goes from 0 to 1. */
export function explosion(t: number): Art {
  const growth = easeOut(progress(t, 0, 0.4));
  const fading = progress(t, 0.35, 1);
  const heat = 1 - fading;
  const scale = 0.45 + 0.55 * growth;

  const cloud = (fill: string, { size, turn, opacity }: { size: number; turn: number; opacity: number }) => {
    const edge = repeat(8, (i) => {
      const angle = (i / 8) * 2 * Math.PI;
      const distance = 58 * size;
      return filled(ellipse(Math.cos(angle) * distance, Math.sin(angle) * distance, (26 + (i % 3) * 5) * size), fill);
    });
    return place(0, 0, faded(edge + filled(ellipse(0, 0, 62 * size), fill), opacity), { turn });
  };

  const rays =
    t < 0.5
      ? filled(star(11, 98 * (0.7 + 0.3 * growth), 60 * scale), '#ffd84a', `opacity="${toTwoDecimals(1 - t * 2)}"`)
      : '';
  const smoke =
    fading > 0 ? cloud('#5a3f66', { size: 0.72 + fading * 0.28, turn: 10, opacity: 0.75 * (1 - fading) }) : '';
  const fireBall =
    heat > 0.05
      ? cloud('#ff6a2e', { size: scale * (1 - fading * 0.5), turn: 0, opacity: heat }) +
        cloud('#ffc23d', { size: scale * 0.74 * heat, turn: 20, opacity: heat }) +
        cloud('#fff6d0', { size: scale * 0.44 * heat, turn: 40, opacity: heat })
      : '';
  return rays + smoke + fireBall;
}

/** A streak that fades to the right. */
export const streak = (width: number, height: number, color: string): Art =>
  gradientFilled(
    curve(
      `${-width / 2},${-height / 2}! ${width / 2},0! ${-width / 2},${height / 2}! ${-width / 2 + height / 3},0`,
      0.3,
    ),
    [
      [0, color, 0.95],
      [1, color, 0],
    ],
    true,
  );
/** A trail of light that fades downwards. */
export const trail = (width: number, height: number, color: string): Art => {
  const part = (partWidth: number, top: number, fill: string, opacity: number) => {
    const leftHalf =
      `0,${top} ${-partWidth * 0.34},${top + height * 0.05} ${-partWidth / 2},${-height * 0.2} ` +
      `${-partWidth * 0.3},${height * 0.2} 0,${height / 2}!`;
    return gradientFilled(symmetricCurve(leftHalf), [
      [0, fill, opacity],
      [1, fill, 0],
    ]);
  };
  return part(width, -height / 2, color, 0.75) + part(width * 0.5, -height * 0.42, '#ffffff', 0.95);
};

/** A flash where a knife clashes with an enemy knife, or with certain hazards of bosses. */
export const knifeClashFlash = (): Art =>
  gradientDisc(60, [
    [0, '#ffe27a', 0.9],
    [1, '#ffb53d', 0],
  ]) +
  place(0, 0, filled(star(4, 60, 9), '#ffd84a') + filled(star(4, 50, 6), '#ffffff'), { turn: 45 }) +
  filled(star(8, 34, 13), '#ffffff') +
  repeatAround(4, filled(ellipse(0, -44, 3.4), '#fff3b0'), 20);

/** Broken ground, 146 x 106 units: a jagged hole that runs out into cracks, and loose stones around it. */
export function groundCracks(color: string): Art {
  const hole = curve(
    '-71,-14 -50,-8 -37,-15 -40,-26 -54,-36 -34,-29 -29,-16 -16,-10 0,-17 3,-28 -7,-37 3,-50 1,-38 11,-29 8,-15 ' +
      '22,-4 37,-7 44,-20 59,-28 50,-17 44,-4 54,8 71,10 54,16 40,10 27,18 30,29 46,40 24,33 18,19 4,10 -12,15 ' +
      '-17,27 -12,36 -24,49 -20,36 -26,26 -21,12 -34,-2 -50,0',
    0,
  );
  const wallColor = mix(color, '#b7a4cf', 0.45);
  const stoneColor = mix(color, '#b7a4cf', 0.8);
  const stone = (x: number, y: number, size: number) => {
    const top = filled(curve('-6,-5 3,-6 6,-1 -3,1', 0), lighter(stoneColor, 0.5));
    return place(x, y, outlined(curve('-8,4 -7,-5 3,-7 9,-1 6,6 -3,7', 0), stoneColor, 4, color) + top, {
      scale: size,
    });
  };
  return (
    stroke(hole, stoneColor, 4, 'opacity=".6"') +
    filled(hole, wallColor) +
    clipped(hole, place(0, 5, filled(hole, color))) +
    stone(-50, 18, 0.8) +
    stone(28, -30, 0.7) +
    stone(4, 32, 0.6) +
    stone(58, 30, 0.5) +
    stone(-20, -38, 0.5)
  );
}

/** Track that the scorpion boss leaves on the ground; it fades towards its upper edge. */
export const wheelTrack = (width: number, height: number): Art =>
  repeat(Math.floor(height / 16), (i) => {
    const y = height / 2 - 10 - i * 16;
    return stroke(
      `M${-width / 2 + 7} ${y + 4}L0 ${y - 4}L${width / 2 - 7} ${y + 4}`,
      shadowColor,
      7,
      `opacity="${toTwoDecimals(0.5 * (1 - (i * 16) / height))}"`,
    );
  });

/** A missile with its nose down. */
export const missile = (): Art =>
  filled(curve('-24,-50! -8,-34 0,-50! 8,-34 24,-50! 18,-24 -18,-24'), '#ffab2e') +
  litFromPoint(curve('0,49! 17,24 20,-4 14,-30! -14,-30! -20,-4 -17,24'), {
    base: '#5b4a86',
    light: '#a596d6',
    lineWidth: 5,
    darkEdge: 3,
    lightRadius: 46,
    inside: filled(box(-24, -8, 48, 13), palette.danger),
  });
