/** Images of the octopus boss's arms: the link, which all links of an arm show, and the curl at the arm's end. */
import { type Art, clipped, filled, gradientDisc, outlined, place, stroke, withNewIds } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { ellipse, toTwoDecimals } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';

/** The first link of an arm. Each further link is `nextScale` times as large as the link before. */
export const LINK = { length: 68, halfWidth: 41, nextScale: 0.872 };
export const LINKS = 8;
export const CURL_HEIGHT = 100;
/** Distance from the curl's joint to the middle of its bend. */
export const CURL_MIDDLE = 75;

/** A point in the middle of an arm. `heading`: the arm's direction there, in degrees clockwise from up. */
interface ArmPoint {
  x: number;
  y: number;
  heading: number;
  halfWidth: number;
}
/** A part of an arm: one point for each unit of its length, from its joint at (0, 0) to its end. */
type ArmPiece = readonly ArmPoint[];

/** The link is longer than the distance between two joints, so that neighbours overlap. */
const link: ArmPiece = Array.from({ length: LINK.length + 16 }, (_, i) => ({
  x: 0,
  y: -i,
  heading: 0,
  halfWidth: LINK.halfWidth * (1 + ((LINK.nextScale - 1) * i) / LINK.length),
}));

/** Shapes of the curl while the arm throws; the empty name is its usual shape. `winds`: direction of the tip in degrees
 *  clockwise from up. `leans`: how strongly the curl bends to the left before it winds to the right. */
const curlShapes = {
  Winding: { winds: 410, leans: 235 },
  Wound: { winds: 520, leans: 250 },
  Opening: { winds: 200, leans: 150 },
  Open: { winds: 100, leans: 90 },
  '': { winds: 305, leans: 220 },
} as const;
export type CurlShape = keyof typeof curlShapes;

/** The curl leans to the left at first, and then winds to the right. */
function curl(shape: CurlShape): ArmPiece {
  const { winds, leans } = curlShapes[shape];
  const length = 170;
  const firstHalfWidth = LINK.halfWidth * LINK.nextScale ** LINKS;
  let [x, y] = [0, 0];
  return Array.from({ length }, (_, i) => {
    const share = i / length;
    const heading = winds * share ** 2 - leans * share * (1 - share);
    const roundEnd = Math.min(1, Math.sqrt((length - i) / 8));
    const point = { x, y, heading, halfWidth: firstHalfWidth * (1 - 0.7 * share) * roundEnd };
    const angle = (heading * Math.PI) / 180;
    x += Math.sin(angle);
    y -= Math.cos(angle);
    return point;
  });
}

/** A point beside the middle of an arm. `side`: from -1 at the left edge to 1 at the right edge. */
function beside({ x, y, heading, halfWidth }: ArmPoint, side: number): [number, number] {
  const angle = (heading * Math.PI) / 180;
  return [x + side * halfWidth * Math.cos(angle), y + side * halfWidth * Math.sin(angle)];
}

/** Outline of a stripe along the whole piece. Its edges run at the sides `from` and `to`. */
function stripe(piece: ArmPiece, from = -1, to = 1): string {
  const there = piece.map((point) => beside(point, from));
  const back = piece.map((point) => beside(point, to)).reverse();
  return `M${[...there, ...back].map((point) => point.map(toTwoDecimals).join(' ')).join('L')}Z`;
}

/** Length at the end of a piece where rows stop: the next link covers it, and the tip of the curl is too thin. */
const BARE_END = 14;
/** Draws something again and again along the piece, smaller where the arm is thinner. `first` and `gap` are distances
 *  in half widths of the arm, so that a row goes on evenly from each link to the next. */
function rowAlong(piece: ArmPiece, side: number, first: number, gap: number, art: Art): Art {
  let row = '';
  for (let i = first * piece[0]!.halfWidth; i < piece.length - BARE_END; i += gap * piece[Math.round(i)]!.halfWidth) {
    const point = piece[Math.round(i)]!;
    const [x, y] = beside(point, side);
    row += place(x, y, withNewIds(art), { turn: point.heading, scale: point.halfWidth / LINK.halfWidth });
  }
  return row;
}

