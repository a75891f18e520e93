/** One stage on the map: its stone, and the path that leads to the stone. */
import { Enum_Num } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { StageType } from '../../common/Types';
import { addNode, addNumber } from '../../common/widgets/parts';
import type { ConfigLevelData } from '../../config/records/stages';
import { act, type Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { mapUI } from './pictures';

const { Normal, Boss, Gold, Rescue } = StageType;
const RAYS_ROUND_SECONDS = 2;

const kinds = { [Normal]: 'normal', [Boss]: 'boss', [Gold]: 'gold', [Rescue]: 'rescue' } as const;

/** Image of a stage's stone. `current` is the hero's stage; if it has a boss or gold, it looks like a passed stage. */
export function get_path_stage({ type, level }: ConfigLevelData, current: number) {
  const kind = kinds[type as StageType] ?? 'normal';
  if (level > current) return `mm_stage_${kind}_lock` as const;
  if (level === current && (kind === 'normal' || kind === 'rescue')) return `mm_stage_${kind}_unlock` as const;
  return `mm_stage_${kind}_pass` as const;
}

interface StoneLook {
  /** The stage where the hero stands. */
  current: number;
  highlightsCurrent: boolean;
  /** Whether this stone stands for stages that don't exist yet. */
  isFutureStage: boolean;
  tapped: () => void;
}

export function addStone(
  parent: Node,
  row: ConfigLevelData,
  { current, highlightsCurrent, isFutureStage, tapped }: StoneLook,
): Node {
  const { type, level, mainMapPos, bossIcon, bossDiffPos } = row;
  const stone = addNode(parent, `stage_${level}`, { ...mainMapPos, z: level });
  const opacity = highlightsCurrent && level === current ? 255 : 0;

  if (type === Rescue) {
    const rays = mapUI.add(stone, 'mm_shine_rotate', { opacity }, 'rotate');
    rays.run(act.forever(act.rotateBy(RAYS_ROUND_SECONDS, 360)));
  }

  const icon = mapUI.add(stone, get_path_stage(row, current), {}, 'icon');
  GFunc.set_click(icon, tapped, icon, { onRelease: true });

  if (type === Boss) mapUI.add(stone, `mm_boss_${bossIcon}`, bossDiffPos);
  if (isFutureStage) mapUI.add(stone, 'mm_stage_last', { y: 15, anchorY: 0 });
  else if (type !== Boss && type !== Gold) {
    const number = addNode(stone, 'number', { y: type === Rescue ? 20 : 5 });
    addNumber(number, Enum_Num.Level, { atlas: mapUI.atlas, spacing: 1 }).setNum(level);
  }

  if (type === Normal) addPulse(addNode(stone, 'shine', { opacity }));
  return stone;
}

/** Adds a circle that spreads out from the stone again and again. */
export function addPulse(parent: Node): void {
  const ring = mapUI.add(parent, 'mm_shine_circle');
  const grow = (frames: number, scale: number, opacity: number) =>
    act.together(act.scaleTo(frames * frameTime, scale), act.fadeTo(frames * frameTime, opacity));

  const again = act.set({ scaleX: 1, scaleY: 1, opacity: 255 });
  ring.run(act.forever(grow(3, 1.5, 100), grow(8, 1.7, 0), act.wait(2 * frameTime), again));
}

/** Adds the path between two neighbouring stages. It is lit if the hero stands on the second one, or has passed it. */
export function addPath(parent: Node, from: ConfigLevelData, to: ConfigLevelData, current: number): Node {
  const start = from.mainMapPos;
  const [dx, dy] = [to.mainMapPos.x - start.x, to.mainMapPos.y - start.y];
  const line = addNode(parent, `line_${to.level}`, { ...start, rotation: GFunc.get_rotate_by_xy(dx, dy) + 90 });

  const look = { width: Math.hypot(dx, dy), anchorX: 0 };
  mapUI.addStretched(line, 'mm_line_gray', look, 'gray', 'sliced');
  mapUI.addStretched(line, 'mm_line_shine', { ...look, opacity: to.level > current ? 0 : 255 }, 'shine', 'sliced');
  return line;
}
