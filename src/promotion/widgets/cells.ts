/** Cells show one game each, as a small icon, a large icon, or a row of a list. A tap starts a jump to the game. The
 *  node of a cell has the game's app id as its name, by which a `GameList` finds the game. */
import { error, log } from '../../common/log';
import { addLabel, addNode, type NodeLook, setLook } from '../../common/widgets/parts';
import { Button, type Color, Component, type Label, Layout, type Node, Sprite } from '../../engine';
import { playIconAnimation, showImage } from '../pictures';
import { BI_PAGE_TYPE, QuilloData, type RecommendItem } from '../QuilloData';
import { addLine, BLACK, defineWidget, promoUI } from './ui';

export interface CellOptions {
  quilloData?: RecommendItem;
  /** One of `BI_PAGE_TYPE`. */
  locationIndex?: number;
  /** One of `QUILLO_UI_ID`: the widget that holds the cell. */
  quilloUiId?: number;
  /** How many times a second an animated icon plays its animation. */
  iconAnimSpeed?: number;
  position?: { x: number; y: number };
  /** Size of the icon; a `Quillo_StripIcon` ignores it. */
  size?: { width: number; height: number };
  nameClose?: boolean;
  nameBgHide?: boolean;
  nameColor?: Color;
  labelOutlineWidth?: number;
  layoutPadding?: { top?: number; bottom?: number; spacingY?: number };
  /** Only for a `Quillo_Icon`: index in `_cancelCallback` of what opens if WeChat refuses the jump. */
  cancelType?: number | undefined;
  cancelCallback?: unknown;
  /** 2: `QuilloCreateIcons` reverses the order of the games. */
  dataOrder?: number;
}

const ICON_SIZE = 130;
const LARGE_ICON_SIZE = 200;
const ANIM_SPEED = 0.6;
const OUTLINE_WIDTH = 0.3;
const STRIP_HEIGHT = 46;
/** In a `Quillo_Icon`, names with more characters than this are left-aligned. */
const MAX_CENTERED_LENGTH = 6;
/** Except in a `Quillo_StripIcon`, the plate behind an icon is larger by this on each side. */
const PLATE_MARGIN = 5;
const WHITE: Color = { r: 255, g: 255, b: 255 };

function addIcon(parent: Node, size: number): Node {
  const icon = addNode(parent, 'icon', { width: size, height: size });
  icon.getOrAdd(Sprite).sizeMode = 'fixed';
  return icon;
}
const addPlate = (parent: Node, size: number): Node =>
  promoUI.addStretched(parent, 'plate', { width: size, height: size }, 'plate');

function addName(parent: Node, size: number, lineHeight: number, look: NodeLook): Label {
  const label = addLabel(parent, 'name', '', size, { color: WHITE });
  Object.assign(label, { overflow: 'cut', lineHeight });
  setLook(label.node, look);
  return label;
}

export abstract class Cell extends Component {
  /** Shows the game's image, in front of `plate`. */
  abstract readonly icon: Node;
  abstract readonly plate: Node;
  abstract readonly nameLabel: Label;
  abstract readonly hotMark: Node;
  protected options: CellOptions = {};
  protected abstract readonly missingDataMessage: string;

  DIY(options: CellOptions): void {
    // a copy, because the caller changes this object for the next cell
    this.options = { ...options };
    if (options.position) Object.assign(this.node, options.position);
  }

  override start(): void {
    this.applyOptions(this.options);
    this.initShow();
  }

  protected abstract applyOptions(options: CellOptions): void;
  protected abstract showName(title: string): void;

  initShow(): void {
    const { quilloData: item, iconAnimSpeed } = this.options;
    if (!item) {
      error(this.missingDataMessage, item);
      return;
    }

    const isAnimated = Number(item.dynamicType) === 1;
    if (isAnimated && item.dynamicIcon)
      playIconAnimation(this.icon, `anim_icon${item.appid}`, item.dynamicIcon, iconAnimSpeed || ANIM_SPEED);
    else showImage(this.icon, item.iconImg);
    this.showName(item.title ?? '');
  }

  protected resize(width: number, height: number): void {
    Object.assign(this.icon, { width, height });
    Object.assign(this.plate, { width: width + 2 * PLATE_MARGIN, height: height + 2 * PLATE_MARGIN });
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
    const usedCancelType = this.usesCancelType ? cancelType : undefined;
    QuilloData.startOtherGame(item, null, cancelCallback, usedCancelType, widget);
  }
  protected readonly usesCancelType: boolean = false;

  /** Logs that the player has seen the game. A `GameList` does that itself. */
  sendExposureLog(): void {
    QuilloData.sendExposureLog(this.options.quilloData, this.location);
  }
}

const isHot = ({ hotred }: RecommendItem): boolean => Number(hotred) === 1;

export class Quillo_Icon extends Cell {
  readonly holder = addNode(this.node, 'holder', { width: ICON_SIZE, height: ICON_SIZE });
  readonly plate = addPlate(this.holder, ICON_SIZE + 2 * PLATE_MARGIN);
  readonly icon = addIcon(this.holder, ICON_SIZE);
  readonly hotMark = promoUI.addStretched(this.holder, 'dot', { x: 60, y: 55 });
  readonly nameLabel = addName(this.node, 24, 24, { width: 150, height: 32 });
  protected readonly missingDataMessage = 'Quillo_Icon数据错误';
  protected override readonly usesCancelType = true;

