/** Base class of the second and third ally: they stay in the fifth of the view from which the map's path comes. */
import { GValue } from '../../common/GValue';
import type { Vec2 } from '../../engine';
import { Direction, headings } from '../map/path';
import type { AllyRow } from './allies';
import { CEntityAlly } from './CEntityAlly';
import { Charge, type Period } from './Charge';

const DEPTH = 0.2;

/** `Aim`: the target, or several. */
export abstract class Rearguard<Row extends AllyRow & Period & { speedMove: number }, Aim> extends CEntityAlly<Row> {
  private beat!: Charge<Aim>;

  /** Picks the target. Null if there is none. */
  protected abstract takeAim(): Aim | null;
  protected abstract launch(aim: Aim): void;

  protected override comeIn(): void {
    const { data, charge } = this;
    this.beat = new Charge(
      this,
      data,
      charge,
      () => this.takeAim(),
      (aim) => this.launch(aim),
    );
  }

  protected override act(dt: number): void {
    this.beat.step(dt);
    super.act(dt);
    this.roaming.heading = keepBehind(this.roaming.heading, this.node.toWorld());
  }
}

/** Reverses a heading that leads out of that fifth of the view. On diagonal paths allies may fly everywhere. */
function keepBehind(heading: Vec2, place: Vec2): Vec2 {
  const side = GValue.EntityWorld.mapMgr.curDirTag;
  const ahead = headings[side];
  if (!ahead || side > Direction.Right) return heading;
  const [axis, size] = ahead.x === 0 ? (['y', 'height'] as const) : (['x', 'width'] as const);
  const whole = GValue.Size_View[size];
  const depth = ahead[axis] > 0 ? place[axis] : whole - place[axis];
  const leaves = heading[axis] * ahead[axis] > 0 && depth > DEPTH * whole;
  return leaves ? { ...heading, [axis]: -heading[axis] } : heading;
}
