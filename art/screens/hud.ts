/** Images that lie over the battle, such as the progress bar, warnings, and the offer to revive the hero. */
import { digitFrames } from '../battle/digits';
import { heroHead } from '../battle/hero';
import { sceneries } from '../battle/places';
import { coin, props, warningBand, warningTriangle } from '../battle/props';
import { type Art, clipped, filled, gradientFilled, mirrorPair, outlined, place, repeat, stroke } from '../kit/draw';
import { croppedFrame, equalBorders, type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, palette } from '../kit/palette';
import { golden, text } from '../kit/type';
import {
  bossFace,
  button,
  buttonFrame,
  closeButtonFrame,
  icons,
  paperFrame,
  pillColor,
  plainFrame,
  popupBackground,
  rays,
  roundButton,
  softLight,
  sticker,
  titleFrame,
} from './parts';

export const density = 1.5;
export const quality = 77;
/** Frames that load first, for the home screen. */
export const first = /^(n_1_.*|hei)$/;
/** Frames that load early, for a new player's first stage. */
export const second = /^(f[dg]|pro.*|pStart|pPro|pause0|pFinish|gold|tray|black|n_2_1|bg0|f0|icon1)$/;

// --- Progress bar of a stage: 467 units from start to end; the bar's round ends lie outside this length ---

const BAR = { width: 510, height: 34, length: 467, line: 5 };
const trackColor = '#4b3a73';

function barFill(width: number, color: string): Art {
  const [left, height] = [-width / 2, BAR.height - 2 * BAR.line];
  return (
    filled(box(left, -height / 2, width, height), color) +
    filled(box(left, -height / 2 + 3, width, 7), '#ffffff', 'opacity=".5"') +
    filled(box(left, height / 2 - 7, width, 7), darker(color, 0.4), 'opacity=".45"')
  );
}
function emptyBar(): Art {
  const { width, line } = BAR;
  const inside = box(-width / 2 + line, -12, width - 2 * line, 24, 12);
  const outline = box(-width / 2 + line / 2, -17 + line / 2, width - line, 34 - line, 14.5);

  // Progress fills only the part between the bar's round ends, so the left end is always filled. This filling reaches
  // 8 units under the progress, so that no gap shows between the two.
  const endWidth = (width - BAR.length) / 2 + 8;
  const filledEnd = place((endWidth - width) / 2, 0, barFill(endWidth, palette.leaf));

  // The empty part is not quite opaque: enemies behind it show faintly.
  return filled(inside, trackColor, 'opacity=".95"') + clipped(inside, filledEnd) + stroke(outline, ink, line);
}
/** A star with four tips, each `size` units from the middle; its outline lies outside. */
const sparkle = (size: number, fill: string, line = 6) => {
  const outline = curve('0,-10! 2.7,-2.7 10,0! 2.7,2.7 0,10! -2.7,2.7 -10,0! -2.7,-2.7', 0.3);
  return place(0, 0, (line ? outlined(outline, ink, line) : '') + filled(outline, fill), { scale: size / 10 });
};
const barMark = (color: string, icon = '') =>
  litFromCorner(ellipse(0, -0.7, 13), { base: color, lineWidth: 4.5, shadowWidth: 3, lightEdge: 2 }) + icon;

const progressBarFrames = (): Frames => ({
  b_back: frame(
    46,
    46,
    place(0, -1, roundButton(palette.sky, place(0, 0, icons.arrowRight(), { flip: true, scale: 0.7 }), 17)),
  ),
  fd: titleFrame(110, 36, 'STAGE', { size: 34 }),
  fg: frame(30, 30, sparkle(11, palette.gold)),
  proBg: frame(BAR.width, 43, emptyBar()),
  pro0: frame(BAR.length, BAR.height, ''),
  pro1: frame(BAR.length, BAR.height, barFill(BAR.length, palette.leaf)),
  pStart: frame(20, 20, sparkle(6, '#e6ffd8', 0)),
  pPro: frame(46, 46, place(0, 0, heroHead(0), { scale: 0.48 })),
  pause0: frame(32, 32, barMark(palette.violet)),
  pause1: frame(46, 46, place(0, 0, bossFace(), { scale: 0.94 })),
  pFinish: frame(32, 32, barMark(palette.leaf, place(0, 0, icons.tick(), { scale: 0.5 }))),
  gold: frame(36, 36, place(0, 0, coin(), { scale: 0.58 })),
  tray: frame(46, 46, filled(box(-23, -23, 46, 46, 23), pillColor, 'opacity=".5"'), equalBorders(22)),
  black: plainFrame('#120a24'),
  hei: plainFrame('#160b2a', 0.78),
});

