/** The fire giant in four skins: a head, shoulders and fists of rough stone with fire inside, lit from the upper left.
 *  The blood number covers the upper half of its mouth. */
import { type Art, clipped, filled, gradientDisc, mirrorPair, place, repeat, stroke, withNewIds } from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { curve, ellipse, type Point, parsePoints, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix } from '../kit/palette';

/**
 * Draws the giant in separate parts, so that whole and broken head, or closed and open mouth, can
 * replace each other in frames of equal size. frames() looks up a Skin by number and passes it to
 * one function per part. These build on the same few helpers: rock for outlined stone,
 * glowingCracks for cracks with fire in them, and flames for the fire on head and fists. What is
 * joined later is painted on top, so the order inside a part decides what hides what.
 */
export const density = 1;
export const quality = 72;
export const trims = true;

interface Skin {
  stone: string;
  /** Colours of the fire on the head, in the mouth and in the cracks, from the edge to the core. */
  fire: readonly [string, string, string];
}
/** Key: the number of the skin (red stone, coal, pale ice and blue stone). */
const skins: Readonly<Record<number, Skin>> = {
  1: { stone: '#c9603f', fire: ['#ff6a2e', '#ffa63a', '#ffe27a'] },
  2: { stone: '#4d4456', fire: ['#ff4f2e', '#ff8b3d', '#ffd84a'] },
  3: { stone: '#a9c8f5', fire: ['#7fd6ff', '#bff0ff', '#f2fdff'] },
  4: { stone: '#4f8fe6', fire: ['#4f7dff', '#7fc4ff', '#dff6ff'] },
};

// --- Stone, cracks and flames

const rock = (outline: string, base: string, inside: Art = '', lineWidth = 9): Art =>
  litFromCorner(outline, { base, lineWidth, shadowWidth: 1.6 * lineWidth, lightEdge: 0.7 * lineWidth, inside });
/** Bright and dark areas that make a stone look rough. */
const facets = (stone: string, bright: string, dark: string): Art =>
  filled(bright, lighter(stone, 0.2)) + filled(dark, darker(stone, 0.3));

/** A crack along these points, from its wide start to its sharp end. */
function crackOutline(points: string, width: number): string {
  // The line needs at least two points: with a single one, `i / last` below would be 0 / 0.
  const line = parsePoints(points);
  const last = line.length - 1;
  const edge = (side: 1 | -1) =>
    line.map(([x, y], i): Point => {
      // The direction at a point runs from its previous to its next neighbour; at the ends, the
      // point itself stands in for the one that is absent. Those two points must differ, or the
      // length to divide by is 0.
      const [fromX, fromY] = line[Math.max(0, i - 1)]!;
      const [toX, toY] = line[Math.min(last, i + 1)]!;
      const [alongX, alongY] = [toX - fromX, toY - fromY];
      // The width shrinks evenly to 0 at the last point. For '-14,-108 14,-96 22,-74' and width
      // 17, the half widths are 8.5, 4.25 and 0. At the first point the direction is 28,12, so the
      // two edges pass through about -17.3,-100.2 and -10.7,-115.8.
      const halfWidth = (width / 2) * (1 - i / last);
      const factor = (side * halfWidth) / Math.hypot(alongX, alongY);
      return [x - alongY * factor, y + alongX * factor, 1];
    });
  // One edge runs to the tip and the other, reversed, runs back. Without the reversal the outline
  // would cross itself.
  return curve([...edge(1), ...edge(-1).reverse()]);
}
const glowingCracks = ({ fire }: Skin, cracks: readonly string[]): Art => {
  const edges = cracks.map((crack) => crackOutline(crack, 17));
  const cores = cracks.map((crack) => crackOutline(crack, 8));
  // The ink of all cracks comes before any fire. If each crack were finished in turn, the ink of a
  // branch would cut through the glow of the crack it starts from.
  return [
    ...edges.map((edge) => stroke(edge, ink, 8)),
    ...edges.map((edge) => filled(edge, fire[0])),
    ...cores.map((core) => filled(core, fire[2])),
  ].join('');
};

