/** Blades of the second weapons: 76 x 38 units, handle left, tip right, unless a comment says otherwise. Some weapons
 *  have other blades while they are boosted. */
import { DWType } from '../../src/common/Types';
import { type Art, filled, gradientDisc, mirrorPair, outlined, place, repeat, repeatAround, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Outline, type Point, symmetricCurve } from '../kit/outline';
import { darker, lighter, mix, palette } from '../kit/palette';
import { accentColors } from './hero';

const handle = (grip: string) =>
  litFromPoint(box(-36, -5.4, 24, 11, 5), {
    base: grip,
    lineWidth: 3.4,
    darkEdge: 1.2,
    lightAt: [-24, 0],
    lightRadius: 16,
    inside: stroke('M-28 -7V7M-22 -7V7', darker(grip, 0.6), 2),
  }) +
  litFromPoint(box(-16.5, -9.5, 7.5, 19, 3.4), {
    base: palette.gold,
    lineWidth: 3.2,
    darkEdge: 1,
    lightAt: [-13, 0],
    lightRadius: 12,
  });

/** A wrapped grip with a golden pommel, and a golden guard whose ends point to the blade's tip. */
const daggerHandle = (grip: string) => {
  const gold = { base: palette.gold, lineWidth: 2.6, darkEdge: 0.8 };
  return (
    litFromPoint(box(-30, -4.5, 16, 9, 1), {
      base: grip,
      lineWidth: 3.4,
      darkEdge: 1.2,
      lightAt: [-24, 0],
      lightRadius: 14,
      inside: stroke('M-27 6L-23 -6M-22 6L-18 -6', darker(grip, 0.6), 2),
    }) +
    litFromPoint(curve('-35.5,0! -30.5,-5.5! -25.5,0! -30.5,5.5!'), { ...gold, lightAt: [-31, -1], lightRadius: 8 }) +
    litFromPoint(curve('-20,0! -17,-8 -7,-13! -11,-5 -12,0 -11,5 -7,13! -17,8'), {
      ...gold,
      lightAt: [-14, 0],
      lightRadius: 16,
    })
  );
};

interface Blade {
  base: string;
  shade: string;
  /** White if left out. */
  light?: string;
  grip: string;
  /** If left out, the handle is the ribbed one that most blades have. */
  drawHandle?: (grip: string) => Art;
  outline: Outline;
  boostedOutline?: Outline;
  /** A drawing on the blade; if left out, a simple line along it. */
  pattern?: (boosted: boolean) => Art;
}
/** Outline of a saw blade with `cornersPerEdge` corners on each edge; tips are `halfHeight` from its middle line. */
function sawOutline(cornersPerEdge: number, halfHeight: number): Point[] {
  const edge = (side: 1 | -1) =>
    Array.from(
      { length: cornersPerEdge },
      (_, i): Point => [-14 + (44 * i) / (cornersPerEdge - 1), side * (i % 2 ? halfHeight : halfHeight - 5), 1],
    );
  return [...edge(-1), [35, -5], [35, 5], ...edge(1).reverse()];
}
const saw = accentColors[DWType.Saw]!;
/** Suckers along one edge of the weapon Tentacles' blades: x, y and radius. */
const armSuckers = [
  [-7, 2.3, 3],
  [0.5, 4.4, 2.8],
  [7.5, 5.7, 2.5],
  [14, 4.6, 2.1],
  [20, 2.2, 1.8],
  [25.5, 0.8, 1.4],
] as const;
/** Colours of the ice that the hero attacks with: green, unlike the ice of the ice boss. */
export const heroIceColors = { base: '#c4fbe6', shade: '#35bfa6' } as const;
/** Colours of the arms that the hero attacks with. */
export const tentacleColors = { base: '#9a5cf0', shade: '#5a2fa8' } as const;

