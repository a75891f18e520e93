/** What a tick of the busiest stages costs in plain Node, with a player on schedule. */
import { Phone } from '../autoplay/Phone';
import { playStage } from '../autoplay/play';
import { recordOf } from '../autoplay/record';
import { busiest, type Row } from './measure';

export default async function stages(): Promise<Row[]> {
  return Object.entries(busiest).flatMap(([kind, stage]) => {
    const stored = { LastData: JSON.stringify(recordOf(stage)) };
    const habits = { seed: 7, frames: 60, slow: false };
    const { median, late } = playStage(new Phone({ ...habits, stored }), habits);
    const what = `a tick of stage ${stage} (${kind}) in Node`;
    return [
      { what, ours: median, unit: 'ms', aim: 'under 0.5 ms' },
      { what: `${what}, the slowest of 100`, ours: late, unit: 'ms' },
    ];
  });
}
