/** Files that wait for the network.
 *
 *  What comes first? An earlier queue: no file of a later one sets out before all of an earlier one have come. Which
 *  file stands where, files.ts says: what the game cannot go on without, what it asks for now, late pictures, late
 *  sounds. */

export interface Job {
  path: string;
  run(): Promise<void>;
}

interface Queue {
  readonly atOnce: number;
  jobs: Job[];
  open: number;
}

export class DownloadQueues {
  private readonly queues: Queue[];
  /** From this queue on all wait. */
  private held = Number.POSITIVE_INFINITY;

  /** So many files of each queue are asked for at once. */
  constructor(...atOnce: readonly number[]) {
    this.queues = atOnce.map((atOnce) => ({ atOnce, jobs: [], open: 0 }));
  }

  add(queue: number, ...jobs: readonly Job[]): void {
    this.queues[queue]!.jobs.push(...jobs);
    this.next();
  }

  /** Takes those out that have not begun. */
  take(queue: number, which: (job: Job) => boolean): Job[] {
    const { jobs } = this.queues[queue]!;
    this.queues[queue]!.jobs = jobs.filter((job) => !which(job));
    return jobs.filter(which);
  }

  sort(queue: number, rank: (job: Job) => number): void {
    this.queues[queue]!.jobs.sort((a, b) => rank(a) - rank(b));
  }

  hold(from: number): void {
    this.held = from;
    this.next();
  }

  private next(): void {
    for (;;) {
      const at = this.queues.findIndex(({ jobs, open }) => jobs.length > 0 || open > 0);
      const queue = this.queues[at];
      if (!queue || at >= this.held || queue.open === queue.atOnce) return;
      const job = queue.jobs.shift();
      if (!job) return;
      queue.open++;
      void job.run().finally(() => {
        queue.open--;
        this.next();
      });
    }
  }
}