/** `lean`: how far the tip is moved to the right. */
type Flame = readonly [x: number, foot: number, height: number, halfWidth: number, lean: number];
const flameOutline = ([x, foot, height, halfWidth, lean]: Flame, size = 1): string => {
  // `side` counts in half widths, `bend` in leans and `up` in heights. `size` scales around the
  // foot, so smaller copies stand on the same spot: for [8, -74, 184, 54, 6] the tip is at 14,-258
  // in full size and at about 10.8,-158.6 with size 0.46.
  const point = (side: number, bend: number, up: number) =>
    `${x + size * (side * halfWidth + bend * lean)},${foot - size * up * height}`;
  const left = [point(-1, 0, 0), point(-0.95, 0, 0.32), point(-0.3, 0.3, 0.66)];
  const right = [point(0.5, 0.4, 0.62), point(1, 0, 0.3), point(1, 0, 0)];
  return curve([...left, `${point(0, 1, 1)}!`, ...right].join(' '));
};
/** Flames that burn into each other. Each inner colour repeats all of them, only smaller. */
const flames = ({ fire }: Skin, lineWidth: number, all: readonly Flame[]): Art => {
  const layer = (color: string, size: number) => all.map((flame) => filled(flameOutline(flame, size), color)).join('');
  // The outlines lie below every layer of colour, so where flames overlap, the fill hides the ink
  // between them and only the outer edge of the group stays dark.
  const outlines = all.map((flame) => stroke(flameOutline(flame), ink, lineWidth)).join('');
  return outlines + layer(fire[0], 1) + layer(fire[1], 0.74) + layer(fire[2], 0.46);
};

// --- Head

const LEFT_EYE = [-65, 45] as const;
const eyeOutline = curve('34,-9! -39,-21! -29,11 4,19');
/**
 * In the coordinates of the head, and used by the broken head too, so the socket stays in place
 * when the frames are exchanged.
 */
const eyeSocket = curve('-24,26! -70,6 -116,14! -108,58 -66,74 -30,58');
const browOutline = curve('-8,22! -26,-20! -92,-46! -138,-34! -128,2! -72,4! -34,30!', 0.2);

const head = (skin: Skin): Art => {
  const { stone, fire } = skin;
  // Painted before the face, which covers the feet of the middle flames: these stand at y -70 to
  // -74, while the stone reaches up to about -134.
  const hair = flames(skin, 13, [
    [-156, 10, 120, 40, -22],
    [-112, -40, 138, 48, -20],
    [-52, -70, 160, 50, -14],
    [8, -74, 184, 54, 6],
    [66, -70, 150, 50, 16],
    [118, -40, 132, 46, 22],
    [158, 10, 108, 38, 20],
  ]);
  const face = symmetricCurve(
    '0,-132 -66,-134 -118,-104 -164,-78 -180,-18 -200,34 -186,104 -176,158 -128,214 -70,256 0,258',
    0.22,
  );
  // A branch starts at a point of its parent crack, such as -14,-108 or -142,76. Whoever moves
  // such a point has to move it in both lines.
  const surface =
    facets(
      stone,
      'M-130 -110L-40 -140L-24 -96L-110 -58L-170 -60ZM-206 40L-150 26L-118 72L-146 108L-200 104Z',
      'M120 -110L190 -60L200 20L150 -6ZM204 40L190 110L136 216L110 190L150 120L148 60ZM-176 150L-128 220L-60 262L-100 206Z',
    ) +
    glowingCracks(skin, [
      '-34,-142 -14,-108 -32,-80 -16,-50',
      '-14,-108 14,-96 22,-74',
      '176,-88 130,-74 126,-52 104,-50',
      '-212,22 -160,36 -142,76 -160,116',
      '-142,76 -116,86 -104,108',
      '212,52 164,70 146,112 164,150',
      '146,112 122,118',
      '-170,212 -130,184 -124,160',
    ]);
  // Dim eyes: for an attack, the game lays bright ones over them.
  const eye = filled(eyeOutline, fire[0]) + place(2, 0, filled(eyeOutline, fire[2]), { scale: 0.6 });

  return (
    hair +
    rock(face, stone, surface, 11) +
    mirrorPair(
      filled(eyeSocket, ink) + place(...LEFT_EYE, eye, { scale: 0.8 }) + rock(browOutline, lighter(stone, 0.12), '', 8),
    ) +
    rock(symmetricCurve('0,22 -11,30 -19,54 -11,66 0,68', 0.4), lighter(stone, 0.15), '', 7)
  );
};

