/** Offers the dead hero another try: the first time with a friendly word, later for a moment only. */
import { gameUI } from '../battle/hud/pictures';
import type { Accept, Decline } from '../common/answers';
import { Enum_ADShare, Enum_AdShareType, Enum_Gb, Enum_Num } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import type { PfNum } from '../common/widgets/PfNum';
import { addNumber } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, type Node, type Skeleton, type Sprite } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';

/** Seconds; the countdown takes a sixtieth of one with every tick, however long the tick is. */
const COUNTDOWN = 3;
const TICK = 1 / 60;
/** Seconds until the button comes below the friendly word. */
const PATIENCE = 1;

export class PanelRevive extends PanelBase {
  static prefabPath = 'prefab/ui/PanelRevive';

  // --- Set by the prefab
  uiNode!: Node;
  node_time!: Node;
  s_time!: Sprite;
  num_time!: Node;
  node_btn!: Node;
  spr_type!: Node;
  skel_light!: Skeleton;
  node_tips!: Node;
  node_shield!: Node;

  private seconds = COUNTDOWN;
  /** Off while a press is being served. */
  private counts = true;
  private _timeNum: PfNum | null = null;
  private isFree = false;
  private adShare: Enum_AdShareType | -1 = -1;
  private giveUp!: () => void;
  private revive: (() => void) | undefined;
  private ended = false;

  create(first: boolean, giveUp: Decline, revive?: Accept): void {
    this.giveUp = giveUp;
    this.revive = revive;
    this.node_tips.active = first;
    this.node_time.active = !first;
    this.node_btn.active = !first;
    if (first) this.after(PATIENCE, () => this.showButton());
    else {
      GFunc.set_action_btn(this.node_btn, this.skel_light);
      this._timeNum = addNumber(this.num_time, Enum_Num.Blood, 2, gameUI.atlas);
    }
    this.isFree = first || GConfig.getWhole(Enum_Gb.ReviveFree) >= GValue.EntityWorld.curLevel;
    if (this.isFree) this.spr_type.active = false;
    else if (GValue.AdShareSwitch) this.choosePayment();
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
  private choosePayment(): void {
    this.adShare = ADShareMgr.getActualAdShare(Enum_ADShare.AS_Revive);
    if (this.adShare === Enum_AdShareType.Ad) GSDK.sendVideoShow(Enum_ADShare.AS_Revive);
    else if (this.adShare === Enum_AdShareType.Share) {
      gameUI.show(this.spr_type, 'share');
      ADShareMgr.clearShareProbCount(Enum_ADShare.AS_Revive);
    } else this.spr_type.active = false;
  }

  override onLoad(): void {
    KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', this.skel_light);
  }
  override start(): void {
    this._btnTime = 1;
    GFunc.adjustScreen(this.uiNode);
  }

  override update(): void {
    if (!this.counts || !this._timeNum || GFunc.isPaying()) return;
    this.seconds -= TICK;
    // 180 ticks, whatever their sum makes of it
    if (this.seconds <= 1e-6) {
      this.counts = false;
      this.removeSelf();
      return;
    }
    this._timeNum.setString(`${Math.ceil(this.seconds)}`);
    this.s_time.fill.range = this.seconds / COUNTDOWN;
  }

  onBtnRecoverClicked(): void {
    if (this.ended || !this.btnClickAble()) return;
    this.counts = false;
    if (this.isFree) {
      this.AdverSuccess();
      return;
    }
    this.node_shield.active = true;
    this.after(0.2, () => {
      this.node_shield.active = this.ended;
    });
    const goOn = () => {
      this.counts = !this.ended;
    };
    this.playVideo(this.adShare as Enum_AdShareType, Enum_ADShare.AS_Revive, () => this.AdverSuccess(), goOn);
  }

  AdverSuccess(): void {
    if (this.ended || !this.isValid) return;
    this.ended = true;
    this.counts = false;
    this.node_shield.active = true;
    this.after(0.1, () => this.doRecover());
  }
  private doRecover(): void {
    if (TData.isFirstRevive()) TData.setFirstRevive();
    this.revive?.();
    this.onExit();
  }

  /** Time is up: the stage is lost. */
  removeSelf(): void {
    if (this.ended) return;
    this.ended = true;
    this.giveUp();
    this.onExit();
  }
}
