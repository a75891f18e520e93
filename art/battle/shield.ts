/** Dark overlay over the battle in slow motion. Everything below it stays visible. */
import { filled } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { box } from '../kit/outline';
import { shadowColor } from '../kit/palette';

export const density = 1;
export const frames = (): Frames => ({
  shield: frame(16, 16, filled(box(-8, -8, 16, 16), shadowColor, 'opacity=".42"')),
});
