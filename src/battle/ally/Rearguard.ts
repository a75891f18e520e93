/** Base class of allies 2 and 3, which aim before they throw. While they roam, `keepInRear` can turn them back. */
import { GValue } from '../../common/GValue';
import type { Vec2 } from '../../engine';
import { directionSigns, isDiagonal } from '../map/path';
import type { AllyRow } from './allies';
import { CEntityAlly } from './CEntityAlly';
import { Charge, type Period } from './Charge';

const REAR_SHARE = 0.2;

/** `Aim`: what `takeAim` returns if it finds a target. Subclasses extend `comeIn`, and call `flyIn` there. */
export abstract class Rearguard<Row extends AllyRow & Period & { speedMove: number }, Aim> extends CEntityAlly<Row> {
  private attackTimer!: Charge<Aim>;

  protected abstract takeAim(): Aim | null;
  protected abstract launch(aim: Aim): void;

  protected override comeIn(): void {
    this.attackTimer = new Charge(this, {
      period: this.data,
      skeleton: this.charge,
      takeAim: () => this.takeAim(),
      launch: (aim) => this.launch(aim),
    });
  }

  protected override roamAndAttack(dt: number): void {
    this.attackTimer.step(dt);
    super.roamAndAttack(dt);
    this.roaming.heading = keepInRear(this.roaming.heading, this.node.toWorld());
  }
}

/** Turns an ally back if it flies forwards beyond the rear fifth of the view. Does nothing on diagonal paths. */
function keepInRear(heading: Vec2, position: Vec2): Vec2 {
  const pathDirection = GValue.EntityWorld.mapMgr.curDirTag;
  const ahead = directionSigns[pathDirection];
  if (!ahead || isDiagonal(pathDirection)) return heading;

  const axis = ahead.x === 0 ? 'y' : 'x';
  const viewLength = axis === 'y' ? GValue.Size_View.height : GValue.Size_View.width;
  const fromRear = ahead[axis] > 0 ? position[axis] : viewLength - position[axis];
  const isLeaving = heading[axis] * ahead[axis] > 0 && fromRear > REAR_SHARE * viewLength;
  return isLeaving ? { ...heading, [axis]: -heading[axis] } : heading;
}
