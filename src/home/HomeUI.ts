/** The home screen: gold and stamina, the upgrade pages, and the button that starts the next stage. It is created
 *  anew after every stage. The result, if there is one, is in `GValue` (`GameOverGold` and so on). */
import { Enum_Gb, Enum_Loading, Enum_Panel, Enum_PropertySys } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import type { PfNum } from '../common/widgets/PfNum';
import { addScreenPart } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { E_GuideId } from '../config/records/guide';
import {
  type Atlas,
  act,
  Button,
  Component,
  engine,
  type Label,
  type Node,
  type Skeleton,
  type Sprite,
} from '../engine';
import { GSDK } from '../platform/GSDK';
import { QuilloMgr } from '../promotion/QuilloMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import * as buttons from './buttons';
import * as companions from './companions';
import * as counters from './counters';
import { DeputySwitch, FEET_Y, playOnce } from './DeputySwitch';
import * as gifts from './gifts';
import { showGround } from './ground';
import { playHideAction, playReturnAction, showButton } from './motions';
import * as offline from './offline';
import { type PageButton, Pages } from './Pages';
import type { PropertyUI } from './PropertyUI';
import * as chain from './popupChain';
import { preloadPopups, removePopups } from './popups';
import type { StageUI } from './StageUI';

const { ArmsMain, ArmsSub, Gold } = Enum_PropertySys;
/** How much lower the counters and the settings button lie if `Has_TopBar` is set. */
const STATUS_BAR_HEIGHT = 44;
const OVERLAY_OPACITY = 240;
/** The large advertisement (`showMatrixAd`) shows only if a later stage than this one was passed. */
const AD_STAGE = 4;
const TENFOLD_COINS = 100;

type BlockReason = 'return' | 'unlock' | 'page' | 'switch' | 'leave';

export class HomeUI extends Component {
  // --- Fields that `buildHomeUI` sets
  node_logo!: Node;
  node_stage!: Node;
  btn_start!: Node;
  /** Touch area that starts the stage; it also covers the hero. */
  btn_start_layer!: Node;
  node_left!: Node;
  node_right!: Node;
  node_gray!: Node;
  node_property!: Node;
  node_bottom!: Node;
  /** Moves up while a page is open, with the hero (in `show_player`) and effects behind it (in `effect_player`). */
  node_player!: Node;
  show_player!: Node;
  effect_player!: Node;
  /** Coins that rise round the hero while the gold page is open. */
  skel_gold_up!: Skeleton;
  node_shield!: Node;
  node_grayShield!: Node;

  node_gold!: Node;
  node_gold_icon!: Node;
  node_gold_num!: Node;
  node_power!: Node;
  node_power_icon!: Node;
  node_power_num!: Node;
  node_power_recover!: Node;
  label_powerTime!: Label;
  node_setting!: Node;
  btn_setting!: Node;

  node_offline!: Node;
  node_offline_num!: Node;
  sp_offline_full!: Sprite;
  sp_offline_recover_full!: Sprite;
  node_offline_font_full!: Node;
  node_offline_font_get!: Node;
  gift_power!: Node;
  gift_gold!: Node;
  node_loginReward!: Node;
  yearGiftNode!: Node;
  node_rank!: Node;
  rankRP!: Node;
  node_addprogram!: Node;
  node_cheat!: Node;

  pageButtons!: readonly PageButton[];
  icon_sys_arms1!: Node;
  show_sys_arms1_shadow!: Node;
  icon_sys_arms2!: Node;

  atlas_gameui!: Atlas | null;
  atlas_homeui!: Atlas | null;

  // --- Fields that the home screen sets itself
  com_gold: PfNum | null = null;
  /** Gold that the player already has, but whose coins have not reached the counter yet. */
  flyingGold = 0;
  com_power: PfNum | null = null;
  com_offline_num: PfNum | null = null;
  com_stage!: StageUI;
  com_property!: PropertyUI;
  pages!: Pages;
  private readonly deputySwitch = new DeputySwitch(this);
  node_friend2: Node | null = null;
  node_friend3: Node | null = null;

