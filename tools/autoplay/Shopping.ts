/** A visit to the upgrade pages: buys levels, and may select another second weapon. */
import { upgradePrice } from '../../data/upgrades';
import { weaponClasses } from '../../src/battle/deputy/weapons';
import { Enum_PropertyId } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { type Node, Sprite } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { findVisible } from './eyes';
import type { Finger } from './Finger';
import type { Menus } from './menus';

const KNIFE_PAGE = 'btn_sys_arms1';
const WEAPON_PAGE = 'btn_sys_arms2';
type Page = typeof KNIFE_PAGE | typeof WEAPON_PAGE;

/** Signs on the button of an upgrade page: an upgrade can be paid, there is a new weapon, a trial is offered. */
const signs = ['lvuptip', 'newsub', 'try'];
/** Largest number of levels to buy on one visit. */
const MOST_LEVELS = 60;
/** Seconds to wait after buying a level, and after opening the page of second weapons, which may show new ones. */
const BUY_PAUSE = 0.15;
const TREE_PAUSE = 2;

/** The second weapons that the player owns, in the order of `DWType`. The last one counts as the newest. */
export const ownedWeapons = () => TData.getListSub().filter((weapon) => weaponClasses[weapon]);

export class Shopping {
  private readonly pages: Page[];
  private openPage: Page | null = null;
  private bought = 0;
  /** Second weapons to upgrade, one after another. null: not chosen yet. */
  private toUpgrade: number[] | null = null;
  private hasAcceptedTrial = false;

  constructor(
    private readonly finger: Finger,
    private readonly menus: Menus,
    private readonly share: number,
    private readonly weapon?: number,
  ) {
    this.pages = [WEAPON_PAGE, KNIFE_PAGE];
  }

  /** Takes the next step, if possible. Returns true when all is done and START shows. */
  tryToFinish(): boolean {
    const home = GValue.HomeUI?.node;
    if (!home || this.menus.isBusy) return false;
    if (this.openPage) {
      if (!this.takeStepOnPage(home, this.openPage)) this.closePage(home, this.openPage);
      return false;
    }

    const page = this.pages.shift();
    if (!page) {
      const wasPageOpen = this.menus.closePage();
      return !wasPageOpen && this.menus.startButton !== null;
    }

    const button = findVisible(home, page);
    if (!button) return false;
    const isWorthOpening = findVisible(button, ...signs) || (page === WEAPON_PAGE && this.needsWeaponChange());
    if (!isWorthOpening) return false;

    this.pressPageButton(button);
    this.openPage = page;
    if (page === WEAPON_PAGE) this.menus.pausePresses(TREE_PAUSE);
    return false;
  }

  /** Takes the next step on the open page. Returns false if nothing is left to do there. */
  private takeStepOnPage(home: Node, page: Page): boolean {
    this.toUpgrade ??= page === WEAPON_PAGE ? this.weaponsToUpgrade(home) : [];
    // after accepting a trial the player must not select another weapon
    if (page === WEAPON_PAGE && this.hasAcceptedTrial) return false;
    return (
      this.selectWeapon(home, this.toUpgrade[0]) ||
      this.buyLevelOrMoveOn(home, this.toUpgrade) ||
      this.acceptTrial(home)
    );
  }

  private needsWeaponChange(): boolean {
    return this.weapon !== undefined && this.weapon !== TData.getCurSubFun() && ownedWeapons().includes(this.weapon);
  }

  /** The given weapon, if owned. Otherwise weapons where the tree shows what level unlocks another, then the newest. */
  private weaponsToUpgrade(home: Node): number[] {
    const owned = ownedWeapons();
    if (this.weapon !== undefined && owned.includes(this.weapon)) return [this.weapon];
    const newest = owned.at(-1);
    if (newest === undefined) return [];
    return [...owned.filter((weapon) => weapon !== newest && this.needsMoreLevels(home, weapon)), newest];
  }
  private needsMoreLevels(home: Node, weapon: number): boolean {
    const head = findVisible(home, `head_${weapon}`);
    return head !== null && findVisible(head, 'Target') !== null;
  }

  /** Scrolls the tree to a weapon, or taps it. Returns false if it is selected already, or if the tree doesn't show it. */
  private selectWeapon(home: Node, weapon: number | undefined): boolean {
    if (weapon === undefined || weapon === TData.getCurSubFun()) return false;
    const head = findVisible(home, `head_${weapon}`);
    if (!head) return false;
    this.pressInTree(head);
    return true;
  }

  /** Taps a weapon in the tree. If the weapon is out of view, scrolls the tree towards it instead. Returns whether there
   *  was a tap. */
  private pressInTree(head: Node): boolean {
    this.menus.pausePresses();
    // a weapon's head is a child of the scrolling content, whose parent is the visible part of the tree
    const tree = head.parent!.parent!.worldBox();
    const { y, height } = head.worldBox();
    const middle = { x: tree.x + tree.width / 2, y: tree.y + tree.height / 2 };
    const distance = y + height / 2 - middle.y;
    const mostDistance = tree.height / 2 - height / 2;
    const isInView = Math.abs(distance) <= mostDistance;
    if (isInView) this.finger.press(head);
    else this.finger.swipeUp(middle, -Math.max(-mostDistance, Math.min(mostDistance, distance)));
    return isInView;
  }

  /** Accepts an offered trial: the game makes an owned second weapon stronger for one stage. */
  private acceptTrial(home: Node): boolean {
    const offeredWeapon = this.openPage === WEAPON_PAGE ? GValue.ArmsSub_TryWill : 0;
    const head = offeredWeapon > 0 && findVisible(home, `head_${offeredWeapon}`);
    if (!head) return false;
    this.hasAcceptedTrial = this.pressInTree(head);
    return true;
  }

  /** Buys a level, or goes on to the next weapon. Returns false if the player buys nothing more on the page. */
  private buyLevelOrMoveOn(home: Node, toUpgrade: number[]): boolean {
    const button = findVisible(home, 'btn_lvup');
    const isAffordable = button?.get(Sprite)?.frame?.name === 'board_btn';
    const canBuy = isAffordable && this.bought < MOST_LEVELS;
    const isHighEnough = this.openPage === WEAPON_PAGE && this.hasEnoughLevels(home, toUpgrade);
    if (canBuy && !isHighEnough) {
      this.finger.press(button!);
      this.bought++;
      this.menus.pausePresses(BUY_PAUSE);
      return true;
    }

    // there is no next weapon
    if (toUpgrade.length < 2) return false;
    toUpgrade.shift();
    return true;
  }

  private hasEnoughLevels(home: Node, [weapon = 0, ...later]: readonly number[]): boolean {
    if (later.length > 0) return !this.needsMoreLevels(home, weapon);
    return TData.getPropertyLv_Sub(weapon) >= this.share * this.reachableKnifeLevel();
  }
  /** Level that the knives can reach with the gold that is left. */
  private reachableKnifeLevel(): number {
    let level = TData.getPropertyLv(Enum_PropertyId.ArmsMain);
    for (let gold = TData.getGold(); level < GConfig.MaxMainLevel && gold >= upgradePrice(level); level++)
      gold -= upgradePrice(level);
    return level;
  }

  private closePage(home: Node, page: Page): void {
    const button = findVisible(home, page);
    if (button) this.pressPageButton(button);
    this.openPage = null;
    this.toUpgrade = null;
  }

  private pressPageButton(button: Node): void {
    this.finger.press(button);
    this.menus.pausePresses();
  }
}
