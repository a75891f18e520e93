/** Soft shadows on the ground, most of them drawn at half size, since the game enlarges these. */
import { skinOf } from '../../src/config/skins';
import { type Art, gradientDisc, place } from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { shadowColor } from '../kit/palette';
import { bodyCircleOf, creatures } from './creatures';
import { lastWeapon } from './hero';

export const density = 1;
/** Frames that load first, for the home screen: shadows of the hero, of knives and of blades. */
export const first = /^s(h|w|dw)_/;
/** Frames that load early, for a new player's first stage: the shadow of its enemies. */
export const second = /^se_1$/;

export const shadow = (rx: number, ry = rx): Art =>
  gradientDisc(
    rx,
    [
      [0.55, shadowColor, 0.42],
      [1, shadowColor, 0],
    ],
    ry,
  );
const halfSizeShadow = (rx: number, ry = rx) => frame(Math.ceil(rx), Math.ceil(ry), shadow(rx / 2, ry / 2));

function enemyShadows(): Frames {
  const frames: Frames = {};
  const skins = Object.keys(creatures).filter((name) => !name.includes('_'));
  for (const skin of skins) {
    const hasOwnShadow = skinOf(Number(skin)).shadow === Number(skin);
    if (hasOwnShadow) frames[`se_${skin}`] = halfSizeShadow(1.2 * bodyCircleOf(skin).radius);
  }

  // Skin 5 opens its mouth, and skin 10 puts out its spikes: their second shadows are larger.
  return {
    ...frames,
    se_5_1: frames.se_5!,
    se_5_2: halfSizeShadow(108, 120),
    se_10_0: frames.se_10!,
    se_10_1: halfSizeShadow(112),
  };
}

const knifeShadow = halfSizeShadow(34, 14);
/** The game turns the shadows of all blades by -70 degrees, but most blades themselves by -90, so most shadows are
 *  drawn with a turn of -20. `distance` is measured from the turning point to the shadow's middle. */
const bladeShadow = (distance: number, turn = -20) =>
  frame(46 + 2 * distance, distance ? 50 : 30, place(0, 0, place(distance, 0, shadow(21, 9)), { turn }));
const [leaning, upright, hanging] = [bladeShadow(0, 0), bladeShadow(0), bladeShadow(22)];

export const frames = (): Frames => ({
  ...numberedFrames('sh_', 0, lastWeapon, () => halfSizeShadow(52, 46)),
  ...numberedFrames('sw_', 1, 31, () => knifeShadow),
  ...numberedFrames('sdw_', 1, lastWeapon, (weapon) => ({ 1: leaning, 2: hanging, 7: hanging })[weapon] ?? upright),
  ...enemyShadows(),
  se_line_1: frame(80, 40, shadow(40, 17)),
});
