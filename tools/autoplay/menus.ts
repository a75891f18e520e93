/** What is pressed on cards and on the home screen: real buttons, and only those that can be seen. */
import { GValue } from '../../src/common/GValue';
import { type Node, Sprite } from '../../src/engine';
import { find, isVisible, type Sight } from './eyes';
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
/** Levels that are bought on one visit, at most. */
const MOST = 60;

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
  answer({ cards }: Sight): boolean {
    for (const card of cards.toReversed()) {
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

/** Buys upgrades as long as the gold lasts: the knives first, every third time the second weapon. */
export class Shopping {
  private readonly pages: ('sys_arms1' | 'sys_arms2')[];
  private open: string | null = null;
  private bought = 0;

  constructor(
    private readonly finger: Finger,
    private readonly menus: Menus,
    visit: number,
  ) {
    this.pages = visit % 3 === 2 ? ['sys_arms2', 'sys_arms1'] : ['sys_arms1', 'sys_arms2'];
  }

  /** One look; true when all is done and the start button is there again. */
  go(): boolean {
    const home = GValue.HomeUI?.node;
    if (!home || this.menus.isBusy) return false;
    if (this.open) {
      const buy = find(home, 'btn_lvup');
      if (buy && this.bought < MOST && buy.get(Sprite)?.frame?.name === 'board_btn') {
        this.finger.press(buy);
        this.bought++;
        this.menus.wait(0.15);
        return false;
      }
      this.turn(home, this.open);
      this.open = null;
      return false;
    }
    const next = this.pages.shift();
    if (!next) return this.menus.startButton !== null;
    const button = find(home, `btn_${next}`);
    // the mark that something can be bought
    if (!button || !isVisible(find(button, 'lvuptip'))) return false;
    this.turn(home, next);
    this.open = next;
    return false;
  }

  /** A page needs a second to open or close. */
  private turn(home: Node, page: string): void {
    const button = find(home, `btn_${page}`);
    if (button) this.finger.press(button);
    this.menus.wait();
  }
}
