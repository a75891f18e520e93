/** Repeats what a weapon, an enemy or a boss does in turn. A generator function lists the steps; each `yield` waits:
 *
 *      private readonly cycle = new Cycle(this, this.steps);
 *
 *      private *steps(): Steps {
 *        yield* wait(3); // for 3 seconds
 *        yield this.charge; // calls `this.charge(done)`, and waits until `done` is called
 *        this.strike();
 *        yield; // until the next tick; but the first `yield` of a cycle does not wait
 *      }
 */
export type Steps = Generator<Step | undefined, void, number>;
export type Step = (done: () => void) => void;

/** `seconds` can be a function, if the time may change during the wait. `onTick` is called in each tick of the wait.
 *  Returns the seconds of the last tick. */
export function* wait(seconds: number | (() => number), onTick?: (dt: number) => void) {
  let time = 0;
  for (;;) {
    const dt: number = yield;
    time += dt;
    onTick?.(dt);
    if (time > (typeof seconds === 'function' ? seconds() : seconds)) return dt;
  }
}

export class Cycle {
  /** The step that has not called `done` yet, such as `this.charge`; null during a wait. */
  currentStep: Step | null = null;
  private running: Steps | null = null;
  private startedSteps = 0;

  constructor(
    private readonly owner: object,
    private readonly steps: () => Steps,
  ) {}

  /** Must be called in each tick, except while the cycle is paused. */
  update(dt: number): void {
    if (!this.running) {
      this.running = this.steps.call(this.owner);
      this.goOn(0); // to the first `yield`
    }
    if (this.running && !this.currentStep) this.goOn(dt);
  }

  /** Cancels the current step or wait. The cycle begins again in the next tick. */
  restart(): void {
    this.running = null;
    this.currentStep = null;
  }

  /** Restarts the cycle, but only if `step` is under way. */
  cancel(step: Step): void {
    if (this.currentStep === step) this.restart();
  }

  /** Runs the generator function to its next `yield`. */
  private goOn(dt: number): void {
    const { running } = this;
    try {
      const { value: step, done: isOver } = running!.next(dt); // `yield` returns `dt`
      const hasRestartedItself = this.running !== running;
      if (hasRestartedItself) return;
      if (isOver) this.restart();
      else if (step) this.start(step);
    } catch (error) {
      this.restart();
      throw error;
    }
  }

  private start(step: Step): void {
    const startNumber = ++this.startedSteps;
    this.currentStep = step;
    step.call(this.owner, () => {
      const isUnderWay = this.currentStep && this.startedSteps === startNumber;
      if (!isUnderWay) return; // the step was cancelled, or has called `done` before
      this.currentStep = null;
      this.goOn(0);
    });
  }
}
