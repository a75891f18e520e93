/** Spins its node whenever its owner steps it: knife rings and blade rings. */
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
