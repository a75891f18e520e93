/** The hero, 86 x 95 units, lit from the upper left. His headgear and the colour of his scarf show the second weapon;
 *  when it is boosted, he looks brighter, and shouts. */
import { DWType } from '../../src/common/Types';
import { type Art, filled, gradientDisc, mirrorPair, place, stroke } from '../kit/draw';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, type Outline, pointInDirection, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';

/**
 * Shared by the hood and the body, so that both look like one garment.
 */
const cloth = { base: palette.cream, shade: '#d9c3e6', light: '#ffffff' };
const steel = { base: '#d3ddf0', shade: '#8d9fc9', light: '#ffffff' };
/**
 * Spread this before single settings: where a headgear also gives `shadowWidth: 3`, the later
 * value must win over the 2.6 here.
 */
const smallPart = { lineWidth: 2.8, shadowWidth: 2.6, lightEdge: 1.6 };
/**
 * Runs from the top middle, over the tip of the ear at -29,-45.5, down to the bottom middle.
 * `heroHead` compares the hood with this constant to decide whether to colour the ears.
 */
const earedHood = '0,-33 -14,-34.5 -29,-45.5! -36,-27 -39.5,-5 -27,15 0,21.5';
/**
 * Ends in the same two points as `earedHood`, so both hoods meet the body in the same way.
 */
const roundHood = '0,-34 -20,-32 -35,-19 -39.5,-4 -27,15 0,21.5';

/**
 * The tip points up before `turn` is applied, and the pale core goes on top of the lit shape. The
 * origin lies inside the flame, so `x` and `y` place its body and not its foot.
 */
const flame = (x: number, y: number, scale: number, base: string, turn = 0) =>
  place(
    x,
    y,
    litFromCorner(symmetricCurve('0,-15! -3,-8 -8,-3 -6,5 0,7'), {
      base,
      shade: darker(base, 0.3),
      light: '#fff3b0',
      ...smallPart,
    }) + filled(symmetricCurve('0,-5 -3,0 0,5'), '#fff0a0'),
    { scale, turn },
  );
/**
 * All five points are corners, which keeps the edges straight like cut ice. The full outline is
 * given here, not a left half as for the flame.
 */
const iceShard = (x: number, y: number, scale: number, base: string, turn: number) =>
  place(x, y, litFromCorner(curve('0,-15! 6,-5! 4,6! -4,6! -6,-5!', 0), { base, ...smallPart, light: '#f2ffff' }), {
    scale,
    turn,
  });

interface Headgear {
  /**
   * Also colours the scarf, collar, belt and feet in `hero`, so one value changes the whole
   * figure.
   */
  accent: string;
  /** Left half of the hood's outline. */
  hood: Outline;
  /** Drawings behind and in front of the hood. */
  back?: (accent: string, boosted: boolean) => Art;
  /**
   * Gets the accent already brightened when the hero is boosted, whereas `back` gets the plain
   * one. A headgear with a `front` loses the gem on the forehead.
   */
  front?: (accent: string, boosted: boolean) => Art;
}

