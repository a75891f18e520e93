/** Closed outlines as SVG path data: curves through a few points, ellipses, rectangles and stars. y grows downward. */

/** x, y, and 1 if the outline has a sharp corner there. */
export type Point = readonly [x: number, y: number, corner?: 1];
/** Points as a list or as text, with '!' after a sharp corner: `'-8,0! 0,-5 8,0! 0,5'` is a leaf. */
export type Outline = string | readonly Point[];

export const parsePoints = (outline: Outline): readonly Point[] =>
  typeof outline !== 'string'
    ? outline
    : outline.split(' ').map((point): Point => {
        const [x, y] = point.replace('!', '').split(',').map(Number) as [number, number];
        return point.endsWith('!') ? [x, y, 1] : [x, y];
      });

export const toTwoDecimals = (value: number): number => Math.round(value * 100) / 100;

/** A closed curve through the points. More `tension` rounds it, except between two corners; 0: straight lines. */
export function curve(outline: Outline, tension = 0.5): string {
  const list = parsePoints(outline);
  const pointAt = (i: number) => list[(i + list.length) % list.length]!;
  /** The Bézier control point after (`side` 1) or before (-1) a point; at sharp corners the point itself. */
  const control = ([x, y, corner]: Point, previous: Point, next: Point, side: 1 | -1) => {
    if (corner) return [x, y];
    return [x + (side * (next[0] - previous[0]) * tension) / 3, y + (side * (next[1] - previous[1]) * tension) / 3];
  };

  const segments = list.map((point, i) => {
    const next = pointAt(i + 1);
    const leaving = control(point, pointAt(i - 1), next, 1);
    const arriving = control(next, point, pointAt(i + 2), -1);
    return `C${[...leaving, ...arriving, next[0], next[1]].map(toTwoDecimals).join(' ')}`;
  });
  const [x, y] = pointAt(0);
  return `M${toTwoDecimals(x)} ${toTwoDecimals(y)}${segments.join('')}Z`;
}

/** A closed curve whose right half mirrors the left one. `half`: the left half, from its upper to its lower end. */
export function symmetricCurve(half: Outline, tension?: number): string {
  const left = parsePoints(half);
  const right = left.filter(([x]) => x !== 0).map(([x, y, corner]): Point => (corner ? [-x, y, 1] : [-x, y]));
  return curve([...left, ...right.reverse()], tension);
}

export const ellipse = (x: number, y: number, rx: number, ry = rx): string =>
  `M${toTwoDecimals(x - rx)} ${toTwoDecimals(y)}a${toTwoDecimals(rx)} ${toTwoDecimals(ry)} 0 1 1 ${toTwoDecimals(2 * rx)} 0a${toTwoDecimals(rx)} ${toTwoDecimals(ry)} 0 1 1 ${toTwoDecimals(-2 * rx)} 0Z`;

/** A rectangle, with rounded corners if `radius` is above 0; (x, y) is its upper left corner. */
export function box(x: number, y: number, width: number, height: number, radius = 0): string {
  const q = toTwoDecimals(Math.min(radius, width / 2, height / 2));
  const [across, down] = [toTwoDecimals(width - 2 * q), toTwoDecimals(height - 2 * q)];
  return (
    `M${toTwoDecimals(x + q)} ${toTwoDecimals(y)}h${across}a${q} ${q} 0 0 1 ${q} ${q}v${down}a${q} ${q} 0 0 1 ${-q} ${q}` +
    `h${-across}a${q} ${q} 0 0 1 ${-q} ${-q}v${-down}a${q} ${q} 0 0 1 ${q} ${-q}Z`
  );
}

/** The point at this distance from (0, 0), in this direction: 0 degrees is down, 90 is right. */
export const pointInDirection = (distance: number, degrees: number): [number, number] => {
  const angle = (degrees * Math.PI) / 180;
  return [distance * Math.sin(angle), distance * Math.cos(angle)];
};

/** A star or gear with its first tip up; `outer` and `inner` are the distances of tips and notches from the middle. */
export const star = (tips: number, outer: number, inner: number, tension = 0): string =>
  curve(
    Array.from({ length: tips * 2 }, (_, i): Point => {
      const [x, y] = pointInDirection(i % 2 ? inner : outer, 180 + (i * 180) / tips);
      return [x, y, 1];
    }),
    tension,
  );
