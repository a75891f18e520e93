/** Turns a ring of knives or blades. The owner of the ring calls `updateGameLogic`. */
import { Component } from '../../engine';

export class CHRotate extends Component {
  /** Degrees per second, clockwise. */
  rotateSpeed = 150;
  rotateAble = true;

  setRotateSpeed(speed: number): void {
    this.rotateSpeed = speed;
  }

  setRotateAble(able: boolean): void {
    this.rotateAble = able;
  }

  updateGameLogic(dt: number): void {
    if (this.rotateAble) this.node.rotation += this.rotateSpeed * dt;
  }
}