/** Key: the second weapon; 0 while the hero has none. */
const headgears: Readonly<Record<number, Headgear>> = {
  0: { accent: palette.orange, hood: earedHood },
  // Headgear: a band with a steel plate.
  [DWType.Knife]: {
    accent: '#4f86f0',
    hood: earedHood,
    front: (base) =>
      litFromCorner(symmetricCurve('0,-29 -37,-21 -39,-10 0,-18'), { base, ...smallPart, shadowWidth: 3 }) +
      litFromCorner(box(-14, -31, 28, 13, 4), {
        ...steel,
        ...smallPart,
        shadowWidth: 3,
        inside: stroke('M-6 -20L6 -29', steel.shade, 2.6),
      }),
  },
  // Headgear: a visor.
  [DWType.Laser]: {
    accent: '#ff4fae',
    hood: roundHood,
    // The pieces reach 43 units from the middle and the hood at most 39.5, so just their outer
    // edges show beside it.
    back: () => mirrorPair(litFromCorner(box(31, -22, 12, 17, 5), { ...steel, ...smallPart, shadowWidth: 3 })),
    front: (accent, boosted) =>
      litFromCorner(symmetricCurve('0,-33 -26,-29 -35,-17 -25,-13 0,-17'), {
        base: boosted ? '#ffd0ec' : accent,
        lineWidth: 3,
        shadowWidth: 4,
        lightEdge: 2,
      }) + stroke('M-23 -24Q-14 -29 -3 -29', '#ffffff', 3, 'opacity=".9"'),
  },
  // Headgear: a tuft of flames.
  [DWType.Fire]: {
    accent: '#ff5a36',
    hood: roundHood,
    // Turned outwards, so that the tips spread from behind the hood; boosting enlarges them from
    // 0.9 to 1.1.
    back: (accent, boosted) => mirrorPair(flame(17, -30, boosted ? 1.1 : 0.9, accent, 34)),
    // The middle flame stays outside `mirrorPair`, since it stands on the axis and would otherwise
    // be drawn twice.
    front: (accent, boosted) =>
      mirrorPair(flame(6.5, -28, boosted ? 1.1 : 0.95, accent, 16)) + flame(0, -27, 1.3, '#ff9a2e'),
  },
  // Headgear: two electric coils.
  [DWType.Electricity]: {
    accent: '#ffc91f',
    hood: roundHood,
    // The hood hides the feet of the coils. The spark between them appears when boosted; otherwise
    // an empty string adds nothing.
    back: (accent, boosted) =>
      mirrorPair(
        place(
          21,
          -28,
          litFromCorner(box(-4.5, -10, 9, 18, 3), {
            ...steel,
            ...smallPart,
            inside: stroke('M-6 -4H6M-6 1H6', steel.shade, 2),
          }) + litFromCorner(ellipse(0, -10.5, 6.5), { base: boosted ? '#fffbd0' : accent, ...smallPart }),
          { turn: 20 },
        ),
      ) + (boosted ? stroke('M-19 -41L-9 -37L-3 -44L5 -37L10 -43L19 -40', '#fff7a8', 3) : ''),
  },
  // Headgear: a crown of ice.
  [DWType.Ice]: {
    accent: '#35c3f3',
    hood: roundHood,
    back: (accent) => {
      const ice = mix(accent, '#ffffff', 0.25);
      return (
        mirrorPair(iceShard(25, -26, 0.95, ice, 40) + iceShard(13, -31, 1.05, ice, 18)) + iceShard(0, -32, 1.05, ice, 0)
      );
    },
  },
  // Headgear: a rim with the teeth of a saw.
  [DWType.Saw]: {
    accent: '#4fc45f',
    hood: roundHood,
    back: () =>
      litFromCorner(
        curve(
          Array.from({ length: 21 }, (_, i) => {
            // Odd points lie at 39 and even ones at 30, which gives ten teeth. Point 10 has
            // direction 180, and the ends lie 109 degrees to either side, at 289 and 71, so the
            // rim stays open on the opposite side.
            const [x, y] = pointInDirection(i % 2 ? 39 : 30, 180 - (i - 10) * 10.9);
            // Stretched sideways and moved up by 8; the third value marks a corner, which keeps
            // the teeth pointed.
            return [x * 1.06, y - 8, 1];
          }),
          0,
        ),
        { ...steel, ...smallPart },
      ),
  },
  // Headgear: feathers.
  [DWType.Wing]: {
    accent: '#9b74f5',
    hood: roundHood,
    back: (accent) => {
      const base = mix(accent, '#ffffff', 0.35);
      // One feather serves for all six: three with different turns make a fan, and `mirrorPair`
      // adds the other side.
      const feather = litFromCorner(symmetricCurve('0,-15 -5,-6 -3,7 0,9'), { base, ...smallPart });
      return mirrorPair(
        place(29, -20, feather, { turn: 62 }) +
          place(27, -27, feather, { turn: 40 }) +
          place(22, -32, feather, { turn: 20 }),
      );
    },
  },
  // Headgear: a squid.
  [DWType.Tentacles]: {
    accent: '#e0509a',
    hood: roundHood,
    front: (base) =>
      litFromCorner(symmetricCurve('0,-46! -9,-39 -27,-30! -19,-28 -21,-19 -12,-15 0,-16'), {
        base,
        lineWidth: 3,
        shadowWidth: 4,
        lightEdge: 2,
      }) + mirrorPair(filled(ellipse(7.5, -23, 4.2, 4.8), '#ffffff') + filled(ellipse(7, -23, 2.2, 3), ink)),
  },
  // Headgear: a saint's halo.
  [DWType.Holy]: {
    accent: '#f5b62a',
    hood: roundHood,
    // The same ellipse is stroked twice: ink of width 7.5 below and gold of width 4 above leave an
    // outline of 1.75 units on both sides of the ring.
    back: (_, boosted) =>
      stroke(ellipse(0, -40.5, 19, 4.6), ink, 7.5) +
      stroke(ellipse(0, -40.5, 19, 4.6), boosted ? '#fffbd0' : palette.gold, 4),
  },
  // Headgear: a helmet with a comb.
  [DWType.Mecha]: {
    accent: '#20b8a8',
    hood: roundHood,
    front: (base) =>
      litFromCorner(symmetricCurve('0,-39 -20,-36 -35,-21 -39,-7! -28,-9 -18,-17 0,-18'), {
        ...steel,
        lineWidth: 3.2,
        shadowWidth: 4,
        lightEdge: 2,
      }) + litFromCorner(symmetricCurve('0,-45 -5,-42 -5,-22 0,-19'), { base, ...smallPart }),
  },
} satisfies Record<DWType | 0, Headgear>;
/**
 * Object keys that are whole numbers come in ascending order, so the index here is the weapon's
 * number, however the table is sorted. This and `lastWeapon` need numbers that run from 0 without
 * a gap.
 */
