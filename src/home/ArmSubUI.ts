/** The tree of second weapons, tier above tier. The owned weapons decide how many tiers can be seen. A weapon may
 *  require a won stage, or levels of other weapons. */
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import { addNode, addTouchBlocker } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, Component, type Node, ScrollView } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import type { PropertyUI } from './PropertyUI';
import { armsubUI, homeUI } from './pictures';
import { buildTree, type Head, isFunLock, linesOf, setGreyedOut, showOrHideLock, type Tree } from './tree/heads';
import { burstLock, flashHead, shakeHead, showNewHead } from './tree/motions';
import type { TreeLine } from './tree/TreeLine';

const WIDTH = 640;
/** Greatest height of the tree on the screen, and greatest number of tiers that it shows without scrolling. */
const MAX_HEIGHT = 530;
const TIERS_WITHOUT_SCROLLING = 3;
/** Seconds from the opening of the page until the locks of new weapons burst. */
const NEWS_DELAY = 0.5;
const FRAMES_BETWEEN_NEW_TIERS = 9;
/** Animation frames by which a line's sideways piece lights up later than its upward piece. */
const SIDEWAYS_DELAY = 3;

export class ArmSubUI extends Component {
  panel!: PropertyUI;
  readonly backdrop = homeUI.addStretched(
    this.node,
    'node_gray',
    { width: 2000, height: 2000, opacity: 200 },
    'backdrop',
  );
  readonly node_ui = addNode(this.node, 'ui');
  readonly ground = armsubUI.addStretched(this.node_ui, 'as_bg', { anchorY: 0, height: 1280 });
  private readonly scroll = addNode(this.node_ui, 'list', { anchorY: 0 }).getOrAdd(ScrollView);
  private readonly border = armsubUI.add(this.node_ui, 'as_line');
  private readonly closeArea = addNode(this.scroll.content, 'close', { anchorY: 0 });
  readonly node_shiled = addTouchBlocker(this.node, 'shield', { width: 3000, active: false });

  private tree!: Tree;
  /** Number of tiers that have been revealed; it never falls. */
  private visibleTiers = 1;
  private node_select!: Node;
  /** Weapons to which lines are lighting up now; one entry for each piece that is lighting up. */
  private readonly weaponsBeingLit: number[] = [];

  init(): void {
    const { content } = this.scroll;
    content.anchorY = 0;

    const closePage = () => this.panel.home.onClickBtnSysArmsSub();
    GFunc.set_click(this.closeArea, closePage, this, { onRelease: true });

    this.tree = buildTree(content);
    for (const head of this.tree.heads.values()) {
      // a weapon of a new tier first appears with a white flash instead of its lock
      const onLockAnimationEnd = (animation: string) => {
        const hasFlashEnded = animation === 'white';
        if (hasFlashEnded) showOrHideLock(head);
      };
      head.lock.onComplete(onLockAnimationEnd, this);
      GFunc.set_click(head.node, () => this.onHeadTapped(head.weapon), this, { onRelease: true });
    }

    this.updateLocksAndLines();
    this.node_select = addNode(content, 'select', { scale: 0.92 });
    armsubUI
      .add(this.node_select, 'as_select')
      .run(act.forever(act.scaleTo(4 * frameTime, 1.05), act.scaleTo(7 * frameTime, 1)));

    this.reset_view();
    this.reset_select();
  }

  open(): void {
    this.updateLocksAndLines();
    this.reset_view();
    this.reset_select();

    const newWeapons = [...TData.getListNewSub()];
    if (newWeapons.length === 0) return;
    this.after(NEWS_DELAY, () => {
      for (const weapon of newWeapons) this.playUnlocking(weapon);
    });
    TData.clearListNewSub();
  }

  /** How far the hero must rise to be above the tree. */
  get_player_height(): number {
    return (this.scroll.node.height - 30) * GValue.MapScale;
  }

  reset_select(): void {
    const head = this.tree.heads.get(this.panel.selectsub_fun);
    this.node_select.active = head !== undefined;
    if (head) Object.assign(this.node_select, { x: head.node.x, y: head.node.y });
  }

  private onHeadTapped(weapon: number): void {
    this.panel.stopLongLvUp();
    if (!this.panel.changeArmsSubBegin(weapon)) {
      // a tap on the selected weapon requests the trial's video, if that weapon is still offered as a trial
      if (weapon === GValue.ArmsSub_TryWill) this.panel.tryArmsSub();
      return;
    }
    this.reset_select();
    this.panel.home.change_Sublogo();
  }

