/** Presses buttons of popups and of the home screen, but none that are hidden or transparent. */
import { GValue } from '../../src/common/GValue';
import type { Node } from '../../src/engine';
import { findVisible, type Sight } from './eyes';
import type { Finger } from './Finger';

/** Buttons to press in these popups, the preferred one first. */
const popupButtons: Readonly<Record<string, readonly string[]>> = {
  GuideUI: ['circle', 'rect', 'screen'],
  PanelLevelGuide: ['close'],
  bossTips: ['click'],
  PanelFriend: ['friend_btn'],
  PanelRevive: ['revive'],
  PanelNew: ['btn_close'],
  PanelOver: ['b_get10', 'b_get3', 'b_get'],
  PanelOffline: ['btn_3', 'btn_2', 'btn_normal'],
};
/** Buttons to press in all other popups: accept the offer, or close the popup. */
const otherButtons = ['btn_get', 'btn_close', 'close'];

/** Names of icons in buttons that ask for a video or a share. */
const videoIcons = ['video', 'sp_get', 'sp_2', 'sp_3', 'times10'];
/** Icons on the home screen that offer a gift for a video. */
const giftIcons = ['gift_gold', 'gift_power'];

const SECONDS_BETWEEN_PRESSES = 0.45;
/** How many seconds `pausePresses` lasts unless told otherwise. Upgrade pages open or close once a second at most. */
const PAGE_PAUSE = 1.2;
/** Height of a point above the upgrade pages, as a share of the view's height. */
const ABOVE_PAGES = 0.85;

export class Menus {
  private restsUntil = 0;
  /** Number of button presses in each popup, by the popup's name. */
  readonly pressed = new Map<string, number>();

  /** `acceptsVideos`: whether to accept all offers for a video. Otherwise only revives and allies are accepted. */
  constructor(
    private readonly finger: Finger,
    private readonly acceptsVideos = false,
  ) {}

  get isBusy(): boolean {
    return this.finger.isTapping || this.finger.seconds < this.restsUntil;
  }
  private press(node: Node, screen: string): void {
    this.finger.tell(`presses ${node.name} (${screen})`);
    this.finger.press(node);
    this.restsUntil = this.finger.seconds + SECONDS_BETWEEN_PRESSES;
  }

  private shouldSkipButton(popup: Node, button: Node): boolean {
    return !this.acceptsVideos && popup.name !== 'PanelRevive' && findVisible(button, ...videoIcons) !== null;
  }

  /** Unless busy, presses a suitable button in the topmost popup that has one. Returns false if no popup has one. */
  pressPopupButton({ popups }: Sight): boolean {
    for (const popup of [...popups].reverse()) {
      const names = popupButtons[popup.name] ?? otherButtons;
      const buttons = names.map((name) => findVisible(popup, name));
      const button = buttons.find((found) => found && !this.shouldSkipButton(popup, found));
      if (!button) continue;

      if (!this.isBusy) {
        this.press(button, popup.name);
        this.pressed.set(popup.name, (this.pressed.get(popup.name) ?? 0) + 1);
      }
      return true;
    }
    return false;
  }

  /** The start button of the home screen; null while it is hidden or an upgrade page is open. */
  get startButton(): Node | null {
    const home = GValue.HomeUI?.node;
    const button = home && findVisible(home, 'btn_start');
    return button && !findVisible(home, 'node_gray') ? button : null;
  }
  pressStart(): void {
    const button = this.startButton;
    if (button && !this.isBusy) this.press(button, 'home screen');
  }

  /** Unless busy, opens a gift for a video on the home screen. Returns false if there is none, or it is not wanted. */
  openGift(): boolean {
    const home = GValue.HomeUI?.node;
    const icon = this.acceptsVideos && home ? findVisible(home, ...giftIcons) : null;
    if (!icon) return false;
    if (!this.isBusy) this.press(icon, 'home screen');
    return true;
  }

  /** Unless busy, closes the upgrade page by a tap above it. Returns false if no button for upgrades is visible. */
  closePage(): boolean {
    const home = GValue.HomeUI?.node;
    if (!home || !findVisible(home, 'btn_lvup', 'board_btn_max')) return false;
    const { width, height } = this.finger.engine.view;
    if (!this.isBusy) {
      this.finger.tap({ x: width / 2, y: ABOVE_PAGES * height });
      this.pausePresses();
    }
    return true;
  }

  pausePresses(seconds = PAGE_PAUSE): void {
    this.restsUntil = this.finger.seconds + seconds;
  }
}