export const accentColors = Object.values(headgears).map(({ accent }) => accent);
/** The highest number of a second weapon. */
export const lastWeapon = accentColors.length - 1;

/** The hero's head. Some images show it without the body, such as the game's icon. */
export function heroHead(weapon = 0, boosted = false): Art {
  const { accent, hood, back, front } = headgears[weapon]!;
  // Brightens the hood's details and the front of the headgear; `hero` takes the plain accent for
  // the clothes.
  const color = boosted ? mix(accent, '#ffffff', 0.16) : accent;

  const ears = hood === earedHood ? mirrorPair(filled(curve('27,-40! 32,-25 17,-30'), color)) : '';
  // Clear up to about 25 units from the middle and strongest near 44, beyond the hood's edge, so
  // the colour grows towards the rim and leaves the area of the face free.
  const glowInHood = boosted
    ? gradientDisc(46, [
        [0.55, color, 0],
        [0.95, color, 0.95],
      ])
    : '';
  const gem = litFromCorner(curve('-5.5,-24 0,-30! 5.5,-24 0,-17.5!'), {
    base: boosted ? '#fffbd0' : accent,
    lineWidth: 2.4,
    shadowWidth: 2.4,
    lightEdge: 1.6,
  });

  // The `light` colour is darker than the base here, so the lit edge reads as the shadow that the
  // hood casts on the face.
  const face = litFromCorner(symmetricCurve('0,-14.5 -18,-13 -28.5,0 -19,12.5 0,15.5'), {
    base: '#ffd9b0',
    shade: '#ffc598',
    light: '#e0967f',
    lineWidth: 2.8,
    shadowWidth: 3,
    lightEdge: 3.4,
  });
  // Both highlights are offset the same way in either eye, to suit one source of light. That is
  // why the eyes are two calls and not a `mirrorPair`, which would flip them.
  const eye = (x: number) =>
    filled(ellipse(x, 0.5, 5.2, 7.6), ink) +
    filled(ellipse(x, 3.6, 3.4, 3.6), boosted ? color : mix(accent, ink, 0.55)) +
    filled(ellipse(x - 1.5, -2.6, 2.1, 2.6), '#ffffff') +
    filled(ellipse(x + 1.7, 4, 1.1, 1.3), '#ffffff');
  const cheeks = mirrorPair(filled(ellipse(20, 7.5, 4, 2.6), palette.coral, 'opacity=".5"'));
  // The inner ends of the brows are lower than the outer ones, which makes him look fierce. Brows
  // and open mouth together replace the smile.
  const shout =
    mirrorPair(stroke('M5 -10L15 -12.5', ink, 2.6)) +
    filled('M-4 8Q0 9 4 8Q3 13.5 0 13.5Q-3 13.5 -4 8Z', '#7a2340', `stroke="${ink}" stroke-width="1.8"`);
  const smile = stroke('M-3.2 8.6Q0 11.6 3.2 8.6', ink, 2.2);

  // The order is the stacking: the hood covers the lower parts of `back`, and the front piece or
  // the gem comes last, over the hood.
  return (
    (back?.(accent, boosted) ?? '') +
    litFromCorner(symmetricCurve(hood), {
      ...cloth,
      lineWidth: 4,
      shadowWidth: 7,
      lightEdge: 2.5,
      inside: ears + glowInHood,
    }) +
    face +
    cheeks +
    eye(-10.5) +
    eye(10.5) +
    (boosted ? shout : smile) +
    (front?.(color, boosted) ?? gem)
  );
}

