/** The upgrade pages: the knives with the row of their looks, the second weapon with its tree, and gold. */
import { Enum_ADShare, Enum_AdShareType, Enum_PropertyId, Enum_PropertySys } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { addNode, addScreenPart, addTouchBlocker, setLook } from '../common/widgets/parts';
import type { ConfigPropertyArmsMainData } from '../config/records/upgrades';
import { act, Component, engine, type Node, TouchBlocker } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import type { ArmSubUI } from './ArmSubUI';
import type { HomeUI } from './HomeUI';
import type { ItemProperty } from './ItemProperty';
import { LookStrip } from './LookStrip';
import { propertyUI } from './pictures';

const { ArmsMain, ArmsSub, Gold } = Enum_PropertySys;
const { AS_TrySub } = Enum_ADShare;

/** Seconds until the row of knife looks is created, so that this work is not done while the home screen opens. */
const STRIP_DELAY = 1;
const HERO_Y = 150;
/** y of the background behind the lowest upgrade of a page, and y of the tree's lower end. */
const CARD_Y = -285;
const TREE_Y = -190;
const GOLD_ROW_DISTANCE = 146;
/** Animation frames for which an opening page first waits, and then grows. */
const OPENING_WAIT = 2;
const OPENING_GROWTH = 4;
/** Position of the second weapon's row. Its text and button are 240 above this point, on the image `card2`. */
const DEPUTY_ROW = { x: -160, y: CARD_Y - 240 };

export class PropertyUI extends Component {
  home!: HomeUI;
  readonly node_ui = addNode(this.node, 'ui');

  readonly node_arms1 = addNode(this.node_ui, 'arms1', { active: false });
  readonly card1 = propertyUI.add(this.node_arms1, 'card', { y: CARD_Y });
  readonly node_showlistmain = addNode(this.node_arms1, 'showlistmain', { y: -135 });
  readonly arrow = propertyUI.add(this.node_showlistmain, 'arrow', { x: -284 });
  readonly node_listmain = addNode(this.node_showlistmain, 'listmain', { x: -240, anchorX: 0, height: 150 });
  readonly node_arm1_arrowdown = propertyUI.add(this.node_arms1, 'node_arm1_arrowdown', { y: CARD_Y - 78 });
  readonly node_show_arms1 = addNode(this.node_arms1, 'show_arms1', { y: CARD_Y });

  readonly node_arms2 = addNode(this.node_ui, 'arms2', { active: false });
  readonly node_subTree = addNode(this.node_arms2, 'subTree', { y: TREE_Y });
  readonly card2 = propertyUI.add(this.node_arms2, 'card', { y: CARD_Y });
  readonly node_show_arms2 = addNode(this.node_arms2, 'show_arms2', DEPUTY_ROW);

  readonly node_gold = addNode(this.node_ui, 'gold', { active: false });
  readonly goldCards = [CARD_Y, CARD_Y + GOLD_ROW_DISTANCE].map((y) => propertyUI.add(this.node_gold, 'card', { y }));
  readonly node_show_gold_kill = addNode(this.node_gold, 'show_gold_kill', { y: CARD_Y + GOLD_ROW_DISTANCE });
  readonly node_show_gold_offline = addNode(this.node_gold, 'show_gold_offline', { y: CARD_Y });
  readonly node_shield = addTouchBlocker(this.node, 'shield', { active: false });

  com_arms1!: ItemProperty;
  com_arms2!: ItemProperty;
  private goldRows!: readonly ItemProperty[];
  com_armsubui!: ArmSubUI;
  private strip!: LookStrip;
  /** The second weapon that the page shows. The player may not own it yet. */
  selectsub_fun = 0;

  override onLoad(): void {
    // only a tap beside the page closes it
    for (const paper of [this.card1, this.node_arm1_arrowdown, this.card2, ...this.goldCards])
      paper.getOrAdd(TouchBlocker);
  }

  init(): void {
    const equippedWeapon = TData.getCurSubFun();
    this.selectsub_fun = equippedWeapon;

    this.com_arms1 = this.addUpgradeItem(this.node_show_arms1);
    this.com_arms1.init(Enum_PropertyId.ArmsMain);
    this.com_arms2 = this.addUpgradeItem(this.node_show_arms2); // initialised below, by `showSelectedWeapon`
    this.goldRows = [this.addUpgradeItem(this.node_show_gold_kill), this.addUpgradeItem(this.node_show_gold_offline)];
    this.goldRows[0]!.init(Enum_PropertyId.GoldKill);
    this.goldRows[1]!.init(Enum_PropertyId.GoldOffline);

    const { node_showlistmain: stripWithArrow, node_listmain: stripArea } = this;
    this.strip = new LookStrip(stripWithArrow, stripArea);
    stripWithArrow.active = false; // `init_listmain` shows it if the knives have changed their look
    this.after(STRIP_DELAY, () => this.strip.init_listmain());

    this.com_armsubui = addScreenPart(this.node_subTree, 'ArmSubUI') as ArmSubUI;
    this.com_armsubui.panel = this;
    this.com_armsubui.init();

    this.showSelectedWeapon({ fromInit: true });
  }

