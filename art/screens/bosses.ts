/** Portraits of the bosses for the map of all stages. */
import { BossType } from '../../src/common/Types';
import { type Art, filled, mirrorPair, outlined, place, repeat, repeatAround, stroke } from '../kit/draw';
import { litFromCorner } from '../kit/light';
import { curve, ellipse, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';

/**
 * Composes a portrait from layers around 0,0: the boss's back, the head, eyes, fangs and the
 * boss's front. The table `bosses` holds a colour and the special parts for each kind;
 * `bossPortrait` looks up the kind, passes the colour to the part functions and adds the shared
 * features. Later layers cover earlier ones, so horns, legs and petals can start beneath the head.
 * Every lit shape spreads `thinStyle` first, and values written after it take precedence.
 */
const thinStyle = { lineWidth: 4.5, shadowWidth: 5, lightEdge: 2.5 };
/**
 * Draws one eye at the right and mirrors it. The pupil sits 1 unit towards the nose and the brow
 * falls from y = -12 outside to -6 inside, which gives the angry look. At the default position the
 * eye spans x from 3 to 17.
 */
const eyes = (x = 10, y = 0, size = 1) =>
  mirrorPair(
    place(
      x,
      y,
      outlined(ellipse(0, 0, 7, 8), '#fffdf2', 3) +
        filled(ellipse(-1, 1.5, 3.8, 4.8), ink) +
        stroke('M8 -12L-8 -6', ink, 4.5),
      { scale: size },
    ),
  );
/**
 * Each fang is 7 units wide with its tip 9 below `y`: for 10, the tip is at 19.
 */
const fangs = (y: number) => mirrorPair(outlined(`M3 ${y}L7 ${y + 9}L10 ${y}Z`, '#fffdf2', 2.4));

interface Boss {
  color: string;
  /**
   * Painted before the head, which hides whatever lies beneath it. The argument is the boss's own
   * `color`, from which shades can be mixed.
   */
  back?: (color: string) => Art;
  /** Left half of the head's outline; if left out, the head is a ball. */
  head?: string;
  /**
   * Painted last, over the eyes and fangs.
   */
  front?: (color: string) => Art;
}
/**
 * The ring has one ball per colour, so adding a colour also narrows the spacing: eight colours
 * stand 45 degrees apart.
 */
const ringColors = ['#f5870e', '#a2ff08', '#3f9dfd', '#ff3fa5', '#ffd627', '#e0344f', '#bf23d7', '#fff24a'];
/**
 * Left half of the default head, from top to bottom. It starts and ends at x = 0, where the
 * mirrored half joins it. `bossPortrait` also compares against this string to choose the size of
 * the eyes.
 */
const ball = '0,-24 -17,-20 -25,-1 -18,19 0,24';

/**
 * `satisfies` makes the type check demand an entry for each `BossType`, while the declared type
 * lets `bossPortrait` look up a plain number.
 */
const bosses: Readonly<Record<number, Boss>> = {
  // Knife boss: horns and two blades.
  [BossType.Knife]: {
    color: '#f5870e',
    back: (color) =>
      mirrorPair(litFromCorner(curve('12,-14! 30,-31! 27,-6 20,0'), { ...thinStyle, base: lighter(color, 0.3) })) +
      mirrorPair(
        place(
          20,
          16,
          litFromCorner(curve('-3,14! -4,-12 0,-22! 4,-12 3,14!'), {
            ...thinStyle,
            lineWidth: 3.6,
            base: palette.steel,
          }),
          {
            turn: 50,
          },
        ),
      ),
  },
  // Snake boss: a flat hood and a forked tongue.
  [BossType.Snake]: {
    color: '#ff4c30',
    head: '0,-27 -20,-24 -31,-4 -20,16 -12,25 0,28',
    // The same path is stroked twice, 6 wide in ink and 3 wide in pink, which leaves a dark rim of
    // 1.5 on each side. The tongue starts at y = 24, above the chin at 28.
    front: () =>
      stroke('M0 24V32M0 32L-5 37M0 32L5 37', ink, 6) + stroke('M0 24V32M0 32L-5 37M0 32L5 37', '#ffb3c4', 3),
  },
  // Circle, a ring of enemies: balls in many colours around a dark one.
  [BossType.Circle]: {
    color: '#5b4590',
    back: () =>
      repeat(ringColors.length, (i) => {
        // Inside this callback the name hides the head outline `ball`. Each ball spans 15 to 35
        // units from the centre, so the dark head covers its inner edge.
        const ball = litFromCorner(ellipse(0, -25, 10), { ...thinStyle, lineWidth: 4, base: ringColors[i]! });
        return place(0, 0, ball, { turn: (360 * i) / ringColors.length });
      }),
    head: '0,-19 -14,-15 -20,0 -14,15 0,19',
  },
  [BossType.Fire]: {
    color: '#ff6a3a',
    back: () =>
      litFromCorner(symmetricCurve('0,-36! -7,-24 -18,-32! -20,-18 -31,-16! -26,4 0,10'), {
        ...thinStyle,
        base: '#ffb23f',
      }),
  },
  // Electric boss: horns like lightning, on a brass disc.
  [BossType.Electr]: {
    color: '#b44be6',
    // The disc's radius of 31 shows as a rim of about 6 units around the ball head.
    back: (color) =>
      litFromCorner(ellipse(0, 0, 31), { ...thinStyle, base: '#f0b23a' }) +
      mirrorPair(
        litFromCorner(curve('12,-10! 16,-26! 23,-20! 30,-34! 34,-12! 26,-14! 22,2!', 0.1), {
          ...thinStyle,
          base: lighter(color, 0.4),
        }),
      ),
  },
  [BossType.Ice]: {
    color: '#7fd6ff',
    back: (color) => litFromCorner(star(9, 36, 22), { ...thinStyle, base: mix(color, '#ffffff', 0.45) }),
  },
  // Spider boss: bent legs, and a striped back behind a small, dark head.
  [BossType.Spider]: {
    color: '#7d3358',
    back: (color) => {
      // Three legs share one path, so each stroke call draws them together; mirroring makes six.
      const legs = ['M10 -8L26 -18L29 -34', 'M12 -1L29 -6L35 -19', 'M12 6L29 7L35 21', 'M10 12L23 20L22 34'].join('');
      const stripes = mirrorPair(stroke('M13 -30L8 -20M25 -17L16 -14', '#9c1d42', 5));
      // The legs come first so that the round back covers their inner ends.
      return (
        mirrorPair(stroke(legs, ink, 9.5) + stroke(legs, color, 4)) +
        litFromCorner(ellipse(0, -7, 25), { ...thinStyle, base: '#f0413f', inside: stripes })
      );
    },
    head: '0,-11 -16,-10 -23,3 -16,16 0,18',
  },
  // Scorpion boss: claws and a sting.
  [BossType.Scorpion]: {
    color: '#dd9c2f',
    back: (color) =>
      litFromCorner(curve('-5,-16 -8,-34 6,-39 17,-31! 8,-29 5,-16'), { ...thinStyle, base: darker(color, 0.25) }) +
      mirrorPair(
        litFromCorner(curve('16,4! 31,-12 37,-2! 30,2! 37,8! 28,18 16,14!'), {
          ...thinStyle,
          base: lighter(color, 0.2),
        }),
      ),
  },
  [BossType.Bird]: {
    color: '#4f8ef5',
    back: (color) =>
      litFromCorner(symmetricCurve('0,-38! -7,-26 -14,-33! -17,-20 -33,-18! -26,4 -32,14! 0,14'), {
        ...thinStyle,
        base: darker(color, 0.3),
      }),
    front: () =>
      litFromCorner(symmetricCurve('0,2 -8,6 0,22!'), {
        ...thinStyle,
        lineWidth: 3.6,
        shadowWidth: 3,
        base: palette.gold,
      }),
  },
  // Octopus boss: four curled arms.
  [BossType.Octopus]: {
    color: '#f06aa8',
    back: () => {
      // Two arms in one path; the mirrored copy makes four.
      const arms = 'M16 9C23 24 34 20 33 10C32 5 26 6 27 11M7 14C8 33 26 36 26 28C26 23 20 23 20 27';
      return mirrorPair(stroke(arms, ink, 12) + stroke(arms, '#9a4fd8', 5));
    },
    head: '0,-33 -20,-28 -26,-8 -16,15 0,19',
  },
  // Siamese boss: one head with a seam, a grin and two claws.
  [BossType.Siamese]: {
    color: '#ff6aa8',
    back: (color) =>
      mirrorPair(
        litFromCorner(curve('18,6 30,-4 37,6 35,18 27,25! 27,16 19,18'), { ...thinStyle, lineWidth: 4, base: color }),
      ),
    front: () =>
      stroke('M0 -22V-10', '#a83a78', 3.5, 'stroke-dasharray="4 3"') +
      outlined(curve('-13,8! 0,12 13,8! 9,17 0,19 -9,17'), '#fffaf0', 3),
  },
  [BossType.Flower]: {
    color: '#ffb84a',
    // Petals reach from 12 to 36 units from the centre, and the head, about 20 in radius, hides
    // their inner ends.
    back: () =>
      repeatAround(
        8,
        litFromCorner(symmetricCurve('0,-36 -10,-29 -8,-15 0,-12'), { ...thinStyle, lineWidth: 4, base: '#e85a8f' }),
      ),
    head: '0,-20 -15,-16 -20,0 -15,16 0,20',
  },
} satisfies Record<BossType, Boss>;

export function bossPortrait(kind: number): Art {
  // `kind` must have an entry in `bosses`: for an unknown number the lookup gives undefined and
  // taking it apart throws.
  const { color, back, head = ball, front } = bosses[kind]!;
  const eyeX = kind === BossType.Siamese ? 15 : 10;
  // The bird's beak fills y from 2 to 22, so its eyes move up by 5, and it gets no fangs, which
  // would lie in the same place.
  const eyeY = kind === BossType.Bird ? -5 : 0;
  // Circle, Spider and Flower have narrower outlines of their own, so they get eyes at 0.85 of the
  // size.
  const hasLargeHead = head === ball || kind === BossType.Snake || kind === BossType.Octopus;
  const hasFangs = kind !== BossType.Bird;

  // A missing part must become an empty string; otherwise the word "undefined" would be joined
  // into the SVG.
  return (
    (back?.(color) ?? '') +
    litFromCorner(symmetricCurve(head), { ...thinStyle, base: color }) +
    eyes(eyeX, eyeY, hasLargeHead ? 1 : 0.85) +
    (hasFangs ? fangs(10) : '') +
    (front?.(color) ?? '')
  );
}
