/** Shows one game at a time as a small image. Frame and name (the slogan or title) can be hidden. */
import { addLabel, addNode, setLook } from '../../common/widgets/parts';
import { type Action, act, Button, ClipPlayer, type Color, Component, Mask, Sprite, type Timer } from '../../engine';
import { playIconAnimation, showImage } from '../pictures';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, type RecommendItem } from '../QuilloData';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { BLACK, promoUI, usableCancelType } from './ui';

export interface MainOptions extends WidgetOptions {
  /** Position of the middle of the upper edge. */
  position?: { x: number; y: number };
  size?: { width: number; height: number };
  bgColor?: Color;
  /** A text like "#ff8b3d". */
  nameColor?: string;
  /** Movement that replaces the swaying. */
  action?: Action;
  /** If true, the widget doesn't move. */
  actionClose?: boolean;
  /** How many times a second an animated icon plays its animation. */
  iconAnimSpeed?: number;
  cancelType?: number | undefined;
  /** If true, the widget shows the game with index `mainIconIndex` until `MultipleMain` changes the game. */
  isCreateMultipleMain?: boolean;
  mainIconIndex?: number;
}

const SIZE = { width: 104, height: 130 };
/** Wider names are scaled down to this width. */
const MAX_NAME_WIDTH = 84;
const STAY_SECONDS = 5;
const SWAY = { seconds: 2, degrees: 10 };
const ANIM_SPEED = 0.2;

function parseColor(text = ''): Color {
  const digits = /^#([\da-f]{6})$/i.exec(text)?.[1];
  if (!digits) return BLACK;
  const [r, g, b] = [0, 2, 4].map((start) => Number.parseInt(digits.slice(start, start + 2), 16));
  return { r: r!, g: g!, b: b! };
}

export class QuilloUI_Main extends Component {
  readonly btn = addNode(this.node, 'btn', { ...SIZE, y: -64.7, active: false });
  readonly bg = promoUI.addStretched(this.btn, 'frame', SIZE, 'bg', 'sliced');
  readonly mask = promoUI.addStretched(this.btn, 'shape', { y: 11.6 }, 'mask');
  readonly plate = promoUI.addStretched(this.mask, 'plate', { width: 96, height: 96 });
  readonly icon = addNode(this.mask, 'icon', { width: 96, height: 96 });
  readonly nameLabel = addLabel(this.btn, 'nameLabel', '', 16, { y: -51.9 });
  private options: MainOptions = {};
  private cancelType: number | undefined;
  private updateIndex = 0;
  private curData: RecommendItem | null = null;
  private readonly loggedGames = new Set<string>();
  private changeTimer: Timer | null = null;

  constructor() {
    super();
    const button = this.btn.getOrAdd(Button);
    button.pressedScale = 1.05;
    button.onClick(this.onJumpBtnClick, this);
    Object.assign(this.mask.getOrAdd(Mask), { kind: 'picture', alphaThreshold: 0.1 });
    this.icon.getOrAdd(Sprite).sizeMode = 'fixed';
    this.nameLabel.lineHeight = 30;
  }

  /** Called once, with the options for the new widget. */
  DIY(options: MainOptions): void {
    const { position, size, bgColor, action, actionClose, cancelType } = options;
    this.options = options;
    if (position) Object.assign(this.node, position);
    if (bgColor) this.bg.color = bgColor;
    this.initAction(action, actionClose); // the widget sways, unless the options say otherwise

    if (size?.width && size.height) {
      this.node.scaleX = size.width / SIZE.width;
      this.node.scaleY = size.height / SIZE.height;
    }

    this.cancelType = usableCancelType(cancelType);
  }

  initAction(action?: Action, actionClose = false): void {
    if (actionClose) return;
    const { seconds, degrees } = SWAY;
    const sway = () => act.sequence(act.rotateTo(seconds, -degrees), act.rotateTo(seconds, degrees));
    this.node.run(action ?? act.forever(sway()));
  }

  override start(): void {
    if (this.options.isCreateMultipleMain) {
      this.hideLabelAndScale();
      this.updateMultipleMain(this.options.mainIconIndex ?? 0);
    } else this.freshShow();
  }

  freshShow(): void {
    this.hideLabelAndScale();
    this.switchIcon();
    if (QuilloData.mainRecDatas.length > 1) this.restartChangeTimer();
  }

  private restartChangeTimer(): void {
    this.changeTimer?.stop();
    this.changeTimer = this.every(STAY_SECONDS, () => this.switchIcon());
  }

  switchIcon(): void {
    const games = QuilloData.mainRecDatas;
    this.loadIcon(games[this.updateIndex]);
    this.updateIndex = this.updateIndex + 1 < games.length ? this.updateIndex + 1 : 0;
  }

  updateMultipleMain(index: number): void {
    this.loadIcon(QuilloData.mainRecDatas[index]);
  }

  hideLabelAndScale(): void {
    if (!QuilloData.getMainNameHide()) return;
    this.nameLabel.node.active = this.bg.active = false;
    setLook(this.node, { scale: QuilloData.getMainNameHideScale() });
  }

  /** Shows a game. The last image stays until the new one has loaded. */
  loadIcon(item: RecommendItem | undefined): void {
    if (!item) return;
    const { icon, nameLabel, loggedGames } = this;
    const { iconAnimSpeed, nameColor } = this.options;

    this.btn.active = true;
    icon.get(ClipPlayer)?.stop();
    this.curData = item;
    const isStillShown = () => this.curData === item;
    const isAnimated = Number(item.dynamicType) === 1;
    if (isAnimated && item.dynamicIcon)
      playIconAnimation(icon, `anim_icon${item.appid}`, item.dynamicIcon, iconAnimSpeed || ANIM_SPEED, isStillShown);
    else showImage(icon, item.iconImg, isStillShown);

    nameLabel.text = [{ text: item.slogan || item.title || '', bold: true, color: parseColor(nameColor) }];
    setLook(nameLabel.node, { scale: Math.min(1, MAX_NAME_WIDTH / nameLabel.node.width) });

    if (loggedGames.has(item.appid)) return;
    loggedGames.add(item.appid);
    QuilloData.sendExposureLog(item, BI_PAGE_TYPE.MAIN);
  }

  /** Opens the game, and then shows the next one; widgets made by `MultipleMain` keep theirs. */
  onJumpBtnClick(): void {
    const { curData } = this;
    if (!curData) return;
    curData.locationIndex = BI_PAGE_TYPE.MAIN;
    const widget = { QuilloUiId: QUILLO_UI_ID.Quillo_MainPush };
    QuilloData.startOtherGame(curData, null, null, this.cancelType, widget);

    if (this.options.isCreateMultipleMain) return;
    this.restartChangeTimer();
    this.switchIcon();
  }
}

export const QuilloCreateMain = makeFactory({
  name: 'QuilloCreateMain',
  prefab: 'QuilloUI_Main',
  type: QuilloUI_Main,
  look: { ...SIZE, anchorY: 1 },
  addBeforeDIY: true,
});
