/** The strip of stages on the home screen, and the button that opens the stage map. */
import { filled, gradientFilled, place, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { palette } from '../kit/palette';
import { badge, badgeColors, bossFace, buttonFrame, pillColor } from './parts';

export const density = 1.5;

/** The line behind the stages: its left half is for passed stages, its right half for those to come. */
const stageLine = () => {
  const half = (x: number, color: string, from: 0 | 1) =>
    gradientFilled(
      box(x, -3.5, 241, 7),
      [
        [0, color, from],
        [from ? 0.75 : 0.25, color],
        [1, color, 1 - from],
      ],
      true,
    );
  return half(-241, badgeColors.passed, 0) + half(0, badgeColors.coming, 1);
};
/** A folded map with a dotted path. */
const foldedMap = () =>
  litFromCorner(curve('-44,-24! -15,-33! 15,-24! 44,-33! 44,25! 15,34! -15,25! -44,34!', 0), {
    base: palette.paper,
    shadowWidth: 5,
    lightEdge: 3,
    inside: stroke('M-15 -33V25M15 -24V34', '#d9b98a', 3),
  }) +
  stroke('M-31 14Q-20 -10 -4 2T26 -14', palette.coral, 5, 'stroke-dasharray="1 9"') +
  filled(ellipse(27, -14, 5.5), palette.coral);

export const frames = (): Frames => ({
  sui_bg: frame(720, 54, filled(box(-360, -27, 720, 54), pillColor, 'opacity=".62"')),
  sui_line: frame(482, 10, stageLine()),
  // The game shows stage numbers and boss icons 5 units above the middle, so the badges are higher, too.
  sui_stage_pre: frame(46, 51, place(0, -4, badge('passed', 19))),
  sui_stage_cur: frame(61, 67, place(0, -5, badge('current', 26))),
  sui_stage_next: frame(46, 51, place(0, -4, badge('coming', 19))),
  sui_icon_boss: frame(46, 46, place(0, -0.5, bossFace(), { scale: 0.9 })),
  sui_btn_stage: buttonFrame(92, 50, { color: palette.sky, words: 'MAP', size: 24 }),
  sui_icon_map: frame(99, 77, place(0, -1, foldedMap())),
});
