/** Gold levels: some four hundred purses fly across the view and pay for every hit. Nothing there can hurt. */
import { expected } from '../balance';
import { drops } from './enemies';
import { type FlightName, figures, flights, trackLength } from './flights';
import type { Line } from './line';
import type { Stage } from './stage';
import { pointOn, way } from './ways';

const purses = 370;
/** A figure lasts for so many of them. */
const inFigure = 20;
/** Seconds before a figure, and the least between two purses of it. */
const rest = 0.3;
const beat = 0.055;
/** No more fly at once, also while nobody cuts them. */
const atOnce = 56;
const speed = 300;
/** The last ones: how many, how fast, and how much more they hold than the others. */
const fat = { count: 4, speed: 220, blood: 8 };
/** On the way to the dance files cross the view, by turns from either side. */
const crossings: readonly FlightName[] = [...figures.cross, ...figures.scissors];
/** The row that brings them: seconds between two purses, how many of a file it has, and how often it is called. */
const quick = { itv: 0.13, inFile: 7, calls: 1 };
/** Up to stage 45 rows are slow and have at most 34 purses; more calls make up for it. */
const slow = { itv: 0.35, inFile: 1, calls: 3 };
/** That of stage 45, where all fly one way. */
const slowest = { itv: 0.7, inFile: 1, calls: 7 };
/** Map units ahead of the start to each call. All that the first view shows are called at once, and their purses lie on
 *  each other. It is 720 to 960 wide: only two are within. */
const places = [720, 770, 963, 984, 1005, 1026, 1047];
/** From a wall's place to the middle of a landmark on it. */
const behind = 134;
/** What comes of all the blood: what helpers and finds add makes up for the purses that get away. */
const taken = 1.02;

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

/** Seconds to wait before each purse of the dance, with its flight: no more fly at once than may. */
function* dance(line: Line): Generator<{ flight: FlightName; wait: number }> {
  // those of the last files may still fly
  const ends: number[] = Array(25).fill(3);
  let now = 0;
  for (let i = 0; i < purses; i++) {
    const figure: readonly FlightName[] = figures[line.dance[Math.floor(i / inFigure) % line.dance.length]!];
    const flight = figure[i % figure.length]!;
    const roomAt = ends.sort((a, b) => b - a)[atOnce - 1] ?? 0;
    const wait = Number(Math.max(i % inFigure === 0 ? rest : beat, roomAt - now).toFixed(2));
    now += wait;
    ends.push(now + trackLength(flights[flight][1]) / speed);
    yield { flight, wait };
  }
}

/** Seconds for which files come: nearly until the view has gone a way of so many map units. */
const filing = (length: number) => (length - 1180) / 110;

export function composeGold(level: number, line: Line): Stage {
  const { attack, gold } = expected(level);
  const skill = goldSkill(level);
  const blood = Number((1.5 * attack).toPrecision(2));
  const first = 100_001 + 1000 * level;
  const danced = line.dance.flatMap((name): readonly FlightName[] => figures[name]);
  const { itv, inFile, calls } = level > 45 ? quick : level === 45 ? slowest : slow;
  const crossing = level === 45 ? danced.slice(0, 1) : crossings;
  const taking = [...new Set([...danced, ...crossing])];
  const idOf = (flight: FlightName) => first + taking.indexOf(flight);
  const purse = (id: number, flight: FlightName, more = {}) => ({
    id,
    sz: '52*52',
    spd: `${speed}*${speed}`,
    asp: 1,
    isp: 1,
    bld: `${blood}*${blood}`,
    dro: drops(0),
    mon: 0,
    fun: `${flights[flight][0]}*${skill}`,
    mov: 0,
    img: 101,
    tre: '0*0',
    ...more,
  });
  const held = blood * fat.blood;
  const thick = { sz: '90*90', spd: `${fat.speed}*${fat.speed}`, bld: `${held}*${held}` };
  const monsters = [
    ...taking.map((flight) => purse(idOf(flight), flight)),
    ...figures.cross.map((flight, i) => purse(first + taking.length + i, flight, thick)),
  ];

  const pause = 10_011 + 100 * level;
  const wave = (100 + level) * 100 + 1;
  const { length, ...map } = way(line.way, level);
  const on = (distance: number) => pointOn(map, distance);
  const steps = Array.from({ length: Math.round(filing(length) / itv) }, (_step, i) => {
    const flight = crossing[Math.floor(i / inFile) % crossing.length]!;
    return `${idOf(flight)},1`;
  });
  // the view's edge goes further than the way before it turns
  const ahead = { vL: map.vL.slice(0, 2) };
  const cL = places.slice(0, calls).map((at, i) => ({ id: i + 1, oId: wave, ...pointOn(ahead, at), wt: 600, ht: 10 }));
  const dancers = [...dance(line)].map(({ flight, wait }) => ({ id: idOf(flight), wait }));
  const last = Array.from({ length: fat.count }, (_purse, i) => ({ id: first + taking.length + (i % 2), wait: 0.3 }));
  const all = purses + fat.count * fat.blood + steps.length * calls;
  return {
    level: line.level,
    monsters,
    skills: [{ id: skill, fun: 3, ver: Number((gold / (all * blood * taken)).toPrecision(4)) }],
    waves: [{ id: wave, itv, com: steps.join('#') }],
    pauses: [
      {
        id: pause,
        are: '-300*300#0*10',
        in: [...dancers, ...last].map(({ wait }) => wait).join('*'),
        mo: [...dancers, ...last].map(({ id }) => `${id},1`).join('#'),
      },
    ],
    map: {
      ...map,
      iL: landmarks(map.wL),
      cL,
      pL: [{ id: 1, ...on(length - 2), dir: [1], oId: [pause] }],
    },
  };
}
