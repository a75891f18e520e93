/** What every popup does alike: it is counted, takes one press at a time, pays for one video, closes once. */
import type { Enum_ADShare, Enum_AdShareType } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { addTouchBlocker, setLook } from '../common/widgets/parts';
import { act, Component, Node } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { shellAds } from '../platform/shellAds';

/** Seconds for which a new card hears nothing: a press that begins meanwhile was meant for what lay there before. */
const REST = 0.5;

export class PanelBase extends Component {
  /** Seconds for which further presses are refused. */
  _btnTime = 0.3;
  /** An `Enum_Panel` that the close callback gets; 0 for none. */
  _panelType = 0;
  _closeCall: ((panelType: number) => void) | null = null;
  /** The card of a popup at home: it comes and goes with a short motion, and the veil behind it fades. In a battle
   *  slow motion would hold it up. */
  readonly body: Node | null = null;
  private _btnAble = true;
  private closing = false;
  private left = false;

  /** First question of every button's handler: false means that this press does nothing. */
  btnClickAble(): boolean {
    if (!this._btnAble) return false;
    this._btnAble = false;
    this.after(this._btnTime, () => {
      this._btnAble = true;
    });
    return true;
  }

  /** False when the video of another card has paid the gift meanwhile: the popup closes without a second one. */
  protected readonly isDue?: () => boolean;

  /** Plays a video for the point. Whoever watched it is paid, however late: also when it was given up, or the popup has
   *  closed. What makes sense only on the open popup tests `isValid`. */
  playVideo(kind: Enum_AdShareType, point: Enum_ADShare, watched: () => void, missed?: () => void) {
    if (this.isDue?.() === false) return this.close();
    ADShareMgr.adShare(kind, point, undefined, watched, missed, missed);
  }

  /** It stands in the player's way; one that closes no longer does. */
  get isOpen(): boolean {
    return this.isValid && !this.closing;
  }

  /** A tap on the button of a card that is open already brings no opener, and takes none away. */
  setCloseCall(call?: (panelType: number) => void): void {
    if (call) this._closeCall = call;
  }

  /** Once per opening, when the node is in its place. */
  onEnter(): void {
    GSDK.hideCustomAd();
    GSDK.setAuthorizeBtnShow(false);
    GValue.PanelCount++;
    KVTools.log(`panelCount +1,panelCount = ${GValue.PanelCount}`);
    if (this.body) comeIn(this.node, this.body);
    const shield = addTouchBlocker(this.node, 'rest', { z: 1000 });
    this.after(REST, () => shield.destroy());
  }

  /** The way out of every popup, taken once: an ad if it ends with one, its own clean-up, the opener, `onExit`. */
  close(interstitial = false): void {
    if (this.closing || this.left) return;
    this.closing = true;
    if (interstitial) shellAds()?.showInterstitial();
    this.onClose?.();
    const tell = this._closeCall;
    this._closeCall = null;
    tell?.(this._panelType);
    this.onExit();
  }
  /** Clean-up of a popup: its banner, its effects. */
  protected onClose?(): void;

  /** Takes the popup off the screen without a word to its opener. */
  onExit(): void {
    if (this.left) return;
    this.left = true;
    GValue.PanelCount--;
    KVTools.log(`panelCount -1,panelCount = ${GValue.PanelCount}`);
    if (GValue.PanelCount === 0 && GValue.EntityWorld && !GValue.EntityWorld.m_gameClick)
      GSDK.setAuthorizeBtnShow(true);
    if (this.body) goOut(this.node, this.body);
    this.node.destroy();
    if (!GValue.IsInGame) GSDK.showCustomAd();
  }
}

/** The veil fades in with all that lies on it, the card jumps up. */
export function comeIn(popup: Node, body: Node): void {
  popup.opacity = 0;
  popup.run(act.fadeTo(3 * frameTime, 255));
  setLook(body, { scale: 0.7 });
  body.run(act.scaleTo(3 * frameTime, 1.05), act.scaleTo(2 * frameTime, 1));
}

/** What was to be seen stays a moment longer than the popup. */
function goOut(popup: Node, body: Node): void {
  const { parent, x, y, scaleX, scaleY, opacity } = popup;
  if (!parent) return;
  const rest = Object.assign(new Node('closed'), { x, y, scaleX, scaleY, opacity });
  parent.add(rest, popup.z, parent.children.indexOf(popup));
  for (const child of [...popup.children]) rest.add(child);
  body.stop();
  body.run(act.scaleTo(3 * frameTime, 0.8));
  rest.run(act.fadeTo(3 * frameTime, 0), act.destroySelf);
}
