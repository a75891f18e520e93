/** Queues of files that wait for their download. A queue only starts downloads when the queues before it are finished.
 *  Which file gets into which queue is decided in files.ts. */

export interface Job {
  path: string;
  run(): Promise<void>;
}

interface Queue {
  readonly maxParallel: number;
  jobs: Job[];
  running: number;
}

export class DownloadQueues {
  private readonly queues: Queue[];
  /** Index of the first queue that is paused; all queues after it are paused, too. */
  private pausedFrom = Number.POSITIVE_INFINITY;

  constructor(...limits: readonly number[]) {
    this.queues = limits.map((maxParallel) => ({ maxParallel, jobs: [], running: 0 }));
  }

  add(queue: number, ...jobs: readonly Job[]): void {
    this.queues[queue]!.jobs.push(...jobs);
    this.startNext();
  }

  /** Removes jobs from a queue and returns them. Jobs that have already started are not in the queue any more. */
  removeJobs(queue: number, isWanted: (job: Job) => boolean): Job[] {
    const { jobs } = this.queues[queue]!;
    this.queues[queue]!.jobs = jobs.filter((job) => !isWanted(job));
    return jobs.filter(isWanted);
  }

  sort(queue: number, rank: (job: Job) => number): void {
    this.queues[queue]!.jobs.sort((a, b) => rank(a) - rank(b));
  }

  pauseQueuesFrom(queue: number): void {
    this.pausedFrom = queue;
    this.startNext();
  }

  private startNext(): void {
    for (;;) {
      // the first queue with unfinished jobs: all queues after it wait until these have ended
      const queue = this.queues.find(({ jobs, running }) => jobs.length > 0 || running > 0);
      if (!queue) return;
      const isPaused = this.queues.indexOf(queue) >= this.pausedFrom;
      if (isPaused || queue.running === queue.maxParallel) return;

      const job = queue.jobs.shift();
      if (!job) return;
      queue.running++;
      void job.run().finally(() => {
        queue.running--;
        this.startNext();
      });
    }
  }
}
