/** Snakes: chains of segments, head first, that can lose only their tail. */
import { row } from '../rows';

/** Whole numbers that run evenly from the head to the tail. */
const evenly = (count: number, head: number, tail: number) =>
  Array.from({ length: count }, (_segment, i) => Math.round(head + ((tail - head) * i) / (count - 1)));

const eight = [60_000, 42_000, 46_000, 42_000, 48_000, 43_000, 43_000, 46_000];
const three = [46_000, 40_000, 36_000];
const times = (values: number[], factor: number) => values.map((value) => value * factor);
const strong = [evenly(7, 1_700_000, 700_000), evenly(7, 130_000, 70_000)] as const;
const late = [evenly(7, 300_000, 50_000), evenly(7, 75_000, 15_000)] as const;

/** Blood and gold of each segment; speed and turning speed; whether it comes from the left (90) or the right (270),
 *  and with an entrance (1) or not; colour of a hit; skin. */
const snakes = [
  [[2450, 1400, 1600, 1400, 1200, 850, 850, 500], evenly(8, 100, 30), 220, '180*270', 90, 1, '255*76*48', 1],
  [evenly(7, 1760, 1040), evenly(7, 150, 60), 220, '250*360', 90, 1, '255*24*116', 2],
  [evenly(7, 1840, 1200), evenly(7, 150, 60), 220, '150*300', 270, 1, '214*59*225', 3],
  [eight, evenly(8, 9000, 3750), 220, '180*270', 90, 0, '63*157*253', 4],
  [three, [9750, 6750, 5250], 200, '150*300', 270, 0, '63*157*253', 4],
  [three, [9750, 6750, 5250], 200, '150*300', 90, 0, '63*157*253', 4],
  [three, [9750, 6750, 5250], 200, '150*300', 270, 0, '63*157*253', 4],
  [...late, 250, '250*360', 90, 0, '255*24*116', 2],
  [...late, 250, '150*300', 270, 0, '214*59*225', 3],
  [...strong, 220, '250*360', 90, 1, '255*7*142', 5],
  [...strong, 220, '150*300', 270, 1, '255*7*142', 5],
  [...strong, 220, '250*360', 90, 1, '248*255*2', 6],
  [...strong, 220, '150*300', 270, 1, '248*255*2', 6],
  [times(eight, 1000), evenly(8, 900_000, 375_000), 220, '180*270', 90, 0, '63*157*253', 4],
  [times(three, 1000), [975_000, 675_000, 525_000], 200, '150*300', 270, 0, '63*157*253', 4],
  [times(three, 1000), [975_000, 675_000, 525_000], 200, '150*300', 90, 0, '63*157*253', 4],
  [times(three, 1000), [975_000, 675_000, 525_000], 200, '150*300', 270, 0, '63*157*253', 4],
] as const;

export const boss_snake = snakes.map(([hp, gd, sp, rp, er, isIn, col, sh], i) => {
  // A long snake chases in short spurts; the others do longer ones in turns.
  const ranges = (steady: string, turns: readonly [string, string]) =>
    hp.map((_blood, segment) => (hp.length === 8 ? steady : turns[segment % 2])).join('#');
  return row({
    id: i + 1,
    tpe: 2,
    hp: hp.join('*'),
    gd: gd.join('*'),
    fl: ranges('0.3*0.6', ['0.7*0.8', '0.8*0.9']),
    ufl: ranges('0.8*1.1', ['1*2', '0.5*3']),
    sp,
    rp,
    ai: 2,
    isIn,
    et: '-40*400',
    er,
    ed: 800,
    yIn: i === 0 ? 64 : 80,
    irp: 210,
    col,
    sh,
    kil: i === 0 ? 1 : 0,
  });
});
