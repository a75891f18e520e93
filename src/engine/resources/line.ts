/** Queues of files that wait for their download. A queue only starts downloads when the queues before it are finished.
 *  Which file gets into which queue is decided in files.ts. */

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
  /** Index of the first queue that is paused; all queues after it are paused, too. */
  private held = Number.POSITIVE_INFINITY;

  /** `atOnce`: for each queue, the maximum number of parallel downloads. */
  constructor(...atOnce: readonly number[]) {
    this.queues = atOnce.map((atOnce) => ({ atOnce, jobs: [], open: 0 }));
  }

  add(queue: number, ...jobs: readonly Job[]): void {
    this.queues[queue]!.jobs.push(...jobs);
    this.next();
  }

  /** Removes jobs from a queue and returns them. Jobs that have already started are not in the queue any more. */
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
