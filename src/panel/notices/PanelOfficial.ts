/** Tells what followers of the game's official account get. It grants nothing itself. */
import { Enum_Gb, Enum_Reward } from '../../common/CommonEnum';
import { KVTools } from '../../common/KVTools';
import { addLabel, INK } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { type Label, Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { modalPictures } from '../dialogs';
import { addprogramUI } from '../PanelAddProgram';
import { PanelBase } from '../PanelBase';
import { addVeil, press } from '../parts';

export class PanelOfficial extends PanelBase {
  label_power!: Label;
  reward_power = 0;
  /** Read, and shown nowhere. */
  reward_gold = 0;

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
  }

  /** "type*amount", joined by "#". */
  init(): void {
    for (const pair of GConfig.getGbData(Enum_Gb.officialEnter).split('#')) {
      const [type, amount, ...more] = KVTools.stringToNumber(pair, '*');
      if (amount === undefined || !Number.isFinite(amount) || more.length > 0) continue;
      if (type === Enum_Reward.Gold) this.reward_gold = amount;
      else if (type === Enum_Reward.Power) this.reward_power = amount;
    }
    this.label_power.text = `${this.reward_power}Strength`;
  }
}

export function buildOfficial(): Node {
  const root = new Node();
  const card = root.getOrAdd(PanelOfficial);
  addVeil(root, 180);
  const ui = modalPictures.add(root, 'bg');
  card.body = ui;
  addLabel(ui, 'title', 'For our followers', 40, { y: 140, color: INK });
  addprogramUI.add(ui, 'node_power', { x: -110, y: 20 }, 'icon');
  card.label_power = addLabel(ui, 'label_power', '', 44, { x: 50, y: 20, color: INK });
  press(modalPictures.add(ui, 'n_btn_sure', { y: -130 }), () => card.close(), card);
  return root;
}