  /** Whether the home screen opened with the result of a stage. Later, `check_popup` removes this result. */
  readonly isAnotherGame = this.isGameAgain();
  private readonly blockReasons = new Set<BlockReason>();
  private isGiftUpdateDue = false;

  // --- Opening the home screen

  override onLoad(): void {
    // until `endUiINAction`, because a quick second tap on the result screen may arrive here
    this.blockTouches('return', true);

    this.pages = new Pages(this, this.pageButtons);
    const [main, deputy] = this.pageButtons as [PageButton, PageButton];

    const reactToPress: [button: Node, react: () => void][] = [
      [this.node_offline, () => offline.onClickBtnOffline(this)],
      [this.gift_power, gifts.onClickBtnGiftPower],
      [this.gift_gold, gifts.onClickBtnGiftGold],
      [this.btn_setting, buttons.onClickBtnSetting],
      [main.button, () => this.onClickBtnSysArmsMain()],
      [deputy.button, () => this.onClickBtnSysArmsSub()],
      [this.btn_start_layer, () => this.onClickBtnStart()],
      [this.node_addprogram, buttons.click_addprogram],
    ];
    for (const [button, react] of reactToPress) GFunc.set_click(button, react, this);

    const reactToRelease: [node: Node, react: () => void, pressedScale: number][] = [
      [this.yearGiftNode, () => chain.popupPanelYearGift(this), 0.95],
      [this.node_rank, () => buttons.onBtnRankClicked(this), 1],
      [this.node_loginReward, () => chain.popup_loginReward(this), 0.95],
      [this.node_cheat, () => buttons.onBtnCheat(this), 0.95],
    ];
    for (const [node, react, pressedScale] of reactToRelease) {
      const button = node.getOrAdd(Button);
      button.pressedScale = pressedScale;
      button.onClick(react, this);
    }

    this.pages.resetSysIconAction(); // the images on the page buttons bob up and down
    this.node_cheat.active = GConfig.isCheat;
    const nearlyInvisible = 1;
    this.node_cheat.opacity = GConfig.cheatShow ? 255 : nearlyInvisible;
    GValue.Atlas_HomeUI = this.atlas_homeui;
  }

  init(): void {
    counters.initCounters(this);
    offline.initOffline(this);
    this.com_stage = addScreenPart(this.node_stage, 'StageUI') as StageUI;
    this.com_stage.init(TData.getStage());

    this.initPropertySys();
    gifts.updatePowerGiftOffer(this);
    gifts.updateGoldGiftOffer(this);
    buttons.refreshYearGift(this);
    this.refresh_addprogram();
  }

  private initPropertySys(): void {
    const upgradePages = addScreenPart(this.node_property, 'PropertyUI') as PropertyUI;
    this.com_property = upgradePages;
    GFunc.adjustScreen(upgradePages.node);

    this.pages.init();
    // before `init`, which uses the home screen
    upgradePages.home = this;
    upgradePages.init();
    upgradePages.show(Enum_PropertySys.None);

    this.pages.init_sysbtn();
    this.refresh_sys_lvuptip();
    this.change_arms1(); // the image on the knives' button
    this.change_Sublogo(); // the image on the button for second weapons
  }

  override start(): void {
    GValue.IsInGame = false;
    if (GValue.Has_TopBar)
      for (const node of [this.node_power, this.node_gold, this.node_setting]) node.y -= STATUS_BAR_HEIGHT;
    buttons.keepSettingsClearOfMenu(this);

    this.node_friend2 = companions.createCompanion(this.node, 2);
    this.node_friend3 = companions.createCompanion(this.node, 3);

    if (this.isAnotherGame) this.returnFromStage();
    else this.endUiINAction(); // shows what is due, such as popups

    this.setBtnLoginReward();
    this.showAds();
    GSDK.setUserCloudStorage();
    GSDK.checkRecieveGift();
    QuilloMgr.addMoreGamesButton(this.node_left);

    preloadPopups(this, 'PanelSetting');
    // in stage 1 the player hardly needs the other popups
    if (TData.getStage() > 1) preloadPopups(this, 'PanelOffline', 'PanelPower', 'PanelGold', 'PanelPassStage');

    showGround();
    GFunc.creditOpenPurchases();
  }

