/** The fire boss in four skins: a clay oven with a face, lit from the upper left. Its mouth is the oven door, which
 *  carries the blood number. */
import { type Art, clipped, filled, gradientDisc, mirrorPair, place, repeat, stroke } from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix } from '../kit/palette';

export const density = 1;
export const quality = 72;

interface Skin {
  clay: string;
  /** Colours of the flames on the head and behind the oven door, from the edge to the core. */
  fire: readonly [string, string, string];
  /** Colour of the cracks in the fists, and in the head before it breaks. */
  lines: string;
}
/** Key: the number of the skin (terracotta, coal, slate and blue porcelain). */
const skins: Readonly<Record<number, Skin>> = {
  1: { clay: '#d9704a', fire: ['#ff6a2e', '#ffa63a', '#ffe27a'], lines: '#8f3d33' },
  2: { clay: '#4d4456', fire: ['#ff4f2e', '#ff8b3d', '#ffd84a'], lines: '#ff9a3d' },
  3: { clay: '#7f92ae', fire: ['#7fd6ff', '#bff0ff', '#f2fdff'], lines: '#e9f4ff' },
  4: { clay: '#4f9df0', fire: ['#4f7dff', '#7fc4ff', '#dff6ff'], lines: '#f4fbff' },
};

const flameOutline = (x: number, foot: number, height: number, halfWidth: number, lean: number): string =>
  curve(
    `${x - halfWidth},${foot} ${x - halfWidth * 0.7 + lean * 0.4},${foot - height * 0.45} ${x + lean},${foot - height}! ` +
      `${x + halfWidth * 0.8 + lean * 0.3},${foot - height * 0.5} ${x + halfWidth},${foot}`,
  );
/** Flames on the head. Each inner colour repeats the same flames, only smaller. */
const flameHair = ({ fire }: Skin): Art => {
  // Each flame: x, height, half its width, and how far its tip leans to the right.
  const flames = [
    [-150, 90, 46, -34],
    [-96, 130, 50, -22],
    [-34, 152, 54, -6],
    [36, 146, 52, 12],
    [98, 124, 48, 26],
    [150, 84, 42, 36],
  ] as const;

  const layer = (color: string, size: number, line = 0) =>
    flames
      .map(([x, height, halfWidth, lean]) => {
        const foot = -84 + Math.abs(x) * 0.34;
        const path = flameOutline(x, foot + 30, (height + 30) * size, halfWidth * size, lean * size);
        return filled(path, color, line ? `stroke="${ink}" stroke-width="${line}" stroke-linejoin="round"` : '');
      })
      .join('');
  return layer(fire[0], 1, 13) + layer(fire[0], 1) + layer(fire[1], 0.74) + layer(fire[2], 0.46);
};

const face = symmetricCurve('0,-132 -92,-122 -168,-66 -198,24 -186,132 -130,214 -60,252 0,258', 0.55);
const cracks =
  'M-176 -4L-142 14L-150 44M-118 -92L-100 -66L-116 -48M168 20L140 34L150 62M104 -96L88 -72M-160 150L-132 142M162 138L136 150';
const head = (skin: Skin): Art => {
  const { clay, lines } = skin;
  const brow = mirrorPair(
    litFromCorner(curve('14,6 34,-18 84,-34 122,-22! 112,2 70,2 30,22!'), {
      base: mix(clay, darker(clay), 0.5),
      lineWidth: 7,
      shadowWidth: 6,
      lightEdge: 4,
    }),
  );
  const socket = mirrorPair(
    filled(ellipse(65, 45, 38, 26), darker(clay, 0.8)) + stroke(ellipse(65, 45, 38, 26), ink, 6),
  );
  const nose = litFromCorner(ellipse(0, 72, 26, 17), {
    base: lighter(clay, 0.15),
    lineWidth: 6,
    shadowWidth: 6,
    lightEdge: 3,
  });
  return (
    flameHair(skin) +
    litFromCorner(face, {
      base: clay,
      lineWidth: 11,
      shadowWidth: 24,
      lightEdge: 9,
      inside:
        stroke(cracks, lines, 6, 'opacity=".8"') +
        mirrorPair(filled(ellipse(124, 104, 34, 20), '#ff9a7a', 'opacity=".28"')),
    }) +
    socket +
    // dim eyes; for an attack the game lays bright ones over them
    mirrorPair(filled(ellipse(65, 52, 13, 9), skin.fire[1])) +
    brow +
    nose
  );
};

