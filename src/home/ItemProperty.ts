/** The row of an upgrade. A press on its buy button buys a level if the gold suffices; holding the button buys more. */
import { hudImages } from '../battle/hud/pictures';
import { Enum_Num, Enum_PropertyId } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { DWType } from '../common/Types';
import type { PfNum } from '../common/widgets/PfNum';
import { addLabel, addNode, addNumber, INK, setLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, Component, type Frame, type Node, Sprite, type TouchEvents } from '../engine';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import type { PropertyUI } from './PropertyUI';
import { propertyUI } from './pictures';
import { type UpgradeKind, upgradeKinds } from './upgradeKinds';

const { ArmsMain, ArmsSub } = Enum_PropertyId;

/** Seconds until a held button buys the second level, and from then on each further level. */
const FIRST_REPEAT_DELAY = 1;
const REPEAT_DELAY = 0.2;

const VALUE_COLOR = { r: 240, g: 240, b: 150 };
/** Colors of the price. Both colors are light, because the digits have dark outlines. */
const PRICE_COLOR = { r: 255, g: 255, b: 255 };
const UNAFFORDABLE_COLOR = { r: 190, g: 182, b: 200 };

export class ItemProperty extends Component {
  panel!: PropertyUI;

  readonly node_content = addNode(this.node, 'content');
  readonly node_shine = propertyUI.add(this.node_content, 'shine_line', { y: -22, active: false });
  readonly node_font = propertyUI.add(this.node_content, 'font_attack', { y: 30 });
  readonly node_icon = propertyUI.add(this.node_content, 'icon_goldkill', { x: -190, active: false });
  readonly node_value = addNode(this.node_content, 'value', { y: -22 });
  readonly node_max = propertyUI.add(this.node_content, 'max_attack', {
    y: -22,
    active: false,
    color: { r: 255, g: 255, b: 150 },
  });
  readonly node_level_main = addNode(this.node_content, 'level_main', { x: -190 });
  readonly main_icon = addNode(this.node_level_main, 'main_icon', { y: 20 });
  readonly sp_main_icon = addNode(this.main_icon, 'picture', { scale: 1.4 }).getOrAdd(Sprite);
  readonly node_main_lv = addNode(this.node_level_main, 'main_lv', { y: -31 });

  /** The buy button, in two forms: `node_btn` with the price, or `node_btn_max` if no level can be bought. */
  readonly node_op = addNode(this.node, 'op', { x: 190 });
  readonly node_btn = addNode(this.node_op, 'btn');
  readonly btn_lvup = propertyUI.add(this.node_btn, 'board_btn', {}, 'btn_lvup');
  readonly node_cost = addNode(this.btn_lvup, 'cost', { y: 4 });
  readonly sp_icon_gold = propertyUI.add(this.node_cost, 'icon_gold');
  readonly node_costNum = addNode(this.node_cost, 'costNum', { x: 30, scale: 0.8 });
  readonly node_btn_max = propertyUI.add(this.node_op, 'board_btn_max', { active: false });

  readonly label_tip = addLabel(this.node, 'label', '', 34, { x: 140, y: 240, active: false, color: INK });
  readonly node_label = this.label_tip.node;

  propertyId: Enum_PropertyId = ArmsMain;
  /** The second weapon that this row upgrades; 0: none. */
  fun = 0;
  lv = 0;
  value = 0;
  cost = 0;
  private readonly com_value = addNumber(this.node_value, Enum_Num.Blood, {
    atlas: hudImages.atlas,
    spacing: 4,
    scale: 0.75,
  });
  private readonly com_cost = addNumber(this.node_costNum, Enum_Num.Blood, {
    atlas: hudImages.atlas,
    spacing: 4,
    scale: 0.5,
    anchorX: 0,
  });
  private com_main_lv: PfNum | null = null;

  /** Seconds until the held button buys the next level; infinite if the button isn't held. */
  private longClickTime = Number.POSITIVE_INFINITY;

  /** If the row is created while its page is closed, this runs when the page first opens. */
  override onLoad(): void {
    const events = this.btn_lvup.events<TouchEvents>();
    const stopBuying = () => this.stopLongLvUp();
    events.on('touchStart', this.onBuyPressed, this);
    events.on('touchEnd', stopBuying, this);
    events.on('touchCancel', stopBuying, this);

    const showMaxTip = () => GFunc.showFloatTips('', GValue.Atlas_HomeUI, 'tip_font_lvfull');
    GFunc.set_click(this.node_btn_max, showMaxTip, this);
  }

