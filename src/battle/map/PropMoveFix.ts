/** Moves a prop: it bounces off walls, blocks and the view's edges, and blinks before its time is over. */
import { GValue } from '../../common/GValue';
import { act, type Vec2 } from '../../engine';
import { FreeFlight } from '../contact/FreeFlight';
import type { EntityProp } from './EntityProp';

/** A prop begins to blink this many seconds before its time is over. */
const BLINK_SECONDS = 4;

export class PropMoveFix extends FreeFlight {
  private prop!: EntityProp;
  private secondsLeft = 0;

  init(prop: EntityProp, speed: number, heading: Vec2, life: number): void {
    const length = Math.hypot(heading.x, heading.y);
    this.prop = prop;
    this.readRadius();
    this.speed = speed;
    this.heading = { x: heading.x / length, y: heading.y / length };
    this.secondsLeft = life;
    this.touched.clear();
  }

  updateGameLogic(dt: number): void {
    const wasSteady = this.secondsLeft >= BLINK_SECONDS;
    this.secondsLeft -= dt;
    if (this.secondsLeft <= 0) {
      GValue.EntityWorld.removeProp(this.prop);
      return;
    }

    if (wasSteady && this.secondsLeft < BLINK_SECONDS)
      this.node.run(act.forever(act.fadeTo(0.1, 50), act.fadeTo(0.1, 255)));
    this.fly(dt);
  }
}