/** Outline of the shattered head: a broken pot. */
const brokenOutline =
  '-194,40! -168,-22! -138,-2! -120,-70! -84,-38! -56,-84! -22,-16! 2,-34! 26,44! 58,22! 84,92! 120,66! 146,110! 192,84! 186,132 130,214 60,252 0,258 -60,252 -130,214 -186,132';
const brokenHead = ({ clay, fire }: Skin): Art =>
  litFromCorner('M-186 46C-150 -30 130 -20 188 92L150 170H-150Z', {
    base: darker(clay, 0.9),
    lineWidth: 9,
    shadowWidth: 10,
    lightEdge: 0,
  }) +
  filled(ellipse(40, 96, 120, 46), ink, 'opacity=".55"') +
  repeat(4, (i) => filled(ellipse(-20 + 42 * i, 74 + 12 * (i % 2), 10, 6), fire[0])) +
  litFromCorner(curve(brokenOutline, 0.5), {
    base: clay,
    lineWidth: 11,
    shadowWidth: 24,
    lightEdge: 9,
    inside: stroke(
      'M-120 -70L-96 -14L-118 30L-92 84M-22 -16L-6 40L-24 88M84 92L70 130L92 168M146 110L132 160L150 190M-160 90L-130 120L-146 160',
      ink,
      8,
    ),
  }) +
  filled(ellipse(-65, 45, 38, 26), ink) +
  stroke('M-100 4L-32 30', ink, 15);
const shard = ({ clay }: Skin): Art =>
  litFromCorner(curve('-42,-14! -16,-34! 22,-30! 44,-2! 20,34! -26,28!', 0.1), {
    base: clay,
    lineWidth: 8,
    shadowWidth: 12,
    lightEdge: 5,
  });

/** Iron frame of the oven door, with a drawing inside. */
const ovenDoor = (inside: Art): Art =>
  litFromCorner(box(-98, -74, 196, 144, 40), { base: '#5b5068', lineWidth: 9, shadowWidth: 9, lightEdge: 5 }) +
  clipped(box(-82, -59, 164, 114, 28), inside) +
  stroke(box(-82, -59, 164, 114, 28), ink, 6);
const closedDoor = (skin: Skin): Art =>
  ovenDoor(
    filled(box(-82, -59, 164, 114), '#33273f') +
      repeat(
        5,
        (i) =>
          filled(box(-66 + i * 29, -59, 10, 12, 4), skin.fire[0]) +
          filled(box(-66 + i * 29, 44, 10, 12, 4), skin.fire[0]),
      ),
  ) + mirrorPair(filled(ellipse(88, -4, 5), skin.fire[2]));
const doorWithFire = (skin: Skin): Art =>
  ovenDoor(
    filled(box(-82, -59, 164, 114), '#5a1420') +
      place(
        0,
        16,
        gradientDisc(
          96,
          [
            [0, skin.fire[2], 1],
            [0.45, skin.fire[1], 0.95],
            [1, skin.fire[0], 0],
          ],
          74,
        ),
      ) +
      repeat(5, (i) =>
        filled(
          flameOutline(-64 + i * 32, 62, 54 + 22 * (i % 2), 20, i % 2 ? 8 : -8),
          skin.fire[i % 2 ? 1 : 2],
          'opacity=".9"',
        ),
      ) +
      repeat(4, (i) => filled(`M${-66 + i * 40} -60h26l-13 26Z`, '#fff3dc')),
  );

