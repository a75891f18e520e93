/** Enemies, seen from above, with their front down. Most turn to where they go, so all are lit from the middle. The
 *  body is a circle. Parts behind it (horns, ears …) help to tell the kinds apart on a small screen. Eyes are below the
 *  middle, since most blood numbers stand above them. */
import { hasOwnColor, skinOf } from '../../src/config/skins';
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
  tint,
} from '../kit/draw';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Outline, pointInDirection, symmetricCurve } from '../kit/outline';
import { ink, multiply, type Rgb } from '../kit/palette';

// These colours are light, so that they can be multiplied with others: here, or in the game with a colour that depends
// on the enemy's blood. The shadows are pink, since grey ones would then look like mud.
const bodyStyle = { base: '#f1ecf2', shade: '#cfa0bc', light: '#ffffff', lineWidth: 7, darkEdge: 5 };
const partStyle = { base: '#dcbccf', shade: '#b084a4', light: '#f3e6ee', lineWidth: 6, darkEdge: 3, lightRadius: 200 };
const palePartStyle = { ...partStyle, base: '#fbf4f0', shade: '#d9b7b4', light: '#ffffff' };

const softPart = (outline: Outline, tension?: number) => litFromPoint(curve(outline, tension), partStyle);
/** A spike on a body of radius r; `turn` is its angle, clockwise from the front. */
const spike = (r: number, turn: number, length: number, width: number) =>
  place(0, 0, softPart(`${-width},${r - 8}! 0,${r + length}! ${width},${r - 8}!`, 0.2), { turn });
/** Calls `art` for `count` angles, in equal steps from the first to the last, and joins the drawings. */
const repeatInFan = (count: number, from: number, to: number, art: (angle: number, i: number) => Art) =>
  repeat(count, (i) => art(from + ((to - from) * i) / (count - 1), i));
const rayPath = (from: number, to: number, angle: number) =>
  `M${pointInDirection(from, angle).join(' ')}L${pointInDirection(to, angle).join(' ')}`;

type Tuft = readonly [x: number, y: number, radius: number];
/** White tufts of wool, or petals, with one common outline. */
const tufts = (list: readonly Tuft[]): Art =>
  list.map(([x, y, r]) => filled(ellipse(x, y, r + 5.5), ink)).join('') +
  list.map(([x, y, r]) => filled(ellipse(x, y, r), partStyle.light)).join('') +
  list.map(([x, y, r]) => filled(ellipse(x, y, r * 0.7), '#ffffff')).join('');

