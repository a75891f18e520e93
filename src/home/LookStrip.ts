/** The row of looks that the knives have had, have and will have, on the page of the main weapon. */
import { Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { addImage, addNode, addNumber } from '../common/widgets/parts';
import type { ConfigPropertyArmsMainData } from '../config/records/upgrades';
import { act, type Node, ScrollView, Sprite } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { propertyUI } from './pictures';

/** From look to look, and from the row's left end to the first. */
const STEP = 150;
const FIRST = 50;
/** How far above a look its level stands. */
const LEVEL_UP = 40;
/** Opacity of the looks to come. */
const LATER = 150;
const GREY = { r: 120, g: 120, b: 120 };
const WHITE = { r: 255, g: 255, b: 255 };
/** Seconds that the row gets to scroll before the new look is shown. */
const SCROLL = 0.3;

const looks = () => GValue.List_Main_Change;
/** Place of the current look among all. */
const currentIndex = () => {
  const current = GFunc.getCurMainChange();
  return current ? looks().indexOf(current) : 0;
};

/** 0 at the first look, 1 at the last. */
export const getMainProgress = () => (looks().length > 1 ? currentIndex() / (looks().length - 1) : 0);

export class LookStrip {
  private scroll: ScrollView | null = null;
  private line: Sprite | null = null;
  /** By the level from which the knives look so. */
  private readonly icons = new Map<number, Node>();
  private readonly labels = new Map<number, Node>();
  /** Up to the right edge of the screen; measured at once, since the page moves while it opens. */
  private readonly width: number;

  /** `list` is the row's place, anchored at its left end; `holder` also has the arrow. */
  constructor(
    private readonly holder: Node,
    private readonly list: Node,
  ) {
    const { width, height } = GValue.Size_View;
    this.width = list.toLocal({ x: width, y: height / 2 }).x;
  }

  init_listmain(): void {
    const { list, icons, labels } = this;
    icons.clear();
    labels.clear();
    list.destroyChildren();
    const view = addNode(list, 'view', { anchorX: 0, width: this.width, height: list.height });
    this.scroll = view.getOrAdd(ScrollView);
    this.scroll.axis = 'x';
    const { content } = this.scroll;
    Object.assign(content, { anchorX: 0, width: STEP * looks().length, height: list.height });

    const way = { x: FIRST, anchorX: 0, width: content.width - STEP };
    propertyUI.stretch(content, 'main_line_white', way);
    this.line = propertyUI.stretch(content, 'main_line_gray', way, 'line', 'filled').get(Sprite);
    this.fillLine();

    const atlas = TData.hasEdgeKnife() ? propertyUI.atlas : GValue.Atlas_Game;
    const current = currentIndex();
    looks().forEach(({ lv, imageId }, i) => {
      const place = addNode(content, `look_${lv}`, { x: FIRST + STEP * i });
      const icon = addImage(place, `k${imageId}`, { name: 'icon' }, atlas);
      if (i < current) icon.color = GREY;
      if (i > current) icon.opacity = LATER;
      const label = addNode(place, 'lv', { y: LEVEL_UP });
      addNumber(label, Enum_Num.SubLv, 0, propertyUI.atlas).setString(`l${lv}`);
      icons.set(lv, icon);
      labels.set(lv, label);
    });
    this.setMainScrollPos(0);
    this.setListMainVisible();
  }

  /** The row shows from the second look on. */
  private setListMainVisible(): void {
    const { holder } = this;
    if (!holder.active) {
      holder.opacity = 0;
      holder.run(act.fadeTo(5 * frameTime, 255));
    }
    holder.active = currentIndex() > 0;
  }

  private fillLine(): void {
    if (this.line)
      this.line.fill = { kind: 'horizontal', start: 0, range: getMainProgress(), centre: { x: 0, y: 0.5 } };
  }

  private setMainScrollPos(seconds: number): void {
    const progress = getMainProgress();
    const x = STEP * looks().length * progress - 200 - 60 * progress;
    this.scroll?.scrollTo({ x, y: 0 }, seconds);
  }

  /** The light runs from the old look to the new one. */
  changeMain(from: ConfigPropertyArmsMainData, to: ConfigPropertyArmsMainData): void {
    if (!this.scroll) return;
    this.setListMainVisible();
    this.setMainScrollPos(frameTime);
    this.scroll.after(SCROLL, () => {
      const [old, next] = [this.icons.get(from.lv), this.icons.get(to.lv)];
      if (!old || !next) return;
      const way = STEP * (looks().indexOf(to) - looks().indexOf(from));
      const light = { anchorX: 0, width: 0.3 * way, scaleX: 0.47, scaleY: 1.95 };
      propertyUI
        .stretch(old, 'main_shine_line', light)
        .run(
          act.scaleTo(3 * frameTime, 2.51, 1),
          act.together(act.scaleTo(2 * frameTime, 1.88, 1), act.moveBy(2 * frameTime, 88, 0)),
          () => this.reveal(old, next, to.lv),
          act.destroySelf,
        );
    });
  }

  private reveal(old: Node, next: Node, level: number): void {
    Object.assign(old, { opacity: 255, color: GREY });
    Object.assign(next, { opacity: 255, color: WHITE });
    const copy = addNode(next, 'copy', { scale: 1.6 });
    copy.getOrAdd(Sprite).frame = next.get(Sprite)!.frame;
    copy.run(act.together(act.scaleTo(7 * frameTime, 2), act.fadeTo(7 * frameTime, 0)), act.destroySelf);
    this.labels.get(level)?.run(act.scaleTo(3 * frameTime, 1.8), act.scaleTo(5 * frameTime, 1));
    this.fillLine();
  }
}
