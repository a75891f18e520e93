/** Prints a table with one row for each game played, and at the end the summary and all faults. */
import type { Message } from './player';
import { linesOutsideGoals, type Played, summaryLines } from './summary';
import { describeDeath } from './Witness';

/** A scene may grow by this many nodes during a stage that is won. More is reported as a fault. */
const MOST_ADDED_NODES = 1000;
/** This many losses in a row in the same stage are reported as a fault. */
const MOST_LOSSES = 5;

/** The game logs this if it needs an enemy and has none in stock. It is reported, but not as a fault. */
const POOL_EMPTY = '缓存怪不足';

const legend = `Each row is one game. Two figures like 32/56 are the actual and the planned one.
boss: seconds of the boss fight; alone: longest time without an enemy in view, in seconds; cut %: damage done by knives;
tick ms, most: median and longest time that the game logic took in a frame, in ms
`;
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
const formatRow = (cells: readonly (string | number)[]) =>
  cells
    .map((cell, i) => {
      const width = columns[i]?.[1] ?? 0;
      return width < 0 ? String(cell).padEnd(-width) : String(cell).padStart(width);
    })
    .join('');

export class Report {
  private readonly played: Played[] = [];
  /** Stages where each fault happened, by the fault's text. `printSummary` removes `POOL_EMPTY`, which is no fault. */
  private readonly faults = new Map<string, number[]>();

  constructor(
    private readonly isCareer: boolean,
    isStrong: boolean,
    private readonly hasUsualDifficulty: boolean,
  ) {
    console.log(legend);
    if (isStrong) console.log('--strong: every hit kills');
    console.log(formatRow(columns.map(([name]) => name)));
  }

  addMessage(message: Message, seed: number): void {
    if (message.kind === 'trace') console.log(message.text);
    else if (message.kind === 'thrown') this.addFault(message.stage, message.text);
    else if (message.kind === 'result') this.addResult({ ...message.result, tries: message.tries, seed });
  }

  private addResult(played: Played): void {
    this.played.push(played);
    const { stage, end, by, tries, expected: planned, errors } = played;
    if (end === 'stuck') this.addFault(stage, by);
    if (end === 'lost' && tries === MOST_LOSSES) this.addFault(stage, `lost ${MOST_LOSSES} times in a row`);
    if (end === 'won' && played.addedNodes > MOST_ADDED_NODES)
      this.addFault(stage, `the scene grows by more than ${MOST_ADDED_NODES} nodes: some are never removed`);
    for (const text of errors) this.addFault(stage, text);

    // in the order of `columns`; the last two have no heading
    const cells = [
      stage,
      played.seed,
      `  ${end}: ${by}`,
      `${Math.round(played.seconds)}/${planned.seconds}`,
      played.bossSeconds === null ? '' : Math.round(played.bossSeconds),
      Math.round(played.longestAlone),
      played.deaths.length,
      played.revives,
      `${played.knives}/${planned.knives}`,
      Math.round(100 * played.knifeShare),
      `${played.gold}/${planned.gold}`,
      `${played.level}/${planned.level}`,
      `  ${played.weapon ? `${played.weapon} ${played.second}/${planned.level}` : 'none'}`,
      played.day,
      played.rings,
      played.allies,
      played.median.toFixed(3),
      played.slowest.toFixed(1),
      tries > 1 ? `  try ${tries}` : '',
      errors.length > 0 ? `  ${errors.length} errors` : '',
    ];
    console.log(formatRow(cells).trimEnd());
    for (const death of played.deaths) console.log(`${' '.repeat(14)}killed by ${describeDeath(death)}`);
  }

  private addFault(stage: number, text: string): void {
    const stages = this.faults.get(text) ?? [];
    this.faults.set(text, stages);
    if (!stages.includes(stage)) stages.push(stage);
  }

  /** Returns true if there were no faults. */
  printSummary(): boolean {
    console.log();
    for (const text of summaryLines(this.played, this.isCareer)) console.log(text);
    if (this.hasUsualDifficulty)
      for (const text of linesOutsideGoals(this.played))
        console.log(`note (see \`goals\` in data/balance.ts): ${text}`);
    const crowds = this.faults.get(POOL_EMPTY);
    if (crowds)
      console.log(`stages with more enemies at once than the game keeps ready (no fault): ${crowds.join(', ')}`);
    this.faults.delete(POOL_EMPTY);
    for (const [text, stages] of this.faults) console.log(`FAULT in stage ${stages.join(', ')}: ${text}`);
    return this.faults.size === 0;
  }
}