  override onDestroy(): void {
    if (GValue.HomeUI === this) GValue.HomeUI = null;
  }

  private showAds(): void {
    const isBackFromStage = this.isAnotherGame;
    const isLargeAd =
      isBackFromStage &&
      !chain.checkPopupAble(this, Enum_Panel.LoginReward) &&
      TData.getMaxPassStage() > AD_STAGE &&
      engine.random() * 100 < GConfig.getIntegerParameter(Enum_Gb.MatrixAdProb);

    if (isLargeAd) {
      KVTools.log('展示矩阵广告');
      GSDK.showMatrixAd();
      GSDK.hideGridAd();
      QuilloMgr.setWXBannerShow(false);
    } else {
      KVTools.log('展示原生模板格子广告');
      GSDK.showCustomAd();
    }
  }

  // --- Coming back from a stage; then tutorial steps and popups

  isGameAgain(): boolean {
    return GValue.GameOverGold >= 0;
  }

  /** Hides most widgets while the earned gold, which is already paid, flies into its counter. */
  private returnFromStage(): void {
    GFunc.setPlayerVisible(false);
    this.showWidgets(false);
    const completeReturn = () => this.playGameAgainAction();

    const { GameOverGold: gold, GameOverTenTimes: isTenfold, GameOverTimes: isMultiplied } = GValue;
    GValue.GameOverTenTimes = GValue.GameOverTimes = false;
    if (gold === 0) {
      completeReturn();
      return;
    }

    const onGoldArrived = () => {
      completeReturn();
      const hasWonLastStage = GValue.GameFinalStage;
      if (!hasWonLastStage) return;
      GFunc.showFloatTips('', this.atlas_homeui, 'tip_font_stage');
      GValue.GameFinalStage = false;
    };

    if (isTenfold) this.playMostGoldEffect(gold, onGoldArrived, TENFOLD_COINS);
    else if (isMultiplied) this.playMostGoldEffect(gold, onGoldArrived);
    else this.playGoldEffect(gold, onGoldArrived);
  }

  private showWidgets(on: boolean): void {
    const { node_logo, node_bottom, node_stage, node_right, node_left, node_friend2, node_friend3 } = this;
    for (const node of [node_logo, node_bottom, node_stage, node_right, node_left]) node.active = on;
    this.showStartButton(on);
    for (const node of [node_friend2, node_friend3]) if (node) node.active = on;
  }

  /** Shows the hero and the widgets again after a stage. */
  private playGameAgainAction(): void {
    GFunc.setPlayerVisible(true);
    this.showWidgets(true);
    playReturnAction(this);

    const end = () => {
      const hasNewStage = GValue.ChangeStage;
      if (!hasNewStage) return this.endUiINAction();
      GValue.ChangeStage = false;
      this.after(frameTime, () => this.endUiINAction());
    };

    this.node_stage.opacity = 0;
    this.node_stage.run(act.fadeTo(5 * frameTime, 255), act.wait(frameTime), end);
  }

  /** Shows what is due: a new page button, then a tutorial step or popups. */
  private endUiINAction(): void {
    this.blockTouches('return', false);

    const startTutorialOrPopups = () => {
      if (!this.checkGuide()) chain.check_popup(this);
    };

    const isWeaponButtonNew = GValue.FirstGetSub;
    if (!isWeaponButtonNew) {
      startTutorialOrPopups();
      return;
    }

    GValue.FirstGetSub = false;
    this.blockTouches('unlock', true);
    this.pages.unlock_sysbtn([ArmsSub], () => {
      this.blockTouches('unlock', false);
      startTutorialOrPopups();
    });
  }

