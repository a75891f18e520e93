/** The tree in which deputy weapons unlock. It grows upward in tiers; those that the owned weapons do not reveal yet stay
 *  unseen. A weapon whose prerequisites have all reached their levels is given on the spot. */
import { Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as f } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { DWType } from '../common/Types';
import type { PfNum } from '../common/widgets/PfNum';
import { addNumber, group, INK, place } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, Component, Label, Node, ScrollView, type Skeleton, TouchBlocker, type Vec2 } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import type { PropertyUI } from './PropertyUI';
import { armsubUI, homeUI } from './pictures';
import { TreeLine } from './TreeLine';

const WIDTH = 640;
/** The highest the window gets; from this many tiers on it scrolls. */
const MAX_HEIGHT = 530;
const SCROLLS_ABOVE = 3;
/** Height of the first tier, and room between two, more above a tier of several weapons. */
const FIRST = 100;
const TIER = 150;
const WIDE_TIER = 50;
/** Between two weapons of a tier. */
const ASIDE = 200;
/** Share of the gap between two tiers at which lines turn aside. */
const TURN = 0.6;
/** Seconds from the opening of the page until new weapons unlock. */
const NEWS = 0.5;
const LOCKED = { r: 155, g: 155, b: 155 };
const WHITE = { r: 255, g: 255, b: 255 };

/** A weapon of the tree. */
interface Head {
  weapon: number;
  tier: number;
  node: Node;
  lock: Skeleton;
  stars: Node;
  level: Node;
  levelNumber: PfNum;
  /** "10Level Unlock" */
  stage: Node;
  /** Holds the level that it must reach for another weapon. */
  target: Node;
  shine: Node;
  /** Lines from its prerequisites: up, then aside; and the last piece, which they share. */
  branches: Map<number, { rise: TreeLine; run: TreeLine }>;
  last: TreeLine | null;
}

/** What a weapon must reach so that another one unlocks. */
interface Target {
  weapon: number;
  level: number;
  isReached: boolean;
}

const ids = (table: object) => Object.keys(table).map(Number);
const prerequisites = (weapon: number) => GConfig.UnlockSub?.dic_funsLv[weapon] ?? {};
/** A weapon is drawn locked until the tree has shown how it unlocks. */
const isFunLock = (weapon: number) => !TData.hasListSub(weapon) || TData.getListNewSub().includes(weapon);

export class ArmSubUI extends Component {
  panel!: PropertyUI;
  node_ui!: Node;
  node_shiled!: Node;

  private readonly heads = new Map<number, Head>();
  private readonly targets = new Map<number, Target>();
  /** Height of the content that shows the tiers up to this one. */
  private readonly heights: Record<number, number> = {};
  private max_star = 0;
  /** Tiers revealed so far. */
  private show_star = 1;
  private view_height = 0;
  private scroll!: ScrollView;
  private closeArea!: Node;
  private border!: Node;
  private node_select!: Node;
  /** Weapons towards which lines are lighting up, once for each line. */
  private readonly lighting: number[] = [];

  // --- Building

  init(): void {
    const { node_ui } = this;
    armsubUI.stretch(node_ui, 'as_bg', { anchorY: 0, height: 1280 });
    this.scroll = group(node_ui, 'list', { anchorY: 0 }).getOrAdd(ScrollView);
    this.border = armsubUI.add(node_ui, 'as_line');
    const { content } = this.scroll;
    content.anchorY = 0;
    this.closeArea = group(content, 'close', { anchorY: 0 });
    GFunc.set_click(this.closeArea, () => this.panel.home.onClickBtnSysArmsSub(), this, false, true);

    this.createTiers(content);
    this.create_lines(content);
    this.refresh_lock_state();
    this.node_select = group(content, 'select', { scale: 0.92 });
    armsubUI
      .add(this.node_select, 'as_select')
      .run(act.forever(act.sequence(act.scaleTo(4 * f, 1.05), act.scaleTo(7 * f, 1))));
    this.reset_view();
    this.reset_select();
  }

  private createTiers(content: Node): void {
    const tiers = GConfig.UnlockSub?.dic_star ?? {};
    let y = FIRST;
    for (let tier = 1; tiers[tier]; tier++) {
      const weapons = tiers[tier]!;
      const count = weapons.length;
      weapons.forEach((weapon, i) => {
        if (weapon > 0) this.create_node_fun(content, weapon, tier, { x: (ASIDE / 2) * (1 - count) + ASIDE * i, y });
      });
      const more = count > 1 ? WIDE_TIER : 0;
      this.heights[tier] = y + FIRST + more;
      this.max_star = tier;
      y += TIER + more;
    }
  }

