/** Gold levels: some four hundred purses fly across the view and pay for every hit. Nothing there can hurt. */
import { expected } from '../balance';
import { drops } from './enemies';
import { flights } from './flights';
import type { Line } from './line';
import type { Stage } from './stage';
import { pointOn, way } from './ways';

const files = 50;
const inFile = 8;
/** While the view moves: first a file, then one purse for so many map units. */
const between = 110;
/** From a wall's place to the middle of a landmark on it. */
const behind = 134;
/** What comes of all the blood: nearly all is reached, and helpers and finds add a quarter. */
const taken = 1.2;

/** Four landmarks on the longest walls, where they cover nothing. */
function landmarks(walls: readonly object[]): object[] {
  const sides = (walls as readonly { dr: number; ty?: number; x: number; y: number; wt: number }[])
    .filter(({ ty }) => !ty)
    .sort((a, b) => b.wt - a.wt);
  return [0, 1, 2, 3].map((i) => {
    const { dr, x, y, wt } = sides[i % Math.min(2, sides.length)]!;
    const along = wt * (i < 2 ? 0.35 : 0.65);
    const place = [
      { x: x - along, y: y - behind },
      { x: x + along, y: y + behind },
      { x: x + behind, y: y - along },
      { x: x - behind, y: y + along },
    ][dr]!;
    return { id: 1, x: Math.round(place.x), y: Math.round(place.y), sx: 2, sy: 2 };
  });
}

/** Numbers of the rows that say how much gold a hit brings. */
const goldSkill = (level: number) => (level === 3 ? 310 : 300 + Math.floor(level / 10) + (level > 100 ? 1 : 0));

export function composeGold(level: number, line: Line): Stage {
  const { attack, gold } = expected(level);
  const skill = goldSkill(level);
  const blood = Number((2.4 * attack).toPrecision(2));
  const first = 100_001 + 1000 * level;
  const monsters = line.flights.map((name, i) => ({
    id: first + i,
    sz: '52*52',
    spd: '300*300',
    asp: 1,
    isp: 1,
    bld: `${blood}*${blood}`,
    dro: drops(0),
    mon: 0,
    fun: `${flights[name][0]}*${skill}`,
    mov: 0,
    img: 101,
    tre: '0*0',
  }));
  const pause = 10_011 + 100 * level;
  const wave = (100 + level) * 100 + 1;
  const { length, ...map } = way(line.way, level);
  const on = (distance: number) => pointOn(map, distance);
  const onWay = Math.max(1, Math.round((length - 854) / between) - inFile);
  const all = Array.from({ length: files * inFile }, (_purse, i) => i);
  return {
    level: line.level,
    monsters,
    skills: [
      { id: skill, fun: 3, ver: Number((gold / (((files + 1) * inFile + onWay) * blood * taken)).toPrecision(4)) },
    ],
    waves: [
      { id: wave, itv: 0.7, com: Array(inFile).fill(`${first},1`).join('#') },
      {
        id: wave + 1,
        itv: 0.7,
        com: Array.from({ length: onWay }, (_purse, i) => `${first + (i % line.flights.length)},1`).join('#'),
      },
    ],
    pauses: [
      {
        id: pause,
        are: '-300*300#0*10',
        in: all.map((i) => (i % inFile === 0 ? 0.6 : 0.14)).join('*'),
        mo: all.map((i) => `${first + (Math.floor(i / inFile) % line.flights.length)},1`).join('#'),
      },
    ],
    map: {
      ...map,
      iL: landmarks(map.wL),
      cL: [
        { id: 1, oId: wave, ...on(1000), wt: 600, ht: 10 },
        { id: 2, oId: wave + 1, ...on(1800), wt: 600, ht: 10 },
      ],
      pL: [{ id: 1, ...on(length - 2), dir: [1], oId: [pause] }],
    },
  };
}
