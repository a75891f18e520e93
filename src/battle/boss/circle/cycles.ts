/** What changes again and again in the boss Circle: its speeds, and the radius of its ring. */

/** A speed that a list of accelerations changes, over and over: of the ring's flight, or of its turning. */
export class Drive {
  private step = 0;
  private time = 0;

  /** `seconds`: how long each acceleration lasts. If the list is empty, the speed never changes. */
  constructor(
    private speed: number,
    private readonly seconds: readonly number[],
    private readonly accelerations: readonly number[],
  ) {}

  /** Returns the speed after `dt` more seconds. */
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

/** A radius that grows and shrinks to the values of a list, over and over. */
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