/** Key: the second weapon. Laser, wings and armour have functions of their own below. */
const blades: Readonly<Record<number, Blade>> = {
  [DWType.Knife]: {
    base: '#9fc4ff',
    shade: '#3f6fd8',
    grip: '#4f86f0',
    outline: '-14,-6! 2,-11 20,-10 36,-3! 24,8 6,11 -14,6!',
  },
  [DWType.Fire]: {
    base: '#ff9a3d',
    shade: '#e0402c',
    grip: '#7a3b4f',
    outline: '-14,-5! -4,-11 8,-6 18,-12! 20,-4 36,-2! 22,6 10,12 -4,10 -14,5!',
    boostedOutline: '-14,-7! -8,-16! 0,-10 12,-17! 16,-9 28,-13! 26,-4 36,0! 26,6 30,14! 14,12 4,17! -4,11 -14,8!',
  },
  [DWType.Electricity]: {
    base: '#ffe04a',
    shade: '#e09a1c',
    grip: '#5a4fa8',
    outline: '-14,-4! 6,-12! 8,-3! 36,-8! 14,11! 10,3! -14,7!',
    boostedOutline: '-14,-6! 2,-17! 6,-6! 22,-16! 22,-6! 36,-6! 20,15! 14,5! 2,16! -2,6! -14,9!',
  },
  [DWType.Ice]: {
    ...heroIceColors,
    grip: '#3f6fb8',
    outline: '-14,-6! 2,-11! 24,-7! 36,0! 24,7! 2,11! -14,6!',
    boostedOutline: '-14,-7! -6,-17! 4,-10! 16,-17! 22,-7! 36,0! 22,7! 16,17! 4,10! -6,17! -14,7!',
  },
  [DWType.Saw]: {
    base: '#d7e2f2',
    shade: '#8296bd',
    grip: saw,
    outline: sawOutline(11, 13.5),
    boostedOutline: sawOutline(9, 17),
    pattern: (boosted) =>
      stroke('M-6 0H26', boosted ? '#fffbd0' : saw, boosted ? 8 : 6) +
      repeat(3, (i) => filled(ellipse(-4 + 14 * i, 0, 1.8), boosted ? saw : '#ffffff')),
  },
  // A wavy arm with suckers. Its tip is on the blade's axis, because a ring of bent tips could recall far-right signs.
  [DWType.Tentacles]: {
    ...tentacleColors,
    grip: '#7c5a8c',
    drawHandle: daggerHandle,
    light: '#d9c2ff',
    outline: '-14,-8! -6,-12 3,-10 11,-6 18,-6.5 26,-7 36,0! 27,2.5 19,6 11,10 3,9 -5,6.5 -14,8!',
    pattern: () =>
      stroke('M-14 -9C-6 -13 3 -11 11 -7C18 -8 26 -8 36 0', '#e6eeff', 6) +
      armSuckers.map(([x, y, r]) => outlined(ellipse(x, y, r), palette.cream, 1.4, tentacleColors.shade)).join(''),
  },
  // A sword of light.
  [DWType.Holy]: {
    base: '#ffe9a0',
    shade: '#e8a72c',
    grip: '#f7f0ff',
    outline: '-14,-4! -4,-9 8,-5 26,-6 36,0! 26,6 8,5 -4,9 -14,4!',
    pattern: () => stroke('M-4 0H28', '#ffffff', 4),
  },
} satisfies Record<Exclude<DWType, typeof DWType.Laser | typeof DWType.Wing | typeof DWType.Mecha>, Blade>;

/** A blade with its handle. A boosted blade glows if it has an outline of its own. */
function bladeWithHandle(weapon: number, boosted = false): Art {
  const look = blades[weapon]!;
  const glows = boosted && look.boostedOutline !== undefined;
  const outline = (glows && look.boostedOutline) || look.outline;

  // A boosted saw blade glows in the colour of its handle, not in that of its steel.
  const glowColors = weapon === DWType.Saw ? { base: look.grip, shade: look.grip } : look;
  const colors = glows
    ? { base: lighter(glowColors.base, 0.3), shade: glowColors.shade, light: '#fffbd0' }
    : { base: look.base, shade: look.shade, light: look.light ?? '#ffffff' };

  const simpleLine = glows ? stroke('M-8 1H18', '#fffbd0', 7) : stroke('M-8 1H18', look.shade, 2.6, 'opacity=".75"');
  const inside = look.pattern?.(glows) ?? simpleLine;
  const blade = litFromPoint(curve(outline), {
    ...colors,
    lineWidth: 3.4,
    darkEdge: 2,
    lightAt: [10, 0],
    lightRadius: 34,
    inside,
  });
  const { drawHandle = handle } = look;
  return blade + drawHandle(look.grip);
}

