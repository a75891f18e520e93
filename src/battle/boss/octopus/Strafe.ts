/** The beam from the octopus's mouth. It sweeps a fan-shaped area from right to left and leaves an arc of soot. */
import { E_CTag, Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, Node, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { addCollider, box } from '../../contact/addCollider';
import { addFrameAnimation } from '../hazards/frames';
import { addWarning, makeHarmlessFor } from '../warning';

const LENGTH = 600;
/** Rotation of the beam at the start and at the end of the sweep, in degrees clockwise from up. */
const START_ANGLE = 120;
const END_ANGLE = 240;

export class Strafe {
  private readonly node = new Node('laserNode');
  private readonly beam = new Node('laser_line');
  private readonly soot: Sprite;
  private isSweeping = true;

  /** `onEnd` runs when the beam has swept the whole fan and begins to fade. */
  constructor(boss: Node, onEnd: () => void) {
    const { node, beam } = this;
    const atlas = GValue.Atlas_Octopus!;
    // the beam is behind the body, so that face and blood number stay visible
    boss.add(node, { z: -1 });
    const warnSeconds = 1;
    const fan = addWarning(node, atlas, 'laser_warn', { hold: warnSeconds, fadeOut: 0.2 });
    Object.assign(fan, { anchorY: 1, scaleX: 2, scaleY: 2 });

    beam.rotation = START_ANGLE;
    node.add(beam);
    const secondsPerImage = 2 * frameTime;
    const ray = addFrameAnimation(beam, atlas, 'laser_', { count: 2, secondsPerImage, anchorY: 0, height: LENGTH });
    makeHarmlessFor(addCollider(ray, 'otherKnife', box(60, LENGTH, { x: 0, y: LENGTH / 2 }), E_CTag.Enemy_FireLine));
    addFrameAnimation(beam, atlas, 'laser_start_', { count: 2, secondsPerImage });
    addFrameAnimation(beam, atlas, 'laser_end_', { count: 3, secondsPerImage, y: LENGTH + 10 });
    addFrameAnimation(beam, atlas, 'smoke_', { count: 5, secondsPerImage, x: 10, y: LENGTH });

    const sootNode = addImage(node, 'black_vestige', { name: 'laser_vestige', y: -500, scale: 2.2 }, atlas);
    this.soot = sootNode.get(Sprite)!;
    this.soot.drawMode = 'filled';
    Object.assign(this.soot.fill, { kind: 'horizontal', start: 1, range: 0 });

    const end = () => {
      GAudio.playSound(Enum_Audio.bossOctopusLaser);
      this.isSweeping = false;
      onEnd();
      node.run(act.fadeTo(0.5, 0), act.destroySelf);
    };
    const sweepSeconds = 1;
    beam.run(act.wait(warnSeconds), act.rotateTo(sweepSeconds, END_ANGLE), end);
  }

  extendSoot(): void {
    if (this.isSweeping) this.soot.fill.range = (START_ANGLE - this.beam.rotation) / (END_ANGLE - START_ANGLE);
  }

  remove(): void {
    this.node.destroy();
  }
}
