/** A visit to the pages of upgrades: it buys levels as long as the gold lasts, and puts on the second weapon. That one is
 *  kept at a share of the level that the knives have. */
import { upgradePrice } from '../../data/upgrades';
import { weaponClasses } from '../../src/battle/deputy/weapons';
import { Enum_PropertyId } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { type Node, Sprite } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { find } from './eyes';
import type { Finger } from './Finger';
import type { Menus } from './menus';

const KNIVES = 'btn_sys_arms1';
const SECOND = 'btn_sys_arms2';
type Page = typeof KNIVES | typeof SECOND;

/** Marks on a page's button: it can be paid, something new is there, a trial is offered. */
const news = ['lvuptip', 'newsub', 'try'];
/** Levels that are bought on one visit, at most. */
const MOST = 60;
/** Seconds between two levels, and until the tree of second weapons has shown what is new. */
const AGAIN = 0.15;
const TREE = 2;

/** The second weapons that are there, in the order in which they came. */
export const wearable = () => TData.getListSub().filter((weapon) => weaponClasses[weapon]);

export class Shopping {
  private readonly pages: Page[];
  private open: Page | null = null;
  private bought = 0;
  /** Second weapons still to be raised; the last one is worn. null: not looked at yet. */
  private wanted: number[] | null = null;
  private hasBorrowed = false;

  constructor(
    private readonly finger: Finger,
    private readonly menus: Menus,
    private readonly share: number,
    private readonly weapon?: number,
  ) {
    this.pages = [SECOND, KNIVES];
  }

  /** One look; true when all is done and the start button is there again. */
  go(): boolean {
    const home = GValue.HomeUI?.node;
    if (!home || this.menus.isBusy) return false;
    if (this.open) {
      this.wanted ??= this.open === SECOND ? this.choose(home) : [];
      // once it has borrowed one it touches no other
      const isDone = this.open === SECOND && this.hasBorrowed;
      if (!isDone && (this.putOn(home, this.wanted[0]) || this.buy(home, this.wanted) || this.borrow(home)))
        return false;
      this.leave(home, this.open);
      return false;
    }
    const page = this.pages.shift();
    if (!page) return !this.menus.closePage() && this.menus.startButton !== null;
    const button = find(home, page);
    if (!button || !(find(button, ...news) || (page === SECOND && this.wearsAnother()))) return false;
    this.turn(button);
    this.open = page;
    if (page === SECOND) this.menus.wait(TREE);
    return false;
  }

  /** The given weapon is there, but not worn: a reason to open the page without news, too. */
  private wearsAnother(): boolean {
    return this.weapon !== undefined && this.weapon !== TData.getCurSubFun() && wearable().includes(this.weapon);
  }

  /** The given weapon, once it is there. Otherwise the last of the tree; before it those of which the tree asks a level for
   *  another one. */
  private choose(home: Node): number[] {
    const owned = wearable();
    if (this.weapon !== undefined && owned.includes(this.weapon)) return [this.weapon];
    const worn = owned.at(-1);
    if (worn === undefined) return [];
    return [...owned.filter((weapon) => weapon !== worn && this.isAskedFor(home, weapon)), worn];
  }
  private isAskedFor(home: Node, weapon: number): boolean {
    const head = find(home, `head_${weapon}`);
    return head !== null && find(head, 'Target') !== null;
  }

  /** Takes up the next weapon. False when it is the one that the page shows. */
  private putOn(home: Node, weapon: number | undefined): boolean {
    if (weapon === undefined || weapon === TData.getCurSubFun()) return false;
    const head = find(home, `head_${weapon}`);
    if (!head) return false;
    this.finger.press(head);
    this.menus.wait();
    return true;
  }

  /** After some losses a stronger weapon is lent for one stage. */
  private borrow(home: Node): boolean {
    const lent = this.open === SECOND ? GValue.ArmsSub_TryWill : 0;
    const head = lent > 0 && find(home, `head_${lent}`);
    if (!head) return false;
    this.hasBorrowed = true;
    this.finger.press(head);
    this.menus.wait();
    return true;
  }

  private buy(home: Node, wanted: number[]): boolean {
    const button = find(home, 'btn_lvup');
    const isPaid = button?.get(Sprite)?.frame?.name === 'board_btn' && this.bought < MOST;
    const isEnough = this.open === SECOND && this.isEnough(home, wanted);
    if (isPaid && !isEnough) {
      this.finger.press(button!);
      this.bought++;
      this.menus.wait(AGAIN);
      return true;
    }
    // the one that is worn comes last
    if (wanted.length < 2) return false;
    wanted.shift();
    return true;
  }

  private isEnough(home: Node, [weapon = 0, ...later]: readonly number[]): boolean {
    if (later.length > 0) return !this.isAskedFor(home, weapon);
    return TData.getPropertyLv_Sub(weapon) >= this.share * this.reachedByKnives();
  }
  /** The level of the knives if they get all that is left. */
  private reachedByKnives(): number {
    let level = TData.getPropertyLv(Enum_PropertyId.ArmsMain);
    for (let gold = TData.getGold(); level < GConfig.MaxMainLevel && gold >= upgradePrice(level); level++)
      gold -= upgradePrice(level);
    return level;
  }

  private leave(home: Node, page: Page): void {
    const button = find(home, page);
    if (button) this.turn(button);
    this.open = null;
    this.wanted = null;
  }

  /** A page needs a second to open or close. */
  private turn(button: Node): void {
    this.finger.press(button);
    this.menus.wait();
  }
}
