/** Gold stages from 15 on, with more than 400 purses each. Most purses come at the end, in figures (the "dance"). */
import { EnemyAttr } from '../../src/common/Types';
import { planFor } from '../balance';
import { dropCell } from './enemies';
import { type FlightName, figures, flights, trackLength } from './flights';
import type { Line } from './line';
import type { Stage } from './stage';
import { layoutMap, pointAtDistance } from './ways';

const purseCount = 370;
const pursesPerFigure = 20;
/** Least seconds between two figures (groups of purses), and between two purses of the same figure. */
const figurePause = 0.2;
const pursePause = 0.1;
/** At the end of the stage, at most about this many purses fly at once in the smallest view, even if none is killed. */
const mostAtOnce = 56;
const speed = 300;
/** The last purses of the stage: their number, their speed, and a factor for their blood. */
const fatPurses = { count: 4, speed: 220, blood: 8 };
/** Paths of the purses in the streams below. Stage 45 uses another path. */
const streamFlights: readonly FlightName[] = [...figures.cross, ...figures.scissors];
/** Streams of the gold stages after 45. `itv`: seconds between two purses; `pursesPerFlight`: purses in a row on the
 *  same path; `count`: number of streams. */
const quick = { itv: 0.13, pursesPerFlight: 7, count: 1 };
/** Streams of stages 15, 25 and 35: purses come slowly, at most 34 in a stream, so there are several streams. */
const slow = { itv: 0.35, pursesPerFlight: 1, count: 3 };
const slowest = { itv: 0.7, pursesPerFlight: 1, count: 7 };
/** Distances from the start of the path to the triggers of the streams. Only two may be below 960, the largest width of
 *  the first view: all triggers in the first view start their streams at once, and the purses overlap. */
const triggerDistances = [720, 770, 963, 984, 1005, 1026, 1047];
/** Distance from a wall's position to the middle of an image that stands on the wall. */
const imageOffset = 134;
/** The planned gold of the stage is divided by this factor, because allies can add some gold. */
const paidShare = 1.02;

/** Four large images on the two longest walls, where they hide nothing. */
function landmarkImages(walls: readonly object[]): object[] {
  const longestWalls = (walls as readonly { dr: number; ty?: number; x: number; y: number; wt: number }[])
    .filter(({ ty }) => !ty)
    .sort((a, b) => b.wt - a.wt)
    .slice(0, 2);

  return [0, 1, 2, 3].map((i) => {
    const { dr: side, x, y, wt: length } = longestWalls[i % longestWalls.length]!;
    const along = length * (i < 2 ? 0.35 : 0.65);
    const above = { x: x - along, y: y - imageOffset };
    const below = { x: x + along, y: y + imageOffset };
    const left = { x: x + imageOffset, y: y - along };
    const right = { x: x - imageOffset, y: y + along };

    const position = [above, below, left, right][side]!;
    return { id: 1, x: Math.round(position.x), y: Math.round(position.y), sx: 2, sy: 2 };
  });
}

/** Id of the skill that pays gold for the blood that purses lose. Stage 3 uses 310, so stages above 100 skip it. */
const goldSkillId = (level: number) => 300 + Math.floor(level / 10) + (level > 100 ? 1 : 0);

/** Yields `purseCount` purses, figure by figure: the path of each, and the seconds to wait before it. */
function* danceSteps(line: Line): Generator<{ flight: FlightName; wait: number }> {
  // seconds at which purses leave the view; 25 of the last stream are assumed to stay for the first 3 seconds
  const ends: number[] = Array(25).fill(3);
  let now = 0;
  for (let i = 0; i < purseCount; i++) {
    const figureName = line.figures[Math.floor(i / pursesPerFigure) % line.figures.length]!;
    const figure: readonly FlightName[] = figures[figureName];
    const flight = figure[i % figure.length]!;

    const beginsFigure = i % pursesPerFigure === 0;
    const secondWithRoom = ends.sort((a, b) => b - a)[mostAtOnce - 1] ?? 0;
    const leastWait = beginsFigure ? figurePause : pursePause;
    const wait = Number(Math.max(leastWait, secondWithRoom - now).toFixed(2));
    now += wait;
    ends.push(now + trackLength(flights[flight][1]) / speed);
    yield { flight, wait };
  }
}

