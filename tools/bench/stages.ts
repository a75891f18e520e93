/** Measures how long a tick of two busy stages takes in Node. */
import { Phone } from '../autoplay/Phone';
import { playStage } from '../autoplay/play';
import { recordForStage } from '../autoplay/record';
import { busiestStages, type Row } from './measure';

/** How many times each stage is played. Only the last time counts; the others warm up the compiler. */
const TIMES = 4;

function playOnce(stage: number) {
  const habits = { seed: 7, frames: 60, slow: false };
  return playStage(new Phone({ ...habits, stored: { LastData: JSON.stringify(recordForStage(stage)) } }), habits);
}

export default async function stages(): Promise<Row[]> {
  return Object.entries(busiestStages).flatMap(([kind, stage]) => {
    const { median, percentile99 } = Array.from({ length: TIMES }, () => playOnce(stage)).at(-1)!;
    const what = `a tick of stage ${stage} (${kind}) in Node`;
    return [
      { what, ours: median, unit: 'ms', aim: 'under 0.5 ms' },
      { what: `${what}: 99 % of the ticks take at most`, ours: percentile99, unit: 'ms' },
    ];
  });
}
