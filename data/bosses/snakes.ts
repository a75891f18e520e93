/** Snake bosses: chains of segments, of which only the last one can be hurt. Lists begin with the head. */
import type { BossStage } from '../balance';
import { row } from '../rows';
import { bloodFor } from './parts';

/** Returns a number for each segment, in even steps from the head to the tail. */
const inEvenSteps = (count: number, head: number, tail: number) =>
  Array.from({ length: count }, (_segment, i) => Math.round(head + ((tail - head) * i) / (count - 1)));

const bloodOfSevenSegments = (level: BossStage, head: number, tail: number) =>
  inEvenSteps(7, bloodFor(level, head), bloodFor(level, tail));
const segmentBlood = (level: BossStage, shares: readonly number[], whole = 1) =>
  shares.map((share) => bloodFor(level, whole * share));
const singleSnake = [0.239, 0.137, 0.156, 0.137, 0.117, 0.083, 0.083, 0.0488];
/** Shares of blood for the segments of one long and three short snakes, which fight together. */
const longSnake = [0.0815, 0.057, 0.0625, 0.057, 0.0652, 0.0584, 0.0584, 0.0625];
const shortSnake = [0.0625, 0.0543, 0.0489];
/** Share of all boss blood in stage 410 that belongs to the snakes; the ice giant has the rest. */
const besideIce = 0.985;
const [goldOfStage300, goldAfterStage300] = [inEvenSteps(7, 75_000, 15_000), inEvenSteps(7, 130_000, 70_000)];

/** Blood of each segment, gold of each segment, speed, range of turning speeds, first heading in degrees, entrance (1:
 *  yes), colour of the snake's splashes, skin. */
const snakes = [
  [segmentBlood(10, singleSnake), inEvenSteps(8, 100, 30), 220, '180*270', 90, 1, '255*76*48', 1],
  [bloodOfSevenSegments(20, 0.086, 0.051), inEvenSteps(7, 150, 60), 220, '250*360', 90, 1, '255*24*116', 2],
  [bloodOfSevenSegments(20, 0.09, 0.0586), inEvenSteps(7, 150, 60), 220, '150*300', 270, 1, '214*59*225', 3],
  [segmentBlood(130, longSnake), inEvenSteps(8, 9000, 3750), 220, '180*270', 90, 0, '63*157*253', 4],
  [segmentBlood(130, shortSnake), [9750, 6750, 5250], 200, '150*300', 270, 0, '63*157*253', 4],
  [segmentBlood(130, shortSnake), [9750, 6750, 5250], 200, '150*300', 90, 0, '63*157*253', 4],
  [segmentBlood(130, shortSnake), [9750, 6750, 5250], 200, '150*300', 270, 0, '63*157*253', 4],
  [bloodOfSevenSegments(300, 0.06864, 0.01145), goldOfStage300, 250, '250*360', 90, 0, '255*24*116', 2],
  [bloodOfSevenSegments(300, 0.06864, 0.01145), goldOfStage300, 250, '150*300', 270, 0, '214*59*225', 3],
  [bloodOfSevenSegments(320, 0.1255, 0.05155), goldAfterStage300, 220, '250*360', 90, 1, '255*7*142', 5],
  [bloodOfSevenSegments(340, 0.05424, 0.02233), goldAfterStage300, 220, '150*300', 270, 1, '255*7*142', 5],
  [bloodOfSevenSegments(340, 0.05424, 0.02233), goldAfterStage300, 220, '250*360', 90, 1, '248*255*2', 6],
  [bloodOfSevenSegments(340, 0.05424, 0.02233), goldAfterStage300, 220, '150*300', 270, 1, '248*255*2', 6],
  [segmentBlood(410, longSnake, besideIce), inEvenSteps(8, 900_000, 375_000), 195, '180*270', 90, 0, '63*157*253', 4],
  [segmentBlood(410, shortSnake, besideIce), [975_000, 675_000, 525_000], 175, '150*300', 270, 0, '63*157*253', 4],
  [segmentBlood(410, shortSnake, besideIce), [975_000, 675_000, 525_000], 175, '150*300', 90, 0, '63*157*253', 4],
  [segmentBlood(410, shortSnake, besideIce), [975_000, 675_000, 525_000], 175, '150*300', 270, 0, '63*157*253', 4],
] as const;

export const boss_snake = snakes.map(([blood, gold, speed, turnSpeeds, heading, isIn, color, skin], i) => {
  // Seconds of turning to the hero (`fl`), then of going straight (`ufl`): a range for each segment, while it is last
  const ranges = (steady: string, turns: readonly [string, string]) =>
    blood.map((_blood, segment) => (blood.length === 8 ? steady : turns[segment % 2])).join('#');
  return row({
    id: i + 1,
    tpe: 2,
    hp: blood.join('*'),
    gd: gold.join('*'),
    fl: ranges('0.3*0.6', ['0.7*0.8', '0.8*0.9']),
    // the second snake of stage 300 turns back to the hero sooner
    ufl: ranges('0.8*1.1', [i === 8 ? '1*1.6' : '1*2', '0.5*3']),
    sp: speed,
    rp: turnSpeeds,
    ai: 2,
    isIn,
    et: '-40*400',
    er: heading,
    ed: 800,
    yIn: i === 0 ? 64 : 80,
    irp: 210,
    col: color,
    sh: skin,
    kil: i === 0 ? 1 : 0,
  });
});
