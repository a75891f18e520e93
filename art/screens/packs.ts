/** The two looks of gift packs: a sack and a chest, both with coins and stamina. */
import { coin } from '../battle/props';
import { type Art, clipped, filled, gradientFilled, mirrorPair, outlined, place, repeat, stroke } from '../kit/draw';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, palette, shadowColor } from '../kit/palette';
import { staminaBolt } from './parts';

/**
 * Draws the art of gift packs around the origin, and a card to go behind it. `packs` holds
 * functions rather than finished drawings, so a pack is drawn only when its `art` is called. The
 * card takes its colour as a parameter, so a caller passes the entry's `color` to `packBackground`
 * itself. Pieces are joined in painting order: later ones cover earlier ones, also among these
 * coins.
 */
const coins = (places: readonly (readonly [x: number, y: number, turn: number, scale: number])[]): Art =>
  places.map(([x, y, turn, scale]) => place(x, y, coin(), { turn, scale })).join('');

/**
 * The three loose coins come first so that the sack hides part of them. The coral band spans y =
 * -60 to -43 and covers the seam at y = -52, where the body meets the gathered top.
 */
const sack = (): Art =>
  coins([
    [-78, 56, -14, 0.9],
    [80, 58, 18, 0.95],
    [-46, 68, 8, 0.8],
  ]) +
  litFromCorner(symmetricCurve('0,-52 -30,-50 -66,-6 -76,52 -48,84 0,88'), {
    base: '#c98d52',
    lineWidth: 6,
    shadowWidth: 12,
    lightEdge: 5,
    inside: filled(ellipse(26, 62, 46, 20), darker('#c98d52', 0.3), 'opacity=".5"'),
  }) +
  litFromCorner(curve('-34,-52! -52,-86! -22,-74 0,-90! 24,-74 50,-88! 34,-52!', 0.5), {
    base: '#dba468',
    lineWidth: 6,
    shadowWidth: 6,
    lightEdge: 4,
  }) +
  litFromCorner(box(-38, -60, 76, 17, 8), { base: palette.coral, lineWidth: 5, shadowWidth: 4, lightEdge: 2 }) +
  place(0, 20, coin(), { scale: 1.35 }) +
  place(58, 22, staminaBolt(64, 6), { turn: 12 });

const fullChest = (): Art => {
  const wood = '#b3623d';
  const gold = { base: palette.gold, lineWidth: 5, shadowWidth: 5, lightEdge: 3 };
  // Painted from back to front: lid, dark inside, coins and bolts, then the wooden front. The
  // front starts at y = -14 and hides whatever hangs below that, which makes the treasure seem to
  // lie inside.
  return (
    litFromCorner(symmetricCurve('0,-92! -60,-88 -92,-62 -96,-28!', 0.5), {
      base: darker(wood, 0.4),
      lineWidth: 6,
      shadowWidth: 8,
      lightEdge: 3,
    }) +
    filled(symmetricCurve('0,-78! -52,-74 -78,-54 -80,-28!'), '#57243a') +
    coins([
      [-54, -26, -10, 1],
      [-18, -40, 6, 1.1],
      [22, -42, -8, 1.1],
      [56, -28, 14, 1],
      [2, -22, 0, 1],
      [-88, -62, -20, 0.6],
      [64, -88, 24, 0.75],
    ]) +
    place(-38, -52, staminaBolt(70, 6), { turn: -16 }) +
    place(42, -58, staminaBolt(64, 6), { turn: 18 }) +
    litFromCorner(box(-98, -14, 196, 98, 14), {
      base: wood,
      lineWidth: 6,
      shadowWidth: 12,
      lightEdge: 4,
      inside: stroke('M-96 20H96M-96 50H96', darker(wood, 0.45), 4),
    }) +
    mirrorPair(litFromCorner(box(62, -18, 24, 106, 6), gold)) +
    litFromCorner(box(-100, -18, 200, 22, 8), gold) +
    litFromCorner(symmetricCurve('0,-12! -22,-8 -22,24 0,36!'), gold) +
    filled(ellipse(0, 8, 6), ink) +
    stroke('M0 8V20', ink, 6)
  );
};

/** Key: the number of the pack's look. */
export const packs: Readonly<Record<number, { art: () => Art; color: string; words: string }>> = {
  1: { art: sack, color: palette.violet, words: 'SUPER PACK' },
  2: { art: fullChest, color: palette.coral, words: 'TREASURE CHEST' },
};

const paleDots = (width: number, height: number, color: string): Art =>
  repeat(14, (i) => {
    // Multiplying by 97 and 61 modulo 100 scatters the dots without a random generator, so they
    // are the same in each drawing. Dot 1 lands at 0.47 of the width and 0.11 of the height from
    // the middle.
    const x = (((i * 97) % 100) / 100 - 0.5) * width;
    const y = (((i * 61) % 100) / 100 - 0.5) * height;
    // Radii cycle through 5, 9 and 13. Dot 0 is centred on a corner, so the caller has to clip.
    return filled(ellipse(x, y, 5 + (i % 3) * 4), lighter(color, 0.5), 'opacity=".22"');
  });

/** Background of a gift pack: a card in the pack's colour. */
export const packBackground = (width: number, height: number, color: string): Art => {
  // The card is smaller than the frame to leave room for its outline and shadow. At height 100 it
  // spans y = -43 to 39, and the shadow, 9 units lower, ends at 48, inside the frame's edge at 50.
  const [w, h] = [width - 14, height - 18];
  const card = box(-w / 2, -h / 2 - 2, w, h, 34);
  return (
    filled(box(-w / 2, -h / 2 + 7, w, h, 36), shadowColor, 'opacity=".35"') +
    outlined(card, darker(color, 0.35), 7) +
    clipped(
      card,
      gradientFilled(box(-w / 2, -h / 2, w, h), [
        [0, lighter(color, 0.28)],
        [1, darker(color, 0.3)],
      ]) + paleDots(w, h, color),
    ) +
    outlined(box(-w / 2 + 10, -h / 2 + 8, w - 20, h - 20, 26), 'none', 3, lighter(color, 0.5))
  );
};