  /** Starts a tutorial step if one is due, and returns whether it did. */
  private checkGuide(): boolean {
    const [main, deputy] = this.pageButtons as [PageButton, PageButton];
    const steps: [E_GuideId, Node, () => void][] = [
      [E_GuideId.ClickBtnSysMain, main.button, () => this.onClickBtnSysArmsMain()],
      [E_GuideId.ClickBtnSysSub, deputy.button, () => this.onClickBtnSysArmsSub()],
      [E_GuideId.ClickBtnMainMap, this.com_stage.btn_mainmap, () => GFunc.popup_mainmap()],
    ];

    return steps.map(([id, node, tapped]) => GValue.GuideUI.checkGuide(id, node, tapped)).includes(true);
  }

  // --- Touch blockers, START button and dark overlay

  /** Adds or removes a reason to block touches on the home screen. */
  blockTouches(reason: BlockReason, on: boolean): void {
    if (on) this.blockReasons.add(reason);
    else this.blockReasons.delete(reason);
    this.node_shield.active = this.blockReasons.size > 0;
  }
  showShield(): void {
    this.node_grayShield.active = true;
  }
  hideShield(): void {
    this.node_grayShield.active = false;
  }

  showStartButton(on: boolean): void {
    showButton(this.btn_start, on, this.node_bottom.scaleX);
  }

  /** Shows or hides the dark overlay behind an open page. While the overlay fades out, touches go through it. */
  showPageOverlay(on: boolean): void {
    const { node_gray } = this;
    node_gray.stop();

    if (!on) {
      GFunc.clear_click(node_gray);
      node_gray.run(act.fadeTo(3 * frameTime, 0), act.set({ active: false }));
      return;
    }

    GFunc.set_click(node_gray, this.onClickLayerGray, this);
    if (!node_gray.active) Object.assign(node_gray, { active: true, opacity: 0 });
    node_gray.run(act.fadeTo(5 * frameTime, OVERLAY_OPACITY));
  }

  // --- Starting a stage, moving the hero, showing allies

  private onClickBtnStart(): void {
    const hasPaid = TData.usePower(GFunc.stageStaminaCost());
    // if little stamina is left, a gift of stamina may become available and be offered below
    gifts.updatePowerGiftOffer(this);

    if (hasPaid) {
      GSDK.reportStep(Enum_Loading.StartGame);
      this.startGame(TData.getStage());
    } else if (TData.getHasGiftPower() && gifts.can_popup_panelPower()) gifts.onClickBtnGiftPower();
    else GFunc.showFloatTips('', this.atlas_homeui, 'tip_font_power');
  }

  /** Takes no stamina for the stage: that is up to the caller. */
  startGame(level: number): void {
    this.deputySwitch.completeNow();
    GFunc.changePlayerParentToMap();
    companions.flyOffAndDestroy(this.node_friend2, 2);
    companions.flyOffAndDestroy(this.node_friend3, 3);

    this.refreshPower();
    // before `removePopups`: otherwise each popup would show an ad as it closes
    GValue.IsInGame = true;
    removePopups(this.node);
    GSDK.hideCustomAd();
    GSDK.hideMatrixAd();

    this.blockTouches('leave', true);
    playHideAction(this, () => {
      this.blockTouches('leave', false);
      this.node.active = false;
      GValue.EntityWorld.gameStart(level);
    });
  }

  moveupPlayer(y: number): void {
    GFunc.changePlayerParentToUI(this.show_player);
    GValue.EntityWorld.player.node.z = 100;
    this.movePlayer(y);
  }
  movedownPlayer(): void {
    this.movePlayer(0);
  }
  private movePlayer(y: number): void {
    this.node_player.stop();
    this.node_player.run(act.moveTo(5 * frameTime, 0, y));
  }

  refreshFriend2(): void {
    companions.showOrHideCompanion(this.node_friend2, 2);
  }
  refreshFriend3(): void {
    companions.showOrHideCompanion(this.node_friend3, 3);
  }

