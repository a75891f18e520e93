/** Props (items that help for some seconds), some warnings and some light effects. */
import {
  type Art,
  filled,
  gradientDisc,
  mirrorPair,
  outlined,
  place,
  repeat,
  repeatAround,
  stroke,
  wetHighlight,
} from '../kit/draw';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, type Point } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';

const sparkle = '0,-11! 4.5,-3.5 11,0! 4.5,3.5 0,11! -4.5,3.5 -11,0! -4.5,-3.5';

/** 60 units wide. */
export const coin = (): Art =>
  litFromCorner(ellipse(0, 0, 26.5), { base: palette.gold, lineWidth: 5.5, shadowWidth: 6, lightEdge: 3 }) +
  litFromCorner(ellipse(-0.5, -0.5, 17), {
    base: '#ffd95e',
    shade: '#ffb52e',
    light: '#d98a1f',
    lineWidth: 0,
    shadowWidth: 2,
    lightEdge: 3,
  }) +
  filled(curve(sparkle, 0.3), '#fff3b8') +
  stroke('M-17 -13Q-13 -19 -6 -21', '#ffffff', 4, 'opacity=".9"');

export interface PropLook {
  /** The prop's name, as players read it. */
  word: string;
  color: string;
  /** Icon with a radius of about 30 units. */
  icon: () => Art;
}
const cream = { base: '#fffdf2', lineWidth: 4.5, lightEdge: 0 };
/** Key: the number of the prop. */
export const props: Readonly<Record<number, PropLook>> = {
  1: {
    word: 'RAGE',
    color: palette.coral,
    // An angry flame.
    icon: () =>
      litFromCorner(
        curve('3,-31! 6,-19 14,-12! 16,-16 17,-21! 25,-8 26,9 15,23 0,26 -16,22 -25,8 -23,-8 -19,-17! -14,-10! -8,-20'),
        {
          ...cream,
          base: '#ffce45',
          shade: '#ff9226',
          shadowWidth: 5,
        },
      ) +
      filled(curve('0,-12! 8,0 15,11 9,20 0,22 -9,20 -15,11 -8,0'), '#fff3b0') +
      mirrorPair(filled(curve('2.5,7! 15,0! 14,9 9,13 4,11', 0.4), ink)),
  },
  2: {
    word: 'SLOW',
    color: palette.sky,
    icon: () =>
      litFromCorner(curve('-27,18! -24,7 -6,4 10,6 12,-8 20,-14 27,-7 25,10 16,19!'), {
        ...cream,
        base: '#ffe9c4',
        shade: '#e8b98a',
        shadowWidth: 4,
      }) +
      litFromCorner(ellipse(-5, -3, 17), { ...cream, shade: '#b9d4f5', shadowWidth: 4 }) +
      stroke('M-5 -3Q-1 -7 1 -2Q1 5 -6 5Q-14 4 -13 -5Q-11 -12 -3 -12', '#3f86d8', 4) +
      filled(ellipse(21, -4, 2.6, 3.2), ink),
  },
  3: { word: 'GOLD', color: palette.gold, icon: () => place(0, 0, coin(), { scale: 0.9 }) },
  4: {
    word: 'BOOST',
    color: palette.violet,
    icon: () => {
      const arrow = (y: number, base: string) =>
        place(
          0,
          y,
          litFromCorner(curve('0,-17! 23,3! 23,13! 0,-2! -23,13! -23,3!', 0), { ...cream, base, shadowWidth: 3 }),
        );
      return arrow(13, '#ffe668') + arrow(-6, '#fffdf2');
    },
  },
};
/** A prop as stages show it: its icon in a glass ball with a halo; 120 x 121 units. */
export function prop(id: number): Art {
  const { color, icon } = props[id]!;
  const halo = gradientDisc(60, [
    [0.7, lighter(color, 0.5), 0.75],
    [1, lighter(color, 0.5), 0],
  ]);
  const ball = litFromCorner(ellipse(0, 0, 43), {
    base: mix(color, '#ffffff', 0.08),
    shade: darker(color, 0.4),
    light: lighter(color, 0.75),
    lineWidth: 5.5,
    shadowWidth: 8,
    lightEdge: 4.5,
    inside: filled(ellipse(0, 2, 33), '#ffffff', 'opacity=".22"'),
  });
  return halo + ball + icon() + wetHighlight(-25, -18, 0.8);
}

// --- Warnings and light effects ---

const exclamationMark = (scale: number) =>
  place(
    0,
    0,
    stroke('M-8 -30H8L5 8H-5ZM-6.5 16H6.5V28H-6.5Z', ink, 5) +
      filled('M-8 -30H8L5 8H-5ZM-6.5 16H6.5V28H-6.5Z', palette.cream),
    { scale },
  );
