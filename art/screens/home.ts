/** The home screen: logo, counters, buttons and short messages. */
import { digitFrames } from '../battle/digits';
import { heroHead } from '../battle/hero';
import { coin } from '../battle/props';
import { type Art, clipped, filled, gradientDisc, outlined, place, stroke } from '../kit/draw';
import { animationFrames, croppedFrame, equalBorders, type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, mix, palette, shadowColor } from '../kit/palette';
import { golden, text, textWidth } from '../kit/type';
import {
  buttonFrame,
  fittingSize,
  icons,
  pill,
  pillColor,
  roundButton,
  secondaryColor,
  staminaBolt,
  titleFrame,
} from './parts';

export const density = 1.5;
export const quality = 76;
/** Frames that load first: what a new player's home screen shows. */
export const first = /^(node_(logo|gray|offline)|btn_(start|setting|sys_c)|bg_counter|icon_.*|sp_.*|n_1_.*)$/;
/** Frames that other players' home screens can show, too: all but messages, sparkling stars and the digits `n_3_`. */
export const home = /^(?!tip_|ol\d|n_3_)/;

/** The game's name, with the hero's head in the O, for a frame of 400 x 160 units. */
function logo(): Art {
  const name = 'TOLVANE';
  const size = fittingSize(name, 104, 374);
  const middle = textWidth('T', { size }) + textWidth('O', { size }) / 2 - textWidth(name, { size }) / 2;
  return (
    text(name, { y: -6, size, lineWidth: size * 0.2, ...golden }) +
    place(middle, -8, heroHead(0), { scale: size / 130 })
  );
}

/** A round button, 96 x 96 units, with a word at its lower edge. */
const sideButton = (color: string, icon: Art, words: string) =>
  frame(96, 96, place(0, -5, roundButton(color, icon, 40)) + text(words, { y: 35, size: 22, lineWidth: 6 }));

const wood = { base: '#c4733f', lineWidth: 5, shadowWidth: 5, lightEdge: 2.5 };

function chestFront(): Art {
  const strap = (x: number) => filled(box(x, -2, 6, 21), darker(wood.base, 0.5), 'opacity=".7"');
  const metal = { base: palette.gold, lineWidth: 4, shadowWidth: 3, lightEdge: 1.6 };
  const lock = litFromCorner(box(-6, -8, 12, 15, 4), metal);
  return litFromCorner(box(-26, -5, 52, 27, 5), wood) + strap(-17) + strap(11) + lock;
}

/** An open treasure chest with three coins. */
export function chest(): Art {
  const lid = litFromCorner(curve('-26,-12! -24,-32 -10,-38 10,-38 24,-32 26,-12!', 0.4), { ...wood, base: '#9c5233' });
  const smallCoin = (x: number, y: number) => place(x, y, coin(), { scale: 0.36 });
  return lid + smallCoin(-13, -10) + smallCoin(0, -14) + smallCoin(13, -10) + chestFront();
}

// --- Button for offline gold: the gold in its chest rises until the chest is full; its ring fills within a minute ---

const offlineRing = (color: string) => stroke(ellipse(0, 0, 41.5), color, 5);

/** The chest is small and in the upper half of the button, so that the amount fits below it. */
const inUpperHalf = (art: Art): Art => place(0, -13, art, { scale: 0.72 });
/** What can be seen of the inside of the button's chest. */
const chestInside = curve('-19,-7! -18,-15 -12,-24 0,-26 12,-24 18,-15 19,-7!');
const emptyChest = (): Art =>
  litFromCorner(curve('-25,-4! -24,-17 -16,-29 0,-32 16,-29 24,-17 25,-4!'), { ...wood, base: '#b5653a' }) +
  filled(chestInside, '#5c2a45') +
  chestFront();

function goldInChest(): Art {
  const edge = '#b8691c';
  const goldCoin = (x: number, y: number) =>
    filled(ellipse(x, y, 9.8), edge) +
    litFromCorner(ellipse(x, y, 8), { base: palette.gold, shade: '#f0a531', lineWidth: 0, shadowWidth: 3 });
  const backCoins = goldCoin(0, -18) + goldCoin(-13, -12) + goldCoin(13, -11);
  const frontCoins = goldCoin(1, -7) + goldCoin(-10, -1) + goldCoin(11, 0);
  return clipped(chestInside, filled(box(-20, -12, 40, 12), edge) + backCoins + frontCoins);
}

const offlineButtonFrames = (): Frames => ({
  node_offline: frame(
    96,
    96,
    filled(ellipse(0, 2, 45.5), shadowColor, 'opacity=".28"') +
      filled(ellipse(0, 0, 46), ink) +
      offlineRing('#4b3a73') +
      litFromCorner(ellipse(0, 0, 36), { base: palette.pink, lineWidth: 0, shadowWidth: 7, lightEdge: 4 }) +
      inUpperHalf(emptyChest()),
  ),
  sp_offline_recover_full: frame(96, 96, offlineRing(palette.lemon)),
  sp_offline_full: frame(30, 16, place(0, 25, inUpperHalf(goldInChest()))),
  node_offline_font_full: frame(90, 30, text('FULL', { size: 24, lineWidth: 6, ...golden })),
  node_offline_font_get: frame(104, 30, text('COLLECT', { size: 21, lineWidth: 6 })),
  // Three stars that grow and shrink.
  ...animationFrames('ol', 4, 120, 120, (t) => {
    const big = 0.35 + 0.65 * Math.sin(Math.PI * (0.15 + 0.8 * t));
    const star = filled(curve('0,-30! 5,-5 30,0! 5,5 0,30! -5,5 -30,0! -5,-5', 0.3), '#ffffff');
    return (
      place(24, -26, star, { scale: big, turn: 40 * t }) +
      place(-24, -8, star, { scale: big * 0.5, turn: -40 * t }) +
      place(10, 18, star, { scale: (1 - big) * 0.5 })
    );
  }),
});