  // --- Counters of gold and stamina, and offline gold

  refreshGold(value = -1): void {
    counters.refreshGold(this, value);
  }
  refreshPower(): void {
    counters.refreshPower(this);
  }
  refreshPowerRecover(): void {
    counters.refreshPowerRecover(this);
  }
  playGoldEffect(amount: number, done?: (() => void) | null): void {
    counters.playGoldEffect(this, amount, done);
  }
  playMostGoldEffect(amount: number, done?: (() => void) | null, coins = 40): void {
    counters.playMostGoldEffect(this, amount, done, coins);
  }
  reducePowerAction(count: number, { minus = true } = {}): void {
    counters.reducePowerAction(this, count, minus);
  }
  refreshOffline(): void {
    offline.refreshOffline(this);
  }
  refreshOfflineRecover(): void {
    offline.refreshOfflineRecover(this);
  }
  getOfflineGoldValue(amount: number): void {
    offline.getOfflineGoldValue(this, amount);
  }

  // --- Gifts and side buttons

  refresh_gift_power(): void {
    this.updateGiftsNextTick();
  }
  refresh_gift_gold(): void {
    this.updateGiftsNextTick();
  }
  /** Waits one tick: the gifts depend on the number of watched videos, which rises only after the reward was paid. */
  private updateGiftsNextTick(): void {
    if (this.isGiftUpdateDue) return;
    this.isGiftUpdateDue = true;
    this.after(0, () => {
      this.isGiftUpdateDue = false;
      gifts.updatePowerGiftOffer(this);
      gifts.updateGoldGiftOffer(this);
    });
  }
  goldLessPopupPanelGold(collected: () => void): boolean {
    return gifts.goldLessPopupPanelGold(this, collected);
  }
  setBtnLoginReward(): void {
    buttons.setBtnLoginReward(this);
  }
  refresh_addprogram(): void {
    buttons.refresh_addprogram(this);
  }

  // --- Upgrades and their effects

  get cur_sysBtn(): Enum_PropertySys {
    return this.pages.cur_sysBtn;
  }
  onClickBtnSysArmsMain(): void {
    this.pages.changeBtnSys(ArmsMain);
  }
  onClickBtnSysArmsSub(): void {
    this.pages.changeBtnSys(ArmsSub);
  }
  onClickBtnSysGold(): void {
    this.pages.changeBtnSys(Gold);
  }
  /** Called when the player taps the dark overlay behind the open page. */
  private onClickLayerGray(): void {
    if (this.cur_sysBtn === ArmsMain) this.onClickBtnSysArmsMain();
    else if (this.cur_sysBtn === ArmsSub) this.onClickBtnSysArmsSub();
    else if (this.cur_sysBtn === Gold) this.onClickBtnSysGold();
  }
  refresh_sys_lvuptip(show = true): void {
    this.pages.refresh_sys_lvuptip(show);
  }
  change_arms1(): void {
    this.pages.change_arms1();
  }
  change_Sublogo(): void {
    this.pages.change_Sublogo();
  }
  /** Called when the player gets a further knife ring: the edge ring also changes the look of the knives. */
  refreshListMain(): void {
    this.com_property.refreshListMain();
    this.change_arms1();
  }
  changeSubEffect(weapon: number): void {
    this.deputySwitch.changeSubEffect(weapon);
  }

  effect_main_lvup(): void {
    playOnce(this.effect_player, 'skel_main_lvup_circle', { y: FEET_Y, scale: 0.9 });
    this.after(2 * frameTime, () => {
      for (const { holder } of GValue.EntityWorld.player.rings)
        for (const knife of holder?.knivesCmp.knives ?? []) playOnce(knife, 'skel_main_lvup_shine');
    });
  }
  effect_gold_lvup(): void {
    playOnce(this.effect_player, 'skel_gold_lvup', { y: FEET_Y });
  }
  effect_sub_lvup(): void {
    playOnce(this.effect_player, 'skel_sub_lvup', { y: FEET_Y }, 'show');
  }
}
