/** Parts of screens: buttons, backgrounds of popups, badges, icons and light. */
import { coin } from '../battle/props';
import { type Art, filled, gradientDisc, gradientFilled, newId, outlined, place, repeat, stroke } from '../kit/draw';
import { equalBorders, type Frame, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, pointInDirection, star, toTwoDecimals } from '../kit/outline';
import { darker, ink, lighter, mix, palette, shadowColor } from '../kit/palette';
import { golden, type Lettering, text, textWidth } from '../kit/type';

/** Difference in height between a button and its face: a dark edge shows below the face. */
const LIP_HEIGHT = 12;
const MARGIN = 4;
const SHARP_CORNER = 1;
/** Colour for less important buttons, such as "Cancel". */
export const secondaryColor = '#8d7fb5';

export interface ButtonLook {
  color: string;
  words?: string;
  /** Largest font size; longer words get smaller until they fit into `room` units. */
  size?: number;
  room?: number;
  x?: number;
}
/** A button with a thick lower edge and a shadow, for a frame of this size. */
export function button(width: number, height: number, { color, words, size, room, x = 0 }: ButtonLook): Art {
  const [w, h] = [width - 2 * MARGIN, height - 2 * MARGIN - 4];
  const [left, top] = [-w / 2, -height / 2 + MARGIN];
  const radius = Math.min(30, h * 0.32);
  const faceHeight = h - LIP_HEIGHT;

  const shadow = filled(box(left - 1, top + 6, w + 2, h, radius + 2), shadowColor, 'opacity=".28"');
  const body = outlined(box(left, top, w, h, radius), darker(color, 0.6), 6);
  const face = filled(box(left + 3, top + 3, w - 6, faceHeight, radius - 3), color);
  const highlight = box(left + 9, top + 8, w - 18, faceHeight * 0.38, radius * 0.6);
  const background = shadow + body + face + filled(highlight, lighter(color, 0.42), 'opacity=".75"');
  if (!words) return background;

  const fontSize = fittingSize(words, size ?? h * 0.42, room ?? w - 40);
  return background + text(words, { x, y: top + faceHeight / 2 + 2, size: fontSize });
}
export const buttonFrame = (width: number, height: number, look: ButtonLook): Frame =>
  frame(width, height, button(width, height, look));

/** Returns `size`, or a smaller font size at which the words, in the font `title`, fit into `room` units. */
export const fittingSize = (words: string, size: number, room: number): number =>
  Math.min(size, ((size * room) / textWidth(words, { size })) | 0);

export const titleFrame = (width: number, height: number, words: string, lettering: Lettering = {}): Frame => {
  const size = fittingSize(words, lettering.size ?? height * 0.68, width * 0.94);
  return frame(width, height, text(words, { y: -size * 0.03, ...lettering, size }));
};
export const goldenTitleFrame = (width: number, height: number, words: string, size?: number): Frame =>
  titleFrame(width, height, words, { ...golden, ...(size ? { size } : {}) });

// --- Icons and round buttons ---

const white = { base: '#fffaf0', shade: '#d8cbe8', light: '#ffffff', lineWidth: 5, shadowWidth: 4, lightEdge: 0 };
const bow = 'M0 -15Q-16 -28 -15 -16M0 -15Q16 -28 15 -16';
const shackle = 'M-9 -2V-10A9 9 0 0 1 9 -10V-2';
export const icons = {
  video: (): Art =>
    litFromCorner(box(-22, -15, 30, 30, 8), white) + litFromCorner(curve('11,-5! 23,-13! 23,13! 11,5!', 0.3), white),
  share: (): Art =>
    stroke('M-12 2L12 -13M-12 2L12 15', ink, 12) +
    stroke('M-12 2L12 -13M-12 2L12 15', white.base, 4) +
    litFromCorner(ellipse(-12, 2, 8), white) +
    litFromCorner(ellipse(12, -13, 8), white) +
    litFromCorner(ellipse(12, 15, 8), white),
  gear: (): Art => {
    const tooth = (i: number) =>
      [
        [-13.8, 21.5],
        [13.8, 21.5],
        [20.6, 15],
        [24.4, 15],
      ].map(([turn, r]) => [...pointInDirection(r!, i * 45 + turn!), SHARP_CORNER] as const);
    const rim = curve(Array.from({ length: 8 }, (_, i) => tooth(i)).flat(), 0.1);
    return litFromCorner(rim, white) + filled(ellipse(0, 0, 6.5), ink);
  },
  close: (): Art => litFromCorner('M-15 -8L-8 -15L0 -7L8 -15L15 -8L7 0L15 8L8 15L0 7L-8 15L-15 8L-7 0Z', white),
  lock: (): Art =>
    stroke(shackle, ink, 13) +
    stroke(shackle, white.base, 5) +
    litFromCorner(box(-16, -4, 32, 25, 7), white) +
    filled(ellipse(0, 7, 4), ink) +
    stroke('M0 7V13', ink, 4),
  tick: (): Art => litFromCorner('M-15 1L-8 -6L-3 -1L9 -14L16 -7L-3 13Z', white),
  arrowRight: (): Art => litFromCorner(curve('-9,-14! 9,0! -9,14!', 0.2), white),
  gift: (): Art =>
    litFromCorner(box(-19, -6, 38, 25, 5), { ...white, base: '#ffd0da' }) +
    litFromCorner(box(-23, -14, 46, 13, 4), { ...white, base: '#ff8fa8' }) +
    filled(box(-4, -14, 8, 33), palette.gold) +
    stroke(bow, ink, 9) +
    stroke(bow, palette.gold, 4),
  calendar: (): Art =>
    litFromCorner(box(-19, -17, 38, 36, 7), white) +
    filled(box(-17, -15, 34, 10, 4), palette.coral) +
    stroke('M-9 -20V-13M9 -20V-13', ink, 5),
  plus: (): Art => litFromCorner('M-5 -16H5V-5H16V5H5V16H-5V5H-16V-5H-5Z', white),
  equal: (): Art => litFromCorner(box(-16, -12, 32, 9, 2), white) + litFromCorner(box(-16, 4, 32, 9, 2), white),
};

