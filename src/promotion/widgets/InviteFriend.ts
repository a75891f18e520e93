/** A popup that proposes one game. Its upper part stays empty, so that the host can show the player's friends there. */
import { addLabel, addNode, setLook } from '../../common/widgets/parts';
import { Button, Component } from '../../engine';
import { host } from '../../platform/host/host';
import { getRandomElementFromArray } from '../core/lists';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, type RecommendItem } from '../QuilloData';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addHiddenOverlay, addLine, promoUI, scaleForDesign, TOUCH_SIZE, UI_STATE } from './ui';

interface Options extends WidgetOptions {
  cancelCallback?: unknown;
  cancelType?: number;
  /** Called with 1 when the popup shows, and with 0 when it closes or there is no game to propose. */
  uiStateCall?: (state: number) => void;
}

const CLOSE_BUTTON_DELAY_SECONDS = 3;
/**
 * Size of the `playerContent` node and also the size sent in the message from `show`, so the two
 * stay equal when this changes.
 */
const FRIENDS_SIZE = { width: 500, height: 160 };
const GREY = { r: 0xb7, g: 0xb7, b: 0xb7 };

export class Quillo_InviteFriendPlayGame extends Component {
  readonly noTouch = addHiddenOverlay(this.node, { isDark: true });
  readonly bg = addNode(this.node, 'Bg', { active: false });
  readonly panel = promoUI.addStretched(this.bg, 'panel', { width: 520, height: 270 }, 'panel', 'sliced');
  readonly players = addNode(this.bg, 'playerContent', { ...FRIENDS_SIZE, y: 39 });
  readonly line = addLine(this.bg, -44, -250, 250, 2, GREY);
  readonly acceptBtn = addNode(this.bg, 'acceptBtn', { width: 500, height: 80, y: -87 });
  /**
   * Starts inactive; `show` makes it active only after `CLOSE_BUTTON_DELAY_SECONDS`, counted from
   * the moment the game appears.
   */
  readonly closeBtn = addNode(this.bg, 'closeBtn', { width: 100, height: TOUCH_SIZE, y: -180, active: false });
  private options: Options = {};
  /**
   * Stays null until `show` has a game; `clickEnter` checks it before starting anything.
   */
  private gameData: RecommendItem | null = null;

  constructor() {
    super();
    promoUI.add(this.acceptBtn, 'accept', {}, 'label');
    this.acceptBtn.getOrAdd(Button).onClick(this.clickEnter, this);
    addLabel(this.closeBtn, 'label', 'Close', 36, { color: GREY });
    this.closeBtn.getOrAdd(Button).onClick(this.clickClose, this);
  }

  DIY(options: Options): void {
    this.options = options;
    // `show` later reads this scale back from the node and sends it on, so it has to be set before
    // a game shows.
    setLook(this.node, { scale: scaleForDesign(720) });
  }

  override start(): void {
    this.freshShow();
  }

  freshShow(): void {
    QuilloData.getQuilloInviteGameFilterDatas((games) => {
      // The games arrive in a callback, and the popup may have been destroyed by then.
      if (!this.isValid) return;
      const game = getRandomElementFromArray(games);
      if (game) this.show(game);
      else this.close();
    });
  }

  /**
   * Background and overlay are inactive until this runs, so nothing is visible while the games are
   * being fetched.
   */
  private show(game: RecommendItem): void {
    this.gameData = game;
    // Written into the game object itself, which `clickEnter` later hands to `startOtherGame`.
    game.locationIndex = BI_PAGE_TYPE.INVITE_FRIEND_PLAYGAME;
    this.bg.active = true;
    this.noTouch.active = true;
    this.after(CLOSE_BUTTON_DELAY_SECONDS, () => {
      this.closeBtn.active = true;
    });

    // Width and height are sent unscaled, with the scale beside them: at a scale of 1.5, the area
    // of 500 by 160 covers 750 by 240.
    this.postMessageToWechatSubContext({
      message: 'showQuilloInviteContent',
      gameName: game.title,
      scaleNum: this.node.scaleX,
      playerContentWidth: FRIENDS_SIZE.width,
      playerContentHeight: FRIENDS_SIZE.height,
    });

    QuilloData.sendExposureLog(game, BI_PAGE_TYPE.INVITE_FRIEND_PLAYGAME);
    this.options.uiStateCall?.(UI_STATE.Open);
  }

  private postMessageToWechatSubContext(message: object): void {
    // Without a `wx` host or an open data context, the message is silently dropped and the popup
    // works on.
    host('wx')?.getOpenDataContext?.()?.postMessage(message);
  }

  clickEnter(): void {
    const { cancelCallback, cancelType } = this.options;
    const widget = { QuilloUiId: QUILLO_UI_ID.Quillo_FriendInviteGame };
    // Must come before `clickClose`, which destroys the node. The popup closes whether or not the
    // game opens.
    if (this.gameData) QuilloData.startOtherGame(this.gameData, null, cancelCallback, cancelType, widget);
    this.clickClose();
  }

  clickClose(): void {
    this.postMessageToWechatSubContext({ message: 'closeQuilloOpen' });
    this.close();
  }

  /**
   * Called directly when there is no game: nothing was announced to the sub context then, so no
   * `closeQuilloOpen` is needed.
   */
  private close(): void {
    this.node.destroy();
    this.options.uiStateCall?.(UI_STATE.Closed);
  }
}

export const QuilloCreateInviteFriendPlayGame = makeFactory({
  name: 'QuilloCreateInviteFriendPlayGame',
  prefab: 'Quillo_InviteFriendPlayGame',
  type: Quillo_InviteFriendPlayGame,
  look: { width: 500, height: 250 },
});
