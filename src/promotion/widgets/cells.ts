/** One promoted game to tap: as an icon with its name below, as a large one with the name on it, or as a row of a list.
 *  A cell is named after its game's app id; by that its list finds the game again. */
import { error, log } from '../../common/log';
import { addLabel, group } from '../../common/widgets/parts';
import { Button, type Color, Component, type Label, Layout, type Node, Sprite, Stroke } from '../../engine';
import { playSheet, showPicture } from '../pictures';
import { BI_PAGE_TYPE, QuilloData, type RecommendItem } from '../QuilloData';
import { BLACK, defineWidget, promoUI } from './ui';

export interface CellOptions {
  quilloData?: RecommendItem;
  /** One of `BI_PAGE_TYPE`. */
  locationIndex?: number;
  /** One of `QUILLO_UI_ID`: the widget that holds the cell. */
  quilloUiId?: number;
  /** Of moving icons, as a share of 16 pictures a second. */
  iconAnimSpeed?: number;
  position?: { x: number; y: number };
  /** Of the icon. */
  size?: { width: number; height: number };
  nameClose?: boolean;
  nameBgHide?: boolean;
  nameColor?: Color;
  labelOutlineWidth?: number;
  layoutPadding?: { top?: number; bottom?: number; spacingY?: number };
  /** What opens when the player refuses the jump. */
  cancelType?: number | undefined;
  cancelCallback?: unknown;
  /** 2: the last game first. */
  dataOrder?: number;
}

const ANIM_SPEED = 0.6;
const OUTLINE = 0.3;
/** A longer name begins at the left, so that its beginning is read. */
const LONG_NAME = 6;
/** The plate behind an icon is so much larger on each side: a square picture lies within its round corners. */
const PLATE = 5;
const WHITE: Color = { r: 255, g: 255, b: 255 };

export abstract class Cell extends Component {
  /** The picture; its plate lies below it. */
  icon!: Node;
  plate!: Node;
  nameLabel!: Label;
  mark!: Node;
  protected options: CellOptions = {};
  protected abstract readonly failure: string;

  DIY(options: CellOptions): void {
    // the same record goes from cell to cell
    this.options = { ...options };
    if (options.position) Object.assign(this.node, options.position);
  }

  override start(): void {
    this.fit(this.options);
    this.initShow();
  }

  /** Applies the options. */
  protected abstract fit(options: CellOptions): void;
  protected abstract showName(title: string, item: RecommendItem): void;

  initShow(): void {
    const { quilloData: item, iconAnimSpeed } = this.options;
    if (!item) {
      error(this.failure, item);
      return;
    }
    if (Number(item.dynamicType) === 1 && item.dynamicIcon)
      playSheet(this.icon, `anim_icon${item.appid}`, item.dynamicIcon, iconAnimSpeed || ANIM_SPEED);
    else showPicture(this.icon, item.iconImg);
    this.showName(item.title ?? '', item);
  }

  protected resize(width: number, height: number): void {
    Object.assign(this.icon, { width, height });
    Object.assign(this.plate, { width: width + 2 * PLATE, height: height + 2 * PLATE });
  }

  get location(): number {
    return this.options.locationIndex || BI_PAGE_TYPE.CUSTOM_COMPONENT;
  }

  touchIconClick(): void {
    const { quilloData: item, cancelCallback, cancelType, quilloUiId } = this.options;
    if (!item) return;
    item.locationIndex = this.location;
    log('touchIconClick', item);
    const widget = quilloUiId === undefined ? {} : { QuilloUiId: quilloUiId };
    QuilloData.startOtherGame(item, null, cancelCallback, this.keepsCancelType ? cancelType : undefined, widget);
  }
  protected readonly keepsCancelType: boolean = false;

  /** For who places cells by itself. */
  sendExposureLog(): void {
    QuilloData.sendExposureLog(this.options.quilloData, this.location);
  }
}

const isHot = ({ hotred }: RecommendItem): boolean => Number(hotred) === 1;

export class Quillo_Icon extends Cell {
  protected readonly failure = 'Quillo_Icon数据错误';
  protected override readonly keepsCancelType = true;

  protected fit({ size, nameClose, nameColor, labelOutlineWidth, layoutPadding, quilloData }: CellOptions): void {
    const { node, nameLabel, mark } = this;
    const layout = node.get(Layout)!;
    if (size) {
      const { width, height } = size;
      const k = Math.min(width, height) / 130;
      node.width = width;
      this.resize(width, height);
      Object.assign(this.icon.parent!, size);
      Object.assign(mark, { width: 30 * k, height: 30 * k, x: width / 2 - 5, y: height / 2 - 10 });
      Object.assign(nameLabel.node, { width: 150 * k, height: 32 * k });
      nameLabel.fontSize = Math.floor(24 * k);
      nameLabel.lineHeight = Math.floor(26 * k);
    }
    nameLabel.node.active = !nameClose;
    if (nameColor) nameLabel.node.color = nameColor;
    nameLabel.outline = { width: labelOutlineWidth || OUTLINE, color: nameColor ?? WHITE };
    if (layoutPadding) {
      const { top = 0, bottom = 0, spacingY = 10 } = layoutPadding;
      Object.assign(layout.padding, { top, bottom });
      layout.gap.y = spacingY;
    }
    mark.active = !!quilloData && isHot(quilloData);
  }

