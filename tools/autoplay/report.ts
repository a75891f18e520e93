/** Prints a table with one row for each stage played, and at the end the summary and all faults. */
import type { Message } from './player';
import { type Played, summary } from './summary';
import { describe } from './Witness';

/** A scene may grow by this many nodes during a stage. If it grows more, some nodes are never removed. */
const GROWTH = 1000;
/** This many losses in a row are reported as a fault. */
const LOSSES = 5;

/** The game logs this if a stage has more enemies at once than it keeps ready. It is reported, but not as a fault. */
const CROWD = '缓存怪不足';

const columns = [
  ['stage', 5],
  ['seed', 7],
  ['  end', -24],
  ['seconds', 8],
  ['boss', 5],
  ['alone', 6],
  ['deaths', 7],
  ['revives', 8],
  ['knives', 7],
  ['cut %', 6],
  ['gold', 22],
  ['level', 8],
  ['  second weapon', -24],
  ['day', 4],
  ['rings', 6],
  ['allies', 7],
  ['tick ms', 8],
  ['most', 6],
] as const;
const line = (cells: readonly (string | number)[]) =>
  cells
    .map((cell, i) => {
      const width = columns[i]?.[1] ?? 0;
      return width < 0 ? String(cell).padEnd(-width) : String(cell).padStart(width);
    })
    .join('');

export class Report {
  private readonly played: Played[] = [];
  /** Texts of all faults, each with the stages where it happened. */
  private readonly faults = new Map<string, number[]>();

  constructor(
    private readonly isCareer: boolean,
    isStrong: boolean,
  ) {
    if (isStrong) console.log('strong: every hit kills');
    console.log(line(columns.map(([name]) => name)));
  }

  take(message: Message, seed: number): void {
    if (message.kind === 'trace') console.log(message.text);
    else if (message.kind === 'thrown') this.blame(message.stage, message.text);
    else if (message.kind === 'result') this.takeResult({ ...message.result, tries: message.tries, seed });
  }

  private takeResult(played: Played): void {
    this.played.push(played);
    const { stage, end, by, tries, expected: due, errors } = played;
    if (end === 'stuck') this.blame(stage, by);
    if (end === 'lost' && tries === LOSSES) this.blame(stage, `lost ${LOSSES} times in a row`);
    if (end === 'won' && played.grown > GROWTH) this.blame(stage, 'ends with many more nodes than it began with');
    for (const text of errors) this.blame(stage, text);
    const cells = [
      stage,
      played.seed,
      `  ${end}: ${by}`,
      `${Math.round(played.seconds)}/${due.seconds}`,
      played.fight === null ? '' : Math.round(played.fight),
      Math.round(played.alone),
      played.deaths.length,
      played.revives,
      `${played.knives}/${due.knives}`,
      Math.round(100 * played.cut),
      `${played.gold}/${due.gold}`,
      `${played.level}/${due.level}`,
      `  ${played.weapon ? `${played.weapon} ${played.second}/${due.level}` : 'none'}`,
      played.day,
      played.rings,
      played.allies,
      played.median.toFixed(3),
      played.slowest.toFixed(1),
      tries > 1 ? `  try ${tries}` : '',
      errors.length > 0 ? `  ${errors.length} errors` : '',
    ];
    console.log(line(cells).trimEnd());
    for (const death of played.deaths) console.log(`${' '.repeat(14)}killed by ${describe(death)}`);
  }

  private blame(stage: number, text: string): void {
    const stages = this.faults.get(text) ?? [];
    this.faults.set(text, stages);
    if (!stages.includes(stage)) stages.push(stage);
  }

  /** Prints the summary. Returns whether there were no faults. */
  finish(): boolean {
    console.log();
    for (const text of summary(this.played, this.isCareer)) console.log(text);
    const crowds = this.faults.get(CROWD);
    if (crowds) console.log(`more enemies at once than are kept ready: stages ${crowds.join(', ')}`);
    this.faults.delete(CROWD);
    for (const [text, stages] of this.faults) console.log(`FAULT at stage ${stages.join(', ')}: ${text}`);
    return this.faults.size === 0;
  }
}
