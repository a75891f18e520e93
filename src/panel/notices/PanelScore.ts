/** Popup for rating the game with stars. The rating is neither saved nor sent. */
import { guideImages } from '../../battle/hud/pictures';
import { actionFrameTime as frameTime } from '../../common/clock';
import { addLabel, addNode, INK, setLook } from '../../common/widgets/parts';
import { act, type Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { BUTTON_X, modalImages } from '../Dialog';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';

const STARS = 5;
const STEP = 86;

export class PanelScore extends PanelBase {
  static prefabPath = 'prefab/ui/PanelScore';
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = addNode(this.node, 'card');
  readonly bg = modalImages.add(this.body, 'bg');
  readonly title = addLabel(this.body, 'title', 'Do you like the game?', 40, { y: 130, color: INK });
  readonly stars = addNode(this.body, 'stars', { y: 30 });
  /** Empty stars, and the filled ones over them. */
  readonly node_star0 = addNode(this.stars, 'node_star0');
  readonly node_star1 = addNode(this.stars, 'node_star1');
  starArr: readonly Node[] = [];
  score = 0;

  constructor() {
    super();
    for (let i = 0; i < STARS; i++) {
      const x = STEP * (i - (STARS - 1) / 2);
      modalImages.add(this.node_star0, 'star0', { x });
      modalImages.add(this.node_star1, 'star1', { x, active: false });
    }

    const lastStar = this.node_star0.children.at(-1)!;
    lastStar.run(act.forever(act.scaleTo(8 * frameTime, 1.15), act.scaleTo(8 * frameTime, 1)));
    const handX = lastStar.x + 34;
    const hand = guideImages.add(this.stars, 'guide_hand', { x: handX, y: -52, scale: 0.6 }, 'anim');
    hand.run(act.forever(act.moveTo(8 * frameTime, handX - 10, -38), act.moveTo(8 * frameTime, handX, -52)));

    makeButton(modalImages.add(this.body, 'n_btn_cancle', { x: -BUTTON_X, y: -130 }), this.onBtnClicked, this);
    makeButton(modalImages.add(this.body, 'n_btn_sure', { x: BUTTON_X, y: -130 }), this.onBtnClicked, this);
  }

  override onLoad(): void {
    this.starArr = this.node_star1.children;
    for (const [i, star] of this.node_star0.children.entries())
      GFunc.set_click(star, () => this.onStarClicked(i + 1), this);
  }
  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  onStarClicked(score: number): void {
    // the hand that points at the last star is no longer needed
    this.node_star0.parent?.child('anim')?.destroy();
    const lastStar = this.node_star0.children.at(-1)!;
    lastStar.stop();
    setLook(lastStar, { scale: 1 });

    this.score = score;
    for (const [i, star] of this.starArr.entries()) star.active = i < score;
  }

  onBtnClicked(): void {
    if (this.btnClickAble()) this.close();
  }
}