  private get kind(): UpgradeKind {
    return upgradeKinds[this.propertyId]!;
  }

  init(id: Enum_PropertyId, weapon = 0): void {
    this.propertyId = id;
    this.fun = weapon;

    const { title, icon } = this.kind;
    propertyUI.setImage(this.node_font, title);
    this.node_icon.active = icon !== undefined;
    if (icon) propertyUI.setImage(this.node_icon, icon);

    this.com_value.color = VALUE_COLOR;
    this.refresh();
  }

  private nextLevelRow(): object | undefined {
    return this.kind.nextLevel(this.fun, this.lv);
  }

  refresh({ hasBoughtLevel = false } = {}): void {
    const { kind, fun: weapon } = this;
    const isKnives = this.propertyId === ArmsMain;
    const isSecondWeapon = this.propertyId === ArmsSub;
    const isOwned = !isSecondWeapon || TData.hasListSub(weapon);

    const savedLevel = isOwned ? kind.levelValueAndCost(weapon) : null; // if not owned, the numbers are hidden
    if (savedLevel) [this.lv, this.value, this.cost] = savedLevel;

    // a second weapon that isn't owned shows only this text
    this.node_label.active = !isOwned;
    this.label_tip.text = weapon === DWType.Mecha ? 'Sign in and claim' : 'Not Claim';
    setLook(this.node_op, { ...kind.buttonPosition, active: isOwned });
    setLook(this.node_content, { ...kind.textPosition, active: isOwned });

    this.node_level_main.active = isKnives;
    if (isKnives) this.showKnifeLook();
    else if (isSecondWeapon && hasBoughtLevel) this.panel.refresh_sublv(weapon);

    this.com_value.setString(GFunc.getNumString(this.value));
    this.showCost();

    const isOnTrial = isSecondWeapon && isOwned && GValue.ArmsSub_TryFinish === weapon;
    this.showValueOrMax(isOnTrial);
    this.showBuyButtonOrMax(isOnTrial);
    this.refreshBtns();
  }

  /** A trial raises a second weapon to a higher level for one stage: "max" then replaces the value. */
  private showValueOrMax(isOnTrial: boolean): void {
    this.node_value.active = !isOnTrial;
    this.node_max.active = isOnTrial;
  }

  /** "max" replaces the buy button during a trial, and if there is no further level. */
  private showBuyButtonOrMax(isOnTrial: boolean): void {
    const isBuyable = !isOnTrial && this.nextLevelRow() !== undefined;
    this.node_btn.active = isBuyable;
    this.node_btn_max.active = !isBuyable;
    if (!isBuyable) this.stopLongLvUp();
  }

  private showKnifeLook(): void {
    const look = GConfig.getPropertyData_Main()?.imageId ?? 1;
    const atlas = TData.hasEdgeKnife() ? propertyUI.atlas : GValue.Atlas_Game;
    GFunc.changeAtlasSprite(atlas, this.sp_main_icon, `k${look}`);
    this.panel.home.change_arms1();

    this.com_main_lv ??= addNumber(this.node_main_lv, Enum_Num.SubLv, { atlas: propertyUI.atlas, spacing: 0 });
    this.com_main_lv.setString(`l${this.lv}`);
  }

  /** Shows the price, and moves it with its coin so that both are roughly centred on the button. */
  private showCost(): void {
    const { com_cost, node_costNum: holder, node_cost } = this;
    com_cost.setString(GFunc.getNumString(this.cost));
    node_cost.x = -(holder.x + com_cost.size.width * 0.5 * holder.scaleX) / 2;
  }

  refreshBtns(): void {
    if (!this.isValid) return;
    const isAffordable = TData.getGold() >= this.cost;
    propertyUI.setImage(this.btn_lvup, isAffordable ? 'board_btn' : 'board_btn_gray');
    propertyUI.setImage(this.sp_icon_gold, isAffordable ? 'icon_gold' : 'icon_gold_gray');
    this.com_cost.color = isAffordable ? PRICE_COLOR : UNAFFORDABLE_COLOR;
  }

  show_op(): void {
    const { node_op: buyButton } = this;
    const isOwned = this.node_content.active;
    buyButton.active = isOwned;
    buyButton.stop();
    setLook(buyButton, { scale: 0.7 });
    buyButton.run(act.scaleTo(3 * frameTime, 1.05), act.scaleTo(3 * frameTime, 1));
  }
  hide_op(): void {
    this.node_op.active = false;
  }

