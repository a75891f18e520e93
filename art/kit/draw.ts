/** Functions that write, change or combine SVG text, and others that make ids and random numbers. */

import { ellipse, toTwoDecimals } from './outline';
import { ink, mix, multiply, type Rgb } from './palette';

/** SVG text: mostly elements, sometimes the data of a path. */
export type Art = string;

let ids = 0;
export const newId = (): string => `i${++ids}`;
/** A copy of a drawing for the same image: its clip paths and gradients get new ids, since ids must be unique. */
export const withNewIds = (art: Art): Art => {
  const more = newId();
  return art.replace(/(id="|url\(#)(i\w+)/g, `$1$2${more}`);
};
/** Mixes every colour of a drawing with `color`: t = 0 changes nothing, t = 1 leaves only `color`. */
export const mixedWith = (art: Art, color: string, t: number): Art =>
  art.replace(/#[0-9a-f]{6}\b/g, (own) => mix(own, color, t));
/** Multiplies every colour of a drawing with `rgb`, as the game does when it tints an image. */
export const tint = (art: Art, rgb: Rgb): Art =>
  withNewIds(art).replace(/#[0-9a-f]{6}\b/g, (color) => multiply(color, rgb));

export const filled = (path: string, fill: string, more = ''): Art => `<path d="${path}" fill="${fill}" ${more}/>`;
export const stroke = (path: string, color: string = ink, width = 5, more = ''): Art =>
  `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
/** A shape with an outline; half of the outline's width lies outside the path. */
export const outlined = (path: string, fill: string, width = 5, color: string = ink): Art =>
  filled(path, fill, `stroke="${color}" stroke-width="${width}" stroke-linejoin="round"`);
export const faded = (art: Art, opacity: number): Art => `<g opacity="${toTwoDecimals(opacity)}">${art}</g>`;

export interface Placing {
  /** Degrees, clockwise. */
  turn?: number;
  scale?: number;
  /** Swaps left and right. */
  flip?: boolean;
}
export const place = (x: number, y: number, art: Art, { turn = 0, scale = 1, flip = false }: Placing = {}): Art => {
  const turned = turn ? ` rotate(${toTwoDecimals(turn)})` : '';
  const scaled = scale !== 1 || flip ? ` scale(${flip ? -scale : scale} ${scale})` : '';
  return `<g transform="translate(${toTwoDecimals(x)} ${toTwoDecimals(y)})${turned}${scaled}">${art}</g>`;
};
export const silhouette = (art: Art, color: string): Art =>
  art.replace(/(fill|stroke|stop-color)="#[0-9a-f]{6}"/g, `$1="${color}"`).replace(/ opacity="[^"]*"/g, '');
/** A drawing together with its mirror image (left and right swapped). */
export const mirrorPair = (art: Art): Art => place(0, 0, withNewIds(art), { flip: true }) + art;
/** Repeats a drawing in a circle: each copy is turned further around (0, 0) than the one before. */
export const repeatAround = (count: number, art: Art, turn = 0): Art =>
  repeat(count, (i) => place(0, 0, i ? withNewIds(art) : art, { turn: turn + (i * 360) / count }));
export const repeat = (count: number, art: (i: number) => Art): Art =>
  Array.from({ length: count }, (_, i) => art(i)).join('');

/** Shows only the part of a drawing that lies inside the path. */
export const clipped = (path: string, art: Art): Art => {
  const id = newId();
  return `<clipPath id="${id}"><path d="${path}"/></clipPath><g clip-path="url(#${id})">${art}</g>`;
};

/** Colours of a gradient: position from 0 to 1, colour, opacity (1 if left out). */
export type Stops = readonly (readonly [number, string, number?])[];
const stopElements = (stops: Stops) =>
  stops
    .map(([at, color, opacity = 1]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${opacity}"/>`)
    .join('');
/** A disc with a gradient from its middle to its edge; `ry` makes it an ellipse. */
export const gradientDisc = (radius: number, stops: Stops, ry = radius): Art => {
  const id = newId();
  return `<radialGradient id="${id}">${stopElements(stops)}</radialGradient><ellipse rx="${radius}" ry="${ry}" fill="url(#${id})"/>`;
};
/** Fills a path with a gradient from top to bottom, or, with `sideways`, from left to right. */
export const gradientFilled = (path: string, stops: Stops, sideways = false): Art => {
  const id = newId();
  return `<linearGradient id="${id}" x1="0" y1="0" x2="${sideways ? 1 : 0}" y2="${sideways ? 0 : 1}">${stopElements(stops)}</linearGradient>${filled(path, `url(#${id})`)}`;
};

/** A highlight as on wet, round things: a short curved stroke and a dot. */
export const wetHighlight = (x: number, y: number, scale = 1, color = '#ffffff', opacity = 0.85): Art =>
  place(
    x,
    y,
    stroke('M-9 9Q-8 -5 7 -9', color, 6, `opacity="${opacity}"`) +
      filled(ellipse(-10, 19, 3), color, `opacity="${opacity}"`),
    { scale },
  );

/** Returns a generator of random numbers from 0 to 1. Equal seeds give equal numbers, so each build draws the same. */
export const seededRandom = (seed: number) => (): number => {
  seed = (seed * 16807) % 2147483647;
  return (seed - 1) / 2147483646;
};
