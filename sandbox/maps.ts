/** `?maps=31-60`: the maps of stages 31 to 60 side by side, with the texts of `data/stages/score.ts`. A map shows the
 *  path, walls and blocks, and dots: blue for streams of enemies, yellow for waves at stops, red for the boss.
 *  A click plays the stage. */
import { stages } from '../data/stages';
import { score } from '../data/stages/score';
import type { StageMap } from '../data/stages/stage';
import { blocks } from '../src/config/blocks';
import { MapWallData } from '../src/config/mapRecords';
import { straightWalls, wallForms } from '../src/config/walls';

/**
 * The factor sets only the width, and the viewBox makes the height follow: a map 2000 units wide
 * becomes 180 pixels wide. The style caps this at 250 pixels, which is reached at about 2778
 * units.
 */
const PIXELS_PER_MAP_UNIT = 0.09;

/** Shapes of walls, in the field `dr` (0 to 3: straight walls). END_STONE is a value of another field, `ty`. */
const ROUND_WALL = 4;
const ROUND_ROCK = 5;
const CORNER = 6;
const END_STONE = 2;

/**
 * Round walls, rocks and corners return early, so only straight walls reach the lookup by `kind`
 * at the end. A straight wall whose kind has no entry there throws an error.
 */
function drawWall(row: object): string {
  const data = new MapWallData();
  data.loadData(Object.fromEntries(Object.entries(row).map(([key, value]) => [key, String(value)])));
  const { x, y, rt: rotation, dr: shape, ty: kind, ax: anchorX, sx, sy } = data;
  // SVG applies this from right to left: the shape is scaled and turned about its own origin, then
  // moved into place. The angle is negated because `drawMap` flips the y axis, which also reverses
  // the direction of rotation.
  const transform = `transform="translate(${x} ${y}) rotate(${-rotation}) scale(${sx} ${sy})"`;

  if (shape === ROUND_ROCK) return `<circle r="${data.wt}" ${transform} fill="#c07fa8"/>`;
  if (shape === CORNER) return `<path d="M-250 250H250V-200A50 50 0 0 0 200 -250H-250Z" ${transform} fill="#7fcf9f"/>`;
  if (shape === ROUND_WALL) return `<circle r="${wallForms.Wall1.circle}" ${transform} fill="#8f7fc0"/>`;

  const { box } = wallForms[straightWalls[kind]!];
  const width = kind === END_STONE ? box.width : data.wt;
  // The anchor is a fraction of the width: with 0.5 and a width of 200, the wall reaches from -100
  // to 100.
  const left = -anchorX * width;
  const bottom = box.up - box.height / 2;
  const fill = ['#6fbf8f', '#d9a441', '#ff8b3d'][kind];
  return `<rect ${transform} x="${left}" y="${bottom}" width="${width}" height="${box.height}" fill="${fill}"/>`;
}

function drawMap(map: StageMap): string {
  const { bgW: width, bgH: height, vL: path, wL: walls, bL: blockRows = [], cL: streams, pL: waves, boss } = map;
  const blockRects = blockRows.map(({ id, x, y }) => {
    // The rest, `middle`, keeps the offset of the block's centre from the row's position. With x
    // 500, offset 20 and width 100, the left edge is at 470.
    const { width, height, ...middle } = blocks[id]!;
    const [left, bottom] = [x + middle.x - width / 2, y + middle.y - height / 2];
    return `<rect x="${left}" y="${bottom}" width="${width}" height="${height}" fill="#dfe8f7"/>`;
  });
  const dot = (color: string) => (point: { x: number; y: number }) =>
    `<circle cx="${point.x}" cy="${point.y}" r="45" fill="${color}"/>`;
  const dots = [
    ...streams.map(dot('#45b8ff')),
    ...waves.map(dot('#ffc83a')),
    ...(boss ? [boss] : []).map(dot('#f2304a')),
  ];
  const pathPoints = path.map(({ x, y }) => `${x},${y}`).join(' ');

  // Map coordinates have y pointing up, so the group mirrors everything and puts y = 0 at the
  // lower edge. Later elements cover earlier ones, which keeps path and dots visible above the
  // walls.
  return `<svg width="${width * PIXELS_PER_MAP_UNIT}" style="max-width: 250px" viewBox="0 0 ${width} ${height}">
    <g transform="translate(0 ${height}) scale(1 -1)"><rect width="${width}" height="${height}" fill="#5a4f86"/>
    ${[...walls.map(drawWall), ...blockRects].join('')}
    <polyline points="${pathPoints}" fill="none" stroke="#fff6e4" stroke-width="14"/>
    ${dots.join('')}
    </g></svg>`;
}

export default function open(options: URLSearchParams): void {
  // A single number such as `12` gives a range of one stage.
  const [from, to = from] = (options.get('maps') || '1-60').split('-').map(Number) as [number, number?];
  const chosen = Object.entries(stages).filter(([level]) => Number(level) >= from && Number(level) <= (to ?? from));
  const links = chosen.map(
    ([level, { map }]) => `<a href="?stage=${level}" style="color: inherit; text-decoration: none; width: 250px">
      ${drawMap(map)}<br /><b>${level}</b> ${score[Number(level)] ?? 'by hand'}</a>`,
  );

  Object.assign(document.body.style, { overflow: 'auto', touchAction: 'auto' });
  document.body.innerHTML = `<div style="color: #fff6e4; font: 13px sans-serif; padding: 16px; display: flex;
    flex-wrap: wrap; gap: 20px; align-items: flex-end">${links.join('')}</div>`;
}
