/** The strip of stages on the result screen, where the next stage can slide into the middle. */
import { hudImages } from '../battle/hud/pictures';
import { actInFrames, playTimeline } from '../common/beats';
import { Enum_Audio, Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { addNumber } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, type Color, type Node, type Vec2 } from '../engine';
import { GAudio } from '../services/GAudio';
import type { PanelOver } from './PanelOver';
import { overUI } from './pictures';

const SLIDE_FRAMES = 7;
const PASSED: Color = { r: 94, g: 203, b: 90 };
const CURRENT: Color = { r: 255, g: 139, b: 61 };
const COMING: Color = { r: 122, g: 128, b: 160 };

/** Shows the stages around the one that the player had reached before the win (`stage`). */
export function fillStrip({ lvList: slots, lvIconList: icons, outcome: { stage } }: PanelOver): void {
  // slot 0 shows the stage before `stage`, slot 1 shows `stage`, slots 2 and 3 show the next two
  const firstSlot = stage === 1 ? 1 : 0;
  let lastSlot = 3;
  if (stage === GConfig.MaxLevel) lastSlot = 1;
  else if (stage === GConfig.MaxLevel - 1) lastSlot = 2;

  for (let i = firstSlot; i <= lastSlot; i++) {
    Object.assign(slots[i]!, { active: true, color: [PASSED, CURRENT, COMING, COMING][i] });
    createLvNum(slots[i]!, stage + i - 1);
    if (i < lastSlot) icons[i]!.active = true; // a tick after slot 0, arrows after the others
  }

  // slot 3 and the arrow before it stay invisible until the strip slides
  if (lastSlot === 3) for (const node of [slots[3]!, icons[2]!]) node.opacity = 0;
}

function createLvNum(slot: Node, level: number): void {
  if (GConfig.getLevelData(level)?.boss === 1) overUI.add(slot, 'boss');
  else
    addNumber(slot, Enum_Num.Blood, { atlas: hudImages.atlas, spacing: 0, scale: level > 99 ? 0.4 : 0.5 }).setString(
      `${level}`,
    );
}

/** Moves the stages one slot to the left. A stage in the first slot fades out, one in the fourth slot fades in. */
export function slideStrip(panel: PanelOver): void {
  const [first, second, third, fourth] = panel.lvList as [Node, Node, Node, Node];
  const [tick, arrow, nextArrow] = panel.lvIconList as [Node, Node, Node];

  const positionOf = ({ x, y }: Node): Vec2 => ({ x, y });
  const left = positionOf(first);
  const middle = positionOf(second);
  const right = positionOf(third);
  const tickPosition = positionOf(tick);
  const arrowPosition = positionOf(arrow);

  const leave = (distance: number) =>
    act.together(
      actInFrames.moveBy(SLIDE_FRAMES, -distance, 0),
      actInFrames.fadeTo(SLIDE_FRAMES, 0),
      actInFrames.scaleTo(SLIDE_FRAMES, 0.8),
    );
  const moveAndScale = ({ x, y }: Vec2, scale: number) =>
    act.together(actInFrames.moveTo(SLIDE_FRAMES, x, y), actInFrames.scaleTo(SLIDE_FRAMES, scale));
  const tint = (color: Color) => act.tintTo(SLIDE_FRAMES * frameTime, color);
  const appearAt = (to: Vec2) => act.together(moveAndScale(to, 1), actInFrames.fadeTo(SLIDE_FRAMES, 255));
  const turnIntoTick = () => hudImages.setImage(arrow, 'pass');

  GAudio.playSound(Enum_Audio.overLevelChange);
  const startFrame = 0;
  playTimeline(panel, [
    [startFrame, first, { z: 0 }, leave(40)],
    [startFrame, second, { z: 10 }, act.together(moveAndScale(left, 1), tint(PASSED))],
    [startFrame, third, { z: 10 }, act.together(moveAndScale(middle, 1.5), tint(CURRENT))],
    [startFrame, fourth, { z: 0, x: right.x + 40, y: right.y, scale: 0.8 }, appearAt(right)],
    [startFrame, tick, {}, leave(50)],
    [startFrame, arrow, { z: 10 }, moveAndScale(tickPosition, 1), turnIntoTick],
    [startFrame, nextArrow, { x: arrowPosition.x + 50, y: arrowPosition.y, scale: 0.8 }, appearAt(arrowPosition)],
  ]);
}
