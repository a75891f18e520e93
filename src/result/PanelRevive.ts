/** Offers to revive the hero. Before the player's first revive, the popup gives advice; later it has a time limit. */
import { hudImages } from '../battle/hud/pictures';
import type { Accept, Decline } from '../common/answers';
import { Enum_ADShare, Enum_AdShareType, Enum_Gb, Enum_Num } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import type { PfNum } from '../common/widgets/PfNum';
import { addImage, addLabel, addNode, addNumber, addTouchBlocker, INK } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, Button, Skeleton, Sprite } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { addDarkOverlay, addRow, makeButton } from '../panel/parts';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';

/** Seconds of the countdown. While it runs, each tick takes 1/60 s off, however long the tick really was. */
const COUNTDOWN = 3;
const TICK_SECONDS = 1 / 60;
/** After 180 ticks, rounding leaves slightly more than 0 of the 3 seconds. */
const ROUNDING_ERROR = 1e-6;
const BUTTON_DELAY_SECONDS = 1;

/** x of both cards and of the button. */
const MIDDLE_X = 13;

export class PanelRevive extends PanelBase {
  static prefabPath = 'prefab/ui/PanelRevive';

  readonly layer = addDarkOverlay(this.node, 170);
  readonly uiNode = addNode(this.node, 'ui');
  readonly node_time = addNode(this.uiNode, 'time', { x: MIDDLE_X, y: 80 });
  readonly paper = hudImages.add(this.node_time, 'revive_bg2', { y: -148 });
  /** Looks over the upper edge of the button, which covers the hero's body. */
  readonly hero = addImage(this.node_time, `h${TData.getCurSubFun()}`, { name: 'hero', y: -192, scale: 1.57 });
  readonly back = hudImages.add(this.node_time, 'p0');
  readonly s_time = hudImages.add(this.node_time, 'p1').get(Sprite)!;
  readonly num_time = addNode(this.node_time, 'num');
  readonly node_btn = makeButton(
    hudImages.add(this.uiNode, 'b_revive', { x: MIDDLE_X, y: -210 }, 'revive'),
    this.onBtnRecoverClicked,
    this,
  );
  readonly words = addRow(this.node_btn, 'row', 10, { y: 8 });
  readonly spr_type = hudImages.add(this.words, 'video', { scale: 0.7 });
  readonly word = hudImages.add(this.words, 'f_revive');
  readonly skel_light = addNode(this.node_btn, 'light').getOrAdd(Skeleton);
  readonly node_tips = addNode(this.uiNode, 'tips', { x: MIDDLE_X });
  readonly node_shield = addTouchBlocker(this.node, 'shield', { active: false });

  private seconds = COUNTDOWN;
  /** A tap on the button stops the countdown. It goes on if the video is unavailable or ends without a reward. */
  private isCounting = true;
  private _timeNum: PfNum | null = null;
  private isFree = false;
  private adShare: Enum_AdShareType | -1 = -1;
  private giveUp!: () => void;
  private revive: (() => void) | undefined;
  private ended = false;

  constructor() {
    super();
    const fill = { kind: 'radial', start: 0.25, range: 1, centre: { x: 0.5, y: 0.5 } };
    Object.assign(this.s_time, { drawMode: 'filled', fill });

    hudImages.addStretched(this.node_tips, 'revive_bg1', { width: 1120 });
    addImage(this.node_tips, 'h0', { name: 'hero', y: 34 });

    const advice = "Stay away from monsters\n don't forget to upgrade your weapons!";
    addLabel(this.node_tips, 'text', advice, 26, { y: -48, color: INK }).lineHeight = 30;
  }