export const roundButton = (color: string, icon: Art, radius = 40): Art =>
  filled(ellipse(0, 5, radius + 2), shadowColor, 'opacity=".28"') +
  litFromCorner(ellipse(0, 0, radius), {
    base: color,
    shade: darker(color),
    light: lighter(color, 0.55),
    shadowWidth: 7,
    lightEdge: 4,
  }) +
  icon;
export function closeButtonFrame(size: number): Frame {
  // the cross fits only into a button of at least this size: smaller ones are scaled copies
  const drawnSize = Math.max(77, size);
  const cross = place(0, 0, icons.close(), { scale: 1.1 });
  const button = roundButton(palette.coral, cross, drawnSize / 2 - 8);
  return frame(size, size, place(0, -2, button, { scale: size / drawnSize }));
}

/** The lightning bolt of stamina. Its height doesn't change the width of its outline. */
export function staminaBolt(height: number, lineWidth = 6): Art {
  const heightOfCorners = 124;
  // `litFromCorner` draws the outline further down than up, by 0.3 of its width
  const scale = (height - 1.6 * lineWidth) / heightOfCorners;
  const corners = [
    [16, -62],
    [-46, 9],
    [-9, 11],
    [-22, 62],
    [46, -13],
    [8, -15],
    [34, -62],
  ] as const;
  const outline = corners.map(([x, y]) => [x * scale, y * scale, SHARP_CORNER] as const);
  const style = { base: palette.lemon, shade: palette.gold, lineWidth, shadowWidth: 9 * scale, lightEdge: 6 * scale };
  return litFromCorner(curve(outline, 0.3), style);
}

// --- Backgrounds, badges, stickers, light and coins ---

/** Width that a popup's close button takes at the upper right corner, with the ribbon's folded end beside it. */
const CLOSE_BUTTON_SPACE = 120;

interface PopupLook {
  title?: string;
  color?: string;
  paper?: string;
}
/** Paper in a coloured border, for a frame of this size. A title is written on a ribbon over the upper border. */
export function popupBackground(width: number, height: number, look: PopupLook = {}): Art {
  const { title: words, color = palette.violet, paper = palette.cream } = look;
  const ribbonSpace = words ? 34 : 0;
  const [w, h] = [width - 12, height - 16 - ribbonSpace];
  const [left, top] = [-w / 2, height / 2 - h - 10];

  const shadow = filled(box(left - 1, top + 8, w + 2, h, 40), shadowColor, 'opacity=".35"');
  const border =
    outlined(box(left, top, w, h, 38), color, 7) +
    filled(box(left + 7, top + 6, w - 14, 44, 30), lighter(color, 0.35), 'opacity=".55"');
  const inside =
    outlined(box(left + 17, top + 17, w - 34, h - 34, 26), paper, 5) +
    filled(box(left + 28, top + 28, w - 56, h - 56, 18), mix(paper, palette.paper, 0.8));
  const title = words ? place(0, top, titleRibbon(words, w - 2 * CLOSE_BUTTON_SPACE, color)) : '';
  return shadow + border + inside + title;
}
/** A title on a ribbon that is as wide as the words. Words that need more than `maxWidth` units get smaller. */
export function titleRibbon(words: string, maxWidth: number, color: string = palette.violet): Art {
  const size = 36;
  const width = Math.min(maxWidth, textWidth(words, { size }) + 60);
  return ribbon(width, color) + text(words, { y: -1, size: fittingSize(words, size, width - 40) });
}
/** A ribbon with folded ends, which reach 36 units further than `width` on both sides. */
export function ribbon(width: number, color: string): Art {
  const half = width / 2;
  const end = (side: -1 | 1) => {
    const outline = [
      [half - 30, -14],
      [half + 36, -14],
      [half + 23, 5],
      [half + 36, 24],
      [half - 30, 24],
    ].map(([x, y]) => [side * x!, y!, SHARP_CORNER] as const);
    return litFromCorner(curve(outline, 0.1), { base: darker(color, 0.45), shadowWidth: 4, lightEdge: 0 });
  };
  return (
    end(-1) + end(1) + litFromCorner(box(-half, -30, width, 62, 18), { base: color, shadowWidth: 8, lightEdge: 4 })
  );
}
/** Paper with an outline, as a nine-slice. */
export const paperFrame = (size: number, radius: number, fill: string = palette.cream, line = 5): Frame =>
  frame(
    size,
    size,
    outlined(box(line / 2 - size / 2, line / 2 - size / 2, size - line, size - line, radius), fill, line),
    {
      ...equalBorders(Math.floor(size / 2) - 1),
    },
  );

