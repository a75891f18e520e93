/** The pages of upgrades: the knives with the row of their looks, and the deputy weapon with its tree. */
import { Enum_ADShare, Enum_AdShareType, Enum_PropertyId, Enum_PropertySys } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { addNode, addPart, addTouchBlocker, setLook } from '../common/widgets/parts';
import type { ConfigPropertyArmsMainData } from '../config/records/upgrades';
import { act, Component, engine, type Node } from '../engine';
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

/** Seconds after which the row of looks is built, out of the way of the screen's entrance. */
const STRIP_DELAY = 1;
const HERO_HEIGHT = 150;
/** Centre of the card with the upgrade, and the foot of the tree above it. */
const CARD = -285;
const TREE = -190;
/** From one row of the gold page to the next. */
const GOLD_STEP = 146;
/** A row's own places count from its holder; those of the deputy row lie so far from the card's centre. */
const DEPUTY_ROW = { x: -160, y: CARD - 240 };

export class PropertyUI extends Component {
  home!: HomeUI;
  readonly node_ui = addNode(this.node, 'ui');

  readonly node_arms1 = addNode(this.node_ui, 'arms1', { active: false });
  readonly card1 = propertyUI.add(this.node_arms1, 'card', { y: CARD });
  readonly node_showlistmain = addNode(this.node_arms1, 'showlistmain', { y: -135 });
  readonly arrow = propertyUI.add(this.node_showlistmain, 'arrow', { x: -290 });
  readonly node_listmain = addNode(this.node_showlistmain, 'listmain', { x: -240, anchorX: 0, height: 150 });
  readonly node_arm1_arrowdown = propertyUI.add(this.node_arms1, 'node_arm1_arrowdown', { y: CARD - 78 });
  readonly node_show_arms1 = addNode(this.node_arms1, 'show_arms1', { y: CARD });

  readonly node_arms2 = addNode(this.node_ui, 'arms2', { active: false });
  readonly node_subTree = addNode(this.node_arms2, 'subTree', { y: TREE });
  readonly card2 = propertyUI.add(this.node_arms2, 'card', { y: CARD });
  readonly node_show_arms2 = addNode(this.node_arms2, 'show_arms2', DEPUTY_ROW);

  readonly node_gold = addNode(this.node_ui, 'gold', { active: false });
  readonly goldCards = [CARD, CARD + GOLD_STEP].map((y) => propertyUI.add(this.node_gold, 'card', { y }));
  readonly node_show_gold_kill = addNode(this.node_gold, 'show_gold_kill', { y: CARD + GOLD_STEP });
  readonly node_show_gold_offline = addNode(this.node_gold, 'show_gold_offline', { y: CARD });
  readonly node_shield = addTouchBlocker(this.node, 'shield', { active: false });

  com_arms1!: ItemProperty;
  com_arms2!: ItemProperty;
  /** Gold for each kill, and while the game is closed. */
  private goldRows!: readonly ItemProperty[];
  com_armsubui!: ArmSubUI;
  private strip!: LookStrip;
  /** The deputy weapon that the page shows; one that is not owned is only looked at. */
  selectsub_fun = 0;

  init(): void {
    this.selectsub_fun = TData.getCurSubFun();
    this.com_arms1 = this.addRow(this.node_show_arms1);
    this.com_arms1.init(Enum_PropertyId.ArmsMain);
    this.com_arms2 = this.addRow(this.node_show_arms2);
    this.goldRows = [this.addRow(this.node_show_gold_kill), this.addRow(this.node_show_gold_offline)];
    this.goldRows[0]!.init(Enum_PropertyId.GoldKill);
    this.goldRows[1]!.init(Enum_PropertyId.GoldOffline);
    this.strip = new LookStrip(this.node_showlistmain, this.node_listmain);
    this.node_showlistmain.active = false;
    this.after(STRIP_DELAY, () => this.strip.init_listmain());

    this.com_armsubui = addPart(this.node_subTree, 'ArmSubUI') as ArmSubUI;
    this.com_armsubui.panel = this;
    this.com_armsubui.init();
    this.changeArmsSubEnd(true);
  }