// --- Buttons that open the home screen's pages; they stand on the lower edge of the screen ---

function pageButtonBackground(fill: string): Art {
  const [w, top] = [248, -146];
  return (
    filled(box(-w / 2 + 1, top + 6, w, 320, 34), shadowColor, 'opacity=".3"') +
    outlined(box(-w / 2, top, w, 320, 34), palette.cream, 7) +
    filled(box(-w / 2 + 15, top + 15, w - 30, 320, 22), fill) +
    filled(ellipse(0, -54, 76, 68), mix(fill, '#ffffff', 0.5), 'opacity=".55"')
  );
}
const arrowUp = (): Art =>
  litFromCorner(curve('0,-27! 25,1! 12,1! 12,24! -12,24! -12,1! -25,1!', 0), {
    base: palette.leaf,
    shadowWidth: 5,
    lightEdge: 3,
  });
const tryItBubble = (): Art =>
  litFromCorner(
    'M-36 -30H36A16 16 0 0 1 52 -14V2A16 16 0 0 1 36 18H12L0 32L-12 18H-36A16 16 0 0 1 -52 2V-14A16 16 0 0 1 -36 -30Z',
    {
      base: palette.orange,
      shadowWidth: 5,
      lightEdge: 3,
    },
  ) + text('TRY IT!', { y: -6, size: 26 });

const messageFrame = (width: number, words: string) => titleFrame(width, 44, words, { size: 34 });

export const frames = (): Frames => ({
  node_logo: frame(400, 160, logo()),
  btn_start: buttonFrame(280, 100, { color: palette.orange, words: 'START', size: 48 }),
  btn_setting: frame(88, 88, place(0, -2, roundButton(palette.sky, icons.gear(), 38))),
  icon_gold: frame(60, 60, place(0, -1, coin(), { scale: 0.95 })),
  icon_power: frame(60, 60, staminaBolt(56, 5.5)),
  bg_counter: frame(168, 54, pill(168, 54)),
  // A dark overlay that the game stretches over the screen. It is lighter in the middle.
  node_gray: frame(
    64,
    64,
    filled(box(-32, -32, 64, 64), '#150c28') +
      gradientDisc(36, [
        [0, '#3c2a7c'],
        [1, '#3c2a7c', 0],
      ]),
  ),

  ...offlineButtonFrames(),
  gift_power: sideButton(palette.sky, staminaBolt(54, 5.5), 'FREE'),
  gift_gold: sideButton(palette.leaf, place(0, 0, coin(), { scale: 0.84 }), 'FREE'),
  node_loginReward: sideButton(palette.violet, icons.calendar(), 'DAILY'),
  yearGiftNode: sideButton(palette.danger, icons.gift(), 'GIFT'),
  node_rank: sideButton(palette.gold, place(0, 2, crown()), 'RANKS'),
  rankRP: frame(
    28,
    28,
    litFromCorner(ellipse(0, 0, 10), { base: palette.danger, lineWidth: 4, shadowWidth: 3, lightEdge: 2 }),
  ),
  node_addprogram: sideButton(palette.orange, place(0, 0, heart()), 'ADD'),
  node_cheat: sideButton(secondaryColor, icons.lock(), 'CHEAT'),

  // these large buttons are dark, so that players see START first
  btn_sys_l: croppedFrame(256, 300, pageButtonBackground(palette.night)),
  btn_sys_c: croppedFrame(256, 300, pageButtonBackground(palette.night)),
  arrow_lvup: frame(60, 62, arrowUp()),
  arrow_try: frame(120, 74, tryItBubble()),

  // The background of short messages. It is opaque, since a message can lie over other texts.
  tip_bg: frame(64, 64, filled(box(-32, -32, 64, 64, 32), pillColor), equalBorders(31)),
  tip_font_power: messageFrame(440, 'NOT ENOUGH STAMINA'),
  // After these two texts the game writes the amount and `tip_font_stamina`.
  tip_font_giftPower: messageFrame(190, 'GIFT SENT'),
  tip_font_recievePower: messageFrame(330, 'GIFTS FROM FRIENDS'),
  tip_font_stamina: frame(288, 78, place(-116, 0, staminaBolt(68, 6)) + text('STAMINA', { x: 26, size: 50 })),
  tip_font_offline: messageFrame(480, 'NOTHING TO COLLECT YET'),
  tip_font_stage: messageFrame(420, 'ALL STAGES CLEARED'),
  tip_font_gold: messageFrame(360, 'NOT ENOUGH GOLD'),
  tip_font_lvfull: messageFrame(290, 'HIGHEST LEVEL'),

  ...stageDigitFrames(),
  ...digitFrames('n_3_', 120, '', { ...golden }),
});

/** Digits for the strip of stages and for messages. The game shows them smaller, so they need less resolution. */
const stageDigitFrames = (): Frames =>
  Object.fromEntries(
    Object.entries(digitFrames('n_1_', 78, '', { spacing: 1 })).map(([name, digit]) => [
      name,
      { ...digit, detail: 2 / 3 },
    ]),
  );

function crown(): Art {
  return litFromCorner(curve('-20,14! -24,-12! -10,-2! 0,-20! 10,-2! 24,-12! 20,14!', 0.1), {
    base: '#fffaf0',
    shadowWidth: 4,
    lineWidth: 5,
  });
}
function heart(): Art {
  return litFromCorner(symmetricCurve('0,-9! -11,-18 -22,-8 -14,8 0,20!'), {
    base: '#fffaf0',
    shade: '#d8cbe8',
    shadowWidth: 4,
    lineWidth: 5,
  });
}