/** Shoulders behind the head, made of bricks with glowing joints. */
const shoulders = ({ clay, fire }: Skin): Art => {
  const outline = symmetricCurve('0,-53 -180,-51 -262,-24 -270,18 -232,48 0,50', 0.4);
  const rows = [-18, 18].map((y) => `M-280 ${y}H280`).join('');
  const joints = repeat(9, (i) =>
    stroke(`M${-248 + i * 62} -54V-18M${-217 + i * 62} -18V18M${-248 + i * 62} 18V56`, fire[0], 7),
  );
  return litFromCorner(outline, {
    base: mix(clay, darker(clay), 0.35),
    lineWidth: 10,
    shadowWidth: 14,
    lightEdge: 6,
    inside: stroke(rows, fire[0], 7) + joints,
  });
};

/** A fist with its wrist below. Its two colliders are circles with a radius of 100. */
const fist = (skin: Skin): Art => {
  const { clay, lines } = skin;
  return (
    litFromCorner(symmetricCurve('0,38 -66,42 -78,92 -74,178 0,188', 0.5), {
      base: mix(clay, darker(clay), 0.3),
      lineWidth: 9,
      shadowWidth: 13,
      lightEdge: 5,
    }) +
    litFromCorner(box(-88, 60, 176, 40, 18), { base: '#5b5068', lineWidth: 8, shadowWidth: 7, lightEdge: 4 }) +
    litFromCorner(symmetricCurve('0,-190 -64,-182 -98,-128 -99,-40 -72,44 0,66'), {
      base: clay,
      lineWidth: 10,
      shadowWidth: 20,
      lightEdge: 8,
      inside:
        stroke('M-34 -186V-118M4 -190V-118M42 -184V-122', darker(clay, 0.6), 7) +
        stroke('M-84 -70L-62 -58L-70 -34M72 -20L54 0', lines, 6),
    }) +
    litFromCorner(curve('22,-92 62,-112 96,-78 88,-30 48,-16 20,-48'), {
      base: lighter(clay, 0.12),
      lineWidth: 8,
      shadowWidth: 10,
      lightEdge: 5,
    })
  );
};

const shadow = (width: number, height: number): Art =>
  gradientDisc(
    width / 2,
    [
      [0.3, '#1a0f33', 0.5],
      [1, '#1a0f33', 0],
    ],
    height / 2,
  );

export const frames = (): Frames => ({
  ...numberedFrames('bf_head_', 1, 4, (id) => frame(420, 540, head(skins[id]!))),
  ...numberedFrames('bf_broken_', 1, 4, (id) => frame(420, 540, brokenHead(skins[id]!))),
  ...numberedFrames('bf_piece_', 1, 4, (id) => frame(100, 84, shard(skins[id]!))),
  ...numberedFrames('bf_mouth_close_', 1, 4, (id) => frame(210, 160, closedDoor(skins[id]!))),
  ...numberedFrames('bf_mouth_open_', 1, 4, (id) => frame(210, 160, doorWithFire(skins[id]!))),
  ...numberedFrames('bf_body_', 1, 4, (id) => frame(560, 120, shoulders(skins[id]!))),
  ...numberedFrames('bf_hand_', 1, 4, (id) => frame(220, 400, fist(skins[id]!))),
  // A bright eye, which the game lays over the dim one
  bf_eye: frame(
    88,
    66,
    gradientDisc(
      42,
      [
        [0, '#fff6c8', 1],
        [0.55, '#ffb52e', 0.8],
        [1, '#ff5f2e', 0],
      ],
      31,
    ) +
      filled(curve('-30,-8! 4,-10 31,12! 8,19 -20,14'), '#fffbe2') +
      filled(ellipse(2, 6, 5, 9), ink),
  ),
  bf_shadow_close: frame(250, 90, shadow(246, 86)),
  bf_shadow_open: frame(220, 110, shadow(216, 106)),
});
