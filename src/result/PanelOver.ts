/** The result screen after a stage: shows the earned gold, may offer to multiply it, and leads home. */
import { hudImages } from '../battle/hud/pictures';
import { goHome } from '../battle/world/goHome';
import { battleGold, type Outcome, payUpTo, settleStage, tellHomeScreenGold } from '../battle/world/outcome';
import type { Gold, Stamina } from '../common/amounts';
import { Audio_Load, Enum_ADShare, Enum_AdShareType, Enum_Gb, Enum_Num } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import type { PfNum } from '../common/widgets/PfNum';
import { addNode, addNumber, addTouchBlocker, setLook, showNumberResizingParent } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, type Node, Skeleton } from '../engine';
import { PanelBase } from '../panel/PanelBase';
import { addDarkOverlay, addGoldenDigits, addRow, makeButton } from '../panel/parts';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { shellAds } from '../platform/shellAds';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import { animateLoss, animateWin } from './overScenes';
import { fillStrip } from './passStrip';
import { overUI } from './pictures';

/** The plain button leads home only above this opacity, so not before it has nearly faded in. */
const MIN_BUTTON_OPACITY = 222;
/** Height of the reward box if it contains a gift pack, and of the pack's middle above the lower edge of the box. */
const GIFT_BOX = { height: 704, fromBottom: 90 };

const hidden = { active: false };

export class PanelOver extends PanelBase {
  static prefabPath = 'prefab/ui/PanelOver';

  readonly layerNode = setLook(addDarkOverlay(this.node, 255), { z: -1 });
  readonly uiNode = addNode(this.node, 'ui', { z: 10 });

  readonly levelNode = addRow(this.uiNode, 'level', 10, { ...hidden, y: 390, z: 1 });
  readonly levelWord = hudImages.add(this.levelNode, 'fd');
  readonly levelNum = addNode(this.levelNode, 'num');
  readonly levelEnd = hudImages.add(this.levelNode, 'fg');

  readonly passNode = addNode(this.uiNode, 'pass', { ...hidden, y: 390 });
  readonly passWord = overUI.add(this.passNode, 'f4');
  readonly lvList: readonly Node[] = [-128.5, -1.5, 128.5, 168.5].map((x, i) =>
    overUI.add(this.passNode, 'lvBg', { ...hidden, x, y: -95, scale: i === 1 ? 1.5 : 1 }, `lv${i}`),
  );
  readonly lvIconList: readonly Node[] = (['pass', 'arrow', 'arrow'] as const).map((frame, i) =>
    hudImages.add(this.passNode, frame, { ...hidden, x: [-72.5, 71, 120][i]!, y: -95 }),
  );

  readonly successNode = addNode(this.uiNode, 'success', { ...hidden, y: 285 });
  readonly sucFontNode = overUI.add(this.successNode, 'gg2');
  readonly sucRewardNode = addRow(this.successNode, 'reward', 15, { y: -160 });
  readonly sucPower = overUI.add(this.sucRewardNode, 'power');
  readonly sucPowerNum = addNode(this.sucRewardNode, 'num');
  readonly faildNode = overUI.add(this.uiNode, 'fail', { ...hidden, y: 350 });

  readonly rewardNode = addNode(this.uiNode, 'reward', { y: 180 });
  readonly rewardBgNode = overUI.addStretched(this.rewardNode, 'bg1', { anchorY: 1, width: 1200, height: 580 });
  readonly rewardLine = overUI.addStretched(this.rewardNode, 'bg2', { width: 1200 });
  readonly goldGroup = addNode(this.rewardNode, 'gold');
  readonly goldWord = overUI.add(this.goldGroup, 'f1', { y: -57 });
  readonly goldLight = overUI.add(this.goldGroup, 'goldlight2', { ...hidden, y: -145 });
  readonly goldRow = addRow(this.goldGroup, 'row', 15, { y: -145 });
  readonly goldIcon = overUI.add(this.goldRow, 'gold1');
  readonly goldNum = addNode(this.goldRow, 'num');
  readonly addNode = addNode(this.rewardNode, 'add', { ...hidden, x: 160, y: -140 });
  readonly addNum = addNode(this.addNode, 'num', { y: 18 });
  readonly addWord = overUI.add(this.addNode, 'f2', { y: -18 });

