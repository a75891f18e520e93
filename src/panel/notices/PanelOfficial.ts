/** Tells what followers of the game's official account get. It grants nothing itself. */
import { Enum_Gb } from '../../common/CommonEnum';
import { addLabel, INK } from '../../common/widgets/parts';
import type { Label, Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { modalPictures } from '../dialogs';
import { addprogramUI } from '../PanelAddProgram';
import { PanelBase } from '../PanelBase';
import { addVeil, press, readRewards } from '../parts';

export class PanelOfficial extends PanelBase {
  label_power!: Label;
  reward_power = 0;
  /** Read, and shown nowhere. */
  reward_gold = 0;

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
  }

  init(): void {
    ({ gold: this.reward_gold, power: this.reward_power } = readRewards(Enum_Gb.officialEnter));
    this.label_power.text = `${this.reward_power}Strength`;
  }
}

export function buildOfficial(root: Node): void {
  const card = root.getOrAdd(PanelOfficial);
  addVeil(root, 180);
  const ui = modalPictures.add(root, 'bg');
  card.body = ui;
  addLabel(ui, 'title', 'For our followers', 40, { y: 140, color: INK });
  addprogramUI.add(ui, 'node_power', { x: -110, y: 20 }, 'icon');
  card.label_power = addLabel(ui, 'label_power', '', 44, { x: 50, y: 20, color: INK });
  press(modalPictures.add(ui, 'n_btn_sure', { y: -130 }), () => card.close(), card);
}
