/** What is pressed on cards and on the home screen: real buttons, and only those that can be seen. */
import { GValue } from '../../src/common/GValue';
import type { Node } from '../../src/engine';
import { find, type Sight } from './eyes';
import type { Finger } from './Finger';

/** What each card is answered with, the first button that is there. */
const answers: Readonly<Record<string, readonly string[]>> = {
  GuideUI: ['circle', 'rect', 'screen'],
  PanelLevelGuide: ['close'],
  bossTips: ['click'],
  PanelFriend: ['friend_btn'],
  PanelRevive: ['revive'],
  PanelNew: ['btn_close'],
  PanelOver: ['b_get', 'b_get3'],
  PanelOffline: ['btn_normal'],
};
/** What anything else offers is taken, or it is closed. */
const usual = ['btn_get', 'btn_close', 'close'];

/** Videos are watched for another life and for company, not for more gold. */
const costsVideo = (card: Node, button: Node) =>
  card.name !== 'PanelRevive' && find(button, 'video', 'sp_get') !== null;

/** Seconds between two presses. */
const PAUSE = 0.45;
/** Seconds for which a new home screen is looked at. */
const LOOK = 1.2;
/** Height beside the pages of upgrades, as a share of the view. */
const BESIDE = 0.85;

export class Menus {
  private restsUntil = 0;
  /** Cards that were answered, by name, with the number of presses. */
  readonly pressed = new Map<string, number>();

  constructor(private readonly finger: Finger) {}

  get isBusy(): boolean {
    return this.finger.isTapping || this.finger.seconds < this.restsUntil;
  }
  private press(node: Node, why: string): void {
    this.finger.tell(`presses ${node.name} (${why})`);
    this.finger.press(node);
    this.restsUntil = this.finger.seconds + PAUSE;
  }

  /** Answers the topmost card that has something to press. False when there is none. */
  pressPopupButton({ cards }: Sight): boolean {
    for (const card of [...cards].reverse()) {
      const names = answers[card.name] ?? usual;
      const button = names.map((name) => find(card, name)).find((found) => found && !costsVideo(card, found));
      if (!button) continue;
      if (!this.isBusy) {
        this.press(button, card.name);
        this.pressed.set(card.name, (this.pressed.get(card.name) ?? 0) + 1);
      }
      return true;
    }
    return false;
  }

  /** The start button, once the home screen has come in. */
  get startButton(): Node | null {
    const home = GValue.HomeUI?.node;
    const button = home && find(home, 'btn_start');
    return button && !find(home, 'node_gray') ? button : null;
  }
  pressStart(): void {
    const button = this.startButton;
    if (button && !this.isBusy) this.press(button, 'home');
  }

  /** A tap beside the open page of upgrades closes it. False when none is open. */
  closePage(): boolean {
    const home = GValue.HomeUI?.node;
    if (!home || !find(home, 'btn_lvup', 'board_btn_max')) return false;
    const { width, height } = this.finger.engine.view;
    if (!this.isBusy) {
      this.finger.tap({ x: width / 2, y: BESIDE * height });
      this.wait();
    }
    return true;
  }

  wait(seconds = LOOK): void {
    this.restsUntil = this.finger.seconds + seconds;
  }
}