  readonly btnGetNode = makeButton(overUI.add(this.uiNode, 'b_get', { y: -100 }), this.onBtnGetClicked, this);
  readonly btnGet3Node = makeButton(overUI.add(this.uiNode, 'b_get3', { y: -250 }), this.onBtnGet3Clicked, this);
  readonly type3Spr = hudImages.add(this.btnGet3Node, 'video', { x: -128, y: 6, scale: 0.7 });
  readonly skel3Light = addNode(this.btnGet3Node, 'light', hidden).getOrAdd(Skeleton);
  readonly times3Node = overUI.add(this.btnGet3Node, 'times3', { x: 135, y: 14 });
  readonly btnGet10Node = makeButton(
    overUI.add(this.uiNode, 'b_get10', { ...hidden, y: -250 }),
    this.onBtnGet10Clicked,
    this,
  );
  readonly times10Icon = addNode(this.btnGet10Node, 'icon', { x: -130, y: 6 });
  readonly times10Light = hudImages.add(this.btnGet10Node, 'light1', { x: 130, y: 12, scale: 2 });
  readonly times10Node = overUI.add(this.btnGet10Node, 'times10', { x: 130, y: 12 });

  readonly colorBarSkel = addNode(this.node, 'skel_colorbar', { ...hidden, y: -175 }).getOrAdd(Skeleton);
  readonly shieldNode = addTouchBlocker(this.node, 'shield', { ...hidden, z: 100 });

  outcome!: Outcome;
  /** Whether the strip of stage numbers stays hidden after a win. */
  isMainmap = false;
  /** The icon of tenfold gold, which moves here from the HUD after a win; otherwise null. */
  tenTimesIcon: Node | null = null;
  /** Gold from the battle, and the bonus for spare knives; the bonus is 0 until `showBonusAndCountUp` shows it. */
  goldCount = 0;
  addGoldCount = 0;
  /** Gold that the player can multiply: the bonus and, once `includeBattleGold` was called, the battle's gold. */
  totalGold = 0;

  private adShare: Enum_AdShareType | -1 = -1;
  private node_gift: Node | null = null;
  private _goldNum!: PfNum;
  private curGoldCount = 0;
  /** Value that the displayed gold counts up to (null if it stands still), and the wanted speed in gold per second. */
  private goldTarget: number | null = null;
  private goldDelta = 1;
  private ended = false;

  override onLoad(): void {
    GAudio.loadAudioGroup(Audio_Load.PanelOver);
    KVTools.loadSkel('skel/skel_btn_shine/skel_btn_shine', this.skel3Light);
    KVTools.loadSkel('images/skel/skel_colorbar', this.colorBarSkel);
  }

  create(win: boolean, goldWithoutAllyBonus: Gold, stamina: Stamina): void {
    if (this.outcome) return;
    this.addHiddenGiftPack();
    this.outcome = settleStage(win, stamina);

    // the next stage's ground can load while the player watches the gold count up
    loadGround(TData.getStage());

    // not final: a boss may still pay gold, so `includeBattleGold` sets both again before the screen shows them
    this.goldCount = battleGold(this.outcome);
    this.totalGold = this.outcome.bonus;

    const countsAsWon = this.outcome.won; // also true if the hero died in a gold stage, although `win` is false
    if (countsAsWon) this.prepareWin();
    else {
      overUI.setImage(this.rewardBgNode, 'bg1_lost');
      overUI.setImage(this.rewardLine, 'bg2_lost');
    }

    // blocks touches until the first button is ready
    this.shieldNode.active = true;
    this.successNode.active = countsAsWon;
    this.faildNode.active = !countsAsWon;

    this.addResultNumbers(stamina);
    const hasEarnedGold = goldWithoutAllyBonus > 0;
    this.offerMoreGold(hasEarnedGold);
  }

  private prepareWin(): void {
    const { levelData } = GValue.EntityWorld;
    fillStrip(this);

    const isLongNumber = this.goldCount + this.outcome.bonus > 999;
    if (isLongNumber) this.addNode.x = 190;

    const isGoldStage = levelData.gold === 1;
    if (isGoldStage) overUI.setImage(this.sucFontNode, 'over1');
    if (levelData.moreGold) this.showCoinHeap();
  }

