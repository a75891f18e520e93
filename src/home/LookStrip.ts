/** The row of all looks that the knives get with their levels: past looks, the current one and future ones. */
import { Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { addImage, addNode, addNumber } from '../common/widgets/parts';
import type { ConfigPropertyArmsMainData } from '../config/records/upgrades';
import { act, type Node, ScrollView, Sprite, TouchBlocker } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { propertyUI } from './pictures';

/** Distance between two looks of the knives, and from the row's left end to the first look. */
const LOOK_DISTANCE = 150;
const FIRST_X = 50;
const LEVEL_Y = 40;
/** The plate behind the row and its arrow. Its right end lies beyond the edge of the screen. */
const PLATE = { x: -328, y: 8, height: 122 };
const PLATE_BEYOND_SCREEN = 40;
const FUTURE_OPACITY = 150;
const GREY = { r: 170, g: 170, b: 170 };
const WHITE = { r: 255, g: 255, b: 255 };
/** Seconds from a change of the knives' look until a light runs to the new look. The row scrolls there meanwhile. */
const LIGHT_DELAY = 0.3;

const knifeLooks = () => GValue.List_Main_Change;
const currentLookIndex = () => {
  const current = GFunc.getCurMainChange();
  return current ? knifeLooks().indexOf(current) : 0;
};

/** The knives' progress through all looks: 0 with the first look, 1 with the last. */
export const getMainProgress = () => (knifeLooks().length > 1 ? currentLookIndex() / (knifeLooks().length - 1) : 0);

export class LookStrip {
  private scroll: ScrollView | null = null;
  private progressLine: Sprite | null = null;
  /** Surrounds the current look. */
  private ring: Node | null = null;
  /** Image of each look of the knives. The key is the level at which the knives get that look. */
  private readonly icons = new Map<number, Node>();
  /** Visible width of the row, up to the edge of the screen. Measured at once, as the page moves while it opens. */
  private readonly width: number;

  /** `list` gets the row of looks. `holder` contains `list` and the arrow to its left. */
  constructor(
    private readonly holder: Node,
    private readonly list: Node,
  ) {
    const { width, height } = GValue.Size_View;
    this.width = list.toLocal({ x: width, y: height / 2 }).x;

    const plateWidth = list.x - PLATE.x + this.width + PLATE_BEYOND_SCREEN;
    const plateLook = { ...PLATE, z: -1, anchorX: 0, width: plateWidth };
    const plate = propertyUI.addStretched(holder, 'main_plate', plateLook, 'plate', 'sliced');
    plate.getOrAdd(TouchBlocker); // taps on it must not close the page
  }

  init_listmain(): void {
    const { list, icons } = this;
    icons.clear();
    list.destroyChildren();

    const view = addNode(list, 'view', { anchorX: 0, width: this.width, height: list.height });
    this.scroll = view.getOrAdd(ScrollView);
    this.scroll.axis = 'x';
    const { content } = this.scroll;
    Object.assign(content, { anchorX: 0, width: LOOK_DISTANCE * knifeLooks().length, height: list.height });

    // a line from the first look to the last, filled up to the current one
    const lineLook = { x: FIRST_X, anchorX: 0, width: content.width - LOOK_DISTANCE };
    propertyUI.addStretched(content, 'main_line_white', lineLook);
    this.progressLine = propertyUI.addStretched(content, 'main_line_gray', lineLook, 'line', 'filled').get(Sprite);
    this.fillLine();

    const current = currentLookIndex();
    const xOfLook = (index: number) => FIRST_X + LOOK_DISTANCE * index;
    this.ring = propertyUI.add(content, 'main_ring', { x: xOfLook(current) });

    // with the edge ring, the knives have other images, which are in another atlas
    const atlasOfKnives = TData.hasEdgeKnife() ? propertyUI.atlas : GValue.Atlas_Game;
    knifeLooks().forEach(({ lv: level, imageId }, i) => {
      const look = addNode(content, `look_${level}`, { x: xOfLook(i) });
      const icon = addImage(look, `k${imageId}`, { name: 'icon' }, atlasOfKnives);
      if (i < current) icon.color = GREY;
      if (i > current) icon.opacity = FUTURE_OPACITY;
      icons.set(level, icon);

      const levelNode = addNode(look, 'lv', { y: LEVEL_Y });
      const levelNumber = addNumber(levelNode, Enum_Num.SubLv, { atlas: propertyUI.atlas, spacing: 0 });
      levelNumber.setString(`l${level}`); // "l" is the image "Lv"
    });

    this.setMainScrollPos();
    this.setListMainVisible();
  }

  private setListMainVisible(): void {
    const { holder } = this;
    if (!holder.active) {
      holder.opacity = 0;
      holder.run(act.fadeTo(5 * frameTime, 255));
    }
    holder.active = currentLookIndex() > 0;
  }

  private fillLine(): void {
    if (this.progressLine)
      this.progressLine.fill = { kind: 'horizontal', start: 0, range: getMainProgress(), centre: { x: 0, y: 0.5 } };
  }

  private setMainScrollPos(seconds = 0): void {
    const progress = getMainProgress();
    const x = LOOK_DISTANCE * knifeLooks().length * progress - 200 - 60 * progress;
    this.scroll?.scrollTo({ x, y: 0 }, seconds);
  }

  /** Runs a light from the old look to the new one, and then highlights the new look. */
  changeMain(from: ConfigPropertyArmsMainData, to: ConfigPropertyArmsMainData): void {
    if (!this.scroll) return;
    this.setListMainVisible();
    this.setMainScrollPos(frameTime);

    this.scroll.after(LIGHT_DELAY, () => {
      const oldIcon = this.icons.get(from.lv);
      const newIcon = this.icons.get(to.lv);
      if (!oldIcon || !newIcon) return;

      const distance = LOOK_DISTANCE * (knifeLooks().indexOf(to) - knifeLooks().indexOf(from));
      const lightLook = { anchorX: 0, width: 0.3 * distance, scaleX: 0.47, scaleY: 1.95 };
      const light = propertyUI.addStretched(oldIcon, 'main_shine_line', lightLook);
      const movement = (88 / 150) * LOOK_DISTANCE;
      light.run(
        act.scaleTo(3 * frameTime, 2.51, 1),
        act.together(act.scaleTo(2 * frameTime, 1.88, 1), act.moveBy(2 * frameTime, movement, 0)),
        () => this.highlightNewLook(oldIcon, newIcon),
        act.destroySelf,
      );
    });
  }

  private highlightNewLook(old: Node, next: Node): void {
    Object.assign(old, { opacity: 255, color: GREY });
    Object.assign(next, { opacity: 255, color: WHITE });
    const look = next.parent!;
    if (this.ring) this.ring.x = look.x;

    const copy = addNode(next, 'copy', { scale: 1.6 });
    copy.getOrAdd(Sprite).frame = next.get(Sprite)!.frame;
    copy.run(act.together(act.scaleTo(7 * frameTime, 2), act.fadeTo(7 * frameTime, 0)), act.destroySelf);

    look.child('lv')?.run(act.scaleTo(3 * frameTime, 1.8), act.scaleTo(5 * frameTime, 1));
    this.fillLine();
  }
}
