/** List of friends whom the player has invited, with a reward for each. */
import { Enum_ADShare, Enum_Gb } from '../../common/CommonEnum';
import { addNode, addScreenPart, setLook } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { InviteData } from '../../config/records/upgrades';
import { Node, ScrollView } from '../../engine';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';
import type { InviteItem } from './InviteItem';
import { inviteUI } from './pictures';

const ROW = { width: 500, height: 100 };
/** Maximum number of empty rows below the friends. The whole list has at most `MAX_ROWS` rows. */
const EMPTY_ROWS = 10;
const MAX_ROWS = 100;
const DEFAULT_DIAMONDS = 20;

export class PanelInvite extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/Invite/PanelInvite';

  readonly layer = addDarkOverlay(this.node, 180);
  readonly uiNode = inviteUI.add(this.node, 'panel', {}, 'uiNode');
  readonly scrollNode = addNode(this.uiNode, 'scrollNode', { width: 540, height: 630, y: 43 });
  readonly listNode = setLook(new Node('listNode'), { width: 540, anchorY: 1 });
  readonly btn_invite = makeButton(inviteUI.add(this.uiNode, 'invite', { y: -354 }), this.onBtnInviteClicked, this);
  readonly btn_close = makeButton(inviteUI.add(this.uiNode, 'close', { x: 274, y: 396 }), this.onBtnCloseClicked, this);

  constructor() {
    super();
    this.scrollNode.getOrAdd(ScrollView).content = this.listNode;
  }

  override start(): void {
    GFunc.adjustScreen(this.uiNode);
  }

  create(friends: readonly InviteData[]): void {
    this.createList(friends.slice(0, MAX_ROWS));
  }

  private createList(friends: readonly InviteData[]): void {
    const diamonds = GConfig.getIntegerParameter(Enum_Gb.InviteDiamond) || DEFAULT_DIAMONDS;
    const rowCount = Math.min(MAX_ROWS, friends.length + EMPTY_ROWS);
    this.listNode.height = ROW.height * rowCount;

    this.listNode.destroyChildren();
    for (let i = 0; i < rowCount; i++) {
      const item = addScreenPart(this.listNode, 'Panel/Invite/InviteItem') as InviteItem;
      item.node.y = -ROW.height * (i + 0.5);
      item.create(friends[i] ?? null, i + 1, diamonds, this);
    }
  }

  /** Switches the rows in view on, and all others off. */
  override update(): void {
    const half = this.scrollNode.height / 2;
    for (const node of this.listNode.children) {
      const y = node.y + this.listNode.y;
      node.active = y + ROW.height / 2 >= -half && y - ROW.height / 2 <= half;
    }
  }

  /** Does nothing: the row itself shows that its reward was claimed. */
  playDiamondEffect(_amount: number): void {}

  onBtnCloseClicked(): void {
    if (this.btnClickAble()) this.close();
  }
  onBtnInviteClicked(): void {
    if (this.btnClickAble()) ADShareMgr.shareGame(Enum_ADShare.AS_Invite);
  }
}
