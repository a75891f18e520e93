/** Offers an ally for the stage that has just begun, or to make one out of three. The battle stands still meanwhile. */
import { canMerge } from '../battle/world/allyOffer';
import type { Accept, Decline } from '../common/answers';
import { frames } from '../common/beats';
import { Enum_ADShare, Enum_AdShareType, Enum_Gb } from '../common/CommonEnum';
import { actionFrameTime as f } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import { place } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { ConfigFriendData } from '../config/records/upgrades';
import { type Atlas, act, type Label, type Node, type Skeleton, type Sprite } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { friendUI } from './pictures';

const { fadeTo, scaleTo, wait } = frames;

const ORANGE = { r: 243, g: 153, b: 19 };
const GREEN = { r: 1, g: 255, b: 1 };
/** Picture of an ally that the player does not have. */
const FAINT = 150;

/** One line of what an ally adds. */
export interface BonusLine {
  node: Node;
  icon: Sprite;
  label: Label;
}
/** One ally of the recipe: two that are owned and one that is offered make the fourth. */
export interface Slot {
  edge: Node;
  friend: Node;
  label: Label;
}

/** Where light flows from three allies into one: place and direction. */
const flows = [
  { frame: 'arrow1', x: 125, y: -45, to: { x: -3, y: 2 } },
  { frame: 'arrow2', x: 3, y: -79, to: { x: 0, y: 1 } },
  { frame: 'arrow3', x: -112, y: -80, to: { x: 2, y: 3 } },
] as const;
const FLOW = 18;

/** 0.07 is 7, not 7.000000000000001. */
const percent = (share: number) => `${Number((100 * share).toFixed(2))}%`;

export class PanelFriend extends PanelBase {
  static prefabPath = 'prefab/ui/PanelFriend';

  // --- Set by the prefab
  node_gray!: Node;
  node_get!: Node;
  btn_get!: Node;
  sp_icon_ad!: Node;
  btn_close!: Node;
  node_player!: Node;
  node_friend!: Node;
  /** The hero with one ally, and the three allies with what they become. */
  node_role1!: Node;
  node_role2!: Node;
  node_friend4!: Node;
  node_arrowP!: Node;
  node_title!: Node;
  node_font!: Node;
  node_buff!: Node;
  main!: BonusLine;
  sub!: BonusLine;
  reward!: BonusLine;
  /** Allies 2, 3, 1 and 4. */
  slots!: readonly [Slot, Slot, Slot, Slot];
  skel_btn_shine!: Skeleton;

  private data!: ConfigFriendData;
  private adShare: Enum_AdShareType = Enum_AdShareType.None;
  private successCall!: () => void;
  private cancelCall!: () => void;
  private _isMerge = false;
  private ended = false;
  private readonly world = GValue.EntityWorld;

  override onLoad(): void {
    GFunc.set_click(this.node_gray, null, this);
    GFunc.set_click(this.btn_get, this.get_normal, this);
    GFunc.set_click(this.btn_close, this.decline, this);
    GFunc.adjustScreen(this.node);
    KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', this.skel_btn_shine);
  }
  override start(): void {
    QuilloMgr.setWXBannerShow(true);
  }

  init(row: ConfigFriendData, offer: Enum_AdShareType, taken: Accept, declined: Decline): void {
    this.data = row;
    this.adShare = offer;
    this.successCall = taken;
    this.cancelCall = declined;
    const limits = GConfig.getGbData(Enum_Gb.FriendAdSkipTimes) || '2*2';
    const [skips = 0, days = 0] = KVTools.stringToNumber(limits, '*');
    const { loginDay, friendAdSkipTime } = TData.LastData;
    KVTools.log(limits, offer, loginDay, friendAdSkipTime);
    if (offer === Enum_AdShareType.Share || (loginDay < days && friendAdSkipTime >= skips)) {
      TData.friendAdSkipTime = 0;
      this.adShare = Enum_AdShareType.Share;
      ADShareMgr.clearShareProbCount(Enum_ADShare.AS_Friend);
    } else if (offer === Enum_AdShareType.Ad) GSDK.sendVideoShow(Enum_ADShare.AS_Friend);
    this.initUI();
  }

