/** The electric boss in five skins, seen from above: a still face in a turning disc, and lanterns on springs as arms.
 *  The parts of an arm are drawn hanging down: in the game, down points away from the boss. */
import {
  type Art,
  filled,
  gradientDisc,
  gradientFilled,
  mirrorPair,
  place,
  repeat,
  repeatAround,
  stroke,
} from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette, shadowColor } from '../kit/palette';

/**
 * Builds the boss's pictures as strings of vector drawing, where joining two strings paints the
 * second over the first. frames() picks a Skin by its number, hands it to a function that draws
 * one part around the point 0,0, and wraps the result in a frame of fixed size with that point in
 * its middle. The parts share no changing state, only the skins, the bulb colour and the lantern
 * outline.
 */
export const density = 1.25;
export const quality = 72;

/**
 * Three base colours are enough for a skin, as the part functions derive further shades with
 * darker, lighter and mix.
 */
interface Skin {
  lacquer: string;
  petals: string;
  rim: string;
}
/** Key: the number of the skin (violet, two yellows, amber and lime). */
const skins: Readonly<Record<number, Skin>> = {
  1: { lacquer: '#a53fe0', petals: '#f08ae0', rim: '#f0b23a' },
  2: { lacquer: '#ffd63a', petals: '#ff8f3d', rim: '#c9823a' },
  3: { lacquer: '#ffe45c', petals: '#ef6fa5', rim: '#c9823a' },
  4: { lacquer: '#ff9d1f', petals: '#ffd75a', rim: '#b5683a' },
  5: { lacquer: '#9be022', petals: '#effa7a', rim: '#d9a53a' },
};
const bulb = '#fff0a8';

/**
 * The bulbs fill the ring between lacquer and rim: at distance 112 with radius 6.5 they span 105.5
 * to 118.5, while the lacquer ends at 102 and the rim at 121. If one radius changes, the others
 * have to follow.
 */
const disc = ({ lacquer, petals, rim }: Skin): Art =>
  litFromPoint(ellipse(0, 0, 121), { base: rim, lineWidth: 7, darkEdge: 5, lightRadius: 130 }) +
  repeatAround(12, filled(ellipse(0, -112, 6.5), ink) + filled(ellipse(0, -112, 4.4), bulb)) +
  litFromPoint(ellipse(0, 0, 102), {
    base: lacquer,
    lineWidth: 6,
    darkEdge: 7,
    lightRadius: 108,
    inside:
      repeatAround(8, filled(curve('0,-20! 24,-64 15,-98 0,-108! -15,-98 -24,-64'), petals)) +
      repeatAround(8, stroke('M0 -58V-90', darker(petals, 0.35), 5)),
  });

const bolt = curve('8,-6! -13,-12! 3,-24! -8,-28! 18,-58! 12,-36! 24,-33! 12,-16!', 0);
const face = ({ lacquer, petals }: Skin): Art => {
  // The disc behind the face has the plain lacquer colour, so the face needs a darker tone to
  // stand out.
  const skin = mix(lacquer, darker(lacquer), 0.3);
  const lid = darker(skin, 0.45);
  // The bolts come first, because their feet begin about 67 from the middle and the face, with
  // radius 80, has to cover them. The lid follows the eye: its lower edge is at y 47 in the middle
  // and the pupil's top is at 43, so it hides the pupil's upper 4 units.
  return (
    mirrorPair(
      place(
        42,
        -52,
        litFromPoint(bolt, { base: petals, lineWidth: 6, darkEdge: 3, lightRadius: 50, lightAt: [5, -30] }),
        { turn: 18 },
      ),
    ) +
    litFromPoint(ellipse(0, 0, 80), {
      base: skin,
      lineWidth: 8,
      darkEdge: 8,
      lightRadius: 86,
      inside:
        filled(star(8, 50, 36, 0.4), lighter(skin, 0.2), 'transform="translate(0 -34) scale(1 .6)"') +
        mirrorPair(filled(ellipse(54, 40, 14, 9), petals, 'opacity=".55"')),
    }) +
    // one half-closed eye below the blood number
    filled(ellipse(0, 51, 32, 20), ink) +
    filled(ellipse(0, 51, 27, 15.5), '#fff3c9') +
    filled(ellipse(0, 54, 9.5, 11), ink) +
    filled(ellipse(-3, 51, 3), palette.cream) +
    filled('M-27 51C-26 31 26 31 27 51Q0 43 -27 51Z', lid) +
    stroke('M-30 51Q0 42 30 51', ink, 5)
  );
};

/**
 * Coils in ink of width 14 lie under coils of width 7, which leaves a dark edge of 3.5 on both
 * sides. A coil sags by 6, so the last one, with its ends at y 49, reaches 55, or 62 with its ink:
 * just inside the frame's 62.5.
 */
const spring = ({ rim }: Skin): Art =>
  filled(box(-9, -60, 18, 120, 7), darker(rim, 0.6), `stroke="${ink}" stroke-width="5"`) +
  repeat(7, (i) => stroke(`M-22 ${-50 + i * 16.5}Q0 ${-38 + i * 16.5} 22 ${-50 + i * 16.5}`, ink, 14)) +
  repeat(7, (i) => stroke(`M-22 ${-50 + i * 16.5}Q0 ${-38 + i * 16.5} 22 ${-50 + i * 16.5}`, rim, 7));