/** A round warning, 200 units wide. The deadly circle is never larger than the cream line (outer radius 80). */
export function roundWarning(sign: 'exclamation mark' | 'crosshair'): Art {
  const { cream, danger } = palette;
  const signs = {
    crosshair:
      stroke('M0 -77V-30M0 77V30M-77 0H-30M77 0H30', cream, 6) +
      stroke(ellipse(0, 0, 30), cream, 6) +
      filled(ellipse(0, 0, 8), cream),
    'exclamation mark': repeatAround(8, outlined('M0 -46L-11 -67H11Z', cream, 3)) + exclamationMark(1),
  };

  const glow = gradientDisc(100, [
    [0.78, danger, 0.55],
    [1, danger, 0],
  ]);
  const disc = filled(ellipse(0, 0, 78), danger, `fill-opacity=".62" stroke="${ink}" stroke-width="9"`);
  const creamLine = stroke(ellipse(0, 0, 77.5), cream, 5);
  return glow + disc + creamLine + signs[sign];
}
/** Triangle with an exclamation mark, 74 x 66 units. */
export const warningTriangle = (): Art =>
  litFromCorner(curve('0,-30! 33,26! -33,26!', 0), { base: palette.gold, lineWidth: 7, shadowWidth: 6, lightEdge: 4 }) +
  place(0, 7, exclamationMark(0.62));
/** A line that warns of an attack: the same at every height, so that the game can stretch it. */
export const aimLine = (height: number): Art =>
  filled(box(-8, -height / 2, 16, height), palette.cream, 'opacity=".95"') +
  filled(box(-4.5, -height / 2, 9, height), palette.danger);
/** The strip along which the scorpion boss will rush; the game stretches it sideways. */
export function rushStrip(width: number, height: number): Art {
  const stripe = (y: number, stripeHeight: number, fill: string, opacity: number) =>
    filled(box(-width / 2, y - stripeHeight / 2, width, stripeHeight), fill, `opacity="${opacity}"`);
  const edge = height / 2 - 3;
  return (
    stripe(0, height, palette.danger, 0.42) +
    stripe(0, height * 0.3, palette.danger, 0.25) +
    stripe(-edge, 6, palette.cream, 0.95) +
    stripe(edge, 6, palette.cream, 0.95)
  );
}
/** Band behind the words "LAST WAVE", which are an image of their own. Its middle is nearly transparent. */
export function warningBand(width: number, height: number): Art {
  /** Stripes along the upper and lower edge, `inset` units from them. */
  const stripesAtBothEdges = (inset: number, stripeHeight: number, fill: string, opacity = 1) =>
    [inset - height / 2, height / 2 - inset - stripeHeight]
      .map((y) => filled(box(-width / 2, y, width, stripeHeight), fill, `opacity="${opacity}"`))
      .join('');
  const hatching = (y: number) =>
    repeat(Math.ceil(width / 40), (i) =>
      place(i * 40 - width / 2, y - 6, filled('M0 0H18L8 12H-10Z', ink, 'opacity=".35"')),
    );

  return (
    filled(box(-width / 2, 9 - height / 2, width, height - 18), palette.danger, 'opacity=".18"') +
    stripesAtBothEdges(0, 4, ink) +
    stripesAtBothEdges(4, 5, palette.cream) +
    stripesAtBothEdges(9, 12, palette.danger, 0.45) +
    hatching(15 - height / 2) +
    hatching(height / 2 - 15)
  );
}

/** Glow around a ring of knives or blades with this radius: faint at the radius, bright and streaked further out. */
export function ringGlow(radius: number, color: string): Art {
  const steps = 12;
  /** Outline of a curved streak: `span` is its angle in radians. It gets narrow towards both ends. */
  const streak = (span: number, width: number) => {
    const edge = (side: 1 | -1) =>
      Array.from({ length: steps + 1 }, (_, i): Point => {
        const angle = (span * i) / steps;
        const taper = (i / steps) ** 0.8 * Math.min(1, (steps - i) / 2.2);
        const distance = radius * 1.17 + side * width * taper;
        return [Math.cos(angle) * distance, Math.sin(angle) * distance];
      });
    return curve([...edge(1), ...edge(-1).slice(1, steps).reverse()]);
  };

  const glow = gradientDisc(radius * 1.27, [
    [0.58, '#ffd08a', 0],
    [0.82, '#ffd08a', 0.16],
    [0.91, color, 0.5],
    [1, color, 0],
  ]);
  const wideStreak = filled(streak(0.95, radius / 26), '#ffb347', 'opacity=".8"');
  const brightStreak = filled(streak(0.9, radius / 60), '#fff4c4');
  return glow + repeatAround(6, wideStreak + brightStreak);
}
/** Bubble around the hero in gold stages, where nothing can hurt him; 124 units wide. */
export const protectiveBubble = (): Art =>
  gradientDisc(62, [
    [0.5, '#ffe27a', 0],
    [1, '#ffd23f', 0.6],
  ]) +
  stroke(ellipse(0, 0, 60), '#fff3b8', 4) +
  stroke('M-44 -22Q-36 -40 -18 -48', '#fffbe2', 6, 'opacity=".9"');
/** A star, 56 units wide. */
export const goldenStar = (): Art =>
  litFromCorner('M0 -30L7 -9L28 -10L11 4L18 26L0 12L-18 26L-11 4L-28 -10L-7 -9Z', {
    base: '#fffbe2',
    shade: '#ffd34d',
    light: '#ffffff',
    lineWidth: 0,
    shadowWidth: 6,
    lightEdge: 0,
  });