/** Parts that stick out from under a body of radius r. */
const parts = {
  knot: (r: number) =>
    litFromPoint(symmetricCurve(`0,${-r - 14} -10,${-r - 11} -8,${-r - 2} -16,${-r + 12} 0,${-r + 14}`), partStyle),
  sprout: (r: number) => mirrorPair(softPart(`0,${-r + 8}! 4,${-r - 8} 20,${-r - 19} 33,${-r - 10} 22,${-r + 3}`)),
  horns: (r: number) => {
    const groove = (x: number, y: number, end: number) =>
      stroke(`M${r * x} ${-r * y}L${r * (x + 0.42)} ${-r * end}`, partStyle.shade, 5);
    const outline =
      `${r * 0.3},${-r * 0.86} ${r * 0.62},${-r - 9} ${r + 2},${-r} ${r + 17},${-r * 0.6} ${r + 18},${-r * 0.05} ` +
      `${r + 7},${r * 0.3}! ${r + 6},${-r * 0.12} ${r * 0.97},${-r * 0.48} ${r * 0.6},${-r * 0.6}`;
    const inside = groove(0.6, 0.66, 1.2) + groove(0.86, 0.5, 1.14) + groove(1, 0.2, 0.85);
    return mirrorPair(litFromPoint(curve(outline), { ...partStyle, inside }));
  },
  stubs: (r: number) =>
    mirrorPair(softPart(`${r * 0.36},${-r * 0.8} ${r * 0.66},${-r - 13}! ${r * 0.92},${-r * 0.46}`, 0.35)),
  ears: (r: number) =>
    mirrorPair(
      softPart(`${r * 0.2},${-r * 0.8} ${r * 0.5},${-r - 14} ${r * 0.95},${-r * 0.98} ${r * 0.86},${-r * 0.4}`),
    ),
  fins: (r: number) =>
    mirrorPair(softPart(`${r * 0.8},${r * 0.3} ${r + 16},${-r * 0.1} ${r + 20},${-r * 0.9}! ${r * 0.7},${-r * 0.6}`)),
  wings: (r: number) => {
    const feathers = `${r - 14},9 ${r},-22 ${r + 24},-46! ${r + 30},-26 ${r + 25},-21! ${r + 28},-6 ${r + 21},-3! ${r + 20},9 ${r + 9},15`;
    return mirrorPair(litFromPoint(curve(feathers), palePartStyle));
  },
  /** Upper end of the purse (an enemy that looks like a money bag), tied with a band. */
  neck: (r: number) => {
    const cloth = `0,${-r - 24} -10,${-r - 31} -21,${-r - 24} -33,${-r - 27} -37,${-r - 13} -19,${-r - 1} -26,${-r + 20} 0,${-r + 22}`;
    const folds = repeat(3, (i) => stroke(`M${(i - 1) * 11} ${-r + 4}L${(i - 1) * 20} ${-r - 17}`, partStyle.shade, 4));
    return (
      litFromPoint(symmetricCurve(cloth), { ...partStyle, inside: folds }) +
      tint(litFromPoint(box(-21, -r - 6, 42, 11, 5), partStyle), [255, 90, 90])
    );
  },
  arms: (r: number) => {
    const wavy = `-10,${-r + 14} -11,${-r - 7} -4,${-r - 18} -7,${-r - 31} 3,${-r - 34} 9,${-r - 18} 6,${-r - 7} 10,${-r + 14}`;
    return (
      mirrorPair(place(0, 0, softPart(wavy), { turn: 27 }) + place(0, 0, softPart(wavy), { turn: 55 })) +
      softPart(`-10,${-r + 14} -8,${-r - 13} 0,${-r - 31} 8,${-r - 13} 10,${-r + 14}`)
    );
  },
  bolts: (r: number) =>
    mirrorPair(
      softPart(
        `${r * 0.3},${-r * 0.8}! ${r * 0.42},${-r - 8}! ${r * 0.62},${-r - 2}! ${r * 0.72},${-r - 20}! ` +
          `${r * 0.95},${-r - 6}! ${r * 0.78},${-r * 0.98}! ${r * 0.7},${-r * 0.55}!`,
        0.1,
      ),
    ),
  /** Long ears of a rabbit. */
  longEars: (r: number) => {
    const inside = filled(curve(`-5,${-r + 10} -6,${-r - 26} 0,${-r - 42} 6,${-r - 26} 5,${-r + 10}`), partStyle.shade);
    const outline = `-10,${-r + 12} -15,${-r - 22} -5,${-r - 50} 5,${-r - 50} 15,${-r - 22} 10,${-r + 12}`;
    const ear = litFromPoint(curve(outline), { ...partStyle, base: '#ffffff', light: '#ffffff', inside });
    return mirrorPair(place(0, 0, ear, { turn: 24 }));
  },
  /** A nurse's cap with a red heart. */
  cap: (r: number) => {
    const heartOnCap = `M0 ${-r - 1}C-22 ${-r - 14} -13 ${-r - 30} 0 ${-r - 20}C13 ${-r - 30} 22 ${-r - 14} 0 ${-r - 1}Z`;
    const heart = filled(heartOnCap, '#f2304a');
    const outline = `0,${-r - 31} -34,${-r - 28}! -31,${-r + 16}! 0,${-r + 16}`;
    return litFromPoint(symmetricCurve(outline, 0.2), { ...palePartStyle, inside: heart });
  },
  /** The arms of a starfish. */
  rays: (r: number) => {
    const dots = filled(ellipse(0, -r - 13, 5), partStyle.shade) + filled(ellipse(0, -r + 2, 6), partStyle.shade);
    const outline = `-27,${-r + 16} -15,${-r - 12} 0,${-r - 31} 15,${-r - 12} 27,${-r + 16}`;
    return repeatAround(5, litFromPoint(curve(outline), { ...partStyle, base: '#f1e4ea', inside: dots }));
  },
  bow: (r: number) =>
    mirrorPair(softPart(`0,${-r + 4} 8,${-r - 13} 31,${-r - 18} 33,${-r + 6} 12,${-r + 9}`)) +
    litFromPoint(ellipse(0, -r + 1, 9, 8), partStyle),
  frill: (r: number) =>
    repeatInFan(5, 124, 236, (angle) => litFromPoint(ellipse(...pointInDirection(r + 1, angle), 13, 12), partStyle)),
  /** Petals round the back half of the body. */
  petals: (r: number) =>
    tufts([-80, -40, 0, 40, 80].map((angle): Tuft => [...pointInDirection(r - 2, 180 + angle), 20])),
  fleece: (r: number) =>
    tufts(Array.from({ length: 9 }, (_, i): Tuft => [...pointInDirection(r, 68 + 28 * i), i % 2 ? 21 : 17])),
  crest: (r: number) => repeatInFan(5, -66, 66, (angle, i) => spike(r, 180 + angle, 20 - 5 * Math.abs(i - 2), 12)),
  spikes: (r: number) => repeatInFan(14, 0, (360 * 13) / 14, (angle) => spike(r, angle + 180 / 14, 14, 9)),
  thorns: (r: number) => repeatInFan(12, 0, 330, (angle) => spike(r, angle + 15, 68, 15)),
};

