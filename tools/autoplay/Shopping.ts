/** A visit to the upgrade pages: buys levels while there is enough gold, and selects the second weapon. That weapon is
 *  kept at a given share of the knives' level. */
import { upgradePrice } from '../../data/upgrades';
import { weapons } from '../../src/battle/deputy/weapons';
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

/** Signs on the button of an upgrade page: an upgrade can be paid, there is a new weapon, a trial is offered. */
const news = ['lvuptip', 'newsub', 'try'];
/** Most levels to buy on one visit. */
const MOST = 60;
/** Seconds to wait after buying a level, and until the tree of second weapons has shown new weapons. */
const AGAIN = 0.15;
const TREE = 2;

/** The second weapons that the player owns, the newest last. */
export const wearable = () => TData.getListSub().filter((weapon) => weapons[weapon]);

export class Shopping {
  private readonly pages: Page[];
  private open: Page | null = null;
  private bought = 0;
  /** Second weapons to upgrade; the last one is for the next stage. null: not chosen yet. */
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

  /** Called at each look at the screen: takes the next step. Returns true when all is done and START is visible. */
  go(): boolean {
    const home = GValue.HomeUI?.node;
    if (!home || this.menus.isBusy) return false;
    if (this.open) {
      this.wanted ??= this.open === SECOND ? this.choose(home) : [];
      // after accepting a trial it must not select another weapon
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

  /** Whether the player owns the given weapon, but has selected another one: a reason to open the page, too. */
  private wearsAnother(): boolean {
    return this.weapon !== undefined && this.weapon !== TData.getCurSubFun() && wearable().includes(this.weapon);
  }

  /** The given weapon, if owned. Otherwise all weapons that need more levels to unlock another one, then the newest. */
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

  /** Selects a weapon. Returns false if it is selected already. */
  private putOn(home: Node, weapon: number | undefined): boolean {
    if (weapon === undefined || weapon === TData.getCurSubFun()) return false;
    const head = find(home, `head_${weapon}`);
    if (!head) return false;
    this.finger.press(head);
    this.menus.wait();
    return true;
  }

  /** Accepts a trial: after some losses the game lends a stronger weapon for one stage. */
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
    // goes on with the next weapon; the last one stays selected
    if (wanted.length < 2) return false;
    wanted.shift();
    return true;
  }

  private isEnough(home: Node, [weapon = 0, ...later]: readonly number[]): boolean {
    if (later.length > 0) return !this.isAskedFor(home, weapon);
    return TData.getPropertyLv_Sub(weapon) >= this.share * this.reachedByKnives();
  }
  /** Level that the knives can reach with the gold that is left. */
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