  private create_node_fun(content: Node, weapon: number, tier: number, at: Vec2): void {
    const node = armsubUI.add(content, `as_head_gray_${weapon}`, at, `head_${weapon}`);
    const half = node.height / 2;
    const lock = GFunc.create_skel(group(node, 'Lock'), 'skel_sub_lock', isFunLock(weapon) ? 'lock' : 'hide');
    const stars = group(node, 'Star', { y: half - 3 });
    for (let k = 0; k < tier; k++) armsubUI.add(stars, 'as_star', { x: 20 * k - 10 * (tier - 1) });
    const level = group(node, 'LV', { y: -half - 15 });
    const levelNumber = addNumber(level, Enum_Num.SubLv, 2, armsubUI.atlas);
    levelNumber.setString(`l${GConfig.getPropertyData_Sub(weapon)?.lv ?? TData.getPropertyLv_Sub(weapon)}`);
    const stage = GConfig.UnlockSub?.dic_fun_level[weapon] ?? 0;
    const head: Head = {
      weapon,
      tier,
      node,
      lock,
      stars,
      level,
      levelNumber,
      stage: write(group(node, 'Level', { y: -half - 20 }), stage > 0 ? `${stage}Level Unlock` : '', 20, 25),
      target: group(node, 'Target', { y: half + 30 }),
      shine: armsubUI.add(node, 'as_shine', { opacity: 0 }, 'Shine'),
      branches: new Map(),
      last: null,
    };
    this.heads.set(weapon, head);
    lock.onComplete((animation) => animation === 'white' && this.showLock(head), this);
    GFunc.set_click(node, () => this.select(weapon), this, false, true);
  }

  private create_lines(content: Node): void {
    for (const other of ids(GConfig.UnlockSub?.dic_funsLv ?? {})) {
      const needs = prerequisites(other);
      for (const weapon of ids(needs)) {
        const level = needs[weapon]!;
        this.targets.set(weapon, { weapon: other, level, isReached: TData.getPropertyLv_Sub(weapon) >= level });
        const [from, to] = [this.heads.get(weapon), this.heads.get(other)];
        // a prerequisite that stands in no tier has no line
        if (!from || !to) continue;
        from.target.destroyChildren();
        write(group(from.target, 'text'), `LV.${level}Unlock`, 15, 20);
        const top = { x: from.node.x, y: from.node.y + to.node.height / 2 };
        const gap = to.node.y - from.node.y - to.node.height;
        const turn = { x: top.x, y: top.y + TURN * gap };
        const below = { x: to.node.x, y: turn.y };
        to.branches.set(weapon, {
          rise: new TreeLine(content, top, turn, -3, 'quick', true),
          run: new TreeLine(content, turn, below, -2, 'slow'),
        });
        to.last ??= new TreeLine(content, below, { x: below.x, y: top.y + gap }, -1, 'quick');
      }
    }
  }

  // --- The page

  open(): void {
    this.refresh_lock_state();
    this.reset_view();
    this.reset_select();
    const news = [...TData.getListNewSub()];
    if (news.length === 0) return;
    this.after(NEWS, () => {
      for (const weapon of news) this.unlock_fun_effect(weapon);
    });
    TData.clearListNewSub();
  }

  /** So high the hero stands on the window's upper edge. */
  get_player_height(): number {
    return (this.view_height - 30) * GValue.MapScale;
  }

  reset_select(): void {
    const head = this.heads.get(this.panel.selectsub_fun);
    this.node_select.active = head !== undefined;
    if (head) Object.assign(this.node_select, { x: head.node.x, y: head.node.y });
  }

  private select(weapon: number): void {
    this.panel.stopLongLvUp();
    if (!this.panel.changeArmsSubBegin(weapon)) return;
    this.reset_select();
    this.panel.home.change_Sublogo();
  }

  // --- What is locked, lit and shown

  private refresh_lock_state(): void {
    for (const weapon of this.heads.keys()) if (!isFunLock(weapon)) this.refresh_topstar(weapon);
    for (const head of this.heads.values()) this.set_lock_state(head, isFunLock(head.weapon));
  }

  /** An unlocked weapon shows the tiers above it. The mecha suit reveals none by itself. */
  private refresh_topstar(weapon: number): void {
    const tiers = GConfig.UnlockSub?.dic_show_star[weapon] ?? 0;
    if (tiers > this.show_star && (weapon !== DWType.Mecha || this.show_star >= 6)) this.show_star = tiers;
  }

