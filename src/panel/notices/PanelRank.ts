/** Leaderboard of the player's friends, rendered by a mini-game host. Without such a host, the list stays empty. */
import { Enum_ADShare } from '../../common/CommonEnum';
import { AtlasImages } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { GSDK } from '../../platform/GSDK';
import { QuilloMgr } from '../../promotion/QuilloMgr';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';

export const rankUI = new AtlasImages('images/panel/rank/package_rank', ['bg', 'list', 'btn_share', 'btn_close']);

const Press = { close: 0, share: 1, left: 2, right: 3 } as const;

export class PanelRank extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelRank';
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = rankUI.add(this.node, 'bg', { y: 20 });
  readonly listSpr = rankUI.add(this.body, 'list', { y: 24 }, 'listSpr');

  constructor() {
    super();
    makeButton(rankUI.add(this.body, 'btn_share', { y: -406 }), () => this.onBtnClicked(Press.share), this);
    makeButton(rankUI.add(this.body, 'btn_close', { x: 305, y: 440 }), () => this.onBtnClicked(Press.close), this);
  }

  create(): void {
    GSDK.createRank(this.listSpr);
  }

  override start(): void {
    GFunc.adjustScreen(this.node);
    QuilloMgr.setWXBannerShow(true);
  }

  override update(): void {
    if (!GConfig.isDevelop) GSDK.updaetSubDomainCanvas();
  }

  /** `Press.left` and `Press.right` turn the pages of the leaderboard, but no button uses them. */
  onBtnClicked(button: number): void {
    if (!this.btnClickAble()) return;
    if (button === Press.close) this.close();
    else if (button === Press.share) ADShareMgr.shareGame(Enum_ADShare.AS_Rank);
    else GSDK.onRankPageBtnClick(button === Press.left ? 0 : 1);
  }

  protected override onClose(): void {
    QuilloMgr.setWXBannerShow(false);
    GSDK.postMessage('close', null);
  }
}
