/** Moves a saw wheel: it comes back from walls and edges as a ball would. On its way home nothing holds it. */
import type { Vec2 } from '../../../engine';
import { FreeFlight } from '../../contact/FreeFlight';

export class SawWheelMoveFix extends FreeFlight {
  private checksWalls = true;

  setDir(heading: Vec2): void {
    this.heading = { ...heading };
  }
  setSpeed(speed: number): void {
    this.speed = speed;
  }
  setCheckCol(on: boolean): void {
    this.checksWalls = on;
  }

  updateGameLogic(dt: number): void {
    if (this.checksWalls) {
      // it swells when it is thrown
      this.measure();
      this.fly(dt);
    } else this.advance(dt);
  }
}