/** Patterns on a body of radius r. */
const patterns = {
  pleats: (r: number) =>
    repeatInFan(7, 126, 234, (angle) => stroke(rayPath(r + 2, r * 0.72, angle), partStyle.base, 5)),
  spots: (r: number) => {
    const spot = (angle: number, distance: number, size: number) =>
      filled(ellipse(...pointInDirection(r * distance, 180 - angle), size, size * 0.9), partStyle.base);
    return mirrorPair(spot(30, 0.8, 9) + spot(12, 0.92, 4) + spot(55, 0.86, 6));
  },
  stripes: (r: number) => {
    const stripe = (y: number) => stroke(`M${-r} ${-r * y}Q0 ${-r * y - 14} ${r} ${-r * y}`, partStyle.base, 10);
    return stripe(0.5) + stripe(0.84);
  },
  seam: (r: number) => stroke(ellipse(0, 0, r - 12), partStyle.shade, 3.5, 'stroke-dasharray="9 7"'),
  ribbon: (r: number) =>
    filled(box(-10, -r, 20, r * 2), partStyle.base) + filled(box(-r, -10, r * 2, 20), partStyle.base),
  plates: (r: number) =>
    repeatInFan(5, 100, 260, (angle) => stroke(rayPath(r + 4, r * 0.62, angle), partStyle.shade, 4)),
};

const eyelid = (x: number, y: number, halfWidth: number, tilt: number) =>
  stroke(`M${x - halfWidth} ${y - tilt}L${x + halfWidth} ${y + tilt}`, ink, 6.5);
const smile = (y: number) => stroke(`M-6 ${y}Q0 ${y + 6} 6 ${y}`, ink, 4);
const tooth = (x: number, y: number, size = 1): Art =>
  outlined(`M${x - 5 * size} ${y}L${x} ${y + 9 * size}L${x + 5 * size} ${y}Z`, '#fffdf2', 3.2);

/** The cup of an acorn, with its stem, on a body of radius 56 whose middle is at (0, 10). */
const acornCup = (): Art => {
  const style = { ...partStyle, base: '#a8714a', shade: '#7a4a3a', light: '#d6a06a' };
  const rowOfScales = (y: number, xs: readonly number[]) => xs.map((x) => `M${x - 10} ${y}q10 11 20 0`).join('');
  const scales = rowOfScales(-49, [-24, 0, 24]) + rowOfScales(-34, [-36, -12, 12, 36]);
  return (
    litFromPoint(curve('-6,-50 -8,-70! 9,-74! 6,-50', 0.3), style) +
    litFromPoint(symmetricCurve('0,-58 -36,-48 -62,-16 -58,-4! -30,-16 0,-19'), {
      ...style,
      inside: stroke(scales, style.shade, 4),
    })
  );
};
/** A hat with a feather, on a body of radius 90 whose middle is at (0, 24). */
const hunterHat = (): Art => {
  const style = { ...partStyle, base: '#3f9b57', shade: '#256b4a', light: '#8fd67c' };
  const feather = curve('20,-70! 34,-92 62,-108 74,-106! 72,-88 52,-68 26,-62!');
  return (
    litFromPoint(feather, { ...partStyle, base: '#f2304a', shade: '#b01e45', light: '#ff9a8a' }) +
    litFromPoint(symmetricCurve('0,-106 -22,-102 -36,-62! 0,-52'), style) +
    litFromPoint(symmetricCurve('0,-66 -40,-64 -72,-46! -40,-44 0,-44'), style)
  );
};