  private addUpgradeItem(holder: Node): ItemProperty {
    const row = addScreenPart(holder, 'ItemProperty') as ItemProperty;
    row.panel = this;
    return row;
  }

  /** If `animate` is false, the page is updated without playing its opening. */
  show(page: Enum_PropertySys, { animate = true } = {}): void {
    const { home, com_armsubui } = this;
    this.stopLongLvUp();

    this.node_arms1.active = page === ArmsMain;
    this.node_arms2.active = page === ArmsSub;
    this.node_gold.active = page === Gold;

    const rows = this.rowsOf(page);
    const isNoPageOpen = rows.length === 0;
    if (isNoPageOpen) {
      home.movedownPlayer();
      return;
    }

    if (page === ArmsSub) com_armsubui.open();
    for (const row of rows) {
      row.refresh();
      row.checkGuide();
    }

    const offersTrial = page === ArmsSub && GValue.ArmsSub_TryWill > 0;
    if (offersTrial) {
      GSDK.sendVideoShow(AS_TrySub);
      ADShareMgr.clearShareProbCount(AS_TrySub);
    }

    home.moveupPlayer(page === ArmsSub ? com_armsubui.get_player_height() : HERO_Y);
    if (!animate) return;

    for (const row of rows) row.hide_op(); // the buy buttons return when the page has opened
    this.showAction();
    const openingMilliseconds = (OPENING_WAIT + OPENING_GROWTH) * frameTime * 1000;
    engine.clock.after(openingMilliseconds, () => {
      for (const row of rows) if (row.isValid) row.show_op();
    });
  }

  private rowsOf(page: Enum_PropertySys): readonly ItemProperty[] {
    if (page === ArmsMain) return [this.com_arms1];
    if (page === ArmsSub) return [this.com_arms2];
    return page === Gold ? this.goldRows : [];
  }

  private showAction(): void {
    const { node_ui: ui } = this;
    ui.stop();
    setLook(ui, { opacity: 0, scale: 0.9, x: -180, y: -80 });

    const growthSeconds = OPENING_GROWTH * frameTime;
    ui.run(
      act.wait(OPENING_WAIT * frameTime),
      act.together(act.moveTo(growthSeconds, 0, 0), act.scaleTo(growthSeconds, 1), act.fadeTo(growthSeconds, 255)),
    );
  }

  stopLongLvUp(): void {
    for (const row of [this.com_arms1, this.com_arms2, ...this.goldRows]) row.stopLongLvUp();
  }

  refreshListMain(): void {
    this.strip.init_listmain();
  }
  changeMain(from: ConfigPropertyArmsMainData, to: ConfigPropertyArmsMainData): void {
    this.strip.changeMain(from, to);
  }
  moveArrowdown(dx: number): void {
    this.node_arm1_arrowdown.x += dx;
  }

  /** Shows in the weapon tree that a level of a second weapon was bought. */
  refresh_sublv(weapon: number): void {
    this.com_armsubui.refresh_fun_lv(weapon);
  }

  /** Selects a second weapon. Returns false if it was selected already. */
  changeArmsSubBegin(weapon: number): boolean {
    if (weapon === this.selectsub_fun) return false;

    const touchBlocker = this.node_shield; // keeps out a quick second tap
    touchBlocker.active = true;
    this.after(0.1, () => {
      touchBlocker.active = false;
    });

    this.selectsub_fun = weapon;
    this.home.changeSubEffect(weapon); // on the hero
    this.showSelectedWeapon();
    return true;
  }

  /** Shows the selected weapon's upgrade. Unless `fromInit`, requests the video if the weapon is offered as a trial. */
  private showSelectedWeapon({ fromInit = false } = {}): void {
    this.com_arms2.init(Enum_PropertyId.ArmsSub, this.selectsub_fun);
    const offeredWeapon = GValue.ArmsSub_TryWill;
    if (!fromInit && offeredWeapon > 0 && offeredWeapon === this.selectsub_fun) this.tryArmsSub();
  }

  /** When the page closes, a weapon that was only looked at is replaced by the equipped one. */
  resetSub(): void {
    const equipped = TData.getCurSubFun();
    if (equipped === this.selectsub_fun) return;
    this.selectsub_fun = equipped;
    this.com_armsubui.reset_select();
    this.showSelectedWeapon();
    this.home.changeSubEffect(equipped);
  }

  /** Requests the video for a trial. Once it counts as watched, the offered weapon is on trial in the next stage. */
  tryArmsSub(): void {
    const weapon = GValue.ArmsSub_TryWill;
    if (weapon <= 0) return;

    const grantTrial = () => {
      GValue.ArmsSub_TryFinish = weapon;
      GValue.ArmsSub_TryWill = 0;
      TData.setTodayArmsSubTryCount(TData.getTodayArmsSubTryCount() + 1);
      if (this.com_arms2.isValid) this.com_arms2.refresh();
    };

    ADShareMgr.adShare(Enum_AdShareType.Ad, AS_TrySub, undefined, grantTrial);
  }
}