  protected showName(title: string): void {
    this.nameLabel.text = title;
    this.nameLabel.align = title.length > LONG_NAME ? 'left' : 'center';
  }

  override touchIconClick(): void {
    this.mark.active = false;
    super.touchIconClick();
  }
}

export class Quillo_FullScreenIcon extends Cell {
  protected readonly failure = 'Quillo_Icon数据错误';

  protected fit({ size, nameClose, nameBgHide, nameColor, quilloData }: CellOptions): void {
    const { node, nameLabel } = this;
    const strip = nameLabel.node.parent!;
    if (size) {
      const k = Math.min(size.width, size.height) / 200;
      Object.assign(node, size);
      this.resize(size.width, size.height);
      Object.assign(strip, { width: size.width, y: 23 - size.height / 2 });
      Object.assign(nameLabel.node, { width: 200 * k, height: 32 * k });
      nameLabel.fontSize = Math.floor(24 * k);
      nameLabel.lineHeight = Math.floor(46 * k);
    }
    nameLabel.node.active = !nameClose;
    strip.active = !nameBgHide;
    if (nameColor) nameLabel.node.color = nameColor;
    this.mark.active = !!quilloData && isHot(quilloData);
  }

  protected showName(title: string): void {
    this.nameLabel.text = [{ text: title, bold: true }];
  }
}

export class Quillo_StripIcon extends Cell {
  protected readonly failure = 'Quillo_StripIcon数据错误';

  protected fit(): void {}

  /** Any mark at all shows here, the text "0" too. */
  protected showName(title: string, { hotred }: RecommendItem): void {
    this.nameLabel.text = title;
    this.mark.active = !!hotred;
  }
}

// --- Their prefabs

/** Takes the touch; holds plate and picture. */
function addIcon(cell: Cell, parent: Node, size: number, taker: Node): void {
  cell.plate = promoUI.stretch(parent, 'plate', { width: size + 2 * PLATE, height: size + 2 * PLATE }, 'plate');
  cell.icon = group(parent, 'icon', { width: size, height: size });
  cell.icon.getOrAdd(Sprite).sizeMode = 'fixed';
  taker.getOrAdd(Button).onClick(cell.touchIconClick, cell);
}

function addName(parent: Node, size: number, width: number, height: number): Label {
  const label = addLabel(parent, 'name', '', size, { color: WHITE });
  label.overflow = 'cut';
  Object.assign(label.node, { width, height });
  return label;
}

function buildIcon(root: Node): void {
  Object.assign(root, { width: 130, height: 172 });
  const cell = root.getOrAdd(Quillo_Icon);
  const layout = root.getOrAdd(Layout);
  layout.kind = 'column';
  layout.gap = { x: 0, y: 10 };
  const holder = group(root, 'holder', { width: 130, height: 130 });
  addIcon(cell, holder, 130, holder);
  cell.mark = promoUI.stretch(holder, 'dot', { x: 60, y: 55 });
  cell.nameLabel = addName(root, 24, 150, 32);
  cell.nameLabel.lineHeight = 24;
}

function buildFullScreenIcon(root: Node): void {
  Object.assign(root, { width: 200, height: 200 });
  const cell = root.getOrAdd(Quillo_FullScreenIcon);
  addIcon(cell, root, 200, root);
  const strip = promoUI.stretch(root, 'strip', { width: 200, height: 46, y: -77 });
  cell.nameLabel = addName(strip, 24, 200, 32);
  cell.nameLabel.lineHeight = 46;
  cell.mark = promoUI.add(root, 'hot', { x: 67, y: 92 });
}

function buildStripIcon(root: Node): void {
  Object.assign(root, { width: 640, height: 100 });
  const cell = root.getOrAdd(Quillo_StripIcon);
  const holder = group(root, 'holder', { x: -262 });
  addIcon(cell, holder, 88, root);
  // the corners round the picture itself
  Object.assign(cell.plate, { width: 88, height: 88 });
  promoUI.add(holder, 'corners');
  cell.nameLabel = addName(root, 26, 380, 34);
  Object.assign(cell.nameLabel.node, { anchorX: 0, x: -177, color: BLACK });
  cell.nameLabel.align = 'left';
  cell.mark = promoUI.add(root, 'flame', { x: 229 });
  const line = group(root, 'line', { y: -50 }).getOrAdd(Stroke);
  Object.assign(line, {
    width: 1,
    color: { r: 229, g: 223, b: 223 },
    points: [
      { x: -177, y: 0 },
      { x: 320, y: 0 },
    ],
  });
}

defineWidget('Quillo_Icon', buildIcon);
defineWidget('Quillo_FullScreenIcon', buildFullScreenIcon);
defineWidget('Quillo_StripIcon', buildStripIcon);