  private set_lock_state(head: Head, isLocked: boolean): void {
    this.showFace(head, isLocked);
    this.set_target_state(head, isLocked);
    const isOwned = TData.hasListSub(head.weapon);
    for (const [weapon, { rise, run }] of head.branches) {
      const isLit = isOwned || this.is_target(weapon);
      rise.setLit(isLit);
      run.setLit(isLit);
    }
    head.last?.setLit(isOwned || this.allAtTarget(head));
    this.set_line_runshine(head);
    this.showLock(head);
  }

  private showFace({ weapon, node, stars, level, stage }: Head, isLocked: boolean): void {
    armsubUI.show(node, isLocked ? `as_head_gray_${weapon}` : `as_head_${weapon}`);
    for (const star of stars.children) star.color = isLocked ? LOCKED : WHITE;
    level.active = !isLocked;
    stage.active = isLocked;
  }

  private showLock({ weapon, lock }: Head): void {
    lock.play(isFunLock(weapon) ? 'lock' : 'hide');
  }

  private is_target(weapon: number): boolean {
    return TData.getPropertyLv_Sub(weapon) >= (this.targets.get(weapon)?.level ?? 0);
  }
  private allAtTarget({ branches }: Head): boolean {
    return [...branches.keys()].every((weapon) => this.is_target(weapon));
  }

  /** The level to reach is told while it leads somewhere that the player can see. */
  private set_target_state({ weapon, tier, target }: Head, isLocked: boolean): void {
    const goal = this.targets.get(weapon);
    const leads = goal !== undefined && !TData.hasListSub(goal.weapon);
    target.active = !isLocked && leads && !this.is_target(weapon) && tier !== this.show_star;
  }

  private set_line_runshine(head: Head): void {
    const isLocked = isFunLock(head.weapon);
    for (const [weapon, { rise, run }] of head.branches) {
      const isRunning = isLocked && this.is_target(weapon);
      run.setSpark(isRunning);
      rise.setSpark(isRunning && run.length === 0);
    }
    head.last?.setSpark(isLocked && this.allAtTarget(head));
  }

  private reset_view(toTop = false): void {
    const top = Math.min(this.show_star, this.max_star);
    const height = this.heights[top] ?? 0;
    this.view_height = Math.min(height, MAX_HEIGHT);
    const { scroll, closeArea, border } = this;
    Object.assign(scroll.node, { width: WIDTH, height: this.view_height });
    for (const node of [scroll.content, closeArea]) Object.assign(node, { width: WIDTH, height });
    border.y = this.view_height;
    for (const { tier, node, branches, last } of this.heads.values()) {
      const opacity = tier <= top ? 255 : 0;
      node.opacity = opacity;
      for (const line of [...branches.values()].flatMap(({ rise, run }) => [rise, run]).concat(last ?? []))
        line.node.opacity = opacity;
    }
    scroll.scrollable = this.show_star > SCROLLS_ABOVE;
    const tier = this.heads.get(this.panel.selectsub_fun)?.tier;
    if (!scroll.scrollable || tier === undefined) return;
    const lower = this.heights[tier]! - this.heights[1]!;
    if (toTop) this.after(0.1, () => scroll.scrollTo({ x: 0, y: 0 }, 0.2));
    else scroll.scrollTo({ x: 0, y: height - this.view_height - lower });
  }

  // --- A level-up, and what it unlocks

  refresh_fun_lv(weapon: number): void {
    const head = this.heads.get(weapon);
    if (!head) return;
    this.set_target_state(head, false);
    head.levelNumber.setString(`l${TData.getPropertyLv_Sub(weapon)}`);
    const target = this.targets.get(weapon);
    if (!target || target.isReached || !this.is_target(weapon)) return;
    target.isReached = true;
    const { node, shine } = head;
    node.stop();
    place(node, { scale: 0.7 });
    node.run(act.sequence(act.scaleTo(3 * f, 1.2), act.scaleTo(4 * f, 1)));
    shine.stop();
    shine.opacity = 255;
    shine.run(act.sequence(act.wait(3 * f), act.fadeTo(4 * f, 0)));
    this.light(weapon, target.weapon);
  }