/** What some faces have besides eyes at (-x, y) and (x, y): a mouth, eyelids, cheeks or teeth. */
const moods = {
  glad: (_: number, y: number) => smile(y + 10),
  kind: (x: number, y: number) =>
    smile(y + 10) + mirrorPair(filled(ellipse(x + 20, y - 9, 6, 4.5), '#ff5f8d', 'opacity=".4"')),
  cross: (x: number, y: number, size: number) =>
    mirrorPair(eyelid(x, y - 15 * size, 15 * size, -5)) + tooth(-5, y + 8) + tooth(5, y + 8),
  sly: (x: number, y: number, size: number) =>
    mirrorPair(eyelid(x, y - 13 * size, 15 * size, 0)) + stroke(`M-7 ${y + 10}H7`, ink, 4),
  awed: (_: number, y: number) => filled(ellipse(0, y + 12, 4.5, 4), ink),
  calm: () => '',
  /** Ears of a sheep, and wool on its forehead. */
  woolly: (_: number, y: number) =>
    mirrorPair(softPart(`40,${y + 10} 64,${y + 5} 80,${y + 30} 62,${y + 40}`)) +
    tufts([
      [-15, y - 36, 10],
      [15, y - 36, 10],
      [0, y - 39, 13],
    ]),
  /** Only the colour of the teeth: the jaw is an image of its own that lies over it, with holes for the teeth. */
  toothy: () => filled(box(-44, 81, 88, 15), '#fffdf2'),
  /** Like `toothy`, with a hat. */
  hunter: () => moods.toothy() + hunterHat(),
  acorn: (_: number, y: number) => smile(y + 10) + acornCup(),
};

interface Creature {
  partsBehind?: readonly (keyof typeof parts)[];
  pattern?: keyof typeof patterns;
  mood?: keyof typeof moods;
  /** Radius of the drawn body, if it is smaller than the collider. */
  radius?: number;
  /** Width and height of the image; 180 if left out. */
  size?: number;
  /** Whether the face is an image of its own, although the body has a colour of its own. */
  hasSeparateFace?: true;
  /** Colour of the drawn body, instead of the one in `src/config/skins.ts`. */
  color?: Rgb;
  /** Replaces colours of `bodyStyle`, whose pink shadows make green bodies dull. */
  style?: { base: string; shade: string };
}

const electric: Creature = { partsBehind: ['bolts'], mood: 'cross' };
const seer: Creature = { mood: 'calm' };
const stout: Creature = { mood: 'cross' };
const hare: Creature = { partsBehind: ['ears'], mood: 'calm' };
const imp: Creature = { partsBehind: ['stubs'], mood: 'cross' };
const bud: Creature = { partsBehind: ['sprout'], mood: 'glad' };
const burr: Creature = { ...bud, partsBehind: ['spikes'], mood: 'cross' };
const hulk: Creature = { partsBehind: ['horns'], pattern: 'plates', mood: 'cross', size: 230 };
const scout: Creature = { partsBehind: ['fins'], mood: 'calm' };
/** A smaller body, so that its spikes end near the usual radius of a body, 66 units. */
const urchin: Creature = { partsBehind: ['spikes'], mood: 'awed', radius: 52 };

