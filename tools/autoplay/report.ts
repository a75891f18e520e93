/** What the command prints: one line a stage, and what they come to. */

import type { Result } from './play';
import type { Message } from './player';

/** More than that grows only where something is never taken away: megabytes from ten stages to the next, and nodes from
 *  the beginning of a stage to its end. */
const GROWTH = { heap: 4, nodes: 1000 };
/** Losses in a row that nobody should need. */
const LOSSES = 5;

interface Ten {
  stages: number;
  first: number;
  tries: number;
  hardest: { stage: number; tries: number };
}

/** The reserve of enemies ran out and more were made: a crowd for the eye of whoever sets the stages, not a fault. */
const CROWD = '缓存怪不足';

const right = (value: number | string, width: number) => String(value).padStart(width);

export class Report {
  /** What went wrong, with the stages where it did. */
  private readonly faults = new Map<string, number[]>();
  private readonly missing = new Map<string, number[]>();
  private readonly absent = new Set<string>();
  private readonly ends: Record<Result['end'] | 'not built', number> = { won: 0, lost: 0, stuck: 0, 'not built': 0 };
  private readonly tens = new Map<number, Ten>();
  private readonly medians: number[] = [];
  private readonly heaps: number[] = [];

  constructor(private readonly isCareer: boolean) {
    console.log(
      'stage  end                      seconds    deaths revives  knives       gold          tick ms: median  most',
    );
  }

  take(message: Message): void {
    if (message.kind === 'trace') console.log(message.text);
    else if (message.kind === 'thrown') {
      console.log(`${right(message.stage, 5)}  THROWN  ${message.text}`);
      this.blame(message.stage, message.text);
    } else this.takeResult(message.result, message.tries, message.heap);
  }

  private takeResult(result: Result, tries: number, heap: number): void {
    const { stage, expected: due, errors, missing } = result;
    // without its boss a stage is not won
    const end = result.end === 'won' && missing.length > 0 ? 'not built' : result.end;
    this.ends[end]++;
    for (const part of missing) this.missing.set(part, [...(this.missing.get(part) ?? []), stage]);
    for (const name of result.absent) this.absent.add(name);
    if (end === 'stuck') this.blame(stage, result.by);
    if (end === 'lost' && tries === LOSSES) this.blame(stage, `lost ${LOSSES} times in a row`);
    if (end === 'won' && result.grown > GROWTH.nodes) this.blame(stage, 'ends with many more nodes than it began with');
    for (const text of errors) this.blame(stage, text);
    this.medians.push(result.median);
    console.log(
      [
        `${right(stage, 5)}  ${`${end}: ${result.by}`.padEnd(22)}`,
        right(`${Math.round(result.seconds)}/${due.seconds}`, 9),
        right(result.deaths, 8),
        right(result.revives, 7),
        right(`${result.knives}/${due.knives}`, 9),
        right(`${result.gold}/${due.gold}`, 16),
        right(result.median.toFixed(3), 16),
        right(result.slowest.toFixed(1), 6),
        tries > 1 ? ` try ${tries}` : '',
        errors.length > 0 ? ` ${errors.length} errors` : '',
      ].join(' '),
    );
    if (!this.isCareer) return;
    if (result.end === 'won' && stage % 10 === 0) this.heaps.push(heap / 1e6);
    if (end !== 'not built') this.count(stage, end === 'won', tries);
  }

  private blame(stage: number, text: string): void {
    const stages = this.faults.get(text) ?? [];
    this.faults.set(text, stages);
    if (!stages.includes(stage)) stages.push(stage);
  }

  private count(stage: number, isWon: boolean, tries: number): void {
    const ten = Math.ceil(stage / 10);
    const row = this.tens.get(ten) ?? { stages: 0, first: 0, tries: 0, hardest: { stage, tries } };
    this.tens.set(ten, row);
    row.tries++;
    if (tries === 1) row.stages++;
    if (isWon && tries === 1) row.first++;
    if (tries > row.hardest.tries) row.hardest = { stage, tries };
  }

  /** Whether all is well. */
  finish(): boolean {
    const ends = Object.entries(this.ends).filter(([, count]) => count > 0);
    console.log(`\n${ends.map(([end, count]) => `${count} ${end}`).join(', ')}`);
    const medians = this.medians.toSorted((a, b) => a - b);
    console.log(
      `median tick ${medians[Math.floor(medians.length / 2)]?.toFixed(3)} ms, of the busiest stage ${medians.at(-1)?.toFixed(3)} ms`,
    );
    for (const [part, stages] of this.missing) console.log(`not built yet: ${part} (stages ${stages.join(', ')})`);
    if (this.absent.size > 0) console.log(`not built yet: ${[...this.absent].join(', ')}`);
    for (const [ten, { stages, first, tries, hardest }] of this.tens) {
      const name = `${10 * ten - 9}-${10 * ten}`.padEnd(8);
      const most = hardest.tries > 1 ? `, most at stage ${hardest.stage}: ${hardest.tries}` : '';
      console.log(
        `${name} ${right(Math.round((100 * first) / stages), 3)} % won at the first try, ${tries} tries for ${stages}${most}`,
      );
    }
    if (this.heaps.length > 1)
      console.log(`heap after each ten stages, MB: ${this.heaps.map((mb) => mb.toFixed(1)).join(' ')}`);
    const [, early, ...later] = this.heaps;
    if (early !== undefined && later.length > 0 && later.at(-1)! - early > GROWTH.heap * later.length)
      this.blame(10 * this.heaps.length, `the heap has grown by ${(later.at(-1)! - early).toFixed(1)} MB`);
    const crowds = this.faults.get(CROWD);
    if (crowds) console.log(`more enemies at once than are kept ready: stages ${crowds.join(', ')}`);
    this.faults.delete(CROWD);
    for (const [text, stages] of this.faults) console.log(`FAULT at stage ${stages.join(', ')}: ${text}`);
    return this.faults.size === 0;
  }
}
