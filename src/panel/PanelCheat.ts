/** For those who test the game: sets the player's progress by hand and begins the home screen anew. Only a build with the
 *  setting `TOLVANE_CHEAT` has the button that opens it. Its fields lie over everything that is drawn. */
import { gameUI } from '../battle/hud/pictures';
import { Enum_PropertyId } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { addLabel, group, INK } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { Component, EditBox, engine, type Node, Toggles } from '../engine';
import { TData } from '../save/TData';
import { addVeil, press } from './parts';

const { ArmsMain } = Enum_PropertyId;
const Press = { back: 0, sure: 1, newDay: 2 } as const;

/** Text that is no whole number keeps the value that was there. */
const whole = ({ text }: EditBox, old: number): number => (/^\s*-?\d+\s*$/.test(text) ? Number(text) : old);

export class PanelCheat extends Component {
  adInput!: EditBox;
  energyInput!: EditBox;
  goldInput!: EditBox;
  levelInput!: EditBox;
  mainInput!: EditBox;
  subIdInput!: EditBox;
  subLvInput!: EditBox;
  scaleInput!: EditBox;
  dayInput!: EditBox;
  weekInput!: EditBox;

  override onLoad(): void {
    const weapon = TData.getCurSubFun();
    for (const [field, value] of [
      [this.adInput, GValue.adCheat ? 1 : 0],
      [this.energyInput, TData.getPower()],
      [this.goldInput, TData.getGold()],
      [this.levelInput, TData.getStage()],
      [this.mainInput, TData.getPropertyLv(ArmsMain)],
      [this.subIdInput, weapon],
      [this.subLvInput, TData.getPropertyLv_Sub(weapon)],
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
    if (button === Press.sure) this.change();
    else nextDay();
    Object.assign(GValue, { HomeUI: null, GameUI: null });
    engine.scenes.load('Game');
  }

  removeSelf(): void {
    this.node.destroy();
  }

  change(): void {
    TData.setPower(whole(this.energyInput, TData.getPower()));
    TData.setGold(whole(this.goldInput, TData.getGold()));
    const stage = whole(this.levelInput, Number.NaN);
    if (!Number.isNaN(stage)) {
      TData.setStage(stage);
      // also when there is no such stage
      TData.setMaxPassStage(stage - 1);
    }
    TData.setPropertyLv(ArmsMain, Math.min(whole(this.mainInput, TData.getPropertyLv(ArmsMain)), GConfig.MaxMainLevel));
    const weapon = whole(this.subIdInput, 0);
    const most = GConfig.MaxSubLevel[weapon];
    if (most) {
      const level = whole(this.subLvInput, TData.getPropertyLv_Sub(weapon));
      TData.setPropertyLv_Sub(weapon, Math.min(level, most), true);
    }
    TData.setLoginRewardDay(whole(this.dayInput, TData.getLoginRewardDay()));
    TData.setLoginRewardWeek(whole(this.weekInput, TData.getLoginRewardWeek()));
    GValue.adCheat = whole(this.adInput, GValue.adCheat ? 1 : 0) > 0;
    const scale = Number(this.scaleInput.text);
    if (scale > 0 && Number.isFinite(scale)) GValue.playerScale = scale;
  }
}

/** A day that was not collected stays. */
function nextDay(): void {
  if (TData.getIsLoginRewardCollected() !== 1) return;
  const day = TData.getLoginRewardDay() + 1;
  TData.setLoginRewardDay(day > 7 ? 1 : day);
  if (day > 7) TData.setLoginRewardWeek(TData.getLoginRewardWeek() + 1);
  TData.setIsLoginRewardCollected(0);
}

// --- The prefab

const WIDTH = 680;
const ROW = 78;
const TOP = 410;

/** Fields from top to bottom, two of them in a row where they belong together. */
type Field = readonly [
  name: Extract<keyof PanelCheat, `${string}Input`>,
  label: string,
  placeholder: string,
  most: number,
];
const rows: readonly (readonly Field[])[] = [
  [['energyInput', 'Strength', 'Enter strength', 8]],
  [['goldInput', 'Gold', 'Enter coins', 15]],
  [['levelInput', '关卡\n', 'Enter levels', 8]],
  [['mainInput', 'Primary weapon', 'Enter Levels', 8]],
  [
    ['subIdInput', 'Secondary weapon', '输入id', 8],
    ['subLvInput', 'Level', 'Enter Levels', 8],
  ],
  [
    ['dayInput', 'Day', 'Enter coins', 15],
    ['weekInput', 'Week', 'Enter coins', 15],
  ],
  [['scaleInput', 'Enlarge', 'Enter multiples', 8]],
  [['adInput', '无广告', '0有广告，大于0没广告', 8]],
];

export function buildCheat(root: Node): void {
  const panel = root.getOrAdd(PanelCheat);
  addVeil(root, 200);
  gameUI.stretch(root, 'bg4', { width: WIDTH, height: 1000 }, 'paper', 'sliced');
  for (const [i, fields] of rows.entries()) {
    const row = group(root, 'row', { y: TOP - ROW * i });
    for (const [k, [name, label, placeholder, maxLength]] of fields.entries()) {
      // the second one has the right end of the row
      const text = addLabel(row, 'label', label, 28, {
        x: k ? 120 : -310,
        // one of them has an empty second line
        y: label.endsWith('\n') ? -15 : 0,
        anchorX: 0,
        color: INK,
      });
      text.lineHeight = 30;
      const width = fields.length > 1 ? 110 : 330;
      const field = group(row, name, { x: k ? 250 : fields.length > 1 ? 0 : 140, width, height: 54 }).getOrAdd(EditBox);
      Object.assign(field, { placeholder, maxLength });
      Object.assign(panel, { [name]: field });
    }
  }
  addChoice(group(root, 'row', { y: TOP - ROW * rows.length }));
  for (const [button, words, x] of [
    [Press.back, 'Return', -215],
    [Press.sure, 'Sure', 0],
    [Press.newDay, 'Next day', 215],
  ] as const) {
    const look = { x, y: -410, width: 196, height: 84, color: { r: 255, g: 205, b: 90 } };
    const node = press(gameUI.stretch(root, 'bg4', look, words, 'sliced'), () => panel.onBtnClicked(button), panel);
    addLabel(node, 'label', words, 32, { color: INK });
  }
}

/** It changes its own marks only. */
function addChoice(row: Node): void {
  addLabel(row, 'label', '是否为买量用户', 28, { x: -310, anchorX: 0, color: INK });
  const choice = group(row, 'choice', { x: 60 });
  for (const [i, words] of ['Yes', 'No'].entries()) {
    const toggle = gameUI.stretch(choice, 'tray', { x: 130 * i, width: 44, height: 44 }, words);
    gameUI.add(toggle, 'pass', {}, 'on');
    addLabel(toggle, 'label', words, 28, { x: 32, anchorX: 0, color: INK });
  }
  choice.getOrAdd(Toggles).checked = 'No';
}
