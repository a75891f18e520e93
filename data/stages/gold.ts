/** Gold stages: about 400 purses pay gold for every hit. Most of them come at the end, in a "dance" of figures. */
import { expected } from '../balance';
import { dropCell } from './enemies';
import { type FlightName, figures, flights, trackLength } from './flights';
import type { Line } from './line';
import type { Stage } from './stage';
import { layoutMap, pointAtDistance } from './ways';

const purseCount = 370;
/** Number of purses in each figure. */
const pursesPerFigure = 20;
/** Seconds before the first purse of a figure, and the least number of seconds before each further one. */
const figurePause = 0.3;
const pursePause = 0.055;
/** Most purses that fly at the same time, even if the player kills none. */
const mostAtOnce = 56;
const speed = 300;
/** The last purses of the stage: their number, their speed, and a factor for their blood. */
const fatPurses = { count: 4, speed: 220, blood: 8 };
/** Flights of the purses that come before the dance, in streams while the view still moves. */
const streamFlights: readonly FlightName[] = [...figures.cross, ...figures.scissors];
/** These streams: seconds between two purses, number of purses on the same flight in a row, and number of streams. */
const quick = { itv: 0.13, inFile: 7, calls: 1 };
/** Before stage 45 streams are slow and have at most 34 purses, so there are more of them. */
const slow = { itv: 0.35, inFile: 1, calls: 3 };
/** In stage 45 all purses of the streams take the same flight. */
const slowest = { itv: 0.7, inFile: 1, calls: 7 };
/** Distances from the start to the triggers of the streams. The first view, 720 to 960 wide, sets off all triggers in
 *  it at once, and their purses overlap, so at most two triggers may lie there. */
const triggerDistances = [720, 770, 963, 984, 1005, 1026, 1047];
/** Distance from a wall's position to the middle of an image that stands on the wall. */
const imageOffset = 134;
/** Factor for the blood of all purses: allies and props add a little more gold than purses that get away take along. */
const paidShare = 1.02;

/** Four large images on the two longest walls, where they hide nothing. */
function landmarks(walls: readonly object[]): object[] {
  const sides = (walls as readonly { dr: number; ty?: number; x: number; y: number; wt: number }[])
    .filter(({ ty }) => !ty)
    .sort((a, b) => b.wt - a.wt);
  return [0, 1, 2, 3].map((i) => {
    const { dr, x, y, wt } = sides[i % Math.min(2, sides.length)]!;
    const along = wt * (i < 2 ? 0.35 : 0.65);
    const place = [
      { x: x - along, y: y - imageOffset },
      { x: x + along, y: y + imageOffset },
      { x: x + imageOffset, y: y - along },
      { x: x - imageOffset, y: y + along },
    ][dr]!;
    return { id: 1, x: Math.round(place.x), y: Math.round(place.y), sx: 2, sy: 2 };
  });
}

/** Id of the skill that says how much gold a hit pays in this stage. */
const goldSkill = (level: number) => (level === 3 ? 310 : 300 + Math.floor(level / 10) + (level > 100 ? 1 : 0));

/** The purses of the dance: the flight of each, and the seconds before it, so that at most `atOnce` purses fly. */
function* danceSteps(line: Line): Generator<{ flight: FlightName; wait: number }> {
  // up to 25 purses of the last stream may still fly, for 3 seconds
  const ends: number[] = Array(25).fill(3);
  let now = 0;
  for (let i = 0; i < purseCount; i++) {
    const figure: readonly FlightName[] = figures[line.dance[Math.floor(i / pursesPerFigure) % line.dance.length]!];
    const flight = figure[i % figure.length]!;
    const roomAt = ends.sort((a, b) => b - a)[mostAtOnce - 1] ?? 0;
    const wait = Number(Math.max(i % pursesPerFigure === 0 ? figurePause : pursePause, roomAt - now).toFixed(2));
    now += wait;
    ends.push(now + trackLength(flights[flight][1]) / speed);
    yield { flight, wait };
  }
}

/** Seconds for which a stream lasts: nearly until the view has reached the end of a path with this length. */
const streamSeconds = (length: number) => (length - 1180) / 110;

export function composeGoldStage(level: number, line: Line): Stage {
  const { attack, gold } = expected(level);
  const skill = goldSkill(level);
  const blood = Number((1.5 * attack).toPrecision(2));
  const first = 100_001 + 1000 * level;
  const danceFlights = line.dance.flatMap((name): readonly FlightName[] => figures[name]);
  const { itv, inFile, calls } = level > 45 ? quick : level === 45 ? slowest : slow;
  const crossing = level === 45 ? danceFlights.slice(0, 1) : streamFlights;
  const usedFlights = [...new Set([...danceFlights, ...crossing])];
  const idOf = (flight: FlightName) => first + usedFlights.indexOf(flight);
  const purse = (id: number, flight: FlightName, more = {}) => ({
    id,
    sz: '52*52',
    spd: `${speed}*${speed}`,
    asp: 1,
    isp: 1,
    bld: `${blood}*${blood}`,
    dro: dropCell(0),
    mon: 0,
    fun: `${flights[flight][0]}*${skill}`,
    mov: 0,
    img: 101,
    tre: '0*0',
    ...more,
  });
  const held = blood * fatPurses.blood;
  const thick = { sz: '90*90', spd: `${fatPurses.speed}*${fatPurses.speed}`, bld: `${held}*${held}` };
  const monsters = [
    ...usedFlights.map((flight) => purse(idOf(flight), flight)),
    ...figures.cross.map((flight, i) => purse(first + usedFlights.length + i, flight, thick)),
  ];

  const pause = 10_011 + 100 * level;
  const wave = (100 + level) * 100 + 1;
  const { length, ...map } = layoutMap(line.way, level);
  const on = (distance: number) => pointAtDistance(map, distance);
  const steps = Array.from({ length: Math.round(streamSeconds(length) / itv) }, (_step, i) => {
    const flight = crossing[Math.floor(i / inFile) % crossing.length]!;
    return `${idOf(flight)},1`;
  });
  // on the first leg, or straight ahead of it: the view's edge gets further than the path before it turns
  const ahead = { vL: map.vL.slice(0, 2) };
  const cL = triggerDistances
    .slice(0, calls)
    .map((at, i) => ({ id: i + 1, oId: wave, ...pointAtDistance(ahead, at), wt: 600, ht: 10 }));
  const dancers = [...danceSteps(line)].map(({ flight, wait }) => ({ id: idOf(flight), wait }));
  const last = Array.from({ length: fatPurses.count }, (_purse, i) => ({
    id: first + usedFlights.length + (i % 2),
    wait: 0.3,
  }));
  const all = purseCount + fatPurses.count * fatPurses.blood + steps.length * calls;
  return {
    level: line.level,
    monsters,
    skills: [{ id: skill, fun: 3, ver: Number((gold / (all * blood * paidShare)).toPrecision(4)) }],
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