  /** Shows the visible tiers. If these are more than three, scrolls to the selected weapon (`toTop`: to the top). */
  private reset_view({ toTop = false } = {}): void {
    const { heads, heightUpTo, tiers } = this.tree;
    const topTier = Math.min(this.visibleTiers, tiers);
    const treeHeight = heightUpTo[topTier] ?? 0;
    const visibleHeight = Math.min(treeHeight, MAX_HEIGHT);

    const { scroll, closeArea, border } = this;
    Object.assign(scroll.node, { width: WIDTH, height: visibleHeight });
    for (const node of [scroll.content, closeArea]) Object.assign(node, { width: WIDTH, height: treeHeight });
    border.y = visibleHeight;

    for (const head of heads.values())
      for (const { node } of [head, ...linesOf(head)]) node.opacity = head.tier <= topTier ? 255 : 0;

    scroll.scrollable = this.visibleTiers > TIERS_WITHOUT_SCROLLING;
    const selectedTier = heads.get(this.panel.selectsub_fun)?.tier;
    if (!scroll.scrollable || selectedTier === undefined) return;

    if (toTop) {
      this.after(0.1, () => scroll.scrollTo({ x: 0, y: 0 }, 0.2));
      return;
    }
    const scrollYOfFirstTier = treeHeight - visibleHeight;
    const heightAboveFirstTier = heightUpTo[selectedTier]! - heightUpTo[1]!;
    scroll.scrollTo({ x: 0, y: scrollYOfFirstTier - heightAboveFirstTier });
  }

  private updateLocksAndLines(): void {
    const { heads } = this.tree;
    for (const weapon of heads.keys()) if (!isFunLock(weapon)) this.raiseVisibleTierCount(weapon);
    for (const head of heads.values()) this.updateLockAndLines(head);
  }

  /** An unlocked weapon may reveal more tiers. Mecha, a login gift, reveals none of the first six. */
  private raiseVisibleTierCount(weapon: number): void {
    const tiers = GConfig.UnlockSub?.dic_show_star[weapon] ?? 0;
    if (tiers > this.visibleTiers && (weapon !== DWType.Mecha || this.visibleTiers >= 6)) this.visibleTiers = tiers;
  }

  /** Shows the weapon as locked or unlocked, and the lines to it as lit or dashed. */
  private updateLockAndLines(head: Head): void {
    setGreyedOut(head, isFunLock(head.weapon));
    this.updateGoalText(head);

    // the lines to an owned weapon are lit, even while it is new and still looks locked
    const isOwned = TData.hasListSub(head.weapon);
    for (const [requiredWeapon, { upward, sideways }] of head.branches) {
      const isLit = isOwned || this.hasReachedGoal(requiredWeapon);
      upward.setLit(isLit);
      sideways.setLit(isLit);
    }
    head.lastPiece?.setLit(isOwned || this.areRequiredLevelsReached(head));

    this.updateSparks(head);
    showOrHideLock(head);
  }

  /** Whether the weapon has reached the level that another weapon requires of it. True if no level is required. */
  private hasReachedGoal(weapon: number): boolean {
    return TData.getPropertyLv_Sub(weapon) >= (this.tree.goals.get(weapon)?.level ?? 0);
  }
  private areRequiredLevelsReached({ branches }: Head): boolean {
    return [...branches.keys()].every((weapon) => this.hasReachedGoal(weapon));
  }

  /** Shows or hides the level that the weapon must reach before another one can unlock. */
  private updateGoalText({ weapon, tier, goalText }: Head): void {
    const goal = this.tree.goals.get(weapon);
    const unlocksOther = goal !== undefined && !TData.hasListSub(goal.weapon);
    goalText.active = !isFunLock(weapon) && unlocksOther && !this.hasReachedGoal(weapon) && tier !== this.visibleTiers;
  }

  /** Lets sparks run toward a locked weapon, on lines from weapons that have reached the level that it requires. */
  private updateSparks(head: Head): void {
    const isLocked = isFunLock(head.weapon);
    for (const [requiredWeapon, { upward, sideways }] of head.branches) {
      const hasSparks = isLocked && this.hasReachedGoal(requiredWeapon);
      const turnsSideways = sideways.length > 0; // then sparks run only on the sideways piece
      sideways.setSpark(hasSparks);
      upward.setSpark(hasSparks && !turnsSideways);
    }
    head.lastPiece?.setSpark(isLocked && this.areRequiredLevelsReached(head));
  }

