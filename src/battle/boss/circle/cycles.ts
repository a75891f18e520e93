/** What changes again and again in the boss Circle: its speeds, and the radius of its ring. */

/** A speed that goes through a list of accelerations, over and over: how fast the ring flies, or how fast it turns. */
export class SpeedCycle {
  private step = 0;
  private time = 0;

  /** `seconds`: how long each acceleration lasts. If the list is empty, the speed never changes. */
  constructor(
    private speed: number,
    private readonly seconds: readonly number[],
    private readonly accelerations: readonly number[],
  ) {}

  advance(dt: number): number {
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

/** A radius that goes steadily to each value of a list in turn, over and over. */
export class RadiusCycle {
  private step = 0;
  private time = 0;
  private startRadius: number;

  constructor(
    public radius: number,
    private readonly seconds: readonly number[],
    private readonly radii: readonly number[],
  ) {
    this.startRadius = radius;
  }

  advance(dt: number): void {
    const { step, seconds, startRadius } = this;
    if (seconds.length === 0) return;

    this.time += dt;
    this.radius = startRadius + ((this.radii[step]! - startRadius) * this.time) / seconds[step]!;
    if (this.time < seconds[step]!) return;

    this.step = (step + 1) % seconds.length;
    this.time = 0;
    this.startRadius = this.radius;
  }
}