/** Key: the skin; `10_1` is skin 10 with its thorns out. `src/config/skins.ts` has sizes, colours and eye positions. */
export const creatures: Readonly<Record<string, Creature>> = {
  1: { partsBehind: ['knot'], pattern: 'pleats' },
  2: { mood: 'sly' },
  3: { partsBehind: ['horns'], mood: 'cross' },
  4: { pattern: 'pleats', mood: 'calm' },
  5: { partsBehind: ['ears'], pattern: 'spots', mood: 'toothy', size: 230 },
  6: { partsBehind: ['frill'], mood: 'calm' },
  8: { partsBehind: ['ears'], mood: 'calm' },
  9: { partsBehind: ['sprout'], mood: 'calm' },
  10: urchin,
  '10_1': { ...urchin, partsBehind: ['thorns'], mood: 'cross', size: 250 },
  11: { partsBehind: ['arms'], pattern: 'spots', mood: 'kind', size: 200 },
  12: electric,
  13: { partsBehind: ['sprout'], mood: 'calm' },
  14: { mood: 'hunter', size: 230 },
  101: { partsBehind: ['wings', 'neck'], pattern: 'seam', size: 200 },
  102: electric,
  103: { partsBehind: ['bow'], pattern: 'ribbon' },
  104: { ...seer, partsBehind: ['stubs'] },
  105: { ...seer, partsBehind: ['crest'] },
  106: { ...stout, partsBehind: ['stubs'] },
  107: { ...stout, partsBehind: ['crest'] },
  108: { ...stout, partsBehind: ['ears'], pattern: 'plates' },
  109: { ...seer, partsBehind: ['fins'] },
  110: electric,
  111: { ...electric, pattern: 'stripes' },
  112: electric,
  113: hare,
  114: hare,
  115: hare,
  117: { ...electric, pattern: 'spots' },
  120: imp,
  121: imp,
  122: imp,
  123: bud,
  124: bud,
  125: bud,
  127: burr,
  128: burr,
  129: burr,
  130: { partsBehind: ['longEars'], mood: 'awed' },
  131: { partsBehind: ['cap'], mood: 'kind' },
  132: { partsBehind: ['rays'], mood: 'sly', radius: 54 },
  133: { mood: 'acorn' },
  // As bright as yellow, the brightest tint, so that a flood stands out from every ground.
  134: {
    partsBehind: ['petals'],
    mood: 'glad',
    color: [150, 255, 0],
    style: { base: '#ffffff', shade: '#c4d8b0' },
  },
  135: hulk,
  200: { partsBehind: ['stubs'], mood: 'cross' },
  201: { partsBehind: ['ears'], mood: 'cross' },
  // The body is also the light that blinks on the weakest member of the boss Circle, so it is pale and has no face.
  202: { partsBehind: ['fleece'], mood: 'woolly', color: [255, 240, 222], hasSeparateFace: true },
  203: scout,
  1001: hulk,
  1002: { partsBehind: ['fins'], pattern: 'stripes', mood: 'sly' },
};

/** Radius of the body, and how far its middle lies below the middle of the image. */
export function bodyCircleOf(skin: string): { radius: number; bodyY: number } {
  const { body, uiY } = skinOf(Number.parseInt(skin, 10));
  return { radius: creatures[skin]!.radius ?? body, bodyY: uiY };
}

/** Null if the body stays nearly white, because the game gives it a colour that depends on the enemy's blood. */
function bodyColor(skin: string): Rgb | null {
  if (!hasOwnColor(Number.parseInt(skin, 10))) return null;
  const { color = skinOf(Number(skin)).color } = creatures[skin]!;
  const brightest = Math.max(...color);
  if (brightest >= 120) return color;

  // Very dark colours would hardly show on the ground, so they are made lighter and warmer.
  const lighten = (own: number, warm: number) => (0.72 * own * 225) / brightest + 0.28 * warm;
  return [lighten(color[0], 255), lighten(color[1], 170), lighten(color[2], 120)];
}

/** Parts and patterns that keep their own colour on a coloured body. */
const ownColors: Partial<Record<string, Rgb>> = {
  wings: [255, 250, 225],
  bow: [255, 110, 140],
  ribbon: [255, 120, 150],
  cap: [255, 255, 255],
  petals: [255, 200, 225],
};

/** The body with its pattern, and the parts that stick out from under it; `enemyFace` draws the face. */
export function enemyBody(skin: string): Art {
  const { partsBehind: partNames = [], pattern: patternName, style } = creatures[skin]!;
  const { radius, bodyY } = bodyCircleOf(skin);
  const rgb = bodyColor(skin);

  const tintPart = (name: string, art: Art) => {
    const partRgb = ownColors[name] ?? rgb;
    return partRgb ? tint(art, partRgb) : art;
  };
  const partsBehind = partNames.map((name) => tintPart(name, parts[name](radius))).join('');
  const pattern = patternName ? tintPart(patternName, patterns[patternName](radius)) : '';

  const { base, shade, light } = { ...bodyStyle, ...style };
  const tinted = (color: string) => (rgb ? multiply(color, rgb) : color);
  const body = litFromPoint(ellipse(0, 0, radius - bodyStyle.lineWidth / 2), {
    ...bodyStyle,
    base: tinted(base),
    shade: tinted(shade),
    light: tinted(light),
    lightRadius: radius,
    inside: pattern,
  });
  return place(0, bodyY, partsBehind + body);
}

