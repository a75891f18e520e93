/** The beam from the octopus's mouth. A fan warns; then the beam sweeps it from right to left and leaves an arc of soot. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, Node, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { addCollider, box } from '../../contact/addCollider';
import { addFrames } from '../hazards/frames';
import { addWarning, armLater } from '../warning';

const LENGTH = 600;
/** Rotation of the beam at the start and at the end of the sweep, in degrees clockwise from up. */
const FROM = 120;
const TO = 240;

export class Strafe {
  private readonly node = new Node('laserNode');
  private readonly line = new Node('laser_line');
  private readonly soot: Sprite;
  private sweeps = true;

  /** `ended` runs when the beam has swept the whole fan and begins to fade. */
  constructor(boss: Node, ended: () => void) {
    const { node, line } = this;
    const atlas = GValue.Atlas_Octopus!;
    // the beam is behind the body, so that face and blood number stay visible
    boss.add(node, -1);
    const fan = addWarning(node, atlas, 'laser_warn', { hold: 1, fadeOut: 0.2 });
    Object.assign(fan, { anchorY: 1, scaleX: 2, scaleY: 2 });

    line.rotation = FROM;
    node.add(line);
    const forever = Number.POSITIVE_INFINITY;
    const beam = addFrames(line, atlas, 'laser_', 2, forever, { anchorY: 0, height: LENGTH }, 2 * frameTime);
    armLater(addCollider(beam, 'otherKnife', box(60, LENGTH, { x: 0, y: LENGTH / 2 }), E_CTag.Enemy_FireLine));
    addFrames(line, atlas, 'laser_start_', 2, forever, {}, 2 * frameTime);
    addFrames(line, atlas, 'laser_end_', 3, forever, { y: LENGTH + 10 }, 2 * frameTime);
    addFrames(line, atlas, 'smoke_', 5, forever, { x: 10, y: LENGTH }, 2 * frameTime);

    const vestige = addImage(node, 'black_vestige', { name: 'laser_vestige', y: -500, scale: 2.2 }, atlas);
    this.soot = vestige.get(Sprite)!;
    this.soot.draw = 'filled';
    Object.assign(this.soot.fill, { kind: 'horizontal', start: 1, range: 0 });

    const end = () => {
      GAudio.playSound(Enum_Audio.bossOctopusLaser);
      this.sweeps = false;
      ended();
      node.run(act.fadeTo(0.5, 0), act.destroySelf);
    };
    line.run(act.wait(1), act.rotateTo(1, TO), end);
  }

  /** Extends the arc of soot to where the beam is. */
  step(): void {
    if (this.sweeps) this.soot.fill.range = (FROM - this.line.rotation) / (TO - FROM);
  }

  remove(): void {
    this.node.destroy();
  }
}
