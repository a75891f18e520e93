/** The strip of stage numbers: after a win the next stage slides into the middle. */
import { hudImages } from '../battle/hud/pictures';
import { actInFrames, playTimeline } from '../common/beats';
import { Enum_Audio, Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { addNumber } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, type Color, type Node } from '../engine';
import { GAudio } from '../services/GAudio';
import type { PanelOver } from './PanelOver';
import { overUI } from './pictures';

const { fadeTo, moveBy, moveTo, scaleTo } = actInFrames;
const SLIDE_FRAMES = 7;
const PASSED: Color = { r: 94, g: 203, b: 90 };
const CURRENT: Color = { r: 255, g: 139, b: 61 };
const COMING: Color = { r: 122, g: 128, b: 160 };

/** Shows the numbers around the stage that the player had reached before the win. */
export function buildStrip({ lvList, lvIconList, outcome: { stage } }: PanelOver): void {
  const last = GConfig.MaxLevel;
  // slot 1 shows `stage`
  const from = stage === 1 ? 1 : 0;
  let to = 3;
  if (stage === last) to = 1;
  else if (stage === last - 1) to = 2;

  for (let i = from; i <= to; i++) {
    Object.assign(lvList[i]!, { active: true, color: [PASSED, CURRENT, COMING, COMING][i] });
    createLvNum(lvList[i]!, stage + i - 1);
    if (i < to) lvIconList[i]!.active = true;
  }

  // the fourth stage and its arrow stay invisible until the strip slides
  if (to === 3) for (const node of [lvList[3]!, lvIconList[2]!]) node.opacity = 0;
}

function createLvNum(slot: Node, level: number): void {
  if (GConfig.getLevelData(level)?.boss === 1) overUI.add(slot, 'boss');
  else
    addNumber(slot, Enum_Num.Blood, { atlas: hudImages.atlas, spacing: 0, scale: level > 99 ? 0.4 : 0.5 }).setString(
      `${level}`,
    );
}

export function slideStrip(panel: PanelOver): void {
  const { lvList, lvIconList } = panel;
  const [first, second, third, fourth] = lvList as [Node, Node, Node, Node];
  const [tick, arrow, next] = lvIconList as [Node, Node, Node];

  const [left, middle, right] = [first, second, third].map(({ x, y }) => ({ x, y }));
  const [tickPosition, arrowPosition] = [tick, arrow].map(({ x, y }) => ({ x, y }));

  const leave = (aside: number) =>
    act.together(moveBy(SLIDE_FRAMES, -aside, 0), fadeTo(SLIDE_FRAMES, 0), scaleTo(SLIDE_FRAMES, 0.8));
  const go = ({ x, y }: { x: number; y: number }, scale: number) =>
    act.together(moveTo(SLIDE_FRAMES, x, y), scaleTo(SLIDE_FRAMES, scale));
  const tint = (color: Color) => act.tintTo(SLIDE_FRAMES * frameTime, color);
  const come = (to: { x: number; y: number }) => act.together(go(to, 1), fadeTo(SLIDE_FRAMES, 255));

  GAudio.playSound(Enum_Audio.overLevelChange);
  playTimeline(panel, [
    [0, first, { z: 0 }, leave(40)],
    [0, second, { z: 10 }, act.together(go(left!, 1), tint(PASSED))],
    [0, third, { z: 10 }, act.together(go(middle!, 1.5), tint(CURRENT))],
    [0, fourth, { z: 0, x: right!.x + 40, y: right!.y, scale: 0.8 }, come(right!)],
    [0, tick, {}, leave(50)],
    [0, arrow, { z: 10 }, go(tickPosition!, 1), () => hudImages.setImage(arrow, 'pass')],
    [0, next, { x: arrowPosition!.x + 50, y: arrowPosition!.y, scale: 0.8 }, come(arrowPosition!)],
  ]);
}
