/** Images for animated figures: the hero, allies, knives, coins and more. */
import { allyBodyWithFace, partsBehindAlly } from '../battle/allies';
import { armour } from '../battle/blades';
import { hero } from '../battle/hero';
import { knife } from '../battle/knives';
import { coin } from '../battle/props';
import { shadow } from '../battle/shadows';
import { place } from '../kit/draw';
import { type Frame, type Frames, frame } from '../kit/frames';
import { palette } from '../kit/palette';
import { golden, text } from '../kit/type';
import { frames as lights } from './light';

export const density = 1.5;

/**
 * These images are made once, when the module loads. The cast and the `!` below hide a missing
 * name from the type checker, so these three must exist in `light.ts`.
 */
const { glow, line, ball } = lights() as Record<string, Frame>;

/**
 * Each call draws the other images anew but reuses the three lights. An ally's body and wings have
 * the same frame size, as do `hero` and `mecha`; change such sizes together to keep the images
 * aligned.
 */
export const frames = (): Frames => ({
  glow: glow!,
  line: line!,
  ball: ball!,
  plate: frame(46, 76, armour.plate()),
  hero: frame(86, 95, hero()),
  mecha: frame(86, 95, hero(10, true)),
  ally2: frame(80, 76, allyBodyWithFace(2)),
  ally2Wings: frame(80, 76, partsBehindAlly(2)),
  ally3: frame(80, 76, allyBodyWithFace(3)),
  ally3Wings: frame(80, 76, partsBehindAlly(3)),
  knife: frame(65, 31, knife(3)),
  knife2: frame(65, 31, knife(7)),
  knife3: frame(65, 31, knife(11)),
  coin: frame(44, 44, place(0, 0, coin(), { scale: 0.7 })),
  shadow: frame(90, 40, shadow(44, 19)),
  new: frame(96, 44, text('NEW!', { ...golden, size: 34, lowerFill: palette.orange })),
});