  private addRow(holder: Node): ItemProperty {
    const row = addPart(holder, 'ItemProperty') as ItemProperty;
    row.panel = this;
    return row;
  }

  // --- Pages

  /** Without `animate` the open page is only brought up to date. */
  show(page: Enum_PropertySys, animate = true): void {
    const { home, com_armsubui } = this;
    this.stopLongLvUp();
    this.node_arms1.active = page === ArmsMain;
    this.node_arms2.active = page === ArmsSub;
    this.node_gold.active = page === Gold;
    const rows = this.rowsOf(page);
    if (rows.length === 0) {
      home.movedownPlayer();
      return;
    }
    if (page === ArmsSub) com_armsubui.open();
    for (const row of rows) {
      row.refresh();
      row.checkGuide();
    }
    if (page === ArmsSub && GValue.ArmsSub_TryWill > 0) {
      GSDK.sendVideoShow(AS_TrySub);
      ADShareMgr.clearShareProbCount(AS_TrySub);
    }
    home.moveupPlayer(page === ArmsSub ? com_armsubui.get_player_height() : HERO_HEIGHT);
    if (!animate) return;
    for (const row of rows) row.hide_op();
    this.showAction();
    engine.clock.after(6 * frameTime * 1000, () => {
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
    ui.run(
      act.wait(2 * frameTime),
      act.together(act.moveTo(4 * frameTime, 0, 0), act.scaleTo(4 * frameTime, 1), act.fadeTo(4 * frameTime, 255)),
    );
  }

  stopLongLvUp(): void {
    for (const row of [this.com_arms1, this.com_arms2, ...this.goldRows]) row.stopLongLvUp();
  }

  // --- Looks of the knives

  refreshListMain(): void {
    this.strip.init_listmain();
  }
  changeMain(from: ConfigPropertyArmsMainData, to: ConfigPropertyArmsMainData): void {
    this.strip.changeMain(from, to);
  }
  moveArrowdown(dx: number): void {
    this.node_arm1_arrowdown.x += dx;
  }

  // --- Deputy weapons

  /** A level of that weapon was bought. */
  refresh_sublv(weapon: number): void {
    this.com_armsubui.refresh_fun_lv(weapon);
  }

  /** False when the weapon is the selected one already. */
  changeArmsSubBegin(weapon: number): boolean {
    if (weapon === this.selectsub_fun) return false;
    this.node_shield.active = true;
    this.after(0.1, () => {
      this.node_shield.active = false;
    });
    this.selectsub_fun = weapon;
    this.home.changeSubEffect(weapon);
    this.changeArmsSubEnd();
    return true;
  }

  private changeArmsSubEnd(fromInit = false): void {
    this.com_arms2.init(Enum_PropertyId.ArmsSub, this.selectsub_fun);
    if (!fromInit && GValue.ArmsSub_TryWill > 0 && GValue.ArmsSub_TryWill === this.selectsub_fun) this.tryArmsSub();
  }

  /** A look at another weapon ends with the page. */
  resetSub(): void {
    const equipped = TData.getCurSubFun();
    if (equipped === this.selectsub_fun) return;
    this.selectsub_fun = equipped;
    this.com_armsubui.reset_select();
    this.changeArmsSubEnd();
    this.home.changeSubEffect(equipped);
  }

  /** For a video the offered weapon fights the next stage at a higher level. One that has begun before the video ended
   *  goes on as it began. */
  tryArmsSub(): void {
    const weapon = GValue.ArmsSub_TryWill;
    if (weapon <= 0) return;
    const grant = () => {
      GValue.ArmsSub_TryFinish = weapon;
      GValue.ArmsSub_TryWill = 0;
      TData.setTodayArmsSubTryCount(TData.getTodayArmsSubTryCount() + 1);
      if (this.com_arms2.isValid) this.com_arms2.refresh();
    };
    ADShareMgr.adShare(Enum_AdShareType.Ad, AS_TrySub, grant, grant);
  }
}