// --- Timers of active props: a ring that empties clockwise ---

const timerRing = (color: string) => frame(52, 52, stroke(ellipse(0, 0, 20.5), color, 6.5));
const propTimerFrames = (): Frames => ({
  status0: frame(52, 52, filled(ellipse(0, 0, 25.5), ink) + stroke(ellipse(0, 0, 20.5), trackColor, 6)),
  ...numberedFrames('status', 1, 3, (i) => timerRing(lighter(props[i]!.color, 0.25))),
  ...numberedFrames('sp_', 1, 4, (i) => {
    const { color, icon } = props[i]!;
    return frame(36, 36, filled(ellipse(0, 0, 17.5), darker(color, 0.75)) + place(0, 0, icon(), { scale: 0.54 }));
  }),
  ...numberedFrames('spf_', 1, 4, (i) => frame(60, 20, text(props[i]!.word, { y: -1, size: 17.5, lineWidth: 4.5 }))),
});

/** Width of a stripe with its gap. The game stretches this to 70 units, and slides the band by 70 units in a loop. */
const STRIPE_DISTANCE = 50;
const warningRed = { middle: palette.danger, upper: '#c41d42', lower: '#b3173c' };
/** A strip of gold with slanted, dark stripes. */
function hazardStripes(width: number, height: number, distance: number): Art {
  const area = box(-width / 2, -height / 2, width, height);
  const stripe = filled('M0 -20H25L5 20H-20Z', ink);
  const stripes = repeat(width / distance + 2, (i) =>
    place((i - 1) * distance - width / 2, 0, stripe, { scale: distance / STRIPE_DISTANCE }),
  );
  return clipped(area, filled(area, palette.gold) + stripes);
}
/** Band behind the warning that a boss comes: red, with slanted stripes along both edges. */
function bossBand(width: number, height: number): Art {
  const layer = (inset: number, fill: string) =>
    filled(box(-width / 2, inset - height / 2, width, height - 2 * inset), fill);
  const edge = (side: 1 | -1) => place(0, side * (height / 2 - 26), hazardStripes(width, 28, STRIPE_DISTANCE));

  const redMiddle = gradientFilled(box(-width / 2, 46 - height / 2, width, height - 92), [
    [0, warningRed.upper],
    [0.5, warningRed.middle],
    [1, warningRed.lower],
  ]);
  return layer(0, ink) + layer(6, palette.cream) + layer(12, ink) + edge(1) + edge(-1) + redMiddle;
}
/** Plate behind the text of the boss card. The game stretches the plain part between the striped edges. */
function bossPlate(width: number, height: number): Art {
  const layer = (inset: number) =>
    box(inset - width / 2, inset - height / 2, width - 2 * inset, height - 2 * inset, 26 - inset);
  const edge = (side: 1 | -1) =>
    place(0, side * (height / 2 - 17), filled(box(-width / 2, -9, width, 20), ink) + hazardStripes(width, 14, 28));
  return (
    filled(layer(0), ink) +
    filled(layer(5), palette.gold) +
    clipped(layer(10), filled(layer(10), warningRed.upper) + edge(1) + edge(-1))
  );
}
/** A crowned, angry face on a golden seal, with rays behind it. The face is red, like the one on the progress bar. */
function bossBadge(): Art {
  const skin = palette.coral;
  const seal =
    litFromCorner(star(14, 80, 70, 0.5), { base: palette.gold, lineWidth: 7, shadowWidth: 9, lightEdge: 5 }) +
    litFromCorner(ellipse(0, 0, 59), { base: palette.night, lineWidth: 5, shadowWidth: 0, lightEdge: 0 });
  const head = litFromCorner(symmetricCurve('0,-38 -34,-33 -54,4 -40,38 0,46'), {
    base: skin,
    lineWidth: 6.5,
    shadowWidth: 9,
    lightEdge: 4,
  });
  const eyes = mirrorPair(
    outlined(ellipse(20, -2, 14, 13), '#fffdf2', 5) +
      filled(ellipse(16, 1, 5.5, 7), ink) +
      outlined('M2 -4L38 -19L34 -28L0 -15Z', darker(skin, 0.7), 4.5),
  );
  const teeth = outlined('M-24 21Q0 15 24 21L20 33L13 26L6 35L0 27L-6 35L-13 26L-20 33Z', '#fffdf2', 4.5);
  const crown = litFromCorner('M-34 -40L-42 -78L-20 -62L0 -86L20 -62L42 -78L34 -40Q0 -50 -34 -40Z', {
    base: palette.lemon,
    shade: '#e8a72c',
    lineWidth: 6.5,
    shadowWidth: 7,
  });
  const jewel = outlined(ellipse(0, -59, 7), palette.danger, 4);
  return (
    rays(128, 16, palette.gold, 0.9) +
    seal +
    place(0, 7, head + eyes + teeth + place(0, -3, crown + jewel), { scale: 0.93 })
  );
}
/** A broken piece of stone. */
const rubble = (stone: string): Art =>
  litFromCorner(curve('-34,-22! -8,-38 26,-32! 39,-6 32,26! 6,38 -26,31! -39,6', 0.35), {
    base: stone,
    shadowWidth: 11,
    lightEdge: 5,
    inside: stroke('M-10 -34L-2 -12L-18 4M-2 -12L16 -4L12 18', darker(stone, 0.55), 4),
  });

