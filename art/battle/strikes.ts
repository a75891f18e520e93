/** Shots and effects of second weapons. Sizes in comments are those of the frames. Light has no outline. */
import { DWType } from '../../src/common/Types';
import {
  type Art,
  faded,
  filled,
  gradientDisc,
  mirrorPair,
  outlined,
  place,
  repeat,
  repeatAround,
  seededRandom,
  stroke,
} from '../kit/draw';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Point, star, symmetricCurve } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { heroIceColors, tentacleColors } from './blades';
import { lightning, zigzagPath } from './effects';
import { accentColors } from './hero';

const white = '#ffffff';
const pink = '#ff2fa4';

/** A beam of the Laser, the same at every height, so that the game can stretch it; `half` is half its width. */
export function laserBeam(half: number, edge = pink): Art {
  const band = (share: number, fill: string, opacity: number) =>
    filled(box(-half * share, -27, 2 * half * share, 54), fill, `opacity="${opacity}"`);
  return (
    band(1, edge, 0.22) + band(0.72, edge, 0.45) + band(0.5, edge, 1) + band(0.32, '#ffc4ea', 1) + band(0.2, white, 1)
  );
}
/** A flash where a beam of the Laser starts; 56 units wide. */
export const laserStartFlash = (i: number): Art =>
  gradientDisc(27, [
    [0.25, white, 1],
    [0.5, pink, 0.8],
    [1, pink, 0],
  ]) + place(0, 0, filled(star(4, 25 - i * 5, 5), white), { turn: i * 45 });
/** A flash where a beam of the Laser ends; 84 units wide. */
export const laserHitFlash = (i: number): Art =>
  gradientDisc(36, [
    [0.15, white, 1],
    [0.45, pink, 0.75],
    [1, pink, 0],
  ]) +
  place(0, 0, filled(star(7, 41 - (i % 2) * 8, 11), '#ff8ad0', 'opacity=".9"'), { turn: i * 22 }) +
  place(0, 0, filled(star(5, 28 + i * 3, 9), white), { turn: i * 40 });

const yellow = '#ffe23d';
const violet = '#ff8bff';

/** A bolt of the weapon Electricity, 236 units high; drawn at half its width, since the game stretches it sideways. */
export function electricBolt(i: number, boosted: boolean): Art {
  const random = seededRandom((boosted ? 61 : 23) + 7 * i);
  const top: Point = [0, -112];
  const bottom: Point = [0, 112];
  const color = boosted ? violet : yellow;
  const mainBolt = zigzagPath(top, bottom, random, 15);
  const thinBolt = zigzagPath(top, bottom, random, 17);
  return lightning(thinBolt, 1.6, color) + lightning(mainBolt, boosted ? 5 : 3.6, color);
}
/** Electric arcs around the ring of blades, 250 units wide. */
export function electricRing(boosted: boolean): Art {
  const random = seededRandom(boosted ? 5 : 17);
  const color = boosted ? violet : yellow;
  const pointAt = (angle: number): Point => [Math.cos(angle) * 104, Math.sin(angle) * 104];
  const arc = () => lightning(zigzagPath(pointAt(0), pointAt(0.95), random, 16), boosted ? 5 : 3.6, color);
  const glow = gradientDisc(122, [
    [0.62, color, 0],
    [0.84, color, boosted ? 0.55 : 0.4],
    [1, color, 0],
  ]);
  return glow + repeatAround(5, arc()) + repeatAround(5, arc(), 36);
}

const green = accentColors[DWType.Saw]!;

/** A wheel that the Saw throws, 92 units wide. It is pale green, so that nobody takes it for an enemy. */
export function sawWheel(boosted: boolean): Art {
  const steel = boosted
    ? { base: '#d9ff9e', shade: '#5ecb5a', light: '#fffbd0' }
    : { base: '#f2fbe4', shade: '#86cf86', light: '#ffffff' };
  const glow = gradientDisc(46, [
    [0.5, green, 0.75],
    [0.84, boosted ? '#d9ff6a' : green, boosted ? 0.8 : 0.5],
    [1, green, 0],
  ]);
  const tooth = litFromPoint(curve('-9,-12! -17,-26 -12,-38 6,-41! 16,-37 22,-28! 10,-29 6,-22 9,-12!', 0.5), {
    ...steel,
    lineWidth: 3.4,
    darkEdge: 2.4,
    lightAt: [0, -24],
    lightRadius: 26,
  });
  const hub =
    litFromPoint(ellipse(0, 0, 16), { ...steel, lineWidth: 3.4, darkEdge: 2, lightRadius: 22 }) +
    filled(ellipse(0, 0, 8.5), green) +
    filled(star(4, 7, 2.6), '#ffffff');
  return glow + repeatAround(5, tooth) + hub;
}

