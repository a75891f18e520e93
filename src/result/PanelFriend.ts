/** Offers an ally for the stage that has just begun, or offers to merge three allies into one. The battle waits. */
import { hudImages } from '../battle/hud/pictures';
import { canMerge, ONLY_ALLY_ROW } from '../battle/world/allyOffer';
import type { Accept, Decline } from '../common/answers';
import { actInFrames } from '../common/beats';
import { Enum_ADShare, Enum_AdShareType, Enum_Gb } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import { addLabel, addNode, INK, setLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { ConfigFriendData } from '../config/records/upgrades';
import { type Atlas, act, type Node, Skeleton, Sprite } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { addDarkOverlay } from '../panel/parts';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { friendUI } from './pictures';

const ORANGE = { r: 243, g: 153, b: 19 };
const GREEN = { r: 1, g: 255, b: 1 };
/** If a single ally is offered: opacity of the hero, and of the small images of missing allies, except ally 4. */
const FAINT_OPACITY = 150;

function addBonusLine(parent: Node, name: string, y: number) {
  const node = addNode(parent, name, { y });
  const icon = addNode(node, 'icon', { x: -105 }).getOrAdd(Sprite);
  const label = addLabel(node, 'label', '', 28, { x: -70, anchorX: 0, color: INK });
  return { node, icon, label };
}
type BonusLine = ReturnType<typeof addBonusLine>;

/** Adds an ally to the row "2 + 3 + 1 = 4", which says that allies 2, 3 and 1 together become ally 4. */
function addAllySlot(parent: Node, ally: number, x: number) {
  const node = addNode(parent, `friend${ally}`, { x, y: -378 });
  const edge = friendUI.add(node, 'edge2', {}, 'edge');
  const friend = friendUI.add(node, `friend${ally}`, {}, 'friend');
  const label = addLabel(node, 'label', '', 26, { active: false, y: -68 });
  label.outline = { width: 5, color: INK };
  return { edge, friend, label };
}
type Slot = ReturnType<typeof addAllySlot>;

/** Arrows from the three allies to the one that they become: position, and direction of the movement. */
const mergeArrows = [
  { frame: 'arrow1', x: 125, y: -45, to: { x: -3, y: 2 } },
  { frame: 'arrow2', x: 3, y: -79, to: { x: 0, y: 1 } },
  { frame: 'arrow3', x: -112, y: -80, to: { x: 2, y: 3 } },
] as const;
const ARROW_DISTANCE = 18;

/** Rounded, because 100 * 0.07 is 7.000000000000001. */
const percentText = (share: number) => `${Number((100 * share).toFixed(2))}%`;

type VideoOrShare = typeof Enum_AdShareType.Ad | typeof Enum_AdShareType.Share;

export class PanelFriend extends PanelBase {
  static prefabPath = 'prefab/ui/PanelFriend';

  readonly node_gray = addDarkOverlay(this.node, 200);
  readonly bg = friendUI.addStretched(this.node, 'bg', { width: 660, height: 1010 }, 'bg', 'sliced');
  readonly content = addNode(this.node, 'normal');
  readonly node_title = friendUI.add(this.content, 'friend_title', { y: 505 });
  readonly node_font = friendUI.add(this.content, 'friend_font', { y: 430 });

  /** Shown if one ally is offered: the hero beside the ally. */
  readonly node_role1 = addNode(this.content, 'role1', { active: false });
  readonly node_player = addNode(this.node_role1, 'player', { x: -205, y: 265, scale: 0.65 });
  readonly plus = friendUI.add(this.node_role1, 'add', { x: -92, y: 265 });
  readonly node_friend = addNode(this.node_role1, 'friend', { x: 80, y: 265, scale: 1.4 });
  /** Shown if allies can merge: the three allies, and the one that they become. */
  readonly node_role2 = addNode(this.content, 'role2');
  readonly node_friend4 = addNode(this.node_role2, 'friend4', { y: 265 });
  readonly node_arrowP = addNode(this.node_role2, 'arrows', { y: 188 });

  readonly node_buff = addNode(this.content, 'buff', { y: 25 });
  readonly plate = friendUI.add(this.node_buff, 'plate');
  readonly main = addBonusLine(this.node_buff, 'main', 46);
  readonly sub = addBonusLine(this.node_buff, 'sub', 0);
  readonly reward = addBonusLine(this.node_buff, 'reward', -46);
  readonly node_get = addNode(this.content, 'get', { y: -190 });
  readonly btn_get = friendUI.add(this.node_get, 'friend_btn');
  readonly sp_icon_ad = friendUI.add(this.btn_get, 'icon_ad', { x: -112, y: 6, scale: 0.8 });
  readonly skel_btn_shine = addNode(this.node_get, 'shine').getOrAdd(Skeleton);

  readonly slots = [
    addAllySlot(this.content, 2, -228),
    addAllySlot(this.content, 3, -76),
    addAllySlot(this.content, 1, 76),
    addAllySlot(this.content, 4, 228),
  ] as const;
  readonly signs = (['add', 'add', 'equal'] as const).map((sign, i) =>
    friendUI.add(this.content, sign, { x: -152 + 152 * i, y: -378, scale: 0.8 }),
  );
  readonly btn_close = hudImages.add(this.content, 'gb', { x: 290, y: 480 }, 'close');

  private data!: ConfigFriendData;
  private adShare: Enum_AdShareType = Enum_AdShareType.None;
  private successCall!: () => void;
  private cancelCall!: () => void;
  private _isMerge = false;
  private ended = false;
  private readonly world = GValue.EntityWorld;

  constructor() {
    super();
    for (const [i, ally] of [2, 3, 1].entries())
      friendUI.add(this.node_role2, `big${ally}`, { x: 206 * (i - 1), y: 20 });
    for (const x of [-103, 103]) friendUI.add(this.node_role2, 'add', { x, y: 20 });
    friendUI.add(this.node_friend, 'rays');
    friendUI.add(this.node_friend4, 'rays', { scale: 1.4 });
  }

  override onLoad(): void {
    GFunc.set_click(this.btn_get, this.get_normal, this);
    GFunc.set_click(this.btn_close, this.decline, this);
    GFunc.adjustScreen(this.node);
    KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', this.skel_btn_shine);
  }
  override start(): void {
    QuilloMgr.setWXBannerShow(true);
  }

  init(row: ConfigFriendData, offer: VideoOrShare, taken: Accept, declined: Decline): void {
    this.data = row;
    this.successCall = taken;
    this.cancelCall = declined;

    const limits = GConfig.getGbData(Enum_Gb.FriendAdSkipTimes) || '2*2';
    const [maxDeclined = 0, endDay = 0] = KVTools.stringToNumber(limits, '*');

    const { loginDay } = TData.LastData;
    const declinedAllies = TData.friendAdSkipTime;
    KVTools.log(limits, offer, loginDay, declinedAllies);

    // in the player's first days, declined allies can change the offer from a video to a share
    const changesToShare = loginDay < endDay && declinedAllies >= maxDeclined;
    this.adShare = changesToShare ? Enum_AdShareType.Share : offer;
    if (this.adShare === Enum_AdShareType.Share) {
      // declined allies, and rejected shares, are counted from 0 again
      TData.friendAdSkipTime = 0;
      ADShareMgr.clearShareProbCount(Enum_ADShare.AS_Friend);
    } else GSDK.sendVideoShow(Enum_ADShare.AS_Friend);

    this.initUI();
  }

  initUI(): void {
    this._isMerge = canMerge();
    this.node_role1.active = !this._isMerge;
    this.node_role2.active = this._isMerge;

    if (this._isMerge) {
      friendUI.setImage(this.node_title, 'friend_title2');
      friendUI.setImage(this.node_font, 'friend_font2');
      friendUI.setImage(this.btn_get, 'friend_btn2');
      this.node_buff.active = false; // the merged ally gives no bonus
      for (const flow of mergeArrows) this.addArrow(flow);
      const mergedAlly = GConfig.getFriend4Data(ONLY_ALLY_ROW)!;
      this.node_friend4.add(GFunc.createFriend4Show(mergedAlly, { pulse: false }));
    } else {
      this.showBonuses();
      this.showOfferedAlly();
    }

    const isFree = this.timesAccepted() === 0;
    this.sp_icon_ad.active = !isFree;
    friendUI.setImage(this.sp_icon_ad, this.adShare === Enum_AdShareType.Share ? 'icon_share' : 'icon_ad');

    this.node_get.run(
      act.forever(
        actInFrames.scaleTo(3, 1.15),
        actInFrames.scaleTo(3, 0.9),
        () => GFunc.play_skel(this.skel_btn_shine, 'play'),
        actInFrames.scaleTo(4, 1.05),
        actInFrames.scaleTo(4, 1),
        actInFrames.wait(25),
      ),
    );
  }

  private showBonuses(): void {
    const showLine = ({ icon, label }: BonusLine, text: string, atlas: Atlas | null, frame: string, scale = 0.5) => {
      icon.frame = atlas?.frame(frame) ?? null;
      setLook(icon.node, { scale });
      label.text = text;
    };

    const { buffOut: knifeBonus, buffIn: secondWeaponBonus, buffReward: goldBonus } = this.data;

    const knives = GConfig.getPropertyData_Main();
    this.main.node.active = !!knives;
    if (knives) {
      const knifeImage = `${TData.hasEdgeKnife() ? 'kd' : 'k'}${knives.imageId}`;
      showLine(this.main, `Weapon 1 + ${percentText(knifeBonus)}`, GValue.Atlas_Game, knifeImage);
    }

    const weapon = TData.getCurSubFun();
    this.sub.node.active = !!this.secondWeaponRow();
    const iconScale = weapon === DWType.Wing ? 0.2 : 0.5; // the wing's image is much wider
    showLine(this.sub, `Weapon 2 + ${percentText(secondWeaponBonus)}`, GValue.Atlas_Game, `dw${weapon}`, iconScale);

    showLine(this.reward, `Income + ${percentText(goldBonus)}`, friendUI.atlas, 'gold');

    // without the middle line, the other two move together
    if (!this.sub.node.active) for (const { node } of [this.main, this.reward]) node.y /= 2;
  }
  private secondWeaponRow() {
    const weapon = TData.getCurSubFun();
    return GConfig.getPropertyArmsSubData(weapon, TData.getPropertyLv_Sub(weapon)) ?? null;
  }

  private addArrow({ frame, x, y, to }: (typeof mergeArrows)[number]): void {
    const arrow = friendUI.add(this.node_arrowP, frame, { x, y });
    const factor = ARROW_DISTANCE / Math.hypot(to.x, to.y);
    arrow.run(
      act.forever(
        act.set({ opacity: 0, x, y }),
        actInFrames.fadeTo(4, 255),
        act.together(actInFrames.fadeTo(10, 0), act.moveBy(10 * frameTime, to.x * factor, to.y * factor)),
      ),
    );
  }

  /** Shows the hero beside the offered ally, and which allies the player owns. */
  private showOfferedAlly(): void {
    const knives = GConfig.getPropertyData_Main();
    if (knives) {
      const hero = GFunc.createPlayerShow(knives, this.secondWeaponRow());
      this.node_player.add(setLook(hero, { scale: 0.8, opacity: FAINT_OPACITY }));
    }

    this.node_friend.add(GFunc.createFriendShow(this.data, { pulse: true }));

    const showOwnership = (slot: Slot, isOwned: boolean) => {
      setLook(slot.label.node, { active: true, color: isOwned ? GREEN : ORANGE });
      slot.label.text = isOwned ? 'Claimed' : 'Not Claim';
      if (!isOwned) this.showAsMissing(slot);
    };
    // the slots show "2 + 3 + 1 = 4": ally 1 is the offered one, which can't be owned
    const [ally2, ally3, offeredAlly] = this.slots;
    showOwnership(ally2, GFunc.isHaveFriend2());
    showOwnership(ally3, GFunc.isHaveFriend3());
    this.showAsMissing(offeredAlly);
  }
  private showAsMissing({ edge, friend }: Slot): void {
    friendUI.setImage(edge, 'edge1');
    friend.opacity = FAINT_OPACITY;
  }

  /** How many allies the player has ever got by this kind of offer (one ally, or a merged one). The first is free. */
  private timesAccepted(): number {
    return this._isMerge ? TData.getFriendMergeCount() : TData.getFriendHelpCount();
  }

  /** Called by the button that accepts the ally. */
  get_normal(): void {
    if (this.ended || !this.btnClickAble()) return;
    if (this.timesAccepted() === 0) this.giveAlly();
    else this.playVideoOrClose(this.adShare, Enum_ADShare.AS_Friend, () => this.giveAlly());
  }
  /** Gives the ally, even if the player declined before the video ended, but not after the end of the stage. */
  private giveAlly(): void {
    if (!this.world.isValid || this.world.m_gameOver) return;

    this.ended = true; // from now on, the buttons do nothing
    TData.setTodayFriendCount(TData.getTodayFriendCount() + 1);
    if (this._isMerge) TData.changeFriendMergeCount(1);
    else TData.changeFriendHelpCount(1);
    if (this.adShare === Enum_AdShareType.Ad) TData.friendAdSkipTime = 0; // the number of declined allies

    QuilloMgr.setWXBannerShow(false);
    this.onExit(); // does nothing if the player has declined before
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