const announcementFrames = (): Frames => ({
  bg0: croppedFrame(800, 124, warningBand(800, 124)),
  f0: titleFrame(400, 74, 'LAST WAVE', { size: 66 }),
  icon1: frame(74, 68, place(0, 2, warningTriangle(), { scale: 0.96 })),
  bg3: frame(800, 229, bossBand(800, 229)),
  f3: frame(330, 124, text('BOSS', { size: 116, y: -4, lineWidth: 20, ...golden })),
  icon4: frame(218, 218, place(0, 10, bossBadge(), { scale: 0.74 }), { detail: 0.75 }),
  line4: frame(4, 59, filled(box(-2, -29.5, 4, 59), palette.cream)),
  bg4: frame(600, 77, bossPlate(600, 77), { borders: { left: 40, right: 40, top: 30, bottom: 30 } }),
  paper: paperFrame(77, 24),
  dianji: buttonFrame(325, 80, { color: palette.orange, words: 'TAP', size: 40 }),
  ...numberedFrames('block', 1, 6, (place) => frame(90, 90, rubble(sceneries[place]!.stone))),
  dust: frame(
    30,
    40,
    filled(ellipse(-6, 8, 5), palette.cream, 'opacity=".35"') +
      filled(ellipse(5, -4, 7), palette.cream, 'opacity=".28"') +
      filled(ellipse(-3, -14, 3), palette.cream, 'opacity=".4"'),
  ),
});

// --- Small icons, also for popups over the battle ---

const smallIconFrames = (): Frames => ({
  light1: frame(110, 110, rays(54, 8) + softLight(40, '#fff3b0', 0.7)),
  ico10: frame(64, 64, tenTimesSticker(0.7)),
  video: frame(60, 44, icons.video()),
  share: frame(56, 56, icons.share()),
  pass: frame(26, 26, place(0, 0, icons.tick(), { scale: 0.66 })),
  arrow: frame(26, 26, place(0, 0, icons.arrowRight(), { scale: 0.7 })),
});
function tenTimesSticker(scale: number): Art {
  return place(0, 0, sticker('x10', palette.violet, 32), { scale });
}

const reviveOfferFrames = (): Frames => ({
  p0: frame(160, 160, filled(ellipse(0, 0, 77), ink) + filled(ellipse(0, 0, 71), trackColor)),
  p1: frame(160, 160, stroke(ellipse(0, 0, 64), palette.orange, 14)),
  b_revive: frame(282, 132, button(282, 132, { color: palette.orange })),
  f_revive: titleFrame(150, 46, 'REVIVE', { size: 42 }),
  // The game stretches this background over the whole width of the view. It is for the first revive, without countdown.
  revive_bg1: frame(40, 202, reviveBackground()),
  revive_bg2: frame(390, 540, countdownPopup(390, 540), { detail: 0.8 }),
  gb: closeButtonFrame(100),
});
/** Paper behind the countdown, the hero and the button. */
function countdownPopup(width: number, height: number): Art {
  const light = softLight(150, '#ffc83a', 0.5) + rays(150, 12, '#ffb52e', 0.55);
  const inside = box(34 - width / 2, 34 - height / 2, width - 68, height - 68, 18);
  return popupBackground(width, height) + clipped(inside, place(0, -148, light));
}
/** A band of paper, high enough for the hero above two lines of text. */
function reviveBackground(): Art {
  const layer = (inset: number, fill: string) => filled(box(-20, inset - 101, 40, 202 - 2 * inset), fill);
  return layer(0, ink) + layer(4, palette.violet) + layer(10, palette.cream);
}

export const frames = (): Frames => ({
  ...progressBarFrames(),
  ...propTimerFrames(),
  ...announcementFrames(),
  ...smallIconFrames(),
  ...reviveOfferFrames(),
  ...digitFrames('n_1_', 68, undefined, { spacing: 2 }),
  ...digitFrames('n_2_', 44, '', { spacing: 2, ...golden }),
});
