/** Builds the tree of second weapons: an icon (`Head`) for each weapon, tier above tier, and lines between them. */
import { Enum_Num } from '../../common/CommonEnum';
import type { PfNum } from '../../common/widgets/PfNum';
import { addNode, addNumber, INK } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { Label, type Node, type Skeleton, type Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { armsubUI } from '../pictures';
import { TreeLine } from './TreeLine';

/** Space at both ends of the tree, distance between two tiers, and extra distance above a tier with several weapons. */
const SPACE_AT_ENDS = 100;
const TIER_HEIGHT = 150;
const WIDE_TIER_EXTRA = 50;
const WEAPON_DISTANCE = 200;
/** Where a line turns sideways between two tiers: 0 would be at the lower weapon, 1 at the upper one. */
const TURN_HEIGHT = 0.6;
const LOCKED = { r: 155, g: 155, b: 155 };
const WHITE = { r: 255, g: 255, b: 255 };

export interface Head {
  weapon: number;
  tier: number;
  node: Node;
  lock: Skeleton;
  stars: Node;
  level: Node;
  levelNumber: PfNum;
  /** Text like "10Level Unlock", with the number of the required stage; empty if none is required. */
  requiredStage: Node;
  /** Text with the level that this weapon must reach to unlock another one. */
  goalText: Node;
  shine: Node;
  /** Lines from each weapon that this one requires: first up, then sideways. All of them share the `lastPiece`. */
  branches: Map<number, { upward: TreeLine; sideways: TreeLine }>;
  lastPiece: TreeLine | null;
}

/** A weapon's goal: the level that it must reach before another one, `weapon`, can unlock. */
export interface Goal {
  weapon: number;
  level: number;
  isReached: boolean;
}

export interface Tree {
  heads: ReadonlyMap<number, Head>;
  /** The key is the weapon that must reach the goal's level. */
  goals: ReadonlyMap<number, Goal>;
  /** Height of the tree up to the upper end of each tier. */
  heightUpTo: Readonly<Record<number, number>>;
  tiers: number;
}

/** Whether the weapon counts as locked in the tree. A weapon marked as new does so until the tree's page opens. */
export const isFunLock = (weapon: number) => !TData.hasListSub(weapon) || TData.getListNewSub().includes(weapon);

export function buildTree(content: Node): Tree {
  const heads = new Map<number, Head>();
  const heightUpTo: Record<number, number> = {};
  // the tables call a tier "star"
  const table = GConfig.UnlockSub?.dic_star ?? {};

  let tiers = 0;
  let y = SPACE_AT_ENDS;
  for (let tier = 1; table[tier]; tier++) {
    const weapons = table[tier]!;
    const firstX = (WEAPON_DISTANCE / 2) * (1 - weapons.length);
    weapons.forEach((weapon, i) => {
      const position = { x: firstX + WEAPON_DISTANCE * i, y };
      const isPlaceFilled = weapon > 0;
      if (isPlaceFilled) heads.set(weapon, create_node_fun(content, weapon, tier, position));
    });

    const extra = weapons.length > 1 ? WIDE_TIER_EXTRA : 0;
    heightUpTo[tier] = y + SPACE_AT_ENDS + extra;
    y += TIER_HEIGHT + extra;
    tiers = tier;
  }

  const requiredLevels = create_lines(content, heads);
  return { heads, goals: requiredLevels, heightUpTo, tiers };
}

function create_node_fun(content: Node, weapon: number, tier: number, at: Vec2): Head {
  const node = armsubUI.add(content, `as_head_gray_${weapon}`, at, `head_${weapon}`);
  const halfHeight = node.height / 2;

  const lock = GFunc.create_skel(addNode(node, 'Lock'), 'skel_sub_lock', isFunLock(weapon) ? 'lock' : 'hide');

  const stars = addNode(node, 'Star', { y: halfHeight - 3 });
  for (let k = 0; k < tier; k++) armsubUI.add(stars, 'as_star', { x: 20 * k - 10 * (tier - 1) });

  const level = addNode(node, 'LV', { y: -halfHeight - 15 });
  armsubUI.add(level, 'as_shade');
  const levelNumber = addNumber(level, Enum_Num.SubLv, { atlas: armsubUI.atlas, spacing: 2 });
  const rowOfCurrentLevel = GConfig.getPropertyData_Sub(weapon);
  // the row is missing only if the tables have none for the saved level, and none to replace it
  const currentLevel = rowOfCurrentLevel?.lv ?? TData.getPropertyLv_Sub(weapon);
  levelNumber.setString(`l${currentLevel}`); // "l" is the image "Lv"

  const stage = GConfig.UnlockSub?.dic_fun_level[weapon] ?? 0;
  const stageText = stage > 0 ? `${stage}Level Unlock` : '';
  const requiredStage = addNode(node, 'Level', { y: -halfHeight - 20 });
  writeText(requiredStage, stageText, { fontSize: 20, lineHeight: 25 });

  const goalText = addNode(node, 'Target', { y: halfHeight + 30 }); // `create_lines` writes the text
  const shine = armsubUI.add(node, 'as_shine', { opacity: 0 }, 'Shine');
  return {
    weapon,
    tier,
    node,
    lock,
    stars,
    level,
    levelNumber,
    requiredStage,
    goalText,
    shine,
    branches: new Map(),
    lastPiece: null,
  };
}

const numericKeys = (table: object) => Object.keys(table).map(Number);

/** Adds the lines from required weapons to the weapons that require them. Returns the required levels.
 *
 *          to
 *           |    lastPiece
 *      +----+    sideways
 *      |         upward
 *     from                  */
function create_lines(content: Node, heads: ReadonlyMap<number, Head>): Map<number, Goal> {
  const goals = new Map<number, Goal>();
  const table = GConfig.UnlockSub?.dic_funsLv ?? {};

  for (const unlocked of numericKeys(table)) {
    const needs = table[unlocked] ?? {};
    for (const required of numericKeys(needs)) {
      const level = needs[required]!;
      // one goal for each required weapon is enough: in the tables, only one other weapon requires it
      goals.set(required, { weapon: unlocked, level, isReached: TData.getPropertyLv_Sub(required) >= level });

      const from = heads.get(required);
      const to = heads.get(unlocked);
      // a weapon that is in no tier has no lines
      if (!from || !to) continue;

      from.goalText.destroyChildren();
      writeText(addNode(from.goalText, 'text'), `LV.${level}Unlock`, { fontSize: 15, lineHeight: 20 });

      const headHeight = to.node.height;
      const top = { x: from.node.x, y: from.node.y + headHeight / 2 };
      const gap = to.node.y - from.node.y - headHeight;
      const turn = { x: top.x, y: top.y + TURN_HEIGHT * gap };
      const below = { x: to.node.x, y: turn.y };
      const end = { x: below.x, y: top.y + gap };

      to.branches.set(required, {
        upward: new TreeLine(content, top, turn, { z: -3, pace: 'quick', isFirst: true }),
        sideways: new TreeLine(content, turn, below, { z: -2, pace: 'slow' }),
      });
      to.lastPiece ??= new TreeLine(content, below, end, { z: -1, pace: 'quick' });
    }
  }
  return goals;
}

function writeText(node: Node, text: string, { fontSize, lineHeight }: { fontSize: number; lineHeight: number }): void {
  const outline = { width: fontSize / 5, color: INK };
  Object.assign(node.getOrAdd(Label), { font: 'Lilita One', fontSize, lineHeight, outline, text });
}

export const linesOf = ({ branches, lastPiece }: Head): TreeLine[] =>
  [...branches.values()].flatMap(({ upward, sideways }) => [upward, sideways]).concat(lastPiece ?? []);

export function setGreyedOut({ weapon, node, stars, level, requiredStage }: Head, isLocked: boolean): void {
  armsubUI.setImage(node, isLocked ? `as_head_gray_${weapon}` : `as_head_${weapon}`);
  for (const star of stars.children) star.color = isLocked ? LOCKED : WHITE;
  level.active = !isLocked;
  requiredStage.active = isLocked;
}

export function showOrHideLock({ weapon, lock }: Head): void {
  lock.play(isFunLock(weapon) ? 'lock' : 'hide');
}
