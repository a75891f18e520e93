/** Popup that offers an ally for the stage, or offers to merge three allies into one. */
import { ally, allyColor, moonShot, sickleShot } from '../battle/allies';
import { foreignKnife } from '../battle/knives';
import { coin } from '../battle/props';
import { type Art, filled, outlined, place, repeatAround } from '../kit/draw';
import { equalBorders, type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { ink, lighter, palette, shadowColor } from '../kit/palette';
import { buttonFrame, icons, rays, softLight, titleFrame, titleRibbon } from './parts';

/**
 * Draws the pieces for both offers, a single ally and a merge of three, and collects them in
 * `frames()`. The two offers have their own titles, texts and buttons but share the background and
 * the ally pictures. Allies are numbered: the number picks the figure, its colour and, for the
 * large pictures, the shots behind it.
 */
export const density = 1.5;

/** Paper in a violet border. The game stretches it to the size of the popup. */
const background = (size: number): Art => {
  const half = size / 2;
  // Four layers from back to front: shadow, violet border, highlight and paper. The paper covers
  // most of the 30-unit highlight, so just a strip along the top edge stays visible. For size 120
  // the shadow ends at y = 60 and the violet at about 51.5, which leaves the shadow showing below.
  return (
    filled(box(1 - half, 9 - half, size - 2, size - 9, 40), shadowColor, 'opacity=".35"') +
    outlined(box(4 - half, 4 - half, size - 8, size - 16, 38), palette.violet, 7) +
    filled(box(11 - half, 10 - half, size - 22, 30, 26), lighter(palette.violet, 0.35), 'opacity=".55"') +
    outlined(box(21 - half, 21 - half, size - 42, size - 50, 26), palette.cream, 5)
  );
};

/** The knives of ally 1 and the shots of allies 2 and 3, drawn behind them. */
const shots: Readonly<Record<number, () => Art>> = {
  1: () => repeatAround(6, place(0, -54, foreignKnife('ally1'), { scale: 0.55 })),
  // The inner `place` moves a shot 54 units out and the outer one turns it about the centre, which
  // fans the three out. A turn in the inner call would spin each shot on the spot.
  2: () => [-46, 0, 46].map((turn) => place(0, 0, place(0, -54, moonShot(), { scale: 0.75 }), { turn })).join(''),
  // The farther sickle is the larger one and is painted over the nearer.
  3: () => place(0, -32, sickleShot(), { scale: 0.72 }) + place(0, -48, sickleShot(), { scale: 0.9 }),
};
/**
 * `shots` has entries for 1 to 3 only; another number would call undefined and throw.
 */
const allyWithShots = (kind: number) => shots[kind]!() + place(0, 8, ally(kind), { scale: 0.95 });

const discInAllyColor = (kind: number) =>
  litFromCorner(ellipse(0, 0, 34), { base: lighter(allyColor(kind), 0.5), lineWidth: 5, shadowWidth: 5, lightEdge: 3 });
/**
 * The arrow is drawn pointing up and then turned: -56 leans it to the left, 34 to the right.
 */
const arrow = (turn: number) =>
  frame(
    40,
    40,
    place(
      0,
      0,
      litFromCorner(curve('0,-17! 16,2! 7,2! 7,15! -7,15! -7,2! -16,2!', 0), {
        base: palette.gold,
        lineWidth: 4.5,
        shadowWidth: 3,
        lightEdge: 2,
      }),
      { turn },
    ),
  );
/**
 * The ink line reaches from 46 to 52 units from the centre and the coloured line from 43 to 47.
 * They overlap by 1, so the fill cannot show between them.
 */
const slot = (line: string, fill: string) =>
  frame(
    104,
    104,
    outlined(box(-49, -49, 98, 98, 24), fill, 6, ink) + outlined(box(-45, -45, 90, 90, 20), fill, 4, line),
  );

/**
 * The background's borders of 56 leave 8 x 16 units of the 120 x 128 frame to stretch, and its
 * corners, with radii up to 40, stay inside the borders. Small pictures exist for allies 1 to 4,
 * large ones with shots for 1 to 3, the range that `shots` covers.
 */
export const frames = (): Frames => ({
  bg: frame(120, 128, background(120), equalBorders(56)),
  friend_title: frame(500, 90, titleRibbon('AN ALLY!', 330)),
  friend_title2: frame(500, 90, titleRibbon('THREE IN ONE', 330)),
  friend_font: titleFrame(520, 44, 'Fights beside you in this stage', {
    size: 30,
    font: 'text',
    fill: ink,
    lineWidth: 0,
  }),
  friend_font2: titleFrame(520, 44, 'Your three allies become one', {
    size: 30,
    font: 'text',
    fill: ink,
    lineWidth: 0,
  }),
  friend_btn: buttonFrame(320, 116, { color: palette.orange, words: 'TAKE', size: 48 }),
  friend_btn2: buttonFrame(320, 116, { color: palette.orange, words: 'MERGE', size: 48 }),
  icon_ad: frame(60, 44, icons.video()),
  icon_share: frame(56, 56, icons.share()),
  // Behind the three lines that tell what the ally adds.
  plate: frame(400, 168, outlined(box(-197, -81, 394, 162, 26), palette.paper, 5)),
  // Behind the offered ally.
  rays: frame(240, 240, softLight(120, '#ffc83a', 0.6) + rays(120, 14, '#ffb52e', 0.8), { detail: 0.5 }),
  gold: frame(72, 72, place(0, 0, coin(), { scale: 1.15 })),
  add: frame(44, 44, icons.plus()),
  equal: frame(44, 44, icons.equal()),
  edge1: slot('#b7a9c4', '#e6dcd2'),
  edge2: slot(palette.leaf, '#fffaf0'),
  ...numberedFrames('friend', 1, 4, (kind) =>
    frame(76, 76, discInAllyColor(kind) + place(0, 1, ally(kind), { scale: 0.8 })),
  ),
  ...numberedFrames('big', 1, 3, (kind) => frame(160, 160, softLight(78, allyColor(kind), 0.5) + allyWithShots(kind))),
  // Arrows from the right, the middle and the left ally to the merged one.
  arrow1: arrow(-56),
  arrow2: arrow(0),
  arrow3: arrow(34),
});