  // --- What a level-up may cause: lines light up, a weapon unlocks, and new tiers appear

  /** Shows the new level of `weapon`, and lights the line to a locked weapon that requires this level. */
  refresh_fun_lv(weapon: number): void {
    const head = this.tree.heads.get(weapon);
    if (!head) return;
    this.updateGoalText(head);
    head.levelNumber.setString(`l${TData.getPropertyLv_Sub(weapon)}`);

    const goal = this.tree.goals.get(weapon);
    const hasJustReachedGoal = goal && !goal.isReached && this.hasReachedGoal(weapon);
    if (!hasJustReachedGoal) return;

    goal.isReached = true;
    flashHead(head);
    const requiringWeapon = goal.weapon;
    this.lightLineAndUnlock(weapon, requiringWeapon);
  }

  /** Called when `lowerWeapon` has reached the level that `upperWeapon` requires. Lights up the line between them, and
   *  unlocks `upperWeapon` if its other requirements are met, too. */
  private lightLineAndUnlock(lowerWeapon: number, upperWeapon: number): void {
    const isUnlocked = TData.hasListSub(upperWeapon);
    if (isUnlocked) return;

    const upperHead = this.tree.heads.get(upperWeapon);
    const tryToUnlock = () => {
      this.unlockIfPossible(upperWeapon);
      if (upperHead) this.updateSparks(upperHead);
    };

    const line = upperHead?.branches.get(lowerWeapon);
    if (line) this.lightPiece(line.upward, 'upward', upperWeapon);

    // a sideways piece lights up at nearly the same time, but ends last: the weapon waits for it
    const turnsSideways = line && line.sideways.length > 0;
    if (turnsSideways) this.lightPiece(line.sideways, 'sideways', upperWeapon, tryToUnlock);
    else tryToUnlock();
  }

  /** Lights up a piece of the line to `weapon`. Touches are blocked until no piece of any line is lighting up. */
  private lightPiece(piece: TreeLine, kind: 'upward' | 'sideways', weapon: number, onLit?: () => void): void {
    this.weaponsBeingLit.push(weapon);
    this.node_shiled.active = true;

    const delay = kind === 'sideways' ? SIDEWAYS_DELAY : 0;
    piece.light(kind, delay, () => {
      onLit?.();
      KVTools.arrRemove(this.weaponsBeingLit, weapon);
      if (this.weaponsBeingLit.length > 0) return;
      this.node_shiled.active = false;
      KVTools.warn('shield = 0');
    });
  }

  /** If the page closes while lines light up, the weapons at their ends unlock at once, if they can. */
  override onDisable(): void {
    for (const weapon of new Set(this.weaponsBeingLit)) if (this.canUnlock(weapon)) TData.addListSub(weapon);
    this.weaponsBeingLit.length = 0;
    this.node_shiled.active = false;
  }

  private canUnlock(weapon: number): boolean {
    const stage = GConfig.UnlockSub?.dic_fun_level[weapon] ?? -1;
    return GFunc.isChildrenSubTarget(weapon) && TData.getStage() > stage;
  }

  private unlockIfPossible(weapon: number): void {
    if (!this.canUnlock(weapon)) return;
    TData.addListSub(weapon);
    // the player sees now how the weapon unlocks, so it is not news later
    TData.clearListNewSub();

    const head = this.tree.heads.get(weapon);
    if (!head) return;
    head.lastPiece?.setLit(true);
    shakeHead(head, () => this.playUnlocking(weapon));
  }

  private playUnlocking(weapon: number): void {
    const head = this.tree.heads.get(weapon);
    if (!head) return;

    const oldTiers = this.visibleTiers;
    this.raiseVisibleTierCount(weapon);

    const showUnlocked = () => {
      setGreyedOut(head, false);
      this.updateGoalText(head);
    };
    burstLock(head, showUnlocked, () => this.showNewTiers(oldTiers));
  }

  private showNewTiers(oldTiers: number): void {
    if (this.visibleTiers <= oldTiers) return;
    this.updateLocksAndLines();
    this.reset_view({ toTop: true });

    for (const head of this.tree.heads.values())
      if (head.tier > oldTiers && head.tier <= this.visibleTiers)
        showNewHead(head, (head.tier - oldTiers - 1) * FRAMES_BETWEEN_NEW_TIERS);

    this.panel.home.moveupPlayer(this.get_player_height());
  }
}