export function hero(weapon = 0, boosted = false): Art {
  const { accent: base } = headgears[weapon]!;
  const scarf = (path: string) =>
    litFromCorner(curve(path), {
      base,
      light: boosted ? '#fffbd0' : lighter(base),
      lineWidth: 3.2,
      shadowWidth: 4,
      lightEdge: boosted ? 3 : 2,
    });
  // The boosted ends reach further out and spread more. Both pairs start near x = 9, where the
  // body and collar drawn later cover their roots.
  const scarfEnds = boosted
    ? scarf('10,18 25,6 42,3! 37,12 42,18! 24,24') + scarf('8,21 24,23 42,27! 32,32 36,42! 14,33')
    : scarf('10,18 26,11 41,13! 36,19 41,25! 24,25') + scarf('8,22 22,26 34,33! 27,35 27,41! 14,32');

  const foot = (x: number) =>
    litFromCorner(ellipse(x, 41, 8.5, 5.5), { base, lineWidth: 3.2, shadowWidth: 3, lightEdge: 0 });
  const feet = foot(-10) + foot(11);

  // Wider than the body, 20 units to each side against 18, so that it reaches the body's edges
  // without a gap.
  const belt = filled(curve('-20,30 0,33 20,30 20,35 0,38 -20,35'), base);
  const body = litFromCorner(symmetricCurve('0,14 -14,17 -18,31 -11,41 0,42'), {
    ...cloth,
    lineWidth: 3.4,
    shadowWidth: 5,
    lightEdge: 0,
    inside: belt,
  });
  // Covers the upper edge of the body. The head comes on top and reaches down to 21.5, so mainly
  // the lower part of the collar, which ends at 27, remains visible.
  const collar = litFromCorner(symmetricCurve('0,15 -17,12 -23,19 -16,25 0,27'), {
    base,
    lineWidth: 3.2,
    shadowWidth: 4,
    lightEdge: 2,
  });
  // The scale makes the figure fit its frame of 86 x 95 units: with their outline the feet reach
  // down to 48.1, more than the 47.5 available, and after scaling to 45.9.
  return place(0, 0, scarfEnds + feet + body + collar + heroHead(weapon, boosted), { scale: 0.955 });
}