/** The frames of `blades`: "dw3" for weapon 3, and "dws3" for its boosted blade, if that has an outline of its own. */
export function ordinaryBladeFrames(): Frames {
  const frames: Frames = {};
  for (const [weapon, { boostedOutline }] of Object.entries(blades)) {
    frames[`dw${weapon}`] = frame(76, 38, bladeWithHandle(Number(weapon)));
    if (boostedOutline) frames[`dws${weapon}`] = frame(76, 38, bladeWithHandle(Number(weapon), true));
  }
  return frames;
}

/** Blade of the Laser: a pointed crystal with its handle at the right edge. It is 90 units long, or 110 when boosted. */
export function laserBlade(boosted = false): Art {
  const [length, halfHeight] = boosted ? [110, 13] : [90, 8.5];
  const handleX = 38 - length / 2;
  const [root, widest, ridge, tip] = [handleX - 14, handleX + 3, handleX + 11, length / 2 - 4];

  // The edges between the crystal's faces meet at (ridge, 0).
  const lowerFaces = `M${root} 0H${tip}V${halfHeight}H${root}Z`;
  const rootFaces = `M${root} ${-halfHeight}H${widest}L${ridge} 0L${widest} ${halfHeight}H${root}Z`;
  const edges = `M${root} 0H${tip}M${widest} ${-halfHeight}L${ridge} 0L${widest} ${halfHeight}`;
  const crystal = litFromPoint(
    curve(
      `${root},${-halfHeight * 0.6}! ${widest},${-halfHeight}! ${tip},0! ${widest},${halfHeight}! ${root},${halfHeight * 0.6}!`,
    ),
    {
      base: boosted ? '#ffd9f1' : '#ffb3e0',
      shade: '#f04fb0',
      light: '#ffffff',
      lineWidth: 3.4,
      darkEdge: 0.8,
      lightAt: [ridge, 0],
      lightRadius: 0.6 * length,
      inside:
        filled(lowerFaces, '#f04fb0', 'opacity=".6"') +
        filled(rootFaces, '#ffffff', 'opacity=".35"') +
        stroke(edges, '#d42a90', 1.6),
    },
  );

  // Drawn with the handle at the left edge, then mirrored.
  return place(0, 0, crystal + place(handleX, 0, handle('#b9c6e6')), { flip: true });
}

/** Blade of the Wings, 225 x 115 units, root at the left edge; the game shows it smaller until the wings open. */
export function wingBlade(boosted = false): Art {
  const violet = boosted ? '#c65cff' : '#8a66e6';
  const feather = (length: number, turn: number) => {
    const outline = `0,-6! ${length * 0.5},-19 ${length * 0.86},-17 ${length},2! ${length * 0.8},15 ${length * 0.4},12 0,8!`;
    const tip = curve(
      `${length * 0.72},-30! ${length + 9},-30! ${length + 9},30! ${length * 0.66},30! ${length * 0.8},0`,
      0.6,
    );
    const art = litFromPoint(curve(outline), {
      base: boosted ? '#ffe9ff' : '#e9deff',
      shade: mix(violet, '#ffffff', 0.3),
      light: '#ffffff',
      lineWidth: 4.2,
      darkEdge: 2,
      lightAt: [length * 0.4, -4],
      lightRadius: length * 0.7,
      inside: filled(tip, violet) + stroke(`M${length * 0.25} 0L${length * 0.9} 0`, mix(violet, '#ffffff', 0.45), 2.6),
    });
    return place(-94, -12, art, { turn });
  };

  const joint = litFromPoint(ellipse(-92, -11, 15), {
    base: palette.gold,
    lineWidth: 5,
    darkEdge: 3,
    lightAt: [-92, -11],
    lightRadius: 18,
  });
  return feather(110, 32) + feather(150, 21) + feather(182, 9) + feather(202, -4) + joint;
}