/** A crystal of a gland (ice column), 105 x 102 units, pointing up. It breaks while t goes from 0 to 1. */
export function iceCrystal(t: number): Art {
  const remaining = 1 - t;

  const shard = (halfLength: number, halfWidth: number) => {
    const leftHalf = `0,${-halfLength}! ${-halfWidth},${-halfLength * 0.45}! ${-halfWidth * 0.75},${halfLength * 0.8}! 0,${halfLength * 0.86}!`;
    const rightSide = `M0 ${-halfLength}L${halfWidth} ${-halfLength * 0.45}L${halfWidth * 0.75} ${halfLength}H0Z`;
    return litFromPoint(symmetricCurve(leftHalf, 0), {
      ...heroIceColors,
      light: '#ffffff',
      lineWidth: 3.6,
      darkEdge: 2,
      lightAt: [0, -halfLength * 0.3],
      lightRadius: halfLength * 1.3,
      inside: filled(rightSide, '#5fd6bd', 'opacity=".55"'),
    });
  };
  const side = place(23 + 9 * t, 14 + 8 * t, shard(34, 13), { turn: 32 + 70 * t, scale: 0.45 + 0.55 * remaining });
  const middle = place(0, 2 - 12 * t, shard(46, 17), { turn: 50 * t, scale: 0.4 + 0.6 * remaining });

  const splinter = (i: number) => {
    const angle = i * 0.9 + 0.4;
    const distance = 14 + 34 * t;
    const size = 9 * Math.sin(Math.PI * t);
    return place(Math.cos(angle) * distance, Math.sin(angle) * distance, filled(star(4, size, size * 0.4), '#ffffff'));
  };
  return faded(mirrorPair(side) + middle, Math.min(1, 1.6 * remaining)) + (t > 0 ? repeat(7, splinter) : '');
}

/** A dart of the weapon Tentacles: a squid, 56 x 110 units, nose up. Its three arms lean to one side: the game mirrors
 *  it again and again, so that it seems to swim. */
export function tentacleDart(): Art {
  const arm = outlined(curve('-5.5,0! -9,13 -4,26 0,37 8,46! 6,36 4,25 1,13 5.5,0!'), tentacleColors.base, 3.6);
  const head = litFromPoint(symmetricCurve('0,-51! -10,-38 -24,-19! -14,-19 -16,-4 -11,8 0,11'), {
    base: '#ff7ab8',
    shade: '#c23a8e',
    light: '#ffd9ea',
    lineWidth: 3.6,
    darkEdge: 2,
    lightAt: [0, -26],
    lightRadius: 36,
  });
  const eye = filled(ellipse(7, -5, 5.2, 6), white) + filled(ellipse(6.4, -6, 2.9, 3.8), ink);
  return place(-8, 0, arm, { turn: 10 }) + place(8, 0, arm, { turn: -8 }) + place(0, 3, arm) + head + mirrorPair(eye);
}

/** The sword of the weapon Holy, 140 x 340 units, tip down. If it is `standing`, its tip is hidden in the ground. */
export function holySword(standing: boolean): Art {
  const gold = { base: palette.gold, shade: '#c9741c', light: '#fffbd0', lineWidth: 5, darkEdge: 3 };
  const light = gradientDisc(
    68,
    [
      [0.2, '#fff0a8', 0.85],
      [1, '#ffd45a', 0],
    ],
    168,
  );

  const lowerEnd = standing ? '-27,150! 0,158!' : '-25,112! 0,164!';
  const blade = litFromPoint(symmetricCurve(`0,-84! -30,-84! ${lowerEnd}`, 0), {
    base: '#fff3c0',
    shade: '#e8a72c',
    light: '#ffffff',
    lineWidth: 5,
    darkEdge: 4,
    lightRadius: 150,
    inside: stroke('M0 -70V96', '#ffffff', 13) + stroke('M0 -62V84', '#ffd45a', 5),
  });

  const grip = litFromPoint(box(-9, -142, 18, 52, 6), {
    base: '#f7f0ff',
    shade: '#a08ad0',
    lineWidth: 5,
    darkEdge: 2,
    lightRadius: 40,
  });
  const crossguard = litFromPoint(symmetricCurve('0,-104! -34,-104 -62,-116! -58,-84 -28,-76! 0,-68!'), {
    ...gold,
    lightAt: [0, -90],
    lightRadius: 70,
  });
  const pommel = litFromPoint(ellipse(0, -148, 15), { ...gold, lightAt: [0, -148], lightRadius: 20 });
  const jewel = filled(star(4, 17, 5), white, 'transform="translate(0 -90)"');
  return light + blade + grip + crossguard + pommel + jewel;
}
/** Light around a standing sword, 240 units wide. Only its rim is bright, so that a boss inside stays visible. */
export const swordLight = (): Art =>
  gradientDisc(119, [
    [0, '#fff0a8', 0.14],
    [0.7, '#ffd45a', 0.1],
    [0.86, '#ffc93a', 0.34],
    [0.93, '#fff6cf', 0.95],
    [1, '#ffd45a', 0],
  ]) +
  stroke(ellipse(0, 0, 92), '#fff6cf', 2.5, 'opacity=".6"') +
  repeatAround(8, filled(star(4, 13, 4.5), '#fffbe2', 'transform="translate(0 -101)"'));