/**
 * Shared by the lamp, the burnt lamp and both arm shadows, so a new shape here changes them too.
 */
const lantern = symmetricCurve('0,-36 -22,-34 -35,-14 -34,14 -20,34 0,36');
const lamp = ({ lacquer, petals }: Skin): Art =>
  litFromPoint(lantern, {
    base: lacquer,
    lineWidth: 6,
    darkEdge: 5,
    lightRadius: 46,
    inside: mirrorPair(stroke('M14 -40Q32 0 14 40', petals, 6)) + stroke('M-40 -22H40', petals, 7),
  });
/**
 * Takes no skin, so its five numbered frames look alike. The three cracks start at the edge of the
 * hole and have to move with it.
 */
const burntLamp = (): Art =>
  litFromPoint(lantern, {
    base: '#5a4e68',
    shade: '#33273f',
    light: '#75687f',
    lineWidth: 6,
    darkEdge: 6,
    lightRadius: 46,
    inside:
      filled(curve('-10,-16! 12,-22! 20,2! 8,20! -14,14! -22,0!', 0), '#1f1530') +
      stroke('M-12 -16L-26 -30M18 4L34 10M-12 14L-20 34', '#1f1530', 5),
  });
/** Left half of a lantern's shell, which slides out around the gun barrel; the game mirrors it for the right half. */
const leftShellHalf = ({ rim }: Skin): Art =>
  litFromPoint(curve('11,-30! -6,-24 -11,0 -6,24 11,31! 5,0', 0.4), {
    base: rim,
    lineWidth: 5,
    darkEdge: 3,
    lightRadius: 34,
  });

const nozzle = ({ petals, rim }: Skin): Art =>
  litFromPoint('M-16 -20H16L9 8H-9Z', { base: rim, lineWidth: 5, darkEdge: 3, lightRadius: 30, lightAt: [0, -8] }) +
  litFromPoint(box(-12, 5, 24, 9, 4), {
    base: petals,
    lineWidth: 4.5,
    darkEdge: 2,
    lightRadius: 20,
    lightAt: [0, 9],
  }) +
  filled(ellipse(0, 17, 5.5, 3.5), '#fff3c9', `stroke="${ink}" stroke-width="3"`);
const gunBarrel = ({ lacquer, rim }: Skin): Art =>
  litFromPoint(box(-21, -20, 42, 32, 9), {
    base: darker(lacquer, 0.4),
    lineWidth: 5,
    darkEdge: 4,
    lightRadius: 34,
    lightAt: [0, -6],
  }) +
  litFromPoint(box(-25, 3, 50, 16, 7), { base: rim, lineWidth: 5, darkEdge: 3, lightRadius: 34, lightAt: [0, 10] }) +
  filled(box(-15, 11, 30, 9, 4), ink);

const shadow = (path: string): Art => filled(path, shadowColor, 'opacity=".32"');

/**
 * The range 1 to 5 has to match the keys of the skins: `!` only silences the type checker, and a
 * number without an entry would make the part function fail when it takes the skin apart.
 */
export const frames = (): Frames => ({
  ...numberedFrames('el_circle_', 1, 5, (id) => frame(250, 250, disc(skins[id]!))),
  ...numberedFrames('el_head_', 1, 5, (id) => frame(170, 230, face(skins[id]!))),
  ...numberedFrames('el_arm_', 1, 5, (id) => frame(60, 125, spring(skins[id]!))),
  ...numberedFrames('el_bed_', 1, 5, (id) => frame(80, 80, lamp(skins[id]!))),
  ...numberedFrames('el_bed_l_', 1, 5, (id) => frame(28, 70, leftShellHalf(skins[id]!))),
  ...numberedFrames('el_arm_die_', 1, 5, () => frame(80, 80, burntLamp())),
  ...numberedFrames('el_launch_', 1, 5, (id) => frame(42, 45, nozzle(skins[id]!))),
  ...numberedFrames('el_gun_', 1, 5, (id) => frame(56, 45, gunBarrel(skins[id]!))),
  el_launch_shine: frame(
    60,
    66,
    place(
      0,
      14,
      gradientDisc(
        29,
        [
          [0, '#fffbe2', 0.9],
          [0.4, '#f2b8ff', 0.6],
          [1, '#d27bff', 0],
        ],
        19,
      ),
    ),
  ),
  // The glow over the gun barrel, brightest at the barrel's mouth.
  el_gun_shine: frame(
    64,
    52,
    gradientFilled(box(-21, -24, 42, 42, 10), [
      [0, '#ff7a1f', 0],
      [1, '#ffb52e', 0.9],
    ]) +
      place(
        0,
        13,
        gradientDisc(
          30,
          [
            [0, '#fff6c8', 1],
            [0.45, '#ffd23f', 0.75],
            [1, '#ff8b2e', 0],
          ],
          12,
        ),
      ),
  ),
  el_circle_shadow: frame(250, 250, shadow(ellipse(0, 0, 123))),
  el_el_shadow: frame(90, 130, shadow(`${lantern}M-14 30H14L8 62H-8Z`)),
  el_enemy_shadow: frame(90, 130, shadow(`${lantern}M-24 30H24V62H-24Z`)),
});