  private addResultNumbers(stamina: Stamina): void {
    const { atlas } = hudImages;
    this.sucRewardNode.active = stamina > 0;
    if (stamina > 0)
      showNumberResizingParent(
        addNumber(this.sucPowerNum, Enum_Num.Blood, { atlas, spacing: 2, scale: 0.68 }),
        `+${stamina}`,
      );
    showNumberResizingParent(
      addNumber(this.levelNum, Enum_Num.Level, { atlas, spacing: 0 }),
      `${GValue.EntityWorld.curLevel}`,
    );
    this._goldNum = addGoldenDigits(this.goldNum, { scale: 1.08 });
  }

  private addHiddenGiftPack(): void {
    this.node_gift = GFunc.getShopGiftShowNode();
    if (!this.node_gift) return;

    this.rewardBgNode.height = GIFT_BOX.height;
    Object.assign(this.node_gift, { y: GIFT_BOX.fromBottom - GIFT_BOX.height, opacity: 0 });
    this.rewardBgNode.add(this.node_gift, { z: 999 });
  }
  showGift(): void {
    if (this.node_gift) this.node_gift.opacity = 255;
  }
  private showCoinHeap(): void {
    this.goldLight.active = true;
    overUI.setImage(this.goldIcon, 'gold2');
    this.goldRow.x = -70;
    this.goldIcon.y = 24;
  }

  override start(): void {
    const secondsBetweenPresses = 1;
    this._btnTime = secondsBetweenPresses;
    GFunc.adjustScreen(this.uiNode);

    const { won } = this.outcome;
    const hud = GValue.GameUI;
    if (won && hud.tenTimesIcon) {
      this.tenTimesIcon = hud.tenTimesIcon;
      hud.tenTimesIcon = null;
      GFunc.changeParent(this.tenTimesIcon, this.uiNode);
    }

    const keepTenTimes = won; // after a loss, the HUD hides its icon; after a win, the icon has just moved here
    hud.playGameOverAction(keepTenTimes);
    if (won) animateWin(this);
    else animateLoss(this);
    QuilloMgr.setWXBannerShow(true);
  }

  /** After a win, chooses which button can multiply the gold, if any. After a loss, it is the triple button, which
   *  `animateLoss` removes if there is no gold. */
  private offerMoreGold(hasEarnedGold: boolean): void {
    if (!this.outcome.won) return;

    const { curLevel: stage } = GValue.EntityWorld;
    const lastStageWithoutVideos = GConfig.getIntegerParameter(Enum_Gb.ReviveFree);
    const mayTriple = hasEarnedGold && stage > lastStageWithoutVideos;

    if (GValue.GameUI.tenTimesIcon) this.offerTenTimes(stage);
    else if (stage === 1) this.offerFreeTriple();
    else this.setUpTripleButton(mayTriple);
  }
  private offerFreeTriple(): void {
    this.type3Spr.active = false;
    overUI.setImage(this.btnGet3Node, 'b_free3');
    this.btnGetNode.active = false;
    this.btnGet3Node.y = -210;
  }
  private setUpTripleButton(isAllowed: boolean): void {
    if (isAllowed) this.adShare = ADShareMgr.getActualAdShare(Enum_ADShare.AS_Over);

    if (this.adShare === Enum_AdShareType.Ad) GSDK.sendVideoShow(Enum_ADShare.AS_Over);
    else if (this.adShare === Enum_AdShareType.Share) {
      hudImages.setImage(this.type3Spr, 'share');
      ADShareMgr.clearShareProbCount(Enum_ADShare.AS_Over);
    } else this.removeTripleButton();
  }
  /** Removes the button for three times the gold, so the plain button becomes the main one. */
  removeTripleButton(): void {
    this.btnGet3Node.active = false;
    overUI.setImage(this.btnGetNode, 'b_get0');
  }
  private offerTenTimes(level: number): void {
    this.btnGet3Node.active = false;
    this.btnGet10Node.active = true;
    this.times10Light.run(act.forever(act.rotateBy(1, 120)));

    this.adShare = Enum_AdShareType.Ad;
    GSDK.sendVideoShow(Enum_ADShare.AS_TenTimes);
    ADShareMgr.clearShareProbCount(Enum_ADShare.AS_TenTimes);
    TData.setTenTimesStage(level);
  }