/** Flames that the game lays over the boosted blade of the weapon Knife. They point up; 50 x 76 units. */
export const bladeFlames = (): Art =>
  mirrorPair(
    litFromPoint(curve('8,30! 17,14 14,2 23,-6! 17,-12 20,-25! 9,-24 0,-35.5! 5,-22 10,-10 9,8'), {
      base: '#8fd0ff',
      shade: '#3f7be8',
      light: '#ffffff',
      lineWidth: 2.6,
      darkEdge: 1.6,
      lightRadius: 40,
    }),
  );

/** A ring of fire behind or over the ring of boosted blades; 256 units wide, empty in the middle. */
export function fireRing(color: string, hot: string): Art {
  const flames = (scale: number, fill: string, opacity: number) => {
    const flame = curve('2,-98! 22,-103 44,-112 58,-125! 50,-106 38,-92 20,-84 -4,-84');
    return repeatAround(9, place(0, 0, filled(flame, fill, `opacity="${opacity}"`), { scale }));
  };

  const glow = gradientDisc(127, [
    [0.5, color, 0],
    [0.74, color, 0.6],
    [1, color, 0],
  ]);
  return glow + flames(0.94, color, 0.9) + flames(0.88, hot, 0.9) + flames(0.78, color, 0.5);
}

// --- Parts of the armour (second weapon Mecha); the side away from the hero is up ---

const steel = { base: '#d3ddf0', shade: '#7f93c4', light: '#ffffff', lineWidth: 3.4, darkEdge: 2 };
const teal = { base: accentColors[DWType.Mecha]!, lineWidth: 3, darkEdge: 1.5 };
export const armour = {
  /** 46 x 76 units. */
  plate: (): Art =>
    litFromPoint(symmetricCurve('0,-35! -16,-20 -19,8 -12,30 0,35'), {
      ...steel,
      lightRadius: 40,
      inside: stroke('M-20 12L0 22L20 12', steel.shade, 3),
    }) + litFromPoint(symmetricCurve('0,-20! -6,-8 -5,8 0,12'), { ...teal, lightRadius: 18 }),
  /** 60 x 70 units. */
  back: (): Art =>
    litFromPoint(symmetricCurve('0,-30 -17,-28 -27,-8! -22,20 -10,32! 0,30'), {
      ...teal,
      base: '#1b7f86',
      lineWidth: 3.4,
      lightRadius: 50,
    }),
  /** 36 x 34 units. */
  hand: (): Art =>
    litFromPoint(box(-14, -13, 28, 26, 9), {
      ...steel,
      lightRadius: 24,
      inside: stroke('M-5 -16V2M5 -16V2', steel.shade, 2.6),
    }),
  /** 66 x 40 units, with its root at the right edge. */
  wing: (): Art =>
    litFromPoint(curve('31,-6! 10,-17 -30,-17! -18,-4 -24,4! -6,6 0,15! 18,12 31,6!'), {
      ...steel,
      lightRadius: 40,
      inside: stroke('M26 0L-8 -8', teal.base, 4),
    }),
  /** 24 x 54 units. */
  fin: (): Art => litFromPoint(curve('-8,22! -9,-6 2,-24! 9,-2 8,20!'), { ...teal, lightRadius: 30 }),
  /** 14 x 86 units. */
  rail: (): Art =>
    litFromPoint(box(-5, -40, 10, 80, 4), {
      ...steel,
      lineWidth: 3,
      lightRadius: 50,
      inside: stroke('M0 -30V30', teal.base, 3),
    }),
  /** A white flash over each blade when the hero's armour forms, or is taken off; 66 x 106 units. */
  flash: (): Art =>
    gradientDisc(
      33,
      [
        [0.5, '#ffffff', 1],
        [1, '#d9fff8', 0],
      ],
      53,
    ),
};
