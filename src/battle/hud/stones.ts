/** Stones and dust that fall from the top of the screen, for example when a boss is announced. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { setLook } from '../../common/widgets/parts';
import { act, type Color, type Node } from '../../engine';
import { hudImages } from './pictures';

const { random_int } = KVTools;
const DARKENED: Color = { r: 16, g: 42, b: 71 };
/** Least distance between the middle of a stone, or of dust, and the left and right edges of the view, in HUD units. */
const STONE_MARGIN = 10;
const DUST_MARGIN = 50;

export class Stones {
  private readonly pool: Node[] = [];

  constructor(private readonly layer: Node) {}

  /** `scale`: scale of the HUD, needed to convert the size of the view to units of the HUD. */
  drop(scale: number): void {
    const width = GValue.Size_View.width / scale;
    const height = GValue.Size_View.height / scale;
    this.dropStones(width, height);
    this.dropDust(width, height);
  }

  private dropStones(width: number, height: number): void {
    const count = random_int(4, 6);
    const columnWidth = (width - 2 * STONE_MARGIN) / count;
    for (let i = 0; i < count; i++) {
      // a stone that has fallen before is still dark
      const stone = this.pool.pop() ?? hudImages.add(this.layer, `block${GValue.EntityWorld.levelData.bgId}`);
      const columnLeft = STONE_MARGIN - width / 2 + columnWidth * i;
      setLook(stone, {
        active: true,
        z: random_int(0, 10),
        rotation: random_int(0, 360),
        scale: random_int(6, 10) / 10,
        x: random_int(columnLeft, columnLeft + columnWidth),
        y: height / 2 + 10,
      });

      const fallSeconds = random_int(20, 40) * frameTime;
      const delay = random_int(3 * i, 7 * i) * frameTime;
      stone.run(
        act.wait(delay),
        act.together(act.moveBy(fallSeconds, 0, -height - 100), act.tintTo(fallSeconds, DARKENED)),
        () => {
          stone.active = false;
          this.pool.push(stone);
        },
      );
    }
  }

  private dropDust(width: number, height: number): void {
    const count = random_int(2, 3);
    const columnWidth = (width - 2 * DUST_MARGIN) / count;
    for (let i = 0; i < count; i++) {
      const dust = hudImages.add(this.layer, 'dust', { z: random_int(0, 10), scaleY: random_int(20, 30) / 10 });
      const columnLeft = DUST_MARGIN - width / 2 + columnWidth * i;
      const dustHeight = dust.height * dust.scaleY;
      Object.assign(dust, { x: random_int(columnLeft, columnLeft + columnWidth), y: height / 2 + dustHeight });

      const fallSeconds = random_int(80, 120) / 100;
      const delay = random_int(i, 2 * i) * frameTime;
      dust.run(
        act.wait(delay),
        act.together(act.moveBy(fallSeconds, 0, -height / 2 - dustHeight), act.scaleTo(fallSeconds, 1.8)),
        act.together(act.fadeTo(0.2, 0), act.moveBy(0.2, 0, -random_int(220, 360))),
        act.destroySelf,
      );
    }
  }
}
