/** One straight piece of a line in the tree of second weapons: dashed at first, a bright band when lit. A spark can
 *  run along it. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { addNode, setLook } from '../../common/widgets/parts';
import { act, type Node, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { armsubUI } from '../pictures';

const DASH_GAP = 5;
const SPARK_START = 20;

/** How a spark (a circle with an arrow) runs along a line. The arrow's scales are x and y. */
const sparkPaces = {
  quick: {
    framesToMiddle: 6,
    framesToEnd: 12,
    pauseFrames: 9,
    arrow: { shift: 15, middleScale: [2.55, 0.66], endScale: [1.28, 0.28] },
  },
  slow: {
    framesToMiddle: 7,
    framesToEnd: 14,
    pauseFrames: 8,
    arrow: { shift: 10, middleScale: [3.44, 0.68], endScale: [1.73, 0.3] },
  },
} as const;

/** Steps in which a line lights up: duration in animation frames, then scale x and y of the bright band. */
const lightingSteps = {
  upward: [
    [1, 0.6, 4],
    [4, 1.2, 2],
    [3, 1, 1],
  ],
  sideways: [
    [1, 0.15, 2.4],
    [2, 0.38, 2],
    [3, 1.05, 1.5],
    [3, 1, 1],
  ],
} as const;

interface LineLook {
  z: number;
  pace: keyof typeof sparkPaces;
  /** Whether the line begins at a weapon. */
  isFirst?: boolean;
}

export class TreeLine {
  readonly node: Node;
  readonly length: number;
  private readonly dashes: Node | null = null;
  private readonly band: Node | null = null;
  private readonly spark: Node | null = null;

  constructor(parent: Node, from: Vec2, to: Vec2, { z, pace, isFirst = false }: LineLook) {
    const direction = { x: to.x - from.x, y: to.y - from.y };
    this.length = Math.hypot(direction.x, direction.y);

    this.node = addNode(parent, 'line', { ...from, z });
    if (this.length === 0) return;
    this.node.rotation = GFunc.get_rotate_by_xy(direction.x, direction.y) + 90;

    this.dashes = addNode(this.node, 'w');
    let dashesLength = 0;
    while (dashesLength < this.length) {
      const dash = armsubUI.add(this.dashes, 'as_line_white', { x: dashesLength + DASH_GAP, anchorX: 0 });
      dashesLength += DASH_GAP + dash.width;
    }
    const [frame, extraWidth] = isFirst ? (['as_line_yellow_s_2', 1] as const) : (['as_line_yellow_s_1', 2] as const);
    this.band = armsubUI.addStretched(
      this.node,
      frame,
      { anchorX: 0, width: dashesLength + extraWidth },
      'y',
      'sliced',
    );

    this.spark = addNode(this.node, 'rs', { active: false });
    const { framesToMiddle, framesToEnd, pauseFrames, arrow } = sparkPaces[pace];

    const sparkMotion = (
      middleX: number,
      middleScale: readonly [number, number],
      endScale: readonly [number, number],
    ) =>
      act.forever(
        act.together(
          act.moveTo(framesToMiddle * frameTime, middleX, 0),
          act.scaleTo(framesToMiddle * frameTime, ...middleScale),
        ),
        act.together(
          act.moveTo(framesToEnd * frameTime, dashesLength, 0),
          act.scaleTo(framesToEnd * frameTime, ...endScale),
          act.fadeTo(framesToEnd * frameTime, 0),
        ),
        act.moveTo(frameTime, SPARK_START, 0),
        act.wait((pauseFrames - 1) * frameTime),
        act.fadeTo(frameTime, 255),
      );
    armsubUI
      .add(this.spark, 'as_circle', { x: SPARK_START })
      .run(sparkMotion(dashesLength / 2 + 10, [0.7, 0.7], [0.5, 0.5]));
    armsubUI
      .add(this.spark, 'as_arrow', { x: SPARK_START, anchorX: 0.95 })
      .run(sparkMotion(dashesLength / 2 + arrow.shift, arrow.middleScale, arrow.endScale));

    this.node.scaleX = this.length / dashesLength; // the last dash would reach beyond the end of the line
    this.setLit(false);
  }

  /** Shows the line lit or dashed. Also stops the animation that `light` has started. */
  setLit(lit: boolean): void {
    if (!this.band) return;
    this.band.stop();
    setLook(this.band, { active: lit, scale: 1 });
    this.dashes!.active = !lit;
  }

  setSpark(on: boolean): void {
    if (this.spark) this.spark.active = on;
  }

  light(kind: keyof typeof lightingSteps, waitFrames: number, done: () => void): void {
    this.setLit(true);
    const { band } = this;
    if (!band) {
      done();
      return;
    }

    setLook(band, { scale: 0 });
    const steps = lightingSteps[kind].map(([frames, x, y]) => act.scaleTo(frames * frameTime, x, y));
    band.run(act.wait(waitFrames * frameTime), ...steps, done);
  }

  fadeIn(waitFrames: number): void {
    this.node.opacity = 0;
    this.node.run(act.wait(waitFrames * frameTime), act.fadeTo(5 * frameTime, 255));
  }
}