/** Seconds for which a stream should last if the path has this length. */
const streamSeconds = (pathLength: number) => (pathLength - 1180) / 110;

function streamSettings(level: number) {
  if (level > 45) return quick;
  return level === 45 ? slowest : slow;
}

export function composeGoldStage(level: number, line: Line): Stage {
  const { attack, gold } = planFor(level);
  const { length, ...map } = layoutMap(line.layout, level);
  const skillId = goldSkillId(level);
  const streamId = (100 + level) * 100 + 1;
  const pauseId = 10_011 + 100 * level;
  const firstPurseId = 100_001 + 1000 * level;

  const danceFlights = line.figures.flatMap((name): readonly FlightName[] => figures[name]);
  const flightsBefore = level === 45 ? danceFlights.slice(0, 1) : streamFlights;
  const usedFlights = [...new Set([...danceFlights, ...flightsBefore])];
  const purseIdOf = (flight: FlightName) => firstPurseId + usedFlights.indexOf(flight);
  const firstFatId = firstPurseId + usedFlights.length;

  const blood = Number((1.5 * attack).toPrecision(2));
  const purseRow = (id: number, flight: FlightName, own = {}) => ({
    id,
    sz: '52*52',
    spd: `${speed}*${speed}`,
    asp: 1,
    isp: 1,
    bld: `${blood}*${blood}`,
    dro: dropCell(0),
    mon: 0,
    fun: `${flights[flight][0]}*${skillId}`,
    mov: 0,
    img: 101,
    tre: '0*0',
    ...own,
  });
  const fatBlood = blood * fatPurses.blood;
  const fatCells = { sz: '90*90', spd: `${fatPurses.speed}*${fatPurses.speed}`, bld: `${fatBlood}*${fatBlood}` };
  const monsters = [
    ...usedFlights.map((flight) => purseRow(purseIdOf(flight), flight)),
    ...figures.cross.map((flight, i) => purseRow(firstFatId + i, flight, fatCells)),
  ];

  const { itv, pursesPerFlight, count: streamCount } = streamSettings(level);
  const streamSteps = Array.from({ length: Math.round(streamSeconds(length) / itv) }, (_step, i) => {
    const flight = flightsBefore[Math.floor(i / pursesPerFlight) % flightsBefore.length]!;
    return `${purseIdOf(flight)},1`;
  });
  // triggers lie straight ahead, even beyond the first bend: the view's edge reaches them before the view turns
  const firstLeg = { vL: map.vL.slice(0, 2) };
  const triggers = triggerDistances.slice(0, streamCount).map((distance, i) => {
    const point = pointAtDistance(firstLeg, distance);
    return { id: i + 1, oId: streamId, ...point, wt: 600, ht: 10 };
  });

  const dance = [...danceSteps(line)].map(({ flight, wait }) => ({ id: purseIdOf(flight), wait }));
  for (let i = 0; i < fatPurses.count; i++) dance.push({ id: firstFatId + (i % 2), wait: 0.3 });

  const bloodOfAll = (purseCount + fatPurses.count * fatPurses.blood + streamSteps.length * streamCount) * blood;
  const goldPerBlood = Number((gold / (bloodOfAll * paidShare)).toPrecision(4));
  return {
    level: line.level,
    monsters,
    skills: [{ id: skillId, fun: EnemyAttr.Gold, ver: goldPerBlood }],
    waves: [{ id: streamId, itv, com: streamSteps.join('#') }],
    pauses: [
      {
        id: pauseId,
        are: '-300*300#0*10',
        in: dance.map(({ wait }) => wait).join('*'),
        mo: dance.map(({ id }) => `${id},1`).join('#'),
      },
    ],
    map: {
      ...map,
      iL: landmarkImages(map.wL),
      cL: triggers,
      pL: [{ id: 1, ...pointAtDistance(map, length - 2), dir: [1], oId: [pauseId] }],
    },
  };
}
