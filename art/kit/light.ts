/** Two ways to shade a shape: lit from the upper left, for images that never turn, and lit from the middle, for images
 *  that turn (a light on one side would turn with them). */
import { type Art, clipped, filled, newId, stroke } from './draw';
import { round } from './outline';
import { darker, ink, lighter, mix } from './palette';

export interface ShapeStyle {
  base: string;
  /** Colours of the shadow and of the light; if left out, they are computed from `base`. */
  shade?: string;
  light?: string;
  /** Width of the outline; 0: none. */
  line?: number;
  /** A drawing on the surface, cut off at the shape's edge. */
  inside?: Art;
}

/** Lit from the upper left: `depth` is the width of the shadow at the lower right, `rim` that of the light edge. */
export function litFromCorner(path: string, coat: ShapeStyle & { depth?: number; rim?: number }): Art {
  const { base, shade = darker(base), light = lighter(base), line = 6, depth = 8, rim = 3, inside = '' } = coat;

  // The outline is drawn twice, the first time shifted to the lower right: so it is thicker on the dark side.
  const shifted = `transform="translate(${round(line * 0.16)} ${round(line * 0.3)})"`;
  const outline = `stroke="${ink}" stroke-width="${line}" stroke-linejoin="round"`;

  const body = filled(path, shade) + filled(path, base, `transform="translate(${round(-depth * 0.8)} ${-depth})"`);
  const bodyId = newId();
  const surface = rim
    ? `<clipPath id="${bodyId}"><path d="${path}" transform="translate(${round(rim * 0.8)} ${rim})"/></clipPath>` +
      `${filled(path, light)}<g clip-path="url(#${bodyId})">${body}</g>`
    : body;

  return (
    (line ? filled(path, ink, `${shifted} ${outline}`) : '') +
    clipped(path, surface + inside) +
    (line ? filled(path, 'none', outline) : '')
  );
}

/** Lit from the middle: `at` and `reach` are the light's centre and radius, `band` is the width of the dark edge. */
export function litFromMiddle(
  path: string,
  coat: ShapeStyle & { band?: number; at?: readonly [number, number]; reach?: number },
): Art {
  const { base, shade = darker(base), light = lighter(base), line = 6, band = 8, inside = '' } = coat;
  const { at = [0, 0], reach = 60 } = coat;

  const gradientId = newId();
  const gradient =
    `<radialGradient id="${gradientId}" gradientUnits="userSpaceOnUse" cx="${round(at[0])}" cy="${round(at[1])}" r="${reach}">` +
    `<stop offset=".1" stop-color="${light}"/><stop offset=".6" stop-color="${base}"/>` +
    `<stop offset="1" stop-color="${mix(base, shade, 0.45)}"/></radialGradient>`;
  const darkEdge = `stroke="${shade}" stroke-width="${band * 2 + line}" stroke-linejoin="round"`;

  return (
    gradient +
    clipped(path, filled(path, `url(#${gradientId})`, darkEdge) + inside) +
    (line ? stroke(path, ink, line) : '')
  );
}