const brokenHead = ({ stone }: Skin): Art => {
  // From 186,104 downwards the points are those of the whole face, so the chin does not jump when
  // the head breaks. Only the left eye socket is drawn below, since on the right the edge has sunk
  // beneath the place of the other eye.
  const outline = curve(
    '-194,40! -168,-22! -138,-2! -120,-70! -84,-38! -56,-84! -22,-16! 2,-34! 26,44! 58,22! 84,92! 120,66! 146,110! ' +
      '190,84! 176,158 128,214 70,256 0,258 -70,256 -128,214 -176,158 -186,104',
    0.22,
  );
  const cracks = [
    '-120,-74 -96,-14 -118,30 -92,84',
    '-22,-20 -6,40 -24,88',
    '84,88 70,130 92,168',
    '146,106 132,160 150,190',
  ];
  // The far wall, painted first. It shows where the broken front edge dips below it, mainly on the
  // right.
  const insideOfBack = 'M-186 46C-150 -30 130 -20 188 92L150 170H-150Z';

  return (
    rock(insideOfBack, darker(stone, 0.9)) +
    filled(ellipse(40, 96, 120, 46), ink, 'opacity=".55"') +
    rock(outline, stone, cracks.map((crack) => filled(crackOutline(crack, 20), ink)).join(''), 11) +
    filled(eyeSocket, ink)
  );
};
const shard = ({ stone }: Skin): Art =>
  rock(
    curve('-42,-14! -16,-34! 22,-30! 43,-2! 20,34! -26,28!', 0.1),
    stone,
    facets(stone, 'M-42 -14L-16 -34L22 -30L-4 -6Z', 'M-4 -6L20 34L43 -2Z'),
    8,
  );

// --- Mouth

const mouthOpening = curve('-88,-60! 0,-66 88,-60! 94,0 74,50 0,58 -74,50 -94,0');
/**
 * The clip cuts off whatever `inside` paints beyond the opening, such as tooth roots at y 66 where
 * the opening ends at 58. The ink line comes last and covers the cut.
 */
const mouth = ({ stone }: Skin, inside: Art): Art =>
  rock(symmetricCurve('0,-72 -90,-70 -97,-10 -82,60 -40,71 0,72', 0.45), darker(stone, 0.45), '', 8) +
  clipped(mouthOpening, inside) +
  stroke(mouthOpening, ink, 7);
/** Teeth side by side. `root` and `tip` are heights in the mouth. */
const teeth = (count: number, root: number, tip: number, color: string): Art => {
  const middle = (root + tip) / 2;
  const tooth = rock(curve(`-22,${root}! -17,${middle} -3,${tip} 4,${tip} 17,${middle} 22,${root}!`), color, '', 5);
  // Teeth are centred 42 apart, so five stand at -84, -42, 0, 42, 84 and four at -63, -21, 21, 63,
  // in the gaps of the others. Each copy gets its own ids, as they are copies of one drawing.
  return repeat(count, (i) => place(42 * (i - (count - 1) / 2), 0, withNewIds(tooth)));
};
// The upper teeth are darker, because they lie behind the blood number.
const upperTeeth = (root: number, tip: number): Art => teeth(5, root, tip, '#a87f86');
const lowerTeeth = (tip: number): Art => teeth(4, 66, tip, '#ffe3bd');
/**
 * The upper tips reach down to 36 and the lower ones up to 4, so the rows interlock, with the
 * lower row in front.
 */
const closedMouth = (skin: Skin): Art =>
  mouth(skin, filled(mouthOpening, '#5a1420') + upperTeeth(-44, 36) + lowerTeeth(4));
const openMouth = (skin: Skin): Art => {
  const [edge, middle, core] = skin.fire;
  const glow = gradientDisc(
    96,
    [
      [0, core, 1],
      [0.45, middle, 0.95],
      [1, edge, 0],
    ],
    74,
  );
  // Tongues alternate in height, lean and colour: even ones are 54 high with their tips at y 8,
  // odd ones 76 high with tips at -14. The lower teeth, painted later, stand in front of their
  // feet.
  const tongues = repeat(5, (i) =>
    filled(
      flameOutline([-64 + i * 32, 62, 54 + 22 * (i % 2), 20, i % 2 ? 8 : -8]),
      i % 2 ? middle : core,
      'opacity=".9"',
    ),
  );
  return mouth(
    skin,
    filled(mouthOpening, '#5a1420') + place(0, 16, glow) + tongues + upperTeeth(-70, -30) + lowerTeeth(26),
  );
};

