/** The card that explains a boss. The battle waits until the player closes it with a tap. */
import { actInFrames, playTimeline } from '../../common/beats';
import { act, type Node } from '../../engine';
import type { GameUI } from './GameUI';

const { fadeTo, moveTo, scaleTo } = actInFrames;

/** Distance of the two black bars from the middle of the screen, when they are visible and when they are hidden. */
const EDGE = 640;
const BEYOND = 750;
/** Layout of the card. `text`: width of the text; `top`: y of the upper edge; `margin`: space above and below the text. */
export const CARD = { width: 600, text: 556, top: -67.5, height: 77, margin: 18 };

/** Units by which `balance` makes the text narrower each time. */
const STEP = 10;

/** Makes all lines about equally long: the text becomes as narrow as it can be without an additional line. */
function balance(text: Node, width: number): void {
  text.width = width;
  const { height } = text;
  while (text.height === height && text.width > STEP) text.width -= STEP;
  text.width += STEP;
}

function fitCard(card: Node, text: Node): void {
  balance(text, CARD.text);
  card.height = Math.max(CARD.height, text.height + 2 * CARD.margin);
  card.y = CARD.top - card.height / 2;
}

export class BossCard {
  /** Whether the card is complete and waits for a tap. */
  private ready = false;
  private closed: (() => void) | undefined;

  constructor(private readonly hud: GameUI) {}

  show(text: string, closed?: () => void): void {
    const { bossTips, bossTipNode, gameNode, node } = this.hud;
    this.closed = closed;
    this.ready = false;
    bossTips.text = text;
    bossTipNode.active = true;
    const { layer, top, bot, click, p, l, k, f } = this.parts();
    // a boss that is shown on the card has z -1, so it is behind the text
    for (const [part, z] of [
      [layer, -10],
      [top, 10],
      [bot, 10],
      [click, 1],
      [bossTipNode.child('tips')!, 1],
    ] as const)
      part.z = z;
    fitCard(k, f);
    for (const part of [layer, p, k]) part.active = false;
    const scale = node.scaleY;
    playTimeline(this.hud, [
      [0, click, { opacity: 0 }],
      [0, l, { scaleY: 0 }],
      [0, f, { opacity: 0 }],
      [0, gameNode, {}, fadeTo(5, 0)],
      [0, top, { x: 0, y: BEYOND / scale, scaleY: 1 }, moveTo(4, 0, EDGE / scale)],
      [0, bot, { x: 0, y: -BEYOND / scale, scaleY: 1 }, moveTo(4, 0, -EDGE / scale)],
      [4, layer, { active: true }],
      [6, p, { active: true }, scaleTo(3, 1.1), scaleTo(4, 1)],
      [9, l, {}, scaleTo(3, 1)],
      [12, k, { active: true, opacity: 255, scaleX: 0.1, scaleY: 0.9 }, scaleTo(4, 1.03, 1), scaleTo(3, 1)],
      [19, f, {}, fadeTo(4, 255)],
      [31, click, {}, fadeTo(4, 255)],
      [
        35,
        () => {
          this.ready = true;
        },
      ],
    ]);
  }

  /** Called for every tap on the card. Closes the card, if it is complete and not closing yet. */
  tap(): void {
    if (!this.ready) return;
    this.ready = false;
    this.hide();
  }

  private hide(): void {
    const { bossTipNode, gameNode, node } = this.hud;
    const { layer, top, bot, click, p, l, k } = this.parts();
    const scale = node.scaleY;
    playTimeline(this.hud, [
      [0, click, { opacity: 0 }],
      [0, k, {}, scaleTo(3, 1.25, 1.15), scaleTo(3, 0.15, 0.8), act.set({ opacity: 0 })],
      [7, l, {}, scaleTo(3, 1, 0)],
      [
        10,
        () => {
          p.active = false;
        },
      ],
      [7, top, {}, scaleTo(3, 1, 1.1), moveTo(4, 0, BEYOND / scale)],
      [7, bot, {}, scaleTo(3, 1, 1.1), moveTo(4, 0, -BEYOND / scale)],
      [13, layer, { active: false }],
      [13, gameNode, {}, fadeTo(5, 255)],
      [
        18,
        () => {
          const { closed } = this;
          this.closed = undefined;
          closed?.();
          bossTipNode.active = false;
        },
      ],
    ]);
  }

  private parts() {
    const { bossTipNode } = this.hud;
    const part = (path: string) => bossTipNode.child(path)!;
    return {
      layer: part('layer'),
      top: part('top'),
      bot: part('bot'),
      click: part('click'),
      p: part('tips/p'),
      l: part('tips/l'),
      k: part('tips/k'),
      f: part('tips/k/f'),
    };
  }
}