/** Background colour of counters and messages: dark, so that their light text is easy to read. */
export const pillColor = '#1f1436';
export const pill = (width: number, height: number): Art =>
  filled(box(-width / 2, -height / 2, width, height, height / 2), pillColor, 'opacity=".62"');
/** A frame in a single colour, for the game to stretch. */
export const plainFrame = (fill: string, opacity = 1, size = 8): Frame =>
  frame(size, size, filled(box(-size / 2, -size / 2, size, size), fill, `opacity="${opacity}"`));

/** Colours in the home screen's strip of stages: for passed stages, the current one, and those to come. */
export const badgeColors = { passed: palette.leaf, current: palette.orange, coming: '#75708f' };
export const badge = (state: keyof typeof badgeColors, radius: number): Art =>
  litFromCorner(ellipse(0, 0, radius), { base: badgeColors[state], lineWidth: 5, shadowWidth: 6, lightEdge: 3 });

/** Angry face that stands for a boss, about 45 units wide. */
export const bossFace = (): Art =>
  litFromCorner(ellipse(0, 0, 20), { base: palette.coral, lineWidth: 5, shadowWidth: 5, lightEdge: 3 }) +
  [-8, 8].map((x) => filled(ellipse(x, 2, 6.2, 7), '#fffdf2') + filled(ellipse(x * 0.86, 4, 3.4, 4), ink)).join('') +
  stroke('M-15 -8L-3 -3M15 -8L3 -3', ink, 4) +
  filled('M-7 12L-4 18L-1 12ZM7 12L4 18L1 12Z', '#fffdf2');

/** A round sticker with a jagged edge, for words such as "x3". */
export const sticker = (words: string, color: string = palette.coral, size = 38): Art =>
  litFromCorner(star(12, 41, 34, 0.3), { base: color, lineWidth: 5.5, shadowWidth: 6, lightEdge: 4 }) +
  text(words, { y: 1, size, lineWidth: size * 0.23, ...golden });

/** Rays from the middle, which fade outwards. */
export function rays(radius: number, count: number, color = '#ffe27a', opacity = 0.8): Art {
  const gradientId = newId();
  const gradient =
    `<radialGradient id="${gradientId}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${radius}">` +
    `<stop offset=".1" stop-color="${color}" stop-opacity="${opacity}"/>` +
    `<stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>`;
  const pointAt = (degrees: number) => pointInDirection(radius, degrees).map(toTwoDecimals).join(' ');
  const ray = (i: number) => `M0 0L${pointAt(((i - 0.25) * 360) / count)}L${pointAt(((i + 0.25) * 360) / count)}Z`;
  return gradient + filled(repeat(count, ray), `url(#${gradientId})`);
}
/** A disc of soft light, which fades outwards. */
export const softLight = (radius: number, color = '#ffe27a', opacity = 0.8): Art =>
  gradientDisc(radius, [
    [0, color, opacity],
    [1, color, 0],
  ]);
/** A bright, slanted band that fades out to the left and right. */
export const shineBand = (width: number, height: number): Art =>
  gradientFilled(
    `M${-width / 2 + height * 0.25} ${-height / 2}H${width / 2}L${width / 2 - height * 0.25} ${height / 2}H${-width / 2}Z`,
    [
      [0, '#ffffff', 0],
      [0.5, '#fffbe2', 0.75],
      [1, '#ffffff', 0],
    ],
    true,
  );

const heaps: Readonly<Record<number, readonly (readonly [x: number, y: number])[]>> = {
  3: [
    [-22, 10],
    [22, 10],
    [0, -12],
  ],
  7: [
    [-44, 20],
    [0, 24],
    [44, 20],
    [-24, 2],
    [24, 2],
    [0, -18],
    [0, 14],
  ],
  12: [
    [-84, 34],
    [-42, 40],
    [0, 42],
    [42, 40],
    [84, 34],
    [-62, 14],
    [-20, 16],
    [22, 16],
    [62, 14],
    [-36, -12],
    [36, -12],
    [0, -30],
  ],
};
export const coinHeap = (count: 3 | 7 | 12): Art =>
  heaps[count]!.map(([x, y], i) => place(x, y, coin(), { turn: 17 * i })).join('');
