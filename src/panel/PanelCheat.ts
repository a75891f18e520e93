/** Lets testers change the player's progress. With `TOLVANE_CHEAT=1`, the home screen has a button for it. */
import { hudImages } from '../battle/hud/pictures';
import { Enum_PropertyId } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { addLabel, addNode, INK } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { Component, EditBox, engine, type Node, Toggles } from '../engine';
import { TData } from '../save/TData';
import { addDarkOverlay, makeButton } from './parts';

const { ArmsMain } = Enum_PropertyId;
const Press = { back: 0, sure: 1, newDay: 2 } as const;

/** Returns the number in a text field, or `old` if the text isn't a whole number. */
const wholeNumberIn = ({ text }: EditBox, old: number): number => (/^\s*-?\d+\s*$/.test(text) ? Number(text) : old);

const WIDTH = 680;
const ROW = 78;
const TOP = 410;

/** x of a label, and x and width of its text field: for one field in a row, or for two side by side. */
const wide = { label: -310, field: 140, width: 330 };
const left = { label: -310, field: 0, width: 110 };
const right = { label: 120, field: 250, width: 110 };

export class PanelCheat extends Component {
  readonly layer = addDarkOverlay(this.node, 200);
  readonly paper = hudImages.addStretched(this.node, 'paper', { width: WIDTH, height: 1000 }, 'paper', 'sliced');
  readonly rows = Array.from({ length: 9 }, (_, i) => addNode(this.node, 'row', { y: TOP - ROW * i }));
  readonly energyInput = this.addField(0, wide, 'energyInput', 'Strength', 'Enter strength', 8);
  readonly goldInput = this.addField(1, wide, 'goldInput', 'Gold', 'Enter coins', 15);
  readonly levelInput = this.addField(2, wide, 'levelInput', '关卡\n', 'Enter levels', 8);
  readonly mainInput = this.addField(3, wide, 'mainInput', 'Primary weapon', 'Enter Levels', 8);
  readonly subIdInput = this.addField(4, left, 'subIdInput', 'Secondary weapon', '输入id', 8);
  readonly subLvInput = this.addField(4, right, 'subLvInput', 'Level', 'Enter Levels', 8);
  readonly dayInput = this.addField(5, left, 'dayInput', 'Day', 'Enter coins', 15);
  readonly weekInput = this.addField(5, right, 'weekInput', 'Week', 'Enter coins', 15);
  readonly scaleInput = this.addField(6, wide, 'scaleInput', 'Enlarge', 'Enter multiples', 8);
  readonly adInput = this.addField(7, wide, 'adInput', '无广告', '0有广告，大于0没广告', 8);

  constructor() {
    super();
    addChoiceWithoutEffect(this.rows[8]!);
    for (const [button, words, x] of [
      [Press.back, 'Return', -215],
      [Press.sure, 'Sure', 0],
      [Press.newDay, 'Next day', 215],
    ] as const) {
      const look = { x, y: -410, width: 196, height: 84, color: { r: 255, g: 205, b: 90 } };
      const node = hudImages.addStretched(this.node, 'paper', look, words, 'sliced');
      makeButton(node, () => this.onBtnClicked(button), this);
      addLabel(node, 'label', words, 32, { color: INK });
    }
  }

  private addField(
    row: number,
    { label, field, width }: typeof wide,
    name: string,
    words: string,
    placeholder: string,
    maxLength: number,
  ): EditBox {
    const holder = this.rows[row]!;
    // the empty line at the end of a label pushes its text up
    const y = words.endsWith('\n') ? -15 : 0;
    addLabel(holder, 'label', words, 28, { x: label, y, anchorX: 0, color: INK }).lineHeight = 30;
    const box = addNode(holder, name, { x: field, width, height: 54 }).getOrAdd(EditBox);
    return Object.assign(box, { placeholder, maxLength });
  }

  override onLoad(): void {
    const equippedWeapon = TData.getCurSubFun();
    for (const [field, value] of [
      [this.adInput, GValue.adCheat ? 1 : 0],
      [this.energyInput, TData.getPower()],
      [this.goldInput, TData.getGold()],
      [this.levelInput, TData.getStage()],
      [this.mainInput, TData.getPropertyLv(ArmsMain)],
      [this.subIdInput, equippedWeapon],
      [this.subLvInput, TData.getPropertyLv_Sub(equippedWeapon)],
      [this.scaleInput, GValue.playerScale],
      [this.dayInput, TData.getLoginRewardDay()],
      [this.weekInput, TData.getLoginRewardWeek()],
    ] as const)
      field.text = String(value);
  }

  onBtnClicked(button: number): void {
    if (button === Press.back) {
      this.removeSelf();
      return;
    }
    if (button === Press.sure) this.applyFields();
    else advanceLoginCalendar();
    Object.assign(GValue, { HomeUI: null, GameUI: null });
    engine.scenes.load('Game');
  }

  removeSelf(): void {
    this.node.destroy();
  }

  private applyFields(): void {
    TData.setPower(wholeNumberIn(this.energyInput, TData.getPower()));
    TData.setGold(wholeNumberIn(this.goldInput, TData.getGold()));

    const stage = wholeNumberIn(this.levelInput, Number.NaN);
    if (!Number.isNaN(stage)) {
      TData.setStage(stage);
      // set even if `setStage` has refused the stage because it doesn't exist
      TData.setMaxPassStage(stage - 1);
    }

    const mainLevel = wholeNumberIn(this.mainInput, TData.getPropertyLv(ArmsMain));
    TData.setPropertyLv(ArmsMain, Math.min(mainLevel, GConfig.MaxMainLevel));

    const weapon = wholeNumberIn(this.subIdInput, 0);
    const maxLevel = GConfig.MaxSubLevel[weapon];
    if (maxLevel) {
      const level = wholeNumberIn(this.subLvInput, TData.getPropertyLv_Sub(weapon));
      TData.setPropertyLv_Sub(weapon, Math.min(level, maxLevel));
      TData.saveLastData(); // the game's next save includes all changes that aren't saved here
    }

    TData.setLoginRewardDay(wholeNumberIn(this.dayInput, TData.getLoginRewardDay()));
    TData.setLoginRewardWeek(wholeNumberIn(this.weekInput, TData.getLoginRewardWeek()));

    GValue.adCheat = wholeNumberIn(this.adInput, GValue.adCheat ? 1 : 0) > 0;
    const scale = Number(this.scaleInput.text);
    if (scale > 0 && Number.isFinite(scale)) GValue.playerScale = scale;
  }
}

/** Goes to the next day of the login calendar, but only if the current gift was claimed. */
function advanceLoginCalendar(): void {
  if (TData.getIsLoginRewardCollected() !== 1) return;
  const day = TData.getLoginRewardDay() + 1;
  TData.setLoginRewardDay(day > 7 ? 1 : day);
  if (day > 7) TData.setLoginRewardWeek(TData.getLoginRewardWeek() + 1);
  TData.setIsLoginRewardCollected(0);
}

function addChoiceWithoutEffect(row: Node): void {
  addLabel(row, 'label', '是否为买量用户', 28, { x: -310, anchorX: 0, color: INK });
  const choice = addNode(row, 'choice', { x: 60 });
  for (const [i, words] of ['Yes', 'No'].entries()) {
    const toggle = hudImages.addStretched(choice, 'tray', { x: 130 * i, width: 44, height: 44 }, words);
    hudImages.add(toggle, 'pass', {}, 'on');
    addLabel(toggle, 'label', words, 28, { x: 32, anchorX: 0, color: INK });
  }
  choice.getOrAdd(Toggles).checked = 'No';
}