/** `pupilX` moves the pupil to the side. */
export const eyeball = (pupilX: number): Art =>
  // The white of the eye is darker than the digits of the blood number, which may overlap the eye.
  outlined(ellipse(0, 0, 15, 16.5), '#e9dcee', 4.5) +
  filled(ellipse(pupilX, 2.5, 9, 10.5), ink) +
  filled(ellipse(pupilX - 2.6, -1.8, 3.4, 4), '#ffffff') +
  filled(ellipse(pupilX + 3.4, 7, 1.8, 2), '#ffffff', 'opacity=".8"');

/** The face with a cream glow. It isn't part of `enemyBody`, because it keeps its colours when the body is tinted. */
export function enemyFace(skin: string): Art {
  const { mood = 'kind' } = creatures[skin]!;
  const [x, up, size] = skinOf(Number(skin)).eye;
  const y = -up;
  const { radius, bodyY } = bodyCircleOf(skin);

  const creamGlow = gradientDisc(radius - 7, [
    [0, '#fff3d6', 0.56],
    [0.7, '#ffe9e0', 0.3],
    [1, '#ffe9e0', 0.1],
  ]);
  const eye = (side: -1 | 0 | 1) => place(x * side, y, eyeball(-1.5 * side), { scale: size });
  const hasTwoEyes = x !== 0;
  const eyes = hasTwoEyes ? eye(-1) + eye(1) : eye(0);
  return place(0, bodyY, creamGlow) + eyes + moods[mood](x, y, size);
}

// --- Additional images of enemies ---

/** Flames behind the enemy with skin 2; the game never tints them. 110 x 150 units. */
export const flameTail = (): Art => {
  const flames = (base: string, shade: string, light: string, inside: Art) =>
    litFromPoint(symmetricCurve('0,-70! -8,-40 -20,-16 -28,-20 -36,-42! -48,-10 -46,30 -26,62 0,66'), {
      ...{ base, shade, light, inside },
      lineWidth: 6,
      darkEdge: 3,
      lightAt: [0, 40],
      lightRadius: 100,
    });
  const core = filled(symmetricCurve('0,-40! -8,-12 -22,2 -26,40 0,62'), '#fff0a8');
  // The flames are small, so that they cover less of neighbouring enemies and their blood numbers.
  return place(0, 14, flames('#ffb23f', '#ee5a35', '#ffe07a', core), { scale: 0.8 });
};

/** Jaw of the spitting enemy, 180 x 130 units. The game lays it over the enemy's image, with its upper edge 12 units
 *  below the middle. It is tinted, so the teeth are holes through which the cream of the face shows. */
export const jaw = (open: boolean): Art => {
  const lips = symmetricCurve(open ? '0,3 -40,-4 -66,-4 -60,32 -34,56 0,62' : '0,4 -40,-4 -62,-2 -46,18 0,30');
  const teeth = [-36, -12, 12, 36].map((x) => `M${x - 8} 1L${x} 16L${x + 8} 1Z`).join('');
  return (
    filled(lips + teeth, '#7a2a5c', 'fill-rule="evenodd"') +
    (open ? filled(ellipse(0, 44, 30, 12), '#ff9db8') : '') +
    stroke(lips, ink, 6) +
    stroke(teeth, ink, 3.2)
  );
};
/** Chin of the spitting enemy; it shows behind the body while the mouth is open. */
export const chin = (): Art => litFromPoint(ellipse(0, 0, 62, 58), { ...bodyStyle, lineWidth: 7, lightRadius: 70 });

/** A golden eye for the prop GOLD. It covers a drawn eye of an enemy, so it is a little larger. */
export const goldEye = (): Art =>
  outlined(ellipse(0, 0, 16, 17.5), '#ffd23f', 4.5) +
  filled(ellipse(0, 1, 10.5, 12), '#ffef9a') +
  filled(curve('0,-11! 3.5,-2.5 9.5,1! 3.5,4.5 0,13! -3.5,4.5 -9.5,1! -3.5,-2.5', 0.3), '#dd9634');
/** A glowing eye that covers each eye of the spitting enemy while it charges and spits. */
export const glowingEye = (): Art =>
  gradientDisc(24, [
    [0.5, '#ff5f3d', 0.9],
    [1, '#ff5f3d', 0],
  ]) +
  outlined(ellipse(0, 0, 15, 16.5), '#ffd23f', 4.5) +
  filled(ellipse(0, 1, 8, 11), '#ff4a2e') +
  filled(ellipse(-2, -3, 3, 4), '#fff6c8');