/** Where the row of suckers runs on an arm seen from its side, from -1 at the left edge to 1 at the right edge. */
const SUCKERS_SIDE = 0.86;
/** Gaps in a row with one thing on each link, and with two. */
const [ONE_PER_LINK, TWO_PER_LINK] = [1.66, 0.86];

const rowOfSuckers = (piece: ArmPiece, side: number, sucker: Art): Art =>
  rowAlong(piece, side, 0.42, TWO_PER_LINK, sucker);
const lowerSideColor = (color: string) => mix(color, palette.cream, 0.6);
const suckers = (piece: ArmPiece, side: number, color: string): Art => {
  const sucker =
    outlined(ellipse(0, 0, 11.5, 13), palette.cream, 5) + filled(ellipse(0, 0, 5, 6), mix(color, '#ff9ac0', 0.5));
  return rowOfSuckers(piece, side, sucker);
};
/** Lights that cover the suckers of an arm seen from its side. */
const litSuckers = (piece: ArmPiece): Art => {
  const glow = gradientDisc(25, [
    [0.4, palette.gold, 0.75],
    [1, palette.gold, 0],
  ]);
  const sucker = outlined(ellipse(0, 0, 11.5, 13), '#fffbe0', 5, palette.lemon);
  return rowOfSuckers(piece, SUCKERS_SIDE, glow) + rowOfSuckers(piece, SUCKERS_SIDE, sucker);
};

/** An arm seen from its side: spots on its back, and a row of suckers along its right edge. */
function fromSide(piece: ArmPiece, color: string): Art {
  const dark = darker(color, 0.7);
  const spot = (size: number) => filled(ellipse(0, 0, 5 * size, 7 * size), dark, 'opacity=".75"');
  return (
    clipped(
      stripe(piece),
      filled(stripe(piece), color) +
        filled(stripe(piece, -1.1, -0.62), dark, 'opacity=".6"') +
        filled(stripe(piece, -0.3, 0.12), lighter(color, 0.35), 'opacity=".55"') +
        filled(stripe(piece, 0.55, 1.1), lowerSideColor(color)) +
        rowAlong(piece, -0.5, 0.6, ONE_PER_LINK, spot(1.8)) +
        rowAlong(piece, -0.1, 1.1, ONE_PER_LINK, spot(1.1)) +
        rowAlong(piece, -0.7, 1.4, ONE_PER_LINK, spot(0.8)),
    ) + suckers(piece, SUCKERS_SIDE, color)
  );
}

/** An arm seen from below, with two rows of suckers. */
const fromBelow = (piece: ArmPiece, color: string): Art =>
  filled(stripe(piece), color) +
  filled(stripe(piece, -0.78, 0.78), lowerSideColor(color)) +
  suckers(piece, -0.38, color) +
  suckers(piece, 0.38, color);

/** Moves a link's drawing down, so that the middle of the link, not its joint, is the middle of the image. */
const centredLink = (art: Art): Art => place(0, LINK.length / 2, art);
const centredCurl = (art: Art): Art => place(0, CURL_HEIGHT / 2, art);

const forEachShape = <T>(name: string, make: (curl: ArmPiece) => T): Record<string, T> =>
  Object.fromEntries(Object.keys(curlShapes).map((shape) => [name + shape, make(curl(shape as CurlShape))]));

export const armImages = (color: string): Record<string, readonly [number, number, Art]> => ({
  link: [116, 110, centredLink(fromSide(link, color))],
  linkBelow: [90, 110, centredLink(fromBelow(link, color))],
  ...forEachShape('curl', (curl) => [90, 206, centredCurl(fromSide(curl, color))] as const),
  curlBelow: [90, 114, centredCurl(fromBelow(curl(''), color))],
});

/** Parts of the arms that look the same in all colours. */
export const sharedArmImages: Frames = {
  // The outlines lie behind all links.
  inkLink: frame(100, 120, centredLink(filled(stripe(link, -1.16, 1.16), ink))),
  ...forEachShape('inkCurl', (curl) => frame(100, 210, centredCurl(stroke(stripe(curl), ink, 5.5)))),
  litLink: frame(130, 130, centredLink(litSuckers(link))),
  litCurl: frame(90, 130, centredCurl(litSuckers(curl('Wound')))),
};
