/** What a ring does over and over: it speeds up and slows down, and it breathes. */

/** A speed that accelerates by steps, of its way or of its spin. */
export class Drive {
  private step = 0;
  private time = 0;

  /** `seconds` that each acceleration lasts; without any the speed stays as it is. */
  constructor(
    private speed: number,
    private readonly seconds: readonly number[],
    private readonly accelerations: readonly number[],
  ) {}

  /** Answers the speed after so many more seconds. */
  run(dt: number): number {
    const { step, seconds } = this;
    if (seconds.length === 0) return this.speed;
    this.time += dt;
    if (this.time >= seconds[step]!) {
      this.time = 0;
      this.step = (step + 1) % seconds.length;
    }
    this.speed += this.accelerations[step]! * dt;
    return this.speed;
  }
}

/** A radius that goes from one size to the next. */
export class Breath {
  private step = 0;
  private time = 0;
  private from: number;

  constructor(
    public radius: number,
    private readonly seconds: readonly number[],
    private readonly radii: readonly number[],
  ) {
    this.from = radius;
  }

  run(dt: number): void {
    const { step, seconds, from } = this;
    if (seconds.length === 0) return;
    this.time += dt;
    this.radius = from + ((this.radii[step]! - from) * this.time) / seconds[step]!;
    if (this.time < seconds[step]!) return;
    this.step = (step + 1) % seconds.length;
    this.time = 0;
    this.from = this.radius;
  }
}