// --- Shoulders and fists

/** Shoulders behind the head, which slope down to the arms. */
const shoulders = (skin: Skin): Art => {
  const stone = mix(skin.stone, darker(skin.stone), 0.55);
  const outline = symmetricCurve('0,-50 -150,-52 -206,-40! -222,-16! -256,-6! -273,30! -256,51! -180,50 0,50', 0.25);
  const surface =
    facets(
      stone,
      'M-206 -40L-222 -16L-196 6L-170 -52ZM-256 -6L-273 30L-246 22L-234 -10Z',
      'M256 -6L273 30L256 51L236 50L240 16ZM206 -40L222 -16L196 10L180 -50Z',
    ) +
    glowingCracks(skin, [
      '-222,-22 -212,8 -228,28 -218,58',
      '-212,8 -196,20 -180,16',
      '222,-22 214,8 230,26 222,58',
      '214,8 198,18',
      '-60,-58 -36,-14 -60,14 -44,40',
      '90,58 70,14 92,-8 84,-36',
    ]);
  return rock(outline, stone, surface, 10);
};

/** A fist on the ground: the forearm is above, the bent fingers are below, with the thumb across them. Its two colliders
 *  are circles with a radius of 100. */
const fist = (skin: Skin): Art => {
  const { stone } = skin;
  const bright = lighter(stone, 0.1);
  // The feet are at y -110, behind the forearm's upper edge. The highest tip is at -194, which
  // leaves 6 units in the frame for its ink.
  const fire = flames(skin, 10, [
    [-52, -110, 70, 32, -8],
    [0, -110, 84, 36, 4],
    [50, -110, 66, 32, 10],
  ]);
  const forearm = rock(
    symmetricCurve('0,-118 -40,-132 -86,-122 -98,-70 -80,0 -66,60 0,70', 0.25),
    mix(stone, darker(stone), 0.25),
    facets(stone, 'M-90 -126L-40 -136L-30 -96L-70 -74Z', 'M100 -80L84 0L54 -20L62 -70Z') +
      glowingCracks(skin, [
        '-102,-50 -54,-40 -36,-66',
        '-54,-40 -44,0',
        '102,-96 58,-84 42,-50 56,-16',
        '58,-84 22,-70',
      ]),
  );
  const palm = rock(
    symmetricCurve('0,24 -56,26 -92,56 -98,100 -84,144 0,156', 0.3),
    stone,
    glowingCracks(skin, ['-70,20 -44,56 -66,92', '-44,56 2,62 22,84', '2,62 24,40']),
  );
  const finger = rock(curve('-22,-36! 22,-36! 25,12! 16,38! -15,39! -26,10!'), bright, '', 8);
  const thumb = rock(curve('90,50! 103,80 86,114! 26,132 -26,128! -34,104 -12,88! 30,82 56,56!', 0.4), bright, '', 8);

  // The fingers are 51 wide but only about 47 apart, so each overlaps the one before it. The thumb
  // has to come last to lie across them.
  return fire + forearm + palm + [-72, -25, 22, 68].map((x) => place(x, 152, withNewIds(finger))).join('') + thumb;
};

/**
 * Takes full sizes, while gradientDisc takes radii, hence the halves. The colour is even up to 0.3
 * of the radius and then fades out.
 */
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
  ...numberedFrames('bf_mouth_close_', 1, 4, (id) => frame(210, 160, closedMouth(skins[id]!))),
  ...numberedFrames('bf_mouth_open_', 1, 4, (id) => frame(210, 160, openMouth(skins[id]!))),
  ...numberedFrames('bf_body_', 1, 4, (id) => frame(560, 120, shoulders(skins[id]!))),
  ...numberedFrames('bf_hand_', 1, 4, (id) => frame(220, 400, fist(skins[id]!))),
  // A bright eye, which the game lays over the dim one
  bf_eye: frame(
    88,
    66,
    gradientDisc(
      42,
      [
        [0, '#fffbe2', 1],
        [0.6, '#fff0b0', 0.7],
        [1, '#fff0b0', 0],
      ],
      31,
    ) +
      filled(eyeOutline, '#fffbe2') +
      filled(ellipse(0, 0, 5, 10), ink),
  ),
  bf_shadow_close: frame(250, 90, shadow(246, 86)),
  bf_shadow_open: frame(220, 110, shadow(216, 106)),
});