  /** Updates the gold to show and to multiply. It is paid by `settleStage` and `saveNewGold`, not here. */
  includeBattleGold(): void {
    this.goldCount = battleGold(this.outcome);
    this.totalGold = this.outcome.bonus + this.goldCount;
    KVTools.warn(this.outcome.won ? 'total2 = ' : 'total1 = ', this.totalGold);
  }

  /** Lets the displayed gold rise by `added`, up to `to`. */
  countUp({ added, to, seconds }: { added: number; to: number; seconds: number }): void {
    this.goldTarget = to;
    this.setGoldDelta(added / seconds);
  }
  setGoldDelta(perSecond: number): void {
    this.goldDelta = Math.max(1, perSecond);
  }
  setGoldShow(gold: number): void {
    this.curGoldCount = gold;
    showNumberResizingParent(this._goldNum, KVTools.numberToString(gold));
  }
  override update(dt: number): void {
    if (this.goldLight.active) this.goldLight.x = this.goldIcon.x - 58;
    if (this.goldTarget === null) return;
    const step = Math.max(1, Math.floor(this.goldDelta * dt));
    this.setGoldShow(Math.min(this.curGoldCount + step, this.goldTarget));
    if (this.curGoldCount === this.goldTarget) this.goldTarget = null;
  }

  onBtnGetClicked(): void {
    KVTools.log('不看广告');
    shellAds()?.showInterstitial();
    if (this.btnGetNode.opacity > MIN_BUTTON_OPACITY)
      this.onBtnClicked(() => this.goHomeAfterPayment(this.totalGold, 1));
  }
  onBtnGet3Clicked(): void {
    const free = this.outcome.won && GValue.EntityWorld.curLevel === 1;
    this.onBtnClicked(() => (free ? this.AdverSuccess() : this.requestVideo(Enum_ADShare.AS_Over)));
  }
  onBtnGet10Clicked(): void {
    this.onBtnClicked(() => this.requestVideo(Enum_ADShare.AS_TenTimes));
  }
  /** Shows the full amount of gold at once. Calls `then` in the next tick, unless the press must be ignored. */
  private onBtnClicked(then: () => void): void {
    this.goldTarget = null;
    this.setGoldShow(this.goldCount + this.addGoldCount);
    if (!this.ended && this.btnClickAble()) this.after(0, then);
  }
  private requestVideo(point: Enum_ADShare): void {
    this.playVideoOrClose(this.adShare as Enum_AdShareType, point, () => this.AdverSuccess());
  }

  /** Pays the rest of the multiplied gold. If the home screen is already open, coins fly there. */
  AdverSuccess(): void {
    const times = this.tenTimesIcon ? 10 : 3;
    const base = this.totalGold;
    const rest = base * (times - 1);
    KVTools.log('total2 = ', rest);

    payUpTo(this.outcome, this.outcome.paid + rest);
    if (this.ended) GValue.HomeUI?.playGoldEffect(rest);
    else this.goHomeAfterPayment(base * times, times);
  }

  private goHomeAfterPayment(paid: number, times: 1 | 3 | 10): void {
    if (this.ended) return;
    tellHomeScreenGold(paid, times); // the player already has this gold
    this.clickOver();
  }

  /** Opens the home screen. Its new scene removes this popup without `onExit`, so it is counted as closed here. */
  clickOver(): void {
    this.ended = true;
    GValue.PanelCount--;

    const stage = TData.getStage();
    GFunc.preLoadMap(stage);
    const nextGround = loadGround(stage);

    // releases this stage's ground if the next stage has another: all six grounds would fill a small phone's memory
    const { wallAtlas: oldGround } = GValue.EntityWorld.levelData;
    const atlasesToRelease = GValue.AtlasArr;
    if (oldGround !== nextGround) atlasesToRelease.push(oldGround);

    QuilloMgr.setWXBannerShow(false);
    goHome();
  }
}

/** Loads the ground of the next stage, which the home screen shows, and returns the path of its atlas. */
function loadGround(stage: number): string | undefined {
  const row = GConfig.getLevelData(stage);
  if (row) GFunc.load_atlas(row.wallAtlas);
  else KVTools.error('preload wall error', stage);
  return row?.wallAtlas;
}
