/** Popup that shows the stamina for followers of the game's official account, but doesn't give it. */
import { Enum_Gb } from '../../common/CommonEnum';
import { addLabel, INK } from '../../common/widgets/parts';
import { GFunc } from '../../services/GFunc';
import { modalImages } from '../Dialog';
import { addprogramUI } from '../PanelAddProgram';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton, readRewards } from '../parts';

export class PanelOfficial extends PanelBase {
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = modalImages.add(this.node, 'bg');
  readonly title = addLabel(this.body, 'title', 'For our followers', 40, { y: 140, color: INK });
  readonly icon = addprogramUI.add(this.body, 'node_power', { x: -110, y: 20 }, 'icon');
  readonly label_power = addLabel(this.body, 'label_power', '', 44, { x: 50, y: 20, color: INK });
  readonly btn_sure = makeButton(modalImages.add(this.body, 'n_btn_sure', { y: -130 }), () => this.close(), this);
  reward_power = 0;
  /** Gold for followers of the official account. Nothing shows it. */
  reward_gold = 0;

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
  }

  init(): void {
    ({ gold: this.reward_gold, power: this.reward_power } = readRewards(Enum_Gb.officialEnter));
    this.label_power.text = `${this.reward_power}Strength`;
  }
}
