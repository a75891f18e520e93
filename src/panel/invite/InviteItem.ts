/** One row in the list of invited friends, with or without a friend. */
import { KVTools } from '../../common/KVTools';
import { addLabel, INK } from '../../common/widgets/parts';
import type { InviteData } from '../../config/records/upgrades';
import { Component, Sprite } from '../../engine';
import { GNetUp } from '../../platform/network/GNetUp';
import { TData } from '../../save/TData';
import { makeButton } from '../parts';
import type { PanelInvite } from './PanelInvite';
import { inviteUI } from './pictures';

const FADED_OPACITY = 90;

export class InviteItem extends Component {
  readonly row = inviteUI.add(this.node, 'row');
  readonly numLabel = addLabel(this.row, 'numLabel', '', 26, { x: -214, color: INK });
  /** This image has a fixed size, because avatars from the internet can have any size. */
  readonly headSpr = inviteUI.addStretched(this.row, 'head', { x: -152 }).get(Sprite)!;
  readonly rewardLab = addLabel(this.row, 'rewardLab', '', 26, { x: -12, color: INK });
  readonly stateSpr = inviteUI.add(this.row, 'getted', { x: 166 }, 'stateSpr');
  readonly getBtn = makeButton(inviteUI.add(this.row, 'claim', { x: 166 }), this.onBtnGetClicked, this);

  private _data: InviteData | null = null;
  private diamonds = 0;
  private panel!: PanelInvite;

  /** `friend` is null in an empty row. `diamonds`: the reward for a friend. */
  create(friend: InviteData | null, rowNumber: number, diamonds: number, panel: PanelInvite): void {
    this.panel = panel;
    this._data = friend;
    this.diamonds = diamonds;
    this.rewardLab.text = `+${diamonds}Diamond`;
    this.numLabel.text = String(rowNumber);

    this.headSpr.node.opacity = friend ? 255 : FADED_OPACITY;
    if (friend?.avatar) KVTools.setUrlFrame(friend.avatar, this.headSpr);
    this.refreshUI();
  }

  /** Shows the claim button, or the mark of a claimed reward; neither in an empty row. */
  refreshUI(): void {
    const isClaimed = this._data?.status === 1;
    this.stateSpr.active = isClaimed;
    this.getBtn.active = this._data !== null && !isClaimed;
  }

  /** Asks the server for the reward. If the server accepts several requests, each of them pays the reward. */
  onBtnGetClicked(): void {
    const friend = this._data;
    if (!friend) return;
    GNetUp.sendInviteReward(friend.openid, () => {
      friend.status = 1;
      TData.setDiamond(TData.getDiamond() + this.diamonds);
      TData.saveLastData();
      if (!this.isValid) return;
      this.refreshUI();
      this.panel.playDiamondEffect(this.diamonds);
    });
  }
}