  constructor() {
    super();
    Object.assign(this.node.getOrAdd(Layout), { kind: 'column', gap: { x: 0, y: 10 } });
    this.holder.getOrAdd(Button).onClick(this.touchIconClick, this);
  }

  protected applyOptions({
    size,
    nameClose,
    nameColor,
    labelOutlineWidth,
    layoutPadding,
    quilloData,
  }: CellOptions): void {
    const { node, nameLabel, hotMark } = this;
    const layout = node.get(Layout)!;

    if (size) {
      const { width, height } = size;
      const scale = Math.min(width, height) / ICON_SIZE;
      node.width = width;
      this.resize(width, height);
      Object.assign(this.holder, size);
      Object.assign(hotMark, { width: 30 * scale, height: 30 * scale, x: width / 2 - 5, y: height / 2 - 10 });
      Object.assign(nameLabel.node, { width: 150 * scale, height: 32 * scale });
      nameLabel.fontSize = Math.floor(24 * scale);
      nameLabel.lineHeight = Math.floor(26 * scale);
    }

    nameLabel.node.active = !nameClose;
    if (nameColor) nameLabel.node.color = nameColor;
    nameLabel.outline = { width: labelOutlineWidth || OUTLINE_WIDTH, color: nameColor ?? WHITE };

    if (layoutPadding) {
      const { top = 0, bottom = 0, spacingY = 10 } = layoutPadding;
      Object.assign(layout.padding, { top, bottom });
      layout.gap.y = spacingY;
    }

    hotMark.active = !!quilloData && isHot(quilloData);
  }

  protected showName(title: string): void {
    this.nameLabel.text = title;
    this.nameLabel.align = title.length > MAX_CENTERED_LENGTH ? 'left' : 'center';
  }

  override touchIconClick(): void {
    this.hotMark.active = false;
    super.touchIconClick();
  }
}

export class Quillo_FullScreenIcon extends Cell {
  readonly plate = addPlate(this.node, LARGE_ICON_SIZE + 2 * PLATE_MARGIN);
  readonly icon = addIcon(this.node, LARGE_ICON_SIZE);
  readonly strip = promoUI.addStretched(this.node, 'strip', { width: 200, height: STRIP_HEIGHT, y: -77 });
  readonly nameLabel = addName(this.strip, 24, 46, { width: 200, height: 32 });
  readonly hotMark = promoUI.add(this.node, 'hot', { x: 67, y: 92 });
  protected readonly missingDataMessage = 'Quillo_Icon数据错误';

  constructor() {
    super();
    this.node.getOrAdd(Button).onClick(this.touchIconClick, this);
  }

  protected applyOptions({ size, nameClose, nameBgHide, nameColor, quilloData }: CellOptions): void {
    const { node, nameLabel, strip } = this;
    if (size) {
      const scale = Math.min(size.width, size.height) / LARGE_ICON_SIZE;
      Object.assign(node, size);
      this.resize(size.width, size.height);
      Object.assign(strip, { width: size.width, y: (STRIP_HEIGHT - size.height) / 2 });
      Object.assign(nameLabel.node, { width: 200 * scale, height: 32 * scale });
      nameLabel.fontSize = Math.floor(24 * scale);
      nameLabel.lineHeight = Math.floor(46 * scale);
    }

    nameLabel.node.active = !nameClose;
    strip.active = !nameBgHide;
    if (nameColor) nameLabel.node.color = nameColor;
    this.hotMark.active = !!quilloData && isHot(quilloData);
  }

  protected showName(title: string): void {
    this.nameLabel.text = [{ text: title, bold: true }];
  }
}

export class Quillo_StripIcon extends Cell {
  readonly holder = addNode(this.node, 'holder', { x: -262 });
  /** As large as the icon, because the image `corners` covers the corners of both. */
  readonly plate = addPlate(this.holder, 88);
  readonly icon = addIcon(this.holder, 88);
  readonly corners = promoUI.add(this.holder, 'corners');
  readonly nameLabel = addName(this.node, 26, 0, { width: 380, height: 34, anchorX: 0, x: -177, color: BLACK });
  readonly hotMark = promoUI.add(this.node, 'flame', { x: 229 });
  readonly line = addLine(this.node, -50, -177, 320, 1, { r: 229, g: 223, b: 223 });
  protected readonly missingDataMessage = 'Quillo_StripIcon数据错误';

  constructor() {
    super();
    this.nameLabel.align = 'left';
    this.node.getOrAdd(Button).onClick(this.touchIconClick, this);
  }

  /** Unlike in other cells, the mark also shows for some values of `hotred` besides 1, such as the text "0". */
  protected applyOptions({ quilloData }: CellOptions): void {
    this.hotMark.active = !!quilloData?.hotred;
  }

  protected showName(title: string): void {
    this.nameLabel.text = title;
  }
}

defineWidget('Quillo_Icon', Quillo_Icon, { width: 130, height: 172 });
defineWidget('Quillo_FullScreenIcon', Quillo_FullScreenIcon, { width: 200, height: 200 });
defineWidget('Quillo_StripIcon', Quillo_StripIcon, { width: 640, height: 100 });
