/** Two ways to shade a shape: lit from the upper left, or from a point, usually its middle. The second way suits images
 *  that turn, since a light on one side would turn with them. */
import { type Art, clipped, filled, newId, stroke } from './draw';
import { toTwoDecimals } from './outline';
import { darker, ink, lighter, mix } from './palette';

export interface ShapeStyle {
  base: string;
  /** Colours of the shadow and of the light; if left out, they are computed from `base`. */
  shade?: string;
  light?: string;
  /** Width of the outline where it is thinnest; 0: none. */
  lineWidth?: number;
  /** A drawing on the surface, cut off at the shape's edge. */
  inside?: Art;
}

/** Lit from the upper left: the shadow lies at the lower right edge, and the light edge at the upper left one. */
export function litFromCorner(path: string, style: ShapeStyle & { shadowWidth?: number; lightEdge?: number }): Art {
  const {
    base,
    shade = darker(base),
    light = lighter(base),
    lineWidth = 6,
    shadowWidth = 8,
    lightEdge = 3,
    inside = '',
  } = style;

  // The outline is drawn twice, the first time shifted to the lower right: so it is thicker on the dark side.
  const shifted = `transform="translate(${toTwoDecimals(lineWidth * 0.16)} ${toTwoDecimals(lineWidth * 0.3)})"`;
  const outline = `stroke="${ink}" stroke-width="${lineWidth}" stroke-linejoin="round"`;

  const body =
    filled(path, shade) +
    filled(path, base, `transform="translate(${toTwoDecimals(-shadowWidth * 0.8)} ${-shadowWidth})"`);
  const bodyId = newId();
  const surface = lightEdge
    ? `<clipPath id="${bodyId}"><path d="${path}" transform="translate(${toTwoDecimals(lightEdge * 0.8)} ${lightEdge})"/></clipPath>` +
      `${filled(path, light)}<g clip-path="url(#${bodyId})">${body}</g>`
    : body;

  return (
    (lineWidth ? filled(path, ink, `${shifted} ${outline}`) : '') +
    clipped(path, surface + inside) +
    (lineWidth ? filled(path, 'none', outline) : '')
  );
}

/** Lit from `lightAt`, or (0, 0), as far as `lightRadius`. `darkEdge`: width of the dark edge inside the outline. */
export function litFromPoint(
  path: string,
  style: ShapeStyle & { darkEdge?: number; lightAt?: readonly [number, number]; lightRadius?: number },
): Art {
  const { base, shade = darker(base), light = lighter(base), lineWidth = 6, darkEdge = 8, inside = '' } = style;
  const { lightAt = [0, 0], lightRadius = 60 } = style;

  const gradientId = newId();
  const gradient =
    `<radialGradient id="${gradientId}" gradientUnits="userSpaceOnUse" cx="${toTwoDecimals(lightAt[0])}" cy="${toTwoDecimals(lightAt[1])}" r="${lightRadius}">` +
    `<stop offset=".1" stop-color="${light}"/><stop offset=".6" stop-color="${base}"/>` +
    `<stop offset="1" stop-color="${mix(base, shade, 0.45)}"/></radialGradient>`;
  const edgeStroke = `stroke="${shade}" stroke-width="${darkEdge * 2 + lineWidth}" stroke-linejoin="round"`;

  return (
    gradient +
    clipped(path, filled(path, `url(#${gradientId})`, edgeStroke) + inside) +
    (lineWidth ? stroke(path, ink, lineWidth) : '')
  );
}
