/** `?maps=31-60`: the maps of stages 31 to 60 side by side, each with its line of `data/stages/score.ts`. A map shows the
 *  path, walls and blocks, and where enemies come: blue and yellow dots for streams and waves, a red one for the boss.
 *  A click plays the stage. */
import { stages } from '../data/stages';
import { score } from '../data/stages/score';
import type { StageMap } from '../data/stages/stage';
import { blocks } from '../src/config/blocks';
import { MapWallData } from '../src/config/mapRecords';

/** Pixels per map unit. */
const scale = 0.09;

/** Draws a wall with the outline of its collider. */
function wall(row: object): string {
  const data = new MapWallData();
  data.loadData(Object.fromEntries(Object.entries(row).map(([key, value]) => [key, String(value)])));
  const { x, y, rt, dr, ty, ax, sx, sy } = data;
  const place = `transform="translate(${x} ${y}) rotate(${-rt}) scale(${sx} ${sy})"`;
  if (dr === 5) return `<circle r="${data.wt}" ${place} fill="#c07fa8"/>`;
  if (dr === 6) return `<path d="M-250 250H250V-200A50 50 0 0 0 200 -250H-250Z" ${place} fill="#7fcf9f"/>`;
  if (dr === 4) return `<circle r="240" ${place} fill="#8f7fc0"/>`;
  const width = ty === 2 ? 400 : data.wt;
  const fill = ['#6fbf8f', '#d9a441', '#ff8b3d'][ty];
  return `<rect ${place} x="${-ax * width}" y="${(ty === 0 ? -36 : -130) - 250}" width="${width}" height="500" fill="${fill}"/>`;
}

function draw({ bgW, bgH, vL, wL, bL = [], cL, pL, boss }: StageMap): string {
  const standing = bL.map(({ id, x, y }) => {
    const { width, height, ...middle } = blocks[id]!;
    const [left, bottom] = [x + middle.x - width / 2, y + middle.y - height / 2];
    return `<rect x="${left}" y="${bottom}" width="${width}" height="${height}" fill="#dfe8f7"/>`;
  });
  const dot = (color: string) => (point: { x: number; y: number }) =>
    `<circle cx="${point.x}" cy="${point.y}" r="45" fill="${color}"/>`;
  const way = vL.map(({ x, y }) => `${x},${y}`).join(' ');
  return `<svg width="${bgW * scale}" style="max-width: 250px" viewBox="0 0 ${bgW} ${bgH}">
    <g transform="translate(0 ${bgH}) scale(1 -1)"><rect width="${bgW}" height="${bgH}" fill="#5a4f86"/>
    ${[...wL.map(wall), ...standing].join('')}
    <polyline points="${way}" fill="none" stroke="#fff6e4" stroke-width="14"/>
    ${[...cL.map(dot('#45b8ff')), ...pL.map(dot('#ffc83a')), ...(boss ? [boss] : []).map(dot('#f2304a'))].join('')}
    </g></svg>`;
}

export default function open(options: URLSearchParams): void {
  const [from, to = from] = (options.get('maps') || '1-60').split('-').map(Number) as [number, number?];
  const all = Object.entries(stages).filter(([level]) => Number(level) >= from && Number(level) <= (to ?? from));
  const cards = all.map(
    ([level, { map }]) => `<a href="?stage=${level}" style="color: inherit; text-decoration: none; width: 250px">
      ${draw(map)}<br /><b>${level}</b> ${score[Number(level)] ?? 'by hand'}</a>`,
  );
  Object.assign(document.body.style, { overflow: 'auto', touchAction: 'auto' });
  document.body.innerHTML = `<div style="color: #fff6e4; font: 13px sans-serif; padding: 16px; display: flex;
    flex-wrap: wrap; gap: 20px; align-items: flex-end">${cards.join('')}</div>`;
}
