/** Images of the widgets that show promoted games, such as frames, titles and buttons. */
import { knife } from '../battle/knives';
import { type Art, faded, filled, outlined, place, silhouette, stroke } from '../kit/draw';
import { equalBorders, type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { ink, lighter, mix, palette } from '../kit/palette';
import { text } from '../kit/type';
import {
  button,
  closeButtonFrame,
  fittingSize,
  pillColor,
  plainFrame,
  rays,
  roundButton,
  titleFrame,
} from '../screens/parts';

/**
 * Builds a set of named frames from SVG strings. Small helpers return either a bare drawing, which
 * callers scale and move, or a finished frame, and `frames()` gathers the results under their
 * keys. Drawings are centred on 0,0, so a box in a 60-unit frame starts at about -30. Parts joined
 * with `+` are painted in that order, later ones on top. `placeholder` is drawn once when the
 * module loads, while `frames()` draws the others anew on each call.
 */
export const density = 1.25;

/** A nine-slice with a coloured rim. */
const panelFrame = (fill: string, rim: string) =>
  frame(
    60,
    60,
    outlined(box(-28, -28, 56, 56, 22), rim, 4) + filled(box(-21, -21, 42, 42, 15), fill),
    equalBorders(29),
  );
/** Plate behind the image of a game. It has a faint knife, which shows while the image loads. */
const placeholder = frame(
  100,
  100,
  filled(box(-50, -50, 100, 100, 15), mix(pillColor, '#9a86d8', 0.42)) +
    faded(place(0, 0, silhouette(knife(1), '#ffffff'), { turn: -45 }), 0.14),
);
/**
 * After the quarter turn the words run along the height, so the height, less 6 units, is passed as
 * the room for their length. A height of 93 leaves 87 for the words.
 */
const verticalText = (width: number, height: number, words: string): Art =>
  place(0, 0, text(words, { size: fittingSize(words, width, height - 6) }), { turn: -90 });
/**
 * The outline is about 30 units high (y from -15 to 14), hence the division by 30. Size 44 gives a
 * scale of about 1.47, which also widens the 3-unit line to 4.4.
 */
const flame = (size: number): Art =>
  place(
    0,
    0,
    litFromCorner(curve('0,-15! 10,-3 9,9 0,14 -9,9 -10,-1 -5,-5! -3,-1'), {
      base: palette.orange,
      lineWidth: 3,
      shadowWidth: 3,
      lightEdge: 1.5,
    }) + filled(curve('0,0! 5,6 0,12 -5,6'), palette.lemon),
    { scale: size / 30 },
  );
/**
 * The tip is at x = -5, so the arrow points left. The path measures 10 x 20 units, and the line of
 * 5 adds about 5 to each.
 */
const arrow = (color: string): Art => stroke('M5 -10L-5 0L5 10', color, 5);
/**
 * The lid reaches down to y = -2 and the box begins at -8, so the lid, painted second, hides the
 * box's upper edge. The ribbon crosses both and the bow comes last. The bottom is at 26.
 */
const gift = (): Art =>
  litFromCorner(box(-24, -8, 48, 34, 7), { base: palette.pink, lineWidth: 5, shadowWidth: 6, lightEdge: 3 }) +
  litFromCorner(box(-29, -18, 58, 16, 6), {
    base: lighter(palette.pink, 0.3),
    lineWidth: 5,
    shadowWidth: 4,
    lightEdge: 2,
  }) +
  filled(box(-6, -16, 12, 42), palette.lemon) +
  stroke('M0 -18C-6 -34 -24 -32 -18 -20M0 -18C6 -34 24 -32 18 -20', palette.lemon, 6);

/**
 * A border of 29 on a 60-unit frame leaves 2 units in the middle to stretch; the corner radius of
 * 22 stays within the border. `corners` puts a full square and a rounded one into a single path,
 * and the even-odd rule empties the inner one, so paper colour remains just in the four corners.
 * The plate of `tagHot` and `tagKinds` runs from y = -31 to 25, so its middle, where flame and
 * squares are centred, is -3.
 */
export const frames = (): Frames => ({
  panel: panelFrame(pillColor, palette.violet),
  dark: frame(60, 60, filled(box(-30, -30, 60, 60, 20), pillColor, 'opacity=".82"'), equalBorders(29)),
  paper: panelFrame(palette.paper, palette.paper),
  plate: placeholder,
  strip: plainFrame('#000000', 0.63, 16),
  black: plainFrame('#0c0716'),
  plum: plainFrame(mix(pillColor, palette.violet, 0.22)),
  frame: frame(
    60,
    60,
    outlined(box(-28, -28, 56, 56, 22), palette.violet, 4) + filled(box(-24, -24, 48, 48, 18), palette.cream),
    equalBorders(29),
  ),
  shape: frame(96, 96, filled(box(-48, -48, 96, 96, 20), '#ffffff')),
  dot: frame(30, 30, outlined(ellipse(0, 0, 12), palette.danger, 4)),
  hot: frame(
    76,
    35,
    outlined(box(-35, -15, 70, 30, 12), palette.danger, 4) + text('HOT', { size: 20, fill: '#fffbe2' }),
  ),
  flame: frame(28, 28, flame(26)),
  corners: frame(
    88,
    88,
    filled(`M-44 -44H44V44H-44Z ${box(-44, -44, 88, 88, 16).replace(/^M/, 'M')}`, palette.paper, 'fill-rule="evenodd"'),
  ),
  tab: frame(
    40,
    164,
    litFromCorner(curve('-16,-77 13,-66! 15,-60 15,60 13,66! -16,76', 0.15), {
      base: palette.violet,
      lineWidth: 5,
      shadowWidth: 4,
      lightEdge: 2,
    }) + arrow('#ffffff'),
  ),
  gift: frame(80, 74, place(0, 4, gift())),
  guess_v: frame(24, 93, verticalText(17, 93, 'YOU MAY LIKE')),
  guess_h: frame(115, 28, text('YOU MAY LIKE', { size: 17 })),
  txt_guess_like_h: titleFrame(300, 50, 'YOU MAY LIKE'),
  hotGames: frame(24, 95, verticalText(18, 95, 'HOT GAMES')),
  moreTitle: titleFrame(303, 54, 'MORE GAMES'),
  wallTitle: titleFrame(399, 39, 'MORE GAMES'),
  fullTitle: titleFrame(204, 59, 'MORE GAMES'),
  back: frame(49, 43, outlined(curve('-20,0! 0,-17! 0,-8! 19,-8! 19,8! 0,8! 0,17!', 0.05), palette.cream, 5)),
  arrow: frame(17, 29, arrow(ink)),
  cross: closeButtonFrame(42),
  smallCross: closeButtonFrame(32),
  bigCross: closeButtonFrame(77),
  more: frame(
    119,
    118,
    roundButton(palette.violet, place(0, 0, gift(), { scale: 0.8 }), 44) + place(0, 44, text('MORE', { size: 26 })),
  ),
  games: titleFrame(300, 60, 'GAMES'),
  tagHot: frame(96, 70, outlined(box(-42, -31, 84, 56, 16), palette.cream, 5) + place(0, -3, flame(44))),
  tagKinds: frame(
    96,
    70,
    outlined(box(-42, -31, 84, 56, 16), palette.cream, 5) +
      [-11, 11].flatMap((x) => [-14, 8].map((y) => outlined(box(x - 8, y - 8, 16, 16, 4), palette.violet, 3))).join(''),
  ),
  tagOn: frame(60, 12, filled(box(-30, -6, 60, 12, 6), palette.orange)),
  rays: frame(300, 300, rays(148, 12, palette.violet, 0.3)),
  play: frame(294, 94, button(294, 94, { color: palette.leaf, words: 'PLAY', size: 44 })),
  accept: frame(300, 72, button(300, 72, { color: palette.leaf, words: 'Accept', size: 36 })),
});
