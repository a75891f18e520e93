/** Asks how the game is liked, in stars. The answer goes nowhere. */
import { guideUI } from '../../battle/hud/pictures';
import { actionFrameTime as f } from '../../common/clock';
import { addLabel, group, INK } from '../../common/widgets/parts';
import { act, type Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { modalPictures } from '../dialogs';
import { PanelBase } from '../PanelBase';
import { addVeil, press } from '../parts';

const STARS = 5;
const STEP = 86;

export class PanelScore extends PanelBase {
  static prefabPath = 'prefab/ui/PanelScore';
  /** Empty stars, and the filled ones over them. */
  node_star0!: Node;
  node_star1!: Node;
  starArr: readonly Node[] = [];
  /** 0 until a star is tapped. */
  score = 0;

  override onLoad(): void {
    this.starArr = this.node_star1.children;
    for (const [i, star] of this.node_star0.children.entries())
      GFunc.set_click(star, () => this.onStarClicked(i + 1), this);
  }
  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  onStarClicked(score: number): void {
    // the hand that invites has done its work
    this.node_star0.parent?.child('anim')?.destroy();
    const last = this.node_star0.children.at(-1)!;
    last.stop();
    Object.assign(last, { scaleX: 1, scaleY: 1 });
    this.score = score;
    for (const [i, star] of this.starArr.entries()) star.active = i < score;
  }

  /** Rate and close. */
  onBtnClicked(): void {
    if (this.btnClickAble()) this.close();
  }
}

export function buildScore(root: Node): void {
  const card = root.getOrAdd(PanelScore);
  addVeil(root, 180);
  const ui = group(root, 'card');
  card.body = ui;
  modalPictures.add(ui, 'bg');
  addLabel(ui, 'title', 'Do you like the game?', 40, { y: 130, color: INK });

  const stars = group(ui, 'stars', { y: 30 });
  card.node_star0 = group(stars, 'node_star0');
  card.node_star1 = group(stars, 'node_star1');
  for (let i = 0; i < STARS; i++) {
    const x = STEP * (i - (STARS - 1) / 2);
    modalPictures.add(card.node_star0, 'star0', { x });
    modalPictures.add(card.node_star1, 'star1', { x, active: false });
  }
  const last = card.node_star0.children.at(-1)!;
  last.run(act.forever(act.scaleTo(8 * f, 1.15), act.scaleTo(8 * f, 1)));
  const hand = guideUI.add(stars, 'guide_hand', { x: last.x + 34, y: -52, scale: 0.6 }, 'anim');
  hand.run(act.forever(act.moveTo(8 * f, last.x + 24, -38), act.moveTo(8 * f, last.x + 34, -52)));

  press(modalPictures.add(ui, 'n_btn_cancle', { x: -113, y: -130 }), card.onBtnClicked, card);
  press(modalPictures.add(ui, 'n_btn_sure', { x: 113, y: -130 }), card.onBtnClicked, card);
}