  /** Starts the tutorial step that points at the buy button, if it is due; a tap there buys a level. */
  checkGuide(): void {
    const { guide } = this.kind;
    if (guide) GValue.GuideUI.checkGuide(guide.id, this.btn_lvup, () => this.onClickBtnLvup());
  }

  private onBuyPressed(): void {
    this.longClickTime = FIRST_REPEAT_DELAY;
    this.onClickBtnLvup();
  }
  stopLongLvUp(): void {
    this.longClickTime = Number.POSITIVE_INFINITY;
  }

  override update(dt: number): void {
    this.longClickTime -= dt;
    if (this.longClickTime > 0) return;
    this.longClickTime = REPEAT_DELAY;
    this.onClickBtnLvup();
  }

  onClickBtnLvup(): void {
    const { node_op: buyButton } = this;
    buyButton.stop();
    buyButton.run(act.scaleTo(2 * frameTime, 0.8), act.scaleTo(3 * frameTime, 1));

    if (!this.nextLevelRow()) {
      this.stopLongLvUp(); // holding the button buys no more
      return;
    }

    if (TData.getGold() >= this.cost) {
      this.buyLevel();
      return;
    }

    this.stopLongLvUp();
    const isGoldOffered = this.panel.home.goldLessPopupPanelGold(() => this.refreshBtns());
    if (isGoldOffered) return;

    const { x, y } = buyButton.toWorld();
    GFunc.showFloatTips('', GValue.Atlas_HomeUI, 'tip_font_gold', { x, y: y + 70 });
  }

  /** The level is changed before the gold, because `setGold` saves both. */
  private buyLevel(): void {
    const { home } = this.panel;
    const { saveLevel, reportLevel, guide, sound } = this.kind;
    const level = this.lv + 1;

    const oldLook = GFunc.getCurMainChange();
    saveLevel(this.fun, level);
    const save = true;
    TData.setGold(TData.getGold() - this.cost, save);

    home.refreshGold();

    const newLook = GFunc.getCurMainChange();
    if (oldLook && newLook && oldLook !== newLook) {
      GFunc.changePlayerMainWeapon();
      this.panel.changeMain(oldLook, newLook);
    }

    reportLevel?.(this.fun, level);
    if (guide && TData.getGuideStep() < guide.step) {
      GSDK.sendGuideReport(guide.step);
      TData.setGuideStep(guide.step);
    }

    this.refresh({ hasBoughtLevel: true });
    GAudio.playSound(sound);
    this.lvupAction();
  }

  private lvupAction(): void {
    const { node_value: value, node_shine: shine, sp_main_icon: knifeImage } = this;

    value.stop();
    value.run(act.scaleTo(3 * frameTime, 1.5), act.scaleTo(5 * frameTime, 1));

    shine.stop();
    setLook(shine, { active: true, opacity: 255, scale: 1 });
    shine.run(
      act.scaleTo(4 * frameTime, 1.9, 1.8),
      act.together(act.scaleTo(4 * frameTime, 2.2, 3.6), act.fadeTo(4 * frameTime, 0)),
      act.set({ active: false }),
    );

    this.kind.playEffect(this.panel.home);
    if (this.propertyId === ArmsMain)
      this.after(8 * frameTime, () => flashKnife(knifeImage.node.parent!, knifeImage.frame));
  }
}

function flashKnife(holder: Node, knifeFrame: Frame | null): void {
  propertyUI
    .add(holder, 'main_shine_2')
    .run(
      act.scaleTo(2 * frameTime, 1.1),
      act.together(act.scaleTo(5 * frameTime, 2.3, 1.9), act.fadeTo(5 * frameTime, 0)),
      act.destroySelf,
    );

  const darkCopy = addNode(holder, 'double', { scale: 0.8, z: -1 });
  darkCopy.getOrAdd(Sprite).frame = knifeFrame;
  darkCopy.color = { r: 0, g: 0, b: 0 };
  darkCopy.run(
    act.scaleTo(3 * frameTime, 2.4),
    act.together(act.scaleTo(3 * frameTime, 1), act.fadeTo(3 * frameTime, 0)),
    act.destroySelf,
  );

  propertyUI
    .add(holder, 'main_shine_1', { opacity: 0 })
    .run(
      act.wait(3 * frameTime),
      act.set({ opacity: 255 }),
      act.scaleTo(3 * frameTime, 2.05, 0.55),
      act.together(act.scaleTo(5 * frameTime, 3.05, 0.8), act.fadeTo(5 * frameTime, 0)),
      act.destroySelf,
    );
}
