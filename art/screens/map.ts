/** The map of all stages: five kinds of land, stones on a path, and a popup that offers to replay a stage. */
import { bossLevels, levelRow } from '../../data/levels';
import { BossType } from '../../src/common/Types';
import { digitFrames } from '../battle/digits';
import { heroHead } from '../battle/hero';
import { sceneries } from '../battle/places';
import {
  type Art,
  clipped,
  filled,
  gradientDisc,
  gradientFilled,
  outlined,
  place,
  repeat,
  seededRandom,
  stroke,
  withNewIds,
} from '../kit/draw';
import { croppedFrame, type Frame, type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { darker, ink, lighter, mix, palette, shadowColor } from '../kit/palette';
import { text } from '../kit/type';
import { bossPortrait } from './bosses';
import { chest } from './home';
import {
  type ButtonLook,
  badge,
  button,
  icons,
  popupBackground,
  rays,
  ribbon,
  secondaryColor,
  softLight,
  titleFrame,
} from './parts';

export const density = 1.5;
export const edge = 4;

// --- Lands: rows of pieces; don't change the width of the pieces, since the positions of stages fit it ---

const PIECE_WIDTH = 94;
const SHORE_WIDTH = 48;
const HEIGHT = 760;

/** A piece of land with hills; its left and right edges fit together. */
function landPiece(scenery: number): Art {
  const { ground, hedge, stone } = sceneries[scenery]!;
  const base = mix(ground, '#ffffff', 0.1);

  const wave = (y: number, swing: number, shift: number) => {
    const pointsPerPiece = 8;
    const pointAt = (i: number) => {
      const period = i / pointsPerPiece;
      const x = period * PIECE_WIDTH;
      return `${x.toFixed(1)} ${(y + swing * Math.sin((period + shift) * 2 * Math.PI)).toFixed(1)}`;
    };
    return `M${pointAt(-1)}${repeat(18, (i) => `L${pointAt(i)}`)}V400H-20Z`;
  };
  const hill = (i: number) => {
    const color = i % 2 ? base : mix(base, stone, 0.2);
    const outline = wave(-330 + i * 82, 12, (i * 0.37) % 1);
    return filled(outline, color) + stroke(outline, lighter(color, 0.16), 3, 'opacity=".6"');
  };

  const random = seededRandom(17 * scenery + 3);
  const bush = (i: number) => {
    const x = ((i * 0.62 + random() * 0.2) % 1) * PIECE_WIDTH;
    const y = -320 + i * 92 + random() * 50;
    const r = 6 + random() * 5;
    const art =
      filled(ellipse(0, 3, r + 1, r * 0.7), shadowColor, 'opacity=".16"') +
      filled(ellipse(0, 0, r, r * 0.8), mix(hedge, ground, 0.4));
    // Copies in the neighbouring pieces, since a bush may cross the edge.
    return [-PIECE_WIDTH, 0, PIECE_WIDTH].map((dx) => place(x + dx, y, art)).join('');
  };

  return filled(box(-PIECE_WIDTH, -HEIGHT / 2, 3 * PIECE_WIDTH, HEIGHT), base) + repeat(9, hill) + repeat(7, bush);
}
/** The left end of a land: it has an uneven shore, and covers the right end of the land before it. */
function shore(scenery: number, art: Art): Art {
  const pointAt = (i: number) => {
    const x = 17 + 9 * Math.sin(i * 0.9) + 4 * Math.sin(i * 2.3);
    return `${x.toFixed(1)} ${-400 + i * 20}`;
  };
  const coast = `M${pointAt(0)}${repeat(41, (i) => `L${pointAt(i)}`)}`;
  const coastColor = darker(sceneries[scenery]!.ground, 0.6);
  return (
    stroke(coast, coastColor, 16, 'opacity=".35"') +
    clipped(`${coast}H60V-400Z`, place(SHORE_WIDTH - PIECE_WIDTH, 0, art)) +
    stroke(coast, coastColor, 5)
  );
}
/** A frame for a drawing in which x = 0 is the left edge, not the middle. */
const landFrame = (width: number, art: Art): Frame => croppedFrame(width, HEIGHT, place(-width / 2, 0, art));
const landFrames = (): Frames =>
  Object.fromEntries(
    [1, 2, 3, 4, 5].flatMap((number) => {
      // Scenery 5, the vault of the gold stages, is no land: land 5 shows scenery 6.
      const scenery = number === 5 ? 6 : number;
      const art = landPiece(scenery);
      const piece = landFrame(PIECE_WIDTH, art);
      return [
        [`mm_bg_${number}_l`, landFrame(SHORE_WIDTH, shore(scenery, withNewIds(art)))],
        [`mm_bg_${number}_c`, piece],
        [`mm_bg_${number}_r`, piece],
      ];
    }),
  );

// --- Stones: on the map, each stage has one ---

const stone = (color: string, mark: Art = '') =>
  filled(ellipse(0, 10, 39, 30), shadowColor, 'opacity=".3"') +
  outlined(`M-36 -2V8A36 27 0 0 0 36 8V-2Z`, darker(color, 0.65), 5.5) +
  litFromCorner(ellipse(0, -3, 36, 27), { base: color, lineWidth: 5.5, shadowWidth: 6, lightEdge: 4 }) +
  mark;
const colors = { pass: palette.leaf, unlock: palette.orange, lock: '#6f6890' };
const halfTransparent = (art: Art): Art => `<g opacity=".55">${art}</g>`;
const stoneFrames = (): Frames => {
  const stoneFrame = (state: keyof typeof colors, icon: Art = '') =>
    frame(84, 80, stone(colors[state], state === 'lock' ? halfTransparent(icon) : icon));
  const friend = () => place(0, 12, heroHead(0), { scale: 0.42 });
  const treasure = () => place(0, -3, chest(), { scale: 0.78 });

  return {
    mm_stage_normal_pass: stoneFrame('pass'),
    mm_stage_normal_unlock: stoneFrame('unlock'),
    mm_stage_normal_lock: stoneFrame('lock'),
    mm_stage_rescue_pass: stoneFrame('pass', friend()),
    mm_stage_rescue_unlock: stoneFrame('unlock', friend()),
    mm_stage_rescue_lock: stoneFrame('lock', friend()),
    mm_stage_boss_pass: frame(84, 80, stone(palette.coral)),
    mm_stage_boss_lock: frame(84, 80, stone('#5d5078')),
    mm_stage_gold_pass: frame(84, 80, stone(palette.gold, treasure())),
    mm_stage_gold_lock: frame(84, 80, stone('#8a7a5e', halfTransparent(treasure()))),
    mm_stage_last: frame(84, 74, signpost()),
  };
};
/** Signpost at the end of the path: more stages will follow. */
const signpost = (): Art =>
  litFromCorner(box(-5, -10, 10, 43, 4), { base: '#a8673f', lineWidth: 4.5, shadowWidth: 3, lightEdge: 2 }) +
  litFromCorner(curve('-34,-32! 26,-32! 38,-18! 26,-4! -34,-4!', 0.1), {
    base: '#c98a55',
    lineWidth: 5,
    shadowWidth: 4,
    lightEdge: 3,
  }) +
  text('SOON', { x: -1, y: -18, size: 19, lineWidth: 4 });

const bossFrames = (): Frames => {
  const portraits = new Map<number, Frame>();
  return Object.fromEntries(
    Object.keys(bossLevels).map((stage) => {
      const { btp: bossKinds } = levelRow(Number(stage));
      const firstKind = Number.parseInt(String(bossKinds), 10) || BossType.Knife;
      const portrait = portraits.get(firstKind) ?? frame(82, 84, place(0, 0, bossPortrait(firstKind), { scale: 1.02 }));
      portraits.set(firstKind, portrait);
      return [`mm_boss_${stage}`, portrait];
    }),
  );
};

// --- Paths, borders, light effects, and the popup that offers to replay a stage ---

const pathFrame = (color: string) => ({
  ...frame(24, 14, filled(box(-12, -7, 24, 14, 7), ink, 'opacity=".55"') + filled(box(-9, -4, 18, 8, 4), color)),
  borders: { left: 8, right: 8, top: 6, bottom: 6 },
});
/** A piece of cloth with a scalloped edge, for the upper and lower edge of the map; pieces fit together. */
const scallopedCloth = (): Art =>
  repeat(4, (i) => place(-70.5 + 47 * i, -12, outlined(ellipse(0, 0, 22, 24), '#4b3a73', 5))) +
  filled(box(-47, -26, 94, 16), '#3a2b61') +
  filled(box(-47, -10, 94, 3), palette.violet);

const effectFrames = (): Frames => ({
  mm_shine_rotate: frame(170, 170, softLight(70, '#fff3a0', 0.6) + rays(84, 10, '#fff3a0')),
  mm_shine_circle: frame(96, 80, `${stroke(ellipse(0, 0, 42, 33), '#fffbe2', 5)}`),
  mm_shine_role: frame(
    80,
    130,
    gradientFilled('M-22 62L-38 -62H38L22 62Z', [
      [0, '#fff3a0', 0],
      [1, '#fff3a0', 0.85],
    ]),
  ),
  mm_shine_unlock: frame(
    130,
    112,
    gradientDisc(
      64,
      [
        [0, '#ffffff', 1],
        [0.6, '#fff3a0', 0.85],
        [1, '#fff3a0', 0],
      ],
      55,
    ),
  ),
  mm_help: frame(
    118,
    66,
    litFromCorner(curve('-52,-20 -44,-29 44,-29 53,-20 53,4 44,12 -22,12! -47,29! -38,12! -52,4', 0.3), {
      base: palette.cream,
      lineWidth: 5,
      shadowWidth: 4,
      lightEdge: 0,
    }) + text('HELP!', { x: 1, y: -8, size: 32, fill: palette.danger, lineWidth: 0 }),
  ),
  // An overlay that darkens the map at its left and right edge.
  mm_bg_shield: frame(
    120,
    16,
    gradientFilled(
      box(-60, -8, 120, 16),
      [
        [0, shadowColor, 0.75],
        [0.1, shadowColor, 0],
        [0.9, shadowColor, 0],
        [1, shadowColor, 0.75],
      ],
      true,
    ),
  ),
});

/** Paper with a dark ribbon. On the ribbon the game writes the stage's number, at x = 0, and "Level" beside it. */
const popupPaper = (): Art =>
  place(0, 17, popupBackground(476, 334)) +
  place(0, -142, ribbon(270, palette.night)) +
  place(-76, -142, badge('passed', 19) + place(0, 0, icons.tick(), { scale: 0.75 }));

/** A button in the upper part of its frame, so that paper shows below it. */
const popupButtonFrame = (look: ButtonLook) => frame(187, 88, place(0, -6, button(184, 76, look)));

const popupFrames = (): Frames => ({
  mm_board_bg: frame(476, 368, popupPaper()),
  mm_board_shine: frame(
    476,
    143,
    gradientDisc(
      205,
      [
        [0, palette.gold, 0.75],
        [1, palette.gold, 0],
      ],
      70,
    ),
    { detail: 0.5 },
  ),
  mm_board_font_again: titleFrame(260, 36, 'PLAY IT AGAIN?', { size: 33 }),
  mm_board_btn_ok: popupButtonFrame({ color: palette.orange, words: 'OK', size: 36 }),
  mm_board_btn_cancel: popupButtonFrame({ color: secondaryColor, words: 'CANCEL', size: 30 }),
});

export const frames = (): Frames => ({
  ...landFrames(),
  mm_map_edge: croppedFrame(94, 44, scallopedCloth()),
  mm_line_gray: pathFrame('#5d5580'),
  mm_line_shine: pathFrame(palette.lemon),
  ...stoneFrames(),
  ...bossFrames(),
  ...effectFrames(),
  ...popupFrames(),
  ...digitFrames('n_2_', 32, '', { spacing: 1 }),
});