  /** The rise and the run light up one after the other; the end of the run may unlock the weapon. */
  private light(weapon: number, other: number): void {
    const branch = this.heads.get(other)?.branches.get(weapon);
    if (TData.hasListSub(other)) return;
    const arrive = () => {
      this.check_unlock_targetfun(other);
      const head = this.heads.get(other);
      if (head) this.set_line_runshine(head);
    };
    if (!branch) {
      arrive();
      return;
    }
    this.hold(other);
    branch.rise.light('rise', 0, () => this.release(other));
    if (branch.run.length === 0) {
      arrive();
      return;
    }
    this.hold(other);
    branch.run.light('run', 3, () => {
      arrive();
      this.release(other);
    });
  }

  private hold(weapon: number): void {
    this.lighting.push(weapon);
    this.node_shiled.active = true;
  }
  private release(weapon: number): void {
    KVTools.arrRemove(this.lighting, weapon);
    if (this.lighting.length > 0) return;
    this.node_shiled.active = false;
    KVTools.warn('shield = 0');
  }

  /** The page has gone while lines were lighting up: what they lead to is given at once, and shown with the next opening. */
  override onDisable(): void {
    for (const weapon of new Set(this.lighting)) if (this.canUnlock(weapon)) TData.addListSub(weapon);
    this.lighting.length = 0;
    this.node_shiled.active = false;
  }

  private canUnlock(weapon: number): boolean {
    const stage = GConfig.UnlockSub?.dic_fun_level[weapon] ?? -1;
    return GFunc.isChildrenSubTarget(weapon) && TData.getStage() > stage;
  }

  private check_unlock_targetfun(weapon: number): void {
    if (!this.canUnlock(weapon)) return;
    TData.addListSub(weapon);
    TData.clearListNewSub();
    const head = this.heads.get(weapon);
    if (!head) return;
    head.last?.setLit(true);
    head.lock.play('shine', true);
    const { x, y } = head.node;
    const shake = act.sequence(act.moveTo(2 * f, x - 2, y), act.moveTo(2 * f, x + 1, y + 2), act.moveTo(2 * f, x, y));
    head.node.run(
      act.sequence(
        act.repeat(2, shake),
        act.call(() => this.unlock_fun_effect(weapon)),
      ),
    );
  }

  private unlock_fun_effect(weapon: number): void {
    const head = this.heads.get(weapon);
    if (!head) return;
    const old = this.show_star;
    this.refresh_topstar(weapon);
    const { node, lock, level } = head;
    lock.play('unlock');
    node.stop();
    node.run(
      act.sequence(
        act.wait(5 * f),
        act.scaleTo(f, 0.7),
        act.scaleTo(3 * f, 1.3),
        act.call(() => {
          this.showFace(head, false);
          this.set_target_state(head, false);
          place(level, { scale: 0.5 });
          level.run(act.sequence(act.scaleTo(3 * f, 1.1), act.scaleTo(4 * f, 1)));
        }),
        act.scaleTo(4 * f, 0.9),
        act.scaleTo(3 * f, 1),
        act.wait(5 * f),
        act.call(() => this.showNewTiers(old)),
      ),
    );
  }

  /** Tier by tier: lines first, then the heads. */
  private showNewTiers(old: number): void {
    if (this.show_star <= old) return;
    this.refresh_lock_state();
    this.reset_view(true);
    for (const { tier, node, lock, branches, last } of this.heads.values()) {
      if (tier <= old || tier > this.show_star) continue;
      const wait = (tier - old - 1) * 9;
      for (const { rise, run } of branches.values()) for (const line of [rise, run]) line.appear(wait + 3);
      last?.appear(wait + 6);
      node.opacity = 0;
      node.run(
        act.sequence(
          act.wait((wait + 9) * f),
          act.call(() => lock.play('white')),
          act.fadeTo(f, 255),
        ),
      );
    }
    this.panel.home.moveupPlayer(this.get_player_height());
  }
}

/** In the heavy face with an ink line, since it is small. */
function write(node: Node, text: string, fontSize: number, lineHeight: number): Node {
  const outline = { width: fontSize / 5, color: INK };
  Object.assign(node.getOrAdd(Label), { font: 'Lilita One', fontSize, lineHeight, outline, text });
  return node;
}

export function buildArmSubUI(): Node {
  const root = new Node();
  const tree = root.getOrAdd(ArmSubUI);
  homeUI.stretch(root, 'node_gray', { width: 2000, height: 2000, opacity: 200 }, 'backdrop');
  tree.node_ui = group(root, 'ui');
  tree.node_shiled = group(root, 'shield', { width: 3000, height: 3000, active: false });
  tree.node_shiled.getOrAdd(TouchBlocker);
  return root;
}