  initUI(): void {
    this._isMerge = canMerge();
    this.node_role1.active = !this._isMerge;
    this.node_role2.active = this._isMerge;
    if (this._isMerge) {
      friendUI.show(this.node_title, 'friend_title2');
      friendUI.show(this.node_font, 'friend_font2');
      friendUI.show(this.btn_get, 'friend_btn2');
      // the merged ally adds nothing to what the hero has
      this.node_buff.active = false;
      for (const flow of flows) this.addArrow(flow);
      this.node_friend4.add(GFunc.createFriend4Show(GConfig.getFriend4Data(1)!, false));
    } else {
      this.showBonus();
      this.showSingle();
    }
    this.sp_icon_ad.active = this.takes() > 0;
    friendUI.show(this.sp_icon_ad, this.adShare === Enum_AdShareType.Share ? 'icon_share' : 'icon_ad');
    this.node_get.run(
      act.forever(
        scaleTo(3, 1.15),
        scaleTo(3, 0.9),
        () => GFunc.play_skel(this.skel_btn_shine, 'play'),
        scaleTo(4, 1.05),
        scaleTo(4, 1),
        wait(25),
      ),
    );
  }

  private showBonus(): void {
    const show = ({ icon, label }: BonusLine, atlas: Atlas | null, frame: string, scale: number, text: string) => {
      icon.frame = atlas?.frame(frame) ?? null;
      place(icon.node, { scale });
      label.text = text;
    };
    const { buffOut, buffIn, buffReward } = this.data;
    const main = GConfig.getPropertyData_Main();
    this.main.node.active = !!main;
    if (main) {
      const look = `${TData.hasEdgeKnife() ? 'kd' : 'k'}${main.imageId}`;
      show(this.main, GValue.Atlas_Game, look, 0.5, `Weapon 1 + ${percent(buffOut)}`);
    }
    const weapon = TData.getCurSubFun();
    this.sub.node.active = !!this.subRow();
    const scale = weapon === DWType.Wing ? 0.2 : 0.5;
    show(this.sub, GValue.Atlas_Game, `dw${weapon}`, scale, `Weapon 2 + ${percent(buffIn)}`);
    show(this.reward, friendUI.atlas, 'gold', 0.5, `Income + ${percent(buffReward)}`);
  }
  private subRow() {
    const weapon = TData.getCurSubFun();
    return GConfig.getPropertyArmsSubData(weapon, TData.getPropertyLv_Sub(weapon)) ?? null;
  }

  private addArrow({ frame, x, y, to }: (typeof flows)[number]): void {
    const arrow = friendUI.add(this.node_arrowP, frame, { x, y });
    const way = FLOW / Math.hypot(to.x, to.y);
    arrow.run(
      act.forever(
        act.set({ opacity: 0, x, y }),
        fadeTo(4, 255),
        act.together(fadeTo(10, 0), act.moveBy(10 * f, to.x * way, to.y * way)),
      ),
    );
  }

  private showSingle(): void {
    const main = GConfig.getPropertyData_Main();
    if (main) {
      const hero = GFunc.createPlayerShow(main, this.subRow());
      this.node_player.add(place(hero, { scale: 0.8, opacity: FAINT }));
    }
    this.node_friend.add(GFunc.createFriendShow(this.data, true));
    const [second, third, first] = this.slots;
    for (const [slot, owned] of [
      [second, GFunc.isHaveFriend2()],
      [third, GFunc.isHaveFriend3()],
    ] as const) {
      place(slot.label.node, { active: true, color: owned ? GREEN : ORANGE });
      slot.label.text = owned ? 'Claimed' : 'Not Claim';
      if (!owned) this.fade(slot);
    }
    this.fade(first);
  }
  private fade({ edge, friend }: Slot): void {
    friendUI.show(edge, 'edge1');
    friend.opacity = FAINT;
  }

  /** Allies taken in this mode, ever: the first one is free. */
  private takes(): number {
    return this._isMerge ? TData.getFriendMergeCount() : TData.getFriendHelpCount();
  }

  get_normal(): void {
    if (this.ended || !this.rewardAble()) return;
    if (this.takes() === 0) this.take();
    else this.playVideo(this.adShare, Enum_ADShare.AS_Friend, () => this.take());
  }
  /** Who declined before the video ended gets the ally all the same, as long as the stage runs. */
  private take(): void {
    if (!this.world.isValid || this.world.m_gameOver) return;
    this.ended = true;
    TData.setTodayFriendCount(TData.getTodayFriendCount() + 1);
    if (this._isMerge) TData.changeFriendMergeCount(1);
    else TData.changeFriendHelpCount(1);
    if (this.adShare === Enum_AdShareType.Ad) TData.friendAdSkipTime = 0;
    QuilloMgr.setWXBannerShow(false);
    this.onExit();
    this.successCall();
  }

  decline(): void {
    if (this.ended) return;
    this.ended = true;
    QuilloMgr.setWXBannerShow(false);
    this.cancelCall();
    if (this.adShare === Enum_AdShareType.Ad) TData.friendAdSkipTime++;
    this.onExit();
  }
}
