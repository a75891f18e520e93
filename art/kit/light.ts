/** The two lights. What never turns is lit from the upper left: `form`. What turns with its owner or with the map
 *  is seen from above and lit from the middle: `dome`. */
import { type Art, clipped, flat, newId, stroke } from './draw';
import { round } from './outline';
import { dusk, glow, ink, mix } from './palette';

export interface Coat {
  base: string;
  /** Left out, they follow from `base`. */
  shade?: string;
  light?: string;
  /** Width of the outline; 0: none. */
  line?: number;
  /** Drawn on the surface and cut off at its edge. */
  inside?: Art;
}

/** `depth` is the width of the shadow on the lower right, `rim` that of the light on the upper left. */
export function form(path: string, coat: Coat & { depth?: number; rim?: number }): Art {
  const { base, shade = dusk(base), light = glow(base), line = 6, depth = 8, rim = 3, inside = '' } = coat;
  // The line is drawn twice, the first time a little lower: it grows heavier on the dark side, as a brush would.
  const weight = `transform="translate(${round(line * 0.16)} ${round(line * 0.3)})"`;
  const brush = `stroke="${ink}" stroke-width="${line}" stroke-linejoin="round"`;
  const body = flat(path, shade) + flat(path, base, `transform="translate(${round(-depth * 0.8)} ${-depth})"`);
  const lit = newId();
  const surface = rim
    ? `<clipPath id="${lit}"><path d="${path}" transform="translate(${round(rim * 0.8)} ${rim})"/></clipPath>` +
      `${flat(path, light)}<g clip-path="url(#${lit})">${body}</g>`
    : body;
  return (
    (line ? flat(path, ink, `${weight} ${brush}`) : '') +
    clipped(path, surface + inside) +
    (line ? flat(path, 'none', brush) : '')
  );
}

/** `at` is the middle of the light, `reach` how far it goes, `band` the width of the darker edge. */
export function dome(
  path: string,
  coat: Coat & { band?: number; at?: readonly [number, number]; reach?: number },
): Art {
  const { base, shade = dusk(base), light = glow(base), line = 6, band = 8, inside = '' } = coat;
  const { at = [0, 0], reach = 60 } = coat;
  const fill = newId();
  return (
    `<radialGradient id="${fill}" gradientUnits="userSpaceOnUse" cx="${round(at[0])}" cy="${round(at[1])}" r="${reach}">` +
    `<stop offset=".1" stop-color="${light}"/><stop offset=".6" stop-color="${base}"/>` +
    `<stop offset="1" stop-color="${mix(base, shade, 0.45)}"/></radialGradient>` +
    clipped(
      path,
      flat(path, `url(#${fill})`, `stroke="${shade}" stroke-width="${band * 2 + line}" stroke-linejoin="round"`) +
        inside,
    ) +
    (line ? stroke(path, ink, line) : '')
  );
}
