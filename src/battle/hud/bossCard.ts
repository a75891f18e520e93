/** The card that explains a boss. The boss fight waits until the player closes it with a tap. */
import { actInFrames, playTimeline } from '../../common/beats';
import { act, type Node } from '../../engine';
import type { GameUI } from './GameUI';

/** Distance of the two black bars from the middle of the screen, when they are visible and when they are hidden. */
const VISIBLE_BAR = 640;
const HIDDEN_BAR = 750;
/** `text`: largest width of the text; `top`: y of the card's top; `margin`: least space above and below the text. */
export const CARD_LAYOUT = { width: 600, text: 556, top: -67.5, height: 77, margin: 28 };
/** Values of `z` on the card. Some bosses are shown on it, behind the text. */
export const CARD_DEPTHS = { overlay: -10, boss: -1, text: 1, bars: 10 };

const WIDTH_STEP = 10;

/** Makes the text about as narrow as it can be without an additional line. */
function balanceLines(text: Node, width: number): void {
  text.width = width;
  const { height } = text;
  while (text.height === height && text.width > WIDTH_STEP) text.width -= WIDTH_STEP;
  text.width += WIDTH_STEP;
}

function fitPaper(paper: Node, text: Node): void {
  balanceLines(text, CARD_LAYOUT.text);
  paper.height = Math.max(CARD_LAYOUT.height, text.height + 2 * CARD_LAYOUT.margin);
  paper.y = CARD_LAYOUT.top - paper.height / 2;
}

export class BossCard {
  /** What a tap does: null until the card is complete, and after the first tap. */
  private onTap: (() => void) | null = null;

  constructor(private readonly hud: GameUI) {}

  /** Opens the card part by part. Each entry of the timeline begins with its start time, in animation frames. */
  show(text: string, closed?: () => void): void {
    const { bossTips: label, bossTipNode: card, gameNode, node } = this.hud;
    this.onTap = null;
    label.text = text;
    card.active = true;

    const { overlay, topBar, bottomBar, tapHint, message, icon, line, paper } = this.parts();
    overlay.z = CARD_DEPTHS.overlay;
    for (const part of [tapHint, message]) part.z = CARD_DEPTHS.text;
    for (const bar of [topBar, bottomBar]) bar.z = CARD_DEPTHS.bars;

    fitPaper(paper, label.node);
    for (const part of [overlay, icon, paper]) part.active = false;

    // the HUD may be scaled down, but the bars must be at the edges of the screen
    const visibleY = VISIBLE_BAR / node.scaleY;
    const hiddenY = HIDDEN_BAR / node.scaleY;
    const acceptTap = () => {
      this.onTap = () => this.close(closed);
    };
    playTimeline(this.hud, [
      [0, tapHint, { opacity: 0 }],
      [0, line, { scaleY: 0 }],
      [0, label.node, { opacity: 0 }],
      [0, gameNode, {}, actInFrames.fadeTo(5, 0)],
      [0, topBar, { x: 0, y: hiddenY, scaleY: 1 }, actInFrames.moveTo(4, 0, visibleY)],
      [0, bottomBar, { x: 0, y: -hiddenY, scaleY: 1 }, actInFrames.moveTo(4, 0, -visibleY)],
      [4, overlay, { active: true }],
      [6, icon, { active: true }, actInFrames.scaleTo(3, 1.1), actInFrames.scaleTo(4, 1)],
      [9, line, {}, actInFrames.scaleTo(3, 1)],
      [
        12,
        paper,
        { active: true, opacity: 255, scaleX: 0.1, scaleY: 0.9 },
        actInFrames.scaleTo(4, 1.03, 1),
        actInFrames.scaleTo(3, 1),
      ],
      [19, label.node, {}, actInFrames.fadeTo(4, 255)],
      [31, tapHint, {}, actInFrames.fadeTo(4, 255)],
      [35, acceptTap],
    ]);
  }

  closeIfComplete(): void {
    const { onTap } = this;
    this.onTap = null;
    onTap?.();
  }

  /** Closes the card part by part. Each entry of the timeline begins with its start time, in animation frames. */
  private close(closed?: () => void): void {
    const { bossTipNode: card, gameNode, node } = this.hud;
    const { overlay, topBar, bottomBar, tapHint, icon, line, paper } = this.parts();
    const hiddenY = HIDDEN_BAR / node.scaleY;
    // `closed` moves a boss that is shown on the card back to the battle, so it is called before the card is hidden
    const finish = () => {
      closed?.();
      card.active = false;
    };

    playTimeline(this.hud, [
      [0, tapHint, { opacity: 0 }],
      [0, paper, {}, actInFrames.scaleTo(3, 1.25, 1.15), actInFrames.scaleTo(3, 0.15, 0.8), act.set({ opacity: 0 })],
      [7, line, {}, actInFrames.scaleTo(3, 1, 0)],
      [10, icon, { active: false }],
      [7, topBar, {}, actInFrames.scaleTo(3, 1, 1.1), actInFrames.moveTo(4, 0, hiddenY)],
      [7, bottomBar, {}, actInFrames.scaleTo(3, 1, 1.1), actInFrames.moveTo(4, 0, -hiddenY)],
      [13, overlay, { active: false }],
      [13, gameNode, {}, actInFrames.fadeTo(5, 255)],
      [18, finish],
    ]);
  }

  /** Finds the card's nodes by the names that `buildBossCard` gives them. */
  private parts() {
    const { bossTipNode } = this.hud;
    const part = (path: string) => bossTipNode.child(path)!;
    return {
      overlay: part('layer'),
      topBar: part('top'),
      bottomBar: part('bot'),
      tapHint: part('click'),
      message: part('tips'), // holds the next three
      icon: part('tips/p'),
      line: part('tips/l'),
      paper: part('tips/k'),
    };
  }
}