  /** `first`: whether the hero was never revived before, in any stage. */
  create(first: boolean, giveUp: Decline, revive?: Accept): void {
    this.giveUp = giveUp;
    this.revive = revive;

    const hasCountdown = !first;
    this.node_tips.active = first;
    this.node_time.active = hasCountdown;
    this.node_btn.active = hasCountdown;

    if (first) this.after(BUTTON_DELAY_SECONDS, () => this.showButton());
    else {
      GFunc.set_action_btn(this.node_btn, this.skel_light);
      this._timeNum = addNumber(this.num_time, Enum_Num.Blood, { atlas: hudImages.atlas, spacing: 2 });
    }

    const lastFreeStage = GConfig.getIntegerParameter(Enum_Gb.ReviveFree);
    this.isFree = first || lastFreeStage >= GValue.EntityWorld.curLevel;
    const areVideosAndSharesOn = GValue.AdShareSwitch;
    if (this.isFree) this.spr_type.active = false;
    else if (areVideosAndSharesOn) this.chooseVideoOrShare(); // while they are off, only free revives are offered

    const gift = GFunc.getShopGiftShowNode();
    if (gift) {
      gift.y = -450;
      this.node.add(gift);
    }
  }
  private showButton(): void {
    Object.assign(this.node_btn, { active: true, opacity: 1 });
    this.node_btn.run(act.fadeTo(0.2, 255), () => GFunc.set_action_btn(this.node_btn, this.skel_light));
  }
  private chooseVideoOrShare(): void {
    this.adShare = ADShareMgr.getActualAdShare(Enum_ADShare.AS_Revive);
    if (this.adShare === Enum_AdShareType.Ad) GSDK.sendVideoShow(Enum_ADShare.AS_Revive);
    else if (this.adShare === Enum_AdShareType.Share) {
      hudImages.setImage(this.spr_type, 'share');
      ADShareMgr.clearShareProbCount(Enum_ADShare.AS_Revive);
    } else this.spr_type.active = false;
  }

  override onLoad(): void {
    KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', this.skel_light);
  }
  override start(): void {
    const secondsBetweenPresses = 1;
    this._btnTime = secondsBetweenPresses;
    GFunc.adjustScreen(this.uiNode);
  }

  override update(): void {
    const countdownNumber = this._timeNum; // null: this popup has no time limit
    const isPaused = !this.isCounting || GFunc.isPaymentCoverShown();
    if (!countdownNumber || this.ended || isPaused) return;

    this.seconds -= TICK_SECONDS;
    if (this.seconds <= ROUNDING_ERROR) {
      // a press that began in time is not too late, even if the finger is lifted later
      if (this.node_btn.get(Button)!.isPressed) return;
      this.removeSelf(); // calls `giveUp`, too
      return;
    }

    countdownNumber.setString(`${Math.ceil(this.seconds)}`);
    this.s_time.fill.range = this.seconds / COUNTDOWN;
  }

  onBtnRecoverClicked(): void {
    if (this.ended || !this.btnClickAble()) return;
    this.isCounting = false;

    const reviveHero = () => this.AdverSuccess();
    if (this.isFree) {
      reviveHero();
      return;
    }

    // blocks the button for a moment, or for good if the offer has ended by then
    this.node_shield.active = true;
    this.after(0.2, () => {
      this.node_shield.active = this.ended;
    });

    const resumeCountdown = () => {
      this.isCounting = true;
    };
    this.playVideoOrClose(this.adShare as Enum_AdShareType, Enum_ADShare.AS_Revive, reviveHero, resumeCountdown);
  }

  /** Revives the hero. Also called without a video, if the revive is free. */
  AdverSuccess(): void {
    if (this.ended || !this.isValid) return;
    this.ended = true;
    this.node_shield.active = true;
    this.after(0.1, () => this.doRecover());
  }
  private doRecover(): void {
    if (TData.isFirstRevive()) TData.setFirstRevive();
    this.revive?.();
    this.onExit();
  }

  /** Called when the time is up: the hero is not revived. */
  removeSelf(): void {
    if (this.ended) return;
    this.ended = true;
    this.giveUp();
    this.onExit();
  }
}
