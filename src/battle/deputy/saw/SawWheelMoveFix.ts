/** Moves a saw wheel. It bounces off walls and the view's edges, but flies through them on its way back to the hero. */
import type { Vec2 } from '../../../engine';
import { FreeFlight } from '../../contact/FreeFlight';

export class SawWheelMoveFix extends FreeFlight {
  override speed = 0; // public, because the wheel changes it
  private checksWalls = true;

  setDir(heading: Vec2): void {
    this.heading = { ...heading };
  }
  setCheckCol(on: boolean): void {
    this.checksWalls = on;
  }

  updateGameLogic(dt: number): void {
    if (this.checksWalls) {
      // the wheel's size changes after the throw, and its radius with it
      this.readRadius();
      this.fly(dt);
    } else this.moveAhead(dt);
  }
}
