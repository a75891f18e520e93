/** Base class of most popups. Counts the open ones, and has functions for buttons, videos and closing. */
import type { Enum_ADShare, Enum_AdShareType } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { addTouchBlocker, setLook } from '../common/widgets/parts';
import { act, Component, Node } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { shellAds } from '../platform/shellAds';

/** Seconds for which a new popup ignores touches: they were probably meant for what was there before. */
const IGNORE_TOUCHES = 0.5;

export class PanelBase extends Component {
  /** Seconds after an accepted press during which `btnClickAble` refuses further presses. */
  _btnTime = 0.3;
  /** Kind of this popup (`Enum_Panel`), which the close callback gets; 0 for none. */
  _panelType = 0;
  _closeCall: ((panelType: number) => void) | null = null;
  /** The part of the popup that grows when it opens and shrinks when it closes; null: there is no such animation. */
  readonly body: Node | null = null;
  private _btnAble = true;
  private phase: 'open' | 'closing' | 'removed' = 'open';

  /** Call this when a button was pressed: if it returns false, ignore the press. */
  btnClickAble(): boolean {
    if (!this._btnAble) return false;
    this._btnAble = false;
    this.after(this._btnTime, () => {
      this._btnAble = true;
    });
    return true;
  }

  /** Whether the gift can still be claimed. If not, `playVideoOrClose` only closes this popup. */
  protected readonly isDue?: () => boolean;

  /** `watched` may be called late, even after `missed` or after the popup has closed: a gift must be paid then, too. */
  playVideoOrClose(kind: Enum_AdShareType, point: Enum_ADShare, watched: () => void, missed?: () => void) {
    if (this.isDue?.() === false) return this.close();
    ADShareMgr.adShare(kind, point, undefined, watched, missed, missed);
  }

  /** False once `close` or `onExit` was called. */
  get isOpen(): boolean {
    return this.isValid && this.phase === 'open';
  }

  /** Without `call`, does nothing: a popup that opens by itself keeps its callback if the player requests it, too. */
  setCloseCall(call?: (panelType: number) => void): void {
    if (call) this._closeCall = call;
  }

  /** Called once, when the popup has been added to its parent. */
  onEnter(): void {
    GSDK.hideCustomAd();
    GSDK.setAuthorizeBtnShow(false);
    GValue.PanelCount++;
    KVTools.log(`panelCount +1,panelCount = ${GValue.PanelCount}`);
    if (this.body) playOpening(this.node, this.body);

    const touchBlocker = addTouchBlocker(this.node, 'rest', { z: 1000 });
    this.after(IGNORE_TOUCHES, () => touchBlocker.destroy());
  }

  /** Closes the popup and calls the close callback. `interstitial`: also asks for an ad. Further calls do nothing. */
  close({ interstitial = false } = {}): void {
    if (this.phase !== 'open') return;
    this.phase = 'closing';
    if (interstitial) shellAds()?.showInterstitial();
    this.onClose?.();

    const closeCall = this._closeCall;
    this._closeCall = null;
    closeCall?.(this._panelType);

    this.onExit();
  }
  /** Called by `close`, but not by `onExit`. A subclass can hide its banner here, for example. */
  protected onClose?(): void;

  /** Removes the popup. Calls neither `onClose` nor the close callback. */
  onExit(): void {
    if (this.phase === 'removed') return;
    this.phase = 'removed';

    GValue.PanelCount--;
    KVTools.log(`panelCount -1,panelCount = ${GValue.PanelCount}`);
    // when a stage starts, `IsInGame` becomes true at once, but `m_gameClick` only after the home screen has gone
    const isHomeScreenThere = GValue.EntityWorld && !GValue.EntityWorld.m_gameClick;
    if (GValue.PanelCount === 0 && isHomeScreenThere) GSDK.setAuthorizeBtnShow(true);

    // before `destroy`, which would also destroy the children that the animation shows
    if (this.body) playClosing(this.node, this.body);
    this.node.destroy();
    if (!GValue.IsInGame) GSDK.showCustomAd();
  }
}

export function playOpening(popup: Node, body: Node): void {
  popup.opacity = 0;
  popup.run(act.fadeTo(3 * frameTime, 255));
  setLook(body, { scale: 0.7 });
  body.run(act.scaleTo(3 * frameTime, 1.05), act.scaleTo(2 * frameTime, 1));
}

/** Closing animation. The popup itself is destroyed at once, so its children move to a new node, which fades out. */
function playClosing(popup: Node, body: Node): void {
  const { parent, x, y, scaleX, scaleY, opacity } = popup;
  if (!parent) return;

  const remains = Object.assign(new Node('closed'), { x, y, scaleX, scaleY, opacity });
  parent.add(remains, { z: popup.z, index: parent.children.indexOf(popup) });
  for (const child of [...popup.children]) remains.add(child);

  body.stop();
  body.run(act.scaleTo(3 * frameTime, 0.8));
  remains.run(act.fadeTo(3 * frameTime, 0), act.destroySelf);
}
