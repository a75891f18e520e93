/** A popup with games, which can open when the player comes back to the game after some time. */
import { addNode } from '../../common/widgets/parts';
import { Component, engine } from '../../engine';
import { host } from '../../platform/host/host';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from '../QuilloData';
import { GameList } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addHiddenOverlay, addList, addSmallButton, fadeInOverlay, promoUI } from './ui';

interface Options extends WidgetOptions {
  /**
   * Called after every close, so it may run many times, since the popup is only hidden and can
   * open again.
   */
  closeEvent?: () => void;
}

/** If the player was away for at most this many milliseconds, the popup doesn't open. */
const AWAY_MS = 8000;

export class QuilloUI_Offline extends Component {
  readonly shadow = addHiddenOverlay(this.node);
  readonly bg = addNode(this.node, 'bg', { active: false });
  readonly panel = promoUI.addStretched(this.bg, 'panel', { width: 580, height: 330 }, 'panel', 'sliced');
  readonly scr = addList(this.bg, 'row', { width: 520, height: 220, y: -45, padding: { left: 25 }, gap: { x: 40 } });
  readonly title = promoUI.add(this.bg, 'txt_guess_like_h', { y: 99 }, 'title');
  readonly cross = addSmallButton(this.bg, 'cross', { x: 255, y: 123 }, this.closeWithAnim, this);
  private closeEvent: (() => void) | undefined;
  /**
   * Set in `start` before the host callbacks are registered, so it exists by the time one of them
   * calls `openWithAnim`.
   */
  private list!: GameList;
  /** Phone time at which the player left the game; null while the player is here. */
  private offTime: number | null = null;

  constructor() {
    super();
    Object.assign(this.scr, { inertia: false, bounceSeconds: 0 });
  }

  DIY({ closeEvent }: Options): void {
    this.closeEvent = closeEvent;
  }

  override start(): void {
    this.list = new GameList(this.scr, { location: BI_PAGE_TYPE.OFFLINE });
    this.freshShow();

    const wx = host('wx');
    wx?.onHide?.(() => {
      this.offTime = engine.clock.now();
    });
    wx?.onShow?.(() => {
      // Without an earlier hide, the time away counts as 0. Leaving at 10000 and returning at
      // 18000 gives 8000, which keeps the popup closed; returning at 18001 opens it.
      const timeAway = this.offTime === null ? 0 : engine.clock.now() - this.offTime;
      // Cleared so that a second show event without a hide in between can't count the same absence
      // again.
      this.offTime = null;
      if (timeAway > AWAY_MS) this.openWithAnim();
    });
  }

  freshShow(): void {
    QuilloCreateIcons(BI_PAGE_TYPE.OFFLINE, { quilloUiId: QUILLO_UI_ID.Quillo_OffLine }, (cells) => {
      // The cells arrive through a callback, by which time the popup may have been destroyed.
      if (this.isValid) for (const cell of cells) this.scr.content.add(cell);
    });
  }

  openWithAnim(): void {
    // The host callbacks can outlive the popup, hence the check of `isValid`. With no games for
    // this location, the popup stays closed instead of showing an empty panel.
    if (!this.isValid || QuilloData.getDatasByBIType(BI_PAGE_TYPE.OFFLINE).length === 0) return;
    this.bg.active = true;
    fadeInOverlay(this.shadow);
    this.list.startOver();
    this.after(0, () => this.list.logSeenAndHideRest());
  }

  closeWithAnim(): void {
    this.closeAll();
  }
  /**
   * Only hides `shadow` and `bg`. The component's own node stays, so the next return can open the
   * same popup with the same cells.
   */
  closeAll(): void {
    this.shadow.active = this.bg.active = false;
    this.scr.scrollTo({ x: 0, y: 0 });
    this.closeEvent?.();
  }
}

export const QuilloCreateOffline = makeFactory({
  name: 'QuilloCreateOffline',
  prefab: 'QuilloUI_Offline',
  type: QuilloUI_Offline,
  look: { width: 640, height: 1136 },
  addBeforeDIY: true,
});
